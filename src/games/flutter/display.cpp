// What lies over the garden: counts, stars and time, what keeps the Fip still, the cards.
#include <algorithm>

#include "art/light.h"
#include "base/numbers.h"
#include "games/flutter/picture.h"
#include "games/frame/cards.h"
#include "games/frame/sticker_book.h"

namespace tuft::flutter {

static void write(Ctx& c, std::string_view words, Vec2 at, double size, Colour colour, Align align = Align::left) {
    const auto kept = c.scope();
    c.font = Font(size, 700);
    c.textAlign = align;
    c.fillStyle = colour;
    c.fillText(words, at.x, at.y);
}

// ---- the display

static void paint_time(Ctx& c, const FlutterRun& run, const Rect& bar) {
    const double u = std::clamp(run.play_t / run.level.time, 0.0, 1.0), x = bar.x + bar.w * u;
    fill_box(c, shadow(0.14), bar, bar.h / 2);
    if (u < 1) fill_box(c, run.level.night ? STYLE_D.lilacDeep : STYLE_D.butter, {x, bar.y, bar.right() - x, bar.h}, bar.h / 2);
    cel_disc(c, {x, bar.centre().y}, 6, run.level.night ? Colour("#FFF0D0") : STYLE_D.butter, 1.4);
}

void paint_combo(Ctx& c, const FlutterRun& run) {
    if (run.combo < 2) return;
    const auto kept = c.scope();
    const std::string words = "boop ×" + std::to_string(run.combo);
    c.font = Font(15, 700);
    const double w = c.measureText(words).width + 22, rise = run.fip.leap ? run.fip.leap->rise() : 0;
    // In a leap it keeps behind the stretched head, clear of what the paw reaches for.
    const double reach = run.fip.leap ? std::sin(PI * run.fip.leap->u) : 0, back = run.fip.leap ? 46 * reach * run.fip.leap->dir : 0;
    const Vec2 at = {std::clamp(std::clamp(run.fip.x, 60.0, 340.0) - back, 54.0, 346.0), std::max(run.fit.hud + 78, GROUND - rise - 84 * FIP_SCALE - 26 * reach)};
    card(c, {at.x - w / 2, at.y - 14, w, 28}, 14);
    write(c, words, at + Vec2{0, 5}, 15, STYLE_D.plum, Align::center);
}

void paint_display(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const double y = run.fit.hud, left = run.options.hosted ? 12 : 58;
    leave_button(c, run);
    card(c, {left, y, 388 - left, 56}, 18);
    paw_print(c, {left + 26, y + 22}, 10, STYLE_D.roseDeep);
    write(c, std::to_string(run.boops), {left + 44, y + 28}, 19, INK);
    flyers.draw(c, Kind::white, {left + 104, y + 23}, {.size = 0.72, .open = 0.85});
    write(c, std::to_string(run.landings), {left + 124, y + 28}, 19, INK);
    const int stars = run.stars();
    star_row(c, {328, y + 22}, 26, 10, {stars > 0, stars > 1, stars > 2});
    paint_time(c, run, {left + 18, y + 41, 352 - left, 6});
}

// ---- keeping still

void paint_calm(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const Fip& fip = run.fip;
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scope();
    if (run.options.level < 2 && run.landings < run.level.landings && fip.on_ground() && !fip.holder) {
        c.setLineDash({6, 6});
        ring(c, STYLE_D.cream.with_alpha(float(0.75 + 0.2 * std::sin(3 * run.t))), 3, {fip.x, GROUND}, 82, 16);
    }
    if (!fip.holder) return;
    const Vec2 at = {fip.x + (fip.x < 280 ? 88 : -88), GROUND - 128};
    disc(c, at, 26);
    ring_share(c, STYLE_D.mint.with_alpha(0.6f), 5, at, 20, 1);
    ring_share(c, STYLE_D.mintDeep, 5, at, 20, fip.calm);
    if (run.level.trust > 0) ring_share(c, STYLE_D.lilacDeep, 3, at, 31, (fip.held - run.level.calm) / run.level.trust);
    if (fip.calm < 1) write(c, "shh", at + Vec2{0, 4.5}, 13, STYLE_D.doneDeep, Align::center);
    else flyers.draw(c, Kind::white, at, {.size = 0.68, .open = 0.7 + 0.3 * std::sin(3 * run.t), .happy = true});
}

// ---- the book of friends

Rect book_page(const Rect& view) { return {12, std::max(GROUND + 40, view.bottom() - 80), 376, 70}; }

void paint_page(Ctx& c, const Rect& page) {
    sticker_page(c, page, STYLE_D.mintDeep);
    c.fillStyle = STYLE_D.roseDeep;
    for (const double side : {-1.0, 1.0}) heart(c, page.centre().x + 34 * side, page.y + 8, 4.5);
    write(c, "friends", {page.centre().x, page.y + 16}, 13, STYLE_D.plum, Align::center);
}

std::vector<StickerPlace> book_places(const FlutterRun& run) {
    const Rect page = book_page(run.fit.view);
    return sticker_places(int(run.kinds.size()), {page.x + 8, page.y + 17, page.w - 16, page.h - 17});
}

void paint_friends(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const auto paint = [&](Ctx& c, int kind, double r, bool met) {
        flyers.draw(c, run.kinds[size_t(kind)], {0, 0}, {.size = r / 21 / KINDS[int(run.kinds[size_t(kind)])].size, .glow = 0.8, .alpha = met ? 1 : 0.28});
    };
    const StickerLook look = {.key = hash_of("flutter friends", run.options.level), .places = book_places(run), .paint = paint, .flying_r = 16, .lift = 70};
    sticker_slots(c, run.stickers, look);
    flying_stickers(c, run.stickers, look);
    if (!run.spared_bees) return;
    const auto bee = std::find(run.kinds.begin(), run.kinds.end(), Kind::bee);
    const auto& [at, r] = look.places[size_t(bee - run.kinds.begin())];
    const auto kept = c.scope();
    c.fillStyle = STYLE_D.mintDeep;
    heart(c, at.x - 0.8 * r, at.y - 1.1 * r, 6.5);
    c.strokeStyle = outline(STYLE_D.mintDeep);
    c.lineWidth = 1.2;
    c.stroke();
}

// ---- cards

static std::string_view title(const Ending& end) {
    static constexpr std::string_view TITLES[] = {"Lovely flutters!", "Boop boop!", "Garden friends!", "Butterfly buddy!"};
    return end.quit ? "See you soon!" : TITLES[end.stars];
}

// Who flies in this level, where there is nothing new to tell.
static void paint_cast(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    std::vector<Kind> cast = run.kinds;
    std::erase(cast, Kind::bee);
    if (cast.size() > 3) cast.erase(cast.begin(), cast.end() - 3);
    for (size_t i = 0; i < cast.size(); i++)
        flyers.draw(c, cast[i], {(double(i) - double(cast.size() - 1) / 2) * 58, 18 + 5 * std::sin(3 * run.t + double(i))},
                    {.size = 1.5, .open = 0.3 + 0.7 * std::abs(std::cos(7 * run.t + double(i))), .t = run.t});
}

void paint_cards(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    intro_card(c, run, {.centre = {200, 262}, .least = 200, .h = 152, .icon = [&](Ctx& c, int i, double t) { paint_cue(c, run, flyers, run.level.cues[size_t(i)], t); },
                        .icons_y = 14, .plain = [&](Ctx& c) { paint_cast(c, run, flyers); }, .signs_y = -56});
    if (run.ending) end_card(c, run, {.title = title(*run.ending), .centre = {200, 240}});
}

}  // namespace tuft::flutter
