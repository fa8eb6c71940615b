// How Du R Uruz is drawn: in parts, each by what it shows. All in stage units, 400 wide and 730 high.
#pragma once
#include "figures/fip_liquid.h"
#include "games/du_r_uruz/rules.h"

namespace tuft::du_r_uruz {

// room.cpp: the front hall, and the cells on its floor.
void paint_hall(Ctx& c, const Rect& view);
void paint_cells(Ctx& c, const BoardLayout& layout, Colour colour);

// board.cpp: all that lies on a board, each thing over the holder that it lies in. The Fip is painted right after the holder that it sits in.
struct BoardLook {
    BoardLayout layout = BOARD_LAYOUT;
    double t = 0;
    std::span<const Moving> moving = {};  // one for each thing
    int held = -1;                        // lies under the finger
    int seat = -1;
    std::function<void(Ctx&)> sitter = {};
};
void paint_board(Ctx& c, const Board& board, const BoardLook& look);

// holders.cpp, things.cpp: one thing, drawn from the upper left corner of its cells, 56 units each.
struct ThingLook {
    int w = 1, h = 1;      // its cells
    int id = 0;            // things of a kind look a little different
    double t = 0;
    double flap = 1;       // how far a box has opened
    double wobble = 0;     // of its flaps
};
void paint_holder(Ctx& c, Kind kind, const ThingLook& look);
void paint_thing(Ctx& c, Kind kind, const ThingLook& look);

// fip.cpp: the Fip wherever it is, and where it would lie.
// Its form lies around `middle`, with cells of this size. `how` leaves out who it is, its cells and the time.
void paint_fip(Ctx& c, const PourRun& run, const Form& form, Vec2 middle, double size = CELL_SIZE, LiquidFip how = {});
void paint_sitting(Ctx& c, const PourRun& run);
void paint_carried(Ctx& c, const PourRun& run);

// display.cpp: the poses, the mat, hints, and the card at the end.
void paint_controls(Ctx& c, const PourRun& run);
void paint_hints(Ctx& c, const PourRun& run);
void paint_end(Ctx& c, const PourRun& run);

// lessons.cpp: the opening's pages, each a small board that plays itself.
void paint_lessons(Ctx& c, const PourRun& run);

}  // namespace tuft::du_r_uruz
