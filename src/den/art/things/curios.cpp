#include "den/art/things/curios.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour WATER = "#C9EAF9", DROP = "#8CCFF0";

// ---- water

static void falling_drop(Ctx& c, Vec2 at, double r) {
    c.beginPath();
    drop_path(c, at, r);
    c.fillStyle = DROP;
    c.fill();
    c.strokeStyle = outline_colour(DROP);
    c.lineWidth = 0.9;
    c.stroke();
}

// A ring that spreads on water: q 0 to 1.
static void ripple(Ctx& c, Vec2 at, double rx, double ry, double q) {
    ring(c, Colour(1, 1, 1, float(0.95 * (1 - q))), 1.2, at, rx * (0.2 + 0.8 * q), ry * (0.2 + 0.8 * q));
}

void drip_bowl(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 stand = {-3, 6.4 - box.d / 2}, water = stand - Vec2{0, 13};
    const double spout = water.y - 27;
    state.draw_cached_part(c, "tap", [=](Ctx& c) {
        soft_shadow(c, 19, stand.y - 3, 9, 3.4, 0.18);
        cel_oval(c, {19, stand.y - 4}, 8, 3.4, STEEL, 1.4);
        c.beginPath();
        c.moveTo(19, stand.y - 6);
        c.lineTo(19, spout - 4);
        c.bezierCurveTo(19, spout - 17, water.x, spout - 17, water.x, spout - 1);
        stroke_outlined(c, STEEL, 5, 1.5);
        line(c, "rgba(255,255,255,.9)", 1.4, {{17.6, stand.y - 8}, {17.6, spout - 4}});
        cel_box(c, {water.x - 4, spout - 2, 8, 4}, 1.6, STEEL, 1.3);
        cel_box(c, {17.4, spout - 16, 3.2, 6}, 1, STEEL, 1.1);
        cel_box(c, {11.5, spout - 20, 15, 5.4}, 2.7, CORAL, 1.4);
    });
    state.draw_cached_part(c, "bowl", [=](Ctx& c) {
        const auto filled = [](Ctx& c) { fill_oval(c, WATER, {0, 0.7}, BOWL.x - 0.8, BOWL.y - 0.6); };
        bowl(c, stand, MINT, filled, [=](Ctx& c) { paw_print(c, stand - Vec2{0, 3.6}, 4.4, CREAM); });
    });
    const double k = repeating_phase(state.t, 1.3), falls = 0.55;
    if (k < falls) {
        const double q = k / falls;
        falling_drop(c, {water.x, lerp(spout + 4, water.y - 1, q * q)}, 2.3);
    } else ripple(c, water, BOWL.x - 3, BOWL.y - 1, (k - falls) / (1 - falls));
}

