// A small picture for each mini-game. It is shown on the mini-game's card in the house, and above its list of levels.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft {

// Draws the square tile of a game in the middle of `box`. If there is no game with this id, the tile is empty.
void paint_game_tile(Ctx& c, std::string_view game, const Rect& box);

}  // namespace tuft
