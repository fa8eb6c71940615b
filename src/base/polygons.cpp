#include "base/polygons.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <polyclipping/clipper.hpp>

namespace tuft {

// ---- to and from the library, which counts in whole numbers ----

using ClipperLib::Path;
using ClipperLib::Paths;

static constexpr double GRID = 4096;   // steps a unit
static constexpr double REACH = 2e5;   // with this reach the library needs no 128-bit numbers

static Path to_path(std::span<const Vec2> polygon) {
    Path path;
    path.reserve(polygon.size());
    auto step = [](double v) { return ClipperLib::cInt(std::llround(std::clamp(v, -REACH, REACH) * GRID)); };
    for (Vec2 p : polygon)
        if (std::isfinite(p.x) && std::isfinite(p.y)) path.emplace_back(step(p.x), step(p.y));
    return path;
}

static std::vector<Polygon> from_paths(const Paths& paths) {
    std::vector<Polygon> polygons;
    polygons.reserve(paths.size());
    for (const Path& path : paths) {
        if (path.size() < 3) continue;
        Polygon& polygon = polygons.emplace_back();
        polygon.reserve(path.size());
        for (const auto& p : path) polygon.push_back({double(p.X) / GRID, double(p.Y) / GRID});
    }
    return polygons;
}

// The library lets outlines touch in corners: a piece another one, a hole the outline around it, one outline itself. There each turns into the
// nearest edge of its own piece instead, so that pieces come apart, and a hole that touches its outline becomes part of it.
static void take_apart(Paths& paths) {
    struct Corner {
        ClipperLib::IntPoint at, before, after;
        size_t next;  // the corner that follows
        bool taken = false;
    };
    std::vector<Corner> corners;
    for (const Path& path : paths) {
        const size_t first = corners.size(), n = path.size();
        for (size_t i = 0; i < n; i++) corners.push_back({path[i], path[(i + n - 1) % n], path[(i + 1) % n], first + (i + 1) % n});
    }
    std::vector<size_t> order(corners.size());
    std::iota(order.begin(), order.end(), size_t(0));
    auto place = [&](size_t i) { return std::pair(corners[i].at.X, corners[i].at.Y); };
    std::ranges::sort(order, {}, place);
    bool touching = false;
    std::vector<size_t> next(corners.size());
    for (size_t i = 0; i < corners.size(); i++) next[i] = corners[i].next;
    for (size_t first = 0, end; first < order.size(); first = end) {
        for (end = first + 1; end < order.size() && place(order[end]) == place(order[first]);) end++;
        if (end - first < 2) continue;
        touching = true;
        // The inside lies to the right of every edge: from the way out, turning right, to the way that was come.
        auto angle = [&](size_t i, const ClipperLib::IntPoint& to) { return std::atan2(double(to.Y - corners[i].at.Y), double(to.X - corners[i].at.X)); };
        std::vector<size_t> ways(order.begin() + long(first), order.begin() + long(end));
        for (size_t k = first; k < end; k++) {
            const double back = angle(order[k], corners[order[k]].before);
            auto inner = [&](size_t way) {
                const double turn = back - angle(way, corners[way].after);
                return turn > 1e-12 ? turn : turn + 2 * PI;
            };
            const auto nearest = std::ranges::min_element(ways, {}, inner);
            next[order[k]] = corners[*nearest].next;
            ways.erase(nearest);
        }
    }
    if (!touching) return;
    paths.clear();
    for (size_t i = 0; i < corners.size(); i++) {
        if (corners[i].taken) continue;
        Path path;
        for (size_t k = i; !corners[k].taken; k = next[k]) {
            corners[k].taken = true;
            path.push_back(corners[k].at);
        }
        paths.push_back(std::move(path));
    }
}

// An area with holes: the largest polygon runs clockwise afterwards, the others as they lie to it.
static Paths to_area(std::span<const Polygon> polygons) {
    Paths paths;
    double largest = 0;
    for (const Polygon& polygon : polygons) {
        paths.push_back(to_path(polygon));
        const double area = ClipperLib::Area(paths.back());
        if (std::abs(area) > std::abs(largest)) largest = area;
    }
    if (largest < 0) ClipperLib::ReversePaths(paths);
    return paths;
}

static std::vector<Polygon> combine(ClipperLib::ClipType how, std::span<const Polygon> a, std::span<const Polygon> b) {
    ClipperLib::Clipper clipper;
    clipper.AddPaths(to_area(a), ClipperLib::ptSubject, true);
    clipper.AddPaths(to_area(b), ClipperLib::ptClip, true);
    Paths result;
    clipper.Execute(how, result, ClipperLib::pftNonZero, ClipperLib::pftNonZero);
    take_apart(result);
    return from_paths(result);
}

std::vector<Polygon> polygon_difference(std::span<const Polygon> from, std::span<const Polygon> without) {
    return combine(ClipperLib::ctDifference, from, without);
}
std::vector<Polygon> polygon_intersection(std::span<const Polygon> a, std::span<const Polygon> b) { return combine(ClipperLib::ctIntersection, a, b); }
std::vector<Polygon> polygon_xor(std::span<const Polygon> a, std::span<const Polygon> b) { return combine(ClipperLib::ctXor, a, b); }

std::vector<Polygon> polygon_union(std::span<const Polygon> polygons) {
    // Each polygon is first made simple and turned clockwise, so that opposite windings can't cancel each other.
    Paths solid, simple;
    for (const Polygon& polygon : polygons) {
        ClipperLib::SimplifyPolygon(to_path(polygon), simple, ClipperLib::pftNonZero);
        solid.insert(solid.end(), simple.begin(), simple.end());
    }
    if (polygons.size() < 2) return from_paths(solid);
    ClipperLib::Clipper clipper;
    clipper.AddPaths(solid, ClipperLib::ptSubject, true);
    Paths result;
    clipper.Execute(ClipperLib::ctUnion, result, ClipperLib::pftPositive, ClipperLib::pftPositive);
    take_apart(result);
    return from_paths(result);
}

static ClipperLib::JoinType join_type(OffsetJoin join) {
    return join == OffsetJoin::round ? ClipperLib::jtRound : join == OffsetJoin::miter ? ClipperLib::jtMiter : ClipperLib::jtSquare;
}

std::vector<Polygon> polygon_offset(std::span<const Polygon> polygons, double by, OffsetJoin join) {
    ClipperLib::ClipperOffset offset(10, 0.05 * GRID);
    offset.AddPaths(to_area(polygons), join_type(join), ClipperLib::etClosedPolygon);
    Paths result;
    offset.Execute(result, std::clamp(by, -REACH, REACH) * GRID);
    return from_paths(result);
}

std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end) {
    ClipperLib::ClipperOffset offset(10, std::max(0.05, half_width / 1000) * GRID);  // a huge arc needs no more points than a large one
    static constexpr ClipperLib::EndType ENDS[] = {ClipperLib::etOpenButt, ClipperLib::etOpenRound, ClipperLib::etOpenSquare, ClipperLib::etClosedLine};
    offset.AddPath(to_path(line), join_type(join), ENDS[size_t(end)]);
    Paths result;
    offset.Execute(result, std::clamp(half_width, 0.0, REACH) * GRID);
    return from_paths(result);
}

