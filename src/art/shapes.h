// Stock shapes, as paths and filled at once.
#pragma once
#include <array>
#include <cmath>
#include <initializer_list>
#include <span>

#include "base/geometry.h"
#include "base/palette.h"
#include "canvas/ctx.h"

namespace tuft {

// ---- shapes; each begins a new path ----

// A rounded rectangle; nothing is drawn yet. Four radii: top left, top right, bottom right, bottom left.
void rounded_rect_path(Ctx& c, double x, double y, double w, double h, double r);
void rounded_rect_path(Ctx& c, double x, double y, double w, double h, const std::array<double, 4>& radii);
// A star around (x, y), a heart that hangs 1.2 s below it: both filled at once, and left as the path for an outline.
void star(Ctx& c, double x, double y, double r, int points = 5);
void heart(Ctx& c, double x, double y, double s);

// One cubic curve: start, two control points, end. Written as eight numbers: Curve{0, 0, 4, -6, 12, -6, 16, 0}.
struct Curve {
    Vec2 start, c1, c2, end;

    Vec2 at(double t) const;
    Vec2 direction(double t) const;  // as the curve runs, of length 1; (0, 0) where it stands still
};
// A tube along the curve, w0 wide at its start, which is flat or round, and w1 at its round end; nothing is drawn yet.
void tube_path(Ctx& c, const Curve& along, double w0, double w1, bool round_start = false);
// Half the width of that tube at t.
double tube_half_width(double w0, double w1, double t);

// Adds a line through these points to the current path.
void polyline_path(Ctx& c, std::span<const Vec2> points);
inline void polyline_path(Ctx& c, std::initializer_list<Vec2> points) { polyline_path(c, std::span(points.begin(), points.size())); }

// ---- filled at once: in the current fillStyle, or in a colour that changes nothing of the context but its path

void fill_disc(Ctx& c, Vec2 at, double r);
void fill_disc(Ctx& c, Colour colour, Vec2 at, double r);
void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double angle = 0);
void fill_oval(Ctx& c, Colour colour, Vec2 at, double rx, double ry, double angle = 0);
void fill_box(Ctx& c, const Rect& box, double r);
void fill_box(Ctx& c, Colour colour, const Rect& box, double r);

// ---- lines; colours and line settings stay as they were

// A line through two points, or a curve whose inner points are its controls: three are a quadratic curve, four a cubic one.
void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points);
// A circle or an oval, and the share of a circle that runs clockwise from its top: a dial that fills.
void ring(Ctx& c, Colour colour, double width, Vec2 at, double r);
void ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double angle = 0);
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double r, double share);
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double share);

// An arrow with an open head, in the current line width.
void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour = INK);

// The first place at or left of x where a pattern begins anew: so it stays where it is, however much of it is seen.
inline double snapped_down(double x, double step) { return std::floor(x / step) * step; }

}  // namespace tuft
