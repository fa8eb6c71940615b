// How Ruzedor is drawn: in parts, each by what it shows. All in stage units, 400 wide and 730 high.
#pragma once
#include "canvas/ctx.h"
#include "games/common/hud_parts.h"
#include "games/sunbeam/rules.h"

namespace tuft::sunbeam {

inline constexpr Colour WOOD = "#D59E74", TILE = "#F6DDAE", TILE_2 = "#F1D5A3", GROUT = "#E3C38E";

// room.cpp: what doesn't move. The sun stands in the windows over the board, or beside it.
void paint_room(Ctx& c, const SunbeamRun& run);

void paint_tiles(Ctx& c, const BoardLayout& layout);

// beam.cpp: the light.
struct BeamLook {
    BoardLayout layout = BOARD_LAYOUT;
    double prog = 99;  // how far from its sun the light is seen, in cells
    double t = 0;      // the clock of the dust in it
    Vec2 cushion = {}; // on the stage: light grows warmer on its way there
    double beside = BOARD_X - 2;  // how far it may reach over the floor on both sides of the board
};
void paint_beam(Ctx& c, std::span<const BeamSegment> segs, const BeamLook& look);
void paint_shafts(Ctx& c, const SunbeamRun& run);
void sun_glow(Ctx& c, Vec2 at, double r, double alpha);

// things.cpp: what stands on the board, around the middle of its foot.
struct ThingLook {
    double angle = 0;      // a pane's
    bool turning = false;
    double sway = 0;       // leaves
    double t = 0;
    bool touched = false;  // by the light
    bool hint = false;     // shows that it can be turned
};
void paint_thing(Ctx& c, const BeamObject& thing, const ThingLook& look);
void paint_cushion(Ctx& c, bool warm);
void paint_seedling(Ctx& c, double grown, double t);

// fip.cpp: the Fip on its cushion, and what flies around it.
void paint_fip(Ctx& c, const SunbeamRun& run);
void paint_signs(Ctx& c, const SunbeamRun& run);

// display.cpp: the card at the end, with suns instead of stars.
void paint_end(Ctx& c, const SunbeamRun& run);
void sun_icon(Ctx& c, Vec2 at, double r, bool lit);

// lessons.cpp: the opening's pages, each a small puzzle that plays itself.
void paint_lessons(Ctx& c, const SunbeamRun& run);

}  // namespace tuft::sunbeam
