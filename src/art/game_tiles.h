// The picture of each game, as its card in the house and the list of its levels show it.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft {

// A tile in a square; an unknown game's is blank.
void paint_game_tile(Ctx& c, std::string_view game, const Rect& box);

}  // namespace tuft
