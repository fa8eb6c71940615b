// Polygons as triangles: ears are cut off until nothing is left.
#include <algorithm>
#include <cmath>
#include <limits>

#include "base/polygons.h"

namespace tuft {

namespace {

// Cuts ears off rings that are linked in a circle. Holes are joined to their outer ring by a seam first.
struct EarCutter {
    struct Corner {
        Vec2 at;
        uint32_t point;        // which of the given points
        uint32_t before, after;
    };
    std::vector<Corner> corners;
    std::vector<uint32_t> bends;  // corners that point inward: only they can lie in an ear

    double turn(uint32_t i) const {
        const Corner& c = corners[i];
        return cross(c.at - corners[c.before].at, corners[c.after].at - c.at);
    }

    // Whether p lies on the inner side of a corner.
    bool opens(uint32_t i, Vec2 p) const {
        const Corner& c = corners[i];
        const bool right = cross(c.at - corners[c.before].at, p - c.at) >= 0, left = cross(corners[c.after].at - c.at, p - c.at) >= 0;
        return turn(i) >= 0 ? right && left : right || left;
    }

    // Links points [first, end) into a ring that runs clockwise, or counterclockwise for a hole. Answers one of its corners.
    uint32_t link(std::span<const Vec2> points, uint32_t first, uint32_t end, bool reversed) {
        const uint32_t base = uint32_t(corners.size()), n = end - first;
        for (uint32_t i = 0; i < n; i++) {
            const uint32_t point = reversed ? end - 1 - i : first + i;
            corners.push_back({points[point], point, base + (i + n - 1) % n, base + (i + 1) % n});
        }
        return base;
    }

    // Makes the hole part of the ring: a seam runs from the hole's rightmost corner to one that it sees.
    void join(uint32_t ring, uint32_t hole) {
        uint32_t from = hole;
        for (uint32_t i = corners[hole].after; i != hole; i = corners[i].after)
            if (corners[i].at.x > corners[from].at.x) from = i;
        const Vec2 m = corners[from].at;

        // The nearest edge to the right of m, and its end that lies further right.
        double nearest = std::numeric_limits<double>::infinity();
        uint32_t to = ring;
        Vec2 hit = m;
        uint32_t i = ring;
        do {
            const Vec2 a = corners[i].at, b = corners[corners[i].after].at;
            if ((a.y <= m.y) != (b.y <= m.y) || (a.y == m.y && a.x >= m.x)) {
                const double x = a.y == b.y ? a.x : a.x + (m.y - a.y) / (b.y - a.y) * (b.x - a.x);
                if (x >= m.x && x < nearest) {
                    nearest = x;
                    hit = {x, m.y};
                    to = a.y == m.y || a.x > b.x ? i : corners[i].after;
                }
            }
            i = corners[i].after;
        } while (i != ring);

        // A corner in between hides it: take the one that lies at the flattest angle.
        const Vec2 end = corners[to].at;
        double flattest = std::numeric_limits<double>::infinity();
        uint32_t seen = to;
        i = ring;
        do {
            const Vec2 p = corners[i].at;
            if (p.x >= m.x && !(p == end) && turn(i) <= 0 && holds(m, hit, end, p)) {
                const double slope = std::abs(p.y - m.y) / std::max(p.x - m.x, 1e-12);
                if (slope < flattest) {
                    flattest = slope;
                    seen = i;
                }
            }
            i = corners[i].after;
        } while (i != ring);

        // Where other seams end at the same place, the corner that opens towards the hole is the one.
        const Vec2 place = corners[seen].at;
        i = ring;
        do {
            if (corners[i].at == place && opens(i, m)) {
                seen = i;
                break;
            }
            i = corners[i].after;
        } while (i != ring);

        // ring … seen → from … the hole … from' → seen' … ring
        const uint32_t from2 = uint32_t(corners.size()), seen2 = from2 + 1;
        const Corner hole_end = corners[from], ring_end = corners[seen];
        corners.push_back({hole_end.at, hole_end.point, hole_end.before, seen2});
        corners.push_back({ring_end.at, ring_end.point, from2, ring_end.after});
        corners[hole_end.before].after = from2;
        corners[ring_end.after].before = seen2;
        corners[seen].after = from;
        corners[from].before = seen;
    }

    // Whether p lies in the triangle, its border included, whichever way that runs.
    static bool holds(Vec2 a, Vec2 b, Vec2 c, Vec2 p) {
        const double u = cross(b - a, p - a), v = cross(c - b, p - b), w = cross(a - c, p - c);
        return (u >= 0 && v >= 0 && w >= 0) || (u <= 0 && v <= 0 && w <= 0);
    }

