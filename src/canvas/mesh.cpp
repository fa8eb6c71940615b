#include "canvas/mesh.h"

#include <cmath>

namespace tuft {

static constexpr double SAME_POINT = 1e-8;   // px²: closer points are one
static constexpr float STRAYS = 0.3f;        // px: how far a straight piece may lie off its curve
static constexpr float SHARP = 0.2675f;      // the cosine of 1.3 rad: sharper corners of a line aren't mitred
static constexpr float TIP = 0.5f;           // 1 + the cosine of 120°: sharper corners of an outline taper off

static constexpr float SPARE = 0.6f, THIN = 1 + SPARE;  // px: where a shape is narrower, its two rims could cross

int arc_pieces(double radius, double sweep) {
    if (!(radius > 0)) return 1;
    const double step = radius > 0.3 ? 2 * std::acos(1 - 0.3 / radius) : PI;
    return int(std::clamp(std::ceil(std::abs(sweep) / std::max(step, 0.05)), 2.0, 160.0));
}

// Writes vertices and indices at the end of a list; room is made in large steps and what is left over goes back.
struct Mesher::Pen {
    DrawList& list;
    uint32_t v, i;
    Vertex* vertices = nullptr;
    uint32_t* indices = nullptr;

    explicit Pen(DrawList& to) : list(to), v(uint32_t(to.vertices.size())), i(uint32_t(to.indices.size())) {}
    ~Pen() {
        list.vertices.resize(v);
        list.indices.resize(i);
    }
    void room(uint32_t more_vertices, uint32_t more_indices) {
        if (v + more_vertices > list.vertices.size()) list.vertices.resize(v + more_vertices);
        if (i + more_indices > list.indices.size()) list.indices.resize(i + more_indices);
        vertices = list.vertices.data();
        indices = list.indices.data();
    }
    template <bool MAPPED>
    uint32_t put(float x, float y, uint32_t colour, const Brush& brush) {
        Vertex& to = vertices[v];
        to.x = x;
        to.y = y;
        if constexpr (MAPPED) {
            to.u = float(brush.map.a * x + brush.map.c * y + brush.map.e);
            to.v = float(brush.map.b * x + brush.map.d * y + brush.map.f);
        } else {
            to.u = brush.spot.u0;
            to.v = brush.spot.v0;
        }
        to.colour = colour;
        return v++;
    }
    void triangle(uint32_t a, uint32_t b, uint32_t c) {
        uint32_t* to = indices + i;
        to[0] = a;
        to[1] = b;
        to[2] = c;
        i += 3;
    }
    void quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        triangle(a, b, c);
        triangle(a, c, d);
    }
};

static uint32_t faded(uint32_t colour, float by) {
    if (by >= 1) return colour;
    uint32_t out = 0;
    for (int shift = 0; shift < 32; shift += 8) out |= uint32_t(float(colour >> shift & 255) * by + 0.5f) << shift;
    return out;
}

// Takes over the points that differ, with their edges. False for fewer than two, or three when closed.
bool Mesher::read(std::span<const Vec2> points, bool closed, Ring& ring) {
    ring = {.first = uint32_t(corners_.size())};
    if (points.empty()) return false;
    corners_.resize(ring.first + points.size());
    Corner* const out = corners_.data() + ring.first;
    uint32_t n = 0;
    const Vec2 origin = points[0];
    Vec2 last = origin;
    double twice_area = 0, mx = 0, my = 0, around = 0;
    auto edge_to = [&](Vec2 p) {
        const double dx = p.x - last.x, dy = p.y - last.y, square = dx * dx + dy * dy;
        if (!(square > SAME_POINT)) return false;
        const float length = std::sqrt(float(square)), inverse = 1 / length;
        out[n++] = {float(last.x), float(last.y), float(dy) * inverse, -float(dx) * inverse, length};
        around += length;
        const double ax = last.x - origin.x, ay = last.y - origin.y, bx = p.x - origin.x, by = p.y - origin.y;
        const double part = ax * by - ay * bx;
        twice_area += part;
        mx += part * (ax + bx);
        my += part * (ay + by);
        return true;
    };
    for (size_t i = 1; i < points.size(); i++)
        if (edge_to(points[i])) last = points[i];
    if (!closed) out[n++] = {float(last.x), float(last.y), 0, 0, 0};
    else edge_to(origin);  // a last point that lies on the first is left out
    corners_.resize(ring.first + n);
    ring.count = n;
    ring.area = twice_area / 2;
    ring.around = around;
    if (twice_area != 0) {
        ring.x = float(origin.x + mx / (3 * twice_area));
        ring.y = float(origin.y + my / (3 * twice_area));
    }
    if (n < (closed ? 3u : 1u)) return false;
    soften(ring, closed);
    return true;
}

