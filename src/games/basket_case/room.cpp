// The laundry room: everything in it that never moves, except the two machines.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/light.h"
#include "art/lounge.h"
#include "art/materials.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

// Paints the still backdrop of the laundry room in stage units. draw_room() widens the visible
// area by a small margin and passes it as `view` to the wall, the floor and the furniture beyond
// the stage, so that they suit the shape of the screen, while the things on the stage itself have
// fixed places. Later pieces cover earlier ones, so the order of calls, in draw_room() and within
// each helper, decides what stands in front.
static constexpr double TILES_TOP_Y = 262;  // The wall is papered above this height, and tiled below.

// ---- the wall and what hangs on it ----

static void papered_wall(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(view.y, TILES_TOP_Y, {{0, "#F6DCC8"}, {1, "#FBEADB"}});
    c.fillRect(view.x, view.y, view.w, TILES_TOP_Y - view.y);
    c.fillStyle = "rgba(229,138,140,.15)";
    constexpr double DOT_GAP = 26;
    // Rows are counted from y = 0 and not from the top of the view, so the dots keep their heights
    // on screens of different shapes. The last row is 9, at y = 234; row 10 would lie at 260,
    // under the rail.
    for (double row = std::ceil(view.y / DOT_GAP); row * DOT_GAP < TILES_TOP_Y - 10; row++) {
        const double row_shift = 13 * std::fmod(std::abs(row), 2);  // every other row is moved by half a gap
        for (double x = snapped_down(view.x, DOT_GAP) + row_shift; x < view.right(); x += DOT_GAP)
            fill_disc(c, {x, row * DOT_GAP}, 1.9);
    }

    fill_box(c, "#EAF4F6", {view.x, TILES_TOP_Y, view.w, WALL_FOOT_Y - TILES_TOP_Y}, 0);
    wall_tiles(c, {view.x, TILES_TOP_Y + 4, view.w, WALL_FOOT_Y - TILES_TOP_Y - 16}, {28, 19}, 2, "#D5EAF2");
    fill_box(c, shadow_colour(0.1), {view.x, TILES_TOP_Y + 6, view.w, 4}, 0);
    // The rail covers y 260 to 269 and hides the seam between paper and tiles at 262. Like the
    // skirting board below, it runs 6 units past the view on both sides, which keeps its rounded
    // ends out of sight.
    cel_box(c, {view.x - 6, TILES_TOP_Y - 2, view.w + 12, 9}, 4, PALETTE.cream, 1.4);
    cel_box(c, {view.x - 6, WALL_FOOT_Y - 12, view.w + 12, 13}, 3, PALETTE.cream, 1.4);
}

// Draws a short curtain that covers the lower half of a window.
static void cafe_curtain(Ctx& c, const Rect& window) {
    const double top = window.centre().y + 8, hem = window.bottom() - 4;
    const double left = window.x - 2, right = window.right() + 2;
    cel(c, [&](Ctx& c) {
        c.moveTo(left, top);
        c.lineTo(right, top);
        c.lineTo(right, hem);
        // The lower edge is drawn from right to left in six scallops. For the window in
        // draw_room() the cloth is 126 wide, so a scallop is 21 wide. It dips 5 units below `hem`,
        // half as far as its control point.
        const double fold_width = (window.w + 4) / 6;
        for (int i = 1; i <= 6; i++)
            c.quadraticCurveTo(right - (i - 0.5) * fold_width, hem + 10, right - i * fold_width, hem);
        c.closePath();
    }, "#FBD3D0", top, hem + 6, 1.4, [&](Ctx& c) {
        c.fillStyle = "rgba(229,138,140,.24)";
        // Translucent stripes in both directions make the checks: where two cross, the tint builds
        // up from 24% to about 42%. They overrun the edges of the curtain and rely on cel() to
        // keep them inside the shape.
        for (double x = window.x; x < window.right() + 4; x += 13) c.fillRect(x, top, 6.5, 90);
        for (double y = top + 6; y < hem + 10; y += 13) c.fillRect(window.x - 4, y, window.w + 10, 6.5);
    });
    line(c, outline_colour("#C9A27A"), 5, {{window.x - 6, top}, {window.right() + 6, top}});
    line(c, "#DDB68C", 2.8, {{window.x - 6, top}, {window.right() + 6, top}});
}

