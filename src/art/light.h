// Light and shade on top of a drawing: glows, gradients, and a vignette.
#pragma once
#include <initializer_list>

#include "base/geometry.h"
#include "base/palette.h"
#include "canvas/ctx.h"

namespace tuft {

// The functions in this file keep the context's state, but may replace its current path.

// Brightens what has been drawn so far with an oval glow. The strength of the glow is `alpha` in its centre, alpha *
// middle about half way to its edge, and 0 at the edge.
void additive_glow(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha, double middle = 0.55);
// Draws a soft oval spot in the colour `light`. Unlike additive_glow, the spot can also be seen on a light background,
// and is cheap to draw many times.
void light_spot(Ctx& c, Vec2 at, double rx, double ry, Colour light, double alpha);
// Darkens the corners of the view.
void vignette(Ctx& c, const Rect& view, double alpha = 0.16);
// Fills the view with a colour.
void fill_view(Ctx& c, const Rect& view, Colour colour);

// Return a gradient. Each stop is {position from 0 to 1, colour}.
CanvasGradient vertical_gradient(double y0, double y1, std::initializer_list<ColourStop> stops);
CanvasGradient horizontal_gradient(double x0, double x1, std::initializer_list<ColourStop> stops);
CanvasGradient linear_gradient(Vec2 from, Vec2 to, std::initializer_list<ColourStop> stops);

}  // namespace tuft
