// Draws solid parts of things and figures in the painting style of the game. Each part is filled, shaded, and outlined
// in a darker tone of its own colour. The light always comes from the upper left of the screen, even if a part is
// turned.
//
//     cel_oval(c, {0, 0}, 12, 9, "#F2A65A");
//
//     // Any other shape. This one has its top at y −9 and its bottom at y 9.
//     cel(c, [](Ctx& c) { c.rect(-12, -9, 24, 18); }, "#F2A65A", -9, 9);
#pragma once
#include <cmath>
#include <functional>
#include <initializer_list>

#include "art/shapes.h"
#include "base/function_ref.h"

namespace tuft {

using DrawFunctionRef = FunctionRef<void(Ctx&)>;  // for arguments that are only used during the call
using DrawFunction = std::function<void(Ctx&)>;   // for functions that are stored

// ---- cel: a shaded part with its own line width

// Draws a part. `path` builds its shape. y0 and y1 are the y coordinates of its top and bottom, between which it is
// shaded. `pattern` draws markings on the part, and is clipped to it. Keeps the context's state, but replaces its
// current path.
void cel(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, double line_width = 1.7,
         DrawFunctionRef pattern = {});
// Draw a part like `cel`, in a common shape.
void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line_width = 1.7, DrawFunctionRef pattern = {});
void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line_width = 1.7, DrawFunctionRef pattern = {});
void cel_polygon(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line_width = 1.7,
                 DrawFunctionRef pattern = {});
void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line_width = 1.7, double angle = 0,
              DrawFunctionRef pattern = {});

// ---- shaded_part: the same style in the context's current line width

struct PartStyle {
    DrawFunctionRef pattern = {};  // drawn on the part, below its shading, and clipped to it
    // Whether to draw an outline. Its colour is outline_colour(fill), or the current strokeStyle if the fill is a
    // gradient or transparent.
    bool outlined = true;
    double shading_width = 1;      // factor for the width of the bands of light and shade along the edges
};
// Draws a part like `cel`, but changes the context: afterwards, the part's shape is the current path, and `fill` is the
// fillStyle. The part gets darker from y0 to y1. Swap the two if the context is upside down.
void shaded_part(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, const PartStyle& style = {});
void shaded_part(Ctx& c, DrawFunctionRef path, const CanvasGradient& fill, double y0, double y1,
                 const PartStyle& style = {});
// Draws only the shading of the current path. The path must also be the current clip.
void cel_shade(Ctx& c, double y0, double y1, double shading_width = 1);

// ---- lines and shadows

// Strokes the current path as a coloured line with an outline along both sides, for example a rod or an arm. `width` is
// the width of the coloured line, and `line_width` that of each outline.
void stroke_outlined(Ctx& c, Colour colour, double width, double line_width = 1.7);
// Draws a soft oval shadow on the floor, around (x, y). The higher `alpha` is, the darker is the shadow.
void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double alpha = 0.16);

// ---- cached drawings

// Returns the multiple of `step` that is nearest to v. Use it for values that change in every frame and are part of a
// cache key. Otherwise no cached drawing would be used twice.
inline double snapped(double v, double step) { return std::round(v / step) * step; }
// Draws a part from the cache. If the part isn't in the cache yet, calls `paint` to draw and store it. `key` must be a
// hash of everything that changes the part's look, except the size and rotation of the context.
void draw_cached(Ctx& c, uint64_t key, FunctionRef<void()> paint);

}  // namespace tuft
