// The look of the house is chosen from outside, by environment variables.
#pragma once
#include "house/simulation/decor.h"

namespace tuft::house {

struct HouseRenderOptions {
    // True if HOUSE_WEB_LOOK is set: fewer shapes, a Fip without joints, and no decor.
    bool plain = false;
    // True unless HOUSE_DRESS is "0": small things on the floors, rugs, and more on the walls.
    bool decorated = true;

    DecorLevel decor_level() const {
        if (plain) return DecorLevel::bare;
        return decorated ? DecorLevel::lived_in : DecorLevel::tidy;
    }
    static const HouseRenderOptions& chosen();
};

}  // namespace tuft::house
