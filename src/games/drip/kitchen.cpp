// The kitchen: drawn once for each size of the screen.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/sky.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr Colour SUN = "#FFE296";  // what the light of the window adds

static void line_around(Ctx& c, Colour fill, double width) {
    c.strokeStyle = outline_colour(fill);
    c.lineWidth = width;
    c.stroke();
}

static void paint_wall(Ctx& c, const Rect& view) {
    const double l = view.x, w = view.w;
    c.fillStyle = vertical_gradient(view.y, 372, {{0, "#F1D9C6"}, {0.6f, "#F6E3D3"}, {1, "#F8E9DC"}});
    c.fillRect(l, view.y, w, 372 - view.y);

    c.fillStyle = "#FBF3EA";
    c.fillRect(l, 240, w, 132);
    wall_tiles(c, {l, 242, w, 130}, {40, 33}, 3, "#CBEADB");
    c.fillStyle = shadow_colour(0.12);
    c.fillRect(l, 244, w, 5);
    cel_box(c, {l - 4, 234, w + 8, 10}, 5, PALETTE.cream, 1.4);
    additive_glow(c, {80, 200}, 190, 150, SUN, 0.2);
}

static void paint_curtain(Ctx& c, double x, double side) {
    const auto cloth = [&](Ctx& c) {
        c.moveTo(x - 4 * side, 78);
        c.lineTo(x + 18 * side, 78);
        c.quadraticCurveTo(x + 8 * side, 150, x + 14 * side, 200);
        c.quadraticCurveTo(x + 2 * side, 214, x - 6 * side, 224);
        c.quadraticCurveTo(x - 8 * side, 150, x - 4 * side, 78);
        c.closePath();
    };
    cel(c, cloth, "#F4B3B0", 78, 224, 1.6);
    line(c, "rgba(229,138,140,.6)", 1.2, {{x + 5 * side, 84}, {x + 3 * side, 150}, {x + 5 * side, 206}});
}

static void paint_window(Ctx& c) {
    cel_box(c, {18, 84, 124, 138}, 12, PALETTE.cream, 1.8);
    sunny_window(c, {28, 94, 104, 110}, 7);
    paint_curtain(c, 14, 1);
    paint_curtain(c, 146, -1);
    cel_box(c, {6, 72, 148, 8}, 4, "#E2A57E", 1.6);

    soft_shadow(c, 80, 227, 70, 4, 0.16);
    cel_box(c, {12, 214, 136, 11}, 5, "#F2D9BE", 1.6);
    struct Leaf { double x, y, turned; };
    for (const Leaf leaf : {Leaf{-7, -15, 0.55}, {0, -21, 0}, {7, -15, -0.55}, {-3, -26, 0.2}}) {
        const auto kept = c.scoped_save();
        c.translate(118 + leaf.x, 203 + leaf.y);
        c.rotate(leaf.turned);
        cel_oval(c, {0, 0}, 3.8, 8.5, PALETTE.mint_deep, 1.3);
    }
    cel_polygon(c, {{108, 201}, {128, 201}, {124, 215}, {112, 215}}, "#EFA07E", 1.5);
    cel_box(c, {106, 198, 24, 6}, 3, "#F4B394", 1.3);
}

// For screens that show more of the wall.
static void paint_shelf(Ctx& c) {
    constexpr double SHELF = 44;
    struct Jar { double x, h; Colour lid, inside; };
    static constexpr Jar JARS[] = {{176, 30, "#FFD97A", "#F2C79A"}, {206, 24, "#F4B3B0", "#F7D9D3"}, {234, 34, "#BFE5D3", "#D9EFD9"}, {262, 26, "#E3D3EE", "#EEE0F2"}};
    soft_shadow(c, 232, 56, 74, 5, 0.14);
    for (const Jar& one : JARS) jar(c, {one.x, SHELF}, one.h, one.lid, one.inside);
    cel_box(c, {158, SHELF, 148, 8}, 4, "#E2A57E", 1.6);
    for (const double x : {170.0, 292.0}) cel_polygon(c, {{x - 3, 52}, {x + 3, 52}, {x + 3, 64}}, "#C98A6A", 1.2);

    c.strokeStyle = "#7CBF9C";
    c.lineWidth = 1.6;
    c.beginPath();
    c.moveTo(296, 44);
    c.quadraticCurveTo(306, 84, 298, 114);
    c.stroke();
    for (int i = 0; i < 6; i++) {
        const double t = i / 5.0, side = i % 2 ? 1 : -1;
        const auto kept = c.scoped_save();
        c.translate(296 + 8 * std::sin(3 * t) + 5 * side, 50 + 62 * t);
        c.rotate(0.6 * side);
        cel_oval(c, {0, 0}, 5, 3.2, "#9BD3B4", 1.1);
    }
    cel_polygon(c, {{286, 28}, {306, 28}, {303, 44}, {289, 44}}, "#EFA07E", 1.4);
}

