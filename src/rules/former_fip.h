// Whoever lets chance, a ready-made coat or a friend's code make another Fip out of theirs doesn't lose the one they had: the save keeps it, and all
// who have been at home here come in turn, as often as one likes.
#pragma once
#include "rules/save.h"

namespace tuft {

// Gives the player another Fip. The one that was here waits from now on, unless it is only a guest: one that came like that itself, whom nobody has changed.
void replace_fip(Save& save, const FipLook& by);
// Whoever is here is at home from now on: it has been seen in the den.
void make_resident(Save& save);
// The first one that waits comes, and the one that is here goes to the end of the row.
void switch_to_next_fip(Save& save);
// Who would come then; nothing where nobody waits.
const FipLook* next_fip(const Save& save);

}  // namespace tuft
