#include "figures/rig/soft_part.h"

namespace tuft {

// ---- bending ----

Bend::Bend(const Joint& a, const Joint& b) : rest_(a.rest) {
    length_ = distance(a.rest, b.rest);
    along_ = (b.rest - a.rest) * (1 / length_);
    across_ = {-along_.y, along_.x};
    const double chord = distance(a.at, b.at);
    const Vec2 leave = Transform::rotation(a.angle) * along_, arrive = Transform::rotation(b.angle) * along_;
    const Transform onward = Transform::rotation((b.angle - a.angle) / STEPS);
    Vec2 out = Transform::rotation(a.angle) * across_;
    for (int i = 0; i <= STEPS; i++) {
        const double u = double(i) / STEPS, u2 = u * u, u3 = u2 * u;
        const Vec2 at = a.at * (2 * u3 - 3 * u2 + 1) + b.at * (3 * u2 - 2 * u3) + leave * ((u3 - 2 * u2 + u) * chord) + arrive * ((u3 - u2) * chord);
        steps_[size_t(i)] = {at, out * lerp(a.width_scale, b.width_scale, smoothstep(u))};
        out = onward * out;
    }
    before_ = leave * a.length_scale;
    after_ = arrive * b.length_scale;
}

Vec2 Bend::operator()(Vec2 p) const {
    const double s = dot(p - rest_, along_), out = dot(p - rest_, across_);
    if (s <= 0) return steps_.front().at + before_ * s + steps_.front().across * out;
    if (s >= length_) return steps_.back().at + after_ * (s - length_) + steps_.back().across * out;
    const double place = s / length_ * STEPS;
    const size_t i = std::min(size_t(place), size_t(STEPS - 1));
    const double t = place - double(i);
    const Step &a = steps_[i], &b = steps_[i + 1];
    return a.at * (1 - t) + b.at * t + (a.across * (1 - t) + b.across * t) * out;
}

// ---- painting ----

void build_tube(std::span<const Vec2> points, int pieces, FunctionRef<Vec2(double t)> half, Sides& sides) {
    constexpr int CAP = 4;
    const size_t last = points.size() - 1;
    const auto slice = [&](Vec2 at, Vec2 ahead, Vec2 reach) {
        sides.left.push_back(at + Vec2{ahead.y, -ahead.x} * reach.x);
        sides.right.push_back(at - Vec2{ahead.y, -ahead.x} * reach.y);
    };
    const auto cap = [&](Vec2 at, Vec2 ahead, Vec2 reach, int k, double way) {
        const double angle = k * PI / 2 / CAP;
        slice(at + ahead * (way * std::min(reach.x, reach.y) * std::cos(angle)), ahead, reach * std::sin(angle));
    };
    sides.clear();
    for (size_t i = 0; i < last; i++)
        for (int k = 0; k < pieces + (i + 1 == last); k++) {
            const Vec2 before = points[i ? i - 1 : 0], a = points[i], b = points[i + 1], after = points[std::min(i + 2, last)];
            const double t = double(k) / pieces, t2 = t * t, t3 = t2 * t;
            const Vec2 at = (a * 2 + (b - before) * t + (before * 2 - a * 5 + b * 4 - after) * t2 + (a * 3 - before - b * 3 + after) * t3) * 0.5;
            const Vec2 way = (b - before) + (before * 2 - a * 5 + b * 4 - after) * (2 * t) + (a * 3 - before - b * 3 + after) * (3 * t2);
            const Vec2 ahead = way * (1 / std::max(1e-9, way.length())), reach = half((double(i) + t) / double(last));
            if (i == 0 && k == 0)
                for (int c = 1; c < CAP; c++) cap(at, ahead, reach, c, -1);
            slice(at, ahead, reach);
            if (k == pieces)
                for (int c = CAP - 1; c > 0; c--) cap(at, ahead, reach, c, 1);
        }
}

// What the shape leaves bare of itself when it moves by `step`: strips between its edge on that side and the same edge, moved. An open edge is a part
// of the shape's.
static void fill_crescent(Ctx& c, std::span<const Vec2> edge, bool closed, Vec2 step, Colour colour) {
    thread_local std::vector<Vec2> still, moved;
    const size_t n = edge.size(), pieces = closed ? n : n - 1;
    const auto bare = [&](size_t i) { return cross(step, edge[(i + 1) % n] - edge[i % n]) < 0; };
    size_t start = 0;
    while (closed && start < n && bare(start)) start++;
    for (size_t i = start, end; i < start + pieces; i = end + 1) {
        for (end = i; end < start + pieces && bare(end);) end++;
        if (end == i) continue;
        still.clear();
        moved.clear();
        for (size_t k = i; k <= end; k++) {
            still.push_back(edge[k % n]);
            moved.push_back(edge[k % n] + step);
        }
        c.fill_strip(still, moved, colour);
    }
}

// Soft along both sides, as no line will cover them.
static void fill_bare(Ctx& c, std::span<const Vec2> one, std::span<const Vec2> other, Colour colour) {
    thread_local std::vector<Vec2> middle;
    middle.clear();
    for (size_t i = 0; i < one.size(); i++) middle.push_back((one[i] + other[i]) * 0.5);
    c.fill_strip(middle, one, colour);
    c.fill_strip(middle, other, colour);
}

void paint_fur(Ctx& c, const Sides& sides, Colour colour, const FurStyle& style) {
    const size_t left_out = size_t(style.visible_from * double(sides.left.size()));
    const std::span one = std::span(sides.left).subspan(left_out), other = std::span(sides.right).subspan(left_out);
    thread_local std::vector<Vec2> around;
    around.assign(one.begin(), one.end());
    around.insert(around.end(), other.rbegin(), other.rend());

    // A strip's far edge is the smooth one: that is the side on which a line that begins late leaves it bare.
    if (style.line_to == 1) c.fill_strip(other, one, colour);
    else fill_bare(c, one, other, colour);
    if (style.paint_marks) style.paint_marks();
    if (style.shade > 0) c.fill_strip(other, one, INK.with_alpha(float(style.shade)));

    const size_t from = size_t(style.line_from * double(around.size())), to = size_t(style.line_to * double(around.size()));
    if (from + 1 >= to) return;
    const std::span edge = std::span(around).subspan(from, to - from);
    const bool closed = edge.size() == around.size() && !left_out;
    const Vec2 diagonal = c.device_transform().inverse().map_vector({1, 1});
    const Vec2 band = diagonal * (std::clamp(style.thickness * 0.13, 1.1, 3.4) / diagonal.length());
    fill_crescent(c, edge, closed, band * -1, "rgba(110,62,58,.17)");
    fill_crescent(c, edge, closed, band * -0.5, "rgba(110,62,58,.14)");
    fill_crescent(c, edge, closed, band * 0.42, Colour("rgba(255,248,236,.45)").with_scaled_alpha(float(style.highlight)));
    c.strokeStyle = mix(style.line_colour.value_or(outline_colour(colour)), INK, style.shade);
    c.beginPath();
    polyline_path(c, edge);
    if (closed) c.closePath();
    c.stroke();
}

Picture record_in_current_units(Ctx& c, DrawFunctionRef paint) {
    Picture picture = c.record(paint);
    picture.recorded_base_inverse = c.device_transform().inverse();
    return picture;
}

SoftPart make_soft_part(Ctx& c, Colour colour, DrawFunctionRef path, DrawFunctionRef marks, Vec2 a, Vec2 b, int slices) {
    constexpr double FINE = 3;  // pixels a unit: how closely the outline follows its curves
    SoftPart part;
    part.colour = colour;
    Polygon shape;
    {
        auto kept = c.scoped_save();
        c.set_device_transform(Transform::scaling(FINE));
        c.beginPath();
        path(c);
        shape = c.path_polygons().at(0);
    }
    const Vec2 along = (b - a) * (1 / distance(a, b)), across{-along.y, along.x};
    double first = 1e9, last = -1e9;
    for (Vec2& p : shape) {
        p = p * (1 / FINE) - a;
        p = {dot(p, along), dot(p, across)};
        first = std::min(first, p.x), last = std::max(last, p.x);
    }
    // Slices are thin at the ends, which are round.
    for (int i = 0; i <= slices; i++) {
        const double s = lerp(first + 0.01, last - 0.01, 0.5 - 0.5 * std::cos(PI * i / slices));
        double low = 1e9, high = -1e9;
        for (size_t k = 0; k < shape.size(); k++) {
            const Vec2 p = shape[k], q = shape[(k + 1) % shape.size()];
            if ((p.x < s) == (q.x < s)) continue;
            const double y = lerp(p.y, q.y, (s - p.x) / (q.x - p.x));
            low = std::min(low, y), high = std::max(high, y);
        }
        part.sides.left.push_back(a + along * s + across * low);
        part.sides.right.push_back(a + along * s + across * high);
    }
    part.marks = record_marks(c, part.sides, marks);
    return part;
}

Picture record_marks(Ctx& c, const Sides& part, DrawFunctionRef marks) {
    constexpr size_t CORNERS = 10;  // on each side: the line around the part covers the rest, and marks cut by few edges bend at less cost
    constexpr double OVER = 0.4;    // so that nothing of the part shows between its marks and those of the part below
    return record_in_current_units(c, [&](Ctx& c) {
        c.lineCap = Cap::round;
        c.beginPath();
        const auto corner = [&](const std::vector<Vec2>& side, const std::vector<Vec2>& across, size_t i) {
            i = i * (side.size() - 1) / CORNERS;
            const Vec2 way = side[i] - across[i], p = side[i] + way * (OVER / std::max(1e-9, way.length()));
            c.lineTo(p.x, p.y);
        };
        for (size_t i = 0; i <= CORNERS; i++) corner(part.left, part.right, i);
        for (size_t i = CORNERS + 1; i-- > 0;) corner(part.right, part.left, i);
        c.closePath();
        c.clip();
        marks(c);
    });
}

void draw_marks(Ctx& c, const Picture& marks, const Bend& bend, double alpha, std::optional<double> over) {
    auto kept = c.scoped_save();
    c.globalAlpha *= alpha;
    c.draw_bent(marks, [&](std::span<Vec2> points) {
        for (Vec2& p : points) p = bend({p.x, over ? *over - p.y : p.y});
    });
}

static const Sides& bent_sides(const SoftPart& part, const Bend& bend, size_t every = 1) {
    thread_local Sides bent;
    bent.clear();
    for (size_t i = 0; i < part.sides.left.size(); i += every) {
        bent.left.push_back(bend(part.sides.left[i]));
        bent.right.push_back(bend(part.sides.right[i]));
    }
    return bent;
}

void draw_soft_part(Ctx& c, const SoftPart& part, const Bend& bend, FurStyle style) {
    const Sides& bent = bent_sides(part, bend);
    if (!style.paint_marks) style.paint_marks = [&] { draw_marks(c, part.marks, bend); };
    paint_fur(c, bent, part.colour, style);
}

void draw_outline_behind(Ctx& c, const SoftPart& part, const Bend& larger) {
    const Sides& bent = bent_sides(part, larger);
    fill_bare(c, bent.left, bent.right, outline_colour(part.colour));
}

}  // namespace tuft
