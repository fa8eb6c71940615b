// Study, hall and cellar: desks, boxes, lamps, and what has no other home.
#include "art/decor.h"
#include "art/light.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour WOOLS[] = {PALETTE.rose, PALETTE.sky_deep, PALETTE.butter_deep, PALETTE.mint_deep, PALETTE.lilac_deep, PALETTE.rose_deep};
static constexpr Colour CARDBOARD = "#E8AE7C";

// ---- the study

// The keyboard lies in front of the screen: it is warm there, the Fip says.
static void desk(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const Rect top = view.top(), front = view.front();
    thin_contact_shadow(c, view.floor());
    const int side = view.seed_for("drawers") % 2 ? 1 : -1;  // where the drawers are; at the other end is a leg
    const double cupboard = side < 0 ? front.x + 2 : front.right() - 28;
    leg(c, {-side * (view.w / 2 - 5), 0}, view.h + 2, wood, 6);
    cel_box(c, {cupboard, front.y - 4, 26, front.h + 3}, 3, mix(wood, INK, 0.1), 1.5, [&](Ctx& c) {
        for (const double y : {2.0, 9.6}) panel(c, {cupboard + 3, front.y + y, 20, 6}, wood);
    });
    for (const double y : {5.0, 12.6}) knob(c, {cupboard + 13, front.y + y});
    cel_box(c, {top.x, top.y, top.w, top.h + 4}, 5, mix(wood, INK, 0.12), 1.6);
    board(c, top, 5, mix(wood, PALETTE.cream, 0.12), view.seed_for("top"));

    const double y = top.bottom() - 39;  // the keyboard is at the front
    if (!view.plain) cel_box(c, {-24, y + 18, 48, 18}, 4, view.choose(WOOLS, "mat"), 1.1);
    const double foot = y + (view.piece.is_drawn_low ? 18 : 12);  // of the screen, which is as low as it can be before a wall
    fill_oval(c, shadow_colour(0.2), {1, foot + 1}, 14, 3);
    cel_box(c, {-3, foot - 8, 6, 8}, 1.5, STEEL, 1.2);
    cel_oval(c, {0, foot}, 9, 2.8, STEEL, 1.2);
    cel_box(c, {-19, foot - 28, 38, 24}, 3.5, "#5D5068", 1.6);
    const Rect screen = {-16.5, foot - 25.5, 33, 17.5};
    cel_box(c, screen, 2, "#BFE3F5", 1, [&](Ctx& c) {
        if (view.plain) return;
        fill_box(c, "#FFFDF8", {screen.x + 3, screen.y + 3, 17, 13}, 1.2);
        for (int i = 0; i < 4; i++)
            fill_box(c, i ? PALETTE.plum.with_alpha(0.4f) : PALETTE.rose_deep, {screen.x + 5, screen.y + 5 + 2.7 * i, 6.0 + i * 5 % 7, 1.2}, 0.5);
        paw_print(c, {screen.right() - 7, screen.y + 9}, 3.6, PALETTE.sky_deep);
    });
    cel_box(c, {-15, y + 20, 24, 10}, 2.4, "#F3EEEA", 1.2);
    for (const double row : {22.4, 25.0, 27.6}) {
        c.setLineDash({2, 1.2});
        line(c, "#B5A9BD", 1.5, {{-12.6, y + row}, {7, y + row}});
        c.setLineDash({});
    }
    cel_oval(c, {15.5, y + 25.5}, 3, 4, "#F3EEEA", 1.1);
}

static void printer(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-15.0, 15.0}) leg(c, {x, 0}, 5, wood, 5);
    cupboard_body(c, view, wood, [&](Ctx& c) { panel(c, {-16, -view.h + 4, 32, view.h - 7}, wood); });
    const double y = view.top().y;
    fill_box(c, shadow_colour(0.2), {-14, y + 14, 32, 18}, 5);
    cel_box(c, {-10, y - 7, 20, 14}, 1.5, "#FFFDF8", 1.1);  // paper, waiting
    cel_box(c, {-16, y + 2, 32, 27}, 5, "#E9E3EC", 1.5, [&](Ctx& c) {
        fill_box(c, "#FBF8FC", {-16, y + 2, 32, 13}, 4);
        fill_box(c, "#6B6077", {-11, y + 18, 22, 3.4}, 1.5);
    });
    cel_box(c, {-8.5, y + 19.5, 17, 12}, 1, "#FFFDF8", 1.1);
    for (const double row : {23.0, 25.6, 28.2}) line(c, PALETTE.plum.with_alpha(0.4f), 1, {{-5.5, y + row}, {row > 28 ? 1.0 : 5.5, y + row}});
    fill_disc(c, "#7FD6A0", {11.5, y + 7}, 1.6);
    fill_disc(c, PALETTE.rose_deep, {7, y + 7}, 1.2);
}

