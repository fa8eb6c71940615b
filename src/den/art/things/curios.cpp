#include "den/art/things/curios.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour WATER = "#C9EAF9", DROP = "#8CCFF0";

static void falling_drop(Ctx& c, Vec2 at, double r) {
    c.beginPath();
    drop_path(c, at, r);
    c.fillStyle = DROP;
    c.fill();
    c.strokeStyle = outline_colour(DROP);
    c.lineWidth = 0.9;
    c.stroke();
}

// Draws a ring that spreads on water and fades as `spread` goes from 0 to 1. Its final radii are rx and ry.
static void water_ring(Ctx& c, Vec2 middle, double rx, double ry, double spread) {
    const double size = 0.2 + 0.8 * spread, alpha = 0.95 * (1 - spread);
    ring(c, white(alpha), 1.2, middle, rx * size, ry * size);
}

// ---- water bowl under a dripping tap

static void tap_handle(Ctx& c, double spout_y) {
    cel_box(c, {17.4, spout_y - 16, 3.2, 6}, 1, STEEL, 1.1);
    cel_box(c, {11.5, spout_y - 20, 15, 5.4}, 2.7, CORAL, 1.4);
}

// Draws a tap on a curved pipe that stands on the floor beside the bowl. Drops fall from `spout`.
static void dripping_tap(Ctx& c, Vec2 spout, double floor) {
    constexpr double PIPE_X = 19;
    soft_shadow(c, PIPE_X, floor - 3, 9, 3.4, 0.18);
    cel_oval(c, {PIPE_X, floor - 4}, 8, 3.4, STEEL, 1.4);

    c.beginPath();
    c.moveTo(PIPE_X, floor - 6);
    c.lineTo(PIPE_X, spout.y - 4);
    c.bezierCurveTo(PIPE_X, spout.y - 17, spout.x, spout.y - 17, spout.x, spout.y - 1);
    stroke_outlined(c, STEEL, 5, 1.5);
    line(c, white(0.9), 1.4, {{17.6, floor - 8}, {17.6, spout.y - 4}});
    cel_box(c, {spout.x - 4, spout.y - 2, 8, 4}, 1.6, STEEL, 1.3);

    tap_handle(c, spout.y);
}

void drip_bowl(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 foot = {-3, 6.4 - box.d / 2}, water = foot - Vec2{0, 13}, spout = {water.x, water.y - 27};
    state.draw_cached_part(c, "tap", [=](Ctx& c) { dripping_tap(c, spout, foot.y); });
    state.draw_cached_part(c, "bowl", [=](Ctx& c) {
        const auto filling = [](Ctx& c) { fill_oval(c, WATER, {0, 0.7}, BOWL.x - 0.8, BOWL.y - 0.6); };
        bowl(c, foot, MINT, filling, [=](Ctx& c) { paw_print(c, foot - Vec2{0, 3.6}, 4.4, CREAM); });
    });

    // Each drop falls first. Then its ripple spreads, until the next drop falls.
    constexpr double FALL_SHARE = 0.55;  // share of each cycle during which the drop falls
    const double phase = repeating_phase(state.t, 1.3);
    if (phase < FALL_SHARE) {
        const double fall = phase / FALL_SHARE;
        falling_drop(c, {water.x, lerp(spout.y + 4, water.y - 1, fall * fall)}, 2.3);
    } else {
        water_ring(c, water, BOWL.x - 3, BOWL.y - 1, (phase - FALL_SHARE) / (1 - FALL_SHARE));
    }
}

// ---- drinking fountain: water springs from a flower in a tub