// Curves come in straight pieces. Where those would show, in tight bends of large shapes, a piece gets a corner more, on the curve that its
// neighbours tell of. Straight sides between them are longer than those, and stay straight.
void Mesher::soften(Ring& ring, bool closed) {
    const uint32_t n = ring.count, edges = closed ? n : n - 1;
    if (n < 4) return;
    const Corner* const c = corners_.data() + ring.first;
    // How sharply the outline bends at a corner, per pixel; nothing at a real one.
    auto bend = [&](uint32_t k) {
        if (!closed && (k == 0 || k == n - 1)) return 0.0f;
        const Corner &before = c[k ? k - 1 : n - 1], &at = c[k];
        const float turn = before.nx * at.ny - before.ny * at.nx, along = before.nx * at.nx + before.ny * at.ny;
        if (along < 0.8f || before.length > 1.5f * at.length || at.length > 1.5f * before.length) return 0.0f;
        return 2 * turn / (before.length + at.length);
    };
    // How far the curve lies to the left of a piece's middle. It takes two such corners in a row to make a curve.
    auto strays = [&](uint32_t k) {
        const float a = bend(k), b = bend((k + 1) % n), l = c[k].length;
        float curve = a * b > 0 ? (a + b) / 2 : 0;
        if (a == 0 && b * bend((k + 2) % n) > 0) curve = b;
        if (b == 0 && a * bend((k + n - 1) % n) > 0) curve = a;
        return l * l * curve / 8;
    };
    uint32_t k = 0;
    float before = 0;
    for (; k < edges; k++) {  // most outlines are fine enough
        const Corner& at = c[k];
        const Corner& next = c[k + 1 < n ? k + 1 : 0];
        const float turn = std::abs(at.nx * next.ny - at.ny * next.nx);
        if (at.length * std::max(turn, before) > 8 * STRAYS) break;
        before = turn;
    }
    if (k == edges) return;

    softened_.clear();
    auto edge = [&](float ax, float ay, float bx, float by) {
        const float dx = bx - ax, dy = by - ay, length = std::sqrt(dx * dx + dy * dy), inverse = 1 / std::max(length, 1e-6f);
        softened_.push_back({ax, ay, dy * inverse, -dx * inverse, length});
    };
    for (k = 0; k < edges; k++) {
        const Corner &at = c[k], &next = c[k + 1 < n ? k + 1 : 0];
        const float off = strays(k);
        if (std::abs(off) < STRAYS || std::abs(off) > 4 * STRAYS) {
            softened_.push_back(at);
            continue;
        }
        const float x = (at.x + next.x) / 2 + at.nx * off, y = (at.y + next.y) / 2 + at.ny * off;
        edge(at.x, at.y, x, y);
        edge(x, y, next.x, next.y);
    }
    if (!closed) softened_.push_back(c[n - 1]);
    ring.count = uint32_t(softened_.size());
    corners_.resize(ring.first);
    corners_.insert(corners_.end(), softened_.begin(), softened_.end());
}

