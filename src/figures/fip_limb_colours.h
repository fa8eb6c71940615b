// The colours of a Fip's limbs, for mini-games that draw only a part of the Fip, such as a paw that reaches out of a
// basket.
#pragma once
#include "base/colour.h"
#include "rules/looks.h"

namespace tuft {

struct FipLimbColours {
    Colour leg, paw, tail;
};
FipLimbColours fip_limb_colours(const FipLook& look);

}  // namespace tuft
