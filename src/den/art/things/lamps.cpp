/*
 * Paints four lamps as stacks of layers, so the order of calls in each painter decides what covers
 * what. A painter takes the floor height from its box, builds its heights upward from there (y
 * grows downward), and passes them to small helpers that draw one piece each. Still shapes go
 * through `draw_cached_part`. Whatever follows `state.t` or the sky is drawn directly on each
 * call, because the cached parts here are given a name but no hash of changing values. The
 * darkness of the sky sets the strength of the glows, and icons go without the wide ones.
 */
#include "den/art/things/lamps.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// `WARM_LIGHT` falls on the floor and fills the desk lamp's cone; `BULB_LIGHT` surrounds the moon
// and the lantern.
static constexpr Colour WARM_LIGHT = "#FFD282", BULB_LIGHT = "#FFE096";

// Returns how brightly lamps shine: 0.35 by day, 1 at night.
static double lamp_brightness(const DrawState& state) { return 0.35 + 0.65 * darkness(state.context.sky); }

// ---- Zzz night light: a sleeping star on a foot

// Adds a star with five rounded tips to the path.
static void rounded_star_path(Ctx& c, Vec2 middle, double r) {
    // Even corners are tips and odd ones are notches, 36 degrees apart, starting straight up. The
    // tips lie outside r because the curves bend toward a corner without reaching it: for r = 22
    // the corner is 25.1 from the middle, but the drawn tip ends at about 21.5.
    const auto corner = [=](int i) {
        const bool is_inner = i % 2;
        const double angle = i * PI / 5 - PI / 2, distance = is_inner ? 0.6 * r : 1.14 * r;
        return middle + Vec2{distance * std::cos(angle), distance * std::sin(angle)};
    };
    // Each curve leads from the middle of one edge to the middle of the next, and rounds the corner between them.
    for (int i = 0; i <= 10; i++) {
        const Vec2 bend = corner(i), edge_middle = (bend + corner(i + 1)) * 0.5;
        // Step 0 just sets the starting point, between corners 0 and 1. Step 10 meets corner 0
        // again, one full turn later, so it rounds the top tip and ends where the path began.
        if (i == 0) c.moveTo(edge_middle.x, edge_middle.y);
        else c.quadraticCurveTo(bend.x, bend.y, edge_middle.x, edge_middle.y);
    }
    c.closePath();
}

// Draws two letters "z" that rise beside the star, grow and fade.
static void rising_zs(Ctx& c, double t, double star_y) {
    const auto kept = c.scoped_save();
    // The loop overwrites `globalAlpha`, so the caller's value is read first and multiplied in. A
    // fade that is already set then applies to the letters too.
    const double alpha = c.globalAlpha;
    c.fillStyle = VIOLET;
    c.textAlign = Align::center;
    for (const double cycle_offset : {0.0, 0.5}) {
        // Dividing by the rate turns a share of a cycle into time, which keeps the two letters
        // half a cycle apart. Change both 0.45s together.
        const double rise = repeating_phase(t + cycle_offset / 0.45 + 0.8, 0.45);
        // The sine is 0 at both ends of the cycle, so the jump back to the start can't be seen.
        c.globalAlpha = alpha * 0.95 * std::sin(rise * PI);
        c.font = Font(10 + 6 * rise, 700);
        c.fillText("z", 15 + 9 * rise, star_y - 12 - 22 * rise);
    }
}

