#include "figures/fip_liquid.h"

#include <algorithm>

#include "art/shading.h"
#include "figures/fip.h"
#include "figures/internal/fip_head.h"

namespace tuft {

static Rect box_of(Cell cell) { return {double(cell.x), double(cell.y), 1, 1}; }

// ---- the outline ----

Polygon liquid_outline(std::span<const Cell> cells, double gap) {
    constexpr double SCALE = 100;  // the polygon functions get coordinates in hundredths of a cell
    std::vector<Polygon> squares;
    Rect bounds;
    for (const Cell cell : cells) {
        bounds = bounding_box(bounds, box_of(cell));
        const Vec2 corner = {cell.x * SCALE, cell.y * SCALE};
        squares.push_back({corner, corner + Vec2{SCALE, 0}, corner + Vec2{SCALE, SCALE}, corner + Vec2{0, SCALE}});
    }

    // Make outer corners as round as the narrowest place of the shape allows. If the shape isn't a rectangle, assume
    // that its narrowest place is one cell wide.
    constexpr double INNER_RADIUS = 0.3, MAX_OUTER_RADIUS = 0.68;
    const bool is_rectangle = bounds.w * bounds.h == double(cells.size());
    const double narrowest = is_rectangle ? std::min(bounds.w, bounds.h) : 1;
    const double outer_radius = std::min(MAX_OUTER_RADIUS, narrowest / 2 - gap - 0.01);

    // Shrinking a shape and growing it back with round joins rounds its outer corners. Doing the opposite rounds the
    // inner ones.
    std::vector<Polygon> area = polygon_union(squares);
    area = polygon_offset(area, -(gap + outer_radius) * SCALE);
    area = polygon_offset(area, (outer_radius + INNER_RADIUS) * SCALE, OffsetJoin::round);
    area = polygon_offset(area, -INNER_RADIUS * SCALE, OffsetJoin::round);
    if (area.empty()) return {};
    for (Vec2& point : area[0]) point = point * (1 / SCALE);
    return evenly_spaced_points(area[0], 24 + 24 * int(cells.size()));
}

void liquid_path(Ctx& c, std::span<const Vec2> outline, double cell_width) {
    if (outline.empty()) return;
    for (const Vec2 point : outline) c.lineTo(point.x * cell_width, point.y * cell_width);
    c.closePath();
}

// ---- the Fip ----

namespace {

constexpr double CELL = LIQUID_CELL;

Vec2 perpendicular(Vec2 v) { return {-v.y, v.x}; }

// Draws one liquid Fip. Points are in cells until they are multiplied by CELL, the width of a cell.
class LiquidPainter {
public:
    LiquidPainter(Ctx& ctx, const LiquidFip& liquid_fip)
        : c(ctx), fip(liquid_fip), key(hash_of(fip_look_key(fip.look), fip.tail_cell)) {
        for (const Cell cell : fip.cells) {
            key = hash_of(key, cell.x, cell.y);
            middle += box_of(cell).centre() * (1.0 / double(fip.cells.size()));
            bounds = bounding_box(bounds, box_of(cell));
        }
    }
    void draw();

private:
    void squash_and_breathe();
    void shadow();
    void tail();
    void paint_tail(double sway);
    void hind_paws();
    void hind_paw(int cell, Vec2 direction, double sideways);
    void body();
    void body_path() const;
    void markings();
    void thigh_lines();
    void head();
    void paw(Vec2 at);

    bool is_flowing() const {
        constexpr double FLOW_SECONDS = 1.6;  // after this time, all parts have come to rest
        return fip.flow_time < FLOW_SECONDS;
    }
    Vec2 flowed(Vec2 target) const;
    Polygon body_outline() const;

    Vec2 cell_centre(int i) const { return box_of(fip.cells[size_t(i)]).centre(); }
    // Returns the direction from the middle of the body to the tail's cell, with length 1.
    Vec2 tail_direction() const {
        const Vec2 way = cell_centre(fip.tail_cell) - middle;
        return way.length() < 0.01 ? Vec2{1, 0} : way * (1 / way.length());
    }

