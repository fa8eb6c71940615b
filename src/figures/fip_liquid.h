// The Fip as a liquid: it fills the cells that it lies in, whatever their shape, and stays itself. Head, paws, coat and tail lie where they belong.
//
//     const Cell cells[] = {{0, 0}, {1, 0}, {0, 1}};             // the head's first
//     draw_liquid_fip(c, {.look = look, .cells = cells, .tail = 1, .t = clock});
//
// It is drawn from the corner (0, 0) on, a cell being LIQUID_CELL wide.
#pragma once
#include <span>

#include "base/polygons.h"
#include "canvas/ctx.h"
#include "rules/fip_options.h"
#include "rules/grid.h"

namespace tuft {

inline constexpr double LIQUID_CELL = 35;

struct LiquidFip {
    FipLook look = {};
    std::span<const Cell> cells = {};
    int tail_cell = 0;  // the cell that its tail leaves from
    double t = 0;       // its clock: it breathes and sways its tail
    // Before it lies in its cells it is a drop around `from`, a place in cells. It flows for a second or so, the far ends last.
    Vec2 drop_centre = {};
    double flow_time = 1e9;  // seconds since it began to
    double gathered = 1;     // below 0 of them: how far it has drawn itself up to that drop, 0 to 1
    double squash = 0;       // −1 (tall) to 1 (flat), about its lower edge
    double height = 0;       // how high it is held above its shadow
    FipEyes eyes = FipEyes::open;
    FipEars ears = FipEars::upright;
    bool happy = false, blink = false;
};
void draw_liquid_fip(Ctx& c, const LiquidFip& o);

// The edge of what fills cells of width 1 and stays so far from their sides: it has no sharp corner.
Polygon liquid_outline(std::span<const Cell> cells, double gap);
// Adds it to the path, with cells so wide.
void liquid_path(Ctx& c, std::span<const Vec2> edge, double cell);

}  // namespace tuft