void drip_fountain(Ctx& c, const Box& box, const DrawState& state) {
    const double y = 8 - box.d / 2, top = y - 23;
    state.draw_cached_part(c, "tub", [=](Ctx& c) {
        soft_shadow(c, 0, y, 23, 6.5, 0.2);
        const auto tub = [=](Ctx& c) {
            c.moveTo(-22, top);
            c.bezierCurveTo(-22, y - 8, -17, y + 1, -12, y + 1);
            c.quadraticCurveTo(0, y + 4, 12, y + 1);
            c.bezierCurveTo(17, y + 1, 22, y - 8, 22, top);
            c.closePath();
        };
        cel(c, tub, "#A5D8EF", top, y + 3, 1.7, [=](Ctx& c) {
            for (int i = -3; i <= 3; i++) line(c, "rgba(255,255,255,.45)", 1.6, {{7 * i - 0.5, top}, {4.6 * i - 0.5, y + 2}});
        });
        cel_oval(c, {0, top}, 23, 8, "#D6EFFA", 1.6);
        fill_oval(c, mix(DROP, INK, 0.15), {0, top + 0.4}, 19.4, 5.8);
        fill_oval(c, WATER, {0, top + 1}, 19, 5.2);
    });
    const double k = repeating_phase(state.t, 1.6);
    ripple(c, {0, top + 1}, 17, 4.6, k);
    ripple(c, {0, top + 1}, 17, 4.6, k < 0.5 ? k + 0.5 : k - 0.5);
    // a flower to drink from
    state.draw_cached_part(c, "flower", [=](Ctx& c) {
        cel_box(c, {-3, top - 11, 6, 12}, 2.4, GREEN, 1.4);
        for (const double side : {-1.0, 1.0}) leaf(c, {2 * side, top - 2}, 1.1 * side, 10, 5, GREEN);
        for (int i = 0; i < 9; i++) {
            auto petal = c.scoped_save();
            c.translate(0, top - 14);
            c.scale(1, 0.5);
            c.rotate(-PI / 2 + i * TAU / 9);
            cel_oval(c, {9, 0}, 5.4, 3.9, i % 2 ? BUTTER : Colour("#FFE7A0"), 1.4);
        }
        cel_oval(c, {0, top - 14.5}, 4.6, 2.6, "#F59B5E", 1.2);
    });
    for (int i = 0; i < 5; i++) {
        const double q = repeating_phase(state.t + 0.6 * state.motion.time_gained + i * 0.37, 1.4);
        const double side = i % 2 ? 1 : -1;
        falling_drop(c, {side * (3 + 2 * (i % 3)) * q + 0.5 * std::sin(state.t + i), top - 17 - (11 + 2 * (i % 2)) * std::sin(q * PI) + 3 * q}, 2.1 - 0.7 * q);
    }
}

void fish_dish(Ctx& c, const Box& box, const DrawState&) {
    const double y = -5 - box.d / 2;  // its rim
    constexpr Colour GLAZE = BLUE, INSIDE = "#D6EFFA";
    soft_shadow(c, 1, y + 11, 24, 6, 0.2);
    const auto fish = [=](Ctx& c, double lower) {  // seen from above, its nose to the left
        c.moveTo(-23, y + lower);
        c.bezierCurveTo(-17, y - 10 + lower, 4, y - 11 + lower, 13, y - 2 + lower);
        c.quadraticCurveTo(19, y - 5 + lower, 25, y - 7 + lower);
        c.quadraticCurveTo(22, y + lower, 25.5, y + 6 + lower);
        c.quadraticCurveTo(19, y + 5 + lower, 13, y + 2 + lower);
        c.bezierCurveTo(4, y + 11 + lower, -17, y + 10 + lower, -23, y + lower);
        c.closePath();
    };
    cel(c, [=](Ctx& c) { fish(c, 6); }, mix(GLAZE, INK, 0.12), y, y + 15, 1.6);
    cel(c, [=](Ctx& c) { fish(c, 0); }, GLAZE, y - 9, y + 9, 1.6, [=](Ctx& c) {
        for (const double dy : {-2.5, 0.5, 3.0}) line(c, "rgba(255,255,255,.55)", 1.1, {{17, y + 0.4 * dy}, {24, y + 1.4 * dy}});
    });
    cel_oval(c, {-2.5, y}, 12.5, 5.8, INSIDE, 1.2);
    for (const Vec2 at : {Vec2{-9, 0}, {-5, -2.2}, {0, -2.8}, {4.6, -1.6}, {-6, 2}, {5, 1.5}, {0, 1.5}, {-2.5, -5}, {2.4, -4.6}})
        cel_disc(c, {at.x - 1.5, y + at.y}, 2.5, "#C0825A", 0.9);
    cel_disc(c, {-18.2, y - 1.6}, 2.4, "#FFFFFF", 0.9);
    fill_disc(c, INK, {-18.6, y - 1.4}, 1.1);
}

// ---- what grows

