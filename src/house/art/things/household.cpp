// Painters of the remaining furniture in the study, the hall, the lounge and the basement, such as desks, boxes, plants
// and lamps.
#include "art/decor.h"
#include "art/light.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour WOOLS[] = {PALETTE.rose,      PALETTE.sky_deep,   PALETTE.butter_deep,
                                   PALETTE.mint_deep, PALETTE.lilac_deep, PALETTE.rose_deep};
static constexpr Colour CARDBOARD = "#E8AE7C";
static constexpr Colour PAPER = "#FFFDF8";

// ---- The desk

// Paints a cupboard with two drawers under one end of the desk, and a leg under the other end.
static void desk_supports(Ctx& c, const PieceView& view, Colour wood) {
    const Rect front = view.front();
    const int drawer_side = view.seed_for("drawers") % 2 ? 1 : -1;
    const double x = drawer_side < 0 ? front.x + 2 : front.right() - 28;
    leg(c, {-drawer_side * (view.w / 2 - 5), 0}, view.h + 2, wood, 6);
    cel_box(c, {x, front.y - 4, 26, front.h + 3}, 3, mix(wood, INK, 0.1), 1.5, [&](Ctx& c) {
        for (const double y : {2.0, 9.6}) panel(c, {x + 3, front.y + y, 20, 6}, wood);
    });
    for (const double y : {5.0, 12.6}) knob(c, {x + 13, front.y + y});
}

// Paints a monitor that shows a letter and a paw print. `foot` is the y of the monitor's foot.
static void monitor(Ctx& c, const PieceView& view, double foot) {
    fill_oval(c, shadow_colour(0.2), {1, foot + 1}, 14, 3);
    cel_box(c, {-3, foot - 8, 6, 8}, 1.5, STEEL, 1.2);
    cel_oval(c, {0, foot}, 9, 2.8, STEEL, 1.2);
    cel_box(c, {-19, foot - 28, 38, 24}, 3.5, "#5D5068", 1.6);
    const Rect screen = {-16.5, foot - 25.5, 33, 17.5};
    cel_box(c, screen, 2, "#BFE3F5", 1, [&](Ctx& c) {
        if (view.plain) return;
        fill_box(c, PAPER, {screen.x + 3, screen.y + 3, 17, 13}, 1.2);
        for (int i = 0; i < 4; i++) {  // a red heading and three lines of text
            const Colour colour = i ? PALETTE.plum.with_alpha(0.4f) : PALETTE.rose_deep;
            const double width = 6.0 + i * 5 % 7;
            fill_box(c, colour, {screen.x + 5, screen.y + 5 + 2.7 * i, width, 1.2}, 0.5);
        }
        paw_print(c, {screen.right() - 7, screen.y + 9}, 3.6, PALETTE.sky_deep);
    });
}

// `y` is the upper edge of the keyboard.
static void keyboard_and_mouse(Ctx& c, double y) {
    constexpr Colour PLASTIC = "#F3EEEA";
    cel_box(c, {-15, y, 24, 10}, 2.4, PLASTIC, 1.2);
    for (const double row : {2.4, 5.0, 7.6}) {  // each row of keys is a dashed line
        c.setLineDash({2, 1.2});
        line(c, "#B5A9BD", 1.5, {{-12.6, y + row}, {7, y + row}});
        c.setLineDash({});
    }
    cel_oval(c, {15.5, y + 5.5}, 3, 4, PLASTIC, 1.1);
}

static void desk(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const Rect top = view.top();
    thin_contact_shadow(c, view.floor());
    desk_supports(c, view, wood);
    cel_box(c, {top.x, top.y, top.w, top.h + 4}, 5, mix(wood, INK, 0.12), 1.6);
    board(c, top, 5, mix(wood, PALETTE.cream, 0.12), view.seed_for("top"));

    const double y = top.bottom() - 39;
    const Rect mat = {-24, y + 18, 48, 18};
    if (!view.plain) cel_box(c, mat, 4, view.choose(WOOLS, "mat"), 1.1);
    const double monitor_foot = y + (view.piece.has_reduced_height ? 18 : 12);
    monitor(c, view, monitor_foot);
    keyboard_and_mouse(c, y + 20);
}

