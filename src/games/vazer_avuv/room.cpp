// A cosy cellar at dusk: drawn once for each size of the screen.
#include <algorithm>

#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/materials.h"
#include "art/sky.h"
#include "art/toys.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static constexpr Colour WOOD = "#E2A57E", WOOD_DEEP = "#C98A6A";
static constexpr double SKIRTING = WALL_FOOT_Y - 24;

// ---- the wall

// Where the plaster has come off.
static void paint_bricks(Ctx& c, const Rect& v) {
    static constexpr Colour BRICKS[] = {"#DFA188", "#D6937C", "#E6AE94"};
    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(v.x - 4, 150);
    c.bezierCurveTo(30, 146, 46, 168, 62, 176);
    c.bezierCurveTo(92, 186, 84, 214, 96, 232);
    c.bezierCurveTo(112, 256, 98, 286, 108, WALL_FOOT_Y);
    c.lineTo(v.x - 4, WALL_FOOT_Y);
    c.closePath();
    c.fillStyle = "#E9C4AE";
    c.fill();
    c.strokeStyle = "rgba(255,246,236,.9)";
    c.lineWidth = 3;
    c.stroke();
    c.clip();
    int row = 0;
    for (double y = 142; y < WALL_FOOT_Y; y += 15, row++) {
        int column = 0;
        for (double x = snapped_down(v.x, 30) - row % 2 * 14; x < 130; x += 30, column++) {
            fill_box(c, BRICKS[(row * 2 + column) % 3], {x + 1, y + 1, 27, 12.5}, 3);
            fill_box(c, "rgba(255,246,236,.3)", {x + 4, y + 3, 14, 2}, 1);
        }
    }
}

static void paint_window(Ctx& c) {
    const Rect glass = {280, 138, 88, 84};
    additive_glow(c, {324, 240}, 90, 40, "#C9B3E6", 0.25);
    cel_box(c, glass.expanded(7), 9, PALETTE.cream, 1.7);
    {
        const auto kept = c.scoped_save();
        rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 5);
        c.clip();
        c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9C8BC4"}, {0.6f, "#D3A7C0"}, {1, "#F4BFAE"}});
        c.fillRect(glass.x, glass.y, glass.w, glass.h);
        c.fillStyle = "#FFF6E0";
        for (const Vec2 at : {Vec2{294, 150}, {310, 170}, {336, 148}, {296, 184}}) star(c, at.x, at.y, 2.3);
        for (const double x : {288.0, 322.0, 358.0}) fill_disc(c, x == 322 ? Colour("#8BB59B") : Colour("#9BC3A6"), {x, glass.bottom() + 6}, 20);
    }
    light_spot(c, {350, 160}, 22, 22, "#FFE9B8", 0.5);
    c.fillStyle = "#FFF3CF";
    c.beginPath();
    crescent_path(c, {350, 160}, 9);
    c.fill();
    line(c, PALETTE.cream, 4.4, {{324, glass.y}, {324, glass.bottom()}});
    line(c, PALETTE.cream, 4.4, {{glass.x, 180}, {glass.right(), 180}});
    cel_box(c, {264, 227, 120, 8}, 4, "#F2D9BE", 1.5);
}

static void paint_pipes(Ctx& c, const Rect& v) {
    constexpr Colour COPPER = "#E0A184";
    c.beginPath();
    c.moveTo(v.right() + 10, 252);
    c.lineTo(286, 252);
    c.quadraticCurveTo(274, 252, 274, 264);
    c.lineTo(274, SKIRTING + 4);
    stroke_outlined(c, COPPER, 6, 1.4);
    c.beginPath();
    c.moveTo(v.right() + 10, 268);
    c.lineTo(292, 268);
    c.lineTo(292, SKIRTING + 4);
    stroke_outlined(c, PALETTE.mint_deep, 5, 1.3);
    for (double x = 316; x < v.right(); x += 64) cel_box(c, {x, 246, 8, 29}, 3, PALETTE.butter, 1.3);
}

