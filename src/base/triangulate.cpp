// Triangulation by ear clipping: an "ear" is a triangle of three successive corners that lies inside the polygon and
// contains no other corner. Ears are cut off one by one, until only a triangle is left.
//
// A hole is first joined to the outline around it by a seam, which is an edge that runs there and back:
//
//     ┌───────────────┐
//     │    ┌────┐     │
//     │    │hole├═════╡ seam
//     │    └────┘     │
//     └───────────────┘
#include <algorithm>
#include <cmath>
#include <limits>

#include "base/polygons.h"

namespace tuft {

namespace {

constexpr double INF = std::numeric_limits<double>::infinity();

// The corners of all polygons. Those of one polygon form a ring: each corner has the indices of its two neighbours.
// A ring is identified by the index of any of its corners. Outlines run clockwise on the screen,
// and holes counterclockwise.
struct EarCutter {
    struct Corner {
        Vec2 position;
        uint32_t point_index;  // index in the caller's list of points
        uint32_t previous, next;
    };
    std::vector<Corner> corners;
    // The corners of the current ring with an inner angle of more than 180°. Only these can lie inside an ear.
    std::vector<uint32_t> reflex_corners;

    // Returns a positive number if the corner is convex, 0 if it is straight, and a negative one if it is reflex.
    double convexity(uint32_t i) const {
        const Corner& c = corners[i];
        return cross(c.position - corners[c.previous].position, corners[c.next].position - c.position);
    }

    // Whether a point lies within the inner angle of a corner.
    bool faces(uint32_t i, Vec2 point) const {
        const Corner& c = corners[i];
        const Vec2 to_point = point - c.position;
        const bool is_inside_first_edge = cross(c.position - corners[c.previous].position, to_point) >= 0;
        const bool is_inside_second_edge = cross(corners[c.next].position - c.position, to_point) >= 0;
        if (convexity(i) >= 0) return is_inside_first_edge && is_inside_second_edge;
        return is_inside_first_edge || is_inside_second_edge;
    }

    // Whether a point lies in a triangle or on its edges. The direction of the triangle doesn't matter.
    static bool triangle_contains(Vec2 a, Vec2 b, Vec2 c, Vec2 point) {
        const double u = cross(b - a, point - a), v = cross(c - b, point - b), w = cross(a - c, point - c);
        return (u >= 0 && v >= 0 && w >= 0) || (u <= 0 && v <= 0 && w <= 0);
    }

    // Adds a ring with the points from `first` up to, but not including, `end`. Returns the ring.
    uint32_t add_ring(std::span<const Vec2> points, uint32_t first, uint32_t end, bool is_reversed) {
        const uint32_t ring = uint32_t(corners.size()), count = end - first;
        for (uint32_t i = 0; i < count; i++) {
            const uint32_t point_index = is_reversed ? end - 1 - i : first + i;
            const uint32_t previous = ring + (i + count - 1) % count, next = ring + (i + 1) % count;
            corners.push_back({.position = points[point_index],
                               .point_index = point_index,
                               .previous = previous,
                               .next = next});
        }
        return ring;
    }

    // ---- Joining holes

    // Makes a hole part of the ring around it. A seam connects the hole's rightmost corner with a corner of the ring
    // that can be reached in a straight line.
    void join_hole(uint32_t ring, uint32_t hole) {
        const uint32_t hole_corner = rightmost_corner(hole);
        const uint32_t ring_corner = visible_corner(ring, corners[hole_corner].position);
        add_seam(ring_corner, hole_corner);
    }

    uint32_t rightmost_corner(uint32_t ring) const {
        uint32_t rightmost = ring;
        for (uint32_t i = corners[ring].next; i != ring; i = corners[i].next)
            if (corners[i].position.x > corners[rightmost].position.x) rightmost = i;
        return rightmost;
    }

    // The point where a horizontal ray first meets a ring.
    struct RayHit {
        Vec2 position;
        uint32_t corner;  // right end of the edge that the ray meets, or the corner that it hits exactly
    };

    // Returns the first hit of a ray from `start` to the right.
    RayHit cast_ray(uint32_t ring, Vec2 start) const {
        RayHit hit{.position = start, .corner = ring};
        double nearest_x = INF;
        uint32_t i = ring;
        do {
            const Vec2 a = corners[i].position, b = corners[corners[i].next].position;
            const bool crosses_ray = (a.y <= start.y) != (b.y <= start.y);
            const bool begins_on_ray = a.y == start.y && a.x >= start.x;
            if (crosses_ray || begins_on_ray) {
                const double x = a.y == b.y ? a.x : a.x + (start.y - a.y) / (b.y - a.y) * (b.x - a.x);
                if (x >= start.x && x < nearest_x) {
                    nearest_x = x;
                    hit.position = {x, start.y};
                    hit.corner = a.y == start.y || a.x > b.x ? i : corners[i].next;
                }
            }
            i = corners[i].next;
        } while (i != ring);
        return hit;
    }