// Draws a bottle of washing liquid with a heart on its label. `foot` is the middle of its lower edge.
static void bottle(Ctx& c, Vec2 foot, Vec2 size, Colour colour, Colour cap_colour) {
    const auto [w, h] = size;
    const double left = foot.x - w / 2, right = foot.x + w / 2, top = foot.y - h;
    // The cap comes first because it reaches 3 units below `top`, and the body then covers that
    // part.
    cel_box(c, {foot.x - 0.2 * w, top - 7, 0.4 * w, 10}, 2, cap_colour, 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(left, foot.y);
        c.lineTo(left, top + 11);
        c.quadraticCurveTo(left, top, foot.x - 0.2 * w, top);
        c.lineTo(foot.x + 0.2 * w, top);
        c.quadraticCurveTo(right, top, right, top + 11);
        c.lineTo(right, foot.y);
        c.closePath();
    }, colour, top, foot.y, 1.4);
    fill_box(c, "rgba(255,246,236,.85)", {left + 4, foot.y - 0.64 * h, w - 8, 0.36 * h}, 4);
    c.fillStyle = cap_colour;
    heart(c, foot.x, foot.y - 0.53 * h, 3.6);
}

static void shelf(Ctx& c) {
    constexpr double Y = 214;
    wall_shelf(c, 16, 224, Y);
    bottle(c, {40, Y}, {20, 30}, PALETTE.rose, PALETTE.rose_deep);
    bottle(c, {68, Y}, {27, 48}, PALETTE.lilac, PALETTE.lilac_deep);
    bottle(c, {101, Y}, {23, 39}, PALETTE.mint, PALETTE.mint_deep);
    jar(c, {136, Y}, 30, PALETTE.butter, PALETTE.rose);
    for (int i = 0; i < 3; i++) {  // a pile of folded towels
        constexpr Colour TOWELS[] = {PALETTE.sky, PALETTE.cream, PALETTE.rose};
        cel_box(c, {159.0 + i, Y - 11.0 * (i + 1), 54.0 - 2 * i, 11}, 5, TOWELS[i], 1.4);
        fill_box(c, "rgba(255,255,255,.7)", {201.0 - i, Y - 11.0 * (i + 1) + 1.5, 4, 8}, 1);
    }
}

// Draws a bag of clothes pegs that hangs on the wall.
static void peg_bag(Ctx& c) {
    const auto kept = c.scoped_save();
    // The coordinates below are 20 units lower than where things appear: the hook at 108 hangs at
    // y = 88.
    c.translate(0, -20);
    cel_disc(c, {32, 108}, 3.4, "#DDB68C", 1.2);
    line(c, outline_colour(PALETTE.mint_deep), 2, {{18, 126}, {32, 108}, {46, 126}});
    // The pegs are drawn before the bag, which then hides their lower ends.
    for (const auto& [x, angle] : {std::pair{24.0, -0.2}, {32.0, 0.05}, {40.0, 0.22}}) {  // three pegs that stick out
        const auto kept_for_peg = c.scoped_save();
        c.translate(x, 126);
        c.rotate(angle);
        cel_box(c, {-2.5, -9, 5, 16}, 1.5, "#E9C9A6", 1.1);
    }
    cel(c, [](Ctx& c) {
        c.moveTo(14, 124);
        c.quadraticCurveTo(32, 132, 50, 124);
        c.bezierCurveTo(54, 146, 54, 176, 44, 180);
        c.quadraticCurveTo(32, 184, 20, 180);
        c.bezierCurveTo(10, 176, 10, 146, 14, 124);
        c.closePath();
    }, PALETTE.mint, 124, 182, 1.4);
    c.fillStyle = PALETTE.cream;
    heart(c, 32, 148, 8);
}

// ---- washing that hangs to dry ----

