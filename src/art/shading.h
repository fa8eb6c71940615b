// How every solid thing in the game is painted: filled, shaded by one light from the upper left, and outlined in its own colour's ink.
//
//     shaded_part(c, [](Ctx& c) { c.ellipse(0, 0, 12, 9, 0, 0, TAU); }, "#F2A65A", -9, 9);
#pragma once
#include <cmath>
#include <functional>
#include <initializer_list>

#include "art/shapes.h"
#include "base/function_ref.h"

namespace tuft {

using DrawFunctionRef = FunctionRef<void(Ctx&)>;  // to hand over
using DrawFunction = std::function<void(Ctx&)>;   // to keep

struct PartStyle {
    DrawFunctionRef pattern = {};  // painted on the part, under its shading and cut to its shape
    bool outlined = true;          // a line in outline_colour(fill), or in the current strokeStyle where the fill is no plain opaque colour
    double shading_width = 1;      // width of the shadow and light along the edges
};
// Fills what `path` builds, lets light fall on it, darkens it toward y1 (or toward y0, when that is the lower one) and outlines it.
// The shape stays the path and `fill` the fillStyle.
void shaded_part(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, const PartStyle& style = {});
void shaded_part(Ctx& c, DrawFunctionRef path, const CanvasGradient& fill, double y0, double y1,
                 const PartStyle& style = {});
// The shading alone, of the shape that is the path: needs a clip to that shape.
void cel_shade(Ctx& c, double y0, double y1, double bands = 1);

// ---- the same with a line width of its own; the context's state stays as it was

// A shaded part with a line of its own width. y0 and y1 are its top and bottom; the pattern is cut to its shape.
void cel(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, double line_width = 1.7,
         DrawFunctionRef pattern = {});
// The same for the shapes that come all the time.
void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line_width = 1.7, DrawFunctionRef pattern = {});
void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line_width = 1.7, DrawFunctionRef pattern = {});
void cel_polygon(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line_width = 1.7,
                 DrawFunctionRef pattern = {});
void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line_width = 1.7, double angle = 0,
              DrawFunctionRef pattern = {});
// Strokes the current path as a rod, an arm or a tongue: so wide, with a line along both sides.
void stroke_outlined(Ctx& c, Colour colour, double width, double line_width = 1.7);

// A soft round shadow on the floor.
void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double a = 0.16);

// ---- drawings that are used again ----

// The nearest multiple of `step`: what moves all the time is recorded in steps, so that its drawings come round soon.
inline double snapped(double v, double step) { return std::round(v / step) * step; }
// Draws a part from its recording; `paint` is called where there is none yet. `key` holds all that changes its look but size and turn.
void draw_cached(Ctx& c, uint64_t key, FunctionRef<void()> paint);

}  // namespace tuft
