// The walls and the floor of the kitchen. They never move, so draw_room() is only called when the view changes.
#include "art/decor.h"
#include "art/materials.h"
#include "art/sky.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// y of the upper and lower edge of the floor's cells
static constexpr double FLOOR_TOP = GRID_TOP + CELL_SIZE, FLOOR_BOTTOM = GRID_TOP + ROWS * CELL_SIZE;
static constexpr double WALL_TILES_TOP = GRID_TOP - 38;  // y of the upper edge of the tiles on the wall

// ---- the wall ----

// Draws a string of little flags across the wall. It hangs down in the middle, from its ends at `y`.
static void string_of_flags(Ctx& c, const Rect& view, double y) {
    static constexpr Colour COLOURS[] = {PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac};
    const auto string_y = [&](double x) { return y + 12 * std::sin(PI * (x - view.x) / view.w); };
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(WOOD);
    c.lineWidth = 1.4;
    c.beginPath();
    for (double x = view.x; x < view.right() + 8; x += 8) c.lineTo(x, string_y(x));
    c.stroke();
    int i = 0;
    for (double x = view.x + 14; x < view.right(); x += 30, i++) {
        const Vec2 left = {x - 9, string_y(x - 9)}, right = {x + 9, string_y(x + 9)}, tip = {x, string_y(x) + 19};
        cel_polygon(c, {left, right, tip}, COLOURS[i % 4], 1.2);
    }
}

// Draws a curtain with its outer edge at x. `side` says where its window is: −1 left, 1 right.
static void window_curtain(Ctx& c, double x, double side) {
    const auto cloth = [&](Ctx& c) {
        c.moveTo(x, 58);
        c.lineTo(x + 26 * side, 58);
        c.quadraticCurveTo(x + 20 * side, 96, x + 4 * side, 108);
        c.quadraticCurveTo(x + 12 * side, 128, x + 9 * side, 150);
        c.lineTo(x - 3 * side, 150);
        c.quadraticCurveTo(x - 2 * side, 100, x, 58);
        c.closePath();
    };
    cel(c, cloth, PALETTE.rose, 58, 150, 1.5);
    line(c, "rgba(229,138,140,.6)", 1.2, {{x + 10 * side, 62}, {x + 9 * side, 90}, {x + 2 * side, 104}});
    cel_box(c, {std::min(x - 4 * side, x + 8 * side), 104, 12, 6}, 3, PALETTE.butter, 1.2);
}

static void window_with_plants(Ctx& c) {
    const Rect glass = {134, 68, 132, 76};
    soft_shadow(c, 200, 155, 76, 5, 0.14);
    cel_box(c, glass.expanded(7), 9, PALETTE.cream, 1.7);
    sunny_window(c, glass, 5, 4.6);
    for (const double side : {1.0, -1.0}) window_curtain(c, 200 - 76 * side, side);
    cel_box(c, {112, 53, 176, 6}, 3, WOOD, 1.4);
    cel_box(c, {118, 149, 164, 8}, 4, "#F2D9BE", 1.5);
    house_plant(c, {160, 149}, {.size = 0.8});
    house_plant(c, {242, 149}, {.has_long_leaves = true, .pot = PALETTE.butter, .size = 0.75});
}

// Draws the shelf with jars on the left. It is shorter if there is a fridge below it.
static void jar_shelf(Ctx& c, double y, bool has_fridge) {
    static constexpr Colour LIDS[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac};
    static constexpr Colour CONTENTS[] = {"#F7D9D3", "#F2C79A", "#D9EFD9", "#EEE0F2"};
    wall_shelf(c, has_fridge ? 56 : 8, 110, y);
    const int first = has_fridge ? 2 : 0;
    for (int i = first; i < 4; i++) jar(c, {23.0 + 24 * i, y}, 22 + 5 * (i % 3), LIDS[i], CONTENTS[i]);
}

// Draws the shelf with mugs on the right. It is shorter if there is a fridge below it.
static void mug_shelf(Ctx& c, double y, bool has_fridge) {
    static constexpr Colour MUGS[] = {PALETTE.sky, PALETTE.rose, PALETTE.butter};
    wall_shelf(c, 290, has_fridge ? 344 : 392, y);
    const int mugs = has_fridge ? 2 : 3;
    for (int i = 0; i < mugs; i++) mug(c, {303.0 + 25 * i, y}, MUGS[i]);
    if (has_fridge) return;
    // a tin with a heart
    cel_box(c, {366, y - 26, 20, 26}, 4, "#F7C7A8", 1.4);
    cel_box(c, {364, y - 29, 24, 6}, 3, PALETTE.cream, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 376, y - 14, 4);
}

