// The poses of the Fip and its neighbour. Their eyes, ears and tails show the player what they are about to do.
#include "art/light.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

using State = StareRun::State;

// Returns how much of the time between two moments of the closing scene is over, 0 to 1. The value changes slowly at
// both ends, for smooth movements.
static double meeting_progress(const StareRun& run, double from, double to) {
    return smoothstep((run.meeting_t() - from) / (to - from));
}

// Returns how far the Fip and the neighbour lean towards each other to touch noses, for figures of size 1.
static double lean_distance(const StareRun& run) { return 2.6 * meeting_progress(run, Meeting::LEAN, Meeting::TOUCH); }

// ---- the neighbour ----

static void pose_feinting_neighbour(FipOptions& options, const StareRun& run) {
    const double progress = run.gaze.progress();
    switch (run.traits.feint) {
        case Feint::groom:
            options.pose = FipPose::groom;
            // The grooming repeats 1.1 times a second, and the fraction starts each round at 0
            // again.
            options.pose_progress = fraction(1.1 * run.gaze.t);
            return;
        case Feint::harrumph:
            options.ears = FipEars::flat;
            options.tail = FipTail::flick;
            options.eyes = progress < 0.5 ? FipEyes::half_closed : FipEyes::focus;
            // The neighbour rises by up to 3 in the middle of the feint and is back at its old
            // height when the feint ends.
            options.y -= 3 * std::sin(PI * progress);
            return;
        case Feint::nod:
            options.eyes = FipEyes::closed;
            options.y += 2 * std::sin(3 * run.gaze.t);
            return;
    }
}

// The gaze set first is kept by all kinds except `stares`. Fields that a case doesn't set keep the
// values from neighbour_options.
static void set_gaze_of_neighbour(FipOptions& options, const StareRun& run) {
    options.gaze = 0.1;
    switch (run.gaze.kind) {
        case Gaze::stares:
            options.eyes = FipEyes::focus;
            options.ears = run.traits.staring_ears;
            options.tail = run.traits.staring_tail;
            options.gaze = 0.2;
            return;
        case Gaze::softens:
            // Half-closed eyes hint at the coming blink, but a neighbour that doesn't rest as a
            // loaf keeps its focused eyes. For it, the pupils and the low tail are the signs.
            options.eyes = run.traits.resting_pose == FipPose::loaf ? FipEyes::half_closed : FipEyes::focus;
            options.pupils = -1;
            options.tail = FipTail::low;
            return;
        case Gaze::blinks: {
            // The eyes are closed while an answer gets the best grade.
            const double progress = run.gaze.progress();
            // With a blink of 2 seconds, the eyes would be closed from 0.6 to 1.4 seconds. These
            // limits must change together with the grading of answers, or the eyes would show the
            // wrong moment.
            options.eyes = progress >= 0.3 && progress <= 0.7 ? FipEyes::closed : FipEyes::half_closed;
            options.tail = FipTail::low;
            return;
        }
        case Gaze::feints: return pose_feinting_neighbour(options, run);
    }
}

// This runs after the gaze has been set and replaces just some of its fields. While swatting, for
// example, the ears and tail still follow the gaze.
static void pose_neighbour_showing_off(FipOptions& options, const StareRun& run) {
    const double t = run.distraction->seconds_in_stage;
    switch (run.traits.show_off) {
        case ShowOff::groom:
            options.pose = FipPose::groom;
            options.pose_progress = fraction(1.2 * t);
            return;
        case ShowOff::swat:
            options.pose = FipPose::rear;
            options.swipe_progress = fraction(1.6 * t);
            options.eyes = FipEyes::wide;
            return;
        case ShowOff::chatter:
            options.pose = FipPose::chatter;
            options.pose_progress = fraction(2 * t);
            return;
        case ShowOff::none: return;
    }
}

static void pose_staring_neighbour(FipOptions& options, const StareRun& run) {
    // The gaze must come first, because showing off replaces parts of it. While the distraction
    // arrives, just the ears and tail change, so the eyes still show the gaze.
    set_gaze_of_neighbour(options, run);
    if (run.is_showing_off(Distraction::arriving)) {
        options.ears = FipEars::twitch;
        options.tail = FipTail::swish;
    }
    if (run.is_showing_off(Distraction::present)) pose_neighbour_showing_off(options, run);
}

// On the `back` stage the neighbour keeps its resting pose with its tail up. A startled one sits
// with a puffed tail, which replaces the raised tail set first.
static void pose_walking_neighbour(FipOptions& options, const Walk& walk) {
    options.tail = FipTail::up;
    if (walk.stage == Walk::startled) {
        options.eyes = FipEyes::wide;
        options.ears = FipEars::flat;
        options.tail = FipTail::puff;
        options.pose = FipPose::sit;
    } else if (walk.stage != Walk::back) {
        options.pose = FipPose::walk;
    }
}

static void pose_neighbour_meeting_fip(FipOptions& options, const StareRun& run) {
    options.gaze = 0.4;
    if (run.meeting_t() < 1.1) options.eyes = FipEyes::closed;  // the end of the last slow blink
    else options.pose = FipPose::sit;
}

