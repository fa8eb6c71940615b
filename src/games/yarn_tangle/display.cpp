// Draws everything that covers the yarn: the display, the moves that the game shows to the player, and the cards.
#include "art/props.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

// ---- the display

// Draws the icon beside the number of tangles: two strands, which cross if any tangles are left.
static void tangle_icon(Ctx& c, Vec2 at, bool is_tangled) {
    const auto small_strand = [&](Colour colour, Vec2 from, Vec2 to, double sag) {
        const Vec2 middle = (from + to) * 0.5 + Vec2{0, sag};
        line(c, outline_colour(colour), 5.4, {at + from, at + middle, at + to});
        line(c, colour, 3.4, {at + from, at + middle, at + to});
    };
    if (is_tangled) {
        small_strand(YARN_COLOURS[0], {-11, 9}, {11, -9}, 0);
        small_strand(YARN_COLOURS[2], {-11, -9}, {11, 9}, 0);
        light_spot(c, at, 10, 10, TANGLE_GLOW, 0.7);
    } else {
        small_strand(YARN_COLOURS[1], {-11, -5}, {11, -5}, 5);
        small_strand(YARN_COLOURS[3], {-11, 5}, {11, 5}, 5);
    }
}

// Draws the card with the tangles that are left, the moves, and the stars that a win would earn now.
static void counters(Ctx& c, const YarnRun& run, int tangles) {
    draw_card(c, {70, 2, 260, 44}, 22);
    tangle_icon(c, {100, 24}, tangles > 0);
    c.fillStyle = outline_colour(tangles ? PALETTE.rose_deep : PALETTE.mint_deep);
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(tangles), 118, 32);

    paw_print(c, {168, 24}, 9, PALETTE.plum.with_alpha(0.75f));
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.fillText(number_text(run.moves) + "/" + number_text(run.level.par_moves), 181, 29.5);

    draw_star_row(c, {278, 24}, 22, 8.5, {true, run.hints_used == 0, run.is_tidy()});
}

void draw_display(Ctx& c, const YarnRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(0, run.fit.hud_top);
    const int tangles = run.won() ? 0 : run.tangles.total();
    const uint64_t key = hash_of("yarn display", tangles, run.moves, run.level.par_moves, run.hints_used == 0,
                                 run.is_tidy());
    c.draw_cached(key, [&] { counters(c, run, tangles); });
}

// ---- moves that the game shows

// Draws a dotted line from a knot to its new place, and a finger that moves along it again and again.
static void tutorial(Ctx& c, const YarnRun& run, const KnotMove& move) {
    constexpr double LOOP_SECONDS = 2;
    const Vec2 from = run.knot_positions[size_t(move.knot)];
    const Vec2 to = share_to_stage(run.knot_area(), move.to);
    c.strokeStyle = PALETTE.plum.with_alpha(0.35f);
    c.lineWidth = 3;
    c.setLineDash({2, 8});
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(to.x, to.y);
    c.stroke();
    c.setLineDash({});
    ring(c, PALETTE.mint_deep.with_alpha(0.8f), 2.5, to, KNOT_RADIUS + 4);

    const double t = std::fmod(run.play_t, LOOP_SECONDS);
    const Vec2 fingertip = from + (to - from) * smoothstep((t - 0.5) / 0.9);
    const double opacity = std::min({1.0, 5 * t, 5 * (LOOP_SECONDS - t)});  // fades in and out
    c.draw_group(opacity, [&] { draw_finger_press(c, fingertip + Vec2{0, 22}, {t - 0.4, 1.1, true}, 0.9); });
}

// Draws three paw prints from the Fip to the knot that a hint moves. They appear one after another, and fade out when
// the knot flies.
static void hint_paw_prints(Ctx& c, const YarnRun& run, const Hint& hint) {
    constexpr int COUNT = 3;
    const double shown = std::min(1.0, 1 + hint.t / Hint::PAW_PRINT_SECONDS);  // 0 to 1
    const double opacity = std::clamp(1 - hint.t / 0.3, 0.0, 1.0);
    const Vec2 from = {run.fip.x, run.ground_y() - 60};
    const Vec2 to = share_to_stage(run.knot_area(), hint.from);
    const Vec2 way = to - from;
    for (int i = 0; i < COUNT; i++) {
        const double size = std::clamp(COUNT * shown - i, 0.0, 1.0);
        if (size <= 0) continue;
        const Colour colour = PALETTE.butter_deep.with_alpha(float((0.5 + 0.5 * shown) * opacity));
        const double angle = std::atan2(way.x, -way.y);  // the toes point along the way
        paw_print(c, from + way * ((i + 0.7) / COUNT), 16 * size, colour, angle);
    }
    light_spot(c, to, 40, 40, PALETTE.butter_deep, 0.8 * shown * opacity);
}