// ---- The printer

// Paints a printer on a small table. One sheet is in the feeder, and a printed one comes out at the front.
static void printer(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-15.0, 15.0}) leg(c, {x, 0}, 5, wood, 5);
    cupboard_body(c, view, wood, [&](Ctx& c) { panel(c, {-16, -view.h + 4, 32, view.h - 7}, wood); });

    const double y = view.top().y;
    fill_box(c, shadow_colour(0.2), {-14, y + 14, 32, 18}, 5);
    cel_box(c, {-10, y - 7, 20, 14}, 1.5, PAPER, 1.1);
    cel_box(c, {-16, y + 2, 32, 27}, 5, "#E9E3EC", 1.5, [&](Ctx& c) {
        fill_box(c, "#FBF8FC", {-16, y + 2, 32, 13}, 4);       // the top
        fill_box(c, "#6B6077", {-11, y + 18, 22, 3.4}, 1.5);   // the slot for the printed sheets
    });
    cel_box(c, {-8.5, y + 19.5, 17, 12}, 1, PAPER, 1.1);
    const Colour ink = PALETTE.plum.with_alpha(0.4f);
    line(c, ink, 1, {{-5.5, y + 23}, {5.5, y + 23}});
    line(c, ink, 1, {{-5.5, y + 25.6}, {5.5, y + 25.6}});
    line(c, ink, 1, {{-5.5, y + 28.2}, {1, y + 28.2}});
    fill_disc(c, "#7FD6A0", {11.5, y + 7}, 1.6);  // the buttons
    fill_disc(c, PALETTE.rose_deep, {7, y + 7}, 1.2);
}

// ---- Cardboard boxes

// Paints two arrows that point up, as on a box that mustn't be turned over. `at` is the foot of the left one.
static void this_way_up(Ctx& c, Vec2 at, Colour ink) {
    for (const double x : {0.0, 5.0}) {
        const Vec2 foot = {at.x + x, at.y};
        line(c, ink, 1.2, {foot, foot - Vec2{0, 7}});
        line(c, ink, 1.2, {foot + Vec2{-1.8, -5}, foot + Vec2{0, -7.4}, foot + Vec2{1.8, -5}});
    }
}

// Paints a closed box with tape along its top. The seed chooses the mark on its front: a paw print, a label or two
// arrows.
static void closed_box(Ctx& c, const Rect& top, double height, Colour cardboard, uint64_t seed) {
    const double bottom = top.bottom() + height;
    const Colour ink = mix(cardboard, INK, 0.45);
    fill_box(c, shadow_colour(0.16), {top.x + 1, bottom - 8, top.w + 4, 10}, 4);
    const Rect front = {top.x, top.bottom() - 5, top.w, height + 5};
    cel_box(c, front, 2, mix(cardboard, INK, 0.1), 1.6, [&](Ctx& c) {
        const Rect end_of_tape = {top.centre().x - 4, top.bottom() - 5, 8, 11};
        fill_box(c, "rgba(255,240,205,.6)", end_of_tape, 0);
        switch (seed % 3) {
            case 0: return paw_print(c, {top.right() - 8, bottom - 0.36 * height}, 4, ink);
            case 1: {
                const Vec2 label = {top.x + 4, bottom - 0.55 * height};
                const double text_y = 0.18 * height;
                fill_box(c, "#FFF6EC", {label.x, label.y, 12, 0.36 * height}, 1);
                return line(c, PALETTE.plum.with_alpha(0.6f), 1, {label + Vec2{2, text_y}, label + Vec2{10, text_y}});
            }
            default: return this_way_up(c, {top.right() - 12, bottom - 3}, ink);
        }
    });
    cel_box(c, top, 2, mix(cardboard, PALETTE.cream, 0.2), 1.5, [&](Ctx& c) {
        const double gap_y = top.centre().y;  // between the two flaps
        line(c, mix(cardboard, INK, 0.35), 1.2, {{top.x, gap_y}, {top.right(), gap_y}});
        const Rect tape = {top.centre().x - 4, top.y, 8, top.h};
        fill_box(c, "rgba(255,240,205,.75)", tape, 0);
    });
}