static void paint_shelf(Ctx& c) {
    constexpr double Y = 236;
    wall_shelf(c, 112, 196, Y);
    const auto tin = [](Ctx& c, double x, double high, Colour colour) {
        cel_box(c, {x - 8, Y - high, 16, high}, 3, colour, 1.4, [=](Ctx& c) { fill_box(c, PALETTE.cream, {x - 9, Y - 0.68 * high, 18, 0.36 * high}, 0); });
        cel_box(c, {x - 9, Y - high - 4, 18, 5}, 2.5, mix(colour, INK, 0.12), 1.2);
    };
    tin(c, 124, 24, PALETTE.mint);
    jar(c, {144, Y}, 27, PALETTE.plum, PALETTE.rose);
    tin(c, 164, 20, PALETTE.butter);
    jar(c, {184, Y}, 24, PALETTE.plum, PALETTE.lilac);
}

// ---- washing, between fairy lights

static void hang_sock(Ctx& c, Colour wool) {
    const auto kept = c.scoped_save();
    c.translate(2.5, 14);
    sock(c, wool, PALETTE.cream);
}

static void paint_jumper(Ctx& c) {
    cel_polygon(c,
                {{-17, 0}, {-6, 0}, {0, 4}, {6, 0}, {17, 0}, {29, 20}, {21, 25},
                 {15, 15}, {15, 34}, {-15, 34}, {-15, 15}, {-21, 25}, {-29, 20}},
                PALETTE.rose_deep, 1.6);
    c.fillStyle = PALETTE.cream;
    heart(c, 0, 13, 6.5);
}

// The line, from one side of the screen to the other.
static double line_at(const HuntRun& run, double x) {
    const Rect v = run.fit.view.expanded(4);
    return std::max(v.y < -40 ? 44.0 : 66.0, run.fit.hud_top + 76) + 22 * std::sin(PI * (x - v.x) / v.w);
}

void paint_lights(Ctx& c, const HuntRun& run) {
    const Rect& v = run.fit.view;
    static constexpr Colour LIGHTS[] = {PALETTE.butter, PALETTE.rose, PALETTE.mint};
    int i = 0;
    for (double x = snapped_down(v.x, 34) + 17; x < v.right(); x += 34, i++) {
        const Vec2 at = {x, line_at(run, x) + 5};
        light_spot(c, at, 15, 15, "#FFE9A8", 0.7);
        cel_oval(c, at, 3.4, 4.6, LIGHTS[i % 3], 1.1);
    }
}

static void paint_washing(Ctx& c, const HuntRun& run, const Rect& v) {
    const auto sags = [&](double x) { return line_at(run, x); };
    c.strokeStyle = outline_colour(WOOD);
    c.lineWidth = 1.5;
    c.beginPath();
    for (double x = v.x; x < v.right() + 8; x += 8) c.lineTo(x, sags(x));
    c.stroke();
    if (!run.level.dark) paint_lights(c, run);
    const auto hang = [&](double x, double wide, double turned, DrawFunctionRef paint) {
        const auto kept = c.scoped_save();
        c.translate(x, sags(x));
        c.rotate(turned);
        paint(c);
        for (const double side : {-1.0, 1.0}) cel_box(c, {side * wide - 1.6, -4, 3.2, 8}, 1.4, PALETTE.butter, 1);
    };
    const auto cloth = [](double w, double h, Colour colour, Colour stripe) {
        return [=](Ctx& c) { cel_box(c, {-w, 0, 2 * w, h}, 3, colour, 1.5, [=](Ctx& c) { fill_box(c, stripe, {-w, h - 11, 2 * w, 4}, 0); }); };
    };
    hang(44, 3, 0.05, [](Ctx& c) { hang_sock(c, PALETTE.mint); });
    hang(92, 13, -0.03, cloth(16, 38, PALETTE.sky, PALETTE.cream));
    hang(156, 12, 0.02, paint_jumper);
    hang(284, 3, -0.05, [](Ctx& c) { hang_sock(c, PALETTE.lilac); });
    hang(356, 10, 0.04, cloth(13, 24, PALETTE.butter, PALETTE.rose_deep));
    static constexpr Colour CLOTHS[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac};
    for (const double by : {-1.0, 1.0}) {  // the line goes on where there is more wall
        int piece = by < 0;
        for (double x = by < 0 ? -52 : 448; x > v.x + 30 && x < v.right() - 30; x += (64 + 22 * (piece % 3)) * by, piece++) {
            const Colour colour = CLOTHS[piece % 4];
            if (piece % 3 == 2) hang(x, 3, 0.04 * by, [=](Ctx& c) { hang_sock(c, colour); });
            else hang(x, 12, 0.03 * by, cloth(15 + 4 * (piece % 2), 38 - 9 * (piece % 2), colour, PALETTE.cream));
        }
    }
}

