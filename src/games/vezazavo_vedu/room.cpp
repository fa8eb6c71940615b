// The room around the window: drawn once for each size of the screen, over whatever reaches beyond the glass.
#include "art/decor.h"
#include "art/lounge.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double RAIL = PANE.y - 40;         // the curtains'
static constexpr double EDGE = SEAT.y - 4;          // the sill's front
static constexpr Colour WOOD = "#E2B48C", CLOTH = "#F4B9B4", LIGHT = "#FFD68C";

static void paint_wall(Ctx& c, const Rect& v) {
    wall_around(c, v, PANE, "#F8E8DA", "#F2DCCB");
    c.fillStyle = "rgba(232,205,184,.4)";
    for (double x = snapped_down(v.x, 34) + 8; x < v.right(); x += 34)
        if (x < PANE.x - 2 || x > PANE.right()) c.fillRect(x, v.y, 2, v.bottom() - v.y);
        else c.fillRect(x, v.y, 2, PANE.y - v.y);
}

static void paint_frame(Ctx& c) {
    soft_shadow(c, 200, PANE.bottom() + 12, 190, 10, 0.16);
    cel_box(c, {PANE.x - 16, PANE.y - 16, PANE.w + 32, 16}, 5, FRAME_WOOD, 1.5);
    for (const double x : {PANE.x - 16, PANE.right()}) cel_box(c, {x, PANE.y - 4, 16, PANE.h + 14}, 3, FRAME_WOOD, 1.5);
    c.fillStyle = horizontal_gradient(PANE.x, PANE.x + 10, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x, PANE.y, 10, PANE.h);
    c.fillStyle = vertical_gradient(PANE.y, PANE.y + 10, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x, PANE.y, PANE.w, 10);
    c.strokeStyle = outline_colour(FRAME_WOOD);
    c.lineWidth = 1.3;
    c.strokeRect(PANE.x, PANE.y, PANE.w, PANE.h);
}

// Drops ride on its top. It runs into the frame where it touches it.
void paint_bar(Ctx& c, const Bar& bar) {
    const double x0 = bar.x0 - (bar.open(-1) ? 0 : 16), x1 = bar.x1 + (bar.open(1) ? 0 : 16);
    soft_shadow(c, (bar.x0 + bar.x1) / 2, bar.y + 16, (bar.x1 - bar.x0) / 2, 4, 0.16);
    cel_box(c, {x0, bar.y, x1 - x0, 11}, 3, FRAME_WOOD, 1.5);
    fill_box(c, "rgba(255,255,255,.7)", {bar.x0 + 4, bar.y + 2, bar.x1 - bar.x0 - 8, 2}, 1);
}

// Hangs beside the glass, narrowest where a band ties it back; `side` −1 left.
static void paint_curtain(Ctx& c, const Rect& v, double side) {
    const double glass = side < 0 ? PANE.x : PANE.right(), wall = side < 0 ? std::max(v.x - 4, PANE.x - 110) : std::min(v.right() + 4, PANE.right() + 110);
    const double top = RAIL + 6, tie = PANE.y + 300, hem = PANE.bottom() + 40;
    const double gathered = wall > v.x && wall < v.right() ? 16 : 0;  // its outer edge, where that can be seen
    const auto edge = [&](Ctx& c, double out) {
        const double x = glass + side * out;
        c.lineTo(x + side * 8, top);
        c.quadraticCurveTo(x + side * 10, PANE.y + 150, x + side * 18, tie);
        c.quadraticCurveTo(x + side * 10, PANE.y + 420, x + side * 12, hem);
    };
    const auto cloth = [&](Ctx& c) {
        c.moveTo(wall, top);
        edge(c, 0);
        c.lineTo(wall, hem);
        c.quadraticCurveTo(wall, PANE.y + 420, wall - side * gathered, tie);
        c.quadraticCurveTo(wall, PANE.y + 150, wall, top);
        c.closePath();
    };
    const auto dots = [&](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.6)";
        int row = 0;
        for (double y = top + 12; y < hem; y += 26, row++)
            for (double out = 6 + row % 2 * 6; out < 120; out += 12) fill_disc(c, {glass + side * (out + 8), y}, 1.8);
    };
    cel(c, cloth, CLOTH, top, hem, 1.6, dots);
    c.strokeStyle = "rgba(229,138,140,.4)";
    c.lineWidth = 2;
    for (const double out : {14.0, 24.0, 36.0, 52.0, 70.0, 90.0}) {
        if (std::abs(wall - glass) < out + 22 + gathered) break;
        c.beginPath();
        edge(c, out);
        c.stroke();
    }
    const double inner = glass + side * 18, outer = wall - side * gathered;
    cel_box(c, {std::min(inner, outer) - 1, tie - 6, std::abs(outer - inner) + 2, 12}, 6, PALETTE.mint_deep, 1.4);
}

