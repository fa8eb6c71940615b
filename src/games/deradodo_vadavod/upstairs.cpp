// The rooms above the hall, the floor between them, and the roof with the night over it.
#include "art/kitchenware.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

// paint_slab() later puts a strip of trim from UPSTAIRS - 10 downwards, so furniture stands on its
// upper edge.
static constexpr double ROOF = -4, STANDS = UPSTAIRS - 10;  // where the ceiling is, and on what furniture stands
static constexpr Colour WOOD = "#D8A488", WOOD_DEEP = "#C08A76", TRIM = "#A795C6";

static Rect wall_of(const Room& room, const House& house) {
    // The outermost rooms extend by BEYOND, so that the wall goes on past the ends of the house.
    // House sorts the rooms from left to right, so the last one is the rightmost. It is recognised
    // by its address: `room` must be the element of `house.rooms` itself, not a copy.
    const double x0 = room.x0 - (room.number == 0 ? BEYOND : 0), x1 = room.x1 + (&room == &house.rooms.back() ? BEYOND : 0);
    return {x0, ROOF, x1 - x0, UPSTAIRS - ROOF};
}

// ---- walls and windows

static void paint_paper(Ctx& c, const Room& room, const Rect& a) {
    static constexpr Colour WALLS[] = {"#8FB4CF", "#B08FB8", "#BFA08F", "#94B8A8", "#A99CCB", "#B59AC9"};
    // There is one colour for each kind, in the order of Room::Kind. A new kind needs an entry
    // here too, or the index runs past the end.
    const Colour wall = WALLS[room.kind];
    c.fillStyle = vertical_gradient(a.y, a.bottom(), {{0, mix(wall, INK, 0.16)}, {1, wall}});
    c.fillRect(a.x, a.y, a.w, a.h);
    if (room.kind == Room::bath) {
        wall_tiles(c, {a.x + 18, STANDS - 96, a.w - 36, 96}, {22, 16}, 2, "rgba(255,255,255,.2)");
    } else if (room.kind == Room::bedroom || room.kind == Room::spare) {
        c.fillStyle = "rgba(255,246,236,.2)";
        // Odd rows are shifted by 20, half the distance between two stars, so that the pattern is
        // staggered.
        for (int row = 0; row < 6; row++)
            for (double x = a.x + 20 + row % 2 * 20; x < a.right(); x += 40) star(c, x, 22 + 36 * row, 3);
    } else {
        // A stripe is 10 wide and starts only if x is below the right end minus 10, so it doesn't
        // stick out of the wall.
        for (double x = a.x + 12; x < a.right() - 10; x += 24) fill_box(c, "rgba(255,246,236,.1)", {x, a.y, 10, a.h}, 0);
    }
}

static Rect window_of(const Room& room, double human_x) {
    // This places the middle of the window, then subtracts half its width of 64. A share of 0.5
    // gives 0.4 + 0.1, which is exactly the middle of the room. The kinds below replace this with
    // places that suit their furniture.
    double x = room.x0 + (room.x1 - room.x0) * (0.4 + 0.2 * share_of(room.number, 52)) - 32;
    // The window belongs to the bed, not to the room. It reaches from 40 to 120 to the right of
    // `human_x`, and the bed from -38 to 158.
    if (room.kind == Room::bedroom) x = human_x + 40;
    // The middle of the window is at 98 + 32 = 130, just like the middle of the tub, which
    // furnish() places at 50 and which is centred 80 further right.
    if (room.kind == Room::bath) x = room.x0 + 98;
    if (room.kind == Room::study) x = room.x0 + 93;
    // This is to the right of the climbing tree, which ends at 132 from the left wall, so that the
    // curtains don't hang over it.
    if (room.kind == Room::spare) x = room.x0 + 250;
    return {x, UPSTAIRS - 184, room.kind == Room::bedroom ? 80.0 : 64.0, 84};
}

