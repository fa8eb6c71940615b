// Draws everything on top of the room: the display, the tutorial of the first level, the opening and the end card. The
// only words here are the level's name.
#include "art/toys.h"
#include "base/hash.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

static void centred_text(Ctx& c, const Font& font, Colour colour, const std::string& text, Vec2 at) {
    c.fillStyle = colour;
    c.font = font;
    c.textAlign = Align::center;
    c.fillText(text, at.x, at.y);
}

// ---- the display ----

// Draws a mark for one catch of the goal: a red dot, or an empty circle if the catch is still missing.
static void catch_mark(Ctx& c, Vec2 at, double r, bool is_caught) {
    if (!is_caught) {
        fill_disc(c, PALETTE.rose_deep.with_alpha(0.18f), at, r);
        return ring(c, PALETTE.rose_deep.with_alpha(0.5f), 1.3, at, r);
    }
    light_spot(c, at, 1.7 * r, 1.7 * r, "#FF5064", 0.35);
    cel_disc(c, at, r, "#F2505E", 1.2);
    fill_disc(c, "#FFE3E6", at - Vec2{0.22, 0.22} * r, 0.36 * r);
}

static constexpr double STAR_SPACING = 28;

// Draws the progress towards the second and third star: a bar for the number of catches, and the length of the streak.
static void star_conditions(Ctx& c, const DotRun& run, double y) {
    constexpr double W = 22, H = 4;
    const Rect bar = {200 - W / 2, y - H / 2, W, H};
    fill_box(c, INK.with_alpha(0.18f), bar, H / 2);
    if (run.caught > 0) {
        const double filled_width = W * std::min(1.0, double(run.caught) / run.level.catches_for_star);
        fill_box(c, PALETTE.butter_deep, {bar.x, bar.y, std::max(H, filled_width), H}, H / 2);
    }
    const bool has_streak = run.best_streak >= run.level.streak_for_star;
    const Colour colour = has_streak ? Colour("#C98A4E") : PALETTE.plum;
    centred_text(c, "700 11px Fredoka, sans-serif", colour, "×" + std::to_string(run.level.streak_for_star),
                 {200 + STAR_SPACING, y + 4});
}

// Draws the card at the top, with a mark for each catch of the goal, and the stars below.
static void goal_card(Ctx& c, const DotRun& run) {
    const int goal = run.level.goal;
    const bool has_many_marks = goal > 7;
    const double y = run.fit.hud_top, spacing = has_many_marks ? 20 : 24, radius = has_many_marks ? 6.5 : 7.5;
    const double w = std::max(spacing * goal + 30, 120.0);
    draw_card(c, {200 - w / 2, y + 8, w, 68}, 16);
    for (int i = 0; i < goal; i++) {
        const double x = 200 + spacing * (i - (goal - 1) / 2.0);
        catch_mark(c, {x, y + 27}, radius, i < run.caught);
    }
    const bool has_enough_catches = run.caught >= run.level.catches_for_star;
    const bool has_streak = run.best_streak >= run.level.streak_for_star;
    draw_goal_stars(c, run, {200, y + 51}, STAR_SPACING, 8, {run.reached_goal(), has_enough_catches, has_streak});
    star_conditions(c, run, y + 67);
    draw_surplus(c, run.caught, goal, {200 + w / 2 + 6, y + 32});
}

// Draws the length of the current streak, on a sign that pulses three times a second.
static void streak_sign(Ctx& c, const DotRun& run) {
    const auto state = c.scoped_save();
    c.translate(200, run.fit.hud_top + 95);
    const double since_pulse = std::fmod(3 * run.t, 1);  // 0 to 1
    c.scale(1 + 0.4 * std::max(0.0, 0.3 - since_pulse));
    fill_box(c, shadow_colour(0.15), {-30, -11, 60, 24}, 12);
    c.fillStyle = PALETTE.rose;
    fill_box(c, {-30, -13, 60, 24}, 12);
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.lineWidth = 1.3;
    c.stroke();
    c.draw_cached(hash_of("diz row pip"), [&] { catch_mark(c, {-14, -1}, 5, true); });
    c.textBaseline = Baseline::middle;
    centred_text(c, "700 15px Fredoka, sans-serif", PALETTE.plum, "×" + std::to_string(run.streak), {7, -0.5});
}

// Draws the time that is left. While the clock is paused for the treat, a heart replaces the number.
static void clock_sign(Ctx& c, const DotRun& run) {
    const Vec2 at = {370, run.fit.hud_top + 30};
    draw_countdown(c, at, run.time_left, run.level.time_limit);
    if (!run.treat) return;
    fill_disc(c, PALETTE.cream, at, 11);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, at.x, at.y - 5, 7);
}