void toes_night_light(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box);
    const Vec2 star = {0, foot - 28};
    if (!state.is_icon) light_spot(c, star, 44, 44, "#FFE496", 0.5 * lamp_brightness(state));
    state.draw_cached_part(c, "light", [=](Ctx& c) {
        soft_shadow(c, 0, foot, 17, 5, 0.2);
        const auto base = [=](Ctx& c) {
            c.moveTo(-14, foot);
            c.bezierCurveTo(-14, foot - 9, -8, foot - 12, 0, foot - 12);
            c.bezierCurveTo(8, foot - 12, 14, foot - 9, 14, foot);
            c.quadraticCurveTo(0, foot + 4, -14, foot);
            c.closePath();
        };
        const auto highlight = [=](Ctx& c) { white_highlight(c, {-6, foot - 8}, 3.4, 1.5, 0.45, -0.4); };
        // The base reaches down to foot + 2, not foot + 4: a quadratic curve gets halfway to its
        // control point.
        cel(c, base, VIOLET, foot - 12, foot + 2, 1.6, highlight);
        cel_disc(c, {0, foot - 4}, 2.3, CREAM, 1.1);  // the switch
        cel(c, [=](Ctx& c) { rounded_star_path(c, star, 22); }, "#FFE595", star.y - 21, star.y + 18, 1.7);
        sleeping_face(c, star, 6);
    });
    rising_zs(c, state.t, star.y);
}

// ---- sleepy moon with a nightcap, on a stand

static void moon_stand(Ctx& c, double foot, double moon_y) {
    soft_shadow(c, 0, foot, 15, 4.6, 0.2);
    cel_oval(c, {0, foot - 3}, 13, 5, PINE, 1.5);
    // The pole ends at foot - 3, the middle of the base. Its top is 13 below the moon's middle,
    // inside the radius of 18, so the moon drawn afterwards hides the end.
    cel_box(c, {-2.2, moon_y + 13, 4.4, foot - moon_y - 16}, 2, PINE, 1.4);
    for (const double up : {9.0, 14.0}) cel_oval(c, {0, foot - up}, 3.4, 2, mix(PINE, INK, 0.12), 1.1);
}

static void crescent_moon(Ctx& c, Vec2 moon) {
    const auto crescent = [=](Ctx& c) {  // open to the right
        c.arc(moon.x, moon.y, 18, 0.3 * PI, 1.66 * PI);
        // The inner edge runs from the arc's end back to its start, 0.3 * PI on a radius of 18,
        // which is (10.6, 14.6). A new radius or angle needs new numbers here.
        c.bezierCurveTo(moon.x - 4, moon.y - 8, moon.x - 4, moon.y + 8, moon.x + 10.6, moon.y + 14.6);
        c.closePath();
    };
    const auto craters = [=](Ctx& c) {
        fill_disc(c, "rgba(240,180,80,.35)", moon + Vec2{-12, 9}, 2.6);
        fill_disc(c, "rgba(240,180,80,.35)", moon + Vec2{-1, 14}, 1.8);
    };
    cel(c, crescent, "#FFE9A8", moon.y - 18, moon.y + 18, 1.7, craters);

    // closed eye, cheek, smile
    line(c, INK, 1.3, {moon + Vec2{-9, -3}, moon + Vec2{-6.4, 0.6}, moon + Vec2{-3.8, -3}});
    fill_oval(c, BLUSH, moon + Vec2{-9, 3}, 2.4, 1.5);
    line(c, INK, 1.1, {moon + Vec2{-5.6, 4.4}, moon + Vec2{-4, 6}, moon + Vec2{-2, 5}});
}

// Draws the striped nightcap with its fluffy brim and pompom.
static void nightcap(Ctx& c, Vec2 moon) {
    const auto cap = [=](Ctx& c) {
        c.moveTo(moon.x - 13, moon.y - 14);
        c.bezierCurveTo(moon.x - 6, moon.y - 31, moon.x + 16, moon.y - 31, moon.x + 20, moon.y - 9);
        c.bezierCurveTo(moon.x + 14, moon.y - 17, moon.x + 10, moon.y - 17, moon.x + 7, moon.y - 16);
        c.closePath();
    };
    cel(c, cap, BLUE, moon.y - 28, moon.y - 9, 1.5, [=](Ctx& c) {
        for (const double x : {-1.0, 8.0, 16.0})
            line(c, white(0.7), 2.2, {{moon.x + x - 2, moon.y - 30}, {moon.x + x + 2, moon.y - 8}});
    });
    const auto kept = c.scoped_save();
    c.translate(moon.x - 3, moon.y - 15.5);
    c.rotate(-0.1);
    cel_box(c, {-12, -2.8, 24, 5.6}, 2.8, CREAM, 1.3);
    // Undoes the brim's tilt but keeps the shift, so the pompom lands at moon + (20.5, -7.5), by
    // the cap's tip at moon + (20, -9).
    c.rotate(0.1);
    cel(c, [](Ctx& c) { scalloped_path(c, {{23.5, 8}, 4.2, 4.2}, 8, 0.16); }, CREAM, 4, 12, 1.2);
}

