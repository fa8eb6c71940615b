// Clips: where fills and strokes show.
#include <cmath>

#include "canvas/inside/inner.h"

namespace tuft {

ClipRegion& Ctx::Inner::new_clip() {
    if (size_t(clips_used) == clips.size()) clips.emplace_back();
    clip = clips_used++;
    return clips[size_t(clip)];
}

// A lone polygon without a dent is cut to without the polygon library: most clips are circles and boxes.
static void measure(ClipRegion& region, bool convex) {
    std::erase_if(region.polygons, [](const Polygon& polygon) { return std::abs(signed_area(polygon)) < 1e-6; });
    region.convex = convex && region.polygons.size() == 1;
    region.bounds = {};
    for (const Polygon& polygon : region.polygons) region.bounds = united(region.bounds, bounds_of(polygon));
    if (!region.convex) return;
    Polygon& polygon = region.polygons[0];
    if (signed_area(polygon) < 0) std::reverse(polygon.begin(), polygon.end());
    region.middle = region.bounds.centre();
    region.free = 1e9;
    region.edges.clear();
    for (size_t k = 0; k < polygon.size(); k++) {
        const Vec2 a = polygon[k], b = polygon[(k + 1) % polygon.size()];
        const double length = distance(a, b), nx = a.y - b.y, ny = b.x - a.x;
        region.edges.push_back({nx, ny, nx * a.x + ny * a.y});
        if (length > 1e-9) region.free = std::min(region.free, cross(b - a, region.middle - a) / length);
    }
}

bool ClipRegion::holds(Vec2 p) const {
    const Vec2 d = p - middle;
    if (free > 1e-6 && dot(d, d) < (free - 1e-6) * (free - 1e-6)) return true;
    for (size_t k = 0; k < edges.size(); k++)
        if (depth(k, p) < 0) return false;
    return true;
}

double ClipRegion::place_along(size_t edge, Vec2 p) const {
    const Polygon& frame = polygons[0];
    const Vec2 from = frame[edge], way = frame[(edge + 1) % frame.size()] - from;
    return double(edge) + std::clamp(dot(p - from, way) / std::max(dot(way, way), 1e-12), 0.0, 1.0);
}

// The outline's ways through the clip, from a point of it that lies outside.
void Ctx::Inner::find_ways(std::span<const Vec2> outline, size_t start, const ClipRegion& within) {
    ways.clear();
    way_points.clear();
    const size_t n = outline.size();
    const Rect& box = within.bounds;
    bool in = false;
    Vec2 a = outline[start];
    for (size_t i = 1; i <= n; i++) {
        const Vec2 b = outline[(start + i) % n];
        const bool stays = i < n && within.holds(b);
        if (in && stays) {
            way_points.push_back(b);
            a = b;
            continue;
        }
        // The part of this edge that lies inside, and the clip's edges at its ends.
        double from = 0, to = 1;
        size_t enters = 0, leaves = 0;
        bool meets = std::max(a.x, b.x) >= box.x && std::min(a.x, b.x) <= box.right() && std::max(a.y, b.y) >= box.y && std::min(a.y, b.y) <= box.bottom();
        for (size_t k = 0; k < within.edges.size() && meets; k++) {
            const double da = within.depth(k, a), db = within.depth(k, b);
            if (da < 0 && db < 0) meets = false;
            else if (da < 0 && da / (da - db) > from) from = da / (da - db), enters = k;
            else if (db < 0 && da / (da - db) < to) to = da / (da - db), leaves = k;
        }
        meets = meets && from < to;
        if (!in && (meets || stays)) {
            const Vec2 p = a + (b - a) * from;
            ways.push_back({way_points.size(), 0, within.place_along(enters, p), 0, false});
            way_points.push_back(p);
            in = true;
        }
        if (in && stays) way_points.push_back(b);
        else if (in) {
            const Vec2 p = a + (b - a) * (meets ? to : 0);
            way_points.push_back(p);
            ways.back().end = way_points.size();
            ways.back().leaves = within.place_along(leaves, p);
            in = false;
        }
        a = b;
    }
}

// One piece: along the way through, then along the clip's edge to where the next way comes in, until the first is reached again.
void Ctx::Inner::follow_ways(size_t first, const Polygon& frame) {
    const size_t corners = frame.size();
    piece.clear();
    size_t at = first;
    do {
        Way& way = ways[at];
        way.used = true;
        piece.insert(piece.end(), way_points.begin() + long(way.first), way_points.begin() + long(way.end));
        double nearest = 1e300;
        for (size_t k = 0; k < ways.size(); k++) {
            double far = ways[k].enters - way.leaves;
            if (far < -1e-7) far += double(corners);
            if (far < nearest && (!ways[k].used || k == first)) nearest = far, at = k;
        }
        for (size_t k = size_t(way.leaves) + 1; double(k) <= way.leaves + nearest; k++) piece.push_back(frame[k % corners]);
    } while (at != first);
}

// Where an outline crosses a clip close to a corner of either, a side would be shorter than the rim is wide. Of its two ends the one stays
// that stands out more.
static void drop_short_sides(std::vector<Vec2>& piece) {
    constexpr double SHORT = 0.7;  // px
    size_t kept = 0;
    for (size_t i = 0; i < piece.size(); i++) {
        const Vec2 p = piece[i];
        if (kept == 0 || distance(p, piece[kept - 1]) > SHORT) {
            piece[kept++] = p;
            continue;
        }
        const Vec2 before = kept > 1 ? piece[kept - 2] : piece.back(), way = piece[(i + 1) % piece.size()] - before;
        if (std::abs(cross(p - before, way)) > std::abs(cross(piece[kept - 1] - before, way))) piece[kept - 1] = p;
    }
    while (kept > 1 && distance(piece[kept - 1], piece[0]) <= SHORT) kept--;
    piece.resize(kept);
}

// What an outline and a clip without a dent have in common, piece by piece. Both run clockwise.
template <class Use>
void Ctx::Inner::share(std::span<const Vec2> outline, const ClipRegion& within, Use&& use) {
    const Polygon& frame = within.polygons[0];
    size_t start = 0;
    while (start < outline.size() && within.holds(outline[start])) start++;
    if (start == outline.size()) return use(outline);
    find_ways(outline, start, within);
    if (ways.empty() && inside(outline, within.middle)) return use(frame);
    for (size_t first = 0; first < ways.size(); first++) {
        if (ways[first].used) continue;
        follow_ways(first, frame);
        drop_short_sides(piece);
        use(piece);
    }
}

// How often an outline turns round itself; one that doesn't cross itself does it once.
static int windings(std::span<const Vec2> points) {
    int count = 0;
    const size_t n = points.size();
    Vec2 before = points[0] - points[n - 1];
    for (size_t i = 0; i < n; i++) {
        const Vec2 way = points[(i + 1) % n] - points[i];
        if (way.x == 0 && way.y == 0) continue;
        if ((before.y < 0) != (way.y < 0)) count += before.y < 0 ? cross(before, way) > 0 : -(cross(before, way) < 0);
        before = way;
    }
    return count;
}

void Ctx::Inner::fill_clipped(std::span<const Vec2> outline, bool convex, const ClipRegion& within) {
    const Rect box = bounds_of(outline);
    if (box.x > within.bounds.right() || within.bounds.x > box.right() || box.y > within.bounds.bottom() || within.bounds.y > box.bottom()) return;
    if (within.convex && (convex || std::abs(windings(outline)) == 1)) {
        if (signed_area(outline) < 0) {
            turned.assign(outline.rbegin(), outline.rend());
            outline = turned;
        }
        return share(outline, within, [&](std::span<const Vec2> part) { mesher.polygon(out->list, part, brush, convex); });
    }
    const Polygon whole(outline.begin(), outline.end());
    mesher.area(out->list, polygon_intersection(polygon_union({&whole, 1}), within.polygons), brush);
}

void Ctx::clip(Rule rule) {
    Inner& in = *in_;
    in.collect_outlines();
    const int before = in.clip;
    const bool lone = in.outlines.size() == 1 && in.outlines[0].convex;
    if (lone && (before < 0 || in.clips[size_t(before)].convex)) {
        ClipRegion& made = in.new_clip();
        made.polygons.resize(1);
        made.polygons[0].assign(in.outlines[0].points.begin(), in.outlines[0].points.end());
        measure(made, true);
        if (before < 0) return;
        in.turned = made.polygons[0];
        bool any = false;
        in.share(in.turned, in.clips[size_t(before)], [&](std::span<const Vec2> part) {
            made.polygons[0].assign(part.begin(), part.end());
            any = true;
        });
        if (!any) made.polygons.clear();
        return measure(made, any);
    }
    std::vector<Polygon> whole = in.outlines.empty() ? std::vector<Polygon>{} : combined(in.outlines, rule);
    if (before >= 0) whole = polygon_intersection(whole, in.clips[size_t(before)].polygons);
    ClipRegion& made = in.new_clip();
    made.polygons = std::move(whole);
    measure(made, false);
}

// ---- the renderer's cut ----

void Ctx::cut_to(const Rect& rect) {
    Inner& in = *in_;
    const Rect box = in.transform.around(rect);
    in.cut = in.cut ? shared_part(*in.cut, box) : box;
}

// The list learns of a cut only when something is drawn under it.
bool Ctx::Inner::seen_by_cut() {
    if (cut && cut->empty()) return false;
    if (cut == out->cut) return true;
    close_blur();
    out->cut = cut;
    out->list.commands.push_back(DrawList::Clip{cut ? std::optional(RoundedClip{*cut, 0}) : std::nullopt});
    return true;
}

// Leaves a list as others go on with it.
void Ctx::Inner::end_cut() {
    close_blur();
    if (!out->cut) return;
    out->cut.reset();
    out->list.commands.push_back(DrawList::Clip{});
}

bool Ctx::is_clipped() const { return in_->clip >= 0; }
std::span<const Polygon> Ctx::clip_polys() const {
    if (const ClipRegion* region = in_->region()) return region->polygons;
    return {};
}

void Ctx::fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) {
    Inner& in = *in_;
    const ClipRegion* within = in.region();
    if (!within || in.transform.singular() || !in.choose(paint, globalAlpha) || !in.ready()) return;
    if (polygons.empty()) return in.mesher.area(in.out->list, within->polygons, in.brush);
    in.mesher.area(in.out->list, polygon_difference(within->polygons, polygon_union(polygons)), in.brush);
}

}  // namespace tuft
