#include "canvas/inside/mesh.h"

#include <cmath>

#include "canvas/inside/pen.h"

namespace tuft {

static constexpr float STRAYS = 0.3f;  // px: how far a straight piece may lie off its curve
static constexpr float TIP = 0.5f;     // 1 + the cosine of 120°: sharper corners of an outline taper off
static constexpr float SPARE = 0.6f, THIN = 1 + SPARE;  // px: where a shape is narrower, its two rims could cross

int arc_pieces(double radius, double sweep) {
    if (!(radius > 0)) return 1;
    const double step = radius > 0.3 ? 2 * std::acos(1 - 0.3 / radius) : PI;
    return int(std::clamp(std::ceil(std::abs(sweep) / std::max(step, 0.05)), 2.0, 160.0));
}

// Takes over the points that differ, with their edges. False for fewer than two, or three when closed.
bool Mesher::read(std::span<const Vec2> points, bool closed, Ring& ring, bool fine) {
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
    if (!fine) soften(ring, closed);
    return true;
}

// Curves come in straight pieces. Where those would show, in tight bends of large shapes, a piece gets a corner more, on the curve that its
// neighbours tell of. Straight sides between them are longer than those, and stay straight.
void Mesher::soften(Ring& ring, bool closed) {
    const uint32_t n = ring.count, edges = closed ? n : n - 1;
    if (n < 4) return;
    const Corner* const c = corners_.data() + ring.first;
    // How sharply the outline bends at each corner, per pixel; nothing at a real one.
    bends_.resize(n);
    const Corner* before = c + n - 1;
    for (uint32_t k = 0; k < n; before = c + k++) {
        const Corner& at = c[k];
        const float along = before->nx * at.nx + before->ny * at.ny;
        const bool smooth = along > 0.8f && before->length < 1.5f * at.length && at.length < 1.5f * before->length;
        bends_[k] = smooth ? 2 * (before->nx * at.ny - before->ny * at.nx) / (before->length + at.length) : 0;
    }
    if (!closed) bends_[0] = bends_[n - 1] = 0;
    // How far the curve lies to the left of a piece's middle. It takes two such corners in a row to make a curve.
    auto strays = [&](uint32_t k) {
        const float a = bends_[k], b = bends_[k + 1 < n ? k + 1 : 0], l = c[k].length;
        float curve = a * b > 0 ? (a + b) / 2 : 0;
        if (a == 0 && b != 0 && b * bends_[(k + 2) % n] > 0) curve = b;
        if (b == 0 && a != 0 && a * bends_[(k + n - 1) % n] > 0) curve = a;
        return l * l * curve / 8;
    };
    uint32_t k = 0;
    while (k < edges && std::abs(strays(k)) < STRAYS) k++;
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
        const float room = thin ? std::min(edge.inside, rooms_[ring.first + k]) : edge.inside;
        float in = room * side, out = edge.outside * side;
        uint32_t colour = full;
        if (thin && widths_[ring.first + k] < THIN) {
            // Both rims share the room, with some to spare for the bend of the other side; what that takes away, the colour loses. A corner
            // where a thin part begins belongs to the wide one.
            const float* const widths = widths_.data() + ring.first;
            const float width = widths[k], here = std::clamp((width - SPARE) / 2, 0.0f, room), there = std::max(0.5f, 1 - width / 2);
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
    rooms_.assign(corners_.size(), THIN);
    bool thin = false;
    for (const Ring& ring : rings)
        for (uint32_t k = 0; k < ring.count; k++) {
            const Corner &before = corners_[ring.first + (k ? k : ring.count) - 1], &at = corners_[ring.first + k];
            const float sum = std::hypot(before.nx + at.nx, before.ny + at.ny);
            if (sum < 0.1f) continue;
            const float wx = -(before.nx + at.nx) / sum * side, wy = -(before.ny + at.ny) / sum * side;  // inward
            float& width = widths_[ring.first + k];
            float *from = nullptr, *to = nullptr, share = 0;  // the room at both ends of the edge across, and where between them it is met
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
                    from = &rooms_[other.first + j];
                    to = &rooms_[other.first + (j + 1 < other.count ? j + 1 : 0)];
                    share = along / edge.length;
                }
            if (!from) continue;
            *from = std::min(*from, width / 4 / std::max(1 - share, 0.01f));
            *to = std::min(*to, width / 4 / std::max(share, 0.01f));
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

void Mesher::polygon(DrawList& list, std::span<const Vec2> outline, const Brush& brush, bool fine) {
    corners_.clear();
    Ring ring;
    if (!read(outline, true, ring, fine) || filled(list, {&ring, 1}, brush, false)) return;
    // In a narrow band the corners that soften one side may lie beyond the other: it is drawn as it was given.
    if (!fine) return polygon(list, outline, brush, true);
    // The outline crosses itself: fill all that it encloses.
    const Polygon crossed(outline.begin(), outline.end());
    for (const Polygon& part : polygon_union({&crossed, 1})) {
        corners_.clear();
        if (signed_area(part) > 0 && read(part, true, ring, true)) filled(list, {&ring, 1}, brush, true);
    }
}

void Mesher::area(DrawList& list, std::span<const Polygon> polygons, const Brush& brush) {
    bool holes = false;
    for (const Polygon& polygon : polygons) holes = holes || signed_area(polygon) < 0;
    if (!holes || polygons.size() == 1) {
        for (const Polygon& polygon : polygons) this->polygon(list, polygon, brush);
        return;
    }
    for (const bool fine : {false, true}) {
        corners_.clear();
        rings_.clear();
        for (const Polygon& polygon : polygons) {
            Ring ring;
            if (read(polygon, true, ring, fine)) rings_.push_back(ring);
            else corners_.resize(ring.first);
        }
        if (rings_.empty() || filled(list, rings_, brush, fine)) return;
    }
}

}  // namespace tuft
