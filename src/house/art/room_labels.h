// The writing on the floors of the house: the names of the rooms, and "Coming soon" in those that aren't open yet.
//
// `unit_size` is the size of one view unit in units of the house. Labels are drawn in view units, so they look equally
// large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/map.h"

namespace tuft::house {

// Covers a room that isn't open yet with a pale veil. veil_rect is the covered area.
void paint_veil(Ctx& c, const Room& room);
Rect veil_rect(const Room& room);

// Returns where the name of an open room is written, in units of the house.
Rect name_box(const HouseMap& map, const Room& room, double unit_size);
// Draws the labels of all rooms on one floor. On the ground floor, there is also a sign for the flap to the den.
void draw_labels(Ctx& c, const HouseMap& map, int level, double unit_size);

}  // namespace tuft::house
