/*
 * Advances turns at a steady rate and counts down to blinks at random intervals.
 */
#include "rules/minigame/fip_motion.h"

#include "rules/motion.h"

namespace tuft {

void FipTurn::face(int side) {
    if (side == dir) return;
    // Read before dir changes, because facing() depends on it: a turn reversed halfway goes on
    // from 0 without a jump.
    from_facing = facing();
    dir = side;
    progress = 0;
}

void FipTurn::step(double dt) { progress = std::min(1.0, progress + dt / FIP_TURN_SECONDS); }

void FipBlink::step(double dt, const Random& random, double min_seconds, double max_seconds, double shut_seconds) {
    until_next -= dt;
    if (until_next < -shut_seconds) until_next = min_seconds + random() * (max_seconds - min_seconds);
}

}  // namespace tuft
