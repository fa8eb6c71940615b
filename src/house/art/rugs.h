// Rugs on the floors of the house.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/clutter.h"

namespace tuft::house {

void paint_rug(Ctx& c, const Room& room, const PlacedRug& rug);

}  // namespace tuft::house
