// How the Fip and its human move, wherever they appear. Places are in cells, times in seconds.
#pragma once

namespace tuft {

inline constexpr double DEN_FIP_SPEED = 3.4;           // cells a second
inline constexpr double DEN_FIP_SCALE = 0.82;          // how large it is drawn in the den
inline constexpr double HOP_CROUCH_SECONDS = 0.12;     // the crouch before a hop
inline constexpr double HOP_AIR_SECONDS = 0.4;
inline constexpr double LAND_SQUASH = 0.3;
inline constexpr double SQUASH_STIFFNESS = 300;        // the squash spring's stiffness
inline constexpr double SQUASH_DAMPING = 10;           // and damping
inline constexpr double SQUASH_SUBSTEP = 0.016;        // its longest step
inline constexpr double SQUASH_MAX = 0.4;              // as drawn in the den, all squashes together
inline constexpr double SQUASH_MIN = -0.32;
inline constexpr double HOUSE_FIP_SPEED = 3.6;
inline constexpr double HOUSE_FIP_SCALE = 0.7;
inline constexpr double HUMAN_SPEED = 2.6;             // when there is no hurry
inline constexpr double HUMAN_MAX_WALK_SECONDS = 4.5;  // a longer walk makes the human hurry
inline constexpr double HUMAN_STAIRS_SECONDS = 1.3;
inline constexpr double FIP_TURN_SECONDS = 0.22;       // the Fip turns to its other side

struct WalkStep {
    double x = 0, y = 0;         // exactly the target on arrival
    bool arrived = false;
    int dir = 0;                 // -1 left, 1 right, 0 too steep to say: keep facing as before
    double walk_phase_step = 0;  // moves the legs' cycle on
};
WalkStep den_walk_step(double x, double y, double tx, double ty, double dt, double fast = 1);
WalkStep house_walk_step(double x, double y, double tx, double ty, double dt);
WalkStep human_walk_step(double x, double y, double tx, double ty, double dt, double speed = HUMAN_SPEED);

// The human's pace on a way of so many cells.
double human_speed(double path_cells);

// How far a hop has got, 0 to 1, t seconds after it began.
double hop_progress(double t);

// A springy squash: swings to rest from wherever it was pushed.
struct Squash {
    double value = 0, speed = 0;
    bool operator==(const Squash&) const = default;
};
Squash squash_step(Squash squash, double dt);

}  // namespace tuft
