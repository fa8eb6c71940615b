// Simple shapes: stars, hearts, tubes, discs, lines and rings.
//
// Functions whose names end in _path only build a path. The other functions draw the shape.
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
// Fills a star around (x, y) in the current fillStyle. To outline the star, call stroke() next.
void star(Ctx& c, double x, double y, double r, int points = 5);
// Fills a heart in the current fillStyle. To outline the heart, call stroke() next. The heart is 2 s wide, and its
// lower tip is 1.2 s below (x, y).
void heart(Ctx& c, double x, double y, double s);

// A cubic Bézier curve. It can be written as eight numbers: Curve{0, 0, 4, -6, 12, -6, 16, 0}.
struct Curve {
    Vec2 start, c1, c2, end;  // c1 and c2 are the control points

    // Return a point on the curve, and the curve's direction at that point. t goes from 0 at the start to 1 at the end.
    // The direction is a vector of length 1, or of length 0 where it isn't defined.
    Vec2 at(double t) const;
    Vec2 direction(double t) const;
};
// Builds the path of a tube around a curve. The width of the tube changes from w0 at the curve's start to w1 at its
// end. The end is round. The start is flat unless round_start is set.
void tube_path(Ctx& c, const Curve& along, double w0, double w1, bool round_start = false);
// Returns half the width of a tube from tube_path. `t` is the position along the tube, 0 to 1.
double tube_half_width(double w0, double w1, double t);

// ---- lines added to the current path

void polyline_path(Ctx& c, std::span<const Vec2> points);
inline void polyline_path(Ctx& c, std::initializer_list<Vec2> points) {
    polyline_path(c, std::span(points.begin(), points.size()));
}

// ---- filled shapes

// These functions replace the current path. The versions with a colour fill the shape with that colour, and keep the
// context's fillStyle. The others fill the shape in the current fillStyle.
void fill_disc(Ctx& c, Vec2 at, double r);
void fill_disc(Ctx& c, Colour colour, Vec2 at, double r);
void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double angle = 0);
void fill_oval(Ctx& c, Colour colour, Vec2 at, double rx, double ry, double angle = 0);
void fill_box(Ctx& c, const Rect& box, double r);
void fill_box(Ctx& c, Colour colour, const Rect& box, double r);

// ---- lines

// These functions replace the current path, and keep the context's strokeStyle and lineWidth.

// Draws a straight line if there are two points, a quadratic curve if there are three, and a cubic curve if there are
// four. The points between the first and the last are control points.
void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points);
void ring(Ctx& c, Colour colour, double width, Vec2 at, double r);
void ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double angle = 0);
// Draws an arc that leads from the top of a ring clockwise. `share` is the part of the ring that is drawn, 0 to 1.
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double r, double share);
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double share);

// Draws an arrow with an open head, in the current lineWidth.
void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour = INK);

// Returns the largest multiple of `step` that isn't greater than x. Use it for the first column of a pattern that
// covers the visible area, so that the pattern stays in place when the area changes.
inline double snapped_down(double x, double step) { return std::floor(x / step) * step; }

}  // namespace tuft