// Poses the neighbour while the Fip answers its slow blink. The neighbour blinks once more, and then looks happy.
static void pose_answered_neighbour(FipOptions& options, double answer_t) {
    // The eyes open at 1.05 seconds, the same moment at which the neighbour becomes happy. The
    // next line also replaces the happiness that neighbour_options took from the timer.
    if (answer_t > 0.15 && answer_t < 1.05) options.eyes = FipEyes::closed;
    options.happy = answer_t >= 1.05;
}

// The options are built anew from the run on each call, so no pose is left over from an earlier
// frame. The first matching branch wins: the closing scene goes before a stare, a stare before a
// walk, and a walk before an answer.
FipOptions neighbour_options(const StareRun& run) {
    FipOptions options{.look = run.traits.look,
                    .x = run.neighbour_x - lean_distance(run) * run.traits.size,
                    .y = FENCE_TOP + 1,
                    .scale = run.traits.size,
                    .pose = run.traits.resting_pose,
                    .dir = run.neighbour.dir,
                    .t = run.t};
    // These are defaults, so they must be set before the branches below, which may replace them.
    options.gaze = 0.3;
    options.happy = run.neighbour.happy_seconds_left > 0;
    if (run.meeting_t() > 0) pose_neighbour_meeting_fip(options, run);
    else if (run.is_staring()) pose_staring_neighbour(options, run);
    else if (run.walk) pose_walking_neighbour(options, *run.walk);
    else if (run.state == State::answer) pose_answered_neighbour(options, run.answer_t);
    return options;
}

// ---- the Fip ----

// Poses the Fip while it looks at the distraction that ended the stare.
static void pose_distracted_fip(FipOptions& options, const Walk& walk) {
    const double t = walk.t;
    switch (*walk.distraction_kind) {
        case DistractionKind::moth:
            // The Fip swats for 0.45 seconds and then sits, still with wide eyes, until the
            // reaction is over.
            options.pose = t < 0.45 ? FipPose::swat : FipPose::sit;
            options.eyes = FipEyes::wide;
            options.ears = FipEars::forward;
            options.gaze = 0.2;
            return;
        case DistractionKind::leaf:
            options.gaze = -0.2;
            options.eyes = FipEyes::wide;
            return;
        case DistractionKind::bird:
            options.pose = FipPose::chatter;
            options.pose_progress = fraction(2 * t);
            return;
        case DistractionKind::hedgehog:
            options.pose = FipPose::crouch;
            options.wiggle = 1;
            // The wiggle runs on the clock of the walk instead of that of the whole run, so it
            // begins at 0 with the reaction.
            options.t = t;
            return;
        case DistractionKind::human: options.gaze = -0.6; return;
        case DistractionKind::show_off:
            options.eyes = FipEyes::wide;
            options.gaze = 0.8;
            return;
    }
}

// Poses the Fip while the neighbour is on a walk. After one or two seconds, only the flat ears show the Fip's mood.
static void pose_waiting_fip(FipOptions& options, const Walk& walk) {
    // The ears are set before the time checks, so they stay flat after a reaction is over. A Fip
    // that held its breath too long grooms at 1 second, but at 2 seconds it sits with flat ears.
    options.ears = FipEars::flat;
    switch (walk.reason) {
        case Walk::too_tense:
            if (walk.t >= 1) return;
            options.eyes = FipEyes::wide;
            options.tail = FipTail::puff;
            return;
        case Walk::breath_too_long:
            if (walk.t >= 1.6) return;
            options.pose = FipPose::groom;
            options.pose_progress = fraction(1.1 * walk.t);
            options.ears = FipEars::by_pose;
            return;
        case Walk::looked_at_distraction:
            if (walk.t >= 1.3) return;
            // The flat ears are taken back before the distraction poses the Fip, because some
            // kinds set no ears and leave them to the pose.
            options.ears = FipEars::by_pose;
            return pose_distracted_fip(options, walk);
    }
}

static void pose_fip_meeting_neighbour(FipOptions& options, const StareRun& run) {
    const double t = run.meeting_t();
    // In the air, the Fip's head is far ahead of its feet. So the Fip lands a little to the left, where it doesn't
    // cover the neighbour's face, and then moves to its seat.
    const double leap = meeting_progress(run, Meeting::LEAP, Meeting::LAND);
    // The Fip needs 0.2 seconds after landing to move to its seat. With a scale of 1, it is 15 to
    // the left when it lands, 7.5 after 0.1 seconds, and 0 after 0.2.
    const double settled = smoothstep((t - Meeting::LAND) / 0.2);
    options.x -= 15 * options.scale * leap * (1 - settled);

    if (t < Meeting::CROUCH) {
        options.eyes = FipEyes::closed;
    } else if (t < Meeting::LEAP) {
        options.pose = FipPose::crouch;
        options.wiggle = 1;
        // The closing scene's clock drives the wiggle here, as the walk's clock does in
        // pose_distracted_fip.
        options.t = t;
        options.squash = 0.25;
    } else if (t < Meeting::LAND) {
        options.pose = FipPose::air;
        // The Fip is stretched for the first 0.15 seconds of the leap. Both values replace the
        // squash that fip_options took from the run.
        options.squash = t < Meeting::LEAP + 0.15 ? -0.35 : 0;
    } else {
        options.gaze = 0.3;
        // The Fip looks at the neighbour with half-closed eyes for up to 0.9 seconds after it
        // lands, and opens them earlier if the noses have touched.
        if (!run.have_touched_noses() && t < Meeting::LAND + 0.9) options.eyes = FipEyes::half_closed;
    }
}