static void paint_window(Ctx& c, const Room& room, const Rect& g) {
    light_spot(c, g.centre(), 90, 80, MOONLIGHT, 0.16);
    cel_box(c, g.expanded(6), 8, TRIM, 1.5);
    paint_pane(c, {.glass = g});
    line(c, TRIM, 3.5, {{g.centre().x, g.y}, {g.centre().x, g.bottom()}});
    line(c, TRIM, 3.5, {{g.x, g.centre().y}, {g.right(), g.centre().y}});
    cel_box(c, {g.x - 11, g.bottom() + 4, g.w + 22, 7}, 3, "#B4A3D2", 1.3);
    if (room.kind != Room::bedroom && room.kind != Room::spare) return;
    // paint_upstairs() has already laid the night over the room when it draws the window, so the
    // cloth needs darkening of its own.
    const Colour cloth = by_night(room.kind == Room::bedroom ? PALETTE.rose_deep : PALETTE.mint_deep, 0.2);
    for (const double side : {-1.0, 1.0}) {
        // `side` mirrors the curtain: `outer` is its edge away from the glass, and subtracting a
        // multiple of `side` always leads towards the middle. For a glass 64 wide, the edge is 46
        // from the middle and the cloth reaches inwards to 22 at the top.
        const double outer = g.centre().x + side * (g.w / 2 + 14), top = g.y - 12, hem = g.bottom() + 14;
        cel(c, [=](Ctx& c) {
            c.moveTo(outer, top);
            c.lineTo(outer - 24 * side, top);
            c.quadraticCurveTo(outer - 8 * side, g.centre().y, outer - 17 * side, hem);
            c.quadraticCurveTo(outer - 8 * side, hem + 3, outer + 2 * side, hem);
            c.closePath();
        }, cloth, top, hem, 1.5);
    }
    // The rail comes last, to cover the tops of both curtains. It sticks out 6 beyond them on
    // either side.
    cel_box(c, {g.x - 20, g.y - 16, g.w + 40, 6}, 3, by_night(WOOD), 1.3);
}

// ---- furniture

static void table(Ctx& c, double x, double w, double high, Colour wood = WOOD) {
    soft_shadow(c, x + w / 2, STANDS + 1, w / 2 + 6, 4, 0.2);
    // The legs start 4 below the surface, so that the top, which is 8 thick and drawn after them,
    // hides their ends.
    for (const double leg : {x + 6, x + w - 12}) cel_box(c, {leg, STANDS - high + 4, 6, high - 4}, 2, mix(wood, INK, 0.1), 1.2);
    cel_box(c, {x, STANDS - high, w, 8}, 3, wood, 1.4);
}

static void bookcase(Ctx& c, double x, double w, int shelves, int number) {
    static constexpr Colour BOOKS[] = {PALETTE.sky, PALETTE.rose, PALETTE.lilac, PALETTE.butter, PALETTE.mint};
    // Each shelf takes 40: an opening of 34 and a board of 6. Things on top of the case must stand
    // at this height, so furnish_landing() uses 48 for its single shelf.
    const double high = 40.0 * shelves + 8;
    soft_shadow(c, x + w / 2, STANDS + 1, w / 2 + 6, 4, 0.2);
    cel_box(c, {x, STANDS - high, w, high}, 5, WOOD_DEEP, 1.6);
    for (int shelf = 0; shelf < shelves; shelf++) {
        const double foot = STANDS - 5 - 40 * shelf;
        fill_box(c, mix(WOOD_DEEP, INK, 0.3), {x + 5, foot - 34, w - 10, 34}, 2);
        double at = x + 8;
        // A book is at most 13 wide if share_of() doesn't exceed 1. The last one starts before x +
        // w - 18 and so ends before x + w - 5, where the opening ends. Likewise, the tallest is 30
        // in an opening of 34.
        for (int i = 0; at < x + w - 18; i++) {
            const double wide = 7 + 6 * share_of(7 * number + shelf, i), tall = 19 + 11 * share_of(9 * number + shelf, i);
            cel_box(c, {at, foot - tall, wide, tall}, 1.5, BOOKS[(i + shelf) % 5], 1);
            at += wide + 1;
        }
    }
}

