// Draws the display in front of the room: the score, hints for the player, the animations of the opening, and the end
// card.
#include "figures/fip.h"
#include "figures/fip_limb_colours.h"
#include "games/basket_case/picture.h"
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"

namespace tuft::basket_case {

// ---- the display ----

// Draws a heart for each of the level's lives. A heart is filled each time the human finds the Fip.
static void life_hearts(Ctx& c, const BasketRun& run) {
    for (int i = 0; i < run.level.lives; i++) {
        const bool is_filled = i < run.times_found;
        c.fillStyle = is_filled ? PALETTE.rose_deep : INK.with_alpha(0.13f);
        heart(c, 82 + 20.0 * i, 18, 7);
        if (!is_filled) continue;
        c.strokeStyle = outline_colour(PALETTE.rose_deep);
        c.lineWidth = 1.2;
        c.stroke();
    }
}

// Draws a dot for each sock of the level, filled once the Fip has stolen it. The dot that earns a star is larger.
static void sock_dots(Ctx& c, const BasketRun& run) {
    draw_lying_sock(c, {149, 24}, PALETTE.rose, 0, 0.72);
    const double gap = std::min(13.0, 88 / std::max(1.0, run.level.socks - 1.0));
    for (int i = 0; i < run.level.socks; i++) {
        const Vec2 at = {172 + gap * i, 24};
        const bool is_goal = i == run.level.sock_goal - 1;
        const double r = is_goal ? 5.8 : 4.2;
        if (i < run.socks_caught) {
            cel_disc(c, at, r, PALETTE.butter, 1.2);
            continue;
        }
        fill_disc(c, INK.with_alpha(0.14f), at, r);
        if (!is_goal) continue;
        c.strokeStyle = PALETTE.butter_deep;
        c.lineWidth = 1.8;
        c.stroke();
    }
}

static void score_card(Ctx& c, const BasketRun& run, int stars) {
    draw_card(c, {60, 2, 270, 44}, 22);
    life_hearts(c, run);
    sock_dots(c, run);
    draw_star_row(c, {299, 24}, 18, 7.4, {stars > 0, stars > 1, stars > 2});
}

// Draws a bar above the Fip that shows how sleepy it is.
static void drowsiness_bar(Ctx& c, const BasketRun& run) {
    constexpr double SHOWN_FROM = 0.15;
    const double drowsiness = run.fip.drowsiness;
    const bool can_get_drowsy = run.level.drowsy_speed > 0 && run.is_undecided();
    if (!can_get_drowsy || run.fip.dash || drowsiness <= SHOWN_FROM) return;
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::clamp((drowsiness - SHOWN_FROM) * 4, 0.0, 1.0);
    c.translate(run.fip_hideout().x, run.fip_hideout().rim_y - 92);
    draw_card(c, {-27, -12, 54, 24}, 12);
    fill_box(c, PALETTE.lilac.with_alpha(0.7f), {-23, -8, 46, 16}, 8);
    if (drowsiness > 0.2) fill_box(c, PALETTE.lilac_deep, {-23, -8, 46 * std::min(1.0, drowsiness), 16}, 8);
    c.fillStyle = PALETTE.plum;
    c.font = "700 12px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText("z z", 0, 0);
}

// Draws a hand that shows the player how to hide the Fip. It appears in the first level whenever the human hums or
// looks round, until the player has hidden the Fip once.
static void hiding_hint(Ctx& c, const BasketRun& run) {
    const bool is_looking = run.human.is(Task::look);
    const bool has_to_hide = is_looking || run.human.is(Task::hum);
    if (run.options.level_index != 0 || !run.is_undecided() || run.has_hidden || run.is_ducked() || !has_to_hide)
        return;
    // The hand comes down while the human hums, and stays down while they look.
    const double press_t = run.human.t + (is_looking ? 2 : -0.3);
    const Vec2 hand = {run.fip_hideout().x + 8, run.fip_hideout().rim_y + 56};
    draw_finger_press(c, hand, {.t = press_t, .hold_seconds = 99}, 1.1);
}

// Returns the stars that the player has won, or would win if the human didn't find the Fip any more.
static int stars_shown(const BasketRun& run) {
    if (run.ending) return run.ending->stars;
    if (run.phase != Run::Phase::play) return 0;
    const bool has_lost = run.finale && run.finale->was_found;
    return run.stars(!has_lost);
}

void draw_display(Ctx& c, const BasketRun& run) {
    const int stars = stars_shown(run);
    drowsiness_bar(c, run);
    hiding_hint(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        c.draw_cached(hash_of("washing display", run.options.level_index, run.times_found, run.socks_caught, stars),
                      [&] { score_card(c, run, stars); });
    }
    const Vec2 clock = {std::min(run.fit.view.right(), 440.0) - 32, run.fit.hud_top + 24};
    draw_countdown(c, clock, run.time_left(), run.level.time_limit);
    draw_quit_button(c, run);
}

// ---- the opening ----

// Draws a small hideout for a card. It has its own key in the cache, because the hideouts in the room are drawn at the
// same time in another size.
static void small_hideout(Ctx& c, HideoutKind kind, Vec2 at, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    c.draw_cached(hash_of("small washing", kind), [&] {
        draw_hideout_back(c, {.kind = kind, .x = 0, .rim_y = 0, .floor_y = 0, .half_width = 0}, 0);
        draw_hideout_front(c, kind);
    });
}

// Draws the Fip in its basket, either ducked or looking out.
static void small_basket(Ctx& c, const BasketRun& run, double y, bool is_ducked, double t) {
    const auto kept = c.scoped_save();
    c.translate(0, y);
    c.scale(0.44);
    if (is_ducked) draw_bump(c, HideoutKind::basket, 1, t);
    c.draw_cached(hash_of("small basket"), [&] { draw_hideout_front(c, HideoutKind::basket); });
    if (is_ducked) return;
    draw_fip(c, {.look = run.options.fip_look, .y = 7, .scale = 2.45, .pose = FipPose::peek, .t = t, .gaze = 0.4,
                 .shadow = false});
}

static void text(Ctx& c, std::string_view words, Vec2 at, double size, Colour colour) {
    c.fillStyle = colour;
    c.font = Font(size, 700);
    c.textAlign = Align::center;
    c.fillText(words, at.x, at.y);
}

// Each of the following functions draws the animation for one lesson around (0, 0). `t` is in seconds.

// Draws the Fip in its basket, where it ducks while a finger is held down.
static void hold_animation(Ctx& c, const BasketRun& run, double t) {
    const double progress = std::fmod(0.5 * t, 1);
    const bool is_ducked = progress > 0.2 && progress < 0.75;
    small_basket(c, run, 2, is_ducked, t);
    draw_finger_press(c, {22, 17}, {.t = 2 * (progress - 0.2), .hold_seconds = 1.1}, 0.62);
}

static void sock_animation(Ctx& c, double t) {
    c.draw_cached(hash_of("sock to take"), [&] { draw_lying_sock(c, {-6, -8}, PALETTE.sky, 0.1, 1.35); });
    draw_finger_taps(c, {12, 12}, t, 0.62);
}

// Draws a finger that swipes to the right, below an arrow to each side.
static void swipe_animation(Ctx& c, double t) {
    const double finger_x = -18 + 36 * smoothstep(std::fmod(0.8 * t, 1));
    c.lineWidth = 3;
    arrow(c, {-12, -14}, {-30, -14}, PALETTE.plum);
    arrow(c, {12, -14}, {30, -14}, PALETTE.plum);
    draw_finger(c, {finger_x, 13}, 0.62);
}

// Draws the human's suspicious face at a basket, and a question mark.
static void search_animation(Ctx& c, const BasketRun& run, double t) {
    small_hideout(c, HideoutKind::basket, {0, 4}, 0.4);
    draw_human_face(c, run.options.human_look, {-11, -17}, 10, false, HumanMood::suspicious);
    text(c, "?", {13, -8 + 2 * std::sin(4 * t)}, 27, PALETTE.rose_deep);
}

// Draws the Fip, which has ducked in its basket but left its tail outside, and a finger that taps the tail.
static void tail_animation(Ctx& c, const BasketRun& run, double t) {
    small_basket(c, run, -8, true, t);
    const double wag = 3 * std::sin(5 * t);
    const Colour coat = fip_limb_colours(run.options.fip_look).tail;
    cel(c, [&](Ctx& c) { tube_path(c, {12, -6, 20, -3, 23 + wag, 6, 19 + wag, 16}, 7, 6); }, coat, -6, 20, 1.3);
    draw_finger_taps(c, {20, 27}, t, 0.5);
}

// Draws a rubber duck that is squeezed again and again.
static void squeak_animation(Ctx& c, double t) {
    const double squeeze = std::max(0.0, std::sin(6 * t));
    const auto kept = c.scoped_save();
    c.translate(0, 22);
    c.scale(1 + 0.08 * squeeze, 1 - 0.16 * squeeze);
    rubber_duck(c);
    if (squeeze < 0.2) return;
    constexpr Vec2 HEAD = {6, -27};
    for (const double angle : {-2.75, -2.35, -1.95}) {  // three short strokes for the sound
        const Vec2 outward = {std::cos(angle), std::sin(angle)};
        line(c, PALETTE.rose_deep, 2.4, {HEAD + outward * 16, HEAD + outward * 25});
    }
}

// Draws the human's face below a curved arrow.
static void sudden_look_animation(Ctx& c, const BasketRun& run) {
    draw_human_face(c, run.options.human_look, {0, 2}, 13, false, HumanMood::wide_eyed);
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    c.beginPath();
    c.arc(0, 2, 28, -0.75 * PI, 0.05 * PI);
    c.stroke();
    c.beginPath();
    polyline_path(c, {{22, -1}, {28, 7}, {34, -2}});
    c.stroke();
    text(c, "!", {-26, 22}, 24, PALETTE.rose_deep);
}

static void drowsy_animation(Ctx& c, const BasketRun& run, double t) {
    small_basket(c, run, 4, std::sin(2 * t) > 0, t);
    for (int i = 0; i < 2; i++) {
        const double rise = std::fmod(0.8 * t + 0.5 * i, 1);
        text(c, "z", {-22 + 10 * rise + 4 * i, -14 - 16 * rise}, 15 + 3 * i, PALETTE.lilac_deep);
    }
}

static void lesson_animation(Ctx& c, const BasketRun& run, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::hold: return hold_animation(c, run, t);
        case Lesson::sock: return sock_animation(c, t);
        case Lesson::swipe: return swipe_animation(c, t);
        case Lesson::search: return search_animation(c, run, t);
        case Lesson::tail: return tail_animation(c, run, t);
        case Lesson::squeak: return squeak_animation(c, t);
        case Lesson::sudden_look: return sudden_look_animation(c, run);
        case Lesson::drowsy: return drowsy_animation(c, run, t);
    }
}