// Draws the tub full of water. `rim_y` is the y of the centre of its opening.
static void fountain_tub(Ctx& c, double foot, double rim_y) {
    soft_shadow(c, 0, foot, 23, 6.5, 0.2);
    const auto tub = [=](Ctx& c) {
        c.moveTo(-22, rim_y);
        c.bezierCurveTo(-22, foot - 8, -17, foot + 1, -12, foot + 1);
        c.quadraticCurveTo(0, foot + 4, 12, foot + 1);
        c.bezierCurveTo(17, foot + 1, 22, foot - 8, 22, rim_y);
        c.closePath();
    };
    cel(c, tub, "#A5D8EF", rim_y, foot + 3, 1.7, [=](Ctx& c) {
        for (int i = -3; i <= 3; i++)
            line(c, white(0.45), 1.6, {{7 * i - 0.5, rim_y}, {4.6 * i - 0.5, foot + 2}});
    });
    cel_oval(c, {0, rim_y}, 23, 8, "#D6EFFA", 1.6);
    fill_oval(c, mix(DROP, INK, 0.15), {0, rim_y + 0.4}, 19.4, 5.8);
    fill_oval(c, WATER, {0, rim_y + 1}, 19, 5.2);
}

// Draws the flower that the water spurts out of. Its stem stands in the water, whose surface is at `water_y`.
static void fountain_flower(Ctx& c, double water_y) {
    cel_box(c, {-3, water_y - 11, 6, 12}, 2.4, GREEN, 1.4);
    for (const double side : {-1.0, 1.0}) leaf(c, {2 * side, water_y - 2}, 1.1 * side, 10, 5, GREEN);
    for (int i = 0; i < 9; i++) {
        const auto kept = c.scoped_save();
        c.translate(0, water_y - 14);
        c.scale(1, 0.5);
        c.rotate(-PI / 2 + i * TAU / 9);
        cel_oval(c, {9, 0}, 5.4, 3.9, i % 2 ? BUTTER : Colour("#FFE7A0"), 1.4);
    }
    cel_oval(c, {0, water_y - 14.5}, 4.6, 2.6, "#F59B5E", 1.2);
}

void drip_fountain(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = 8 - box.d / 2, water_y = foot - 23;
    state.draw_cached_part(c, "tub", [=](Ctx& c) { fountain_tub(c, foot, water_y); });

    // two ripples, half a cycle apart
    const double spread = repeating_phase(state.t, 1.6), second_spread = spread < 0.5 ? spread + 0.5 : spread - 0.5;
    water_ring(c, {0, water_y + 1}, 17, 4.6, spread);
    water_ring(c, {0, water_y + 1}, 17, 4.6, second_spread);

    state.draw_cached_part(c, "flower", [=](Ctx& c) { fountain_flower(c, water_y); });

    // drops that fly out of the flower in an arc, alternately to the left and to the right
    for (int i = 0; i < 5; i++) {
        const double flight = repeating_phase(state.t + 0.6 * state.motion.time_gained + i * 0.37, 1.4);
        const double side = i % 2 ? 1 : -1, reach = 3 + 2 * (i % 3), height = 11 + 2 * (i % 2);
        const double x = side * reach * flight + 0.5 * std::sin(state.t + i);
        const double y = water_y - 17 - height * std::sin(flight * PI) + 3 * flight;
        falling_drop(c, {x, y}, 2.1 - 0.7 * flight);
    }
}

// ---- fish dish: a dish in the shape of a fish, full of kibble

void fish_dish(Ctx& c, const Box& box, const DrawState&) {
    constexpr Colour GLAZE = BLUE;
    const double rim_y = -5 - box.d / 2;
    soft_shadow(c, 1, rim_y + 11, 24, 6, 0.2);

    // Adds a fish, seen from above with its nose to the left, to the path.
    const auto add_fish = [](Ctx& c, double y) {
        c.moveTo(-23, y);
        c.bezierCurveTo(-17, y - 10, 4, y - 11, 13, y - 2);
        c.quadraticCurveTo(19, y - 5, 25, y - 7);
        c.quadraticCurveTo(22, y, 25.5, y + 6);
        c.quadraticCurveTo(19, y + 5, 13, y + 2);
        c.bezierCurveTo(4, y + 11, -17, y + 10, -23, y);
        c.closePath();
    };
    // the dish's side, then its top with the lines of the tail fin
    cel(c, [=](Ctx& c) { add_fish(c, rim_y + 6); }, mix(GLAZE, INK, 0.12), rim_y, rim_y + 15, 1.6);
    cel(c, [=](Ctx& c) { add_fish(c, rim_y); }, GLAZE, rim_y - 9, rim_y + 9, 1.6, [=](Ctx& c) {
        for (const double dy : {-2.5, 0.5, 3.0})
            line(c, white(0.55), 1.1, {{17, rim_y + 0.4 * dy}, {24, rim_y + 1.4 * dy}});
    });

    // the hollow, full of kibble
    cel_oval(c, {-2.5, rim_y}, 12.5, 5.8, "#D6EFFA", 1.2);
    constexpr Vec2 KIBBLE[] = {{-9, 0}, {-5, -2.2}, {0, -2.8}, {4.6, -1.6}, {-6, 2},
                               {5, 1.5}, {0, 1.5},  {-2.5, -5}, {2.4, -4.6}};
    for (const Vec2 piece : KIBBLE) cel_disc(c, {piece.x - 1.5, rim_y + piece.y}, 2.5, "#C0825A", 0.9);

    // the fish's eye
    cel_disc(c, {-18.2, rim_y - 1.6}, 2.4, "#FFFFFF", 0.9);
    fill_disc(c, INK, {-18.6, rim_y - 1.4}, 1.1);
}

