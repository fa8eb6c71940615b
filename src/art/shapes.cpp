/*
 * Builds outlines on a canvas context and fills or strokes them, working out the points of stars,
 * hearts and tapering tubes itself. The context is the only state that the functions share. Filled
 * shapes leave their path behind, so a caller can go on to stroke or clip it. The fills that take
 * a colour wrap the plain fills in a helper that swaps the fillStyle, and the coloured lines and
 * rings pass a path builder to a second helper that does the same for strokes.
 */
#include "art/shapes.h"

#include <algorithm>

namespace tuft {

// ---- shapes ----

void rounded_rect_path(Ctx& c, double x, double y, double w, double h, double r) {
    c.beginPath();
    c.roundRect(x, y, w, h, r);
}

void rounded_rect_path(Ctx& c, double x, double y, double w, double h, const std::array<double, 4>& radii) {
    c.beginPath();
    c.roundRect(x, y, w, h, radii);
}

void star(Ctx& c, double x, double y, double r, int points) {
    constexpr double INNER_RADIUS = 0.45;  // radius of the corners between the tips, as a share of r
    c.beginPath();
    for (int i = 0; i < 2 * points; i++) {
        const bool is_tip = i % 2 == 0;
        // Tips and inner corners alternate at half steps, starting straight up. With 5 points, i =
        // 0 is a tip at −90°, i = 1 an inner corner at −54°, and i = 2 the next tip at −18°.
        const double angle = i * PI / points - PI / 2, radius = is_tip ? r : INNER_RADIUS * r;
        c.lineTo(x + radius * std::cos(angle), y + radius * std::sin(angle));
    }
    c.closePath();
    c.fill();
}

void heart(Ctx& c, double x, double y, double s) {
    c.beginPath();
    c.moveTo(x, y + 0.3 * s);
    // Starts in the notch between the lobes. The handles on both sides of (x − s, y + 0.2 s) are
    // vertical and equally long, so the two left curves join without a kink. The right half
    // mirrors them.
    c.bezierCurveTo(x, y - 0.3 * s, x - s, y - 0.3 * s, x - s, y + 0.2 * s);
    c.bezierCurveTo(x - s, y + 0.7 * s, x, y + s, x, y + 1.2 * s);
    c.bezierCurveTo(x, y + s, x + s, y + 0.7 * s, x + s, y + 0.2 * s);
    c.bezierCurveTo(x + s, y - 0.3 * s, x, y - 0.3 * s, x, y + 0.3 * s);
    c.fill();
}

// ---- curves and tubes ----

Vec2 Curve::at(double t) const {
    const double u = 1 - t;
    return start * (u * u * u) + c1 * (3 * u * u * t) + c2 * (3 * u * t * t) + end * (t * t * t);
}

Vec2 Curve::direction(double t) const {
    const double u = 1 - t;
    const Vec2 derivative = (c1 - start) * (3 * u * u) + (c2 - c1) * (6 * u * t) + (end - c2) * (3 * t * t);
    const double length = derivative.length();
    // The derivative is zero at t = 0 if c1 equals start, for example. Returning it as it is
    // avoids a division by zero, which would put NaN into the path.
    return length > 0 ? derivative * (1 / length) : derivative;
}

// The exponent above 1 keeps the width close to w0 at first and moves most of the change towards
// the end. From 10 to 4, the half width at t = 0.5 is about 3.86, not 3.5.
double tube_half_width(double w0, double w1, double t) { return (w0 + (w1 - w0) * std::pow(t, 1.4)) / 2; }

void tube_path(Ctx& c, const Curve& along, double w0, double w1, bool round_start) {
    constexpr int PIECES = 18;
    const auto round_end = [&](Vec2 at, Vec2 outward, double radius) {
        const double angle = std::atan2(outward.y, outward.x);
        // Runs anticlockwise from a quarter turn after `outward` to a quarter turn before it, so
        // the arc bulges outward. Its first point is where the side just drawn ends.
        c.arc(at.x, at.y, radius, angle + PI / 2, angle - PI / 2, true);
    };

    // Add one side of the tube from its start to its end, then the round end, and then the other side back to the
    // start.
    Vec2 other_side[PIECES + 1];
    c.beginPath();
    for (int i = 0; i <= PIECES; i++) {
        const double t = double(i) / PIECES;
        const Vec2 at = along.at(t), direction = along.direction(t);
        // The direction turned by 90°, clockwise on the screen. The round ends rely on this side
        // coming first.
        const Vec2 to_side = Vec2{-direction.y, direction.x} * tube_half_width(w0, w1, t);
        c.lineTo(at.x + to_side.x, at.y + to_side.y);
        other_side[i] = at - to_side;
    }
    round_end(along.end, along.direction(1), w1 / 2);
    // Going backwards keeps the outline from crossing itself.
    for (int i = PIECES; i >= 0; i--) c.lineTo(other_side[i].x, other_side[i].y);
    if (round_start) round_end(along.start, along.direction(0) * -1, w0 / 2);
    c.closePath();
}

void polyline_path(Ctx& c, std::span<const Vec2> points) {
    // Without this check, points[0] and subspan(1) would reach outside an empty span.
    if (points.empty()) return;
    c.moveTo(points[0].x, points[0].y);
    for (const Vec2& p : points.subspan(1)) c.lineTo(p.x, p.y);
}

// ---- filled shapes ----

void fill_disc(Ctx& c, Vec2 at, double r) {
    c.beginPath();
    c.arc(at.x, at.y, r, 0, TAU);
    c.fill();
}

void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double angle) {
    c.beginPath();
    c.ellipse(at.x, at.y, rx, ry, angle, 0, TAU);
    c.fill();
}

