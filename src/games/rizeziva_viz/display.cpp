// Draws everything in front of the desk: the display, the icons of the opening, and the cards.
#include <algorithm>

#include "art/props.h"
#include "base/hash.h"
#include "games/common/cards.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

// Draws an eye, which means that the player should watch, not tap.
static void eye(Ctx& c, Vec2 at) {
    cel(c, [&](Ctx& c) {
        c.moveTo(at.x - 12, at.y);
        c.quadraticCurveTo(at.x, at.y - 12, at.x + 12, at.y);
        c.quadraticCurveTo(at.x, at.y + 12, at.x - 12, at.y);
        c.closePath();
    }, "#FFFFFF", at.y - 7, at.y + 7, 1.6);
    fill_disc(c, PALETTE.plum, at, 4.4);
    fill_disc(c, "#FFFFFF", at + Vec2{-1.4, -1.6}, 1.4);
}

// ---- the display ----

static bool is_player_watching(const KeyboardRun& run) {
    using State = KeyboardRun::State;
    if (run.phase == Run::Phase::intro) return true;
    return run.phase == Run::Phase::play && (run.state == State::home || run.state == State::show);
}

static bool is_player_tapping(const KeyboardRun& run) {
    return run.phase == Run::Phase::play && run.state == KeyboardRun::State::input;
}

static void outlined_dot(Ctx& c, Vec2 at, double r, Colour fill, Colour edge) {
    fill_disc(c, fill, at, r);
    ring(c, edge, 1.5, at, r);
}

// Draws as many dots as a sequence needs keys to win the level. Their colours show how far the player has come.
static void progress_dots(Ctx& c, const KeyboardRun& run, double y) {
    const int goal = run.level.goal, sequence_length = int(run.sequence.size());
    const bool is_tapping = is_player_tapping(run);
    const double spacing = std::min(15.0, 118.0 / std::max(1, goal - 1));
    for (int i = 0; i < goal; i++) {
        const Vec2 at = {124 + spacing * i, y};
        const bool is_in_sequence = i < sequence_length;
        const bool is_tapped = is_tapping && i < run.entered;
        const bool is_left_to_tap = is_tapping && is_in_sequence;
        const bool was_reached = i < run.longest;
        if (is_tapped) {
            outlined_dot(c, at, 5.2, PALETTE.mint_deep, outline_colour(PALETTE.mint_deep));
        } else if (was_reached && !is_left_to_tap) {
            outlined_dot(c, at, 5.2, PALETTE.butter, outline_colour(PALETTE.butter_deep));
        } else if (is_in_sequence) {
            outlined_dot(c, at, 4.6, PALETTE.cream, PALETTE.rose_deep);
        } else {
            fill_disc(c, INK.with_alpha(0.16f), at, 3.6);
        }
    }
}

void draw_display(Ctx& c, const KeyboardRun& run) {
    draw_quit_button(c, run);
    const double y = run.fit.hud_top + 24;
    const bool is_watching = is_player_watching(run), is_tapping = is_player_tapping(run);
    const int stars = run.stars();
    const uint64_t shown_values = hash_of("keyboard display", is_watching, is_tapping, run.entered, run.longest,
                                          run.sequence.size(), run.level.goal, stars);
    c.draw_cached(shown_values, [&] {
        const auto state = c.scoped_save();
        draw_card(c, {70, y - 22, 260, 44}, 22);
        if (is_watching) eye(c, {98, y});
        else paw_print(c, {98, y}, 7.5, PALETTE.plum.with_alpha(is_tapping ? 1 : 0.45f));
        progress_dots(c, run, y);
        draw_star_row(c, {286, y}, 22, 8.5, {stars > 0, stars > 1, stars > 2});
    }, 2);
}

// ---- icons of the opening, around (0, 0) ----

static constexpr std::string_view ICON_LETTERS[] = {"A", "S", "D"};