void moon_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box);
    const Vec2 moon = {1, foot - 52};
    if (!state.is_icon) {
        const double brightness = lamp_brightness(state);
        light_spot(c, {0, foot - 1}, 32, 10, WARM_LIGHT, 0.35 * brightness);
        light_spot(c, moon, 40, 40, BULB_LIGHT, 0.5 * brightness);
    }
    state.draw_cached_part(c, "lamp", [=](Ctx& c) {
        moon_stand(c, foot, moon.y);
        crescent_moon(c, moon);
        nightcap(c, moon);
    });

    // a small star that rises from the moon and fades
    const double rise = repeating_phase(state.t, 0.4);
    // The fade is in the colour itself, so `globalAlpha` stays as it was.
    c.fillStyle = Colour("#FFF4C2").with_alpha(float(std::sin(rise * PI)));
    star(c, 20 + 5 * rise, moon.y - 14 - 14 * rise, 3.2);
}

// ---- desk lamp with ears, and a mug of something hot

static void desk_lamp_stand(Ctx& c, double foot) {
    soft_shadow(c, 2, foot, 20, 5, 0.2);
    cel_oval(c, {6, foot - 3}, 13, 5, MINT, 1.6);
    c.beginPath();
    polyline_path(c, {{7, foot - 5}, {15, foot - 30}, {0, foot - 47}});
    stroke_outlined(c, MINT, 3, 1.4);
    // Covers the bend of the arm, so it must share the polyline's middle point.
    cel_disc(c, {15, foot - 30}, 3.4, GOLD, 1.3);
}

// Draws the cone of light from the lampshade down to the floor.
static void light_cone(Ctx& c, double foot, double brightness) {
    // Fades to the same colour at alpha 0, so the light loses strength without changing hue. The
    // upper end has alpha 0.175 by day and 0.5 at night.
    const Colour bright = WARM_LIGHT.with_alpha(float(0.5 * brightness)), faded = WARM_LIGHT.with_alpha(0);
    c.fillStyle = vertical_gradient(foot - 46, foot + 1, {{0, bright}, {1, faded}});
    c.beginPath();
    // The two upper corners lie just inside the tilted shade, which is drawn later and hides them.
    // They have to move with the shade's position and angle.
    polyline_path(c, {{-15, foot - 45}, {-31, foot + 1}, {8, foot + 1}, {3, foot - 36}});
    c.closePath();
    c.fill();
}

// Draws the lampshade upright, with (0, 0) near its upper end.
static void lampshade(Ctx& c) {
    // Drawn before the shade, whose lower edge arches up to y = 12.25 in the middle and leaves the
    // front of this oval visible.
    cel_oval(c, {0, 15}, 12, 3.4, "#FFF4C2", 1.3);  // the light inside
    const auto shade = [](Ctx& c) {
        c.moveTo(-5, -3);
        c.quadraticCurveTo(0, -6, 5, -3);
        c.bezierCurveTo(10, 1, 12, 8, 12.5, 14.5);
        c.quadraticCurveTo(0, 10, -12.5, 14.5);
        c.bezierCurveTo(-12, 8, -10, 1, -5, -3);
        c.closePath();
    };
    cel(c, shade, MINT, -5, 15, 1.6);
    for (const double side : {-1.0, 1.0}) {
        const auto ear = [=](Ctx& c) {
            polyline_path(c, {{side * 8.5, 0.5}, {side * 10.5, -7}, {side * 3.5, -4}});
            c.closePath();
        };
        cel(c, ear, MINT, -7, 1, 1.3);
    }
}

