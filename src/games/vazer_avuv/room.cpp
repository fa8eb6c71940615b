// The cellar at dusk, with everything in it that never moves. It is recorded once for each size of the screen.
#include <algorithm>

#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/materials.h"
#include "art/sky.h"
#include "art/toys.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static constexpr Colour WOOD = "#E2A57E", WOOD_DEEP = "#C98A6A";
static constexpr Colour CREAM_LINE = "rgba(255,246,236,.8)";
static constexpr double SKIRTING_TOP = WALL_FOOT_Y - 24;  // upper edge of the skirting board

// ---- the wall

// Draws bare bricks on the left, where the plaster has come off.
static void bricks(Ctx& c, const Rect& view) {
    static constexpr Colour BRICKS[] = {"#DFA188", "#D6937C", "#E6AE94"};
    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(view.x - 4, 150);
    c.bezierCurveTo(30, 146, 46, 168, 62, 176);
    c.bezierCurveTo(92, 186, 84, 214, 96, 232);
    c.bezierCurveTo(112, 256, 98, 286, 108, WALL_FOOT_Y);
    c.lineTo(view.x - 4, WALL_FOOT_Y);
    c.closePath();
    c.fillStyle = "#E9C4AE";  // mortar
    c.fill();
    c.strokeStyle = "rgba(255,246,236,.9)";  // the broken edge of the plaster
    c.lineWidth = 3;
    c.stroke();
    c.clip();
    int row = 0;
    for (double y = 142; y < WALL_FOOT_Y; y += 15, row++) {
        int column = 0;
        const double row_shift = row % 2 * 14;
        for (double x = snapped_down(view.x, 30) - row_shift; x < 130; x += 30, column++) {
            fill_box(c, BRICKS[(row * 2 + column) % 3], {x + 1, y + 1, 27, 12.5}, 3);
            fill_box(c, "rgba(255,246,236,.3)", {x + 4, y + 3, 14, 2}, 1);
        }
    }
}

// Draws the evening sky behind the window, with stars and the tops of bushes.
static void window_view(Ctx& c, const Rect& glass) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 5);
    c.clip();
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9C8BC4"}, {0.6f, "#D3A7C0"}, {1, "#F4BFAE"}});
    c.fillRect(glass.x, glass.y, glass.w, glass.h);
    c.fillStyle = "#FFF6E0";
    for (const Vec2 at : {Vec2{294, 150}, {310, 170}, {336, 148}, {296, 184}}) star(c, at.x, at.y, 2.3);
    const auto bush = [&](double x, Colour green) { fill_disc(c, green, {x, glass.bottom() + 6}, 20); };
    bush(288, "#9BC3A6");
    bush(322, "#8BB59B");
    bush(358, "#9BC3A6");
}

static void window(Ctx& c) {
    const Rect glass = {280, 138, 88, 84};
    additive_glow(c, {324, 240}, 90, 40, "#C9B3E6", 0.25);
    cel_box(c, glass.expanded(7), 9, PALETTE.cream, 1.7);
    window_view(c, glass);

    const Vec2 moon = {350, 160};
    light_spot(c, moon, 22, 22, "#FFE9B8", 0.5);
    c.fillStyle = "#FFF3CF";
    c.beginPath();
    crescent_path(c, moon, 9);
    c.fill();

    // the bars and the sill
    line(c, PALETTE.cream, 4.4, {{324, glass.y}, {324, glass.bottom()}});
    line(c, PALETTE.cream, 4.4, {{glass.x, 180}, {glass.right(), 180}});
    cel_box(c, {264, 227, 120, 8}, 4, "#F2D9BE", 1.5);
}

static void pipes(Ctx& c, const Rect& view) {
    constexpr Colour COPPER = "#E0A184";
    c.beginPath();
    c.moveTo(view.right() + 10, 252);
    c.lineTo(286, 252);
    c.quadraticCurveTo(274, 252, 274, 264);
    c.lineTo(274, SKIRTING_TOP + 4);
    stroke_outlined(c, COPPER, 6, 1.4);
    c.beginPath();
    c.moveTo(view.right() + 10, 268);
    c.lineTo(292, 268);
    c.lineTo(292, SKIRTING_TOP + 4);
    stroke_outlined(c, PALETTE.mint_deep, 5, 1.3);
    for (double x = 316; x < view.right(); x += 64) cel_box(c, {x, 246, 8, 29}, 3, PALETTE.butter, 1.3);  // clamps
}

