#include "figures/fip.h"
#include "figures/human.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

void paint_human(Ctx& c, const ShelfRun& run) {
    static constexpr HumanMood MOODS[] = {HumanMood::busy, HumanMood::suspicious, HumanMood::wide_eyed, HumanMood::scolding, HumanMood::bliss, HumanMood::coaxing};
    HumanOptions o{.look = run.options.human_look,
                   .x = LAP.x,
                   .y = GROUND_Y,
                   .t = run.t,
                   .mood = MOODS[run.human.state],
                   .gaze = run.human.gaze,
                   .bubble_on_right = true};
    if (run.human.state == Human::wand) o.wand_string_end = run.wand_tip();
    draw_seated_human(c, o);
}

// In the box it stands up, so that its face shows over the rim.
static double raised_in_box(const ShelfRun& run) {
    const double inside = std::min(run.fip.at.x - run.level.box->min, run.level.box->max - run.fip.at.x);
    return 15 * smoothstep((inside - 4) / 16);
}

static void pose(FipOptions& o, const ShelfRun& run) {
    const Fip& fip = run.fip;
    const bool watched = run.human.state == Human::watch;
    if (run.ending) {
        o.pose = fip.on_ground ? FipPose::front : FipPose::air;
        o.happy = true;
        o.shadow = fip.on_floor();
    } else if (fip.kneads > 0) {
        o.pose = fip.on_ground ? FipPose::knead : FipPose::air;
        o.happy = true;
    } else if (fip.skulks) {
        o.pose = FipPose::skulk;
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (fip.plays > 0) {
        o.pose = fip.moving ? FipPose::walk : FipPose::rear;
        o.swipe_progress = 0.5 + 0.5 * std::sin(12 * run.t);
        o.uses_far_paw = std::sin(6 * run.t) > 0;
    } else if (run.hidden()) {
        o.pose = FipPose::box;
        o.y -= raised_in_box(run);
    } else if (const double out = (SWAT - fip.swats) / PAW_OUT; out < 1) {
        o.pose = fip.sits_up ? FipPose::rear : FipPose::swat;
        o.pose_progress = 0.15 + 0.85 * out;  // what it pushes is on its way at once
        o.swipe_progress = std::min(1.0, 0.65 + 2 * out);
    } else if (!fip.on_ground) {
        o.pose = FipPose::air;
    } else if (fip.moving) {
        o.pose = FipPose::walk;
    } else if (run.paw_on_thing()) {
        o.pose = FipPose::rear;
        o.swipe_progress = 0.5;
    } else {
        o.pose = fip.since_moved > 0.15 ? FipPose::sit : FipPose::stand;
        o.happy = watched;
    }
}

void paint_fip(Ctx& c, const ShelfRun& run) {
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions o{.look = run.options.fip_look, .x = fip.at.x, .y = fip.at.y, .dir = turn.dir, .turn = turn.turn, .t = fip.clock, .walk_phase = fip.walk_phase};
    o.blink = fip.blink.shut();
    o.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    o.shadow = fip.on_ground;
    o.x = std::clamp(o.x, run.fit.view.x + 36, run.fit.view.right() - 36);  // at a wall its head stays in view
    pose(o, run);
    draw_fip(c, o);
}

}  // namespace tuft::zovuz_edazo
