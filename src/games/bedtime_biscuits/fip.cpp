// The Fip, which kneads the duvet, and at the end leaps up to the human and falls asleep.
#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

static constexpr double KNEADING_SCALE = 2.7, SLEEPING_SCALE = 2.15;  // the Fip sleeps farther from the viewer

// Moments of the closing scene, in seconds since it began. The Fip crouches, leaps at LEAPS_AT (picture.h), and lands.
static constexpr double CROUCHES_AT = 0.6, LANDS_AT = 1.1;

// Returns which paw is up, for FipOptions::pose_progress: 0 the left one, 1 the right one, 0.5 neither. The paw that
// pressed last stays down while the other paw rises. Soon after, both paws are down.
static double raised_paw(const Fip& fip) {
    const double rise = smoothstep(fip.since_tap / 0.1);
    const double raised = fip.last_paw ? 1 - rise : rise;
    const double rest = smoothstep((fip.since_tap - 0.45) / 0.3);
    return lerp(raised, 0.5, rest);
}

// Returns a Fip that is ready to knead, with both paws on the duvet.
static FipOptions fip_on_duvet() {
    return {.x = KNEADING_PLACE.x,
            .y = KNEADING_PLACE.y,
            .scale = KNEADING_SCALE,
            .pose = FipPose::knead,
            .turn = 0.5,
            .pose_progress = 0.5};
}

static FipOptions kneading_fip(const LullabyRun& run) {
    const Fip& fip = run.fip;
    const double heave = run.human.heave_height();
    const double press_squash = fip.squash * (1 - ease_out_cubic(fip.since_tap / 0.18));
    const double wobble = 0.06 * std::sin(14 * run.t) * heave;  // while the human rolls over
    const bool is_startled = heave > 0.2;

    FipOptions shown = fip_on_duvet();
    shown.y = KNEADING_PLACE.y - run.fip_lift();
    shown.pose_progress = raised_paw(fip);
    shown.squash = press_squash + wobble;
    shown.happy = fip.happy_seconds_left > 0;
    if (is_startled) {
        shown.ears = FipEars::flat;
        shown.eyes = FipEyes::wide;
    } else if (run.cosy > 70) {
        shown.eyes = FipEyes::half_closed;
    }
    return shown;
}

// ---- the closing scene. `t` is the number of seconds since it began. ----

// Returns a Fip that stops kneading, and then crouches to leap.
static FipOptions fip_before_leap(double t) {
    FipOptions shown = fip_on_duvet();
    if (t < CROUCHES_AT) {
        shown.eyes = FipEyes::half_closed;
    } else {
        shown.squash = 0.35 * smoothstep((t - CROUCHES_AT) / (LEAPS_AT - CROUCHES_AT));
        shown.eyes = FipEyes::open;
    }
    return shown;
}

static FipOptions leaping_fip(double t) {
    const double progress = smoothstep((t - LEAPS_AT) / (LANDS_AT - LEAPS_AT));
    const Vec2 at = KNEADING_PLACE + (SLEEPING_PLACE - KNEADING_PLACE) * progress;
    return {.x = at.x,
            .y = at.y,
            .scale = lerp(KNEADING_SCALE, SLEEPING_SCALE, progress),
            .pose = FipPose::air,
            .squash = progress < 0.4 ? -0.3 : 0,
            .height = 46 * std::sin(PI * progress),
            .eyes = FipEyes::wide,
            .tail = FipTail::stream};
}

// Returns the eyes of the Fip after its leap. They close, open halfway once more, and stay closed.
static FipEyes sleepy_eyes(double t) {
    if (t < 1.6) return FipEyes::open;
    if (t < 2.3) return FipEyes::half_closed;
    if (t < 2.9) return FipEyes::closed;
    if (t < 3.4) return FipEyes::half_closed;
    return FipEyes::closed;
}

static FipOptions lying_fip(double t) {
    return {.x = SLEEPING_PLACE.x,
            .y = SLEEPING_PLACE.y,
            .scale = SLEEPING_SCALE,
            .pose = FipPose::loaf,
            .turn = 0.5,
            .squash = 0.35 * (1 - ease_out_cubic((t - LANDS_AT) / 0.16)),
            .eyes = sleepy_eyes(t)};
}

static FipOptions fip_at_bedtime(double t) {
    if (t < LEAPS_AT) return fip_before_leap(t);
    if (t < LANDS_AT) return leaping_fip(t);
    return lying_fip(t);
}

void draw_fip_on_bed(Ctx& c, const LullabyRun& run, FipFigure& figure, double dt) {
    const bool is_bedtime = run.is_bedtime();
    FipOptions shown = is_bedtime ? fip_at_bedtime(run.since_end) : kneading_fip(run);
    shown.look = run.options.fip_look;
    shown.t = run.t;
    shown.blink = !is_bedtime && run.fip.blink.shut();
    // The figure is updated before the leap, too, so that it starts the leap from the right pose.
    if (is_bedtime) figure.update(shown, dt);
    if (is_bedtime && run.since_end >= LEAPS_AT) figure.draw(c);
    else draw_fip(c, shown);
}

}  // namespace tuft::bedtime_biscuits
