// Simple shapes: stars, hearts, tubes, discs, lines and rings.
//
// Functions whose names end in _path only build a path. The others draw the shape at once.
#pragma once
#include <array>
#include <cmath>
#include <initializer_list>
#include <span>

#include "base/geometry.h"
#include "base/palette.h"
#include "canvas/ctx.h"

namespace tuft {

// ---- shapes that replace the current path

void rounded_rect_path(Ctx& c, double x, double y, double w, double h, double r);
// `radii` are the radii of the upper left, upper right, lower right and lower left corner.
void rounded_rect_path(Ctx& c, double x, double y, double w, double h, const std::array<double, 4>& radii);
// Fills a star around (x, y) in the current fillStyle. The star stays the current path, so you can outline it.
void star(Ctx& c, double x, double y, double r, int points = 5);
// Fills a heart in the current fillStyle. The heart stays the current path, so you can outline it. It is 2 s wide, and
// its lower tip is 1.2 s below (x, y).
void heart(Ctx& c, double x, double y, double s);

// A cubic Bézier curve. It can be written as eight numbers: Curve{0, 0, 4, -6, 12, -6, 16, 0}.
struct Curve {
    Vec2 start, c1, c2, end;  // c1 and c2 are the control points

    // Return the point at t, from 0 to 1, and the direction of the curve there. The direction has length 1, or 0 where
    // it isn't defined.
    Vec2 at(double t) const;
    Vec2 direction(double t) const;
};
// Builds a tube around a curve. Its width changes from w0 at the start to w1 at the end. The end is round, and the
// start is flat unless round_start is set.
void tube_path(Ctx& c, const Curve& along, double w0, double w1, bool round_start = false);
// Returns half the width of a tube from tube_path. `t` is the position along the tube, 0 to 1.
double tube_half_width(double w0, double w1, double t);

// ---- lines added to the current path

void polyline_path(Ctx& c, std::span<const Vec2> points);
inline void polyline_path(Ctx& c, std::initializer_list<Vec2> points) {
    polyline_path(c, std::span(points.begin(), points.size()));
}

// ---- filled shapes

// These functions replace the current path. If they are given a colour, they fill the shape with it and leave the
// fillStyle as it was. Otherwise they use the current fillStyle.
void fill_disc(Ctx& c, Vec2 at, double r);
void fill_disc(Ctx& c, Colour colour, Vec2 at, double r);
void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double angle = 0);
void fill_oval(Ctx& c, Colour colour, Vec2 at, double rx, double ry, double angle = 0);
void fill_box(Ctx& c, const Rect& box, double r);
void fill_box(Ctx& c, Colour colour, const Rect& box, double r);

// ---- lines

// These functions replace the current path, and leave the strokeStyle and the lineWidth as they were.

// Draws a straight line through two points, a quadratic curve with three points, or a cubic curve with four. The inner
// points are control points.
void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points);
void ring(Ctx& c, Colour colour, double width, Vec2 at, double r);
void ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double angle = 0);
// Draws the first part of a ring, clockwise from the top. `share` is the drawn part, 0 to 1.
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double r, double share);
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double share);

// Draws an arrow with an open head, in the current lineWidth.
void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour = INK);

// Returns the largest multiple of `step` that isn't greater than x. A pattern that begins there stays in place when the
// visible area changes.
inline double snapped_down(double x, double step) { return std::floor(x / step) * step; }

}  // namespace tuft