// ---- the parts of the room that only wide screens show ----

// Draws a dresser with plates and mugs. x is its middle.
static void dresser(Ctx& c, double x) {
    soft_shadow(c, x, FLOOR_TOP + 6, 62, 7, 0.18);
    cel_box(c, {x - 50, 66, 100, 120}, 8, WOOD, 1.7);
    fill_box(c, "#F6DCC4", {x - 43, 73, 86, 106}, 5);
    for (const double y : {106.0, 142.0}) {
        for (int i = 0; i < 3; i++) {
            const Vec2 plate = {x - 28 + 28 * i, y - 12};
            cel_disc(c, plate, 11, (i + int(y)) % 2 ? PALETTE.sky : PALETTE.cream, 1.3);
            fill_disc(c, "rgba(255,255,255,.6)", plate, 6);
        }
        cel_box(c, {x - 44, y, 88, 5}, 2, WORKTOP, 1.2);
    }
    for (int i = 0; i < 3; i++) mug(c, {x - 26 + 27 * i, 178}, i % 2 ? PALETTE.mint : PALETTE.rose);
    cel_box(c, {x - 56, 178, 112, FLOOR_TOP - 172}, 8, PALETTE.mint, 1.7);
    for (const double side : {-1.0, 1.0}) {
        cel_box(c, {x + 26 * side - 22, 190, 44, 46}, 5, "#CDEDDF", 1.3);
        fill_disc(c, PALETTE.butter_deep, {x + 9 * side, 213}, 2.6);
    }
}

// Draws a basket with a cushion. `foot` is the middle of its lower edge.
static void cushioned_basket(Ctx& c, Vec2 foot) {
    soft_shadow(c, foot.x, foot.y, 46, 9, 0.18);
    cel_oval(c, foot - Vec2{0, 26}, 40, 12, "#C98A6A", 1.6);
    cel_oval(c, foot - Vec2{0, 24}, 33, 8, PALETTE.rose, 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(foot.x - 41, foot.y - 25);
        c.quadraticCurveTo(foot.x, foot.y - 4, foot.x + 41, foot.y - 25);
        c.quadraticCurveTo(foot.x + 38, foot.y + 2, foot.x, foot.y + 2);
        c.quadraticCurveTo(foot.x - 38, foot.y + 2, foot.x - 41, foot.y - 25);
        c.closePath();
    }, "#E2B27E", foot.y - 25, foot.y + 2, 1.7);
}

static void round_rug(Ctx& c, Vec2 middle) {
    cel_oval(c, middle, 116, 54, "#F7CFC4", 1.6);
    const auto kept = c.scoped_save();
    c.setLineDash({7, 6});
    for (const double size : {0.9, 0.55}) ring(c, "rgba(229,138,140,.55)", 2, middle, 116 * size, 54 * size);
}

static void large_plant(Ctx& c, Vec2 feet, double size) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    c.scale(size);
    draw_potted_plant(c, {0, 0});
}

static void left_side(Ctx& c) {
    framed_picture(c, {-118, 84, 44, 54}, PictureMotif::fish);
    dresser(c, -200);
    large_plant(c, {-300, FLOOR_TOP + 16}, 1.3);
    framed_picture(c, {-396, 76, 62, 48}, PictureMotif::hills, {.wood = WOOD});
    round_rug(c, {-210, 500});
    cushioned_basket(c, {-210, 500});
    large_plant(c, {-70, FLOOR_BOTTOM - 10}, 1.2);
}

static void right_side(Ctx& c) {
    framed_picture(c, {474, 80, 58, 46}, PictureMotif::fip, {.wood = PALETTE.butter});
    large_plant(c, {520, FLOOR_TOP + 16}, 1.2);
    dresser(c, 630);
    wall_clock(c, {760, 110}, 30);
    large_plant(c, {760, FLOOR_TOP + 16}, 1.3);
    round_rug(c, {610, 520});
    // a ball of yarn with a loose end
    soft_shadow(c, 602, 524, 22, 6);
    line(c, PALETTE.lilac_deep, 2.4, {{616, 522}, {640, 536}, {650, 512}, {668, 526}});
    yarn_ball(c, {602, 505}, 20, PALETTE.lilac);
}

// ---- the whole wall ----

