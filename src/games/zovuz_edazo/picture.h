// How Zovuz Edazo is drawn, in stage units: 400 wide and 640 high, and as much of the room around it as the screen shows.
#pragma once
#include "art/decor.h"
#include "canvas/ctx.h"
#include "games/common/hud_parts.h"
#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

// room.cpp: what doesn't move. The box's front covers whoever sits in it.
void paint_room(Ctx& c, const ShelfRun& run);
void paint_box_front(Ctx& c, const ShelfRun& run);

// things.cpp: what stands on the shelves, and what is left of it.
void paint_things(Ctx& c, const ShelfRun& run, bool off);  // those that still stand, or those that fall and lie about
void paint_pieces(Ctx& c, const ShelfRun& run);

// figures.cpp
void paint_human(Ctx& c, const ShelfRun& run);
void paint_fip(Ctx& c, const ShelfRun& run);

// display.cpp: what the human does, and what the player is told.
void paint_suspicion(Ctx& c, const ShelfRun& run);  // above the Fip, where the player looks
void paint_lap_sign(Ctx& c, const ShelfRun& run);
void paint_display(Ctx& c, const ShelfRun& run);

}  // namespace tuft::zovuz_edazo
