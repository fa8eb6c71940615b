// The player's earlier Fips. When a random look, a ready-made coat or a friend's code replaces the player's Fip, the
// save keeps the old one. The player can then switch through all Fips that have lived in the den.
#pragma once
#include "rules/save.h"

namespace tuft {

// Gives the player a new Fip and puts the old one at the front of the waiting list. The old one isn't kept if it is a
// guest: a Fip that came by replace_fip() itself, and that the player has neither changed by hand nor seen in the den.
void replace_fip(Save& save, const FipLook& new_look);
// Marks the current Fip as a resident, so that replace_fip() will keep it. Call this when the Fip is shown in the den.
void make_resident(Save& save);
// Swaps the current Fip for the first one on the waiting list, and puts the current one at the end of the list.
void switch_to_next_fip(Save& save);
// Returns the first Fip on the waiting list, or null if the list is empty.
const FipLook* next_fip(const Save& save);

}  // namespace tuft
