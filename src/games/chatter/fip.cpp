// How the Fip looks at each moment of the game.
#include <algorithm>

#include "games/chatter/picture.h"

namespace tuft::chatter {

static void celebrate(FipOptions& o, double end_t) {
    if (end_t > 1.6) o.pose = FipPose::front;
    o.happy = true;
    o.tail = FipTail::up;
    o.ears = FipEars::twitch;
}

static void thump(FipOptions& o, double thump_left) {
    o.pose = FipPose::rear;
    o.swipe_progress = std::clamp(1 - (thump_left - 0.45) / 0.3, 0.0, 1.0);
    o.ears = FipEars::forward;
    o.eyes = FipEyes::wide;
}

static void crouch(FipOptions& o, bool has_singer) {
    o.pose = FipPose::crouch;
    o.wiggle = has_singer ? 0.8 : 1;
    o.tail = FipTail::ground;
    if (!has_singer) o.ears = FipEars::forward;
}

// Sets the pose for chattering. The Fip also has this pose, without moving, while it waits for the player's answer.
static void chatter(FipOptions& o, bool is_chattering, double t) {
    o.pose = FipPose::chatter;
    o.pose_progress = is_chattering ? std::fmod(1.7 * t, 1) : 0;
    o.tail = FipTail::flick;
}

FipOptions fip_options(const ChatterRun& run) {
    const Fip& fip = run.fip;
    FipOptions o{.look = run.options.fip_look,
                 .x = FIP_X,
                 .y = SILL_Y - 3,
                 .scale = 2.25,
                 .pose = FipPose::sit,
                 .dir = fip.turn.dir,
                 .t = run.t,
                 .happy = fip.happy_left > 0,
                 .gaze = fip.gaze,
                 .tail = FipTail::swish};
    // A crouching Fip moves back, so that its head stays in place and doesn't hide friends on the window box.
    o.x -= 24 * fip.turn.facing() * smoothstep(fip.crouch_progress);

    const bool has_singer = run.singer() != nullptr;
    const bool is_chattering = fip.chatter_left > 0;
    if (run.ending && !run.ending->quit) {
        celebrate(o, run.end_t);
    } else if (fip.thump_left > 0) {
        thump(o, fip.thump_left);
    } else if (run.is_crouching()) {
        crouch(o, has_singer);
    } else if (is_chattering || has_singer) {
        chatter(o, is_chattering, run.t);
    } else {
        const auto has_just_landed = [](const Bird& bird) { return bird.state == Bird::settles; };
        if (std::ranges::any_of(run.birds, has_just_landed)) o.ears = FipEars::forward;
    }
    return o;
}

}  // namespace tuft::chatter