// ---- blossom branch in a jug

// Draws the branch with its blossoms. (0, 0) is in the jug's opening.
static void blossom_branch(Ctx& c) {
    constexpr Curve BRANCH = {{0, 6}, {-2, -14}, {-9, -24}, {-16, -40}};
    constexpr Curve TWIGS[] = {
        {{-5, -16}, {2, -24}, {10, -26}, {17, -33}},
        {{-11, -29}, {-6, -34}, {-3, -40}, {-3, -47}},
        {{-2, -6}, {6, -10}, {12, -10}, {18, -14}},
    };
    const auto wood = [&](const Curve& curve, double width) {
        c.beginPath();
        c.moveTo(curve.start.x, curve.start.y);
        c.bezierCurveTo(curve.c1.x, curve.c1.y, curve.c2.x, curve.c2.y, curve.end.x, curve.end.y);
        stroke_outlined(c, "#B98062", width, 1);
    };
    wood(BRANCH, 2.8);
    for (const Curve& twig : TWIGS) wood(twig, 1.8);
    leaf(c, {-10, -26}, -1.2, 9, 5, GREEN);
    leaf(c, {8, -25}, 0.2, 8, 4.6, GREEN);

    constexpr Vec2 BLOSSOMS[] = {{-16, -40}, {17, -33}, {-3, -47},  {18, -14},
                                 {-8, -20},  {6, -28},  {-17, -29}, {-9, -36}};
    for (int i = 0; i < int(std::size(BLOSSOMS)); i++) {
        const double r = i % 3 ? 6.4 : 7.4;
        const Colour petals = i % 2 ? Colour("#FBD0D8") : ROSE;
        blossom(c, BLOSSOMS[i], r, 5, petals, BUTTER, i * 0.7);
    }
}

static void jug_handle(Ctx& c, double foot) {
    c.beginPath();
    c.moveTo(9, foot - 20);
    c.bezierCurveTo(20, foot - 23, 19, foot - 6, 11, foot - 7);
    stroke_outlined(c, CREAM, 2.4, 1.3);
}

static void striped_jug(Ctx& c, double foot) {
    jug_handle(c, foot);

    const auto jug = [=](Ctx& c) {
        c.moveTo(-9, foot - 25);
        c.bezierCurveTo(-8, foot - 18, -14, foot - 14, -13, foot - 6);
        c.quadraticCurveTo(-12, foot + 1, -6, foot + 1);
        c.lineTo(6, foot + 1);
        c.quadraticCurveTo(12, foot + 1, 13, foot - 6);
        c.bezierCurveTo(14, foot - 14, 8, foot - 18, 9, foot - 25);
        c.quadraticCurveTo(0, foot - 21, -9, foot - 25);
        c.lineTo(-13, foot - 27);  // the spout
        c.closePath();
    };
    cel(c, jug, CREAM, foot - 26, foot + 1, 1.6, [=](Ctx& c) {
        fill_box(c, BLUE, {-16, foot - 13, 32, 2.4}, 0);
        fill_box(c, SKY, {-16, foot - 9.6, 32, 3.4}, 0);
    });
}

