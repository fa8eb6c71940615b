#include "house/art/room_objects.h"

#include <algorithm>

#include "house/art/decor.h"
#include "house/art/props.h"

namespace tuft::house {

std::vector<RoomObject> objects_by_depth(const HouseMap& map, int level) {
    std::vector<RoomObject> all;
    for (const Room& room : map.plan.rooms) {
        if (room.level != level) continue;
        for (const Piece& piece : room.furniture)
            if (stands(piece)) all.push_back({double(piece.y + piece.h), &room, &piece});
        for (const PlacedProp& prop : map.decor.in_room(room).props)
            all.push_back({prop.foot.y / CELL_SIZE, &room, nullptr, &prop});
    }
    std::ranges::stable_sort(all, {}, &RoomObject::front);
    return all;
}

void RoomObject::paint(Ctx& c, const HouseMap& map, PieceOptions options) const {
    if (prop) return paint_prop(c, *prop);
    options.room = room, options.seed = map.plan.seed;
    paint_piece(c, *piece, options);
    const TopDecor* thing = options.part == PieceOptions::Part::behind ? nullptr : map.decor.on_piece(*piece);
    if (thing) paint_top_decor(c, *piece, *thing);
}

}  // namespace tuft::house