// ---- boxes

// What a carton looks like closed: its front, and its upper side with a strip of tape.
static void carton(Ctx& c, const Rect& top, double high, Colour board, uint64_t which) {
    const double bottom = top.bottom() + high;
    fill_box(c, shadow_colour(0.16), {top.x + 1, bottom - 8, top.w + 4, 10}, 4);
    cel_box(c, {top.x, top.bottom() - 5, top.w, high + 5}, 2, mix(board, INK, 0.1), 1.6, [&](Ctx& c) {
        fill_box(c, "rgba(255,240,205,.6)", {top.centre().x - 4, top.bottom() - 5, 8, 11}, 0);
        const Vec2 label = {top.x + 4, bottom - 0.55 * high};
        switch (which % 3) {
            case 0: return paw_print(c, {top.right() - 8, bottom - 0.36 * high}, 4, mix(board, INK, 0.45));
            case 1:
                fill_box(c, "#FFF6EC", {label.x, label.y, 12, 0.36 * high}, 1);
                return line(c, PALETTE.plum.with_alpha(0.6f), 1, {label + Vec2{2, 0.18 * high}, label + Vec2{10, 0.18 * high}});
            default:
                for (const double x : {0.0, 5.0}) {
                    const Vec2 at = {top.right() - 12 + x, bottom - 3};
                    line(c, mix(board, INK, 0.45), 1.2, {at, at - Vec2{0, 7}});
                    line(c, mix(board, INK, 0.45), 1.2, {at + Vec2{-1.8, -5}, at + Vec2{0, -7.4}, at + Vec2{1.8, -5}});
                }
        }
    });
    cel_box(c, top, 2, mix(board, PALETTE.cream, 0.2), 1.5, [&](Ctx& c) {
        line(c, mix(board, INK, 0.35), 1.2, {{top.x, top.centre().y}, {top.right(), top.centre().y}});
        fill_box(c, "rgba(255,240,205,.75)", {top.centre().x - 4, top.y, 8, top.h}, 0);
    });
}

static void boxes(Ctx& c, const PieceView& view) {
    const Rect top = view.top();
    const uint64_t which = view.seed_for("boxes");
    constexpr Colour BOARDS[] = {CARDBOARD, "#DDA06C", "#EDBE92"};
    contact_shadow(c, view.floor());
    if (view.runs_north_south()) {
        carton(c, {top.x + 1, top.y + 2, 37, 42}, view.h, BOARDS[which % 3], which);
        carton(c, {top.x + 4, -view.h - 31, 34, 30}, view.h, BOARDS[(which + 1) % 3], which / 3);
        return;
    }
    carton(c, {top.x, top.y + 1, 60, top.h - 4}, view.h + 2, BOARDS[which % 3], which);
    carton(c, {top.x + 62, -view.h - 21, 27, 22}, view.h - 2, BOARDS[(which + 1) % 3], which / 3);
}

// Open, and therefore somebody's. The Fip sits between its back and its front.
static void box(Ctx& c, const PieceView& view) {
    const double l = -view.w / 2 + 4, r = view.w / 2 - 4, back = -view.h - view.d + 10, front = -27;
    constexpr Colour FLAP = "#F3C898";
    if (view.paints_back()) {
        contact_shadow(c, Rect{l, back + 24, r - l, -back - 24});
        cel_polygon(c, {{l, back}, {r, back}, {r - 2, back - 11}, {l + 2, back - 11}}, mix(FLAP, CARDBOARD, 0.5), 1.5);
        cel_box(c, {l, back, r - l, front - back + 6}, 1, "#9A6C58", 1.6, [&](Ctx& c) {
            c.fillStyle = vertical_gradient(back, front, {{0, "rgba(74,52,64,0)"}, {1, "rgba(74,52,64,.42)"}});
            c.fillRect(l, back, r - l, front - back + 6);
        });
    }
    if (!view.paints_front()) return;
    for (const double side : {-1.0, 1.0}) {
        const double x = side < 0 ? l : r, out = 8 * side;
        cel_polygon(c, {{x, front}, {x, back}, {x + out, back + 1}, {x + out, front - 3}}, FLAP, 1.5);
    }
    cel_box(c, {l, front, r - l, -front}, 1.5, CARDBOARD, 1.6, [&](Ctx& c) {
        fill_box(c, "rgba(255,240,205,.65)", {-4, front, 8, 9}, 0);
        if (!view.plain) paw_print(c, {r - 8, -7}, 4.4, "rgba(138,88,72,.6)", -0.2);
    });
    cel_polygon(c, {{l, front}, {r, front}, {r + 2, front + 6}, {l - 2, front + 6}}, FLAP, 1.5);
}

