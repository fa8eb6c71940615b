#include "canvas/internal/mesh.h"

#include <cmath>

#include "canvas/internal/pen.h"

namespace tuft {

static constexpr float TIP = 0.5f;     // 1 + the cosine of 120°: sharper corners of an outline taper off
static constexpr float SHORT = 0.7f;   // px: sides that are shorter may turn the rim inside out
static constexpr float SPARE = 0.6f, THIN = 1 + SPARE;  // px: where a shape is narrower, its two rims could cross

int arc_pieces(double radius, double sweep) {
    if (!(radius > 0)) return 1;
    const double step = radius > 0.3 ? 2 * std::acos(1 - 0.3 / radius) : PI;
    return int(std::clamp(std::ceil(std::abs(sweep) / std::max(step, 0.05)), 2.0, 160.0));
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
    float shortest = 1e9f;
    auto edge_to = [&](Vec2 p) {
        const double dx = p.x - last.x, dy = p.y - last.y, square = dx * dx + dy * dy;
        if (!(square > SAME_POINT)) return false;
        const float length = std::sqrt(float(square)), inverse = 1 / length;
        out[n++] = {float(last.x), float(last.y), float(dy) * inverse, -float(dx) * inverse, length};
        around += length;
        shortest = std::min(shortest, length);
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
    ring.shortest = shortest;
    if (twice_area != 0) {
        ring.x = float(origin.x + mx / (3 * twice_area));
        ring.y = float(origin.y + my / (3 * twice_area));
    }
    return n >= (closed ? 3u : 1u);
}

// The same for a shape. Crossings close to a corner, and corners that are hardly round, leave sides that are shorter than the rim is wide: there
// the corner that stands out less goes. The blunt end of a thin band is such a side too, and stays.
bool Mesher::read_shape(std::span<const Vec2> points, Ring& ring) {
    if (!read(points, true, ring)) return false;
    if (ring.shortest >= SHORT || ring.around < 16 * SHORT) return true;
    tidy_.assign(points.begin(), points.end());
    for (size_t k = 0, calm = 0; calm < tidy_.size() && tidy_.size() > 3; calm++) {
        const size_t n = tidy_.size(), next = (k + 1) % n;
        const Vec2 a = tidy_[k], b = tidy_[next], side = b - a, before = tidy_[(k + n - 1) % n], after = tidy_[(k + 2) % n];
        const Vec2 arriving = a - before, leaving = after - b;
        const double length = side.length();
        const bool goes_on = dot(arriving, leaving) > -0.7 * arriving.length() * leaving.length();
        if (length >= SHORT || !(goes_on || length < 0.1)) {
            k = next;
            continue;
        }
        const Vec2 across = after - before;
        const size_t flat = std::abs(cross(arriving, across)) < std::abs(cross(b - before, across)) ? k : next;
        tidy_.erase(tidy_.begin() + long(flat));
        k = (flat + tidy_.size() - 1) % tidy_.size();
        calm = 0;
    }
    corners_.resize(ring.first);
    return read(tidy_, true, ring);
}

// Two vertices a corner: one inside at full colour, one outside without any. On the way it counts how the outline bends.
template <bool MAPPED>
void Mesher::rim(Pen& pen, Ring& ring, const Edge& edge, const Brush& brush, bool thin) {
    const Corner* const c = corners_.data() + ring.first;
    const uint32_t n = ring.count;
    const uint32_t full = with_scaled_alpha(brush.colour, edge.strength);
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
                colour = with_scaled_alpha(brush.colour, std::max(width, 0.05f) / (width - here + there));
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
                pen.put<MAPPED>(at.x - x, at.y - y, with_scaled_alpha(colour, share), brush);
                pen.put<MAPPED>(at.x + px * out, at.y + py * out, 0, brush);
            } else {
                pen.put<MAPPED>(at.x - tx * in, at.y - ty * in, colour, brush);
                pen.put<MAPPED>(at.x + x, at.y + y, with_scaled_alpha(colour, 1 - share), brush);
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

// Whether triangles around this point cover what lies within the rim. In thin parts that may be turned inside out.
static bool covers(const Vertex* rim, uint32_t corners, float side, float x, float y) {
    float ax = rim[2 * corners - 2].x - x, ay = rim[2 * corners - 2].y - y;
    for (uint32_t k = 0; k < corners; k++) {
        const float bx = rim[2 * k].x - x, by = rim[2 * k].y - y;
        if ((ax * by - ay * bx) * side < 0) return false;
        ax = bx;
        ay = by;
    }
    return true;
}

// Takes the rings' corners, or the inner side of their rims, for what follows.
void Mesher::gather(std::span<const Ring> rings, const Vertex* rim) {
    points_.clear();
    ends_.clear();
    for (const Ring& ring : rings) {
        for (uint32_t k = ring.first; k < ring.first + ring.count; k++)
            points_.push_back(rim ? Vec2{rim[2 * points_.size()].x, rim[2 * points_.size()].y} : Vec2{corners_[k].x, corners_[k].y});
        ends_.push_back(uint32_t(points_.size()));
    }
}

// Hands over pairs of the gathered rings' sides that lie within `reach` of each other, until the answer is true. From left to right, each side
// meets those above and below it.
template <class Found>
bool Mesher::neighbours(float reach, Found&& found) {
    sides_.clear();
    uint32_t first = 0;
    for (const uint32_t end : ends_) {
        for (uint32_t k = first; k < end; k++) {
            const uint32_t next = k + 1 < end ? k + 1 : first;
            const float ax = float(points_[k].x), ay = float(points_[k].y), bx = float(points_[next].x), by = float(points_[next].y);
            sides_.push_back({std::min(ax, bx), std::max(ax, bx) + reach, std::min(ay, by), std::max(ay, by) + reach, k, next});
        }
        first = end;
    }
    std::ranges::sort(sides_, {}, &Side::left);
    for (size_t i = 0; i < sides_.size(); i++)
        for (size_t j = i + 1; j < sides_.size() && sides_[j].left <= sides_[i].right; j++)
            if (sides_[j].top <= sides_[i].bottom && sides_[i].top <= sides_[j].bottom && found(sides_[i], sides_[j])) return true;
    return false;
}

bool Mesher::cross_each_other(const Side& one, const Side& other, bool touching) const {
    if (one.to == other.from || other.to == one.from) return false;
    const Vec2 a = points_[one.from], way = points_[one.to] - a, p = points_[other.from], across = points_[other.to] - p;
    const double here = cross(way, p - a) * cross(way, p + across - a), there = cross(across, a - p) * cross(across, a + way - p);
    return touching ? here <= 0 && there <= 0 : here < 0 && there < 0;
}

// Where the way inward from a corner meets this side, within a thin shape's width.
void Mesher::look_across(uint32_t corner, const Side& side, float outward) {
    Across& known = across_[corner];
    const Corner &at = corners_[corner], &edge = corners_[side.from];
    const float towards = known.x * edge.nx + known.y * edge.ny;
    if (towards * outward <= 0) return;  // seen from outside
    const float qx = edge.x - at.x, qy = edge.y - at.y, far = qx * edge.nx + qy * edge.ny;
    if (!(far * outward > 0.001f && far * outward < widths_[corner] * towards * outward)) return;
    const float t = far / towards, along = -(known.x * t - qx) * edge.ny + (known.y * t - qy) * edge.nx;
    if (along < 0 || along > edge.length) return;
    widths_[corner] = t;
    known.from = side.from;
    known.to = side.to;
    known.share = along / edge.length;
}

// How wide the shape is at each corner, where that is thin: there the two rims must share the room. False where it is an outline that crosses itself.
bool Mesher::measure(std::span<const Ring> rings, float outward, bool mended) {
    widths_.assign(corners_.size(), THIN);
    rooms_.assign(corners_.size(), THIN);
    across_.assign(corners_.size(), {});
    for (const Ring& ring : rings) {
        const Corner* before = &corners_[ring.first + ring.count - 1];
        for (uint32_t k = ring.first; k < ring.first + ring.count; before = &corners_[k++]) {
            const float x = before->nx + corners_[k].nx, y = before->ny + corners_[k].ny, sum = std::sqrt(x * x + y * y);
            if (sum >= 0.1f) across_[k].x = -x / sum * outward, across_[k].y = -y / sum * outward;
        }
    }
    gather(rings, nullptr);
    if (neighbours(THIN, [&](const Side& one, const Side& other) {
            look_across(one.from, other, outward);
            look_across(other.from, one, outward);
            return !mended && cross_each_other(one, other, false);
        }))
        return false;
    for (size_t k = 0; k < across_.size(); k++) {
        const Across& met = across_[k];
        if (widths_[k] >= THIN) continue;
        rooms_[met.from] = std::min(rooms_[met.from], widths_[k] / 4 / std::max(1 - met.share, 0.01f));
        rooms_[met.to] = std::min(rooms_[met.to], widths_[k] / 4 / std::max(met.share, 0.01f));
    }
    return true;
}

// Triangles for what lies within the rims of bent shapes. False where an outline crosses itself.
bool Mesher::cut_up(Pen& pen, std::span<Ring> rings, uint32_t first_vertex, const Edge& edge, const Brush& brush, bool mended) {
    if (!mended && std::abs(rings[0].windings) != 1) return false;
    if (!measure(rings, edge.side, mended)) return false;
    bool again = std::ranges::any_of(widths_, [](float width) { return width < THIN; });
    // Where the inner side of the rims crosses itself all the same, it comes closer to the outline, which doesn't.
    for (const float room : {0.2f, 0.05f, 0.0f, 0.0f}) {
        if (again) {
            pen.v = first_vertex;
            tips_.clear();
            for (Ring& ring : rings) {
                if (brush.mapped) rim<true>(pen, ring, edge, brush, true);
                else rim<false>(pen, ring, edge, brush, true);
            }
        }
        again = false;
        gather(rings, pen.vertices + first_vertex);
        neighbours(0, [&](const Side& one, const Side& other) {
            if (!cross_each_other(one, other, true)) return false;
            for (const uint32_t k : {one.from, one.to, other.from, other.to}) rooms_[k] = std::min(rooms_[k], room);
            again = true;
            return false;
        });
        if (!again) break;
    }
    triangles_.clear();
    if (triangulate(points_, ends_, triangles_)) return true;
    gather(rings, nullptr);
    triangles_.clear();
    return triangulate(points_, ends_, triangles_);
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
        const Vertex* const inner = pen.vertices + first_vertex;
        const bool lone = rings.size() == 1 && std::abs(ring.windings) == 1;
        if (lone && ring.convex && covers(inner, count, edge.side, inner->x, inner->y)) {
            for (uint32_t k = 1; k + 1 < count; k++) pen.triangle(first_vertex, first_vertex + 2 * k, first_vertex + 2 * k + 2);
        } else if (lone && covers(inner, count, edge.side, ring.x, ring.y)) {
            const uint32_t colour = pen.vertices[first_vertex].colour;
            const uint32_t middle = brush.mapped ? pen.put<true>(ring.x, ring.y, colour, brush) : pen.put<false>(ring.x, ring.y, colour, brush);
            uint32_t before = first_vertex + 2 * (count - 1);
            for (uint32_t k = 0; k < count; k++) {
                pen.triangle(middle, before, first_vertex + 2 * k);
                before = first_vertex + 2 * k;
            }
        } else {
            if (!cut_up(pen, rings, first_vertex, edge, brush, mended) && !mended) {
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
    if (!read_shape(outline, ring) || filled(list, {&ring, 1}, brush, false)) return;
    // The outline crosses itself: fill all that it encloses.
    const Polygon crossed(outline.begin(), outline.end());
    for (const Polygon& part : polygon_union({&crossed, 1})) {
        corners_.clear();
        if (signed_area(part) > 0 && read_shape(part, ring)) filled(list, {&ring, 1}, brush, true);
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
        if (read_shape(polygon, ring)) rings_.push_back(ring);
        else corners_.resize(ring.first);
    }
    if (!rings_.empty()) filled(list, rings_, brush, true);
}

}  // namespace tuft
