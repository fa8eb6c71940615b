// All rooms that a den can have, and the rules for adding them.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

struct DenRoomDef {
    std::string_view id, name;
    int w, h;                    // size in cells
    int wall, floor;             // initial wallpaper and floor, as indexes into den_coverings()
    Unlock unlock;
    std::vector<ThingId> gift;   // things that the player gets with the room, one copy of each
    std::vector<DenItem> start;  // things that are in the room when it is added
};
// Returns all rooms in the order in which the player unlocks them.
std::span<const DenRoomDef> den_rooms();
const DenRoomDef* find_den_room(std::string_view id);  // null for an unknown id

// Returns the ids of the rooms that are unlocked, but aren't in the den yet.
std::vector<std::string_view> rooms_to_add(const Save& save);

// Adds a room at the right end of the den, with a passage to it, and gives the player its gifts. If things are in the
// way everywhere, those in the best place for the passage are removed from their room. Returns null and changes nothing
// if the room is unknown or in the den already, or if the den has Den::MAX_ROOMS rooms.
DenRoom* add_room(Den& den, Inventory& inventory, std::string_view id);

}  // namespace tuft
