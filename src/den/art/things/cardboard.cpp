#include "den/art/things/cardboard.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour BOARD = "#E2AC78", PALE_BOARD = "#F0C597", DARK_BOARD = "#8E6458";
static constexpr Colour CRAYON = "rgba(140,88,70,.6)";

// Draws an open box with the Fip in it. `front` is the front side of the box, and `pattern` decorates it. Above the
// front, the dark inside of the box can be seen. It is `depth` units high, and gets narrower toward the back.
static void open_box(Ctx& c, const DrawState& state, const Rect& front, double depth, DrawFunctionRef pattern) {
    const double narrower = 0.35 * depth;
    state.draw_cached_part(c, "inside", [&](Ctx& c) {
        const double back = front.y - depth, near = front.y + 2;
        const Vec2 back_left = {front.x + narrower, back}, back_right = {front.right() - narrower, back};
        cel_polygon(c, {back_left, back_right, {front.right(), near}, {front.x, near}}, DARK_BOARD, 1.6, [&](Ctx& c) {
            c.fillStyle = vertical_gradient(back, front.y, {{0, "rgba(74,52,64,0)"}, {1, "rgba(74,52,64,.5)"}});
            c.fillRect(front.x, back, front.w, depth + 2);
        });
    });
    state.draw_sitter(c);
    state.draw_cached_part(c, "front", [&](Ctx& c) { cel_box(c, front, 1.2, BOARD, 1.7, pattern); });
}

// ---- rocket box

// Draws the three paper flames below the rocket, the middle one last. They flicker.
static void rocket_flames(Ctx& c, const DrawState& state, double rocket_bottom) {
    const double flicker = 0.1 * std::sin(9 * state.t);
    for (const int place : {-1, 1, 0}) {  // left, right, middle
        const bool in_middle = place == 0;
        const double stretch = in_middle ? flicker : -flicker;
        const auto kept = c.scoped_save();
        c.translate(11 * place, rocket_bottom - 2);
        c.scale(1, 1 + stretch);
        state.draw_cached_part(c, "flame", [in_middle](Ctx& c) {
            const double height = in_middle ? 13 : 10;
            const auto flame = [=](Ctx& c) {
                c.moveTo(-8, 0);
                c.quadraticCurveTo(-7, 0.66 * height, 0, height);
                c.quadraticCurveTo(7, 0.66 * height, 8, 0);
                c.closePath();
            };
            cel(c, flame, in_middle ? BUTTER : Colour("#F59B5E"), 0, height, 1.4);
        }, hash_of(place));
    }
}

// Draws a tail fin. `side` is −1 for the left one and 1 for the right one.
static void rocket_fin(Ctx& c, double side, double half_width, double bottom) {
    const auto fin = [=](Ctx& c) {
        c.moveTo(side * (half_width - 2), bottom - 22);
        c.quadraticCurveTo(side * (half_width + 10), bottom - 16, side * (half_width + 9), bottom + 4);
        c.lineTo(side * (half_width - 2), bottom - 2);
        c.closePath();
    };
    cel(c, fin, CORAL, bottom - 22, bottom + 4, 1.5);
}

// Draws the rocket's nose cone. `top` is the upper edge of the box in front of it.
static void rocket_nose(Ctx& c, double top) {
    const auto nose = [=](Ctx& c) {
        c.moveTo(-19, top - 10);
        c.bezierCurveTo(-20, top - 38, -9, top - 56, 0, top - 62);
        c.bezierCurveTo(9, top - 56, 20, top - 38, 19, top - 10);
        c.closePath();
    };
    cel(c, nose, PALE_BOARD, top - 62, top - 10, 1.7, [=](Ctx& c) {
        fill_box(c, CORAL, {-24, top - 66, 48, 27}, 0);
        fill_box(c, CREAM, {-24, top - 39, 48, 3.4}, 0);
        white_highlight(c, {-7, top - 44}, 2.4, 8, 0.5, 0.35);
    });
}

