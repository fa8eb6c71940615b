// Draws the Fip: watching the flyers, leaping, sneezing, and keeping still.
#include "games/flutter/picture.h"

namespace tuft::flutter {

// Makes the Fip sit and turn to the player. `turned` says how far the Fip has turned, 0 to 1.
static void turn_fip_to_player(FipOptions& options, double turned) {
    options.pose = turned >= 1 ? FipPose::front : FipPose::sit;
    if (turned < 1) options.turn = 0.5 * turned;
}

static void pose_pouncing_fip(FipOptions& options, const Leap& leap) {
    options.pose = FipPose::pounce;
    options.pose_progress = leap.progress;
    options.eyes = FipEyes::focus;
}

// Makes the Fip lean back and stretch in a high leap, so that its paw is drawn where Leap::paw() is.
static void pose_reaching_fip(FipOptions& options, const Leap& leap) {
    const double stretch = std::sin(PI * leap.progress);
    // Near the edge behind its back, the Fip leans back less, so that its head stays on the screen.
    const double space_behind = leap.dir > 0 ? leap.x() : 400 - leap.x();
    const double lean_share = std::clamp((space_behind - 20) / 70, 0.0, 1.0);

    options.pose = leap.progress < 0.85 ? FipPose::rear : FipPose::air;
    options.swipe_progress = smoothstep((leap.progress - 0.15) / 0.33);
    options.tilt = -0.45 * stretch * lean_share;
    options.x += 18 * leap.dir * stretch * (1 - lean_share);
    options.y -= 20 * stretch;
    options.squash = -0.3 * stretch;
    options.ears = FipEars::forward;
    options.eyes = FipEyes::wide;
}

static void pose_leaping_fip(FipOptions& options, const Leap& leap) {
    options.y = GROUND_Y - leap.height();
    options.shadow = false;  // draw_fip_on_lawn() draws the shadow on the ground
    options.dir = leap.dir;
    if (leap.progress < 0.2) options.squash = -0.25;
    else if (leap.progress > 0.9) options.squash = 0.2;
    else options.squash = 0;

    if (leap.is_high) pose_reaching_fip(options, leap);
    else pose_pouncing_fip(options, leap);
}

static void pose_sneezing_fip(FipOptions& options, double stun_seconds_left) {
    const bool is_sneezing = stun_seconds_left > 0.9 && stun_seconds_left < 1.05;
    options.ears = FipEars::flat;
    options.eyes = is_sneezing ? FipEyes::closed : FipEyes::wide;
    options.tail = FipTail::puff;
}

static void pose_still_fip(FipOptions& options, const FlutterRun& run) {
    const Flyer* guest = run.guest_on(Perch::nose);
    turn_fip_to_player(options, run.fip.facing_player);
    options.tail = FipTail::low;
    if (guest && guest->state == Flyer::sits) options.eyes = FipEyes::wide;
    else if (run.fip.calmness >= 1) options.eyes = FipEyes::half_closed;
}

FipOptions fip_options(const FlutterRun& run) {
    const Fip& fip = run.fip;
    FipOptions options = {.look = run.options.fip_look,
                          .x = fip.x,
                          .y = GROUND_Y,
                          .scale = FIP_SCALE,
                          .pose = FipPose::sit,
                          .dir = fip.turn.dir,
                          .t = run.t,
                          .squash = fip.squash,
                          .happy = fip.happy_seconds_left > 0,
                          .gaze = fip.gaze,
                          .tail = FipTail::swish};
    if (run.ending && !run.ending->quit) {
        turn_fip_to_player(options, fip.facing_player);
        options.happy = true;
        options.tail = FipTail::up;
    } else if (fip.leap) {
        pose_leaping_fip(options, *fip.leap);
    } else if (fip.stun_seconds_left > 0) {
        pose_sneezing_fip(options, fip.stun_seconds_left);
    } else if (fip.holding_finger || fip.facing_player > 0) {
        pose_still_fip(options, run);
    } else if (fip.eagerness > 0.4) {
        options.pose = FipPose::crouch;
        options.wiggle = fip.eagerness;
    } else if (fip.crouch_seconds_left > 0) {
        options.pose = FipPose::crouch;
    }
    return options;
}

void draw_fip_on_lawn(Ctx& c, const FlutterRun& run, FipFigure& figure) {
    if (const auto& leap = run.fip.leap) {
        const double shadow_size = 1 - leap->height() / (1.6 * MAX_LEAP_HEIGHT);
        fill_oval(c, shadow_colour(0.18), {run.fip.x, GROUND_Y + 2}, 26 * FIP_SCALE * shadow_size,
                  3.4 * FIP_SCALE * shadow_size);
    }
    figure.draw(c);
}

}  // namespace tuft::flutter