static void paint_rail(Ctx& c, const Rect& v) {
    const double x0 = std::max(v.x - 8, -96.0), x1 = std::min(v.right() + 8, 496.0);
    soft_shadow(c, 200, RAIL + 17, (x1 - x0) / 2, 4, 0.12);
    cel_box(c, {x0, RAIL, x1 - x0, 14}, 7, WOOD, 1.6);
    for (const double x : {std::max(x0, v.x + 10), std::min(x1, v.right() - 10)}) cel_disc(c, {x, RAIL + 7}, 10, WOOD, 1.6);
}

static void paint_sill(Ctx& c) {
    const double sill = PANE.bottom();
    cel_polygon(c, {{PANE.x - 16, sill}, {PANE.right() + 16, sill}, {PANE.right() + 28, EDGE}, {PANE.x - 28, EDGE}},
                "#EBC8A4", 1.6);
    c.fillStyle = vertical_gradient(sill, sill + 18, {{0, shadow_colour(0.16)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x - 14, sill, PANE.w + 28, 18);
    soft_shadow(c, 200, EDGE + 26, 196, 6, 0.16);
    cel_box(c, {PANE.x - 36, EDGE, PANE.w + 72, 20}, 8, WOOD, 1.7);
    fill_box(c, "rgba(255,255,255,.6)", {PANE.x - 26, EDGE + 3, PANE.w + 52, 3}, 1.5);
}

static void paint_radiator(Ctx& c, const Rect& v) {
    const double top = SEAT.y + 42, high = std::clamp(v.bottom() - top - 14, 60.0, 110.0);
    soft_shadow(c, 200, top + high + 4, 150, 6, 0.16);
    cel_box(c, {60, top, 280, high}, 14, PALETTE.mint, 1.7);
    for (double x = 77; x < 330; x += 17) fill_box(c, "rgba(140,203,176,.9)", {x, top + 12, 4, high - 24}, 2);
    fill_box(c, "rgba(255,255,255,.55)", {74, top + 4, 252, 3}, 1.5);
    additive_glow(c, {200, top}, 150, 26, LIGHT, 0.22);
}

static void paint_things(Ctx& c) {
    soft_shadow(c, 54, EDGE - 4, 20, 4, 0.18);
    house_plant(c, {52, EDGE - 4}, {.size = 1.9});

    soft_shadow(c, 350, EDGE - 4, 20, 4, 0.18);
    c.beginPath();
    c.arc(367, EDGE - 19, 7, -PI / 2, PI / 2);
    stroke_outlined(c, PALETTE.rose, 4, 1.3);
    cel_box(c, {336, EDGE - 33, 30, 30}, 7, PALETTE.rose, 1.6);
    c.fillStyle = PALETTE.cream;
    heart(c, 351, EDGE - 24, 6);
}

void paint_room(Ctx& c, const Rect& view, const Level& level) {
    const Rect v = view.expanded(2);
    paint_wall(c, v);
    paint_frame(c);
    for (const Bar& bar : level.bars) paint_bar(c, bar);
    for (const double side : {-1.0, 1.0}) paint_curtain(c, v, side);
    paint_rail(c, v);
    paint_radiator(c, v);
    paint_sill(c);
    paint_things(c);
    furnished_sides(c, v);
    additive_glow(c, {std::min(v.right(), 440.0), PANE.y + 120}, 90, 240, LIGHT, 0.14);
    additive_glow(c, {330, SEAT.y - 10}, 150, 50, LIGHT, 0.12);
    vignette(c, v, 0.2);
}

}  // namespace tuft::vezazavo_vedu
