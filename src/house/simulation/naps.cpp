#include "house/simulation/naps.h"

#include "house/simulation/shapes.h"

namespace tuft::house {

static void add_sills(std::vector<NapPlace>& places, const daily::NapSpot& spot, const HouseMap& map) {
    for (const Window& window : map.plan.windows) {
        const Room& room = *map.plan.room(window.room);
        if (room.is_outdoor) continue;
        for (int i = 0; const Cell cell : window.cells()) {
            const std::string id = std::string(spot.id) + ":" + window.id + ":" + std::to_string(i++);
            if (room.contains(cell) && map.is_walkable(cell, room.level, Walker::human))
                places.push_back({&spot, id, &room, nullptr, cell, middle_of(cell) + Vec2{0, 12}});
        }
    }
}

std::vector<NapPlace> find_nap_places(const HouseMap& map) {
    std::vector<NapPlace> places;
    for (const daily::NapSpot& spot : daily::NAP_SPOTS) {
        if (spot.only_by_day) add_sills(places, spot, map);
        const Room* room = map.plan.room(spot.room);
        if (!room) continue;
        for (const Piece& piece : room->furniture)
            if (piece.kind == spot.furniture && piece.layer == Piece::Layer::object)
                places.push_back({&spot, std::string(spot.id) + ":" + piece.id, room, &piece, {piece.x, piece.y}, fip_seat(piece)});
    }
    return places;
}

}  // namespace tuft::house
