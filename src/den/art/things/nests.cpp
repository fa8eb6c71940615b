#include "den/art/things/nests.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// ---- wool basket

// Draws a knitting needle that is stuck into the basket at `at`.
static void knitting_needle(Ctx& c, Vec2 at, double angle) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    cel_box(c, {-1.5, -30, 3, 34}, 1.5, "#D9D3E2", 1.2);
    cel_disc(c, {0, -31}, 3.2, GOLD, 1.2);
}

void wool_basket(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double DEPTH = 14;
    const Oval rim = {{0, 10 - box.d}, box.w / 2 + 1, 12.5};
    knitting_needle(c, rim.at + Vec2{-10, -6}, -0.42);
    knitting_needle(c, rim.at + Vec2{-1, -8}, 0.3);

    const auto weave = [&](Ctx& c) { wicker(c, rim, DEPTH, WILLOW); };
    const auto yarn_balls = [&](Ctx& c) {
        yarn_ball(c, rim.at + Vec2{-16, -5}, 7.5, MINT);
        yarn_ball(c, rim.at + Vec2{15.5, -5.5}, 8, LILAC);
        yarn_ball(c, rim.at + Vec2{3, -9}, 6.5, BUTTER);
    };
    round_bed(c, state, {.rim = rim, .depth = DEPTH, .colour = WILLOW, .cushion = ROSE,
                         .on_front = weave, .inside = yarn_balls});

    // a loose thread that hangs over the rim
    c.beginPath();
    c.moveTo(17, rim.at.y + 8);
    c.bezierCurveTo(21, rim.at.y + 18, 13, rim.at.y + 22, 20, rim.at.y + 27);
    stroke_outlined(c, LILAC, 1.5, 0.8);

    const Vec2 bow = {-6, rim.at.y + 17};
    for (const double side : {-1.0, 1.0}) cel_oval(c, bow + Vec2{6 * side, -0.5}, 5.6, 3.8, CORAL, 1.3, 0.35 * side);
    cel_disc(c, bow, 2.7, mix(CORAL, PALETTE.rose_deep, 0.7), 1.2);
}

// ---- midnight bed: a basket like a racing track, with pennants above it

// Draws a string of five pennants between two posts. `top` is the y at which the string is tied to them.
static void pennants_above_bed(Ctx& c, double half_width, double top) {
    for (const double side : {-1.0, 1.0}) {
        cel_box(c, {side * half_width - 1.8, top - 2, 3.6, 32}, 1.6, PINE, 1.3);
        cel_disc(c, {side * half_width, top - 3}, 2.8, GOLD, 1.2);
    }
    const Curve string = hanging_curve({-half_width, top}, {half_width, top}, 7);
    cord(c, string, mix(INK, CREAM, 0.3), 1.2);
    constexpr Colour FLAGS[] = {MINT, BUTTER, SKY, CORAL, LILAC};
    for (int i = 0; i < 5; i++) {
        const Vec2 at = string.at((i + 0.5) / 5);
        cel_polygon(c, {at + Vec2{-4, 0}, at + Vec2{4, 0}, at + Vec2{0, 9}}, FLAGS[i], 1.1);
    }
}

void zoomies_bed(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rim = {{0, 10 - box.d}, box.w / 2 + 1, 12.5};
    pennants_above_bed(c, box.w / 2 - 2, rim.at.y - 30);

    const auto chequered_band = [&](Ctx& c) {
        for (int i = -5; i <= 5; i++) {
            const double x = rim.rx * std::sin(0.29 * (i - 0.5)), y = rim.at.y + 5.5 + 12 * std::cos(0.29 * i);
            const double row_shift = i % 2 ? 0 : 4;
            fill_box(c, CREAM, {x, y + row_shift, 7.2 * std::cos(0.29 * i), 4}, 0);
        }
    };
    const auto stars = [&](Ctx& c) {
        c.fillStyle = "#FFF4C2";
        for (const Vec2 offset : {Vec2{-12, -2}, {-3, 6}, {6, -4}, {14, 4}, {-15, 5}})
            star(c, rim.at.x + offset.x, rim.at.y + offset.y, 1.7 + 0.2 * std::abs(offset.y));
    };
    round_bed(c, state, {.rim = rim, .depth = 13, .colour = ROSE, .cushion = "#8F97CF",
                         .on_front = chequered_band, .on_cushion = stars});
}

// ---- wicker sun nest: a basket with a hood behind it, and a sun on top of the hood

