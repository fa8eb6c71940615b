// The room around the window. It doesn't move, and covers whatever is beside the glass. In the functions below, `v` is
// the visible area and `g` the area of the glass.
#include "art/lounge.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

static constexpr Colour CLOTH = "#E7D7F0";

static void striped_wall(Ctx& c, const Rect& v, const Rect& g) {
    wall_around(c, v, g, "#F9EADC", "#F4DCCB");
    c.fillStyle = "rgba(255,255,255,.22)";
    for (double x = 200 + snapped_down(v.x - 200, 34); x < v.right(); x += 34) {
        const bool is_beside_window = x + 13 < -16 || x > 416;
        const double top = is_beside_window ? v.y : SILL_Y + 18;  // or begin below the window
        c.fillRect(x, top, 13, v.bottom() - top);
    }
}

// Draws slanting reflections, and the shadow of the frame's upper edge.
static void glass_reflections(Ctx& c, const Rect& g) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, g.x, g.y, g.w, g.h, 6);
    c.clip();
    c.fillStyle = "rgba(255,255,255,.13)";
    for (const auto& [x, w] : {std::pair{60.0, 40.0}, {100.0, 16.0}, {300.0, 30.0}}) {
        c.beginPath();
        polyline_path(c, {{x + 46, g.y}, {x + w + 46, g.y}, {x + w - 44, GLASS_BOTTOM}, {x - 44, GLASS_BOTTOM}});
        c.fill();
    }
    c.fillStyle = shadow_colour(0.08);
    c.fillRect(g.x, g.y, g.w, 5);
}

static void window_frame(Ctx& c, const Rect& g) {
    const auto kept = c.scoped_save();
    const Rect outer = {4, g.y - 14, 392, g.h + 22};
    c.beginPath();
    c.roundRect(outer.x, outer.y, outer.w, outer.h, 8);
    c.roundRect(g.x, g.y, g.w, g.h, 6);
    c.fillStyle = PALETTE.cream;
    c.fill(FillRule::evenodd);  // leaves the glass open
    c.strokeStyle = outline_colour("#F2E4D6");
    c.lineWidth = 1.6;
    c.stroke();
    fill_box(c, "rgba(255,255,255,.6)", {8, g.y - 11, 384, 2.4}, 1.2);
}

// Draws the folds of a curtain. They run together at the tie, at y = `tie`, and spread again below it.
static void curtain_folds(Ctx& c, double x, double top, double tie, double foot, double side) {
    const Colour colour = PALETTE.lilac_deep.with_alpha(0.45f);
    for (double i = 0; i < 4; i++) {
        const Vec2 start = {x - (44 - 18 * i) * side, top};
        const Vec2 middle = {x - (34 - 14 * i) * side, tie - 130};
        const Vec2 end = {x - (13 - 7 * i) * side, tie};
        line(c, colour, 2, {start, middle, end});
    }
    for (double i = 0; i < 3; i++) {
        const Vec2 start = {x - (10 - 8 * i) * side, tie};
        const Vec2 middle = {x - (20 - 14 * i) * side, tie + 50};
        const Vec2 end = {x - (25 - 16 * i) * side, foot + 5};
        line(c, colour, 2, {start, middle, end});
    }
}

// Draws a curtain with a pattern of hearts, which is tied back beside the glass. `side` is −1 for the left curtain, and
// 1 for the right one.
static void curtain(Ctx& c, double top, double side) {
    const double x = 200 + 216 * side, foot = SILL_Y - 30, tie = 420, s = side;
    soft_shadow(c, x - 8 * s, foot + 2, 26, 4, 0.1);
    cel(c, [=](Ctx& c) {
        c.moveTo(x + 16 * s, top);
        c.lineTo(x - 62 * s, top);
        c.bezierCurveTo(x - 50 * s, top + 130, x - 26 * s, tie - 70, x - 22 * s, tie);
        c.bezierCurveTo(x - 30 * s, tie + 40, x - 44 * s, tie + 90, x - 40 * s, foot);
        c.quadraticCurveTo(x - 12 * s, foot + 5, x + 16 * s, foot);
        c.quadraticCurveTo(x + 20 * s, tie + 60, x + 12 * s, tie);
        c.quadraticCurveTo(x + 20 * s, tie - 120, x + 16 * s, top);
        c.closePath();
    }, CLOTH, top, foot, 1.6, [=](Ctx& c) {
        curtain_folds(c, x, top, tie, foot, side);
        c.fillStyle = PALETTE.rose.with_alpha(0.6f);
        int row = 0;
        for (double y = top + 30; y < foot - 10; y += 44, row++)
            for (double i = 0; i < 4; i++) heart(c, x - (50 - 21 * i - 8 * (row % 2)) * s, y, 3.2);
    });
    cel_box(c, {x - 5 * s - 21, tie - 6, 42, 12}, 6, PALETTE.rose_deep, 1.3);
}