void draw_display(Ctx& c, const DotRun& run) {
    const auto state = c.scoped_save();
    draw_quit_button(c, run);
    const bool has_streak = run.best_streak >= run.level.streak_for_star;
    const uint64_t shown_values =
        hash_of("diz goal", run.options.level_index, run.caught, has_streak, run.lost(), run.fit.hud_top);
    c.draw_cached(shown_values, [&] { goal_card(c, run); });
    if (run.streak >= 2 && run.is_hunting()) streak_sign(c, run);
    clock_sign(c, run);
    if (run.reached_goal() && run.is_hunting()) draw_done_button(c, run.done_button(), run.t);
}

void draw_tutorial(Ctx& c, const DotRun& run) {
    if (!run.shows_tutorial || !run.is_hunting() || !run.dot.is_lit) return;
    // While the player leads the Fip, the hand taps beside the dot, where the player's own finger doesn't cover it.
    double side = 0;
    if (run.leading_finger.is_steering) side = run.dot.at.x < 90 ? 64 : -64;
    draw_finger_taps(c, run.dot.at + Vec2{side, 22}, run.t, 0.8);
}

// ---- films: short animations in the opening, one for each lesson ----

static void small_fip(Ctx& c, const DotRun& run, Vec2 feet, double size, FipOptions look) {
    look.look = run.options.fip_look;
    look.x = feet.x;
    look.y = feet.y;
    look.scale = size;
    look.t = run.t;
    draw_fip(c, look);
}

struct FilmLeap {
    Vec2 from, to;  // position of the Fip's feet before and after the leap
    double size;    // size of the Fip
    double height;  // height of the arc
};
// Draws a Fip that waits, leaps, and waits again. `film_progress` is from 0 to 1.
static void leaping_fip(Ctx& c, const DotRun& run, const FilmLeap& leap, double film_progress) {
    const double p = std::clamp((film_progress - 0.4) / 0.3, 0.0, 1.0);
    if (p <= 0) {
        const FipOptions ready = {.pose = FipPose::crouch, .eyes = FipEyes::focus, .wiggle = 1};
        return small_fip(c, run, leap.from, leap.size, ready);
    }
    if (p >= 1) return small_fip(c, run, leap.to, leap.size, {.pose = FipPose::crouch, .eyes = FipEyes::focus});
    const Vec2 feet = leap.from + (leap.to - leap.from) * smoothstep(p) - Vec2{0, leap.height * std::sin(PI * p)};
    const FipOptions in_air = {.pose = FipPose::pounce, .pose_progress = p, .eyes = FipEyes::wide, .shadow = false};
    small_fip(c, run, feet, leap.size, in_air);
}

// Each function whose name ends in `_film` draws the film of one lesson around (0, 0). `progress` goes from 0 to 1,
// again and again.

static void tap_film(Ctx& c, const DotRun& run, double progress) {
    draw_dot(c, {28, 12}, {.flatness = 0.62});
    leaping_fip(c, run, {.from = {-9, 20}, .to = {14, 16}, .size = 0.5, .height = 18}, progress);
    draw_finger_press(c, {30, 26}, {(progress - 0.25) / 0.6}, 0.6);
}

static void drag_film(Ctx& c, const DotRun& run, double progress) {
    const double x = -12 + 34 * (0.5 - 0.5 * std::cos(TAU * progress));
    const int dir = progress < 0.5 ? 1 : -1;
    small_fip(c, run, {x - 18 * dir, 18}, 0.5,
              {.pose = FipPose::walk, .dir = dir, .walk_phase = 2 * run.t, .eyes = FipEyes::wide, .tail = FipTail::up});
    c.lineWidth = 2.5;
    arrow(c, {-30, -38}, {30, -38}, PALETTE.mint_deep);
    draw_finger(c, {x + 10 * dir, 32}, 0.6);
}

static void under_table_film(Ctx& c, const DotRun& run) {
    // a table, and the Fip and the dot below it
    for (const double leg_x : {-36.0, 29.0}) cel_box(c, {leg_x, 4, 7, 34}, 2.5, "#C98A6A", 1.3);
    small_fip(c, run, {-12, 40}, 0.42, {.pose = FipPose::crouch, .eyes = FipEyes::focus, .wiggle = 1});
    draw_dot(c, {20 + 5 * std::sin(3 * run.t), 34}, {.size = 0.8, .flatness = 0.62});
    cel_box(c, {-42, -8, 84, 15}, 5, "#E2A57E", 1.5);
}