// Draws the hood behind the basket. `foot` is the middle of its lower edge.
static void wicker_hood(Ctx& c, double half_width, double foot, double top) {
    constexpr Colour INSIDE = mix(WILLOW, INK, 0.14);
    // Adds the hood's outline to the path, from its left end over the top to its right end.
    const auto add_outline = [=](Ctx& c) {
        c.moveTo(-half_width, foot);
        c.bezierCurveTo(-half_width - 3, foot - 32, -14, top, 0, top);
        c.bezierCurveTo(14, top, half_width + 3, foot - 32, half_width, foot);
    };
    const auto draw_ribs = [=](Ctx& c) {  // the ribs spread out from the middle of the bed
        for (int i = -5; i <= 5; i++) {
            const Vec2 rib_end = {1.2 * half_width * std::sin(0.3 * i), foot + 6 - 52 * std::cos(0.3 * i)};
            line(c, mix(INSIDE, INK, 0.28), 1.3, {{0, foot + 6}, rib_end});
        }
    };
    const auto draw_arches = [=](Ctx& c) {
        c.strokeStyle = "rgba(255,236,200,.6)";
        c.lineWidth = 2;
        for (int k = 1; k <= 3; k++) {
            c.beginPath();
            c.ellipse(0, foot + 4, 0.27 * k * half_width, 11.4 * k, 0, PI, TAU);
            c.stroke();
        }
    };
    const auto hood = [=](Ctx& c) {
        add_outline(c);
        c.closePath();
    };
    cel(c, hood, INSIDE, top, foot, 1.7, [=](Ctx& c) {
        draw_ribs(c);
        draw_arches(c);
    });
    c.beginPath();
    add_outline(c);
    stroke_outlined(c, "#F2CB92", 3.4, 1.4);
}

static void small_sun(Ctx& c, Vec2 middle) {
    for (int i = 0; i < 8; i++) {
        const Vec2 direction = {std::cos(i * PI / 4), std::sin(i * PI / 4)};
        line(c, GOLD, 2, {middle + direction * 6, middle + direction * 9});
    }
    cel_disc(c, middle, 5.4, BUTTER, 1.3);
}

void wicker_nest(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double DEPTH = 13;
    const Oval rim = {{0, 11 - box.d}, box.w / 2 + 1, 12};
    const double hood_top = rim.at.y - 44;
    wicker_hood(c, rim.rx - 1, rim.at.y, hood_top);
    small_sun(c, {0, hood_top});
    const auto weave = [&](Ctx& c) { wicker(c, rim, DEPTH, WILLOW); };
    round_bed(c, state, {.rim = rim, .depth = DEPTH, .colour = WILLOW, .cushion = MINT, .on_front = weave});
}

// ---- packing-paper nest

// Draws strips of crinkled paper along a part of the nest's edge. If `in_front` is set, it is the front part, which is
// drawn after the Fip. Otherwise it is the rest of the edge, which is drawn before the Fip.
static void paper_strips(Ctx& c, const Oval& edge, bool in_front) {
    constexpr Colour PAPER[] = {"#EBCB9C", "#FBF0DE", "#DDB27C", "#F4DDBB", "#F4B3B0"};
    constexpr int STRIPS = 12;
    for (int layer = 0; layer < 2; layer++)
        for (int i = 0; i < STRIPS; i++) {
            const int place = i * 5 % STRIPS;  // not in order, so that neighbours overlap in both directions
            const double share = (place + 0.5) / STRIPS, distance = 1.06 - 0.15 * layer;
            const double half_turns = in_front ? lerp(0.16, 0.84, share) : lerp(0.84, 2.16, share);
            const double angle = PI * half_turns;
            const Vec2 along_edge{-edge.rx * std::sin(angle), edge.ry * std::cos(angle)};
            const double skew = 0.45 * std::sin(2.4 * place + 3 * layer);

            const auto kept = c.scoped_save();
            c.translate(edge.at.x + distance * edge.rx * std::cos(angle),
                        edge.at.y + distance * edge.ry * std::sin(angle));
            c.rotate(std::atan2(along_edge.y, along_edge.x) + skew);
            c.beginPath();
            for (int k = 0; k <= 6; k++) c.lineTo(-9 + 3 * k, k % 2 ? -1.3 : 1.3);
            stroke_outlined(c, PAPER[(place + 2 * layer) % 5], 3, 0.9);
        }
}

