// The sunny room: drawn once for each size of the screen.
#include <algorithm>

#include "art/materials.h"
#include "art/toys.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr Colour FRAME_WHITE = "#F7EBDC", RAIL = "#E2B48C";
static constexpr double WINDOW_FOOT = 176, BOARD_W = 6 * CELL_SIZE, BOARD_H = 8 * CELL_SIZE;

// ---- windows

static void paint_sun(Ctx& c, Vec2 at, double r) {
    sun_glow(c, at, 3.6 * r, 0.9);
    c.strokeStyle = "#FFE27E";
    c.lineWidth = 0.18 * r;
    c.beginPath();
    for (int i = 0; i < 10; i++) {
        const Vec2 way = {std::cos(i * TAU / 10), std::sin(i * TAU / 10)};
        c.moveTo(at.x + 1.33 * r * way.x, at.y + 1.33 * r * way.y);
        c.lineTo(at.x + 1.73 * r * way.x, at.y + 1.73 * r * way.y);
    }
    c.stroke();
    fill_oval(c, "#FFE27E", {at.x, at.y}, r, r);
    fill_oval(c, "#FFF9D6", {at.x - 0.06 * r, at.y - 0.06 * r}, 0.84 * r, 0.84 * r);
}

static void hill(Ctx& c, const Rect& glass, double y, double bump, double shift, Colour colour) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(glass.x - 4, glass.bottom() + 4);
    for (double x = -4; x <= glass.w + 4; x += 4) c.lineTo(glass.x + x, y - 7 * std::sin((x + shift) / 34) - 1.6 * std::abs(std::sin((x + shift) * PI / bump)));
    c.lineTo(glass.right() + 4, glass.bottom() + 4);
    c.fill();
}

// The garden behind a window; `which` tells the windows apart.
static void paint_garden(Ctx& c, const Rect& glass, int which, bool sun_at_the_right) {
    c.fillStyle = "rgba(255,255,255,.85)";
    const Vec2 cloud = {glass.x + (sun_at_the_right ? 10 : 62 + 7 * which), glass.bottom() - 60 + 6 * which};
    fill_disc(c, cloud, 9);
    fill_disc(c, cloud + Vec2{12, -5}, 11);
    fill_disc(c, cloud + Vec2{24, 0}, 8);
    fill_box(c, {cloud.x, cloud.y, 24, 8.5}, 4);
    hill(c, glass, glass.bottom() - 26, 12, 40.0 * which, "#A9D89A");
    hill(c, glass, glass.bottom() - 12, 10, 70 + 55.0 * which, "#8CCB86");
    static constexpr Colour FLOWERS[] = {PALETTE.rose, PALETTE.butter, "#FFFFFF", PALETTE.lilac};
    for (int i = 0; i < 12; i++) {
        const double x = std::fmod(7 + 37.0 * i + 19 * which, glass.w - 8) + 4;
        const double y = glass.bottom() - 4 - std::fmod(5.0 * i + 3 * which, 13);
        fill_oval(c, FLOWERS[i % 4], {glass.x + x, y}, 2.4, 2.4);
    }
}

static void paint_window(Ctx& c, const Rect& glass, int which, const SunbeamRun& run) {
    const Rect frame = glass.expanded(5);
    soft_shadow(c, frame.centre().x, frame.bottom() + 3, frame.w / 2, 5, 0.14);
    cel_box(c, frame, 10, FRAME_WHITE);
    {
        const auto kept = c.scoped_save();
        c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9ED3F0"}, {1, "#D6EEF9"}});
        fill_box(c, glass, 7);
        c.clip();
        bool sun_at_the_right = false;
        for (const SunSource& sun : run.board.sources) {
            const double x = cell_px(sun.at).x;
            if (sun.d != Direction::down || !glass.contains({x, glass.y})) continue;
            paint_sun(c, {x, glass.y + 28}, 15);
            sun_at_the_right = x > glass.centre().x;
        }
        paint_garden(c, glass, which, sun_at_the_right);
        c.fillStyle = "rgba(255,255,255,.4)";
        c.beginPath();
        c.moveTo(glass.right() - 6, glass.y);
        c.lineTo(glass.right() - 30, glass.y);
        c.lineTo(glass.right(), glass.y + 34);
        c.lineTo(glass.right(), glass.y + 8);
        c.fill();
    }
    c.strokeStyle = FRAME_WHITE;
    c.lineWidth = 5;
    c.beginPath();
    c.moveTo(glass.centre().x, glass.y + 2);
    c.lineTo(glass.centre().x, glass.bottom() - 2);
    c.moveTo(glass.x + 2, glass.y + 0.38 * glass.h);
    c.lineTo(glass.right() - 2, glass.y + 0.38 * glass.h);
    c.stroke();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 7);
    c.strokeStyle = outline_colour(FRAME_WHITE);
    c.lineWidth = 1.3;
    c.stroke();
}

