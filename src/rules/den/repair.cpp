#include "rules/den/repair.h"

#include "rules/den/catalogue.h"
#include "rules/den/layout.h"
#include "rules/den/shop.h"

namespace tuft {
namespace {

void repair_id_and_doors(DenRoom& room, size_t index) {
    if (room.id.empty()) room.id = index == 0 ? "snug" : "room" + std::to_string(index);
    const auto is_outside = [&](const DenDoor& door) {
        return door.x < 0 || door.y < 0 || door.x >= room.w || door.y >= room.h;
    };
    std::erase_if(room.doors, is_outside);
}

// Adds the door to the house if it is missing. Without it, the player couldn't leave the den.
void restore_house_door(DenRoom& first_room) {
    const auto leads_to_house = [](const DenDoor& door) { return door.to == "house" && door.side.empty(); };
    if (std::ranges::any_of(first_room.doors, leads_to_house)) return;
    const Den new_den = starting_den();
    DenDoor door = *std::ranges::find_if(new_den.rooms.front().doors, leads_to_house);
    door.x = std::min(door.x, first_room.w - 1);
    first_room.doors.insert(first_room.doors.begin(), door);
}

// Places all things of the room again, one after another. Leaves out those that don't fit, and those that the player
// doesn't own. `copies_left` has the number of copies of each thing that aren't placed yet, in the order of the
// catalogue.
void repair_items(DenRoom& room, std::span<int> copies_left) {
    const std::vector<DenItem> items = std::move(room.items);
    room.items.clear();
    for (DenItem item : items) {
        if (item.turn_steps >= item.id->turn_step_count()) item.turn_steps = 0;
        int& copies = copies_left[item.id.index()];
        if (copies <= 0 || check_placement(room, item) != PlacementVerdict::ok) continue;
        copies--;
        room.items.push_back(item);
    }
}

void remove_broken_passages(Den& den) {
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const int west_row = passage_row(den, r - 1), east_row = passage_row(den, r);
        std::erase_if(den.rooms[size_t(r)].doors, [&](const DenDoor& door) {
            const bool is_passage = !door.side.empty();
            return is_passage && door.y != (door.side == "E" ? east_row : west_row);
        });
    }
}

void move_fip_inside(Den& den) {
    DenCell& fip = den.fip;
    fip.room = std::clamp(fip.room, 0, int(den.rooms.size()) - 1);
    const DenRoom& room = den.rooms[size_t(fip.room)];
    fip.x = std::clamp(fip.x, 0, room.w - 1);
    fip.y = std::clamp(fip.y, 0, room.h - 1);
}

}  // namespace

void repair_den(Den& den, const Inventory& inventory) {
    for (size_t i = 0; i < den.rooms.size(); i++) repair_id_and_doors(den.rooms[i], i);
    restore_house_door(den.rooms.front());

    std::array<int, DEN_CATALOGUE.size()> copies_left;
    for (ThingId id : ALL_THINGS) copies_left[id.index()] = owned_count(inventory, id);
    for (DenRoom& room : den.rooms) repair_items(room, copies_left);

    remove_broken_passages(den);
    move_fip_inside(den);
}

}  // namespace tuft
