/*
 * Translates the state of a running level into the options with which the human and the Fip are
 * drawn. Both painters only read the run. For the Fip, the basic options are filled in first, and
 * then a chain of conditions picks the pose.
 */
#include "figures/fip.h"
#include "figures/human.h"
#include "pages/shelf/picture.h"

namespace tuft::shelf {

void paint_human(Ctx& c, const ShelfRun& run) {
    // Indexed by the human's state, so the order must match the values of that state.
    static constexpr HumanMood MOODS[] = {HumanMood::busy, HumanMood::warn, HumanMood::watch, HumanMood::scold, HumanMood::bliss, HumanMood::wand};
    HumanOptions o{.m = run.options.human, .x = LAP.x, .y = FLOOR, .t = run.t, .state = MOODS[run.human.state], .look = run.human.look};
    if (run.human.state == Watcher::wand) o.wand = run.wand_tip();
    draw_human(c, o);
}

// It holds its paw out to what stands before it, and freezes like that when it is watched.
static bool paw_is_out(const ShelfRun& run) {
    // A thing counts only after the Fip has been still for more than 0.25, and if it is over 12
    // units to the side.
    const Thing* const thing = run.fip.still > 0.25 ? run.in_reach() : nullptr;
    return thing && !thing->down && std::abs(thing->at.x - run.fip.at.x) > 12;
}

// The first condition that holds wins, so kneading hides all others.
static void pose(FipOptions& o, const ShelfRun& run) {
    const Climber& fip = run.fip;
    const bool watched = run.human.state == Watcher::watch;
    if (fip.kneads > 0) {
        o.pose = FipPose::knead;
        o.happy = true;
    } else if (fip.skulks) {
        o.pose = FipPose::skulk;
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (fip.plays > 0) {
        o.pose = fip.moving ? FipPose::walk : FipPose::rear;
        // The paw swings between 0 and 1, and `alt` switches once per full swing.
        o.paw = 0.5 + 0.5 * std::sin(12 * run.t);
        o.alt = std::sin(6 * run.t) > 0;
    } else if (run.hidden()) {
        o.pose = FipPose::box;
        o.y -= 3;
    } else if (fip.swats > 0.1) {
        o.pose = FipPose::swat;
    } else if (!fip.stands) {
        o.pose = FipPose::air;
    } else if (fip.moving) {
        o.pose = FipPose::walk;
    } else if (paw_is_out(run)) {
        o.pose = FipPose::rear;
        o.paw = 0.5;
    } else {
        o.pose = fip.still > 0.15 ? FipPose::sit : FipPose::stand;
        o.happy = watched;
    }
}

void paint_fip(Ctx& c, const ShelfRun& run) {
    const Climber& fip = run.fip;
    const Turn turn = turn_shown(fip.turn);
    FipOptions o{.m = run.options.fip, .x = fip.at.x, .y = fip.at.y, .dir = turn.dir, .turn = turn.turn, .t = fip.clock, .walk = fip.walk, .blink = fip.blink.shut()};
    o.squash = std::clamp(fip.squash.at, -1.0, 1.0);
    o.shadow = fip.stands;
    // Comes after the position is set, because the box pose moves y.
    pose(o, run);
    draw_fip(c, o);
}

}  // namespace tuft::shelf