static void tiled_wall(Ctx& c, const Rect& view) {
    const double height = GRID_TOP - WALL_TILES_TOP;
    fill_box(c, "#FBF3EA", {view.x, WALL_TILES_TOP, view.w, height + 8}, 0);
    wall_tiles(c, {view.x, WALL_TILES_TOP + 4, view.w, height}, {25, 14}, 2, "#CBEADB");
    // the edges below and above the tiles, and the skirting board
    cel_box(c, {view.x - 6, GRID_TOP + 4, view.w + 12, 6}, 3, PALETTE.cream, 1.2);
    cel_box(c, {view.x - 6, FLOOR_TOP - 12, view.w + 12, 14}, 3, PALETTE.cream, 1.4);
    cel_box(c, {view.x - 6, WALL_TILES_TOP - 2, view.w + 12, 6}, 3, PALETTE.cream, 1.2);
}

// Draws the wall and what hangs on it. Tall screens also show a moulding under the ceiling and a clock.
static void wall(Ctx& c, const SneakRun& run, const Rect& view) {
    c.fillStyle = vertical_gradient(view.y, GRID_TOP, {{0, "#EED3C0"}, {0.5f, "#F6E3D3"}, {1, "#F8E9DC"}});
    c.fillRect(view.x, view.y, view.w, FLOOR_TOP - view.y);
    additive_glow(c, {200, 110}, 240, 130, "#FFE296", 0.22);
    if (view.y < -20) cel_box(c, {view.x - 6, view.y - 6, view.w + 12, 20}, 4, PALETTE.cream, 1.4);
    string_of_flags(c, view, view.y < -30 ? view.y + 86 : 46);
    window_with_plants(c);
    constexpr double SHELF_Y = 124;
    jar_shelf(c, SHELF_Y, run.kitchen.at({0, 0}) == CellKind::fridge);
    mug_shelf(c, SHELF_Y, run.kitchen.at({COLS - 1, 0}) == CellKind::fridge);
    if (view.y < -40) wall_clock(c, {325, 79}, 15.5, PALETTE.mint);
    tiled_wall(c, view);
}

// ---- the floor ----

static void floorboards(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(FLOOR_TOP, view.bottom(), {{0, "#E9BC97"}, {1, "#E0A884"}});
    c.fillRect(view.x, FLOOR_TOP, view.w, view.bottom() - FLOOR_TOP);
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(201,138,106,.45)";
    c.lineWidth = 1.2;
    c.beginPath();
    constexpr double BOARD_WIDTH = 24, BOARD_LENGTH = 130;
    int row = 0;
    for (double y = FLOOR_TOP; y < view.bottom(); y += BOARD_WIDTH, row++) {
        polyline_path(c, {{view.x, y}, {view.right(), y}});
        const double first_joint = snapped_down(view.x, BOARD_LENGTH) + 47 * (row % 3);
        for (double x = first_joint; x < view.right(); x += BOARD_LENGTH)
            polyline_path(c, {{x, y}, {x, y + BOARD_WIDTH}});
    }
    c.stroke();
}

