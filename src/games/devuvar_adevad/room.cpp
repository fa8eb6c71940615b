// Draws the lounge. The game caches the picture, so this code doesn't run in every frame.
#include "art/lounge.h"
#include "art/materials.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr double RAIL_Y = 438;  // y of the rail between the wallpaper and the wooden panels
static constexpr Rect WINDOW = {154, 92, 112, 120};
static constexpr double WINDOW_SPACING = 365;  // distance between the middles of two windows, in units

// Draws the light that falls from the window to the floor on the left.
static void sunbeam(Ctx& c) {
    const double top = WINDOW.bottom() + 17;
    c.fillStyle = vertical_gradient(top, GROUND_Y, {{0, "rgba(255,240,200,.28)"}, {1, "rgba(255,240,200,.05)"}});
    c.beginPath();
    c.lineTo(WINDOW.x, top);
    c.lineTo(WINDOW.right(), top);
    c.lineTo(WINDOW.right() - 50, GROUND_Y);
    c.lineTo(WINDOW.x - 110, GROUND_Y);
    c.fill();
}

// Draws a pot with a plant that hangs down over its edge. `length` and `bend` are passed to trailing_plant().
static void pot_with_trailing_plant(Ctx& c, Vec2 foot, double length, double bend, Colour colour) {
    for (const double angle : {-1.0, -0.3, 0.4, 1.1}) leaf(c, foot - Vec2{0, 11}, angle, 10, 5, "#A9DBBF");
    pot(c, foot, 15, 12, colour);
    trailing_plant(c, foot + Vec2{5, -12}, length, bend);
}

// Draws the shelves and pictures to the left of the middle window.
static void left_shelves(Ctx& c) {
    wall_shelf(c, 8, 106, 178);
    standing_books(c, {18, 178}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.last_leans = true});
    house_plant(c, {86, 178}, {.has_long_leaves = true, .pot = PALETTE.cream});

    wall_shelf(c, 8, 100, 262);
    house_plant(c, {26, 262});
    // a mug and its handle
    c.beginPath();
    c.arc(63, 253, 4.5, -PI / 2, PI / 2);
    stroke_outlined(c, "#FBF6F2", 1.5, 0.95);
    cel_box(c, {48, 245, 15, 17}, 4, "#FBF6F2", 1.4);
    pot_with_trailing_plant(c, {84, 262}, 56, 1, PALETTE.lilac);
    framed_picture(c, {18, 318, 70, 56}, PictureMotif::hills);
}

// Draws the shelves and pictures to the right of the middle window.
static void right_shelves(Ctx& c) {
    wall_shelf(c, 300, 394, 178);
    standing_books(c, {308, 178}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#8CCBB0", "#B79BD0"});
    house_plant(c, {374, 178}, {.size = 0.95});

    wall_shelf(c, 306, 394, 262);
    for (const double angle : {-0.5, 0.0, 0.5}) leaf(c, {320, 251}, angle, 17, 8, PALETTE.mint);
    pot(c, {320, 262}, 15, 12, "#F2B5A0");
    standing_books(c, {334, 262}, {"#B79BD0", "#E58A8C", "#7CC2E8"}, {.last_leans = true});
    pot_with_trailing_plant(c, {383, 262}, 48, 2.4, PALETTE.cream);
    framed_picture(c, {312, 318, 64, 52}, PictureMotif::fish);
}

static void standing_lamp(Ctx& c) {
    additive_glow(c, {380, 418}, 66, 58, "#FFD58A", 0.26);
    cel_box(c, {378, 430, 4, 146}, 2, "#C98A6A", 1.3);
    cel_oval(c, {380, 577}, 14, 4, "#C98A6A", 1.3);
    cel_polygon(c, {{370, 400}, {390, 400}, {397, 432}, {363, 432}}, PALETTE.butter, 1.6);
}

// Draws the skirting board and the wooden floor below it. `view` is the visible area.
static void wooden_floor(Ctx& c, const Rect& view) {
    const double bottom = view.bottom();
    const double depth = bottom - GROUND_Y;
    cel_box(c, {view.x - 6, GROUND_Y - 14, view.w + 12, 14}, 2, PALETTE.cream, 1.4);
    c.fillStyle = vertical_gradient(GROUND_Y, std::max(bottom, GROUND_Y + 1), {{0, "#E9B898"}, {1, "#DFA686"}});
    c.fillRect(view.x, GROUND_Y, view.w, depth);

    // The gaps between the boards. They lean to the right by a third of the floor's depth.
    const double lean = depth / 3;
    c.strokeStyle = "rgba(176,112,88,.4)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = snapped_down(view.x - lean, 70); x < view.right(); x += 70) {
        c.moveTo(x, GROUND_Y);
        c.lineTo(x + lean, bottom);
    }
    for (double y = GROUND_Y + 24; y < bottom; y += 60) {
        c.moveTo(view.x, y);
        c.lineTo(view.right(), y);
    }
    c.stroke();

    // the wall's shadow, and sunlight from the window
    c.fillStyle = vertical_gradient(GROUND_Y, GROUND_Y + 12, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, GROUND_Y, view.w, 12);
    additive_glow(c, {110, GROUND_Y + 16}, 100, 14, SUNLIGHT, 0.3);
}

