// Cutting finished triangles: to a clip, and where the picture that they are painted with ends.
#include <array>
#include <cmath>

#include "canvas/internal/inner.h"

namespace tuft {

// Splits the triangles from first_index on along the line where `height`, which runs evenly over the plane, has this value.
template <class Height>
static void split(DrawList& list, uint32_t first_index, float value, Height&& height) {
    auto crossing = [&](uint32_t a, uint32_t b) {
        if (a > b) std::swap(a, b);  // both triangles at an edge get the same point
        const Vertex &p = list.vertices[a], &q = list.vertices[b];
        // The ends of the edge lie on different sides of `value`, so the two heights differ and
        // the division holds. With heights 2 and 6 and the value 3, t is 0.25.
        const float t = (value - height(p)) / (height(q) - height(p));
        auto between = [t](float from, float to) { return from + (to - from) * t; };
        Vertex made{between(p.x, q.x), between(p.y, q.y), between(p.u, q.u), between(p.v, q.v), p.colour};
        if (p.colour != q.colour) {
            // The four bytes are mixed one by one, because mixing the packed number would carry
            // from one channel into the next. Adding 0.5 rounds to the nearest step.
            made.colour = 0;
            for (int shift = 0; shift < 32; shift += 8)
                made.colour |= uint32_t(between(float(p.colour >> shift & 255), float(q.colour >> shift & 255)) + 0.5f) << shift;
        }
        list.vertices.push_back(made);
        return uint32_t(list.vertices.size() - 1);
    };
    // The end is fixed before the loop. Triangles appended below already lie on one side of the
    // line and need no second look.
    const uint32_t end = uint32_t(list.indices.size());
    for (uint32_t i = first_index; i < end; i += 3) {
        uint32_t* const at = &list.indices[i];
        bool above[3];
        int count = 0;
        for (int k = 0; k < 3; k++) count += above[k] = height(list.vertices[at[k]]) > value;
        if (count == 0 || count == 3) continue;
        // Finds the corner that has a side to itself: the one above if count is 1, the one not
        // above if it is 2. For above = {true, false, true} that is corner 1.
        int alone = 0;
        while (above[alone] != (count == 1)) alone++;
        const uint32_t a = at[alone], b = at[(alone + 1) % 3], c = at[(alone + 2) % 3];
        const uint32_t ab = crossing(a, b), ca = crossing(c, a);
        // The tip takes the old triangle's place, and the four-sided rest becomes two new
        // triangles, all wound as before. `at` must be written first, since the push_back calls
        // may move the indices.
        at[0] = a, at[1] = ab, at[2] = ca;
        for (uint32_t k : {ab, b, c, ab, c, ca}) list.indices.push_back(k);
    }
}

// ---- to a clip without a dent ----

namespace {

// Cuts one triangle after the other. What lies half a pixel or more inside the clip stays as it is; along each of its edges runs a band,
// one pixel wide, in which it fades.
class Trimmer {
public:
    Trimmer(DrawList& list, uint32_t first_vertex, const ClipRegion& within)
        : list_(list), first_(first_vertex), edges_(within.edges), depths_(within.edges.size()) {
        // Depths are worked out once per vertex, as triangles share them. Vertices that add()
        // appends later have no entry here, so only triangles that were there at the start may be
        // passed to cut().
        places_.reserve(list.vertices.size() - first_vertex);
        for (size_t k = first_vertex; k < list.vertices.size(); k++) places_.push_back(place_of({list.vertices[k].x, list.vertices[k].y}, within));
    }

