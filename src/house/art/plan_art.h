// The house as a plan that one looks into from above: floors, walls, doors, windows, and what stands there. One cell is HOUSE_CELL wide.
// Nothing here moves: a page records it once for each floor of the house.
#pragma once
#include "canvas/ctx.h"
#include "house/life/map.h"

namespace tuft::house {

void paint_ground(Ctx& c, const Rect& seen, int level);              // what lies around the house
void paint_rooms(Ctx& c, const HouseMap& map, int level);            // floors, walls, doors, windows, and what lies flat or hangs there
void paint_piece(Ctx& c, const Piece& piece);                        // what stands there
double height_of(std::string_view kind);                             // how high a piece stands

// The round sign of a game over its place: plum with a star while it is open. `k` is the size of one screen unit.
struct Badge {
    bool open = false;
    std::string_view name = {};  // on its plate; none where it is empty
};
void paint_badge(Ctx& c, Vec2 at, double k, const Badge& badge);

}  // namespace tuft::house
