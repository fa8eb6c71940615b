// What stands and lies on the kitchen's floor.
#include <algorithm>

#include "art/decor.h"
#include "art/toys.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- tables and islands, over all their cells

static void fruit_bowl(Ctx& c, Vec2 foot) {
    for (const auto& [dx, colour] : {std::pair{-7.0, Colour("#F2A65A")}, {7.0, Colour("#E58A8C")}, {0.0, Colour("#A9D89A")}})
        cel_disc(c, foot + Vec2{dx, dx ? -10.0 : -14.0}, 5.6, colour, 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(foot.x - 15, foot.y - 9);
        c.lineTo(foot.x + 15, foot.y - 9);
        c.quadraticCurveTo(foot.x + 11, foot.y + 1, foot.x, foot.y + 1);
        c.quadraticCurveTo(foot.x - 11, foot.y + 1, foot.x - 15, foot.y - 9);
        c.closePath();
    }, PALETTE.butter, foot.y - 9, foot.y + 1, 1.4);
}

static void teapot(Ctx& c, Vec2 foot) {
    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(foot.x - 9, foot.y - 6);
    c.quadraticCurveTo(foot.x - 17, foot.y - 8, foot.x - 18, foot.y - 16);
    stroke_outlined(c, PALETTE.mint, 4, 1.2);
    c.beginPath();
    c.arc(foot.x + 11, foot.y - 9, 5.5, -PI / 2, PI / 2);
    stroke_outlined(c, PALETTE.mint, 3, 1.2);
    cel_oval(c, foot - Vec2{0, 8}, 12, 9.5, PALETTE.mint, 1.5);
    cel_oval(c, foot - Vec2{0, 16}, 7, 2.6, PALETTE.mint_deep, 1.2);
    cel_disc(c, foot - Vec2{0, 19.5}, 2.2, PALETTE.rose, 1);
}

void paint_table(Ctx& c, const Block& table) {
    const double x0 = CELL_SIZE * table.first.x + 3, x1 = CELL_SIZE * (table.last.x + 1) - 3;
    const double yt = GRID_TOP + CELL_SIZE * table.first.y + 8, yb = GRID_TOP + CELL_SIZE * (table.last.y + 1) - 6;
    const Rect cloth = {x0 - 4, yt - 34, x1 - x0 + 8, yb - yt - 2};
    fill_box(c, shadow_colour(0.16), {x0 - 2, yt + 4, x1 - x0 + 4, yb - yt - 2}, 14);
    for (const double x : {x0 + 5, x1 - 13}) cel_box(c, {x, yb - 36, 8, 36}, 3, WOOD_DEEP, 1.4);

    // The cloth hangs down in front, in scallops.
    const double hem = cloth.bottom() + 7;
    const int scallops = std::max(1, int(std::round(cloth.w / 13)));
    const auto hanging = [&](Ctx& c) {
        c.moveTo(cloth.x, cloth.bottom() - 8);
        c.lineTo(cloth.right(), cloth.bottom() - 8);
        for (int i = scallops; i > 0; i--) {
            const double from = cloth.x + cloth.w * i / scallops, to = cloth.x + cloth.w * (i - 1) / scallops;
            c.lineTo(from, hem);
            c.quadraticCurveTo((from + to) / 2, hem + 8, to, hem);
        }
        c.closePath();
    };
    cel(c, hanging, PALETTE.rose, cloth.bottom() - 8, hem + 4, 1.5);
    cel_box(c, cloth, 10, "#FBE9E4", 1.6, [&](Ctx& c) {
        c.fillStyle = "rgba(244,179,176,.42)";
        for (double x = cloth.x + 5; x < cloth.right(); x += 14) c.fillRect(x, cloth.y, 7, cloth.h);
        for (double y = cloth.y + 5; y < cloth.bottom(); y += 14) c.fillRect(cloth.x, y, cloth.w, 7);
    });
    const Vec2 middle = cloth.centre();
    const double apart = std::min(26.0, cloth.w / 4);
    soft_shadow(c, middle.x - apart + 1, middle.y + 10, 14, 3.5, 0.16);
    soft_shadow(c, middle.x + apart + 1, middle.y + 10, 16, 3.5, 0.16);
    teapot(c, middle + Vec2{-apart, 10});
    fruit_bowl(c, middle + Vec2{apart, 10});
}

