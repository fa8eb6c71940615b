// What lies over the yarn: tangles, moves and stars, the way that a hint shows, and the cards.
#include "art/props.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

// ---- the display

static void paint_tangle_sign(Ctx& c, Vec2 at, bool tangled) {
    const auto strand = [&](Colour colour, Vec2 a, Vec2 b, double sag) {
        const Vec2 middle = (a + b) * 0.5 + Vec2{0, sag};
        line(c, outline_colour(colour), 5.4, {at + a, at + middle, at + b});
        line(c, colour, 3.4, {at + a, at + middle, at + b});
    };
    if (tangled) {
        strand(YARN_COLOURS[0], {-11, 9}, {11, -9}, 0);
        strand(YARN_COLOURS[2], {-11, -9}, {11, 9}, 0);
        light_spot(c, at, 10, 10, TANGLED, 0.7);
    } else {
        strand(YARN_COLOURS[1], {-11, -5}, {11, -5}, 5);
        strand(YARN_COLOURS[3], {-11, 5}, {11, 5}, 5);
    }
}

static void paint_counters(Ctx& c, const YarnRun& run, int tangles) {
    draw_card(c, {70, 2, 260, 44}, 22);
    paint_tangle_sign(c, {100, 24}, tangles > 0);
    c.fillStyle = outline_colour(tangles ? PALETTE.rose_deep : PALETTE.mint_deep);
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(tangles), 118, 32);
    paw_print(c, {168, 24}, 9, PALETTE.plum.with_alpha(0.75f));
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.fillText(number_text(run.moves) + "/" + number_text(run.level.par_moves), 181, 29.5);
    draw_star_row(c, {278, 24}, 22, 8.5, {true, run.hints_used == 0, run.is_tidy()});
}

void paint_display(Ctx& c, const YarnRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(0, run.fit.hud_top);
    const int tangles = run.won() ? 0 : run.tangles.total();
    c.draw_cached(hash_of("yarn display", tangles, run.moves, run.level.par_moves, run.hints_used == 0, run.is_tidy()), [&] { paint_counters(c, run, tangles); });
}

// ---- where a knot should go

static void paint_tutorial(Ctx& c, const YarnRun& run) {
    const Vec2 from = run.knot_positions[size_t(run.tutorial_move->knot)], to = share_to_stage(run.knot_area(), run.tutorial_move->to);
    const double t = std::fmod(run.play_t, 2);
    c.strokeStyle = PALETTE.plum.with_alpha(0.35f);
    c.lineWidth = 3;
    c.setLineDash({2, 8});
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(to.x, to.y);
    c.stroke();
    c.setLineDash({});
    ring(c, PALETTE.mint_deep.with_alpha(0.8f), 2.5, to, KNOT_RADIUS + 4);
    const Vec2 tip = from + (to - from) * smoothstep((t - 0.5) / 0.9);
    c.draw_group(std::min({1.0, 5 * t, 5 * (2 - t)}), [&] { draw_finger_press(c, tip + Vec2{0, 22}, {t - 0.4, 1.1, true}, 0.9); });
}

// Three paw prints from the Fip to the knot that it moves; they fade when it flies.
static void paint_prints(Ctx& c, const YarnRun& run) {
    const Hint& flight = *run.hint;
    const double shown = std::min(1.0, 1 + flight.t / Hint::PAW_PRINT_SECONDS), fades = std::clamp(1 - flight.t / 0.3, 0.0, 1.0);
    const Vec2 from = {run.fip.x, run.ground_y() - 60}, to = share_to_stage(run.knot_area(), flight.from), way = to - from;
    for (int i = 0; i < 3; i++) {
        const double size = std::clamp(3 * shown - i, 0.0, 1.0), alpha = (0.5 + 0.5 * shown) * fades;
        if (size > 0) paw_print(c, from + way * ((i + 0.7) / 3), 16 * size, PALETTE.butter_deep.with_alpha(float(alpha)), std::atan2(way.x, -way.y));
    }
    light_spot(c, to, 40, 40, PALETTE.butter_deep, 0.8 * shown * fades);
}

