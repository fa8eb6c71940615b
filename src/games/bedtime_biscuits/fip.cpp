#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

static constexpr double SCALE = 2.7, CURLED_SCALE = 2.15;
static constexpr double LEAPS = 0.75;  // seconds after the end

// Whichever paw has pressed stays down while the other one rises; after a while both rest.
static double paws(const Fip& fip) {
    const double way = smoothstep(fip.pressed / 0.1), up = fip.paw ? 1 - way : way;
    return lerp(up, 0.5, smoothstep((fip.pressed - 0.45) / 0.3));
}

static FipOptions kneading(const LullabyRun& run) {
    const Fip& fip = run.fip;
    const double heave = run.human.heave(), gives_way = fip.squash * (1 - ease_out_cubic(fip.pressed / 0.18));
    const bool startled = heave > 0.2;
    return {.x = KNEADS.x, .y = KNEADS.y - run.lifted(), .scale = SCALE, .pose = FipPose::knead, .turn = 0.5, .pose_progress = paws(fip),
            .squash = gives_way + 0.06 * std::sin(14 * run.t) * heave, .happy = fip.happy_left > 0, .ears = startled ? FipEars::flat : FipEars::by_pose,
            .eyes = startled ? FipEyes::wide : run.cosy > 70 ? FipEyes::slow : FipEyes::by_pose};
}

// At the end it hops up to the human's side and falls asleep there.
static FipOptions going_to_sleep(const LullabyRun& run) {
    constexpr double STOPS = 0.6, LANDS = 1.1;
    const double t = run.end_t;
    if (t < STOPS) return {.x = KNEADS.x, .y = KNEADS.y, .scale = SCALE, .pose = FipPose::knead, .turn = 0.5, .pose_progress = 0.5, .eyes = FipEyes::slow};
    if (t < LEAPS)
        return {.x = KNEADS.x,
                .y = KNEADS.y,
                .scale = SCALE,
                .pose = FipPose::knead,
                .turn = 0.5,
                .pose_progress = 0.5,
                .squash = 0.35 * smoothstep((t - STOPS) / (LEAPS - STOPS)),
                .eyes = FipEyes::open};
    if (t < LANDS) {
        const double way = smoothstep((t - LEAPS) / (LANDS - LEAPS));
        const Vec2 at = KNEADS + (CURLS - KNEADS) * way;
        return {.x = at.x, .y = at.y, .scale = lerp(SCALE, CURLED_SCALE, way), .pose = FipPose::air, .squash = way < 0.4 ? -0.3 : 0,
                .height = 46 * std::sin(PI * way), .eyes = FipEyes::wide, .tail = FipTail::stream};
    }
    const FipEyes eyes = t < 1.6 ? FipEyes::open : t < 2.3 ? FipEyes::slow : t < 2.9 ? FipEyes::closed : t < 3.4 ? FipEyes::slow : FipEyes::closed;
    return {.x = CURLS.x, .y = CURLS.y, .scale = CURLED_SCALE, .pose = FipPose::loaf, .turn = 0.5,
            .squash = 0.35 * (1 - ease_out_cubic((t - LANDS) / 0.16)), .eyes = eyes};
}

void paint_fip(Ctx& c, const LullabyRun& run, FipFigure& leaper, double since_drawn) {
    FipOptions shown = run.sleeps() ? going_to_sleep(run) : kneading(run);
    shown.look = run.options.fip_look;
    shown.t = run.t;
    shown.blink = !run.sleeps() && run.fip.blink.shut();
    if (run.sleeps()) leaper.update(shown, since_drawn);
    if (run.sleeps() && run.end_t >= LEAPS) leaper.draw(c);
    else draw_fip(c, shown);
}

}  // namespace tuft::bedtime_biscuits
