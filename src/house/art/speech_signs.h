// Speech bubbles over the house: what the Fip and its human say, and where the human is while the player can't see
// them.
//
// `unit_size` is the size of one view unit in units of the house. The bubbles are drawn in view units, so they look
// equally large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/world.h"

namespace tuft::house {

// Draws a sign for a human who isn't on the visible floor: at the front door if they are out, or else beside the
// stairs.
void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size);
// Draws what the Fip and the human are saying. `visible` is the visible area of the house: bubbles stay inside it where
// they can.
void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& visible);

}  // namespace tuft::house