// Draws a cardboard label with two arrows that point up.
static void this_side_up_label(Ctx& c) {
    cel_box(c, {-8.5, -6.5, 17, 13}, 1.5, "#DDB684", 1.4);
    for (const double x : {-3.4, 3.4}) {
        line(c, CORAL, 1.7, {{x, 3.6}, {x, -3}});
        line(c, CORAL, 1.7, {{x - 2.3, -1}, {x, -3.6}});
        line(c, CORAL, 1.7, {{x, -3.6}, {x + 2.3, -1}});
    }
}

void paper_nest(Ctx& c, const Box& box, const DrawState& state) {
    const Oval edge = {{0, 18 - box.d}, box.w / 2 - 1, 12};
    const double dent_depth = dent_depth_of(state);
    soft_shadow(c, 0, edge.at.y + 9, edge.rx + 8, 10, 0.2);
    cel_oval(c, edge.at, edge.rx + 2, edge.ry + 2, "#DDB684", 1.4);
    paper_strips(c, edge, false);
    cel_oval(c, edge.at, edge.rx - 5, edge.ry - 4, "#F3DDBB", 1.2, 0, [&](Ctx& c) {
        dent_shade(c, edge.at + Vec2{0, dent_depth}, edge.rx - 7, edge.ry - 5, dent_depth);
    });
    state.draw_sitter(c);
    paper_strips(c, edge, true);

    const auto kept = c.scoped_save();
    c.translate(2, edge.at.y + 13);
    c.rotate(-0.12);
    this_side_up_label(c);
}

// ---- cocoa mug bed: the Fip lies on a cushion that looks like cocoa, among marshmallows

static constexpr Colour PALE_ROSE = "#FBD3D6";

static void mug_handle(Ctx& c, const Oval& rim) {
    c.beginPath();
    c.ellipse(rim.at.x + rim.rx - 1, rim.at.y + 14, 9, 9, 0, -0.5 * PI, 0.5 * PI);
    stroke_outlined(c, CORAL, 5, 1.5);
}

static void cocoa_coloured_cushion(Ctx& c, const Oval& rim, double dent_depth) {
    const Vec2 middle = rim.at + Vec2{0, 2};
    cel_oval(c, middle, rim.rx - 3.5, 8, "#A9735A", 1.2, 0, [&](Ctx& c) {
        stitches(c, oval_path({middle, rim.rx - 7, 5.8}), "rgba(255,236,214,.35)", 1.4, 9);
        dent_shade(c, middle + Vec2{0, dent_depth}, rim.rx - 8, 6, dent_depth);
    });
}

// Draws a marshmallow that floats on the cocoa.
static void marshmallow(Ctx& c, Vec2 at, double angle, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    cel_box(c, {-5.5, -5, 11, 9}, 3.4, colour, 1.3);
}

// Draws the mug's front with a row of dots and a heart.
static void mug_front(Ctx& c, const Oval& rim, double foot) {
    const auto front = [&](Ctx& c) { cylinder_side_path(c, rim, {{rim.at.x, foot - 6}, rim.rx - 4, 7.5}); };
    cel(c, front, CORAL, rim.at.y, foot + 2, 1.7, [&](Ctx& c) {
        fill_box(c, white(0.35), {rim.at.x - rim.rx + 4, rim.at.y + 9, 4, 16}, 2);
        for (int i = -3; i <= 3; i++) {
            const Vec2 dot = {rim.at.x + 7.4 * i, foot - 4.5 + 5 * std::cos(0.4 * i)};
            fill_disc(c, i % 2 ? CREAM : PALE_ROSE, dot, 1.7);
        }
    });
    c.beginPath();
    c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, 0, PI);
    stroke_outlined(c, mix(CORAL, CREAM, 0.3), 2.6, 1.3);
    c.fillStyle = CREAM;
    heart(c, rim.at.x, rim.at.y + 15.5, 6);
}

void cocoa_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = 9 - box.d / 2;
    const Oval rim = {{-2, foot - 30}, box.w / 2 - 1, 10.5};
    soft_shadow(c, 0, foot, rim.rx + 8, 8, 0.2);
    mug_handle(c, rim);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(CORAL, CREAM, 0.35), 1.6);
    cocoa_coloured_cushion(c, rim, dent_depth_of(state));
    marshmallow(c, rim.at + Vec2{-11, -2.5}, -0.2, CREAM);
    marshmallow(c, rim.at + Vec2{10, -2}, 0.25, CREAM);
    marshmallow(c, rim.at + Vec2{-1, -4.5}, 0.05, PALE_ROSE);
    state.draw_sitter(c);
    mug_front(c, rim, foot);
}

