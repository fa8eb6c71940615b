// Wall and floor of the kitchen: drawn once for each size of the screen.
#include "art/decor.h"
#include "art/materials.h"
#include "art/sky.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

static constexpr double FLOOR = BOARD_Y + CELL_SIZE, FLOOR_END = BOARD_Y + ROWS * CELL_SIZE;
static constexpr double TILES = BOARD_Y - 38;  // the upper edge of the tiles on the wall

// ---- the wall

static void paint_bunting(Ctx& c, const Rect& view, double y) {
    static constexpr Colour FLAGS[] = {PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac};
    const auto string = [&](double x) { return y + 12 * std::sin(PI * (x - view.x) / view.w); };
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(WOOD);
    c.lineWidth = 1.4;
    c.beginPath();
    for (double x = view.x; x < view.right() + 8; x += 8) c.lineTo(x, string(x));
    c.stroke();
    int i = 0;
    for (double x = view.x + 14; x < view.right(); x += 30)
        cel_polygon(c, {{x - 9, string(x - 9)}, {x + 9, string(x + 9)}, {x, string(x) + 19}}, FLAGS[i++ % 4], 1.2);
}

static void paint_curtain(Ctx& c, double x, double side) {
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

static void paint_window(Ctx& c) {
    const Rect glass = {134, 68, 132, 76};
    soft_shadow(c, 200, 155, 76, 5, 0.14);
    cel_box(c, glass.expanded(7), 9, PALETTE.cream, 1.7);
    sunny_window(c, glass, 5, 4.6);
    for (const double side : {1.0, -1.0}) paint_curtain(c, 200 - 76 * side, side);
    cel_box(c, {112, 53, 176, 6}, 3, WOOD, 1.4);
    cel_box(c, {118, 149, 164, 8}, 4, "#F2D9BE", 1.5);
    house_plant(c, {160, 149}, {.size = 0.8});
    house_plant(c, {242, 149}, {.has_long_leaves = true, .pot = PALETTE.butter, .size = 0.75});
}

static void paint_shelves(Ctx& c, bool fridge_left, bool fridge_right) {
    constexpr double Y = 124;
    static constexpr Colour LIDS[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac}, INSIDE[] = {"#F7D9D3", "#F2C79A", "#D9EFD9", "#EEE0F2"};
    static constexpr Colour CUPS[] = {PALETTE.sky, PALETTE.rose, PALETTE.butter};
    if (fridge_left) wall_shelf(c, 56, 110, Y);
    else wall_shelf(c, 8, 110, Y);
    for (int i = fridge_left ? 2 : 0; i < 4; i++) jar(c, {23.0 + 24 * i, Y}, 22 + 5 * (i % 3), LIDS[i], INSIDE[i]);
    if (fridge_right) wall_shelf(c, 290, 344, Y);
    else wall_shelf(c, 290, 392, Y);
    for (int i = 0; i < (fridge_right ? 2 : 3); i++) mug(c, {303.0 + 25 * i, Y}, CUPS[i]);
    if (fridge_right) return;
    cel_box(c, {366, Y - 26, 20, 26}, 4, "#F7C7A8", 1.4);
    cel_box(c, {364, Y - 29, 24, 6}, 3, PALETTE.cream, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 376, Y - 14, 4);
}

// On wide screens the kitchen goes on: a dresser and pictures on one side, plants and a basket on the other.
static void paint_dresser(Ctx& c, double x) {
    soft_shadow(c, x, FLOOR + 6, 62, 7, 0.18);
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
    cel_box(c, {x - 56, 178, 112, FLOOR - 172}, 8, PALETTE.mint, 1.7);
    for (const double side : {-1.0, 1.0}) {
        cel_box(c, {x + 26 * side - 22, 190, 44, 46}, 5, "#CDEDDF", 1.3);
        fill_disc(c, PALETTE.butter_deep, {x + 9 * side, 213}, 2.6);
    }
}

static void paint_basket(Ctx& c, Vec2 foot) {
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

static void paint_round_rug(Ctx& c, Vec2 at) {
    cel_oval(c, at, 116, 54, "#F7CFC4", 1.6);
    const auto kept = c.scoped_save();
    c.setLineDash({7, 6});
    for (const double k : {0.9, 0.55}) ring(c, "rgba(229,138,140,.55)", 2, at, 116 * k, 54 * k);
}

static void paint_sides(Ctx& c, const Rect& view) {
    if (view.x > -150) return;
    const auto plant = [&](Vec2 feet, double size) {
        const auto kept = c.scoped_save();
        c.translate(feet.x, feet.y);
        c.scale(size);
        paint_plant(c, {0, 0});
    };
    framed_picture(c, {-118, 84, 44, 54}, PictureMotif::fish);
    paint_dresser(c, -200);
    plant({-300, FLOOR + 16}, 1.3);
    framed_picture(c, {-396, 76, 62, 48}, PictureMotif::hills, {.wood = WOOD});
    paint_round_rug(c, {-210, 500});
    paint_basket(c, {-210, 500});
    plant({-70, FLOOR_END - 10}, 1.2);

    framed_picture(c, {474, 80, 58, 46}, PictureMotif::fip, {.wood = PALETTE.butter});
    plant({520, FLOOR + 16}, 1.2);
    paint_dresser(c, 630);
    wall_clock(c, {760, 110}, 30);
    plant({760, FLOOR + 16}, 1.3);
    paint_round_rug(c, {610, 520});
    soft_shadow(c, 602, 524, 22, 6);
    line(c, PALETTE.lilac_deep, 2.4, {{616, 522}, {640, 536}, {650, 512}, {668, 526}});
    yarn_ball(c, {602, 505}, 20, PALETTE.lilac);
}

static void paint_wall(Ctx& c, const SneakRun& run, const Rect& view) {
    c.fillStyle = vertical_gradient(view.y, BOARD_Y, {{0, "#EED3C0"}, {0.5f, "#F6E3D3"}, {1, "#F8E9DC"}});
    c.fillRect(view.x, view.y, view.w, FLOOR - view.y);
    additive_glow(c, {200, 110}, 240, 130, "#FFE296", 0.22);
    if (view.y < -20) cel_box(c, {view.x - 6, view.y - 6, view.w + 12, 20}, 4, PALETTE.cream, 1.4);
    const bool tall = view.y < -30, fridge_left = run.kitchen.at({0, 0}) == Spot::fridge, fridge_right = run.kitchen.at({COLS - 1, 0}) == Spot::fridge;
    paint_bunting(c, view, tall ? view.y + 86 : 46);
    paint_window(c);
    paint_shelves(c, fridge_left, fridge_right);
    if (view.y < -40) wall_clock(c, {325, 79}, 15.5, PALETTE.mint);  // between the flags and the mugs

    fill_box(c, "#FBF3EA", {view.x, TILES, view.w, BOARD_Y - TILES + 8}, 0);
    wall_tiles(c, {view.x, TILES + 4, view.w, BOARD_Y - TILES}, {25, 14}, 2, "#CBEADB");
    cel_box(c, {view.x - 6, BOARD_Y + 4, view.w + 12, 6}, 3, PALETTE.cream, 1.2);
    cel_box(c, {view.x - 6, FLOOR - 12, view.w + 12, 14}, 3, PALETTE.cream, 1.4);
    cel_box(c, {view.x - 6, TILES - 2, view.w + 12, 6}, 3, PALETTE.cream, 1.2);
}

// ---- the floor

static void paint_boards(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(FLOOR, view.bottom(), {{0, "#E9BC97"}, {1, "#E0A884"}});
    c.fillRect(view.x, FLOOR, view.w, view.bottom() - FLOOR);
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(201,138,106,.45)";
    c.lineWidth = 1.2;
    c.beginPath();
    int row = 0;
    for (double y = FLOOR; y < view.bottom(); y += 24, row++) {
        polyline_path(c, {{view.x, y}, {view.right(), y}});
        for (double x = snapped_down(view.x, 130) + 47 * (row % 3); x < view.right(); x += 130) polyline_path(c, {{x, y}, {x, y + 24}});
    }
    c.stroke();
}

static void paint_tiles(Ctx& c) {
    soft_shadow(c, 200, FLOOR_END + 4, 204, 6, 0.14);
    cel_box(c, {-5, FLOOR - 4, 410, FLOOR_END - FLOOR + 9}, 9, "#F1E4D8", 1.5);
    for (int i = COLS; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const Vec2 at = middle_of(cell) - Vec2{CELL_SIZE / 2, CELL_SIZE / 2};
        CanvasGradient glaze = c.createLinearGradient(at.x, at.y, at.x + CELL_SIZE, at.y + CELL_SIZE);
        const bool mint = (cell.x + cell.y) % 2;
        glaze.addColorStop(0, mint ? Colour("#DBF1E7") : Colour("#FFF8EF"));
        glaze.addColorStop(1, mint ? Colour("#C6E6D7") : Colour("#F6EADD"));
        c.fillStyle = glaze;
        fill_box(c, {at.x + 1, at.y + 1, CELL_SIZE - 2, CELL_SIZE - 2}, 6);
        fill_box(c, "rgba(255,255,255,.55)", {at.x + 7, at.y + 5, 20, 3}, 1.5);
    }
    // the counter's shadow
    c.fillStyle = vertical_gradient(FLOOR, FLOOR + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(-5, FLOOR, 410, 14);
}

static void paint_rug(Ctx& c, const Block& table) {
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

static void paint_runner(Ctx& c, const SneakRun& run, const Rect& view) {
    const double x = middle_of(run.kitchen.door).x;
    cel_box(c, {x - 30, FLOOR_END - 14, 60, view.bottom() - FLOOR_END + 40}, 6, PALETTE.rose, 1.4, [&](Ctx& c) {
        for (double y = FLOOR_END + 14; y < view.bottom() + 20; y += 16) fill_box(c, PALETTE.cream, {x - 32, y, 64, 5}, 0);
    });
}

// What stands beside the way in, where there is room.
static void paint_entrance(Ctx& c, const SneakRun& run, const Rect& view) {
    if (view.bottom() < FLOOR_END + 40) return;
    const double y = FLOOR_END + std::min(64.0, view.bottom() - FLOOR_END - 12), left = run.kitchen.door.x < 4 ? 330 : 34;
    soft_shadow(c, left + 14, y, 34, 5, 0.18);
    for (const double boot : {left - 8, left + 8}) {
        cel_box(c, {boot - 6, y - 27, 12, 22}, 4, PALETTE.mint, 1.4);
        cel_box(c, {boot - 6, y - 10, 17, 10}, 5, PALETTE.mint, 1.4);
        cel_box(c, {boot - 7, y - 29, 14, 5}, 2.5, PALETTE.mint_deep, 1.2);
    }
    const double pot_x = left + 38;
    const auto kept = c.scoped_save();
    c.translate(pot_x, y - 14);
    c.rotate(0.16);  // an umbrella leans in the pot
    c.beginPath();
    c.moveTo(0, -18);
    c.lineTo(0, -30);
    c.quadraticCurveTo(0, -37, 7, -36);
    stroke_outlined(c, WOOD_DEEP, 3.2, 1.2);
    cel_polygon(c, {{-3, -23}, {3, -23}, {8, 4}, {-8, 4}}, PALETTE.rose_deep, 1.4);
    line(c, "rgba(255,246,236,.6)", 1.4, {{-1, -20}, {-2, 2}});
    c.rotate(-0.16);
    pot(c, {0, 14}, 26, 22, PALETTE.lilac);
}

static void paint_mat(Ctx& c, Vec2 at) {
    cel_box(c, {at.x - 24, at.y - 17, 48, 36}, 7, PALETTE.rose_deep, 1.5);
    fill_box(c, PALETTE.rose, {at.x - 19, at.y - 12, 38, 26}, 5);
    c.fillStyle = PALETTE.cream;
    heart(c, at.x, at.y - 3, 7);
}

void paint_room(Ctx& c, const SneakRun& run) {
    const Rect view = run.fit.view.expanded(4);  // as far as it shakes
    paint_wall(c, run, view);
    paint_boards(c, view);
    paint_counter(c, run, view);
    paint_sides(c, view);
    paint_runner(c, run, view);
    paint_tiles(c);
    paint_entrance(c, run, view);
    for (const Block& table : run.kitchen.tables) paint_rug(c, table);
    paint_mat(c, middle_of(run.kitchen.door));
    vignette(c, view);
}

}  // namespace tuft::sneak
