// Draws the obstacles in the hall, and the biscuits. Most of the drawings are cached.
#include <algorithm>

#include "art/toys.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

// ---- shoes and toys; they stand on (0, 0) ----

static void shoe(Ctx& c, int variant) {
    static constexpr Colour CLOTHS[] = {"#EE8F92", "#7FC4E6", "#8FD0B4"};
    // `variant` is used as an index without a check, so it must be 0, 1 or 2. draw_shoe_or_toy()
    // sees to that.
    const Colour cloth = CLOTHS[variant];
    cel(c, [](Ctx& c) {
        c.moveTo(-15, -4);
        c.lineTo(-14, -17);
        c.quadraticCurveTo(-9, -14, -3, -17);
        c.bezierCurveTo(2, -10, 15, -12, 16, -4);
        c.closePath();
    }, cloth, -17, -3, 1.7);
    fill_oval(c, mix(cloth, PALETTE.cream, 0.55), {11.5, -6}, 4, 2.6);
    for (const double x : {-1.0, 3.0}) {  // laces
        // The second lace starts 2 units lower, as the shoe slopes down to the toe: -14 for x =
        // -1, but -12 for x = 3.
        const double top = -14 + 0.5 * (x + 1);
        line(c, PALETTE.cream, 1.8, {{x, top}, {x + 3.4, -9.6}});
    }
    cel_box(c, {-16, -5, 33, 5.5}, 2.6, PALETTE.cream, 1.5);
}

static void glowing_ball(Ctx& c) {
    light_spot(c, {0, -10}, 28, 28, "#C8FFBE", 0.6);
    cel_disc(c, {0, -10.5}, 10.5, "#C8F0B8", 1.7, [](Ctx& c) {
        for (const double side : {-1.0, 1.0}) ring(c, "#7FC09A", 2, {15 * side, -10.5}, 10);
    });
}

static void draw_shoe_or_toy(Ctx& c, const Thing& thing) {
    const auto kept = c.scoped_save();
    c.translate(thing.x + thing.offset.x, thing.floor + thing.offset.y);
    // The offset is already applied, so the shadow of a kicked thing would fly through the air
    // with it.
    if (!thing.was_kicked) soft_shadow(c, 0, 1, 20, 4, 0.3);
    constexpr double MIDDLE_Y = -8;  // a kicked thing rotates around its middle
    // The calls work on the drawing from last to first: its middle goes to the origin, is rotated
    // there, and goes back. At an angle of PI, the top of a shoe moves from -17 to 1, so the shoe
    // lies upside down on the floor.
    c.translate(0, MIDDLE_Y);
    c.rotate(thing.angle);
    c.translate(0, -MIDDLE_Y);
    // add_to_floor() gives a shoe the number of its cell, which can be larger than 2. Cell 7
    // becomes variant 1.
    const int variant = thing.variant % 3;
    // The key has to contain whatever changes the drawing. The place and the angle aren't part of
    // it, because the transform above takes care of them.
    if (thing.kind == Thing::shoe) return draw_cached(c, hash_of("night shoe", variant), [&] { shoe(c, variant); });
    switch (variant) {
        case 0: return draw_cached(c, hash_of("night ball"), [&] { glowing_ball(c); });
        case 1: return draw_cached(c, hash_of("night duck"), [&] { rubber_duck(c, {}, 0.62); });
        default: return draw_cached(c, hash_of("night mouse"), [&] { toy_mouse(c, {3, 0}, 1.3); });
    }
}

// ---- baskets ----