// ---- the cards ----

static void opening_card(Ctx& c, const BasketRun& run) {
    const auto draw_icon = [&](Ctx& c, int i, double t) {
        fill_disc(c, "#F1E6F4", {0, 0}, 42);
        const auto kept = c.scoped_save();
        lesson_animation(c, run, run.level.lessons[size_t(i)], t);
    };
    // For levels without lessons: the three hideouts.
    const auto draw_hideouts = [](Ctx& c) {
        small_hideout(c, HideoutKind::heap, {-78, 22}, 0.46);
        small_hideout(c, HideoutKind::basket, {0, 22}, 0.46);
        small_hideout(c, HideoutKind::tub, {76, 22}, 0.46);
    };
    // The card shows a small sock for each of the game's levels.
    const auto draw_level_mark = [](Ctx& c, Vec2 at) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y);
        c.draw_cached(hash_of("level's sock"), [&] { draw_lying_sock(c, {}, PALETTE.sky, 0, 0.42); });
    };
    draw_intro_card(c, run, {
        .centre = {200, 226},
        .title = run.level.name,
        .draw_icon = draw_icon,
        .draw_without_icons = draw_hideouts,
        .draw_level_mark = draw_level_mark,
    });
}

static std::string_view end_title(const Ending& end) {
    static constexpr std::string_view TITLES[] = {"Snug as a bug!", "Warm and cosy!", "Master of hiding!"};  // by stars
    if (end.quit) return "See you soon!";
    return end.won ? TITLES[std::clamp(end.stars, 1, 3) - 1] : "Found you! Cuddles!";
}

void draw_cards(Ctx& c, const BasketRun& run) {
    opening_card(c, run);
    if (run.phase == Run::Phase::end) draw_end_card(c, run, {.title = end_title(*run.ending)});
}

}  // namespace tuft::basket_case