// Paints a large closed box, and a smaller one beside it or in front of it.
static void boxes(Ctx& c, const PieceView& view) {
    constexpr Colour CARDBOARDS[] = {CARDBOARD, "#DDA06C", "#EDBE92"};
    const Rect top = view.top();
    const uint64_t seed = view.seed_for("boxes");
    const Colour large_colour = CARDBOARDS[seed % 3], small_colour = CARDBOARDS[(seed + 1) % 3];
    contact_shadow(c, view.floor());
    if (view.runs_north_south()) {
        closed_box(c, {top.x + 1, top.y + 2, 37, 42}, view.h, large_colour, seed);
        closed_box(c, {top.x + 4, -view.h - 31, 34, 30}, view.h, small_colour, seed / 3);
    } else {
        closed_box(c, {top.x, top.y + 1, 60, top.h - 4}, view.h + 2, large_colour, seed);
        closed_box(c, {top.x + 62, -view.h - 21, 27, 22}, view.h - 2, small_colour, seed / 3);
    }
}

// Paints an open box. The Fip sits between its back and its front.
static void box(Ctx& c, const PieceView& view) {
    constexpr Colour FLAP = "#F3C898";
    const double left = -view.w / 2 + 4, right = view.w / 2 - 4;
    const double back_y = -view.h - view.d + 10, front_y = -27;  // the upper edges of the box's back and front
    if (view.paints_back()) {
        contact_shadow(c, Rect{left, back_y + 24, right - left, -back_y - 24});
        const Colour back_flap = mix(FLAP, CARDBOARD, 0.5);
        const double flap_y = back_y - 11;
        cel_polygon(c, {{left, back_y}, {right, back_y}, {right - 2, flap_y}, {left + 2, flap_y}}, back_flap, 1.5);
        const Rect inside = {left, back_y, right - left, front_y - back_y + 6};
        cel_box(c, inside, 1, "#9A6C58", 1.6, [&](Ctx& c) {  // darker toward its bottom
            c.fillStyle = vertical_gradient(back_y, front_y, {{0, "rgba(74,52,64,0)"}, {1, "rgba(74,52,64,.42)"}});
            c.fillRect(inside.x, inside.y, inside.w, inside.h);
        });
    }
    if (!view.paints_front()) return;

    const auto side_flap = [&](double x, double width) {
        cel_polygon(c, {{x, front_y}, {x, back_y}, {x + width, back_y + 1}, {x + width, front_y - 3}}, FLAP, 1.5);
    };
    side_flap(left, -8);
    side_flap(right, 8);
    cel_box(c, {left, front_y, right - left, -front_y}, 1.5, CARDBOARD, 1.6, [&](Ctx& c) {
        const Rect tape{-4, front_y, 8, 9};
        fill_box(c, "rgba(255,240,205,.65)", tape, 0);
        if (!view.plain) paw_print(c, {right - 8, -7}, 4.4, "rgba(138,88,72,.6)", -0.2);
    });
    cel_polygon(c, {{left, front_y}, {right, front_y}, {right + 2, front_y + 6}, {left - 2, front_y + 6}}, FLAP, 1.5);
}

// ---- The crate

