// What lies in the Fip's way, and its biscuits. At rest each comes from its recording.
#include <algorithm>

#include "art/toys.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

// ---- shoes and toys; all stand on (0, 0)

static void shoe(Ctx& c, int look) {
    static constexpr Colour CLOTH[] = {"#EE8F92", "#7FC4E6", "#8FD0B4"};
    const Colour cloth = CLOTH[look % 3];
    cel(c, [](Ctx& c) {
        c.moveTo(-15, -4);
        c.lineTo(-14, -17);
        c.quadraticCurveTo(-9, -14, -3, -17);
        c.bezierCurveTo(2, -10, 15, -12, 16, -4);
        c.closePath();
    }, cloth, -17, -3, 1.7);
    fill_oval(c, mix(cloth, PALETTE.cream, 0.55), {11.5, -6}, 4, 2.6);
    for (const double x : {-1.0, 3.0}) line(c, PALETTE.cream, 1.8, {{x, -14 + 0.5 * (x + 1)}, {x + 3.4, -9.6}});
    cel_box(c, {-16, -5, 33, 5.5}, 2.6, PALETTE.cream, 1.5);
}

static void glowing_ball(Ctx& c) {
    light_spot(c, {0, -10}, 28, 28, "#C8FFBE", 0.6);
    cel_disc(c, {0, -10.5}, 10.5, "#C8F0B8", 1.7, [](Ctx& c) {
        for (const double side : {-1.0, 1.0}) ring(c, "#7FC09A", 2, {15 * side, -10.5}, 10);
    });
}

// ---- laundry

static void basket(Ctx& c, double bounce) {
    const Colour willow = "#EDBB88";
    const Oval top = {{0, -51}, 28, 5.5};
    cel_oval(c, {-11, -55 - bounce}, 15, 8, PALETTE.mint, 1.5);
    cel_oval(c, {11, -56 + bounce}, 14, 8, PALETTE.rose, 1.5);
    cel(c, [=](Ctx& c) { cylinder_side_path(c, top, {{0, -5}, 23, 5}); }, willow, -52, 0, 1.8, [=](Ctx& c) { wicker(c, top, 50, willow); });
    c.beginPath();
    c.ellipse(top.at.x, top.at.y, top.rx + 0.5, top.ry, 0, 0, PI);
    stroke_outlined(c, "#E2A57E", 4, 1.3);
}

static void paint_basket(Ctx& c, const Thing& thing) {
    const double tipped = smoothstep(thing.tip_progress);
    const auto kept = c.scoped_save();
    c.translate(thing.x, thing.floor);
    if (tipped <= 0) soft_shadow(c, 0, 1, 32, 5, 0.28);
    if (tipped > 0.5) {
        c.globalAlpha = std::min(1.0, 2 * (tipped - 0.5));
        static constexpr Colour LAUNDRY[] = {PALETTE.mint, PALETTE.rose, PALETTE.lilac};
        for (int i = 0; i < 3; i++) cel_oval(c, {82.0 + 17 * i, -4}, 13, 5, LAUNDRY[i], 1.4);
        c.globalAlpha = 1;
    }
    c.translate(30 * tipped, -24 * tipped * (1 - tipped) - 20 * tipped);
    c.rotate(1.5 * tipped);
    const double bounce = 3 * thing.wobble * std::sin(20 * thing.wobble);
    if (bounce == 0) draw_cached(c, hash_of("night basket"), [&] { basket(c, 0); });
    else basket(c, bounce);
}

// ---- coats

