#include "figures/fip_liquid.h"

#include <algorithm>
#include <utility>

#include "art/shading.h"
#include "figures/fip.h"
#include "figures/internal/fip_head.h"

namespace tuft {

// ---- its edge

static Rect around(Cell cell) { return {double(cell.x), double(cell.y), 1, 1}; }

Polygon liquid_outline(std::span<const Cell> cells, double gap) {
    constexpr double FINE = 100, INNER = 0.3;  // how round its inner corners are
    std::vector<Polygon> area;
    Rect box;
    for (const Cell cell : cells) {
        box = bounding_box(box, around(cell));
        const Vec2 a = {cell.x * FINE, cell.y * FINE};
        area.push_back({a, a + Vec2{FINE, 0}, a + Vec2{FINE, FINE}, a + Vec2{0, FINE}});
    }
    // The outer ones are as round as its narrowest part lets them be.
    const double narrow = box.w * box.h == double(cells.size()) ? std::min(box.w, box.h) : 1, outer = std::min(0.68, narrow / 2 - gap - 0.01);
    area = polygon_offset(polygon_union(area), -(gap + outer) * FINE);
    area = polygon_offset(area, (outer + INNER) * FINE, OffsetJoin::round);
    area = polygon_offset(area, -INNER * FINE, OffsetJoin::round);
    if (area.empty()) return {};
    for (Vec2& point : area[0]) point = point * (1 / FINE);
    return evenly_spaced_points(area[0], 24 + 24 * int(cells.size()));
}

void liquid_path(Ctx& c, std::span<const Vec2> edge, double cell) {
    if (edge.empty()) return;
    for (const Vec2 point : edge) c.lineTo(point.x * cell, point.y * cell);
    c.closePath();
}

namespace {

constexpr double CELL = LIQUID_CELL;

struct LiquidPainter {
    Ctx& c;
    const LiquidFip& o;
    const Coat coat = Coat(o.look);
    Vec2 middle;  // of its body, in cells
    Rect box;

    uint64_t key;

    LiquidPainter(Ctx& ctx, const LiquidFip& options) : c(ctx), o(options), key(hash_of(fip_look_key(o.look), o.tail_cell)) {
        for (const Cell cell : o.cells) {
            key = hash_of(key, cell.x, cell.y);
            middle += around(cell).centre() * (1.0 / double(o.cells.size()));
            box = bounding_box(box, around(cell));
        }
    }

    bool flows() const { return o.flow_time < 1.6; }
    // Where a place of its body has got to, on the way from the drop to its cells. It shoots a little too far and swings back.
    Vec2 flown(Vec2 to) const {
        if (!flows()) return to;
        const Vec2 way = to - o.drop_centre;
        const double far = way.length(), t = o.flow_time - 0.07 * far;
        const double k = t < 0 ? 1 - o.gathered : 1 - std::exp(-5.5 * t) * std::cos(9 * t);
        const Vec2 drop = o.drop_centre + way * (std::min(far, 0.62) / std::max(far, 1e-9));
        return drop + (to - drop) * k;
    }
    Vec2 cell_middle(int i) const { return around(o.cells[size_t(i)]).centre(); }
    Vec2 tail_way() const {
        const Vec2 way = cell_middle(o.tail_cell) - middle;
        return way.length() < 0.01 ? Vec2{1, 0} : way * (1 / way.length());
    }
    Vec2 head() const {
        const Vec2 at = cell_middle(0);
        return flown(at + (middle - at) * 0.14) + Vec2{0, 0.04};
    }