static void straw(Ctx& c, const Rect& box, const PieceView& view) {
    constexpr Colour STRAW = "#F3D38A";
    const Rect top = view.top();
    cel_box(c, box, 3, mix(STRAW, INK, 0.12), 1.1, [&](Ctx& c) {
        const int stalks = view.plain ? 0 : 26;
        for (int i = 0; i < stalks; i++) {
            const Vec2 start = {top.x + 4 + i * 13 % 31, top.y + 5.0 + i * 7 % int(top.h - 4)};
            const Vec2 end = start + Vec2{i % 2 ? 7.0 : 5.0, i % 4 - 1.5};
            line(c, i % 3 ? STRAW : mix(STRAW, INK, 0.3), 1.3, {start, end});
        }
    });
}

// Paints an open wooden crate, filled with straw.
static void crate(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#D79A6A");
    const Colour rim = mix(wood, PALETTE.cream, 0.16);
    const Rect top = view.top(), front = view.front();
    contact_shadow(c, view.floor());
    cel_box(c, {top.x, top.y, top.w, view.d + view.h - 2}, 2, mix(wood, INK, 0.5), 1.6);
    straw(c, {top.x + 4, top.y + 4, top.w - 8, top.h - 2}, view);
    board(c, {top.x, top.y - 1, top.w, 6}, 1.6, rim, view.seed_for("back"));
    for (const double x : {top.x, top.right() - 5}) cel_box(c, {x, top.y, 5, top.h + 3}, 1.6, rim, 1.3);
    for (int i = 0; i < 3; i++) {
        const Rect slat = {front.x, front.y + 0.5 + 8.2 * i, front.w, 7.4};
        board(c, slat, 1.6, mix(wood, INK, 0.04), hash_of(view.seed_for("slat"), i));
    }
    for (const double x : {front.x + 3, front.right() - 3})
        for (const double y : {4.2, 12.4, 20.6}) fill_disc(c, mix(wood, INK, 0.6), {x, front.y + y}, 0.9);  // the nails
}

// ---- The coat stand

static constexpr double COATSTAND_TOP = -72;  // y of the upper end of the coat stand's pole

static void coatstand_frame(Ctx& c, Colour wood) {
    for (const Vec2 foot : {Vec2{-14, -6}, {14, -6}, {0, 0}}) {  // three curved legs
        c.beginPath();
        c.moveTo(0, -16);
        c.quadraticCurveTo(0.7 * foot.x, -12, foot.x, foot.y);
        stroke_outlined(c, wood, 4, 1.3);
    }
    cel_box(c, {-2.4, COATSTAND_TOP, 4.8, 60}, 2, wood, 1.4);
    for (const double side : {-1.0, 1.0}) {  // two hooks
        c.beginPath();
        c.moveTo(0, COATSTAND_TOP + 14);
        c.quadraticCurveTo(9 * side, COATSTAND_TOP + 15, 12 * side, COATSTAND_TOP + 7);
        stroke_outlined(c, wood, 3, 1.2);
    }
    cel_disc(c, {0, COATSTAND_TOP}, 3.4, BRASS, 1.2);
}

// Paints a coat on a hook of the coat stand. `side` is −1 for the left hook, and 1 for the right one.
static void hanging_coat(Ctx& c, double side, Colour cloth, double length) {
    const double x = 9.5 * side, y = COATSTAND_TOP + 12;
    const auto outline = [&](Ctx& c) {
        c.moveTo(x - 3, y);
        c.quadraticCurveTo(x - 9, y + 3, x - 8.5, y + length);
        c.quadraticCurveTo(x, y + length + 3, x + 8.5, y + length);
        c.quadraticCurveTo(x + 9, y + 3, x + 3, y);
        c.closePath();
    };
    cel(c, outline, cloth, y, y + length, 1.4, [&](Ctx& c) {
        // the front edge, with three buttons
        line(c, mix(cloth, INK, 0.32), 1.2, {{x, y}, {x + side, y + length + 3}});
        for (const double y_share : {0.3, 0.5, 0.7}) fill_disc(c, BRASS, {x + 2.4, y + y_share * length}, 1);
    });
}