// Draws a tin with a label and a lid. `x` is its middle, and `y` its lower edge.
static void tin(Ctx& c, double x, double y, double height, Colour colour) {
    cel_box(c, {x - 8, y - height, 16, height}, 3, colour, 1.4, [=](Ctx& c) {
        fill_box(c, PALETTE.cream, {x - 9, y - 0.68 * height, 18, 0.36 * height}, 0);
    });
    cel_box(c, {x - 9, y - height - 4, 18, 5}, 2.5, mix(colour, INK, 0.12), 1.2);
}

static void shelf(Ctx& c) {
    constexpr double Y = 236;
    wall_shelf(c, 112, 196, Y);
    tin(c, 124, Y, 24, PALETTE.mint);
    jar(c, {144, Y}, 27, PALETTE.plum, PALETTE.rose);
    tin(c, 164, Y, 20, PALETTE.butter);
    jar(c, {184, Y}, 24, PALETTE.plum, PALETTE.lilac);
}

// ---- the washing line; each thing on it hangs from (0, 0)

static void hanging_sock(Ctx& c, Colour wool) {
    const auto kept = c.scoped_save();
    c.translate(2.5, 14);
    sock(c, wool, PALETTE.cream);
}

static void jumper(Ctx& c) {
    cel_polygon(c,
                {{-17, 0}, {-6, 0}, {0, 4}, {6, 0}, {17, 0}, {29, 20}, {21, 25},
                 {15, 15}, {15, 34}, {-15, 34}, {-15, 15}, {-21, 25}, {-29, 20}},
                PALETTE.rose_deep, 1.6);
    c.fillStyle = PALETTE.cream;
    heart(c, 0, 13, 6.5);
}

// Draws a towel with a stripe near its lower edge.
static void towel(Ctx& c, double half_width, double height, Colour colour, Colour stripe) {
    cel_box(c, {-half_width, 0, 2 * half_width, height}, 3, colour, 1.5, [=](Ctx& c) {
        fill_box(c, stripe, {-half_width, height - 11, 2 * half_width, 4}, 0);
    });
}

// Returns the height of the washing line at x. It sags between the sides of the screen, below the display.
static double washing_line_y(const HuntRun& run, double x) {
    const Rect view = run.fit.view.expanded(4);
    const double end_y = std::max(view.y < -40 ? 44.0 : 66.0, run.fit.hud_top + 76);
    return end_y + 22 * std::sin(PI * (x - view.x) / view.w);
}

void draw_fairy_lights(Ctx& c, const HuntRun& run) {
    static constexpr Colour LIGHTS[] = {PALETTE.butter, PALETTE.rose, PALETTE.mint};
    constexpr double SPACING = 34;
    const Rect& view = run.fit.view;
    int i = 0;
    for (double x = snapped_down(view.x, SPACING) + SPACING / 2; x < view.right(); x += SPACING, i++) {
        const Vec2 at = {x, washing_line_y(run, x) + 5};
        light_spot(c, at, 15, 15, "#FFE9A8", 0.7);
        cel_oval(c, at, 3.4, 4.6, LIGHTS[i % 3], 1.1);
    }
}

// Hangs something on the line with two pegs. Each peg is `peg_distance` from the middle of the thing.
static void hang(Ctx& c, const HuntRun& run, double x, double peg_distance, double angle, DrawFunctionRef paint) {
    const auto kept = c.scoped_save();
    c.translate(x, washing_line_y(run, x));
    c.rotate(angle);
    paint(c);
    for (const double side : {-1.0, 1.0}) {
        cel_box(c, {side * peg_distance - 1.6, -4, 3.2, 8}, 1.4, PALETTE.butter, 1);
    }
}

// Hangs more towels and socks on one side of the stage, as far as the screen shows the line. `side` is −1 for the left
// and 1 for the right.
static void washing_beside_stage(Ctx& c, const HuntRun& run, const Rect& view, double side) {
    static constexpr Colour COLOURS[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac};
    int i = side < 0 ? 1 : 0;
    double x = side < 0 ? -52 : 448;
    while (x > view.x + 30 && x < view.right() - 30) {
        const Colour colour = COLOURS[i % 4];
        const bool is_sock = i % 3 == 2;
        const int size = i % 2;  // two sizes of towels take turns
        if (is_sock) {
            hang(c, run, x, 3, 0.04 * side, [=](Ctx& c) { hanging_sock(c, colour); });
        } else {
            const double half_width = 15 + 4 * size, height = 38 - 9 * size;
            hang(c, run, x, 12, 0.03 * side, [=](Ctx& c) { towel(c, half_width, height, colour, PALETTE.cream); });
        }
        x += (64 + 22 * (i % 3)) * side;
        i++;
    }
}

