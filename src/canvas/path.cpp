// Paths: points go to device pixels as they are added, and curves become lines as fine as their size on the screen asks for.
#include <cmath>

#include "canvas/internal/inner.h"

namespace tuft {

static constexpr double FARTHEST = 1e7;  // px; points beyond are moved there
static constexpr double STRAYS = 0.25;   // px: how far a straight piece may lie off its curve

void Ctx::Inner::begin_path() {
    path.points.clear();
    path.loops.clear();
    path.finished.clear();
    path.open = {};
}

// Appends a point to the open subpath. Points that are no numbers are left out.
bool Ctx::Inner::add(Vec2 p) {
    if (!(std::abs(p.x) < FARTHEST && std::abs(p.y) < FARTHEST)) {
        if (!std::isfinite(p.x) || !std::isfinite(p.y)) return false;
        p = {std::clamp(p.x, -FARTHEST, FARTHEST), std::clamp(p.y, -FARTHEST, FARTHEST)};
    }
    path.points.push_back(p);
    path.open.arrives = {};
    return true;
}

// Room for points that are known to be in reach: between others, or on an arc that is.
Vec2* Ctx::Inner::add_room(int count) {
    const size_t size = path.points.size();
    path.points.resize(size + size_t(count));
    return path.points.data() + size;
}

static bool in_reach(Vec2 p) { return std::abs(p.x) < FARTHEST && std::abs(p.y) < FARTHEST; }

void Ctx::Inner::finish_subpath(bool closed) {
    PathSnapshot::Subpath& open = path.open;
    open.end = uint32_t(path.points.size());
    open.end_loop = uint32_t(path.loops.size());
    open.closed = closed;
    path.finished.push_back(open);
    const uint32_t end = open.end, end_loop = open.end_loop;
    open = {};
    open.first = open.end = end;
    open.first_loop = open.end_loop = end_loop;
}

void Ctx::Inner::end_subpath() {
    if (open_count() > 1) finish_subpath(path.open.convex);
    else {
        path.points.resize(path.open.first);
        path.open.convex = false;
    }
}

void Ctx::Inner::settle_ellipse() {
    if (path.open.convex && open_count() > 2) {
        path.points.push_back(path.points[path.open.first]);
        path.loops.push_back({path.open.first, uint32_t(path.points.size() - 1)});
    }
    path.open.convex = false;
}

void Ctx::beginPath() { in_->begin_path(); }

void Ctx::moveTo(double x, double y) {
    in_->end_subpath();
    in_->add(in_->transform * Vec2{x, y});
}

void Ctx::lineTo(double x, double y) {
    in_->settle_ellipse();
    in_->add(in_->transform * Vec2{x, y});
}

void Ctx::closePath() {
    Inner& in = *in_;
    if (in.open_count() < 2) return;
    const Vec2 start = in.path.points[in.path.open.first];
    in.finish_subpath(true);
    in.path.points.push_back(start);
}

// ---- curves ----

static int curve_pieces(double length, double density, double most) {
    return int(std::clamp(std::ceil(std::sqrt(std::min(length, 1e6)) * density), 2.0, most));
}

// The curve a·t³ + b·t² + d·t + s up to t = 1, in n steps; those in tight bends are cut finer.
template <class Put>
static void cut_curve(Vec2 a, Vec2 b, Vec2 d, Vec2 s, Vec2 end, int n, Put&& put) {
    const double step = 1.0 / n, eighth = step * step / 8;
    auto at = [&](double t) { return Vec2{((a.x * t + b.x) * t + d.x) * t + s.x, ((a.y * t + b.y) * t + d.y) * t + s.y}; };
    Vec2 before = s;
    for (int i = 1; i <= n; i++) {
        const double t = i * step, middle = 6 * (t - step / 2);
        const Vec2 p = i < n ? at(t) : end, way = p - before;
        // How far the curve leaves the straight way, times that one's length.
        const double off = std::abs((a.x * middle + 2 * b.x) * way.y - (a.y * middle + 2 * b.y) * way.x) * eighth;
        if (off * off > STRAYS * STRAYS * dot(way, way)) [[unlikely]] {
            const int parts = int(std::min(std::ceil(std::sqrt(off / STRAYS / way.length())), 16.0));
            for (int k = 1; k < parts; k++) put(at(t - step + step * k / parts));
        }
        put(p);
        before = p;
    }
}

template <class Put>
static void cut_quad(Vec2 s, Vec2 c, Vec2 e, Put&& put) {
    cut_curve({}, s - c * 2 + e, (c - s) * 2, s, e, curve_pieces(distance(s, c) + distance(c, e), 0.7, 32), put);
}

// A curve's first point, and which way it sets off and arrives.
void Ctx::Inner::curve_start(Vec2 p, Vec2 before_end, Vec2 end) {
    settle_ellipse();
    if (open_count() == 0) add(p);
    if (open_count() == 1) path.open.sets_off = p - path.points.back();
    path.open.arrives = end - before_end;
}

void Ctx::quadraticCurveTo(double cx, double cy, double x, double y) {
    Inner& in = *in_;
    const Vec2 c = in.transform * Vec2{cx, cy}, e = in.transform * Vec2{x, y};
    if (!in_reach(c) || !in_reach(e)) return;
    in.curve_start(c, c, e);
    cut_quad(in.path.points.back(), c, e, [&](Vec2 p) { in.path.points.push_back(p); });
}

void Ctx::bezierCurveTo(double c1x, double c1y, double c2x, double c2y, double x, double y) {
    Inner& in = *in_;
    const Vec2 c1 = in.transform * Vec2{c1x, c1y}, c2 = in.transform * Vec2{c2x, c2y}, e = in.transform * Vec2{x, y};
    if (!in_reach(c1) || !in_reach(c2) || !in_reach(e)) return;
    in.curve_start(c1, c2, e);
    const Vec2 s = in.path.points.back();
    const int n = curve_pieces(distance(s, c1) + distance(c1, c2) + distance(c2, e), 0.75, 40);
    cut_curve(e - s + (c1 - c2) * 3, (s - c1 * 2 + c2) * 3, (c1 - s) * 3, s, e, n, [&](Vec2 p) { in.path.points.push_back(p); });
}

std::vector<Vec2> Ctx::flatten_quad(double x0, double y0, double cx, double cy, double x1, double y1) const {
    const Transform& to = in_->transform;
    const Vec2 s = to * Vec2{x0, y0}, c = to * Vec2{cx, cy}, e = to * Vec2{x1, y1};
    std::vector<Vec2> points;
    if (!in_reach(s) || !in_reach(c) || !in_reach(e)) return points;
    points.push_back(s);
    cut_quad(s, c, e, [&](Vec2 p) {
        if (!(p == points.back())) points.push_back(p);
    });
    return points;
}

void Ctx::arc(double x, double y, double r, double from, double to, bool anticlockwise) { ellipse(x, y, r, r, 0, from, to, anticlockwise); }

void Ctx::ellipse(double x, double y, double rx, double ry, double rotation, double from, double to, bool anticlockwise) {
    Inner& in = *in_;
    if (!finite(x + y + rx + ry) || !finite(rotation) || !finite(from) || !finite(to)) return;
    rx = std::abs(rx);
    ry = std::abs(ry);
    double sweep = anticlockwise ? from - to : to - from;
    if (sweep >= TAU) sweep = TAU;
    else if (sweep < 0) sweep = TAU - std::fmod(-sweep, TAU);  // a whole turn the other way is a whole turn
    const bool full = sweep >= TAU - 1e-9;
    const int n = arc_pieces(std::max(rx, ry) * in.transform.scale_factor(), sweep);

    // The ellipse's two axes in device pixels; the angle goes on by turning (co, si) a step further.
    const Transform turned = rotation == 0 ? in.transform : in.transform * Transform::rotation(rotation);
    const Vec2 middle = in.transform * Vec2{x, y};
    Vec2 across = turned.map_vector({rx, 0}), down = turned.map_vector({0, ry});
    const double step = (anticlockwise ? -sweep : sweep) / n, turn_co = std::cos(step), turn_si = std::sin(step);
    double co = from == 0 ? 1 : std::cos(from), si = from == 0 ? 0 : std::sin(from);
    const Vec2 start{middle.x + across.x * co + down.x * si, middle.y + across.y * co + down.y * si};
    if (!in_reach(middle) || !in_reach({std::abs(across.x) + std::abs(down.x), std::abs(across.y) + std::abs(down.y)})) return;

    // It stands alone when nothing was drawn before it but its own first point.
    PathSnapshot& path = in.path;
    const size_t before = in.open_count();
    auto touches = [&](Vec2 p) { const Vec2 d = p - start; return dot(d, d) < 1e-12; };
    const bool alone = before == 0 || (before == 1 && touches(path.points.back()));
    if (alone) path.points.resize(path.open.first);
    else in.settle_ellipse();
    const bool joined = !alone && touches(path.points.back());
    const uint32_t first = uint32_t(path.points.size()) - (joined ? 1 : 0);

    if (full && n > 2) {
        // With its corners a little outside, a whole ellipse has its true size: small dots would look smaller than they are.
        const double grown = std::sqrt(step / turn_si);
        across = across * grown;
        down = down * grown;
    }
    const int count = full ? n : n + 1;
    Vec2* at = in.add_room(joined ? count - 1 : count);
    for (int i = 0; i < count; i++) {
        if (i > 0 || !joined) *at++ = {middle.x + across.x * co + down.x * si, middle.y + across.y * co + down.y * si};
        const double next = co * turn_co - si * turn_si;
        si = si * turn_co + co * turn_si;
        co = next;
    }
    const double way = anticlockwise ? -1 : 1, end = from + way * sweep;
    if (alone) path.open.sets_off = (down * std::cos(from) - across * std::sin(from)) * way;
    path.open.arrives = (down * std::cos(end) - across * std::sin(end)) * way;
    path.open.convex = full && alone;
    if (full && !alone) {
        in.add(path.points[first]);
        path.loops.push_back({first, uint32_t(path.points.size() - 1)});
    }
}

void Ctx::rect(double x, double y, double w, double h) {
    Inner& in = *in_;
    in.end_subpath();
    for (Vec2 p : {Vec2{x, y}, Vec2{x + w, y}, Vec2{x + w, y + h}, Vec2{x, y + h}}) in.add(in.transform * p);
    if (in.open_count() > 1) {
        in.path.open.convex = true;
        in.finish_subpath(true);
        in.path.open.convex = false;
    }
    in.add(in.transform * Vec2{x, y});
}

void Ctx::roundRect(double x, double y, double w, double h, double r) {
    const double radii[] = {r};
    roundRect(x, y, w, h, radii);
}

void Ctx::roundRect(double x, double y, double w, double h, std::span<const double> radii) {
    Inner& in = *in_;
    if (!finite(x) || !finite(y) || !finite(w) || !finite(h)) return;
    double r[4] = {};  // top left, top right, bottom right, bottom left
    if (!radii.empty() && radii.size() <= 4) {
        static constexpr int WHICH[4][4] = {{0, 0, 0, 0}, {0, 1, 0, 1}, {0, 1, 2, 1}, {0, 1, 2, 3}};
        for (size_t k = 0; k < 4; k++) {
            const double given = radii[size_t(WHICH[radii.size() - 1][k])];
            r[k] = given > 0 ? std::min(given, 1e9) : 0;
        }
    }
    if (w < 0) {
        x += w, w = -w;
        std::swap(r[0], r[1]);
        std::swap(r[2], r[3]);
    }
    if (h < 0) {
        y += h, h = -h;
        std::swap(r[0], r[3]);
        std::swap(r[1], r[2]);
    }
    double fit = 1;
    auto hold = [&](double side, double two) { if (two > 0) fit = std::min(fit, side / two); };
    hold(w, r[0] + r[1]);
    hold(w, r[3] + r[2]);
    hold(h, r[0] + r[3]);
    hold(h, r[1] + r[2]);

    in.end_subpath();
    const double grown = in.transform.scale_factor();
    const Vec2 corners[4] = {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
    static constexpr Vec2 INWARD[4] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}}, START[4] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
    double known = -1, turn_co = 1, turn_si = 0;
    int n = 0;
    for (int k = 0; k < 4; k++) {
        const double radius = r[k] * fit;
        if (!(radius > 0)) {
            in.add(in.transform * corners[k]);
            continue;
        }
        if (radius != known) {
            known = radius;
            n = std::max(2, arc_pieces(radius * grown, PI / 2));
            turn_co = std::cos(PI / 2 / n);
            turn_si = std::sin(PI / 2 / n);
        }
        const Vec2 middle = in.transform * Vec2{corners[k].x + INWARD[k].x * radius, corners[k].y + INWARD[k].y * radius};
        const Vec2 across = in.transform.map_vector({radius, 0}), down = in.transform.map_vector({0, radius});
        double co = START[k].x, si = START[k].y;
        if (!in_reach(middle) || !in_reach({std::abs(across.x) + std::abs(down.x), std::abs(across.y) + std::abs(down.y)})) continue;
        Vec2* at = in.add_room(n + 1);
        for (int i = 0; i <= n; i++) {
            *at++ = {middle.x + across.x * co + down.x * si, middle.y + across.y * co + down.y * si};
            const double next = co * turn_co - si * turn_si;
            si = si * turn_co + co * turn_si;
            co = next;
        }
    }
    if (in.open_count() > 1) {
        in.path.open.convex = true;
        in.finish_subpath(true);
        in.path.open.convex = false;
    }
    in.add(in.transform * Vec2{x, y});
}

