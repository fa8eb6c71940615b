#include "figures/rig/soft_part.h"

namespace tuft {

// ---- bending ----

Bend::Bend(const Joint& a, const Joint& b) : axis_start_(a.rest) {
    length_ = distance(a.rest, b.rest);
    axis_direction_ = (b.rest - a.rest) * (1 / length_);
    axis_normal_ = {-axis_direction_.y, axis_direction_.x};
    const Vec2 start_direction = Transform::rotation(a.angle) * axis_direction_;
    const Vec2 end_direction = Transform::rotation(b.angle) * axis_direction_;
    const double chord = distance(a.at, b.at);
    const Transform turn = Transform::rotation((b.angle - a.angle) / PIECES);
    Vec2 across = Transform::rotation(a.angle) * axis_normal_;
    for (int i = 0; i <= PIECES; i++) {
        // A cubic Hermite curve, defined by its two ends and its directions there.
        const double u = double(i) / PIECES, u2 = u * u, u3 = u2 * u;
        const Vec2 ends = a.at * (2 * u3 - 3 * u2 + 1) + b.at * (3 * u2 - 2 * u3);
        const Vec2 at = ends + start_direction * ((u3 - 2 * u2 + u) * chord) + end_direction * ((u3 - u2) * chord);
        curve_[size_t(i)] = {at, across * lerp(a.width_scale, b.width_scale, smoothstep(u))};
        across = turn * across;
    }
    unit_before_ = start_direction * a.length_scale;
    unit_after_ = end_direction * b.length_scale;
}

Vec2 Bend::operator()(Vec2 point) const {
    const double along = dot(point - axis_start_, axis_direction_), across = dot(point - axis_start_, axis_normal_);
    if (along <= 0) return curve_.front().at + unit_before_ * along + curve_.front().across * across;
    if (along >= length_) return curve_.back().at + unit_after_ * (along - length_) + curve_.back().across * across;
    const double position = along / length_ * PIECES;
    const size_t i = std::min(size_t(position), size_t(PIECES - 1));
    const double t = position - double(i);
    const CurvePoint &a = curve_[i], &b = curve_[i + 1];
    return a.at * (1 - t) + b.at * t + (a.across * (1 - t) + b.across * t) * across;
}

// ---- tubes ----

namespace {

struct CrossSection {
    Vec2 at;
    Vec2 ahead;        // direction of the tube, with length 1
    Vec2 half_widths;  // distances from the middle to the left side (x) and to the right side (y)
};

void add_cross_section(Sides& sides, const CrossSection& section) {
    const Vec2 to_left = {section.ahead.y, -section.ahead.x};
    sides.left.push_back(section.at + to_left * section.half_widths.x);
    sides.right.push_back(section.at - to_left * section.half_widths.y);
}

constexpr int ROUND_END_PIECES = 4;  // number of pieces into which a round end is divided

// Adds a cross section of a tube's round end. `i` is its number, counted from the narrowest one at the tip, which is 1.
// `edge` is the cross section at which the round end begins. `direction` is −1 at the start of the tube, and 1 at its
// end.
void add_round_end_section(Sides& sides, const CrossSection& edge, int i, double direction) {
    const double angle = i * PI / 2 / ROUND_END_PIECES;
    const double radius = std::min(edge.half_widths.x, edge.half_widths.y);
    const Vec2 at = edge.at + edge.ahead * (direction * radius * std::cos(angle));
    add_cross_section(sides, {at, edge.ahead, edge.half_widths * std::sin(angle)});
}

}  // namespace

void build_tube(std::span<const Vec2> points, int pieces, FunctionRef<Vec2(double t)> half_widths, Sides& sides) {
    sides.clear();
    const size_t last = points.size() - 1;
    for (size_t i = 0; i < last; i++) {
        const bool is_last = i + 1 == last;
        // Follow a Catmull-Rom spline from a to b. `before` and `after` are the points next to them.
        const Vec2 a = points[i], b = points[i + 1];
        const Vec2 before = points[i ? i - 1 : 0], after = points[std::min(i + 2, last)];
        const Vec2 linear = b - before, quadratic = before * 2 - a * 5 + b * 4 - after;
        const Vec2 cubic = a * 3 - before - b * 3 + after;
        // After the last piece of the tube, `is_last` adds one more cross section at its end.
        for (int piece = 0; piece < pieces + is_last; piece++) {
            const double t = double(piece) / pieces, t2 = t * t, t3 = t2 * t;
            const Vec2 spline_point = (a * 2 + linear * t + quadratic * t2 + cubic * t3) * 0.5;
            const Vec2 spline_derivative = linear + quadratic * (2 * t) + cubic * (3 * t2);
            const Vec2 ahead = spline_derivative * (1 / std::max(1e-9, spline_derivative.length()));
            const CrossSection section = {spline_point, ahead, half_widths((double(i) + t) / double(last))};

            const bool is_tube_start = i == 0 && piece == 0, is_tube_end = piece == pieces;
            if (is_tube_start)
                for (int k = 1; k < ROUND_END_PIECES; k++) add_round_end_section(sides, section, k, -1);
            add_cross_section(sides, section);
            if (is_tube_end)
                for (int k = ROUND_END_PIECES - 1; k > 0; k--) add_round_end_section(sides, section, k, 1);
        }
    }
}

// ---- fur ----

// Fills the band that a shape uncovers when it is moved by `offset`. The band consists of crescents between the shape's
// edge and its moved edge. `is_closed` is false if `edge` is only a part of the shape's outline.
static void fill_crescent(Ctx& c, std::span<const Vec2> edge, bool is_closed, Vec2 offset, Colour colour) {
    thread_local std::vector<Vec2> old_edge, moved_edge;
    const size_t n = edge.size(), line_count = is_closed ? n : n - 1;
    const auto is_uncovered = [&](size_t line) {
        return cross(offset, edge[(line + 1) % n] - edge[line % n]) < 0;
    };
    // If the edge is closed, don't begin in the middle of a crescent, which would cut the crescent in two.
    size_t line = 0;
    while (is_closed && line < n && is_uncovered(line)) line++;

    const size_t end = line + line_count;
    while (line < end) {
        const size_t first = line;
        while (line < end && is_uncovered(line)) line++;
        if (line > first) {
            old_edge.clear();
            moved_edge.clear();
            for (size_t i = first; i <= line; i++) {
                old_edge.push_back(edge[i % n]);
                moved_edge.push_back(edge[i % n] + offset);
            }
            c.fill_strip(old_edge, moved_edge, colour);
        }
        line++;  // skip the covered line after the crescent
    }
}

// Fills a part so that both of its sides are antialiased. A single call of Ctx::fill_strip smooths only one side. That
// is enough if an outline covers the other side.
static void fill_with_smooth_sides(Ctx& c, std::span<const Vec2> left, std::span<const Vec2> right, Colour colour) {
    thread_local std::vector<Vec2> middle;
    middle.clear();
    for (size_t i = 0; i < left.size(); i++) middle.push_back((left[i] + right[i]) * 0.5);
    c.fill_strip(middle, left, colour);
    c.fill_strip(middle, right, colour);
}

// Draws the same bands of shade and light along an edge as cel_shade.
static void shade_edge(Ctx& c, std::span<const Vec2> edge, bool is_closed, const FurStyle& style) {
    // The direction from the upper left to the lower right of the screen, in the units of the figure, which may be
    // turned.
    const Vec2 diagonal = c.device_transform().inverse().map_vector({1, 1});
    const double band_width = std::clamp(style.thickness * 0.13, 1.1, 3.4);
    const Vec2 band = diagonal * (band_width / diagonal.length());
    const Colour light = Colour("rgba(255,248,236,.45)").with_scaled_alpha(float(style.highlight));
    fill_crescent(c, edge, is_closed, band * -1, "rgba(110,62,58,.17)");
    fill_crescent(c, edge, is_closed, band * -0.5, "rgba(110,62,58,.14)");
    fill_crescent(c, edge, is_closed, band * 0.42, light);
}

void draw_fur(Ctx& c, const Sides& sides, Colour colour, const FurStyle& style) {
    const size_t hidden = size_t(style.visible_from * double(sides.left.size()));
    const std::span left = std::span(sides.left).subspan(hidden), right = std::span(sides.right).subspan(hidden);

    // fill_strip(right, left, …) smooths the left side, where the outline may begin late. If the outline also ends
    // early, a piece of the right side has no outline, and must be smooth, too.
    if (style.line_to == 1) c.fill_strip(right, left, colour);
    else fill_with_smooth_sides(c, left, right, colour);
    if (style.paint_marks) style.paint_marks();
    if (style.shade > 0) c.fill_strip(right, left, INK.with_alpha(float(style.shade)));

    thread_local std::vector<Vec2> outline;
    outline.assign(left.begin(), left.end());
    outline.insert(outline.end(), right.rbegin(), right.rend());
    const size_t from = size_t(style.line_from * double(outline.size()));
    const size_t to = size_t(style.line_to * double(outline.size()));
    if (from + 1 >= to) return;
    const std::span edge = std::span(outline).subspan(from, to - from);
    const bool is_closed = edge.size() == outline.size() && !hidden;
    shade_edge(c, edge, is_closed, style);
    c.strokeStyle = mix(style.line_colour.value_or(outline_colour(colour)), INK, style.shade);
    c.beginPath();
    polyline_path(c, edge);
    if (is_closed) c.closePath();
    c.stroke();
}

// ---- soft parts ----

Picture record_in_current_units(Ctx& c, DrawFunctionRef paint) {
    Picture picture = c.record(paint);
    picture.pixels_to_units = c.device_transform().inverse();
    return picture;
}

// Returns the polygon of a path, in units.
static Polygon polygon_of(Ctx& c, DrawFunctionRef path) {
    constexpr double PIXELS_PER_UNIT = 3;  // the larger this is, the more finely curves are divided
    const auto kept = c.scoped_save();
    c.set_device_transform(Transform::scaling(PIXELS_PER_UNIT));
    c.beginPath();
    path(c);
    Polygon shape = c.path_polygons().at(0);
    for (Vec2& p : shape) p = p * (1 / PIXELS_PER_UNIT);
    return shape;
}

namespace {

struct Range {
    double min = 1e9, max = -1e9;

