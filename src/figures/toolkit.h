// What makes all of the game's drawn things look alike: one warm palette, one ink, one light from the upper left, and a few stock shapes.
//
//     shaded_part(c, [](Ctx& c) { c.ellipse(0, 0, 12, 9, 0, 0, TAU); }, "#F2A65A", -9, 9);
//
// Colours mix with mix() of base/colour.h.
#pragma once
#include <array>
#include <cmath>
#include <functional>
#include <initializer_list>

#include "base/colour.h"
#include "base/geometry.h"
#include "canvas/ctx.h"

namespace tuft {

// ---- colours ----

inline constexpr Colour INK = "#4A3440";  // every outline leans toward it

struct Style {
    Colour cream = "#FFF6EC", wall = "#F6E3D3", wallDeep = "#E8CDB8", floor = "#E7B497", floorDeep = "#CF9479";
    Colour mint = "#BFE5D3", mintDeep = "#8CCBB0", rose = "#F4B3B0", roseDeep = "#E58A8C";
    Colour butter = "#FFD97A", butterDeep = "#F2B544", sky = "#BFE3F5", skyDeep = "#7CC2E8";
    Colour lilac = "#E3D3EE", lilacDeep = "#B79BD0", plum = "#7A4A7E", plumDeep = "#5A3260";
    Colour ink = INK;
    double lineW = 1.6;  // outlines of figures, in the units of the figure
};
inline constexpr Style STYLE_D;

// The colour of every shadow in the game.
constexpr Colour shadow(double alpha) { return {110 / 255.f, 62 / 255.f, 58 / 255.f, float(alpha)}; }
// The line around something filled with this colour.
constexpr Colour outline(Colour fill, double t = 0.55) { return mix(fill, INK, t); }

// ---- shapes; each begins a new path ----

// A rounded rectangle; nothing is drawn yet. Four radii: top left, top right, bottom right, bottom left.
void rr(Ctx& c, double x, double y, double w, double h, double r);
void rr(Ctx& c, double x, double y, double w, double h, const std::array<double, 4>& radii);
// A five-pointed star around (x, y), a heart that hangs 1.2 s below it: both filled at once, and left as the path for an outline.
void star(Ctx& c, double x, double y, double r);
void heart(Ctx& c, double x, double y, double s);

// One cubic curve: start, two control points, end. Written as eight numbers: Curve{0, 0, 4, -6, 12, -6, 16, 0}.
struct Curve {
    Vec2 start, c1, c2, end;

    Vec2 at(double t) const;
    Vec2 direction(double t) const;  // as the curve runs, of length 1; (0, 0) where it stands still
};
// A tube along the curve, w0 wide at its start, which is flat or round, and w1 at its round end; nothing is drawn yet.
void tube(Ctx& c, const Curve& along, double w0, double w1, bool round_start = false);
// Half the width of that tube at t.
double tube_half_width(double w0, double w1, double t);

// ---- plain marks; colours and line settings stay as they were ----

// A filled oval, turned by `turn`.
void oval(Ctx& c, Colour colour, double x, double y, double rx, double ry, double turn = 0);
inline void dot(Ctx& c, Colour colour, double x, double y, double r) { oval(c, colour, x, y, r, r); }
// A line through two points, or a curve whose inner points are its controls: three are a quadratic curve, four a cubic one.
void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points);

// ---- shaded parts ----

using Drawing = std::function<void(Ctx&)>;

struct PartStyle {
    Drawing pattern = {};  // painted on the part, under its shading and cut to its shape
    bool outlined = true;  // a line in outline(fill), or in the current strokeStyle where the fill is no plain opaque colour
    double bands = 1;      // width of the shadow and light along the edges
};
// Fills what `path` builds, lets light fall on it, darkens it toward y1 (or toward y0, when that is the lower one) and outlines it.
// The shape stays the path and `fill` the fillStyle.
void shaded_part(Ctx& c, const Drawing& path, Colour fill, double y0, double y1, const PartStyle& style = {});
void shaded_part(Ctx& c, const Drawing& path, const CanvasGradient& fill, double y0, double y1, const PartStyle& style = {});
// The shading alone, of the shape that is the path: needs a clip to that shape.
void cel_shade(Ctx& c, double y0, double y1, double bands = 1);

// A soft round shadow on the floor.
void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double a = 0.16);

// ---- drawings that are used again ----

// The nearest multiple of `step`: what moves all the time is recorded in steps, so that its drawings come round soon.
inline double snapped(double v, double step) { return std::round(v / step) * step; }
// Draws a part from its recording; `paint` is called where there is none yet. `key` holds all that changes its look but size and turn.
void recorded(Ctx& c, uint64_t key, const std::function<void()>& paint);

// ---- turning around ----

// What a figure shows on its way from one facing to another (−1 left, else right), k being 0 at the start and 1 at the end of the turn.
struct Turn {
    int dir = 1;      // where it still faces
    double turn = 0;  // how far it has turned away from there: 0 to 1
};
Turn turn_tween(double from_dir, double to_dir, double k);

}  // namespace tuft