// Draws three keys that light up in turn.
static void watch_icon(Ctx& c, double t) {
    static constexpr Vec2 PLACES[] = {{-25, 14}, {0, 4}, {25, 14}};
    const int lit = int(2.2 * t) % 4;  // 3 is a pause
    for (int i = 0; i < 3; i++) draw_small_key(c, PLACES[i], ICON_LETTERS[i], i == lit);
    eye(c, {0, -24});
}

// Draws a finger that taps the first key, then the second one.
static void tap_icon(Ctx& c, double t) {
    const double progress = std::fmod(1.1 * t, 1);
    const bool taps_second = progress >= 0.5;
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {-26.0 + 26 * i, -4};
        draw_small_key(c, at, ICON_LETTERS[i]);
        const bool is_tapped = i == 0 || (i == 1 && taps_second);
        if (is_tapped) paw_print(c, at - Vec2{0, 22}, 6, PALETTE.mint_deep);
    }
    const double tap_t = (std::fmod(progress, 0.5) - 0.15) / 1.1;
    draw_finger_press(c, {taps_second ? 0.0 : -26.0, 20}, {tap_t}, 0.6);
}

// Draws two keys on which the human's hand types. A "forbidden" sign over the keys says that the player must not tap
// them.
static void busy_icon(Ctx& c, const HumanLook& look, double t) {
    draw_small_key(c, {-15, 2}, "F");
    draw_small_key(c, {15, 2}, "G");
    const double hand_y = 1.5 * std::sin(10 * t);
    cel_box(c, {9, -34 + hand_y, 15, 20}, 5, TOPS[look.top_colour], 1.4);
    cel_oval(c, {16.5, -10 + hand_y}, 9, 8, SKINS[look.skin], 1.5);
    // the "forbidden" sign: a ring with a diagonal line through it
    c.strokeStyle = PALETTE.rose_deep.with_alpha(0.85f);
    c.lineWidth = 4;
    c.beginPath();
    c.arc(0, 2, 30, 0, TAU);
    c.moveTo(-21, 23);
    c.lineTo(21, -19);
    c.stroke();
}

static void lesson_icon(Ctx& c, const KeyboardRun& run, Lesson lesson, double t) {
    fill_disc(c, PALETTE.lilac.with_alpha(0.55f), {0, 0}, 42);
    c.strokeStyle = PALETTE.lilac_deep;
    c.lineWidth = 1.4;
    c.stroke();
    switch (lesson) {
        case Lesson::watch: return watch_icon(c, t);
        case Lesson::tap: return tap_icon(c, t);
        case Lesson::busy: return busy_icon(c, run.options.human_look, t);
    }
}

// Draws the picture on an opening card without icons.
static void plain_opening(Ctx& c, double t) {
    static constexpr std::string_view LETTERS[] = {"K", "A", "T"};
    const int lit = int(3 * t) % 3;
    for (int i = 0; i < 3; i++) draw_small_key(c, {34.0 * (i - 1), 4}, LETTERS[i], i == lit);
    paw_print(c, {0, 40}, 8, PALETTE.mint_deep);
}

// ---- cards ----

static std::string_view end_title(const KeyboardRun& run) {
    if (!run.ending || run.ending->quit) return "See you soon!";
    if (run.ending->won) return "Purr-fect typing!";
    static constexpr std::string_view TITLES_BY_STARS[] = {"Good try!", "Nice paws!", "So close!"};
    return TITLES_BY_STARS[std::min(2, run.ending->stars)];
}

void draw_cards(Ctx& c, const KeyboardRun& run) {
    const Vec2 centre = run.desk.monitor().centre();  // where the cards don't hide the human's face
    const auto draw_icon = [&](Ctx& c, int i, double t) { lesson_icon(c, run, run.level.lessons[size_t(i)], t); };
    draw_intro_card(c, run,
                    {.centre = centre,
                     .min_width = 180,
                     .h = 152,
                     .draw_icon = draw_icon,
                     .icons_y = 14,
                     .draw_without_icons = [&](Ctx& c) { plain_opening(c, run.intro_t); },
                     .level_marks_y = -56});
    draw_end_card(c, run, {.title = end_title(run), .centre = centre});
}

}  // namespace tuft::rizeziva_viz
