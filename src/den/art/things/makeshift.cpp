#include "den/art/things/makeshift.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// ---- the sink

static void tap_over(Ctx& c, Vec2 foot) {
    c.beginPath();
    c.moveTo(foot.x, foot.y);
    c.lineTo(foot.x, foot.y - 16);
    c.bezierCurveTo(foot.x, foot.y - 29, foot.x - 19, foot.y - 29, foot.x - 19, foot.y - 15);
    stroke_outlined(c, STEEL, 5, 1.5);
    line(c, "rgba(255,255,255,.9)", 1.4, {{foot.x - 1.2, foot.y - 2}, {foot.x - 1.2, foot.y - 16}});
    for (const double side : {-1.0, 1.0}) {  // hot and cold
        cel_box(c, {foot.x + 9 * side - 1.6, foot.y - 6, 3.2, 7}, 1, STEEL, 1.2);
        cel_oval(c, foot + Vec2{9 * side, -8}, 4.6, 3.2, side < 0 ? CORAL : BLUE, 1.3);
    }
}

void drip_sink_bed(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 6, back = 3 - box.d, front = -15, soft = dent(state);
    soft_shadow(c, 0, -6, half + 8, 9, 0.2);
    tap_over(c, {22, back + 1});
    cel_box(c, {-half, back, 2 * half, front - back}, 13, mix(STEEL, INK, 0.28), 1.6);
    c.beginPath();
    c.moveTo(-half, front - 12);
    c.lineTo(-half, back + 11);
    c.quadraticCurveTo(-half, back, 11 - half, back);
    c.lineTo(half - 11, back);
    c.quadraticCurveTo(half, back, half, back + 11);
    c.lineTo(half, front - 12);
    stroke_outlined(c, "#F1EDF5", 4.4, 1.5);
    cel_box(c, {-half + 5, back + 7, 2 * half - 10, front - back - 7}, 10, SKY, 1.5, [&](Ctx& c) {
        stitches(c, [&](Ctx& c) { c.roundRect(-half + 9, back + 10, 2 * half - 18, front - back - 13, 8); }, "#FFFFFF", 1.3);
        white_highlight(c, {-18, back + 11}, 14, 2.4, 0.5);
        dent_shade(c, {0, back + 17 + soft}, half - 16, 10, soft);
    });
    state.draw_sitter(c);
    cel_box(c, {-half + 1, front - 3, 2 * half - 2, 15}, 7, STEEL, 1.6, [&](Ctx& c) {
        fill_box(c, "rgba(255,255,255,.7)", {-half + 8, front + 4.5, 2 * half - 16, 2}, 1);
    });
    c.beginPath();
    c.moveTo(-half, front - 14);
    c.quadraticCurveTo(-half, front, 12 - half, front);
    c.lineTo(half - 12, front);
    c.quadraticCurveTo(half, front, half, front - 14);
    stroke_outlined(c, "#F1EDF5", 4.4, 1.5);
    // the plug, out for good, and what is left of the last bath
    line(c, outline_colour(GOLD), 1.3, {{half - 17, front + 1}, {half - 14, front + 9}, {half - 8, front + 8}});
    cel_oval(c, {half - 6, front + 8}, 4, 2.6, mix(CORAL, INK, 0.1), 1.2);
    for (const auto& [x, r] : {std::pair{-33.0, 3.4}, {-23.5, 2.8}, {-28.5, 4.4}}) cel_disc(c, {x, front - r + 2}, r, "#F4FBFF", 1.1);
}

// ---- the slipper

