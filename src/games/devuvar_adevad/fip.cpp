#include "figures/fip.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr double FIP_SCALE = 1.12;
static constexpr double LATE = 1.2;  // seconds before the whisk: the ring turns red

static FipOptions figure(const FeatherRun& run) {
    const Turn turn = turn_for_figure(run.fip.turn);
    return {.look = run.options.fip_look, .scale = FIP_SCALE, .dir = turn.dir, .turn = turn.turn, .t = run.t};
}

// Hangs by its paws, slanting away from where it swings.
static void draw_rider(Ctx& c, const FeatherRun& run) {
    const Feather& feather = run.feathers[run.fip.ride->feather];
    draw_feather(c, feather.at, feather.colours(), run.t, feather.seed, 1.15, 0.4);  // behind it, so that its face can be seen
    const auto kept = c.scoped_save();
    c.translate(feather.at.x, feather.at.y);
    c.rotate(-0.9 * feather.angle + 0.05 * std::sin(7 * run.t));
    FipOptions shown = figure(run);
    shown.pose = FipPose::climb;
    shown.pose_progress = 0;
    shown.x = -13 * FIP_SCALE * run.fip.turn.facing();
    shown.y = 62 * FIP_SCALE;
    shown.happy = true;
    shown.shadow = false;
    draw_fip(c, shown);
}

static FipPose pose(const FeatherRun& run) {
    const Fip& fip = run.fip;
    if (!fip.on_ground) return FipPose::pounce;
    if (fip.is_crouching()) return FipPose::skulk;
    return fip.since_moved > 0.25 ? FipPose::sit : FipPose::walk;
}

// A press shows in the body at once, before anyone knows whether it becomes a crouch or a quick leap.
static double squash(const FeatherRun& run) {
    const Fip& fip = run.fip;
    const bool may_leap = run.phase == Run::Phase::play && run.lead.finger && run.lead.t < TAP_SECONDS && std::abs(run.lead.x - fip.at.x) < TAP_REACH;
    double squash = fip.squash;
    if (!fip.on_ground) squash -= 0.3 * std::clamp(-fip.velocity.y / 760, 0.0, 1.0);
    else if (fip.is_crouching()) squash = std::max(squash, 0.4 * std::min(1.0, fip.crouch_t / 0.08));
    else if (may_leap) squash = std::max(squash, 0.4 * std::min(1.0, run.lead.t / 0.08));
    return std::clamp(squash, -1.0, 1.0);
}

// On the floor around it: it fills as the strength for a leap gathers.
static void draw_power(Ctx& c, const FeatherRun& run) {
    const Vec2 at = run.fip.at + Vec2{0, 1};
    const double late = std::clamp((run.fip.crouch_t - (run.level.patience - LATE)) / LATE, 0.0, 1.0);
    ring(c, "rgba(255,246,236,.6)", 5, at, 44, 12);
    progress_ring(c, mix(PALETTE.butter_deep, PALETTE.rose_deep, late), 5, at, 44, 12, run.fip.leap_power());
}

static void draw_arc(Ctx& c, const FeatherRun& run) {
    const double power = run.fip.leap_power(), up = FeatherRun::leap_speed_up(power), aside = run.leap_speed_sideways(power);
    for (int i = 1; i <= 13; i++) {
        const double t = 0.05 * i;
        const Vec2 at = run.fip.at + Vec2{aside * t, -40 - up * t + GRAVITY * t * t / 2};
        if (at.y > run.fip.at.y - 30) return;
        c.fillStyle = PALETTE.plum.with_alpha(0.35f);  // so that white shows on a light wall
        fill_disc(c, at, 3.8);
        c.fillStyle = "#FFFFFF";
        fill_disc(c, at, 2.6);
    }
}

void draw_fip(Ctx& c, const FeatherRun& run) {
    const Fip& fip = run.fip;
    if (fip.ride) return draw_rider(c, run);
    const auto kept = c.scoped_save();
    c.translate(std::clamp(fip.at.x, run.fit.view.x + 36, run.fit.view.right() - 36) - fip.at.x, 0);  // at a wall its head stays in view
    FipOptions shown = figure(run);
    const double tremble = fip.is_crouching() ? std::sin(34 * run.t) * std::min(2.2, 4 * fip.crouch_t) : 0;
    shown.x = fip.at.x + tremble;
    shown.y = fip.at.y;
    shown.pose = pose(run);
    shown.walk_phase = fip.walk_phase;
    shown.pose_progress = std::clamp(0.5 + fip.velocity.y / 1500, 0.0, 1.0);  // a leap: up, along, down
    shown.squash = squash(run);
    shown.happy = fip.happy_left > 0 || shown.pose == FipPose::skulk;
    shown.blink = fip.blink.shut();
    shown.shadow = fip.on_ground;
    if (fip.is_crouching()) draw_power(c, run);
    draw_fip(c, shown);

    if (fip.carried) {
        const Feather& feather = run.feathers[*fip.carried];
        draw_feather(c, feather.at, feather.colours(), run.t, feather.seed, 1.05);
    }
    if (fip.is_crouching() && run.level.shows_leap_arc) draw_arc(c, run);
}

}  // namespace tuft::devuvar_adevad
