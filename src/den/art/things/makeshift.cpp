#include "den/art/things/makeshift.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// ---- sink bed: a cushion in a sink with its tap

// Draws the tap, which bends to the left over the sink, and its two handles. `foot` is the lower end of the tap.
static void sink_tap(Ctx& c, Vec2 foot) {
    const double spout_x = foot.x - 19;
    c.beginPath();
    c.moveTo(foot.x, foot.y);
    c.lineTo(foot.x, foot.y - 16);
    c.bezierCurveTo(foot.x, foot.y - 29, spout_x, foot.y - 29, spout_x, foot.y - 15);
    stroke_outlined(c, STEEL, 5, 1.5);
    line(c, white(0.9), 1.4, {{foot.x - 1.2, foot.y - 2}, {foot.x - 1.2, foot.y - 16}});
    for (const double side : {-1.0, 1.0}) {  // hot water on the left, cold water on the right
        const Colour handle = side < 0 ? CORAL : BLUE;
        cel_box(c, {foot.x + 9 * side - 1.6, foot.y - 6, 3.2, 7}, 1, STEEL, 1.2);
        cel_oval(c, foot + Vec2{9 * side, -8}, 4.6, 3.2, handle, 1.3);
    }
}

static constexpr Colour ENAMEL = "#F1EDF5";

// Draws the sink's rim behind the Fip. `back` is its upper edge.
static void back_sink_rim(Ctx& c, double half_width, double back, double front) {
    c.beginPath();
    c.moveTo(-half_width, front - 12);
    c.lineTo(-half_width, back + 11);
    c.quadraticCurveTo(-half_width, back, 11 - half_width, back);
    c.lineTo(half_width - 11, back);
    c.quadraticCurveTo(half_width, back, half_width, back + 11);
    c.lineTo(half_width, front - 12);
    stroke_outlined(c, ENAMEL, 4.4, 1.5);
}

// Draws the sink's rim in front of the Fip. `front` is its lower edge.
static void front_sink_rim(Ctx& c, double half_width, double front) {
    c.beginPath();
    c.moveTo(-half_width, front - 14);
    c.quadraticCurveTo(-half_width, front, 12 - half_width, front);
    c.lineTo(half_width - 12, front);
    c.quadraticCurveTo(half_width, front, half_width, front - 14);
    stroke_outlined(c, ENAMEL, 4.4, 1.5);
}

static void sink_cushion(Ctx& c, double half_width, double back, double front, double dent_depth) {
    const Rect cushion = {-half_width + 5, back + 7, 2 * half_width - 10, front - back - 7};
    const auto seam = [=](Ctx& c) {
        c.roundRect(-half_width + 9, back + 10, 2 * half_width - 18, front - back - 13, 8);
    };
    cel_box(c, cushion, 10, SKY, 1.5, [&](Ctx& c) {
        stitches(c, seam, "#FFFFFF", 1.3);
        white_highlight(c, {-18, back + 11}, 14, 2.4, 0.5);
        dent_shade(c, {0, back + 17 + dent_depth}, half_width - 16, 10, dent_depth);
    });
}

// Draws the plug, which hangs over the front rim on its chain.
static void sink_plug(Ctx& c, double half_width, double front) {
    const Vec2 chain_end = {half_width - 8, front + 8};
    line(c, outline_colour(GOLD), 1.3, {{half_width - 17, front + 1}, {half_width - 14, front + 9}, chain_end});
    cel_oval(c, {half_width - 6, front + 8}, 4, 2.6, mix(CORAL, INK, 0.1), 1.2);
}

void drip_sink_bed(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 - 6, back = 3 - box.d, front = -15;
    soft_shadow(c, 0, -6, half_width + 8, 9, 0.2);
    sink_tap(c, {22, back + 1});
    cel_box(c, {-half_width, back, 2 * half_width, front - back}, 13, mix(STEEL, INK, 0.28), 1.6);  // the dark inside
    back_sink_rim(c, half_width, back, front);
    sink_cushion(c, half_width, back, front, dent_depth_of(state));
    state.draw_sitter(c);

    cel_box(c, {-half_width + 1, front - 3, 2 * half_width - 2, 15}, 7, STEEL, 1.6, [&](Ctx& c) {
        fill_box(c, white(0.7), {-half_width + 8, front + 4.5, 2 * half_width - 16, 2}, 1);
    });
    front_sink_rim(c, half_width, front);
    sink_plug(c, half_width, front);
    struct Bubble { double x, r; };
    for (const Bubble& bubble : {Bubble{-33, 3.4}, {-23.5, 2.8}, {-28.5, 4.4}})
        cel_disc(c, {bubble.x, front - bubble.r + 2}, bubble.r, "#F4FBFF", 1.1);
}