static void porthole(Ctx& c, Vec2 middle) {
    cel_disc(c, middle, 7.6, CREAM, 1.4);
    cel_disc(c, middle, 5.4, BLUE, 1.1);
    white_highlight(c, middle - Vec2{1.8, 2}, 1.8, 1.2, 0.9, -0.5);
}

void rocket_box(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 - 1, top = -41, bottom = -14;
    soft_shadow(c, 0, -8, half_width + 6, 6, 0.2);
    rocket_flames(c, state, bottom);
    state.draw_cached_part(c, "back", [=](Ctx& c) {
        for (const double side : {-1.0, 1.0}) rocket_fin(c, side, half_width, bottom);
        rocket_nose(c, top);
    });

    const Rect front = {-half_width, top, 2 * half_width, bottom - top};
    open_box(c, state, front, 13, [=](Ctx& c) {
        fill_box(c, CORAL, {-half_width, bottom - 5.5, 2 * half_width, 6}, 0);
        porthole(c, {0, top + 11});
        c.fillStyle = CREAM;
        star(c, half_width - 7, top + 7, 3.2);
        star(c, -half_width + 7, top + 16, 2.7);
        star(c, -half_width + 9, top + 6, 1.8);
    });
}

// ---- cardboard castle: a wall with a gate between two towers

static void castle_gate(Ctx& c, double bottom) {
    const auto gate = [=](Ctx& c) {
        c.moveTo(-11, bottom + 2);
        c.lineTo(-11, bottom - 11);
        c.bezierCurveTo(-11, bottom - 24, 11, bottom - 24, 11, bottom - 11);
        c.lineTo(11, bottom + 2);
        c.closePath();
    };
    const auto portcullis = [=](Ctx& c) {
        for (const double x : {-5.5, 0.0, 5.5}) line(c, BOARD, 1.6, {{x, bottom - 24}, {x, bottom - 8}});
        for (const double y : {bottom - 15, bottom - 10}) line(c, BOARD, 1.6, {{-12, y}, {12, y}});
    };
    cel(c, gate, DARK_BOARD, bottom - 20, bottom, 1.5, portcullis);
}

// Draws the upper and left edges of a few bricks with a crayon.
static void crayon_bricks(Ctx& c, double wall_top) {
    for (const Vec2 brick : {Vec2{-26, 8}, {-18, 14}, {-27, 20}, {17, 9}, {25, 15}, {17, 22}}) {
        const Vec2 top_left = {brick.x - 4, wall_top + brick.y}, top_right = {brick.x + 4, wall_top + brick.y};
        const Vec2 bottom_left = {brick.x - 4, wall_top + brick.y + 4};
        line(c, CRAYON, 1.2, {top_left, top_right});
        line(c, CRAYON, 1.2, {top_left, bottom_left});
    }
}

// Draws a paper flag on a straw that is `height` long.
static void paper_flag(Ctx& c, Vec2 foot, double height, Colour paper) {
    const Vec2 top = foot - Vec2{0, height};
    line(c, outline_colour(CREAM), 2.6, {foot, top});
    line(c, CREAM, 1.2, {foot, top});
    cel_polygon(c, {top, foot + Vec2{11, 4.5 - height}, foot + Vec2{0, 9 - height}}, paper, 1.2);
}

// Draws a tower with its flag. `x` is the tower's centre. `wall_top` and `bottom` are the upper and lower edge of the
// wall beside it.
static void castle_tower(Ctx& c, double x, double wall_top, double bottom, Colour flag) {
    paper_flag(c, {x, wall_top - 32}, 19, flag);
    const auto window = [=](Ctx& c) { c.roundRect(x - 3.4, wall_top - 11, 6.8, 12, std::array{3.4, 3.4, 0.5, 0.5}); };
    cel_box(c, {x - 8, wall_top - 25, 16, bottom - wall_top + 27}, 1.2, PALE_BOARD, 1.7, [=](Ctx& c) {
        cel(c, window, BLUE, wall_top - 11, wall_top + 1, 1.2);
        // the edges of two bricks
        line(c, CRAYON, 1.2, {{x - 7, wall_top + 12}, {x, wall_top + 12}});
        line(c, CRAYON, 1.2, {{x, wall_top + 12}, {x, wall_top + 16}});
        line(c, CRAYON, 1.2, {{x + 1, wall_top + 20}, {x + 7, wall_top + 20}});
    });
    // battlements, and a strip that hides the outline between them and the tower
    for (int i = -1; i <= 1; i++) cel_box(c, {x + 6.6 * i - 2.6, wall_top - 31, 5.2, 7}, 1, PALE_BOARD, 1.4);
    fill_box(c, PALE_BOARD, {x - 7.1, wall_top - 24.3, 14.2, 2.2}, 0);
}