// It hangs from a rail.
static void hanging_mug(Ctx& c, double x, Colour colour, double tilt) {
    const auto kept = c.scoped_save();
    c.translate(x, 268);
    c.rotate(tilt);
    line(c, outline_colour("#E2A57E"), 2, {{0, 0}, {0, 8}});
    mug(c, {0, 30}, colour);
}

static void paint_counter(Ctx& c, const Rect& view) {
    const double l = view.x, w = view.w;
    cel(c, [&](Ctx& c) { c.rect(l - 4, 372, w + 8, 24); }, "#EDBE93", 372, 396, 1.6);
    c.fillStyle = "rgba(255,246,236,.55)";
    c.fillRect(l, 373, w, 3);
    c.fillStyle = shadow_colour(0.18);
    c.fillRect(l, 393, w, 4);
    c.fillStyle = "#E4AE84";
    c.fillRect(l, 397, w, 136);

    cel_box(c, {40, 398, 320, 124}, 14, "#EEE8EF", 1.6);
    c.fillStyle = vertical_gradient(404, 514, {{0, "#AFA4BC"}, {0.3f, "#C9C0D2"}, {1, "#DFD8E5"}});
    fill_box(c, {70, 404, 260, 110}, 18);
    c.fillStyle = horizontal_gradient(
        70, 330, {{0, "rgba(255,250,240,.18)"}, {0.6f, "rgba(255,250,240,0)"}, {1, shadow_colour(0.1)}});
    c.fill();
    line_around(c, "#C9C0D2", 1.8);
    c.fillStyle = "#A79CB4";
    fill_oval(c, {200, 500}, 13, 4);
    c.fillStyle = "#7E7290";
    fill_oval(c, {200, 500}, 7, 2);
    additive_glow(c, {140, 460}, 120, 50, "#FFE8B4", 0.12);

    // The column that the spout turns on.
    soft_shadow(c, 346, 403, 20, 5, 0.22);
    cel_oval(c, {344, 401}, 17, 5, "#DDD6E3", 1.4);
    c.fillStyle = horizontal_gradient(335, 353, {{0, "#D9D1E0"}, {0.3f, "#FBF8FC"}, {0.7f, "#CFC6D6"}, {1, "#AFA4BC"}});
    c.beginPath();
    c.rect(336, 150, 16, 250);
    c.fill();
    line_around(c, "#CFC6D6", 1.6);
}

// What stands every so many units beside the sink, where the screen is wide.
static constexpr double NEXT = 400;

static void paint_sides(Ctx& c, const Rect& view) {
    constexpr double TOP = 384;  // where things stand on the counter
    for (const double side : {-1.0, 1.0})
        for (int i = 1; i < 4; i++) {
            const double x = 200 + i * side * NEXT;
            if (x + 120 <= view.x || x - 120 >= view.right()) break;
            const auto kept = c.scoped_save();
            c.translate(x, 0);
            if ((i % 2 == 1) == (side < 0)) {
                c.translate(-232, 96);
                paint_shelf(c);
                c.translate(232, -96);
                wall_clock(c, {-4, 60});
                house_plant(c, {-92, TOP}, {.pot = PALETTE.butter, .size = 2.2});
                jar(c, {30, TOP}, 46, "#F4B3B0", "#F7D9D3");
                jar(c, {58, TOP}, 36, "#BFE5D3", "#D9EFD9");
                mug(c, {96, TOP}, "#BFE3F5");
            } else {
                c.translate(-80, 0);
                paint_window(c);
                c.translate(80, 0);
                mug(c, {-96, TOP}, "#F4B3B0");
                mug(c, {-66, TOP}, "#FFE9B0");
                house_plant(c, {80, TOP}, {.has_long_leaves = true, .pot = PALETTE.lilac, .size = 2.2});
            }
        }
}

