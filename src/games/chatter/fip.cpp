// The Fip's pose and expression at each moment of the game.
#include <algorithm>

#include "games/chatter/picture.h"

namespace tuft::chatter {

static void pose_celebrating_fip(FipOptions& figure, double since_end) {
    if (since_end > 1.6) figure.pose = FipPose::front;
    figure.happy = true;
    figure.tail = FipTail::up;
    figure.ears = FipEars::twitch;
}

static void pose_thumping_fip(FipOptions& figure, double thump_seconds_left) {
    figure.pose = FipPose::rear;
    figure.swipe_progress = std::clamp(1 - (thump_seconds_left - 0.45) / 0.3, 0.0, 1.0);
    figure.ears = FipEars::forward;
    figure.eyes = FipEyes::wide;
}

static void pose_crouching_fip(FipOptions& figure, bool has_singer) {
    figure.pose = FipPose::crouch;
    figure.wiggle = has_singer ? 0.8 : 1;
    figure.tail = FipTail::ground;
    if (!has_singer) figure.ears = FipEars::forward;
}

// Sets the pose for chattering. The Fip also has this pose, without moving, while it waits for the player's answer.
static void pose_chattering_fip(FipOptions& figure, bool is_chattering, double t) {
    figure.pose = FipPose::chatter;
    figure.pose_progress = is_chattering ? std::fmod(1.7 * t, 1) : 0;
    figure.tail = FipTail::flick;
}

FipOptions fip_options(const ChatterRun& run) {
    const Fip& fip = run.fip;
    FipOptions figure{.look = run.options.fip_look,
                      .x = FIP_X,
                      .y = SILL_Y - 3,
                      .scale = 2.25,
                      .pose = FipPose::sit,
                      .dir = fip.turn.dir,
                      .t = run.t,
                      .happy = fip.happy_seconds_left > 0,
                      .gaze = fip.gaze,
                      .tail = FipTail::swish};
    // A crouching Fip moves back, so that its head stays in place and doesn't hide friends on the window box.
    figure.x -= 24 * fip.turn.facing() * smoothstep(fip.crouch_progress);

    const bool has_singer = run.singer() != nullptr;
    const bool is_chattering = fip.chatter_seconds_left > 0;
    if (run.ending && !run.ending->quit) {
        pose_celebrating_fip(figure, run.since_end);
    } else if (fip.thump_seconds_left > 0) {
        pose_thumping_fip(figure, fip.thump_seconds_left);
    } else if (run.is_crouching()) {
        pose_crouching_fip(figure, has_singer);
    } else if (is_chattering || has_singer) {
        pose_chattering_fip(figure, is_chattering, run.t);
    } else {
        const auto has_just_landed = [](const Bird& bird) { return bird.state == Bird::settles; };
        if (std::ranges::any_of(run.birds, has_just_landed)) figure.ears = FipEars::forward;
    }
    return figure;
}

}  // namespace tuft::chatter