// Open, with straw in it.
static void crate(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#D79A6A"), straw = "#F3D38A";
    const Rect top = view.top(), front = view.front();
    contact_shadow(c, view.floor());
    cel_box(c, {top.x, top.y, top.w, view.d + view.h - 2}, 2, mix(wood, INK, 0.5), 1.6);
    cel_box(c, {top.x + 4, top.y + 4, top.w - 8, top.h - 2}, 3, mix(straw, INK, 0.12), 1.1, [&](Ctx& c) {
        for (int i = 0; i < 26 && !view.plain; i++) {
            const Vec2 at = {top.x + 4 + i * 13 % 31, top.y + 5.0 + i * 7 % int(top.h - 4)};
            line(c, i % 3 ? straw : mix(straw, INK, 0.3), 1.3, {at, at + Vec2{i % 2 ? 7.0 : 5.0, i % 4 - 1.5}});
        }
    });
    board(c, {top.x, top.y - 1, top.w, 6}, 1.6, mix(wood, PALETTE.cream, 0.16), view.seed_for("back"));
    for (const double x : {top.x, top.right() - 5}) cel_box(c, {x, top.y, 5, top.h + 3}, 1.6, mix(wood, PALETTE.cream, 0.16), 1.3);
    for (int i = 0; i < 3; i++) board(c, {front.x, front.y + 0.5 + 8.2 * i, front.w, 7.4}, 1.6, mix(wood, INK, 0.04), hash_of(view.seed_for("slat"), i));
    for (const double x : {front.x + 3, front.right() - 3})
        for (const double y : {4.2, 12.4, 20.6}) fill_disc(c, mix(wood, INK, 0.6), {x, front.y + y}, 0.9);
}

// ---- the hall

static void coatstand(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#B97E58");
    constexpr double TOP = -72;
    if (view.piece.is_drawn_low) c.scale(0.88);
    contact_shadow(c, Oval{{0, -8}, 14, 7});
    for (const Vec2 foot : {Vec2{-14, -6}, {14, -6}, {0, 0}}) {
        c.beginPath();
        c.moveTo(0, -16);
        c.quadraticCurveTo(0.7 * foot.x, -12, foot.x, foot.y);
        stroke_outlined(c, wood, 4, 1.3);
    }
    cel_box(c, {-2.4, TOP, 4.8, 60}, 2, wood, 1.4);
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        c.moveTo(0, TOP + 14);
        c.quadraticCurveTo(9 * side, TOP + 15, 12 * side, TOP + 7);
        stroke_outlined(c, wood, 3, 1.2);
    }
    cel_disc(c, {0, TOP}, 3.4, BRASS, 1.2);
    const auto coat = [&](double side, Colour cloth, double length) {
        const double x = 9.5 * side, y = TOP + 12;
        const auto path = [&](Ctx& c) {
            c.moveTo(x - 3, y);
            c.quadraticCurveTo(x - 9, y + 3, x - 8.5, y + length);
            c.quadraticCurveTo(x, y + length + 3, x + 8.5, y + length);
            c.quadraticCurveTo(x + 9, y + 3, x + 3, y);
            c.closePath();
        };
        cel(c, path, cloth, y, y + length, 1.4, [&](Ctx& c) {
            line(c, mix(cloth, INK, 0.32), 1.2, {{x, y}, {x + side, y + length + 3}});
            for (const double down : {0.3, 0.5, 0.7}) fill_disc(c, BRASS, {x + 2.4, y + down * length}, 1);
        });
    };
    coat(-1, view.choose(WOOLS, "coat"), 35);
    coat(1, view.choose(WOOLS, "jacket"), 27);
    if (view.plain) return;
    const Colour felt = view.choose(WOOLS, "hat");  // a hat, and a scarf
    cel_oval(c, {11, TOP + 7}, 8.5, 2.8, felt, 1.2);
    cel_box(c, {5.6, TOP - 0.5, 10.6, 8}, 4, felt, 1.2, [&](Ctx& c) { fill_box(c, PALETTE.plum, {5, TOP + 4.4, 12, 2.2}, 0); });
    const auto checks = [&](Ctx& c) { weave_pattern(c, {-16, TOP + 9, 5, 30}, PALETTE.rose, Weave::checks); };
    cel_box(c, {-16, TOP + 9, 4.6, 30}, 2, view.choose(WOOLS, "scarf"), 1.2, checks);
}

