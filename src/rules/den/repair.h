// Makes any stored den safe to live in.
#pragma once
#include "rules/save.h"

namespace tuft {

// Afterwards there is a door to the house, passages lead somewhere, and everything stands where it may and is owned.
// What doesn't fit goes back to the tray.
void repair_den(Den& den, const Inventory& inventory);

}  // namespace tuft
