#include "art/shapes.h"

#include <algorithm>
#include <utility>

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
    c.beginPath();
    for (int i = 0; i < 2 * points; i++) {
        const double angle = i * PI / points - PI / 2, reach = i % 2 ? 0.45 * r : r;
        c.lineTo(x + reach * std::cos(angle), y + reach * std::sin(angle));
    }
    c.closePath();
    c.fill();
}

void heart(Ctx& c, double x, double y, double s) {
    c.beginPath();
    c.moveTo(x, y + 0.3 * s);
    c.bezierCurveTo(x, y - 0.3 * s, x - s, y - 0.3 * s, x - s, y + 0.2 * s);
    c.bezierCurveTo(x - s, y + 0.7 * s, x, y + s, x, y + 1.2 * s);
    c.bezierCurveTo(x, y + s, x + s, y + 0.7 * s, x + s, y + 0.2 * s);
    c.bezierCurveTo(x + s, y - 0.3 * s, x, y - 0.3 * s, x, y + 0.3 * s);
    c.fill();
}

Vec2 Curve::at(double t) const {
    const double u = 1 - t;
    return start * (u * u * u) + c1 * (3 * u * u * t) + c2 * (3 * u * t * t) + end * (t * t * t);
}

Vec2 Curve::direction(double t) const {
    const double u = 1 - t;
    const Vec2 d = (c1 - start) * (3 * u * u) + (c2 - c1) * (6 * u * t) + (end - c2) * (3 * t * t);
    const double length = d.length();
    return length > 0 ? d * (1 / length) : d;
}

double tube_half_width(double w0, double w1, double t) { return (w0 + (w1 - w0) * std::pow(t, 1.4)) / 2; }

void tube_path(Ctx& c, const Curve& along, double w0, double w1, bool round_start) {
    constexpr int STEPS = 18;
    Vec2 far_side[STEPS + 1];
    c.beginPath();
    for (int i = 0; i <= STEPS; i++) {
        const double t = double(i) / STEPS, half = tube_half_width(w0, w1, t);
        const Vec2 at = along.at(t), ahead = along.direction(t), across = Vec2{-ahead.y, ahead.x} * half;
        c.lineTo(at.x + across.x, at.y + across.y);
        far_side[i] = at - across;
    }
    const auto cap = [&](Vec2 at, Vec2 outward, double r) {
        const double angle = std::atan2(outward.y, outward.x);
        c.arc(at.x, at.y, r, angle + PI / 2, angle - PI / 2, true);
    };
    cap(along.end, along.direction(1), w1 / 2);
    for (int i = STEPS; i >= 0; i--) c.lineTo(far_side[i].x, far_side[i].y);
    if (round_start) cap(along.start, along.direction(0) * -1, w0 / 2);
    c.closePath();
}

void polyline_path(Ctx& c, std::span<const Vec2> points) {
    for (const Vec2& p : points) &p == points.data() ? c.moveTo(p.x, p.y) : c.lineTo(p.x, p.y);
}

// ---- filled at once ----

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

template <class Fill>
static void in_colour(Ctx& c, Colour colour, Fill&& fill) {
    const Paint before = std::exchange(c.fillStyle, colour);
    fill();
    c.fillStyle = before;
}

void fill_disc(Ctx& c, Colour colour, Vec2 at, double r) {
    in_colour(c, colour, [&] { fill_disc(c, at, r); });
}
void fill_oval(Ctx& c, Colour colour, Vec2 at, double rx, double ry, double angle) {
    in_colour(c, colour, [&] { fill_oval(c, at, rx, ry, angle); });
}
void fill_box(Ctx& c, Colour colour, const Rect& box, double r) {
    in_colour(c, colour, [&] { fill_box(c, box, r); });
}

// ---- lines ----

template <class Path>
static void stroked(Ctx& c, Colour colour, double width, Path&& path) {
    const Paint before = std::exchange(c.strokeStyle, colour);
    const double width_before = std::exchange(c.lineWidth, width);
    c.beginPath();
    path();
    c.stroke();
    c.strokeStyle = before;
    c.lineWidth = width_before;
}

void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points) {
    const Vec2* p = points.begin();
    stroked(c, colour, width, [&] {
        c.moveTo(p[0].x, p[0].y);
        if (points.size() == 3) c.quadraticCurveTo(p[1].x, p[1].y, p[2].x, p[2].y);
        else if (points.size() == 4) c.bezierCurveTo(p[1].x, p[1].y, p[2].x, p[2].y, p[3].x, p[3].y);
        else c.lineTo(p[1].x, p[1].y);
    });
}

void ring(Ctx& c, Colour colour, double width, Vec2 at, double r) {
    stroked(c, colour, width, [&] { c.arc(at.x, at.y, r, 0, TAU); });
}
void ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double angle) {
    stroked(c, colour, width, [&] { c.ellipse(at.x, at.y, rx, ry, angle, 0, TAU); });
}
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double r, double share) {
    progress_ring(c, colour, width, at, r, r, share);
}
void progress_ring(Ctx& c, Colour colour, double width, Vec2 at, double rx, double ry, double share) {
    if (share > 0) stroked(c, colour, width, [&] { c.ellipse(at.x, at.y, rx, ry, 0, -PI / 2, -PI / 2 + TAU * std::min(1.0, share)); });
}

void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour) {
    const auto kept = c.scoped_save();
    const double way = std::atan2(to.y - from.y, to.x - from.x);
    c.strokeStyle = colour;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(to.x, to.y);
    for (const double side : {-0.5, 0.5}) {
        c.moveTo(to.x, to.y);
        c.lineTo(to.x - 9 * std::cos(way + side), to.y - 9 * std::sin(way + side));
    }
    c.stroke();
}

}  // namespace tuft