    // Keeps, replaces or drops the triangle; what stays in its place is written from `kept` on, the rest at the end.
    void cut(uint32_t triangle, uint32_t& kept) {
        // The indices are copied because `kept` writes into the same array. A triangle puts back
        // three at most, so writing never overtakes reading.
        const std::array at = {list_.indices[triangle], list_.indices[triangle + 1], list_.indices[triangle + 2]};
        if (std::ranges::all_of(at, [&](uint32_t k) { return places_[k - first_].depth >= 0.5; })) {
            for (const uint32_t k : at) list_.indices[kept++] = k;
            return;
        }
        // Copies, because add() appends to the vertices and may move them in memory.
        for (int k = 0; k < 3; k++) corners_[k] = list_.vertices[at[k]];
        auto depths = [&](const ClipRegion::Edge& edge) {
            return Depths{edge.depth({corners_[0].x, corners_[0].y}), edge.depth({corners_[1].x, corners_[1].y}), edge.depth({corners_[2].x, corners_[2].y})};
        };
        auto outside = [](const Depths& d) { return std::max({d[0], d[1], d[2]}) <= -0.5; };
        // A quick way out: if a corner lies outside, the edge it is farthest beyond is tried
        // first. Returning without writing to `kept` drops the triangle.
        for (const uint32_t k : at)
            if (places_[k - first_].depth <= -0.5 && outside(depths(edges_[places_[k - first_].edge]))) return;
        // This loop also fills depths_ for every edge, which the steps below rely on, including
        // those that look at neighbouring edges.
        for (size_t e = 0; e < edges_.size(); e++)
            if (outside(depths_[e] = depths(edges_[e]))) return;
        begin();
        // First the core: what lies at least half a pixel inside all edges, painted at full
        // strength.
        for (size_t e = 0; e < edges_.size() && shape_.size() > 2; e++) keep(depths_[e], -0.5, 1);
        add([](const Share&) { return 1.0f; });
        for (size_t e = 0; e < edges_.size(); e++) {
            const Depths& d = depths_[e];
            if (std::min({d[0], d[1], d[2]}) >= 0.5) continue;
            // The band lies between the lines that part it from its neighbours'.
            const Depths &before = depths_[e ? e - 1 : edges_.size() - 1], &after = depths_[e + 1 < edges_.size() ? e + 1 : 0];
            // Positive where this edge is nearer than its neighbour, so that no place at a corner
            // is painted by both bands. At depth 0.2 from this edge and 0.4 from the one before,
            // `from` is 0.2 here and the place stays; in the other band it is -0.2 and the place
            // goes.
            const Depths from{before[0] - d[0], before[1] - d[1], before[2] - d[2]}, to{after[0] - d[0], after[1] - d[1], after[2] - d[2]};
            if (std::max({from[0], from[1], from[2]}) <= 0 || std::max({to[0], to[1], to[2]}) <= 0) continue;
            begin();
            keep(from, 0, 1);
            keep(to, 0, 1);
            keep(d, 0.5, -1);
            keep(d, 0.5, 1);
            // Strength is depth plus a half: 1 at depth 0.5, where the band meets the core, 0.5 on
            // the edge itself and 0 at -0.5.
            add([&](const Share& p) { return float(std::clamp(d[0] * p[0] + d[1] * p[1] + d[2] * p[2] + 0.5, 0.0, 1.0)); });
        }
    }

private:
    using Depths = std::array<double, 3>;  // of the triangle's corners
    using Share = std::array<double, 3>;   // a place in the triangle, as shares of its corners
    struct Place { double depth; uint32_t edge; };  // how far inside a vertex lies at least, and of which edge

    static Place place_of(Vec2 p, const ClipRegion& within) {
        const double safe = within.free - 0.5;
        const Vec2 d = p - within.middle;
        Place place{1e300, 0};
        // Near the middle no edge has to be tried, and the huge depth counts as well inside. The
        // test for safe > 0 is needed because squaring loses the sign: -0.3 would otherwise pass
        // as a radius of 0.3.
        if (safe > 0 && dot(d, d) < safe * safe) return place;
        for (uint32_t e = 0; e < within.edges.size(); e++)
            if (const double depth = within.edges[e].depth(p); depth < place.depth) place = {depth, e};
        return place;
    }

    // Starts with the whole triangle, each corner being entirely its own share. Shares add up to 1
    // at every place, and cutting keeps it so.
    void begin() { shape_ = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}; }

    // Leaves of the shape what has sign · value + more >= 0.
    void keep(const Depths& values, double more, double sign) {
        auto height = [&](const Share& p) { return sign * (values[0] * p[0] + values[1] * p[1] + values[2] * p[2]) + more; };
        if (shape_.size() < 3 || std::ranges::all_of(shape_, [&](const Share& p) { return height(p) >= 0; })) return;
        rest_.clear();
        // Starting from the last corner includes the side that closes the shape.
        Share before = shape_.back();
        double from = height(before);
        for (const Share& p : shape_) {
            const double to = height(p);
            if ((from < 0) != (to < 0)) {
                // The signs differ here, so the divisor can't be 0. Going from -1 to 3 gives t =
                // 0.25.
                const double t = from / (from - to);
                rest_.push_back({before[0] + (p[0] - before[0]) * t, before[1] + (p[1] - before[1]) * t, before[2] + (p[2] - before[2]) * t});
            }
            if (to >= 0) rest_.push_back(p);
            before = p;
            from = to;
        }
        shape_.swap(rest_);
    }

