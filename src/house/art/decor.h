// What hangs on the walls of the house and stands on its furniture.
#pragma once
#include "canvas/ctx.h"
#include "house/simulation/decor.h"

namespace tuft::house {

// Everything that hangs on a room's north wall; over the finished wall.
void paint_wall_decor(Ctx& c, const Room& room, const RoomDecor& decor);
// What stands on a piece of furniture; over the painted piece.
void paint_top_decor(Ctx& c, const Piece& piece, const TopDecor& thing);

// One of them alone: around the middle of the wall's paper, or on its foot.
void paint_single_wall_decor(Ctx& c, WallDecorKind kind, double v);
void paint_single_top_decor(Ctx& c, TopDecorKind kind, double v);

}  // namespace tuft::house
