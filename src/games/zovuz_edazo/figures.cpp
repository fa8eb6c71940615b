#include "figures/fip.h"
#include "figures/human.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

void paint_human(Ctx& c, const ShelfRun& run) {
    static constexpr HumanMood MOODS[] = {HumanMood::busy, HumanMood::warn, HumanMood::watch, HumanMood::scold, HumanMood::bliss, HumanMood::wand};
    HumanOptions o{.m = run.options.human, .x = LAP.x, .y = FLOOR, .t = run.t, .state = MOODS[run.human.state], .look = run.human.look, .says_right = true};
    if (run.human.state == Watcher::wand) o.wand = run.wand_tip();
    draw_human(c, o);
}

// In the box it stands up, so that its face shows over the rim.
static double raised_in_box(const ShelfRun& run) {
    const double inside = std::min(run.fip.at.x - run.level.box->least, run.level.box->most - run.fip.at.x);
    return 15 * smoothstep((inside - 4) / 16);
}

static void pose(FipOptions& o, const ShelfRun& run) {
    const Climber& fip = run.fip;
    const bool watched = run.human.state == Watcher::watch;
    if (run.ending) {
        o.pose = fip.stands ? FipPose::front : FipPose::air;
        o.happy = true;
        o.shadow = fip.on_floor();
    } else if (fip.kneads > 0) {
        o.pose = fip.stands ? FipPose::knead : FipPose::air;
        o.happy = true;
    } else if (fip.skulks) {
        o.pose = FipPose::skulk;
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (fip.plays > 0) {
        o.pose = fip.moving ? FipPose::walk : FipPose::rear;
        o.paw = 0.5 + 0.5 * std::sin(12 * run.t);
        o.alt = std::sin(6 * run.t) > 0;
    } else if (run.hidden()) {
        o.pose = FipPose::box;
        o.y -= raised_in_box(run);
    } else if (const double out = (SWAT - fip.swats) / PAW_OUT; out < 1) {
        o.pose = fip.sits_up ? FipPose::rear : FipPose::swat;
        o.k = 0.15 + 0.85 * out;  // what it pushes is on its way at once
        o.paw = std::min(1.0, 0.65 + 2 * out);
    } else if (!fip.stands) {
        o.pose = FipPose::air;
    } else if (fip.moving) {
        o.pose = FipPose::walk;
    } else if (run.paw_on_thing()) {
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
    FipOptions o{.m = run.options.fip, .x = fip.at.x, .y = fip.at.y, .dir = turn.dir, .turn = turn.turn, .t = fip.clock, .walk = fip.walk};
    o.blink = fip.blink.shut();
    o.squash = std::clamp(fip.squash.at, -1.0, 1.0);
    o.shadow = fip.stands;
    o.x = std::clamp(o.x, run.fit.view.x + 36, run.fit.view.right() - 36);  // at a wall its head stays in view
    pose(o, run);
    draw_fip(c, o);
}

}  // namespace tuft::zovuz_edazo