void toes_slipper_bed(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = "#CDB6E6";
    const double half = box.w / 2 - 2, soft = dent(state);
    soft_shadow(c, 0, -7, half + 5, 9, 0.2);
    const auto inside = [=](Ctx& c) {
        c.moveTo(-half + 3, -16);
        c.bezierCurveTo(-half - 2, -38, -30, -44, -14, -43);
        c.bezierCurveTo(2, -42, 12, -44, 20, -40);
        c.lineTo(20, -14);
        c.closePath();
    };
    cel(c, inside, mix(CLOTH, INK, 0.26), -44, -14, 1.6);
    cel_oval(c, {-13, -23}, 29, 11, CREAM, 1.4, 0, [&](Ctx& c) {
        for (int i = 0; i < 12; i++) {
            const Vec2 curl{-36. + 5 * i, -26. + 5 * (i % 3)};
            line(c, "rgba(183,155,208,.5)", 1.2, {curl - Vec2{2, 0}, curl - Vec2{0, 2}, curl + Vec2{2, 0}});
        }
        dent_shade(c, {-13, -22 + soft}, 25, 8.5, soft);
    });
    state.draw_sitter(c);
    const auto upper = [=](Ctx& c) {
        c.moveTo(-half + 1, -22);
        c.bezierCurveTo(-34, -17, -16, -15, -4, -17);
        c.bezierCurveTo(5, -20, 1, -35, 8, -43);
        c.bezierCurveTo(16, -49, 24, -39, 33, -36);
        c.bezierCurveTo(44, -33, half + 4, -26, half + 2, -14);
        c.quadraticCurveTo(half + 1, -8, half - 6, -8);
        c.lineTo(-half + 9, -8);
        c.quadraticCurveTo(-half, -8, -half + 1, -22);
        c.closePath();
    };
    cel(c, upper, CLOTH, -46, -8, 1.8, [=](Ctx& c) {
        white_highlight(c, {36, -32}, 8, 2.6, 0.55, 0.3);
        stitches(c, [=](Ctx& c) { c.moveTo(14, -8); c.quadraticCurveTo(14, -27, 25, -42); }, "rgba(255,246,236,.85)", 1.3);
    });
    cel_box(c, {-half - 1, -12, 2 * half + 4, 7.5}, 3.7, PALETTE.plum_light, 1.5);
    // fluff around the opening
    const Curve rim[] = {{{-half + 2, -23}, {-34, -17}, {-16, -15}, {-4, -18}}, {{-4, -18}, {5, -21}, {1, -35}, {8, -43}}};
    for (int i = 0; i <= 6; i++) cel_disc(c, rim[0].at(i / 6.0), 4.2 + 0.5 * (i % 2), CREAM, 1.2);
    for (int i = 1; i <= 4; i++) cel_disc(c, rim[1].at(i / 4.0), 4.4 + 0.5 * (i % 2), CREAM, 1.2);
    // its toe is asleep
    for (const double x : {26.0, 38.0}) line(c, INK, 1.4, {{x - 2.6, -22.5}, {x, -19.2}, {x + 2.6, -22.5}});
    for (const double x : {22.0, 42.5}) fill_oval(c, BLUSH, {x, -17.6}, 2.6, 1.6);
    cel(c, [](Ctx& c) { scalloped_path(c, {{22, -42}, 7.4, 7}, 10, 0.16); }, ROSE, -49, -35, 1.4);
}

// ---- the little bed