static void window_sill(Ctx& c, const Rect& v) {
    soft_shadow(c, 200, SILL_Y + 26, 214, 8, 0.18);
    cel_polygon(c, {{-6, GLASS_BOTTOM + 4}, {406, GLASS_BOTTOM + 4}, {414, SILL_Y + 4}, {-14, SILL_Y + 4}},
                "#FBEBDD", 1.5);
    cel_box(c, {-16, SILL_Y + 2, 432, 16}, 5, "#F2D8C2", 1.6);
    fill_box(c, "rgba(255,255,255,.55)", {-10, SILL_Y + 3.5, 420, 2}, 1);

    // the Fip's cushion
    soft_shadow(c, 200, SILL_Y - 1, 58, 6, 0.2);
    cel_oval(c, {200, SILL_Y - 4}, 58, 10, PALETTE.mint, 1.6);
    fill_oval(c, "rgba(255,255,255,.4)", {188, SILL_Y - 9}, 30, 3);

    // a pot plant
    soft_shadow(c, 44, SILL_Y + 2, 14, 3, 0.2);
    for (const double angle : {-0.9, -0.45, 0.0, 0.45, 0.9})
        leaf(c, {42, SILL_Y - 14}, angle, 21 - 6 * std::abs(angle), 9, "#9ED39A");
    pot(c, {42, SILL_Y + 2}, 21, 17, PALETTE.sky);

    // a cactus
    soft_shadow(c, 366, SILL_Y + 2, 14, 3, 0.2);
    cel_box(c, {368, SILL_Y - 30, 11, 7}, 3.5, "#9ED3B0", 1.1);
    cel_box(c, {357, SILL_Y - 40, 14, 30}, 7, "#9ED3B0", 1.3);
    blossom(c, {364, SILL_Y - 41}, 4.5, 5, PALETTE.rose_deep, PALETTE.butter);
    pot(c, {364, SILL_Y + 2}, 22, 15, PALETTE.rose);
    additive_glow(c, {200, SILL_Y + 10}, std::min(240.0, v.w / 2), 60, "#FFE296", 0.2);
}

// Draws the page of the sticker book, with a bookmark and a title.
static void titled_page(Ctx& c, const Rect& book) {
    draw_sticker_page(c, book, PALETTE.lilac_deep);
    const double x = book.right() - 44, y = book.y - 2, middle = book.centre().x;
    c.fillStyle = PALETTE.rose_deep;
    c.beginPath();
    polyline_path(c, {{x, y}, {x + 14, y}, {x + 14, y + 28}, {x + 7, y + 22}, {x, y + 28}});
    c.fill();
    for (const double side : {-62.0, 62.0}) heart(c, middle + side, book.y + 11, 4.6);
    c.fillStyle = PALETTE.plum;
    c.font = Font(15, 700);
    c.textAlign = Align::center;
    c.fillText("Bird friends", middle, book.y + 21);
}

void draw_room(Ctx& c, const Rect& view, const Rect& book) {
    const Rect v = view.expanded(2), glass = window_glass(view);
    striped_wall(c, v, glass);
    glass_reflections(c, glass);
    window_frame(c, glass);
    for (const double side : {-1.0, 1.0}) curtain(c, glass.y - 22, side);
    // the curtain rod
    cel_box(c, {-30, glass.y - 30, 460, 7}, 3.5, "#D9B58F", 1.5);
    for (const double x : {-32.0, 432.0}) cel_disc(c, {x, glass.y - 26.5}, 6, PALETTE.butter_deep, 1.4);
    furnished_sides(c, v);
    window_sill(c, v);
    vignette(c, v, 0.12);
    titled_page(c, book);
}

}  // namespace tuft::chatter
