// Cuts triangles that are already in a draw list: at the edges of a clip, and where a gradient's image ends.
#include <array>
#include <cmath>

#include "canvas/internal/ctx_impl.h"

namespace tuft {

// ---- clips ----

namespace {

// Clips triangles to a convex region, one after the other. Along the region's edges, they fade out over a band that is
// one pixel wide:
//
//      outside  ───────────────  alpha 0
//                ·  edge  ·  ·   } 1 pixel
//               ───────────────  alpha 1
//      inside
//
// "Depth" is the distance from an edge in pixels, positive inside the region.
class TriangleClipper {
public:
    TriangleClipper(DrawList& list, uint32_t first_vertex, const ClipRegion& region)
        : list_(list), first_vertex_(first_vertex), edges_(region.edges), depths_(region.edges.size()) {
        nearest_edges_.reserve(list.vertices.size() - first_vertex);
        for (size_t k = first_vertex; k < list.vertices.size(); k++)
            nearest_edges_.push_back(find_nearest_edge({list.vertices[k].x, list.vertices[k].y}, region));
    }

    // Clips the triangle whose three indices begin at list.indices[triangle]. If it is completely inside, its indices
    // are moved to `kept_end`, which then advances. Otherwise its visible part is appended to the list.
    void clip(uint32_t triangle, uint32_t& kept_end) {
        const std::array vertices = {list_.indices[triangle], list_.indices[triangle + 1], list_.indices[triangle + 2]};
        auto nearest_edge = [&](uint32_t vertex) { return nearest_edges_[vertex - first_vertex_]; };
        if (std::ranges::all_of(vertices, [&](uint32_t k) { return nearest_edge(k).depth >= 0.5; })) {
            for (const uint32_t k : vertices) list_.indices[kept_end++] = k;
            return;
        }
        for (int k = 0; k < 3; k++) corners_[k] = list_.vertices[vertices[k]];

        auto is_outside = [](const Depths& d) { return std::max({d[0], d[1], d[2]}) <= -0.5; };
        // This quick test finds most of the triangles that are completely outside.
        for (const uint32_t k : vertices)
            if (nearest_edge(k).depth <= -0.5 && is_outside(corner_depths(edges_[nearest_edge(k).edge]))) return;
        for (size_t e = 0; e < edges_.size(); e++) {
            depths_[e] = corner_depths(edges_[e]);
            if (is_outside(depths_[e])) return;
        }
        add_opaque_part();
        for (size_t e = 0; e < edges_.size(); e++) add_fading_part(e);
    }

private:
    using Depths = std::array<double, 3>;       // depths of the triangle's corners for one edge
    using Barycentric = std::array<double, 3>;  // a point in the triangle, as weights of its corners
    struct NearestEdge { double depth; uint32_t edge; };

    // Returns the edge that a point is nearest to, and its depth there. Points near the region's centre are deep enough
    // inside for any edge, so their depth isn't computed: it is 1e300.
    static NearestEdge find_nearest_edge(Vec2 p, const ClipRegion& region) {
        const double safe_radius = region.inner_radius - 0.5;
        const Vec2 from_centre = p - region.centre;
        NearestEdge nearest{1e300, 0};
        if (safe_radius > 0 && dot(from_centre, from_centre) < safe_radius * safe_radius) return nearest;
        for (uint32_t e = 0; e < region.edges.size(); e++)
            if (const double depth = region.edges[e].depth(p); depth < nearest.depth) nearest = {depth, e};
        return nearest;
    }

    Depths corner_depths(const ClipRegion::Edge& edge) const {
        return {edge.depth({corners_[0].x, corners_[0].y}), edge.depth({corners_[1].x, corners_[1].y}),
                edge.depth({corners_[2].x, corners_[2].y})};
    }

    void add_opaque_part() {
        start_with_whole_triangle();
        for (size_t e = 0; e < edges_.size() && polygon_.size() > 2; e++) keep_at_least(depths_[e], 0.5);
        add_polygon([](const Barycentric&) { return 1.0f; });
    }

    // Adds the part of the triangle that is in the band along edge e. The bands of neighbouring edges meet where both
    // edges are equally close.
    void add_fading_part(size_t e) {
        const Depths& d = depths_[e];
        if (std::min({d[0], d[1], d[2]}) >= 0.5) return;
        const Depths& previous = depths_[e ? e - 1 : edges_.size() - 1];
        const Depths& next = depths_[e + 1 < edges_.size() ? e + 1 : 0];
        const Depths to_previous{previous[0] - d[0], previous[1] - d[1], previous[2] - d[2]};
        const Depths to_next{next[0] - d[0], next[1] - d[1], next[2] - d[2]};
        const bool previous_is_closer = std::max({to_previous[0], to_previous[1], to_previous[2]}) <= 0;
        const bool next_is_closer = std::max({to_next[0], to_next[1], to_next[2]}) <= 0;
        if (previous_is_closer || next_is_closer) return;
        start_with_whole_triangle();
        keep_at_least(to_previous, 0);
        keep_at_least(to_next, 0);
        keep_at_most(d, 0.5);
        keep_at_least(d, -0.5);
        add_polygon([&](const Barycentric& p) {
            return float(std::clamp(d[0] * p[0] + d[1] * p[1] + d[2] * p[2] + 0.5, 0.0, 1.0));
        });
    }

