/*
 * Turns the state of a run into the look of the Fip and draws it. current_pose() takes the pose
 * from the action if there is one, and otherwise from whether the Fip walked a moment ago or
 * waits. fip_options() then adds what doesn't depend on the pose alone: position, gaze, squash,
 * blink and shadow. The game's draw() passes that result to the FipFigure before it calls
 * draw_fip_figure(), which adds the shadow, speed lines, toy and glow around the figure.
 */
#include "art/toys.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

// ---- poses ----

static FipOptions leaping_pose(const DotRun& run) {
    const Action& leap = *run.fip.action;
    const bool is_level = std::abs(leap.from.height - leap.to.height) <= 30;
    // A leap from below the table to the sofa seat, 60 higher, isn't level, so it is drawn as a
    // pounce.
    const bool is_low = is_level && (is_under_table(run.fip.at) || is_under_table(leap.to));
    if (is_low) return {.pose = FipPose::skulk, .eyes = FipEyes::wide};
    return {.pose = FipPose::pounce, .pose_progress = leap.progress(), .eyes = FipEyes::wide};
}

// Returns the pose of a swipe. The Fip changes its paw after each catch.
static FipOptions swiping_pose(const DotRun& run) {
    // The swipe takes the first quarter of the action: at progress 0.1 it is at 0.4, and from 0.25
    // on it stays at 1.
    return {.pose = FipPose::rear,
            .eyes = FipEyes::wide,
            .tail = FipTail::up,
            .swipe_progress = std::min(1.0, 4 * run.fip.action->progress()),
            .uses_far_paw = run.caught % 2 == 1};
}

static FipOptions catching_pose(const DotRun& run) {
    if (run.fip.action->caught_by == CatchBy::leap)
        return {.pose = FipPose::crouch, .ears = FipEars::forward, .eyes = FipEyes::wide, .tail = FipTail::puff};
    // With 3 catches the swipe uses the far paw. The catch makes it 4, and the opposite parity
    // test here keeps that paw raised.
    return {.pose = FipPose::rear,
            .eyes = FipEyes::wide,
            .tail = FipTail::puff,
            .swipe_progress = 1,
            .uses_far_paw = run.caught % 2 == 0};  // the paw that swiped: `caught` has already counted this catch
}

static FipOptions chattering_pose(const DotRun& run) {
    // The phase comes from the clock of the run, not from an action, because waiting_pose() also
    // calls this when there is no action. At t = 1 it is 0.2.
    return {.pose = FipPose::chatter, .pose_progress = std::fmod(2.2 * run.t, 1), .tail = FipTail::flick};
}

static FipOptions puzzled_pose(const DotRun& run) {
    if (run.fip.height > 6) return {.pose = FipPose::air, .eyes = FipEyes::wide};
    return {.pose = FipPose::sit,
            .ears = FipEars::twitch,
            .eyes = FipEyes::wide,
            .gaze = 0.8,
            .tail = FipTail::swish};
}

static FipOptions action_pose(const DotRun& run) {
    switch (run.fip.action->kind) {
        case Action::leap: return leaping_pose(run);
        case Action::swipe: return swiping_pose(run);
        case Action::chatter: return chattering_pose(run);
        case Action::caught: return catching_pose(run);
        case Action::puzzled: return puzzled_pose(run);
        case Action::missed:
            return {.pose = FipPose::sit, .ears = FipEars::twitch, .eyes = FipEyes::wide, .tail = FipTail::low};
        case Action::eat: return {.pose = FipPose::crouch, .happy = true, .tail = FipTail::up};
        case Action::got_toy:
            // The Fip looks ahead, so that the toy stays at its mouth.
            return {.pose = FipPose::sit, .happy = true, .gaze = 0.25, .tail = FipTail::up};
    }
    // Reached only by a kind without a case above, which gets the default look.
    return {};
}

static FipOptions walking_pose(const Fip& fip) {
    // This test comes before the one for running, so that a Fip that runs below the table still
    // skulks.
    if (fip.behaviour == Behaviour::stalks || is_under_table(fip.at))
        return {.pose = FipPose::skulk, .eyes = FipEyes::focus, .tail = FipTail::low};
    if (fip.behaviour == Behaviour::runs) return {.pose = FipPose::walk, .eyes = FipEyes::wide, .tail = FipTail::up};
    return {.pose = FipPose::walk, .tail = FipTail::up};
}

