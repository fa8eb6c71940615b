// Repairs a den that was read from a file.
#pragma once
#include "rules/save.h"

namespace tuft {

// Makes sure that there is a door to the house, that each passage has a door on both sides, that all things are in
// allowed places and belong to the player, and that the Fip is inside a room. Things that can't stay are removed from
// their room, but not from the inventory.
void repair_den(Den& den, const Inventory& inventory);

}  // namespace tuft
