#include "figures/rig/tail.h"

namespace tuft {

Curve tail_shape(FipTail tail) {
    constexpr Curve RAISED_TIP = {0, 0, -13, -3, -12, -21, -6, -27};
    switch (tail) {
        case FipTail::up:
        case FipTail::puff: return {0, 0, -7, -4, -6, -24, 1, -31};
        case FipTail::low: return {0, 0, -10, 5, -20, 9, -29, 7};
        case FipTail::swish: return {0, 0, -10, 3, -20, -1, -29, -4};
        case FipTail::stream: return {0, 0, -12, -1, -22, -1, -32, -5};
        case FipTail::hang: return {0, 0, -4, 6, -4, 16, -6, 26};
        case FipTail::ground: return {0, 0, -9, 8, -19, 10, -28, 6};
        case FipTail::lowflick: return {0, 0, -12, 7, -24, 7, -35, 3};
        case FipTail::flick:
        case FipTail::by_pose: break;
    }
    return RAISED_TIP;
}

// Adds full turns to an angle, or subtracts them, so that it is as near as possible to a reference angle.
static double nearest_turn(double angle, double reference) {
    return reference + std::remainder(angle - reference, TAU);
}

void TailChain::step(const TailTarget& target, double dt) {
    constexpr double ROOT_STIFFNESS = 320, TIP_STIFFNESS = 110;
    constexpr double INERTIA = 0.02;  // how strongly the tail lags behind when the body accelerates
    // The direction at the root is an angle from MIN_ROOT_DIRECTION to MIN_ROOT_DIRECTION + 2π. These two limits are
    // the same direction, which points to the front of the Fip. An angle can't cross the limits. So a tail that changes
    // its shape always swings around behind the Fip, and never through its body.
    constexpr double MIN_ROOT_DIRECTION = -0.4;

    joints_[0] = target.root;
    Vec2 previous_point = target.shape.start;
    double shape_direction = 0;
    for (size_t i = 1; i < JOINTS; i++) {
        const double t = double(i) / (JOINTS - 1);  // position on the tail, from 0 at its root to 1 at its tip
        const Vec2 point = target.shape.at(t), segment = point - previous_point;
        previous_point = point;
        const double angle = std::atan2(segment.y, segment.x);
        if (i == 1) shape_direction = angle - TAU * std::floor((angle - MIN_ROOT_DIRECTION) / TAU);
        else shape_direction = nearest_turn(angle, shape_direction);

        StableSpring& direction = directions_[i];
        const double target_direction = shape_direction + target.sway * t;
        if (is_first_step_) direction.value = target_direction;
        const double stiffness = lerp(ROOT_STIFFNESS, TIP_STIFFNESS, t);
        const Vec2 along{std::cos(direction.value), std::sin(direction.value)};
        const double push = -INERTIA * cross(along, target.acceleration);
        direction.step(target_direction, {.stiffness = stiffness, .damping = std::sqrt(stiffness)}, dt, push);

        const Vec2 unit{std::cos(direction.value) * target.width_scale, std::sin(direction.value)};
        joints_[i] = joints_[i - 1] + unit * segment.length();
        joints_[i].y = std::min(joints_[i].y, target.floor_y);
    }
    is_first_step_ = false;
}

}  // namespace tuft