static void washing_line(Ctx& c, const HuntRun& run, const Rect& view) {
    c.strokeStyle = outline_colour(WOOD);
    c.lineWidth = 1.5;
    c.beginPath();
    for (double x = view.x; x < view.right() + 8; x += 8) c.lineTo(x, washing_line_y(run, x));
    c.stroke();
    if (!run.level.is_dark) draw_fairy_lights(c, run);  // on dark levels, the game draws them later

    hang(c, run, 44, 3, 0.05, [](Ctx& c) { hanging_sock(c, PALETTE.mint); });
    hang(c, run, 92, 13, -0.03, [](Ctx& c) { towel(c, 16, 38, PALETTE.sky, PALETTE.cream); });
    hang(c, run, 156, 12, 0.02, jumper);
    hang(c, run, 284, 3, -0.05, [](Ctx& c) { hanging_sock(c, PALETTE.lilac); });
    hang(c, run, 356, 10, 0.04, [](Ctx& c) { towel(c, 13, 24, PALETTE.butter, PALETTE.rose_deep); });
    washing_beside_stage(c, run, view, -1);
    washing_beside_stage(c, run, view, 1);
}

// ---- the whole wall

static void wall(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(view.y, WALL_FOOT_Y, {{0, "#E2C3AE"}, {0.55f, "#EED6C2"}, {1, "#F1DCCA"}});
    c.fillRect(view.x, view.y, view.w, WALL_FOOT_Y - view.y);
    const bool is_ceiling_visible = view.y < -20;
    if (is_ceiling_visible) {  // a beam below the ceiling, and its shadow
        cel_box(c, {view.x - 6, view.y - 8, view.w + 12, 20}, 4, PALETTE.floor, 1.4);
        c.fillStyle = vertical_gradient(view.y + 12, view.y + 24, {{0, shadow_colour(0.16)}, {1, shadow_colour(0)}});
        c.fillRect(view.x, view.y + 12, view.w, 12);
    }
    bricks(c, view);
    window(c);
    pipes(c, view);
    shelf(c);
}

// ---- the floor

// Draws rows of boards, which get wider towards the viewer.
static void floorboards(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, view.bottom(), {{0, "#DDAA8C"}, {0.4f, "#E7B99A"}, {1, "#D9A284"}});
    c.fillRect(view.x, WALL_FOOT_Y, view.w, view.bottom() - WALL_FOOT_Y);
    const auto kept = c.scoped_save();
    double y = WALL_FOOT_Y + 12;  // lower edge of the row
    for (int row = 0; y < view.bottom() + 60; row++) {
        const double height = 10 + 2.6 * row, length = 60 + 9 * row;
        const double first_joint = snapped_down(view.x, length) + row * 37 % 60;  // different in each row
        c.strokeStyle = "rgba(176,116,92,.4)";
        c.lineWidth = 1.2;
        c.beginPath();
        c.moveTo(view.x, y);
        c.lineTo(view.right(), y);
        for (double x = first_joint; x < view.right(); x += length) polyline_path(c, {{x, y}, {x, y - height}});
        c.stroke();
        line(c, "rgba(255,246,236,.2)", 1.2, {{view.x, y + 1.6}, {view.right(), y + 1.6}});
        y += height + 2.6;
    }
}

// Draws a round rug in the lamp's light, with a row of stitches in each of its rings.
static void rug(Ctx& c) {
    constexpr double FLATNESS = 0.38;  // height divided by width
    static constexpr Colour RINGS[] = {PALETTE.rose, PALETTE.cream,  PALETTE.mint,
                                       "#F7CFC4",    PALETTE.butter, PALETTE.lilac};
    constexpr double RADII[] = {150, 126, 104, 80, 56, 32};
    const Vec2 at = LAMP_LIGHT + Vec2{0, 10};
    soft_shadow(c, at.x, at.y + 5, 153, 59, 0.14);
    cel_oval(c, at, RADII[0], FLATNESS * RADII[0], RINGS[0], 1.6);
    for (int i = 0; i < 6; i++) {
        const double r = RADII[i];
        if (i) fill_oval(c, mix(RINGS[i], PALETTE.wall, 0.25), at, r, FLATNESS * r);
        const auto seam = [=](Ctx& c) { c.ellipse(at.x, at.y, r - 5, FLATNESS * (r - 5), 0, 0, TAU); };
        stitches(c, seam, "rgba(122,74,126,.16)", 1.3, 5);
    }
}

