#include "rules/minigame/fip_motion.h"

namespace tuft {

void FipTurn::face(int to) {
    if (to == dir) return;
    from = facing();
    dir = to;
    k = 0;
}

void FipBlink::step(double dt, const Random& random, double least, double most, double shut_for) {
    next -= dt;
    if (next < -shut_for) next = least + random() * (most - least);
}

}  // namespace tuft