void draw_guide(Ctx& c, const YarnRun& run) {
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    if (run.tutorial_move && run.held_knot() == NO_KNOT) tutorial(c, run, *run.tutorial_move);
    if (run.hint) hint_paw_prints(c, run, *run.hint);
}

// ---- the icons of the opening card. `t` is the time in seconds, for their animation.

// Draws a finger that drags a knot.
static void drag_lesson(Ctx& c, double t) {
    const double progress = smoothstep(1.5 * std::fmod(0.7 * t, 1) - 0.15);
    const Vec2 dragged_knot = {lerp(-22, 22, progress), lerp(22, -16, progress)};
    constexpr Vec2 LEFT_KNOT = {-40, -24}, RIGHT_KNOT = {38, 28};
    draw_strand(c, straight_curve(LEFT_KNOT, dragged_knot), YARN_COLOURS[1], 7);
    draw_strand(c, straight_curve(RIGHT_KNOT, dragged_knot), YARN_COLOURS[3], 7);
    draw_knot(c, LEFT_KNOT);
    draw_knot(c, RIGHT_KNOT);
    draw_knot(c, dragged_knot, {.lift = 0.6});
    draw_finger(c, dragged_knot + Vec2{6, 22}, 0.8);
}

// Alternates between two pictures: two strands that cross, and two that don't, with a heart.
static void untangle_lesson(Ctx& c, double t) {
    constexpr Vec2 TOP_LEFT = {-38, -26}, TOP_RIGHT = {38, -26}, BOTTOM_LEFT = {-38, 26}, BOTTOM_RIGHT = {38, 26};
    const bool are_strands_free = std::fmod(0.6 * t, 1) >= 0.5;
    if (are_strands_free) {
        draw_strand(c, {TOP_LEFT, {0, -14}, TOP_RIGHT}, YARN_COLOURS[0], 7);
        draw_strand(c, {BOTTOM_LEFT, {0, 40}, BOTTOM_RIGHT}, YARN_COLOURS[2], 7);
        c.fillStyle = PALETTE.rose;
        heart(c, 0, -8, 11);
    } else {
        draw_strand(c, straight_curve(TOP_LEFT, BOTTOM_RIGHT), YARN_COLOURS[0], 7);
        draw_strand(c, straight_curve(BOTTOM_LEFT, TOP_RIGHT), YARN_COLOURS[2], 7);
        light_spot(c, {}, 24, 24, TANGLE_GLOW, 0.8);
    }
    for (const Vec2 corner : {TOP_LEFT, BOTTOM_RIGHT, BOTTOM_LEFT, TOP_RIGHT}) draw_knot(c, corner);
}

// Draws a finger that taps the hint button.
static void hint_lesson(Ctx& c, double t) {
    cel_disc(c, {}, 22, PALETTE.cream, 1.4);
    paw_print(c, {0, 1}, 12, PALETTE.butter_deep);
    draw_star(c, {13, -13}, 5 + std::sin(4 * t), true);
    draw_finger_taps(c, {8, 16}, t, 0.6);
}

static void lesson_icon(Ctx& c, Lesson lesson, double t) {
    constexpr double YARN_SCALE = 0.6;
    draw_round_button(c, {}, 38, "#F1E6F4");
    switch (lesson) {
        case Lesson::drag:
            scale_recordings(c, YARN_SCALE);
            drag_lesson(c, t);
            break;
        case Lesson::untangle:
            scale_recordings(c, YARN_SCALE);
            untangle_lesson(c, t);
            break;
        case Lesson::hint: hint_lesson(c, t); break;
    }
}

// ---- the cards

void draw_cards(Ctx& c, const YarnRun& run) {
    // by the number of stars; 0 if the player quits
    static constexpr std::string_view TITLES[] = {"See you soon!", "All untangled!", "Neat as a knit!",
                                                  "Purr-fectly tidy!"};
    const Vec2 middle = {200, run.board.centre().y};
    const auto draw_icon = [&](Ctx& c, int i, double t) { lesson_icon(c, run.level.lessons[size_t(i)], t); };
    const auto draw_turning_ball = [&](Ctx& c) { draw_ball(c, run, {0, 14}, {.radius = 24, .angle = run.intro_t}); };
    draw_intro_card(c, run, {.centre = middle - Vec2{0, 20},
                             .min_width = 170,
                             .width_per_icon = 96,
                             .h = 152,
                             .draw_icon = draw_icon,
                             .icons_y = 12,
                             .draw_without_icons = draw_turning_ball,
                             .level_marks_y = -56});
    if (run.ending) draw_end_card(c, run, {.title = TITLES[run.ending->stars], .centre = middle - Vec2{0, 30}});
}

}  // namespace tuft::yarn_tangle
