/*
 * Draws the opening and the end of a level from the state of the run, and two small parts of the
 * display. Both screens work alike: they return early while there is nothing to show, set one
 * opacity for the whole screen, cover the view with a veil, and then draw a card whose contents
 * pop up in turn. Nothing is stored between frames, since each size and opacity is computed from
 * the time.
 */
#include "games/common/wordless_screens.h"

#include <algorithm>

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/hud_parts.h"

namespace tuft {

// ---- the opening

static void draw_films_title(Ctx& c, const Run& run, std::string_view title, Vec2 at) {
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText(title, at.x, at.y);
    // Rounds up, so an odd last level gets its own dot: 5 levels give 3 dots. At level index 2,
    // the dots 0 and 1 are lit.
    const int pairs = (run.level_count + 1) / 2;  // number of dots: one for every two levels
    for (int i = 0; i < pairs; i++) {
        const bool is_reached = i <= run.options.level_index / 2;
        const Vec2 dot = at + Vec2{12 * (i - (pairs - 1) / 2.0), 14};
        fill_disc(c, PALETTE.rose_deep.with_alpha(is_reached ? 1 : 0.25f), dot, 3.5);
    }
}

// Draws a tile around (0, 0), with its film.
static void draw_film_tile(Ctx& c, const IntroFilms& look, int i) {
    const Rect tile = {-look.tile.x / 2, -look.tile.y / 2, look.tile.x, look.tile.y};
    c.fillStyle = "#FBEBDD";
    fill_box(c, tile, 16);
    if (look.draw_film) {
        // The film starts with this ink stroke and may change the canvas state freely, because the
        // state is restored before the star is drawn.
        const auto kept = c.scoped_save();
        c.strokeStyle = INK;
        c.lineWidth = 2.2;
        look.draw_film(c, i);
    }
    if (look.title.empty()) draw_star(c, {tile.x + 6, tile.y + 6}, 7, true);
}

void draw_intro_films(Ctx& c, const Run& run, const IntroFilms& look) {
    const double opacity = intro_opacity(run);
    const int films = run.intro_icons;
    if (opacity <= 0 || films == 0) return;
    const auto kept = c.scoped_save();
    // Fades in during the first quarter of a second; after that, intro_opacity() alone decides.
    c.globalAlpha = std::min(opacity, 4 * run.intro_t);
    fill_view(c, run.fit.view, look.veil);

    const bool has_title = !look.title.empty();
    const double middle = run.settings.stage.w / 2, title_height = has_title ? 48 : 0;
    // Two films with the default spacing need 228 units. With a title the card is at least 220
    // wide, which matters for a single film, as that needs only 124.
    const double w = std::max(look.tile_spacing * films + 20, has_title ? 220.0 : 0.0);
    draw_card(c, {middle - w / 2, look.top, w, look.h + title_height}, 22);
    if (has_title) draw_films_title(c, run, look.title, {middle, look.top + 31});

    for (int i = 0; i < films; i++) {
        // Each tile takes a third of a second to grow and starts 0.35 s after the one before, so
        // one is complete just before the next appears.
        const double size = smoothstep(3 * (run.intro_t - 0.35 * i));
        if (size <= 0) continue;
        const auto kept_inner = c.scoped_save();
        c.translate(middle + (i - (films - 1) / 2.0) * look.tile_spacing, look.top + title_height + look.h / 2);
        c.scale(size);
        draw_film_tile(c, look, i);
    }
}

// ---- the end

static void draw_popping_stars(Ctx& c, int stars, double t) {
    for (int i = 0; i < 3; i++) {
        // The stars start at 0.15, 0.35 and 0.55 s and grow for a quarter of a second each. Before
        // its turn a star is already there at 40% of its size, and stars that weren't earned pop
        // up too, but unlit.
        const double pop = smoothstep(4 * (t - 0.15 - 0.2 * i));
        draw_star(c, {(i - 1) * 62.0, -21}, 24 * (0.4 + 0.6 * pop), i < stars);
    }
}

void draw_wordless_end_card(Ctx& c, const Run& run, const WordlessEndCard& look) {
    const double t = end_card_t(run);
    if (t <= 0) return;
    // The return above has to come first: `ending` is dereferenced here, which relies on
    // end_card_t() being positive only when there is one.
    const Ending& end = *run.ending;
    const auto kept = c.scoped_save();
    // Fades in within a third of a second, and fades out again as the host's card appears over it.
    c.globalAlpha = std::min(1.0, 3 * t) * (1 - run.host_card_opacity);
    fill_view(c, run.fit.view, look.veil);

    // From here on, coordinates are relative to the card's centre. The veil has to be drawn before
    // this, because it covers the view in the coordinates of the stage.
    apply_card_pop_in(c, run, look.centre, t);
    draw_card(c, {-130, -75, 260, 150}, 24);
    if (end.biscuits <= 0) c.translate(0, 26);  // no biscuits are shown, so centre the rest on the card
    if (end.won) draw_popping_stars(c, end.stars, t);
    else if (look.draw_lost) look.draw_lost(c);
    else draw_lost_heart(c, {0, -30}, 34, run.t);
    if (end.biscuits > 0) draw_biscuits_won(c, {0, 38}, end.biscuits, 26);
}

// ---- parts of the display

void draw_countdown(Ctx& c, Vec2 at, double seconds_left, double full_seconds) {
    const auto kept = c.scoped_save();
    // Clamped so that the ring never gets longer than a full circle or shorter than nothing. With
    // 30 full seconds, it turns red below 6.
    const double share = std::clamp(seconds_left / full_seconds, 0.0, 1.0);
    draw_round_button(c, at, 20);
    ring(c, shadow_colour(0.1), 5, at, 14);
    progress_ring(c, share < 0.2 ? PALETTE.rose_deep : PALETTE.mint_deep, 5, at, 14, share);
    c.fillStyle = INK;
    c.font = "700 12px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    // Rounded up, so that the last second reads 1 and 0 appears only when the time is over.
    c.fillText(number_text(std::ceil(seconds_left)), at.x, at.y + 0.5);
}

void draw_done_button(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // Scaling after the move keeps the button's centre in place. The size swings between 94% and
    // 106%, about once a second.
    c.scale(1 + 0.06 * std::sin(6 * t));
    draw_round_button(c, {0, 0}, 18, PALETTE.butter);
    c.strokeStyle = INK;
    c.lineWidth = 3.2;
    c.beginPath();
    c.moveTo(-7, 0);
    c.lineTo(-2, 6);
    c.lineTo(8, -6);
    c.stroke();
}

}  // namespace tuft
