// What stands in the rooms, in the order in which it is painted.
#pragma once
#include <vector>

#include "house/art/furniture.h"
#include "house/simulation/map.h"

namespace tuft::house {

// A piece of furniture with what is set on it, or one of the small things along the walls.
struct RoomObject {
    double front_y;                // its front edge, in cells
    const Room* room;
    const Piece* piece = nullptr;  // one of these two
    const PlacedProp* prop = nullptr;

    void paint(Ctx& c, const HouseMap& map, PieceOptions options = {}) const;  // its room and the seed it knows
};
// From the back to the front.
std::vector<RoomObject> objects_by_depth(const HouseMap& map, int level);

}  // namespace tuft::house
