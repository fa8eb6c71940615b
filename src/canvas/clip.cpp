// Clips, the scissor, and crescents along the edge of a clip.
#include <cmath>

#include "canvas/internal/ctx_impl.h"

namespace tuft {

// ---- clip regions ----

ClipRegion& Ctx::Impl::add_clip() {
    if (size_t(clips_used) == clips.size()) clips.emplace_back();
    clip = clips_used++;
    return clips[size_t(clip)];
}

// Returns whether an outline is convex: it turns in one direction only, and only once around. Tiny turns in the other
// direction are ignored, because they are rounding errors.
static bool is_convex(std::span<const Vec2> points) {
    const size_t n = points.size();
    bool turns_left = false, turns_right = false;
    int vertical_changes = 0;  // how often a side that goes up meets one that doesn't; 2 for a convex outline
    Vec2 previous = points[0] - points[n - 1];
    for (size_t i = 0; i < n; i++) {
        const Vec2 side = points[i + 1 < n ? i + 1 : 0] - points[i];
        const double previous_size = std::abs(previous.x) + std::abs(previous.y);
        const double side_size = std::abs(side.x) + std::abs(side.y);
        const double turn = cross(previous, side), tolerance = 1e-9 * previous_size * side_size + 1e-12;
        turns_left |= turn < -tolerance;
        turns_right |= turn > tolerance;
        if (turns_left && turns_right) return false;
        if (side == Vec2{}) continue;
        vertical_changes += (previous.y < 0) != (side.y < 0);
        previous = side;
    }
    return vertical_changes <= 2;
}

// Removes polygons without an area from a region, and sets its other fields. `is_convex` is true if the region has a
// single polygon, which is convex.
static void complete_region(ClipRegion& region, bool is_convex) {
    std::erase_if(region.polygons, [](const Polygon& polygon) { return std::abs(signed_area(polygon)) < 1e-6; });
    region.convex = is_convex && region.polygons.size() == 1;
    region.bounds = {};
    for (const Polygon& polygon : region.polygons) region.bounds = bounding_box(region.bounds, bounds_of(polygon));
    if (!region.convex) return;

    Polygon& polygon = region.polygons[0];
    const bool is_counterclockwise = signed_area(polygon) < 0;
    if (is_counterclockwise) std::reverse(polygon.begin(), polygon.end());
    region.centre = region.bounds.centre();
    region.inner_radius = 1e9;
    region.edges.clear();
    Vec2 a = polygon.back();
    for (const Vec2 b : polygon) {
        const double length = distance(a, b);
        if (length < 1e-4) continue;
        const double nx = (a.y - b.y) / length, ny = (b.x - a.x) / length;
        const bool continues_last_edge =
            !region.edges.empty() && !(std::abs(region.edges.back().nx * ny - region.edges.back().ny * nx) > 1e-6);
        if (!continues_last_edge) region.edges.push_back({nx, ny, nx * a.x + ny * a.y});
        region.inner_radius = std::min(region.inner_radius, region.edges.back().depth(region.centre));
        a = b;
    }
}

bool ClipRegion::contains(std::span<const Vec2> points, double margin) const {
    const double safe_radius = inner_radius - margin;
    return std::ranges::all_of(points, [&](Vec2 p) {
        const Vec2 from_centre = p - centre;
        if (safe_radius > 0 && dot(from_centre, from_centre) < safe_radius * safe_radius) return true;
        return std::ranges::all_of(edges, [&](const Edge& edge) { return edge.depth(p) >= margin - ON_EDGE; });
    });
}

void Ctx::clip(FillRule rule) {
    Impl& impl = *impl_;
    impl.collect_outlines();
    const std::vector<Outline>& outlines = impl.outlines;
    const ClipRegion* const outer = impl.clip_region();
    const bool is_one_convex_outline = outlines.size() == 1 && (outlines[0].convex || is_convex(outlines[0].points));
    if (is_one_convex_outline && (!outer || outer->convex)) {
        std::span<const Vec2> points = outlines[0].points;
        if (outer) points = impl.clip_convex(points, *outer);
        ClipRegion& region = impl.add_clip();
        region.polygons.resize(1);
        region.polygons[0].assign(points.begin(), points.end());
        return complete_region(region, true);
    }
    std::vector<Polygon> polygons;
    if (!outlines.empty()) polygons = combine_outlines(outlines, rule);
    if (outer) polygons = polygon_intersection(polygons, outer->polygons);
    ClipRegion& region = impl.add_clip();
    region.polygons = std::move(polygons);
    complete_region(region, false);
}

bool Ctx::is_clipped() const { return impl_->clip >= 0; }
std::span<const Polygon> Ctx::clip_polygons() const {
    if (const ClipRegion* region = impl_->clip_region()) return region->polygons;
    return {};
}

// ---- fills under a clip ----

// Returns the part of a convex outline that is inside a convex region. The outline is cut along each of the region's
// edges in turn (Sutherland-Hodgman clipping).
std::span<const Vec2> Ctx::Impl::clip_convex(std::span<const Vec2> outline, const ClipRegion& region) {
    result_points.assign(outline.begin(), outline.end());
    for (const ClipRegion::Edge& edge : region.edges) {
        depths.clear();
        for (const Vec2 p : result_points) depths.push_back(edge.depth(p));
        if (std::ranges::all_of(depths, [](double depth) { return depth >= -ON_EDGE; })) continue;
        unclipped.swap(result_points);
        result_points.clear();
        size_t previous = unclipped.size() - 1;
        for (size_t i = 0; i < unclipped.size(); i++) {
            const double previous_depth = depths[previous], depth = depths[i];
            const bool crosses_edge =
                (previous_depth < -ON_EDGE && depth > ON_EDGE) || (previous_depth > ON_EDGE && depth < -ON_EDGE);
            if (crosses_edge) {
                const double t = previous_depth / (previous_depth - depth);  // where the side crosses the edge
                result_points.push_back(unclipped[previous] + (unclipped[i] - unclipped[previous]) * t);
            }
            if (depth >= -ON_EDGE) result_points.push_back(unclipped[i]);
            previous = i;
        }
        if (result_points.size() < 3) return {};
    }
    return result_points;
}

void Ctx::Impl::fill_clipped(const Outline& outline, const ClipRegion& region) {
    if (!bounds_of(outline.points).intersects(region.bounds)) return;
    if (region.convex) {
        if (region.contains(outline.points)) return mesher.add_polygon(out->list, outline.points, brush);
        if (outline.convex || is_convex(outline.points))
            return mesher.add_polygon(out->list, clip_convex(outline.points, region), brush);
    }
    const Polygon polygon(outline.points.begin(), outline.points.end());
    mesher.add_area(out->list, polygon_intersection({&polygon, 1}, region.polygons), brush);
}

// ---- the scissor ----

void Ctx::scissor(const Rect& rect) {
    Impl& impl = *impl_;
    const Rect box = impl.transform.map_rect(rect);
    impl.scissor = impl.scissor ? intersection(*impl.scissor, box) : box;
}

bool Ctx::Impl::apply_scissor() {
    if (scissor && scissor->empty()) return false;
    if (scissor == out->scissor) return true;
    close_blur();
    out->scissor = scissor;
    std::optional<RoundedClip> clip_box;
    if (scissor) clip_box = RoundedClip{*scissor, 0};
    out->list.commands.push_back(DrawList::Clip{clip_box});
    return true;
}

void Ctx::Impl::end_scissor() {
    close_blur();
    if (!out->scissor) return;
    out->scissor.reset();
    out->list.commands.push_back(DrawList::Clip{});
}

// ---- crescents ----

// Returns the offset from `polygon` to `moved` if that is a copy of it at another place, otherwise nullopt. The points
// of the copy may be in reverse order.
static std::optional<Vec2> offset_of_copy(const Polygon& polygon, const Polygon& moved) {
    const size_t n = polygon.size();
    if (moved.size() != n) return {};
    const auto common_offset = [&](auto&& partner_of) -> std::optional<Vec2> {
        const Vec2 offset = moved[partner_of(0)] - polygon[0];
        for (size_t i = 1; i < n; i++) {
            const Vec2 difference = moved[partner_of(i)] - polygon[i] - offset;
            if (std::abs(difference.x) + std::abs(difference.y) > ON_EDGE) return {};
        }
        return offset;
    };
    if (const auto offset = common_offset([](size_t i) { return i; })) return offset;
    return common_offset([n](size_t i) { return n - 1 - i; });
}

// Splits a convex outline, which runs clockwise, into its back (near_side) and its front (far_side), as seen in the
// direction `ahead`. The points of both are rotated so that x points ahead, and sorted by y. Returns false if the
// outline is too narrow.
//
//                   top (smallest y)
//      near_side  ╭─────╮  far_side
//                 │     │            ahead →
//                 ╰─────╯
//                  bottom
bool Ctx::Impl::split_into_sides(const Polygon& outline, Vec2 ahead) {
    constexpr double LEVEL = 0.01;  // in pixels; an edge whose ends differ by less in y belongs to neither side
    const size_t n = outline.size();
    std::vector<double>& ys = depths;
    ys.clear();
    for (const Vec2 p : outline) ys.push_back(cross(ahead, p));
    const auto [min_y, max_y] = std::ranges::minmax_element(ys);
    if (*max_y - *min_y < 4 * LEVEL) return false;

    // Steps of 1 go clockwise, steps of n - 1 counterclockwise.
    const auto end_of_level_edge = [&](size_t i, size_t step) {
        const double y = ys[i];
        while (std::abs(ys[(i + step) % n] - y) < LEVEL) i = (i + step) % n;
        return i;
    };
    const auto copy_side = [&](std::vector<Vec2>& side, size_t first, size_t last, size_t step) {
        side.clear();
        for (size_t i = first;; i = (i + step) % n) {
            side.push_back({dot(ahead, outline[i]), ys[i]});
            if (i == last) return;
        }
    };
    const size_t top = size_t(min_y - ys.begin()), bottom = size_t(max_y - ys.begin());
    copy_side(far_side, end_of_level_edge(top, 1), end_of_level_edge(bottom, n - 1), 1);
    copy_side(near_side, end_of_level_edge(top, n - 1), end_of_level_edge(bottom, 1), n - 1);
    return true;
}

// Returns the x coordinate of a side at this y. `next` is the index of the side's first point that isn't above y.
static double side_x_at(std::span<const Vec2> side, size_t next, double y) {
    if (next == 0) return side.front().x;
    if (next == side.size()) return side.back().x;
    const Vec2 a = side[next - 1], b = side[next];
    const double t = b.y > a.y ? std::clamp((y - a.y) / (b.y - a.y), 0.0, 1.0) : 1;
    return a.x + (b.x - a.x) * t;
}

// Returns the part of a convex outline that a copy of it, moved by `offset`, leaves uncovered. The outline must run
// clockwise.
//
//           ╭───╭──────╮──╮
//          │░░░│       │   │     ░ the crescent, between the near side and the copy's near side
//          │░░░│       │   │
//           ╰───╰──────╯──╯
//
// Where the outline is narrower than the offset, the crescent ends at the outline's far side instead.
std::span<const Vec2> Ctx::Impl::crescent(const Polygon& outline, Vec2 offset) {
    result_points.clear();
    const double offset_length = offset.length();
    if (offset_length < ON_EDGE) return result_points;
    const Vec2 ahead = offset * (1 / offset_length);
    if (!split_into_sides(outline, ahead)) return result_points;

    const Vec2 across{-ahead.y, ahead.x};
    const auto add = [&](Vec2 turned) { result_points.push_back(ahead * turned.x + across * turned.y); };
    // The crescent's outline goes up along the near side. Then it comes down along the moved near side or the far side,
    // whichever comes first. That takes the points of both sides in the order of y.
    for (size_t i = near_side.size(); i-- > 0;) add(near_side[i]);
    Vec2 previous_far;
    double previous_room = 0;
    for (size_t i = 0, j = 0; i < near_side.size() || j < far_side.size();) {
        const bool is_far_point = i == near_side.size() || (j < far_side.size() && far_side[j].y < near_side[i].y);
        const double y = is_far_point ? far_side[j].y : near_side[i].y;
        const double moved_x = side_x_at(near_side, i, y) + offset_length, far_x = side_x_at(far_side, j, y);
        const double room = far_x - moved_x;  // negative where the outline is narrower than the offset
        const bool is_first = i + j == 0;
        if (!is_first && (room < 0) != (previous_room < 0)) {
            const double t = previous_room / (previous_room - room);
            add(previous_far + (Vec2{far_x, y} - previous_far) * t);
        }
        const bool ends_at_far_side = room < 0;
        if (is_far_point == ends_at_far_side) add({is_far_point ? far_x : moved_x, y});
        previous_far = {far_x, y};
        previous_room = room;
        if (is_far_point) j++;
        else i++;
    }
    return result_points;
}

void Ctx::fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) {
    Impl& impl = *impl_;
    const ClipRegion* const region = impl.clip_region();
    if (!region || impl.transform.singular()) return;
    if (!impl.choose_brush(paint, globalAlpha) || !impl.prepare_to_draw()) return;
    DrawList& list = impl.out->list;
    if (polygons.empty()) return impl.mesher.add_area(list, region->polygons, impl.brush);
    if (polygons.size() > 1) {
        const std::vector<Polygon> united = polygon_union(polygons);
        return impl.mesher.add_area(list, polygon_difference(region->polygons, united), impl.brush);
    }
    if (region->convex) {
        // A crescent is much cheaper than the polygon library. Light and shade on most shapes are drawn like this.
        const std::optional<Vec2> offset = offset_of_copy(region->polygons[0], polygons[0]);
        if (offset) return impl.mesher.add_polygon(list, impl.crescent(region->polygons[0], *offset), impl.brush);
    }
    impl.mesher.add_area(list, polygon_difference(region->polygons, polygons), impl.brush);
}

}  // namespace tuft