static void hanging_sock(Ctx& c, Vec2 peg, Colour wool, Colour trim, double angle) {
    const auto kept = c.scoped_save();
    c.translate(peg.x, peg.y);
    c.rotate(angle);
    // This shift follows the rotation, so the sock swings about its peg and not about its own
    // origin. The peg is now at (−2, −15), which is why the clip below starts at y = −21.
    c.translate(2, 15);
    sock(c, wool, trim);
    cel_box(c, {-5, -21, 4, 11}, 1.5, "#E9C9A6", 1);
}

static void hanging_shirt(Ctx& c, Vec2 peg, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(peg.x, peg.y);
    cel_polygon(c, {{-15, 0}, {15, 0}, {27, 14}, {19, 22}, {14, 17},
                    {15, 44}, {-15, 44}, {-14, 17}, {-19, 22}, {-27, 14}}, colour, 1.4, [](Ctx& c) {
        for (double y = 18; y < 44; y += 9) fill_box(c, "rgba(255,246,236,.6)", {-16, y, 32, 4}, 0);  // stripes
    });
    fill_oval(c, mix(colour, INK, 0.25), {0, 0.6}, 7, 3);
    for (const double x : {-12.0, 12.0}) cel_box(c, {x - 2, -5, 4, 11}, 1.5, "#E9C9A6", 1);
}

// Draws a washing line with socks and shirts, between two hooks at the height `y`.
static void washing_line(Ctx& c, double from, double to, double y) {
    constexpr double SAG = 9;  // units by which the middle of the line hangs lower than the hooks
    // Returns the height of the line at `x`, so that the pegs sit on it. It is a parabola: y at
    // the hooks, y + 9 in the middle, and y + 6.75 halfway between.
    const auto line_y = [&](double x) {
        const double from_middle = 2 * (x - from) / (to - from) - 1;  // −1 to 1
        return y + SAG * (1 - from_middle * from_middle);
    };
    // The 18 is twice SAG, since a quadratic curve sinks half as far as its control point. Change
    // both together, or the pegs leave the line.
    line(c, outline_colour(PALETTE.wall_deep), 1.8, {{from, y}, {(from + to) / 2, y + 18}, {to, y}});
    for (const double hook : {from, to}) cel_disc(c, {hook, y}, 4.5, "#DDB68C", 1.4);
    double x = from + 30;
    // Three socks and a shirt repeat every 194 units, until x comes within 20 units of the far
    // hook. From −30 to 430 the first peg is at 0 and the ninth and last at 388. A line of 50
    // units or less stays empty.
    for (int i = 0; x < to - 20; i++) {
        const Vec2 peg = {x, line_y(x)};
        const bool is_shirt = i % 4 == 3;
        x += is_shirt ? 62 : 44;
        switch (i % 4) {
            case 0: hanging_sock(c, peg, PALETTE.rose, PALETTE.cream, 0.08); break;
            case 1: hanging_sock(c, peg, PALETTE.sky, PALETTE.butter, -0.05); break;
            case 2: hanging_sock(c, peg, PALETTE.butter, PALETTE.rose_deep, 0.04); break;
            // A shirt hangs from its middle and its sleeves reach 27 units to each side, so it is
            // moved 12 units away from the sock before it. Its colour alternates: mint for i = 3,
            // lilac for i = 7.
            default: hanging_shirt(c, peg + Vec2{12, 0}, i % 8 == 3 ? PALETTE.mint : PALETTE.lilac);
        }
    }
}