// ---- furniture

static void armchair(Ctx& c) {
    constexpr Colour CLOTH = "#C8A2BE", CUSHION = "#D7B4CC";
    const Rect back = {-10, 262, 104, 104}, seat = {-6, 340, 98, 48}, cushion = {0, 334, 86, 24};
    const Rect left_arm = {-22, 318, 30, 72}, right_arm = {78, 318, 28, 72}, blanket = {76, 314, 32, 44};
    soft_shadow(c, 44, 396, 66, 10, 0.22);
    for (const double x : {2.0, 84.0}) cel_box(c, {x - 5, 384, 10, 12}, 3, WOOD_DEEP, 1.4);  // feet
    cel_box(c, back, 30, CLOTH, 1.8);
    for (const Vec2 button : {Vec2{24, 296}, {60, 296}, {42, 322}}) {
        fill_disc(c, outline_colour(CLOTH, 0.3), button, 2);
    }
    cel_box(c, seat, 12, CLOTH, 1.7);
    cel_box(c, cushion, 11, CUSHION, 1.7);
    cel_box(c, left_arm, 14, CLOTH, 1.8);
    cel_box(c, right_arm, 14, CLOTH, 1.8);
    cel_box(c, blanket, 8, PALETTE.mint, 1.6, [](Ctx& c) {
        for (double y = 322; y < 358; y += 10) fill_box(c, PALETTE.cream, {74, y, 36, 3.4}, 0);  // stripes
    });
    const Colour fringe = outline_colour(PALETTE.mint, 0.3);
    for (double x = 79; x < 108; x += 6) line(c, fringe, 1.3, {{x, 358}, {x, 363}});
}

static void mouse_hole(Ctx& c, double x) {
    constexpr double FLOOR_Y = WALL_FOOT_Y + 2;
    // Returns a function that adds an arch to the path, with the radius `r` and its highest point at `top`.
    const auto arch = [=](double r, double top) {
        return [=](Ctx& c) {
            c.moveTo(x - r, FLOOR_Y);
            c.lineTo(x - r, top + r);
            c.arc(x, top + r, r, PI, TAU);
            c.lineTo(x + r, FLOOR_Y);
            c.closePath();
        };
    };
    cel(c, arch(15, WALL_FOOT_Y - 29), PALETTE.cream, WALL_FOOT_Y - 29, FLOOR_Y, 1.5);  // the frame
    c.fillStyle = vertical_gradient(WALL_FOOT_Y - 25, FLOOR_Y, {{0, "#4E2F55"}, {1, "#7A5280"}});
    c.beginPath();
    arch(11, WALL_FOOT_Y - 25)(c);
    c.fill();
    light_spot(c, {x, WALL_FOOT_Y + 1}, 9, 4, "#FFDC96", 0.4);
}

// ---- beside the stage, for wide screens

// Draws a wooden crate. `foot` is the middle of its lower edge.
static void crate(Ctx& c, Vec2 foot, double w, Colour wood) {
    const double h = 0.62 * w, top = foot.y - 0.62 * w;
    soft_shadow(c, foot.x, foot.y, 0.58 * w, 7, 0.2);
    cel_box(c, {foot.x - w / 2, top, w, h}, 4, wood, 1.7, [=](Ctx& c) {
        for (int i = 1; i < 3; i++) {  // gaps between the boards
            const double y = -0.62 * w * i / 3;
            line(c, outline_colour(wood, 0.35), 1.5, {foot + Vec2{-w, y}, foot + Vec2{w, y}});
        }
    });
    for (const double side : {-1.0, 1.0}) {  // posts
        cel_box(c, {foot.x + side * (w / 2 - 6) - 4, top, 8, h}, 3, mix(wood, INK, 0.1), 1.3);
    }
}

