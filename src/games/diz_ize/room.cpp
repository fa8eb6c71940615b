// The lounge from a little above, with much floor to hunt on: drawn once for each size of the screen.
#include "art/kitchenware.h"
#include "art/lounge.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

static constexpr double RAIL = 332;
static constexpr Rect WINDOW = {158, 94, 104, 92};

// ---- the wall

static void paint_mirror(Ctx& c) {
    soft_shadow(c, MIRROR.x + 3, MIRROR.y + 28, 22, 4, 0.14);
    cel_disc(c, MIRROR, 25, "#F2C27A", 1.6);
    c.fillStyle = vertical_gradient(MIRROR.y - 18, MIRROR.y + 18, {{0, "#EAF6FC"}, {1, "#BFD9EA"}});
    fill_disc(c, MIRROR, 19);
    for (const double x : {-8.0, 0.0}) line(c, "rgba(255,255,255,.85)", 3, {MIRROR + Vec2{x - 2, 6}, MIRROR + Vec2{x + 9, -8}});
    ring(c, outline_colour(PALETTE.sky), 1.1, MIRROR, 19);
}

static void paint_wall_things(Ctx& c) {
    wall_shelf(c, 8, 106, 112);
    standing_books(c, {18, 112}, {"#B79BD0", "#E58A8C", "#8CCBB0", "#FFD97A"}, {.last_leans = true});
    house_plant(c, {88, 112}, {.has_long_leaves = true, .pot = PALETTE.cream});
    wall_shelf(c, 8, 106, 186);
    house_plant(c, {28, 186});
    mug(c, {60, 186}, PALETTE.cream);
    for (const double turned : {-0.9, -0.3, 0.4}) leaf(c, {88, 175}, turned, 10, 5, "#A9DBBF");
    pot(c, {88, 186}, 15, 12, PALETTE.rose);
    trailing_plant(c, {93, 174}, 52, 1);

    wall_shelf(c, 306, 394, 136);
    standing_books(c, {313, 136}, {"#7CC2E8", "#F4B3B0", "#B79BD0", "#FFD97A", "#8CCBB0"});
    house_plant(c, {376, 136}, {.size = 0.9});
    framed_picture(c, {304, 190, 54, 44}, PictureMotif::fish);
    framed_picture(c, {364, 200, 31, 31}, PictureMotif::heart, {.width = 4});
    additive_glow(c, {380, 290}, 80, 70, "#FFD682", 0.3);
    cel_box(c, {371, 293, 18, 18}, 6, PALETTE.cream, 1.2);  // holds the lamp on the wall
    cel_box(c, {376, 276, 8, 24}, 3, "#E2A57E", 1.2);
    cel_polygon(c, {{371, 260}, {389, 260}, {394, 282}, {366, 282}}, PALETTE.butter, 1.4);
}

// ---- the floor

static void paint_floor(Ctx& c, const Rect& v) {
    const double bottom = v.bottom(), deep = bottom - WALL_FOOT_Y;
    c.fillStyle = shadow_colour(0.08);
    c.fillRect(v.x, WALL_FOOT_Y - 20, v.w, 6);
    cel_box(c, {v.x - 6, WALL_FOOT_Y - 14, v.w + 12, 14}, 2, PALETTE.cream, 1.3);
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, bottom, {{0, "#E2AC8E"}, {0.35f, "#E9B899"}, {1, "#DDA586"}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, deep);

    // Boards run away from us, toward a point far behind the wall.
    c.lineWidth = 1.3;
    c.strokeStyle = "rgba(207,148,121,.85)";
    c.beginPath();
    const double spread = 1.2 * deep / (760 - WALL_FOOT_Y);
    for (double x = 16 - 46 * std::ceil((216 - v.x) / 46); x < v.right(); x += 46) {
        c.moveTo(x, WALL_FOOT_Y);
        c.lineTo(x + spread * (x - 200), bottom);
    }
    c.stroke();
    c.strokeStyle = "rgba(255,246,236,.28)";
    c.beginPath();
    for (double y = 470, gap = 37.5; y < bottom; y += gap, gap *= 1.25) {
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
    }
    c.stroke();
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, WALL_FOOT_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, 16);
}

// From the window down the wall, and along the floor.
static void paint_sunlight(Ctx& c, const Rect& v) {
    const auto beam = [&](const CanvasGradient& light, Vec2 a, Vec2 b, Vec2 d, Vec2 e) {
        c.fillStyle = light;
        c.beginPath();
        polyline_path(c, {a, b, d, e});
        c.fill();
    };
    const double sill = WINDOW.bottom() + 17;
    beam(vertical_gradient(sill, WALL_FOOT_Y, {{0, "rgba(255,236,184,.34)"}, {1, "rgba(255,236,184,.16)"}}),
         {WINDOW.x, sill}, {WINDOW.right(), sill}, {276, WALL_FOOT_Y}, {140, WALL_FOOT_Y});
    beam(vertical_gradient(WALL_FOOT_Y, v.bottom(), {{0, "rgba(255,230,168,.3)"}, {1, "rgba(255,230,168,.1)"}}),
         {140, WALL_FOOT_Y}, {276, WALL_FOOT_Y}, {310, v.bottom()}, {60, v.bottom()});
}

