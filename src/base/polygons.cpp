#include "base/polygons.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <polyclipping/clipper.hpp>

namespace tuft {

// ---- Conversion to and from the library's integer coordinates

using ClipperLib::IntPoint;
using ClipperLib::Path;
using ClipperLib::Paths;

static constexpr double STEPS_PER_UNIT = 4096;  // an integer coordinate counts steps of 1/4096 unit
static constexpr double MAX_COORDINATE = 2e5;  // up to here the library doesn't need its slow 128-bit numbers

static Path to_path(std::span<const Vec2> polygon) {
    const auto to_steps = [](double coordinate) {
        return ClipperLib::cInt(std::llround(std::clamp(coordinate, -MAX_COORDINATE, MAX_COORDINATE) * STEPS_PER_UNIT));
    };
    Path path;
    path.reserve(polygon.size());
    for (Vec2 p : polygon)
        if (std::isfinite(p.x) && std::isfinite(p.y)) path.emplace_back(to_steps(p.x), to_steps(p.y));
    return path;
}

static std::vector<Polygon> from_paths(const Paths& paths) {
    std::vector<Polygon> polygons;
    polygons.reserve(paths.size());
    for (const Path& path : paths) {
        if (path.size() < 3) continue;
        Polygon& polygon = polygons.emplace_back();
        polygon.reserve(path.size());
        for (const IntPoint& p : path) polygon.push_back({double(p.X) / STEPS_PER_UNIT, double(p.Y) / STEPS_PER_UNIT});
    }
    return polygons;
}

// Converts an area, and turns its largest polygon clockwise. The others keep their directions relative to it.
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

// ---- Separating outlines that touch
//
// In the library's results, outlines may touch at a corner: two pieces of an area, a hole and the outline
// around it, or an outline and itself. Such corners are reconnected, so that pieces are separate and a hole
// becomes part of its outline:
//
//     ┌────┐                       ┌────┐
//     │    │                       │    │
//     └────┼────┐   becomes two    └────┘┌────┐
//          │    │   outlines:            │    │
//          └────┘                        └────┘

namespace {

struct Corner {
    IntPoint position, previous_position, next_position;
    size_t next;      // index of the next corner on the same path
    size_t new_next;  // index of the next corner after reconnecting
    bool is_done = false;
};

}  // namespace

static std::vector<Corner> corners_of(const Paths& paths) {
    std::vector<Corner> corners;
    for (const Path& path : paths) {
        const size_t first = corners.size(), count = path.size();
        for (size_t i = 0; i < count; i++) {
            const size_t next = (i + 1) % count, previous = (i + count - 1) % count;
            corners.push_back({.position = path[i],
                               .previous_position = path[previous],
                               .next_position = path[next],
                               .next = first + next,
                               .new_next = first + next});
        }
    }
    return corners;
}

// Returns an angle in radians.
static double direction(const IntPoint& from, const IntPoint& to) {
    return std::atan2(double(to.Y - from.Y), double(to.X - from.X));
}

// Separates the outlines that touch at one point. `at_point` has the indexes of all corners there. Each incoming edge
// continues with the outgoing edge that makes the smallest inner angle with it.
static void separate_outlines_at_point(std::vector<Corner>& corners, std::span<const size_t> at_point) {
    std::vector<size_t> with_free_outgoing_edge(at_point.begin(), at_point.end());
    for (const size_t corner : at_point) {
        const double angle_to_previous = direction(corners[corner].position, corners[corner].previous_position);
        // The inside is on the right of every edge, so the inner angle runs clockwise from the outgoing edge to the
        // incoming one.
        const auto inner_angle = [&](size_t other) {
            const double angle_to_next = direction(corners[other].position, corners[other].next_position);
            const double angle = angle_to_previous - angle_to_next;
            return angle > 1e-12 ? angle : angle + 2 * PI;
        };
        const auto corner_to_continue_from = std::ranges::min_element(with_free_outgoing_edge, {}, inner_angle);
        corners[corner].new_next = corners[*corner_to_continue_from].next;
        with_free_outgoing_edge.erase(corner_to_continue_from);
    }
}

static Paths collect_paths(std::vector<Corner>& corners) {
    Paths paths;
    for (size_t first = 0; first < corners.size(); first++) {
        if (corners[first].is_done) continue;
        Path path;
        for (size_t i = first; !corners[i].is_done; i = corners[i].new_next) {
            corners[i].is_done = true;
            path.push_back(corners[i].position);
        }
        paths.push_back(std::move(path));
    }
    return paths;
}

static void separate_touching_outlines(Paths& paths) {
    std::vector<Corner> corners = corners_of(paths);
    std::vector<size_t> by_position(corners.size());
    std::iota(by_position.begin(), by_position.end(), size_t(0));
    const auto position = [&](size_t i) { return std::pair(corners[i].position.X, corners[i].position.Y); };
    std::ranges::sort(by_position, {}, position);

    bool has_shared_corners = false;
    for (size_t first = 0, end; first < by_position.size(); first = end) {
        end = first + 1;
        while (end < by_position.size() && position(by_position[end]) == position(by_position[first])) end++;
        if (end - first < 2) continue;
        has_shared_corners = true;
        separate_outlines_at_point(corners, std::span(by_position).subspan(first, end - first));
    }
    if (has_shared_corners) paths = collect_paths(corners);
}

// ---- Union, difference, intersection

static std::vector<Polygon> combine(ClipperLib::ClipType operation, std::span<const Polygon> a,
                                    std::span<const Polygon> b) {
    ClipperLib::Clipper clipper;
    clipper.AddPaths(to_area(a), ClipperLib::ptSubject, true);
    clipper.AddPaths(to_area(b), ClipperLib::ptClip, true);
    Paths result;
    clipper.Execute(operation, result, ClipperLib::pftNonZero, ClipperLib::pftNonZero);
    separate_touching_outlines(result);
    return from_paths(result);
}

std::vector<Polygon> polygon_difference(std::span<const Polygon> area, std::span<const Polygon> removed) {
    return combine(ClipperLib::ctDifference, area, removed);
}
std::vector<Polygon> polygon_intersection(std::span<const Polygon> a, std::span<const Polygon> b) {
    return combine(ClipperLib::ctIntersection, a, b);
}
std::vector<Polygon> polygon_xor(std::span<const Polygon> a, std::span<const Polygon> b) {
    return combine(ClipperLib::ctXor, a, b);
}

std::vector<Polygon> polygon_union(std::span<const Polygon> polygons) {
    // Simplifying a polygon also turns it clockwise, so that polygons in opposite directions don't cancel each other.
    Paths all, simplified;
    for (const Polygon& polygon : polygons) {
        ClipperLib::SimplifyPolygon(to_path(polygon), simplified, ClipperLib::pftNonZero);
        all.insert(all.end(), simplified.begin(), simplified.end());
    }
    if (polygons.size() < 2) return from_paths(all);

    ClipperLib::Clipper clipper;
    clipper.AddPaths(all, ClipperLib::ptSubject, true);
    Paths result;
    clipper.Execute(ClipperLib::ctUnion, result, ClipperLib::pftPositive, ClipperLib::pftPositive);
    separate_touching_outlines(result);
    return from_paths(result);
}

// ---- Offsets

static constexpr double MITER_LIMIT = 10;      // longest miter, as a multiple of the distance; longer ones are cut off
static constexpr double ARC_TOLERANCE = 0.05;  // units between a round corner and its straight edges, at most

static ClipperLib::JoinType join_type(OffsetJoin join) {
    switch (join) {
        case OffsetJoin::round: return ClipperLib::jtRound;
        case OffsetJoin::miter: return ClipperLib::jtMiter;
        default: return ClipperLib::jtSquare;
    }
}

static ClipperLib::EndType end_type(OffsetEnd end) {
    switch (end) {
        case OffsetEnd::butt: return ClipperLib::etOpenButt;
        case OffsetEnd::round: return ClipperLib::etOpenRound;
        case OffsetEnd::square: return ClipperLib::etOpenSquare;
        default: return ClipperLib::etClosedLine;
    }
}

std::vector<Polygon> polygon_offset(std::span<const Polygon> area, double distance, OffsetJoin join) {
    ClipperLib::ClipperOffset offset(MITER_LIMIT, ARC_TOLERANCE * STEPS_PER_UNIT);
    offset.AddPaths(to_area(area), join_type(join), ClipperLib::etClosedPolygon);
    Paths result;
    offset.Execute(result, std::clamp(distance, -MAX_COORDINATE, MAX_COORDINATE) * STEPS_PER_UNIT);
    return from_paths(result);
}

std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end) {
    // Very wide lines get a larger tolerance, which limits the number of points in their arcs.
    const double tolerance = std::max(ARC_TOLERANCE, half_width / 1000);
    ClipperLib::ClipperOffset offset(MITER_LIMIT, tolerance * STEPS_PER_UNIT);
    offset.AddPath(to_path(line), join_type(join), end_type(end));
    Paths result;
    offset.Execute(result, std::clamp(half_width, 0.0, MAX_COORDINATE) * STEPS_PER_UNIT);
    return from_paths(result);
}

