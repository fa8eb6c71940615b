// The room around the window. Nothing in it moves, so the game caches its picture. The room also covers everything on
// the pane that reaches beyond the window frame.
//
// In this file, `v` is the visible area, and a `side` is −1 for left and 1 for right.
#include "art/decor.h"
#include "art/lounge.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double RAIL_Y = PANE.y - 40;       // upper edge of the curtain rail
static constexpr double SILL_FRONT_Y = SEAT.y - 4;  // upper edge of the sill's front
static constexpr Colour WOOD = "#E2B48C", CLOTH = "#F4B9B4", LIGHT = "#FFD68C";

static void wallpaper(Ctx& c, const Rect& v) {
    wall_around(c, v, PANE, "#F8E8DA", "#F2DCCB");
    c.fillStyle = "rgba(232,205,184,.4)";
    for (double x = snapped_down(v.x, 34) + 8; x < v.right(); x += 34) {
        const bool is_above_pane = x >= PANE.x - 2 && x <= PANE.right();
        const double bottom = is_above_pane ? PANE.y : v.bottom();
        c.fillRect(x, v.y, 2, bottom - v.y);
    }
}

static void window_frame(Ctx& c) {
    soft_shadow(c, 200, PANE.bottom() + 12, 190, 10, 0.16);
    cel_box(c, {PANE.x - 16, PANE.y - 16, PANE.w + 32, 16}, 5, FRAME_WOOD, 1.5);
    for (const double x : {PANE.x - 16, PANE.right()}) cel_box(c, {x, PANE.y - 4, 16, PANE.h + 14}, 3, FRAME_WOOD, 1.5);
    // the frame's shadow on the pane, on the left and at the top
    c.fillStyle = horizontal_gradient(PANE.x, PANE.x + 10, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x, PANE.y, 10, PANE.h);
    c.fillStyle = vertical_gradient(PANE.y, PANE.y + 10, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x, PANE.y, PANE.w, 10);
    c.strokeStyle = outline_colour(FRAME_WOOD);
    c.lineWidth = 1.3;
    c.strokeRect(PANE.x, PANE.y, PANE.w, PANE.h);
}

// Draws a glazing bar. An end that isn't open continues into the window frame.
static void glazing_bar(Ctx& c, const Bar& bar) {
    const double left = bar.left - (bar.is_open(-1) ? 0 : 16), right = bar.right + (bar.is_open(1) ? 0 : 16);
    soft_shadow(c, (bar.left + bar.right) / 2, bar.y + 16, (bar.right - bar.left) / 2, 4, 0.16);
    cel_box(c, {left, bar.y, right - left, 11}, 3, FRAME_WOOD, 1.5);
    fill_box(c, "rgba(255,255,255,.7)", {bar.left + 4, bar.y + 2, bar.right - bar.left - 8, 2}, 1);
}

// Draws the curtain on one side of the pane. A band ties the curtain back in the middle, where it is narrowest.
static void curtain(Ctx& c, const Rect& v, double side) {
    const double pane_x = side < 0 ? PANE.x : PANE.right();  // the edge of the pane on this side
    const double outer_x = side < 0 ? std::max(v.x - 4, PANE.x - 110) : std::min(v.right() + 4, PANE.right() + 110);
    const double top = RAIL_Y + 6, band_y = PANE.y + 300, hem_y = PANE.bottom() + 40;
    // How far the band pulls the curtain's outer edge inwards. That edge stays straight if it is outside the screen.
    const double outer_pull = outer_x > v.x && outer_x < v.right() ? 16 : 0;

    // Continues the path down along a fold that is `from_edge` units behind the curtain's inner edge.
    const auto fold = [&](Ctx& c, double from_edge) {
        const double x = pane_x + side * from_edge;
        c.lineTo(x + side * 8, top);
        c.quadraticCurveTo(x + side * 10, PANE.y + 150, x + side * 18, band_y);
        c.quadraticCurveTo(x + side * 10, PANE.y + 420, x + side * 12, hem_y);
    };
    const auto outline = [&](Ctx& c) {
        c.moveTo(outer_x, top);
        fold(c, 0);
        c.lineTo(outer_x, hem_y);
        c.quadraticCurveTo(outer_x, PANE.y + 420, outer_x - side * outer_pull, band_y);
        c.quadraticCurveTo(outer_x, PANE.y + 150, outer_x, top);
        c.closePath();
    };
    const auto dots = [&](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.6)";
        int row = 0;
        for (double y = top + 12; y < hem_y; y += 26, row++) {
            const double first = 6 + row % 2 * 6;  // every second row is offset
            for (double dx = first; dx < 120; dx += 12) fill_disc(c, {pane_x + side * (dx + 8), y}, 1.8);
        }
    };
    cel(c, outline, CLOTH, top, hem_y, 1.6, dots);

    c.strokeStyle = "rgba(229,138,140,.4)";
    c.lineWidth = 2;
    for (const double from_edge : {14.0, 24.0, 36.0, 52.0, 70.0, 90.0}) {
        if (std::abs(outer_x - pane_x) < from_edge + 22 + outer_pull) break;
        c.beginPath();
        fold(c, from_edge);
        c.stroke();
    }

    const double band_inner = pane_x + side * 18, band_outer = outer_x - side * outer_pull;
    const double band_left = std::min(band_inner, band_outer) - 1, band_width = std::abs(band_outer - band_inner) + 2;
    cel_box(c, {band_left, band_y - 6, band_width, 12}, 6, PALETTE.mint_deep, 1.4);
}

