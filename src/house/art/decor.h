// Paints pictures, shelves and other things on the walls of the house, and small things on top of its furniture.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/decor.h"

namespace tuft::house {

// Paints everything that hangs on a room's north wall. The wall itself has to be painted before.
void paint_wall_decor(Ctx& c, const Room& room, const RoomDecor& decor);
// Paints something on top of a piece of furniture. The piece itself has to be painted before.
void paint_top_decor(Ctx& c, const Piece& piece, const TopDecor& decor);

// Paints one thing alone, around (0, 0), without a wall. `variant` chooses colours and details, from 0 to 1.
void paint_single_wall_decor(Ctx& c, WallDecorKind kind, double variant);
// Paints one thing alone, standing on (0, 0). `variant` chooses colours and details, from 0 to 1.
void paint_single_top_decor(Ctx& c, TopDecorKind kind, double variant);

}  // namespace tuft::house