    // Returns a corner of the ring to the right of `start`, with no edge in between.
    uint32_t visible_corner(uint32_t ring, Vec2 start) const {
        const RayHit hit = cast_ray(ring, start);
        const Vec2 hit_corner = corners[hit.corner].position;

        // Other corners may hide the hit corner. Of these, the one with the smallest angle to the ray is visible.
        uint32_t visible = hit.corner;
        double min_slope = INF;
        uint32_t i = ring;
        do {
            const Vec2 p = corners[i].position;
            const bool may_hide = p.x >= start.x && !(p == hit_corner) && convexity(i) <= 0;
            if (may_hide && triangle_contains(start, hit.position, hit_corner, p)) {
                const double slope = std::abs(p.y - start.y) / std::max(p.x - start.x, 1e-12);
                if (slope < min_slope) {
                    min_slope = slope;
                    visible = i;
                }
            }
            i = corners[i].next;
        } while (i != ring);
        return corner_that_faces(ring, visible, start);
    }

    // Earlier seams may have put several corners in the same position as `corner`. Returns the one that has `point` in
    // its inner angle.
    uint32_t corner_that_faces(uint32_t ring, uint32_t corner, Vec2 point) const {
        const Vec2 position = corners[corner].position;
        uint32_t i = ring;
        do {
            if (corners[i].position == position && faces(i, point)) return i;
            i = corners[i].next;
        } while (i != ring);
        return corner;
    }

    // Joins a ring and a hole into one ring, in which the corners at both ends of the seam occur twice:
    // … ring corner → hole corner … around the hole … second hole corner → second ring corner …
    void add_seam(uint32_t ring_corner, uint32_t hole_corner) {
        const uint32_t second_hole_corner = uint32_t(corners.size()), second_ring_corner = second_hole_corner + 1;
        const Corner on_hole = corners[hole_corner], on_ring = corners[ring_corner];
        corners.push_back({.position = on_hole.position,
                           .point_index = on_hole.point_index,
                           .previous = on_hole.previous,
                           .next = second_ring_corner});
        corners.push_back({.position = on_ring.position,
                           .point_index = on_ring.point_index,
                           .previous = second_hole_corner,
                           .next = on_ring.next});
        corners[on_hole.previous].next = second_hole_corner;
        corners[on_ring.next].previous = second_ring_corner;
        corners[ring_corner].next = hole_corner;
        corners[hole_corner].previous = ring_corner;
    }

    // ---- Cutting ears

    // Whether the triangle of a corner and its neighbours can be cut off.
    bool is_ear(uint32_t i) const {
        const double bend = convexity(i);
        if (bend < 0) return false;
        if (!(bend > 0) || reflex_corners.empty()) return true;  // a straight corner is an empty triangle

        const Corner& corner = corners[i];
        const Vec2 a = corners[corner.previous].position, b = corner.position, c = corners[corner.next].position;
        const double left = std::min({a.x, b.x, c.x}), right = std::max({a.x, b.x, c.x});
        const double top = std::min({a.y, b.y, c.y}), bottom = std::max({a.y, b.y, c.y});
        for (uint32_t reflex : reflex_corners) {
            const Vec2 p = corners[reflex].position;
            if (p.x < left || p.x > right || p.y < top || p.y > bottom) continue;
            if (p == a || p == b || p == c) continue;
            if (triangle_contains(a, b, c, p)) return false;
        }
        return true;
    }

    // Cuts a ring into triangles, and appends them to `triangles`. Returns false if the ring crosses itself.
    bool cut_into_triangles(uint32_t ring, std::vector<uint32_t>& triangles) {
        reflex_corners.clear();
        uint32_t corners_left = 0, i = ring;
        do {
            corners_left++;
            if (convexity(i) < 0) reflex_corners.push_back(i);
            i = corners[i].next;
        } while (i != ring);

        uint32_t failed_in_a_row = 0;
        while (corners_left > 3) {
            const Corner ear = corners[i];
            if (!is_ear(i)) {
                failed_in_a_row++;
                if (failed_in_a_row > corners_left) return false;
                i = ear.next;
                continue;
            }
            triangles.insert(triangles.end(),
                             {corners[ear.previous].point_index, ear.point_index, corners[ear.next].point_index});
            corners[ear.previous].next = ear.next;
            corners[ear.next].previous = ear.previous;
            corners_left--;
            failed_in_a_row = 0;
            if (!reflex_corners.empty()) update_reflex_corners(i);
            i = corners[ear.next].next;  // skipping a corner avoids long, thin triangles
        }
        const Corner& last = corners[i];
        triangles.insert(triangles.end(),
                         {corners[last.previous].point_index, last.point_index, corners[last.next].point_index});
        return convexity(i) >= 0;
    }