static void armchair(Ctx& c, double x, Colour cloth) {
    soft_shadow(c, x + 38, STANDS + 1, 46, 5, 0.22);
    cel_box(c, {x + 6, STANDS - 72, 64, 62}, 18, cloth, 1.6);
    cel_box(c, {x + 4, STANDS - 34, 68, 28}, 8, mix(cloth, PALETTE.cream, 0.2), 1.5);
    // The arms are drawn over the back and the seat. The left one starts 6 before `x`, so the
    // chair reaches from x - 6 to x + 82.
    for (const double side : {x - 6, x + 64}) cel_box(c, {side, STANDS - 44, 18, 42}, 8, cloth, 1.6);
    const Rect pillow = {x + 26, STANDS - 60, 30, 26};
    cel(c, [=](Ctx& c) { pillow_path(c, pillow); }, PALETTE.butter, STANDS - 60, STANDS - 34, 1.3);
}

// `x` is the human's place, which the bed and the bedside table follow, while the wardrobe follows
// the right wall. House makes the bedroom 460 wide with the human 134 from its left wall. That
// leaves a gap of 48 between bed and wardrobe, where light() puts the nightlight.
static void furnish_bedroom(Ctx& c, const Room& room, double x) {
    soft_shadow(c, room.x1 - 80, STANDS + 1, 50, 5, 0.22);
    cel_box(c, {room.x1 - 120, STANDS - 150, 80, 150}, 8, "#B08CBB", 1.7);
    line(c, outline_colour("#B08CBB", 0.4), 1.5, {{room.x1 - 80, STANDS - 144}, {room.x1 - 80, STANDS - 8}});
    for (const double dx : {-87.0, -73.0}) cel_disc(c, {room.x1 + dx, STANDS - 72}, 3, PALETTE.butter, 1.1);
    // In a bedroom made by House, x - 110 is 24 from the left wall, so this holds by only 4 units.
    // Moving the human slightly to the left would remove the picture.
    const bool has_room_for_picture = x - 110 > room.x0 + 20;
    if (has_room_for_picture)
        framed_picture(c, {room.x0 + 34, STANDS - 150, 46, 38}, PictureMotif::fip, {.wood = PALETTE.wall_deep});
    // The bedside table has its top at STANDS - 44 and its middle at x - 71. The lamp in light()
    // relies on both.
    cel_box(c, {x - 92, STANDS - 44, 42, 44}, 5, WOOD, 1.5);
    cel_box(c, {x - 87, STANDS - 30, 32, 16}, 3, WOOD_DEEP, 1.1);
    // The rug has to come before the bed, which stands on it.
    cel_oval(c, {x + 56, STANDS + 3}, 118, 6, PALETTE.mint, 1.4);
    cel_box(c, {x - 38, STANDS - 84, 20, 82}, 9, "#B08CBB", 1.7);
    for (const double leg : {x - 26, x + 142}) cel_box(c, {leg, STANDS - 14, 10, 14}, 3, WOOD_DEEP, 1.2);
    cel_box(c, {x - 28, STANDS - 26, 186, 16}, 5, "#B08CBB", 1.6);
    cel_box(c, {x - 22, STANDS - 44, 176, 22}, 8, PALETTE.cream, 1.5);
}

