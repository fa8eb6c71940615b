// Makes any stored den safe to live in.
#pragma once
#include "rules/save.h"

namespace tuft {

// Afterwards there is a room, a door to the house, passages lead somewhere, and everything stands where it may and is owned.
// What doesn't fit goes back to the tray.
void den_sanitise(Den& den, const Inventory& inventory);

// For a player whose inventory was lost: what everybody starts with, and everything that stands in the den.
Inventory inventory_for(const Den& den);

}  // namespace tuft
