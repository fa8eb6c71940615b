// The human in its armchair, and the Fip in the pose that suits what it does.
#include "figures/fip.h"
#include "figures/human.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

void draw_human(Ctx& c, const ShelfRun& run) {
    // in the order of Human::State
    static constexpr HumanMood MOODS[] = {HumanMood::busy,     HumanMood::suspicious, HumanMood::wide_eyed,
                                          HumanMood::scolding, HumanMood::bliss,      HumanMood::coaxing};
    HumanOptions shown = {.look = run.options.human_look,
                          .x = LAP.x,
                          .y = GROUND_Y,
                          .t = run.t,
                          .mood = MOODS[run.human.state],
                          .gaze = run.human.gaze,
                          .bubble_on_right = true};
    if (run.human.state == Human::waving_wand) shown.wand_string_end = run.wand_tip();
    draw_seated_human(c, shown);
}

// ---- the Fip's poses ----

// Returns how far a Fip in the box stands up, in units, so that its face shows over the rim.
static double height_in_box(const ShelfRun& run) {
    const Range& box = *run.level.box;
    const double distance_to_side = std::min(run.fip.at.x - box.min, box.max - run.fip.at.x);
    return 15 * smoothstep((distance_to_side - 4) / 16);
}

static void pose_with_wand(FipOptions& shown, const ShelfRun& run) {
    shown.pose = run.fip.is_moving ? FipPose::walk : FipPose::rear;
    shown.swipe_progress = 0.5 + 0.5 * std::sin(12 * run.t);
    shown.uses_far_paw = std::sin(6 * run.t) > 0;
}

// Poses the Fip for a push. `progress` is from 0 to 1. The pose begins in the middle of the movement, because the thing
// moves as soon as the player presses the key.
static void pose_for_push(FipOptions& shown, const Fip& fip, double progress) {
    shown.pose = fip.swats_upright ? FipPose::rear : FipPose::swat;
    shown.pose_progress = 0.15 + 0.85 * progress;
    shown.swipe_progress = std::min(1.0, 0.65 + 2 * progress);
}

static void pose_at_rest(FipOptions& shown, const ShelfRun& run) {
    if (run.holds_paw_to_thing()) {
        shown.pose = FipPose::rear;
        shown.swipe_progress = 0.5;
        return;
    }
    shown.pose = run.fip.since_moved > 0.15 ? FipPose::sit : FipPose::stand;
    shown.happy = run.human.state == Human::watching;  // the Fip pretends to be innocent
}

// Sets the pose and the expression.
static void pose_fip(FipOptions& shown, const ShelfRun& run) {
    const Fip& fip = run.fip;
    // At least 1 if the Fip doesn't push.
    const double push_progress = (SWAT_SECONDS - fip.swat_seconds_left) / PAW_OUT_SECONDS;
    if (run.ending) {
        shown.pose = fip.on_ground ? FipPose::front : FipPose::air;
        shown.happy = true;
        shown.shadow = fip.on_floor();
    } else if (fip.knead_seconds_left > 0) {
        shown.pose = fip.on_ground ? FipPose::knead : FipPose::air;
        shown.happy = true;
    } else if (fip.is_skulking) {
        shown.pose = FipPose::skulk;
        shown.ears = FipEars::flat;
        shown.tail = FipTail::low;
    } else if (fip.play_seconds_left > 0) {
        pose_with_wand(shown, run);
    } else if (run.is_hidden()) {
        shown.pose = FipPose::box;
        shown.y -= height_in_box(run);
    } else if (push_progress < 1) {
        pose_for_push(shown, fip, push_progress);
    } else if (!fip.on_ground) {
        shown.pose = FipPose::air;
    } else if (fip.is_moving) {
        shown.pose = FipPose::walk;
    } else {
        pose_at_rest(shown, run);
    }
}

void draw_fip_in_lounge(Ctx& c, const ShelfRun& run) {
    constexpr double HEAD_ROOM = 36;  // distance from the edges of the view that keeps the head visible
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions shown = {.look = run.options.fip_look,
                        .x = std::clamp(fip.at.x, run.fit.view.x + HEAD_ROOM, run.fit.view.right() - HEAD_ROOM),
                        .y = fip.at.y,
                        .dir = turn.dir,
                        .turn = turn.turn,
                        .t = fip.animation_t,
                        .walk_phase = fip.walk_phase,
                        .squash = std::clamp(fip.squash.value, -1.0, 1.0),
                        .blink = fip.blink.shut(),
                        .shadow = fip.on_ground};
    pose_fip(shown, run);
    draw_fip(c, shown);
}

}  // namespace tuft::zovuz_edazo
