// The hall: its wall and floor, the stairs, the rugs, a door and a bed at its ends, and what passes before it.
#include <algorithm>
#include <span>

#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

static constexpr double RAIL_Y = GROUND_Y - 134;  // of the panels
static constexpr Colour WOOD = "#8C7AB0", WOOD_LIGHT = "#A795C6";

static void paint_wall(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(CEILING_Y, GROUND_Y, {{0, "#655A94"}, {0.6f, "#7D70AB"}, {1, "#8A7CB6"}});
    c.fillRect(v.x, CEILING_Y, v.w, GROUND_Y - CEILING_Y);
    c.fillStyle = "rgba(227,211,238,.13)";
    for (int row = 0; row < 4; row++)
        for (double x = snapped_down(v.x, 36) + row % 2 * 18; x < v.right(); x += 36) star(c, x, 276 + 34 * row, 3);
    fill_box(c, "#8F81BC", {v.x, RAIL_Y + 6, v.w, GROUND_Y - RAIL_Y}, 0);
    for (double x = snapped_down(v.x, 64); x < v.right(); x += 64) {
        fill_box(c, "rgba(227,211,238,.14)", {x + 7, RAIL_Y + 19, 50, 84}, 5);
        fill_box(c, "#897BB6", {x + 9, RAIL_Y + 22, 47, 80}, 4);
    }
}

static void paint_trim(Ctx& c, const Rect& v) {
    c.fillStyle = shadow_colour(0.14);
    c.fillRect(v.x, RAIL_Y + 7, v.w, 5);
    cel_box(c, {v.x - 8, RAIL_Y, v.w + 16, 8}, 3, WOOD_LIGHT, 1.3);
    cel_box(c, {v.x - 8, GROUND_Y - 15, v.w + 16, 17}, 2, WOOD, 1.3);
}

// A runner from the front door to the Fip's bed.
static void paint_carpet(Ctx& c, const Rect& v, double from, double to) {
    const double top = GROUND_Y + 30, x0 = std::max(v.x - 20, from), x1 = std::min(v.right() + 20, to);
    if (x1 <= x0) return;
    for (const auto& [end, way] : {std::pair{from, -7.0}, {to, 7.0}})
        for (double y = top + 4; y < top + 42; y += 5) line(c, "rgba(240,222,238,.6)", 1.4, {{end, y}, {end + way, y}});
    fill_box(c, shadow_colour(0.2), {x0 + 3, top + 4, x1 - x0, 44}, 3);
    cel_box(c, {x0, top, x1 - x0, 44}, 3, "#A8668A", 1.5);
    for (const double y : {top + 6, top + 34}) fill_box(c, "#C98AA4", {x0 + 2, y, x1 - x0 - 4, 4}, 0);
    for (double x = snapped_down(x0, 56) + 28; x < x1 - 12; x += 56) {
        if (x < x0 + 12) continue;
        c.fillStyle = "rgba(255,217,122,.42)";
        c.beginPath();
        polyline_path(c, {{x - 10, top + 22}, {x, top + 15}, {x + 10, top + 22}, {x, top + 29}});
        c.fill();
    }
}

