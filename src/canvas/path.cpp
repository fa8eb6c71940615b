// Paths. Points are converted to device pixels as they are added, and curves are cut into straight pieces, as many as
// their size on the screen needs.
#include <array>
#include <cmath>

#include "canvas/internal/ctx_impl.h"

namespace tuft {

// In device pixels. Points that are further away are clamped, and curves that reach further are left out.
static constexpr double MAX_COORDINATE = 1e7;
static constexpr double MAX_CURVE_ERROR = 0.25;  // in device pixels, between a curve and its straight pieces

static bool is_in_range(Vec2 p) { return std::abs(p.x) < MAX_COORDINATE && std::abs(p.y) < MAX_COORDINATE; }

// ---- subpaths ----

void Ctx::Impl::begin_path() {
    path.points.clear();
    path.loops.clear();
    path.finished.clear();
    path.open = {};
}

void Ctx::Impl::add_point(Vec2 p) {
    if (!is_in_range(p)) {
        if (!std::isfinite(p.x) || !std::isfinite(p.y)) return;
        p = {std::clamp(p.x, -MAX_COORDINATE, MAX_COORDINATE), std::clamp(p.y, -MAX_COORDINATE, MAX_COORDINATE)};
    }
    path.points.push_back(p);
    path.open.end_direction = {};
}

Vec2* Ctx::Impl::add_unset_points(int count) {
    const size_t size = path.points.size();
    path.points.resize(size + size_t(count));
    return path.points.data() + size;
}

void Ctx::Impl::finish_subpath(bool closed) {
    const uint32_t end = uint32_t(path.points.size()), end_loop = uint32_t(path.loops.size());
    path.open.end = end;
    path.open.end_loop = end_loop;
    path.open.closed = closed;
    path.finished.push_back(path.open);
    path.open = {.first = end, .end = end, .first_loop = end_loop, .end_loop = end_loop};
}

void Ctx::Impl::end_subpath() {
    if (open_point_count() > 1) {
        const bool is_closed = path.open_is_lone_ellipse();
        finish_subpath(is_closed);
    } else {
        path.points.resize(path.open.first);
        path.open.convex = false;
    }
}

void Ctx::Impl::finish_rectangle(Vec2 next_start) {
    if (open_point_count() > 1) {
        path.open.convex = true;
        finish_subpath(true);
    }
    add_point(next_start);
}

void Ctx::Impl::turn_lone_ellipse_into_loop() {
    if (path.open_is_lone_ellipse() && open_point_count() > 2) {
        path.points.push_back(path.points[path.open.first]);
        path.loops.push_back({path.open.first, uint32_t(path.points.size() - 1)});
    }
    path.open.convex = false;
}

void Ctx::beginPath() { impl_->begin_path(); }

void Ctx::moveTo(double x, double y) {
    impl_->end_subpath();
    impl_->add_point(impl_->transform * Vec2{x, y});
}

void Ctx::lineTo(double x, double y) {
    impl_->turn_lone_ellipse_into_loop();
    impl_->add_point(impl_->transform * Vec2{x, y});
}

void Ctx::closePath() {
    Impl& impl = *impl_;
    if (impl.open_point_count() < 2) return;
    const Vec2 start = impl.path.points[impl.path.open.first];
    impl.finish_subpath(true);
    impl.path.points.push_back(start);  // start of the next subpath
}

// ---- quadratic and cubic curves ----

namespace {

// The curve a·t³ + b·t² + c·t + start, for t from 0 to 1.
struct Polynomial {
    Vec2 a, b, c, start;

