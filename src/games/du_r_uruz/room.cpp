// The front hall, where parcels arrive: drawn once for each size of the screen.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/light.h"
#include "art/materials.h"
#include "art/surfaces.h"
#include "art/toys.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

static constexpr double FOOT = BOARD_Y - 12, DOOR_TOP = 62;  // of the wall, and of what stands in it
static constexpr Colour DOOR = "#9FBBD0", TRIM = "#FFF3E4", WOOD = "#E2B48C";
static constexpr WallpaperLook PAPER = {WallMotif::sprig, "#FBEBD6", "#F3D9BE", "#BFE5D3", "#B5DCC6"};

static void paint_door(Ctx& c) {
    constexpr double top = DOOR_TOP;
    soft_shadow(c, 200, FOOT + 3, 66, 6, 0.2);
    cel_box(c, {142, top, 116, FOOT - top + 4}, 8, TRIM, 1.7);
    const Rect door = {151, top + 9, 98, FOOT - top - 7};
    cel_box(c, door, 5, DOOR, 1.7);

    const Rect glass = {166, top + 20, 68, 46};
    cel_box(c, glass.expanded(4), 9, mix(DOOR, "#FFFFFF", 0.35), 1.4);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#FFF6DE"}, {1, "#CBE6F2"}});
    fill_box(c, glass, 6);
    fill_disc(c, "rgba(255,226,140,.8)", {218, glass.y + 15}, 8);
    for (int i = 0; i < 40; i++)  // frosted
        fill_disc(c, "rgba(255,255,255,.75)", {glass.x + 4 + std::fmod(23.0 * i, 60), glass.y + 4 + std::fmod(17.0 * i + 5 * (i / 7), 38)}, i % 3 ? 0.9 : 1.5);
    c.fillStyle = mix(DOOR, "#FFFFFF", 0.35);
    c.fillRect(198.5, glass.y, 3, glass.h);

    cel_box(c, {181, glass.bottom() + 12, 38, 9}, 3, "#E8C069", 1.3);
    line(c, outline_colour("#E8C069"), 1.2, {{186, glass.bottom() + 17}, {214, glass.bottom() + 17}});
    cel_disc(c, {239, glass.bottom() + 19}, 4.4, "#E8C069", 1.3);
    rounded_rect_path(c, 166, glass.bottom() + 28, 68, FOOT - glass.bottom() - 38, 5);
    c.strokeStyle = outline_colour(DOOR, 0.3);
    c.lineWidth = 1.5;
    c.stroke();
    additive_glow(c, {200, glass.centre().y}, 80, 60, "#FFE296", 0.1);
}

static void paint_coats(Ctx& c, double y) {
    cel_box(c, {20, y, 96, 8}, 4, WOOD, 1.5);
    // A coat with three buttons.
    cel_polygon(c, {{27, y + 10}, {47, y + 10}, {55, y + 62}, {20, y + 62}}, PALETTE.rose, 1.6);
    cel_polygon(c, {{28, y + 12}, {22, y + 18}, {13, y + 48}, {21, y + 51}}, mix(PALETTE.rose, INK, 0.06), 1.5);
    cel_polygon(c, {{46, y + 12}, {52, y + 18}, {62, y + 48}, {54, y + 51}}, mix(PALETTE.rose, INK, 0.06), 1.5);
    for (const double down : {24.0, 36.0, 48.0}) fill_disc(c, PALETTE.cream, {37.5, y + down}, 2.2);
    // A scarf, hung over its peg.
    const auto stripes = [&](Ctx& c) {
        c.fillStyle = "rgba(255,255,255,.65)";
        for (double down = 16; down < 60; down += 11) c.fillRect(60, y + down, 40, 4.5);
    };
    cel_box(c, {70, y + 6, 10, 50}, 4, PALETTE.mint_deep, 1.5, stripes);
    cel_box(c, {77, y + 6, 9, 40}, 4, PALETTE.mint, 1.5, stripes);
    // A woolly hat.
    cel(c, [&](Ctx& c) {
        c.moveTo(91, y + 26);
        c.bezierCurveTo(91, y + 4, 115, y + 4, 115, y + 26);
        c.closePath();
    }, PALETTE.butter, y + 8, y + 26, 1.5);
    cel_box(c, {88, y + 23, 30, 7.5}, 3.7, PALETTE.rose, 1.4);
    cel_disc(c, {103, y + 8}, 5, PALETTE.cream, 1.3);
    for (const double x : {37.0, 77.0, 103.0}) cel_disc(c, {x, y + 4}, 3.2, PALETTE.cream, 1.2);
}