void fill_box(Ctx& c, const Rect& box, double r) {
    rounded_rect_path(c, box.x, box.y, box.w, box.h, r);
    c.fill();
}

// Sets the fillStyle to a colour, calls `fill`, and restores the old fillStyle.
template <class Fill>
static void with_fill_colour(Ctx& c, Colour colour, Fill&& fill) {
    // A Paint can also hold a gradient, so that is restored as well.
    const Paint previous = c.fillStyle;
    c.fillStyle = colour;
    fill();
    c.fillStyle = previous;
}

void fill_disc(Ctx& c, Colour colour, Vec2 at, double r) {
    with_fill_colour(c, colour, [&] { fill_disc(c, at, r); });
}
void fill_oval(Ctx& c, Colour colour, Vec2 at, double rx, double ry, double angle) {
    with_fill_colour(c, colour, [&] { fill_oval(c, at, rx, ry, angle); });
}
void fill_box(Ctx& c, Colour colour, const Rect& box, double r) {
    with_fill_colour(c, colour, [&] { fill_box(c, box, r); });
}

// ---- lines ----

// Strokes the path that `build_path` builds, and restores the old strokeStyle and lineWidth.
template <class BuildPath>
static void stroke_path(Ctx& c, Colour colour, double width, BuildPath&& build_path) {
    const Paint previous = c.strokeStyle;
    const double previous_width = c.lineWidth;
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.beginPath();
    build_path();
    c.stroke();
    c.strokeStyle = previous;
    c.lineWidth = previous_width;
}

void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points) {
    // Needs at least two points, because p[1] is read without a check.
    const Vec2* p = points.begin();
    stroke_path(c, colour, width, [&] {
        c.moveTo(p[0].x, p[0].y);
        if (points.size() == 3) c.quadraticCurveTo(p[1].x, p[1].y, p[2].x, p[2].y);
        else if (points.size() == 4) c.bezierCurveTo(p[1].x, p[1].y, p[2].x, p[2].y, p[3].x, p[3].y);
        else c.lineTo(p[1].x, p[1].y);
    });
}

void ring(Ctx& c, Colour colour, double width, Vec2 at, double r) {
    stroke_path(c, colour, width, [&] { c.arc(at.x, at.y, r, 0, TAU); });
}
void ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double angle) {
    stroke_path(c, colour, width, [&] { c.ellipse(at.x, at.y, rx, ry, angle, 0, TAU); });
}

void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double r, double share) {
    progress_ring(c, colour, width, at, r, r, share);
}
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double share) {
    if (share <= 0) return;
    constexpr double TOP = -PI / 2;
    // Limits the sweep to one full turn. A share of 0.25 ends at angle 0, the rightmost point.
    const double end = TOP + TAU * std::min(1.0, share);
    stroke_path(c, colour, width, [&] { c.ellipse(at.x, at.y, rx, ry, 0, TOP, end); });
}

void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour) {
    // HEAD_ANGLE is the angle between the arrow's shaft and each side of its head.
    constexpr double HEAD_LENGTH = 9, HEAD_ANGLE = 0.5;
    const auto kept = c.scoped_save();
    const double direction = std::atan2(to.y - from.y, to.x - from.x);
    c.strokeStyle = colour;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(to.x, to.y);
    // Both sides of the head run back from the tip. For an arrow from (0, 0) to (20, 0), they end
    // near (12.1, 4.3) and (12.1, −4.3). The head keeps its size however short the arrow is.
    for (const double angle : {direction - HEAD_ANGLE, direction + HEAD_ANGLE}) {
        c.moveTo(to.x, to.y);
        c.lineTo(to.x - HEAD_LENGTH * std::cos(angle), to.y - HEAD_LENGTH * std::sin(angle));
    }
    c.stroke();
}

}  // namespace tuft