static void rug(Ctx& c) {
    const Vec2 at = {200, GROUND_Y + 26};
    soft_shadow(c, at.x, at.y + 4, 168, 20, 0.16);
    cel_oval(c, at, 164, 18, PALETTE.mint, 1.6);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 152, 13.5, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.6, 7, 6);
}

// Draws a chest of drawers with books and a plant on it. `x` is its middle.
static void chest_with_books(Ctx& c, double x) {
    const double top = 478;
    chest_of_drawers(c, {x - 70, top, 140, GROUND_Y + 1 - top}, 2, "#BFE0D0");
    standing_books(c, {x - 58, top}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#B79BD0"},
                   {.height = 32, .width = 1.2, .last_leans = true});
    house_plant(c, {x + 44, top}, {.pot = PALETTE.cream, .size = 1.8});
}

// ---- the sides, which only wide screens show ----

// Draws a window with curtains. `x` is its middle.
static void side_window(Ctx& c, double x) {
    lounge_window(c, {x - WINDOW.w / 2, WINDOW.y, WINDOW.w, WINDOW.h});
    for (const double side : {-1.0, 1.0}) curtain(c, {x + 64 * side, 84}, {.side = side});
    curtain_rod(c, x - 98, x + 98, 82.5);
}

// Draws two pictures and a chest of drawers below a side window.
static void pictures_and_chest(Ctx& c, double x) {
    framed_picture(c, {x - 72, 300, 62, 70}, PictureMotif::fip);
    framed_picture(c, {x + 8, 312, 54, 50}, PictureMotif::heart, {.wood = "#E2B48C"});
    chest_with_books(c, x - 12);
}

// Draws a shelf and a large plant below a side window.
static void shelf_and_plant(Ctx& c, double x) {
    wall_shelf(c, x - 56, x + 56, 330);
    standing_books(c, {x - 46, 330}, {"#8CCBB0", "#E58A8C", "#F2B544"}, {.last_leans = true});
    pot_with_trailing_plant(c, {x + 32, 330}, 62, 1, PALETTE.rose);
    soft_shadow(c, x + 3, GROUND_Y + 2, 42, 6, 0.2);
    house_plant(c, {x, GROUND_Y + 1}, {.has_long_leaves = true, .pot = PALETTE.butter, .size = 3.6});
}

// Draws a picture, a shelf, and a plant or a chest of drawers between two side windows.
static void wall_between_windows(Ctx& c, double x, bool is_left) {
    const PictureMotif motif = is_left ? PictureMotif::heart : PictureMotif::hills;
    framed_picture(c, {x - 33, 110, 66, 72}, motif, {.wood = "#E2B48C"});
    wall_shelf(c, x - 50, x + 50, 262);
    standing_books(c, {x - 42, 262}, {"#F4B3B0", "#7CC2E8", "#B79BD0"}, {.last_leans = true});
    house_plant(c, {x + 30, 262}, {.has_long_leaves = is_left});
    soft_shadow(c, x + 3, GROUND_Y + 2, 40, 6, 0.2);
    if (is_left) house_plant(c, {x, GROUND_Y + 1}, {.pot = PALETTE.rose, .size = 3.2});
    else chest_with_books(c, x);
}