// ---- slipper bed: the Fip lies in the opening on the left, and the slipper's toe on the right has a sleeping face

// Draws the fluffy lining that the Fip lies on.
static void slipper_lining(Ctx& c, double dent_depth) {
    cel_oval(c, {-13, -23}, 29, 11, CREAM, 1.4, 0, [&](Ctx& c) {
        for (int i = 0; i < 12; i++) {
            const Vec2 curl{-36. + 5 * i, -26. + 5 * (i % 3)};
            line(c, "rgba(183,155,208,.5)", 1.2, {curl - Vec2{2, 0}, curl - Vec2{0, 2}, curl + Vec2{2, 0}});
        }
        dent_shade(c, {-13, -22 + dent_depth}, 25, 8.5, dent_depth);
    });
}

// Draws the fluff along the front edge of the opening.
static void slipper_fluff(Ctx& c, double half_width) {
    const Curve front_edge = {{-half_width + 2, -23}, {-34, -17}, {-16, -15}, {-4, -18}};
    const Curve right_edge = {{-4, -18}, {5, -21}, {1, -35}, {8, -43}};
    for (int i = 0; i <= 6; i++) cel_disc(c, front_edge.at(i / 6.0), 4.2 + 0.5 * (i % 2), CREAM, 1.2);
    for (int i = 1; i <= 4; i++) cel_disc(c, right_edge.at(i / 4.0), 4.4 + 0.5 * (i % 2), CREAM, 1.2);
}

static void sleeping_slipper_face(Ctx& c) {
    for (const double eye_x : {26.0, 38.0})
        line(c, INK, 1.4, {{eye_x - 2.6, -22.5}, {eye_x, -19.2}, {eye_x + 2.6, -22.5}});
    for (const double cheek_x : {22.0, 42.5}) fill_oval(c, BLUSH, {cheek_x, -17.6}, 2.6, 1.6);
}

void toes_slipper_bed(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = "#CDB6E6";
    const double half_width = box.w / 2 - 2;
    soft_shadow(c, 0, -7, half_width + 5, 9, 0.2);
    const auto inside = [=](Ctx& c) {
        c.moveTo(-half_width + 3, -16);
        c.bezierCurveTo(-half_width - 2, -38, -30, -44, -14, -43);
        c.bezierCurveTo(2, -42, 12, -44, 20, -40);
        c.lineTo(20, -14);
        c.closePath();
    };
    cel(c, inside, mix(CLOTH, INK, 0.26), -44, -14, 1.6);
    slipper_lining(c, dent_depth_of(state));
    state.draw_sitter(c);

    const auto upper = [=](Ctx& c) {
        c.moveTo(-half_width + 1, -22);
        c.bezierCurveTo(-34, -17, -16, -15, -4, -17);
        c.bezierCurveTo(5, -20, 1, -35, 8, -43);
        c.bezierCurveTo(16, -49, 24, -39, 33, -36);
        c.bezierCurveTo(44, -33, half_width + 4, -26, half_width + 2, -14);
        c.quadraticCurveTo(half_width + 1, -8, half_width - 6, -8);
        c.lineTo(-half_width + 9, -8);
        c.quadraticCurveTo(-half_width, -8, -half_width + 1, -22);
        c.closePath();
    };
    const auto seam = [](Ctx& c) {
        c.moveTo(14, -8);
        c.quadraticCurveTo(14, -27, 25, -42);
    };
    cel(c, upper, CLOTH, -46, -8, 1.8, [=](Ctx& c) {
        white_highlight(c, {36, -32}, 8, 2.6, 0.55, 0.3);
        stitches(c, seam, CREAM.with_alpha(0.85f), 1.3);
    });
    cel_box(c, {-half_width - 1, -12, 2 * half_width + 4, 7.5}, 3.7, PALETTE.plum_light, 1.5);  // the sole
    slipper_fluff(c, half_width);

    sleeping_slipper_face(c);
    // the pompom
    cel(c, [](Ctx& c) { scalloped_path(c, {{22, -42}, 7.4, 7}, 10, 0.16); }, ROSE, -49, -35, 1.4);
}