static void hanging_hat(Ctx& c, Colour felt) {
    const Vec2 brim{11, COATSTAND_TOP + 7};
    cel_oval(c, brim, 8.5, 2.8, felt, 1.2);
    cel_box(c, {5.6, COATSTAND_TOP - 0.5, 10.6, 8}, 4, felt, 1.2, [&](Ctx& c) {
        const Rect ribbon = {5, COATSTAND_TOP + 4.4, 12, 2.2};
        fill_box(c, PALETTE.plum, ribbon, 0);
    });
}

static void coatstand(Ctx& c, const PieceView& view) {
    if (view.piece.has_reduced_height) c.scale(0.88);
    contact_shadow(c, Oval{{0, -8}, 14, 7});
    coatstand_frame(c, view.wood("#B97E58"));
    hanging_coat(c, -1, view.choose(WOOLS, "coat"), 35);
    hanging_coat(c, 1, view.choose(WOOLS, "jacket"), 27);
    if (view.plain) return;
    hanging_hat(c, view.choose(WOOLS, "hat"));
    const Rect scarf = {-16, COATSTAND_TOP + 9, 4.6, 30};
    cel_box(c, scarf, 2, view.choose(WOOLS, "scarf"), 1.2, [&](Ctx& c) {
        weave_pattern(c, {-16, COATSTAND_TOP + 9, 5, 30}, PALETTE.rose, Weave::checks);
    });
}

// ---- The lounge

// Paints a basket with four balls of wool and two knitting needles.
static void woolbasket(Ctx& c, const PieceView& view) {
    basket(c, view, [&](Ctx& c, const Oval& opening) {
        const auto needle = [&](double angle) {
            const Vec2 from = opening.at + Vec2{4 * angle, 2}, to = from + Vec2{30 * std::sin(angle), -27};
            line(c, outline_colour("#C98C62"), 3, {from, to});
            line(c, "#E8B98A", 1.4, {from, to});
            cel_disc(c, to, 2.2, PALETTE.rose_deep, 1);
        };
        if (!view.plain) {
            needle(-0.5);
            needle(0.42);
        }
        size_t colour_index = view.seed_for("wool") % std::size(WOOLS);
        for (const Vec2 ball : {Vec2{-8, -3.6}, {8.4, -3}, {0, -8}, {0.6, 1.8}}) {
            yarn_ball(c, opening.at + ball, 7.2, WOOLS[colour_index % std::size(WOOLS)]);
            colour_index++;
        }
    });
}

// Paints the robot vacuum cleaner, which has a face, on its charging dock.
static void robovac(Ctx& c, const PieceView&) {
    constexpr Colour SHELL = "#8D7F9A";
    contact_shadow(c, Oval{{0, -9}, 15, 8});
    cel_box(c, {-9, -33, 18, 15}, 3, "#6B6077", 1.4);  // the dock with its light
    fill_disc(c, "#7FD6A0", {0, -29}, 1.4);

    const Oval lid = {{0, -15}, 16.5, 11.5};
    drum(c, {.top = lid, .foot = {lid.at + Vec2{0, 6}, 16.5, 11.5}}, mix(SHELL, INK, 0.25));
    const auto highlight = [&](Ctx& c) { white_highlight(c, lid.at + Vec2{-5, -6}, 6, 1.8); };
    cel_oval(c, lid.at, lid.rx, lid.ry, SHELL, 1.6, 0, highlight);
    const Vec2 start_button = lid.at + Vec2{0, -3.6};
    cel_oval(c, start_button, 4.4, 3, PALETTE.mint, 1.1);
    for (const double x : {-4.4, 4.4}) fill_disc(c, INK, lid.at + Vec2{x, 3}, 1.3);  // the eyes
    line(c, INK, 1.1, {lid.at + Vec2{-2, 5.4}, lid.at + Vec2{0, 7.2}, lid.at + Vec2{2, 5.4}});
}

