// Whoever lets chance, a ready-made coat or a friend's code make another Fip out of theirs doesn't lose the one they had: the save keeps it, and the
// two can change places as often as one likes.
#pragma once
#include "rules/save.h"

namespace tuft {

// Gives the player another Fip. The one that was at home here is kept; one that itself came by chance, only a few days ago, isn't.
void replace_fip(Save& save, const FipLook& by, double now);
// The Fip and the former one change places. Nothing where there is none.
void trade_places(Save& save, double now);

}  // namespace tuft
