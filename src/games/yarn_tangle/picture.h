// How Daru Zadede is drawn: in parts, each by what it shows. All in stage units, 400 wide and 640 high.
#pragma once
#include "games/common/hud_parts.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

// room.cpp: what doesn't move.
void paint_room(Ctx& c, const YarnRun& run);

// strands.cpp: the yarn itself.
struct Bow {  // how a strand lies: from a to b, bent toward c
    Vec2 a, c, b;

    Vec2 at(double t) const { return a * ((1 - t) * (1 - t)) + c * (2 * t * (1 - t)) + b * (t * t); }
};
inline Bow straight(Vec2 a, Vec2 b) { return {a, (a + b) * 0.5, b}; }
void shrink(Ctx& c, double by);  // scales what comes, and lets drawings that are kept be scaled with it
inline constexpr Colour TANGLED = "#EE6F7E";  // the light around a crossing
void paint_strand(Ctx& c, const Bow& bow, Colour colour, double width = 7.5);
struct KnotLook {
    double height = 0;   // it grows and rises in the player's hand
    double wobble = 0;
    bool snags = false;  // it lies on a strand
    bool all_free = false;
    double t = 0;
};
void paint_knot(Ctx& c, Vec2 at, const KnotLook& look = {});
struct BallLook {
    double r = 20, spin = 0, squash = 0;
};
void paint_ball(Ctx& c, const YarnRun& run, Vec2 at, const BallLook& look);

// board.cpp: all strands and knots as they lie now, and how they roll up at the end.
void paint_board(Ctx& c, const YarnRun& run);

// corner.cpp: the Fip with its basket, and the hint button.
void paint_corner(Ctx& c, const YarnRun& run);

// display.cpp: what lies over all, and the first level's hints.
void paint_guide(Ctx& c, const YarnRun& run);
void paint_display(Ctx& c, const YarnRun& run);
void paint_cards(Ctx& c, const YarnRun& run);

}  // namespace tuft::yarn_tangle
