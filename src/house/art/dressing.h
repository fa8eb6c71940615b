// What hangs on the walls of the house and stands on its furniture.
#pragma once
#include "canvas/ctx.h"
#include "house/life/dressing.h"

namespace tuft::house {

// All that was hung on a room's north wall; over the finished wall.
void paint_hung(Ctx& c, const Room& room, const RoomDressing& dressing);
// What stands on a piece of furniture; over the painted piece.
void paint_set(Ctx& c, const Piece& piece, const SetThing& thing);

// One of them alone: around the middle of the wall's paper, or on its foot.
void paint_hanging(Ctx& c, Hanging kind, double v);
void paint_top_thing(Ctx& c, TopThing kind, double v);

}  // namespace tuft::house
