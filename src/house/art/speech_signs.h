// What the house tells by small signs over the plan: who calls, wonders or says thank you, and where the human has gone.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/world.h"

namespace tuft::house {

// In the house's units; `k` is the size of one screen unit.
void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size);  // of the human who isn't seen on this floor
void draw_words(Ctx& c, const HouseWorld& world, double unit_size, const Rect& seen);  // of the Fip and the human; where the view is

}  // namespace tuft::house
