/*
 * Pairs each kind of nap spot with the matching windows and furniture of one house; the places it
 * returns point into the map's plan, so the map must outlive them.
 */
#include "house/simulation/naps.h"

#include "house/simulation/shapes.h"

namespace tuft::house {

static void add_places_at_windows(std::vector<NapPlace>& places, const daily::NapSpot& spot, const HouseMap& map) {
    for (const Window& window : map.plan.windows) {
        const Room& room = *map.plan.room(window.room);
        if (room.is_outdoor) continue;
        for (int number = 0; const Cell cell : window.cells()) {
            // The number goes up even if the cell is skipped below, so an id depends only on the
            // cell's position in the window: with the first cell blocked, the second still gets
            // ":1".
            const std::string id = std::string(spot.id) + ":" + window.id + ":" + std::to_string(number++);
            // Check whether the human can walk here, instead of the Fip. The room may still be closed to the Fip, and
            // open later.
            if (!room.contains(cell) || !map.is_walkable(cell, room.level, Walker::human)) continue;
            const Vec2 feet = middle_of(cell) + Vec2{0, 12};
            // The piece stays nullptr, which makes is_usable_under() require sun here.
            places.push_back({.spot = &spot, .id = id, .room = &room, .cell = cell, .fip_feet = feet});
        }
    }
}

std::vector<NapPlace> find_nap_places(const HouseMap& map) {
    std::vector<NapPlace> places;
    for (const daily::NapSpot& spot : daily::NAP_SPOTS) {
        // Comes before the room check, because window places don't depend on spot.room being in
        // this house.
        if (spot.only_by_day) add_places_at_windows(places, spot, map);  // the Fip naps there in the sun
        const Room* room = map.plan.room(spot.room);
        if (!room) continue;
        for (const Piece& piece : room->furniture) {
            if (piece.kind != spot.furniture || piece.layer != Piece::Layer::object) continue;
            places.push_back({.spot = &spot,
                              .id = std::string(spot.id) + ":" + piece.id,
                              .room = room,
                              .piece = &piece,
                              .cell = {piece.x, piece.y},
                              .fip_feet = napping_feet_on(piece)});
        }
    }
    return places;
}

}  // namespace tuft::house
