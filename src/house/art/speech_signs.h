// Speech bubbles over the house. They show what the Fip and its human say, and where the human is while they are out or
// on the other floor.
//
// `unit_size` is the size of one view unit in units of the house. The bubbles are drawn in view units, so they look
// equally large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/world.h"

namespace tuft::house {

// Draws a sign if the human isn't on the visible floor. It is beside the stairs if they are on the other floor, and at
// the front door if they are out. While the player looks at the basement, there is no sign for a human who is out.
void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size);
// Draws the speech bubbles of the Fip and the human. `visible` is the visible area of the house. Bubbles move sideways
// to stay inside it, as far as their tails can follow.
void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& visible);

}  // namespace tuft::house