// ---- The house plant, of one of three kinds

static constexpr Colour LEAF_GREENS[] = {"#6FB08F", "#86C99A", "#9BD3B4"};
static constexpr Vec2 SOIL = {0, -17};

// Calls paint(index, angle) for nine leaves, from the outermost ones to the middle. An angle of 0 points up.
template <class PaintLeaf>
static void for_each_leaf(PaintLeaf&& paint) {
    for (int i = 0; i < 9; i++) {
        const int side = i % 2 ? 1 : -1;
        paint(i, side * (1.35 - 0.17 * i));
    }
}

static void broad_leaves_on_stalks(Ctx& c) {
    for_each_leaf([&](int i, double angle) {
        const double sine = std::sin(angle), cosine = std::cos(angle);
        const Vec2 tip = SOIL + Vec2{18 * sine, -9 - 20 * cosine - i};
        line(c, "#5E9B7B", 1.5, {SOIL, SOIL + Vec2{2 * sine, -12}, tip});
        leaf(c, tip - Vec2{5 * sine, -5 * cosine}, 1.25 * angle, 18, 15, LEAF_GREENS[i % 3]);
    });
}

static void sword_shaped_leaves(Ctx& c) {
    for_each_leaf([&](int i, double angle) {
        leaf(c, SOIL + Vec2{4 * angle, 2}, 0.42 * angle, 33 + 2.2 * i, 9, LEAF_GREENS[i % 3]);
    });
}

// Paints a cactus with two arms and a blossom.
static void cactus(Ctx& c) {
    constexpr Colour GREEN = "#86C99A";
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        c.moveTo(6 * side, -27);
        c.quadraticCurveTo(17 * side, -26, 15 * side, -38 - 3 * side);
        stroke_outlined(c, GREEN, 7, 1.4);
    }
    cel_box(c, {-9, -53, 18, 40}, 9, GREEN, 1.6, [&](Ctx& c) {
        for (const double x : {-4.4, 0.0, 4.4})  // the ribs
            line(c, mix(GREEN, INK, 0.22), 1.1, {{x, -52}, {1.25 * x, -34}, {x, -15}});
        for (int i = 0; i < 12; i++) {
            const Vec2 spine = {-6.6 + i % 3 * 6.6, -48.0 + i / 3 * 9 + i % 2 * 3};
            fill_disc(c, "#FFFDF0", spine, 0.9);
        }
    });
    blossom(c, {2, -54}, 6.4, 6, PALETTE.rose, PALETTE.butter);
}

static void plant_in_pot(Ctx& c, const PieceView& view) {
    constexpr Colour POTS[] = {"#E4906A", PALETTE.sky_deep,   "#F2C063",
                               "#F6E3D3", PALETTE.lilac_deep, PALETTE.rose_deep};
    const Colour glaze = view.choose(POTS, "pot");
    contact_shadow(c, Oval{{0, -6}, 13, 6});
    if (view.piece.has_reduced_height) c.scale(0.85);
    switch (view.seed_for("plant") % 3) {
        case 0: broad_leaves_on_stalks(c); break;
        case 1: sword_shaped_leaves(c); break;
        default: cactus(c);
    }
    pot(c, {0, 0}, 25, 20, glaze);
    if (view.plain) return;
    c.fillStyle = mix(glaze, "#FFFFFF", 0.6);
    heart(c, 0, -10, 3);
}

// ---- The standard lamp

