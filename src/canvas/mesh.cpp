// Fills outlines: the antialiased rim first, then the triangles inside it.
#include "canvas/internal/mesh.h"

#include <cmath>

#include "canvas/internal/mesh_writer.h"

namespace tuft {

// A corner counts as sharp if the outline turns by more than 120° there. This is 1 + the cosine of that angle.
static constexpr float SHARP = 0.5f;
// In pixels. Shorter sides could turn the rim inside out, because it is a pixel wide.
static constexpr float SHORT_SIDE = 0.7f;
// In pixels. Where a shape is narrower than THIN, the rims of its two sides could cross. There, both rims are made
// narrower, to leave GAP between them.
static constexpr float GAP = 0.6f, THIN = 1 + GAP;

int arc_pieces(double radius, double sweep) {
    if (!(radius > 0)) return 1;
    constexpr double MAX_ERROR = 0.3;  // in pixels, between the middle of a piece and the arc
    constexpr double MIN_STEP = 0.05;  // radians; limits the number of pieces of a very large arc
    constexpr double MIN_PIECES = 2, MAX_PIECES = 160;
    const double widest_step = radius > MAX_ERROR ? 2 * std::acos(1 - MAX_ERROR / radius) : PI;
    const double pieces_needed = std::ceil(std::abs(sweep) / std::max(widest_step, MIN_STEP));
    return int(std::clamp(pieces_needed, MIN_PIECES, MAX_PIECES));
}

// ---- reading outlines ----

// Reads the points of an outline or line into corners_, without repeated points, and measures it. Returns false if
// there are too few corners: fewer than three for a closed outline, none for an open line.
bool Mesher::read_corners(std::span<const Vec2> points, bool closed, Ring& ring) {
    ring = {.first = uint32_t(corners_.size())};
    if (points.empty()) return false;
    corners_.resize(ring.first + points.size());
    Corner* const corners = corners_.data() + ring.first;
    uint32_t count = 0;
    const Vec2 origin = points[0];
    Vec2 last = origin;
    // The area and the centroid are sums over the triangles between the first point and each side.
    double twice_area = 0, moment_x = 0, moment_y = 0, perimeter = 0;
    float shortest_side = 1e9f;
    auto add_side_to = [&](Vec2 p) {
        const double dx = p.x - last.x, dy = p.y - last.y, squared_length = dx * dx + dy * dy;
        if (!(squared_length > SAME_POINT)) return false;
        const float length = std::sqrt(float(squared_length)), inverse = 1 / length;
        corners[count++] = {float(last.x), float(last.y), float(dy) * inverse, -float(dx) * inverse, length};
        perimeter += length;
        shortest_side = std::min(shortest_side, length);
        const double ax = last.x - origin.x, ay = last.y - origin.y, bx = p.x - origin.x, by = p.y - origin.y;
        const double twice_triangle = ax * by - ay * bx;
        twice_area += twice_triangle;
        moment_x += twice_triangle * (ax + bx);
        moment_y += twice_triangle * (ay + by);
        return true;
    };
    for (size_t i = 1; i < points.size(); i++)
        if (add_side_to(points[i])) last = points[i];
    if (!closed) corners[count++] = {float(last.x), float(last.y), 0, 0, 0};
    else add_side_to(origin);
    corners_.resize(ring.first + count);
    ring.count = count;
    ring.area = twice_area / 2;
    ring.perimeter = perimeter;
    ring.shortest_side = shortest_side;
    if (twice_area != 0) {
        ring.centroid_x = float(origin.x + moment_x / (3 * twice_area));
        ring.centroid_y = float(origin.y + moment_y / (3 * twice_area));
    }
    return count >= (closed ? 3u : 1u);
}

// Reads a closed outline into corners_, and removes sides that are too short for the rim. Returns false if fewer than
// three corners are left.
bool Mesher::read_outline(std::span<const Vec2> points, Ring& ring) {
    if (!read_corners(points, true, ring)) return false;
    const bool is_tiny = ring.perimeter < 16 * SHORT_SIDE;
    if (ring.shortest_side >= SHORT_SIDE || is_tiny) return true;
    tidied_.assign(points.begin(), points.end());
    remove_short_sides();
    corners_.resize(ring.first);
    return read_corners(tidied_, true, ring);
}

// Removes short sides from tidied_. Of the two corners of a short side, the one whose removal changes the outline less
// is removed.
void Mesher::remove_short_sides() {
    size_t k = 0;              // first corner of the side to check
    size_t sides_checked = 0;  // how many sides were checked since the last corner was removed
    while (sides_checked < tidied_.size() && tidied_.size() > 3) {
        sides_checked++;
        const size_t count = tidied_.size(), next = (k + 1) % count;
        const Vec2 a = tidied_[k], b = tidied_[next];
        const Vec2 before = tidied_[(k + count - 1) % count], after = tidied_[(k + 2) % count];
        const Vec2 arriving = a - before, leaving = after - b;
        const double length = (b - a).length();
        // The square end of a thin band is a short side, too, but has to stay. It is found by the outline turning back.
        const bool turns_back = !(dot(arriving, leaving) > -0.7 * arriving.length() * leaving.length());
        if (length >= SHORT_SIDE || (turns_back && length >= 0.1)) {
            k = next;
            continue;
        }
        const Vec2 across = after - before;
        const bool a_is_flatter = std::abs(cross(arriving, across)) < std::abs(cross(b - before, across));
        const size_t removed = a_is_flatter ? k : next;
        tidied_.erase(tidied_.begin() + long(removed));
        k = (removed + tidied_.size() - 1) % tidied_.size();
        sides_checked = 1;
    }
}

// ---- the rim ----

// Adds an inner and an outer vertex for each corner of an outline. Also sets the ring's turning number and convexity.
template <bool GRADIENT>
void Mesher::add_rim(MeshWriter& writer, Ring& ring, const Rim& rim, const Brush& brush, bool has_thin_parts) {
    const Corner* const corners = corners_.data() + ring.first;
    const uint32_t full_colour = with_scaled_alpha(brush.colour, rim.alpha);
    const RimAtCorner usual{rim.inner * rim.outward, rim.outer * rim.outward, full_colour};
    const Corner* previous = &corners[ring.count - 1];
    bool turns_left = false, turns_right = false;
    int turning_number = 0;
    for (uint32_t k = 0; k < ring.count; k++) {
        const Corner& corner = corners[k];
        const RimAtCorner here = has_thin_parts ? thin_rim(ring, k, rim, brush.colour, full_colour) : usual;

        const float turn = previous->nx * corner.ny - previous->ny * corner.nx;  // sine of the clockwise angle
        turns_left |= turn < -1e-5f;
        turns_right |= turn > 1e-5f;
        // Count how often the normal turns clockwise from pointing up to pointing down. Subtract how often it turns
        // counterclockwise from pointing down to pointing up.
        const bool was_up = previous->ny < 0, is_up = corner.ny < 0;
        if (was_up != is_up) turning_number += was_up ? turn > 0 : -(turn < 0);

        const float one_plus_cosine = 1 + previous->nx * corner.nx + previous->ny * corner.ny;
        if (one_plus_cosine < SHARP) [[unlikely]] {
            add_sharp_corner<GRADIENT>(writer, *previous, corner, rim, here, brush);
        } else {
            // The vector from this corner to the same corner of a parallel outline, one pixel to the left.
            const float inverse = 1 / one_plus_cosine;
            const float miter_x = (previous->nx + corner.nx) * inverse;
            const float miter_y = (previous->ny + corner.ny) * inverse;
            writer.add_vertex<GRADIENT>(corner.x - miter_x * here.inner, corner.y - miter_y * here.inner, here.colour,
                                        brush);
            writer.add_vertex<GRADIENT>(corner.x + miter_x * here.outer, corner.y + miter_y * here.outer, 0, brush);
        }
        previous = &corner;
    }
    ring.turning_number = turning_number;
    ring.convex = !(turns_left && turns_right) && std::abs(turning_number) == 1;
}

// Adds the rim where the outline turns by more than 120°.
//
// Near its point, a tip is narrower than a pixel. So its inner vertex is placed where the tip is wide enough for the
// rims of both sides, and each side has an outer vertex of its own:
//
//      outer vertex  ·───────────────────────
//                   ╱    ────────────────────   arriving side
//            point <          · inner vertex
//                   ╲    ────────────────────   leaving side
//      outer vertex  ·───────────────────────
//
// For a sharp notch in the shape, inside and outside are swapped, and one outer vertex is enough.
template <bool GRADIENT>
void Mesher::add_sharp_corner(MeshWriter& writer, const Corner& previous, const Corner& corner, const Rim& rim,
                              RimAtCorner here, const Brush& brush) {
    const float px = previous.nx, py = previous.ny;
    const float turn = px * corner.ny - py * corner.nx, one_plus_cosine = 1 + px * corner.nx + py * corner.ny;
    const bool is_tip = turn * rim.outward > 0;
    const float half_width = is_tip ? here.inner : here.outer;
    const float miter_scale = 1 / std::max(one_plus_cosine, 1e-6f);
    // The length that both sides must have so that the vertex fits between them.
    const float length_needed = std::abs(half_width) * std::sqrt(2 * miter_scale);
    const float shorter = std::min(previous.length, corner.length), longer = std::max(previous.length, corner.length);
    // If both sides are shorter, the tip is drawn fainter instead. But if they are only a few pixels long, this is a
    // small dent in a larger shape, which keeps its full colour.
    const float coverage = longer < 4 ? 1 : std::min(1.0f, longer / length_needed);
    const float depth = half_width * miter_scale * std::min(1.0f, shorter / length_needed);
    const float deep_x = (px + corner.nx) * depth, deep_y = (py + corner.ny) * depth;
    if (is_tip) {
        tips_.push_back({.inner_vertex = writer.vertex_count(),
                         .x = corner.x + corner.nx * here.outer,
                         .y = corner.y + corner.ny * here.outer});
        const uint32_t colour = with_scaled_alpha(here.colour, coverage);
        writer.add_vertex<GRADIENT>(corner.x - deep_x, corner.y - deep_y, colour, brush);
        writer.add_vertex<GRADIENT>(corner.x + px * here.outer, corner.y + py * here.outer, 0, brush);
    } else {
        const float inverse = 1 / SHARP, miter_x = (px + corner.nx) * inverse, miter_y = (py + corner.ny) * inverse;
        const uint32_t outer_colour = with_scaled_alpha(here.colour, 1 - coverage);
        writer.add_vertex<GRADIENT>(corner.x - miter_x * here.inner, corner.y - miter_y * here.inner, here.colour,
                                    brush);
        writer.add_vertex<GRADIENT>(corner.x + deep_x, corner.y + deep_y, outer_colour, brush);
    }
}

// Returns the rim at corner k of a ring, in a shape with thin parts. Where the shape is thin, the rims of both sides
// share its width. They reach less far inward and further outward, and have a fainter colour. `full_colour` is the
// colour of the wide parts.
Mesher::RimAtCorner Mesher::thin_rim(const Ring& ring, uint32_t k, const Rim& rim, uint32_t colour,
                                     uint32_t full_colour) const {
    const float* const widths = widths_.data() + ring.first;
    const float width = widths[k], inner_limit = std::min(rim.inner, inner_limits_[ring.first + k]);
    if (width >= THIN) return {inner_limit * rim.outward, rim.outer * rim.outward, full_colour};
    const float inner = std::clamp((width - GAP) / 2, 0.0f, inner_limit), outer = std::max(0.5f, 1 - width / 2);
    RimAtCorner here{inner * rim.outward, outer * rim.outward, full_colour};
    // A corner where a thin part begins has the colour of the wide part.
    const float previous_width = widths[k ? k - 1 : ring.count - 1];
    const float next_width = widths[k + 1 < ring.count ? k + 1 : 0];
    if (std::max(previous_width, next_width) < THIN)
        here.colour = with_scaled_alpha(colour, std::max(width, 0.05f) / (width - inner + outer));
    return here;
}

void Mesher::add_rims(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush,
                      bool has_thin_parts) {
    tips_.clear();
    for (Ring& ring : rings) {
        if (brush.has_gradient) add_rim<true>(writer, ring, rim, brush, has_thin_parts);
        else add_rim<false>(writer, ring, rim, brush, has_thin_parts);
    }
}

// Adds the triangles between the inner and outer vertices of all rims.
void Mesher::connect_rims(MeshWriter& writer, std::span<const Ring> rings, const Brush& brush) {
    for (Tip& tip : tips_) {
        tip.leaving_vertex = writer.add_vertex(tip.x, tip.y, 0, brush);
        writer.add_triangle(tip.inner_vertex, tip.inner_vertex + 1, tip.leaving_vertex);
    }
    const std::span<const Tip> tips = tips_;
    auto outer_vertex_of_leaving_side = [tips](uint32_t inner_vertex) {
        for (const Tip& tip : tips)
            if (tip.inner_vertex == inner_vertex) return tip.leaving_vertex;
        return inner_vertex + 1;
    };
    uint32_t inner = writer.first_vertex();
    for (const Ring& ring : rings) {
        const uint32_t end = inner + 2 * ring.count;
        for (uint32_t previous = end - 2; inner < end; previous = inner, inner += 2)
            writer.add_quad(previous, outer_vertex_of_leaving_side(previous), inner + 1, inner);
    }
}

// ---- sides that come close to each other ----

// Puts the rings' corners into points_, and their ends into ends_.
void Mesher::collect_corners(std::span<const Ring> rings) {
    points_.clear();
    ends_.clear();
    for (const Ring& ring : rings) {
        for (uint32_t k = ring.first; k < ring.first + ring.count; k++)
            points_.push_back({corners_[k].x, corners_[k].y});
        ends_.push_back(uint32_t(points_.size()));
    }
}

// Puts the inner vertices of the rings' rims into points_. Inner and outer vertices alternate in `rim`.
void Mesher::collect_inner_vertices(std::span<const Ring> rings, const Vertex* rim) {
    collect_corners(rings);
    for (size_t k = 0; k < points_.size(); k++) points_[k] = {rim[2 * k].x, rim[2 * k].y};
}

// Calls visit(a, b) for each two sides in points_ whose bounding boxes are at most `distance` apart. Stops and returns
// true as soon as `visit` returns true.
template <class Visit>
bool Mesher::visit_close_sides(float distance, Visit&& visit) {
    side_boxes_.clear();
    uint32_t first = 0;
    for (const uint32_t end : ends_) {
        for (uint32_t k = first; k < end; k++) {
            const uint32_t next = k + 1 < end ? k + 1 : first;
            const float ax = float(points_[k].x), ay = float(points_[k].y);
            const float bx = float(points_[next].x), by = float(points_[next].y);
            side_boxes_.push_back({.left = std::min(ax, bx), .right = std::max(ax, bx) + distance,
                                   .top = std::min(ay, by), .bottom = std::max(ay, by) + distance,
                                   .from = k, .to = next});
        }
        first = end;
    }
    // From left to right, each side is compared with those that begin before it ends.
    std::ranges::sort(side_boxes_, {}, &SideBox::left);
    for (size_t i = 0; i < side_boxes_.size(); i++) {
        const SideBox& a = side_boxes_[i];
        for (size_t j = i + 1; j < side_boxes_.size() && side_boxes_[j].left <= a.right; j++) {
            const SideBox& b = side_boxes_[j];
            if (b.top <= a.bottom && a.top <= b.bottom && visit(a, b)) return true;
        }
    }
    return false;
}

// Returns whether two sides cross. If `or_touch` is set, touching sides count, too. Sides that share a corner never do.
bool Mesher::sides_cross(const SideBox& a, const SideBox& b, bool or_touch) const {
    if (a.to == b.from || b.to == a.from) return false;
    const Vec2 a_from = points_[a.from], a_side = points_[a.to] - a_from;
    const Vec2 b_from = points_[b.from], b_side = points_[b.to] - b_from;
    // A product is negative if both ends of one side lie on different sides of the line through the other.
    const double ends_of_b = cross(a_side, b_from - a_from) * cross(a_side, b_from + b_side - a_from);
    const double ends_of_a = cross(b_side, a_from - b_from) * cross(b_side, a_from + a_side - b_from);
    return or_touch ? ends_of_b <= 0 && ends_of_a <= 0 : ends_of_b < 0 && ends_of_a < 0;
}

// ---- thin parts ----

// Measures how wide the shape is at each corner, and how far the rim may reach inward there. Returns false if an
// outline crosses itself.
bool Mesher::measure_widths(std::span<const Ring> rings, float outward, bool is_simple) {
    widths_.assign(corners_.size(), THIN);
    inner_limits_.assign(corners_.size(), THIN);
    find_inward_directions(rings, outward);
    collect_corners(rings);
    const bool has_crossing = visit_close_sides(THIN, [&](const SideBox& a, const SideBox& b) {
        measure_width(a.from, b, outward);
        measure_width(b.from, a, outward);
        return !is_simple && sides_cross(a, b, false);
    });
    if (has_crossing) return false;
    // Where the shape is thin, the rim of the opposite side may reach halfway across. Limit the rim at both ends of
    // that side, so that it is no wider than this in between.
    for (size_t k = 0; k < opposites_.size(); k++) {
        if (widths_[k] >= THIN) continue;
        const Opposite& opposite = opposites_[k];
        float &from = inner_limits_[opposite.from], &to = inner_limits_[opposite.to];
        from = std::min(from, widths_[k] / 4 / std::max(1 - opposite.position, 0.01f));
        to = std::min(to, widths_[k] / 4 / std::max(opposite.position, 0.01f));
    }
    return true;
}

// Sets the inward direction of each corner, halfway between its two sides. It stays 0 where the outline turns straight
// back.
void Mesher::find_inward_directions(std::span<const Ring> rings, float outward) {
    opposites_.assign(corners_.size(), {});
    for (const Ring& ring : rings) {
        const Corner* previous = &corners_[ring.first + ring.count - 1];
        for (uint32_t k = ring.first; k < ring.first + ring.count; k++) {
            const Corner& corner = corners_[k];
            const float x = previous->nx + corner.nx, y = previous->ny + corner.ny, length = std::sqrt(x * x + y * y);
            if (length >= 0.1f) {
                opposites_[k].inward_x = -x / length * outward;
                opposites_[k].inward_y = -y / length * outward;
            }
            previous = &corner;
        }
    }
}

// Casts a ray inward from a corner. If the ray hits this side, and no closer side was found before, the distance
// becomes the shape's width at the corner.
void Mesher::measure_width(uint32_t corner_index, const SideBox& side, float outward) {
    Opposite& opposite = opposites_[corner_index];
    const Corner &corner = corners_[corner_index], &start = corners_[side.from];
    const float approach = opposite.inward_x * start.nx + opposite.inward_y * start.ny;
    if (approach * outward <= 0) return;  // the ray would hit the side from outside
    const float to_x = start.x - corner.x, to_y = start.y - corner.y;
    const float distance_to_line = to_x * start.nx + to_y * start.ny;
    const bool is_closer = distance_to_line * outward > 0.001f &&
                           distance_to_line * outward < widths_[corner_index] * approach * outward;
    if (!is_closer) return;
    const float width = distance_to_line / approach;
    const float along_side =
        -(opposite.inward_x * width - to_x) * start.ny + (opposite.inward_y * width - to_y) * start.nx;
    if (along_side < 0 || along_side > start.length) return;
    widths_[corner_index] = width;
    opposite.from = side.from;
    opposite.to = side.to;
    opposite.position = along_side / start.length;
}

// ---- the inside ----

// Returns whether the straight lines from (x, y) to all inner vertices stay inside the shape. If so, triangles around
// this point fill it.
static bool sees_all_inner_vertices(const Vertex* rim, uint32_t count, float outward, float x, float y) {
    float ax = rim[2 * count - 2].x - x, ay = rim[2 * count - 2].y - y;
    for (uint32_t k = 0; k < count; k++) {
        const float bx = rim[2 * k].x - x, by = rim[2 * k].y - y;
        if ((ax * by - ay * bx) * outward < 0) return false;
        ax = bx;
        ay = by;
    }
    return true;
}

// Fills the area within the rims in the cheapest way that works: with triangles around the first vertex, with triangles
// around the centroid, or by triangulating it. Returns false if an outline crosses itself.
bool Mesher::fill_inside(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush,
                         bool is_simple) {
    const uint32_t first = writer.first_vertex();
    const Ring& ring = rings[0];
    const uint32_t count = ring.count;
    const Vertex* const inner = writer.vertices() + first;
    const bool is_single = rings.size() == 1 && std::abs(ring.turning_number) == 1;
    if (is_single && ring.convex && sees_all_inner_vertices(inner, count, rim.outward, inner->x, inner->y)) {
        for (uint32_t k = 1; k + 1 < count; k++) writer.add_triangle(first, first + 2 * k, first + 2 * k + 2);
        return true;
    }
    if (is_single && sees_all_inner_vertices(inner, count, rim.outward, ring.centroid_x, ring.centroid_y)) {
        const uint32_t centre = writer.add_vertex(ring.centroid_x, ring.centroid_y, inner->colour, brush);
        uint32_t previous = first + 2 * (count - 1);
        for (uint32_t k = 0; k < count; k++) {
            writer.add_triangle(centre, previous, first + 2 * k);
            previous = first + 2 * k;
        }
        return true;
    }
    if (!triangulate_inside(writer, rings, rim, brush, is_simple) && !is_simple) return false;
    writer.reserve(0, uint32_t(triangles_.size()));
    for (size_t i = 0; i < triangles_.size(); i += 3)
        writer.add_triangle(first + 2 * triangles_[i], first + 2 * triangles_[i + 1], first + 2 * triangles_[i + 2]);
    return true;
}

// Triangulates the area within the rims, and stores the triangles in triangles_ as indices of corners. Thin parts get
// a narrower rim first. Returns false if an outline crosses itself: then triangles_ may be incomplete.
bool Mesher::triangulate_inside(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush,
                                bool is_simple) {
    triangles_.clear();
    if (!is_simple && std::abs(rings[0].turning_number) != 1) return false;
    if (!measure_widths(rings, rim.outward, is_simple)) return false;
    bool must_redo_rims = std::ranges::any_of(widths_, [](float width) { return width < THIN; });
    // If the inner edges of the rims still cross somewhere, move them closer to the outline there, step by step.
    for (const float closer_limit : {0.2f, 0.05f, 0.0f, 0.0f}) {
        if (must_redo_rims) {
            writer.remove_vertices_from(writer.first_vertex());
            add_rims(writer, rings, rim, brush, true);
        }
        must_redo_rims = false;
        collect_inner_vertices(rings, writer.vertices() + writer.first_vertex());
        visit_close_sides(0, [&](const SideBox& a, const SideBox& b) {
            if (!sides_cross(a, b, true)) return false;
            for (const uint32_t k : {a.from, a.to, b.from, b.to})
                inner_limits_[k] = std::min(inner_limits_[k], closer_limit);
            must_redo_rims = true;
            return false;  // go on with the other sides
        });
        if (!must_redo_rims) break;
    }
    if (triangulate(points_, ends_, triangles_)) return true;
    // The inner edges of the rims couldn't be triangulated. So triangulate the outlines, which have the same corners.
    collect_corners(rings);
    triangles_.clear();
    return triangulate(points_, ends_, triangles_);
}

// ---- whole shapes ----

// Returns the rim for a shape with this area and perimeter.
Mesher::Rim Mesher::choose_rim(double area, double perimeter, bool is_clockwise) {
    Rim rim{.outward = is_clockwise ? 1.0f : -1.0f};
    const double half_width = area / perimeter;
    if (!(half_width < 0.5)) return rim;
    // The shape is thinner than a pixel, on average. Draw it two pixels wide and fainter, so that it looks equally
    // strong at any position between the pixels. Its opacity rises from the outer edge to the middle, like a roof, and
    // the volume under this roof must equal the shape's area. Simpson's rule computes that volume from three horizontal
    // sections: at the foot, halfway up and at the top.
    auto area_grown_by = [&](double by) { return area + by * perimeter + 4 * by * by; };
    const double top = area_grown_by(-half_width), halfway = area_grown_by(0.5 - half_width);
    const double foot = area_grown_by(1 - half_width);
    rim.inner = float(half_width);
    rim.outer = float(1 - half_width);
    rim.alpha = float(std::min(1.0, 6 * area / (top + 4 * halfway + foot)));
    return rim;
}

// Fills the area that these outlines enclose together. Returns false, and adds nothing, if one of them crosses
// itself. With `is_simple`, as much as possible is filled, and the result is always true.
bool Mesher::fill_rings(DrawList& list, std::span<Ring> rings, const Brush& brush, bool is_simple) {
    double largest = 0, area = 0, perimeter = 0;
    uint32_t count = 0;
    for (const Ring& ring : rings) {
        if (std::abs(ring.area) > std::abs(largest)) largest = ring.area;
        area += ring.area;
        perimeter += ring.perimeter;
        count += ring.count;
    }
    if (area == 0) return is_simple;
    const Rim rim = choose_rim(std::abs(area), perimeter, largest >= 0);
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    {
        MeshWriter writer(list);
        writer.reserve(2 * count + 1, 9 * count);
        add_rims(writer, rings, rim, brush, false);
        if (!fill_inside(writer, rings, rim, brush, is_simple)) {
            writer.remove_vertices_from(first_vertex);
            return false;
        }
        const uint32_t tip_count = uint32_t(tips_.size());
        writer.reserve(tip_count, 6 * count + 3 * tip_count);
        connect_rims(writer, rings, brush);
    }
    finish_shape(list, first_vertex, first_index, brush);
    return true;
}

void Mesher::add_polygon(DrawList& list, std::span<const Vec2> outline, const Brush& brush) {
    corners_.clear();
    Ring ring;
    if (!read_outline(outline, ring)) return;
    const bool is_filled = fill_rings(list, {&ring, 1}, brush, false);
    if (is_filled) return;
    // The outline crosses itself, so fill each part that it encloses by itself.
    const Polygon crossing(outline.begin(), outline.end());
    for (const Polygon& part : polygon_union({&crossing, 1})) {
        corners_.clear();
        const bool is_hole = signed_area(part) <= 0;
        if (!is_hole && read_outline(part, ring)) fill_rings(list, {&ring, 1}, brush, true);
    }
}

void Mesher::add_area(DrawList& list, std::span<const Polygon> polygons, const Brush& brush) {
    const auto is_hole = [](const Polygon& polygon) { return signed_area(polygon) < 0; };
    const bool has_holes = std::ranges::any_of(polygons, is_hole);
    if (!has_holes || polygons.size() == 1) {
        for (const Polygon& polygon : polygons) add_polygon(list, polygon, brush);
        return;
    }
    corners_.clear();
    rings_.clear();
    for (const Polygon& polygon : polygons) {
        Ring ring;
        if (read_outline(polygon, ring)) rings_.push_back(ring);
        else corners_.resize(ring.first);
    }
    if (!rings_.empty()) fill_rings(list, rings_, brush, true);
}

}  // namespace tuft
