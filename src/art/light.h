// Light and shade over what is drawn: glows, gradients, dark corners. They leave the context's state as it was; its path may change.
#pragma once
#include <initializer_list>

#include "base/geometry.h"
#include "base/palette.h"
#include "canvas/ctx.h"

namespace tuft {

// Light that adds to what lies below it. `middle`: its strength half way out.
void additive_glow(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha, double middle = 0.55);
// Light that lies over what is there: it shows on pale ground too, and many of them are still drawn in one go.
void light_spot(Ctx& c, Vec2 at, double rx, double ry, Colour light, double alpha);
// Colours that run into one another, from top to bottom, from left to right or from point to point.
CanvasGradient vertical_gradient(double y0, double y1, std::initializer_list<ColourStop> stops);
CanvasGradient horizontal_gradient(double x0, double x1, std::initializer_list<ColourStop> stops);
CanvasGradient linear_gradient(Vec2 from, Vec2 to, std::initializer_list<ColourStop> stops);
// Darkens the corners of what can be seen.
void vignette(Ctx& c, const Rect& view, double alpha = 0.16);
// Covers all that can be seen.
void fill_view(Ctx& c, const Rect& view, Colour colour);

}  // namespace tuft
