// The look of the house is chosen from outside, by environment variables.
#pragma once
#include "house/simulation/decor.h"

namespace tuft::house {

struct HouseRenderOptions {
    bool plain = false;    // HOUSE_WEB_LOOK holds anything: fewer shapes, a Fip without joints, and nothing that was put there from the seed
    bool dressed = true;   // HOUSE_DRESS isn't "0": what lies about, rugs, and more on the walls

    DecorLevel decor_level() const { return plain ? DecorLevel::bare : dressed ? DecorLevel::lived_in : DecorLevel::tidy; }
    static const HouseRenderOptions& chosen();
};

}  // namespace tuft::house
