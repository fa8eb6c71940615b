#include "base/polygons.h"

#include <algorithm>
#include <cmath>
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
    return from_paths(result);
}

static ClipperLib::JoinType join_type(OffsetJoin join) {
    return join == OffsetJoin::round ? ClipperLib::jtRound : join == OffsetJoin::miter ? ClipperLib::jtMiter : ClipperLib::jtSquare;
}

std::vector<Polygon> polygon_grown(std::span<const Polygon> polygons, double by, OffsetJoin join) {
    ClipperLib::ClipperOffset offset(10, 0.05 * GRID);
    offset.AddPaths(to_area(polygons), join_type(join), ClipperLib::etClosedPolygon);
    Paths result;
    offset.Execute(result, std::clamp(by, -REACH, REACH) * GRID);
    return from_paths(result);
}

std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end) {
    ClipperLib::ClipperOffset offset(10, 0.05 * GRID);
    offset.AddPath(to_path(line), join_type(join),
                   end == OffsetEnd::round ? ClipperLib::etOpenRound : end == OffsetEnd::square ? ClipperLib::etOpenSquare : ClipperLib::etOpenButt);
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

bool inside(std::span<const Vec2> polygon, Vec2 point) {
    bool in = false;
    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        const Vec2 a = polygon[before], b = polygon[i];
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) in = !in;
    }
    return in;
}

}  // namespace tuft
