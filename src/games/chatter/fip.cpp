#include "figures/fip.h"

#include "games/chatter/picture.h"

namespace tuft::chatter {

void paint_fip(Ctx& c, const ChatterRun& run) {
    const Listener& fip = run.fip;
    const Turn turn = turn_shown(fip.turn);
    FipOptions o{.m = run.options.fip, .x = FIP_X, .y = SILL - 3, .scale = 2.25, .dir = turn.dir, .turn = turn.turn, .t = run.t, .happy = fip.happy > 0,
                 .blink = fip.blink.shut(), .look = fip.look};
    const Bird* singer = run.singer();
    if (run.ending && !run.ending->quit) {
        o.pose = run.end_t > 1.6 ? FipPose::front : FipPose::sit;
        if (o.pose == FipPose::front) o.turn = 0;
        o.happy = true;
        o.tail = FipTail::up;
        o.ears = FipEars::twitch;
    } else if (fip.thumps > 0) {
        o.pose = FipPose::rear;
        o.paw = std::clamp(1 - (fip.thumps - 0.45) / 0.3, 0.0, 1.0);
        o.ears = FipEars::forward;
        o.eyes = FipEyes::wide;
    } else if (fip.chats > 0 || (singer && singer->state == Bird::listens)) {
        // It holds its breath until it answers.
        o.pose = FipPose::chatter;
        o.k = fip.chats > 0 ? std::fmod(1.7 * run.t, 1) : 0;
        o.tail = FipTail::flick;
    } else if (singer || fip.wiggles > 0) {
        o.pose = FipPose::crouch;
        o.x -= 24 * fip.turn.facing();  // its head stays where it was, and friends on the window box in sight
        o.wiggle = singer ? 0.8 : 1;
        o.tail = FipTail::ground;
        if (!singer) o.ears = FipEars::forward;
    } else {
        o.pose = FipPose::sit;
        o.tail = FipTail::swish;
        for (const Bird& bird : run.birds)
            if (bird.state == Bird::settles) o.ears = FipEars::forward;
    }
    draw_fip(c, o);
}

}  // namespace tuft::chatter
