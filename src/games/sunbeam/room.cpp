// Draws the sunny room: the wall with its windows, the floor, and furniture on wide screens. It never moves.
#include <algorithm>

#include "art/materials.h"
#include "art/toys.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr Colour FRAME_WHITE = "#F7EBDC", RAIL = "#E2B48C";
static constexpr double WINDOW_BOTTOM = 176;
static constexpr double BOARD_W = BOARD_LAYOUT.cols * CELL_SIZE, BOARD_H = BOARD_LAYOUT.rows * CELL_SIZE;

// ---- windows

static void sun_in_sky(Ctx& c, Vec2 at, double r) {
    draw_sun_glow(c, at, 3.6 * r, 0.9);
    // rays
    c.strokeStyle = "#FFE27E";
    c.lineWidth = 0.18 * r;
    c.beginPath();
    for (int i = 0; i < 10; i++) {
        const Vec2 ray = {std::cos(i * TAU / 10), std::sin(i * TAU / 10)};
        c.moveTo(at.x + 1.33 * r * ray.x, at.y + 1.33 * r * ray.y);
        c.lineTo(at.x + 1.73 * r * ray.x, at.y + 1.73 * r * ray.y);
    }
    c.stroke();
    fill_oval(c, "#FFE27E", {at.x, at.y}, r, r);
    fill_oval(c, "#FFF9D6", {at.x - 0.06 * r, at.y - 0.06 * r}, 0.84 * r, 0.84 * r);
}

struct HillShape {
    double y;           // average height of the ridge, in stage units
    double bush_width;  // width of the small round bushes along the ridge
    double shift;       // moves the hill's waves to the left
};
static void hill(Ctx& c, const Rect& glass, const HillShape& shape, Colour colour) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(glass.x - 4, glass.bottom() + 4);
    for (double x = -4; x <= glass.w + 4; x += 4) {
        const double wave = 7 * std::sin((x + shape.shift) / 34);
        const double bush = 1.6 * std::abs(std::sin((x + shape.shift) * PI / shape.bush_width));
        c.lineTo(glass.x + x, shape.y - wave - bush);
    }
    c.lineTo(glass.right() + 4, glass.bottom() + 4);
    c.fill();
}

static void cloud(Ctx& c, Vec2 at) {
    c.fillStyle = "rgba(255,255,255,.85)";
    fill_disc(c, at, 9);
    fill_disc(c, at + Vec2{12, -5}, 11);
    fill_disc(c, at + Vec2{24, 0}, 8);
    fill_box(c, {at.x, at.y, 24, 8.5}, 4);
}

// Draws the garden that is seen through a window. `seed` makes the windows differ.
static void garden(Ctx& c, const Rect& glass, int seed, bool has_sun_on_right) {
    const double cloud_x = has_sun_on_right ? 10 : 62 + 7 * seed;
    cloud(c, {glass.x + cloud_x, glass.bottom() - 60 + 6 * seed});
    hill(c, glass, {.y = glass.bottom() - 26, .bush_width = 12, .shift = 40.0 * seed}, "#A9D89A");
    hill(c, glass, {.y = glass.bottom() - 12, .bush_width = 10, .shift = 70 + 55.0 * seed}, "#8CCB86");
    static constexpr Colour FLOWERS[] = {PALETTE.rose, PALETTE.butter, "#FFFFFF", PALETTE.lilac};
    for (int i = 0; i < 12; i++) {
        const double x = std::fmod(7 + 37.0 * i + 19 * seed, glass.w - 8) + 4;
        const double y = glass.bottom() - 4 - std::fmod(5.0 * i + 3 * seed, 13);
        fill_oval(c, FLOWERS[i % 4], {glass.x + x, y}, 2.4, 2.4);
    }
}