void toes_tiny_duvet(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = "#A9CDF0";
    const double half = box.w / 2 - 4;
    const double breath = snapped(state.in_use ? 1.2 * std::sin(1.6 * state.t) : 0, 0.2);
    const double up = state.in_use && state.sitter ? 13 : 0;  // whoever sleeps below makes a hill
    state.draw_cached_part(c, "bed", [=](Ctx& c) {
        soft_shadow(c, 0, -6, half + 6, 9, 0.2);
        for (const double side : {-1.0, 1.0}) cel_box(c, {side * (half - 5) - 3.5, -13, 7, 9}, 2.5, "#C98A6A", 1.4);
        const auto headboard = [=](Ctx& c) { c.roundRect(-half - 3, -53, 13, 44, std::array{6.5, 6.5, 3., 3.}); };
        cel(c, headboard, "#E2A57E", -53, -9, 1.6);
        cel_box(c, {-half + 2, -33, 2 * half - 4, 23}, 7, CREAM, 1.6);
        cel(c, [=](Ctx& c) { pillow_path(c, {-half + 9, -40, 27, 13}); }, "#FFFFFF", -42, -25, 1.5, [=](Ctx& c) {
            stitches(c, [=](Ctx& c) { pillow_path(c, {-half + 12, -37.5, 21, 8}); }, mix(LILAC, VIOLET, 0.4), 1, 2.4);
        });
    });
    state.draw_sitter(c);
    const double left = -10, top = -30 - breath;
    const auto edge = [=](Ctx& c, double down) {  // of the sheet, from the sleeper's chin to the foot of the bed
        c.bezierCurveTo(left + 4, top - 0.95 * up + down, left + 15, top - 1.25 * up + down, 8, top - 1.25 * up + down);
        c.bezierCurveTo(24, top - 1.25 * up + down, 32, -32 + down, half - 1, -31 + down);
    };
    const auto duvet = [=](Ctx& c) {
        c.moveTo(left, top + 4);
        edge(c, 0);
        c.quadraticCurveTo(half + 5, -20, half + 2, -10);
        c.quadraticCurveTo(10, -3, left - 3, -9);
        c.quadraticCurveTo(left - 6, -20, left, top + 4);
        c.closePath();
    };
    state.draw_cached_part(c, "duvet", [=](Ctx& c) {
        cel(c, duvet, CLOTH, -34 - up, -6, 1.7, [=](Ctx& c) {
            c.fillStyle = "#FFF4C2";
            for (const Vec2 at : {Vec2{-6, -14}, {6, -22}, {17, -12}, {27, -22}, {37, -13}, {11, -33}, {24, -33}})
                star(c, at.x, at.y - 0.35 * up, 2.4 + 0.05 * std::abs(at.x - 15));
        });
        const auto turned_down = [=](Ctx& c) {
            c.moveTo(left - 1, top + 4);
            edge(c, -1);
            c.lineTo(half + 1, -25);
            c.bezierCurveTo(32, -25, 24, top - 1.2 * up + 7, 8, top - 1.2 * up + 7);
            c.bezierCurveTo(left + 17, top - 1.2 * up + 7, left + 7, top - 0.8 * up + 9, left + 3, top + 12);
            c.quadraticCurveTo(left - 5, top + 10, left - 1, top + 4);
            c.closePath();
        };
        cel(c, turned_down, "#FFFFFF", -34 - up, -20, 1.5);
    }, hash_of(breath, up));
}

// ---- the draught dog

void sausage_dog_excluder(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CORD = "#DDA06C", DARK = "#A9683F";
    const double left = -box.w / 2 + 3, soft = dent(state);
    state.draw_cached_part(c, "dog", [=](Ctx& c) {
        soft_shadow(c, 0, -7, box.w / 2 + 4, 8, 0.2);
        c.beginPath();
        c.moveTo(left + 3, -27);
        c.bezierCurveTo(left - 6, -30, left - 6, -38, left - 1, -43);
        stroke_outlined(c, CORD, 4, 1.5);
        for (const double x : {left + 11, left + 24, 13.0, 26.0}) cel_oval(c, {x, -9}, 6.5, 4.4, mix(CORD, INK, 0.12), 1.4);
        cel_box(c, {left, -35, 80, 26}, 13, CORD, 1.8, [=](Ctx& c) {
            for (double x = left; x < 40; x += 4.2) line(c, mix(CORD, INK, 0.14), 1.1, {{x, -36}, {x - 1.5, -8}});
            cel_box(c, {-24, -26, 12, 11}, 2.5, MINT, 1.1);
            stitches(c, [](Ctx& c) { c.roundRect(-22, -24, 8, 7, 1.5); }, "#FFFFFF", 1, 1.8);
            white_highlight(c, {-16, -32}, 22, 1.8, 0.35);
        });
        cel_box(c, {20, -37, 6, 29}, 3, CORAL, 1.4);
        cel_disc(c, {24, -9.5}, 3.4, BUTTER, 1.2);
    });
    const auto shade = [=](Ctx& c) { dent_shade(c, {-8, -33 + soft}, 24, 4, soft); };
    state.draw_cached_part(c, "dent", shade, hash_of(std::round(20 * soft)));
    const double doze = state.in_use ? 0 : 0.6 * std::sin(1.1 * state.t);
    {
        auto kept = c.scoped_save();
        c.translate(33, -29 + doze);
        state.draw_cached_part(c, "head", [=](Ctx& c) {
            cel_oval(c, {0, 0}, 13, 12, CORD, 1.7);
            cel_oval(c, {11.5, 4.5}, 8.5, 5.8, mix(CORD, CREAM, 0.45), 1.5);
            cel_oval(c, {18, 1.5}, 3, 2.4, INK, 0.8);
            line(c, INK, 1.1, {{8, 7.6}, {12, 9}, {16, 7}});
            line(c, INK, 1.4, {{1, -2.6}, {4.2, 0.6}, {7.4, -2.6}});
            fill_oval(c, BLUSH, {4, 5}, 2.8, 1.7);
            const auto ear = [](Ctx& c) {
                c.moveTo(-3, -11);
                c.bezierCurveTo(-13, -13, -17, 0, -14, 10);
                c.bezierCurveTo(-11, 15, -4, 12, -3, 4);
                c.closePath();
            };
            cel(c, ear, DARK, -12, 13, 1.6);
        });
    }
    state.draw_sitter(c);
}