void blossom_jug(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box), t = state.t;
    soft_shadow(c, 0, foot, 16, 5, 0.2);
    {
        const auto kept = c.scoped_save();
        c.translate(0, foot - 22);
        c.rotate(0.25 * state.motion.sway + 0.04 * std::sin(1.1 * t));
        state.draw_cached_part(c, "branch", blossom_branch);
    }
    for (int i = 0; i < 3; i++) {  // falling petals
        const double fall = repeating_phase(t + i * 4 / 3.0, 0.25);
        const Vec2 petal = {-12 + 11 * i + 4 * std::sin(8 * fall + i), foot - 50 + 48 * fall};
        const double alpha = 0.95 * std::sin(fall * PI), angle = 5 * fall;
        fill_oval(c, Colour("#F2A3AC").with_alpha(float(alpha)), petal, 2.6, 1.5, angle);
    }
    state.draw_cached_part(c, "jug", [=](Ctx& c) { striped_jug(c, foot); });
}

// ---- lavender pot with a bee

static void bee(Ctx& c) {
    for (const double side : {-1.0, 1.0}) cel_oval(c, {0.4 + 2.2 * side, -4.6}, 3.2, 2.1, "#F4FBFF", 0.8, 0.6 * side);
    cel_oval(c, {0, 0}, 5, 3.8, BUTTER, 1, 0, [](Ctx& c) {
        for (const double x : {-2.0, 1.2}) fill_box(c, INK, {x - 0.9, -5, 1.8, 10}, 0);
    });
    fill_disc(c, INK, {3.5, -0.9}, 0.7);
}

// Draws an upright stem of lavender that grows from (0, 0).
static void lavender_stem(Ctx& c, double length, Colour green) {
    line(c, outline_colour(green), 2.8, {{0, 0}, {0, -length + 6}});
    line(c, green, 1.4, {{0, 0}, {0, -length + 6}});
    for (int row = 4; row >= 0; row--) {  // pairs of florets, the lowest first
        const double y = -length + 3.6 * row, rx = 2 + 0.5 * std::min(row, 3);
        const Colour floret = row % 2 ? Colour("#A98BD0") : Colour("#C3A8E2");
        for (const double side : {-1.0, 1.0})
            cel_oval(c, {side * 0.62 * rx, y + 0.7 * side}, rx, 2.3, floret, 0.9, 0.5 * side);
    }
}

static void lavender(Ctx& c) {
    constexpr Colour LEAVES = "#8FC7A2";
    struct Stem { double x, angle, length; };
    constexpr Stem STEMS[] = {
        {-4, -0.36, 37}, {4, 0.4, 35}, {-2, -0.13, 43}, {3, 0.16, 42}, {-7, -0.66, 29}, {7, 0.7, 28}, {0, 0.01, 36},
    };
    for (const double angle : {-1.1, -0.75, 0.8, 1.15, -0.3, 0.3}) leaf(c, {5 * angle, 0}, angle, 17, 3.6, LEAVES);
    for (const Stem& stem : STEMS) {
        const auto kept = c.scoped_save();
        c.translate(stem.x, 0);
        c.rotate(stem.angle);
        lavender_stem(c, stem.length, LEAVES);
    }
}

// Draws the pot with a ribbon tied around it.
static void gift_pot(Ctx& c, double foot) {
    pot(c, {0, foot + 1}, 32, 20, "#E9A08A");
    cel_box(c, {-13.2, foot - 11.5, 26.4, 4}, 1, BUTTER, 1.1);
    for (const double side : {-1.0, 1.0}) cel_oval(c, {4.6 * side, foot - 9.6}, 4.6, 3.2, BUTTER, 1.2, 0.4 * side);
    cel_disc(c, {0, foot - 9.4}, 2.1, GOLD, 1);
}

