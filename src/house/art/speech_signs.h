// Speech bubbles over the house. They show what the Fip and its human say, and where the human is while they are out or
// on the other floor.
//
// `unit_size` is the size of one view unit, measured in units of the house. The bubbles are drawn in view units, so
// they look equally large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/world.h"

namespace tuft::house {

// Draws a sign that shows where the human is, if they aren't on the visible floor. The sign is beside the stairs if
// they are on the other floor, and at the front door if they have gone out. The basement has no sign for a human who
// has gone out.
void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size);
// Draws the speech bubbles of the Fip and the human. `visible` is the visible area of the house. Bubbles move sideways
// to stay inside it, as far as their tails can follow.
void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& visible);

}  // namespace tuft::house
