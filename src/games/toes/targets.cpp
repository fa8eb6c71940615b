// Draws the targets that come out of the bed: feet, socks, arms and twitches.
#include <algorithm>

#include "art/bedroom.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static constexpr double FOOT_EDGE = DUVET_HEM + 3;  // y of the duvet's lower edge over a foot

// ---- how far a target is out ----

// Returns a value that rises from 0 past 1, and then falls back to 1, as `t` goes from 0 to 1.
static double ease_with_overshoot(double t) {
    const double s = std::clamp(t, 0.0, 1.0) - 1;
    return 1 + 2.4 * s * s * s + 1.4 * s * s;
}

// Returns how far a target has come out, from 0 to 1, or a little more for a moment.
static double extension(const Target& target) {
    switch (target.state()) {
        case Target::waiting: return 0;
        case Target::emerging: return ease_with_overshoot(target.t / Target::EMERGE_SECONDS);
        case Target::out: return 1;
        case Target::retreating: break;
    }
    return 1 - smoothstep((target.out_t() - target.out_seconds) / Target::RETREAT_SECONDS);
}

// Returns how far a target has reacted to a pat, 0 to 1.
static double pat_reaction(const ToesRun& run, const Target& target) {
    return target.was_patted() ? std::clamp((run.night_t - target.patted_at) / 0.2, 0.0, 1.0) : 0;
}

// Draws a heart beside a patted target. `progress` is from 0 to 1.
static void rising_heart(Ctx& c, Vec2 at, double progress) {
    if (progress <= 0 || progress >= 1) return;
    c.fillStyle = "#F4B3B0";
    heart(c, at.x, at.y - 16 * progress, 6);
}

// ---- feet ----

static void foot(Ctx& c, const ToesRun& run, const Target& target) {
    const double out = extension(target);
    if (out <= 0.001) return;
    const double pat = pat_reaction(run, target), t = run.night_t;
    const int side = target.lane == 1 ? 1 : -1;  // side of the foot on which the big toe is
    const Vec2 ankle = {LANES[target.lane].at.x - 4 * side, FOOT_EDGE - 5 - 62 * (1 - out)};
    if (out > 0.5) soft_shadow(c, ankle.x + 6, ankle.y + 52, 28, 13, 0.22 * out);

    if (target.kind == Target::sock) {
        const double bend = 0.3 * std::sin(3 * t + target.phase) - 0.6 * pat;
        draw_sock(c, ankle, 1.45, side, {.bend = bend, .toe_curl = pat});
        return;
    }
    const double liveliness = target.state() == Target::out ? 1 : 0.4;
    const double bend = std::sin(7.5 * t + target.phase) * (1 - pat) * liveliness - 0.6 * pat;
    const Colour skin = HumanColours(run.options.human_look).skin;
    draw_foot(c, skin, ankle, 1.45, side, {.bend = bend, .toe_curl = pat, .wiggle_phase = 11 * t + target.phase});
}

// Draws the duvet's edge over an ankle. It bulges while the foot slides past.
static void edge_over_ankle(Ctx& c, const ToesRun& run, const Target& target) {
    const double out = extension(target);
    if (out <= 0.001) return;
    const double bulge = target.state() == Target::out ? 0.6 * std::sin(2 * run.night_t + target.phase)
                                                       : 7 * std::sin(PI * std::clamp(out, 0.0, 1.0));
    const double h = snapped(6.5 + bulge, 0.5);  // in steps, so that few heights have to be cached
    const auto kept = c.scoped_save();
    c.translate(LANES[target.lane].at.x, FOOT_EDGE - 3);
    draw_cached(c, hash_of("lip of the duvet", h), [&] {
        c.beginPath();
        c.ellipse(0, 0, 34, h, 0, 0, PI);
        c.fillStyle = mix(DUVET_SHADE, DUVET_BLUE, 0.4);
        c.fill();
        line(c, "rgba(255,255,255,.3)", 2, {{-22, 0.4 * h}, {0, 0.75 * h}, {18, 0.45 * h}});
        c.strokeStyle = outline_colour(DUVET_BLUE);
        c.lineWidth = 2;
        c.beginPath();
        c.ellipse(0, 0, 34, h, 0, 0.08, PI - 0.08);
        c.stroke();
    });
}