static void paint_wall(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(v.y, WALL_FOOT_Y, {{0, "#E2C3AE"}, {0.55f, "#EED6C2"}, {1, "#F1DCCA"}});
    c.fillRect(v.x, v.y, v.w, WALL_FOOT_Y - v.y);
    if (v.y < -20) {
        cel_box(c, {v.x - 6, v.y - 8, v.w + 12, 20}, 4, PALETTE.floor, 1.4);
        c.fillStyle = vertical_gradient(v.y + 12, v.y + 24, {{0, shadow_colour(0.16)}, {1, shadow_colour(0)}});
        c.fillRect(v.x, v.y + 12, v.w, 12);
    }
    paint_bricks(c, v);
    paint_window(c);
    paint_pipes(c, v);
    paint_shelf(c);
}

// ---- the floor

static void paint_boards(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, v.bottom(), {{0, "#DDAA8C"}, {0.4f, "#E7B99A"}, {1, "#D9A284"}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, v.bottom() - WALL_FOOT_Y);
    const auto kept = c.scoped_save();
    double y = WALL_FOOT_Y + 12;
    for (int row = 0; y < v.bottom() + 60; row++) {
        const double high = 10 + 2.6 * row, length = 60 + 9 * row;
        c.strokeStyle = "rgba(176,116,92,.4)";
        c.lineWidth = 1.2;
        c.beginPath();
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
        for (double x = snapped_down(v.x, length) + row * 37 % 60; x < v.right(); x += length) polyline_path(c, {{x, y}, {x, y - high}});
        c.stroke();
        line(c, "rgba(255,246,236,.2)", 1.2, {{v.x, y + 1.6}, {v.right(), y + 1.6}});
        y += high + 2.6;
    }
}

static void paint_rug(Ctx& c) {
    constexpr double FLAT = 0.38;
    static constexpr Colour RINGS[] = {PALETTE.rose, PALETTE.cream, PALETTE.mint, "#F7CFC4", PALETTE.butter, PALETTE.lilac};
    constexpr double RADII[] = {150, 126, 104, 80, 56, 32};
    const Vec2 at = LAMP + Vec2{0, 10};
    soft_shadow(c, at.x, at.y + 5, 153, 59, 0.14);
    cel_oval(c, at, RADII[0], FLAT * RADII[0], RINGS[0], 1.6);
    for (int i = 0; i < 6; i++) {
        const double r = RADII[i];
        if (i) fill_oval(c, mix(RINGS[i], PALETTE.wall, 0.25), at, r, FLAT * r);
        stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, r - 5, FLAT * (r - 5), 0, 0, TAU); }, "rgba(122,74,126,.16)", 1.3, 5);
    }
}

// ---- furniture