// ---- the path as a whole ----

PathSnapshot Ctx::copy_path() const { return in_->path; }
void Ctx::set_path(const PathSnapshot& path) { in_->path = path; }

// What fill and clip cover: each subpath, and each whole ellipse in the midst of one by itself.
void Ctx::Inner::collect_outlines() {
    outlines.clear();
    size_t main_count = 0;
    const std::span<const Vec2> points = path.points;
    const bool loops = !path.loops.empty();
    auto take = [&](const PathSnapshot::Subpath& sub, uint32_t end, uint32_t end_loop) {
        if (sub.first_loop == end_loop) {
            std::span<const Vec2> all = points.subspan(sub.first, end - sub.first);
            if (!loops && all.size() > 3) {
                const Vec2 gap = all.back() - all.front();
                if (dot(gap, gap) < SAME_POINT) all = all.first(all.size() - 1);
            }
            if (all.size() >= 3) outlines.push_back({all, sub.convex});
            return;
        }
        if (main_count == main_outlines.size()) main_outlines.emplace_back();
        Polygon& main = main_outlines[main_count];
        main.clear();
        const size_t place = outlines.size();
        auto keep = [&](Vec2 p) {
            if (!main.empty()) {
                const Vec2 gap = p - main.back();
                if (dot(gap, gap) < SAME_POINT) return;
            }
            main.push_back(p);
        };
        uint32_t i = sub.first;
        for (uint32_t k = sub.first_loop; k < end_loop; k++) {
            const PathSnapshot::Loop& loop = path.loops[k];
            for (; i < loop.first; i++) keep(points[i]);
            keep(points[loop.first]);
            if (loop.last - loop.first >= 3) outlines.push_back({points.subspan(loop.first, loop.last - loop.first), true});
            i = loop.last + 1;
        }
        for (; i < end; i++) keep(points[i]);
        if (main.size() >= 3 && std::abs(signed_area(main)) > 1e-6) {
            outlines.insert(outlines.begin() + long(place), Outline{main, false});
            main_count++;
        }
    };
    for (const auto& sub : path.finished) take(sub, sub.end, sub.end_loop);
    take(path.open, uint32_t(points.size()), uint32_t(path.loops.size()));
}

std::vector<Polygon> Ctx::path_polygons() const {
    in_->collect_outlines();
    std::vector<Polygon> polygons;
    for (const auto& outline : in_->outlines) polygons.emplace_back(outline.points.begin(), outline.points.end());
    return polygons;
}

}  // namespace tuft
