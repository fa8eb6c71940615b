// The lounge, seen from the side. The wall is plain, so that the things on the shelves stand out.
#include "art/light.h"
#include "art/lounge.h"
#include "art/materials.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

static constexpr double WALL_BOTTOM = GROUND_Y - 22;
static constexpr Rect WINDOW = {252, 30, 92, 84};
static constexpr Colour CARDBOARD = "#EDB985", DARK_CARDBOARD = "#D49A66";
static constexpr double BOX_HEIGHT = 34;

// ---- wall, floor and light. `view` is the visible area. ----

static void striped_wall(Ctx& c, const Rect& view) {
    const double h = WALL_BOTTOM - view.y;
    c.fillStyle = vertical_gradient(view.y, WALL_BOTTOM, {{0, "#F6DFCE"}, {0.5f, "#FBEDE2"}, {1, "#F5E0D0"}});
    c.fillRect(view.x, view.y, view.w, h);
    c.fillStyle = "rgba(244,179,176,.16)";
    for (double x = snapped_down(view.x, 40); x < view.right(); x += 40) c.fillRect(x + 13, view.y, 14, h);
    cel_box(c, {view.x - 6, WALL_BOTTOM - 17, view.w + 12, 17}, 2, PALETTE.cream, 1.3);  // the skirting board
    c.fillStyle = shadow_colour(0.07);
    c.fillRect(view.x, WALL_BOTTOM - 5, view.w, 4);
}

static void wooden_floor(Ctx& c, const Rect& view) {
    const double bottom = view.bottom(), h = bottom - WALL_BOTTOM;
    c.fillStyle = vertical_gradient(WALL_BOTTOM, bottom, {{0, "#DDA586"}, {0.3f, "#E9B899"}, {1, "#DFA98A"}});
    c.fillRect(view.x, WALL_BOTTOM, view.w, h);

    // lines between the boards, which spread towards the viewer
    c.strokeStyle = "rgba(207,148,121,.8)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = snapped_down(view.x, 70) - 70; x < view.right() + 70; x += 70) {
        c.moveTo(x + 10, WALL_BOTTOM);
        c.lineTo(x + 10 + 0.006 * h * (x - 190), bottom);
    }
    c.stroke();

    // lines across the boards; the gaps between them grow towards the viewer
    double gap = 26;
    for (double y = WALL_BOTTOM + 14; y < bottom; y += gap, gap *= 1.25) {
        line(c, "rgba(255,246,236,.3)", 1.3, {{view.x, y}, {view.right(), y}});
    }

    c.fillStyle = vertical_gradient(WALL_BOTTOM, WALL_BOTTOM + 12, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, WALL_BOTTOM, view.w, 12);
}

// Draws a window with curtains, `offset_x` to the right of the stage's own window.
static void curtained_window(Ctx& c, double offset_x) {
    const Rect glass = {WINDOW.x + offset_x, WINDOW.y, WINDOW.w, WINDOW.h};
    lounge_window(c, glass, false);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 top = {glass.centre().x + 57 * side, glass.y - 10};
        curtain(c, top, {.length = 104, .side = side});
    }
    curtain_rod(c, glass.x - 32, glass.right() + 32, glass.y - 12);
}

// Draws the light that falls through the stage's window onto the wall, and on across the floor.
static void sunlight(Ctx& c, const Rect& view) {
    const auto beam = [&](double top, double bottom, double strength, std::initializer_list<Vec2> corners) {
        const auto light = [](double alpha) { return Colour("#FFECB8").with_alpha(float(alpha)); };
        c.fillStyle = vertical_gradient(top, bottom, {{0, light(strength)}, {1, light(0.45 * strength)}});
        c.beginPath();
        polyline_path(c, corners);
        c.fill();
    };
    const double sill = WINDOW.bottom() + 17, floor_end = view.bottom();
    beam(sill, WALL_BOTTOM, 0.4, {{WINDOW.x, sill}, {WINDOW.right(), sill}, {250, WALL_BOTTOM}, {70, WALL_BOTTOM}});
    beam(WALL_BOTTOM, floor_end, 0.34, {{70, WALL_BOTTOM}, {250, WALL_BOTTOM}, {232, floor_end}, {20, floor_end}});
}

// ---- the lounge on both sides of the stage, for wide screens ----

static void chest_of_drawers(Ctx& c, double x) {
    cel_box(c, {x, GROUND_Y - 92, 130, 84}, 8, "#E7B98F", 1.8);
    for (const double y : {GROUND_Y - 84, GROUND_Y - 46}) {  // two drawers with knobs
        cel_box(c, {x + 8, y, 114, 33}, 6, "#EFCBA6", 1.4);
        cel_disc(c, {x + 65, y + 16}, 4.5, PALETTE.butter, 1.3);
    }
    cel_box(c, {x - 6, GROUND_Y - 100, 142, 11}, 5, "#EFCBA6", 1.6);
    const Vec2 books = {x + 10, GROUND_Y - 100};
    standing_books(c, books, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.height = 34, .last_leans = true});
}