static void curtain_rail(Ctx& c, const Rect& v) {
    const double left = std::max(v.x - 8, -96.0), right = std::min(v.right() + 8, 496.0);
    soft_shadow(c, 200, RAIL_Y + 17, (right - left) / 2, 4, 0.12);
    cel_box(c, {left, RAIL_Y, right - left, 14}, 7, WOOD, 1.6);
    for (const double knob_x : {std::max(left, v.x + 10), std::min(right, v.right() - 10)}) {
        cel_disc(c, {knob_x, RAIL_Y + 7}, 10, WOOD, 1.6);
    }
}

static void sill(Ctx& c) {
    const double back_y = PANE.bottom();
    const Vec2 back_left = {PANE.x - 16, back_y}, back_right = {PANE.right() + 16, back_y};
    const Vec2 front_left = {PANE.x - 28, SILL_FRONT_Y}, front_right = {PANE.right() + 28, SILL_FRONT_Y};
    cel_polygon(c, {back_left, back_right, front_right, front_left}, "#EBC8A4", 1.6);
    c.fillStyle = vertical_gradient(back_y, back_y + 18, {{0, shadow_colour(0.16)}, {1, shadow_colour(0)}});
    c.fillRect(PANE.x - 14, back_y, PANE.w + 28, 18);
    // the front
    soft_shadow(c, 200, SILL_FRONT_Y + 26, 196, 6, 0.16);
    cel_box(c, {PANE.x - 36, SILL_FRONT_Y, PANE.w + 72, 20}, 8, WOOD, 1.7);
    fill_box(c, "rgba(255,255,255,.6)", {PANE.x - 26, SILL_FRONT_Y + 3, PANE.w + 52, 3}, 1.5);
}

static void radiator(Ctx& c, const Rect& v) {
    const double top = SEAT.y + 42, height = std::clamp(v.bottom() - top - 14, 60.0, 110.0);
    soft_shadow(c, 200, top + height + 4, 150, 6, 0.16);
    cel_box(c, {60, top, 280, height}, 14, PALETTE.mint, 1.7);
    for (double x = 77; x < 330; x += 17) fill_box(c, "rgba(140,203,176,.9)", {x, top + 12, 4, height - 24}, 2);
    fill_box(c, "rgba(255,255,255,.55)", {74, top + 4, 252, 3}, 1.5);
    additive_glow(c, {200, top}, 150, 26, LIGHT, 0.22);
}

static void plant_on_sill(Ctx& c) {
    soft_shadow(c, 54, SILL_FRONT_Y - 4, 20, 4, 0.18);
    house_plant(c, {52, SILL_FRONT_Y - 4}, {.size = 1.9});
}

static void mug_on_sill(Ctx& c) {
    soft_shadow(c, 350, SILL_FRONT_Y - 4, 20, 4, 0.18);
    // handle
    c.beginPath();
    c.arc(367, SILL_FRONT_Y - 19, 7, -PI / 2, PI / 2);
    stroke_outlined(c, PALETTE.rose, 4, 1.3);
    cel_box(c, {336, SILL_FRONT_Y - 33, 30, 30}, 7, PALETTE.rose, 1.6);
    c.fillStyle = PALETTE.cream;
    heart(c, 351, SILL_FRONT_Y - 24, 6);
}

void draw_room(Ctx& c, const Rect& view, const Level& level) {
    const Rect v = view.expanded(2);
    wallpaper(c, v);
    window_frame(c);
    for (const Bar& bar : level.bars) glazing_bar(c, bar);
    for (const double side : {-1.0, 1.0}) curtain(c, v, side);
    curtain_rail(c, v);
    radiator(c, v);
    sill(c);
    plant_on_sill(c);
    mug_on_sill(c);
    furnished_sides(c, v);
    // lamplight on the right, and on the sill
    additive_glow(c, {std::min(v.right(), 440.0), PANE.y + 120}, 90, 240, LIGHT, 0.14);
    additive_glow(c, {330, SEAT.y - 10}, 150, 50, LIGHT, 0.12);
    vignette(c, v, 0.2);
}

}  // namespace tuft::vezazavo_vedu
