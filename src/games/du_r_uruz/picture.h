// The drawing of the mini-game "du_r_uruz". All positions are in stage units, unless a comment says otherwise. The
// stage is 400 wide and 730 high.
#pragma once
#include "figures/fip_liquid.h"
#include "games/du_r_uruz/rules.h"

namespace tuft::du_r_uruz {

// ---- room.cpp ----

// Draws everything in the front hall that never moves: the wall with its door, the floor, and the rug below the board.
void draw_hall(Ctx& c, const Rect& view);
// Draws the cells of a board as rounded squares.
void draw_cells(Ctx& c, const BoardLayout& layout, Colour colour);

// ---- board.cpp ----

struct BoardLook {
    BoardLayout layout = BOARD_LAYOUT;
    double t = 0;                               // seconds, for idle animations
    std::span<const ThingMotion> motions = {};  // one for each thing on the board
    int held_thing = NO_THING;                  // id of the thing that a finger holds; drawn above all others
    int seat_holder = NO_THING;                 // id of the holder in which the Fip sits
    // Draws the Fip. Called after `seat_holder` is drawn, and before the things in it.
    std::function<void(Ctx&)> draw_fip = {};
};
// Draws all things on a board. A holder is drawn before the things in it.
void draw_board(Ctx& c, const Board& board, const BoardLook& look);

// ---- holders.cpp and things.cpp: single things. (0, 0) is the upper left corner of a thing's cells. ----

struct ThingLook {
    int w = 1, h = 1;       // size in cells; each cell is CELL_SIZE wide
    int id = 0;             // id of the thing; gives things of the same kind different looks
    double t = 0;           // seconds, for idle animations
    double opened = 1;      // how far a box is open, 0 to 1
    double flap_swing = 0;  // how far the flaps of a box swing after the Fip has landed, −1 to 1
};
void draw_holder(Ctx& c, ThingKind kind, const ThingLook& look);
// Draws a loose thing or a piece of furniture.
void draw_thing(Ctx& c, ThingKind kind, const ThingLook& look);

// ---- fip.cpp ----

// Draws the Fip in a shape whose middle is at `middle`. The function sets the look, the cells and the time in `options`
// itself.
void draw_fip_shape(Ctx& c, const PourRun& run, const FipShape& shape, Vec2 middle, double cell_size = CELL_SIZE,
                    LiquidFip options = {});
// Draws the Fip while it hops to its seat, and while it sits there. `run.sitting` must be set.
void draw_sitting_fip(Ctx& c, const PourRun& run);
// Draws the Fip while a finger carries it, or while it flies back to its mat. Also marks the cells below a carried Fip.
void draw_carried_fip(Ctx& c, const PourRun& run);

// ---- display.cpp ----

// Draws the buttons for the poses, and the mat on which the Fip waits.
void draw_controls(Ctx& c, const PourRun& run);
// Draws the hints of the first level: first a hand that taps the closed box, and then a hand that carries the Fip into
// the open box.
void draw_hints(Ctx& c, const PourRun& run);
// Draws the banner of the closing scene.
void draw_ending(Ctx& c, const PourRun& run);

// ---- lessons.cpp ----

// Draws the pages of the opening. Each shows a small board and a hand that makes room for the Fip, or seats it there.
void draw_lessons(Ctx& c, const PourRun& run);

}  // namespace tuft::du_r_uruz