    template <class Fade>
    void add(Fade&& fade) {
        if (shape_.size() < 3) return;
        const uint32_t first = uint32_t(list_.vertices.size());
        for (const Share& p : shape_) {
            auto mix = [&](auto&& of) { return of(corners_[0]) * float(p[0]) + of(corners_[1]) * float(p[1]) + of(corners_[2]) * float(p[2]); };
            Vertex made{mix([](const Vertex& v) { return v.x; }), mix([](const Vertex& v) { return v.y; }), mix([](const Vertex& v) { return v.u; }),
                        mix([](const Vertex& v) { return v.v; }), 0};
            const float strength = fade(p);
            // All four bytes are scaled by the same strength, so their proportions stay: 200
            // becomes 100 at half strength.
            for (int shift = 0; shift < 32; shift += 8)
                made.colour |= uint32_t(mix([shift](const Vertex& v) { return float(v.colour >> shift & 255); }) * strength + 0.5f) << shift;
            list_.vertices.push_back(made);
        }
        // A fan around the first corner is enough, because a triangle cut by straight lines has no
        // dents. Five corners give three triangles.
        for (uint32_t k = 2; k < shape_.size(); k++)
            for (const uint32_t i : {first, first + k - 1, first + k}) list_.indices.push_back(i);
    }

    DrawList& list_;
    const uint32_t first_;
    const std::vector<ClipRegion::Edge>& edges_;
    std::vector<Place> places_;
    std::vector<Depths> depths_;
    std::array<Vertex, 3> corners_;
    std::vector<Share> shape_, rest_;
};

// Leaves out vertices that no triangle uses.
void drop_unused(DrawList& list, uint32_t first_vertex, uint32_t first_index) {
    static constexpr uint32_t UNUSED = ~0u;
    thread_local std::vector<uint32_t> place;
    place.assign(list.vertices.size() - first_vertex, UNUSED);
    // Any value but UNUSED marks a vertex as used; the 0 is replaced by its new index below.
    for (uint32_t i = first_index; i < list.indices.size(); i++) place[list.indices[i] - first_vertex] = 0;
    uint32_t next = first_vertex;
    for (uint32_t k = 0; k < place.size(); k++) {
        if (place[k] == UNUSED) continue;
        // `next` is never ahead of the vertex being read, so moving them forward in place
        // overwrites nothing still needed.
        list.vertices[next] = list.vertices[first_vertex + k];
        place[k] = next++;
    }
    list.vertices.resize(next);
    for (uint32_t i = first_index; i < list.indices.size(); i++) list.indices[i] = place[list.indices[i] - first_vertex];
}

}  // namespace

void trim(DrawList& list, uint32_t first_vertex, uint32_t first_index, const ClipRegion& within) {
    Trimmer trimmer(list, first_vertex, within);
    const uint32_t end = uint32_t(list.indices.size());
    uint32_t kept = first_index;
    for (uint32_t i = first_index; i < end; i += 3) trimmer.cut(i, kept);
    // Closes the gap between the triangles kept in place and those that cut() appended after
    // `end`.
    list.indices.erase(list.indices.begin() + kept, list.indices.begin() + end);
    drop_unused(list, first_vertex, first_index);
}

// Where a picture doesn't go on by itself, its edge is drawn out over what lies beyond.
void Mesher::finish(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Brush& brush) {
    if (brush.held) {
        const AtlasRegion& s = brush.region;
        // Starting from the region's own borders means that a value differs from its border only
        // if some vertex lies beyond it.
        float left = s.u0, right = s.u1, top = s.v0, bottom = s.v1;
        for (size_t k = first_vertex; k < list.vertices.size(); k++) {
            const Vertex& at = list.vertices[k];
            left = std::min(left, at.u), right = std::max(right, at.u), top = std::min(top, at.v), bottom = std::max(bottom, at.v);
        }
        auto across = [](const Vertex& at) { return at.u; };
        auto down = [](const Vertex& at) { return at.v; };
        // Triangles must be split at the border before the coordinates are clamped. If u runs from
        // 0 to 2 and the picture ends at 1, clamping alone would squeeze the picture over the
        // whole length, with 0.5 at the middle instead of 1.
        if (left < s.u0) split(list, first_index, s.u0, across);
        if (right > s.u1) split(list, first_index, s.u1, across);
        if (top < s.v0) split(list, first_index, s.v0, down);
        if (bottom > s.v1) split(list, first_index, s.v1, down);
        if (left < s.u0 || right > s.u1 || top < s.v0 || bottom > s.v1)
            for (size_t k = first_vertex; k < list.vertices.size(); k++) {
                Vertex& at = list.vertices[k];
                at.u = std::clamp(at.u, s.u0, s.u1);
                at.v = std::clamp(at.v, s.v0, s.v1);
            }
    }
    if (clip_) trim(list, first_vertex, first_index, *clip_);
    // The count is taken only now, since splitting and trimming both change the number of indices.
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, brush.blend);
}

}  // namespace tuft
