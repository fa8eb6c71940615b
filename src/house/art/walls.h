// The walls of the house from above and a little from the front: of each one sees the top and the side that looks south. That is the papered side
// of the rooms below it, or the front of the house.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/map.h"

namespace tuft::house {

// The papered side, with a skirting: what hangs there comes over it.
void paint_wall_face(Ctx& c, const Room& room);
void paint_fence(Ctx& c, const Room& garden);
std::vector<Vec2> pickets_of(const Room& garden);  // where the boards of its fence stand, from the back to the front

// What lies outside a floor of the house: its shadow, and the path to its door.
void paint_outside(Ctx& c, const HouseMap& map, int level);
// Tops of all walls, doors and the front of the house; over all faces.
void paint_walls(Ctx& c, const HouseMap& map, int level);

}  // namespace tuft::house