// ---- tiny duvet: a little bed with its headboard on the left

static void bed_with_pillow(Ctx& c, double half_width) {
    soft_shadow(c, 0, -6, half_width + 6, 9, 0.2);
    for (const double side : {-1.0, 1.0}) cel_box(c, {side * (half_width - 5) - 3.5, -13, 7, 9}, 2.5, "#C98A6A", 1.4);
    const auto headboard = [=](Ctx& c) { c.roundRect(-half_width - 3, -53, 13, 44, std::array{6.5, 6.5, 3., 3.}); };
    cel(c, headboard, "#E2A57E", -53, -9, 1.6);
    cel_box(c, {-half_width + 2, -33, 2 * half_width - 4, 23}, 7, CREAM, 1.6);  // the mattress

    const auto pillow = [=](Ctx& c) { pillow_path(c, {-half_width + 9, -40, 27, 13}); };
    const auto seam = [=](Ctx& c) { pillow_path(c, {-half_width + 12, -37.5, 21, 8}); };
    cel(c, pillow, "#FFFFFF", -42, -25, 1.5, [=](Ctx& c) { stitches(c, seam, mix(LILAC, VIOLET, 0.4), 1, 2.4); });
}

// Draws the duvet with its upper edge turned down. `breath` is how far the Fip's breathing lifts the duvet, and `hill`
// is the height of its bulge over the sleeping Fip, both in units.
static void duvet(Ctx& c, double half_width, double breath, double hill) {
    const double left = -10, top = -30 - breath;
    // Adds the duvet's upper edge to the path, from the Fip's chin to the foot of the bed, `dy` units lower.
    const auto add_upper_edge = [=](Ctx& c, double dy) {
        const double hilltop = top - 1.25 * hill + dy;
        c.bezierCurveTo(left + 4, top - 0.95 * hill + dy, left + 15, hilltop, 8, hilltop);
        c.bezierCurveTo(24, hilltop, 32, -32 + dy, half_width - 1, -31 + dy);
    };
    const auto cover = [=](Ctx& c) {
        c.moveTo(left, top + 4);
        add_upper_edge(c, 0);
        c.quadraticCurveTo(half_width + 5, -20, half_width + 2, -10);
        c.quadraticCurveTo(10, -3, left - 3, -9);
        c.quadraticCurveTo(left - 6, -20, left, top + 4);
        c.closePath();
    };
    cel(c, cover, "#A9CDF0", -34 - hill, -6, 1.7, [=](Ctx& c) {
        c.fillStyle = "#FFF4C2";
        for (const Vec2 at : {Vec2{-6, -14}, {6, -22}, {17, -12}, {27, -22}, {37, -13}, {11, -33}, {24, -33}})
            star(c, at.x, at.y - 0.35 * hill, 2.4 + 0.05 * std::abs(at.x - 15));
    });

    const auto turned_down_sheet = [=](Ctx& c) {
        const double hill_edge = top - 1.2 * hill + 7;
        c.moveTo(left - 1, top + 4);
        add_upper_edge(c, -1);
        c.lineTo(half_width + 1, -25);
        c.bezierCurveTo(32, -25, 24, hill_edge, 8, hill_edge);
        c.bezierCurveTo(left + 17, hill_edge, left + 7, top - 0.8 * hill + 9, left + 3, top + 12);
        c.quadraticCurveTo(left - 5, top + 10, left - 1, top + 4);
        c.closePath();
    };
    cel(c, turned_down_sheet, "#FFFFFF", -34 - hill, -20, 1.5);
}

void toes_tiny_duvet(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 - 4;
    // Round the breathing to steps of 0.2 units, so that a few cached pictures of the duvet are enough.
    const double breath = snapped(state.in_use ? 1.2 * std::sin(1.6 * state.t) : 0, 0.2);
    const double hill = state.in_use && state.sitter ? 13 : 0;
    state.draw_cached_part(c, "bed", [=](Ctx& c) { bed_with_pillow(c, half_width); });
    state.draw_sitter(c);
    const auto draw_duvet = [=](Ctx& c) { duvet(c, half_width, breath, hill); };
    state.draw_cached_part(c, "duvet", draw_duvet, hash_of(breath, hill));
}

// ---- dozy draught dog: a long stuffed dog of corduroy, its head on the right

static constexpr Colour CORDUROY = "#DDA06C";