    // A part of it from its recording. `look` holds what it depends on besides the coat and the cells.
    void part(std::string_view name, uint64_t look, FunctionRef<void()> paint) const { draw_cached(c, hash_of("poured", name, key, look), paint); }
    Polygon edge() const;
    void tail(double sway);  // around the middle of its cell
    void hind_paws();
    void marks();
    void face(const FipHead& h);
    void paw(Vec2 at, double angle, double size);
};

Polygon LiquidPainter::edge() const {
    constexpr double GAP[] = {0.13, 0.1, 0.07};  // by its build
    // While it flows it is asked for in every frame, and only where its points have got to is new.
    thread_local uint64_t known = 0;
    thread_local Polygon lying;
    if (std::exchange(known, key) != key) lying = liquid_outline(o.cells, GAP[o.look.build.index()]);
    Polygon edge = lying;
    for (Vec2& point : edge) point = flown(point);
    return edge;
}

void LiquidPainter::tail(double sway) {
    const Vec2 away = tail_way(), side = {-away.y, away.x};
    const double length = o.look.tail == Tail::bob ? 0.62 : 1;
    const auto at = [&](double out, double aside) { return (away * out + side * aside) * (length * CELL); };
    const Vec2 a = at(0.1, 0), b = at(0.75, -0.02), d = at(0.86, 0.5 + 0.5 * sway), e = at(0.46, 0.72 + sway);
    const bool plume = o.look.tail == Tail::plume;
    draw_tail_along(c, coat, {a.x, a.y, b.x, b.y, d.x, d.y, e.x, e.y}, o.look.tail, plume ? 9 : 7.5, plume ? 12 : 6.5);
}

// Toes outward.
void LiquidPainter::paw(Vec2 at, double angle, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x * CELL, at.y * CELL);
    c.rotate(angle);
    c.scale(size);
    shaded_part(c, [](Ctx& c) { c.ellipse(0, 0, 5.6, 4.6, 0, 0, TAU); }, coat.leg, -5, 5, {.pattern = [&](Ctx& c) {
        if (coat.socks) fill_oval(c, coat.mark, {0, 1}, 7, 5);
    }});
    for (const double x : {-1.7, 1.7}) line(c, outline_colour(coat.leg), 1, {{x, 1.6}, {x, 3.8}});
}

// Two of them: its legs lie in cells that are an end of its body, or else to both sides of its tail. A loaf has tucked them in.
void LiquidPainter::hind_paws() {
    if (o.cells.size() == 4 && box.w == box.h) return;
    const auto peek = [&](int cell, Vec2 way, double aside) {
        const auto kept = c.scoped_save();
        const Vec2 at = flown(cell_middle(cell) + way * 0.4 + Vec2{-way.y, way.x} * aside) * CELL;
        c.translate(at.x, at.y);
        part("paw", hash_of(way.x, way.y), [&] { paw({}, std::atan2(way.y, way.x) - PI / 2, 1); });
    };
    int paws = 0;
    for (int i = 1; i < int(o.cells.size()); i++) {
        if (i == o.tail_cell) continue;
        const auto beside = [&](Cell other) { return distance(around(other).centre(), cell_middle(i)) == 1; };
        if (std::count_if(o.cells.begin(), o.cells.end(), beside) > 1) continue;
        peek(i, cell_middle(i) - around(*std::find_if(o.cells.begin(), o.cells.end(), beside)).centre(), 0);
        paws++;
    }
    for (; paws < 2; paws++) peek(o.tail_cell, tail_way(), paws ? -0.25 : 0.25);
}

void LiquidPainter::marks() {
    const auto place = [&](Vec2 at) { return flown(at) * CELL; };
    const Vec2 away = tail_way(), along = box.w >= box.h ? Vec2{1, 0} : Vec2{0, 1}, across = {along.y, along.x};
    const int cells = int(o.cells.size());
    const Vec2 back = place(middle);
    const double round = 0.7 * CELL;
    CanvasGradient sheen = c.createRadialGradient(back.x, back.y - 3, 0, back.x, back.y - 3, round);
    const Colour light = mix(coat.base, PALETTE.cream, 0.6);
    sheen.addColorStop(0, light.with_alpha(0.4f));
    sheen.addColorStop(1, light.with_alpha(0));
    c.fillStyle = sheen;
    fill_disc(c, back - Vec2{0, 3}, round);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (int i = 1; i < cells; i++)
                for (const double step : {-0.25, 0.08}) {  // from the back down to both sides
                    const Vec2 at = cell_middle(i) + along * step;
                    for (const double half : {-1.0, 1.0})
                        line(c, coat.mark, 3,
                             {place(at + across * (0.1 * half)), place(at + across * (0.24 * half) + along * 0.07), place(at + across * (0.42 * half))});
                }
            break;
        case Pattern::spots:
            for (int i = 1; i < cells; i++)
                for (const Vec2 p : {Vec2{-0.2, -0.18}, {0.14, -0.26}, {0.24, 0.12}, {-0.1, 0.18}}) fill_disc(c, coat.mark, place(cell_middle(i) + p), 2.7);
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, place(cell_middle(o.tail_cell) - away * 0.12), 14, 12, 0.4);
            fill_oval(c, coat.second_mark, place(cell_middle(cells / 2) + Vec2{-0.2, 0.1}), 10, 8, -0.3);
            break;
        case Pattern::bicolour:
        case Pattern::tuxedo: {
            const Vec2 way = middle - cell_middle(0), chest = cell_middle(0) + way * (0.65 / way.length()) + Vec2{0, 0.1};
            fill_oval(c, coat.mark, place(chest), 15, 12);
            break;
        }
        case Pattern::points: fading_mark(c, coat.mark, place(cell_middle(o.tail_cell) + away * 0.2), 20, 20); break;
        case Pattern::socks:
        case Pattern::solid: break;
    }
    // Its thighs, to both sides of the tail.
    const Vec2 side = {-away.y, away.x};
    const double angle = std::atan2(away.y, away.x);
    c.strokeStyle = coat.outline.with_alpha(0.6f);
    c.lineWidth = 1.5;
    for (const double half : {-1.0, 1.0}) {
        const Vec2 thigh = place(cell_middle(o.tail_cell) + away * 0.14 + side * (0.3 * half));
        c.beginPath();
        c.arc(thigh.x, thigh.y, 0.24 * CELL, angle + PI * (1 - 0.42 * (half < 0)) - 0.1, angle + PI * (1 + 0.42 * (half > 0)) + 0.1);
        c.stroke();
    }
}

