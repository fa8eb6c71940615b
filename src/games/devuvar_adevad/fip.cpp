// Draws the Fip, and the power and path of its next leap while it crouches.
#include "figures/fip.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr double FIP_SCALE = 1.12;
static constexpr double RED_SECONDS = 1.2;         // how long the power ring takes to turn red
static constexpr double SECONDS_TO_SQUASH = 0.08;  // how long the body takes to get squashed after a press

static FipOptions basic_options(const FeatherRun& run) {
    const Turn turn = turn_for_figure(run.fip.turn);
    return {.look = run.options.fip_look, .scale = FIP_SCALE, .dir = turn.dir, .turn = turn.turn, .t = run.t};
}

// Draws the Fip while it hangs by its paws from a feather. Its body is nearly in line with the string.
static void riding_fip(Ctx& c, const FeatherRun& run) {
    const Feather& feather = run.feathers[run.fip.ride->feather];
    // The feather is behind the Fip, so that it doesn't hide the face.
    draw_feather(c, feather.at, feather.colours(), {.t = run.t, .seed = feather.seed, .size = 1.15, .glow = 0.4});
    const auto kept = c.scoped_save();
    c.translate(feather.at.x, feather.at.y);
    c.rotate(-0.9 * feather.angle + 0.05 * std::sin(7 * run.t));
    FipOptions options = basic_options(run);
    options.pose = FipPose::climb;
    options.pose_progress = 0;
    options.x = -13 * FIP_SCALE * run.fip.turn.facing();
    options.y = 62 * FIP_SCALE;
    options.happy = true;
    options.shadow = false;
    draw_fip(c, options);
}

static FipPose pose(const Fip& fip) {
    if (!fip.on_ground) return FipPose::pounce;
    if (fip.is_crouching()) return FipPose::skulk;
    return fip.since_moved > 0.25 ? FipPose::sit : FipPose::walk;
}

// Returns how much the body is squashed (above 0) or stretched (below 0), from −1 to 1. A press near the Fip squashes
// it at once, before it is clear whether the press is a tap or the start of a crouch.
static double squash_amount(const FeatherRun& run) {
    const Fip& fip = run.fip;
    const bool is_pressed = run.phase == Run::Phase::play && run.lead.finger;
    const bool may_be_tap = is_pressed && run.lead.t < TAP_SECONDS && std::abs(run.lead.x - fip.at.x) < TAP_REACH;
    const auto squash_after = [&](double seconds) {
        return std::max(fip.squash, 0.4 * std::min(1.0, seconds / SECONDS_TO_SQUASH));
    };
    double squash = fip.squash;
    if (!fip.on_ground) squash -= 0.3 * std::clamp(-fip.velocity.y / 760, 0.0, 1.0);
    else if (fip.is_crouching()) squash = squash_after(fip.crouch_t);
    else if (may_be_tap) squash = squash_after(run.lead.t);
    return std::clamp(squash, -1.0, 1.0);
}

// Draws a ring on the ground around the Fip. The ring fills as the power of the leap grows, and turns red before the
// toy is pulled away.
static void power_ring(Ctx& c, const FeatherRun& run) {
    const Vec2 at = run.fip.at + Vec2{0, 1};
    const double red_after = run.level.patience - RED_SECONDS;
    const double redness = std::clamp((run.fip.crouch_t - red_after) / RED_SECONDS, 0.0, 1.0);
    const Colour colour = mix(PALETTE.butter_deep, PALETTE.rose_deep, redness);
    ring(c, "rgba(255,246,236,.6)", 5, at, 44, 12);
    progress_ring(c, colour, 5, at, 44, 12, run.fip.leap_power());
}

// Draws the path that the paws would take in a leap at this moment, as a row of dots.
static void leap_arc(Ctx& c, const FeatherRun& run) {
    const double power = run.fip.leap_power();
    const double speed_up = FeatherRun::leap_speed_up(power);
    const double speed_sideways = run.leap_speed_sideways(power);
    for (int i = 1; i <= 13; i++) {
        const double t = 0.05 * i;
        const Vec2 at = run.fip.at + Vec2{speed_sideways * t, -40 - speed_up * t + GRAVITY * t * t / 2};
        if (at.y > run.fip.at.y - 30) return;
        c.fillStyle = PALETTE.plum.with_alpha(0.35f);  // a dark edge, so that the dot can be seen on a light wall
        fill_disc(c, at, 3.8);
        c.fillStyle = "#FFFFFF";
        fill_disc(c, at, 2.6);
    }
}

void draw_fip_in_lounge(Ctx& c, const FeatherRun& run) {
    const Fip& fip = run.fip;
    if (fip.ride) return riding_fip(c, run);

    // Near the edges of the screen, draw the Fip a little further inside, so that its head stays visible.
    const auto kept = c.scoped_save();
    const double visible_x = std::clamp(fip.at.x, run.fit.view.x + 36, run.fit.view.right() - 36);
    c.translate(visible_x - fip.at.x, 0);

    FipOptions options = basic_options(run);
    const double tremble = fip.is_crouching() ? std::sin(34 * run.t) * std::min(2.2, 4 * fip.crouch_t) : 0;
    options.x = fip.at.x + tremble;
    options.y = fip.at.y;
    options.pose = pose(fip);
    options.walk_phase = fip.walk_phase;
    // below 0.5 while the Fip rises, above 0.5 while it falls
    options.pose_progress = std::clamp(0.5 + fip.velocity.y / 1500, 0.0, 1.0);
    options.squash = squash_amount(run);
    options.happy = fip.happy_seconds_left > 0 || options.pose == FipPose::skulk;
    options.blink = fip.blink.shut();
    options.shadow = fip.on_ground;
    if (fip.is_crouching()) power_ring(c, run);
    draw_fip(c, options);

    if (fip.carried) {
        const Feather& feather = run.feathers[*fip.carried];
        draw_feather(c, feather.at, feather.colours(), {.t = run.t, .seed = feather.seed, .size = 1.05});
    }
    if (fip.is_crouching() && run.level.shows_leap_arc) leap_arc(c, run);
}

}  // namespace tuft::devuvar_adevad