// It rises to the right, out of the picture.
static void paint_staircase(Ctx& c, const Rect& view) {
    const double x0 = 318, rise = 0.62, steep = FOOT - 4;
    const auto y_at = [&](double x) { return steep - (x - x0) * rise; };
    const double x1 = std::min(view.right() + 4, x0 + (steep - view.y) / rise);
    cel_polygon(c, {{x0, steep + 4}, {x0, steep - 10}, {x1, y_at(x1) - 10}, {x1, steep + 4}}, "#F1D3AE", 1.6);
    for (double x = x0 + 16; x < x1; x += 20) {
        cel_box(c, {x, y_at(x) - 52, 5, 44}, 2.4, TRIM, 1.3);
        line(c, "rgba(150,98,70,.25)", 1.4, {{x - 8, y_at(x - 8) + 6}, {x - 8, y_at(x) + 4}, {x + 10, y_at(x) + 4}});
    }
    c.beginPath();
    c.moveTo(x0 + 4, y_at(x0) - 52);
    c.lineTo(x1, y_at(x1) - 52);
    stroke_outlined(c, WOOD, 6, 1.4);
    cel_box(c, {x0 - 4, steep - 60, 11, 62}, 4, WOOD, 1.6);
    cel_disc(c, {x0 + 1.5, steep - 64}, 7.5, "#F2D0A8", 1.5);
}

static void paint_parcel(Ctx& c, const Rect& box, Colour paper) {
    cel_box(c, box, 4, paper, 1.6);
    c.fillStyle = "rgba(255,240,214,.7)";
    fill_box(c, {box.centre().x - 4, box.y + 1, 8, box.h - 2}, 1);
}

static void paint_wall(Ctx& c, const Rect& view) {
    const double high = FOOT - view.y;
    paint_wallpaper(c, PAPER, {view.x - 2, view.y - 2, view.w + 4, high + 2});
    paint_staircase(c, view);
    paint_door(c);
    paint_coats(c, 84);
    framed_picture(c, {268, 78, 40, 46}, PictureMotif::fip, {.wood = WOOD, .width = 4});
    cel_box(c, {281, 138, 10, 14}, 3, TRIM, 1.2);
    fill_box(c, outline_colour(TRIM, 0.25), {284.5, 142, 3, 6}, 1.5);
    const double top = view.y + 60, room = DOOR_TOP - top;  // between the display and the door, on a tall screen
    if (room > 44) wall_clock(c, {200, top + room / 2}, std::min(24.0, room / 2 - 4));
    if (room > 70) {
        framed_picture(c, {36, top + 12, 64, 48}, PictureMotif::hills, {.wood = WOOD});
        framed_picture(c, {300, top + 8, 46, 52}, PictureMotif::heart);
    }
    cel(c, [&](Ctx& c) { c.rect(view.x - 4, FOOT, view.w + 8, BOARD_Y - FOOT); }, TRIM, FOOT, BOARD_Y, 1.5);
    soft_shadow(c, 104, BOARD_Y, 40, 6, 0.2);
    paint_parcel(c, {84, FOOT - 24, 44, 30}, "#DDA46C");
    paint_parcel(c, {92, FOOT - 45, 30, 22}, "#E8B98A");
    paint_parcel(c, {264, FOOT - 20, 36, 26}, "#D49A6A");
}

// The board is a rug.
static void paint_rug(Ctx& c) {
    const Rect rug = BOARD_LAYOUT.area().expanded(9);
    const Colour cloth = "#F3CDBF";
    c.fillStyle = shadow_colour(0.16);
    fill_box(c, {rug.x - 2, rug.y + 5, rug.w + 4, rug.h}, 16);
    cel_box(c, rug, 16, cloth, 1.6);
    stitches(c, [=](Ctx& c) { c.roundRect(rug.x + 4.5, rug.y + 4.5, rug.w - 9, rug.h - 9, 12); }, mix(cloth, PALETTE.rose_deep, 0.5), 1.6, 7, 6);
    paint_cells(c, BOARD_LAYOUT, "rgba(255,250,242,.5)");
}