static void mug_handle(Ctx& c, double foot) {
    c.beginPath();
    c.arc(-5.5, foot - 4.6, 2.8, -1.5, 1.5);
    stroke_outlined(c, CREAM, 1.3, 0.9);
}

static void mug(Ctx& c, double foot) {
    // The handle comes first so that the mug's side covers the open ends of its arc.
    mug_handle(c, foot);

    // The radii run clockwise from the top left. `4.` needs its point, because `std::array`
    // deduces one type from all its elements.
    const auto side = [=](Ctx& c) { c.roundRect(-16, foot - 10, 11, 11, std::array{1.5, 1.5, 4., 4.}); };
    cel(c, side, CREAM, foot - 10, foot + 1, 1.4);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, -10.5, foot - 6.6, 3);
}

// Draws a wisp of steam that curls, rises from the mug and fades.
static void mug_steam(Ctx& c, double t, double foot) {
    const double rise = repeating_phase(t, 0.6), curl = 1.6 * std::sin(6 * rise);
    const Colour steam = white(0.85 * std::sin(PI * rise));
    const Vec2 bottom = {-10, foot - 13}, top = {-10, foot - 23 - 6 * rise};
    // The two middle points sway in opposite directions, which makes the S shape. The bottom stays
    // put while the top climbs from foot - 23 to foot - 29, so the wisp stretches as it fades.
    line(c, steam, 1.5, {bottom, {-8 + curl, foot - 17 - 3 * rise}, {-12 - curl, foot - 19 - 4 * rise}, top});
}

// The stand and the shade are separate cached parts because the cone, which changes with the sky,
// lies between them. The mug comes after the cone and so stands in front of the light.
void desk_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box) + 1, brightness = lamp_brightness(state);
    if (!state.is_icon) light_spot(c, {-11, foot - 1}, 28, 9, WARM_LIGHT, 0.5 * brightness);
    state.draw_cached_part(c, "behind", [=](Ctx& c) { desk_lamp_stand(c, foot); });
    light_cone(c, foot, brightness);
    state.draw_cached_part(c, "shade", [=](Ctx& c) {
        const auto kept = c.scoped_save();
        c.translate(1, foot - 50);
        // Turns the shade clockwise, which swings its open end to the left, over the mug.
        c.rotate(0.55);
        lampshade(c);
    });
    state.draw_cached_part(c, "mug", [=](Ctx& c) { mug(c, foot); });
    mug_steam(c, state.t, foot);
}

// ---- garden lamp: a lantern on a post among flowers. The flame is at `light_y`.

// Draws the post with the plants around it, and the lantern's glass.
static void lantern_post(Ctx& c, double foot, double light_y) {
    soft_shadow(c, 0, foot, 15, 4.6, 0.2);
    cel_box(c, {-2.6, light_y + 10, 5.2, foot - light_y - 12}, 2, VIOLET, 1.4);
    cel_box(c, {-9, foot - 5.5, 18, 6.5}, 3, VIOLET, 1.5);

    struct Blade { double x, angle, length; };
    // The first element names `Blade` so that the type of the list can be deduced.
    for (const Blade& blade : {Blade{-9, -0.5, 9}, {-7, 0, 12}, {8, 0.1, 11}, {10, 0.6, 8}})
        leaf(c, {blade.x, foot + 1}, blade.angle, blade.length, 4, GREEN);
    blossom(c, {-10, foot - 12}, 4, 5, ROSE, BUTTER);
    blossom(c, {11, foot - 10}, 3.4, 5, CREAM, BUTTER, 0.4);

    const double top = light_y - 10, bottom = light_y + 12;
    cel_polygon(c, {{-11, top}, {11, top}, {8.5, bottom}, {-8.5, bottom}}, "#FFF0C0", 1.6);
}