// ---- the warm keyboard

void keyboard_bed(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 3, soft = dent(state);
    const auto key = [&](int row, int i) { return Rect{-half + 8.5 - 1.2 * row + i * (8.25 + 0.27 * row), -38 + 6.8 * row, 7 + 0.2 * row, 5.2}; };
    state.draw_cached_part(c, "keys", [&](Ctx& c) {
        soft_shadow(c, 0, -7, half + 6, 9, 0.2);
        cel_box(c, {-half, -17, 2 * half, 11}, 5, mix(MINT, PALETTE.mint_deep, 0.9), 1.7);
        const auto top = [=](Ctx& c) {
            c.moveTo(-half + 9, -41);
            c.lineTo(half - 9, -41);
            c.quadraticCurveTo(half - 4, -41, half - 3, -36);
            c.lineTo(half, -16);
            c.quadraticCurveTo(half, -11, half - 5, -11);
            c.lineTo(-half + 5, -11);
            c.quadraticCurveTo(-half, -11, -half, -16);
            c.lineTo(-half + 3, -36);
            c.quadraticCurveTo(-half + 4, -41, -half + 9, -41);
            c.closePath();
        };
        cel(c, top, MINT, -41, -11, 1.7, [&](Ctx& c) {
            const auto cap = [&](const Rect& at, Colour colour) {
                fill_box(c, mix(MINT, INK, 0.36), {at.x - 0.6, at.y + 0.4, at.w + 1.2, at.h + 1.6}, 2.2);
                fill_box(c, colour, at, 1.9);
            };
            for (int row = 0; row < 3; row++)
                for (int i = 0; i < 9; i++) cap(key(row, i), row == 0 && i == 0 ? CORAL : row == 2 && i == 8 ? SKY : CREAM);
            cap({-22, -17.6, 44, 3.6}, CREAM);
        });
    });
    const Rect lit = key(1, 6);
    light_spot(c, lit.centre(), 11, 9, "#FFD97A", 0.45 + 0.2 * std::sin(2 * state.t));
    fill_box(c, BUTTER, lit, 1.9);
    dent_shade(c, {0, -25 + soft}, half - 14, 10, soft);
    state.draw_sitter(c);
}

// ---- the fence

