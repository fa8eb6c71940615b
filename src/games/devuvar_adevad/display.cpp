// Draws the display, the opening's animations, the end card and the first level's hints. They all use pictures instead
// of words.
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

// ---- the display ----

static constexpr double FEATHER_SPACING = 30;

// Returns the width of the card that shows the feathers to catch.
static double goal_width(const FeatherRun& run) { return std::max(FEATHER_SPACING * run.level.goal + 18, 96.0); }

// Draws feather `i` in the row of feathers that shows the goal.
static void goal_feather(Ctx& c, const FeatherRun& run, int i, double t) {
    const double from_middle = i - (run.level.goal - 1) / 2.0;
    const Vec2 knot = {200 + from_middle * FEATHER_SPACING, run.fit.hud_top + 15};
    draw_feather(c, knot, FEATHER_COLOURS[0], {.t = t, .size = 0.7});
}

void draw_static_display(Ctx& c, const FeatherRun& run) {
    const double y = run.fit.hud_top;
    const double w = goal_width(run);
    const auto kept = c.scoped_save();
    draw_card(c, {200 - w / 2, y + 8, w, 62}, 16);

    // the feathers that are still to be caught
    c.globalAlpha = 0.3;
    for (int i = run.caught; i < run.level.goal; i++) goal_feather(c, run, i, 0);
    c.globalAlpha = 1;

    const bool has_reached_goal = run.caught >= run.level.goal;
    draw_goal_stars(c, run, {200, y + 55}, 22, 8, {has_reached_goal, run.misses == 0, run.has_full_ride});
    if (run.misses == 0) return;
    // Cross out the second star, which can't be won any more.
    c.strokeStyle = PALETTE.rose_deep;
    c.lineWidth = 2.4;
    c.beginPath();
    c.moveTo(193, y + 61);
    c.lineTo(207, y + 49);
    c.stroke();
}

void draw_display(Ctx& c, const FeatherRun& run) {
    const auto kept = c.scoped_save();
    const double y = run.fit.hud_top;
    draw_quit_button(c, run);
    for (int i = 0; i < std::min(run.caught, run.level.goal); i++) goal_feather(c, run, i, 0.3 * run.t);
    draw_surplus(c, run.caught, run.level.goal, {200 + goal_width(run) / 2 + 6, y + 34});
    draw_countdown(c, {370, y + 30}, run.time_left, run.level.time_limit);
    if (run.since_goal && run.phase == Run::Phase::play) draw_done_button(c, run.done_button(), run.t);
}

// ---- the opening: an animation for each lesson, around (0, 0). `t` is in seconds. ----

// Draws a feather on a straight string that begins at `from`.
static void feather_on_string(Ctx& c, Vec2 from, Vec2 knot, double t, double size = 1, size_t colours = 0) {
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(122,74,126,.75)";
    c.lineWidth = 1.5;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(knot.x, knot.y);
    c.stroke();
    draw_feather(c, knot, FEATHER_COLOURS[colours], {.t = t, .size = size});
}

static void lesson_dip(Ctx& c, double t) {
    const Vec2 tip = {-8, -42};
    const double feather_y = -22 + 24 * (0.5 + 0.5 * std::sin(3 * t));
    // the wand
    c.beginPath();
    c.moveTo(30, -32);
    c.lineTo(tip.x, tip.y);
    c.stroke();
    feather_on_string(c, tip, {tip.x, feather_y}, t);
    c.lineWidth = 3;
    arrow(c, {26, -12}, {26, 22}, PALETTE.mint_deep);
}

static void lesson_fake(Ctx& c, double t) {
    const double progress = fraction(1.2 * t);
    const bool is_lowered = progress < 0.4;
    const double y = is_lowered ? 20 * smoothstep(progress / 0.4) : 20 - 48 * smoothstep((progress - 0.4) / 0.3);
    feather_on_string(c, {0, -48}, {0, y - 8}, t);
    c.lineWidth = 3;
    arrow(c, {-32, -12}, {-32, 16}, PALETTE.butter_deep);
    arrow(c, {32, 16}, {32, -20}, PALETTE.rose_deep);
}

static void lesson_sofa(Ctx& c, double t) {
    cel_box(c, {-40, 12, 44, 28}, 8, "#A9D4EE", 1.5);
    cel_box(c, {4, 24, 30, 16}, 6, PALETTE.butter_deep, 1.5);
    feather_on_string(c, {20, -46}, {20, -34}, t);
    c.lineWidth = 3;
    arrow(c, {-18, 6}, {8, -18}, PALETTE.mint_deep);
}

