#include "art/toys.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

// ---- how it holds itself

static FipOptions acting(const DotRun& run) {
    const Act& act = *run.fip.act;
    const double k = act.progress();
    switch (act.kind) {
        case Act::leap: {
            const bool low = (under_table(run.fip.at) || under_table(act.to)) && std::abs(act.from.height - act.to.height) <= 30;
            if (low) return {.pose = FipPose::skulk, .eyes = FipEyes::wide};
            return {.pose = FipPose::pounce, .pose_progress = k, .eyes = FipEyes::wide};
        }
        case Act::swipe:
            return {.pose = FipPose::rear,
                    .eyes = FipEyes::wide,
                    .tail = FipTail::up,
                    .swipe_progress = std::min(1.0, 4 * k),
                    .uses_far_paw = run.caught % 2 == 1};
        case Act::chatter:
            return {.pose = FipPose::chatter, .pose_progress = std::fmod(2.2 * run.t, 1), .tail = FipTail::flick};
        case Act::caught:
            if (act.in_swipe)
                return {.pose = FipPose::rear,
                        .eyes = FipEyes::wide,
                        .tail = FipTail::puff,
                        .swipe_progress = 1,
                        .uses_far_paw = run.caught % 2 == 0};
            return {.pose = FipPose::crouch, .ears = FipEars::forward, .eyes = FipEyes::wide, .tail = FipTail::puff};
        case Act::puzzled:
            if (run.fip.height > 6) return {.pose = FipPose::air, .eyes = FipEyes::wide};
            return {.pose = FipPose::sit, .ears = FipEars::twitch, .eyes = FipEyes::wide, .gaze = 0.8, .tail = FipTail::swish};
        case Act::whiff: return {.pose = FipPose::sit, .ears = FipEars::twitch, .eyes = FipEyes::wide, .tail = FipTail::low};
        case Act::eat: return {.pose = FipPose::crouch, .happy = true, .tail = FipTail::up};
        case Act::got: return {.pose = FipPose::sit, .happy = true, .gaze = 0.25, .tail = FipTail::up};  // ahead: the toy stays at its mouth
    }
    return {};
}

static FipOptions going(const Fip& fip) {
    if (fip.gait == Gait::stalks || under_table(fip.at)) return {.pose = FipPose::skulk, .eyes = FipEyes::focus, .tail = FipTail::low};
    if (fip.gait == Gait::runs) return {.pose = FipPose::walk, .eyes = FipEyes::wide, .tail = FipTail::up};
    return {.pose = FipPose::walk, .tail = FipTail::up};
}

static FipOptions waiting(const DotRun& run) {
    const Fip& fip = run.fip;
    // The touch is answered before it is known whether it is a tap.
    const bool pressed = run.lead.finger && !run.lead.is_steering;
    if (pressed || fip.gait == Gait::wiggles || under_table(fip.at))
        return {.pose = FipPose::crouch, .ears = FipEars::forward, .eyes = FipEyes::focus, .tail = FipTail::flick, .wiggle = under_table(fip.at) ? 0.0 : 1.0};
    if (fip.gait == Gait::chatters)
        return {.pose = FipPose::chatter, .pose_progress = std::fmod(2.2 * run.t, 1), .tail = FipTail::flick};
    if (fip.at.storey() == 2) return {.pose = FipPose::perch, .eyes = FipEyes::focus, .tail = FipTail::flick};
    if (!run.dot.lit) return {.pose = FipPose::sit, .tail = FipTail::flick};
    const bool near = std::abs(run.dot.at.x - fip.at.x) < 140;
    return {.pose = FipPose::sit, .ears = near ? FipEars::forward : FipEars::by_pose, .eyes = FipEyes::focus, .tail = FipTail::flick};
}

FipOptions fip_shown(const DotRun& run) {
    const Fip& fip = run.fip;
    FipOptions look = fip.act ? acting(run) : fip.since_moved < 0.12 ? going(fip) : waiting(run);
    if (look.gaze == 0 && run.dot.lit) look.gaze = snapped(std::clamp((run.dot.at.x - fip.at.x) * fip.turn.dir / 120, -1.0, 1.0), 0.25);
    look.look = run.options.fip_look;
    look.x = fip.at.x;
    look.y = fip.feet().y;
    look.scale = fip.size();
    look.dir = fip.turn.dir;
    look.t = run.t;
    const bool leaps = fip.act && fip.act->kind == Act::leap;
    look.squash = std::clamp(fip.squash - (leaps ? 0.25 * std::sin(PI * fip.act->progress()) : 0), -1.0, 1.0);
    look.happy = look.happy || fip.happy_left > 0;
    look.blink = fip.blink.shut() && look.eyes == FipEyes::by_pose;
    if (fip.height > 2) {
        look.shadow = false;
        look.y -= fip.height;
    }
    if (look.pose == FipPose::crouch && look.wiggle > 0) look.x += 1.4 * std::sin(30 * run.t);
    return look;
}

// ---- the Fip

void paint_fip(Ctx& c, const DotRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    const Vec2 feet = fip.feet();
    const double s = fip.size();
    if (fip.height > 2) soft_shadow(c, feet.x, feet.y + 1, 16 * s * std::clamp(1 - fip.height / 260, 0.4, 1.0), 3.5 * s, 0.18);
    figure.draw(c);
    if (fip.act && fip.act->kind == Act::swipe && fip.act->jumps) {  // it shoots upward
        const Colour colour = PALETTE.cream.with_alpha(float(0.8 * (1 - fip.act->progress())));
        const double y = feet.y - fip.height;
        for (const double x : {-9.0, 0.0, 9.0}) line(c, colour, 3, {{feet.x + x, y + 12}, {feet.x + x, y + 40}});
    }
    if (fip.has_toy) toy_mouse(c, figure.head() + Vec2{fip.turn.dir * 15 * s, 21 * s}, 0.7 * s, fip.turn.dir);
    if (run.dot.pinned > 0) light_spot(c, run.dot.at, 22, 14, "#FF5064", 0.6);
}

}  // namespace tuft::diz_ize