// Draws the visible part of the walls to the left and right: up to three more windows on each side, with furniture.
static void sides(Ctx& c, const Rect& view) {
    for (const double side : {-1.0, 1.0})
        for (int i = 1; i < 4; i++) {
            const double x = 200 + WINDOW_SPACING * i * side;
            const bool is_visible = x + 110 > view.x && x - 110 < view.right();
            if (!is_visible) break;
            side_window(c, x);
            const bool has_chest = i == 3 || (i == 1 && side < 0);
            if (has_chest) pictures_and_chest(c, x);
            else shelf_and_plant(c, x);
        }
    for (const double side : {-1.0, 1.0}) {
        const double x = 200 + 547 * side;
        const bool is_visible = x + 50 > view.x && x - 50 < view.right();
        if (is_visible) wall_between_windows(c, x, side < 0);
    }
}

// ---- the whole room ----

void draw_room(Ctx& c, const Rect& view, double hud_top) {
    // Draw a little more than the visible area, because the picture sometimes shakes.
    const Rect area = {std::floor(view.x - 6), std::floor(view.y - 6), std::ceil(view.w + 13), std::ceil(view.h + 13)};
    lounge_wall(c, area, RAIL_Y, GROUND_Y);
    lounge_window(c, WINDOW);
    sunbeam(c);
    left_shelves(c);
    right_shelves(c);
    wall_gallery(c, area, hud_top + 98, 78);
    wooden_floor(c, area);
    sides(c, area);
    standing_lamp(c);
    rug(c);
}

static constexpr Colour LEG_COLOUR = "#C98A6A";

static void blue_sofa(Ctx& c) {
    constexpr Colour BLUE = "#A9D4EE", PALE_BLUE = "#C4E1F3";
    // legs, back, base and seat; the sofa's left end is only visible on wide screens
    for (const double x : {-58.0, 16.0, 112.0}) cel_box(c, {x, 562, 9, 19}, 3, LEG_COLOUR, 1.4);
    cel_box(c, {-40, 428, 128, 130}, 20, PALE_BLUE, 1.8);
    cel_box(c, {-40, 520, 150, 48}, 12, BLUE, 1.8);
    cel_box(c, {-40, 506, 140, 22}, 10, PALE_BLUE, 1.6);
    {
        // a cushion with a button
        const auto kept = c.scoped_save();
        c.translate(26, 484);
        c.rotate(-0.16);
        cel_box(c, {-19, -19, 38, 38}, 10, PALETTE.butter, 1.6);
        c.fillStyle = "rgba(255,250,240,.6)";
        fill_disc(c, {0, 0}, 3);
    }
    // the arms, with highlights
    c.fillStyle = "rgba(255,255,255,.4)";
    for (const double x : {-74.0, 98.0}) {
        cel_box(c, {x, 486, 38, 84}, 17, BLUE, 1.8);
        fill_box(c, {x + 7, 491, 24, 3.5}, 1.7);
    }
}

static void yellow_stool(Ctx& c) {
    for (const double x : {186.0, 225.0}) cel_box(c, {x, 560, 8, 21}, 3, LEG_COLOUR, 1.4);
    cel_box(c, {178, 542, 62, 22}, 10, PALETTE.butter, 1.8);
    c.fillStyle = "rgba(255,255,255,.5)";
    fill_box(c, {188, 545.5, 40, 3}, 1.5);
    // buttons
    c.fillStyle = outline_colour(PALETTE.butter, 0.35);
    for (const double x : {195.0, 209.0, 223.0}) fill_disc(c, {x, 555}, 1.5);
}

void draw_furniture(Ctx& c) {
    // shadows of the sofa, the stool and the human
    soft_shadow(c, 32, GROUND_Y + 3, 116, 8, 0.2);
    soft_shadow(c, 209, GROUND_Y + 2, 42, 6, 0.2);
    soft_shadow(c, HUMAN_X, GROUND_Y + 3, 72, 8, 0.18);
    blue_sofa(c);
    yellow_stool(c);
}

}  // namespace tuft::devuvar_adevad
