// The Fip's tail: a chain of joints that follows the body. Joints near the tip react later, and swing on when the body
// stops.
#pragma once
#include <array>
#include <span>

#include "art/shapes.h"
#include "figures/rig/spring.h"
#include "rules/fip_options.h"

namespace tuft {

// Returns the curve of a tail that begins at (0, 0). The body faces +x.
Curve tail_shape(FipTail tail);

// How the body holds its tail at the moment. Units are the figure's own.
struct TailTarget {
    Vec2 root;               // the point at which the tail is attached
    Curve shape;             // the curve that the tail should take, beginning at (0, 0)
    double sway = 0;         // radians by which the tip is turned; joints near the root turn less
    double width_scale = 1;  // factor for the tail's extent along x, which is smaller while the body turns around
    double floor_y = 1e9;    // y of the floor, on which the tail comes to lie
    Vec2 acceleration = {};  // acceleration of the body, in units a second²
};

class TailChain {
public:
    static constexpr size_t JOINTS = 8;

    // Moves on by dt seconds. The first call takes the target's shape at once.
    void step(const TailTarget& target, double dt);
    // Returns the places of the joints, from the root to the tip.
    std::span<const Vec2> joints() const { return joints_; }

private:
    std::array<Vec2, JOINTS> joints_ = {};
    std::array<StableSpring, JOINTS> directions_ = {};  // directions from joint to joint, in radians
    bool is_first_step_ = true;
};

}  // namespace tuft