// ---- robovac ride-on bed: a cushion on a vacuum robot with a happy face

static void vacuum_robot(Ctx& c, const Oval& top, const Oval& bottom) {
    const double front = bottom.at.y + bottom.ry;
    soft_shadow(c, 0, bottom.at.y + 3, top.rx + 5, 14, 0.2);
    for (const double side : {-1.0, 1.0})  // the bristles of the robot's two brushes
        for (const double spread : {-0.5, 0.0, 0.5}) {
            const Vec2 bristle_end = {side * (27 + 2 * std::cos(spread)), front - 4 + 7 * spread};
            line(c, GOLD, 1.6, {{side * 20, front - 5}, bristle_end});
        }
    const auto side = [&](Ctx& c) { cylinder_side_path(c, top, bottom); };
    cel(c, side, "#CFC7DE", top.at.y, front, 1.7, [&](Ctx& c) {
        c.strokeStyle = PALETTE.mint_deep;  // the bumper
        c.lineWidth = 4.4;
        c.beginPath();
        c.ellipse(0, bottom.at.y - 1.5, bottom.rx, bottom.ry, 0, 0, PI);
        c.stroke();
    });
    cel_oval(c, top.at, top.rx, top.ry, "#EFEAF5", 1.6);
}

static void vacuum_robot_face(Ctx& c, double front) {
    for (const double side : {-1.0, 1.0}) {
        const double eye_x = side * 6.5, cheek_x = side * 11.5;
        fill_oval(c, INK, {eye_x, front - 9}, 1.9, 2.3);
        fill_disc(c, "#FFFFFF", {eye_x - 0.6, front - 9.9}, 0.7);
        fill_oval(c, BLUSH, {cheek_x, front - 6.8}, 2.2, 1.3);
    }
    smiling_mouth(c, {0, front - 6.4}, 2.4);
}

void bed_robovac(Ctx& c, const Box& box, const DrawState& state) {
    const Oval top = {{0, 13 - box.d}, box.w / 2 + 2, 13};
    const Oval bottom = {top.at + Vec2{0, 12}, top.rx, 13};
    const double dent_depth = dent_depth_of(state), front = bottom.at.y + bottom.ry;
    state.draw_cached_part(c, "robot", [&](Ctx& c) { vacuum_robot(c, top, bottom); });
    state.draw_cached_part(c, "cushion", [&](Ctx& c) {
        const Vec2 middle = top.at - Vec2{0, 1};
        cel_oval(c, middle, top.rx - 5, top.ry - 3.5, ROSE, 1.5, 0, [&](Ctx& c) {
            stitches(c, oval_path({middle, top.rx - 8.5, top.ry - 6}), CREAM, 1.2, 2.6);
            dent_shade(c, top.at + Vec2{0, dent_depth}, top.rx - 9, top.ry - 5, dent_depth);
        });
        vacuum_robot_face(c, front);
    }, hash_of(std::round(20 * dent_depth)));

    const Vec2 lamp = {19, front - 11};
    light_spot(c, lamp, 7, 7, "#FFD97A", 0.4 + 0.2 * std::sin(2.5 * state.t));
    fill_disc(c, BUTTER, lamp, 1.9);
    state.draw_sitter(c);
}

// ---- sunflower cushion

// Draws a ring of 14 petals around the flower's centre. `turn` rotates the ring by a number of petals: with 0.5, its
// petals fill the gaps of a ring with 0. `distance` is measured from the edge of `centre` to the middle of a petal.
static void sunflower_petals(Ctx& c, const Oval& centre, double turn, double distance, Colour colour) {
    for (int i = 0; i < 14; i++) {
        const double angle = -PI / 2 + (i + turn) * TAU / 14;
        const auto kept = c.scoped_save();
        c.translate(centre.at.x, centre.at.y);
        c.scale(1, 0.56);
        c.rotate(angle);
        cel_oval(c, {centre.rx + distance, 0}, 8.5, 5.4, colour, 1.5);
    }
}

