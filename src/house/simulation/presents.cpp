#include "house/simulation/presents.h"

#include <algorithm>
#include <array>

namespace tuft::house {

std::optional<LyingPresent> place_present(const daily::HousePresent& present, const HouseMap& map) {
    // By Present: where one finds such a thing.
    static constexpr std::array<std::string_view, 3> ROOMS[] = {{"bedroom", "hall", "lounge"}, {"lounge", "hall", "kitchen"}, {"kitchen", "hall", "lounge"}};
    static_assert(std::size(ROOMS) == size_t(daily::Present::count), "each present lies in some rooms");
    const HousePlan& plan = map.plan;
    std::vector<Cell> free;
    for (const std::string_view id : ROOMS[size_t(present.item)]) {
        const Room* room = plan.room(id);
        if (!room || !map.is_open(*room)) continue;
        for (int y = room->y + 1; y < room->y + room->h - 1; y++)
            for (int x = room->x + 1; x < room->x + room->w - 1; x++) {
                const Cell cell{x, y};
                const bool taken = cell == plan.den_door || cell == plan.front_door || std::ranges::count(plan.hotspots, cell, &Hotspot::cell) > 0;
                if (!taken && map.is_walkable(cell, 0)) free.push_back(cell);
            }
    }
    if (free.empty()) return {};
    return LyingPresent{present.item, present.slot, free[size_t(present.place_choice * double(free.size()))]};
}

}  // namespace tuft::house