// Draws the sky, the garden and a reflection, clipped to the glass of a window. A window above the column into which a
// sun shines also shows that sun.
static void window_view(Ctx& c, const Rect& glass, int seed, const SunbeamRun& run) {
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9ED3F0"}, {1, "#D6EEF9"}});
    fill_box(c, glass, 7);
    c.clip();
    bool has_sun_on_right = false;
    for (const Sun& sun : run.board.suns) {
        const double x = centre_on_stage(sun.at).x;
        const bool is_in_window = sun.direction == Direction::down && glass.contains({x, glass.y});
        if (!is_in_window) continue;
        sun_in_sky(c, {x, glass.y + 28}, 15);
        has_sun_on_right = x > glass.centre().x;
    }
    garden(c, glass, seed, has_sun_on_right);

    c.fillStyle = "rgba(255,255,255,.4)";
    c.beginPath();
    c.moveTo(glass.right() - 6, glass.y);
    c.lineTo(glass.right() - 30, glass.y);
    c.lineTo(glass.right(), glass.y + 34);
    c.lineTo(glass.right(), glass.y + 8);
    c.fill();
}

static void window(Ctx& c, const Rect& glass, int seed, const SunbeamRun& run) {
    const Rect frame = glass.expanded(5);
    soft_shadow(c, frame.centre().x, frame.bottom() + 3, frame.w / 2, 5, 0.14);
    cel_box(c, frame, 10, FRAME_WHITE);
    window_view(c, glass, seed, run);
    // glazing bars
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

// Draws a small window in the wall to the left or right of the board, for a sun that shines from there.
static void side_window(Ctx& c, const Sun& sun) {
    const bool is_on_left = sun.direction == Direction::right;
    const double x = is_on_left ? BOARD_X - 23 : BOARD_X + BOARD_W + 3;
    const double y = centre_on_stage(sun.at).y;
    const Rect glass = {x + 3, y - 26, 14, 52};
    cel_box(c, {x, y - 30, 20, 60}, 5, FRAME_WHITE, 1.5);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#9ED3F0"}, {1, "#D6EEF9"}});
    fill_box(c, glass, 4);
    draw_sun_glow(c, {x + 10, y}, 40, 0.7);
    fill_oval(c, "#FFE9A0", {x + 10, y}, 6, 9);
    fill_oval(c, "#FFF8D8", {x + 10, y}, 4.5, 7);
}

// ---- hanging plants

struct HangingPlant {
    double x;
    double rail_y;            // y of the rail from which it hangs
    Colour pot;
    double extra_length = 0;  // makes its tendrils longer
};
static void tendrils(Ctx& c, Vec2 pot, double extra_length) {
    for (int i = 0; i < 6; i++) {
        const double x = pot.x, y = pot.y;
        const double side = i < 3 ? -1 : 1, out = 5 + 4 * (i % 3), length = 22 + 8 * ((i + 1) % 3) + extra_length;
        const Colour green = i % 2 ? "#7FC29F" : PALETTE.mint_deep;
        const Vec2 start = {x + side * 0.6 * out, y};
        const Vec2 bend = {x + side * (out + 7), y + 4};
        const Vec2 end = {x + side * (out + 5), y + length};
        line(c, green, 1.8, {start, bend, end});
        // leaves, to the left and right in turn
        for (double along = 8; along <= length; along += 8) {
            const double turn = side * (std::fmod(along, 16) < 8 ? 0.7 : -0.5);
            fill_oval(c, green, {x + side * (out + 5) + 2.4 * turn, y + along}, 2.6, 4.2, -turn);
        }
    }
}

static void hanging_plant(Ctx& c, const HangingPlant& plant) {
    const double x = plant.x, y = plant.rail_y + 46;
    // two cords
    c.strokeStyle = "#D9BFA0";
    c.lineWidth = 1.5;
    c.beginPath();
    for (const double side : {-1.0, 1.0}) {
        c.moveTo(x, plant.rail_y);
        c.lineTo(x + 13 * side, y);
    }
    c.stroke();
    tendrils(c, {x, y}, plant.extra_length);
    const auto bowl = [&](Ctx& c) {
        c.moveTo(x - 15, y - 2);
        c.lineTo(x + 15, y - 2);
        c.bezierCurveTo(x + 14, y + 16, x - 14, y + 16, x - 15, y - 2);
        c.closePath();
    };
    cel(c, bowl, plant.pot, y - 2, y + 12, 1.5);
}

// ---- the wall

static void wallpaper(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(view.y, BOARD_Y, {{0, "#FFF4D6"}, {1, "#FFEBC0"}});
    c.fillRect(view.x - 2, view.y - 2, view.w + 4, BOARD_Y - view.y + 2);
    // stripes
    c.fillStyle = "rgba(242,181,68,.07)";
    for (double x = 28 * std::floor(view.x / 28); x < view.right(); x += 28) {
        c.fillRect(x, view.y - 2, 12, BOARD_Y - view.y + 2);
    }
}

// Draws three windows above the board. Wide screens show more windows beside them, in pairs.
static void windows(Ctx& c, const SunbeamRun& run, double top) {
    constexpr double WINDOW_SPACING = 2 * CELL_SIZE;
    const auto window_at = [&](double x, int seed) {
        window(c, {x + 4, top, WINDOW_SPACING - 8, WINDOW_BOTTOM - top}, seed, run);
    };
    for (int i = 0; i < 3; i++) window_at(BOARD_X + i * WINDOW_SPACING, i);

    const Rect& view = run.fit.view;
    for (const double x : {-660.0, -300.0, 468.0, 828.0}) {
        const bool is_visible = x + 2 * WINDOW_SPACING > view.x && x < view.right();
        if (!is_visible) continue;
        for (int i = 0; i < 2; i++) window_at(x + i * WINDOW_SPACING, i);
    }
}

static void hanging_plants(Ctx& c, const Rect& view, double rail_y) {
    hanging_plant(c, {.x = BOARD_X + 2 * CELL_SIZE, .rail_y = rail_y, .pot = "#E59B74"});
    hanging_plant(c, {.x = BOARD_X + 4 * CELL_SIZE, .rail_y = rail_y, .pot = PALETTE.rose, .extra_length = 5});
    for (const double x : {-184.0, 584.0}) {
        const bool is_visible = x + 30 > view.x && x - 30 < view.right();
        if (!is_visible) continue;
        const Colour pot = x < 0 ? PALETTE.lilac : PALETTE.mint;
        hanging_plant(c, {.x = x, .rail_y = rail_y, .pot = pot, .extra_length = 3});
    }
}

static void wall(Ctx& c, const SunbeamRun& run) {
    const Rect& view = run.fit.view;
    wallpaper(c, view);
    // The taller the screen, the taller the windows, within limits.
    const double windows_top = std::min(58.0, std::max(view.y + 78, -40.0));
    windows(c, run, windows_top);
    cel_box(c, {view.x - 6, windows_top - 15, view.w + 12, 7}, 4, RAIL, 1.5);
    hanging_plants(c, view, windows_top - 9);
    // the sill
    const double sill_top = BOARD_Y - 14;
    cel(c, [&](Ctx& c) { c.rect(view.x - 4, sill_top, view.w + 8, 14); }, FRAME_WHITE, sill_top, BOARD_Y, 1.5);
}

// ---- the floor

void draw_tiles(Ctx& c, const BoardLayout& layout) {
    const double cell_size = layout.cell_size;
    const Rect area = layout.area();
    for (int y = 0; y < layout.rows; y++) {
        for (int x = 0; x < layout.cols; x++) {
            const Vec2 at = layout.to_stage({double(x), double(y)});
            c.fillStyle = (x + y) % 2 ? DARK_TILE : TILE;
            c.fillRect(at.x, at.y, cell_size, cell_size);
            c.fillStyle = "rgba(255,250,235,.4)";  // a reflection
            fill_box(c, {at.x + 5, at.y + 5, 0.42 * cell_size, 3}, 1.5);
        }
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

// Draws an oval rug around `at`, with the radii `rx` and `ry`.
static void rug(Ctx& c, Vec2 at, double rx, double ry, Colour colour) {
    fill_oval(c, shadow_colour(0.1), at + Vec2{0, 3}, rx + 1, ry + 1);
    cel_oval(c, at, rx, ry, colour, 1.5);
    const auto seam = [=](Ctx& c) { c.ellipse(at.x, at.y, 0.84 * rx, 0.7 * ry, 0, 0, TAU); };
    stitches(c, seam, "rgba(255,246,236,.7)", 2, 6, 6);
    ring(c, "rgba(201,144,108,.45)", 2, at, 0.6 * rx, 0.45 * ry);
}

// Draws the wooden floor in front of the board, with a rug and a toy mouse.
static void front_floor(Ctx& c, const Rect& view) {
    const double top = BOARD_Y + BOARD_H, bottom = view.bottom() + 2;
    c.fillStyle = "#EFD2A6";
    c.fillRect(view.x - 2, top, view.w + 4, bottom - top);
    // gaps between the floorboards
    c.strokeStyle = "rgba(201,144,108,.25)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double y = top + 22; y < bottom; y += 14) polyline_path(c, {{view.x - 2, y}, {view.right() + 2, y}});
    c.stroke();
    cel(c, [&](Ctx& c) { c.rect(view.x - 4, top, view.w + 8, 8); }, RAIL, top, top + 8, 1.3);

    const Vec2 middle = {200, top + 37};
    rug(c, middle, 100, 20, "#E9C79A");
    soft_shadow(c, middle.x, middle.y + 1, 15, 5, 0.2);
    toy_mouse(c, middle + Vec2{0, 1}, 1, -1);
}

// Furniture beside the board, which only wide screens show. It is listed from back to front.
static constexpr struct {
    ThingKind kind;
    Vec2 at;  // middle of its foot; y is measured from the wall
    double scale;
} FURNITURE[] = {
    {ThingKind::fern,      {-420, 70}, 1.5},  {ThingKind::fern,      {820, 70}, 1.5},
    {ThingKind::sideboard, {-242, 50}, 1.7},  {ThingKind::sideboard, {640, 50}, 1.7},
    {ThingKind::plant,     {-150, 56}, 1.3},  {ThingKind::books,     {548, 56}, 1.4},
    {ThingKind::fern,      {-34, 70}, 1.3},   {ThingKind::fern,      {434, 70}, 1.3},
    {ThingKind::chair,     {-232, 262}, 1.7}, {ThingKind::pouffe,    {572, 266}, 1.6},
    {ThingKind::books,     {-146, 290}, 1.3}, {ThingKind::chair,     {684, 272}, 1.7},
    {ThingKind::plant,     {-420, 400}, 1.5}, {ThingKind::plant,     {820, 400}, 1.5},
};

static void furniture(Ctx& c, const Rect& view) {
    for (const auto& [kind, at, scale] : FURNITURE) {
        const bool is_visible = at.x + 50 * scale >= view.x && at.x - 50 * scale <= view.right();
        if (!is_visible) continue;
        const auto kept = c.scoped_save();
        c.translate(at.x, BOARD_Y + at.y);
        c.scale(scale);
        draw_thing(c, {.kind = kind}, {.t = at.x});  // the time makes the leaves of each plant lean differently
    }
}

// Draws the wooden floor to the left and right of the board, with rugs and furniture on wide screens.
static void side_floors(Ctx& c, const Rect& view) {
    c.fillStyle = "#F8E4BC";
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, BOARD_H);
    // gaps between the floorboards, mirrored on the other side of the stage
    c.strokeStyle = "rgba(201,144,108,.16)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = BOARD_X - CELL_SIZE / 2; x > view.x; x -= CELL_SIZE / 2) {
        for (const double gap_x : {x, 400 - x}) polyline_path(c, {{gap_x, BOARD_Y}, {gap_x, BOARD_Y + BOARD_H}});
    }
    c.stroke();

    const bool is_wide = view.x <= -70;
    if (!is_wide) return;
    rug(c, {-200, BOARD_Y + 280}, 136, 54, PALETTE.rose);
    rug(c, {630, BOARD_Y + 280}, 136, 54, PALETTE.mint);
    furniture(c, view);
}

static void sill_shadow(Ctx& c, const Rect& view) {
    c.fillStyle = vertical_gradient(BOARD_Y, BOARD_Y + 22, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, 22);
}

void draw_room(Ctx& c, const SunbeamRun& run) {
    const Rect& view = run.fit.view;
    wall(c, run);
    side_floors(c, view);
    draw_tiles(c, BOARD_LAYOUT);
    sill_shadow(c, view);
    front_floor(c, view);
    for (const Sun& sun : run.board.suns)
        if (sun.direction != Direction::down) side_window(c, sun);
    // Darken the floor a little, so that the sunbeam stands out.
    c.fillStyle = "rgba(140,95,140,.13)";
    c.fillRect(view.x - 2, BOARD_Y, view.w + 4, view.bottom() - BOARD_Y + 2);
    vignette(c, view, 0.22);
}

}  // namespace tuft::sunbeam