// ---- the lounge

static void woolbasket(Ctx& c, const PieceView& view) {
    basket(c, view, [&](Ctx& c, const Oval& opening) {
        if (!view.plain)
            for (const double turned : {-0.5, 0.42}) {  // needles
                const Vec2 from = opening.at + Vec2{4 * turned, 2}, to = from + Vec2{30 * std::sin(turned), -27};
                line(c, outline_colour("#C98C62"), 3, {from, to});
                line(c, "#E8B98A", 1.4, {from, to});
                cel_disc(c, to, 2.2, PALETTE.rose_deep, 1);
            }
        const size_t first = view.seed_for("wool") % std::size(WOOLS);
        for (size_t i = 0; const Vec2 at : {Vec2{-8, -3.6}, {8.4, -3}, {0, -8}, {0.6, 1.8}})
            yarn_ball(c, opening.at + at, 7.2, WOOLS[(first + i++) % std::size(WOOLS)]);
    });
}

// On its dock by the wall, when nobody rides on it.
static void robovac(Ctx& c, const PieceView&) {
    constexpr Colour SHELL = "#8D7F9A";
    contact_shadow(c, Oval{{0, -9}, 15, 8});
    cel_box(c, {-9, -33, 18, 15}, 3, "#6B6077", 1.4);
    fill_disc(c, "#7FD6A0", {0, -29}, 1.4);
    const Oval lid = {{0, -15}, 16.5, 11.5};
    drum(c, {lid, {lid.at + Vec2{0, 6}, 16.5, 11.5}}, mix(SHELL, INK, 0.25));
    const auto highlight = [&](Ctx& c) { white_highlight(c, lid.at + Vec2{-5, -6}, 6, 1.8); };
    cel_oval(c, lid.at, lid.rx, lid.ry, SHELL, 1.6, 0, highlight);
    cel_oval(c, lid.at + Vec2{0, -3.6}, 4.4, 3, PALETTE.mint, 1.1);
    for (const double x : {-4.4, 4.4}) fill_disc(c, INK, lid.at + Vec2{x, 3}, 1.3);
    line(c, INK, 1.1, {lid.at + Vec2{-2, 5.4}, lid.at + Vec2{0, 7.2}, lid.at + Vec2{2, 5.4}});
}