static void draught_dog_tail(Ctx& c, double left) {
    c.beginPath();
    c.moveTo(left + 3, -27);
    c.bezierCurveTo(left - 6, -30, left - 6, -38, left - 1, -43);
    stroke_outlined(c, CORDUROY, 4, 1.5);
}

static void draught_dog_body(Ctx& c, double left, double half_width) {
    soft_shadow(c, 0, -7, half_width + 4, 8, 0.2);
    draught_dog_tail(c, left);
    for (const double paw_x : {left + 11, left + 24, 13.0, 26.0})
        cel_oval(c, {paw_x, -9}, 6.5, 4.4, mix(CORDUROY, INK, 0.12), 1.4);

    cel_box(c, {left, -35, 80, 26}, 13, CORDUROY, 1.8, [=](Ctx& c) {
        for (double x = left; x < 40; x += 4.2) line(c, mix(CORDUROY, INK, 0.14), 1.1, {{x, -36}, {x - 1.5, -8}});
        // a patch
        cel_box(c, {-24, -26, 12, 11}, 2.5, MINT, 1.1);
        stitches(c, [](Ctx& c) { c.roundRect(-22, -24, 8, 7, 1.5); }, "#FFFFFF", 1, 1.8);
        white_highlight(c, {-16, -32}, 22, 1.8, 0.35);
    });
    // the collar with its tag
    cel_box(c, {20, -37, 6, 29}, 3, CORAL, 1.4);
    cel_disc(c, {24, -9.5}, 3.4, BUTTER, 1.2);
}

// Draws the sleeping dog's head around (0, 0).
static void draught_dog_head(Ctx& c) {
    cel_oval(c, {0, 0}, 13, 12, CORDUROY, 1.7);
    cel_oval(c, {11.5, 4.5}, 8.5, 5.8, mix(CORDUROY, CREAM, 0.45), 1.5);  // the muzzle
    cel_oval(c, {18, 1.5}, 3, 2.4, INK, 0.8);                             // the nose
    line(c, INK, 1.1, {{8, 7.6}, {12, 9}, {16, 7}});
    line(c, INK, 1.4, {{1, -2.6}, {4.2, 0.6}, {7.4, -2.6}});  // the closed eye
    fill_oval(c, BLUSH, {4, 5}, 2.8, 1.7);
    const auto ear = [](Ctx& c) {
        c.moveTo(-3, -11);
        c.bezierCurveTo(-13, -13, -17, 0, -14, 10);
        c.bezierCurveTo(-11, 15, -4, 12, -3, 4);
        c.closePath();
    };
    cel(c, ear, "#A9683F", -12, 13, 1.6);
}

void sausage_dog_excluder(Ctx& c, const Box& box, const DrawState& state) {
    const double left = -box.w / 2 + 3, dent_depth = dent_depth_of(state);
    state.draw_cached_part(c, "dog", [=](Ctx& c) { draught_dog_body(c, left, box.w / 2); });
    const auto shade = [=](Ctx& c) { dent_shade(c, {-8, -33 + dent_depth}, 24, 4, dent_depth); };
    state.draw_cached_part(c, "dent", shade, hash_of(std::round(20 * dent_depth)));
    {
        const double breath = state.in_use ? 0 : 0.6 * std::sin(1.1 * state.t);
        const auto kept = c.scoped_save();
        c.translate(33, -29 + breath);
        state.draw_cached_part(c, "head", draught_dog_head);
    }
    state.draw_sitter(c);
}

// ---- warm-keyboard bed: a keyboard with one glowing key

// Returns the rectangle of a key. Row 0 is at the back, and the rows get wider toward the front.
static Rect key_box(double half_width, int row, int column) {
    const double left = -half_width + 8.5 - 1.2 * row, step = 8.25 + 0.27 * row;
    return {left + column * step, -38 + 6.8 * row, 7 + 0.2 * row, 5.2};
}