static void furnish_bath(Ctx& c, double x) {
    constexpr Colour WHITE = "#F2ECF6";
    soft_shadow(c, x + 80, STANDS + 1, 82, 5, 0.22);
    // The feet and the duck are drawn before the tub, which covers the upper part of the feet and
    // the bottom of the duck, so that it seems to sit behind the rim.
    for (const double foot : {x + 24, x + 128}) cel_oval(c, {foot, STANDS - 4}, 7, 5, PALETTE.butter_deep, 1.2);
    cel_disc(c, {x + 112, STANDS - 58}, 6, PALETTE.butter, 1.2);  // a duck on the rim
    cel_oval(c, {x + 104, STANDS - 52}, 9, 6, PALETTE.butter, 1.2);
    cel_oval(c, {x + 119, STANDS - 57}, 3, 1.8, PALETTE.butter_deep, 0.9);
    cel(c, [=](Ctx& c) {
        c.moveTo(x + 4, STANDS - 44);
        c.lineTo(x + 156, STANDS - 44);
        c.bezierCurveTo(x + 152, STANDS, x + 132, STANDS - 5, x + 112, STANDS - 5);
        c.lineTo(x + 48, STANDS - 5);
        c.bezierCurveTo(x + 28, STANDS - 5, x + 8, STANDS, x + 4, STANDS - 44);
        c.closePath();
    }, WHITE, STANDS - 44, STANDS - 5, 1.7);
    cel_box(c, {x - 2, STANDS - 50, 164, 10}, 5, WHITE, 1.5);
    cel_box(c, {x + 168, STANDS - 108, 50, 4}, 2, PALETTE.butter_deep, 1.1);  // towels
    cel_box(c, {x + 172, STANDS - 106, 18, 42}, 3, PALETTE.mint, 1.3);
    cel_box(c, {x + 194, STANDS - 106, 18, 34}, 3, PALETTE.rose, 1.3);
    // The mirror and the basin are centred at x + 254, and the basin reaches to x + 282. With `x`
    // 50 from the wall, that is 332, which just fits into the narrowest room that add_rooms()
    // makes, 340 wide.
    cel_oval(c, {x + 254, STANDS - 112}, 21, 27, PALETTE.cream, 1.5);
    fill_oval(c, "#B9CBEA", {x + 254, STANDS - 112}, 16, 22);
    line(c, "rgba(255,255,255,.7)", 3, {{x + 246, STANDS - 104}, {x + 258, STANDS - 124}});
    cel_polygon(c, {{x + 246, STANDS - 50}, {x + 262, STANDS - 50}, {x + 265, STANDS}, {x + 243, STANDS}}, WHITE, 1.4);
    // From 0 to PI, the arc is the lower half of a circle; closing the path adds the flat upper
    // edge. The basin covers the top of its foot, so it is drawn after it.
    cel(c, [=](Ctx& c) { c.arc(x + 254, STANDS - 62, 28, 0, PI); c.closePath(); }, WHITE, STANDS - 62, STANDS - 34, 1.6);
}

static void furnish_study(Ctx& c, const Room& room, double x) {
    // The table is 66 high, so what is on it stands at STANDS - 66. A change of the height has to
    // be repeated there, and in the place of the screen in light().
    table(c, x, 136, 66);
    cel_box(c, {x + 58, STANDS - 74, 16, 9}, 2, "#8E7CB0", 1.2);
    cel_box(c, {x + 34, STANDS - 118, 64, 44}, 5, "#8E7CB0", 1.5);
    mug(c, {x + 118, STANDS - 66}, PALETTE.rose);
    standing_books(c, {x + 6, STANDS - 66}, {PALETTE.mint, PALETTE.butter}, {.height = 24});
    cel_box(c, {x + 152, STANDS - 74, 34, 40}, 9, PALETTE.mint_deep, 1.5);
    cel_box(c, {x + 146, STANDS - 38, 44, 10}, 5, PALETTE.mint_deep, 1.4);
    cel_box(c, {x + 165, STANDS - 28, 6, 26}, 2, WOOD_DEEP, 1.2);
    bookcase(c, room.x1 - 118, 84, 4, room.number);
}