void cardboard_castle(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 - 3, wall_top = -38, bottom = -9;
    soft_shadow(c, 0, bottom + 1, half_width + 6, 7, 0.22);

    const Rect wall = {-half_width + 8, wall_top, 2 * half_width - 16, bottom - wall_top};
    open_box(c, state, wall, 12, [=](Ctx& c) {
        castle_gate(c, bottom);
        crayon_bricks(c, wall_top);
    });
    // battlements, and a strip that hides the outline between them and the wall
    for (int i = -2; i <= 2; i++) cel_box(c, {14.0 * i - 4.4, wall_top - 4, 8.8, 5.5}, 1, BOARD, 1.5);
    fill_box(c, BOARD, {-half_width + 9, wall_top + 0.8, 2 * half_width - 18, 2.4}, 0);

    castle_tower(c, -(half_width - 5), wall_top, bottom, CORAL);
    castle_tower(c, half_width - 5, wall_top, bottom, MINT);
    c.fillStyle = CORAL;
    heart(c, 0, wall_top + 1.5, 4);
}

// ---- box tower: a stack of three parcels, with the top one open

static void parcel_with_address(Ctx& c, const Rect& parcel) {
    const double bottom = parcel.bottom();
    cel_box(c, parcel, 1.2, BOARD, 1.7, [&](Ctx& c) {
        fill_box(c, "rgba(255,240,200,.7)", {parcel.x + parcel.w / 2 - 4, parcel.y, 8, parcel.h}, 0);  // adhesive tape
        paw_print(c, {-14, bottom - 11}, 5, CRAYON, -0.2);
        cel_box(c, {9, bottom - 17, 11, 8}, 1, CREAM, 1);  // the address label
        for (const double y : {bottom - 14.5, bottom - 12.0}) line(c, CRAYON, 0.9, {{11, y}, {18, y}});
    });
}

// Draws a parcel with a dotted ribbon. (0, 0) is the middle of its bottom.
static void parcel_with_ribbon(Ctx& c) {
    cel_box(c, {-20, -18, 40, 18}, 1.2, PALE_BOARD, 1.7, [](Ctx& c) {
        fill_box(c, MINT, {-20, -11.5, 40, 5.5}, 0);
        for (int i = -3; i <= 3; i++) fill_disc(c, CREAM, {6.2 * i, -8.8}, 1.3);
    });
}

void box_tower(Ctx& c, const Box& box, const DrawState& state) {
    const double bottom = -12, half_width = box.w / 2;
    soft_shadow(c, 0, bottom + 1, half_width + 5, 6.5, 0.22);
    parcel_with_address(c, {-half_width, bottom - 22, 2 * half_width, 22});
    {
        const auto kept = c.scoped_save();
        c.translate(2, bottom - 22);
        c.rotate(-0.045);
        parcel_with_ribbon(c);
    }

    const Rect top_box = {-21, bottom - 56, 42, 17};
    for (const double side : {-1.0, 1.0}) {  // the open flaps
        const double y = top_box.y;
        cel_polygon(c, {{side * 21, y}, {side * 17.5, y - 10}, {side * 28, y - 4}, {side * 31, y + 6}},
                    PALE_BOARD, 1.5);
    }
    open_box(c, state, top_box, 10, [&](Ctx& c) {
        c.fillStyle = BUTTER;
        star(c, 0, top_box.y + 9, 5);
        c.strokeStyle = outline_colour(GOLD);
        c.lineWidth = 1;
        c.stroke();
    });
}

}  // namespace tuft::den
