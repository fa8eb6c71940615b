/*
 * Picks the floor cell for a present by pooling the free inner cells of its rooms that exist and
 * are open, then indexing that pool with the present's own `place_choice`. Nothing random happens
 * here, so equal inputs give the same cell.
 */
#include "house/simulation/presents.h"

#include <algorithm>
#include <array>

namespace tuft::house {

// The rooms in which each present can lie, indexed by daily::Present.
static constexpr std::array<std::string_view, 3> PRESENT_ROOMS[] = {
    {"bedroom", "hall", "lounge"}, {"lounge", "hall", "kitchen"}, {"kitchen", "hall", "lounge"}};
static_assert(std::size(PRESENT_ROOMS) == size_t(daily::Present::count),
              "every Present needs a row in PRESENT_ROOMS, with the rooms in which it can lie");

std::optional<LyingPresent> place_present(const daily::HousePresent& present, const HouseMap& map) {
    const HousePlan& plan = map.plan;
    // Hotspots are compared without their level, so one in the basement also rules out the
    // ground-floor cell with the same x and y.
    const auto is_free = [&](Cell cell) {
        if (cell == plan.den_door || cell == plan.front_door) return false;
        return std::ranges::count(plan.hotspots, cell, &Hotspot::cell) == 0 && map.is_walkable(cell, 0);
    };
    std::vector<Cell> cells;
    for (const std::string_view id : PRESENT_ROOMS[size_t(present.item)]) {
        const Room* room = plan.room(id);
        if (!room || !map.is_open(*room)) continue;
        // Leave out the cells along the walls, where the present could be hidden.
        for (int y = room->y + 1; y < room->y + room->h - 1; y++)
            for (int x = room->x + 1; x < room->x + room->w - 1; x++)
                if (is_free({x, y})) cells.push_back({x, y});
    }
    if (cells.empty()) return {};
    // `place_choice` must be at least 0 and below 1: with 40 cells, 0.5 gives index 20, but 1
    // would index past the end.
    const Cell chosen = cells[size_t(present.place_choice * double(cells.size()))];
    return LyingPresent{.item = present.item, .slot = present.slot, .cell = chosen};
}

}  // namespace tuft::house
