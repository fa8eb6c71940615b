/*
 * Provides the drawing tools that figures are built from. Some functions only leave a path for the
 * caller to paint, while others fill or stroke a mark at once. Shaded parts all pass through
 * shade_part, which fills the path, clips to it, and lets cel_shade lay a wash and three crescents
 * inside before the outline goes on top. The rest caches recordings by approximate transform and
 * eases a figure's turn from one side to the other.
 */
#include "figures/toolkit.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace tuft {

// ---- shapes ----

void rr(Ctx& c, double x, double y, double w, double h, double r) {
    c.beginPath();
    c.roundRect(x, y, w, h, r);
}

void rr(Ctx& c, double x, double y, double w, double h, const std::array<double, 4>& radii) {
    c.beginPath();
    c.roundRect(x, y, w, h, radii);
}

void star(Ctx& c, double x, double y, double r) {
    c.beginPath();
    for (int i = 0; i < 10; i++) {
        // The first corner points straight up. Corners follow every 36 degrees, alternating
        // between the full radius and 0.45 of it.
        const double angle = i * PI / 5 - PI / 2, reach = i % 2 ? 0.45 * r : r;
        c.lineTo(x + reach * std::cos(angle), y + reach * std::sin(angle));
    }
    c.closePath();
    c.fill();
}

// The notch lies at y + 0.3 s and the tip at y + 1.2 s, so (x, y) is just above the notch, not in
// the middle.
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
    // The derivative is zero where a control point coincides with its end of the curve; the zero
    // vector is then returned instead of dividing by zero.
    return length > 0 ? d * (1 / length) : d;
}

// The exponent keeps the tube near its first width for longer. From 10 to 2, the half width at t =
// 0.5 is about 3.5, where a linear taper would give 3. t must not be negative.
double tube_half_width(double w0, double w1, double t) { return (w0 + (w1 - w0) * std::pow(t, 1.4)) / 2; }

// Goes along one side, around the end, back along the stored far side, and optionally around the
// start.
void tube(Ctx& c, const Curve& along, double w0, double w1, bool round_start) {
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
        // Runs counterclockwise through `outward`, starting 90 degrees clockwise of it. That is
        // where the side just drawn stops, at both ends, because the start cap gets the reversed
        // direction.
        c.arc(at.x, at.y, r, angle + PI / 2, angle - PI / 2, true);
    };
    cap(along.end, along.direction(1), w1 / 2);
    for (int i = STEPS; i >= 0; i--) c.lineTo(far_side[i].x, far_side[i].y);
    if (round_start) cap(along.start, along.direction(0) * -1, w0 / 2);
    c.closePath();
}

// ---- plain marks ----

void oval(Ctx& c, Colour colour, double x, double y, double rx, double ry, double turn) {
    const Paint before = std::exchange(c.fillStyle, colour);
    c.beginPath();
    c.ellipse(x, y, rx, ry, turn, 0, TAU);
    c.fill();
    c.fillStyle = before;
}

// The number of points selects the curve: three give a quadratic one and four a cubic one. Any
// other number draws a straight line between the first two, so at least two are required. Colour
// and width are put back, but the current path is replaced.
void line(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points) {
    const Paint before = std::exchange(c.strokeStyle, colour);
    const double width_before = std::exchange(c.lineWidth, width);
    const Vec2* p = points.begin();
    c.beginPath();
    c.moveTo(p[0].x, p[0].y);
    if (points.size() == 3) c.quadraticCurveTo(p[1].x, p[1].y, p[2].x, p[2].y);
    else if (points.size() == 4) c.bezierCurveTo(p[1].x, p[1].y, p[2].x, p[2].y, p[3].x, p[3].y);
    else c.lineTo(p[1].x, p[1].y);
    c.stroke();
    c.strokeStyle = before;
    c.lineWidth = width_before;
}

// ---- shaded parts ----

namespace {

// A crescent is what a shape leaves bare of itself when it moves `by` band widths along the light.
struct Crescent {
    double by;
    Colour colour;
};
constexpr Crescent CRESCENTS[] = {
    {-1, "rgba(110,62,58,.17)"},    // the whole shadow along the lower right edge
    {-0.5, "rgba(110,62,58,.14)"},  // its darker rim
    {0.42, "rgba(255,248,236,.45)"} // light along the upper left edge
};

void shade_part(Ctx& c, const Drawing& path, const Paint& fill, std::optional<Colour> line, double y0, double y1, const PartStyle& style) {
    c.beginPath();
    path(c);
    const PathSnapshot shape = c.take_path();
    c.fillStyle = fill;
    c.fill();
    {
        // The clip must end with this block, or the outline below would lose its outer half.
        auto kept = c.scope();
        c.clip();
        if (style.pattern) style.pattern(c);
        // A pattern may have begun paths of its own. Both cel_shade and the later stroke work on
        // the current path, so the shape is set again.
        c.set_path(shape);
        cel_shade(c, y0, y1, style.bands);
    }
    if (style.outlined) {
        const Paint before = c.strokeStyle;
        if (line) c.strokeStyle = *line;
        c.stroke();
        c.strokeStyle = before;
    }
}

}  // namespace

