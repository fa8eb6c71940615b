// A tail that follows: its joints go where the body carries it, the later the nearer they are to its tip, and swing on when the body stops.
#pragma once
#include <array>
#include <span>

#include "art/shapes.h"
#include "figures/rig/spring.h"
#include "rules/fip_options.h"

namespace tuft {

// How a tail is carried, from its root on; the body faces +x.
Curve tail_shape(FipTail carried);

struct TailTarget {
    Vec2 root;
    Curve shape;             // where the body wants it, from the root on
    double sway = 0;         // radians that its tip is turned besides
    double width_scale = 1;  // how much of its reach to the sides shows: less while the body turns
    double floor_y = 1e9;    // it lies there where it would hang lower
    Vec2 acceleration = {};  // how the body's way changes, in units a second²
};

class TailChain {
public:
    static constexpr size_t JOINTS = 8;

    void step(const TailTarget& wish, double dt);
    std::span<const Vec2> joints() const { return joints_; }

private:
    std::array<Vec2, JOINTS> joints_ = {};
    std::array<StableSpring, JOINTS> turned_ = {};  // the direction of the piece before each joint
    bool fresh_ = true;
};

}  // namespace tuft