static void laundry_basket(Ctx& c, Vec2 foot) {
    soft_shadow(c, foot.x, foot.y, 50, 10, 0.2);
    const auto laundry = [&](double dx, Colour colour) { cel_oval(c, foot + Vec2{dx, -44}, 21, 13, colour, 1.5); };
    laundry(-18, PALETTE.sky);
    laundry(16, PALETTE.rose);
    laundry(0, PALETTE.butter);
    const Oval top = {foot - Vec2{0, 38}, 43, 11};
    const auto side = [=](Ctx& c) { cylinder_side_path(c, top, {foot - Vec2{0, 6}, 35, 8}); };
    cel(c, side, WOOD, foot.y - 40, foot.y + 2, 1.7, [=](Ctx& c) { wicker(c, top, 40, WOOD); });
}

// Draws an oval rug with a seam.
static void small_rug(Ctx& c, Vec2 at, Colour colour) {
    cel_oval(c, at, 112, 42, colour, 1.6);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 100, 35, 0, 0, TAU); }, CREAM_LINE, 1.8, 7);
}

static void scenery_beside_stage(Ctx& c, const Rect& view) {
    const bool is_wide = view.x <= -40;
    if (!is_wide) return;

    // on the left
    framed_picture(c, {-112, 150, 58, 46}, PictureMotif::hills, {.wood = WOOD});
    wall_shelf(c, -300, -160, 200);
    standing_books(c, {-292, 200}, {PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac},
                   {.height = 32, .width = 1.4, .last_leans = true});
    house_plant(c, {-190, 200}, {.has_long_leaves = true, .size = 1.3});
    crate(c, {-250, WALL_FOOT_Y + 30}, 92, WOOD);
    crate(c, {-236, WALL_FOOT_Y - 27}, 66, "#EBBE98");
    laundry_basket(c, {-120, WALL_FOOT_Y + 44});
    small_rug(c, {-210, 530}, PALETTE.lilac);
    yarn_ball(c, {-186, 514}, 19, PALETTE.rose_deep);

    // on the right
    framed_picture(c, {446, 142, 46, 58}, PictureMotif::fish, {.wood = PALETTE.mint});
    house_plant(c, {470, WALL_FOOT_Y + 28}, {.pot = PALETTE.lilac, .size = 2.3});
    crate(c, {600, WALL_FOOT_Y + 36}, 104, WOOD);
    jar(c, {572, WALL_FOOT_Y - 28}, 34, PALETTE.plum, PALETTE.rose);
    jar(c, {600, WALL_FOOT_Y - 28}, 40, PALETTE.butter, PALETTE.mint);
    jar(c, {628, WALL_FOOT_Y - 28}, 31, PALETTE.rose, PALETTE.lilac);
    house_plant(c, {706, WALL_FOOT_Y + 30}, {.has_long_leaves = true, .size = 2.2});
    small_rug(c, {620, 560}, PALETTE.mint);
}

// Draws another picture on tall screens, which show more of the wall.
static void picture_on_high_wall(Ctx& c, const Rect& view) {
    const bool is_tall = view.y <= -90;
    if (is_tall) framed_picture(c, {40, 104, 40, 34}, PictureMotif::heart, {.wood = PALETTE.butter});
}

// ---- the room

void draw_room(Ctx& c, const HuntRun& run) {
    const bool is_dark = run.level.is_dark;
    const Rect view = run.fit.view.expanded(4);  // 4 units more, because the screen can shake
    wall(c, view);
    picture_on_high_wall(c, view);
    line(c, outline_colour(WOOD), 2.4, {{LAMP_LIGHT.x, view.y}, {LAMP_LIGHT.x, LAMP_Y - 20}});  // the lamp's cable
    washing_line(c, run, view);
    light_spot(c, {LAMP_LIGHT.x, 268}, 190, 110, "#FFF1C4", 0.55);
    cel_box(c, {view.x - 6, SKIRTING_TOP, view.w + 12, 26}, 3, "#F4E4D3", 1.5);

    floorboards(c, view);
    const double shadow_top = WALL_FOOT_Y + 2;  // the skirting board's shadow
    c.fillStyle = vertical_gradient(shadow_top, shadow_top + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, shadow_top, view.w, 14);
    rug(c);
    light_spot(c, LAMP_LIGHT, is_dark ? 170 : 240, is_dark ? 80 : 110, "#FFEFB8", is_dark ? 0.5 : 0.42);

    scenery_beside_stage(c, view);
    for (const Hole& hole : run.holes) mouse_hole(c, hole.x);
    armchair(c);
    vignette(c, view, is_dark ? 0.3 : 0.2);
}

}  // namespace tuft::vazer_avuv