void blossom_jug(Ctx& c, const Box& box, const DrawState& state) {
    static constexpr Colour BARK = "#B98062";
    const double y = floor_y(box), t = state.t;
    soft_shadow(c, 0, y, 16, 5, 0.2);
    {
        auto kept = c.scoped_save();
        c.translate(0, y - 22);
        c.rotate(0.25 * state.motion.sway + 0.04 * std::sin(1.1 * t));
        state.draw_cached_part(c, "branch", [](Ctx& c) {
            const Curve twigs[] = {
                {{0, 6}, {-2, -14}, {-9, -24}, {-16, -40}},
                {{-5, -16}, {2, -24}, {10, -26}, {17, -33}},
                {{-11, -29}, {-6, -34}, {-3, -40}, {-3, -47}},
                {{-2, -6}, {6, -10}, {12, -10}, {18, -14}},
            };
            for (const Curve& twig : twigs) {
                c.beginPath();
                c.moveTo(twig.start.x, twig.start.y);
                c.bezierCurveTo(twig.c1.x, twig.c1.y, twig.c2.x, twig.c2.y, twig.end.x, twig.end.y);
                stroke_outlined(c, BARK, &twig == twigs ? 2.8 : 1.8, 1);
            }
            leaf(c, {-10, -26}, -1.2, 9, 5, GREEN);
            leaf(c, {8, -25}, 0.2, 8, 4.6, GREEN);
            int i = 0;
            for (const Vec2 at : {Vec2{-16, -40}, {17, -33}, {-3, -47}, {18, -14}, {-8, -20}, {6, -28}, {-17, -29}, {-9, -36}})
                blossom(c, at, i % 3 ? 6.4 : 7.4, 5, i % 2 ? Colour("#FBD0D8") : ROSE, BUTTER, i * 0.7), i++;
        });
    }
    for (int i = 0; i < 3; i++) {  // petals that fall
        const double q = repeating_phase(t + i * 4 / 3.0, 0.25);
        fill_oval(c, Colour("#F2A3AC").with_alpha(float(0.95 * std::sin(q * PI))), {-12 + 11 * i + 4 * std::sin(8 * q + i), y - 50 + 48 * q}, 2.6, 1.5, 5 * q);
    }
    state.draw_cached_part(c, "jug", [=](Ctx& c) {
        c.beginPath();
        c.moveTo(9, y - 20);
        c.bezierCurveTo(20, y - 23, 19, y - 6, 11, y - 7);
        stroke_outlined(c, CREAM, 2.4, 1.3);
        const auto jug = [=](Ctx& c) {
            c.moveTo(-9, y - 25);
            c.bezierCurveTo(-8, y - 18, -14, y - 14, -13, y - 6);
            c.quadraticCurveTo(-12, y + 1, -6, y + 1);
            c.lineTo(6, y + 1);
            c.quadraticCurveTo(12, y + 1, 13, y - 6);
            c.bezierCurveTo(14, y - 14, 8, y - 18, 9, y - 25);
            c.quadraticCurveTo(0, y - 21, -9, y - 25);
            c.lineTo(-13, y - 27);  // its lip
            c.closePath();
        };
        cel(c, jug, CREAM, y - 26, y + 1, 1.6, [=](Ctx& c) {
            fill_box(c, BLUE, {-16, y - 13, 32, 2.4}, 0);
            fill_box(c, SKY, {-16, y - 9.6, 32, 3.4}, 0);
        });
    });
}

static void bee(Ctx& c) {
    for (const double side : {-1.0, 1.0}) cel_oval(c, {0.4 + 2.2 * side, -4.6}, 3.2, 2.1, "#F4FBFF", 0.8, 0.6 * side);
    cel_oval(c, {0, 0}, 5, 3.8, BUTTER, 1, 0, [](Ctx& c) {
        for (const double x : {-2.0, 1.2}) fill_box(c, INK, {x - 0.9, -5, 1.8, 10}, 0);
    });
    fill_disc(c, INK, {3.5, -0.9}, 0.7);
}

