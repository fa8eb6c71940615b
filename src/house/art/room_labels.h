// What is written on the plan. `unit_size` is the size of one screen unit: words stay as large at every zoom.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/map.h"

namespace tuft::house {

// A pale veil over a room that isn't open yet, and how far it reaches.
void paint_veil(Ctx& c, const Room& room);
Rect veil_rect(const Room& room);
// Where an open room's name is written, in the house's units.
Rect name_box(const HouseMap& map, const Room& room, double unit_size);
// The names of all rooms of a floor; one that isn't open yet says so. On the ground floor also the way to the den.
void draw_labels(Ctx& c, const HouseMap& map, int level, double unit_size);

}  // namespace tuft::house