// Two vertices a corner: one inside at full colour, one outside without any. On the way it counts how the outline bends.
template <bool MAPPED>
void Mesher::rim(Pen& pen, Ring& ring, const Edge& edge, const Brush& brush, bool thin) {
    const Corner* const c = corners_.data() + ring.first;
    const uint32_t n = ring.count;
    const uint32_t full = faded(brush.colour, edge.strength);
    const float side = edge.side;
    float px = c[n - 1].nx, py = c[n - 1].ny;
    bool left = false, right = false;
    int windings = 0;
    for (uint32_t k = 0; k < n; k++) {
        const Corner& at = c[k];
        float in = edge.inside * side, out = edge.outside * side;
        uint32_t colour = full;
        if (thin && widths_[ring.first + k] < THIN) {
            // Both rims share the room, with some to spare for the bend of the other side; what that takes away, the colour loses. A corner
            // where a thin part begins belongs to the wide one.
            const float* const widths = widths_.data() + ring.first;
            const float width = widths[k], here = std::clamp((width - SPARE) / 2, 0.0f, edge.inside), there = std::max(0.5f, 1 - width / 2);
            in = here * side;
            out = there * side;
            if (std::max(widths[k ? k - 1 : n - 1], widths[k + 1 < n ? k + 1 : 0]) < THIN)
                colour = faded(brush.colour, std::max(width, 0.05f) / (width - here + there));
        }
        const float bend = px * at.ny - py * at.nx;
        left |= bend < -1e-5f;
        right |= bend > 1e-5f;
        if ((py < 0) != (at.ny < 0)) windings += py < 0 ? bend > 0 : -(bend < 0);
        const float along = 1 + px * at.nx + py * at.ny;
        const float k1 = 1 / std::max(along, TIP), tx = (px + at.nx) * k1, ty = (py + at.ny) * k1;
        if (along < TIP) [[unlikely]] {
            // The rim reaches as far into the angle as that is narrower than a pixel. Where its sides end before that, the tip covers a part
            // only; but a side of a few pixels is a nick in a larger shape, and that stays full.
            const bool outward = bend * side > 0;
            const float exact = 1 / std::max(along, 1e-6f), half = outward ? in : out, reach = std::abs(half) * std::sqrt(2 * exact);
            const float other = c[k ? k - 1 : n - 1].length, longer = std::max(other, at.length), share = longer < 4 ? 1 : std::min(1.0f, longer / reach);
            const float deep = half * exact * std::min(1.0f, std::min(other, at.length) / reach);
            const float x = (px + at.nx) * deep, y = (py + at.ny) * deep;
            if (outward) {
                tips_.push_back({pen.v, 0, at.x + at.nx * out, at.y + at.ny * out});
                pen.put<MAPPED>(at.x - x, at.y - y, faded(colour, share), brush);
                pen.put<MAPPED>(at.x + px * out, at.y + py * out, 0, brush);
            } else {
                pen.put<MAPPED>(at.x - tx * in, at.y - ty * in, colour, brush);
                pen.put<MAPPED>(at.x + x, at.y + y, faded(colour, 1 - share), brush);
            }
        } else {
            pen.put<MAPPED>(at.x - tx * in, at.y - ty * in, colour, brush);
            pen.put<MAPPED>(at.x + tx * out, at.y + ty * out, 0, brush);
        }
        px = at.nx;
        py = at.ny;
    }
    ring.windings = windings;
    ring.convex = !(left && right) && std::abs(windings) == 1;
}

// Whether the middle sees every edge from the same side: then triangles around it cover the shape.
bool Mesher::star(const Ring& ring, float side) const {
    const Corner* const c = corners_.data() + ring.first;
    for (uint32_t k = 0; k < ring.count; k++)
        if (((c[k].x - ring.x) * c[k].nx + (c[k].y - ring.y) * c[k].ny) * side < 0.5f) return false;
    return true;
}

// How wide the shape is at each corner, where that is thin: there the two rims must share the room. False where it never is.
bool Mesher::measure_widths(std::span<const Ring> rings, float side) {
    widths_.assign(corners_.size(), THIN);
    bool thin = false;
    for (const Ring& ring : rings)
        for (uint32_t k = 0; k < ring.count; k++) {
            const Corner &before = corners_[ring.first + (k ? k : ring.count) - 1], &at = corners_[ring.first + k];
            const float sum = std::hypot(before.nx + at.nx, before.ny + at.ny);
            if (sum < 0.1f) continue;
            const float wx = -(before.nx + at.nx) / sum * side, wy = -(before.ny + at.ny) / sum * side;  // inward
            float& width = widths_[ring.first + k];
            for (const Ring& other : rings)
                for (uint32_t j = 0; j < other.count; j++) {
                    // Where the way inward meets this edge: `far` from here, and `along` the edge.
                    const Corner& edge = corners_[other.first + j];
                    const float towards = wx * edge.nx + wy * edge.ny;
                    if (towards * side <= 0) continue;  // seen from outside
                    const float qx = edge.x - at.x, qy = edge.y - at.y, far = qx * edge.nx + qy * edge.ny;
                    if (!(far * side > 0.001f && far * side < width * towards * side)) continue;
                    const float t = far / towards, along = -(wx * t - qx) * edge.ny + (wy * t - qy) * edge.nx;
                    if (along < 0 || along > edge.length) continue;
                    width = t;
                    thin = true;
                }
        }
    return thin;
}