void lavender_pot(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box);
    soft_shadow(c, 0, foot, 19, 5, 0.2);
    {
        const auto kept = c.scoped_save();
        c.translate(0, foot - 17);
        c.rotate(0.25 * state.motion.sway + 0.04 * std::sin(1.2 * state.t));
        state.draw_cached_part(c, "lavender", lavender);
        c.translate(17 + 2 * std::sin(0.9 * state.t), -38 + 1.6 * std::sin(2 * state.t));
        state.draw_cached_part(c, "bee", bee);
    }
    state.draw_cached_part(c, "pot", [=](Ctx& c) { gift_pot(c, foot); });
}

// ---- lullaby music box, in which a dancer turns in front of a mirror

// Draws a dancing Fip in a tutu, standing on (0, 0).
static void dancer(Ctx& c) {
    line(c, outline_colour(CREAM), 2.6, {{0, 0}, {0, -8}});
    for (const double side : {-1.0, 1.0}) line(c, CREAM, 1.8, {{side * 2, -13}, {side * 7, -17}, {side * 2.5, -22.5}});
    cel_oval(c, {0, -12}, 3, 4, ROSE, 1.1);
    const auto tutu = [](Ctx& c) { scalloped_path(c, {{0, -8.5}, 8.4, 3}, 9, 0.16); };
    cel(c, tutu, "#FBD3D6", -11, -5, 1.1);

    // head: ears, face, closed eyes
    for (const double side : {-1.0, 1.0})
        cel_polygon(c, {{side * 1, -21.5}, {side * 4.6, -25.5}, {side * 5, -19.5}}, CREAM, 1);
    cel_disc(c, {0, -18.5}, 4.9, CREAM, 1.2);
    for (const double side : {-1.0, 1.0})
        line(c, INK, 0.9, {{side * 2 - 1, -18.8}, {side * 2, -17.6}, {side * 2 + 1, -18.8}});
}

// Draws the open lid with the mirror inside it, and the box's opening. `top` is the box's upper edge.
static void music_box_lid(Ctx& c, double foot, double top) {
    soft_shadow(c, 0, foot, 22, 5.4, 0.2);
    const auto lid = [=](Ctx& c) { c.roundRect(-18, top - 32, 36, 32, std::array{12., 12., 2., 2.}); };
    cel(c, lid, VIOLET, top - 32, top, 1.6);
    c.fillStyle = vertical_gradient(top - 28, top, {{0, "#CDEBF8"}, {1, "#F3E5F6"}});
    rounded_rect_path(c, -14, top - 28, 28, 28, {9, 9, 1, 1});
    c.fill();
    line(c, white(0.9), 2.4, {{-10, top - 12}, {0, top - 25}});
    line(c, white(0.9), 1.2, {{-7, top - 8}, {4, top - 23}});
    cel_oval(c, {0, top - 1}, 18, 4.4, mix(CORAL, INK, 0.2), 1.4);
}

static void music_box_front(Ctx& c, double top) {
    cel_box(c, {-19.5, top, 39, 18}, 4, LILAC, 1.7, [=](Ctx& c) {
        fill_box(c, GOLD, {-20, top + 2.6, 40, 2}, 0);
        fill_box(c, GOLD, {-20, top + 13.4, 40, 2}, 0);
        c.fillStyle = VIOLET;
        for (const double x : {-12.5, 12.5}) star(c, x, top + 9, 2.8);
    });
    c.fillStyle = CORAL;
    heart(c, 0, top + 6, 4);
}

// Draws two musical notes that rise from the box and fade, one on each side. They take turns, half a cycle apart.
static void rising_notes(Ctx& c, double t, double top) {
    c.font = "700 13px Fredoka";
    c.textAlign = Align::center;
    const auto note = [&](std::string_view sign, double side, double rise) {
        c.fillStyle = PALETTE.plum_light.with_alpha(float(0.95 * std::sin(rise * PI)));
        c.fillText(sign, side * (22 + 5 * rise), top - 14 - 24 * rise);
    };
    const double rise = repeating_phase(t, 0.5), second_rise = rise + 0.5 < 1 ? rise + 0.5 : rise + 0.5 - 1;
    note("♪", -1, rise);
    note("♫", 1, second_rise);
}

