/*
 * Collects the standing furniture and the props of one floor and sorts them by their southern
 * edge, so that painting them in order lets nearer things cover farther ones. RoomObject::paint
 * then hands each object to the painter for props or for furniture.
 */
#include "house/art/room_objects.h"

#include <algorithm>

#include "house/art/decor.h"
#include "house/art/props.h"

namespace tuft::house {

std::vector<RoomObject> objects_by_depth(const HouseMap& map, int level) {
    std::vector<RoomObject> objects;
    for (const Room& room : map.plan.rooms) {
        if (room.level != level) continue;
        for (const Piece& piece : room.furniture) {
            const double front_y = piece.y + piece.h;
            if (stands_on_floor(piece)) objects.push_back({.front_y = front_y, .room = &room, .piece = &piece});
        }
        for (const PlacedProp& prop : map.decor.in_room(room).props)
            objects.push_back({.front_y = prop.foot.y / CELL_SIZE, .room = &room, .prop = &prop});
    }
    // The sort is stable, so objects with equal edges keep their order: furniture before props
    // within a room.
    std::ranges::stable_sort(objects, {}, &RoomObject::front_y);
    return objects;
}

void RoomObject::paint(Ctx& c, const HouseMap& map, PieceOptions options) const {
    if (prop) return paint_prop(c, *prop);
    options.room = room;
    options.seed = map.plan.seed;
    paint_piece(c, *piece, options);
    const bool paints_top = options.part != PieceOptions::Part::back;
    if (!paints_top) return;
    if (const TopDecor* decor = map.decor.on_piece(*piece)) paint_top_decor(c, *piece, *decor);
}

}  // namespace tuft::house
