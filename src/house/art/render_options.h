// Two environment variables that make the house look simpler.
#pragma once
#include "house/simulation/decor.h"

namespace tuft::house {

struct HouseRenderOptions {
    // True if HOUSE_WEB_LOOK is set: paints fewer shapes, a Fip without joints, and no decor.
    bool plain = false;
    // False if HOUSE_DRESS is "0", or if `plain` is true: leaves out the props and rugs, and some of the decor on the
    // walls.
    bool decorated = true;

    DecorLevel decor_level() const {
        if (plain) return DecorLevel::bare;
        return decorated ? DecorLevel::lived_in : DecorLevel::tidy;
    }
    // Returns what the environment variables say. They are read once.
    static const HouseRenderOptions& chosen();
};

}  // namespace tuft::house