    Vec2 at(double t) const {
        return {((a.x * t + b.x) * t + c.x) * t + start.x, ((a.y * t + b.y) * t + c.y) * t + start.y};
    }
};

// Arguments of curve_pieces for the two kinds of curves.
constexpr double QUADRATIC_DENSITY = 0.7, MAX_QUADRATIC_PIECES = 32;
constexpr double CUBIC_DENSITY = 0.75, MAX_CUBIC_PIECES = 40;

// Returns the number of straight pieces for a curve: `density` times the square root of `control_length`, but from 2 to
// `max_pieces`. `control_length` is the total length of the lines between the control points, in pixels.
int curve_pieces(double control_length, double density, double max_pieces) {
    return int(std::clamp(std::ceil(std::sqrt(std::min(control_length, 1e6)) * density), 2.0, max_pieces));
}

// Cuts a curve into straight pieces, and calls add(point) for the end of each. In tight bends, a piece is cut again.
template <class Add>
void flatten(const Polynomial& curve, Vec2 end, int pieces, Add&& add) {
    const double step = 1.0 / pieces, eighth_of_square = step * step / 8;
    Vec2 previous = curve.start;
    for (int i = 1; i <= pieces; i++) {
        const double t = i * step, six_t = 6 * (t - step / 2);  // 6 · t in the middle of this piece
        const Vec2 p = i < pieces ? curve.at(t) : end, piece = p - previous;
        // The distance between a piece and its curve is about an eighth of the second derivative times step²,
        // measured across the piece.
        const Vec2 bend{curve.a.x * six_t + 2 * curve.b.x, curve.a.y * six_t + 2 * curve.b.y};
        const double error_times_length = std::abs(bend.x * piece.y - bend.y * piece.x) * eighth_of_square;
        const bool is_too_coarse =
            error_times_length * error_times_length > MAX_CURVE_ERROR * MAX_CURVE_ERROR * dot(piece, piece);
        if (is_too_coarse) [[unlikely]] {
            const double parts_needed = std::sqrt(error_times_length / MAX_CURVE_ERROR / piece.length());
            const int parts = int(std::min(std::ceil(parts_needed), 16.0));
            for (int k = 1; k < parts; k++) add(curve.at(t - step + step * k / parts));
        }
        add(p);
        previous = p;
    }
}

template <class Add>
void flatten_quadratic(Vec2 start, Vec2 control, Vec2 end, Add&& add) {
    const Polynomial curve{.a = {}, .b = start - control * 2 + end, .c = (control - start) * 2, .start = start};
    const int pieces = curve_pieces(distance(start, control) + distance(control, end), QUADRATIC_DENSITY,
                                    MAX_QUADRATIC_PIECES);
    flatten(curve, end, pieces, add);
}

}  // namespace

void Ctx::Impl::begin_curve(Vec2 first_control, Vec2 last_control, Vec2 end) {
    turn_lone_ellipse_into_loop();
    if (open_point_count() == 0) add_point(first_control);
    if (open_point_count() == 1) path.open.start_direction = first_control - path.points.back();
    path.open.end_direction = end - last_control;
}

void Ctx::quadraticCurveTo(double cx, double cy, double x, double y) {
    Impl& impl = *impl_;
    const Vec2 control = impl.transform * Vec2{cx, cy}, end = impl.transform * Vec2{x, y};
    if (!is_in_range(control) || !is_in_range(end)) return;
    impl.begin_curve(control, control, end);
    flatten_quadratic(impl.path.points.back(), control, end, [&](Vec2 p) { impl.path.points.push_back(p); });
}

void Ctx::bezierCurveTo(double c1x, double c1y, double c2x, double c2y, double x, double y) {
    Impl& impl = *impl_;
    const Vec2 control1 = impl.transform * Vec2{c1x, c1y}, control2 = impl.transform * Vec2{c2x, c2y};
    const Vec2 end = impl.transform * Vec2{x, y};
    if (!is_in_range(control1) || !is_in_range(control2) || !is_in_range(end)) return;
    impl.begin_curve(control1, control2, end);
    const Vec2 start = impl.path.points.back();
    const Polynomial curve{.a = end - start + (control1 - control2) * 3,
                           .b = (start - control1 * 2 + control2) * 3,
                           .c = (control1 - start) * 3,
                           .start = start};
    const double control_length = distance(start, control1) + distance(control1, control2) + distance(control2, end);
    flatten(curve, end, curve_pieces(control_length, CUBIC_DENSITY, MAX_CUBIC_PIECES),
            [&](Vec2 p) { impl.path.points.push_back(p); });
}

std::vector<Vec2> Ctx::flatten_quad(double x0, double y0, double cx, double cy, double x1, double y1) const {
    const Transform& to_pixels = impl_->transform;
    const Vec2 start = to_pixels * Vec2{x0, y0}, control = to_pixels * Vec2{cx, cy}, end = to_pixels * Vec2{x1, y1};
    std::vector<Vec2> points;
    if (!is_in_range(start) || !is_in_range(control) || !is_in_range(end)) return points;
    points.push_back(start);
    flatten_quadratic(start, control, end, [&](Vec2 p) {
        if (!(p == points.back())) points.push_back(p);
    });
    return points;
}

// ---- arcs and ellipses ----

namespace {

// An angle as its cosine and sine. Adding a step to it is much cheaper than computing both again.
struct Angle {
    double cosine = 1, sine = 0;