void fence_perch(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 5, foot = 5 - box.d / 2, cap = foot - 46, soft = dent(state);
    state.draw_cached_part(c, "fence", [=](Ctx& c) {
        soft_shadow(c, 0, foot + 1, half + 8, 6, 0.22);
        for (const double y : {foot - 35, foot - 14}) cel_box(c, {-half, y, 2 * half, 6.5}, 2, mix(PINE, INK, 0.14), 1.5);
        for (int i = 0; i < 5; i++) {
            const double x = -half + 7 + i * (2 * half - 14) / 4;
            const auto picket = [=](Ctx& c) {
                c.moveTo(x - 7, foot);
                c.lineTo(x - 7, cap + 7);
                c.quadraticCurveTo(x - 6, cap + 1, x, cap - 3);
                c.quadraticCurveTo(x + 6, cap + 1, x + 7, cap + 7);
                c.lineTo(x + 7, foot);
                c.closePath();
            };
            cel(c, picket, PINE, cap, foot, 1.6, [=](Ctx& c) {
                line(c, mix(PINE, INK, 0.16), 1.1, {{x - 2.5, cap + 12}, {x - 1.5, foot - 20}, {x - 2.5, foot - 3}});
                line(c, mix(PINE, INK, 0.16), 1.1, {{x + 3, foot - 26}, {x + 2, foot - 14}});
            });
        }
        for (const double side : {-1.0, 1.0}) {  // grass came along
            const double x = side * (half - 4);
            for (const double turned : {-0.5, 0.0, 0.45}) leaf(c, {x + 3 * turned, foot + 1}, turned, 9 - 3 * std::abs(turned), 3.4, GREEN);
        }
    });
    const double sag = 0.25 * std::round(10 * soft);
    const auto cushion = [=](Ctx& c) {
        c.moveTo(-half - 1, cap - 4);
        c.quadraticCurveTo(0, cap - 5 + 2 * sag, half + 1, cap - 4);
        c.quadraticCurveTo(half + 7, cap + 1, half + 1, cap + 6);
        c.quadraticCurveTo(0, cap + 8 + sag, -half - 1, cap + 6);
        c.quadraticCurveTo(-half - 7, cap + 1, -half - 1, cap - 4);
        c.closePath();
    };
    state.draw_cached_part(c, "cushion", [=](Ctx& c) {
        cel(c, cushion, MINT, cap - 5, cap + 8, 1.6, [=](Ctx& c) {
            stitches(c, [=](Ctx& c) { c.moveTo(-half, cap + 2.5); c.quadraticCurveTo(0, cap + 4 + sag, half, cap + 2.5); }, "#FFFFFF", 1.3);
        });
    }, hash_of(sag));
    state.draw_sitter(c);
    const Curve wire = hanging_curve({-half - 1, cap + 9}, {half + 1, cap + 9}, 9);
    state.draw_cached_part(c, "wire", [&](Ctx& c) {
        constexpr Colour GLASS[] = {CORAL, BUTTER, BLUE, VIOLET, PALETTE.mint_deep, BUTTER};
        cord(c, wire, mix(INK, MINT, 0.3), 1.2);
        for (int i = 0; i < 6; i++) bulb(c, wire.at((i + 0.5) / 6), GLASS[i]);
    });
    for (int i = 0; i < 6; i++) bulb_light(c, wire.at((i + 0.5) / 6), 0.6 + 0.4 * std::sin(2.2 * state.t + 1.7 * i));
}

// ---- under the table

static void gingham(Ctx& c, const Rect& cloth, double lean = 0) {
    c.fillStyle = "rgba(229,110,115,.5)";
    for (double x = cloth.x; x < cloth.right(); x += 10) {
        c.beginPath();
        polyline_path(c, {{x, cloth.bottom()}, {x + 5, cloth.bottom()}, {x + 5 - lean * (x + 5), cloth.y}, {x - lean * x, cloth.y}});
        c.fill();
    }
    for (double y = cloth.y + 1; y < cloth.bottom(); y += 10) c.fillRect(cloth.x, y, cloth.w, 5);
}