// Draws the clothes airer. (x, y) is the foot of its left leg.
static void airer(Ctx& c, double x, double y) {
    constexpr Colour ROD = PALETTE.lilac_deep;
    const auto rod = [&](Vec2 a, Vec2 b, double width, Colour colour) {
        line(c, outline_colour(colour), width + 2, {a, b});
        line(c, colour, width, {a, b});
    };
    soft_shadow(c, x + 61, y + 2, 70, 5, 0.16);
    rod({x, y}, {x + 14, y - 118}, 3.4, ROD);
    const Colour pale = mix(ROD, "#FFFFFF", 0.3);
    rod({x + 14, y - 114}, {x + 108, y - 114}, 2.4, pale);
    // The rods end on the leaning legs, which move inward by 14 units over a height of 118. At 84
    // units up that is 14 × 84 / 118, about 10, hence x + 10 and x + 112. A rod at another height
    // needs new ends.
    rod({x + 10, y - 84}, {x + 112, y - 84}, 2.4, pale);
    rod({x + 6, y - 54}, {x + 116, y - 54}, 2.4, pale);
    hanging_sock(c, {x + 28, y - 113}, PALETTE.rose, PALETTE.cream, 0.1);
    hanging_sock(c, {x + 94, y - 113}, PALETTE.butter, PALETTE.mint_deep, 0.06);
    cel_box(c, {x + 54, y - 88, 34, 46}, 4, PALETTE.mint, 1.4, [&](Ctx& c) {
        for (const double up : {-50.0, -57.0}) fill_box(c, "rgba(255,246,236,.8)", {x + 50, y + up, 40, 4}, 0);
    });
    cel_box(c, {x + 13, y - 58, 34, 32}, 4, PALETTE.lilac, 1.4, [&](Ctx& c) {
        // i % 3 is the column and the whole-number i / 3 is the row: dot 4 lands in column 1 of
        // row 1, at (x + 30, y − 38).
        for (int i = 0; i < 6; i++)
            fill_disc(c, "rgba(255,246,236,.8)", {x + 20 + 10 * (i % 3), y - 49 + 11.0 * (i / 3)}, 2.4);
    });
    // The right leg is drawn last, so it passes in front of the rods, while the left leg is behind
    // them.
    rod({x + 122, y}, {x + 108, y - 118}, 3.4, ROD);
}

// ---- furniture beside the stage, which only wide screens show. `x` is the middle of each piece. ----

static void ironing_board(Ctx& c, double x) {
    soft_shadow(c, x, WALL_FOOT_Y + 40, 76, 7, 0.16);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 top = {x - 34 * side, WALL_FOOT_Y - 62}, foot = {x + 36 * side, WALL_FOOT_Y + 38};
        line(c, outline_colour(PALETTE.lilac_deep), 6, {top, foot});
        line(c, PALETTE.lilac_deep, 3.6, {top, foot});
    }
    cel(c, [=](Ctx& c) {
        c.moveTo(x - 84, WALL_FOOT_Y - 64);
        c.quadraticCurveTo(x - 84, WALL_FOOT_Y - 80, x - 50, WALL_FOOT_Y - 80);
        c.lineTo(x + 76, WALL_FOOT_Y - 80);
        c.quadraticCurveTo(x + 84, WALL_FOOT_Y - 80, x + 84, WALL_FOOT_Y - 72);
        c.quadraticCurveTo(x + 84, WALL_FOOT_Y - 62, x + 76, WALL_FOOT_Y - 62);
        c.closePath();
    }, "#F7CFC4", WALL_FOOT_Y - 80, WALL_FOOT_Y - 62, 1.7, [=](Ctx& c) {
        for (double dot = x - 80; dot < x + 84; dot += 14)
            fill_disc(c, "rgba(255,246,236,.8)", {dot, WALL_FOOT_Y - 72}, 2.6);
    });
    cel(c, [=](Ctx& c) {  // the iron
        c.moveTo(x - 8, WALL_FOOT_Y - 81);
        c.quadraticCurveTo(x, WALL_FOOT_Y - 104, x + 34, WALL_FOOT_Y - 104);
        c.lineTo(x + 40, WALL_FOOT_Y - 81);
        c.closePath();
    }, PALETTE.sky, WALL_FOOT_Y - 104, WALL_FOOT_Y - 81, 1.5);
    const std::initializer_list<Vec2> handle = {
        {x + 8, WALL_FOOT_Y - 101}, {x + 14, WALL_FOOT_Y - 118}, {x + 36, WALL_FOOT_Y - 110}};
    line(c, outline_colour(PALETTE.plum), 7, handle);
    line(c, PALETTE.plum_light, 4.4, handle);
}

