// Kitchen furnishings: jars, mugs, a clock and wall tiles.
#pragma once
#include "art/shading.h"

namespace tuft {

// Draw a jar and a mug. `base` is the middle of their lower edge.
void jar(Ctx& c, Vec2 base, double height, Colour lid, Colour contents);
void mug(Ctx& c, Vec2 base, Colour colour);

void wall_clock(Ctx& c, Vec2 centre, double r = 24, Colour colour = PALETTE.rose);
// Covers a wall with tiles. `tile` is the size of one tile, including the gap around it. Every second row is shifted by
// half a tile.
void wall_tiles(Ctx& c, const Rect& wall, Vec2 tile, double gap, Colour colour);

}  // namespace tuft
