/*
 * Computes movement one time step at a time and keeps no state: the caller passes in a position or
 * a squash and stores what comes back. The three walk functions choose a step length, a turning
 * threshold and a leg rhythm, and walk_towards() does the geometry for them. The hop depends only
 * on the time since it began, while the squash is a damped spring that is advanced in short
 * substeps.
 */
#include "rules/motion.h"

#include <algorithm>
#include <cmath>

namespace tuft {
namespace {

struct Walk {
    double distance;         // distance that the figure can walk in this step, in cells
    double min_dx;           // the figure turns only if the target is more than this many cells to the side
    double walk_phase_step;
};

int facing(double dx, double min_dx) {
    if (std::abs(dx) <= min_dx) return 0;
    return dx < 0 ? -1 : 1;
}

WalkStep walk_towards(double x, double y, double tx, double ty, const Walk& walk) {
    const double dx = tx - x, dy = ty - y, distance_left = std::sqrt(dx * dx + dy * dy);
    WalkStep step{.x = tx, .y = ty, .dir = facing(dx, walk.min_dx), .walk_phase_step = walk.walk_phase_step};
    // A target within reach ends the walk exactly there, without overshooting. This also catches a
    // distance of 0, by which the code below would divide.
    step.arrived = distance_left <= walk.distance;
    if (step.arrived) return step;
    step.x = x + dx / distance_left * walk.distance;
    step.y = y + dy / distance_left * walk.distance;
    return step;
}

}  // namespace

WalkStep den_walk_step(double x, double y, double tx, double ty, double dt, double speed_factor) {
    if (speed_factor == 0) speed_factor = 1;
    const double distance = DEN_FIP_SPEED * speed_factor * dt;
    return walk_towards(x, y, tx, ty, {.distance = distance, .min_dx = 0.01, .walk_phase_step = dt * speed_factor});
}

WalkStep house_walk_step(double x, double y, double tx, double ty, double dt) {
    return walk_towards(x, y, tx, ty, {.distance = HOUSE_FIP_SPEED * dt, .min_dx = 0.05, .walk_phase_step = dt});
}

WalkStep human_walk_step(double x, double y, double tx, double ty, double dt, double speed) {
    // The legs keep pace with the ground covered: at twice HUMAN_SPEED the phase grows by 2 * dt.
    const double walk_phase_step = dt * speed / HUMAN_SPEED;
    return walk_towards(x, y, tx, ty, {.distance = speed * dt, .min_dx = 0.05, .walk_phase_step = walk_phase_step});
}

// Paths of up to 2.6 * 4.5 = 11.7 cells are walked at the normal speed; one of 18 cells needs 4
// cells a second.
double human_speed(double path_cells) { return std::max(HUMAN_SPEED, path_cells / HUMAN_MAX_WALK_SECONDS); }

double hop_progress(double t) {
    if (t < HOP_CROUCH_SECONDS) return 0;
    return std::min(1.0, (t - HOP_CROUCH_SECONDS) / HOP_AIR_SECONDS);
}

Squash squash_step(Squash squash, double dt) {
    auto [value, speed] = squash;
    // A `dt` of 0.04 gives 3 substeps of about 0.013 s. The minimum of 1 avoids dividing by 0 when
    // `dt` is 0.
    const double steps = std::max(1.0, std::ceil(dt / SQUASH_SUBSTEP));
    const double step_seconds = dt / steps;
    for (double i = 0; i < steps; i++) {
        const double acceleration = -SQUASH_STIFFNESS * value - SQUASH_DAMPING * speed;
        // The speed changes first and the value then uses the new speed, which keeps the spring
        // stable at this step length.
        speed += acceleration * step_seconds;
        value += speed * step_seconds;
    }
    // The speed counts too, because a swinging spring passes through 0 at full speed.
    const bool at_rest = std::abs(value) + std::abs(speed) < 0.002;
    return at_rest ? Squash{} : Squash{value, speed};
}

}  // namespace tuft
