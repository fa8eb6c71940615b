// The drawing of the mini-game "yarn_tangle". All positions are in stage units. The stage is 400 wide and 640 high.
#pragma once
#include "games/common/hud_parts.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

inline constexpr Colour TANGLE_GLOW = "#EE6F7E";  // colour of the light around a crossing

// ---- room.cpp ----

// Draws everything that never moves: the room, and the blanket on its floor.
void draw_room(Ctx& c, const YarnRun& run);

// ---- strands.cpp: yarn ----

// The line along which a strand lies: a quadratic Bézier curve.
struct StrandCurve {
    Vec2 from, control, to;

    // Returns the point at `t`, which is 0 at `from` and 1 at `to`.
    Vec2 point_at(double t) const {
        return from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + to * (t * t);
    }
};
inline StrandCurve straight_curve(Vec2 from, Vec2 to) { return {from, (from + to) * 0.5, to}; }
void draw_strand(Ctx& c, const StrandCurve& curve, Colour colour, double width = 7.5);

struct KnotLook {
    double lift = 0;              // how far the knot is lifted off the blanket, 0 to 1; a lifted knot is larger
    double wobble = 0;            // see Knot::wobble
    bool lies_on_strand = false;  // whether the knot lies on a strand, and is marked by a red ring
    bool all_is_free = false;     // whether no tangles are left, which a green ring shows
    double t = 0;                 // seconds, for the rings, which pulsate
};
void draw_knot(Ctx& c, Vec2 at, const KnotLook& look = {});

struct BallLook {
    double radius = 20;
    double angle = 0;   // angle by which the ball has rolled, in radians
    double squash = 0;  // how much the ball is flattened, 0 to 1
};
// Draws the ball that is wound from all strands of the level.
void draw_ball(Ctx& c, const YarnRun& run, Vec2 at, const BallLook& look);

// Scales everything that is drawn later. Drawings from the cache are scaled too, instead of being recorded again for
// each size.
void scale_recordings(Ctx& c, double factor);

// ---- board.cpp ----

// Draws all strands and knots. After a win, they wind themselves up into a ball.
void draw_board(Ctx& c, const YarnRun& run);

// ---- corner.cpp ----

// Draws the things below the blanket: the Fip, its basket, the ball that it catches, and the hint button.
void draw_corner(Ctx& c, const YarnRun& run);

// ---- display.cpp ----

// Draws the move that the first level demonstrates, and the paw prints of a hint.
void draw_guide(Ctx& c, const YarnRun& run);
// Draws the quit button, and the card with tangles, moves and stars.
void draw_display(Ctx& c, const YarnRun& run);
// Draws the opening card and the end card.
void draw_cards(Ctx& c, const YarnRun& run);

}  // namespace tuft::yarn_tangle