static void paint_floor(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(GROUND_Y, v.bottom(), {{0, "#9A7088"}, {0.5f, "#8A6480"}, {1, "#6F5273"}});
    c.fillRect(v.x, GROUND_Y, v.w, v.bottom() - GROUND_Y);
    double high = 14;
    int row = 0;
    for (double y = GROUND_Y; y < v.bottom(); y += high, high *= 1.2, row++) {
        line(c, "rgba(74,46,80,.4)", 1.3, {{v.x, y}, {v.right(), y}});
        line(c, "rgba(255,235,240,.08)", 1.3, {{v.x, y + 1.5}, {v.right(), y + 1.5}});
        for (double x = snapped_down(v.x, 160) + row * 97 % 160; x < v.right(); x += 160) line(c, "rgba(74,46,80,.35)", 1.3, {{x, y}, {x, y + high}});
    }
    c.fillStyle = vertical_gradient(GROUND_Y, GROUND_Y + 14, {{0, shadow_colour(0.34)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, GROUND_Y, v.w, 14);
}

// ---- the stairs

static void paint_stairs(Ctx& c, const Hall& hall, const Rect& v) {
    constexpr Colour STONE = "#8B7BB0", TREAD = "#B4A3D2", POST = "#B98F78";
    const int last = int(hall.steps_up.size()), from = std::max(0, int(v.x / CELL_WIDTH) - 2), to = std::min(last, int(v.right() / CELL_WIDTH) + 3);
    const auto high = [&](int cell) { return cell >= 0 && cell < last ? hall.steps_up[size_t(cell)] : 0; };
    const auto top = [&](int cell) { return GROUND_Y - STAIR_HEIGHT * high(cell); };
    for (int cell = from; cell < to; cell++) {
        if (!high(cell)) continue;
        const double x = CELL_WIDTH * cell, y = top(cell);
        fill_box(c, STONE, {x - 0.5, y, CELL_WIDTH + 1, GROUND_Y - y + 2}, 0);
        fill_box(c, "rgba(60,40,86,.16)", {x - 0.5, y + 8, CELL_WIDTH + 1, 6}, 0);
        if (GROUND_Y - y > 40) fill_box(c, "rgba(60,40,86,.13)", {x + 6, y + 24, CELL_WIDTH - 12, GROUND_Y - y - 32}, 5);
        for (const int side : {-1, 1}) {
            const double edge = x + (side + 1) * CELL_WIDTH / 2;
            if (high(cell + side) >= high(cell)) continue;
            line(c, outline_colour(STONE), 1.6, {{edge, y}, {edge, top(cell + side)}});
        }
    }
    for (int cell = from; cell < to; cell++) {
        if (!high(cell)) continue;
        const double x = CELL_WIDTH * cell, y = top(cell);
        for (const double dx : {8.0, 28.0}) cel_box(c, {x + dx - 1.6, y - 58, 3.2, 60}, 1.5, POST, 1);
        const bool first = !high(cell - 1), ends = !high(cell + 1);
        c.beginPath();
        polyline_path(c, {{first ? x : x - CELL_WIDTH / 2, first ? y - 60 : top(cell - 1) - 60}, {x + CELL_WIDTH / 2, y - 60}});
        if (ends) c.lineTo(x + CELL_WIDTH, y - 54);
        stroke_outlined(c, mix(POST, PALETTE.cream, 0.2), 5.5, 1.2);
        cel_box(c, {x - 1, y - 1, CELL_WIDTH + 2, 9}, 2.5, TREAD, 1.4);
        fill_box(c, "#D98C9E", {x + 5, y, CELL_WIDTH - 10, 6}, 1.5);
    }
}

// ---- at its ends

static void paint_front_door(Ctx& c) {
    const double x = -40, y = GROUND_Y - 200;
    light_spot(c, {x + 43, y + 60}, 90, 90, LAMPLIGHT, 0.3);
    cel_box(c, {x - 9, y - 9, 104, 211}, 9, WOOD_LIGHT, 1.7);
    cel_box(c, {x, y, 86, 200}, 5, "#B8698C", 1.7);
    cel(c, [=](Ctx& c) {
        c.moveTo(x + 16, y + 82);
        c.lineTo(x + 16, y + 42);
        c.arc(x + 43, y + 42, 27, PI, TAU);
        c.lineTo(x + 70, y + 82);
        c.closePath();
    }, PALETTE.butter, y + 15, y + 82, 1.5);
    line(c, "#B8698C", 4, {{x + 43, y + 14}, {x + 43, y + 82}});
    cel_box(c, {x + 14, y + 102, 58, 86}, 5, mix("#B8698C", PALETTE.cream, 0.1), 1.2);
    cel_box(c, {x + 25, y + 146, 36, 42}, 13, PALETTE.lilac, 1.4);
    cel_box(c, {x + 30, y + 151, 26, 37}, 9, "#7E6CA2", 1.2);
    cel_disc(c, {x + 76, y + 110}, 4, PALETTE.butter, 1.2);
    cel_oval(c, {x + 47, GROUND_Y + 13}, 52, 9, "#C08A76", 1.5);
    stitches(c, [=](Ctx& c) { c.ellipse(x + 47, GROUND_Y + 13, 45, 6, 0, 0, TAU); }, "rgba(255,246,236,.5)", 1.4, 4);
}

static void paint_bed(Ctx& c, double x) {
    static constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.rose, PALETTE.mint, PALETTE.lilac, PALETTE.butter};
    constexpr double HIGH = GROUND_Y - 152, SAGS = 20, WIDE = 76;  // a string of flags
    line(c, "rgba(240,222,238,.8)", 1.6, {{x - WIDE, HIGH}, {x, HIGH + 2 * SAGS}, {x + WIDE, HIGH}});
    for (int i = 0; i < 5; i++) {
        const double off = 28 * (i - 2), y = HIGH + SAGS * (1 - off * off / (WIDE * WIDE));
        cel_polygon(c, {{x + off - 11, y}, {x + off + 11, y}, {x + off, y + 21}}, FLAGS[i], 1.4);
    }
    light_spot(c, {x, GROUND_Y - 26}, 130, 90, LAMPLIGHT, 0.5);
    soft_shadow(c, x, GROUND_Y + 9, 62, 8, 0.3);
    cel_oval(c, {x, GROUND_Y - 6}, 54, 18, PALETTE.rose_deep, 1.8);
    cel_oval(c, {x, GROUND_Y - 10}, 43, 11, PALETTE.cream, 1.5);
    stitches(c, [=](Ctx& c) { c.ellipse(x, GROUND_Y - 5, 49, 14, 0, 0.1 * PI, 0.9 * PI); }, "rgba(255,246,236,.8)", 1.6, 5);
    draw_nightlight(c, {x + 84, GROUND_Y - 46});
}

// ---- all of it

static void paint_rails(Ctx& c, const Hall& hall, const Rect& v) {
    for (const Thing& thing : hall.things) {
        if (thing.kind != Thing::coats || !thing.overlaps(v.x - 20, v.right() + 20)) continue;
        const double w = thing.x1 - thing.x0 + 20;
        fill_box(c, shadow_colour(0.2), {thing.x0 - 8, thing.top + 9, w, 5}, 2);
        cel_box(c, {thing.x0 - 10, thing.top, w, 9}, 4, "#A97FA8", 1.5);
    }
}

static void paint_rugs(Ctx& c, const Hall& hall, const Rect& v) {
    for (const Rug& rug : hall.rugs) {
        const double x = (rug.x0 + rug.x1) / 2, rx = (rug.x1 - rug.x0) / 2 + 14;
        if (x + rx < v.x || x - rx > v.right()) continue;
        soft_shadow(c, x + 2, rug.floor + 12, rx + 2, 11, 0.2);
        cel_oval(c, {x, rug.floor + 9}, rx, 10, "#7FBFB0", 1.6);
        stitches(c, [=](Ctx& c) { c.ellipse(x, rug.floor + 9, rx - 8, 6, 0, 0, TAU); }, "rgba(255,246,236,.7)", 1.5, 5);
    }
}

void draw_hall(Ctx& c, const NightRun& run, const Rect& v) {
    const Hall& hall = run.hall;
    const Decor beyond[] = {  // its ends, for wide screens
        {.kind = Decor::plant, .x = -380}, {.kind = Decor::window, .x = -320, .has_radiator = true}, {.kind = Decor::lamp, .x = -170},
        {.kind = Decor::plant, .x = hall.fip_bed_x + 160}, {.kind = Decor::window, .x = hall.fip_bed_x + 220, .has_radiator = true},
        {.kind = Decor::picture, .x = hall.fip_bed_x + 390, .variant = 2, .is_small = true}, {.kind = Decor::lamp, .x = hall.fip_bed_x + 480},
    };
    const auto decor = [&](void (*paint)(Ctx&, const Decor&)) {
        for (const std::span<const Decor> all : {std::span<const Decor>(run.house.decor), std::span<const Decor>(beyond)})
            for (const Decor& one : all)
                if (one.x > v.x - 260 && one.x < v.right() + 130) paint(c, one);
    };
    paint_wall(c, v);
    paint_trim(c, v);
    decor(draw_decor);
    darken(c, {v.x, CEILING_Y, v.w, GROUND_Y - CEILING_Y});
    decor(draw_decor_light);
    paint_rails(c, hall, v);
    paint_floor(c, v);
    paint_carpet(c, v, 90, hall.fip_bed_x - 120);
    if (v.x < 100) paint_front_door(c);
    paint_stairs(c, hall, v);
    paint_rugs(c, hall, v);
    if (hall.fip_bed_x > v.x - 150 && hall.fip_bed_x < v.right() + 150) paint_bed(c, hall.fip_bed_x);
}

// ---- what is nearer to us than the hall

void draw_foreground(Ctx& c, const NightRun& run) {
    constexpr double APART = 520, FASTER = 1.35;
    constexpr Colour DARK = "#3A2B56";
    const Rect& v = run.fit.view;
    const double from = FASTER * run.camera_x;
    const int first = 2;  // at the front door one sees where to put the finger
    for (int i = std::max(first, int(std::floor((from + v.x - 300) / APART))); APART * i < from + v.right() + 60; i++) {
        const auto kept = c.scoped_save();
        c.translate(APART * i - from + 200 * fixed_random(i, 40), v.bottom());
        const bool banister = fixed_random(i, 41) < 0.5;
        draw_cached(c, hash_of("night foreground", banister), [&] {
            if (banister) {
                for (int post = 0; post < 5; post++) fill_box(c, DARK, {26.0 * post, -52, 8, 60}, 3);
                return fill_box(c, DARK, {-12, -58, 136, 10}, 5);
            }
            for (const auto& [turned, length] : {std::pair{-0.75, 66.0}, {-0.25, 78.0}, {0.25, 72.0}, {0.7, 60.0}}) leaf(c, {40, 8}, turned, length, 22, DARK);
        });
    }
}

}  // namespace tuft::deradodo_vadavod
