// Paints the small things along the walls of the house, such as plants, lamps, baskets and boots.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/clutter.h"

namespace tuft::house {

// Paints the prop at its place in the house.
void paint_prop(Ctx& c, const PlacedProp& prop);

}  // namespace tuft::house
