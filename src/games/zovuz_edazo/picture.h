// Functions that draw the parts of the mini-game "zovuz_edazo". All positions are in stage units, as in rules.h. On a
// wide screen, the room around the stage is visible, too.
#pragma once
#include "art/decor.h"
#include "canvas/ctx.h"
#include "games/common/hud_parts.h"
#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

// ---- room.cpp: what doesn't move ----

// Draws the lounge with its shelves, and the back of the cardboard box.
void draw_room(Ctx& c, const ShelfRun& run);
// Draws the front of the cardboard box, which covers a Fip that hides in it.
void draw_box_front(Ctx& c, const ShelfRun& run);

// ---- things.cpp ----

// Draw the things that are still on the shelves, and those that are falling or have reached the floor.
void draw_things_on_shelves(Ctx& c, const ShelfRun& run);
void draw_fallen_things(Ctx& c, const ShelfRun& run);
void draw_shards(Ctx& c, const ShelfRun& run);

// ---- figures.cpp ----

void draw_human(Ctx& c, const ShelfRun& run);
void draw_fip_in_lounge(Ctx& c, const ShelfRun& run);

// ---- display.cpp ----

// Draws an exclamation mark above the Fip, which fills up as the watching human becomes suspicious.
void draw_suspicion(Ctx& c, const ShelfRun& run);
// Draws a sign beside the human. It says that the Fip can knead the lap now, or in how many seconds.
void draw_lap_sign(Ctx& c, const ShelfRun& run);
// Draws the card that shows what the human does, the current hint, and the banner.
void draw_display(Ctx& c, const ShelfRun& run);

}  // namespace tuft::zovuz_edazo
