// The two Fips. All that happens shows in their eyes, ears and tails.
#include "art/light.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

using State = StareRun::State;

// How far both lean towards each other, in units of their size.
static double lean(const StareRun& run) { return 2.6 * smoothstep((run.scene_t() - Meeting::LEANS) / (Meeting::TOUCHES - Meeting::LEANS)); }

// ---- the neighbour

static void neighbour_stares(FipOptions& o, const StareRun& run) {
    const double f = run.gaze.progress();
    o.gaze = 0.1;
    switch (run.gaze.kind) {
        case Gaze::stares:
            o.eyes = FipEyes::focus;
            o.ears = run.who.ears;
            o.tail = run.who.tail;
            o.gaze = 0.2;
            break;
        case Gaze::dims:
            // They soften, and still don't blink by themselves.
            o.eyes = run.who.rests == FipPose::loaf ? FipEyes::slow : FipEyes::focus;
            o.pupils = -1;
            o.tail = FipTail::low;
            break;
        case Gaze::blinks:
            o.eyes = f >= 0.3 && f <= 0.7 ? FipEyes::closed : FipEyes::slow;  // closed: letting go now is perfect
            o.tail = FipTail::low;
            break;
        case Gaze::feints:
            if (run.who.feint == Feint::groom) {
                o.pose = FipPose::groom;
                o.pose_progress = fraction(1.1 * run.gaze.t);
            } else if (run.who.feint == Feint::harrumph) {
                o.ears = FipEars::flat;
                o.tail = FipTail::flick;
                o.eyes = f < 0.5 ? FipEyes::slow : FipEyes::focus;
                o.y -= 3 * std::sin(PI * f);
            } else {
                o.eyes = FipEyes::closed;
                o.y += 2 * std::sin(3 * run.gaze.t);
            }
            break;
    }
    if (run.shows_off(Visit::comes)) {
        o.ears = FipEars::twitch;
        o.tail = FipTail::swish;
    }
    if (!run.shows_off(Visit::stays)) return;
    const double t = run.visit->state_t;
    switch (run.who.display) {
        case Display::groom: o.pose = FipPose::groom, o.pose_progress = fraction(1.2 * t); break;
        case Display::swat: o.pose = FipPose::rear, o.swipe_progress = fraction(1.6 * t), o.eyes = FipEyes::wide; break;
        case Display::chatter: o.pose = FipPose::chatter, o.pose_progress = fraction(2 * t); break;
        case Display::none: break;
    }
}

static void neighbour_walks(FipOptions& o, const StareRun& run) {
    const Walk& walk = *run.walk;
    o.tail = FipTail::up;
    if (walk.state == Walk::startled) {
        o.eyes = FipEyes::wide;
        o.ears = FipEars::flat;
        o.tail = FipTail::puff;
        o.pose = FipPose::sit;
    } else if (walk.state != Walk::back) {
        o.pose = FipPose::walk;
    }
}

FipOptions neighbour_shown(const StareRun& run) {
    FipOptions o{.look = run.who.look, .x = run.neighbour_x - lean(run) * run.who.scale, .y = FENCE + 1, .scale = run.who.scale, .pose = run.who.rests,
                 .dir = run.neighbour.dir, .t = run.t};
    o.gaze = 0.3;
    o.happy = run.neighbour.happy_left > 0;
    if (run.scene_t() > 0) {
        if (run.scene_t() < 1.1) o.eyes = FipEyes::closed;
        else o.pose = FipPose::sit;  // a friend is coming
        o.gaze = 0.4;
    } else if (run.staring()) {
        neighbour_stares(o, run);
    } else if (run.walk) {
        neighbour_walks(o, run);
    } else if (run.state == State::blink) {
        const double t = run.slow_blink.t;
        if (t > 0.15 && t < 1.05) o.eyes = FipEyes::closed;
        o.happy = t >= 1.05;
    }
    return o;
}

// ---- the Fip