// ---- the sofa

static void paint_blanket(Ctx& c) {
    const Colour wool = PALETTE.lilac;
    cel(c, [](Ctx& c) {
        c.moveTo(131, 379);
        c.quadraticCurveTo(149, 367, 166, 379);
        c.lineTo(167, 436);
        c.quadraticCurveTo(149, 443, 131, 436);
        c.closePath();
    }, wool, 372, 440, 1.3, [](Ctx& c) {
        for (double y = 392; y < 436; y += 9) line(c, "rgba(183,155,208,.7)", 1.3, {{130, y}, {149, y + 5}, {168, y}});
    });
    for (double x = 134; x < 166; x += 6) line(c, outline_colour(wool, 0.3), 1.4, {{x, 438}, {x, 443}});
}

static void paint_sofa(Ctx& c) {
    constexpr Colour SEAT = "#A9D4EE", FRAME = "#8FC4E4", CUSHION = "#C3E1F3";
    soft_shadow(c, 70, 512, 104, 8, 0.26);
    for (const double x : {-26.0, 12.0, 128.0}) cel_box(c, {x, 498, 9, 13}, 2, "#C98A6A", 1.2);
    cel_box(c, {-40, 316, 190, 100}, 18, FRAME, 1.8);  // its left end shows on wide screens only
    fill_box(c, "rgba(255,255,255,.35)", {-20, 321, 156, 4}, 2);
    for (const double x : {-34.0, 34.0}) cel_box(c, {x, 334, 66, 72}, 14, CUSHION, 1.5);
    {
        const auto kept = c.scoped_save();
        c.translate(24, 370);
        c.rotate(-0.14);
        cel_box(c, {-18, -19, 36, 38}, 12, PALETTE.butter, 1.5);
        fill_disc(c, outline_colour(PALETTE.butter), {0, 0}, 1.8);
    }
    cel_box(c, {-40, 440, 196, 64}, 12, SEAT, 1.8);
    for (const double x : {-24.0, 60.0}) {
        cel_box(c, {x, 400, 82, 46}, 12, CUSHION, 1.5);
        fill_box(c, "rgba(255,255,255,.4)", {x + 10, 404, 60, 4}, 2);
    }
    for (const double x : {-66.0, 132.0}) {
        cel_box(c, {x, 376, 30, 128}, 13, FRAME, 1.8);
        cel_box(c, {x - 2, 370, 34, 18}, 9, CUSHION, 1.5);
    }
    paint_blanket(c);
}

// Wide screens show more of the lounge: on both sides another window, with a plant and pictures between.
static void paint_sides(Ctx& c, const Rect& v) {
    for (const double side : {-1.0, 1.0})
        for (double x = 200 + 360 * side; x + 110 > v.x && x - 110 < v.right(); x += 360 * side) {
            lounge_window(c, {x - 52, WINDOW.y, WINDOW.w, WINDOW.h});
            for (const double half : {-1.0, 1.0}) curtain(c, {x + 60 * half, 86}, {.length = 116, .side = half});
            curtain_rod(c, x - 90, x + 90, 84.5);
            framed_picture(c, {x - 62, 240, 56, 46}, PictureMotif::hills);
            framed_picture(c, {x + 6, 236, 46, 54}, PictureMotif::fip);
            if (x < 200 && x > -200) continue;  // the sofa's arm stands there
            soft_shadow(c, x, 452, 46, 7, 0.2);
            house_plant(c, {x, 452}, {.has_long_leaves = true, .pot = PALETTE.rose, .size = 3.4});
        }
}

void paint_room(Ctx& c, const Rect& view, double hud_top) {
    // A little more than can be seen, since the room may shake.
    const Rect v = {std::floor(view.x - 6), std::floor(view.y - 6), std::ceil(view.w + 13), std::ceil(view.h + 13)};
    lounge_wall(c, v, RAIL, WALL_FOOT_Y);
    lounge_window(c, WINDOW);
    for (const double side : {-1.0, 1.0}) curtain(c, {210 + 60 * side, 86}, {.length = 116, .side = side});
    curtain_rod(c, 120, 300, 84.5);
    paint_wall_things(c);
    paint_mirror(c);
    wall_gallery(c, v, hud_top + 98, 78);
    paint_floor(c, v);
    paint_sides(c, v);
    paint_sunlight(c, v);
    lounge_rug(c, {RUG.at, RUG.rx, RUG.ry});
    paint_sofa(c);
}

}  // namespace tuft::diz_ize
