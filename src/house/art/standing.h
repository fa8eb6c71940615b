// What stands in the rooms, in the order in which it is painted.
#pragma once
#include <vector>

#include "house/art/furniture.h"
#include "house/life/map.h"

namespace tuft::house {

// A piece of furniture with what is set on it, or one of the small things along the walls.
struct Standing {
    double front;                      // its front edge, in cells
    const Room* room;
    const Piece* piece = nullptr;      // one of these two
    const PlacedProp* prop = nullptr;

    void paint(Ctx& c, const HouseMap& map, PieceShow show = {}) const;  // its room and the seed it knows
};
// From the back to the front.
std::vector<Standing> standing_on(const HouseMap& map, int level);

}  // namespace tuft::house
