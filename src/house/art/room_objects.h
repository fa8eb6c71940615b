// Everything that stands on one floor of the house, sorted so that it can be painted from back to front.
#pragma once
#include <vector>

#include "house/art/furniture.h"
#include "house/simulation/map.h"

namespace tuft::house {

// Either a piece of furniture with the things on top of it, or one of the small props along the walls.
struct RoomObject {
    double front_y;  // y of the object's southern edge, in cells
    const Room* room;
    const Piece* piece = nullptr;      // nullptr for a prop
    const PlacedProp* prop = nullptr;  // nullptr for furniture

    // Paints the object. `options` is only used for furniture, and needn't contain `room` and `seed`.
    void paint(Ctx& c, const HouseMap& map, PieceOptions options = {}) const;
};
// Returns the objects of one floor, from back to front. The objects refer to the map, so it must outlive them.
std::vector<RoomObject> objects_by_depth(const HouseMap& map, int level);

}  // namespace tuft::house