static void paint_armchair(Ctx& c) {
    constexpr Colour CLOTH = "#C8A2BE", SEAT = "#D7B4CC";
    soft_shadow(c, 44, 396, 66, 10, 0.22);
    for (const double x : {2.0, 84.0}) cel_box(c, {x - 5, 384, 10, 12}, 3, WOOD_DEEP, 1.4);
    cel_box(c, {-10, 262, 104, 104}, 30, CLOTH, 1.8);
    for (const Vec2 at : {Vec2{24, 296}, {60, 296}, {42, 322}}) fill_disc(c, outline_colour(CLOTH, 0.3), at, 2);
    cel_box(c, {-6, 340, 98, 48}, 12, CLOTH, 1.7);
    cel_box(c, {0, 334, 86, 24}, 11, SEAT, 1.7);
    cel_box(c, {-22, 318, 30, 72}, 14, CLOTH, 1.8);
    cel_box(c, {78, 318, 28, 72}, 14, CLOTH, 1.8);
    cel_box(c, {76, 314, 32, 44}, 8, PALETTE.mint, 1.6, [](Ctx& c) {  // a throw, over one arm
        for (double y = 322; y < 358; y += 10) fill_box(c, PALETTE.cream, {74, y, 36, 3.4}, 0);
    });
    for (double x = 79; x < 108; x += 6) line(c, outline_colour(PALETTE.mint, 0.3), 1.3, {{x, 358}, {x, 363}});
}

static void paint_hole(Ctx& c, double x) {
    const auto arch = [=](double r, double top) {
        return [=](Ctx& c) {
            c.moveTo(x - r, WALL_FOOT_Y + 2);
            c.lineTo(x - r, top + r);
            c.arc(x, top + r, r, PI, TAU);
            c.lineTo(x + r, WALL_FOOT_Y + 2);
            c.closePath();
        };
    };
    cel(c, arch(15, WALL_FOOT_Y - 29), PALETTE.cream, WALL_FOOT_Y - 29, WALL_FOOT_Y + 2, 1.5);
    c.fillStyle = vertical_gradient(WALL_FOOT_Y - 25, WALL_FOOT_Y + 2, {{0, "#4E2F55"}, {1, "#7A5280"}});
    c.beginPath();
    arch(11, WALL_FOOT_Y - 25)(c);
    c.fill();
    light_spot(c, {x, WALL_FOOT_Y + 1}, 9, 4, "#FFDC96", 0.4);
}

// ---- beside the stage, on wide screens

static void paint_crate(Ctx& c, Vec2 foot, double w, Colour wood) {
    soft_shadow(c, foot.x, foot.y, 0.58 * w, 7, 0.2);
    cel_box(c, {foot.x - w / 2, foot.y - 0.62 * w, w, 0.62 * w}, 4, wood, 1.7, [=](Ctx& c) {
        for (int i = 1; i < 3; i++) line(c, outline_colour(wood, 0.35), 1.5, {foot + Vec2{-w, -0.62 * w * i / 3}, foot + Vec2{w, -0.62 * w * i / 3}});
    });
    for (const double side : {-1.0, 1.0}) cel_box(c, {foot.x + side * (w / 2 - 6) - 4, foot.y - 0.62 * w, 8, 0.62 * w}, 3, mix(wood, INK, 0.1), 1.3);
}

static void paint_basket(Ctx& c, Vec2 foot) {
    soft_shadow(c, foot.x, foot.y, 50, 10, 0.2);
    for (const auto& [dx, colour] : {std::pair{-18.0, PALETTE.sky}, {16.0, PALETTE.rose}, {0.0, PALETTE.butter}}) cel_oval(c, foot + Vec2{dx, -44}, 21, 13, colour, 1.5);
    const Oval top = {foot - Vec2{0, 38}, 43, 11};
    const auto side = [=](Ctx& c) { cylinder_side_path(c, top, {foot - Vec2{0, 6}, 35, 8}); };
    cel(c, side, WOOD, foot.y - 40, foot.y + 2, 1.7, [=](Ctx& c) { wicker(c, top, 40, WOOD); });
}

