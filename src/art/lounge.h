// The lounge, as the games that are played there show it: its wall and window, and what hangs where a screen is taller than the game.
#pragma once
#include "art/decor.h"
#include "art/materials.h"

namespace tuft {

inline constexpr Colour SUNLIGHT = "#FFE296";  // what the light of a window adds

// Dotted paper down to the rail, panels below it down to the floor.
void lounge_wall(Ctx& c, const Rect& view, double rail, double floor);
// Plain, and open where a large window's glass is: what moves outside is drawn before.
void wall_around(Ctx& c, const Rect& view, const Rect& glass, Colour top, Colour bottom);
// Frame and sill around this glass, with a fine day outside, and a plant on the sill.
void lounge_window(Ctx& c, const Rect& glass, bool plant = true);
// Oval, with a stitched ring.
void lounge_rug(Ctx& c, const Oval& rug);

// Half of a pair, around the middle of its top; it opens to `side`, −1 or 1, and its hem is blown aside.
struct Curtain {
    double length = 142, side = 1, blown = 0;
};
void curtain(Ctx& c, Vec2 top, const Curtain& look);
void curtain_rod(Ctx& c, double x1, double x2, double y);

// Three pictures between hanging plants, in the wall above a window; nothing where there is no room. The plants hang from the top of the view.
void wall_gallery(Ctx& c, const Rect& view, double top, double bottom);

// Shelves, pictures, lamps and chests of drawers to both sides of a stage that is 400 wide; nothing where there is no room.
void furnished_sides(Ctx& c, const Rect& view);

}  // namespace tuft