// ---- Measures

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

double signed_area(std::span<const Vec2> polygon) {
    if (polygon.size() < 3) return 0;
    const Vec2 origin = polygon[0];
    double doubled_area = 0;
    for (size_t i = 2; i < polygon.size(); i++) doubled_area += cross(polygon[i - 1] - origin, polygon[i] - origin);
    return doubled_area / 2;
}

bool polygon_contains(std::span<const Vec2> polygon, Vec2 point) {
    // The point is inside if a ray from it to the right crosses an odd number of edges.
    bool is_inside = false;
    for (size_t i = 0, previous = polygon.size() - 1; i < polygon.size(); previous = i++) {
        const Vec2 a = polygon[previous], b = polygon[i];
        const bool is_at_height = (a.y > point.y) != (b.y > point.y);
        if (is_at_height && point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) is_inside = !is_inside;
    }
    return is_inside;
}

double perimeter(std::span<const Vec2> line) {
    double length = 0;
    for (size_t i = 0; i < line.size(); i++) length += distance(line[i], line[(i + 1) % line.size()]);
    return length;
}

Polygon evenly_spaced_points(std::span<const Vec2> line, int count) {
    const double length = perimeter(line);
    Polygon points;
    // Returns the position of the next point, as a distance along the line from its start.
    const auto next_position = [&] { return double(points.size()) * length / count; };
    double edge_start = 0;
    for (size_t i = 0; i < line.size(); i++) {
        const Vec2 a = line[i], b = line[(i + 1) % line.size()];
        const double edge_length = distance(a, b);
        while (int(points.size()) < count && next_position() < edge_start + edge_length)
            points.push_back(a + (b - a) * ((next_position() - edge_start) / edge_length));
        edge_start += edge_length;
    }
    return points;
}

}  // namespace tuft