// A sun beside the board has a small window of its own in that wall.
static void paint_side_window(Ctx& c, const SunSource& sun) {
    const double y = cell_px(sun.at).y, x = sun.d == Direction::right ? BOARD_X - 23 : BOARD_X + BOARD_W + 3;
    const Rect glass = {x + 3, y - 26, 14, 52};
    cel_box(c, {x, y - 30, 20, 60}, 5, FRAME_WHITE, 1.5);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9ED3F0"}, {1, "#D6EEF9"}});
    fill_box(c, glass, 4);
    sun_glow(c, {x + 10, y}, 40, 0.7);
    fill_oval(c, "#FFE9A0", {x + 10, y}, 6, 9);
    fill_oval(c, "#FFF8D8", {x + 10, y}, 4.5, 7);
}

// ---- what hangs over them

static void paint_planter(Ctx& c, double x, double rail, Colour pot, double longer) {
    const double y = rail + 46;
    c.strokeStyle = "#D9BFA0";
    c.lineWidth = 1.5;
    c.beginPath();
    for (const double side : {-1.0, 1.0}) {
        c.moveTo(x, rail);
        c.lineTo(x + 13 * side, y);
    }
    c.stroke();
    for (int i = 0; i < 6; i++) {
        const double side = i < 3 ? -1 : 1, out = 5 + 4 * (i % 3), length = 22 + 8 * ((i + 1) % 3) + longer;
        const Colour green = i % 2 ? "#7FC29F" : PALETTE.mint_deep;
        line(c, green, 1.8, {{x + side * 0.6 * out, y}, {x + side * (out + 7), y + 4}, {x + side * (out + 5), y + length}});
        for (double along = 8; along <= length; along += 8) {
            const double turn = side * (std::fmod(along, 16) < 8 ? 0.7 : -0.5);
            fill_oval(c, green, {x + side * (out + 5) + 2.4 * turn, y + along}, 2.6, 4.2, -turn);
        }
    }
    const auto bowl = [&](Ctx& c) {
        c.moveTo(x - 15, y - 2);
        c.lineTo(x + 15, y - 2);
        c.bezierCurveTo(x + 14, y + 16, x - 14, y + 16, x - 15, y - 2);
        c.closePath();
    };
    cel(c, bowl, pot, y - 2, y + 12, 1.5);
}

static void paint_wall(Ctx& c, const SunbeamRun& run) {
    const Rect& view = run.fit.view;
    c.fillStyle = vertical_gradient(view.y, BOARD_Y, {{0, "#FFF4D6"}, {1, "#FFEBC0"}});
    c.fillRect(view.x - 2, view.y - 2, view.w + 4, BOARD_Y - view.y + 2);
    c.fillStyle = "rgba(242,181,68,.07)";
    for (double x = 28 * std::floor(view.x / 28); x < view.right(); x += 28) c.fillRect(x, view.y - 2, 12, BOARD_Y - view.y + 2);

    const double top = std::min(58.0, std::max(view.y + 78, -40.0));
    // Three over the board; wide screens show more, in pairs.
    const auto window = [&](double x, int which) { paint_window(c, {x + 4, top, 2 * CELL_SIZE - 8, WINDOW_FOOT - top}, which, run); };
    for (int i = 0; i < 3; i++) window(BOARD_X + 2 * i * CELL_SIZE, i);
    for (const double x : {-660.0, -300.0, 468.0, 828.0})
        if (x + 4 * CELL_SIZE > view.x && x < view.right())
            for (int i = 0; i < 2; i++) window(x + 2 * i * CELL_SIZE, i);
    cel_box(c, {view.x - 6, top - 15, view.w + 12, 7}, 4, RAIL, 1.5);
    paint_planter(c, BOARD_X + 2 * CELL_SIZE, top - 9, "#E59B74", 0);
    paint_planter(c, BOARD_X + 4 * CELL_SIZE, top - 9, PALETTE.rose, 5);
    for (const double x : {-184.0, 584.0})
        if (x + 30 > view.x && x - 30 < view.right()) paint_planter(c, x, top - 9, x < 0 ? PALETTE.lilac : PALETTE.mint, 3);
    cel(c, [&](Ctx& c) { c.rect(view.x - 4, BOARD_Y - 14, view.w + 8, 14); }, FRAME_WHITE, BOARD_Y - 14, BOARD_Y, 1.5);
}

// ---- the floor

void paint_tiles(Ctx& c, const BoardLayout& layout) {
    const double cell_size = layout.cell_size;
    const Rect area = layout.area();
    for (int y = 0; y < layout.rows; y++)
        for (int x = 0; x < layout.cols; x++) {
            const Vec2 at = layout.to_stage({double(x), double(y)});
            c.fillStyle = (x + y) % 2 ? TILE_2 : TILE;
            c.fillRect(at.x, at.y, cell_size, cell_size);
            c.fillStyle = "rgba(255,250,235,.4)";
            fill_box(c, {at.x + 5, at.y + 5, 0.42 * cell_size, 3}, 1.5);
        }
    c.strokeStyle = GROUT;
    c.lineWidth = 1.6;
    c.beginPath();
    for (int column = 0; column <= layout.cols; column++) {
        const double x = area.x + column * cell_size;
        polyline_path(c, {{x, area.y}, {x, area.bottom()}});
    }
    for (int row = 0; row <= layout.rows; row++) {
        const double y = area.y + row * cell_size;
        polyline_path(c, {{area.x, y}, {area.right(), y}});
    }
    c.stroke();
}

