// A Fip that flows into any shape like a liquid. Its body, seen from above, fills a group of grid cells.
//
//     const Cell cells[] = {{0, 0}, {1, 0}, {0, 1}};  // the first one is the head's
//     draw_liquid_fip(c, {.look = look, .cells = cells, .tail_cell = 1, .t = clock});
//
// Cell (0, 0) is drawn with its upper left corner at the origin. Each cell is LIQUID_CELL units wide.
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
    std::span<const Cell> cells = {};  // the first one is the head's
    int tail_cell = 0;                 // index of the cell where the tail begins
    double t = 0;                      // clock in seconds, for breathing and for the tail

    // The three following members animate a Fip that gathers into a drop, and then flows from the drop into its cells.
    // Flowing takes about a second, and the parts farthest from the drop move last. With the defaults, the Fip fills
    // its cells and doesn't move.
    Vec2 drop_centre = {};             // position of the drop's centre, in cells
    double flow_time = 1e9;            // seconds since the Fip began to flow; negative while it gathers into the drop
    double gathered = 1;               // while flow_time is negative: 0 if the Fip fills its cells, 1 if it's a drop

    double squash = 0;                 // −1 (tall) to 1 (flat); the lower edge of the body stays in place
    double height = 0;                 // units above the ground; only moves the shadow down, not the Fip up
    FipEyes eyes = FipEyes::open;
    FipEars ears = FipEars::upright;
    bool happy = false, blink = false;
};
void draw_liquid_fip(Ctx& c, const LiquidFip& options);

// Returns the rounded outline of a body that fills these cells. One unit of the result is the width of a cell, and
// `gap` is the distance between the outline and the sides of the cells.
Polygon liquid_outline(std::span<const Cell> cells, double gap);
// Adds a result of liquid_outline to the current path, scaled to cells of this width.
void liquid_path(Ctx& c, std::span<const Vec2> outline, double cell_width);

}  // namespace tuft