static void keyboard(Ctx& c, double half_width) {
    soft_shadow(c, 0, -7, half_width + 6, 9, 0.2);
    cel_box(c, {-half_width, -17, 2 * half_width, 11}, 5, mix(MINT, PALETTE.mint_deep, 0.9), 1.7);
    const auto top = [=](Ctx& c) {
        c.moveTo(-half_width + 9, -41);
        c.lineTo(half_width - 9, -41);
        c.quadraticCurveTo(half_width - 4, -41, half_width - 3, -36);
        c.lineTo(half_width, -16);
        c.quadraticCurveTo(half_width, -11, half_width - 5, -11);
        c.lineTo(-half_width + 5, -11);
        c.quadraticCurveTo(-half_width, -11, -half_width, -16);
        c.lineTo(-half_width + 3, -36);
        c.quadraticCurveTo(-half_width + 4, -41, -half_width + 9, -41);
        c.closePath();
    };
    const auto keycap = [](Ctx& c, const Rect& box, Colour colour) {
        fill_box(c, mix(MINT, INK, 0.36), {box.x - 0.6, box.y + 0.4, box.w + 1.2, box.h + 1.6}, 2.2);
        fill_box(c, colour, box, 1.9);
    };
    cel(c, top, MINT, -41, -11, 1.7, [&](Ctx& c) {
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 9; column++) {
                const bool is_first = row == 0 && column == 0, is_last = row == 2 && column == 8;
                Colour colour = CREAM;
                if (is_first) colour = CORAL;
                if (is_last) colour = SKY;
                keycap(c, key_box(half_width, row, column), colour);
            }
        keycap(c, {-22, -17.6, 44, 3.6}, CREAM);  // the space bar
    });
}

void keyboard_bed(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 - 3, dent_depth = dent_depth_of(state);
    state.draw_cached_part(c, "keys", [&](Ctx& c) { keyboard(c, half_width); });
    const Rect glowing_key = key_box(half_width, 1, 6);
    light_spot(c, glowing_key.centre(), 11, 9, "#FFD97A", 0.45 + 0.2 * std::sin(2 * state.t));
    fill_box(c, BUTTER, glowing_key, 1.9);
    dent_shade(c, {0, -25 + dent_depth}, half_width - 14, 10, dent_depth);
    state.draw_sitter(c);
}

// ---- fence-top perch: a cushion on a fence, with fairy lights below it

// Draws one board of the fence around x, with its grain. Its tip is 3 units above `top`.
static void picket(Ctx& c, double x, double top, double foot) {
    const auto board = [=](Ctx& c) {
        c.moveTo(x - 7, foot);
        c.lineTo(x - 7, top + 7);
        c.quadraticCurveTo(x - 6, top + 1, x, top - 3);
        c.quadraticCurveTo(x + 6, top + 1, x + 7, top + 7);
        c.lineTo(x + 7, foot);
        c.closePath();
    };
    cel(c, board, PINE, top, foot, 1.6, [=](Ctx& c) {
        line(c, mix(PINE, INK, 0.16), 1.1, {{x - 2.5, top + 12}, {x - 1.5, foot - 20}, {x - 2.5, foot - 3}});
        line(c, mix(PINE, INK, 0.16), 1.1, {{x + 3, foot - 26}, {x + 2, foot - 14}});
    });
}

static void fence(Ctx& c, double half_width, double top, double foot) {
    soft_shadow(c, 0, foot + 1, half_width + 8, 6, 0.22);
    for (const double rail_y : {foot - 35, foot - 14})
        cel_box(c, {-half_width, rail_y, 2 * half_width, 6.5}, 2, mix(PINE, INK, 0.14), 1.5);
    for (int i = 0; i < 5; i++) picket(c, -half_width + 7 + i * (2 * half_width - 14) / 4, top, foot);
    for (const double side : {-1.0, 1.0}) {  // a tuft of grass at each end
        const double x = side * (half_width - 4);
        for (const double angle : {-0.5, 0.0, 0.45})
            leaf(c, {x + 3 * angle, foot + 1}, angle, 9 - 3 * std::abs(angle), 3.4, GREEN);
    }
}

// Draws the cushion on top of the fence. `sag` is how far its middle hangs down.
static void fence_cushion(Ctx& c, double half_width, double top, double sag) {
    const auto cushion = [=](Ctx& c) {
        c.moveTo(-half_width - 1, top - 4);
        c.quadraticCurveTo(0, top - 5 + 2 * sag, half_width + 1, top - 4);
        c.quadraticCurveTo(half_width + 7, top + 1, half_width + 1, top + 6);
        c.quadraticCurveTo(0, top + 8 + sag, -half_width - 1, top + 6);
        c.quadraticCurveTo(-half_width - 7, top + 1, -half_width - 1, top - 4);
        c.closePath();
    };
    const auto seam = [=](Ctx& c) {
        c.moveTo(-half_width, top + 2.5);
        c.quadraticCurveTo(0, top + 4 + sag, half_width, top + 2.5);
    };
    cel(c, cushion, MINT, top - 5, top + 8, 1.6, [=](Ctx& c) { stitches(c, seam, "#FFFFFF", 1.3); });
}

