#include <algorithm>

#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double SIZE = 2.1, PAWING = 0.42, STRIKE = 0.3;  // seconds that the paw is up, and that it takes out and back

FipOptions fip_shown(const RaindropRun& run) {
    const Race& race = run.race;
    const Fip& fip = run.fip;
    const Drop* own = race.own();
    FipOptions o{.look = run.options.fip_look, .x = fip.x(), .y = SEAT.y, .scale = SIZE, .dir = fip.dir, .t = run.t,
                 .squash = fip.squash, .height = 16 * std::sin(PI * fip.hop), .happy = fip.happy_left > 0};
    const bool cheers = race.phase == Race::after && race.after_t < 1.2;
    if (cheers) {
        o.pose = FipPose::rear;
        o.swipe_progress = std::abs(std::sin(TAU * race.after_t));
        o.happy = true;
    } else if (run.phase == Run::Phase::end || race.phase == Race::after || race.phase == Race::choose) {
        o.pose = FipPose::front;
        o.happy = o.happy || race.phase == Race::after;
    } else if (fip.pawed < PAWING) {
        o.pose = FipPose::rear;
        o.swipe_progress = fip.pawed < STRIKE ? 0.7 * std::sin(PI * fip.pawed / STRIKE) : 0;
        o.dir = fip.paw_way;
        o.ears = FipEars::forward;
    } else if (fip.startle > 0) {
        o.pose = FipPose::perch;
        o.eyes = FipEyes::wide;
        o.tail = FipTail::puff;
        o.ears = FipEars::twitch;
    } else if (own->at.y > PANE.bottom() - 150) {
        o.pose = FipPose::chatter;
        o.pose_progress = std::fmod(2.2 * run.t, 1);
        o.eyes = FipEyes::focus;
        o.ears = FipEars::forward;
        o.tail = FipTail::flick;
    } else {
        o.pose = FipPose::perch;
        o.ears = FipEars::forward;
        o.tail = FipTail::swish;
        o.gaze = std::max(0.25, snapped(fip.gaze, 0.25));  // always at its drop; a gaze that rests costs less
        if (own->stuck > 0) o.eyes = FipEyes::focus;
    }
    return o;
}

}  // namespace tuft::vezazavo_vedu
