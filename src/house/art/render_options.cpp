/*
 * Builds the options on the first call and keeps them in statics, so later changes to the
 * environment have no effect.
 */
#include "house/art/render_options.h"

#include "platform/files.h"

namespace tuft::house {

const HouseRenderOptions& HouseRenderOptions::chosen() {
    static const bool plain = env_is_set("HOUSE_WEB_LOOK");
    static const HouseRenderOptions options = {.plain = plain, .decorated = !plain && !env_is_zero("HOUSE_DRESS")};
    return options;
}

}  // namespace tuft::house