static void coat(Ctx& c, int look) {
    static constexpr Colour CLOTHS[] = {PALETTE.mint_deep, PALETTE.sky_deep, PALETTE.rose_deep, PALETTE.lilac_deep, PALETTE.butter_deep};
    const Colour cloth = by_night(CLOTHS[look % 5], 0.14), light = mix(cloth, PALETTE.cream, 0.4);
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
    cel_polygon(c, {{-5, 3}, {0, 12}, {5, 3}, {9, 8}, {0, 22}, {-9, 8}}, light, 1.3);
    line(c, outline_colour(cloth, 0.4), 1.4, {{0, 22}, {0, 140}});
    for (const double y : {40.0, 68.0, 96.0}) fill_disc(c, light, {-4, y}, 2.4);
    cel_box(c, {6, 82, 9, 13}, 2, mix(cloth, INK, 0.08), 1.2);
}

static void paint_coats(Ctx& c, const Thing& thing, double t) {
    const int count = int(std::lround((thing.x1 - thing.x0) / 20));
    soft_shadow(c, (thing.x0 + thing.x1) / 2, thing.floor + 3, (thing.x1 - thing.x0) / 2 + 4, 4, 0.2);
    for (int i = 0; i < count; i++) {
        const double swing = (thing.sway.value + 0.02 * std::sin(1.3 * t + i)) * (i % 2 ? 1 : -0.8);
        const auto kept = c.scoped_save();
        c.translate(thing.x0 + 10 + 20 * i, thing.floor - 176);
        c.rotate(0.25 * swing);
        c.draw_cached_any_angle(hash_of("night coat", (thing.variant + i) % 5), [&] { coat(c, (thing.variant + i) % 5); });
    }
}

// ---- boards

static void paint_board(Ctx& c, const Thing& thing, double t) {
    const double shakes = 3 * thing.wobble * std::sin(30 * thing.wobble);
    const auto kept = c.scoped_save();
    c.translate(thing.x, thing.floor);
    {
        const auto plank = c.scoped_save();
        c.translate(0, -std::max(0.0, shakes));
        c.rotate(0.03 * shakes);
        draw_cached(c, hash_of("night board", thing.was_hit), [&] {
            constexpr Colour STILL = "#A07C8C", LOUD = "#DDAE8C";
            const Colour wood = thing.was_hit ? STILL : LOUD;
            cel_box(c, {-18.5, -2.5, 37, 9}, 2, wood, 1.6);
            line(c, outline_colour(wood, 0.3), 1.1, {{-12, 2}, {4, 2.6}, {13, 1.6}});
            for (const double x : {-14.5, 14.5}) fill_disc(c, outline_colour(wood, 0.5), {x, 2}, 1.3);
        });
    }
    if (thing.was_hit) return;
    const double y = 15 + 1.5 * std::sin(4 * t + thing.variant);  // it would creak
    line(c, "#FFE3A8", 2.2, {{-9, y}, {-5, y - 6}, {0, y}});
    line(c, "#FFE3A8", 2.2, {{0, y}, {5, y + 6}, {9, y}});
}

// ----

void draw_thing(Ctx& c, const Thing& thing, double t) {
    switch (thing.kind) {
        case Thing::basket: return paint_basket(c, thing);
        case Thing::coats: return paint_coats(c, thing, t);
        case Thing::board: return paint_board(c, thing, t);
        default: break;
    }
    const auto kept = c.scoped_save();
    c.translate(thing.x + thing.offset.x, thing.floor + thing.offset.y);
    if (!thing.was_kicked) soft_shadow(c, 0, 1, 20, 4, 0.3);
    c.translate(0, -8);  // it tumbles around its middle
    c.rotate(thing.angle);
    c.translate(0, 8);
    const int look = thing.variant % 3;
    if (thing.kind == Thing::shoe) return draw_cached(c, hash_of("night shoe", look), [&] { shoe(c, look); });
    if (look == 0) return draw_cached(c, hash_of("night ball"), [&] { glowing_ball(c); });
    if (look == 1) return draw_cached(c, hash_of("night duck"), [&] { rubber_duck(c, {}, 0.62); });
    draw_cached(c, hash_of("night mouse"), [&] { toy_mouse(c, {3, 0}, 1.3); });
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
