// Clips: where fills and strokes show.
#include <cmath>

#include "canvas/internal/inner.h"

namespace tuft {

ClipRegion& Ctx::Inner::new_clip() {
    if (size_t(clips_used) == clips.size()) clips.emplace_back();
    clip = clips_used++;
    return clips[size_t(clip)];
}

// Whether an outline turns one way only, and once round. Rounding may bend it a little the other way.
static bool without_dent(std::span<const Vec2> points) {
    const size_t n = points.size();
    int left = 0, right = 0, turns = 0;
    Vec2 before = points[0] - points[n - 1];
    for (size_t i = 0; i < n; i++) {
        const Vec2 way = points[i + 1 < n ? i + 1 : 0] - points[i];
        const double bend = cross(before, way), slack = 1e-9 * (std::abs(before.x) + std::abs(before.y)) * (std::abs(way.x) + std::abs(way.y)) + 1e-12;
        left += bend < -slack;
        right += bend > slack;
        if (left && right) return false;
        if (way == Vec2{}) continue;
        turns += (before.y < 0) != (way.y < 0);
        before = way;
    }
    return turns <= 2;
}

// What a clip needs to be cut to without the polygon library: most are circles and boxes.
static void measure(ClipRegion& region, bool convex) {
    std::erase_if(region.polygons, [](const Polygon& polygon) { return std::abs(signed_area(polygon)) < 1e-6; });
    region.convex = convex && region.polygons.size() == 1;
    region.bounds = {};
    for (const Polygon& polygon : region.polygons) region.bounds = bounding_box(region.bounds, bounds_of(polygon));
    if (!region.convex) return;
    Polygon& polygon = region.polygons[0];
    if (signed_area(polygon) < 0) std::reverse(polygon.begin(), polygon.end());
    region.middle = region.bounds.centre();
    region.free = 1e9;
    region.edges.clear();
    Vec2 a = polygon.back();
    for (const Vec2 b : polygon) {
        const double length = distance(a, b);
        if (length < 1e-4) continue;
        const double nx = (a.y - b.y) / length, ny = (b.x - a.x) / length;
        // Two in one line are one edge.
        if (region.edges.empty() || std::abs(region.edges.back().x * ny - region.edges.back().y * nx) > 1e-6) region.edges.push_back({nx, ny, nx * a.x + ny * a.y});
        region.free = std::min(region.free, region.edges.back().depth(region.middle));
        a = b;
    }
}

bool ClipRegion::holds(std::span<const Vec2> points, double margin) const {
    const double safe = free - margin;
    return std::ranges::all_of(points, [&](Vec2 p) {
        const Vec2 d = p - middle;
        if (safe > 0 && dot(d, d) < safe * safe) return true;
        return std::ranges::all_of(edges, [&](const Edge& edge) { return edge.depth(p) >= margin - ON_EDGE; });
    });
}

// What an outline without a dent shares with such a clip: it is cut along each of the clip's edges in turn.
std::span<const Vec2> Ctx::Inner::shared(std::span<const Vec2> outline, const ClipRegion& within) {
    piece.assign(outline.begin(), outline.end());
    for (const ClipRegion::Edge& edge : within.edges) {
        depths.clear();
        for (const Vec2 p : piece) depths.push_back(edge.depth(p));
        if (std::ranges::all_of(depths, [](double depth) { return depth >= -ON_EDGE; })) continue;
        uncut.swap(piece);
        piece.clear();
        size_t before = uncut.size() - 1;
        for (size_t i = 0; i < uncut.size(); before = i++) {
            const double from = depths[before], to = depths[i];
            if ((from < -ON_EDGE && to > ON_EDGE) || (from > ON_EDGE && to < -ON_EDGE)) piece.push_back(uncut[before] + (uncut[i] - uncut[before]) * (from / (from - to)));
            if (to >= -ON_EDGE) piece.push_back(uncut[i]);
        }
        if (piece.size() < 3) return {};
    }
    return piece;
}

void Ctx::Inner::fill_clipped(std::span<const Vec2> outline, bool convex, const ClipRegion& within) {
    if (!bounds_of(outline).intersects(within.bounds)) return;
    if (within.convex) {
        if (within.holds(outline)) return mesher.polygon(out->list, outline, brush);
        if (convex || without_dent(outline)) return mesher.polygon(out->list, shared(outline, within), brush);
    }
    const Polygon whole(outline.begin(), outline.end());
    mesher.area(out->list, polygon_intersection({&whole, 1}, within.polygons), brush);
}

void Ctx::clip(FillRule rule) {
    Inner& in = *in_;
    in.collect_outlines();
    const int around = in.clip;
    const bool lone = in.outlines.size() == 1 && (in.outlines[0].convex || without_dent(in.outlines[0].points));
    if (lone && (around < 0 || in.clips[size_t(around)].convex)) {
        std::span<const Vec2> part = in.outlines[0].points;
        if (around >= 0) part = in.shared(part, in.clips[size_t(around)]);
        ClipRegion& made = in.new_clip();
        made.polygons.resize(1);
        made.polygons[0].assign(part.begin(), part.end());
        return measure(made, true);
    }
    std::vector<Polygon> whole = in.outlines.empty() ? std::vector<Polygon>{} : combined(in.outlines, rule);
    if (around >= 0) whole = polygon_intersection(whole, in.clips[size_t(around)].polygons);
    ClipRegion& made = in.new_clip();
    made.polygons = std::move(whole);
    measure(made, false);
}

// ---- the scissor ----

void Ctx::scissor(const Rect& rect) {
    Inner& in = *in_;
    const Rect box = in.transform.map_rect(rect);
    in.scissor = in.scissor ? intersection(*in.scissor, box) : box;
}

// The list gets a scissor only when something is drawn under it.
bool Ctx::Inner::apply_scissor() {
    if (scissor && scissor->empty()) return false;
    if (scissor == out->scissor) return true;
    close_blur();
    out->scissor = scissor;
    out->list.commands.push_back(DrawList::Clip{scissor ? std::optional(RoundedClip{*scissor, 0}) : std::nullopt});
    return true;
}

// Leaves a list as others go on with it.
void Ctx::Inner::end_scissor() {
    close_blur();
    if (!out->scissor) return;
    out->scissor.reset();
    out->list.commands.push_back(DrawList::Clip{});
}

bool Ctx::is_clipped() const { return in_->clip >= 0; }
std::span<const Polygon> Ctx::clip_polygons() const {
    if (const ClipRegion* region = in_->clip_region()) return region->polygons;
    return {};
}

// By how much all points of one polygon lie away from those of another; nothing where they are of another shape. They may run the other way.
static std::optional<Vec2> moved_by(const Polygon& from, const Polygon& to) {
    const size_t n = from.size();
    if (to.size() != n) return {};
    const auto all = [&](auto&& partner) -> std::optional<Vec2> {
        const Vec2 by = to[partner(0)] - from[0];
        for (size_t i = 1; i < n; i++) {
            const Vec2 off = to[partner(i)] - from[i] - by;
            if (std::abs(off.x) + std::abs(off.y) > ON_EDGE) return {};
        }
        return by;
    };
    if (const auto by = all([](size_t i) { return i; })) return by;
    return all([n](size_t i) { return n - 1 - i; });
}

// What an outline without a dent, which runs clockwise, leaves bare of itself when it moves: its near side, and back again where it has come to,
// or on its far side where it is too narrow for that.
std::span<const Vec2> Ctx::Inner::left_bare(const Polygon& outline, Vec2 by) {
    constexpr double LEVEL = 0.01;  // px: an edge that runs along the way belongs to neither side
    const double way = by.length();
    const size_t n = outline.size();
    piece.clear();
    if (way < ON_EDGE) return piece;
    const Vec2 ahead = by * (1 / way);
    depths.clear();
    for (const Vec2 p : outline) depths.push_back(cross(ahead, p));
    const auto [least, most] = std::ranges::minmax_element(depths);
    if (*most - *least < 4 * LEVEL) return piece;
    const auto end_of_edge = [&](size_t i, size_t step) {
        for (const double level = depths[i]; std::abs(depths[(i + step) % n] - level) < LEVEL;) i = (i + step) % n;
        return i;
    };
    // Both sides from the least depth to the most, turned so that the way leads along x.
    const auto side = [&](std::vector<Vec2>& to, size_t from, size_t last, size_t step) {
        to.clear();
        for (size_t i = from;; i = (i + step) % n) {
            to.push_back({dot(ahead, outline[i]), depths[i]});
            if (i == last) return;
        }
    };
    const size_t top = size_t(least - depths.begin()), bottom = size_t(most - depths.begin());
    side(far_side, end_of_edge(top, 1), end_of_edge(bottom, n - 1), 1);
    side(near_side, end_of_edge(top, n - 1), end_of_edge(bottom, 1), n - 1);

    const auto put = [&](Vec2 p) { piece.push_back(ahead * p.x + Vec2{-ahead.y, ahead.x} * p.y); };
    const auto x_at = [](std::span<const Vec2> points, size_t next, double y) {
        if (next == 0 || next == points.size()) return next ? points.back().x : points.front().x;
        const Vec2 a = points[next - 1], b = points[next];
        return a.x + (b.x - a.x) * (b.y > a.y ? std::clamp((y - a.y) / (b.y - a.y), 0.0, 1.0) : 1);
    };
    for (size_t i = near_side.size(); i-- > 0;) put(near_side[i]);
    Vec2 before;
    double room_before = 0;  // between where the near side has come to and the far side
    for (size_t i = 0, j = 0; i < near_side.size() || j < far_side.size();) {
        const bool far = i == near_side.size() || (j < far_side.size() && far_side[j].y < near_side[i].y);
        const double y = far ? far_side[j].y : near_side[i].y;
        const double x = x_at(near_side, i, y) + way, edge = x_at(far_side, j, y), room = edge - x;
        if (i + j && (room < 0) != (room_before < 0)) put(before + (Vec2{edge, y} - before) * (room_before / (room_before - room)));
        if (far == (room < 0)) put({far ? edge : x, y});
        before = {edge, y};
        room_before = room;
        far ? j++ : i++;
    }
    return piece;
}

void Ctx::fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) {
    Inner& in = *in_;
    const ClipRegion* within = in.clip_region();
    if (!within || in.transform.singular() || !in.choose(paint, globalAlpha) || !in.ready()) return;
    if (polygons.empty()) return in.mesher.area(in.out->list, within->polygons, in.brush);
    if (polygons.size() > 1) return in.mesher.area(in.out->list, polygon_difference(within->polygons, polygon_union(polygons)), in.brush);
    if (within->convex)
        if (const auto by = moved_by(within->polygons[0], polygons[0])) return in.mesher.polygon(in.out->list, in.left_bare(within->polygons[0], *by), in.brush);
    in.mesher.area(in.out->list, polygon_difference(within->polygons, polygons), in.brush);
}

}  // namespace tuft
