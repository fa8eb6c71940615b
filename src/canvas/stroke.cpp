// Strokes: widths, dashes, and lines under a clip.
#include <cmath>

#include "canvas/internal/inner.h"

namespace tuft {

// More than any picture has: what is left of a line after so many dashes is drawn through.
static constexpr int MOST_DASHES = 8000;

void Ctx::stroke() {
    Inner& in = *in_;
    if (in.transform.singular() || !(lineWidth > 0) || !in.choose(strokeStyle, globalAlpha) || !in.ready()) return;
    in.dashes_left = MOST_DASHES;
    for (const auto& sub : in.path.finished) in.stroke_subpath(sub, sub.end, sub.closed);
    const PathSnapshot::Subpath& open = in.path.open;
    if (in.open_count() > 1 || (in.open_count() == 1 && in.path.finished.empty())) in.stroke_subpath(open, uint32_t(in.path.points.size()), open.convex);
}

// The blunt ends of a curve stand square on it, not on the straight pieces that stand for it: they get a pixel of their own.
void Ctx::Inner::stroke_subpath(const PathSnapshot::Subpath& sub, uint32_t end, bool closed) {
    const std::span<const Vec2> points = std::span(path.points).subspan(sub.first, end - sub.first);
    const double sets_off = sub.sets_off.length(), arrives = sub.arrives.length();
    if (closed || c.lineCap == Cap::round || points.size() < 3 || sets_off + arrives == 0 || c.lineWidth * transform.scale_factor() < 3) return stroke_points(points, closed);
    eased.assign(points.begin(), points.end());
    if (arrives > 0 && distance(eased[eased.size() - 2], eased.back()) > 2) eased.insert(eased.end() - 1, eased.back() - sub.arrives * (1 / arrives));
    if (sets_off > 0 && distance(eased[0], eased[1]) > 2) eased.insert(eased.begin() + 1, eased[0] + sub.sets_off * (1 / sets_off));
    stroke_points(eased, false);
}

void Ctx::strokeRect(double x, double y, double w, double h) {
    Inner& in = *in_;
    if (in.transform.singular() || !(lineWidth > 0) || !in.choose(strokeStyle, globalAlpha) || !in.ready()) return;
    const Vec2 corners[] = {in.transform * Vec2{x, y}, in.transform * Vec2{x + w, y}, in.transform * Vec2{x + w, y + h}, in.transform * Vec2{x, y + h}};
    for (Vec2 p : corners)
        if (!finite(p.x) || !finite(p.y)) return;
    in.dashes_left = MOST_DASHES;
    in.stroke_points(corners, true);
}

void Ctx::Inner::stroke_points(std::span<const Vec2> points, bool closed) {
    const double grown = transform.scale_factor(), width = c.lineWidth * grown;
    if (!(width > 0) || !finite(width)) return;
    double total = 0;
    for (double length : dash) total += length * grown;
    if (!(total >= 0.01)) return stroke_piece(points, closed, width);

    // Where in the pattern the line begins.
    double phase = finite(c.lineDashOffset) ? std::fmod(c.lineDashOffset * grown, total) : 0;
    if (phase < 0) phase += total;
    size_t at = 0;
    while (phase >= dash[at] * grown && phase > 0) {
        phase -= dash[at] * grown;
        at = (at + 1) % dash.size();
        if (phase <= 0 && dash[at] > 0) break;
    }
    double left = dash[at] * grown - phase;
    auto on = [&] { return at % 2 == 0; };

    dashes.clear();
    first_dash.clear();
    if (on()) dashes.push_back(points[0]);
    bool first = closed && on();  // the last dash of a closed line may run on into its first
    for (size_t i = 1; i < points.size() + (closed ? 1 : 0); i++) {
        const Vec2 a = points[i - 1], b = points[i % points.size()];
        const double length = distance(a, b);
        double pos = 0;
        while (length - pos > left && dashes_left > 0) {
            pos += left;
            const Vec2 p = a + (b - a) * (pos / length);
            dashes.push_back(p);
            if (on()) {
                if (first) first_dash = dashes;
                else stroke_piece(dashes, false, width);
                first = false;
                dashes.clear();
                dashes_left--;
            }
            at = (at + 1) % dash.size();
            left = dash[at] * grown;
        }
        left -= length - pos;
        if (on()) dashes.push_back(b);
    }
    if (first) return stroke_piece(points, true, width);
    if (on()) dashes.insert(dashes.end(), first_dash.begin(), first_dash.end());
    else if (!first_dash.empty()) stroke_piece(first_dash, false, width);
    if (on() && dashes.size() > 1) stroke_piece(dashes, false, width);
}

// A straight line as a shape without a dent: what a clip leaves of that takes a few corners.
static void rod(std::vector<Vec2>& outline, Vec2 a, Vec2 b, double width, LineEnd ends) {
    const Vec2 along = (b - a) * (width / 2 / distance(a, b)), across = {-along.y, along.x};
    const Vec2 longer = ends == LineEnd::square ? along : Vec2{};
    const int pieces = ends == LineEnd::round ? arc_pieces(width / 2, PI) : 1;
    outline.clear();
    for (const auto& [end, side] : {std::pair{b + longer, -1.0}, {a - longer, 1.0}})
        for (int i = 0; i <= pieces; i++) {
            const double turned = i * PI / pieces;
            outline.push_back(end + across * (side * std::cos(turned)) - along * (pieces > 1 ? side * std::sin(turned) : 0));
        }
}

// Whether a line has a corner so sharp that its point would reach far.
static bool has_points(std::span<const Vec2> line, bool closed) {
    const size_t n = line.size();
    for (size_t i = closed ? 0 : 2; i < n; i++) {
        const Vec2 at = line[(i + n - 1) % n], a = at - line[(i + n - 2) % n], b = line[i] - at;
        if (dot(a, b) < 0.26 * a.length() * b.length()) return true;
    }
    return false;
}

// Outside a clip, sharp corners that aren't round stay open and square ends are cut short: the look of the game's outlines.
void Ctx::Inner::stroke_piece(std::span<const Vec2> points, bool closed, double width) {
    if (!finite(width)) return;
    const ClipRegion* within = clip_region();
    LineEnd ends = c.lineCap == Cap::round ? LineEnd::round : LineEnd::butt;
    LineCorner corners = c.lineJoin == Join::round ? LineCorner::round : LineCorner::open;
    if (!within) return mesher.line(out->list, points, closed, width, corners, ends, brush);

    const Rect box = bounds_of(points).expanded(width + 1);
    if (!box.intersects(within->bounds)) return;
    if (c.lineCap == Cap::square) ends = LineEnd::square;
    if (corners != LineCorner::round) corners = LineCorner::miter;
    const double reach = corners == LineCorner::miter && has_points(points, closed) ? 5 * width : 0.75 * width;
    if (within->convex && within->holds(points, reach + 1)) return mesher.line(out->list, points, closed, width, corners, ends, brush);
    if (within->convex && !closed && points.size() == 2 && distance(points[0], points[1]) > 0.01) {
        thread_local std::vector<Vec2> outline;
        rod(outline, points[0], points[1], std::max(width, 0.05), ends);
        return fill_clipped(outline, true, *within);
    }
    if (within->convex && within->free > 1 && trimmable(box)) {
        mesher.set_clip(within);
        mesher.line(out->list, points, closed, width, corners, ends, brush);
        return mesher.set_clip(nullptr);
    }
    Polygon line(points.begin(), points.end());
    if (line.size() == 1 || (line.size() == 2 && distance(line[0], line[1]) < 1e-4)) {
        if (ends != LineEnd::round) return;
        line = {line[0], line[0] + Vec2{0.01, 0}};  // a dot
    }
    const OffsetJoin join = corners == LineCorner::round ? OffsetJoin::round : OffsetJoin::miter;
    const OffsetEnd end = closed ? OffsetEnd::joined : ends == LineEnd::round ? OffsetEnd::round : ends == LineEnd::square ? OffsetEnd::square : OffsetEnd::butt;
    mesher.area(out->list, polygon_intersection(line_outline(line, std::max(width, 0.05) / 2, join, end), within->polygons), brush);
}

// ---- many lines at once ----

void Ctx::stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps) {
    Inner& in = *in_;
    if (in.transform.singular() || !(width > 0) || !in.choose(colour, globalAlpha) || !in.ready()) return;
    const auto kept = scoped_save();
    lineWidth = width;
    lineCap = round_caps ? Cap::round : Cap::butt;
    const double grown = width * in.transform.scale_factor();
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        const Vec2 line[] = {in.transform * pairs[i], in.transform * pairs[i + 1]};
        if (finite(line[0].x + line[0].y) && finite(line[1].x + line[1].y)) in.stroke_piece(line, false, grown);
    }
}

void Ctx::stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width, bool round_caps) {
    Inner& in = *in_;
    if (device_points.size() < 2 || in.transform.singular() || !(width > 0) || !in.choose(colour, globalAlpha) || !in.ready()) return;
    for (Vec2 p : device_points)
        if (!finite(p.x) || !finite(p.y)) return;
    in.mesher.line(in.out->list, device_points, false, width * in.transform.scale_factor(), LineCorner::round, round_caps ? LineEnd::round : LineEnd::butt, in.brush);
}

}  // namespace tuft