// Triangles for what lies within the rims of bent shapes. False where an outline crosses itself.
bool Mesher::cut_up(Pen& pen, std::span<Ring> rings, uint32_t first_vertex, const Edge& edge, const Brush& brush) {
    bool simple = true;
    for (const Ring& ring : rings) simple = simple && std::abs(ring.windings) == 1;
    if (measure_widths(rings, edge.side)) {
        pen.v = first_vertex;
        tips_.clear();
        for (Ring& ring : rings) {
            if (brush.mapped) rim<true>(pen, ring, edge, brush, true);
            else rim<false>(pen, ring, edge, brush, true);
        }
    }
    // In narrow places the rim's inner side may bend where the outline doesn't, so that is what counts; the outline stands in for it.
    for (bool inner : {true, false}) {
        points_.clear();
        ends_.clear();
        triangles_.clear();
        for (const Ring& ring : rings) {
            for (uint32_t k = 0; k < ring.count; k++) {
                const Corner& at = corners_[ring.first + k];
                const Vertex& in = pen.vertices[first_vertex + 2 * points_.size()];
                points_.push_back(inner ? Vec2{in.x, in.y} : Vec2{at.x, at.y});
            }
            ends_.push_back(uint32_t(points_.size()));
        }
        if (triangulate(points_, ends_, triangles_)) return simple;
    }
    return false;
}

// Draws rings that make one area. False, with nothing drawn, where an outline crosses itself; mended ones are drawn as far as they can be.
bool Mesher::filled(DrawList& list, std::span<Ring> rings, const Brush& brush, bool mended) {
    double largest = 0, area = 0, around = 0;
    uint32_t count = 0;
    for (const Ring& ring : rings) {
        if (std::abs(ring.area) > std::abs(largest)) largest = ring.area;
        area += ring.area;
        around += ring.around;
        count += ring.count;
    }
    if (area == 0) return mended;
    Edge edge{.side = largest < 0 ? -1.0f : 1.0f};
    if (const double size = std::abs(area), half = size / around; half < 0.5) {
        // Thinner than a pixel: drawn two wide and fainter, so that it has the same weight wherever it lies between pixels. That weight
        // is the mean over the slope's foot, middle and top.
        auto grown = [&](double by) { return size + by * around + 4 * by * by; };
        edge.inside = float(half);
        edge.outside = float(1 - half);
        edge.strength = float(std::min(1.0, 6 * size / (grown(-half) + 4 * grown(0.5 - half) + grown(1 - half))));
    }
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    {
        Pen pen(list);
        pen.room(2 * count + 1, 9 * count);
        tips_.clear();
        for (Ring& ring : rings) {
            if (brush.mapped) rim<true>(pen, ring, edge, brush);
            else rim<false>(pen, ring, edge, brush);
        }
        Ring& ring = rings[0];
        if (rings.size() == 1 && ring.convex) {
            for (uint32_t k = 1; k + 1 < count; k++) pen.triangle(first_vertex, first_vertex + 2 * k, first_vertex + 2 * k + 2);
        } else if (rings.size() == 1 && std::abs(ring.windings) == 1 && star(ring, edge.side)) {
            const uint32_t colour = pen.vertices[first_vertex].colour;
            const uint32_t middle = brush.mapped ? pen.put<true>(ring.x, ring.y, colour, brush) : pen.put<false>(ring.x, ring.y, colour, brush);
            uint32_t before = first_vertex + 2 * (count - 1);
            for (uint32_t k = 0; k < count; k++) {
                pen.triangle(middle, before, first_vertex + 2 * k);
                before = first_vertex + 2 * k;
            }
        } else {
            if (!cut_up(pen, rings, first_vertex, edge, brush) && !mended) {
                pen.v = first_vertex;
                return false;
            }
            pen.room(0, uint32_t(triangles_.size()) + 6 * count);
            for (uint32_t k : triangles_) pen.indices[pen.i++] = first_vertex + 2 * k;
        }
        pen.room(uint32_t(tips_.size()), 6 * count + 3 * uint32_t(tips_.size()));
        // The edge that leaves a tip has an outer vertex of its own.
        for (Tip& tip : tips_) {
            tip.leaving = brush.mapped ? pen.put<true>(tip.x, tip.y, 0, brush) : pen.put<false>(tip.x, tip.y, 0, brush);
            pen.triangle(tip.vertex, tip.vertex + 1, tip.leaving);
        }
        auto outer = [&](uint32_t inner) {
            for (const Tip& tip : tips_)
                if (tip.vertex == inner) return tip.leaving;
            return inner + 1;
        };
        uint32_t v = first_vertex;
        for (const Ring& r : rings) {
            uint32_t before = v + 2 * (r.count - 1);
            for (uint32_t k = 0; k < r.count; k++, v += 2) {
                pen.quad(before, outer(before), v + 1, v);
                before = v;
            }
        }
    }
    finish(list, first_vertex, first_index, brush);
    return true;
}

