// What lies over the lounge: the display, the opening's little films, the first level's hints. All of it without a word.
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

// ---- the display ----

static constexpr double PIPS_APART = 30;

static double goal_width(const FeatherRun& run) { return std::max(PIPS_APART * run.level.goal + 18, 96.0); }

static void draw_pip(Ctx& c, const FeatherRun& run, int i, double t) {
    draw_feather(c, {200 + (i - (run.level.goal - 1) / 2.0) * PIPS_APART, run.fit.hud_top + 15}, FEATHER_COLOURS[0], t, 0, 0.7);
}

void draw_static_display(Ctx& c, const FeatherRun& run) {
    const double y = run.fit.hud_top, w = goal_width(run);
    const auto kept = c.scoped_save();
    draw_card(c, {200 - w / 2, y + 8, w, 62}, 16);
    c.globalAlpha = 0.3;
    for (int i = run.caught; i < run.level.goal; i++) draw_pip(c, run, i, 0);
    c.globalAlpha = 1;

    draw_goal_stars(c, run, {200, y + 55}, 22, 8, {run.caught >= run.level.goal, run.misses == 0, run.has_full_ride});
    if (run.misses == 0) return;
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
    for (int i = 0; i < std::min(run.caught, run.level.goal); i++) draw_pip(c, run, i, 0.3 * run.t);
    draw_surplus(c, run.caught, run.level.goal, {200 + goal_width(run) / 2 + 6, y + 34});
    draw_countdown(c, {370, y + 30}, run.time_left, run.level.time_limit);
    if (run.since_goal && run.phase == Run::Phase::play) draw_done_button(c, run.done_button(), run.t);
}

// ---- the opening ----

static void string_to(Ctx& c, Vec2 from, Vec2 knot, double t, double size = 1, size_t colours = 0) {
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(122,74,126,.75)";
    c.lineWidth = 1.5;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(knot.x, knot.y);
    c.stroke();
    draw_feather(c, knot, FEATHER_COLOURS[colours], t, 0, size);
}

static void lesson_sofa(Ctx& c, double t) {
    cel_box(c, {-40, 12, 44, 28}, 8, "#A9D4EE", 1.5);
    cel_box(c, {4, 24, 30, 16}, 6, PALETTE.butter_deep, 1.5);
    string_to(c, {20, -46}, {20, -34}, t);
    c.lineWidth = 3;
    arrow(c, {-18, 6}, {8, -18}, PALETTE.mint_deep);
}

static void draw_lesson(Ctx& c, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::dip: {
            const double y = -22 + 24 * (0.5 + 0.5 * std::sin(3 * t));
            c.beginPath();
            c.moveTo(30, -32);
            c.lineTo(-8, -42);
            c.stroke();
            string_to(c, {-8, -42}, {-8, y}, t);
            c.lineWidth = 3;
            return arrow(c, {26, -12}, {26, 22}, PALETTE.mint_deep);
        }
        case Lesson::fake: {
            const double q = fraction(1.2 * t);
            const double y = q < 0.4 ? 20 * smoothstep(q / 0.4) : 20 - 48 * smoothstep((q - 0.4) / 0.3);
            string_to(c, {0, -48}, {0, y - 8}, t);
            c.lineWidth = 3;
            arrow(c, {-32, -12}, {-32, 16}, PALETTE.butter_deep);
            return arrow(c, {32, 16}, {32, -20}, PALETTE.rose_deep);
        }
        case Lesson::draught: {
            const auto kept = c.scoped_save();
            c.strokeStyle = PALETTE.sky_deep;
            c.lineWidth = 2.6;
            for (int i = 0; i < 3; i++) draw_gust(c, {-14 + 6 * std::sin(4 * t + i), -22.0 + 24 * i});
            c.translate(26 + 4 * std::sin(5 * t), -8);
            c.rotate(-0.7);
            return draw_feather(c, {0, 0}, FEATHER_COLOURS[0], t, 0, 0.9);
        }
        case Lesson::sofa: return lesson_sofa(c, t);
        case Lesson::two:
            string_to(c, {-18, -48}, {-18, -16 + 6 * std::sin(3 * t)}, t, 1.1);
            return string_to(c, {18, -48}, {18, 2 + 6 * std::sin(3 * t + 2)}, t, 1.1, 1);
        case Lesson::bell: {
            draw_bell(c, {0, -11}, -0.6 * 0.3 * std::sin(5 * t), 0);
            c.strokeStyle = PALETTE.rose_deep;
            c.lineWidth = 4;
            c.beginPath();
            c.arc(0, 0, 28, 0, TAU);
            c.moveTo(-20, 20);
            c.lineTo(20, -20);
            return c.stroke();
        }
        case Lesson::hide: {
            const double up = 26 * std::max(0.0, std::sin(2.4 * t));
            const auto kept = c.scoped_save();
            c.translate(0, 6 - up);
            c.rotate(PI);
            draw_feather(c, {0, 0}, FEATHER_COLOURS[0], t);
            c.rotate(-PI);
            c.translate(0, up - 6);
            return cel_box(c, {-30, 0, 60, 36}, 10, PALETTE.lilac_deep, 1.6);
        }
    }
}

void draw_cards(Ctx& c, const FeatherRun& run) {
    draw_intro_films(c, run,
                     {.draw_film = [&](Ctx& c, int i) { draw_lesson(c, run.level.lessons[size_t(i)], run.t); }});
    draw_wordless_end_card(c, run);
}

// ---- hints ----

void draw_hints(Ctx& c, const FeatherRun& run) {
    if (run.phase != Run::Phase::play || run.tutorial == Tutorial::none) return;
    const auto kept = c.scoped_save();
    if (run.tutorial == Tutorial::hold)
        return draw_finger_hold(c, {std::clamp(run.feathers[0].at.x, 40.0, 360.0), std::min(GROUND_Y + 52, run.fit.view.bottom() - 44)}, run.t, 0.9);
    if (run.tutorial == Tutorial::ride) {  // a press counts while the Fip is in the air
        const double side = run.fip.at.x < 90 ? 1 : -1;
        if (!run.fip.on_ground || run.can_hang_on()) draw_finger_press(c, run.fip.at + Vec2{66 * side, 6}, {std::fmod(run.t, 1.2) - 0.1, 1}, 0.9);
        return;
    }
    const Vec2 at = run.fip.at - Vec2{0, 80 + 9 * std::fmod(run.t, 2)};
    c.lineWidth = 9;
    arrow(c, at, at - Vec2{0, 24}, outline_colour(PALETTE.butter_deep));
    c.lineWidth = 5;
    arrow(c, at, at - Vec2{0, 24}, PALETTE.cream);
}

}  // namespace tuft::devuvar_adevad