static void paint_sides(Ctx& c, const Rect& v) {
    if (v.x > -40) return;
    framed_picture(c, {-112, 150, 58, 46}, PictureMotif::hills, {.wood = WOOD});
    wall_shelf(c, -300, -160, 200);
    standing_books(c, {-292, 200}, {PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac}, {.height = 32, .width = 1.4, .last_leans = true});
    house_plant(c, {-190, 200}, {.has_long_leaves = true, .size = 1.3});
    paint_crate(c, {-250, WALL_FOOT_Y + 30}, 92, WOOD);
    paint_crate(c, {-236, WALL_FOOT_Y - 27}, 66, "#EBBE98");
    paint_basket(c, {-120, WALL_FOOT_Y + 44});
    cel_oval(c, {-210, 530}, 112, 42, PALETTE.lilac, 1.6);
    stitches(c, [](Ctx& c) { c.ellipse(-210, 530, 100, 35, 0, 0, TAU); }, "rgba(255,246,236,.8)", 1.8, 7);
    yarn_ball(c, {-186, 514}, 19, PALETTE.rose_deep);

    framed_picture(c, {446, 142, 46, 58}, PictureMotif::fish, {.wood = PALETTE.mint});
    house_plant(c, {470, WALL_FOOT_Y + 28}, {.pot = PALETTE.lilac, .size = 2.3});
    paint_crate(c, {600, WALL_FOOT_Y + 36}, 104, WOOD);
    jar(c, {572, WALL_FOOT_Y - 28}, 34, PALETTE.plum, PALETTE.rose);
    jar(c, {600, WALL_FOOT_Y - 28}, 40, PALETTE.butter, PALETTE.mint);
    jar(c, {628, WALL_FOOT_Y - 28}, 31, PALETTE.rose, PALETTE.lilac);
    house_plant(c, {706, WALL_FOOT_Y + 30}, {.has_long_leaves = true, .size = 2.2});
    cel_oval(c, {620, 560}, 112, 42, PALETTE.mint, 1.6);
    stitches(c, [](Ctx& c) { c.ellipse(620, 560, 100, 35, 0, 0, TAU); }, "rgba(255,246,236,.8)", 1.8, 7);
}

// On tall ones the wall has room for more.
static void paint_above(Ctx& c, const Rect& v) {
    if (v.y > -90) return;
    framed_picture(c, {40, 104, 40, 34}, PictureMotif::heart, {.wood = PALETTE.butter});
}

void paint_room(Ctx& c, const HuntRun& run) {
    const Rect v = run.fit.view.expanded(4);  // as far as it shakes
    paint_wall(c, v);
    paint_above(c, v);
    line(c, outline_colour(WOOD), 2.4, {{LAMP.x, v.y}, {LAMP.x, SHADE_Y - 20}});
    paint_washing(c, run, v);
    light_spot(c, {LAMP.x, 268}, 190, 110, "#FFF1C4", 0.55);
    cel_box(c, {v.x - 6, SKIRTING, v.w + 12, 26}, 3, "#F4E4D3", 1.5);
    paint_boards(c, v);
    const double shade = WALL_FOOT_Y + 2;
    c.fillStyle = vertical_gradient(shade, shade + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, WALL_FOOT_Y + 2, v.w, 14);
    paint_rug(c);
    const bool dark = run.level.dark;
    light_spot(c, LAMP, dark ? 170 : 240, dark ? 80 : 110, "#FFEFB8", dark ? 0.5 : 0.42);
    paint_sides(c, v);
    for (const Hole& hole : run.holes) paint_hole(c, hole.x);
    paint_armchair(c);
    vignette(c, v, dark ? 0.3 : 0.2);
}

}  // namespace tuft::vazer_avuv