void Mesher::polygon(DrawList& list, std::span<const Vec2> outline, const Brush& brush) {
    corners_.clear();
    Ring ring;
    if (!read(outline, true, ring) || filled(list, {&ring, 1}, brush, false)) return;
    // The outline crosses itself: fill all that it encloses.
    const Polygon crossed(outline.begin(), outline.end());
    for (const Polygon& part : polygon_union({&crossed, 1})) {
        corners_.clear();
        if (signed_area(part) > 0 && read(part, true, ring)) filled(list, {&ring, 1}, brush, true);
    }
}

void Mesher::area(DrawList& list, std::span<const Polygon> polygons, const Brush& brush) {
    bool holes = false;
    for (const Polygon& polygon : polygons) holes = holes || signed_area(polygon) < 0;
    if (!holes || polygons.size() == 1) {
        for (const Polygon& polygon : polygons) this->polygon(list, polygon, brush);
        return;
    }
    corners_.clear();
    rings_.clear();
    for (const Polygon& polygon : polygons) {
        Ring ring;
        if (read(polygon, true, ring)) rings_.push_back(ring);
        else corners_.resize(ring.first);
    }
    if (!rings_.empty()) filled(list, rings_, brush, true);
}

// ---- lines ----

template <bool MAPPED>
void Mesher::draw_line(Pen& pen, const Ring& ring, bool closed, double width, LineCorner corners, LineEnd ends, const Brush& brush) {
    const Corner* const c = corners_.data() + ring.first;
    const uint32_t n = ring.count;
    const float in = std::max(float(width) / 2 - 0.5f, 0.0f), out = std::min(float(width) / 2 + 0.5f, in + 1);
    const float longer = ends == LineEnd::square ? float(width) / 2 : 0;
    const uint32_t colour = brush.colour;

    // A cut through the line: from the left to the right, gone, full, full, gone.
    struct Cut { uint32_t left_out, left, right, right_out; };
    auto cut = [&](float x, float y, float lx, float ly, float rx, float ry, uint32_t ink) {
        Cut made;
        made.left_out = pen.put<MAPPED>(x + lx * out, y + ly * out, 0, brush);
        made.left = pen.put<MAPPED>(x + lx * in, y + ly * in, ink, brush);
        made.right = pen.put<MAPPED>(x + rx * in, y + ry * in, ink, brush);
        made.right_out = pen.put<MAPPED>(x + rx * out, y + ry * out, 0, brush);
        return made;
    };
    auto strip = [&](const Cut& a, const Cut& b) {
        pen.quad(a.left_out, a.left, b.left, b.left_out);
        if (in > 0) pen.quad(a.left, a.right, b.right, b.left);
        pen.quad(a.right, a.right_out, b.right_out, b.right);
    };
    // A slice of a disc from one rim point to another, turning by `sweep` from the direction (dx, dy).
    auto slice = [&](float x, float y, uint32_t full, uint32_t gone, uint32_t to_full, uint32_t to_gone, float dx, float dy, float sweep) {
        const int pieces = std::max(2, int(std::ceil(std::abs(sweep) / (1.1f / std::sqrt(out)))));
        pen.room(uint32_t(2 * pieces + 9), uint32_t(9 * pieces + 60));
        const uint32_t middle = pen.put<MAPPED>(x, y, colour, brush);
        const float co = std::cos(sweep / float(pieces)), si = std::sin(sweep / float(pieces));
        for (int k = 1; k <= pieces; k++) {
            const float turned = dx * co - dy * si;
            dy = dx * si + dy * co;
            dx = turned;
            const uint32_t next_full = k == pieces ? to_full : pen.put<MAPPED>(x + dx * in, y + dy * in, colour, brush);
            const uint32_t next_gone = k == pieces ? to_gone : pen.put<MAPPED>(x + dx * out, y + dy * out, 0, brush);
            if (in > 0) pen.triangle(middle, full, next_full);
            pen.quad(full, gone, next_gone, next_full);
            full = next_full;
            gone = next_gone;
        }
    };
    // The side of an open corner: fades out within half a pixel in the direction (dx, dy).
    auto soft_side = [&](float x, float y, uint32_t full, uint32_t gone, float dx, float dy) {
        const Vertex at = pen.vertices[full];
        const uint32_t middle = pen.put<MAPPED>(x, y, colour, brush);
        const uint32_t a = pen.put<MAPPED>(x + dx * 0.5f, y + dy * 0.5f, 0, brush), b = pen.put<MAPPED>(at.x + dx * 0.5f, at.y + dy * 0.5f, 0, brush);
        pen.quad(middle, full, b, a);
        pen.triangle(full, gone, b);
    };

    pen.room(4 * n + 40, 18 * n + 100);
    Cut before{}, first{};
    bool begun = false;
    if (!closed) {
        const Corner& at = c[0];
        const float dx = -at.ny, dy = at.nx;
        if (ends == LineEnd::round) {
            before = cut(at.x, at.y, at.nx, at.ny, -at.nx, -at.ny, colour);
            slice(at.x, at.y, before.right, before.right_out, before.left, before.left_out, -at.nx, -at.ny, float(PI));
            pen.room(4 * n + 40, 18 * n + 100);
        } else {
            const float back = std::min(0.5f, at.length / 2) - longer, front = 0.5f + longer;
            const Cut gone = cut(at.x - dx * front, at.y - dy * front, at.nx, at.ny, -at.nx, -at.ny, 0);
            before = cut(at.x + dx * back, at.y + dy * back, at.nx, at.ny, -at.nx, -at.ny, colour);
            strip(gone, before);
        }
        begun = true;
    }
    for (uint32_t k = closed ? 0 : 1; k < (closed ? n : n - 1); k++) {
        const Corner &from = c[k ? k - 1 : n - 1], &at = c[k];
        const float along = from.nx * at.nx + from.ny * at.ny;
        Cut arriving, leaving;
        if (along > SHARP) {
            const float k1 = 1 / (1 + along), mx = (from.nx + at.nx) * k1, my = (from.ny + at.ny) * k1;
            arriving = leaving = cut(at.x, at.y, mx, my, -mx, -my, colour);
        } else {
            pen.room(4 * (n - k) + 60, 18 * (n - k) + 160);
            // The outer side lies left when the line turns right. The inner edges meet in one point where they are long enough for it.
            const float bend = from.nx * at.ny - from.ny * at.nx, side = bend > 0 ? 1 : -1;
            const float k1 = 1 / std::max(1 + along, 1e-4f), mx = -(from.nx + at.nx) * k1 * side, my = -(from.ny + at.ny) * k1 * side;
            const float reach = out * std::sqrt(std::max(1 - along, 0.0f) * k1);
            const bool meet = reach < from.length && reach < at.length;
            auto corner = [&](const Corner& edge) {
                const float ox = edge.nx * side, oy = edge.ny * side, ix = meet ? mx : -ox, iy = meet ? my : -oy;
                return side > 0 ? cut(at.x, at.y, ox, oy, ix, iy, colour) : cut(at.x, at.y, ix, iy, ox, oy, colour);
            };
            arriving = corner(from);
            leaving = corner(at);
            auto outer = [&](const Cut& of) { return side > 0 ? std::pair(of.left, of.left_out) : std::pair(of.right, of.right_out); };
            const auto [full, gone] = outer(arriving);
            const auto [to_full, to_gone] = outer(leaving);
            if (meet && in > 0) {
                const uint32_t middle = pen.put<MAPPED>(at.x, at.y, colour, brush);
                pen.triangle(side > 0 ? arriving.right : arriving.left, full, middle);
                pen.triangle(side > 0 ? leaving.right : leaving.left, middle, to_full);
            }
            if (corners == LineCorner::round) {
                slice(at.x, at.y, full, gone, to_full, to_gone, from.nx * side, from.ny * side, std::atan2(bend, along));
            } else if (corners == LineCorner::miter) {
                // The outer edges meet in a point; a corner longer than ten times that is cut off.
                const uint32_t middle = pen.put<MAPPED>(at.x, at.y, colour, brush);
                if (1 + along > 0.02f) {
                    const uint32_t tip = pen.put<MAPPED>(at.x - mx * in, at.y - my * in, colour, brush);
                    const uint32_t tip_gone = pen.put<MAPPED>(at.x - mx * out, at.y - my * out, 0, brush);
                    pen.quad(middle, full, tip, to_full);
                    pen.quad(full, gone, tip_gone, tip);
                    pen.quad(tip, tip_gone, to_gone, to_full);
                } else {
                    pen.triangle(middle, full, to_full);
                    pen.quad(full, gone, to_gone, to_full);
                }
            } else {
                soft_side(at.x, at.y, full, gone, -from.ny, from.nx);
                soft_side(at.x, at.y, to_full, to_gone, at.ny, -at.nx);
            }
            pen.room(4 * (n - k) + 40, 18 * (n - k) + 100);
        }
        if (begun) strip(before, arriving);
        else first = arriving;
        before = leaving;
        begun = true;
    }
    if (closed) {
        strip(before, first);
        return;
    }
    const Corner &from = c[n - 2], &at = c[n - 1];
    if (ends == LineEnd::round) {
        const Cut end = cut(at.x, at.y, from.nx, from.ny, -from.nx, -from.ny, colour);
        strip(before, end);
        slice(at.x, at.y, end.left, end.left_out, end.right, end.right_out, from.nx, from.ny, float(PI));
    } else {
        const float dx = -from.ny, dy = from.nx, back = std::min(0.5f, from.length / 2) - longer, front = 0.5f + longer;
        const Cut end = cut(at.x - dx * back, at.y - dy * back, from.nx, from.ny, -from.nx, -from.ny, colour);
        strip(before, end);
        strip(end, cut(at.x + dx * front, at.y + dy * front, from.nx, from.ny, -from.nx, -from.ny, 0));
    }
}

