// Operations and values that both modes offer to an outside driver.
#pragma once
#include "games/common/game.h"
#include "games/hoover/hum.h"

namespace tuft::hoover {

inline constexpr std::string_view TOY_NAMES[] = {"treat", "mouse", "ball", "feather"};  // in the order of ToyKind

// Adds the operation `simulate [mode, level, {every, maxT, bot}]`. It plays a whole level at once and returns the
// result. The biscuits are always counted as on the first level. All three options may be left out:
//   every   seconds between the decisions of the built-in player
//   maxT    seconds of play after which the simulation stops, even if the level hasn't ended
//   bot     false if nobody plays
void add_shared_operations(Game& game);
// Adds the values that both modes report to `state`.
void add_shared_state(Json& state, const HooverRun& run, const HumVoice& hum);

}  // namespace tuft::hoover