static FipOptions waiting_pose(const DotRun& run) {
    const Fip& fip = run.fip;
    const bool is_under = is_under_table(fip.at);
    // The Fip gets ready as soon as a finger comes down, before it is clear whether the touch is a tap.
    const bool is_alerted = run.leading_finger.number && !run.leading_finger.is_steering;
    // Being alerted comes before chattering and the sofa back, so a finger that isn't steering
    // makes the Fip crouch there too. Below the table it crouches without a wiggle.
    if (is_alerted || fip.behaviour == Behaviour::wiggles || is_under)
        return {.pose = FipPose::crouch,
                .ears = FipEars::forward,
                .eyes = FipEyes::focus,
                .tail = FipTail::flick,
                .wiggle = is_under ? 0.0 : 1.0};
    if (fip.behaviour == Behaviour::chatters) return chattering_pose(run);
    if (fip.at.surface() == Surface::sofa_back)
        return {.pose = FipPose::perch, .eyes = FipEyes::focus, .tail = FipTail::flick};
    if (!run.dot.is_lit) return {.pose = FipPose::sit, .tail = FipTail::flick};
    const bool dot_is_near = std::abs(run.dot.at.x - fip.at.x) < 140;
    return {.pose = FipPose::sit,
            .ears = dot_is_near ? FipEars::forward : FipEars::by_pose,
            .eyes = FipEyes::focus,
            .tail = FipTail::flick};
}

static FipOptions current_pose(const DotRun& run) {
    // action_pose() dereferences the action, so this test must come first.
    if (run.fip.action) return action_pose(run);
    // The short delay keeps the walking pose through a brief stop.
    const bool is_walking = run.fip.since_walked < 0.12;
    return is_walking ? walking_pose(run.fip) : waiting_pose(run);
}

// ---- the whole Fip ----

FipOptions fip_options(const DotRun& run) {
    const Fip& fip = run.fip;
    FipOptions look = current_pose(run);
    // A gaze of 0 means that the pose chose none. The gazes of the puzzled pose and of the pose
    // with the toy are kept.
    const bool pose_has_gaze = look.gaze != 0;
    if (!pose_has_gaze && run.dot.is_lit) {
        // Positive means in front of the Fip. A dot 60 to the right gives a gaze of 0.5 if dir is
        // 1, and -0.5 if dir is -1.
        const double dot_ahead = (run.dot.at.x - fip.at.x) * fip.turn.dir;
        look.gaze = snapped(std::clamp(dot_ahead / 120, -1.0, 1.0), 0.25);
    }
    look.look = run.options.fip_look;
    look.x = fip.at.x;
    look.y = fip.feet().y;
    look.scale = fip.size();
    look.dir = fip.turn.dir;
    look.t = run.t;
    const bool is_leaping = fip.action && fip.action->kind == Action::leap;
    // The stretch is 0 at both ends of the leap and 0.25 in the middle, where a squash of 0
    // becomes -0.25.
    const double stretch = is_leaping ? 0.25 * std::sin(PI * fip.action->progress()) : 0;
    look.squash = std::clamp(fip.squash - stretch, -1.0, 1.0);
    look.happy = look.happy || fip.happy_seconds_left > 0;
    // A pose that sets the eyes itself, such as wide or focus, suppresses the blink.
    look.blink = fip.blink.shut() && look.eyes == FipEyes::by_pose;
    // The limit of 2 must match the one in draw_fip_figure(), or the Fip would have two shadows or
    // none at some heights.
    if (fip.height > 2) {
        look.shadow = false;  // draw_fip_figure() draws the shadow on the floor
        look.y -= fip.height;
    }
    const bool is_wiggling = look.pose == FipPose::crouch && look.wiggle > 0;
    // Shakes only the picture, by 1.4 units about 4.8 times a second; the Fip's place in the run
    // is unchanged.
    if (is_wiggling) look.x += 1.4 * std::sin(30 * run.t);
    return look;
}

// Draws speed lines below a Fip that jumps up.
static void speed_lines(Ctx& c, const Fip& fip) {
    const Colour colour = PALETTE.cream.with_alpha(float(0.8 * (1 - fip.action->progress())));
    // feet() is the point on the surface, so the height is subtracted to make the lines follow the
    // Fip upwards.
    const Vec2 feet = fip.feet() - Vec2{0, fip.height};
    for (const double x : {-9.0, 0.0, 9.0}) line(c, colour, 3, {{feet.x + x, feet.y + 12}, {feet.x + x, feet.y + 40}});
}

void draw_fip_figure(Ctx& c, const DotRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    const Vec2 feet = fip.feet();
    const double size = fip.size();
    if (fip.height > 2) {
        // The higher the Fip, the narrower its shadow.
        const double narrowing = std::clamp(1 - fip.height / 260, 0.4, 1.0);
        // At a height of 130 the shadow has half its width, and from 156 on it stays at 0.4.
        soft_shadow(c, feet.x, feet.y + 1, 16 * size * narrowing, 3.5 * size, 0.18);
    }
    figure.draw(c);
    if (fip.action && fip.action->kind == Action::swipe && fip.action->is_jump) speed_lines(c, fip);
    if (fip.has_toy) {
        // The offset follows dir and size, so the toy stays at the same spot of the head when the
        // Fip turns or comes nearer.
        const Vec2 mouth = figure.head() + Vec2{fip.turn.dir * 15 * size, 21 * size};
        toy_mouse(c, mouth, 0.7 * size, fip.turn.dir);
    }
    const bool dot_is_under_paw = run.dot.pinned_seconds_left > 0;
    // Drawn last, so that the glow lies over the paw.
    if (dot_is_under_paw) light_spot(c, run.dot.at, 22, 14, "#FF5064", 0.6);
}

}  // namespace tuft::diz_ize