    Angle() = default;
    Angle(double cosine, double sine) : cosine(cosine), sine(sine) {}
    explicit Angle(double radians) : cosine(std::cos(radians)), sine(std::sin(radians)) {}
    Angle operator+(Angle other) const {
        return {cosine * other.cosine - sine * other.sine, sine * other.cosine + cosine * other.sine};
    }
};

// An ellipse in device pixels. Its two half axes needn't be perpendicular: a transform may have slanted them.
struct DeviceEllipse {
    Vec2 centre, x_axis, y_axis;

    Vec2 at(Angle angle) const {
        return {centre.x + x_axis.x * angle.cosine + y_axis.x * angle.sine,
                centre.y + x_axis.y * angle.cosine + y_axis.y * angle.sine};
    }
    // Returns the direction in which a clockwise arc continues at this angle. Its length isn't 1.
    Vec2 tangent(double angle) const { return y_axis * std::cos(angle) - x_axis * std::sin(angle); }
    // Enlarges the ellipse a little, so that a polygon with its corners on it has the area of the original ellipse.
    // Otherwise small dots would look too small. `step` is the angle between two corners, in radians.
    void enlarge_for_polygon(double step, double sine_of_step) {
        const double enlargement = std::sqrt(step / sine_of_step);
        x_axis = x_axis * enlargement;
        y_axis = y_axis * enlargement;
    }
    bool is_in_range() const {
        const Vec2 half_size{std::abs(x_axis.x) + std::abs(y_axis.x), std::abs(x_axis.y) + std::abs(y_axis.y)};
        return tuft::is_in_range(centre) && tuft::is_in_range(half_size);
    }
    void write_points(Vec2* to, int count, Angle first, Angle step) const {
        for (int i = 0; i < count; i++) {
            to[i] = at(first);
            first = first + step;
        }
    }
};

// Returns the angle that an arc covers, from 0 to a full turn. The rules are those of the HTML canvas: an arc of more
// than a full turn is a whole circle. If `to` is behind `from`, the arc goes on in its direction until it gets there.
double arc_sweep(double from, double to, bool anticlockwise) {
    const double sweep = anticlockwise ? from - to : to - from;
    if (sweep >= TAU) return TAU;
    return sweep < 0 ? TAU - std::fmod(-sweep, TAU) : sweep;
}

}  // namespace

void Ctx::arc(double x, double y, double r, double from, double to, bool anticlockwise) {
    ellipse(x, y, r, r, 0, from, to, anticlockwise);
}

void Ctx::ellipse(double x, double y, double rx, double ry, double rotation, double from, double to,
                  bool anticlockwise) {
    Impl& impl = *impl_;
    if (!finite(x + y + rx + ry) || !finite(rotation) || !finite(from) || !finite(to)) return;
    rx = std::abs(rx);
    ry = std::abs(ry);
    const double sweep = arc_sweep(from, to, anticlockwise);
    const bool is_whole = sweep >= TAU - 1e-9;
    const int pieces = arc_pieces(std::max(rx, ry) * impl.transform.scale_factor(), sweep);
    const Transform rotated = rotation == 0 ? impl.transform : impl.transform * Transform::rotation(rotation);
    DeviceEllipse ellipse{impl.transform * Vec2{x, y}, rotated.map_vector({rx, 0}), rotated.map_vector({0, ry})};
    if (!ellipse.is_in_range()) return;
    const double step = (anticlockwise ? -sweep : sweep) / pieces;
    const Angle first_angle = from == 0 ? Angle() : Angle(from), step_angle(step);
    const Vec2 start = ellipse.at(first_angle);

    // The ellipse is alone if the subpath has no points yet, or only one at the place where the ellipse starts.
    PathSnapshot& path = impl.path;
    auto is_start = [start](Vec2 p) { return dot(p - start, p - start) < 1e-12; };
    const size_t points_before = impl.open_point_count();
    const bool is_alone = points_before == 0 || (points_before == 1 && is_start(path.points.back()));
    if (is_alone) path.points.resize(path.open.first);
    else impl.turn_lone_ellipse_into_loop();
    const bool start_exists = !is_alone && is_start(path.points.back());
    const uint32_t first_point = uint32_t(path.points.size()) - (start_exists ? 1 : 0);

    if (is_whole && pieces > 2) ellipse.enlarge_for_polygon(step, step_angle.sine);
    const int count = is_whole ? pieces : pieces + 1;
    const int new_count = start_exists ? count - 1 : count;
    const Angle first_new_angle = start_exists ? first_angle + step_angle : first_angle;
    ellipse.write_points(impl.add_unset_points(new_count), new_count, first_new_angle, step_angle);

    const double direction = anticlockwise ? -1 : 1;
    if (is_alone) path.open.start_direction = ellipse.tangent(from) * direction;
    path.open.end_direction = ellipse.tangent(from + direction * sweep) * direction;
    path.open.convex = is_whole && is_alone;
    if (is_whole && !is_alone) {
        impl.add_point(path.points[first_point]);
        path.loops.push_back({first_point, uint32_t(path.points.size() - 1)});
    }
}

// ---- rectangles ----

void Ctx::rect(double x, double y, double w, double h) {
    Impl& impl = *impl_;
    impl.end_subpath();
    for (const Vec2 corner : {Vec2{x, y}, Vec2{x + w, y}, Vec2{x + w, y + h}, Vec2{x, y + h}})
        impl.add_point(impl.transform * corner);
    impl.finish_rectangle(impl.transform * Vec2{x, y});
}

void Ctx::roundRect(double x, double y, double w, double h, double r) {
    const double radii[] = {r};
    roundRect(x, y, w, h, radii);
}

namespace {

using CornerRadii = std::array<double, 4>;
enum CornerIndex : uint8_t { TOP_LEFT, TOP_RIGHT, BOTTOM_RIGHT, BOTTOM_LEFT };

// Returns the radii of all corners for a list of one to four radii, as on the HTML canvas. They are 0 for a list of any
// other length, and a radius that isn't positive is 0, too.
CornerRadii corner_radii(std::span<const double> radii) {
    static constexpr size_t INDEX[4][4] = {{0, 0, 0, 0}, {0, 1, 0, 1}, {0, 1, 2, 1}, {0, 1, 2, 3}};
    CornerRadii result{};
    if (radii.empty() || radii.size() > 4) return result;
    for (size_t k = 0; k < 4; k++) {
        const double radius = radii[INDEX[radii.size() - 1][k]];
        result[k] = radius > 0 ? std::min(radius, 1e9) : 0;
    }
    return result;
}

// Returns the factor, at most 1, by which all radii must shrink so that the two at each side of the rectangle fit.
double fitting_scale(const CornerRadii& r, double w, double h) {
    double scale = 1;
    auto fit = [&](double side, double both_radii) {
        if (both_radii > 0) scale = std::min(scale, side / both_radii);
    };
    fit(w, r[TOP_LEFT] + r[TOP_RIGHT]);
    fit(w, r[BOTTOM_LEFT] + r[BOTTOM_RIGHT]);
    fit(h, r[TOP_LEFT] + r[BOTTOM_LEFT]);
    fit(h, r[TOP_RIGHT] + r[BOTTOM_RIGHT]);
    return scale;
}

}  // namespace

void Ctx::roundRect(double x, double y, double w, double h, std::span<const double> radii) {
    Impl& impl = *impl_;
    if (!finite(x) || !finite(y) || !finite(w) || !finite(h)) return;
    CornerRadii r = corner_radii(radii);
    if (w < 0) {
        x += w;
        w = -w;
        std::swap(r[TOP_LEFT], r[TOP_RIGHT]);
        std::swap(r[BOTTOM_RIGHT], r[BOTTOM_LEFT]);
    }
    if (h < 0) {
        y += h;
        h = -h;
        std::swap(r[TOP_LEFT], r[BOTTOM_LEFT]);
        std::swap(r[TOP_RIGHT], r[BOTTOM_RIGHT]);
    }
    const double radius_scale = fitting_scale(r, w, h), pixel_scale = impl.transform.scale_factor();

    impl.end_subpath();
    const Vec2 corners[4] = {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
    // The way from each corner to the centre of its arc, in radii.
    static constexpr Vec2 TO_CENTRE[4] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    const Angle first_angles[4] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
    double previous_radius = -1;
    int pieces = 0;
    Angle step;
    for (int k = 0; k < 4; k++) {
        const double radius = r[size_t(k)] * radius_scale;
        if (!(radius > 0)) {
            impl.add_point(impl.transform * corners[k]);
            continue;
        }
        if (radius != previous_radius) {
            previous_radius = radius;
            pieces = std::max(2, arc_pieces(radius * pixel_scale, PI / 2));
            step = Angle(PI / 2 / pieces);
        }
        const Vec2 centre{corners[k].x + TO_CENTRE[k].x * radius, corners[k].y + TO_CENTRE[k].y * radius};
        const DeviceEllipse ellipse{impl.transform * centre, impl.transform.map_vector({radius, 0}),
                                    impl.transform.map_vector({0, radius})};
        if (!ellipse.is_in_range()) continue;
        ellipse.write_points(impl.add_unset_points(pieces + 1), pieces + 1, first_angles[k], step);
    }
    impl.finish_rectangle(impl.transform * Vec2{x, y});
}

// ---- the path as a whole ----

PathSnapshot Ctx::copy_path() const { return impl_->path; }
void Ctx::set_path(const PathSnapshot& path) { impl_->path = path; }

// Sets `outlines` to the polygons that fill and clip use: one for each subpath, and one for each loop.
void Ctx::Impl::collect_outlines() {
    outlines.clear();
    size_t polygons_used = 0;
    auto collect = [&](const PathSnapshot::Subpath& subpath, uint32_t end, uint32_t end_loop) {
        if (subpath.first_loop == end_loop) collect_plain_subpath(subpath, end);
        else if (collect_subpath_with_loops(subpath, end, end_loop, polygons_used)) polygons_used++;
    };
    for (const PathSnapshot::Subpath& subpath : path.finished) collect(subpath, subpath.end, subpath.end_loop);
    collect(path.open, uint32_t(path.points.size()), uint32_t(path.loops.size()));
}

void Ctx::Impl::collect_plain_subpath(const PathSnapshot::Subpath& subpath, uint32_t end) {
    std::span<const Vec2> points = std::span(path.points).subspan(subpath.first, end - subpath.first);
    if (path.loops.empty() && points.size() > 3) {
        const Vec2 gap = points.back() - points.front();
        const bool repeats_first = dot(gap, gap) < SAME_POINT;
        if (repeats_first) points = points.first(points.size() - 1);
    }
    if (points.size() >= 3) outlines.push_back({points, subpath.convex});
}

// Adds the outline of the subpath without its loops, and then the outline of each loop. The former is stored in
// outlines_without_loops[polygon_index]. Returns false if it has no area: then that polygon can be reused.
bool Ctx::Impl::collect_subpath_with_loops(const PathSnapshot::Subpath& subpath, uint32_t end, uint32_t end_loop,
                                           size_t polygon_index) {
    if (polygon_index == outlines_without_loops.size()) outlines_without_loops.emplace_back();
    Polygon& rest = outlines_without_loops[polygon_index];
    rest.clear();
    auto add_to_rest = [&rest](Vec2 p) {
        const bool repeats_last = !rest.empty() && dot(p - rest.back(), p - rest.back()) < SAME_POINT;
        if (!repeats_last) rest.push_back(p);
    };
    const std::span<const Vec2> points = path.points;
    const size_t outlines_before = outlines.size();
    uint32_t i = subpath.first;
    for (uint32_t k = subpath.first_loop; k < end_loop; k++) {
        const PathSnapshot::Loop& loop = path.loops[k];
        for (; i <= loop.first; i++) add_to_rest(points[i]);
        const uint32_t count = loop.last - loop.first;  // the last point repeats the first, and is left out
        if (count >= 3) outlines.push_back({points.subspan(loop.first, count), true});
        i = loop.last + 1;
    }
    for (; i < end; i++) add_to_rest(points[i]);
    const bool has_area = rest.size() >= 3 && std::abs(signed_area(rest)) > 1e-6;
    if (has_area) outlines.insert(outlines.begin() + long(outlines_before), Outline{rest, false});
    return has_area;
}

std::vector<Polygon> Ctx::path_polygons() const {
    impl_->collect_outlines();
    std::vector<Polygon> polygons;
    for (const Outline& outline : impl_->outlines) polygons.emplace_back(outline.points.begin(), outline.points.end());
    return polygons;
}

}  // namespace tuft