static void furnish_boxes(Ctx& c, const Room& room, double x) {
    // `y` is the bottom of a box, not its top, so that boxes are easy to stack: the third stands
    // on the first at STANDS - 48, and the fourth on the second at STANDS - 42.
    const auto box = [&](double x, double y, double w, double h) {
        cel_box(c, {x, y - h, w, h}, 3, "#E0B08C", 1.5, [=](Ctx& c) { fill_box(c, "rgba(255,246,236,.5)", {x + w / 2 - 5, y - h, 10, h}, 0); });
    };
    soft_shadow(c, x + 68, STANDS + 1, 80, 5, 0.22);
    box(x, STANDS, 66, 48);
    box(x + 70, STANDS, 62, 42);
    box(x + 10, STANDS - 48, 50, 36);
    box(x + 76, STANDS - 42, 44, 32);
    // The legs cross: one goes from 180 at the floor to 226 at the top, the other from 232 to 186.
    // The board drawn next hides their upper ends.
    for (const double way : {-1.0, 1.0}) line(c, PALETTE.lilac_deep, 4, {{x + 206 - 26 * way, STANDS}, {x + 206 + 20 * way, STANDS - 60}});
    cel_box(c, {x + 164, STANDS - 68, 96, 9}, 4.5, PALETTE.sky, 1.5);
    cel_box(c, {room.x1 - 88, STANDS - 44, 56, 44}, 8, PALETTE.rose_deep, 1.5);
    cel_box(c, {room.x1 - 92, STANDS - 50, 64, 11}, 5, PALETTE.rose, 1.4);
}

static void furnish_spare(Ctx& c, double x) {
    soft_shadow(c, x + 34, STANDS + 1, 44, 5, 0.22);  // a tree to climb
    cel_box(c, {x + 28, STANDS - 124, 12, 122}, 4, PALETTE.wall_deep, 1.4, [=](Ctx& c) { rope_windings(c, {x + 28, STANDS - 124, 12, 122}, PALETTE.wall_deep); });
    cel_box(c, {x - 2, STANDS - 10, 74, 10}, 5, PALETTE.mint, 1.5);
    cel_box(c, {x + 22, STANDS - 64, 46, 9}, 4.5, PALETTE.mint, 1.5);
    cel_box(c, {x + 4, STANDS - 130, 52, 10}, 5, PALETTE.mint, 1.5);
    // The string starts at the lower edge of the middle platform, -64 + 9 = -55, and ends just
    // inside the ball, whose top is at -40.
    line(c, outline_colour(PALETTE.wall_deep), 1.3, {{x + 58, STANDS - 55}, {x + 58, STANDS - 38}});
    cel_disc(c, {x + 58, STANDS - 34}, 6, PALETTE.rose_deep, 1.2);
    armchair(c, x + 134, PALETTE.lilac_deep);
}

static void furnish_landing(Ctx& c, const Room& room, double x) {
    bookcase(c, x, 104, 1, room.number);
    jar(c, {x + 20, STANDS - 48}, 22, PALETTE.plum, PALETTE.rose);
    house_plant(c, {x + 78, STANDS - 48}, {.has_long_leaves = true, .size = 1.1});
    house_plant(c, {x + 158, STANDS}, {.pot = PALETTE.lilac, .size = 2.1});
    static constexpr Colour CUSHIONS[] = {PALETTE.mint, PALETTE.rose, PALETTE.lilac};
    soft_shadow(c, room.x1 - 64, STANDS + 1, 36, 5, 0.22);
    // The cushions are piled from the bottom up. Each is 16 high but only 15 above the one before,
    // so there is no gap, and the middle one is 3 further right.
    for (int i = 0; i < 3; i++) cel_box(c, {room.x1 - 94 + 3.0 * (i % 2), STANDS - 15 * (i + 1), 58, 16}, 8, CUSHIONS[i], 1.4);
}

