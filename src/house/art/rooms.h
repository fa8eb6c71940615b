// The house as a plan that one looks into from above: floors, walls, doors, windows. One cell is HOUSE_CELL wide.
// Nothing here moves: a page records it once for each floor of the house.
#pragma once
#include "canvas/ctx.h"
#include "house/life/map.h"

namespace tuft::house {

void paint_ground(Ctx& c, const Rect& seen, int level);        // what lies around the house
void paint_rooms(Ctx& c, const HouseMap& map, int level);      // floors, walls, doors, windows, and what lies flat or hangs there

}  // namespace tuft::house
