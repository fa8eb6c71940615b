// Paints the rugs that belong to the decoration of the house. Rugs that are furniture are painted by paint_piece.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/clutter.h"

namespace tuft::house {

// Paints the rug at its place in the house, in a colour that stands out from the room's floor.
void paint_rug(Ctx& c, const Room& room, const PlacedRug& rug);

}  // namespace tuft::house
