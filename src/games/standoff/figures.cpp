// How the Fip and its neighbour look. Their eyes, ears and tails show what happens.
#include "art/light.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

using State = StareRun::State;

// Returns how much of the time between two moments of the closing scene is over, 0 to 1. The value starts and ends
// slowly.
static double meeting_progress(const StareRun& run, double from, double to) {
    return smoothstep((run.meeting_t() - from) / (to - from));
}

// Returns how far the Fip and the neighbour lean towards each other to touch noses, for figures of size 1.
static double lean(const StareRun& run) { return 2.6 * meeting_progress(run, Meeting::LEAN, Meeting::TOUCH); }

// ---- the neighbour ----

static void neighbour_feints(FipOptions& look, const StareRun& run) {
    const double progress = run.gaze.progress();
    switch (run.traits.feint) {
        case Feint::groom:
            look.pose = FipPose::groom;
            look.pose_progress = fraction(1.1 * run.gaze.t);
            return;
        case Feint::harrumph:
            look.ears = FipEars::flat;
            look.tail = FipTail::flick;
            look.eyes = progress < 0.5 ? FipEyes::slow : FipEyes::focus;
            look.y -= 3 * std::sin(PI * progress);
            return;
        case Feint::nod:
            look.eyes = FipEyes::closed;
            look.y += 2 * std::sin(3 * run.gaze.t);
            return;
    }
}

static void neighbour_gazes(FipOptions& look, const StareRun& run) {
    look.gaze = 0.1;
    switch (run.gaze.kind) {
        case Gaze::stares:
            look.eyes = FipEyes::focus;
            look.ears = run.traits.staring_ears;
            look.tail = run.traits.staring_tail;
            look.gaze = 0.2;
            return;
        case Gaze::softens:
            look.eyes = run.traits.resting_pose == FipPose::loaf ? FipEyes::slow : FipEyes::focus;
            look.pupils = -1;
            look.tail = FipTail::low;
            return;
        case Gaze::blinks: {
            // The eyes are closed while an answer gets the best grade.
            const double progress = run.gaze.progress();
            look.eyes = progress >= 0.3 && progress <= 0.7 ? FipEyes::closed : FipEyes::slow;
            look.tail = FipTail::low;
            return;
        }
        case Gaze::feints: return neighbour_feints(look, run);
    }
}

static void neighbour_shows_off(FipOptions& look, const StareRun& run) {
    const double t = run.distraction->stage_t;
    switch (run.traits.show_off) {
        case ShowOff::groom:
            look.pose = FipPose::groom;
            look.pose_progress = fraction(1.2 * t);
            return;
        case ShowOff::swat:
            look.pose = FipPose::rear;
            look.swipe_progress = fraction(1.6 * t);
            look.eyes = FipEyes::wide;
            return;
        case ShowOff::chatter:
            look.pose = FipPose::chatter;
            look.pose_progress = fraction(2 * t);
            return;
        case ShowOff::none: return;
    }
}

static void neighbour_stares(FipOptions& look, const StareRun& run) {
    neighbour_gazes(look, run);
    if (run.is_showing_off(Distraction::arriving)) {
        look.ears = FipEars::twitch;
        look.tail = FipTail::swish;
    }
    if (run.is_showing_off(Distraction::present)) neighbour_shows_off(look, run);
}

static void neighbour_walks(FipOptions& look, const Walk& walk) {
    look.tail = FipTail::up;
    if (walk.stage == Walk::startled) {
        look.eyes = FipEyes::wide;
        look.ears = FipEars::flat;
        look.tail = FipTail::puff;
        look.pose = FipPose::sit;
    } else if (walk.stage != Walk::back) {
        look.pose = FipPose::walk;
    }
}

static void neighbour_meets_fip(FipOptions& look, const StareRun& run) {
    look.gaze = 0.4;
    if (run.meeting_t() < 1.1) look.eyes = FipEyes::closed;  // the end of the last slow blink
    else look.pose = FipPose::sit;
}

// Sets the neighbour's look during the Fip's answer: the neighbour blinks once more, and then looks happy.
static void neighbour_gets_answer(FipOptions& look, double answer_t) {
    if (answer_t > 0.15 && answer_t < 1.05) look.eyes = FipEyes::closed;
    look.happy = answer_t >= 1.05;
}

FipOptions neighbour_options(const StareRun& run) {
    FipOptions look{.look = run.traits.look,
                    .x = run.neighbour_x - lean(run) * run.traits.size,
                    .y = FENCE_TOP + 1,
                    .scale = run.traits.size,
                    .pose = run.traits.resting_pose,
                    .dir = run.neighbour.dir,
                    .t = run.t};
    look.gaze = 0.3;
    look.happy = run.neighbour.happy_left > 0;
    if (run.meeting_t() > 0) neighbour_meets_fip(look, run);
    else if (run.is_staring()) neighbour_stares(look, run);
    else if (run.walk) neighbour_walks(look, *run.walk);
    else if (run.state == State::answer) neighbour_gets_answer(look, run.answer_t);
    return look;
}

// ---- the Fip ----