    // Draws a part from the cache, or calls `paint` if the part isn't in the cache. `changes` must be a hash of
    // everything that changes the part, apart from the Fip's look and cells.
    void draw_cached_part(std::string_view name, uint64_t changes, FunctionRef<void()> paint) const {
        draw_cached(c, hash_of("poured", name, key, changes), paint);
    }
    // Like draw_cached_part, but doesn't use the cache while the Fip is flowing, because the part then changes in every
    // frame.
    void draw_flowing_part(std::string_view name, uint64_t changes, FunctionRef<void()> paint) const {
        if (flowing_outline.empty()) draw_cached_part(name, changes, paint);
        else paint();
    }

    Ctx& c;
    const LiquidFip& fip;
    const Coat coat = Coat(fip.look);
    Vec2 middle;              // average of the cells' centres
    Rect bounds;              // the smallest rectangle around all cells
    uint64_t key;             // hash of the Fip's look and cells
    Polygon flowing_outline;  // empty if the Fip isn't flowing
};

void LiquidPainter::draw() {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.lineWidth = PALETTE.line_width;
    squash_and_breathe();
    if (is_flowing()) flowing_outline = body_outline();
    shadow();
    tail();
    hind_paws();
    body();
    head();
}

void LiquidPainter::squash_and_breathe() {
    const double breath = 1 + 0.012 * std::sin(2.2 * fip.t);
    const double squash = 0.22 * fip.squash * std::min(1.0, 2 / bounds.h);  // smaller if the body is tall
    const Vec2 foot = {bounds.centre().x * CELL, bounds.bottom() * CELL};
    c.translate(foot.x, foot.y);
    c.scale((1 + squash) * breath, (1 - squash) / breath);
    c.translate(-foot.x, -foot.y);
}

// Returns the current position of a point of the body. `target` is its position when the Fip fills its cells. While the
// Fip flows, the point moves from the drop to `target`, overshoots a little and swings back.
Vec2 LiquidPainter::flowed(Vec2 target) const {
    if (!is_flowing()) return target;
    constexpr double DROP_RADIUS = 0.62, DELAY_PER_CELL = 0.07;
    const Vec2 way = target - fip.drop_centre;
    const double distance = way.length(), t = fip.flow_time - DELAY_PER_CELL * distance;
    const double progress = t < 0 ? 1 - fip.gathered : 1 - std::exp(-5.5 * t) * std::cos(9 * t);
    const Vec2 in_drop = fip.drop_centre + way * (std::min(distance, DROP_RADIUS) / std::max(distance, 1e-9));
    return in_drop + (target - in_drop) * progress;
}

Polygon LiquidPainter::body_outline() const {
    // Distances between the outline and the sides of the cells, for a slim, a classic and a chunky Fip.
    constexpr double GAPS[] = {0.13, 0.1, 0.07};
    // While the Fip flows, a new outline is needed in every frame. To save time, keep the outline of the Fip at rest,
    // and only move its points.
    thread_local uint64_t known_key = 0;
    thread_local Polygon outline_at_rest;
    if (known_key != key) {
        known_key = key;
        outline_at_rest = liquid_outline(fip.cells, GAPS[fip.look.build.index()]);
    }
    Polygon outline = outline_at_rest;
    for (Vec2& point : outline) point = flowed(point);
    return outline;
}

void LiquidPainter::shadow() {
    const bool is_lifted = fip.height > 0;
    const auto kept = c.scoped_save();
    c.translate(1.3 + fip.height / 4, 3 + fip.height);
    draw_flowing_part("shadow", is_lifted, [&] {
        c.beginPath();
        body_path();
        c.fillStyle = shadow_colour(is_lifted ? 0.16 : 0.22);
        c.fill();
    });
}

// ---- tail and paws ----

void LiquidPainter::tail() {
    const auto kept = c.scoped_save();
    const Vec2 root = flowed(cell_centre(fip.tail_cell)) * CELL;
    const double sway = snapped(0.16 * std::sin(1.8 * fip.t), 0.01);
    c.translate(root.x, root.y);
    draw_cached_part("tail", hash_of(sway), [&] { paint_tail(sway); });
}

void LiquidPainter::paint_tail(double sway) {
    const Vec2 away = tail_direction(), side = perpendicular(away);
    const double length = fip.look.tail == Tail::bob ? 0.62 : 1;
    const auto at = [&](double outward, double sideways) {
        return (away * outward + side * sideways) * (length * CELL);
    };
    const Curve curve{at(0.1, 0), at(0.75, -0.02), at(0.86, 0.5 + 0.5 * sway), at(0.46, 0.72 + sway)};
    const bool is_plume = fip.look.tail == Tail::plume;
    draw_tail_along(c, coat, curve, fip.look.tail, is_plume ? 9 : 7.5, is_plume ? 12 : 6.5);
}

// Draws a paw whose toes point down.
void LiquidPainter::paw(Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x * CELL, at.y * CELL);
    const auto sock = [&](Ctx& c) {
        if (coat.has_socks) fill_oval(c, coat.mark, {0, 1}, 7, 5);
    };
    shaded_part(c, [](Ctx& c) { c.ellipse(0, 0, 5.6, 4.6, 0, 0, TAU); }, coat.leg, -5, 5, {.pattern = sock});
    for (const double x : {-1.7, 1.7}) line(c, outline_colour(coat.leg), 1, {{x, 1.6}, {x, 3.8}});
}

// Draws a hind paw at the edge of a cell. `direction` is a vector of length 1 from the centre of the cell to the paw.
// `sideways` moves the paw along that edge, in cells.
void LiquidPainter::hind_paw(int cell, Vec2 direction, double sideways) {
    const auto kept = c.scoped_save();
    const Vec2 at = flowed(cell_centre(cell) + direction * 0.4 + perpendicular(direction) * sideways) * CELL;
    c.translate(at.x, at.y);
    draw_cached_part("paw", hash_of(direction.x, direction.y), [&] {
        c.rotate(std::atan2(direction.y, direction.x) - PI / 2);
        paw({});
    });
}

// Draws a hind paw in each cell at an end of the body, except the cells of the head and the tail. If there are fewer
// than two such cells, the missing paws are drawn beside the tail. A Fip that fills a square of four cells has no
// visible hind paws.
void LiquidPainter::hind_paws() {
    if (fip.cells.size() == 4 && bounds.w == bounds.h) return;
    int paws = 0;
    for (int i = 1; i < int(fip.cells.size()); i++) {
        if (i == fip.tail_cell) continue;
        const auto is_neighbour = [&](Cell other) { return distance(box_of(other).centre(), cell_centre(i)) == 1; };
        const auto neighbours = std::count_if(fip.cells.begin(), fip.cells.end(), is_neighbour);
        const bool is_at_end = neighbours <= 1;
        if (!is_at_end) continue;
        const Cell neighbour = *std::find_if(fip.cells.begin(), fip.cells.end(), is_neighbour);
        hind_paw(i, cell_centre(i) - box_of(neighbour).centre(), 0);
        paws++;
    }
    if (paws < 1) hind_paw(fip.tail_cell, tail_direction(), 0.25);
    if (paws < 2) hind_paw(fip.tail_cell, tail_direction(), -0.25);
}

// ---- the body ----

void LiquidPainter::body_path() const {
    liquid_path(c, flowing_outline.empty() ? body_outline() : flowing_outline, CELL);
}

void LiquidPainter::body() {
    draw_flowing_part("body", 0, [&] {
        const auto pattern = [&](Ctx&) {
            markings();
            thigh_lines();
        };
        const double top = bounds.y * CELL, bottom = bounds.bottom() * CELL;
        shaded_part(c, [&](Ctx&) { body_path(); }, coat.base, top, bottom, {.pattern = pattern});
    });
}

void LiquidPainter::markings() {
    const auto place = [&](Vec2 at) { return flowed(at) * CELL; };

    // light on the back
    const Vec2 back = place(middle);
    const double radius = 0.7 * CELL;
    const Colour light = mix(coat.base, PALETTE.cream, 0.6);
    CanvasGradient sheen = c.createRadialGradient(back.x, back.y - 3, 0, back.x, back.y - 3, radius);
    sheen.addColorStop(0, light.with_alpha(0.4f));
    sheen.addColorStop(1, light.with_alpha(0));
    c.fillStyle = sheen;
    fill_disc(c, back - Vec2{0, 3}, radius);

    const int cells = int(fip.cells.size());
    const Vec2 tail_way = tail_direction(), tail_centre = cell_centre(fip.tail_cell);
    switch (coat.pattern) {
        case Pattern::tabby: {  // two stripes in each cell, except in that of the head
            const Vec2 along = bounds.w >= bounds.h ? Vec2{1, 0} : Vec2{0, 1}, across = {along.y, along.x};
            for (int i = 1; i < cells; i++)
                for (const double step : {-0.25, 0.08}) {
                    const Vec2 at = cell_centre(i) + along * step;
                    for (const double side : {-1.0, 1.0})
                        line(c, coat.mark, 3,
                             {place(at + across * (0.1 * side)), place(at + across * (0.24 * side) + along * 0.07),
                              place(at + across * (0.42 * side))});
                }
            break;
        }
        case Pattern::spots:
            for (int i = 1; i < cells; i++)
                for (const Vec2 spot : {Vec2{-0.2, -0.18}, {0.14, -0.26}, {0.24, 0.12}, {-0.1, 0.18}})
                    fill_disc(c, coat.mark, place(cell_centre(i) + spot), 2.7);
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, place(tail_centre - tail_way * 0.12), 14, 12, 0.4);
            fill_oval(c, coat.second_mark, place(cell_centre(cells / 2) + Vec2{-0.2, 0.1}), 10, 8, -0.3);
            break;
        case Pattern::bicolour:
        case Pattern::tuxedo: {
            const Vec2 way = middle - cell_centre(0);
            const Vec2 chest = cell_centre(0) + way * (0.65 / way.length()) + Vec2{0, 0.1};
            fill_oval(c, coat.mark, place(chest), 15, 12);
            break;
        }
        case Pattern::points: fading_mark(c, coat.mark, place(tail_centre + tail_way * 0.2), 20, 20); break;
        case Pattern::socks:
        case Pattern::solid: break;
    }
}

