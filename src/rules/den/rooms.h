// The rooms that a den can have, and adding one.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

struct DenRoomDef {
    std::string_view id, name;
    int w, h;
    int wall, floor;  // see den_coverings()
    Unlock unlock;
    std::vector<ThingId> gift;   // one copy each
    std::vector<DenItem> start;  // stand there when it opens
};
std::span<const DenRoomDef> den_rooms();  // in the order in which they open
const DenRoomDef* find_den_room(std::string_view id);

// Earned rooms that the den doesn't have yet.
std::vector<std::string_view> rooms_to_add(const Save& save);

// Opens a room at the right end of the den, joined by a passage, with its gifts. A thing that stands in the only way is put away.
// Nothing for an unknown room, one that is there, or where no more would be kept.
DenRoom* add_room(Den& den, Inventory& inventory, std::string_view id);

}  // namespace tuft