static void plant(Ctx& c, const PieceView& view) {
    constexpr Colour POTS[] = {"#E4906A", PALETTE.sky_deep, "#F2C063", "#F6E3D3", PALETTE.lilac_deep, PALETTE.rose_deep};
    const Colour glaze = view.choose(POTS, "pot");
    const Vec2 soil = {0, -17};
    contact_shadow(c, Oval{{0, -6}, 13, 6});
    if (view.piece.is_drawn_low) c.scale(0.85);  // a smaller one there
    const auto leaves = [&](auto&& one) {
        for (int i = 0; i < 9; i++) {  // from the outside in
            const double turned = (i % 2 ? 1 : -1) * (1.35 - 0.17 * i);
            one(i, turned);
        }
    };
    constexpr Colour GREENS[] = {"#6FB08F", "#86C99A", "#9BD3B4"};
    switch (view.seed_for("plant") % 3) {
        case 0:  // broad leaves on stalks
            leaves([&](int i, double turned) {
                const Vec2 tip = soil + Vec2{18 * std::sin(turned), -9 - 20 * std::cos(turned) - i};
                line(c, "#5E9B7B", 1.5, {soil, soil + Vec2{2 * std::sin(turned), -12}, tip});
                leaf(c, tip - Vec2{5 * std::sin(turned), -5 * std::cos(turned)}, 1.25 * turned, 18, 15, GREENS[i % 3]);
            });
            break;
        case 1:  // swords
            leaves([&](int i, double turned) { leaf(c, soil + Vec2{4 * turned, 2}, 0.42 * turned, 33 + 2.2 * i, 9, GREENS[i % 3]); });
            break;
        default: {  // a cactus in flower
            constexpr Colour GREEN = "#86C99A";
            for (const double side : {-1.0, 1.0}) {
                c.beginPath();
                c.moveTo(6 * side, -27);
                c.quadraticCurveTo(17 * side, -26, 15 * side, -38 - 3 * side);
                stroke_outlined(c, GREEN, 7, 1.4);
            }
            cel_box(c, {-9, -53, 18, 40}, 9, GREEN, 1.6, [&](Ctx& c) {
                for (const double x : {-4.4, 0.0, 4.4}) line(c, mix(GREEN, INK, 0.22), 1.1, {{x, -52}, {1.25 * x, -34}, {x, -15}});
                for (int i = 0; i < 12; i++) fill_disc(c, "#FFFDF0", {-6.6 + i % 3 * 6.6, -48.0 + i / 3 * 9 + i % 2 * 3}, 0.9);
            });
            blossom(c, {2, -54}, 6.4, 6, PALETTE.rose, PALETTE.butter);
        }
    }
    pot(c, {0, 0}, 25, 20, glaze);
    if (view.plain) return;
    c.fillStyle = mix(glaze, "#FFFFFF", 0.6);
    heart(c, 0, -10, 3);
}

static void lamp(Ctx& c, const PieceView& view) {
    constexpr Colour SHADES[] = {"#FFE29A", "#F9C9C4", "#CFE9DC", "#E3D3EE"};
    const Colour shade = view.choose(SHADES, "shade"), wood = view.wood("#B97E58");
    contact_shadow(c, Oval{{0, -6}, 11, 5});
    const Oval foot = {{0, -7}, 10, 5};
    drum(c, {foot, {foot.at + Vec2{0, 3}, 10, 5}}, mix(wood, INK, 0.1));
    cel_oval(c, foot.at, foot.rx, foot.ry, wood, 1.4);
    cel_box(c, {-1.8, -46, 3.6, 40}, 1.5, wood, 1.3);
    if (view.piece.is_drawn_low) c.translate(0, 13);
    if (view.options.lit) additive_glow(c, {0, -50}, 40, 34, "#FFE296", 0.35);
    const auto path = [](Ctx& c) {
        c.moveTo(-8.5, -68);
        c.lineTo(8.5, -68);
        c.lineTo(15.5, -45);
        c.quadraticCurveTo(0, -39, -15.5, -45);
        c.closePath();
    };
    cel(c, path, shade, -68, -42, 1.6, [&](Ctx& c) {
        fill_oval(c, "rgba(255,255,255,.5)", {0, -48}, 9, 8);
        line(c, mix(shade, "#FFFFFF", 0.7), 2, {{-14, -46.5}, {0, -41}, {14, -46.5}});
    });
    cel_oval(c, {0, -68}, 8.5, 2.6, mix(shade, "#FFFFFF", 0.4), 1.3);
    line(c, "#8D8196", 1.1, {{6, -43}, {6, -35}});
    fill_disc(c, BRASS, {6, -34}, 1.5);
}

// A post wound with rope, and on top the best view of the garden.
static void perch(Ctx& c, const PieceView& view) {
    const Colour plush = view.cloth("#EBDDEE");
    const Oval foot = {{0, -10}, 17, 9}, seat = {{0, -view.h - 14}, 17.5, 10};
    contact_shadow(c, foot);
    drum(c, {foot, {foot.at + Vec2{0, 4}, foot.rx, foot.ry}}, mix(plush, INK, 0.12));
    cel_oval(c, foot.at, foot.rx, foot.ry, plush, 1.5);
    const Rect post = {-6, seat.at.y + 4, 12, foot.at.y - seat.at.y - 2};
    cel_box(c, post, 2.5, "#EDCB8E", 1.5, [&](Ctx& c) { rope_windings(c, post, "#EDCB8E"); });
    drum(c, {seat, {seat.at + Vec2{0, 5}, seat.rx, seat.ry}}, mix(plush, INK, 0.12));
    cel_oval(c, seat.at, seat.rx, seat.ry, plush, 1.6, 0, [&](Ctx& c) {
        fill_oval(c, shadow_colour(0.12), seat.at + Vec2{0, 1}, 12, 6);
        white_highlight(c, seat.at + Vec2{-5, -6}, 6, 1.6);
    });
    line(c, INK, 1, {{13, seat.at.y + 9}, {14, seat.at.y + 19}});  // and something to bat at
    cel_disc(c, {14, seat.at.y + 21}, 3, PALETTE.rose_deep, 1.1);
}