// Draws a laundry basket on (0, 0). `bounce` moves the two pieces of laundry up and down, in units.
static void basket(Ctx& c, double bounce) {
    constexpr Colour WILLOW = "#EDBB88";
    const Oval top = {{0, -51}, 28, 5.5}, bottom = {{0, -5}, 23, 5};
    // The laundry is drawn before the side of the basket, which hides its lower part. The pieces
    // move in opposite directions: a bounce of 2 lifts this one by 2 and lowers the other by 2.
    cel_oval(c, {-11, -55 - bounce}, 15, 8, PALETTE.mint, 1.5);
    cel_oval(c, {11, -56 + bounce}, 14, 8, PALETTE.rose, 1.5);
    cel(c, [=](Ctx& c) { cylinder_side_path(c, top, bottom); }, WILLOW, -52, 0, 1.8,
        [=](Ctx& c) { wicker(c, top, 50, WILLOW); });
    c.beginPath();
    // As y points down, the angles from 0 to PI are the front half of the rim, which has to cover
    // the laundry.
    c.ellipse(top.at.x, top.at.y, top.rx + 0.5, top.ry, 0, 0, PI);
    stroke_outlined(c, "#E2A57E", 4, 1.3);
}

// Draws the laundry that has fallen out of a basket, to the right of (0, 0).
static void spilt_laundry(Ctx& c, double opacity) {
    static constexpr Colour LAUNDRY[] = {PALETTE.mint, PALETTE.rose, PALETTE.lilac};
    c.globalAlpha = opacity;
    for (int i = 0; i < 3; i++) cel_oval(c, {82.0 + 17 * i, -4}, 13, 5, LAUNDRY[i], 1.4);
    // draw_basket() draws the basket next in the same saved state, and it must not be faded.
    c.globalAlpha = 1;
}

static void draw_basket(Ctx& c, const Thing& thing) {
    const double tipped = smoothstep(thing.tip_progress);
    const auto kept = c.scoped_save();
    c.translate(thing.x, thing.floor);
    if (tipped <= 0) soft_shadow(c, 0, 1, 32, 5, 0.28);
    // The laundry fades in during the second half of the fall: 0.75 gives an opacity of 0.5. It is
    // drawn before the basket's shift and rotation, so it stays flat on the floor.
    if (tipped > 0.5) spilt_laundry(c, std::min(1.0, 2 * (tipped - 0.5)));
    // The origin is the middle of the base. Without the lift of 20, half the width of the basket
    // would sink into the floor once it lies on its side.
    c.translate(30 * tipped, -24 * tipped * (1 - tipped) - 20 * tipped);
    c.rotate(1.5 * tipped);
    // animate_things() stops the wobble at exactly 0, so the comparison below holds for a basket
    // at rest. A moving one is drawn anew, because the cached picture has a bounce of 0.
    const double bounce = 3 * thing.wobble * std::sin(20 * thing.wobble);
    if (bounce == 0) draw_cached(c, hash_of("night basket"), [&] { basket(c, 0); });
    else basket(c, bounce);
}

// ---- coats ----

static constexpr int COAT_VARIANTS = 5;

// Draws a coat that hangs from (0, 0).
static void coat(Ctx& c, int variant) {
    static constexpr Colour CLOTHS[COAT_VARIANTS] = {PALETTE.mint_deep, PALETTE.sky_deep, PALETTE.rose_deep,
                                                     PALETTE.lilac_deep, PALETTE.butter_deep};
    const Colour cloth = by_night(CLOTHS[variant], 0.14), light = mix(cloth, PALETTE.cream, 0.4);
    line(c, "#D9C8E6", 2, {{0, -2}, {0, 5}});
    cel(c, [](Ctx& c) {
        c.moveTo(-4, 4);
        c.quadraticCurveTo(-13, 6, -14, 16);
        c.lineTo(-19, 138);
        c.quadraticCurveTo(0, 145, 19, 138);
        c.lineTo(14, 16);
        c.quadraticCurveTo(13, 6, 4, 4);
        c.closePath();
    }, cloth, 4, 142, 1.8);
    cel_polygon(c, {{-5, 3}, {0, 12}, {5, 3}, {9, 8}, {0, 22}, {-9, 8}}, light, 1.3);  // collar
    line(c, outline_colour(cloth, 0.4), 1.4, {{0, 22}, {0, 140}});
    for (const double y : {40.0, 68.0, 96.0}) fill_disc(c, light, {-4, y}, 2.4);       // buttons
    cel_box(c, {6, 82, 9, 13}, 2, mix(cloth, INK, 0.08), 1.2);                         // pocket
}