void paint_island(Ctx& c, const Block& island) {
    const double x0 = CELL_SIZE * island.first.x + 3, x1 = CELL_SIZE * (island.last.x + 1) - 3;
    const double yt = GRID_TOP + CELL_SIZE * island.first.y + 6, yb = GRID_TOP + CELL_SIZE * (island.last.y + 1) - 4;
    fill_box(c, shadow_colour(0.18), {x0 - 2, yt + 6, x1 - x0 + 6, yb - yt}, 12);
    cel_box(c, {x0, yt - 22, x1 - x0, yb - yt + 22}, 6, PALETTE.mint, 1.7);
    const int doors = std::max(1, int(std::round((x1 - x0) / 46)));
    const double wide = (x1 - x0 - 8) / doors;
    for (int i = 0; i < doors; i++) {
        const double x = x0 + 4 + wide * i;
        cel_box(c, {x + 3, yb - 27, wide - 6, 22}, 4, "#CDEDDF", 1.2);
        cel_disc(c, {x + wide - 10, yb - 17}, 2.4, PALETTE.butter_deep, 1);
    }
    const Rect top = {x0 - 4, yt - 40, x1 - x0 + 8, yb - yt + 10};
    fill_box(c, shadow_colour(0.2), {x0, top.bottom() - 2, x1 - x0, 6}, 2);
    cel_box(c, top, 8, WORKTOP, 1.7);
    fill_box(c, "rgba(255,246,236,.6)", {top.x + 7, top.bottom() - 7, top.w - 14, 2.6}, 1.3);

    const Vec2 board = top.centre() + Vec2{-10, 0};
    cel_box(c, {board.x - 26, board.y - 11, 52, 24}, 6, "#F2D2AE", 1.4);
    for (int i = 0; i < 3; i++) {
        const Vec2 slice = board + Vec2{-15 + 9.0 * i, 1.0 - 2 * (i % 2)};
        cel_disc(c, slice, 4.6, i % 2 ? Colour("#A9D89A") : Colour("#F2A65A"), 1.2);
        fill_disc(c, "rgba(255,246,236,.6)", slice, 1.8);
    }
    cel_box(c, board.x + 32 + 4 < top.right() ? Rect{board.x + 12, board.y - 4, 18, 4.6} : Rect{board.x + 12, board.y - 4, 12, 4.6}, 2, "#E8EEF2", 1.1);
    cel_box(c, {board.x + 29, board.y - 4.4, 12, 5.4}, 2.4, PALETTE.rose_deep, 1.1);
}

// ---- what takes one cell

void paint_chair(Ctx& c, Vec2 feet, int table_side) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    soft_shadow(c, 0, 3, 20, 6, 0.2);
    if (table_side == 0) {
        for (const double x : {-12.0, 12.0}) cel_box(c, {x - 2.5, -16, 5, 17}, 2, WOOD_DEEP, 1.3);
        for (const double x : {-7.0, 7.0}) cel_box(c, {x - 2.5, -14, 5, 19}, 2, WOOD_DEEP, 1.3);
        cel_oval(c, {0, -17}, 19, 9.5, WOOD, 1.6);
        return cel_oval(c, {0, -20}, 16, 7.5, PALETTE.rose, 1.4);
    }
    c.scale(-table_side, 1);  // its back is away from the table
    for (const double x : {-13.0, 11.0}) cel_box(c, {x - 2.5, -16, 5, 20}, 2, WOOD_DEEP, 1.3);
    cel_box(c, {12, -50, 6, 38}, 3, WOOD_DEEP, 1.4);
    cel_box(c, {9, -54, 11, 24}, 5, WOOD, 1.5);
    cel_box(c, {-18, -21, 37, 9}, 4, WOOD, 1.6);
    cel_box(c, {-16, -26, 31, 8}, 4, PALETTE.mint_deep, 1.4);
}