static void paint_rug(Ctx& c, Vec2 at, double rx, double ry, Colour colour) {
    fill_oval(c, shadow_colour(0.1), at + Vec2{0, 3}, rx + 1, ry + 1);
    cel_oval(c, at, rx, ry, colour, 1.5);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 0.84 * rx, 0.7 * ry, 0, 0, TAU); }, "rgba(255,246,236,.7)", 2, 6, 6);
    ring(c, "rgba(201,144,108,.45)", 2, at, 0.6 * rx, 0.45 * ry);
}

// In front of the board: floorboards with a rug, as far down as the screen goes.
static void paint_front(Ctx& c, const Rect& view) {
    const double top = BOARD_Y + BOARD_H, bottom = view.bottom() + 2;
    c.fillStyle = "#EFD2A6";
    c.fillRect(view.x - 2, top, view.w + 4, bottom - top);
    c.strokeStyle = "rgba(201,144,108,.25)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double y = top + 22; y < bottom; y += 14) polyline_path(c, {{view.x - 2, y}, {view.right() + 2, y}});
    c.stroke();
    cel(c, [&](Ctx& c) { c.rect(view.x - 4, top, view.w + 8, 8); }, RAIL, top, top + 8, 1.3);

    const Vec2 rug = {200, top + 37};
    paint_rug(c, rug, 100, 20, "#E9C79A");
    soft_shadow(c, rug.x, rug.y + 1, 15, 5, 0.2);
    toy_mouse(c, rug + Vec2{0, 1}, 1, -1);
}

// What stands beside the board where the screen is wide: beyond the light's ends, and nearer things later.
static constexpr struct {
    Kind kind;
    Vec2 at;  // below the wall
    double size;
} FURNITURE[] = {
    {Kind::fern,      {-420, 70}, 1.5},  {Kind::fern,      {820, 70}, 1.5},
    {Kind::sideboard, {-242, 50}, 1.7},  {Kind::sideboard, {640, 50}, 1.7},
    {Kind::plant,     {-150, 56}, 1.3},  {Kind::books,     {548, 56}, 1.4},
    {Kind::fern,      {-34, 70}, 1.3},   {Kind::fern,      {434, 70}, 1.3},
    {Kind::chair,     {-232, 262}, 1.7}, {Kind::pouffe,    {572, 266}, 1.6},
    {Kind::books,     {-146, 290}, 1.3}, {Kind::chair,     {684, 272}, 1.7},
    {Kind::plant,     {-420, 400}, 1.5}, {Kind::plant,     {820, 400}, 1.5},
};

// Beside the tiles the floor is of wood.
static void paint_sides(Ctx& c, const Rect& view) {
    c.fillStyle = "#F8E4BC";
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, BOARD_H);
    c.strokeStyle = "rgba(201,144,108,.16)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = BOARD_X - CELL_SIZE / 2; x > view.x; x -= CELL_SIZE / 2)
        for (const double line : {x, 400 - x}) polyline_path(c, {{line, BOARD_Y}, {line, BOARD_Y + BOARD_H}});
    c.stroke();
    if (view.x > -70) return;
    for (const double x : {-200.0, 630.0})
        paint_rug(c, {x, BOARD_Y + 280}, 136, 54, x < 0 ? PALETTE.rose : PALETTE.mint);
    for (const auto& [kind, at, size] : FURNITURE) {
        if (at.x + 50 * size < view.x || at.x - 50 * size > view.right()) continue;
        const auto kept = c.scoped_save();
        c.translate(at.x, BOARD_Y + at.y);
        c.scale(size);
        paint_thing(c, {.kind = kind}, {.t = at.x});
    }
}

void paint_room(Ctx& c, const SunbeamRun& run) {
    const Rect& view = run.fit.view;
    paint_wall(c, run);
    paint_sides(c, view);
    paint_tiles(c, BOARD_LAYOUT);
    // the sill's shadow
    c.fillStyle = vertical_gradient(BOARD_Y, BOARD_Y + 22, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, 22);
    paint_front(c, view);
    for (const SunSource& sun : run.board.sources)
        if (sun.d != Direction::down) paint_side_window(c, sun);
    c.fillStyle = "rgba(140,95,140,.13)";  // the shade that the sunbeam stands out from
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, view.bottom() - BOARD_Y + 2);
    vignette(c, view, 0.22);
}

}  // namespace tuft::sunbeam