static void pose_staring_fip(FipOptions& options, const StareRun& run) {
    options.eyes = FipEyes::focus;
    options.ears = FipEars::forward;
    // A flicking tail is the early sign of tension. Above HIGH_TENSION, the lines below replace
    // the eyes, ears and tail, so their order matters.
    if (run.tension > 0.6) options.tail = FipTail::flick;
    if (run.tension <= HIGH_TENSION) return;
    options.eyes = FipEyes::wide;
    options.ears = FipEars::flat;
    options.tail = FipTail::puff;
    options.x += 0.8 * std::sin(40 * run.t);  // trembles
}

// The place and size come from fip_place, and the branches below then adjust the pose. As with the
// neighbour, the first matching branch wins, so the closing scene hides everything else.
FipOptions fip_options(const StareRun& run) {
    const auto [feet, size] = run.fip_place();
    FipOptions options{.look = run.options.fip_look,
                    .x = feet.x + lean_distance(run) * size,
                    .y = feet.y,
                    .scale = size,
                    .pose = FipPose::sit,
                    .dir = run.fip.dir,
                    .t = run.t};
    options.gaze = 0.55;
    // The limit keeps a squash value that goes beyond −1 or 1 from deforming the figure further.
    options.squash = std::clamp(run.fip.squash.value, -1.0, 1.0);
    options.happy = run.fip.happy_seconds_left > 0;
    if (run.meeting_t() > 0) {
        pose_fip_meeting_neighbour(options, run);
    } else if (run.has_eye_contact()) {
        pose_staring_fip(options, run);
    } else if (run.state == State::answer && run.phase == Run::Phase::play) {
        // The eyes stay closed for the first 0.95 seconds of the answer, and then the Fip looks
        // happy.
        if (run.answer_t < 0.95) options.eyes = FipEyes::closed;
        else options.happy = true;
    } else if (run.walk) {
        pose_waiting_fip(options, *run.walk);
    }
    const bool hears_human = run.is_staring() && run.is_tempted() && run.distraction->kind == DistractionKind::human;
    // This comes after the branches because pose_staring_fip sets the ears too. Heard steps thus
    // show even when the Fip is tense.
    if (hears_human) options.ears = FipEars::twitch;
    // This must come last: the Fip blinks at the start of a breath, for 0.2 seconds, if no pose
    // has chosen its eyes. Without a breath, breath_t is empty and isn't read.
    options.blink = options.eyes == FipEyes::by_pose && run.breath_t && *run.breath_t < 0.2;
    return options;
}

void draw_fip_figure(Ctx& c, const StareRun& run, FipFigure& figure) {
    // The value isn't limited, so it is below 0 before the leap and at least 1 after the landing.
    // The check below uses this to show the shadow just during the leap.
    const double leap = (run.meeting_t() - Meeting::LEAP) / (Meeting::LAND - Meeting::LEAP);
    const bool is_leaping = leap >= 0 && leap < 1;
    if (is_leaping) {
        // The shadow follows the Fip's feet sideways but ignores the height of the jump. Halfway
        // through the leap, it is halfway between the lawn and the top of the fence.
        const Vec2 shadow = {run.fip_place().feet.x, lerp(LAWN_SEAT.y, FENCE_TOP, leap) + 2};
        soft_shadow(c, shadow.x, shadow.y, 60, 9, 0.12);
    }
    figure.draw(c);
}

// ---- the slow blink ----

void draw_blink_glow(Ctx& c, const StareRun& run) {
    if (!run.is_staring()) return;
    const Vec2 head = run.neighbour_head();
    const double progress = run.gaze.progress();
    // The glow grows from nothing to 0.14 while the gaze softens, which leads up to the stronger
    // glow of the blink.
    if (run.gaze.kind == Gaze::softens) return additive_glow(c, head, 84, 84, "#FFBEC8", 0.14 * progress);
    if (run.gaze.kind != Gaze::blinks) return;
    // The strength is 0 at both ends of the blink and 1 in its middle. There the radius is 135,
    // the glow's alpha 0.46 and the heart's 0.9. At the ends, the glow and heart are weaker but
    // still visible, with 0.2 and 0.4.
    const double strength = std::sin(PI * progress);
    const double radius = 105 + 30 * strength;
    additive_glow(c, head, radius, radius, "#FFAABE", 0.2 + 0.26 * strength);
    c.fillStyle = PALETTE.rose_deep.with_alpha(float(0.4 + 0.5 * strength));
    heart(c, head.x, head.y - 40 * run.traits.size - 6 * strength, 10 + 4 * strength);
}

}  // namespace tuft::standoff