void lavender_pot(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box);
    soft_shadow(c, 0, y, 19, 5, 0.2);
    {
        auto kept = c.scoped_save();
        c.translate(0, y - 17);
        c.rotate(0.25 * state.motion.sway + 0.04 * std::sin(1.2 * state.t));
        state.draw_cached_part(c, "lavender", [](Ctx& c) {
            struct Stem { double x, lean, length; };
            constexpr Stem STEMS[] = {{-4, -0.36, 37}, {4, 0.4, 35}, {-2, -0.13, 43}, {3, 0.16, 42}, {-7, -0.66, 29}, {7, 0.7, 28}, {0, 0.01, 36}};
            for (const double turned : {-1.1, -0.75, 0.8, 1.15, -0.3, 0.3}) leaf(c, {5 * turned, 0}, turned, 17, 3.6, "#8FC7A2");
            for (const Stem& stem : STEMS) {
                auto placed = c.scoped_save();
                c.translate(stem.x, 0);
                c.rotate(stem.lean);
                line(c, outline_colour("#8FC7A2"), 2.8, {{0, 0}, {0, -stem.length + 6}});
                line(c, "#8FC7A2", 1.4, {{0, 0}, {0, -stem.length + 6}});
                for (int k = 4; k >= 0; k--) {
                    const double up = -stem.length + 3.6 * k, wide = 2 + 0.5 * std::min(k, 3);
                    const Colour floret = k % 2 ? Colour("#A98BD0") : Colour("#C3A8E2");
                    for (const double side : {-1.0, 1.0}) cel_oval(c, {side * 0.62 * wide, up + 0.7 * side}, wide, 2.3, floret, 0.9, 0.5 * side);
                }
            }
        });
        c.translate(17 + 2 * std::sin(0.9 * state.t), -38 + 1.6 * std::sin(2 * state.t));
        state.draw_cached_part(c, "bee", bee);
    }
    state.draw_cached_part(c, "pot", [=](Ctx& c) {
        pot(c, {0, y + 1}, 32, 20, "#E9A08A");
        // tied up as a present
        cel_box(c, {-13.2, y - 11.5, 26.4, 4}, 1, BUTTER, 1.1);
        for (const double side : {-1.0, 1.0}) cel_oval(c, {4.6 * side, y - 9.6}, 4.6, 3.2, BUTTER, 1.2, 0.4 * side);
        cel_disc(c, {0, y - 9.4}, 2.1, GOLD, 1);
    });
}

// ---- to listen to and to look at

static void dancer(Ctx& c) {
    line(c, outline_colour(CREAM), 2.6, {{0, 0}, {0, -8}});
    for (const double side : {-1.0, 1.0}) line(c, CREAM, 1.8, {{side * 2, -13}, {side * 7, -17}, {side * 2.5, -22.5}});
    cel_oval(c, {0, -12}, 3, 4, ROSE, 1.1);
    cel(c, [](Ctx& c) { scalloped_path(c, {{0, -8.5}, 8.4, 3}, 9, 0.16); }, "#FBD3D6", -11, -5, 1.1);
    for (const double side : {-1.0, 1.0}) cel_polygon(c, {{side * 1, -21.5}, {side * 4.6, -25.5}, {side * 5, -19.5}}, CREAM, 1);
    cel_disc(c, {0, -18.5}, 4.9, CREAM, 1.2);
    for (const double side : {-1.0, 1.0}) line(c, INK, 0.9, {{side * 2 - 1, -18.8}, {side * 2, -17.6}, {side * 2 + 1, -18.8}});
}