// Draws a piece of the lounge that is as wide as the stage. `x` is its left edge, and `side` is −1 to the left of the
// stage and 1 to the right of it.
static void side_piece(Ctx& c, double x, double side) {
    const bool is_left = side < 0;
    curtained_window(c, x);
    framed_picture(c, {x + 60, 170, 84, 66}, is_left ? PictureMotif::hills : PictureMotif::fish);
    framed_picture(c, {x + 164, 186, 50, 56}, PictureMotif::fip);
    soft_shadow(c, x + 100, GROUND_Y, 44, 6, 0.2);
    house_plant(c, {x + 100, GROUND_Y},
                {.has_long_leaves = true, .pot = is_left ? PALETTE.rose : PALETTE.mint, .size = 4});
    chest_of_drawers(c, x + 200);
}

// Repeats the pieces until they fill the view.
static void sides(Ctx& c, const Rect& view) {
    constexpr double PIECE_WIDTH = 400;
    for (const double side : {-1.0, 1.0}) {
        const double step = PIECE_WIDTH * side;
        for (double x = step; x + 130 < view.right() && x + PIECE_WIDTH > view.x; x += step) side_piece(c, x, side);
    }
}

// ---- what the Fip climbs, and where it hides ----

static void cat_tree(Ctx& c, const Platform& top) {
    const double x = (top.left + top.right) / 2;
    const Rect post = {x - 8, top.y + 8, 16, GROUND_Y - top.y - 10};
    soft_shadow(c, x + 3, GROUND_Y + 1, 34, 5, 0.2);
    cel_box(c, {x - 28, GROUND_Y - 7, 56, 8}, 4, PALETTE.lilac_deep, 1.6);
    cel_box(c, post, 4, "#EBD5B6", 1.6, [&](Ctx& c) { rope_windings(c, post, "#EBD5B6"); });
    cel_box(c, {top.left, top.y, top.right - top.left, 13}, 6, "#CDB3E3", 1.7);
    fill_box(c, "rgba(255,250,255,.6)", {top.left + 6, top.y + 2, top.right - top.left - 12, 2.4}, 1.2);
}

// Draws the inside of the cardboard box, and its two open flaps.
static void box_back(Ctx& c, const Range& box) {
    const double rim = GROUND_Y - BOX_HEIGHT, w = box.max - box.min;
    soft_shadow(c, (box.min + box.max) / 2 + 3, GROUND_Y + 2, w / 2 + 6, 5, 0.2);
    cel_box(c, {box.min + 2, rim, w - 4, 30}, 2, mix(DARK_CARDBOARD, INK, 0.25), 1.5);
    const auto flap = [&](double hinge_x, double side) {
        const auto corner = [&](double outward, double y) { return Vec2{hinge_x + side * outward, y}; };
        cel_polygon(c, {corner(0, rim), corner(15, GROUND_Y - 46), corner(8, GROUND_Y - 50), corner(-9, rim)},
                    DARK_CARDBOARD, 1.6);
    };
    flap(box.min, -1);
    flap(box.max, 1);
}

void draw_box_front(Ctx& c, const ShelfRun& run) {
    if (!run.level.box) return;
    const auto [left, right] = *run.level.box;
    const double middle = (left + right) / 2;
    cel_box(c, {left, GROUND_Y - BOX_HEIGHT, right - left, 36}, 3, CARDBOARD, 1.8);
    fill_box(c, "rgba(255,250,240,.5)", {left + 5, GROUND_Y - 31, right - left - 10, 2.4}, 1.2);
    fill_box(c, "rgba(212,154,102,.7)", {middle - 5, GROUND_Y - 33, 10, 13}, 1);  // a strip of tape
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = PALETTE.plum.with_alpha(0.75f);
    c.fillText("HIDE", middle, GROUND_Y - 6);
}

void draw_room(Ctx& c, const ShelfRun& run) {
    const Rect area = run.fit.view.expanded(12);  // larger than the view, because the room can shake
    striped_wall(c, area);
    wall_gallery(c, area, run.fit.hud_top + 62, WINDOW.y - 24);
    curtained_window(c, 0);
    framed_picture(c, {38, 84, 54, 46}, PictureMotif::hills);
    framed_picture(c, {104, 92, 40, 44}, PictureMotif::heart);
    wooden_floor(c, area);
    sides(c, area);
    sunlight(c, area);
    lounge_rug(c, {{190, GROUND_Y + 22}, 150, 15});
    vignette(c, run.fit.view);
    for (const Platform& platform : run.level.platforms) {
        if (platform.is_cat_tree) cat_tree(c, platform);
        else wall_shelf(c, platform.left, platform.right, platform.y);
    }
    if (run.level.box) box_back(c, *run.level.box);
}

}  // namespace tuft::zovuz_edazo