static void lamp_shade(Ctx& c, Colour shade) {
    const auto outline = [](Ctx& c) {
        c.moveTo(-8.5, -68);
        c.lineTo(8.5, -68);
        c.lineTo(15.5, -45);
        c.quadraticCurveTo(0, -39, -15.5, -45);
        c.closePath();
    };
    cel(c, outline, shade, -68, -42, 1.6, [&](Ctx& c) {
        const Vec2 bulb{0, -48};
        fill_oval(c, "rgba(255,255,255,.5)", bulb, 9, 8);
        line(c, mix(shade, "#FFFFFF", 0.7), 2, {{-14, -46.5}, {0, -41}, {14, -46.5}});  // the hem
    });
    cel_oval(c, {0, -68}, 8.5, 2.6, mix(shade, "#FFFFFF", 0.4), 1.3);
    line(c, "#8D8196", 1.1, {{6, -43}, {6, -35}});  // the pull cord
    fill_disc(c, BRASS, {6, -34}, 1.5);
}

static void lamp(Ctx& c, const PieceView& view) {
    constexpr Colour SHADES[] = {"#FFE29A", "#F9C9C4", "#CFE9DC", "#E3D3EE"};
    const Colour wood = view.wood("#B97E58");
    contact_shadow(c, Oval{{0, -6}, 11, 5});
    const Oval foot = {{0, -7}, 10, 5};
    drum(c, {.top = foot, .foot = {foot.at + Vec2{0, 3}, 10, 5}}, mix(wood, INK, 0.1));
    cel_oval(c, foot.at, foot.rx, foot.ry, wood, 1.4);
    cel_box(c, {-1.8, -46, 3.6, 40}, 1.5, wood, 1.3);
    if (view.piece.has_reduced_height) c.translate(0, 13);  // lowers the light and the shade
    if (view.options.lit) additive_glow(c, {0, -50}, 40, 34, "#FFE296", 0.35);
    lamp_shade(c, view.choose(SHADES, "shade"));
}

// ---- The Fip's perch

// Paints a scratching post, wound with rope, with a round seat on top and a ball on a string.
static void scratching_post(Ctx& c, const PieceView& view) {
    constexpr Colour ROPE = "#EDCB8E";
    const Colour plush = view.cloth("#EBDDEE");
    const Oval foot = {{0, -10}, 17, 9}, seat = {{0, -view.h - 14}, 17.5, 10};
    contact_shadow(c, foot);
    drum(c, {.top = foot, .foot = {foot.at + Vec2{0, 4}, foot.rx, foot.ry}}, mix(plush, INK, 0.12));
    cel_oval(c, foot.at, foot.rx, foot.ry, plush, 1.5);
    const Rect post = {-6, seat.at.y + 4, 12, foot.at.y - seat.at.y - 2};
    cel_box(c, post, 2.5, ROPE, 1.5, [&](Ctx& c) { rope_windings(c, post, ROPE); });

    drum(c, {.top = seat, .foot = {seat.at + Vec2{0, 5}, seat.rx, seat.ry}}, mix(plush, INK, 0.12));
    cel_oval(c, seat.at, seat.rx, seat.ry, plush, 1.6, 0, [&](Ctx& c) {
        fill_oval(c, shadow_colour(0.12), seat.at + Vec2{0, 1}, 12, 6);
        white_highlight(c, seat.at + Vec2{-5, -6}, 6, 1.6);
    });
    const Vec2 ball = {14, seat.at.y + 21};
    line(c, INK, 1, {{13, seat.at.y + 9}, {14, seat.at.y + 19}});
    cel_disc(c, ball, 3, PALETTE.rose_deep, 1.1);
}

// ---- The basement

// Paints the window of the boiler, with three flames behind it. `y` is the window's upper edge.
static void boiler_fire(Ctx& c, double y) {
    cel_box(c, {-8, y, 16, 11}, 4, "#5B4452", 1.4, [&](Ctx& c) {
        const auto flame = [&](double x, double outer_height, double inner_height) {
            fill_oval(c, "#F29A4A", {x, y + 9}, 2.4, outer_height);
            fill_oval(c, PALETTE.butter, {x, y + 10}, 1.3, inner_height);
        };
        flame(-4, 4, 2.4);
        flame(0, 6, 4);
        flame(4, 4, 2.4);
    });
}

