// The lounge: drawn once for each size of the screen.
#include "art/lounge.h"
#include "art/materials.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr double RAIL = 438;       // between wallpaper and panels
static constexpr Rect WINDOW = {154, 92, 112, 120};

static void paint_sunbeam(Ctx& c) {
    const Rect& w = WINDOW;
    c.fillStyle =
        vertical_gradient(w.bottom() + 17, GROUND_Y, {{0, "rgba(255,240,200,.28)"}, {1, "rgba(255,240,200,.05)"}});
    c.beginPath();
    for (const Vec2 p : {Vec2{w.x, w.bottom() + 17}, {w.right(), w.bottom() + 17}, {w.right() - 50, GROUND_Y}, {w.x - 110, GROUND_Y}}) c.lineTo(p.x, p.y);
    c.fill();
}

static void paint_trailing_pot(Ctx& c, Vec2 foot, double len, double bend, Colour colour) {
    for (const double turned : {-1.0, -0.3, 0.4, 1.1}) leaf(c, foot - Vec2{0, 11}, turned, 10, 5, "#A9DBBF");
    pot(c, foot, 15, 12, colour);
    trailing_plant(c, foot + Vec2{5, -12}, len, bend);
}

static void paint_walls_things(Ctx& c) {
    wall_shelf(c, 8, 106, 178);
    standing_books(c, {18, 178}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.last_leans = true});
    house_plant(c, {86, 178}, {.has_long_leaves = true, .pot = PALETTE.cream});
    wall_shelf(c, 8, 100, 262);
    house_plant(c, {26, 262});
    c.beginPath();
    c.arc(63, 253, 4.5, -PI / 2, PI / 2);
    stroke_outlined(c, "#FBF6F2", 1.5, 0.95);
    cel_box(c, {48, 245, 15, 17}, 4, "#FBF6F2", 1.4);
    paint_trailing_pot(c, {84, 262}, 56, 1, PALETTE.lilac);
    framed_picture(c, {18, 318, 70, 56}, PictureMotif::hills);

    wall_shelf(c, 300, 394, 178);
    standing_books(c, {308, 178}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#8CCBB0", "#B79BD0"});
    house_plant(c, {374, 178}, {.size = 0.95});
    wall_shelf(c, 306, 394, 262);
    for (const double turned : {-0.5, 0.0, 0.5}) leaf(c, {320, 251}, turned, 17, 8, PALETTE.mint);
    pot(c, {320, 262}, 15, 12, "#F2B5A0");
    standing_books(c, {334, 262}, {"#B79BD0", "#E58A8C", "#7CC2E8"}, {.last_leans = true});
    paint_trailing_pot(c, {383, 262}, 48, 2.4, PALETTE.cream);
    framed_picture(c, {312, 318, 64, 52}, PictureMotif::fish);
}

static void paint_lamp(Ctx& c) {
    additive_glow(c, {380, 418}, 66, 58, "#FFD58A", 0.26);
    cel_box(c, {378, 430, 4, 146}, 2, "#C98A6A", 1.3);
    cel_oval(c, {380, 577}, 14, 4, "#C98A6A", 1.3);
    cel_polygon(c, {{370, 400}, {390, 400}, {397, 432}, {363, 432}}, PALETTE.butter, 1.6);
}

static void paint_floor(Ctx& c, const Rect& v) {
    const double bottom = v.bottom();
    cel_box(c, {v.x - 6, GROUND_Y - 14, v.w + 12, 14}, 2, PALETTE.cream, 1.4);
    c.fillStyle = vertical_gradient(GROUND_Y, std::max(bottom, GROUND_Y + 1), {{0, "#E9B898"}, {1, "#DFA686"}});
    c.fillRect(v.x, GROUND_Y, v.w, bottom - GROUND_Y);
    c.strokeStyle = "rgba(176,112,88,.4)";
    c.lineWidth = 1.3;
    c.beginPath();
    // Boards lean to the right by a third of the floor's depth.
    const double deep = bottom - GROUND_Y, lean = deep / 3;
    for (double x = snapped_down(v.x - lean, 70); x < v.right(); x += 70) {
        c.moveTo(x, GROUND_Y);
        c.lineTo(x + lean, bottom);
    }
    for (double y = GROUND_Y + 24; y < bottom; y += 60) {
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
    }
    c.stroke();
    c.fillStyle = vertical_gradient(GROUND_Y, GROUND_Y + 12, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, GROUND_Y, v.w, 12);
    additive_glow(c, {110, GROUND_Y + 16}, 100, 14, SUNLIGHT, 0.3);
}

static void paint_rug(Ctx& c) {
    const Vec2 at = {200, GROUND_Y + 26};
    soft_shadow(c, at.x, at.y + 4, 168, 20, 0.16);
    cel_oval(c, at, 164, 18, PALETTE.mint, 1.6);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 152, 13.5, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.6, 7, 6);
}

