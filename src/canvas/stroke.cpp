// Strokes: line widths, dashes, and lines under a clip.
#include <cmath>

#include "canvas/internal/ctx_impl.h"

namespace tuft {

// The most dashes that one call of `stroke` draws, so that a very fine pattern can't freeze the game. No drawing of the
// game needs that many.
static constexpr int MAX_DASHES = 8000;

// ---- whole paths ----

bool Ctx::Impl::prepare_to_stroke(const Paint& paint, double width) {
    return !transform.singular() && width > 0 && choose_brush(paint, c.globalAlpha) && prepare_to_draw();
}

void Ctx::stroke() {
    Impl& impl = *impl_;
    if (!impl.prepare_to_stroke(strokeStyle, lineWidth)) return;
    impl.dashes_left = MAX_DASHES;
    const PathSnapshot& path = impl.path;
    for (const PathSnapshot::Subpath& subpath : path.finished)
        impl.stroke_subpath(subpath, subpath.end, subpath.closed);
    // After closePath, the open subpath has a single point, which isn't drawn. But if the whole path is a single point,
    // it is drawn as a dot.
    const size_t open_points = impl.open_point_count();
    const bool is_closed = path.open_is_lone_ellipse();
    if (open_points > 1 || (open_points == 1 && path.finished.empty()))
        impl.stroke_subpath(path.open, uint32_t(path.points.size()), is_closed);
}

void Ctx::strokeRect(double x, double y, double w, double h) {
    Impl& impl = *impl_;
    if (!impl.prepare_to_stroke(strokeStyle, lineWidth)) return;
    const std::array corners = impl.rect_corners(x, y, w, h);
    if (!all_finite(corners)) return;
    impl.dashes_left = MAX_DASHES;
    impl.stroke_points(corners, true);
}

// Strokes the subpath's points up to the index `end`, which differs from subpath.end if the subpath is still open.
void Ctx::Impl::stroke_subpath(const PathSnapshot::Subpath& subpath, uint32_t end, bool closed) {
    const std::span<const Vec2> points = std::span(path.points).subspan(subpath.first, end - subpath.first);
    const double start_length = subpath.start_direction.length(), end_length = subpath.end_direction.length();
    const bool has_flat_ends = !closed && c.lineCap != Cap::round;
    const bool has_curved_ends = points.size() >= 3 && start_length + end_length != 0;
    const bool needs_exact_ends = has_flat_ends && has_curved_ends && c.lineWidth * transform.scale_factor() >= 3;
    if (!needs_exact_ends) return stroke_points(points, closed);

    // The flat ends of a thick line must be perpendicular to the curve, not to the straight pieces that it was cut
    // into. So add another point in the curve's direction, one pixel from each end.
    std::vector<Vec2>& line = points_with_square_ends;
    line.assign(points.begin(), points.end());
    if (end_length > 0 && distance(line[line.size() - 2], line.back()) > 2) {
        const Vec2 one_pixel_forward = subpath.end_direction * (1 / end_length);
        line.insert(line.end() - 1, line.back() - one_pixel_forward);
    }
    if (start_length > 0 && distance(line[0], line[1]) > 2) {
        const Vec2 one_pixel_forward = subpath.start_direction * (1 / start_length);
        line.insert(line.begin() + 1, line[0] + one_pixel_forward);
    }
    stroke_points(line, false);
}

// ---- dashes ----

// The current position in a dash pattern while a line is drawn. The pattern begins with a dash, and dashes and gaps
// alternate.
class DashPattern {
public:
    // The total length must be positive. The offset is the position in the pattern at which the line begins.
    DashPattern(std::span<const double> lengths, double scale, double offset, double total)
        : lengths_(lengths), scale_(scale) {
        double position = finite(offset) ? std::fmod(offset * scale, total) : 0;
        if (position < 0) position += total;
        while (position >= length() && position > 0) {
            position -= length();
            index_ = (index_ + 1) % lengths_.size();
            if (position <= 0 && lengths_[index_] > 0) break;
        }
        length_left = length() - position;
    }
    bool is_dash() const { return index_ % 2 == 0; }
    void begin_next() {
        index_ = (index_ + 1) % lengths_.size();
        length_left = length();
    }

    double length_left = 0;  // pixels until the current dash or gap ends

private:
    double length() const { return lengths_[index_] * scale_; }