void hidey_table(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 - 2, foot = -8, top = -65, door = 34, arch = -66;
    soft_shadow(c, 0, foot + 1, half + 5, 8, 0.22);
    cel_box(c, {-half + 4, top + 4, 2 * half - 8, foot - top - 6}, 3, "#8A5560", 1.5);
    cel_oval(c, {0, foot - 6}, door + 4, 6, ROSE, 1.3);
    state.draw_sitter(c);
    const auto cloth = [=](Ctx& c) {
        c.moveTo(-half, top);
        c.lineTo(half, top);
        c.quadraticCurveTo(half + 1, -24, half + 4, foot);
        c.quadraticCurveTo(half - 3, foot + 4, half - 8, foot);
        c.quadraticCurveTo(door + 3, foot - 1, door, foot - 2);
        c.bezierCurveTo(door + 1, 0.7 * arch, door - 8, 0.86 * arch, 0, 0.86 * arch);
        c.bezierCurveTo(-door + 8, 0.86 * arch, -door - 1, 0.7 * arch, -door, foot - 2);
        c.quadraticCurveTo(-door - 3, foot - 1, -half + 8, foot);
        c.quadraticCurveTo(-half + 3, foot + 4, -half - 4, foot);
        c.quadraticCurveTo(-half - 1, -24, -half, top);
        c.closePath();
    };
    cel(c, cloth, CREAM, top, foot + 2, 1.8, [=](Ctx& c) { gingham(c, {-half - 6, top, 2 * half + 12, foot - top + 6}); });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 knot{side * (door + 1), -27};
        for (const double wing : {-1.0, 1.0}) cel_oval(c, knot + Vec2{4.4 * wing, 0}, 4.4, 3.2, CORAL, 1.2, 0.4 * wing);
        fill_disc(c, outline_colour(CORAL), knot, 1.6);
    }
    const auto slab = [=](Ctx& c) {
        c.moveTo(-half + 6, top - 14);
        c.lineTo(half - 6, top - 14);
        c.lineTo(half + 2, top + 1);
        c.quadraticCurveTo(0, top + 4, -half - 2, top + 1);
        c.closePath();
    };
    cel(c, slab, CREAM, top - 14, top + 3, 1.7, [=](Ctx& c) { gingham(c, {-half - 4, top - 15, 2 * half + 8, 20}, 0.12); });
    // tea for one, who isn't down there
    cel_oval(c, {17, top - 6}, 9, 3, "#FFFFFF", 1.2);
    c.beginPath();
    c.arc(23.5, top - 11, 2.6, -1.4, 1.5);
    stroke_outlined(c, SKY, 1.3, 0.9);
    cel(c, [=](Ctx& c) { c.roundRect(11, top - 15, 12, 9, std::array{1.5, 1.5, 5., 5.}); }, SKY, top - 15, top - 6, 1.3);
}

// ---- from the airing cupboard

void bc_towel_pile(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 + 1, foot = 7 - box.d / 2, soft = dent(state);
    soft_shadow(c, 0, foot, half + 5, 7, 0.2);
    constexpr Colour TOWELS[] = {BUTTER, MINT, ROSE};
    for (int i = 0; i < 3; i++) {
        const double x = i == 1 ? -1.5 : 0.5 * i, w = half - 1.2 * i, y = foot - 9 * i;
        const double sag = i == 2 ? 2 * soft : 0;
        const auto folded = [=](Ctx& c) {
            c.moveTo(x - w + 5, y - 10);
            c.quadraticCurveTo(x, y - 12 + 2 * sag, x + w - 4, y - 10);
            c.quadraticCurveTo(x + w + 2, y - 5, x + w - 4, y);
            c.lineTo(x - w + 5, y);
            c.quadraticCurveTo(x - w - 3, y - 5, x - w + 5, y - 10);
            c.closePath();
        };
        cel(c, folded, TOWELS[i], y - 11, y, 1.6, [=](Ctx& c) {
            for (const double at : {0.5, 0.66}) fill_box(c, "rgba(255,255,255,.75)", {x - w + 2 * w * at + 6, y - 13, 3, 14}, 0);
            line(c, mix(TOWELS[i], INK, 0.3), 1.1, {{x - w + 5, y - 5}, {x, y - 4.2}, {x + w - 6, y - 5}});
        });
    }
    // the fold over the edge, still warm
    const double top = foot - 29;
    cel(c, [=](Ctx& c) {
        c.moveTo(-half + 7, top);
        c.quadraticCurveTo(0, top - 12, half - 6, top);
        c.quadraticCurveTo(half, top + 2.5, half - 5, top + 3.5);
        c.quadraticCurveTo(0, top + 6 + soft, -half + 6, top + 3.5);
        c.quadraticCurveTo(-half + 1, top + 2.5, -half + 7, top);
        c.closePath();
    }, mix(ROSE, CREAM, 0.35), top - 7, top + 5, 1.5, [&](Ctx& c) { dent_shade(c, {0, top - 1 + soft}, half - 7, 4, soft); });
    if (!state.in_use)
        for (const double x : {-9.0, 1.0, 11.0}) line(c, "rgba(255,255,255,.8)", 1.6, {{x, top - 9}, {x + 5, top - 13}, {x - 5, top - 17}, {x, top - 22}});
    state.draw_sitter(c);
}