void fence_perch(Ctx& c, const Box& box, const DrawState& state) {
    constexpr int BULBS = 6;
    constexpr Colour GLASS[BULBS] = {CORAL, BUTTER, BLUE, VIOLET, PALETTE.mint_deep, BUTTER};
    const double half_width = box.w / 2 - 5, foot = 5 - box.d / 2, top = foot - 46;
    state.draw_cached_part(c, "fence", [=](Ctx& c) { fence(c, half_width, top, foot); });

    // The cushion sags in steps of 0.25, so that few cached pictures are enough.
    const double sag = 0.25 * std::round(10 * dent_depth_of(state));
    state.draw_cached_part(c, "cushion", [=](Ctx& c) { fence_cushion(c, half_width, top, sag); }, hash_of(sag));
    state.draw_sitter(c);

    const Curve wire = hanging_curve({-half_width - 1, top + 9}, {half_width + 1, top + 9}, 9);
    state.draw_cached_part(c, "wire", [&](Ctx& c) {
        cord(c, wire, mix(INK, MINT, 0.3), 1.2);
        for (int i = 0; i < BULBS; i++) bulb(c, wire.at((i + 0.5) / BULBS), GLASS[i]);
    });
    for (int i = 0; i < BULBS; i++)
        bulb_light(c, wire.at((i + 0.5) / BULBS), 0.6 + 0.4 * std::sin(2.2 * state.t + 1.7 * i));
}

// ---- hidey table: the Fip hides under a table, behind an opening in its long tablecloth

// Fills a rectangle with the crossing red stripes of a chequered cloth. For a cloth that lies flat, a `convergence`
// above 0 moves the upper ends of the upright stripes closer together.
static void red_check(Ctx& c, const Rect& cloth, double convergence = 0) {
    const auto top_x = [=](double x) { return x - convergence * x; };
    c.fillStyle = "rgba(229,110,115,.5)";
    for (double x = cloth.x; x < cloth.right(); x += 10) {
        c.beginPath();
        polyline_path(c, {{x, cloth.bottom()}, {x + 5, cloth.bottom()}, {top_x(x + 5), cloth.y}, {top_x(x), cloth.y}});
        c.fill();
    }
    for (double y = cloth.y + 1; y < cloth.bottom(); y += 10) c.fillRect(cloth.x, y, cloth.w, 5);
}

// Draws the part of the tablecloth that hangs down to the floor, with a bow on each side of the opening.
static void hanging_tablecloth(Ctx& c, double half_width, double top, double foot, double opening) {
    constexpr double ARCH = -66;  // y of the control points of the opening's curve
    const auto cloth = [=](Ctx& c) {
        c.moveTo(-half_width, top);
        c.lineTo(half_width, top);
        c.quadraticCurveTo(half_width + 1, -24, half_width + 4, foot);
        c.quadraticCurveTo(half_width - 3, foot + 4, half_width - 8, foot);
        c.quadraticCurveTo(opening + 3, foot - 1, opening, foot - 2);
        c.bezierCurveTo(opening + 1, 0.7 * ARCH, opening - 8, 0.86 * ARCH, 0, 0.86 * ARCH);
        c.bezierCurveTo(-opening + 8, 0.86 * ARCH, -opening - 1, 0.7 * ARCH, -opening, foot - 2);
        c.quadraticCurveTo(-opening - 3, foot - 1, -half_width + 8, foot);
        c.quadraticCurveTo(-half_width + 3, foot + 4, -half_width - 4, foot);
        c.quadraticCurveTo(-half_width - 1, -24, -half_width, top);
        c.closePath();
    };
    const Rect around = {-half_width - 6, top, 2 * half_width + 12, foot - top + 6};
    cel(c, cloth, CREAM, top, foot + 2, 1.8, [=](Ctx& c) { red_check(c, around); });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 knot{side * (opening + 1), -27};
        for (const double loop : {-1.0, 1.0}) cel_oval(c, knot + Vec2{4.4 * loop, 0}, 4.4, 3.2, CORAL, 1.2, 0.4 * loop);
        fill_disc(c, outline_colour(CORAL), knot, 1.6);
    }
}