void Mesher::line(DrawList& list, std::span<const Vec2> points, bool closed, double width, LineCorner corners, LineEnd ends, const Brush& given) {
    corners_.clear();
    Ring ring;
    if (!(width > 0) || points.empty()) return;
    if (closed && !read(points, true, ring)) {
        closed = false;
        corners_.clear();
    }
    if (!closed && !read(points, false, ring)) return;
    Brush faint;
    const Brush* brush = &given;
    if (width < 1) {  // a thin line is one pixel wide and lighter
        faint = given;
        faint.colour = faded(given.colour, float(std::max(width, 0.05)));
        brush = &faint;
        width = 1;
    }
    if (ring.count == 1) {
        if (ends != LineEnd::round) return;
        const int n = std::max(8, arc_pieces(width, TAU));
        points_.clear();
        for (int k = 0; k < n; k++) points_.push_back(Vec2{points[0].x + width / 2 * std::cos(TAU * k / n), points[0].y + width / 2 * std::sin(TAU * k / n)});
        corners_.clear();
        if (read(points_, true, ring)) filled(list, {&ring, 1}, *brush, true);
        return;
    }
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    {
        Pen pen(list);
        if (brush->mapped) draw_line<true>(pen, ring, closed, width, corners, ends, *brush);
        else draw_line<false>(pen, ring, closed, width, corners, ends, *brush);
    }
    finish(list, first_vertex, first_index, *brush);
}

// ---- the edge of a picture ----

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
    Vec2 a = frame.back();
    for (Vec2 b : frame) {
        const double length = distance(a, b);
        if (length < 1e-6) continue;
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
    list.extend_from(first_index, uint32_t(list.indices.size()) - first_index, brush.blend, brush.texture, brush.nearest);
}

}  // namespace tuft