    const std::span<const double> lengths_;  // lengths of dashes and gaps, in units
    const double scale_;                     // pixels per unit
    size_t index_ = 0;
};

void Ctx::Impl::stroke_points(std::span<const Vec2> points, bool closed) {
    const double scale = transform.scale_factor(), width = c.lineWidth * scale;
    if (!(width > 0) || !finite(width)) return;
    double total = 0;
    for (const double length : dash) total += length * scale;
    const bool is_solid = !(total >= 0.01);
    if (is_solid) return stroke_line(points, closed, width);
    DashPattern pattern(dash, scale, c.lineDashOffset, total);
    stroke_dashes(points, closed, width, pattern);
}

void Ctx::Impl::stroke_dashes(std::span<const Vec2> points, bool closed, double width, DashPattern& pattern) {
    dash_points.clear();
    first_dash.clear();
    if (pattern.is_dash()) dash_points.push_back(points[0]);
    // If a closed line begins within a dash, its first dash is drawn at the end, joined to the last one.
    bool is_in_first_dash = closed && pattern.is_dash();
    const size_t sides = closed ? points.size() : points.size() - 1;
    for (size_t i = 0; i < sides; i++) {
        const Vec2 a = points[i], b = points[(i + 1) % points.size()];
        const double length = distance(a, b);
        double position = 0;
        while (length - position > pattern.length_left && dashes_left > 0) {
            position += pattern.length_left;
            dash_points.push_back(a + (b - a) * (position / length));
            if (pattern.is_dash()) {
                if (is_in_first_dash) first_dash = dash_points;
                else stroke_line(dash_points, false, width);
                is_in_first_dash = false;
                dash_points.clear();
                dashes_left--;
            }
            pattern.begin_next();
        }
        pattern.length_left -= length - position;
        if (pattern.is_dash()) dash_points.push_back(b);
    }
    if (is_in_first_dash) return stroke_line(points, true, width);  // one dash covers the whole line
    if (pattern.is_dash()) {
        dash_points.insert(dash_points.end(), first_dash.begin(), first_dash.end());
        if (dash_points.size() > 1) stroke_line(dash_points, false, width);
    } else if (!first_dash.empty()) {
        stroke_line(first_dash, false, width);
    }
}

// ---- solid lines ----

// Sets `outline` to the outline of a thick straight line from a to b. Clipping this convex outline is cheaper than
// clipping the triangles of the line.
//
//        ╭───────────────────╮
//        │  a             b  │   with round ends
//        ╰───────────────────╯
static void outline_straight_line(std::vector<Vec2>& outline, Vec2 a, Vec2 b, double width, LineEnd ends) {
    const Vec2 along = (b - a) * (width / 2 / distance(a, b)), across = {-along.y, along.x};  // half a width long
    const Vec2 extension = ends == LineEnd::square ? along : Vec2{};
    const int pieces = ends == LineEnd::round ? arc_pieces(width / 2, PI) : 1;
    outline.clear();
    auto add_end = [&](Vec2 centre, double side) {
        for (int i = 0; i <= pieces; i++) {
            const double angle = i * PI / pieces, bulge = pieces > 1 ? side * std::sin(angle) : 0;
            outline.push_back(centre + across * (side * std::cos(angle)) - along * bulge);
        }
    };
    add_end(b + extension, -1);
    add_end(a - extension, 1);
}

// Returns whether a line turns by more than 75° somewhere, so that the point of a miter join would stick out far.
static bool has_sharp_turn(std::span<const Vec2> line, bool closed) {
    constexpr double COSINE_OF_75_DEGREES = 0.26;
    const size_t n = line.size();
    for (size_t i = closed ? 0 : 2; i < n; i++) {
        const Vec2 corner = line[(i + n - 1) % n];
        const Vec2 arriving = corner - line[(i + n - 2) % n], leaving = line[i] - corner;
        if (dot(arriving, leaving) < COSINE_OF_75_DEGREES * arriving.length() * leaving.length()) return true;
    }
    return false;
}

// Strokes a solid line through points in device pixels, within the clip. The width is in device pixels, too.
//
// Without a clip, miter joins stay open at sharp corners, and square caps are drawn as butt caps. The game's drawings
// are made for this look.
void Ctx::Impl::stroke_line(std::span<const Vec2> points, bool closed, double width) {
    if (!finite(width)) return;
    const ClipRegion* const region = clip_region();
    LineStyle style{.width = width,
                    .corners = c.lineJoin == Join::round ? LineCorner::round : LineCorner::open,
                    .ends = c.lineCap == Cap::round ? LineEnd::round : LineEnd::butt};
    if (!region) return mesher.add_line(out->list, points, closed, style, brush);

    const Rect box = bounds_of(points).expanded(width + 1);
    if (!box.intersects(region->bounds)) return;
    if (c.lineCap == Cap::square) style.ends = LineEnd::square;
    if (c.lineJoin == Join::miter) style.corners = LineCorner::miter;
    if (region->convex && stroke_line_in_convex_clip(points, closed, style, box, *region)) return;
    stroke_line_in_any_clip(points, closed, style, *region);
}

// Strokes a line under a convex clip without the slow polygon library. Returns false if that isn't possible. `box` is
// the line's bounding box.
bool Ctx::Impl::stroke_line_in_convex_clip(std::span<const Vec2> points, bool closed, const LineStyle& style,
                                           const Rect& box, const ClipRegion& region) {
    const bool reaches_far = style.corners == LineCorner::miter && has_sharp_turn(points, closed);
    // How far the line may reach beyond its points.
    const double reach = reaches_far ? 5 * style.width : 0.75 * style.width;
    if (region.contains(points, reach + 1)) {
        mesher.add_line(out->list, points, closed, style, brush);
        return true;
    }
    if (!closed && points.size() == 2 && distance(points[0], points[1]) > 0.01) {
        thread_local std::vector<Vec2> outline;
        outline_straight_line(outline, points[0], points[1], std::max(style.width, 0.05), style.ends);
        fill_clipped({outline, true}, region);
        return true;
    }
    if (region.inner_radius <= 1 || !can_clip_triangles(box)) return false;
    mesher.set_clip(&region);
    mesher.add_line(out->list, points, closed, style, brush);
    mesher.set_clip(nullptr);
    return true;
}

void Ctx::Impl::stroke_line_in_any_clip(std::span<const Vec2> points, bool closed, const LineStyle& style,
                                        const ClipRegion& region) {
    Polygon line(points.begin(), points.end());
    const bool is_dot = line.size() == 1 || (line.size() == 2 && distance(line[0], line[1]) < 1e-4);
    if (is_dot) {
        if (style.ends != LineEnd::round) return;
        line = {line[0], line[0] + Vec2{0.01, 0}};  // the polygon library can't draw a line of length 0
    }
    const OffsetJoin join = style.corners == LineCorner::round ? OffsetJoin::round : OffsetJoin::miter;
    OffsetEnd end = OffsetEnd::butt;
    if (style.ends == LineEnd::round) end = OffsetEnd::round;
    if (style.ends == LineEnd::square) end = OffsetEnd::square;
    if (closed) end = OffsetEnd::joined;
    const std::vector<Polygon> outline = line_outline(line, std::max(style.width, 0.05) / 2, join, end);
    mesher.add_area(out->list, polygon_intersection(outline, region.polygons), brush);
}

// ---- lines without a path ----

void Ctx::stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps) {
    Impl& impl = *impl_;
    if (!impl.prepare_to_stroke(colour, width)) return;
    const auto kept = scoped_save();
    lineWidth = width;
    lineCap = round_caps ? Cap::round : Cap::butt;
    const double device_width = width * impl.transform.scale_factor();
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        const Vec2 line[] = {impl.transform * pairs[i], impl.transform * pairs[i + 1]};
        if (finite(line[0].x + line[0].y) && finite(line[1].x + line[1].y)) impl.stroke_line(line, false, device_width);
    }
}

void Ctx::stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width, bool round_caps) {
    Impl& impl = *impl_;
    if (device_points.size() < 2 || !impl.prepare_to_stroke(colour, width)) return;
    if (!all_finite(device_points)) return;
    const LineStyle style{.width = width * impl.transform.scale_factor(),
                          .corners = LineCorner::round,
                          .ends = round_caps ? LineEnd::round : LineEnd::butt};
    impl.mesher.add_line(impl.out->list, device_points, false, style, impl.brush);
}

}  // namespace tuft
