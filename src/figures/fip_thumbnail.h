// A small portrait of a Fip, for lists and buttons.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

// Draws head and chest of the seated Fip so that they fill the box, or a disc in it if `round` is set. The picture is
// cached. Keeps the context's state and transform, but replaces its current path.
void draw_fip_thumbnail(Ctx& c, const FipLook& look, const Rect& box, bool round = false);

// Returns the height of a seated Fip at scale 1, from the ground to the tips of its ears or its party hat.
double seated_fip_height(const FipLook& look);

}  // namespace tuft
