// The small things that stand along the walls of the house: plants, lamps, baskets, boots.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/clutter.h"

namespace tuft::house {

void paint_prop(Ctx& c, const PlacedProp& prop);

}  // namespace tuft::house
