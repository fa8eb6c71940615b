// Draws everything on top of the garden: the display, how calm the Fip is, the sticker book, and the cards.
#include <algorithm>

#include "art/light.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/sticker_book.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static void write(Ctx& c, std::string_view text, Vec2 at, double size, Colour colour, Align align = Align::left) {
    const auto kept = c.scoped_save();
    c.font = Font(size, 700);
    c.textAlign = align;
    c.fillStyle = colour;
    c.fillText(text, at.x, at.y);
}

// ---- the display ----

// Draws a bar that shrinks from the left while time passes. A small sun or moon moves along its left end.
static void time_bar(Ctx& c, const FlutterRun& run, const Rect& bar) {
    const bool is_night = run.level.is_night;
    const double progress = std::clamp(run.play_t / run.level.time_limit, 0.0, 1.0);
    const double x = bar.x + bar.w * progress;
    fill_box(c, shadow_colour(0.14), bar, bar.h / 2);
    const Colour colour = is_night ? PALETTE.lilac_deep : PALETTE.butter;
    if (progress < 1) fill_box(c, colour, {x, bar.y, bar.right() - x, bar.h}, bar.h / 2);
    cel_disc(c, {x, bar.centre().y}, 6, is_night ? Colour("#FFF0D0") : PALETTE.butter, 1.4);
}

void draw_display(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const double top = run.fit.hud_top;
    const double left = run.options.hosted ? 12 : 58;  // leaves room for the game's own quit button
    draw_quit_button(c, run);
    draw_card(c, {left, top, 388 - left, 56}, 18);
    paw_print(c, {left + 26, top + 22}, 10, PALETTE.rose_deep);
    write(c, std::to_string(run.boops), {left + 44, top + 28}, 19, INK);
    flyers.draw(c, Kind::white, {left + 104, top + 23}, {.size = 0.72, .wing_spread = 0.85});
    write(c, std::to_string(run.landings), {left + 124, top + 28}, 19, INK);
    const int stars = run.stars();
    draw_star_row(c, {328, top + 22}, 26, 10, {stars > 0, stars > 1, stars > 2});
    time_bar(c, run, {left + 18, top + 41, 352 - left, 6});
}

void draw_streak(Ctx& c, const FlutterRun& run) {
    if (run.streak < 2) return;
    const auto kept = c.scoped_save();
    const std::string text = "boop ×" + std::to_string(run.streak);
    c.font = Font(15, 700);
    const double w = c.measureText(text).width + 22;

    // During a leap, the label is drawn behind the Fip's head, so that it doesn't hide the flyer in front of the paw.
    const auto& leap = run.fip.leap;
    const double height = leap ? leap->height() : 0;
    const double stretch = leap ? std::sin(PI * leap->progress) : 0;
    const double behind = leap ? 46 * stretch * leap->dir : 0;
    const double x = std::clamp(std::clamp(run.fip.x, 60.0, 340.0) - behind, 54.0, 346.0);
    const double above_head = GROUND_Y - height - 84 * FIP_SCALE - 26 * stretch;
    const double below_display = run.fit.hud_top + 78;
    const Vec2 at = {x, std::max(below_display, above_head)};

    draw_card(c, {at.x - w / 2, at.y - 14, w, 28}, 14);
    write(c, text, at + Vec2{0, 5}, 15, PALETTE.plum, Align::center);
}

// ---- keeping still ----

// Draws a dashed ring around the Fip's feet in the first two levels, until enough flyers have landed on the Fip.
static void hold_hint(Ctx& c, const FlutterRun& run) {
    const bool needs_landings = run.landings < run.level.landings_for_star;
    const bool can_be_held = run.fip.can_leap() && !run.fip.holding_finger;
    constexpr int LEVELS_WITH_HINT = 2;
    if (run.options.level_index >= LEVELS_WITH_HINT || !needs_landings || !can_be_held) return;
    const double alpha = 0.75 + 0.2 * std::sin(3 * run.t);
    c.setLineDash({6, 6});
    ring(c, PALETTE.cream.with_alpha(float(alpha)), 3, {run.fip.x, GROUND_Y}, 82, 16);
}