// Draws a tile for each cell of the floor.
static void floor_tiles(Ctx& c) {
    soft_shadow(c, 200, FLOOR_BOTTOM + 4, 204, 6, 0.14);
    cel_box(c, {-5, FLOOR_TOP - 4, 410, FLOOR_BOTTOM - FLOOR_TOP + 9}, 9, "#F1E4D8", 1.5);
    for (int i = COLS; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const Vec2 corner = middle_of(cell) - Vec2{CELL_SIZE / 2, CELL_SIZE / 2};
        CanvasGradient glaze = c.createLinearGradient(corner.x, corner.y, corner.x + CELL_SIZE, corner.y + CELL_SIZE);
        const bool is_green = (cell.x + cell.y) % 2;
        glaze.addColorStop(0, is_green ? Colour("#DBF1E7") : Colour("#FFF8EF"));
        glaze.addColorStop(1, is_green ? Colour("#C6E6D7") : Colour("#F6EADD"));
        c.fillStyle = glaze;
        fill_box(c, {corner.x + 1, corner.y + 1, CELL_SIZE - 2, CELL_SIZE - 2}, 6);
        fill_box(c, "rgba(255,255,255,.55)", {corner.x + 7, corner.y + 5, 20, 3}, 1.5);
    }
    // the counter's shadow
    c.fillStyle = vertical_gradient(FLOOR_TOP, FLOOR_TOP + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(-5, FLOOR_TOP, 410, 14);
}

// Draws the rug under a table.
static void table_rug(Ctx& c, const Block& table) {
    const Vec2 first = middle_of(table.first) - Vec2{31, 21}, last = middle_of(table.last) + Vec2{31, 27};
    const Rect rug = {first.x, first.y, last.x - first.x, last.y - first.y};
    cel_box(c, rug, 10, "#F7CFC4", 1.3);
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(229,138,140,.55)";
    c.lineWidth = 1.6;
    c.setLineDash({5, 4});
    rounded_rect_path(c, rug.x + 4, rug.y + 4, rug.w - 8, rug.h - 8, 7);
    c.stroke();
}

// Draws the striped carpet that leads to the door.
static void carpet(Ctx& c, const SneakRun& run, const Rect& view) {
    const double x = middle_of(run.kitchen.door).x;
    const Rect box = {x - 30, FLOOR_BOTTOM - 14, 60, view.bottom() - FLOOR_BOTTOM + 40};
    cel_box(c, box, 6, PALETTE.rose, 1.4, [&](Ctx& c) {
        for (double y = FLOOR_BOTTOM + 14; y < view.bottom() + 20; y += 16)
            fill_box(c, PALETTE.cream, {x - 32, y, 64, 5}, 0);
    });
}

// Draws a pair of rubber boots. `foot` is the point between them on the floor.
static void rubber_boots(Ctx& c, Vec2 foot) {
    for (const double x : {foot.x - 8, foot.x + 8}) {
        cel_box(c, {x - 6, foot.y - 27, 12, 22}, 4, PALETTE.mint, 1.4);
        cel_box(c, {x - 6, foot.y - 10, 17, 10}, 5, PALETTE.mint, 1.4);
        cel_box(c, {x - 7, foot.y - 29, 14, 5}, 2.5, PALETTE.mint_deep, 1.2);
    }
}

// Draws a pot in which an umbrella leans. `foot` is the middle of its lower edge.
static void umbrella_stand(Ctx& c, Vec2 foot) {
    constexpr double LEAN = 0.16;
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y - 14);
    c.rotate(LEAN);
    c.beginPath();
    c.moveTo(0, -18);
    c.lineTo(0, -30);
    c.quadraticCurveTo(0, -37, 7, -36);
    stroke_outlined(c, DARK_WOOD, 3.2, 1.2);
    cel_polygon(c, {{-3, -23}, {3, -23}, {8, 4}, {-8, 4}}, PALETTE.rose_deep, 1.4);
    line(c, "rgba(255,246,236,.6)", 1.4, {{-1, -20}, {-2, 2}});
    c.rotate(-LEAN);
    pot(c, {0, 14}, 26, 22, PALETTE.lilac);
}

// Draws boots and an umbrella below the grid, on the side away from the door. Draws nothing if there is too little
// space.
static void entrance(Ctx& c, const SneakRun& run, const Rect& view) {
    if (view.bottom() < FLOOR_BOTTOM + 40) return;
    const double y = FLOOR_BOTTOM + std::min(64.0, view.bottom() - FLOOR_BOTTOM - 12);
    const double x = run.kitchen.door.x < 4 ? 330 : 34;
    soft_shadow(c, x + 14, y, 34, 5, 0.18);
    rubber_boots(c, {x, y});
    umbrella_stand(c, {x + 38, y});
}

static void doormat(Ctx& c, Vec2 at) {
    cel_box(c, {at.x - 24, at.y - 17, 48, 36}, 7, PALETTE.rose_deep, 1.5);
    fill_box(c, PALETTE.rose, {at.x - 19, at.y - 12, 38, 26}, 5);
    c.fillStyle = PALETTE.cream;
    heart(c, at.x, at.y - 3, 7);
}

// ---- the whole room ----

void draw_room(Ctx& c, const SneakRun& run) {
    const Rect view = run.fit.view.expanded(4);  // the screen shakes by up to 3 units
    wall(c, run, view);
    floorboards(c, view);
    draw_counter(c, run, view);
    const bool is_wide = view.x <= -150;
    if (is_wide) {
        left_side(c);
        right_side(c);
    }
    carpet(c, run, view);
    floor_tiles(c);
    entrance(c, run, view);
    for (const Block& table : run.kitchen.tables) table_rug(c, table);
    doormat(c, middle_of(run.kitchen.door));
    vignette(c, view);
}

}  // namespace tuft::sneak
