#include "figures/rig/tail.h"

namespace tuft {

Curve tail_shape(FipTail carried) {
    switch (carried) {
        case FipTail::up:
        case FipTail::puff: return {0, 0, -7, -4, -6, -24, 1, -31};
        case FipTail::low: return {0, 0, -10, 5, -20, 9, -29, 7};
        case FipTail::swish: return {0, 0, -10, 3, -20, -1, -29, -4};
        case FipTail::flick: return {0, 0, -13, -3, -12, -21, -6, -27};
        case FipTail::stream: return {0, 0, -12, -1, -22, -1, -32, -5};
        case FipTail::hang: return {0, 0, -4, 6, -4, 16, -6, 26};
        case FipTail::ground: return {0, 0, -9, 8, -19, 10, -28, 6};
        case FipTail::lowflick: return {0, 0, -12, 7, -24, 7, -35, 3};
        case FipTail::by_pose: break;
    }
    return {0, 0, -13, -3, -12, -21, -6, -27};
}

void TailChain::step(const TailTarget& wish, double dt) {
    constexpr double STIFF_ROOT = 320, STIFF_TIP = 110, HEAVY = 0.02;
    // From one shape to another it goes round by the back: directions are counted from just above straight ahead.
    constexpr double CUT = -0.4;

    double aim = 0;
    Vec2 from = wish.shape.start;
    joints_[0] = wish.root;
    for (size_t i = 1; i < JOINTS; i++) {
        const Vec2 to = wish.shape.at(double(i) / (JOINTS - 1)), way = to - from;
        const double angle = std::atan2(way.y, way.x), place = double(i) / (JOINTS - 1);
        aim = i == 1 ? angle - TAU * std::floor((angle - CUT) / TAU) : aim + std::remainder(angle - aim, TAU);
        from = to;

        StableSpring& turned = turned_[i];
        const double wanted = aim + wish.sway * place, stiff = lerp(STIFF_ROOT, STIFF_TIP, place);
        if (fresh_) turned.value = wanted;
        const Vec2 along{std::cos(turned.value), std::sin(turned.value)};
        turned.step(wanted, stiff, std::sqrt(stiff), dt, -HEAVY * cross(along, wish.acceleration));
        joints_[i] = joints_[i - 1] + Vec2{std::cos(turned.value) * wish.width_scale, std::sin(turned.value)} * way.length();
        joints_[i].y = std::min(joints_[i].y, wish.floor_y);
    }
    fresh_ = false;
}

}  // namespace tuft