    // ---- the part of the triangle that is left ----

    void start_with_whole_triangle() { polygon_ = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}; }

    // These two remove the part of polygon_ where a value is out of range. The value is given at the triangle's
    // corners and linear in between.
    void keep_at_least(const Depths& values, double min) { keep_positive(values, 1, -min); }
    void keep_at_most(const Depths& values, double max) { keep_positive(values, -1, max); }

    // Cuts polygon_ to where sign · value + offset is at least 0 (Sutherland-Hodgman clipping).
    void keep_positive(const Depths& values, double sign, double offset) {
        auto height = [&](const Barycentric& p) {
            return sign * (values[0] * p[0] + values[1] * p[1] + values[2] * p[2]) + offset;
        };
        if (polygon_.size() < 3) return;
        if (std::ranges::all_of(polygon_, [&](const Barycentric& p) { return height(p) >= 0; })) return;
        clipped_.clear();
        Barycentric previous = polygon_.back();
        double previous_height = height(previous);
        for (const Barycentric& p : polygon_) {
            const double p_height = height(p);
            if ((previous_height < 0) != (p_height < 0)) {
                const double t = previous_height / (previous_height - p_height);
                clipped_.push_back({previous[0] + (p[0] - previous[0]) * t, previous[1] + (p[1] - previous[1]) * t,
                                    previous[2] + (p[2] - previous[2]) * t});
            }
            if (p_height >= 0) clipped_.push_back(p);
            previous = p;
            previous_height = p_height;
        }
        polygon_.swap(clipped_);
    }

    // Appends polygon_ to the list. `alpha` returns the opacity at a point.
    template <class Alpha>
    void add_polygon(Alpha&& alpha) {
        if (polygon_.size() < 3) return;
        const uint32_t first = uint32_t(list_.vertices.size());
        for (const Barycentric& p : polygon_) {
            auto mix = [&](auto&& of) {
                return of(corners_[0]) * float(p[0]) + of(corners_[1]) * float(p[1]) + of(corners_[2]) * float(p[2]);
            };
            Vertex vertex{mix([](const Vertex& v) { return v.x; }), mix([](const Vertex& v) { return v.y; }),
                          mix([](const Vertex& v) { return v.u; }), mix([](const Vertex& v) { return v.v; }), 0};
            const float alpha_here = alpha(p);
            for (int shift = 0; shift < 32; shift += 8) {
                const float channel = mix([shift](const Vertex& v) { return float(v.colour >> shift & 255); });
                vertex.colour |= uint32_t(channel * alpha_here + 0.5f) << shift;
            }
            list_.vertices.push_back(vertex);
        }
        for (uint32_t k = 2; k < polygon_.size(); k++)
            for (const uint32_t i : {first, first + k - 1, first + k}) list_.indices.push_back(i);
    }

    DrawList& list_;
    const uint32_t first_vertex_;
    const std::vector<ClipRegion::Edge>& edges_;
    std::vector<NearestEdge> nearest_edges_;  // one entry for each vertex from first_vertex_ on

    // The triangle that is being clipped.
    std::array<Vertex, 3> corners_;
    std::vector<Depths> depths_;  // depths of the triangle's corners, for each edge of the region
    std::vector<Barycentric> polygon_, clipped_;
};

void remove_unused_vertices(DrawList& list, uint32_t first_vertex, uint32_t first_index) {
    static constexpr uint32_t UNUSED = ~0u;
    thread_local std::vector<uint32_t> new_index;
    new_index.assign(list.vertices.size() - first_vertex, UNUSED);
    for (uint32_t i = first_index; i < list.indices.size(); i++) new_index[list.indices[i] - first_vertex] = 0;
    uint32_t end = first_vertex;
    for (uint32_t k = 0; k < new_index.size(); k++) {
        if (new_index[k] == UNUSED) continue;
        list.vertices[end] = list.vertices[first_vertex + k];
        new_index[k] = end++;
    }
    list.vertices.resize(end);
    for (uint32_t i = first_index; i < list.indices.size(); i++)
        list.indices[i] = new_index[list.indices[i] - first_vertex];
}

}  // namespace