    // Removes a corner that was cut off from reflex_corners, and also its neighbours if they are no longer reflex.
    void update_reflex_corners(uint32_t removed) {
        const Corner& corner = corners[removed];
        std::erase_if(reflex_corners, [&](uint32_t k) {
            const bool is_neighbour = k == corner.previous || k == corner.next;
            return k == removed || (is_neighbour && convexity(k) >= 0);
        });
    }
};

// One of the polygons that are being triangulated.
struct Ring {
    uint32_t first, end;  // the polygon's points are those from `first` to `end - 1`
    double area;          // signed area; negative for a hole
    uint32_t corner = 0;  // index of one of its corners in the EarCutter

    // For holes:
    int outline = -1;  // index of the ring around the hole, or -1 if there is none
    double right = 0;  // x of the rightmost point
};

// Returns the smallest outline around a hole, as an index, or -1 if there is none.
int find_outline(std::span<const Vec2> points, std::span<const Ring> rings, const Ring& hole) {
    int smallest = -1;
    for (size_t i = 0; i < rings.size(); i++) {
        const Ring& ring = rings[i];
        const bool is_hole = ring.area <= 0;
        const bool is_too_small = ring.area < -hole.area;
        const bool has_smaller_one = smallest >= 0 && ring.area > rings[size_t(smallest)].area;
        if (is_hole || is_too_small || has_smaller_one) continue;
        if (polygon_contains(points.subspan(ring.first, ring.end - ring.first), points[hole.first])) smallest = int(i);
    }
    return smallest;
}

void join_holes(EarCutter& cutter, std::span<const Vec2> points, std::span<Ring> rings) {
    thread_local std::vector<uint32_t> holes;
    holes.clear();
    for (uint32_t i = 0; i < rings.size(); i++) {
        Ring& ring = rings[i];
        if (ring.area >= 0) continue;
        ring.outline = find_outline(points, rings, ring);
        ring.right = -INF;
        for (Vec2 p : points.subspan(ring.first, ring.end - ring.first)) ring.right = std::max(ring.right, p.x);
        if (ring.outline >= 0) holes.push_back(i);
    }
    // A seam runs to the right, and may end at another hole. So holes further right have to be joined first.
    std::sort(holes.begin(), holes.end(), [&](uint32_t a, uint32_t b) { return rings[a].right > rings[b].right; });
    for (uint32_t hole : holes) cutter.join_hole(rings[size_t(rings[hole].outline)].corner, rings[hole].corner);
}

}  // namespace

bool triangulate(std::span<const Vec2> points, std::span<const uint32_t> ends, std::vector<uint32_t>& triangles) {
    thread_local EarCutter cutter;
    thread_local std::vector<Ring> rings;
    cutter.corners.clear();
    rings.clear();

    double largest = 0;
    uint32_t first = 0;
    for (uint32_t end : ends) {
        if (end >= first + 3) {
            const double area = signed_area(points.subspan(first, end - first));
            if (std::abs(area) > std::abs(largest)) largest = area;
            rings.push_back({.first = first, .end = end, .area = area});
        }
        first = end;
    }

    // The largest polygon is an outline. If it runs counterclockwise, everything has to be reversed.
    const bool is_reversed = largest < 0;
    for (Ring& ring : rings) {
        if (is_reversed) ring.area = -ring.area;
        ring.corner = cutter.add_ring(points, ring.first, ring.end, is_reversed);
    }
    if (rings.size() > 1) join_holes(cutter, points, rings);

    bool is_complete = true;
    for (const Ring& ring : rings)
        if (ring.area > 0 && !cutter.cut_into_triangles(ring.corner, triangles)) is_complete = false;
    return is_complete && !triangles.empty();
}

std::vector<uint32_t> triangulate(std::span<const Polygon> area) {
    Polygon points;
    std::vector<uint32_t> ends, triangles;
    for (const Polygon& polygon : area) {
        points.insert(points.end(), polygon.begin(), polygon.end());
        ends.push_back(uint32_t(points.size()));
    }
    if (!triangulate(points, ends, triangles)) triangles.clear();
    return triangles;
}

}  // namespace tuft
