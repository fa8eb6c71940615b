// Decides when the house opens each game: some only while the human sleeps, some only at night or when it rains.
// Each of these conditions is called a gate.
#pragma once
#include <string_view>

#include "rules/world/human_day.h"

namespace tuft {

struct GateState {
    // Why the game is open.
    enum class Via : uint8_t {
        closed,
        always,  // the game has no condition
        gate,    // the condition is met
        meow,    // the human is at home and awake, but has to be called
        den,     // the player owns the feather spring, which replaces the human
    };
    Via via = Via::closed;
    std::string_view mode = {};  // the game's mode at this time; empty for most games
    std::string_view hint = {};  // for a closed game: the icon that shows when it opens; may be empty
    bool called = false;         // whether it is open because the human came when the Fip meowed
    bool can_meow = false;       // whether it is closed, but would open if the Fip meowed
    bool unknown = false;        // whether there is no such game or gate

    bool open() const { return via != Via::closed && !can_meow; }
};

// Return the state of a game, given by its id or alias, or of a single gate such as "raining". They don't consider
// meows: a game that needs the human nearby is open with Via::meow while the human is at home and awake.
GateState gate_at_minute(std::string_view id, int64_t minute, const Save& save);
GateState gate_at(std::string_view id, double now, const Save& save);

// Returns the state of a game in one room of the house. A game that needs the human nearby is only open once the Fip
// has called them to this room.
GateState gate_in_room(std::string_view id, std::string_view room, double now, const Save& save);

}  // namespace tuft
