// How the Fip on the sill looks.
#include <algorithm>

#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double SIZE = 2.1;
static constexpr double NEAR_SILL = 150;         // the Fip chatters at a drop that is this near to the sill, in units
static constexpr double CHEERING_SECONDS = 1.2;  // time for which the Fip cheers after the player's drop has arrived
static constexpr double PAWING_SECONDS = 0.42;   // time for which the Fip stands up to paw at the pane
static constexpr double STRIKE_SECONDS = 0.3;    // time in which the paw reaches out and comes back

static void pose_pawing_fip(FipOptions& look, const Fip& fip) {
    look.pose = FipPose::rear;
    look.swipe_progress = fip.since_pawed < STRIKE_SECONDS ? 0.7 * std::sin(PI * fip.since_pawed / STRIKE_SECONDS) : 0;
    look.dir = fip.paw_direction;
    look.ears = FipEars::forward;
}

static void pose_startled_fip(FipOptions& look) {
    look.pose = FipPose::perch;
    look.eyes = FipEyes::wide;
    look.tail = FipTail::puff;
    look.ears = FipEars::twitch;
}

static void pose_chattering_fip(FipOptions& look, double t) {
    look.pose = FipPose::chatter;
    look.pose_progress = std::fmod(2.2 * t, 1);
    look.eyes = FipEyes::focus;
    look.ears = FipEars::forward;
    look.tail = FipTail::flick;
}

static void pose_watching_fip(FipOptions& look, const Fip& fip, const Drop& own) {
    look.pose = FipPose::perch;
    look.ears = FipEars::forward;
    look.tail = FipTail::swish;
    // The gaze changes in steps, because a gaze that stays the same is cheaper to draw.
    look.gaze = std::max(0.25, snapped(fip.gaze, 0.25));
    if (own.is_resting()) look.eyes = FipEyes::focus;
}

FipOptions fip_on_sill(const RaindropRun& run) {
    const Race& race = run.race;
    const Fip& fip = run.fip;
    FipOptions look{.look = run.options.fip_look, .x = fip.x(), .y = SEAT.y, .scale = SIZE, .dir = fip.direction,
                    .t = run.t, .squash = fip.squash, .height = 16 * std::sin(PI * fip.hop_progress),
                    .happy = fip.happy_seconds_left > 0};

    const bool has_arrived = race.phase == Race::own_arrived;
    if (has_arrived && race.since_arrival < CHEERING_SECONDS) {
        look.pose = FipPose::rear;
        look.swipe_progress = std::abs(std::sin(TAU * race.since_arrival));
        look.happy = true;
    } else if (has_arrived || run.phase == Run::Phase::end || race.phase == Race::choosing) {
        look.pose = FipPose::front;
        look.happy = look.happy || has_arrived;
    } else if (fip.since_pawed < PAWING_SECONDS) {
        pose_pawing_fip(look, fip);
    } else if (fip.startled_seconds_left > 0) {
        pose_startled_fip(look);
    } else if (race.own_drop()->at.y > PANE.bottom() - NEAR_SILL) {
        pose_chattering_fip(look, run.t);
    } else {
        pose_watching_fip(look, fip, *race.own_drop());
    }
    return look;
}

}  // namespace tuft::vezazavo_vedu
