#include "games/chatter/picture.h"

namespace tuft::chatter {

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
    o.x -= 24 * fip.turn.facing() * smoothstep(fip.crouch_progress);  // its head stays where it was, and friends on the window box in sight
    const Bird* singer = run.singer();
    if (run.ending && !run.ending->quit) {
        if (run.end_t > 1.6) o.pose = FipPose::front;
        o.happy = true;
        o.tail = FipTail::up;
        o.ears = FipEars::twitch;
    } else if (fip.thump_left > 0) {
        o.pose = FipPose::rear;
        o.swipe_progress = std::clamp(1 - (fip.thump_left - 0.45) / 0.3, 0.0, 1.0);
        o.ears = FipEars::forward;
        o.eyes = FipEyes::wide;
    } else if (run.is_crouching()) {
        o.pose = FipPose::crouch;
        o.wiggle = singer ? 0.8 : 1;
        o.tail = FipTail::ground;
        if (!singer) o.ears = FipEars::forward;
    } else if (fip.chatter_left > 0 || singer) {
        // It holds its breath until it answers.
        o.pose = FipPose::chatter;
        o.pose_progress = fip.chatter_left > 0 ? std::fmod(1.7 * run.t, 1) : 0;
        o.tail = FipTail::flick;
    } else {
        for (const Bird& bird : run.birds)
            if (bird.state == Bird::settles) o.ears = FipEars::forward;
    }
    return o;
}

}  // namespace tuft::chatter