// ---- the cellar

static void boiler(Ctx& c, const PieceView& view) {
    const Rect front = view.front();
    const Colour enamel = "#F7F0EA";
    contact_shadow(c, view.floor());
    for (const double x : {-12.0, 12.0}) leg(c, {x, 1}, 6, "#8D8196", 5);
    for (const double x : {-9.0, 9.0}) {  // pipes up the wall
        line(c, outline_colour("#E0A070"), 6, {{x, front.y}, {x, front.y - 17}});
        line(c, "#E8AC7C", 3.4, {{x, front.y}, {x, front.y - 17}});
    }
    const Oval lid = {{0, front.y - 6}, view.w / 2 - 2, 9};
    drum(c, {lid, {{0, -11}, view.w / 2 - 2, 8}}, enamel, [&](Ctx& c) {
        for (const double y : {0.12, 0.86}) {
            fill_box(c, "#C9BFCF", {-view.w, front.y + y * front.h - 1, 2 * view.w, 3.4}, 0);
        }
    });
    cel_oval(c, lid.at, lid.rx, lid.ry, mix(enamel, "#FFFFFF", 0.5), 1.5);
    cel_disc(c, {-6, front.y + 17}, 5.4, "#FFFDF8", 1.3);
    line(c, PALETTE.danger, 1.4, {{-6, front.y + 17}, {-3.4, front.y + 14}});
    cel_disc(c, {8, front.y + 15}, 2.3, PALETTE.danger, 1.1);
    cel_box(c, {-8, front.y + 27, 16, 11}, 4, "#5B4452", 1.4, [&](Ctx& c) {
        for (const double x : {-4.0, 0.0, 4.0}) {
            fill_oval(c, "#F29A4A", {x, front.y + 36}, 2.4, x == 0 ? 6 : 4);
            fill_oval(c, PALETTE.butter, {x, front.y + 37}, 1.3, x == 0 ? 4 : 2.4);
        }
    });
}

// Somebody meant to paint something.
static void paint(Ctx& c, const PieceView& view) {
    const Colour colour = view.choose(WOOLS, "paint");
    fill_oval(c, colour, {9, -3}, 9, 3.6);
    contact_shadow(c, Oval{{0, -7}, 12, 6});
    const Drum tin = {{{0, -25}, 13, 7}, {{0, -8}, 13, 7}};
    drum(c, tin, "#D5CFD9", [&](Ctx& c) {
        fill_box(c, mix(colour, "#FFFFFF", 0.3), {-14, -19, 28, 11}, 0);
        fill_oval(c, colour, {6, -18}, 3, 8);
        c.fillStyle = PALETTE.cream;
        heart(c, -3, -10, 3);
    });
    cel_oval(c, tin.top.at, 13, 7, "#EDE7F0", 1.5);
    cel_oval(c, tin.top.at + Vec2{0, 0.6}, 10, 5, colour, 1.1);
    const auto kept = c.scoped_save();
    c.translate(-3, -27);
    c.rotate(-0.9);
    cel_box(c, {-2, -17, 4, 14}, 2, "#D79A6A", 1.2);
    cel_box(c, {-4, -4, 8, 4}, 1, STEEL, 1.1);
    cel_box(c, {-3.6, 0, 7.2, 6}, 1.5, colour, 1.1);
}

static constexpr PiecePainter ALL[] = {
    {"desk", desk}, {"printer", printer}, {"boxes", boxes}, {"box", box, FOR_FIP}, {"crate", crate}, {"coatstand", coatstand}, {"woolbasket", woolbasket, FOR_FIP},
    {"robovac", robovac}, {"plant", plant}, {"perch", perch}, {"boiler", boiler}, {"paint", paint}, {"lamp", lamp},
};
constinit const std::span<const PiecePainter> HOUSEHOLD_PAINTERS = ALL;

}  // namespace tuft::house
