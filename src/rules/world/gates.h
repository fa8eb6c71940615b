// Decides when the house opens each game: some only while the human sleeps, some only at night or when it rains.
// Each of these conditions is called a gate.
#pragma once
#include <string_view>

#include "rules/world/human_day.h"

namespace tuft {

// Whether a game is open now, and why.
struct GameAvailability {
    // Why the game is open.
    enum class Via : uint8_t {
        closed,
        always,  // the game has no condition
        gate,    // the condition is met
        meow,    // the human is at home and awake, but the Fip has to call them
        den,     // the player owns the feather spring, and needs no human
    };
    Via via = Via::closed;
    std::string_view mode = {};          // the game's mode at this time; empty for most games
    std::string_view opening_icon = {};  // icon that shows when a closed game will open; may be empty
    bool called = false;                 // whether the game is open because the human came when the Fip meowed
    bool can_meow = false;               // whether the game is closed, but would open if the Fip meowed
    bool unknown = false;                // whether there is no such game or gate

    bool open() const { return via != Via::closed && !can_meow; }
};

// Return whether a game is open. `id` is the game's id or short name, or the name of a single gate such as "raining".
// These functions ignore whether the Fip has meowed: a game for which the human has to be called counts as open, with
// Via::meow.
GameAvailability availability_at_minute(std::string_view id, int64_t minute, const Save& save);
GameAvailability availability_at(std::string_view id, double now, const Save& save);

// Returns whether a game is open in one room of the house. A game for which the human has to be called is only open
// once they have come to this room. Until then `can_meow` is set, unless the feather spring replaces the human.
GameAvailability availability_in_room(std::string_view id, std::string_view room, double now, const Save& save);

}  // namespace tuft
