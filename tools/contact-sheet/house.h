// Parts of houses on a contact sheet.
#pragma once
#include <algorithm>
#include <vector>

#include "house/art/furniture.h"
#include "house/art/rooms.h"

namespace tuft::house {

// One floor with all that stands on it, as a page shows it.
inline void paint_level(Ctx& c, const HouseMap& map, int level) {
    paint_rooms(c, map, level);
    std::vector<std::pair<const Room*, const Piece*>> pieces;
    for (const Room& room : map.plan.rooms)
        for (const Piece& piece : room.furniture)
            if (room.level == level && stands(piece)) pieces.emplace_back(&room, &piece);
    std::ranges::stable_sort(pieces, {}, [](const auto& p) { return p.second->y + p.second->h; });
    for (const auto& [room, piece] : pieces) paint_piece(c, *piece, {.room = room, .seed = map.plan.seed});
}

}  // namespace tuft::house