void clip_triangles(DrawList& list, uint32_t first_vertex, uint32_t first_index, const ClipRegion& region) {
    TriangleClipper clipper(list, first_vertex, region);
    const uint32_t end = uint32_t(list.indices.size());
    uint32_t kept_end = first_index;
    for (uint32_t i = first_index; i < end; i += 3) clipper.clip(i, kept_end);
    list.indices.erase(list.indices.begin() + kept_end, list.indices.begin() + end);
    remove_unused_vertices(list, first_vertex, first_index);
}

// ---- gradients ----

// Splits all triangles from first_index on along the line where a texture coordinate has this value. In each triangle,
// one corner (a) is alone on its side of the line:
//
//                a
//               ╱ ╲
//      ─────  ab───ca  ─────  coordinate(vertex) == value
//             ╱     ╲
//            b───────c
template <class Coordinate>
static void split_triangles(DrawList& list, uint32_t first_index, float value, Coordinate&& coordinate) {
    auto add_vertex_between = [&](uint32_t a, uint32_t b) {
        if (a > b) std::swap(a, b);  // so that both triangles at this edge get exactly the same point
        const Vertex &from = list.vertices[a], &to = list.vertices[b];
        const float t = (value - coordinate(from)) / (coordinate(to) - coordinate(from));
        auto mix = [t](float x, float y) { return x + (y - x) * t; };
        Vertex vertex{mix(from.x, to.x), mix(from.y, to.y), mix(from.u, to.u), mix(from.v, to.v), from.colour};
        if (from.colour != to.colour) {
            vertex.colour = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                const float channel = mix(float(from.colour >> shift & 255), float(to.colour >> shift & 255));
                vertex.colour |= uint32_t(channel + 0.5f) << shift;
            }
        }
        list.vertices.push_back(vertex);
        return uint32_t(list.vertices.size() - 1);
    };
    const uint32_t end = uint32_t(list.indices.size());
    for (uint32_t i = first_index; i < end; i += 3) {
        uint32_t* const triangle = &list.indices[i];
        bool is_above[3];
        int above_count = 0;
        for (int k = 0; k < 3; k++) {
            is_above[k] = coordinate(list.vertices[triangle[k]]) > value;
            above_count += is_above[k];
        }
        if (above_count == 0 || above_count == 3) continue;
        const bool alone_is_above = above_count == 1;
        int alone = 0;
        while (is_above[alone] != alone_is_above) alone++;
        const uint32_t a = triangle[alone], b = triangle[(alone + 1) % 3], c = triangle[(alone + 2) % 3];
        const uint32_t ab = add_vertex_between(a, b), ca = add_vertex_between(c, a);
        triangle[0] = a;
        triangle[1] = ab;
        triangle[2] = ca;
        for (const uint32_t k : {ab, b, c, ab, c, ca}) list.indices.push_back(k);
    }
}

// Continues a gradient's edge colours beyond its region of the atlas. To do so, this splits the triangles that cross
// the region's edge, and then clamps their texture coordinates.
static void clamp_to_region(DrawList& list, uint32_t first_vertex, uint32_t first_index, const AtlasRegion& region) {
    float min_u = region.u0, max_u = region.u1, min_v = region.v0, max_v = region.v1;
    for (size_t k = first_vertex; k < list.vertices.size(); k++) {
        const Vertex& vertex = list.vertices[k];
        min_u = std::min(min_u, vertex.u);
        max_u = std::max(max_u, vertex.u);
        min_v = std::min(min_v, vertex.v);
        max_v = std::max(max_v, vertex.v);
    }
    const bool crosses_left = min_u < region.u0, crosses_right = max_u > region.u1;
    const bool crosses_top = min_v < region.v0, crosses_bottom = max_v > region.v1;
    if (!crosses_left && !crosses_right && !crosses_top && !crosses_bottom) return;

    auto u = [](const Vertex& vertex) { return vertex.u; };
    auto v = [](const Vertex& vertex) { return vertex.v; };
    if (crosses_left) split_triangles(list, first_index, region.u0, u);
    if (crosses_right) split_triangles(list, first_index, region.u1, u);
    if (crosses_top) split_triangles(list, first_index, region.v0, v);
    if (crosses_bottom) split_triangles(list, first_index, region.v1, v);
    for (size_t k = first_vertex; k < list.vertices.size(); k++) {
        Vertex& vertex = list.vertices[k];
        vertex.u = std::clamp(vertex.u, region.u0, region.u1);
        vertex.v = std::clamp(vertex.v, region.v0, region.v1);
    }
}

// Clips a shape whose triangles were just added, and adds the command that draws them.
void Mesher::finish_shape(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Brush& brush) {
    if (brush.clamp_to_region) clamp_to_region(list, first_vertex, first_index, brush.region);
    if (clip_) clip_triangles(list, first_vertex, first_index, *clip_);
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, brush.blend);
}

}  // namespace tuft
