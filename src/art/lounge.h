// The lounge, for the mini-games that are played there: its wall, its window, and decorations that fill the space
// around the mini-game's stage on tall or wide screens. `view` is the visible area.
#pragma once
#include "art/decor.h"
#include "art/materials.h"

namespace tuft {

inline constexpr Colour SUNLIGHT = "#FFE296";  // the colour of light that falls through a window

// ---- walls and windows

// Draws dotted wallpaper down to y `rail`, a rail there, and wood panels from the rail to y `floor`.
void lounge_wall(Ctx& c, const Rect& view, double rail, double floor);
// Draws a plain wall around the glass of a large window. Its colour changes from `top` to `bottom`. Draw the view
// through the window first.
void wall_around(Ctx& c, const Rect& view, const Rect& glass, Colour top, Colour bottom);
// Draws a window with its frame and sill, and a sunny sky behind the glass. `plant` puts a potted plant on the sill.
void lounge_window(Ctx& c, const Rect& glass, bool plant = true);

struct Curtain {
    double length = 142;
    double side = 1;   // −1 for the left curtain of a pair, 1 for the right one
    double blown = 0;  // how far the wind has blown the lower edge to the right, in units
};
// Draws one curtain of a pair. `top` is the middle of its upper edge.
void curtain(Ctx& c, Vec2 top, const Curtain& look);
void curtain_rod(Ctx& c, double x1, double x2, double y);

// Draws an oval rug with a stitched ring.
void lounge_rug(Ctx& c, const Oval& rug);

// ---- decorations around the stage

// Draws three pictures between two hanging plants, on the wall from y `top` to `bottom`. Draws nothing if the space is
// too small.
void wall_gallery(Ctx& c, const Rect& view, double top, double bottom);
// Draws groups of furniture, pictures and lamps on both sides of a stage that is 400 units wide. A group that doesn't
// fit into the view is left out.
void furnished_sides(Ctx& c, const Rect& view);

}  // namespace tuft