void paint_bin(Ctx& c, Vec2 feet) {
    const Vec2 at = feet + Vec2{0, 4};
    soft_shadow(c, at.x, at.y, 19, 6, 0.22);
    cel_box(c, {at.x - 5, at.y - 4, 10, 7}, 2.5, "#A58BB0", 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(at.x - 16, at.y - 36);
        c.lineTo(at.x + 16, at.y - 36);
        c.lineTo(at.x + 13, at.y - 3);
        c.quadraticCurveTo(at.x, at.y + 1, at.x - 13, at.y - 3);
        c.closePath();
    }, PALETTE.mint, at.y - 36, at.y, 1.7);
    cel(c, [&](Ctx& c) {
        c.moveTo(at.x - 18, at.y - 35);
        c.quadraticCurveTo(at.x - 16, at.y - 47, at.x, at.y - 47);
        c.quadraticCurveTo(at.x + 16, at.y - 47, at.x + 18, at.y - 35);
        c.closePath();
    }, PALETTE.mint_deep, at.y - 47, at.y - 35, 1.6);
    cel_box(c, {at.x - 6, at.y - 50, 12, 5}, 2.5, PALETTE.cream, 1.2);
    paw_print(c, {at.x, at.y - 18}, 7, "rgba(255,246,236,.8)");
}

void paint_plant(Ctx& c, Vec2 feet) {
    soft_shadow(c, feet.x, feet.y + 3, 20, 6, 0.22);
    for (int i = 0; i < 5; i++) leaf(c, feet - Vec2{0, 18}, -1 + 0.5 * i, i == 2 ? 56 : i % 2 ? 48 : 38, 20, i % 2 ? PALETTE.mint_deep : "#9BD3B4");
    pot(c, feet + Vec2{0, 4}, 32, 26, "#EFA07E");
}

void paint_packet(Ctx& c, Vec2 at, double turned, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    c.scale(size);
    const auto bag = [](Ctx& c) {
        c.moveTo(-16, -9);
        for (int i = 0; i < 6; i++) c.lineTo(-16 + (i % 2 ? 0 : 2.5), -9 + 3.0 * i + 1.5);
        c.lineTo(-16, 9);
        c.quadraticCurveTo(0, 12, 16, 9);
        for (int i = 0; i < 6; i++) c.lineTo(16 - (i % 2 ? 0 : 2.5), 9 - 3.0 * i - 1.5);
        c.lineTo(16, -9);
        c.quadraticCurveTo(0, -12, -16, -9);
        c.closePath();
    };
    fill_oval(c, shadow_colour(0.16), {1, 4}, 18, 9);
    cel(c, bag, "#D3BDE4", -11, 11, 1.5);
    cel_oval(c, {0, 0}, 8, 5.5, PALETTE.butter, 1.1);
    for (const double side : {-1.0, 1.0}) line(c, "rgba(255,255,255,.7)", 1.3, {{12 * side, -6}, {10.5 * side, 5}});
}

void paint_spoon(Ctx& c, Vec2 at, double turned, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    c.scale(size);
    cel_box(c, {-20, -2.2, 26, 4.4}, 2.2, WOOD, 1.4);
    cel_oval(c, {11, 0}, 9, 6.2, WOOD, 1.5);
    fill_oval(c, WOOD_DEEP, {11.5, 0}, 6, 3.8);
}

void small_fish(Ctx& c, Vec2 at, double size, bool there) {
    const auto kept = c.scoped_save();
    if (!there) c.globalAlpha *= 0.4;
    fish_treat(c, at, size, there ? PALETTE.butter : Colour("#D9CFDE"));
}

}  // namespace tuft::sneak
