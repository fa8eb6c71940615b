// What stands and hangs in kitchens.
#pragma once
#include "art/shading.h"

namespace tuft {

// All stand on `base`, the middle of their bottom.
void jar(Ctx& c, Vec2 base, double height, Colour lid, Colour inside);
void mug(Ctx& c, Vec2 base, Colour colour);

// r: half its width.
void wall_clock(Ctx& c, Vec2 middle, double r = 24, Colour colour = PALETTE.rose);
// Small tiles on a wall, every other row shifted by half of one.
void wall_tiles(Ctx& c, const Rect& wall, Vec2 tile, double gap, Colour colour);

}  // namespace tuft