void lullaby_box(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box), top = y - 17, t = state.t;
    state.draw_cached_part(c, "lid", [=](Ctx& c) {
        soft_shadow(c, 0, y, 22, 5.4, 0.2);
        cel(c, [=](Ctx& c) { c.roundRect(-18, top - 32, 36, 32, std::array{12., 12., 2., 2.}); }, VIOLET, top - 32, top, 1.6);
        c.fillStyle = vertical_gradient(top - 28, top, {{0, "#CDEBF8"}, {1, "#F3E5F6"}});  // a mirror, so that nobody dances alone
        rounded_rect_path(c, -14, top - 28, 28, 28, {9, 9, 1, 1});
        c.fill();
        line(c, "rgba(255,255,255,.9)", 2.4, {{-10, top - 12}, {0, top - 25}});
        line(c, "rgba(255,255,255,.9)", 1.2, {{-7, top - 8}, {4, top - 23}});
        cel_oval(c, {0, top - 1}, 18, 4.4, mix(CORAL, INK, 0.2), 1.4);
    });
    {
        auto kept = c.scoped_save();
        c.translate(0, top - 1);
        const double turn = std::cos(1.6 * t);
        c.scale(std::copysign(std::max(0.2, std::abs(turn)), turn), 1);
        state.draw_cached_part(c, "dancer", dancer);
    }
    state.draw_cached_part(c, "box", [=](Ctx& c) {
        cel_box(c, {-19.5, top, 39, 18}, 4, LILAC, 1.7, [=](Ctx& c) {
            fill_box(c, GOLD, {-20, top + 2.6, 40, 2}, 0);
            fill_box(c, GOLD, {-20, top + 13.4, 40, 2}, 0);
            c.fillStyle = VIOLET;
            for (const double x : {-12.5, 12.5}) star(c, x, top + 9, 2.8);
        });
        c.fillStyle = CORAL;
        heart(c, 0, top + 6, 4);
    });
    {
        auto key = c.scoped_save();
        c.translate(24.5, top + 9);
        c.rotate(2 * t);
        state.draw_cached_part(c, "key", [](Ctx& c) {
            for (const double side : {-1.0, 1.0}) cel_oval(c, {3.8 * side, 0}, 3.8, 2.8, BUTTER, 1.2);
        });
    }
    c.font = "700 13px Fredoka";
    c.textAlign = Align::center;
    for (const bool second : {false, true}) {
        const double q = repeating_phase(t, 0.5) + (second ? 0.5 : 0), k = q < 1 ? q : q - 1;
        c.fillStyle = PALETTE.plum_light.with_alpha(float(0.95 * std::sin(k * PI)));
        c.fillText(second ? "♫" : "♪", second ? 22 + 5 * k : -22 - 5 * k, top - 14 - 24 * k);
    }
}

void sun_mirror(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box), t = state.t;
    const Vec2 middle = {0, y - 39};
    state.draw_cached_part(c, "stand", [=](Ctx& c) {
        soft_shadow(c, 0, y + 1, 22, 6, 0.2);
        cel(c, [=](Ctx& c) { cylinder_side_path(c, {{0, y - 6}, 19, 5.5}, {{0, y - 2}, 19, 5.5}); }, mix(PINE, INK, 0.12), y - 6, y + 4, 1.6, [=](Ctx& c) {
            for (int i = -3; i <= 3; i++) fill_disc(c, GOLD, {5.6 * i, y + 2.4 - 0.22 * i * i}, 1.4);
        });
        cel_oval(c, {0, y - 6}, 19, 5.5, PINE, 1.5);
        for (const double side : {-1.0, 1.0}) {
            cel_box(c, {side * 17 - 2.2, middle.y - 14, 4.4, y - middle.y + 9}, 2, PINE, 1.4);
            cel_disc(c, {side * 17, middle.y - 16}, 3.3, GOLD, 1.2);
        }
    });
    auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    for (const double side : {-1.0, 1.0}) fill_disc(c, outline_colour(GOLD), {side * 14.5, 0}, 1.8);
    c.scale(1 - std::abs(0.15 * std::cos(0.25 * t + state.motion.excitement)), 1);
    state.draw_cached_part(c, "mirror", [](Ctx& c) {
        for (int i = 0; i < 12; i++) {  // a sun to look into
            const double angle = i * TAU / 12;
            const Vec2 way{std::cos(angle), std::sin(angle)};
            const Vec2 foot{11 * way.x, 19 * way.y}, aside{-3 * way.y, 3 * way.x};
            cel_polygon(c, {foot + aside, {16.5 * way.x, 26 * way.y}, foot - aside}, GOLD, 1.1);
        }
        cel_oval(c, {0, 0}, 13, 21, BUTTER, 1.6);
        CanvasGradient glass = c.createLinearGradient(-9, -16, 9, 16);
        glass.addColorStop(0, "#EAF8FE");
        glass.addColorStop(1, "#93CDEF");
        c.fillStyle = glass;
        fill_oval(c, {0, 0}, 9.6, 17.4);
        c.strokeStyle = outline_colour(BUTTER);
        c.lineWidth = 1.2;
        c.stroke();
    });
    const double glint = 2 * std::sin(0.7 * t);  // up and down the glass, which is as steep as they are
    line(c, "rgba(255,255,255,.8)", 3, {{-5, 3.5 - 2 * glint}, {4.4, -7 - 2 * glint}});
    line(c, "rgba(255,255,255,.8)", 1.5, {{-4.4, 8.5 - 2 * glint}, {5, -2 - 2 * glint}});
}

