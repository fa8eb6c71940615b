// What things are made of: woven, wound, stitched and stuffed.
#pragma once
#include <optional>

#include "art/shading.h"

namespace tuft {

struct Oval {
    Vec2 at;
    double rx, ry;
};

// ---- marks; for the pattern of a part, which cuts them to its shape

// A dashed seam along a path. The gaps are a little longer than the dashes, unless told otherwise.
void stitches(Ctx& c, DrawFunctionRef path, Colour colour, double width = 1.3, double dash = 3,
              std::optional<double> gap = {});
// A sheen on something round or soft.
void white_highlight(Ctx& c, Vec2 at, double rx, double ry, double alpha = 0.4, double angle = 0);
// Rope, wound around a post that fills the box.
void rope_windings(Ctx& c, const Rect& post, Colour rope);
// Woven willow on the front of something round, so deep, below its upper oval.
void wicker(Ctx& c, const Oval& top, double depth, Colour willow);

// ---- paths, for cel and shaded_part

// The front of something round, from the middle of its upper oval to the lower edge of its lower one: a tin, a basket, a pouffe.
void cylinder_side_path(Ctx& c, const Oval& top, const Oval& bottom);
// An oval with so many bumps along its edge.
void scalloped_path(Ctx& c, const Oval& oval, int bumps, double depth = 0.08);
// A soft square, with its corners drawn out.
void pillow_path(Ctx& c, const Rect& box);

// ---- parts

// A ball of wool, without its loose end.
void yarn_ball(Ctx& c, Vec2 at, double r, Colour wool);

}  // namespace tuft