void paint_guide(Ctx& c, const YarnRun& run) {
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    if (run.tutorial_move && run.held_knot() < 0) paint_tutorial(c, run);
    if (run.hint) paint_prints(c, run);
}

// ---- the cards

static void paint_drag_lesson(Ctx& c, double t) {
    const double way = smoothstep(1.5 * std::fmod(0.7 * t, 1) - 0.15);
    const Vec2 knot = {lerp(-22, 22, way), lerp(22, -16, way)};
    constexpr Vec2 LEFT = {-40, -24}, RIGHT = {38, 28};
    paint_strand(c, straight(LEFT, knot), YARN_COLOURS[1], 7);
    paint_strand(c, straight(RIGHT, knot), YARN_COLOURS[3], 7);
    paint_knot(c, LEFT);
    paint_knot(c, RIGHT);
    paint_knot(c, knot, {.height = 0.6});
    draw_finger(c, knot + Vec2{6, 22}, 0.8);
}

static void paint_free_lesson(Ctx& c, double t) {
    constexpr Vec2 CORNERS[] = {{-38, -26}, {38, 26}, {-38, 26}, {38, -26}};
    const bool free = std::fmod(0.6 * t, 1) >= 0.5;
    if (free) {
        paint_strand(c, {CORNERS[0], {0, -14}, CORNERS[3]}, YARN_COLOURS[0], 7);
        paint_strand(c, {CORNERS[2], {0, 40}, CORNERS[1]}, YARN_COLOURS[2], 7);
        c.fillStyle = PALETTE.rose;
        heart(c, 0, -8, 11);
    } else {
        paint_strand(c, straight(CORNERS[0], CORNERS[1]), YARN_COLOURS[0], 7);
        paint_strand(c, straight(CORNERS[2], CORNERS[3]), YARN_COLOURS[2], 7);
        light_spot(c, {}, 24, 24, TANGLED, 0.8);
    }
    for (const Vec2 at : CORNERS) paint_knot(c, at);
}

static void paint_hint_lesson(Ctx& c, double t) {
    cel_disc(c, {}, 22, PALETTE.cream, 1.4);
    paw_print(c, {0, 1}, 12, PALETTE.butter_deep);
    draw_star(c, {13, -13}, 5 + std::sin(4 * t), true);
    draw_finger_taps(c, {8, 16}, t, 0.6);
}

static void paint_lesson(Ctx& c, Lesson lesson, double t) {
    draw_round_button(c, {}, 38, "#F1E6F4");
    if (lesson == Lesson::hint) return paint_hint_lesson(c, t);
    shrink(c, 0.6);
    lesson == Lesson::drag ? paint_drag_lesson(c, t) : paint_free_lesson(c, t);
}

void paint_cards(Ctx& c, const YarnRun& run) {
    static constexpr std::string_view TITLES[] = {"See you soon!", "All untangled!", "Neat as a knit!", "Purr-fectly tidy!"};
    const Vec2 middle = {200, run.board.centre().y};
    draw_intro_card(c, run, {.centre = middle - Vec2{0, 20}, .min_width = 170, .width_per_icon = 96, .h = 152,
                             .draw_icon = [&](Ctx& c, int i, double t) { paint_lesson(c, run.level.lessons[size_t(i)], t); }, .icons_y = 12,
                             .draw_without_icons = [&](Ctx& c) { paint_ball(c, run, {0, 14}, {.r = 24, .spin = run.intro_t}); }, .level_marks_y = -56});
    if (run.ending) draw_end_card(c, run, {.title = TITLES[run.ending->stars], .centre = middle - Vec2{0, 30}});
}

}  // namespace tuft::yarn_tangle
