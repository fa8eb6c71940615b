// Small signs over the plan: what the Fip and its human say, and where the human has gone.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/world.h"

namespace tuft::house {

// In the house's units; `unit_size` is the size of one screen unit, `seen` the part of the house in view.
// Where the human is, if they aren't on this floor.
void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size);
// What the Fip and the human say.
void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& seen);

}  // namespace tuft::house
