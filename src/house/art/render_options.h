// Options for a simpler look of the house. They are set by two environment variables.
#pragma once
#include "house/simulation/decor.h"

namespace tuft::house {

struct HouseRenderOptions {
    // Whether to paint fewer shapes, a simpler Fip, and no decoration. True if HOUSE_WEB_LOOK is set.
    bool plain = false;
    // Whether to paint the full decoration: things on the walls and along them, extra rugs, and details in the garden
    // and the basement. False if HOUSE_DRESS is "0", or if `plain` is true.
    bool decorated = true;

    DecorLevel decor_level() const {
        if (plain) return DecorLevel::bare;
        return decorated ? DecorLevel::lived_in : DecorLevel::tidy;
    }
    // Returns the options that the environment variables set. The variables are read only once.
    static const HouseRenderOptions& chosen();
};

}  // namespace tuft::house
