/*
 * Lists a floor's furniture and props from back to front, and paints an entry through whichever of
 * its two pointers is set. Entries point into the map, so it must outlive them.
 */
#include "house/art/standing.h"

#include <algorithm>

#include "house/art/dressing.h"
#include "house/art/props.h"

namespace tuft::house {

std::vector<Standing> standing_on(const HouseMap& map, int level) {
    std::vector<Standing> all;
    for (const Room& room : map.plan.rooms) {
        if (room.level != level) continue;
        for (const Piece& piece : room.furniture)
            if (stands(piece)) all.push_back({double(piece.y + piece.h), &room, &piece});
        for (const PlacedProp& prop : map.dressing.in(room).props) all.push_back({prop.foot.y / HOUSE_CELL, &room, nullptr, &prop});
    }
    // Stable, so with equal fronts a room's furniture stays before its props.
    std::ranges::stable_sort(all, {}, &Standing::front);
    return all;
}

void Standing::paint(Ctx& c, const HouseMap& map, PieceShow show) const {
    if (prop) return paint_prop(c, *prop);
    show.room = room, show.seed = map.plan.seed;
    paint_piece(c, *piece, show);
    // The part behind omits it, so nothing is set on the piece too early.
    const SetThing* thing = show.part == PieceShow::Part::behind ? nullptr : map.dressing.on(*piece);
    if (thing) paint_set(c, *piece, *thing);
}

}  // namespace tuft::house