static void lesson_draught(Ctx& c, double t) {
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.sky_deep;
    c.lineWidth = 2.6;
    for (int i = 0; i < 3; i++) draw_gust(c, {-14 + 6 * std::sin(4 * t + i), -22.0 + 24 * i});
    c.translate(26 + 4 * std::sin(5 * t), -8);
    c.rotate(-0.7);
    draw_feather(c, {0, 0}, FEATHER_COLOURS[0], {.t = t, .size = 0.9});
}

static void lesson_two(Ctx& c, double t) {
    feather_on_string(c, {-18, -48}, {-18, -16 + 6 * std::sin(3 * t)}, t, 1.1);
    feather_on_string(c, {18, -48}, {18, 2 + 6 * std::sin(3 * t + 2)}, t, 1.1, 1);
}

// Draws a bell behind a "forbidden" sign.
static void lesson_bell(Ctx& c, double t) {
    draw_bell(c, {0, -11}, -0.6 * 0.3 * std::sin(5 * t), 0);
    c.strokeStyle = PALETTE.rose_deep;
    c.lineWidth = 4;
    c.beginPath();
    c.arc(0, 0, 28, 0, TAU);
    c.moveTo(-20, 20);
    c.lineTo(20, -20);
    c.stroke();
}

// Draws a feather that peeks out from behind a box.
static void lesson_hide(Ctx& c, double t) {
    const double height = 26 * std::max(0.0, std::sin(2.4 * t));
    const auto kept = c.scoped_save();
    c.translate(0, 6 - height);
    c.rotate(PI);
    draw_feather(c, {0, 0}, FEATHER_COLOURS[0], {.t = t});
    c.rotate(-PI);
    c.translate(0, height - 6);
    cel_box(c, {-30, 0, 60, 36}, 10, PALETTE.lilac_deep, 1.6);
}

static void draw_lesson(Ctx& c, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::dip: return lesson_dip(c, t);
        case Lesson::fake: return lesson_fake(c, t);
        case Lesson::sofa: return lesson_sofa(c, t);
        case Lesson::draught: return lesson_draught(c, t);
        case Lesson::two: return lesson_two(c, t);
        case Lesson::bell: return lesson_bell(c, t);
        case Lesson::hide: return lesson_hide(c, t);
    }
}

void draw_cards(Ctx& c, const FeatherRun& run) {
    const auto draw_film = [&](Ctx& c, int i) { draw_lesson(c, run.level.lessons[size_t(i)], run.t); };
    draw_intro_films(c, run, {.draw_film = draw_film});
    draw_wordless_end_card(c, run);
}

// ---- hints ----

// Draws a finger that is held down below the feather.
static void hold_hint(Ctx& c, const FeatherRun& run) {
    const double x = std::clamp(run.feathers[0].at.x, 40.0, 360.0);
    const double y = std::min(GROUND_Y + 52, run.fit.view.bottom() - 44);
    draw_finger_hold(c, {x, y}, run.t, 0.9);
}

// Draws an arrow above the Fip, which moves up.
static void lift_hint(Ctx& c, const FeatherRun& run) {
    const Vec2 start = run.fip.at - Vec2{0, 80 + 9 * std::fmod(run.t, 2)};
    const Vec2 end = start - Vec2{0, 24};
    c.lineWidth = 9;
    arrow(c, start, end, outline_colour(PALETTE.butter_deep));
    c.lineWidth = 5;
    arrow(c, start, end, PALETTE.cream);
}

// Draws a finger that presses beside the Fip, while the Fip is in the air or has just caught a feather.
static void ride_hint(Ctx& c, const FeatherRun& run) {
    if (run.fip.on_ground && !run.can_hang_on()) return;
    const double side = run.fip.at.x < 90 ? 1 : -1;
    draw_finger_press(c, run.fip.at + Vec2{66 * side, 6}, {std::fmod(run.t, 1.2) - 0.1, 1}, 0.9);
}

void draw_hints(Ctx& c, const FeatherRun& run) {
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    switch (run.tutorial) {
        case Tutorial::none: return;
        case Tutorial::hold: return hold_hint(c, run);
        case Tutorial::lift: return lift_hint(c, run);
        case Tutorial::ride: return ride_hint(c, run);
    }
}

}  // namespace tuft::devuvar_adevad