static void linen_cupboard(Ctx& c, double x) {
    soft_shadow(c, x, WALL_FOOT_Y + 4, 66, 7, 0.18);
    cel_box(c, {x - 58, 188, 116, WALL_FOOT_Y - 188}, 9, "#E7B98F", 1.8);
    fill_box(c, "#B9805F", {x - 50, 196, 100, 150}, 5);
    static constexpr Colour LINENS[] = {PALETTE.rose, PALETTE.cream,  PALETTE.sky,
                                        PALETTE.mint, PALETTE.butter, PALETTE.lilac};
    for (int shelf = 0; shelf < 3; shelf++) {
        const double y = 242 + 50.0 * shelf;
        const int right_pile = 2 + shelf % 2;  // number of pieces in the pile on the right
        for (int i = 0; i < 3; i++) {  // two piles of folded linen
            const double top = y - 10.0 * (i + 1);
            cel_box(c, {x - 46, top, 44, 10}, 4, LINENS[(shelf * 2 + i) % 6], 1.2);
            if (i >= right_pile) continue;
            // The offset of 3 in a list of six colours keeps pieces that lie side by side from
            // matching: on the top shelf, rose is beside mint and cream beside butter.
            cel_box(c, {x + 3, top, 42, 10}, 4, LINENS[(shelf * 2 + i + 3) % 6], 1.2);
        }
        cel_box(c, {x - 52, y, 104, 5}, 2, "#E7B98F", 1.2);
    }
    for (const double side : {-1.0, 1.0}) {  // doors
        cel_box(c, {x + 26 * side - 24, 356, 48, WALL_FOOT_Y - 366}, 5, "#F0CDA8", 1.4);
        cel_disc(c, {x + 8 * side, 386}, 3, PALETTE.butter, 1.1);
    }
}

static void utility_sink(Ctx& c, double x) {
    soft_shadow(c, x, WALL_FOOT_Y + 4, 84, 7, 0.18);
    cel_box(c, {x - 76, 320, 152, WALL_FOOT_Y - 320}, 9, PALETTE.mint, 1.8);
    for (const double side : {-1.0, 1.0}) {  // doors
        cel_box(c, {x + 36 * side - 32, 346, 64, WALL_FOOT_Y - 358}, 6, "#D5F0E3", 1.4);
        cel_disc(c, {x + 10 * side, 380}, 3.4, PALETTE.butter, 1.2);
    }
    cel_box(c, {x - 84, 308, 168, 24}, 8, PALETTE.cream, 1.7);
    c.beginPath();  // the tap
    c.moveTo(x + 14, 308);
    c.lineTo(x + 14, 276);
    c.quadraticCurveTo(x + 14, 264, x, 264);
    c.quadraticCurveTo(x - 12, 264, x - 12, 280);
    stroke_outlined(c, "#C9CFE0", 6, 1.4);
    house_plant(c, {x + 58, 309}, {.pot = PALETTE.rose, .size = 1.5});
    bottle(c, {x - 58, 309}, {24, 38}, PALETTE.butter, PALETTE.butter_deep);
}

static void room_beside_stage(Ctx& c, const Rect& view) {
    // Tests the left edge alone, and so takes the view to reach about as far beyond the stage on
    // the right. The furniture keeps its places, and a wider view uncovers more of it.
    const bool is_wide_screen = view.x <= -100;
    if (!is_wide_screen) return;
    // The outer hooks are 20 units past the view, out of sight. At view.x = −100 this line goes
    // from −120 to −24 and carries two socks, at −90 and −46.
    washing_line(c, view.x - 20, -24, 40);
    washing_line(c, 424, view.right() + 20, 40);
    ironing_board(c, -110);
    framed_picture(c, {-150, 150, 70, 56}, PictureMotif::fip, {.wood = "#E2B48C"});
    linen_cupboard(c, -280);
    house_plant(c, {-388, WALL_FOOT_Y + 8}, {.has_long_leaves = true, .pot = PALETTE.lilac, .size = 4});
    utility_sink(c, 520);
    framed_picture(c, {486, 140, 68, 60}, PictureMotif::hills, {.wood = PALETTE.butter});
    linen_cupboard(c, 680);
    house_plant(c, {786, WALL_FOOT_Y + 8}, {.pot = PALETTE.rose, .size = 4});
}

// ---- the floor ----

