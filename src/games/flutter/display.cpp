// What lies over the garden: counts, stars and time, what keeps the Fip still, the cards.
#include <algorithm>

#include "art/light.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/sticker_book.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static void write(Ctx& c, std::string_view words, Vec2 at, double size, Colour colour, Align align = Align::left) {
    const auto kept = c.scoped_save();
    c.font = Font(size, 700);
    c.textAlign = align;
    c.fillStyle = colour;
    c.fillText(words, at.x, at.y);
}

// ---- the display

static void paint_time(Ctx& c, const FlutterRun& run, const Rect& bar) {
    const double progress = std::clamp(run.play_t / run.level.time_limit, 0.0, 1.0), x = bar.x + bar.w * progress;
    fill_box(c, shadow_colour(0.14), bar, bar.h / 2);
    const Colour colour = run.level.is_night ? PALETTE.lilac_deep : PALETTE.butter;
    if (progress < 1) fill_box(c, colour, {x, bar.y, bar.right() - x, bar.h}, bar.h / 2);
    cel_disc(c, {x, bar.centre().y}, 6, run.level.is_night ? Colour("#FFF0D0") : PALETTE.butter, 1.4);
}

void paint_streak(Ctx& c, const FlutterRun& run) {
    if (run.streak < 2) return;
    const auto kept = c.scoped_save();
    const std::string words = "boop ×" + std::to_string(run.streak);
    c.font = Font(15, 700);
    const double w = c.measureText(words).width + 22, height = run.fip.leap ? run.fip.leap->height() : 0;
    // In a leap it keeps behind the stretched head, clear of what the paw reaches for.
    const double reach = run.fip.leap ? std::sin(PI * run.fip.leap->progress) : 0;
    const double back = run.fip.leap ? 46 * reach * run.fip.leap->dir : 0;
    const double x = std::clamp(std::clamp(run.fip.x, 60.0, 340.0) - back, 54.0, 346.0);
    const Vec2 at = {x, std::max(run.fit.hud_top + 78, GROUND_Y - height - 84 * FIP_SCALE - 26 * reach)};
    draw_card(c, {at.x - w / 2, at.y - 14, w, 28}, 14);
    write(c, words, at + Vec2{0, 5}, 15, PALETTE.plum, Align::center);
}

void paint_display(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const double y = run.fit.hud_top, left = run.options.hosted ? 12 : 58;
    draw_quit_button(c, run);
    draw_card(c, {left, y, 388 - left, 56}, 18);
    paw_print(c, {left + 26, y + 22}, 10, PALETTE.rose_deep);
    write(c, std::to_string(run.boops), {left + 44, y + 28}, 19, INK);
    flyers.draw(c, Kind::white, {left + 104, y + 23}, {.size = 0.72, .open = 0.85});
    write(c, std::to_string(run.landings), {left + 124, y + 28}, 19, INK);
    const int stars = run.stars();
    draw_star_row(c, {328, y + 22}, 26, 10, {stars > 0, stars > 1, stars > 2});
    paint_time(c, run, {left + 18, y + 41, 352 - left, 6});
}

// ---- keeping still

void paint_calm(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const Fip& fip = run.fip;
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    if (run.options.level_index < 2 && run.landings < run.level.landings_for_star && fip.can_leap() && !fip.holding_finger) {
        c.setLineDash({6, 6});
        ring(c, PALETTE.cream.with_alpha(float(0.75 + 0.2 * std::sin(3 * run.t))), 3, {fip.x, GROUND_Y}, 82, 16);
    }
    if (!fip.holding_finger) return;
    const Vec2 at = {fip.x + (fip.x < 280 ? 88 : -88), GROUND_Y - 128};
    draw_round_button(c, at, 26);
    progress_ring(c, PALETTE.mint.with_alpha(0.6f), 5, at, 20, 1);
    progress_ring(c, PALETTE.mint_deep, 5, at, 20, fip.calmness);
    const double trust = (fip.held_t - run.level.calm_after) / run.level.shy_extra_seconds;
    if (run.level.shy_extra_seconds > 0) progress_ring(c, PALETTE.lilac_deep, 3, at, 31, trust);
    if (fip.calmness < 1) write(c, "shh", at + Vec2{0, 4.5}, 13, PALETTE.done_deep, Align::center);
    else flyers.draw(c, Kind::white, at, {.size = 0.68, .open = 0.7 + 0.3 * std::sin(3 * run.t), .happy = true});
}

// ---- the book of friends

Rect book_page(const Rect& view) { return {12, std::max(GROUND_Y + 40, view.bottom() - 80), 376, 70}; }

void paint_page(Ctx& c, const Rect& page) {
    draw_sticker_page(c, page, PALETTE.mint_deep);
    c.fillStyle = PALETTE.rose_deep;
    for (const double side : {-1.0, 1.0}) heart(c, page.centre().x + 34 * side, page.y + 8, 4.5);
    write(c, "friends", {page.centre().x, page.y + 16}, 13, PALETTE.plum, Align::center);
}

std::vector<StickerPlace> book_places(const FlutterRun& run) {
    const Rect page = book_page(run.fit.view);
    return sticker_places(int(run.kinds.size()), {page.x + 8, page.y + 17, page.w - 16, page.h - 17});
}

void paint_friends(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const auto paint = [&](Ctx& c, int kind, double r, bool met) {
        flyers.draw(c, run.kinds[size_t(kind)], {0, 0}, {.size = r / 21 / KINDS[int(run.kinds[size_t(kind)])].size, .glow = 0.8, .alpha = met ? 1 : 0.28});
    };
    const StickerLook look = {.key = hash_of("flutter friends", run.options.level_index),
                              .places = book_places(run),
                              .paint = paint,
                              .flying_r = 16,
                              .flight_height = 70};
    draw_stickers(c, run.stickers, look);
    draw_flying_stickers(c, run.stickers, look);
    if (!run.has_spared_bees) return;
    const auto bee = std::find(run.kinds.begin(), run.kinds.end(), Kind::bee);
    const auto& [at, r] = look.places[size_t(bee - run.kinds.begin())];
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.mint_deep;
    heart(c, at.x - 0.8 * r, at.y - 1.1 * r, 6.5);
    c.strokeStyle = outline_colour(PALETTE.mint_deep);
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
    const auto draw_icon = [&](Ctx& c, int i, double t) {
        paint_lesson(c, run, flyers, run.level.lessons[size_t(i)], t);
    };
    draw_intro_card(c, run, {.centre = {200, 262},
                             .min_width = 200,
                             .h = 152,
                             .draw_icon = draw_icon,
                             .icons_y = 14,
                             .draw_without_icons = [&](Ctx& c) { paint_cast(c, run, flyers); },
                             .level_marks_y = -56});
    if (run.ending) draw_end_card(c, run, {.title = title(*run.ending), .centre = {200, 240}});
}

}  // namespace tuft::flutter