// Draws the tabletop, whose front edge is at `front`.
static void tabletop(Ctx& c, double half_width, double front) {
    const auto top = [=](Ctx& c) {
        c.moveTo(-half_width + 6, front - 14);
        c.lineTo(half_width - 6, front - 14);
        c.lineTo(half_width + 2, front + 1);
        c.quadraticCurveTo(0, front + 4, -half_width - 2, front + 1);
        c.closePath();
    };
    const Rect around = {-half_width - 4, front - 15, 2 * half_width + 8, 20};
    cel(c, top, CREAM, front - 14, front + 3, 1.7, [=](Ctx& c) { red_check(c, around, 0.12); });
}

// Draws a teacup on its saucer. `table` is the y of the tabletop's front edge.
static void teacup(Ctx& c, double table) {
    cel_oval(c, {17, table - 6}, 9, 3, "#FFFFFF", 1.2);
    c.beginPath();
    c.arc(23.5, table - 11, 2.6, -1.4, 1.5);
    stroke_outlined(c, SKY, 1.3, 0.9);
    const auto cup = [=](Ctx& c) { c.roundRect(11, table - 15, 12, 9, std::array{1.5, 1.5, 5., 5.}); };
    cel(c, cup, SKY, table - 15, table - 6, 1.3);
}

void hidey_table(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double OPENING = 34;  // half its width
    const double half_width = box.w / 2 - 2, foot = -8, top = -65;
    soft_shadow(c, 0, foot + 1, half_width + 5, 8, 0.22);
    cel_box(c, {-half_width + 4, top + 4, 2 * half_width - 8, foot - top - 6}, 3, "#8A5560", 1.5);  // the dark inside
    cel_oval(c, {0, foot - 6}, OPENING + 4, 6, ROSE, 1.3);                                          // a cushion
    state.draw_sitter(c);
    hanging_tablecloth(c, half_width, top, foot, OPENING);
    tabletop(c, half_width, top);
    teacup(c, top);
}

// ---- warm-towel pile: three folded towels, and a fourth laid over them

// Draws a folded towel with two stripes. `bottom` is the middle of its lower edge.
static void towel_in_pile(Ctx& c, Vec2 bottom, double half_width, double sag, Colour cloth) {
    const auto& [x, y] = bottom;
    const double left = x - half_width, right = x + half_width;
    const auto outline = [=](Ctx& c) {
        c.moveTo(left + 5, y - 10);
        c.quadraticCurveTo(x, y - 12 + 2 * sag, right - 4, y - 10);
        c.quadraticCurveTo(right + 2, y - 5, right - 4, y);
        c.lineTo(left + 5, y);
        c.quadraticCurveTo(left - 3, y - 5, left + 5, y - 10);
        c.closePath();
    };
    cel(c, outline, cloth, y - 11, y, 1.6, [=](Ctx& c) {
        for (const double share : {0.5, 0.66})
            fill_box(c, white(0.75), {left + 2 * half_width * share + 6, y - 13, 3, 14}, 0);
        line(c, mix(cloth, INK, 0.3), 1.1, {{left + 5, y - 5}, {x, y - 4.2}, {right - 6, y - 5}});  // the fold
    });
}

void bc_towel_pile(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2 + 1, foot = 7 - box.d / 2, dent_depth = dent_depth_of(state);
    soft_shadow(c, 0, foot, half_width + 5, 7, 0.2);
    towel_in_pile(c, {0, foot}, half_width, 0, BUTTER);
    towel_in_pile(c, {-1.5, foot - 9}, half_width - 1.2, 0, MINT);
    towel_in_pile(c, {1, foot - 18}, half_width - 2.4, 2 * dent_depth, ROSE);

    const double top = foot - 29;
    const auto top_towel = [=](Ctx& c) {
        c.moveTo(-half_width + 7, top);
        c.quadraticCurveTo(0, top - 12, half_width - 6, top);
        c.quadraticCurveTo(half_width, top + 2.5, half_width - 5, top + 3.5);
        c.quadraticCurveTo(0, top + 6 + dent_depth, -half_width + 6, top + 3.5);
        c.quadraticCurveTo(-half_width + 1, top + 2.5, -half_width + 7, top);
        c.closePath();
    };
    cel(c, top_towel, mix(ROSE, CREAM, 0.35), top - 7, top + 5, 1.5, [&](Ctx& c) {
        dent_shade(c, {0, top - 1 + dent_depth}, half_width - 7, 4, dent_depth);
    });
    if (!state.in_use) {  // warm air
        for (const double x : {-9.0, 1.0, 11.0})
            line(c, white(0.8), 1.6, {{x, top - 9}, {x + 5, top - 13}, {x - 5, top - 17}, {x, top - 22}});
    }
    state.draw_sitter(c);
}

