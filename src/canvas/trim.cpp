// Cutting finished triangles: to a clip, and where the picture that they are painted with ends.
#include <cmath>

#include "canvas/inside/mesh.h"
#include "canvas/inside/pen.h"

namespace tuft {

// Splits the triangles from first_index on along the line where `height`, which runs evenly over the plane, has this value.
template <class Height>
static void split(DrawList& list, uint32_t first_index, float value, Height&& height) {
    auto crossing = [&](uint32_t a, uint32_t b) {
        if (a > b) std::swap(a, b);  // both triangles at an edge get the same point
        const Vertex &p = list.vertices[a], &q = list.vertices[b];
        const float t = (value - height(p)) / (height(q) - height(p));
        auto between = [t](float from, float to) { return from + (to - from) * t; };
        Vertex made{between(p.x, q.x), between(p.y, q.y), between(p.u, q.u), between(p.v, q.v), p.colour};
        if (p.colour != q.colour) {
            made.colour = 0;
            for (int shift = 0; shift < 32; shift += 8)
                made.colour |= uint32_t(between(float(p.colour >> shift & 255), float(q.colour >> shift & 255)) + 0.5f) << shift;
        }
        list.vertices.push_back(made);
        return uint32_t(list.vertices.size() - 1);
    };
    const uint32_t end = uint32_t(list.indices.size());
    for (uint32_t i = first_index; i < end; i += 3) {
        uint32_t* const at = &list.indices[i];
        bool above[3];
        int count = 0;
        for (int k = 0; k < 3; k++) count += above[k] = height(list.vertices[at[k]]) > value;
        if (count == 0 || count == 3) continue;
        int alone = 0;
        while (above[alone] != (count == 1)) alone++;
        const uint32_t a = at[alone], b = at[(alone + 1) % 3], c = at[(alone + 2) % 3];
        const uint32_t ab = crossing(a, b), ca = crossing(c, a);
        at[0] = a, at[1] = ab, at[2] = ca;
        for (uint32_t k : {ab, b, c, ab, c, ca}) list.indices.push_back(k);
    }
}

// Leaves out triangles that lie far outside, and vertices that none uses.
static void cull(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Rect& frame) {
    static constexpr uint32_t UNUSED = ~0u;
    thread_local std::vector<uint32_t> place;
    place.assign(list.vertices.size() - first_vertex, UNUSED);
    const float left = float(frame.x), right = float(frame.right()), top = float(frame.y), bottom = float(frame.bottom());
    uint32_t kept = first_index;
    for (uint32_t i = first_index; i < list.indices.size(); i += 3) {
        const uint32_t at[] = {list.indices[i], list.indices[i + 1], list.indices[i + 2]};
        const Vertex &a = list.vertices[at[0]], &b = list.vertices[at[1]], &c = list.vertices[at[2]];
        if (std::max({a.x, b.x, c.x}) < left || std::min({a.x, b.x, c.x}) > right || std::max({a.y, b.y, c.y}) < top || std::min({a.y, b.y, c.y}) > bottom)
            continue;
        for (uint32_t k : at) {
            place[k - first_vertex] = 0;
            list.indices[kept++] = k;
        }
    }
    list.indices.resize(kept);
    uint32_t next = first_vertex;
    for (uint32_t k = 0; k < place.size(); k++) {
        if (place[k] == UNUSED) continue;
        list.vertices[next] = list.vertices[first_vertex + k];
        place[k] = next++;
    }
    list.vertices.resize(next);
    for (uint32_t i = first_index; i < kept; i++) list.indices[i] = place[list.indices[i] - first_vertex];
}

void trim(DrawList& list, uint32_t first_vertex, uint32_t first_index, std::span<const Vec2> frame) {
    cull(list, first_vertex, first_index, bounds_of(frame).grown(0.5));
    // Each edge cuts few triangles in two. Where they multiply all the same, they are finer than a vertex can tell, and no cut would show.
    const size_t most = 30 * (list.indices.size() - first_index) + 30000;
    Vec2 a = frame.back();
    for (Vec2 b : frame) {
        const double length = distance(a, b);
        if (length < 1e-6) continue;
        if (list.indices.size() - first_index > most) break;
        // How far inside this edge a vertex lies, in pixels.
        const float nx = float((a.y - b.y) / length), ny = float((b.x - a.x) / length), offset = float(-(a.x * (a.y - b.y) + a.y * (b.x - a.x)) / length);
        auto depth = [=](const Vertex& v) { return nx * v.x + ny * v.y + offset; };
        a = b;
        float least = 1;
        for (size_t k = first_vertex; k < list.vertices.size(); k++) least = std::min(least, depth(list.vertices[k]));
        if (least >= 0.5f) continue;
        split(list, first_index, 0.5f, depth);
        if (least < -0.5f) split(list, first_index, -0.5f, depth);
        // Whole triangles outside go; vertices on the way out fade.
        uint32_t kept = first_index;
        for (uint32_t i = first_index; i < list.indices.size(); i += 3) {
            const uint32_t* at = &list.indices[i];
            if (std::max({depth(list.vertices[at[0]]), depth(list.vertices[at[1]]), depth(list.vertices[at[2]])}) <= -0.499f) continue;
            for (int k = 0; k < 3; k++) list.indices[kept + uint32_t(k)] = at[k];
            kept += 3;
        }
        list.indices.resize(kept);
        for (size_t k = first_vertex; k < list.vertices.size(); k++)
            if (const float d = depth(list.vertices[k]); d < 0.5f) list.vertices[k].colour = faded(list.vertices[k].colour, std::max(d + 0.5f, 0.0f));
    }
}

// Where a picture doesn't go on by itself, its edge is drawn out over what lies beyond.
void Mesher::finish(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Brush& brush) {
    if (brush.held) {
        const AtlasSpot& s = brush.spot;
        float left = s.u0, right = s.u1, top = s.v0, bottom = s.v1;
        for (size_t k = first_vertex; k < list.vertices.size(); k++) {
            const Vertex& at = list.vertices[k];
            left = std::min(left, at.u), right = std::max(right, at.u), top = std::min(top, at.v), bottom = std::max(bottom, at.v);
        }
        auto across = [](const Vertex& at) { return at.u; };
        auto down = [](const Vertex& at) { return at.v; };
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
    if (frame_) trim(list, first_vertex, first_index, *frame_);
    list.extend_from(first_index, uint32_t(list.indices.size()) - first_index, brush.blend);
}

}  // namespace tuft