// Paints a round boiler with a pressure gauge and a window to its fire.
static void boiler(Ctx& c, const PieceView& view) {
    constexpr Colour ENAMEL = "#F7F0EA";
    const Rect front = view.front();
    contact_shadow(c, view.floor());
    for (const double x : {-12.0, 12.0}) leg(c, {x, 1}, 6, "#8D8196", 5);
    for (const double x : {-9.0, 9.0}) {  // the pipes up the wall
        line(c, outline_colour("#E0A070"), 6, {{x, front.y}, {x, front.y - 17}});
        line(c, "#E8AC7C", 3.4, {{x, front.y}, {x, front.y - 17}});
    }

    const Oval lid = {{0, front.y - 6}, view.w / 2 - 2, 9};
    drum(c, {.top = lid, .foot = {{0, -11}, view.w / 2 - 2, 8}}, ENAMEL, [&](Ctx& c) {
        for (const double y_share : {0.12, 0.86}) {  // two bands around the boiler
            const Rect band = {-view.w, front.y + y_share * front.h - 1, 2 * view.w, 3.4};
            fill_box(c, "#C9BFCF", band, 0);
        }
    });
    cel_oval(c, lid.at, lid.rx, lid.ry, mix(ENAMEL, "#FFFFFF", 0.5), 1.5);

    const Vec2 gauge = {-6, front.y + 17}, button = {8, front.y + 15};
    cel_disc(c, gauge, 5.4, PAPER, 1.3);
    line(c, PALETTE.danger, 1.4, {gauge, {-3.4, front.y + 14}});
    cel_disc(c, button, 2.3, PALETTE.danger, 1.1);
    boiler_fire(c, front.y + 27);
}

// Paints an open tin of paint with a brush on top, and a puddle of paint beside it.
static void paint_tin(Ctx& c, const PieceView& view) {
    const Colour colour = view.choose(WOOLS, "paint");
    fill_oval(c, colour, {9, -3}, 9, 3.6);
    contact_shadow(c, Oval{{0, -7}, 12, 6});
    const Drum tin = {.top = {{0, -25}, 13, 7}, .foot = {{0, -8}, 13, 7}};
    drum(c, tin, "#D5CFD9", [&](Ctx& c) {
        const Rect label{-14, -19, 28, 11};
        fill_box(c, mix(colour, "#FFFFFF", 0.3), label, 0);
        fill_oval(c, colour, {6, -18}, 3, 8);  // paint that has run down
        c.fillStyle = PALETTE.cream;
        heart(c, -3, -10, 3);
    });
    cel_oval(c, tin.top.at, 13, 7, "#EDE7F0", 1.5);
    cel_oval(c, tin.top.at + Vec2{0, 0.6}, 10, 5, colour, 1.1);

    // the brush: its handle, its ferrule and its bristles
    const auto kept = c.scoped_save();
    c.translate(-3, -27);
    c.rotate(-0.9);
    cel_box(c, {-2, -17, 4, 14}, 2, "#D79A6A", 1.2);
    cel_box(c, {-4, -4, 8, 4}, 1, STEEL, 1.1);
    cel_box(c, {-3.6, 0, 7.2, 6}, 1.5, colour, 1.1);
}

static constexpr PiecePainter ALL[] = {
    {"desk", desk},
    {"printer", printer},
    {"boxes", boxes},
    {"box", box, FOR_FIP},
    {"crate", crate},
    {"coatstand", coatstand},
    {"woolbasket", woolbasket, FOR_FIP},
    {"robovac", robovac},
    {"plant", plant_in_pot},
    {"lamp", lamp},
    {"perch", scratching_post},
    {"boiler", boiler},
    {"paint", paint_tin},
};
constinit const std::span<const PiecePainter> HOUSEHOLD_PAINTERS = ALL;

}  // namespace tuft::house