    void add(double value) {
        min = std::min(min, value);
        max = std::max(max, value);
    }
};

// Returns the lowest and the highest y at which the edges of a polygon cross this x.
Range y_range_at(const Polygon& shape, double x) {
    Range range;
    for (size_t i = 0; i < shape.size(); i++) {
        const Vec2 p = shape[i], q = shape[(i + 1) % shape.size()];
        const bool crosses = (p.x < x) != (q.x < x);
        if (crosses) range.add(lerp(p.y, q.y, (x - p.x) / (q.x - p.x)));
    }
    return range;
}

}  // namespace

SoftPart make_soft_part(Ctx& c, Colour colour, DrawFunctionRef path, DrawFunctionRef marks, Vec2 a, Vec2 b,
                        int slices) {
    // Turn the shape so that x runs along its axis, and y across it.
    Polygon shape = polygon_of(c, path);
    const Vec2 along = (b - a) * (1 / distance(a, b)), across{-along.y, along.x};
    Range length;
    for (Vec2& p : shape) {
        p = p - a;
        p = {dot(p, along), dot(p, across)};
        length.add(p.x);
    }

    SoftPart part;
    part.colour = colour;
    for (int i = 0; i <= slices; i++) {
        const double share = 0.5 - 0.5 * std::cos(PI * i / slices);  // slices are thinner toward the round ends
        const double x = lerp(length.min + 0.01, length.max - 0.01, share);
        const Range y = y_range_at(shape, x);
        part.sides.left.push_back(a + along * x + across * y.min);
        part.sides.right.push_back(a + along * x + across * y.max);
    }
    part.marks = record_marks(c, part.sides, marks);
    return part;
}

Picture record_marks(Ctx& c, const Sides& part, DrawFunctionRef marks) {
    // The clip is coarse, because markings with fewer edges are cheaper to bend. The outline of the part hides that.
    constexpr size_t CLIP_PIECES = 10;  // number of straight lines on each side of the clip
    constexpr double OVERLAP = 0.4;     // units by which the clip is wider than the part, so that no gap is visible
    return record_in_current_units(c, [&](Ctx& c) {
        c.lineCap = Cap::round;
        c.beginPath();
        const auto corner = [&](const std::vector<Vec2>& side, const std::vector<Vec2>& opposite_side, size_t piece) {
            const size_t i = piece * (side.size() - 1) / CLIP_PIECES;
            const Vec2 outward = side[i] - opposite_side[i];
            const Vec2 p = side[i] + outward * (OVERLAP / std::max(1e-9, outward.length()));
            c.lineTo(p.x, p.y);
        };
        for (size_t piece = 0; piece <= CLIP_PIECES; piece++) corner(part.left, part.right, piece);
        for (size_t piece = CLIP_PIECES + 1; piece-- > 0;) corner(part.right, part.left, piece);
        c.closePath();
        c.clip();
        marks(c);
    });
}

void draw_marks(Ctx& c, const Picture& marks, const Bend& bend, double alpha, std::optional<double> mirror_height) {
    const auto kept = c.scoped_save();
    c.globalAlpha *= alpha;
    c.draw_bent(marks, [&](std::span<Vec2> points) {
        for (Vec2& p : points) p = bend({p.x, mirror_height ? *mirror_height - p.y : p.y});
    });
}

// Returns the bent outline of a part. The next call overwrites it.
static const Sides& bent_sides(const SoftPart& part, const Bend& bend) {
    thread_local Sides bent;
    bent.clear();
    for (const Vec2 point : part.sides.left) bent.left.push_back(bend(point));
    for (const Vec2 point : part.sides.right) bent.right.push_back(bend(point));
    return bent;
}

void draw_soft_part(Ctx& c, const SoftPart& part, const Bend& bend, FurStyle style) {
    if (!style.paint_marks) style.paint_marks = [&] { draw_marks(c, part.marks, bend); };
    draw_fur(c, bent_sides(part, bend), part.colour, style);
}

void draw_outline_behind(Ctx& c, const SoftPart& part, const Bend& wider_bend) {
    const Sides& bent = bent_sides(part, wider_bend);
    fill_with_smooth_sides(c, bent.left, bent.right, outline_colour(part.colour));
}

}  // namespace tuft