    bool ear(uint32_t i) const {
        const Corner& c = corners[i];
        const Vec2 a = corners[c.before].at, b = c.at, d = corners[c.after].at;
        const double left = std::min({a.x, b.x, d.x}), right = std::max({a.x, b.x, d.x});
        const double top = std::min({a.y, b.y, d.y}), bottom = std::max({a.y, b.y, d.y});
        for (uint32_t k : bends) {
            const Vec2 p = corners[k].at;
            if (p.x < left || p.x > right || p.y < top || p.y > bottom) continue;
            if (p == a || p == b || p == d) continue;
            if (holds(a, b, d, p)) return false;
        }
        return true;
    }

    bool cut(uint32_t ring, std::vector<uint32_t>& triangles) {
        bends.clear();
        uint32_t left = 0, i = ring;
        do {
            left++;
            if (turn(i) < 0) bends.push_back(i);
            i = corners[i].after;
        } while (i != ring);

        for (uint32_t misses = 0; left > 3;) {
            const double bend = turn(i);
            const Corner c = corners[i];
            if (bend < 0 || (bend > 0 && !bends.empty() && !ear(i))) {
                if (++misses > left) return false;
                i = c.after;
                continue;
            }
            triangles.insert(triangles.end(), {corners[c.before].point, c.point, corners[c.after].point});
            corners[c.before].after = c.after;
            corners[c.after].before = c.before;
            left--;
            misses = 0;
            if (!bends.empty()) std::erase_if(bends, [&](uint32_t k) { return k == i || ((k == c.before || k == c.after) && turn(k) >= 0); });
            i = corners[c.after].after;  // skipping one keeps the triangles from becoming slivers
        }
        triangles.insert(triangles.end(), {corners[corners[i].before].point, corners[i].point, corners[corners[i].after].point});
        return turn(i) >= 0;
    }
};

}  // namespace

bool triangulate(std::span<const Vec2> points, std::span<const uint32_t> ends, std::vector<uint32_t>& triangles) {
    thread_local EarCutter cutter;
    struct Ring {
        uint32_t first, end;
        double area;   // above 0: an outer boundary
        uint32_t corner;
        double right;  // of a hole
        int outer;     // the one that a hole lies in
    };
    thread_local std::vector<Ring> rings;
    cutter.corners.clear();
    rings.clear();

    double largest = 0;
    uint32_t first = 0;
    for (uint32_t end : ends) {
        if (end >= first + 3) {
            const double area = signed_area(points.subspan(first, end - first));
            if (std::abs(area) > std::abs(largest)) largest = area;
            rings.push_back({first, end, area, 0, 0, -1});
        }
        first = end;
    }
    const bool turned = largest < 0;
    for (Ring& ring : rings) {
        if (turned) ring.area = -ring.area;
        ring.corner = cutter.link(points, ring.first, ring.end, turned);
    }

    if (rings.size() > 1) {
        for (Ring& hole : rings) {
            if (hole.area >= 0) continue;
            const auto outline = points.subspan(hole.first, hole.end - hole.first);
            for (size_t k = 0; k < rings.size(); k++) {
                const Ring& outer = rings[k];
                if (outer.area <= 0 || outer.area < -hole.area || (hole.outer >= 0 && outer.area > rings[hole.outer].area)) continue;
                const auto around = points.subspan(outer.first, outer.end - outer.first);
                if (polygon_contains(around, outline[0])) hole.outer = int(k);
            }
            hole.right = -std::numeric_limits<double>::infinity();
            for (Vec2 p : outline) hole.right = std::max(hole.right, p.x);
        }
        // From the right, so that a seam may end on a hole that is already joined.
        thread_local std::vector<uint32_t> order;
        order.clear();
        for (uint32_t k = 0; k < rings.size(); k++)
            if (rings[k].outer >= 0) order.push_back(k);
        std::sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return rings[a].right > rings[b].right; });
        for (uint32_t k : order) cutter.join(rings[size_t(rings[k].outer)].corner, rings[k].corner);
    }

    bool whole = true;
    for (const Ring& ring : rings)
        if (ring.area > 0) whole = cutter.cut(ring.corner, triangles) && whole;
    return whole && !triangles.empty();
}

std::vector<uint32_t> triangulate(std::span<const Polygon> polygons) {
    Polygon points;
    std::vector<uint32_t> ends, triangles;
    for (const Polygon& polygon : polygons) {
        points.insert(points.end(), polygon.begin(), polygon.end());
        ends.push_back(uint32_t(points.size()));
    }
    if (!triangulate(points, ends, triangles)) triangles.clear();
    return triangles;
}

}  // namespace tuft