// Draws a flame whose tip flickers.
static void flame(Ctx& c, double t, double light_y) {
    // Stays between -1 and 1, since the weights add up to 1. Mixing two speeds makes the flicker
    // less even than a single sine; the tip moves up to 0.8 sideways and 1 up or down.
    const double flicker = 0.6 * std::sin(7 * t) + 0.4 * std::sin(11 * t);
    c.fillStyle = "#F59B3C";
    c.beginPath();
    c.moveTo(-3.6, light_y + 4);
    c.quadraticCurveTo(-3, light_y - 1, 0.8 * flicker, light_y - 7 - flicker);
    c.quadraticCurveTo(3, light_y - 1, 3.6, light_y + 4);
    c.quadraticCurveTo(0, light_y + 8, -3.6, light_y + 4);
    c.fill();
    fill_oval(c, "#FFF4C2", {0, light_y + 3}, 1.7, 2.6);
}

// Draws the lantern's edges, its bottom and its roof.
static void lantern_frame(Ctx& c, double light_y) {
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        // Follows the slanted sides of the glass in `lantern_post`, from 11 to 8.5 wide on each
        // side, and covers their outline. Change both together.
        polyline_path(c, {{side * 10.6, light_y - 10}, {side * 8.3, light_y + 12}});
        stroke_outlined(c, VIOLET, 1.6, 1);
    }
    cel_box(c, {-10.5, light_y + 9.5, 21, 5}, 2.2, VIOLET, 1.4);
    const auto roof = [=](Ctx& c) {
        c.moveTo(-15, light_y - 9);
        c.quadraticCurveTo(-5, light_y - 13, 0, light_y - 23);
        c.quadraticCurveTo(5, light_y - 13, 15, light_y - 9);
        c.quadraticCurveTo(0, light_y - 6, -15, light_y - 9);
        c.closePath();
    };
    cel(c, roof, VIOLET, light_y - 23, light_y - 7, 1.6);
    cel_disc(c, {0, light_y - 24}, 2.8, GOLD, 1.2);
}

// Draws two fireflies, one on each side of the lantern. They fly in small circles and blink.
static void fireflies(Ctx& c, double t, double light_y, double brightness) {
    struct Firefly { double phase, side; };
    for (const Firefly& firefly : {Firefly{0, 1}, {2.1, -1}}) {
        // The distance from the middle stays between 14 and 24, so a firefly keeps to its side and
        // clear of the glass, which is 11 wide on each side.
        const double x = firefly.side * (19 + 5 * std::sin(1.3 * t + firefly.phase));
        const double y = light_y - 4 + 8 * std::cos(1.7 * t + firefly.phase);
        const double glow = 0.5 + 0.5 * std::sin(3 * t + 2 * firefly.phase);
        // The halo follows both the blink and the sky, while the body below is drawn at full
        // strength even when the glow is 0.
        light_spot(c, {x, y}, 8, 8, "#DFFF90", 0.7 * glow * brightness);
        fill_disc(c, "#8A9A4E", {x, y}, 1.9);
        fill_disc(c, mix("#DFE79A", "#FCFFD0", glow), {x, y}, 1.3);
    }
}

// The flame has to lie in front of the glass but behind the frame, so the lantern is split into
// two cached parts with the moving flame between them.
void garden_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = floor_y(box), light_y = foot - 52, brightness = lamp_brightness(state);
    if (!state.is_icon) {
        light_spot(c, {0, light_y}, 38, 38, BULB_LIGHT, 0.5 * brightness);
        light_spot(c, {0, foot}, 26, 8, WARM_LIGHT, 0.35 * brightness);
    }
    state.draw_cached_part(c, "post", [=](Ctx& c) { lantern_post(c, foot, light_y); });
    // Keeps a base of 0.5 so that the flame looks lit by day: about 0.62 then, and 0.85 at night.
    // Icons get this glow too.
    light_spot(c, {0, light_y + 1}, 11, 12, "#FFC04A", 0.5 + 0.35 * brightness);
    flame(c, state.t, light_y);
    state.draw_cached_part(c, "lantern", [=](Ctx& c) { lantern_frame(c, light_y); });

    const bool is_dusk = darkness(state.context.sky) >= 0.3;
    if (is_dusk) fireflies(c, state.t, light_y, brightness);
}

}  // namespace tuft::den
