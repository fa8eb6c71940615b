// The walls of the house, the fence of the garden, and the ground outside. Walls are seen from above and slightly
// from the front:
//
//     ═══════════  the top of the wall
//     ░░░░░░░░░░░  its face: the wallpaper of the room south of it, or the front of the house
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/map.h"

namespace tuft::house {

// Paints the wallpaper and the skirting board of a room's north wall. Does nothing for the garden.
void paint_wall_face(Ctx& c, const Room& room);
void paint_fence(Ctx& c, const Room& garden);
// Returns the points on the ground where the pickets of the fence stand, from back to front.
std::vector<Vec2> picket_positions(const Room& garden);

// Paints the shadow of the house on the ground and, on the ground floor, the path to its front door.
void paint_outside(Ctx& c, const HouseMap& map, int level);
// Paints the tops of all walls on a floor. On the ground floor, it also paints the doors, the cat flap to the den and
// the front of the house. Call paint_wall_face for all rooms first.
void paint_walls(Ctx& c, const HouseMap& map, int level);

}  // namespace tuft::house