// Expects the part's shape both as the current path and as the clip.
void cel_shade(Ctx& c, double y0, double y1, double bands) {
    CanvasGradient wash = c.createLinearGradient(0, y0, 0, y1);
    wash.addColorStop(0, "rgba(255,250,240,.16)");
    wash.addColorStop(0.5, "rgba(255,250,240,0)");
    wash.addColorStop(1, "rgba(110,62,58,.10)");
    c.fill_clip_minus({}, wash);

    // The light falls from the screen's upper left, however the part is turned or mirrored; the bands keep their width in the part's units.
    const double width = std::clamp(std::abs(y1 - y0) * 0.13, 1.1, 3.4) * bands;
    // Length, in the part's units, of a step of one pixel right and one down. At a plain scale of
    // 2 it is about 0.71, so a band 2.6 units wide needs a step of about 3.7 pixels on each axis.
    const double pixel = c.device_transform().inverse().turn({1, 1}).length();
    const std::vector<Polygon> shape = c.path_polys();
    std::vector<Polygon> moved = shape;
    for (const Crescent& crescent : CRESCENTS) {
        const double step = crescent.by * width / pixel;
        // Every point is computed from the unmoved shape, so the shifts of successive crescents
        // don't add up. A negative step moves the copy to the upper left and bares the lower right
        // edge.
        for (size_t i = 0; i < shape.size(); i++)
            for (size_t j = 0; j < shape[i].size(); j++) moved[i][j] = shape[i][j] + Vec2{step, step};
        c.fill_clip_minus(moved, crescent.colour);
    }
}

void shaded_part(Ctx& c, const Drawing& path, Colour fill, double y0, double y1, const PartStyle& style) {
    // Only an opaque fill gets an outline colour derived from it; otherwise the caller's
    // strokeStyle is used.
    shade_part(c, path, fill, fill.a == 1 ? std::optional(outline(fill)) : std::nullopt, y0, y1, style);
}

void shaded_part(Ctx& c, const Drawing& path, const CanvasGradient& fill, double y0, double y1, const PartStyle& style) {
    shade_part(c, path, fill, {}, y0, y1, style);
}

void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double a) {
    // Written as a negation so that NaN radii are rejected too.
    if (!(rx > 0 && ry > 0)) return;
    auto kept = c.scope();
    c.translate(x, y);
    c.scale(1, ry / rx);
    // For a = 0.2 the middle has opacity 0.3; from a third upward it stays at 0.5.
    const double middle = std::min(0.5, 1.5 * a);
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    fade.addColorStop(0, shadow(middle));
    fade.addColorStop(0.55, shadow(0.75 * middle));
    fade.addColorStop(1, shadow(0));
    c.fillStyle = fade;
    c.beginPath();
    c.arc(0, 0, rx, 0, TAU);
    c.fill();
}

// ---- drawings that are used again ----

// Which of the recordings of one drawing fits a transform: within a step the cache can place the same one. So a Fip that squashes, or tumbles,
// finds the drawings of all its steps again.
static uint64_t step_of(const Transform& t) {
    constexpr double SIZE = 0.05, TURN = 0.07;
    const auto size = [](double x, double y) { return std::floor(std::log(std::max(1e-9, std::hypot(x, y))) / SIZE); };
    // Sizes are compared on a logarithmic scale, in steps of about 5%: 1 and 1.04 share a step,
    // 1.06 is in the next. The lower bound keeps the logarithm finite for a flattened axis, and
    // the determinant's sign separates mirrored drawings.
    return hash_of(size(t.a, t.b), size(t.c, t.d), std::round(std::atan2(t.b, t.a) / TURN), t.determinant() < 0);
}

void recorded(Ctx& c, uint64_t key, const std::function<void()>& paint) {
    constexpr int KEEP = 1800;  // frames that an unused one stays
    c.cached(hash_of(key, step_of(c.device_transform())), paint, KEEP);
}

// ---- turning around ----

Turn turn_tween(double from_dir, double to_dir, double k) {
    // A direction of 0 counts as 1. Until k reaches 1 the result keeps the old direction and
    // reports eased progress; then it switches to the new one with progress 0.
    const int from = from_dir < 0 ? -1 : 1, to = to_dir < 0 ? -1 : 1;
    if (from == to || !(k > 0)) return {from, 0};
    if (k >= 1) return {to, 0};
    return {from, smoothstep(k)};
}

}  // namespace tuft