void draw_calmness(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    if (run.phase != Run::Phase::play) return;
    const Fip& fip = run.fip;
    const Level& level = run.level;
    const auto kept = c.scoped_save();
    hold_hint(c, run);
    if (!fip.holding_finger) return;

    // A ring fills until the Fip is calm. With shy flyers in the level, an outer ring then fills until they come, too.
    const Vec2 at = {fip.x + (fip.x < 280 ? 88 : -88), GROUND_Y - 128};
    draw_round_button(c, at, 26);
    progress_ring(c, PALETTE.mint.with_alpha(0.6f), 5, at, 20, 1);
    progress_ring(c, PALETTE.mint_deep, 5, at, 20, fip.calmness);
    if (level.shy_extra_seconds > 0) {
        const double trust = (fip.held_t - level.calm_after) / level.shy_extra_seconds;
        progress_ring(c, PALETTE.lilac_deep, 3, at, 31, trust);
    }
    if (fip.calmness < 1) {
        write(c, "shh", at + Vec2{0, 4.5}, 13, PALETTE.done_deep, Align::center);
    } else {
        const double wing_spread = 0.7 + 0.3 * std::sin(3 * run.t);
        flyers.draw(c, Kind::white, at, {.size = 0.68, .wing_spread = wing_spread, .is_happy = true});
    }
}

// ---- the sticker book ----

Rect sticker_page(const Rect& view) { return {12, std::max(GROUND_Y + 40, view.bottom() - 80), 376, 70}; }

std::vector<StickerPlace> places_in_book(const FlutterRun& run) {
    const Rect page = sticker_page(run.fit.view);
    return sticker_places(int(run.kinds.size()), {page.x + 8, page.y + 17, page.w - 16, page.h - 17});
}

void draw_empty_book(Ctx& c, const Rect& page) {
    draw_sticker_page(c, page, PALETTE.mint_deep);
    c.fillStyle = PALETTE.rose_deep;
    for (const double side : {-1.0, 1.0}) heart(c, page.centre().x + 34 * side, page.y + 8, 4.5);
    write(c, "friends", {page.centre().x, page.y + 16}, 13, PALETTE.plum, Align::center);
}

// Draws a heart beside the bee's place, for a level in which the Fip hit no bee.
static void spared_bees_heart(Ctx& c, const StickerPlace& place) {
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.mint_deep;
    heart(c, place.at.x - 0.8 * place.r, place.at.y - 1.1 * place.r, 6.5);
    c.strokeStyle = outline_colour(PALETTE.mint_deep);
    c.lineWidth = 1.2;
    c.stroke();
}

void draw_book_stickers(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    const auto paint = [&](Ctx& c, int place, double r, bool met) {
        const Kind kind = run.kinds[size_t(place)];
        const double size = r / 21 / KINDS[int(kind)].size;  // all kinds are equally large in the book
        flyers.draw(c, kind, {0, 0}, {.size = size, .glow = 0.8, .alpha = met ? 1 : 0.28});
    };
    const StickerLook look = {.key = hash_of("flutter friends", run.options.level_index),
                              .places = places_in_book(run),
                              .paint = paint,
                              .flying_r = 16,
                              .flight_height = 70};
    draw_stickers(c, run.stickers, look);
    draw_flying_stickers(c, run.stickers, look);
    if (!run.has_spared_bees) return;
    const auto bee = std::find(run.kinds.begin(), run.kinds.end(), Kind::bee);
    spared_bees_heart(c, look.places[size_t(bee - run.kinds.begin())]);
}

// ---- cards ----

// Draws up to three of the level's flyers, for an opening card without lessons. Bees are left out.
static void flyers_of_level(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    constexpr double SPACING = 58;
    std::vector<Kind> kinds = run.kinds;
    std::erase(kinds, Kind::bee);
    if (kinds.size() > 3) kinds.erase(kinds.begin(), kinds.end() - 3);
    for (size_t i = 0; i < kinds.size(); i++) {
        const double phase = double(i);
        const double x = (double(i) - double(kinds.size() - 1) / 2) * SPACING;
        const double y = 18 + 5 * std::sin(3 * run.t + phase);
        const double wing_spread = 0.3 + 0.7 * std::abs(std::cos(7 * run.t + phase));
        flyers.draw(c, kinds[i], {x, y}, {.size = 1.5, .wing_spread = wing_spread, .t = run.t});
    }
}

void draw_cards(Ctx& c, const FlutterRun& run, FlyerArt& flyers) {
    static constexpr std::string_view TITLES_BY_STARS[] = {"Lovely flutters!", "Boop boop!", "Garden friends!",
                                                           "Butterfly buddy!"};
    const auto draw_icon = [&](Ctx& c, int i, double t) {
        draw_lesson(c, run, flyers, run.level.lessons[size_t(i)], t);
    };
    draw_intro_card(c, run, {.centre = {200, 262},
                             .min_width = 200,
                             .h = 152,
                             .draw_icon = draw_icon,
                             .icons_y = 14,
                             .draw_without_icons = [&](Ctx& c) { flyers_of_level(c, run, flyers); },
                             .level_marks_y = -56});
    if (!run.ending) return;
    const std::string_view title = run.ending->quit ? "See you soon!" : TITLES_BY_STARS[run.ending->stars];
    draw_end_card(c, run, {.title = title, .centre = {200, 240}});
}

}  // namespace tuft::flutter