void lullaby_box(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box), top = foot - 17, t = state.t;
    state.draw_cached_part(c, "lid", [=](Ctx& c) { music_box_lid(c, foot, top); });
    {
        const auto kept = c.scoped_save();
        c.translate(0, top - 1);
        // The flat dancer gets narrower and is mirrored, as if it turned. It never gets so narrow that it disappears.
        const double turn = std::cos(1.6 * t);
        c.scale(std::copysign(std::max(0.2, std::abs(turn)), turn), 1);
        state.draw_cached_part(c, "dancer", dancer);
    }
    state.draw_cached_part(c, "box", [=](Ctx& c) { music_box_front(c, top); });
    {
        const auto kept = c.scoped_save();
        c.translate(24.5, top + 9);
        c.rotate(2 * t);
        state.draw_cached_part(c, "key", [](Ctx& c) {
            for (const double side : {-1.0, 1.0}) cel_oval(c, {3.8 * side, 0}, 3.8, 2.8, BUTTER, 1.2);
        });
    }
    rising_notes(c, t, top);
}

// ---- mirror that turns in its stand

static void mirror_stand(Ctx& c, double foot, double mirror_y) {
    soft_shadow(c, 0, foot + 1, 22, 6, 0.2);
    const Oval plate = {{0, foot - 6}, 19, 5.5};
    const auto plate_edge = [=](Ctx& c) { cylinder_side_path(c, plate, {{0, foot - 2}, 19, 5.5}); };
    cel(c, plate_edge, mix(PINE, INK, 0.12), foot - 6, foot + 4, 1.6, [=](Ctx& c) {
        for (int i = -3; i <= 3; i++) fill_disc(c, GOLD, {5.6 * i, foot + 2.4 - 0.22 * i * i}, 1.4);
    });
    cel_oval(c, plate.at, plate.rx, plate.ry, PINE, 1.5);
    for (const double post_x : {-17.0, 17.0}) {
        cel_box(c, {post_x - 2.2, mirror_y - 14, 4.4, foot - mirror_y + 9}, 2, PINE, 1.4);
        cel_disc(c, {post_x, mirror_y - 16}, 3.3, GOLD, 1.2);
    }
}

// Draws the oval mirror around (0, 0), with the rays of a sun as its frame.
static void sun_shaped_mirror(Ctx& c) {
    for (int i = 0; i < 12; i++) {
        const double angle = i * TAU / 12;
        const Vec2 out{std::cos(angle), std::sin(angle)};
        const Vec2 base{11 * out.x, 19 * out.y}, half_base{-3 * out.y, 3 * out.x}, tip{16.5 * out.x, 26 * out.y};
        cel_polygon(c, {base + half_base, tip, base - half_base}, GOLD, 1.1);
    }
    cel_oval(c, {0, 0}, 13, 21, BUTTER, 1.6);
    c.fillStyle = linear_gradient({-9, -16}, {9, 16}, {{0, "#EAF8FE"}, {1, "#93CDEF"}});
    fill_oval(c, {0, 0}, 9.6, 17.4);
    c.strokeStyle = outline_colour(BUTTER);
    c.lineWidth = 1.2;
    c.stroke();
}

void sun_mirror(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box), t = state.t;
    const Vec2 mirror = {0, foot - 39};
    state.draw_cached_part(c, "stand", [=](Ctx& c) { mirror_stand(c, foot, mirror.y); });

    const auto kept = c.scoped_save();
    c.translate(mirror.x, mirror.y);
    for (const double pivot_x : {-14.5, 14.5}) fill_disc(c, outline_colour(GOLD), {pivot_x, 0}, 1.8);
    // The mirror gets a little narrower and wider again, as if it turned.
    c.scale(1 - std::abs(0.15 * std::cos(0.25 * t + state.motion.excitement)), 1);
    state.draw_cached_part(c, "mirror", sun_shaped_mirror);

    // two reflections that move up and down the glass
    const double glint = 2 * std::sin(0.7 * t);
    line(c, white(0.8), 3, {{-5, 3.5 - 2 * glint}, {4.4, -7 - 2 * glint}});
    line(c, white(0.8), 1.5, {{-4.4, 8.5 - 2 * glint}, {5, -2 - 2 * glint}});
}