// Sets the look of a Fip that is busy with the distraction that ended the stare.
static void fip_is_distracted(FipOptions& look, const Walk& walk) {
    const double t = walk.t;
    switch (*walk.looked_at) {
        case DistractionKind::moth:
            look.pose = t < 0.45 ? FipPose::swat : FipPose::sit;
            look.eyes = FipEyes::wide;
            look.ears = FipEars::forward;
            look.gaze = 0.2;
            return;
        case DistractionKind::leaf:
            look.gaze = -0.2;
            look.eyes = FipEyes::wide;
            return;
        case DistractionKind::bird:
            look.pose = FipPose::chatter;
            look.pose_progress = fraction(2 * t);
            return;
        case DistractionKind::hedgehog:
            look.pose = FipPose::crouch;
            look.wiggle = 1;
            look.t = t;
            return;
        case DistractionKind::human: look.gaze = -0.6; return;
        case DistractionKind::show_off:
            look.eyes = FipEyes::wide;
            look.gaze = 0.8;
            return;
    }
}

// Sets the Fip's look while the neighbour is on a walk. After one or two seconds, only the flat ears show its mood.
static void fip_waits(FipOptions& look, const Walk& walk) {
    look.ears = FipEars::flat;
    switch (walk.reason) {
        case Walk::too_tense:
            if (walk.t >= 1) return;
            look.eyes = FipEyes::wide;
            look.tail = FipTail::puff;
            return;
        case Walk::long_breath:
            if (walk.t >= 1.6) return;
            look.pose = FipPose::groom;
            look.pose_progress = fraction(1.1 * walk.t);
            look.ears = FipEars::by_pose;
            return;
        case Walk::looked_away:
            if (walk.t >= 1.3) return;
            look.ears = FipEars::by_pose;
            return fip_is_distracted(look, walk);
    }
}

static void fip_meets_neighbour(FipOptions& look, const StareRun& run) {
    const double t = run.meeting_t();
    // In the air, the Fip's head is far ahead of its feet. So the Fip lands a little to the left, where it doesn't
    // cover the neighbour's face, and then moves to its seat.
    const double leap = meeting_progress(run, Meeting::LEAP, Meeting::LAND);
    const double settled = smoothstep((t - Meeting::LAND) / 0.2);
    look.x -= 15 * look.scale * leap * (1 - settled);

    if (t < Meeting::CROUCH) {
        look.eyes = FipEyes::closed;
    } else if (t < Meeting::LEAP) {
        look.pose = FipPose::crouch;
        look.wiggle = 1;
        look.t = t;
        look.squash = 0.25;
    } else if (t < Meeting::LAND) {
        look.pose = FipPose::air;
        look.squash = t < Meeting::LEAP + 0.15 ? -0.35 : 0;
    } else {
        look.gaze = 0.3;
        if (!run.have_touched_noses() && t < Meeting::LAND + 0.9) look.eyes = FipEyes::slow;
    }
}

static void fip_stares(FipOptions& look, const StareRun& run) {
    look.eyes = FipEyes::focus;
    look.ears = FipEars::forward;
    if (run.tension > 0.6) look.tail = FipTail::flick;
    if (run.tension <= HIGH_TENSION) return;
    look.eyes = FipEyes::wide;
    look.ears = FipEars::flat;
    look.tail = FipTail::puff;
    look.x += 0.8 * std::sin(40 * run.t);  // trembles
}

FipOptions fip_options(const StareRun& run) {
    const auto [feet, size] = run.fip_place();
    FipOptions look{.look = run.options.fip_look,
                    .x = feet.x + lean(run) * size,
                    .y = feet.y,
                    .scale = size,
                    .pose = FipPose::sit,
                    .dir = run.fip.dir,
                    .t = run.t};
    look.gaze = 0.55;
    look.squash = std::clamp(run.fip.squash.value, -1.0, 1.0);
    look.happy = run.fip.happy_left > 0;
    if (run.meeting_t() > 0) {
        fip_meets_neighbour(look, run);
    } else if (run.has_eye_contact()) {
        fip_stares(look, run);
    } else if (run.state == State::answer && run.phase == Run::Phase::play) {
        if (run.answer_t < 0.95) look.eyes = FipEyes::closed;
        else look.happy = true;
    } else if (run.walk) {
        fip_waits(look, *run.walk);
    }
    const bool hears_human = run.is_staring() && run.is_tempted() && run.distraction->kind == DistractionKind::human;
    if (hears_human) look.ears = FipEars::twitch;
    look.blink = look.eyes == FipEyes::by_pose && run.breath_t && *run.breath_t < 0.2;
    return look;
}

void draw_fip_figure(Ctx& c, const StareRun& run, FipFigure& figure) {
    const double leap = (run.meeting_t() - Meeting::LEAP) / (Meeting::LAND - Meeting::LEAP);
    const bool is_leaping = leap >= 0 && leap < 1;
    if (is_leaping) {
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
    if (run.gaze.kind == Gaze::softens) return additive_glow(c, head, 84, 84, "#FFBEC8", 0.14 * progress);
    if (run.gaze.kind != Gaze::blinks) return;
    const double strength = std::sin(PI * progress);
    const double radius = 105 + 30 * strength;
    additive_glow(c, head, radius, radius, "#FFAABE", 0.2 + 0.26 * strength);
    c.fillStyle = PALETTE.rose_deep.with_alpha(float(0.4 + 0.5 * strength));
    heart(c, head.x, head.y - 40 * run.traits.size - 6 * strength, 10 + 4 * strength);
}

}  // namespace tuft::standoff