// ---- measures ----

Rect bounds_of(std::span<const Vec2> points) {
    if (points.empty()) return {};
    double left = points[0].x, right = left, top = points[0].y, bottom = top;
    for (Vec2 p : points) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
        top = std::min(top, p.y);
        bottom = std::max(bottom, p.y);
    }
    return {left, top, right - left, bottom - top};
}

double signed_area(std::span<const Vec2> points) {
    if (points.size() < 3) return 0;
    double sum = 0;
    const Vec2 origin = points[0];
    for (size_t i = 2; i < points.size(); i++) sum += cross(points[i - 1] - origin, points[i] - origin);
    return sum / 2;
}

bool polygon_contains(std::span<const Vec2> polygon, Vec2 point) {
    bool in = false;
    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        const Vec2 a = polygon[before], b = polygon[i];
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) in = !in;
    }
    return in;
}

double perimeter(std::span<const Vec2> line) {
    double length = 0;
    for (size_t i = 0; i < line.size(); i++) length += distance(line[i], line[(i + 1) % line.size()]);
    return length;
}

Polygon evenly_spaced_points(std::span<const Vec2> line, int count) {
    const double length = perimeter(line);
    Polygon points;
    double at = 0;
    for (size_t i = 0; i < line.size(); i++) {
        const Vec2 a = line[i], b = line[(i + 1) % line.size()];
        const double way = distance(a, b);
        for (; int(points.size()) < count && double(points.size()) * length / count < at + way;)
            points.push_back(a + (b - a) * ((double(points.size()) * length / count - at) / way));
        at += way;
    }
    return points;
}

}  // namespace tuft
