// Draws the films of the mode "dodge": short animations that explain the game in the opening. draw_lessons() in
// hoover/picture.h says into which area they are drawn.
#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

static constexpr Vec2 SEAT = {-62, 14};  // place of the Fip on the sofa
static constexpr Vec2 MOUSE = {56, 38};

// ---- parts of the films ----

static void small_sofa(Ctx& c) {
    soft_shadow(c, SEAT.x, 53, 46, 6, 0.2);
    for (const double leg : {-34.0, 26.0}) cel_box(c, {SEAT.x + leg, 42, 8, 11}, 2, WOOD, 1.2);
    cel_box(c, {SEAT.x - 40, 18, 80, 28}, 8, SOFA_SEAT, 1.6);
    cel_box(c, {SEAT.x - 43, 10, 86, 15}, 7, SOFA_LIGHT, 1.5);
}

static FipOptions small_fip(const DodgeRun& run, Vec2 at, FipPose pose, int dir = 1) {
    return {.look = run.options.fip_look, .x = at.x, .y = at.y, .scale = 0.9, .pose = pose, .dir = dir, .t = run.t};
}

// Returns a Fip in the middle of a leap. `progress` is from 0 to 1.
static FipOptions leaping_fip(const DodgeRun& run, Vec2 from, Vec2 to, double progress) {
    constexpr double ARC_HEIGHT = 34;
    const double height = 4 * ARC_HEIGHT * progress * (1 - progress);
    const Vec2 at = from + (to - from) * progress - Vec2{0, height};
    FipOptions fip = small_fip(run, at, FipPose::pounce, to.x < from.x ? -1 : 1);
    fip.pose_progress = progress;
    fip.shadow = false;
    return fip;
}

// ---- the films ----

// Returns the Fip on its way from the sofa to a toy mouse. It leaps at 0.8 seconds, and lands at 1.4.
static FipOptions fip_at_hop(const DodgeRun& run, double t) {
    const Vec2 beside_mouse = MOUSE - Vec2{22, 0};
    if (t < 0.8) return small_fip(run, SEAT, FipPose::loaf);
    if (t < 1.4) return leaping_fip(run, SEAT, beside_mouse, (t - 0.8) / 0.6);
    return small_fip(run, beside_mouse, FipPose::sit);
}

static void hop_film(Ctx& c, const DodgeRun& run, double t) {
    small_sofa(c);
    draw_toy(c, MOUSE, ToyKind::mouse, 1.3);
    draw_fip(c, fip_at_hop(run, t));
    if (t < 0.9) draw_finger_press(c, MOUSE + Vec2{0, 13}, {.t = t - 0.5}, 0.75);
}

// Like hop_film(), but afterwards the Fip carries the mouse back to the sofa. It leaps at 2 seconds, and lands at 2.6.
static void save_toy_film(Ctx& c, const DodgeRun& run, double t) {
    const Vec2 beside_mouse = MOUSE - Vec2{22, 0};
    const bool has_mouse = t > 1.4, is_saved = t > 2.6;
    FipOptions fip = fip_at_hop(run, t);
    if (t >= 2.6) fip = small_fip(run, SEAT - Vec2{8, 0}, FipPose::loaf, -1);
    else if (t >= 2) fip = leaping_fip(run, beside_mouse, SEAT, (t - 2) / 0.6);

    small_sofa(c);
    if (!has_mouse) draw_toy(c, MOUSE, ToyKind::mouse, 1.3);
    draw_fip(c, fip);
    if (is_saved) draw_toy(c, SEAT + Vec2{26, 0}, ToyKind::mouse, 1.1);
    else if (has_mouse) draw_carried_toy(c, fip, ToyKind::mouse);
    if (t < 0.9) draw_finger_press(c, MOUSE + Vec2{0, 13}, {.t = t - 0.5}, 0.75);
    else if (t > 1.5 && t < 2.3) draw_finger_press(c, SEAT + Vec2{14, 21}, {.t = t - 1.8}, 0.75);
}

// Shows a treat that falls in an arc, while the hoover comes nearer.
static void dropped_treat_film(Ctx& c, double t) {
    constexpr Vec2 HAND = {-110, -50}, LANDING = {-6, 36};
    const double fall = std::min(1.0, t / 1.2);
    const Vec2 at = HAND + (LANDING - HAND) * fall - Vec2{0, 4 * 60 * fall * (1 - fall)};
    const bool has_landed = fall >= 1;
    if (has_landed) soft_shadow(c, LANDING.x, LANDING.y + 1, 15, 4, 0.18);
    draw_toy(c, at, ToyKind::treat, 1.5, has_landed ? 0 : 6 * fall);
    const double hoover_x = 150 - 30 * std::max(0.0, t - 1) * 1.6;
    if (t > 1) draw_hoover_head(c, {hoover_x, 38}, -1, 1.1, true, t);
}

// Shows the nozzle poking into the sofa. The Fip leaps off at 1.4 seconds.
static void nozzle_film(Ctx& c, const DodgeRun& run, double t) {
    const Vec2 floor = {52, 50}, seat = SEAT + Vec2{12, 0};
    const Vec2 tip = SEAT + Vec2{-24 + 9 * std::sin(9 * t), -10};
    small_sofa(c);
    draw_hose(c, {{-124, -66}, {-96, 10}, tip - Vec2{2, 10}});
    FipOptions fip = small_fip(run, seat, FipPose::crouch);
    if (t >= 2) fip = small_fip(run, floor, FipPose::sit);
    else if (t >= 1.4) fip = leaping_fip(run, seat, floor, (t - 1.4) / 0.6);
    if (t < 2) {
        fip.ears = FipEars::flat;
        fip.eyes = FipEyes::wide;
    }
    draw_fip(c, fip);
    draw_nozzle_tip(c, tip, -1, 1.1);
    if (t < 2.4) draw_warning(c, SEAT + Vec2{4, -70}, t);
}

// Shows the hoover moving to the right, and back to the left after 1.6 seconds.
static void double_back_film(Ctx& c, double t) {
    const bool goes_back = t > 1.6;
    const double share_of_way = goes_back ? std::max(0.0, 2 - t / 1.6) : t / 1.6;
    c.lineWidth = 3.4;
    arrow(c, {0, -42}, {52, -42}, PALETTE.plum);
    arrow(c, {0, -42}, {-52, -42}, PALETTE.plum);
    draw_hoover_head(c, {-70 + 140 * share_of_way, 36}, goes_back ? -1 : 1, 1.3, true, t);
}

void draw_dodge_lesson(Ctx& c, const DodgeRun& run, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::hop: return hop_film(c, run, t);
        case Lesson::save_toy: return save_toy_film(c, run, t);
        case Lesson::dropped_treats: return dropped_treat_film(c, t);
        case Lesson::nozzle: return nozzle_film(c, run, t);
        default: return double_back_film(c, t);
    }
}

}  // namespace tuft::hoover
