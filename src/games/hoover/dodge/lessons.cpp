// The opening's films. Each plays on a small stage with its floor line at FILM_FLOOR.
#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

static constexpr Vec2 SEAT_TOP = {-62, 14}, MOUSE = {56, 38};

static void paint_seat(Ctx& c) {
    soft_shadow(c, SEAT_TOP.x, 53, 46, 6, 0.2);
    for (const double x : {-34.0, 26.0}) cel_box(c, {SEAT_TOP.x + x, 42, 8, 11}, 2, WOOD, 1.2);
    cel_box(c, {SEAT_TOP.x - 40, 18, 80, 28}, 8, SOFA_SEAT, 1.6);
    cel_box(c, {SEAT_TOP.x - 43, 10, 86, 15}, 7, SOFA_LIGHT, 1.5);
}

static FipOptions small_fip(const DodgeRun& run, Vec2 at, FipPose pose, int dir = 1) {
    return {.look = run.options.fip_look, .x = at.x, .y = at.y, .scale = 0.9, .pose = pose, .dir = dir, .t = run.t};
}

static FipOptions leap(const DodgeRun& run, Vec2 from, Vec2 to, double u) {
    const Vec2 at = from + (to - from) * u - Vec2{0, 4 * 34 * u * (1 - u)};
    FipOptions o = small_fip(run, at, FipPose::pounce, to.x < from.x ? -1 : 1);
    o.pose_progress = u;
    o.shadow = false;
    return o;
}

// Down to the mouse; where it is to be kept, also back up with it.
static void fetch_film(Ctx& c, const DodgeRun& run, double t, bool keeps) {
    const Vec2 beside = MOUSE - Vec2{22, 0};
    const bool fetched = keeps && t > 1.4, home = keeps && t > 2.6;
    paint_seat(c);
    if (!fetched) paint_toy(c, MOUSE, Toy::mouse, 1.3);
    const FipOptions o = t < 0.8              ? small_fip(run, SEAT_TOP, FipPose::loaf)
                         : t < 1.4            ? leap(run, SEAT_TOP, beside, (t - 0.8) / 0.6)
                         : !keeps || t < 2    ? small_fip(run, beside, FipPose::sit)
                         : t < 2.6            ? leap(run, beside, SEAT_TOP, (t - 2) / 0.6)
                                              : small_fip(run, SEAT_TOP - Vec2{8, 0}, FipPose::loaf, -1);
    draw_fip(c, o);
    if (home) paint_toy(c, SEAT_TOP + Vec2{26, 0}, Toy::mouse, 1.1);
    else if (fetched) paint_carried(c, o, Toy::mouse);
    if (t < 0.9) draw_finger_press(c, MOUSE + Vec2{0, 13}, {t - 0.5}, 0.75);
    else if (keeps && t > 1.5 && t < 2.3) draw_finger_press(c, SEAT_TOP + Vec2{14, 21}, {t - 1.8}, 0.75);
}

static void drop_film(Ctx& c, double t) {
    const double u = std::min(1.0, t / 1.2);
    const Vec2 from = {-110, -50}, to = {-6, 36}, at = from + (to - from) * u - Vec2{0, 4 * 60 * u * (1 - u)};
    const double head = 150 - 30 * std::max(0.0, t - 1) * 1.6;
    if (u >= 1) soft_shadow(c, to.x, to.y + 1, 15, 4, 0.18);
    paint_toy(c, at, Toy::treat, 1.5, u < 1 ? 6 * u : 0);
    if (t > 1) paint_hoover_head(c, {head, 38}, -1, 1.1, true, t);
}

static void nozzle_film(Ctx& c, const DodgeRun& run, double t) {
    const Vec2 floor = {52, 50};
    paint_seat(c);
    const Vec2 tip = SEAT_TOP + Vec2{-24 + 9 * std::sin(9 * t), -10};
    paint_hose(c, {{-124, -66}, {-96, 10}, tip - Vec2{2, 10}});
    FipOptions o = t < 1.4 ? small_fip(run, SEAT_TOP + Vec2{12, 0}, FipPose::crouch)
                   : t < 2 ? leap(run, SEAT_TOP + Vec2{12, 0}, floor, (t - 1.4) / 0.6)
                           : small_fip(run, floor, FipPose::sit);
    if (t < 2) o.ears = FipEars::flat, o.eyes = FipEyes::wide;
    draw_fip(c, o);
    paint_nozzle_tip(c, tip, -1, 1.1);
    if (t < 2.4) paint_warning(c, SEAT_TOP + Vec2{4, -70}, t);
}

static void back_film(Ctx& c, double t) {
    const bool returns = t > 1.6;
    const double way = returns ? std::max(0.0, 2 - t / 1.6) : t / 1.6;
    c.lineWidth = 3.4;
    arrow(c, {0, -42}, {52, -42}, PALETTE.plum);
    arrow(c, {0, -42}, {-52, -42}, PALETTE.plum);
    paint_hoover_head(c, {-70 + 140 * way, 36}, returns ? -1 : 1, 1.3, true, t);
}

void paint_dodge_lesson(Ctx& c, const DodgeRun& run, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::hop: return fetch_film(c, run, t, false);
        case Lesson::save: return fetch_film(c, run, t, true);
        case Lesson::drop: return drop_film(c, t);
        case Lesson::nozzle: return nozzle_film(c, run, t);
        default: return back_film(c, t);
    }
}

}  // namespace tuft::hoover