// Draws a foot that jerks under the duvet: a trembling bulge at the duvet's edge, with short lines beside it.
static void twitching_foot(Ctx& c, const ToesRun& run, const Target& target) {
    const double appears = target.t < 0 ? 0 : std::min(1.0, target.t / 0.15);
    const double remains = std::max(0.0, 1 - (target.out_t() - target.out_seconds + 0.1) / Target::RETREAT_SECONDS);
    const double strength = appears * remains;
    const auto kept = c.scoped_save();
    c.translate(LANES[target.lane].at.x, DUVET_HEM - 6);
    c.rotate(0.12 * std::min(strength, 1.6) * std::sin(38 * run.night_t));
    const double step = snapped(strength, 0.2);  // in steps, so that few shapes have to be cached
    draw_cached(c, hash_of("twitch", step), [&] {
        const double half_width = 30 + 4 * step, h = 10 + 6 * step;
        c.beginPath();
        c.ellipse(0, 0, half_width, h, 0, PI, TAU);
        c.fillStyle =
            vertical_gradient(-h, 0, {{0, mix(DUVET_BLUE, "#FFFFFF", 0.3)}, {1, mix(DUVET_BLUE, DUVET_SHADE, 0.8)}});
        c.fill();
        c.strokeStyle = outline_colour(DUVET_BLUE);
        c.lineWidth = 1.8;
        c.stroke();
        for (const double side : {-1.0, 1.0}) {
            line(c, "rgba(255,246,236,.95)", 2.6, {{side * (half_width + 6), -8}, {side * (half_width + 14), -13}});
            line(c, "rgba(255,246,236,.95)", 2.6, {{side * (half_width + 7), 1}, {side * (half_width + 16), 1}});
        }
    });
}

// ---- arms. All points are those of the left arm. The right arm is its mirror image. ----

struct ArmPose {
    Arm arm;
    HandPose hand;
    double out;  // how far the arm is out: see extension()

    // Returns whether the hand is on top of the duvet. Before that, the duvet covers it.
    bool has_hand_on_duvet() const { return out > 0.8; }
};

// Returns the point at `t` on a quadratic Bézier curve. `t` is from 0 to 1, or a little more.
static Vec2 point_on_curve(Vec2 start, Vec2 control, Vec2 end, double t) {
    return start * ((1 - t) * (1 - t)) + control * (2 * (1 - t) * t) + end * (t * t);
}

static ArmPose arm_pose(const ToesRun& run, const Target& target) {
    // positions of the shoulder and the wrist while the arm is in the bed, and when it is out
    constexpr Vec2 SHOULDER_IN_BED = {130, 328}, SHOULDER_OUT = {100, 334};
    constexpr Vec2 WRIST_IN_BED = {118, 380}, WRIST_OUT = {50, 412};
    // The hand swings out in a high arc, and goes back in a lower one.
    constexpr Vec2 CONTROL_OUTWARD = {22, 336}, CONTROL_BACK = {52, 392};
    constexpr double UPPER_ARM = 72, FOREARM = 44;

    const double out = std::min(extension(target), 1.06), pat = pat_reaction(run, target), t = run.night_t;
    const Target::State state = target.state();
    const Vec2 control = state == Target::retreating ? CONTROL_BACK : CONTROL_OUTWARD;
    Vec2 wrist = point_on_curve(WRIST_IN_BED, control, WRIST_OUT, out);
    HandPose hand = {.finger_spread = 1, .finger_curl = 0.12};

    if (state == Target::out) {
        // The hand bounces once, and then hangs loosely and sways.
        const double bounce = std::min(1.0, target.out_t() / 0.5), relaxed = smoothstep(target.out_t() / 0.4);
        const double sway = 1.4 * std::sin(1.5 * t + target.phase) * (1 - pat);
        const double bob = 4.5 * std::sin(TAU * bounce) * (1 - bounce) + std::sin(0.9 * t + target.phase);
        wrist += Vec2{sway, bob};
        hand.finger_spread = lerp(1, 0.3, relaxed);
        hand.finger_curl = lerp(0.12, 0.48, relaxed) + 0.07 * std::sin(2.1 * t + target.phase);
    } else if (state == Target::retreating) {
        hand = {.finger_spread = 0.25, .finger_curl = 0.6};
    }

    // A patted hand closes and pulls back a little.
    wrist += Vec2{2, -4} * pat;
    hand.finger_spread = lerp(hand.finger_spread, 0, pat);
    hand.finger_curl = lerp(hand.finger_curl, 1, pat);

    const Vec2 shoulder = SHOULDER_IN_BED + (SHOULDER_OUT - SHOULDER_IN_BED) * std::min(1.0, out);
    const Arm arm = arm_reaching(shoulder, wrist, UPPER_ARM, FOREARM);
    const Vec2 forearm = arm.wrist - arm.elbow;
    const double forearm_angle = std::atan2(forearm.y, forearm.x) - PI / 2;
    hand.angle = lerp(forearm_angle, -0.12, 0.5) - (state == Target::emerging ? 0.25 * (1 - out) : 0);
    return {.arm = arm, .hand = hand, .out = out};
}

