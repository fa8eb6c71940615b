// A small picture of a Fip: who it is, at a glance.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

// Head and chest of the seated Fip, as large as the box; `round` cuts it to a disc. It is painted once for each look and size, and shown at once.
// State and transform of the context stay as they were; its path doesn't.
void draw_fip_thumbnail(Ctx& c, const FipLook& look, const Rect& box, bool round = false);

// How high a seated one rises above its feet at scale 1, with its ears and what it wears on them.
double seated_fip_height(const FipLook& look);

}  // namespace tuft
