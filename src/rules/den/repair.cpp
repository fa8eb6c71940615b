#include "rules/den/repair.h"

#include "rules/den/catalogue.h"
#include "rules/den/layout.h"
#include "rules/den/shop.h"

namespace tuft {
namespace {

void repair_shape(DenRoom& room, size_t number) {
    if (room.id.empty()) room.id = number == 0 ? "snug" : "room" + std::to_string(number);
    std::erase_if(room.doors, [&](const DenDoor& d) { return d.x < 0 || d.y < 0 || d.x >= room.w || d.y >= room.h; });
}

// Nobody can leave a den without it.
void restore_house_door(DenRoom& first) {
    auto leads_out = [](const DenDoor& d) { return d.to == "house" && d.side.empty(); };
    if (std::ranges::any_of(first.doors, leads_out)) return;
    DenDoor door = *std::ranges::find_if(starting_den().rooms.front().doors, leads_out);
    door.x = std::min(door.x, first.w - 1);
    first.doors.insert(first.doors.begin(), door);
}

// Puts everything back in its place, one after another, as long as it may stand there and `left` has a copy of it.
void repair_items(DenRoom& room, std::span<int> left) {
    for (DenItem item : std::exchange(room.items, {})) {
        if (item.turn_steps >= item.id->turn_step_count()) item.turn_steps = 0;
        if (left[item.id.index()] <= 0 || check_placement(room, item) != PlacementVerdict::ok) continue;
        left[item.id.index()]--;
        room.items.push_back(item);
    }
}

void repair_passages(Den& den) {
    for (int r = 0; DenRoom& room : den.rooms) {
        const int west = passage_row(den, r - 1), east = passage_row(den, r);
        std::erase_if(room.doors, [&](const DenDoor& d) { return !d.side.empty() && d.y != (d.side == "E" ? east : west); });
        r++;
    }
}

}  // namespace

void repair_den(Den& den, const Inventory& inventory) {
    for (size_t i = 0; i < den.rooms.size(); i++) repair_shape(den.rooms[i], i);
    restore_house_door(den.rooms.front());

    std::array<int, DEN_CATALOGUE.size()> left;
    for (ThingId id : ALL_THINGS) left[id.index()] = owned_count(inventory, id);
    for (DenRoom& room : den.rooms) repair_items(room, left);
    repair_passages(den);

    DenCell& fip = den.fip;
    fip.room = std::clamp(fip.room, 0, int(den.rooms.size()) - 1);
    const DenRoom& home = den.rooms[size_t(fip.room)];
    fip.x = std::clamp(fip.x, 0, home.w - 1);
    fip.y = std::clamp(fip.y, 0, home.h - 1);
}

}  // namespace tuft
