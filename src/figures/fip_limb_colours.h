// The colours of a Fip's limbs, for games that show a single limb: a paw that reaches out of a basket, the tip of a
// tail.
#pragma once
#include "base/colour.h"
#include "rules/looks.h"

namespace tuft {

struct FipLimbColours {
    Colour leg, paw, tail;
};
FipLimbColours fip_limb_colours(const FipLook& look);

}  // namespace tuft