static void streak_film(Ctx& c, double t) {
    const double marks_shown = std::fmod(1.4 * t, 3);
    for (int i = 0; i < 3; i++) catch_mark(c, {24.0 * (i - 1), -14}, 7, marks_shown > i);
    centred_text(c, "700 24px Fredoka, sans-serif", PALETTE.plum, "×3", {0, 28});
}

static void small_wall_and_floor(Ctx& c) {
    fill_box(c, "#F0D2C3", {-42, -44, 84, 74}, 8);
    fill_box(c, "#E7B497", {-42, 26, 84, 18}, 6);
}

static void wall_film(Ctx& c, const DotRun& run) {
    const double reach = 0.5 + 0.5 * std::sin(3 * run.t);
    small_wall_and_floor(c);
    draw_dot(c, {10, -30}, {.size = 0.8});
    small_fip(c, run, {-2, 38 - 12 * reach}, 0.48,
              {.pose = FipPose::rear, .eyes = FipEyes::wide, .swipe_progress = reach, .shadow = false});
}

static void small_sofa(Ctx& c) {
    cel_box(c, {-10, -18, 52, 40}, 8, "#C4E1F3", 1.4);
    cel_box(c, {-10, 6, 52, 30}, 8, "#A9D4EE", 1.4);
}

static void sofa_film(Ctx& c, const DotRun& run, double progress) {
    small_sofa(c);
    draw_dot(c, {28, -21}, {.size = 0.8});
    leaping_fip(c, run, {.from = {-14, 44}, .to = {10, -16}, .size = 0.4, .height = 16}, progress);
}

static void small_mirror(Ctx& c) {
    cel_disc(c, {0, -20}, 17, "#F2C27A", 1.5);
    fill_disc(c, "#DCEEF8", {0, -20}, 12);
    line(c, "#FFFFFF", 2.5, {{-5, -17}, {4, -26}});
}

// Draws the mirror, and below it the dot and its twin, which move apart.
static void split_film(Ctx& c, double t) {
    small_mirror(c);
    const double distance_from_middle = 28 * smoothstep(std::fmod(t, 2));
    draw_dot(c, {-distance_from_middle, 24}, {.size = 0.9});
    draw_dot(c, {distance_from_middle, 24}, {.size = 0.9, .is_twin = true});
}

// Draws two musical notes, and the dot, which hops between three places.
static void hop_film(Ctx& c, double t) {
    constexpr Vec2 PLACES[] = {{-28, 22}, {0, 0}, {28, 22}};
    const size_t dot_place = size_t(2 * t) % 3;
    for (size_t i = 0; i < 3; i++) {
        if (i == dot_place) draw_dot(c, PLACES[i], {.size = 0.9 + 0.25 * (1 - std::fmod(2 * t, 1))});
        else fill_disc(c, PALETTE.rose_deep.with_alpha(0.25f), PLACES[i], 5);
    }
    constexpr Font FONT = "700 22px Fredoka, sans-serif";
    centred_text(c, FONT, PALETTE.plum, "♪", {-26, -18 + 3 * std::sin(4 * t)});
    centred_text(c, FONT, PALETTE.plum, "♫", {26, -22 - 3 * std::sin(4 * t)});
}

static void draw_lesson_film(Ctx& c, const DotRun& run, Lesson lesson) {
    const double t = run.t, progress = std::fmod(0.6 * t, 1);
    switch (lesson) {
        case Lesson::tap: return tap_film(c, run, progress);
        case Lesson::drag: return drag_film(c, run, progress);
        case Lesson::under_table: return under_table_film(c, run);
        case Lesson::streak: return streak_film(c, t);
        case Lesson::wall: return wall_film(c, run);
        case Lesson::sofa: return sofa_film(c, run, progress);
        case Lesson::split: return split_film(c, t);
        case Lesson::hop: return hop_film(c, t);
    }
}

// ---- cards ----

void draw_cards(Ctx& c, const DotRun& run) {
    const auto draw_film = [&](Ctx& c, int i) { draw_lesson_film(c, run, run.level.lessons[size_t(i)]); };
    draw_intro_films(c, run, {.title = run.level.name, .draw_film = draw_film});
    draw_wordless_end_card(c, run);

    // The toy mouse lies on the end card.
    const double t = end_card_t(run);
    if (t <= 0) return;
    const auto state = c.scoped_save();
    apply_card_pop_in(c, run, {200, 285}, t);
    c.translate(76, 45);
    c.rotate(-0.2);
    toy_mouse(c, {0, 0}, 1.1);
}

}  // namespace tuft::diz_ize