void paint_kitchen(Ctx& c, const Rect& view) {
    paint_wall(c, view);
    paint_window(c);
    additive_glow(c, {120, 388}, 190, 40, SUN, 0.2);
    // Where bar and stars leave room for them.
    if (view.y < -78) paint_shelf(c);
    if (view.y < -96) wall_clock(c, {86, 4});
    const double rail = std::max(view.x, -8.0) - 6;
    cel_box(c, {rail, 265, 86 - rail, 6}, 3, "#E2A57E", 1.4);
    hanging_mug(c, 24, "#F4B3B0", 0.04);
    hanging_mug(c, 62, "#BFE3F5", -0.03);
    paint_counter(c, view);
    paint_sides(c, view);
}

// ---- in front of the water

static void paint_suds(Ctx& c) {
    struct Foam { double x, y, r; };
    for (const Foam f : {Foam{58, 510, 6}, {70, 506, 4.5}, {80, 511, 3.5}, {318, 509, 5.5}, {331, 505, 4}, {341, 511, 3.5}, {180, 512, 3}}) {
        c.fillStyle = "rgba(255,255,255,.95)";
        fill_disc(c, {f.x, f.y}, f.r);
        c.strokeStyle = "rgba(183,155,208,.7)";
        c.lineWidth = 1;
        c.stroke();
        c.fillStyle = "rgba(191,227,245,.8)";
        fill_disc(c, {f.x - 0.35 * f.r, f.y - 0.35 * f.r}, 0.3 * f.r);
    }
}

static void paint_cabinet(Ctx& c, const Rect& view) {
    const double l = view.x, w = view.w, bottom = view.bottom(), floor = std::max(630.0, bottom - 60);
    c.fillStyle = "#E8B48C";
    c.fillRect(l, 532, w, floor - 532);
    c.fillStyle = vertical_gradient(532, 552, {{0, shadow_colour(0.28)}, {1, shadow_colour(0)}});
    c.fillRect(l, 532, w, 20);

    const double door = std::max(60.0, floor - 562);
    for (double middle = 200 - NEXT * std::floor((376 - l) / NEXT); middle - 176 < l + w; middle += NEXT) {
        for (const double x : {middle - 176, middle + 6}) {
            cel_box(c, {x, 544, 170, door}, 12, PALETTE.mint, 1.8);
            cel_box(c, {x + 14, 558, 142, door - 28}, 8, "#CDEDDF", 1.3);
            c.fillStyle = shadow_colour(0.08);
            fill_box(c, {x + 16, 560, 138, 5}, 3);
        }
        for (const double x : {middle - 20, middle + 20}) {
            soft_shadow(c, x + 1.5, 589, 5, 2, 0.2);
            cel_disc(c, {x, 586}, 5.5, PALETTE.butter, 1.4);
        }
    }
    if (bottom <= floor + 2) return;

    c.fillStyle = "#D79C78";
    c.fillRect(l, floor - 8, w, 8);
    c.fillStyle = vertical_gradient(floor, bottom, {{0, "#E7B497"}, {1, "#DDA586"}});
    c.fillRect(l, floor, w, bottom - floor);
    c.fillStyle = shadow_colour(0.2);
    c.fillRect(l, floor, w, 4);
    c.strokeStyle = "#CF9479";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = -30 - 74 * std::ceil(std::max(0.0, -l) / 74); x < view.right(); x += 74) {
        c.moveTo(x, floor + 4);
        c.lineTo(x + 14, bottom);
    }
    c.stroke();
    additive_glow(c, {120, floor + 30}, 200, 30, SUN, 0.14);
}

void paint_rim(Ctx& c, const Rect& view, bool soapy) {
    c.fillStyle = vertical_gradient(508, 534, {{0, "#FBF8FC"}, {0.55f, "#E4DDE9"}, {1, "#C2B8CC"}});
    fill_box(c, {30, 508, 340, 24}, 12);
    line_around(c, "#D8D0DE", 1.8);
    c.fillStyle = "rgba(255,255,255,.75)";
    fill_box(c, {44, 510, 200, 3}, 1.5);
    if (soapy) paint_suds(c);
    paint_cabinet(c, view);
    vignette(c, view);
}

}  // namespace tuft::drip
