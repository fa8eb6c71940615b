// What happened in the den or the house, as the daily layer is told of it.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/den/thing.h"

namespace tuft::daily {

enum class Present : uint8_t { sock, mouse, leaf, count };

struct Event {
    enum class Type : uint8_t {
        use,      // the Fip has used a thing of the den
        wand, cuddle, pat,
        self,     // it has done something by itself: see `kind`
        birds,    // some came to the den's window
        water,    // the window box was watered
        move,     // a thing was moved, or a wall or a floor changed
        house,    // the Fip goes over to the house
        nap,      // it naps there: see `spot`
        present,  // it has given the human a present
    };
    enum class Kind : uint8_t { none, sunbeam, nap };

    Type type = Type::pat;

    // For `use`
    std::optional<ThingId> id = {};
    bool directed = false;  // the player sent it there
    bool treat = false;     // it has eaten a treat there

    // For `self`: it has basked in a sunbeam, or napped on the floor. With none it is only there, and a new day begins.
    Kind kind = Kind::none;

    // For `nap`: one of NAP_SPOTS.
    std::string_view spot = {};

    // For `present`, with the slot of the one that was given.
    Present item = Present::sock;
    std::optional<int64_t> slot = {};
};

}  // namespace tuft::daily