// Draws a chequered floor in perspective. The joints between its columns run toward a vanishing point high above the
// wall, and each row is deeper than the one behind it.
static void tiled_floor(Ctx& c, const Rect& view) {
    constexpr Vec2 VANISHING_POINT = {200, -260};
    constexpr double TILE_WIDTH = 34;        // at the foot of the wall
    constexpr double FIRST_ROW_HEIGHT = 16, ROW_GROWTH = 1.18;
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, view.bottom(), {{0, "#F6EADF"}, {1, "#F0DDCC"}});
    c.fillRect(view.x, WALL_FOOT_Y, view.w, view.bottom() - WALL_FOOT_Y);

    // Returns the x of a joint at the height `y`. Joint 0 is in the middle of the stage.
    const auto joint_x = [&](double joint, double y) {
        // Widths grow in proportion to the distance from the vanishing point: a tile is 34 wide at
        // the wall, y = 432, and 34 × 1020 / 692, about 50, at y = 760.
        return VANISHING_POINT.x + joint * TILE_WIDTH * (y - VANISHING_POINT.y) / (WALL_FOOT_Y - VANISHING_POINT.y);
    };
    // Counted at the wall, where the tiles are narrowest, so the columns also reach the edges of
    // the view lower down. A view from −2 to 402 gives int(5.94) + 2 = 7.
    const int columns = int(std::max(200 - view.x, view.right() - 200) / TILE_WIDTH) + 2;  // on each side of the middle
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(140,203,176,.3)";
    c.beginPath();
    std::vector<Vec2> joints;  // pairs of end points
    double y = WALL_FOOT_Y, row_height = FIRST_ROW_HEIGHT;
    for (int row = 0; y < view.bottom(); row++) {
        const double next_y = std::min(y + row_height, view.bottom());
        for (int i = -columns; i < columns; i++) {
            // The sum can be negative, and an odd one then gives −1, so the test has to compare
            // with 0 and not with 1.
            const bool is_green = (i + row) % 2 == 0;
            if (!is_green) continue;
            // The green tiles collect in one path, which fill() paints once after the loop.
            polyline_path(c, {{joint_x(i, y), y},
                              {joint_x(i + 1, y), y},
                              {joint_x(i + 1, next_y), next_y},
                              {joint_x(i, next_y), next_y}});
            c.closePath();
        }
        joints.insert(joints.end(), {{view.x, y}, {view.right(), y}});
        y += row_height;
        row_height *= ROW_GROWTH;
    }
    c.fill();
    // There is one joint more than there are columns, hence the <=. joint_x() is linear in y, so a
    // single straight segment follows the tile edges through all rows.
    for (int i = -columns; i <= columns; i++)
        joints.insert(joints.end(),
                      {{joint_x(i, WALL_FOOT_Y), WALL_FOOT_Y}, {joint_x(i, view.bottom()), view.bottom()}});
    c.stroke_segments(joints, "rgba(207,148,121,.22)", 1.1);

    // the shadow at the foot of the wall
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, WALL_FOOT_Y + 18, {{0, shadow_colour(0.16)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, WALL_FOOT_Y, view.w, 18);
}

void draw_room(Ctx& c, const Rect& visible_area) {
    const Rect view = visible_area.expanded(2);
    papered_wall(c, view);
    constexpr Rect WINDOW = {246, 84, 122, 136};
    lounge_window(c, WINDOW, false);
    cafe_curtain(c, WINDOW);
    house_plant(c, {WINDOW.right() - 18, WINDOW.bottom() + 7}, {.pot = PALETTE.rose, .size = 1.6});
    shelf(c);
    peg_bag(c);
    framed_picture(c, {92, 106, 56, 50}, PictureMotif::heart);
    const bool is_tall_screen = view.y < -40;
    // The line follows the top of the view between y = 30 and y = 4: a view.y of −50 gives 20, and
    // −66 or less gives 4. Even at 30, a shirt ends no lower than 30 + 9 + 44 = 83, just above the
    // top of the window at 84.
    if (is_tall_screen) washing_line(c, -30, 430, std::max(view.y + 70, 4.0));
    tiled_floor(c, view);
    room_beside_stage(c, view);
    draw_machines(c);
    airer(c, 262, WALL_FOOT_Y + 6);
    // Comes last, so that it lies over the whole room, including the machines and the airer.
    vignette(c, view);
}

}  // namespace tuft::basket_case
