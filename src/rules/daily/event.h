// Events in the den and the house that pages report to the daily rules.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/den/thing.h"

namespace tuft::daily {

// Presents that the Fip can bring its human.
enum class Present : uint8_t { sock, mouse, leaf, count };

struct Event {
    enum class Type : uint8_t {
        use,      // the Fip used a thing in the den: see the fields `id`, `directed` and `treat`
        wand,     // the player played with the Fip, using the feather wand
        cuddle,
        pat,
        rest,     // the Fip rested in the den without using a thing: see the field `kind`
        birds,    // a bird came to the den's window
        water,    // the player watered the window box
        move,     // the player moved a thing in the den, or changed a wall or a floor
        house,    // the Fip went from the den to the house
        nap,      // the Fip napped in the house: see the field `spot`
        present,  // the Fip gave the human a present: see the fields `item` and `slot`
    };
    // How the Fip rested, for events of the type `rest`. Pages also report this type with the kind `none`, when nothing
    // has happened but a new day may have begun.
    enum class Kind : uint8_t { none, sunbeam, nap };

    Type type = Type::pat;

    // For events of the type `use`
    std::optional<ThingId> id = {};
    bool directed = false;  // whether the player sent the Fip to the thing
    bool treat = false;     // whether the Fip ate a treat there

    // For events of the type `rest`
    Kind kind = Kind::none;

    // For events of the type `nap`: the id of a row in NAP_SPOTS
    std::string_view spot = {};

    // For events of the type `present`
    Present item = Present::sock;
    std::optional<int64_t> slot = {};  // HousePresent::slot
};

}  // namespace tuft::daily
