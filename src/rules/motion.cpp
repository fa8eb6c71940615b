#include "rules/motion.h"

#include <algorithm>
#include <cmath>

namespace tuft {
namespace {

// One step of length `step` towards (tx, ty); sideways by no more than `steep` it says nothing about the facing.
WalkStep walk(double x, double y, double tx, double ty, double step, double steep, double walk_phase_step) {
    const double dx = tx - x, dy = ty - y, d = std::sqrt(dx * dx + dy * dy);
    const int dir = std::abs(dx) <= steep ? 0 : dx < 0 ? -1 : 1;
    if (d <= step) return {tx, ty, true, dir, walk_phase_step};
    return {x + dx / d * step, y + dy / d * step, false, dir, walk_phase_step};
}

}  // namespace

WalkStep den_walk_step(double x, double y, double tx, double ty, double dt, double fast) {
    if (fast == 0) fast = 1;
    return walk(x, y, tx, ty, DEN_FIP_SPEED * fast * dt, 0.01, dt * fast);
}

WalkStep house_walk_step(double x, double y, double tx, double ty, double dt) {
    return walk(x, y, tx, ty, HOUSE_FIP_SPEED * dt, 0.05, dt);
}

WalkStep human_walk_step(double x, double y, double tx, double ty, double dt, double speed) {
    return walk(x, y, tx, ty, speed * dt, 0.05, dt * speed / HUMAN_SPEED);
}

double human_speed(double path_cells) { return std::max(HUMAN_SPEED, path_cells / HUMAN_MAX_WALK_SECONDS); }

double hop_progress(double t) { return t < HOP_CROUCH_SECONDS ? 0 : std::min(1.0, (t - HOP_CROUCH_SECONDS) / HOP_AIR_SECONDS); }

Squash squash_step(Squash squash, double dt) {
    auto [sq, sqv] = squash;
    const double steps = std::max(1.0, std::ceil(dt / SQUASH_SUBSTEP)), h = dt / steps;
    for (double i = 0; i < steps; i++) {
        sqv += (-SQUASH_STIFFNESS * sq - SQUASH_DAMPING * sqv) * h;
        sq += sqv * h;
    }
    if (std::abs(sq) + std::abs(sqv) < 0.002) return {};
    return {sq, sqv};
}

}  // namespace tuft
