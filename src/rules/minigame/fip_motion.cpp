#include "rules/minigame/fip_motion.h"

#include "rules/motion.h"

namespace tuft {

void FipTurn::face(int to) {
    if (to == dir) return;
    from = facing();
    dir = to;
    k = 0;
}

void FipTurn::step(double dt) { k = std::min(1.0, k + dt / FIP_TURN_SECS); }

void FipBlink::step(double dt, const Random& random, double least, double most, double shut_for) {
    next -= dt;
    if (next < -shut_for) next = least + random() * (most - least);
}

}  // namespace tuft