void bc_dryer_bed(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2 + 7.5, foot = -7, top = -75, r = 24.5, soft = dent(state);
    const Vec2 drum = {0, -35.5};
    soft_shadow(c, 0, foot + 1, half + 5, 7, 0.22);
    cel_disc(c, drum, r + 1, "#8C7296", 1.5, [&](Ctx& c) {
        for (int i = 0; i < 14; i++) fill_disc(c, "rgba(255,236,214,.3)", drum + Vec2{14 * std::cos(0.45 * i), 14 * std::sin(0.45 * i)}, 1.2);
    });
    light_spot(c, drum + Vec2{0, 4}, 22, 16, "#FFC46A", 0.5);
    cel_oval(c, drum + Vec2{0, 19}, 23, 8.5, ROSE, 1.3, 0, [&](Ctx& c) { dent_shade(c, drum + Vec2{0, 16 + soft}, 15, 4, soft); });
    state.draw_sitter(c);
    const auto cabinet = [=](Ctx& c) {  // once around it, then around its opening
        c.moveTo(0, foot);
        c.lineTo(-half + 3, foot);
        c.quadraticCurveTo(-half, foot, -half, foot - 4);
        c.lineTo(-half, top + 8);
        c.quadraticCurveTo(-half, top, -half + 8, top);
        c.lineTo(half - 8, top);
        c.quadraticCurveTo(half, top, half, top + 8);
        c.lineTo(half, foot - 4);
        c.quadraticCurveTo(half, foot, half - 3, foot);
        c.lineTo(0, foot);
        c.arc(drum.x, drum.y, r, PI / 2, -PI / 2, true);  // in two halves: a whole one would be filled
        c.arc(drum.x, drum.y, r, -PI / 2, -1.5 * PI, true);
        c.closePath();
    };
    cel(c, cabinet, CREAM, top, foot, 1.8);
    cel_box(c, {-half + 4, top + 3.5, 2 * half - 8, 8}, 3.5, MINT, 1.2);
    cel_disc(c, {half - 10, top + 7.5}, 3, CORAL, 1.1);
    fill_disc(c, BUTTER, {half - 18, top + 7.5}, 1.6);
    fill_box(c, mix(MINT, INK, 0.45), {-half + 8, top + 5.6, 14, 3.8}, 1.4);
    c.beginPath();
    c.arc(drum.x, drum.y, r + 0.6, 0, TAU);
    stroke_outlined(c, STEEL, 3.4, 1.4);
    c.strokeStyle = "#FFFFFF";
    c.lineWidth = 1.5;
    c.beginPath();
    c.arc(drum.x, drum.y, r + 0.4, 1.1 * PI, 1.45 * PI);
    c.stroke();
    cel_box(c, {-5, foot - 5.5, 10, 6}, 2.4, MINT, 1.3);  // the latch
}

}  // namespace tuft::den
