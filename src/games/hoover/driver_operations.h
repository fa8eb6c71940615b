// What an outside driver can ask in both of Zorada's modes.
#pragma once
#include "games/common/game.h"
#include "games/hoover/hum.h"

namespace tuft::hoover {

inline constexpr std::string_view TOY_NAMES[] = {"treat", "mouse", "ball", "feather"};

void add_shared_operations(Game& game);
void add_shared_state(Json& state, const HooverRun& run, const HumVoice& hum);

}  // namespace tuft::hoover