void LiquidPainter::face(const FipHead& h) {
    soft_shadow(c, 0, 9, 17, 8, 0.2);
    for (const double x : {-0.21, 0.21}) paw({x, 0.4}, 0, 1);
    c.scale(FIP_HEAD);
    draw_head(c, coat, o.look, h);
}

}  // namespace

void draw_liquid_fip(Ctx& c, const LiquidFip& o) {
    LiquidPainter fip(c, o);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.lineWidth = PALETTE.line_width;
    const double breath = 1 + 0.012 * std::sin(2.2 * o.t);
    const Vec2 foot = {fip.box.centre().x * CELL, fip.box.bottom() * CELL};
    c.translate(foot.x, foot.y);
    const double flat = 0.22 * o.squash * std::min(1.0, 2 / fip.box.h);  // a long one doesn't shoot up
    c.scale((1 + flat) * breath, (1 - flat) / breath);
    c.translate(-foot.x, -foot.y);

    // Only what flows is painted anew.
    const Polygon edge = fip.flows() ? fip.edge() : Polygon();
    const auto flowing = [&](std::string_view name, uint64_t look, FunctionRef<void()> paint) { edge.empty() ? fip.part(name, look, paint) : paint(); };
    const auto body_path = [&](Ctx& c) { liquid_path(c, edge.empty() ? fip.edge() : edge, CELL); };
    {
        const auto under = c.scoped_save();
        c.translate(1.3 + o.height / 4, 3 + o.height);
        flowing("shadow", o.height > 0, [&] {
            c.beginPath();
            body_path(c);
            c.fillStyle = shadow_colour(o.height > 0 ? 0.16 : 0.22);
            c.fill();
        });
    }
    {
        const auto behind = c.scoped_save();
        const Vec2 root = fip.flown(fip.cell_middle(o.tail_cell)) * CELL;
        const double sway = snapped(0.16 * std::sin(1.8 * o.t), 0.01);
        c.translate(root.x, root.y);
        fip.part("tail", hash_of(sway), [&] { fip.tail(sway); });
    }
    fip.hind_paws();
    flowing("body", 0, [&] {
        shaded_part(c, body_path, fip.coat.base, fip.box.y * CELL, fip.box.bottom() * CELL, {.pattern = [&](Ctx&) { fip.marks(); }});
    });

    FipHead h{.front = 1, .ears = o.ears, .eyes = o.eyes, .happy = o.happy, .blink = o.blink};
    if (o.ears == FipEars::twitch && std::fmod(o.t, 1.4) < 0.5) h.ear_flick = snapped(0.5 * std::max(0.0, std::sin(24 * o.t)), 0.1);
    const Vec2 at = fip.head();
    c.translate(at.x * CELL, at.y * CELL);
    draw_cached(c, hash_of("poured face", fip_look_key(o.look), h.key()), [&] { fip.face(h); });
}

}  // namespace tuft