// ---- warm dryer bed: the Fip lies in the drum of a tumble dryer

// Draws the drum's dark inside with its holes, a warm light and a cushion.
static void dryer_drum(Ctx& c, Vec2 drum, double r, double dent_depth) {
    cel_disc(c, drum, r + 1, "#8C7296", 1.5, [&](Ctx& c) {
        for (int i = 0; i < 14; i++) {
            const Vec2 hole = drum + Vec2{14 * std::cos(0.45 * i), 14 * std::sin(0.45 * i)};
            fill_disc(c, "rgba(255,236,214,.3)", hole, 1.2);
        }
    });
    light_spot(c, drum + Vec2{0, 4}, 22, 16, "#FFC46A", 0.5);
    cel_oval(c, drum + Vec2{0, 19}, 23, 8.5, ROSE, 1.3, 0, [&](Ctx& c) {
        dent_shade(c, drum + Vec2{0, 16 + dent_depth}, 15, 4, dent_depth);
    });
}

static void dryer_controls(Ctx& c, double half_width, double top) {
    cel_box(c, {-half_width + 4, top + 3.5, 2 * half_width - 8, 8}, 3.5, MINT, 1.2);
    cel_disc(c, {half_width - 10, top + 7.5}, 3, CORAL, 1.1);
    fill_disc(c, BUTTER, {half_width - 18, top + 7.5}, 1.6);
    fill_box(c, mix(MINT, INK, 0.45), {-half_width + 8, top + 5.6, 14, 3.8}, 1.4);
}

// Draws the front of the dryer, with a round hole of radius r at the drum.
static void dryer_cabinet(Ctx& c, double half_width, double top, double foot, Vec2 drum, double r) {
    const auto cabinet = [=](Ctx& c) {  // around the cabinet, then around the hole in the opposite direction
        c.moveTo(0, foot);
        c.lineTo(-half_width + 3, foot);
        c.quadraticCurveTo(-half_width, foot, -half_width, foot - 4);
        c.lineTo(-half_width, top + 8);
        c.quadraticCurveTo(-half_width, top, -half_width + 8, top);
        c.lineTo(half_width - 8, top);
        c.quadraticCurveTo(half_width, top, half_width, top + 8);
        c.lineTo(half_width, foot - 4);
        c.quadraticCurveTo(half_width, foot, half_width - 3, foot);
        c.lineTo(0, foot);
        c.arc(drum.x, drum.y, r, PI / 2, -PI / 2, true);  // in two halves, because Ctx would fill a full circle
        c.arc(drum.x, drum.y, r, -PI / 2, -1.5 * PI, true);
        c.closePath();
    };
    cel(c, cabinet, CREAM, top, foot, 1.8);

    dryer_controls(c, half_width, top);
}

static void steel_ring(Ctx& c, Vec2 drum, double r) {
    c.beginPath();
    c.arc(drum.x, drum.y, r + 0.6, 0, TAU);
    stroke_outlined(c, STEEL, 3.4, 1.4);
    c.strokeStyle = "#FFFFFF";
    c.lineWidth = 1.5;
    c.beginPath();
    c.arc(drum.x, drum.y, r + 0.4, 1.1 * PI, 1.45 * PI);
    c.stroke();
}

void bc_dryer_bed(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double DRUM_RADIUS = 24.5;
    const double half_width = box.w / 2 + 7.5, foot = -7, top = -75;
    const Vec2 drum = {0, -35.5};
    soft_shadow(c, 0, foot + 1, half_width + 5, 7, 0.22);
    dryer_drum(c, drum, DRUM_RADIUS, dent_depth_of(state));
    state.draw_sitter(c);
    dryer_cabinet(c, half_width, top, foot, drum, DRUM_RADIUS);

    steel_ring(c, drum, DRUM_RADIUS);
    cel_box(c, {-5, foot - 5.5, 10, 6}, 2.4, MINT, 1.3);  // the latch
}

}  // namespace tuft::den