// Mirrors the drawing if the target is an arm on the right side of the bed.
static void mirror_right_arm(Ctx& c, const Target& target) {
    if (LANES[target.lane].arm_side < 0) return;
    c.translate(400, 0);
    c.scale(-1, 1);
}

// Draws the part of an arm that the duvet covers.
static void arm_below_duvet(Ctx& c, const ToesRun& run, const Target& target) {
    const ArmPose pose = arm_pose(run, target);
    if (pose.out <= 0.001) return;
    const HumanColours human(run.options.human_look);
    const auto kept = c.scoped_save();
    mirror_right_arm(c, target);
    const Vec2 wrist = pose.arm.wrist;
    if (pose.out > 0.6) {
        const double darkness = 0.2 * std::min(1.0, 3 * (pose.out - 0.6));
        soft_shadow(c, wrist.x + 7, wrist.y + 34, 18, 8, darkness);
    }
    draw_sleeve(c, human.top, pose.arm);
    if (!pose.has_hand_on_duvet()) draw_hand_and_cuff(c, human.skin, human.top, pose.arm, 1, pose.hand);
}

// Draws the bulge of the duvet where the sleeve comes out from under the duvet's left edge.
static void bulge_over_sleeve(Ctx& c, const ArmPose& pose) {
    const Vec2 shoulder = pose.arm.shoulder, upper_arm = pose.arm.elbow - shoulder;
    // Find the share of the upper arm after which it crosses the edge. The edge leans to the left: see duvet_left_x().
    const double edge_moves_left = 6 * upper_arm.y / (DUVET_HEM - 8 - DUVET_TOP);
    const double crossing = (duvet_left_x(shoulder.y) - shoulder.x) / (upper_arm.x + edge_moves_left);
    if (crossing < 0 || crossing > 1) return;

    const double y = shoulder.y + upper_arm.y * crossing;
    const auto kept = c.scoped_save();
    c.translate(duvet_left_x(y) + 2, y);
    const double half_width = snapped(4.5 + 4 * std::min(1.0, pose.out), 0.5);
    draw_cached(c, hash_of("bulge of the duvet", half_width), [&] {
        c.fillStyle = DUVET_BLUE;
        c.beginPath();
        c.ellipse(0, 0, half_width, 15, 0, PI / 2, 1.5 * PI);
        c.fill();
        c.strokeStyle = outline_colour(DUVET_BLUE);
        c.lineWidth = 2;
        c.beginPath();
        c.ellipse(0, 0, half_width, 15, 0, 0.56 * PI, 1.44 * PI);
        c.stroke();
    });
}

// Draws the part of an arm that is on top of the duvet.
static void arm_on_duvet(Ctx& c, const ToesRun& run, const Target& target) {
    const ArmPose pose = arm_pose(run, target);
    if (pose.out <= 0.001) return;
    const HumanColours human(run.options.human_look);
    const auto kept = c.scoped_save();
    mirror_right_arm(c, target);
    bulge_over_sleeve(c, pose);
    if (pose.has_hand_on_duvet()) draw_hand_and_cuff(c, human.skin, human.top, pose.arm, 1, pose.hand);
}

// ---- all targets ----

void draw_targets_below_duvet(Ctx& c, const ToesRun& run) {
    for (const Target& target : run.targets) {
        switch (target.kind) {
            case Target::toes:
            case Target::sock: foot(c, run, target); break;
            case Target::arm: arm_below_duvet(c, run, target); break;
            case Target::twitch: break;
        }
    }
}

void draw_targets_on_duvet(Ctx& c, const ToesRun& run) {
    for (const Target& target : run.targets) {
        const Lane& lane = LANES[target.lane];
        switch (target.kind) {
            case Target::twitch: twitching_foot(c, run, target); break;
            case Target::sock: edge_over_ankle(c, run, target); break;
            case Target::toes:
                edge_over_ankle(c, run, target);
                rising_heart(c, lane.at + Vec2{22, -30}, pat_reaction(run, target));
                break;
            case Target::arm:
                arm_on_duvet(c, run, target);
                rising_heart(c, lane.at + Vec2{-22.0 * lane.arm_side, -30}, pat_reaction(run, target));
                break;
        }
    }
}

}  // namespace tuft::toes
