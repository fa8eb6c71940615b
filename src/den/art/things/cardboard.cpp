#include "den/art/things/cardboard.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour BOARD = "#E2AC78", PALE = "#F0C597", DARK = "#8E6458", CRAYON = "rgba(140,88,70,.6)";

// A box without a lid: its dark inside, whoever sits in it, and its front, which spans `front` and carries a pattern.
static void open_box(Ctx& c, const DrawState& state, const Rect& front, double deep, DrawFunctionRef pattern) {
    const double in = 0.35 * deep;
    state.draw_cached_part(c, "inside", [&](Ctx& c) {
        const double back = front.y - deep, near = front.y + 2;
        cel_polygon(c, {{front.x + in, back}, {front.right() - in, back}, {front.right(), near}, {front.x, near}}, DARK, 1.6, [&](Ctx& c) {
            c.fillStyle = vertical_gradient(back, front.y, {{0, "rgba(74,52,64,0)"}, {1, "rgba(74,52,64,.5)"}});
            c.fillRect(front.x, back, front.w, deep + 2);
        });
    });
    state.draw_sitter(c);
    state.draw_cached_part(c, "front", [&](Ctx& c) { cel_box(c, front, 1.2, BOARD, 1.7, pattern); });
}

// A paper flag that somebody glued to a straw.
static void flag(Ctx& c, Vec2 foot, double high, Colour paper) {
    line(c, outline_colour(CREAM), 2.6, {foot, foot - Vec2{0, high}});
    line(c, CREAM, 1.2, {foot, foot - Vec2{0, high}});
    cel_polygon(c, {foot - Vec2{0, high}, foot + Vec2{11, 4.5 - high}, foot + Vec2{0, 9 - high}}, paper, 1.2);
}

void rocket_box(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 1, top = -41, foot = -14;
    const double flicker = 0.1 * std::sin(9 * state.t);
    soft_shadow(c, 0, -8, half + 6, 6, 0.2);
    for (const int i : {-1, 1, 0}) {  // paper flames
        auto kept = c.scoped_save();
        c.translate(11 * i, foot - 2);
        c.scale(1, 1 + (i ? -flicker : flicker));
        state.draw_cached_part(c, "flame", [i](Ctx& c) {
            const double high = i ? 10 : 13;
            const auto flame = [=](Ctx& c) {
                c.moveTo(-8, 0);
                c.quadraticCurveTo(-7, 0.66 * high, 0, high);
                c.quadraticCurveTo(7, 0.66 * high, 8, 0);
                c.closePath();
            };
            cel(c, flame, i ? Colour("#F59B5E") : BUTTER, 0, high, 1.4);
        }, hash_of(i));
    }
    state.draw_cached_part(c, "back", [=](Ctx& c) {
        for (const double side : {-1.0, 1.0}) {
            const auto fin = [=](Ctx& c) {
                c.moveTo(side * (half - 2), foot - 22);
                c.quadraticCurveTo(side * (half + 10), foot - 16, side * (half + 9), foot + 4);
                c.lineTo(side * (half - 2), foot - 2);
                c.closePath();
            };
            cel(c, fin, CORAL, foot - 22, foot + 4, 1.5);
        }
        const auto nose = [=](Ctx& c) {
            c.moveTo(-19, top - 10);
            c.bezierCurveTo(-20, top - 38, -9, top - 56, 0, top - 62);
            c.bezierCurveTo(9, top - 56, 20, top - 38, 19, top - 10);
            c.closePath();
        };
        cel(c, nose, PALE, top - 62, top - 10, 1.7, [=](Ctx& c) {
            fill_box(c, CORAL, {-24, top - 66, 48, 27}, 0);
            fill_box(c, CREAM, {-24, top - 39, 48, 3.4}, 0);
            white_highlight(c, {-7, top - 44}, 2.4, 8, 0.5, 0.35);
        });
    });
    open_box(c, state, {-half, top, 2 * half, foot - top}, 13, [=](Ctx& c) {
        fill_box(c, CORAL, {-half, foot - 5.5, 2 * half, 6}, 0);
        cel_disc(c, {0, top + 11}, 7.6, CREAM, 1.4);
        cel_disc(c, {0, top + 11}, 5.4, BLUE, 1.1);
        white_highlight(c, {-1.8, top + 9}, 1.8, 1.2, 0.9, -0.5);
        c.fillStyle = CREAM;
        star(c, half - 7, top + 7, 3.2);
        star(c, -half + 7, top + 16, 2.7);
        star(c, -half + 9, top + 6, 1.8);
    });
}