void paint_cells(Ctx& c, const BoardLayout& layout, Colour colour) {
    c.fillStyle = colour;
    for (int i = 0; i < layout.cols * layout.rows; i++) {
        const Vec2 at = layout.to_stage({double(i % layout.cols), double(i / layout.cols)});
        fill_box(c, {at.x + 3, at.y + 3, layout.cell_size - 6, layout.cell_size - 6}, 9);
    }
}

// Beside the board, where the screen is wide.
static void paint_side(Ctx& c, int dir) {
    const auto x = [dir](double out) { return 200 + dir * out; };
    const Colour wood = dir < 0 ? Colour("#E7B98F") : Colour("#BFE0D0");
    framed_picture(c, {x(620) - 44, 64, 88, 68}, dir < 0 ? PictureMotif::hills : PictureMotif::fish, {.wood = WOOD});
    soft_shadow(c, x(460), 258, 100, 9, 0.2);
    for (const double leg : {-78.0, 70.0}) cel_box(c, {x(460) + leg, 196, 8, 60}, 3, mix(wood, INK, 0.12), 1.5);
    cel_box(c, {x(460) - 84, 168, 168, 40}, 8, wood, 1.7);
    for (const double drawer : {-76.0, 4.0}) {
        cel_box(c, {x(460) + drawer, 176, 72, 24}, 6, mix(wood, PALETTE.cream, 0.35), 1.3);
        cel_disc(c, {x(460) + drawer + 36, 188}, 4, PALETTE.butter, 1.2);
    }
    cel_box(c, {x(460) - 92, 160, 184, 12}, 6, mix(wood, PALETTE.cream, 0.2), 1.7);
    standing_books(c, {x(460) - 60, 161}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#B79BD0"}, {.height = 34, .last_leans = true});
    house_plant(c, {x(460) + 48, 161}, {.has_long_leaves = dir > 0, .pot = PALETTE.rose, .size = 2.2});
    for (const double out : {272.0, 640.0}) {
        soft_shadow(c, x(out), 276, 40, 9, 0.2);
        house_plant(c, {x(out), 276}, {.has_long_leaves = (out > 300) == (dir < 0), .pot = out > 300 ? PALETTE.lilac : PALETTE.cream, .size = 4});
    }

    const Vec2 rug = {x(440), 540};
    fill_oval(c, shadow_colour(0.12), rug + Vec2{0, 5}, 132, 58);
    cel_oval(c, rug, 130, 56, dir < 0 ? PALETTE.mint : PALETTE.lilac, 1.7);
    stitches(c, [=](Ctx& c) { c.ellipse(rug.x, rug.y, 112, 46, 0, 0, TAU); }, "rgba(255,246,236,.8)", 2.4, 9, 8);
    soft_shadow(c, rug.x, rug.y + 12, 34, 9, 0.2);
    if (dir < 0) toy_mouse(c, rug + Vec2{0, 12}, 2.2);
    else yarn_ball(c, rug - Vec2{0, 12}, 25, PALETTE.rose_deep);
}

void paint_hall(Ctx& c, const Rect& view) {
    paint_wall(c, view);
    const double bottom = view.bottom() + 2;
    const Rect floor = {view.x - 2, BOARD_Y, view.w + 4, bottom - BOARD_Y};
    lay_floor(c, {FloorKind::boards, "#EBC19B", "#D09E78", "#C98A6A"}, floor, std::max(1, int(floor.h / 26)));
    if (view.x < -60)
        for (const int dir : {-1, 1}) paint_side(c, dir);
    additive_glow(c, {200, BOARD_Y + 10}, 240, 60, "#FFE296", 0.16);
    paint_rug(c);
    c.fillStyle = vertical_gradient(BOARD_Y, BOARD_Y + 24, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(floor.x, BOARD_Y, floor.w, 24);
    vignette(c, view, 0.2);
}

}  // namespace tuft::du_r_uruz
