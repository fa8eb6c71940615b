// The tail of the jointed Fip: a chain of joints that follows the body. Joints near the tip react later than those near
// the root, and swing on when the body stops.
#pragma once
#include <array>
#include <span>

#include "art/shapes.h"
#include "figures/rig/spring.h"
#include "rules/fip_options.h"

namespace tuft {

// Returns the curve of a tail that begins at (0, 0), for a Fip that faces right.
Curve tail_shape(FipTail tail);

// How the body currently holds its tail. Lengths are in the figure's own units.
struct TailTarget {
    Vec2 root;               // the point at which the tail is attached
    Curve shape;             // the curve that the tail should take, beginning at (0, 0)
    double sway = 0;         // radians by which the tip is turned; joints near the root turn less
    double width_scale = 1;  // factor for all x coordinates of the tail; below 1 while the body turns around
    double floor_y = 1e9;    // y of the floor; no joint is moved below it
    Vec2 acceleration = {};  // acceleration of the body, in units a second²
};

class TailChain {
public:
    static constexpr size_t JOINTS = 8;

    // Advances by dt seconds. The first call gives the tail the target's shape at once.
    void step(const TailTarget& target, double dt);
    // Returns the positions of the joints, from the root to the tip.
    std::span<const Vec2> joints() const { return joints_; }

private:
    std::array<Vec2, JOINTS> joints_ = {};
    std::array<StableSpring, JOINTS> directions_ = {};  // directions from joint to joint, in radians
    bool is_first_step_ = true;
};

}  // namespace tuft
