// Repairs a den that was read from a file.
#pragma once
#include "rules/save.h"

namespace tuft {

// Makes sure that there is a door to the house, that each passage has a door on both sides, that things are only where
// they may be placed, that the player owns them, and that the Fip is inside a room. Things that don't fit are removed
// from the rooms; the player still owns them.
void repair_den(Den& den, const Inventory& inventory);

}  // namespace tuft
