// How fast the Fip and its human move in the den and in the house. Positions are in cells.
#pragma once

namespace tuft {

// The Fip. Speeds are in cells a second. FipOptions explains the scale.
inline constexpr double DEN_FIP_SPEED = 3.4;
inline constexpr double DEN_FIP_SCALE = 0.82;
inline constexpr double HOUSE_FIP_SPEED = 3.6;
inline constexpr double HOUSE_FIP_SCALE = 0.7;
inline constexpr double FIP_TURN_SECONDS = 0.22;       // time in which the Fip turns round to face the other side

// A hop: the Fip crouches, flies through the air, and lands.
inline constexpr double HOP_CROUCH_SECONDS = 0.12;
inline constexpr double HOP_AIR_SECONDS = 0.4;
inline constexpr double LAND_SQUASH = 0.3;             // value of Squash::value when the Fip lands

// The spring that brings a squashed Fip back into shape: see squash_step().
inline constexpr double SQUASH_STIFFNESS = 300;
inline constexpr double SQUASH_DAMPING = 10;
inline constexpr double SQUASH_SUBSTEP = 0.016;        // longest step of the simulated spring, in seconds
inline constexpr double SQUASH_MIN = -0.32;            // limits for the total squash with which the den draws the Fip
inline constexpr double SQUASH_MAX = 0.4;

// The human.
inline constexpr double HUMAN_SPEED = 2.6;             // cells a second, on a walk of up to HUMAN_MAX_WALK_SECONDS
inline constexpr double HUMAN_MAX_WALK_SECONDS = 4.5;  // on a longer path the human hurries, to arrive in this time
inline constexpr double HUMAN_STAIRS_SECONDS = 1.3;

// The result of walking from (x, y) towards the target (tx, ty) for `dt` seconds.
struct WalkStep {
    double x = 0, y = 0;         // new position; exactly the target on arrival
    bool arrived = false;
    int dir = 0;                 // new direction: −1 left, 1 right; 0: as before, since the target isn't to one side
    double walk_phase_step = 0;  // increase of the figure's walk_phase, which moves its legs
};
// Return the next step of the Fip in the den, of the Fip in the house, and of the human. `speed_factor` multiplies the
// normal speed; 0 counts as 1.
WalkStep den_walk_step(double x, double y, double tx, double ty, double dt, double speed_factor = 1);
WalkStep house_walk_step(double x, double y, double tx, double ty, double dt);
WalkStep human_walk_step(double x, double y, double tx, double ty, double dt, double speed = HUMAN_SPEED);

// Returns the human's speed, in cells a second, on a path of this length.
double human_speed(double path_cells);

// Returns how much of its flight a hopping Fip has done, 0 to 1, `t` seconds after the hop began. During the crouch,
// that is 0.
double hop_progress(double t);

// A squash that springs back to 0. `value` is as in FipOptions::squash, `speed` its change per second.
struct Squash {
    double value = 0, speed = 0;
    bool operator==(const Squash&) const = default;
};
// Returns the squash `dt` seconds later.
Squash squash_step(Squash squash, double dt);

}  // namespace tuft
