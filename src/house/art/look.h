// The look of the house is chosen from outside, by environment variables.
#pragma once
#include "house/life/dressing.h"

namespace tuft::house {

struct HouseLook {
    bool plain = false;    // HOUSE_WEB_LOOK holds anything: fewer shapes, a Fip without joints, and nothing that was put there from the seed
    bool dressed = true;   // HOUSE_DRESS isn't "0": what lies about, rugs, and more on the walls

    Dress dress() const { return plain ? Dress::bare : dressed ? Dress::lived_in : Dress::tidy; }
    static const HouseLook& chosen();
};

}  // namespace tuft::house