void sunflower_cushion(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour BROWN = "#B07A58";
    constexpr int SEEDS = 60;
    constexpr double GOLDEN_ANGLE = 2.39996;
    const Oval centre = {{0, 20 - box.d}, box.w / 2 - 4, 10.5};
    const double dent_depth = dent_depth_of(state);
    soft_shadow(c, 0, centre.at.y + 8, box.w / 2 + 8, 12, 0.2);
    sunflower_petals(c, centre, 0.5, 3.5, "#F5BC4E");
    sunflower_petals(c, centre, 0, 1, BUTTER);
    cel_oval(c, centre.at, centre.rx, centre.ry, BROWN, 1.6, 0, [&](Ctx& c) {
        for (int i = 0; i < SEEDS; i++) {  // arranged in a spiral, as in a real sunflower
            const double angle = GOLDEN_ANGLE * i, distance = std::sqrt((i + 0.5) / SEEDS);
            const double x = distance * (centre.rx - 2) * std::cos(angle);
            const double y = distance * (centre.ry - 1.4) * std::sin(angle);
            const Colour seed = i % 2 ? mix(BROWN, INK, 0.35) : mix(BROWN, CREAM, 0.3);
            fill_oval(c, seed, centre.at + Vec2{x, y}, 1.2, 0.8);
        }
        dent_shade(c, centre.at + Vec2{0, 1 + dent_depth}, centre.rx - 3, centre.ry - 2, dent_depth);
    });
    state.draw_sitter(c);
}

// ---- windowsill cushion: flat and striped, with a ribbon at each front corner

// Draws a ribbon tied in a bow. `side` is −1 for the left one and 1 for the right one.
static void cushion_ribbon(Ctx& c, Vec2 knot, double side) {
    const auto ribbon_ends = [&](Colour colour, double width) {
        for (const double spread : {0.3, -0.5}) line(c, colour, width, {knot, knot + Vec2{side * 2 - 5 * spread, 8.5}});
    };
    ribbon_ends(outline_colour(CORAL), 3.6);
    ribbon_ends(CORAL, 1.9);
    for (const double loop : {-1.0, 1.0}) cel_oval(c, knot + Vec2{3.8 * loop, -0.5}, 3.8, 2.6, CORAL, 1.1, 0.35 * loop);
    fill_disc(c, outline_colour(CORAL), knot, 1.5);
}

void sill_cushion(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour EDGE = mix(MINT, PALETTE.mint_deep, 0.8);
    const double back = 9 - box.d, half_width = box.w / 2 + 3;
    const double dent_depth = std::max(0.35, dent_depth_of(state));  // this cushion always has a slight dent
    soft_shadow(c, 0, back + 27, half_width + 5, 8, 0.2);
    cel_box(c, {-half_width, back + 14, 2 * half_width, 14}, 6, EDGE, 1.6);
    const auto top = [=](Ctx& c) {
        c.moveTo(-half_width + 8, back);
        c.quadraticCurveTo(0, back - 3, half_width - 8, back);
        c.quadraticCurveTo(half_width - 3, back, half_width - 2, back + 5);
        c.lineTo(half_width + 0.5, back + 16);
        c.quadraticCurveTo(half_width + 1, back + 21, half_width - 5, back + 21);
        c.quadraticCurveTo(0, back + 24, -half_width + 5, back + 21);
        c.quadraticCurveTo(-half_width - 1, back + 21, -half_width - 0.5, back + 16);
        c.lineTo(-half_width + 2, back + 5);
        c.quadraticCurveTo(-half_width + 3, back, -half_width + 8, back);
        c.closePath();
    };
    cel(c, top, MINT, back, back + 22, 1.6, [&](Ctx& c) {
        for (int i = -3; i <= 3; i++) {  // stripes that get wider toward the front
            const double back_x = 6.6 * i, front_x = 8.2 * i;
            c.fillStyle = CREAM;
            c.beginPath();
            polyline_path(c, {{back_x - 1.5, back - 4}, {back_x + 1.5, back - 4},
                              {front_x + 1.9, back + 25}, {front_x - 1.9, back + 25}});
            c.fill();
        }
        dent_shade(c, {1, back + 11 + dent_depth}, half_width - 7, 9, dent_depth);
    });
    for (const double side : {-1.0, 1.0}) cushion_ribbon(c, {side * (half_width - 4), back + 21}, side);
    state.draw_sitter(c);
}

// ---- cheese cushion: a wedge of cheese, high on the left and thin on the right

// Draws two eyes that look out of a hole.
static void eyes_in_cheese_hole(Ctx& c, Vec2 hole) {
    fill_oval(c, "#7A4526", hole, 5.6, 5);
    for (const double eye_x : {hole.x - 2, hole.x + 2}) {
        fill_disc(c, "#FFFFFF", {eye_x, hole.y - 0.6}, 1.5);
        fill_disc(c, INK, {eye_x + 0.3, hole.y - 0.4}, 0.9);
    }
}

