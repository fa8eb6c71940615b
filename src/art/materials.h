// Patterns and shapes for different materials: seams, rope, wicker, wool and pillows.
#pragma once
#include <optional>

#include "art/shading.h"

namespace tuft {

struct Oval {
    Vec2 at;
    double rx, ry;
};

// ---- patterns on a part

// The pattern functions don't clip what they draw. Call them in the function that you pass to `cel` or `shaded_part` as
// `pattern`. It is clipped to the part.

// Draws a dashed seam along a path. If `gap` is empty, the gaps are 1.1 times as long as the dashes.
void stitches(Ctx& c, DrawFunctionRef path, Colour colour, double width = 1.3, double dash = 3,
              std::optional<double> gap = {});
void white_highlight(Ctx& c, Vec2 at, double rx, double ry, double alpha = 0.4, double angle = 0);
// Draws a rope that is wound around an upright post.
void rope_windings(Ctx& c, const Rect& post, Colour rope);
// Draws wickerwork on the front of a round basket. `top` is the basket's upper rim, and `depth` is the height of the
// wickerwork below the rim.
void wicker(Ctx& c, const Oval& top, double depth, Colour willow);

// ---- paths for cel and shaded_part

// Adds the visible side of a cylinder that is seen from slightly above. `top` and `bottom` are the ovals at its two
// ends. The path follows the front edges of both.
void cylinder_side_path(Ctx& c, const Oval& top, const Oval& bottom);
// Adds an oval whose edge consists of `bumps` round bumps. `depth` is the height of the bumps as a share of the oval's
// radius.
void scalloped_path(Ctx& c, const Oval& oval, int bumps, double depth = 0.08);
// Adds the outline of a pillow: a rectangle whose sides bulge outward.
void pillow_path(Ctx& c, const Rect& box);

// ---- parts

// Draws a ball of wool, without a loose end.
void yarn_ball(Ctx& c, Vec2 at, double r, Colour wool);

}  // namespace tuft