void wellies(Ctx& c, const Box& box, const DrawState&) {
    const double y = floor_y(box) + 1;
    cel_oval(c, {2, y}, 27, 6, "#B5DFF4", 1.2);  // it never quite dries
    white_highlight(c, {-15, y + 1.6}, 5, 1.2, 0.8);
    white_highlight(c, {22, y - 1.2}, 3, 0.8, 0.8);
    rubber_boot(c, {-11, y - 1}, 33, ROSE, CORAL, {.angle = -0.05});
    // somebody has moved in
    const Vec2 frog = {8.4, y - 36};
    for (const double side : {-1.0, 1.0}) cel_disc(c, frog + Vec2{4.4 * side, -4.4}, 3.5, GREEN, 1.3);
    cel_oval(c, frog, 8.2, 5.6, GREEN, 1.4);
    for (const double side : {-1.0, 1.0}) {
        fill_disc(c, "#FFFFFF", frog + Vec2{4.4 * side, -4.8}, 2);
        fill_disc(c, INK, frog + Vec2{4.4 * side - 0.5, -4.6}, 1.2);
    }
    smile(c, frog + Vec2{0, 1}, 3);
    rubber_boot(c, {8, y}, 30, ROSE, CORAL, {.angle = 0.05});
}

void bird_book(Ctx& c, const Box& box, const DrawState&) {
    const double y = floor_y(box);
    soft_shadow(c, 0, y, 22, 5.4, 0.2);
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        polyline_path(c, {{side * 5, y - 27}, {side * 13, y - 1}});
        stroke_outlined(c, PINE, 3, 1.3);
    }
    cel_box(c, {-17, y - 13, 34, 5}, 2.2, PINE, 1.4);
    c.translate(0, y - 30);
    c.rotate(-0.07);
    cel_box(c, {-25, -17, 50, 33}, 3.5, VIOLET, 1.7);
    for (const double side : {-1.0, 1.0}) {
        const auto page = [=](Ctx& c) {
            c.moveTo(0, -14);
            c.bezierCurveTo(side * 7, -19, side * 16, -18, side * 22, -16);
            c.lineTo(side * 22, 12);
            c.bezierCurveTo(side * 16, 10, side * 7, 9, 0, 14);
            c.closePath();
        };
        cel(c, page, CREAM, -18, 14, 1.3, [=](Ctx& c) {
            c.fillStyle = horizontal_gradient(0, side * 8, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
            c.fillRect(std::min(0.0, side * 8), -20, 8, 36);
            for (const double up : {5.0, 8.0}) line(c, "rgba(150,115,165,.55)", 1.1, {{side * 5, up - 0.5}, {side * (up == 5 ? 18 : 14), up - 1.5}});
        });
    }
    bird(c, {-11.6, -5}, BirdPose::stands, 1);
    bird(c, {11.6, -5.5}, BirdPose::stands, -1, BLUE_TIT);
    c.fillStyle = CORAL;
    heart(c, 18, -15, 2.4);
    cel_polygon(c, {{-2, 11}, {2, 11}, {2, 22}, {0, 19.5}, {-2, 22}}, CORAL, 1.1);
    c.rotate(0.07);
    c.translate(0, 30 - y);
}

}  // namespace tuft::den