void cheese_cushion(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CUT_SIDE = mix(BUTTER, GOLD, 0.45), HOLE = mix(GOLD, "#B26A2E", 0.4);
    const double edge = 20 - box.d;  // y of the edge between the top and the cut side
    const double left = -box.w / 2 - 2, right = box.w / 2 + 4, dent_depth = dent_depth_of(state);
    soft_shadow(c, 0, edge + 13, box.w / 2 + 5, 8, 0.2);
    const auto front = [=](Ctx& c) {
        c.moveTo(left, edge - 2);
        c.lineTo(right - 2, edge + 1);
        c.quadraticCurveTo(right + 1, edge + 1, right, edge + 5);
        c.quadraticCurveTo(right, edge + 9, right - 4, edge + 10);
        c.lineTo(left + 4, edge + 17);
        c.quadraticCurveTo(left, edge + 17, left, edge + 12);
        c.closePath();
    };
    cel(c, front, CUT_SIDE, edge - 2, edge + 17, 1.7, [&](Ctx& c) {
        fill_oval(c, HOLE, {2, edge + 7.5}, 4.2, 3.6);
        fill_oval(c, HOLE, {13, edge + 5}, 2.4, 2);
        fill_oval(c, HOLE, {right - 7, edge + 9}, 3, 2.4);
        fill_oval(c, HOLE, {left + 2, edge + 13}, 3.4, 3);
    });
    eyes_in_cheese_hole(c, {-12, edge + 8});

    const auto top = [=](Ctx& c) {
        c.moveTo(left + 1, edge - 2.5);
        c.quadraticCurveTo(left + 2, edge - 13, left + 12, edge - 16);
        c.quadraticCurveTo(left + 16, edge - 17, left + 21, edge - 15);
        c.lineTo(right - 2, edge - 2);
        c.quadraticCurveTo(right + 1, edge + 2, right - 4, edge + 2);
        c.closePath();
    };
    cel(c, top, BUTTER, edge - 16, edge + 2, 1.7, [&](Ctx& c) {
        fill_oval(c, CUT_SIDE, {-12, edge - 8}, 4.4, 2.4);
        fill_oval(c, CUT_SIDE, {-1, edge - 2.5}, 3, 1.5);
        fill_oval(c, CUT_SIDE, {10, edge - 4}, 3.8, 1.9);
        dent_shade(c, {-3, edge - 5 + dent_depth}, 17, 6, dent_depth);
    });
    state.draw_sitter(c);
}

// ---- raindrop cushion: a drop that lies on its side, with ears and a sleeping face

// Draws an upright ear with its foot at (0, 4).
static void raindrop_ear(Ctx& c) {
    const auto ear = [](double size) {
        return [=](Ctx& c) {
            c.moveTo(-6 * size, 4);
            c.quadraticCurveTo(-3 * size, -6 * size, 0, -9 * size);
            c.quadraticCurveTo(3 * size, -6 * size, 6 * size, 4);
            c.closePath();
        };
    };
    cel(c, ear(1), BLUE, -9, 4, 1.5);
    cel(c, ear(0.55), ROSE, -5, 4, 0.8);
}

void drip_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 face = {-5, 21 - box.d};
    const double dent_depth = dent_depth_of(state), y = face.y;
    soft_shadow(c, 0, y + 12, box.w / 2 + 4, 8, 0.2);
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(face.x - 1 + 12 * side, y - 12);
        c.rotate(0.35 * side);
        raindrop_ear(c);
    }
    const auto drop = [=](Ctx& c) {  // the tip is on the right and curls up
        c.moveTo(28, y - 13);
        c.bezierCurveTo(25, y - 5, 15, y - 15, face.x, y - 16);
        c.bezierCurveTo(face.x - 29, y - 16, face.x - 27, y + 15, face.x, y + 15);
        c.bezierCurveTo(16, y + 15, 30, y + 6, 28, y - 13);
        c.closePath();
    };
    cel(c, drop, "#A9D8F2", y - 16, y + 15, 1.7, [&](Ctx& c) {
        white_highlight(c, {face.x - 11, y - 9}, 5.5, 2.8, 0.6, -0.45);
        white_highlight(c, {face.x - 2, y - 12}, 2, 1.2, 0.6);
        dent_shade(c, {face.x + 3, y + 1 + dent_depth}, 19, 9.5, dent_depth);
    });
    if (!state.in_use) sleeping_face(c, face, 6.5);
    state.draw_sitter(c);
}

}  // namespace tuft::den
