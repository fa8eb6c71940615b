// The room around the window: drawn once for each size of the screen, over whatever reaches beyond the glass.
#include "art/lounge.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

static constexpr Colour CLOTH = "#E7D7F0";

static void draw_wall(Ctx& c, const Rect& v, const Rect& g) {
    wall_around(c, v, g, "#F9EADC", "#F4DCCB");
    c.fillStyle = "rgba(255,255,255,.22)";
    for (double x = 200 + snapped_down(v.x - 200, 34); x < v.right(); x += 34) {
        const double from = x + 13 < -16 || x > 416 ? v.y : SILL_Y + 18;
        c.fillRect(x, from, 13, v.bottom() - from);
    }
}

static void draw_frame(Ctx& c, const Rect& g) {
    {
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
    const auto kept = c.scoped_save();
    const Rect outer = {4, g.y - 14, 392, g.h + 22};
    c.beginPath();
    c.roundRect(outer.x, outer.y, outer.w, outer.h, 8);
    c.roundRect(g.x, g.y, g.w, g.h, 6);
    c.fillStyle = PALETTE.cream;
    c.fill(FillRule::evenodd);
    c.strokeStyle = outline_colour("#F2E4D6");
    c.lineWidth = 1.6;
    c.stroke();
    fill_box(c, "rgba(255,255,255,.6)", {8, g.y - 11, 384, 2.4}, 1.2);
}

// `side`: −1 at the left, 1 at the right. It hangs mostly beside the glass.
static void draw_curtain(Ctx& c, double top, double side) {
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
        for (double k = 0; k < 4; k++)
            line(c, PALETTE.lilac_deep.with_alpha(0.45f), 2, {{x - (44 - 18 * k) * s, top}, {x - (34 - 14 * k) * s, tie - 130}, {x - (13 - 7 * k) * s, tie}});
        for (double k = 0; k < 3; k++)
            line(c, PALETTE.lilac_deep.with_alpha(0.45f), 2, {{x - (10 - 8 * k) * s, tie}, {x - (20 - 14 * k) * s, tie + 50}, {x - (25 - 16 * k) * s, foot + 5}});
        c.fillStyle = PALETTE.rose.with_alpha(0.6f);
        int row = 0;
        for (double y = top + 30; y < foot - 10; y += 44, row++)
            for (double k = 0; k < 4; k++) heart(c, x - (50 - 21 * k - 8 * (row % 2)) * s, y, 3.2);
    });
    cel_box(c, {x - 5 * s - 21, tie - 6, 42, 12}, 6, PALETTE.rose_deep, 1.3);
}

static void draw_sill(Ctx& c, const Rect& v) {
    soft_shadow(c, 200, SILL_Y + 26, 214, 8, 0.18);
    cel_polygon(c, {{-6, GLASS_BOTTOM + 4}, {406, GLASS_BOTTOM + 4}, {414, SILL_Y + 4}, {-14, SILL_Y + 4}}, "#FBEBDD", 1.5);
    cel_box(c, {-16, SILL_Y + 2, 432, 16}, 5, "#F2D8C2", 1.6);
    fill_box(c, "rgba(255,255,255,.55)", {-10, SILL_Y + 3.5, 420, 2}, 1);
    soft_shadow(c, 200, SILL_Y - 1, 58, 6, 0.2);
    cel_oval(c, {200, SILL_Y - 4}, 58, 10, PALETTE.mint, 1.6);
    fill_oval(c, "rgba(255,255,255,.4)", {188, SILL_Y - 9}, 30, 3);

    soft_shadow(c, 44, SILL_Y + 2, 14, 3, 0.2);
    for (const double turned : {-0.9, -0.45, 0.0, 0.45, 0.9}) leaf(c, {42, SILL_Y - 14}, turned, 21 - 6 * std::abs(turned), 9, "#9ED39A");
    pot(c, {42, SILL_Y + 2}, 21, 17, PALETTE.sky);

    soft_shadow(c, 366, SILL_Y + 2, 14, 3, 0.2);
    cel_box(c, {368, SILL_Y - 30, 11, 7}, 3.5, "#9ED3B0", 1.1);
    cel_box(c, {357, SILL_Y - 40, 14, 30}, 7, "#9ED3B0", 1.3);
    blossom(c, {364, SILL_Y - 41}, 4.5, 5, PALETTE.rose_deep, PALETTE.butter);
    pot(c, {364, SILL_Y + 2}, 22, 15, PALETTE.rose);
    additive_glow(c, {200, SILL_Y + 10}, std::min(240.0, v.w / 2), 60, "#FFE296", 0.2);
}

static void draw_page(Ctx& c, const Rect& book) {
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
    draw_wall(c, v, glass);
    draw_frame(c, glass);
    for (const double side : {-1.0, 1.0}) draw_curtain(c, glass.y - 22, side);
    cel_box(c, {-30, glass.y - 30, 460, 7}, 3.5, "#D9B58F", 1.5);
    for (const double x : {-32.0, 432.0}) cel_disc(c, {x, glass.y - 26.5}, 6, PALETTE.butter_deep, 1.4);
    furnished_sides(c, v);
    draw_sill(c, v);
    vignette(c, v, 0.12);
    draw_page(c, book);
}

}  // namespace tuft::chatter
