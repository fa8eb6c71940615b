// When the house opens its games: toes wiggle while the human sleeps, the zoomies come at night, and drops race when it rains.
#pragma once
#include <string_view>

#include "rules/world/human_day.h"

namespace tuft {

struct GateState {
    enum class Via : uint8_t {
        closed,
        always,
        gate,  // the moment suits
        meow,  // the human has to be near
        den,   // the den's feather spring will do
    };
    Via via = Via::closed;
    std::string_view mode = {};  // of the game, where the moment chooses one
    std::string_view hint = {};  // the icon that a closed game shows, if any
    bool called = false;         // the human came when the Fip meowed
    bool can_meow = false;       // closed, and a meow would open it
    bool unknown = false;        // there is no such game or gate

    bool open() const { return via != Via::closed && !can_meow; }
};

// A game by its id or alias, or a single gate such as "raining". What needs the human near is open by `Via::meow` while they are home and awake.
GateState gate_at_minute(std::string_view id, int64_t minute, const Save& save);
GateState gate_at(std::string_view id, double now, const Save& save);

// What a game's spot in a room of the house shows: one that needs the human near opens once they were called to that room.
GateState gate_in_room(std::string_view id, std::string_view room, double now, const Save& save);

}  // namespace tuft