// ---- wellies in a puddle, with a frog in one of them

// Draws the frog's head.
static void frog_head(Ctx& c, Vec2 middle) {
    for (const double eye_x : {-4.4, 4.4}) cel_disc(c, middle + Vec2{eye_x, -4.4}, 3.5, GREEN, 1.3);
    cel_oval(c, middle, 8.2, 5.6, GREEN, 1.4);
    for (const double eye_x : {-4.4, 4.4}) {
        fill_disc(c, "#FFFFFF", middle + Vec2{eye_x, -4.8}, 2);
        fill_disc(c, INK, middle + Vec2{eye_x - 0.5, -4.6}, 1.2);
    }
    smiling_mouth(c, middle + Vec2{0, 1}, 3);
}

static void puddle(Ctx& c, double foot) {
    cel_oval(c, {2, foot}, 27, 6, "#B5DFF4", 1.2);
    white_highlight(c, {-15, foot + 1.6}, 5, 1.2, 0.8);
    white_highlight(c, {22, foot - 1.2}, 3, 0.8, 0.8);
}

void wellies(Ctx& c, const Box& box, const DrawState&) {
    const double foot = floor_y(box) + 1;
    puddle(c, foot);

    rubber_boot(c, {-11, foot - 1}, 33, ROSE, CORAL, {.angle = -0.05});
    frog_head(c, {8.4, foot - 36});
    rubber_boot(c, {8, foot}, 30, ROSE, CORAL, {.angle = 0.05});
}

// ---- bird book, open on a little stand

// Draws a page. `side` is −1 for the left one and 1 for the right one.
static void book_page(Ctx& c, double side) {
    const auto page = [=](Ctx& c) {
        c.moveTo(0, -14);
        c.bezierCurveTo(side * 7, -19, side * 16, -18, side * 22, -16);
        c.lineTo(side * 22, 12);
        c.bezierCurveTo(side * 16, 10, side * 7, 9, 0, 14);
        c.closePath();
    };
    const auto shadow_in_fold = [=](Ctx& c) {
        c.fillStyle = horizontal_gradient(0, side * 8, {{0, shadow_colour(0.22)}, {1, shadow_colour(0)}});
        c.fillRect(std::min(0.0, side * 8), -20, 8, 36);
    };
    cel(c, page, CREAM, -18, 14, 1.3, [=](Ctx& c) {
        constexpr Colour TEXT = "rgba(150,115,165,.55)";
        shadow_in_fold(c);
        line(c, TEXT, 1.1, {{side * 5, 4.5}, {side * 18, 3.5}});
        line(c, TEXT, 1.1, {{side * 5, 7.5}, {side * 14, 6.5}});
    });
}

static void book_stand(Ctx& c, double foot) {
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        polyline_path(c, {{side * 5, foot - 27}, {side * 13, foot - 1}});
        stroke_outlined(c, PINE, 3, 1.3);
    }
    cel_box(c, {-17, foot - 13, 34, 5}, 2.2, PINE, 1.4);
}

void bird_book(Ctx& c, const Box& box, const DrawState&) {
    const double foot = floor_y(box);
    soft_shadow(c, 0, foot, 22, 5.4, 0.2);
    book_stand(c, foot);

    const auto kept = c.scoped_save();
    c.translate(0, foot - 30);
    c.rotate(-0.07);
    cel_box(c, {-25, -17, 50, 33}, 3.5, VIOLET, 1.7);  // the cover
    for (const double side : {-1.0, 1.0}) book_page(c, side);
    bird(c, {-11.6, -5}, BirdPose::stands, 1);
    bird(c, {11.6, -5.5}, BirdPose::stands, -1, BLUE_TIT);
    c.fillStyle = CORAL;
    heart(c, 18, -15, 2.4);
    cel_polygon(c, {{-2, 11}, {2, 11}, {2, 22}, {0, 19.5}, {-2, 22}}, CORAL, 1.1);  // the bookmark
}

}  // namespace tuft::den