// Except in the bedroom, the furniture starts at a fixed distance from the left wall. light()
// repeats some of the resulting places as distances from the room's walls, so both must change
// together.
static void furnish(Ctx& c, const Room& room, double human_x) {
    switch (room.kind) {
        case Room::bedroom: return furnish_bedroom(c, room, human_x);
        case Room::bath: return furnish_bath(c, room.x0 + 50);
        case Room::study: return furnish_study(c, room, room.x0 + 60);
        case Room::boxes: return furnish_boxes(c, room, room.x0 + 50);
        case Room::spare: return furnish_spare(c, room.x0 + 60);
        case Room::landing: return furnish_landing(c, room, room.x0 + 60);
    }
}

void paint_bedside_shade(Ctx& c, Vec2 top, Colour colour) {
    // `top` is the middle of the upper edge. The shade is 18 wide there and 30 wide at its lower
    // edge, 24 further down.
    cel_polygon(c, {top - Vec2{9, 0}, top + Vec2{9, 0}, top + Vec2{15, 24}, top + Vec2{-15, 24}}, colour, 1.4);
}

// What shines in the dark.
static void light(Ctx& c, const Room& room, double human_x) {
    switch (room.kind) {
        case Room::bedroom:  // the human's own lamp is lit when it wakes
            cel_box(c, {human_x - 74, STANDS - 60, 6, 17}, 2, by_night(PALETTE.cream), 1.1);
            paint_bedside_shade(c, {human_x - 71, STANDS - 82}, by_night("#E9CE92"));
            return paint_nightlight(c, {room.x1 - 146, STANDS - 22});
        case Room::study: {
            // This is the middle of the screen's case in furnish_study(): 60 + 34 + 32 = 126 from
            // the wall, and halfway between STANDS - 118 and STANDS - 74.
            const Vec2 screen = {room.x0 + 126, STANDS - 96};
            fill_box(c, "#9CC4F2", {screen.x - 27, screen.y - 17, 54, 33}, 3);
            fill_box(c, "rgba(255,255,255,.5)", {screen.x - 20, screen.y - 10, 26, 4}, 2);
            fill_box(c, "rgba(255,255,255,.35)", {screen.x - 20, screen.y - 2, 36, 4}, 2);
            return light_spot(c, screen, 90, 64, "#A8CCFF", 0.34);
        }
        case Room::spare: return paint_nightlight(c, {room.x1 - 60, STANDS - 22});
        // The moonlight falls on the mirror, which furnish_bath() puts at 50 + 254 = 304 from the
        // wall.
        case Room::bath: return light_spot(c, {room.x0 + 304, STANDS - 112}, 56, 56, MOONLIGHT, 0.22);
        default: return;
    }
}

// ---- between the storeys, and above all