// Draws the front edges of the thighs, on both sides of the tail.
void LiquidPainter::thigh_lines() {
    const Vec2 away = tail_direction(), side = perpendicular(away);
    const double angle = std::atan2(away.y, away.x);
    c.strokeStyle = coat.outline.with_alpha(0.6f);
    c.lineWidth = 1.5;
    const auto thigh_line = [&](double sideways, double from, double to) {
        const Vec2 at = flowed(cell_centre(fip.tail_cell) + away * 0.14 + side * sideways) * CELL;
        c.beginPath();
        c.arc(at.x, at.y, 0.24 * CELL, angle + PI * from - 0.1, angle + PI * to + 0.1);
        c.stroke();
    };
    thigh_line(-0.3, 1 - 0.42, 1);
    thigh_line(0.3, 1, 1 + 0.42);
}

// ---- the head ----

void LiquidPainter::head() {
    FipHead head{.front = 1, .ears = fip.ears, .eyes = fip.eyes, .happy = fip.happy, .blink = fip.blink};
    const bool flicks_ear = fip.ears == FipEars::twitch && std::fmod(fip.t, 1.4) < 0.5;
    if (flicks_ear) head.ear_flick = snapped(0.5 * std::max(0.0, std::sin(24 * fip.t)), 0.1);

    const Vec2 head_cell = cell_centre(0);
    const Vec2 at = flowed(head_cell + (middle - head_cell) * 0.14) + Vec2{0, 0.04};
    c.translate(at.x * CELL, at.y * CELL);
    draw_cached(c, hash_of("poured face", fip_look_key(fip.look), head.key()), [&] {
        soft_shadow(c, 0, 9, 17, 8, 0.2);
        for (const double x : {-0.21, 0.21}) paw({x, 0.4});
        c.scale(FIP_HEAD);
        draw_head(c, coat, fip.look, head);
    });
}

}  // namespace

void draw_liquid_fip(Ctx& c, const LiquidFip& options) { LiquidPainter(c, options).draw(); }

}  // namespace tuft