static void paint_drawers(Ctx& c, double x) {
    chest_of_drawers(c, {x - 70, 478, 140, GROUND_Y + 1 - 478}, 2, "#BFE0D0");
    standing_books(c, {x - 58, 478}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#B79BD0"}, {.height = 32, .width = 1.2, .last_leans = true});
    house_plant(c, {x + 44, 478}, {.pot = PALETTE.cream, .size = 1.8});
}

// What hangs and stands between the windows of a wide screen.
static void paint_between(Ctx& c, double x, bool left) {
    framed_picture(c, {x - 33, 110, 66, 72}, left ? PictureMotif::heart : PictureMotif::hills, {.wood = "#E2B48C"});
    wall_shelf(c, x - 50, x + 50, 262);
    standing_books(c, {x - 42, 262}, {"#F4B3B0", "#7CC2E8", "#B79BD0"}, {.last_leans = true});
    house_plant(c, {x + 30, 262}, {.has_long_leaves = left});
    soft_shadow(c, x + 3, GROUND_Y + 2, 40, 6, 0.2);
    if (left) return house_plant(c, {x, GROUND_Y + 1}, {.pot = PALETTE.rose, .size = 3.2});
    paint_drawers(c, x);
}

// Wide screens show more of the lounge: on both sides other windows, over a chest of drawers or a large plant.
static void paint_sides(Ctx& c, const Rect& v) {
    for (const double side : {-1.0, 1.0})
        for (int i = 1; i < 4; i++) {
            const double x = 200 + 365 * i * side;
            if (x + 110 <= v.x || x - 110 >= v.right()) break;
            lounge_window(c, {x - WINDOW.w / 2, WINDOW.y, WINDOW.w, WINDOW.h});
            for (const double half : {-1.0, 1.0}) curtain(c, {x + 64 * half, 84}, {.side = half});
            curtain_rod(c, x - 98, x + 98, 82.5);
            if (i == 3 || (i == 1 && side < 0)) {
                framed_picture(c, {x - 72, 300, 62, 70}, PictureMotif::fip);
                framed_picture(c, {x + 8, 312, 54, 50}, PictureMotif::heart, {.wood = "#E2B48C"});
                paint_drawers(c, x - 12);
            } else {
                wall_shelf(c, x - 56, x + 56, 330);
                standing_books(c, {x - 46, 330}, {"#8CCBB0", "#E58A8C", "#F2B544"}, {.last_leans = true});
                paint_trailing_pot(c, {x + 32, 330}, 62, 1, PALETTE.rose);
                soft_shadow(c, x + 3, GROUND_Y + 2, 42, 6, 0.2);
                house_plant(c, {x, GROUND_Y + 1}, {.has_long_leaves = true, .pot = PALETTE.butter, .size = 3.6});
            }
        }
    for (const double side : {-1.0, 1.0})
        if (const double x = 200 + 547 * side; x + 50 > v.x && x - 50 < v.right()) paint_between(c, x, side < 0);
}

void paint_room(Ctx& c, const Rect& view, double hud_top) {
    // A little more than can be seen, since the room may shake.
    const Rect v = {std::floor(view.x - 6), std::floor(view.y - 6), std::ceil(view.w + 13), std::ceil(view.h + 13)};
    lounge_wall(c, v, RAIL, GROUND_Y);
    lounge_window(c, WINDOW);
    paint_sunbeam(c);
    paint_walls_things(c);
    wall_gallery(c, v, hud_top + 98, 78);
    paint_floor(c, v);
    paint_sides(c, v);
    paint_lamp(c);
    paint_rug(c);
}

void paint_furniture(Ctx& c) {
    soft_shadow(c, 32, GROUND_Y + 3, 116, 8, 0.2);
    soft_shadow(c, 209, GROUND_Y + 2, 42, 6, 0.2);
    soft_shadow(c, HUMAN_X, GROUND_Y + 3, 72, 8, 0.18);

    constexpr Colour BLUE = "#A9D4EE", PALE = "#C4E1F3", LEG = "#C98A6A";
    // Its left end shows on wide screens only.
    for (const double x : {-58.0, 16.0, 112.0}) cel_box(c, {x, 562, 9, 19}, 3, LEG, 1.4);
    cel_box(c, {-40, 428, 128, 130}, 20, PALE, 1.8);
    cel_box(c, {-40, 520, 150, 48}, 12, BLUE, 1.8);
    cel_box(c, {-40, 506, 140, 22}, 10, PALE, 1.6);
    {
        const auto kept = c.scoped_save();
        c.translate(26, 484);
        c.rotate(-0.16);
        cel_box(c, {-19, -19, 38, 38}, 10, PALETTE.butter, 1.6);
        c.fillStyle = "rgba(255,250,240,.6)";
        fill_disc(c, {0, 0}, 3);
    }
    c.fillStyle = "rgba(255,255,255,.4)";
    for (const double x : {-74.0, 98.0}) {
        cel_box(c, {x, 486, 38, 84}, 17, BLUE, 1.8);
        fill_box(c, {x + 7, 491, 24, 3.5}, 1.7);
    }

    for (const double x : {186.0, 225.0}) cel_box(c, {x, 560, 8, 21}, 3, LEG, 1.4);
    cel_box(c, {178, 542, 62, 22}, 10, PALETTE.butter, 1.8);
    c.fillStyle = "rgba(255,255,255,.5)";
    fill_box(c, {188, 545.5, 40, 3}, 1.5);
    c.fillStyle = outline_colour(PALETTE.butter, 0.35);
    for (const double x : {195.0, 209.0, 223.0}) fill_disc(c, {x, 555}, 1.5);
}

}  // namespace tuft::devuvar_adevad
