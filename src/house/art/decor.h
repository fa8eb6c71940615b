// Paints pictures, shelves and other things on the walls of the house, and small things on top of its furniture.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/decor.h"

namespace tuft::house {

// Paints the decoration on a room's north wall. Paint the wall first.
void paint_wall_decor(Ctx& c, const Room& room, const RoomDecor& decor);
// Paints a decoration on top of a piece of furniture. Paint the piece first.
void paint_top_decor(Ctx& c, const Piece& piece, const TopDecor& decor);

// Paints a single wall decoration around (0, 0). `variant` chooses its colours and details, from 0 to 1.
void paint_single_wall_decor(Ctx& c, WallDecorKind kind, double variant);
// Paints a single decoration for furniture, standing on (0, 0). `variant` chooses its colours and details, from 0 to 1.
void paint_single_top_decor(Ctx& c, TopDecorKind kind, double variant);

}  // namespace tuft::house
