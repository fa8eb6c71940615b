// The labels of the rooms: their names, and "Coming soon" in rooms that aren't open yet.
//
// `unit_size` is the size of one view unit, measured in units of the house. Labels are drawn in view units, so they
// look equally large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/map.h"

namespace tuft::house {

// Covers a room that isn't open yet with a pale veil.
void paint_veil(Ctx& c, const Room& room);
// Returns the area that the veil covers, in units of the house.
Rect veil_rect(const Room& room);

// Returns the box around the name of an open room, in units of the house.
Rect name_box(const HouseMap& map, const Room& room, double unit_size);
// Draws the labels of all rooms on one floor. On the ground floor, it also draws a sign above the cat flap to the den.
void draw_labels(Ctx& c, const HouseMap& map, int level, double unit_size);

}  // namespace tuft::house