static void fip_looks_away(FipOptions& o, const Walk& walk) {
    const double t = walk.t;
    o.ears = FipEars::flat;
    switch (walk.why) {
        case Walk::tense:
            if (t < 1) o.eyes = FipEyes::wide, o.tail = FipTail::puff;
            return;
        case Walk::bored:
            if (t < 1.6) o.pose = FipPose::groom, o.pose_progress = fraction(1.1 * t), o.ears = FipEars::by_pose;
            return;
        case Walk::looked: break;
    }
    if (t >= 1.3) return;
    o.ears = FipEars::by_pose;
    switch (*walk.lure) {
        case Lure::moth:
            o.pose = t < 0.45 ? FipPose::swat : FipPose::sit;
            o.eyes = FipEyes::wide;
            o.ears = FipEars::forward;
            o.gaze = 0.2;
            return;
        case Lure::leaf: o.gaze = -0.2, o.eyes = FipEyes::wide; return;
        case Lure::bird: o.pose = FipPose::chatter, o.pose_progress = fraction(2 * t); return;
        case Lure::hedgehog: o.pose = FipPose::crouch, o.wiggle = 1, o.t = t; return;
        case Lure::human: o.gaze = -0.6; return;
        case Lure::display: o.eyes = FipEyes::wide, o.gaze = 0.8; return;
    }
}

static void fip_goes_up(FipOptions& o, const StareRun& run) {
    const double t = run.scene_t();
    // In the air its head is far ahead of its feet: it lands short of the neighbour's face, and gathers itself up there.
    o.x -= 15 * o.scale * smoothstep((t - Meeting::LEAPS) / (Meeting::LANDS - Meeting::LEAPS)) * (1 - smoothstep((t - Meeting::LANDS) / 0.2));
    if (t < Meeting::CROUCHES) {
        o.eyes = FipEyes::closed;
    } else if (t < Meeting::LEAPS) {
        o.pose = FipPose::crouch;
        o.wiggle = 1;
        o.t = t;
        o.squash = 0.25;
    } else if (t < Meeting::LANDS) {
        o.pose = FipPose::air;
        o.squash = t < Meeting::LEAPS + 0.15 ? -0.35 : 0;
    } else {
        o.gaze = 0.3;
        if (!run.touched() && t < Meeting::LANDS + 0.9) o.eyes = FipEyes::slow;
    }
}

FipOptions fip_shown(const StareRun& run) {
    const auto [feet, size] = run.fip_place();
    FipOptions o{.look = run.options.fip_look,
                 .x = feet.x + lean(run) * size,
                 .y = feet.y,
                 .scale = size,
                 .pose = FipPose::sit,
                 .dir = run.fip.dir,
                 .t = run.t};
    o.gaze = 0.55;
    o.squash = std::clamp(run.fip.squash.value, -1.0, 1.0);
    o.happy = run.fip.happy_left > 0;
    if (run.scene_t() > 0) {
        fip_goes_up(o, run);
    } else if (run.holding()) {
        o.eyes = FipEyes::focus;
        o.ears = FipEars::forward;
        if (run.tension > 0.6) o.tail = FipTail::flick;
        if (run.tension > TOO_TENSE) {
            o.eyes = FipEyes::wide;
            o.ears = FipEars::flat;
            o.tail = FipTail::puff;
            o.x += 0.8 * std::sin(40 * run.t);
        }
    } else if (run.state == State::blink && run.phase == Run::Phase::play) {
        if (run.slow_blink.t < 0.95) o.eyes = FipEyes::closed;
        else o.happy = true;
    } else if (run.walk) {
        fip_looks_away(o, *run.walk);
    }
    if (run.staring() && run.lured() && run.visit->lure == Lure::human) o.ears = FipEars::twitch;
    o.blink = o.eyes == FipEyes::by_pose && run.breath && *run.breath < 0.2;
    return o;
}

void paint_fip(Ctx& c, const StareRun& run, FipFigure& figure) {
    const double leaps = (run.scene_t() - Meeting::LEAPS) / (Meeting::LANDS - Meeting::LEAPS);
    if (leaps >= 0 && leaps < 1) soft_shadow(c, run.fip_place().feet.x, lerp(LAWN_SEAT.y, FENCE, leaps) + 2, 60, 9, 0.12);
    figure.draw(c);
}

// ---- the moment that all wait for

void paint_tell(Ctx& c, const StareRun& run) {
    if (!run.staring()) return;
    const Vec2 head = run.neighbour_head();
    const double f = run.gaze.progress();
    if (run.gaze.kind == Gaze::dims) return additive_glow(c, head, 84, 84, "#FFBEC8", 0.14 * f);
    if (run.gaze.kind != Gaze::blinks) return;
    const double a = std::sin(PI * f);
    additive_glow(c, head, 105 + 30 * a, 105 + 30 * a, "#FFAABE", 0.2 + 0.26 * a);
    c.fillStyle = PALETTE.rose_deep.with_alpha(float(0.4 + 0.5 * a));
    heart(c, head.x, head.y - 40 * run.who.scale - 6 * a, 10 + 4 * a);
}

}  // namespace tuft::standoff