static void draw_coats(Ctx& c, const Thing& thing, double t) {
    constexpr double SPACING = 20;
    const double width = thing.x1 - thing.x0;
    // add_to_floor() merges neighbouring cells of coats into one wide thing. A width of 120 gives
    // 6 coats, the first and the last of them 10 from the ends.
    const int count = int(std::lround(width / SPACING));
    soft_shadow(c, (thing.x0 + thing.x1) / 2, thing.floor + 3, width / 2 + 4, 4, 0.2);
    for (int i = 0; i < count; i++) {
        // Neighbours swing in opposite directions, although they share one sway: a value of 0.4
        // becomes 0.4 for odd coats and -0.32 for even ones, plus a slight motion that never
        // rests.
        const double swing = (thing.sway.value + 0.02 * std::sin(1.3 * t + i)) * (i % 2 ? 1 : -0.8);
        const int variant = (thing.variant + i) % COAT_VARIANTS;
        const auto kept = c.scoped_save();
        // The hem ends up about 35 above the floor. This is only the picture: hits() uses
        // thing.hem().
        c.translate(thing.x0 + 10 + SPACING * i, thing.floor - 176);
        c.rotate(0.25 * swing);
        c.draw_cached_any_angle(hash_of("night coat", variant), [&] { coat(c, variant); });
    }
}

// ---- boards ----

// Draws a floorboard around (0, 0). Boards that can still creak have a brighter colour.
static void board(Ctx& c, bool has_creaked) {
    constexpr Colour DULL_WOOD = "#A07C8C", BRIGHT_WOOD = "#DDAE8C";
    const Colour wood = has_creaked ? DULL_WOOD : BRIGHT_WOOD;
    cel_box(c, {-18.5, -2.5, 37, 9}, 2, wood, 1.6);
    line(c, outline_colour(wood, 0.3), 1.1, {{-12, 2}, {4, 2.6}, {13, 1.6}});
    for (const double x : {-14.5, 14.5}) fill_disc(c, outline_colour(wood, 0.5), {x, 2}, 1.3);
}

static void draw_board(Ctx& c, const Thing& thing, double t) {
    const double shaking = 3 * thing.wobble * std::sin(30 * thing.wobble);
    const auto kept = c.scoped_save();
    c.translate(thing.x, thing.floor);
    {
        const auto only_board = c.scoped_save();
        // Only the positive half of the shaking lifts the board, so that it never sinks below its
        // place; the negative half just tilts it.
        c.translate(0, -std::max(0.0, shaking));
        c.rotate(0.03 * shaking);
        draw_cached(c, hash_of("night board", thing.was_hit), [&] { board(c, thing.was_hit); });
    }
    // hit_things() skips a board that was hit, so the warning has to disappear.
    if (thing.was_hit) return;
    // A wavy line below the board warns that it creaks.
    const double y = 15 + 1.5 * std::sin(4 * t + thing.variant);
    line(c, "#FFE3A8", 2.2, {{-9, y}, {-5, y - 6}, {0, y}});
    line(c, "#FFE3A8", 2.2, {{0, y}, {5, y + 6}, {9, y}});
}

// ---- all kinds ----

void draw_thing(Ctx& c, const Thing& thing, double t) {
    switch (thing.kind) {
        case Thing::shoe:
        case Thing::toy: return draw_shoe_or_toy(c, thing);
        case Thing::basket: return draw_basket(c, thing);
        case Thing::board: return draw_board(c, thing, t);
        case Thing::coats: return draw_coats(c, thing, t);
    }
}

void draw_floating_biscuit(Ctx& c, const FloatingBiscuit& biscuit, double t) {
    if (biscuit.is_eaten) return;
    const Vec2 at = biscuit.position(t);
    light_spot(c, at, 19, 19, "#FFE08C", 0.6);
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    draw_cached(c, hash_of("night biscuit"), [&] { draw_biscuit(c, {0, 0}, 8); });
}

}  // namespace tuft::deradodo_vadavod
