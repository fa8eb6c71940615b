// Operations and values for an outside driver that both modes have.
#pragma once
#include "games/common/game.h"
#include "games/hoover/hum.h"

namespace tuft::hoover {

inline constexpr std::string_view TOY_NAMES[] = {"treat", "mouse", "ball", "feather"};  // in the order of ToyKind

// Adds the operation `simulate [mode, level, {every, maxT, bot}]`. It plays a whole level at once and returns the
// result. The optional values are the seconds between the decisions of the built-in player, the longest time to
// simulate, and whether there is a player at all. The score is as for the first level.
void add_shared_operations(Game& game);
// Adds to `state` what both modes report.
void add_shared_state(Json& state, const HooverRun& run, const HumVoice& hum);

}  // namespace tuft::hoover