void cardboard_castle(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 3, top = -38, foot = -9;
    soft_shadow(c, 0, foot + 1, half + 6, 7, 0.22);
    open_box(c, state, {-half + 8, top, 2 * half - 16, foot - top}, 12, [=](Ctx& c) {
        const auto gate = [=](Ctx& c) {
            c.moveTo(-11, foot + 2);
            c.lineTo(-11, foot - 11);
            c.bezierCurveTo(-11, foot - 24, 11, foot - 24, 11, foot - 11);
            c.lineTo(11, foot + 2);
            c.closePath();
        };
        cel(c, gate, DARK, foot - 20, foot, 1.5, [=](Ctx& c) {
            for (const double x : {-5.5, 0.0, 5.5}) line(c, BOARD, 1.6, {{x, foot - 24}, {x, foot - 8}});
            for (const double y : {foot - 15, foot - 10}) line(c, BOARD, 1.6, {{-12, y}, {12, y}});
        });
        // bricks, as far as the crayon went
        for (const Vec2 at : {Vec2{-26, 8}, {-18, 14}, {-27, 20}, {17, 9}, {25, 15}, {17, 22}}) {
            line(c, CRAYON, 1.2, {{at.x - 4, top + at.y}, {at.x + 4, top + at.y}});
            line(c, CRAYON, 1.2, {{at.x - 4, top + at.y}, {at.x - 4, top + at.y + 4}});
        }
    });
    for (int i = -2; i <= 2; i++) cel_box(c, {14.0 * i - 4.4, top - 4, 8.8, 5.5}, 1, BOARD, 1.5);
    fill_box(c, BOARD, {-half + 9, top + 0.8, 2 * half - 18, 2.4}, 0);
    for (const double side : {-1.0, 1.0}) {
        const double x = side * (half - 5);
        flag(c, {x, top - 32}, 19, side < 0 ? CORAL : MINT);
        cel_box(c, {x - 8, top - 25, 16, foot - top + 27}, 1.2, PALE, 1.7, [=](Ctx& c) {
            cel(c, [=](Ctx& c) { c.roundRect(x - 3.4, top - 11, 6.8, 12, std::array{3.4, 3.4, 0.5, 0.5}); }, BLUE, top - 11, top + 1, 1.2);
            line(c, CRAYON, 1.2, {{x - 7, top + 12}, {x, top + 12}});
            line(c, CRAYON, 1.2, {{x, top + 12}, {x, top + 16}});
            line(c, CRAYON, 1.2, {{x + 1, top + 20}, {x + 7, top + 20}});
        });
        for (int i = -1; i <= 1; i++) cel_box(c, {x + 6.6 * i - 2.6, top - 31, 5.2, 7}, 1, PALE, 1.4);
        fill_box(c, PALE, {x - 7.1, top - 24.3, 14.2, 2.2}, 0);
    }
    c.fillStyle = CORAL;
    heart(c, 0, top + 1.5, 4);
}

void box_tower(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = -12, half = box.w / 2;
    soft_shadow(c, 0, foot + 1, half + 5, 6.5, 0.22);
    const auto tape = [](Ctx& c, const Rect& box) { fill_box(c, "rgba(255,240,200,.7)", {box.x + box.w / 2 - 4, box.y, 8, box.h}, 0); };
    const Rect bottom = {-half, foot - 22, 2 * half, 22};
    cel_box(c, bottom, 1.2, BOARD, 1.7, [&](Ctx& c) {
        tape(c, bottom);
        paw_print(c, {-14, foot - 11}, 5, CRAYON, -0.2);
        cel_box(c, {9, foot - 17, 11, 8}, 1, CREAM, 1);  // the address
        for (const double y : {foot - 14.5, foot - 12.0}) line(c, CRAYON, 0.9, {{11, y}, {18, y}});
    });
    {
        auto kept = c.scoped_save();
        c.translate(2, foot - 22);
        c.rotate(-0.045);
        const Rect middle = {-20, -18, 40, 18};
        cel_box(c, middle, 1.2, PALE, 1.7, [&](Ctx& c) {
            fill_box(c, MINT, {-20, -11.5, 40, 5.5}, 0);
            for (int i = -3; i <= 3; i++) fill_disc(c, CREAM, {6.2 * i, -8.8}, 1.3);
        });
    }
    const Rect top = {-21, foot - 56, 42, 17};
    for (const double side : {-1.0, 1.0})  // flaps, tired of standing
        cel_polygon(c, {{side * 21, top.y}, {side * 17.5, top.y - 10}, {side * 28, top.y - 4}, {side * 31, top.y + 6}}, PALE, 1.5);
    open_box(c, state, top, 10, [&](Ctx& c) {
        c.fillStyle = BUTTER;
        star(c, 0, top.y + 9, 5);
        c.strokeStyle = outline_colour(GOLD);
        c.lineWidth = 1;
        c.stroke();
    });
}

}  // namespace tuft::den
