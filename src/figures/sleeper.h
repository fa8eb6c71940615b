// The human's head on its pillow: asleep, restless, snoring, awake.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

struct Sleeper {
    HumanLook m = {};
    double stir = 0;     // 0 to 1: over a half it frowns
    double snore = 0;    // 0 to 1: how far the mouth is open
    bool awake = false;  // it looks at us, and smiles
    double tilt = 0;     // radians
};
// `middle` of the head. A duvet covers all but the shoulders.
void draw_sleeper(Ctx& c, const Sleeper& sleeper, Vec2 middle);

}  // namespace tuft
