/*
 * Settles both switches on the first call and keeps them; plain always rules out dressed.
 */
#include "house/art/look.h"

#include "platform/files.h"

namespace tuft::house {

const HouseLook& HouseLook::chosen() {
    static const bool plain = asked_for("HOUSE_WEB_LOOK");
    static const HouseLook look = {plain, !plain && !refused("HOUSE_DRESS")};
    return look;
}

}  // namespace tuft::house