static void paint_slab(Ctx& c, const Rect& v) {
    cel_box(c, {v.x - 8, UPSTAIRS - 10, v.w + 16, 12}, 2, TRIM, 1.3);
    cel_box(c, {v.x - 8, UPSTAIRS, v.w + 16, CEILING - UPSTAIRS}, 0, "#7F6EA6", 1.5);
    // The marks start from a multiple of 48, not from the edge of the view, so they stay in place
    // when the view moves. For v.x = 100, the first is at 96 + 24 = 120.
    for (double x = snapped_down(v.x, 48) + 24; x < v.right() + 20; x += 48) fill_box(c, "rgba(60,44,92,.35)", {x - 9, UPSTAIRS + 8, 18, 5}, 2.5);
    cel_box(c, {v.x - 8, CEILING, v.w + 16, 7}, 2, TRIM, 1.3);
    c.fillStyle = vertical_gradient(CEILING + 7, CEILING + 19, {{0, shadow_colour(0.24)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, CEILING + 7, v.w, 12);
}

static void paint_sky(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(-190, ROOF, {{0, "#2B2C5C"}, {1, "#5A5E9E"}});
    c.fillRect(v.x, v.y, v.w, ROOF - v.y);
    // Each column of stars is 44 wide and takes its shares from its own number, so a star keeps
    // its place while the view moves. std::floor() is needed because rooms go to the left of 0,
    // where a plain cast would round up.
    for (int i = int(std::floor(v.x / 44)); 44 * i < v.right() + 44; i++) {
        for (int row = 0; row < 6; row++) {
            const Vec2 at = {44 * (i + share_of(i, 100 + row)), -36 - 42 * (row + share_of(i, 110 + row))};
            if (at.y < v.y - 5) continue;
            if (share_of(i, 120 + row) < 0.25) {
                c.fillStyle = "#FFF6E0";
                star(c, at.x, at.y, 3.4);
            } else fill_disc(c, "rgba(255,246,236,.75)", at, 1.3);
        }
    }
}

static void paint_roof(Ctx& c, const Rect& v) {
    constexpr Colour TILE = "#A8667E";
    // A chimney is up to 200 to the right of its multiple of 520. Starting 60 before the view
    // includes one that is partly cut off by the left edge.
    for (int i = int(std::floor((v.x - 60) / 520)); 520 * i < v.right() + 60; i++) {  // chimneys
        const double x = 520 * i + 200 * share_of(i, 130);
        cel_box(c, {x, ROOF - 72, 34, 50}, 3, "#B98A94", 1.5);
        cel_box(c, {x - 5, ROOF - 78, 44, 10}, 4, "#8E6E92", 1.4);
    }
    for (int row = 0; row < 2; row++) {  // each lies over the one below it
        const double y = ROOF - 15 - 11 * row;
        c.fillStyle = row ? TILE : mix(TILE, INK, 0.14);
        c.strokeStyle = outline_colour(TILE);
        c.lineWidth = 1.3;
        c.beginPath();
        c.moveTo(v.x - 30, y - 12);
        // The upper row is shifted by 11, half a tile, so that its tiles cover the joints of the
        // row below.
        const double first = snapped_down(v.x, 22) - 11 * row;
        // Going anticlockwise from PI to 0 leads through the lowest point, as y points down, so
        // the round ends of the tiles hang downwards.
        for (double x = first; x < v.right() + 22; x += 22) c.arc(x + 11, y, 11, PI, 0, true);
        c.lineTo(v.right() + 50, y - 12);
        c.closePath();
        c.fill();
        c.stroke();
    }
    cel_box(c, {v.x - 8, ROOF - 4, v.w + 16, 11}, 4, TRIM, 1.4);
}

void paint_upstairs(Ctx& c, const NightRun& run, const Rect& v) {
    const double human_x = run.house.human_x;
    // The list holds pointers rather than copies, because wall_of() compares the address of a
    // room.
    std::vector<const Room*> seen;
    for (const Room& room : run.house.rooms)
        if (wall_of(room, run.house).intersects(v.expanded(20))) seen.push_back(&room);
    // All the walls come before any furniture, so that no wall covers something that sticks out of
    // the room next to it.
    for (const Room* room : seen) paint_paper(c, *room, wall_of(*room, run.house));
    for (const Room* room : seen) furnish(c, *room, human_x);
    fall_of_night(c, {v.x, ROOF, v.w, UPSTAIRS - ROOF}, 0.45);  // farther from the play than the hall, and darker
    // Windows and lights come after the night, which would dim them otherwise.
    for (const Room* room : seen) {
        paint_window(c, *room, window_of(*room, human_x));
        light(c, *room, human_x);
    }
    // Each post stands on the left edge of a room and hides the seam between two wallpapers, 7
    // units to either side.
    for (const Room* room : seen) cel_box(c, {room->x0 - 7, ROOF, 14, UPSTAIRS - ROOF}, 2, "#8E7CB4", 1.5);
    paint_slab(c, v);
    // The sky ends exactly at ROOF. The roof comes after it, to cover that edge and the feet of
    // the chimneys.
    paint_sky(c, v);
    paint_roof(c, v);
}

}  // namespace tuft::deradodo_vadavod
