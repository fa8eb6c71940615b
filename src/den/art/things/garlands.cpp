/*
 * Paints wall decorations that hang from nails or a bar and move with `state.t`. The three
 * garlands span the box and hang their pieces along curves computed from its width, while the
 * other five use fixed coordinates around x = 0, with y growing downward. Still pieces go through
 * `draw_cached_part`, and movement is applied outside them by moving, turning or scaling the
 * canvas. A cached picture that differs between pieces or moments therefore gets a hash of the
 * value it depends on. Painting order matters throughout, as later pieces cover the ends of
 * threads, wires and ribbons.
 */
#include "den/art/things/garlands.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// Draws a string between two nails at the sides of the box, with its shadow on the wall. Returns the string's curve.
static Curve draw_string(Ctx& c, const Box& box, const DrawState& state, double y, double sag) {
    // The nails sit 6 units beyond each side of the box, so a box 100 wide has them at x = -56 and
    // 56.
    const double half_width = box.w / 2 + 6;
    // The curve is computed outside the cached part because the caller needs it in each frame to
    // place its flags or pompoms.
    const Curve string = hanging_curve({-half_width, y}, {half_width, y}, sag);
    state.draw_cached_part(c, "rope", [&](Ctx& c) {
        const Vec2 offset{1.5, 4};
        const Curve shadow = {string.start + offset, string.c1 + offset, string.c2 + offset, string.end + offset};
        cord(c, shadow, shadow_colour(0.13), 2);
        cord(c, string, mix(INK, CREAM, 0.32), 1.4);
        for (const double side : {-1.0, 1.0}) wall_nail(c, {side * half_width, y});
    });
    // Callers ask this curve for points by a fraction from 0 at the left nail to 1 at the right
    // one.
    return string;
}

// ---- racing pennant string: nine flags, with a chequered finish flag in the middle

static void pennant(Ctx& c, Colour cloth) {
    cel_polygon(c, {{-5.4, 0}, {5.4, 0}, {0, 17}}, cloth, 1.3, [](Ctx& c) {
        line(c, white(0.65), 1.6, {{-6, 3}, {6, 3}});
    });
}

// Four columns of 3.5 fill the width from -7 to 7 exactly. Six rows reach y = 21, just past the
// two lower points at 20.
static void finish_flag(Ctx& c) {
    constexpr double SQUARE = 3.5;
    cel_polygon(c, {{-7, 0}, {7, 0}, {7, 20}, {0, 16}, {-7, 20}}, CREAM, 1.4, [](Ctx& c) {
        // Only squares with an odd sum of column and row are painted. The cream cloth shows
        // through as the other half of the pattern.
        for (int row = 0; row < 6; row++)
            for (int column = 0; column < 4; column++)
                if ((column + row) % 2) fill_box(c, PLUM, {-7 + SQUARE * column, SQUARE * row, SQUARE, SQUARE}, 0);
    });
}

void racing_pennants(Ctx& c, const Box& box, const DrawState& state) {
    constexpr int FLAGS = 9, MIDDLE = FLAGS / 2;
    constexpr Colour CLOTHS[] = {PALETTE.mint_deep, BUTTER, BLUE, CORAL};
    const Curve string = draw_string(c, box, state, 12, 17);
    for (int i = 0; i < FLAGS; i++) {
        // The half step keeps flags away from the nails and centres the row: flag 0 sits at 0.056,
        // flag 4 at exactly 0.5 and flag 8 at 0.944.
        const double along = (i + 0.5) / FLAGS;
        const Vec2 direction = string.direction(along);
        const double slope = std::atan2(direction.y, direction.x);
        // A flag follows only 60% of the string's slope, so it leans with the string but still
        // seems to hang. The sine adds up to 0.08 radians, and `i` in its phase keeps neighbours
        // out of step.
        const double angle = 0.6 * slope + 0.08 * std::sin(2 * state.t + i + 1);
        const auto flag = [&](Ctx& c) {
            // Leaves the finish flag out of the count, so that the colours carry on across it:
            // flag 3 takes colour 3 and flag 5 counts as pennant 4, which wraps to colour 0.
            const int pennants_before = i < MIDDLE ? i : i - 1;
            if (i == MIDDLE) finish_flag(c);
            else pennant(c, CLOTHS[pennants_before % 4]);
        };
        // The flag's look depends on `i` alone, so its hash is enough to tell the pictures apart.
        // The changing angle stays out of the picture.
        swinging(c, string.at(along), angle, [&] { state.draw_cached_part(c, "flag", flag, hash_of(i)); });
    }
}

// ---- pompom garland

// Draws a pompom around (0, 0). Each `seed` gives a different arrangement of loose threads.
static void wool_pompom(Ctx& c, double r, Colour wool, int seed) {
    const auto loose_threads = [&](Ctx& c) {
        for (int k = 0; k < 16; k++) {
            // A turn of 2.4 radians per thread, with a distance that grows as the square root of
            // `k`, spreads the starts evenly over the disc. The last one, k = 15, lies at 0.93 r.
            // The seed only turns this spiral; the directions of the threads stay the same.
            const double angle = 2.4 * k + seed, distance = 0.24 * std::sqrt(k) * r;
            const Vec2 start{distance * std::cos(angle), distance * std::sin(angle)};
            const Vec2 direction{std::cos(3.7 * k), std::sin(3.7 * k)};
            // Threads 0, 3, 6 and so on are darker than the wool, the others lighter.
            const Colour thread = k % 3 ? mix(wool, "#FFFFFF", 0.55) : mix(wool, INK, 0.22);
            line(c, thread, 1, {start, start + direction * 2.6});
        }
    };
    cel(c, [&](Ctx& c) { scalloped_path(c, {{0, 0}, r, r}, 13, 0.15); }, wool, -r, r, 1.3, loose_threads);
}

void pompom_garland(Ctx& c, const Box& box, const DrawState& state) {
    constexpr int POMPOMS = 8;
    constexpr Colour WOOL[] = {CORAL, MINT, BUTTER, LILAC, SKY, ROSE};
    const Curve string = draw_string(c, box, state, 10, 19);
    for (int i = 0; i < POMPOMS; i++) {
        const double r = i % 2 ? 6 : 7.4, bob = 0.8 * std::sin(1.8 * state.t + i + 1);
        // The pompom's top stays between 1.8 and 0.2 units above the string while it bobs, so it
        // never comes loose from it. A bob larger than 1 would open a gap.
        const Vec2 middle = string.at((i + 0.5) / POMPOMS) + Vec2{0, r - 1 + bob};
        const auto pompom = [&](Ctx& c) { wool_pompom(c, r, WOOL[i % 6], i); };
        // Angle 0 means the pompom is only moved into place. Its radius, wool and seed all follow
        // from `i`, so one hash covers them.
        swinging(c, middle, 0, [&] { state.draw_cached_part(c, "pompom", pompom, hash_of(i)); });
    }
}

// ---- fairy lights: two wires side by side, with ivy and five bulbs each

void fairy_lights(Ctx& c, const Box& box, const DrawState& state) {
    constexpr int BULBS = 5;
    constexpr Colour GLASS[] = {CORAL, BUTTER, BLUE, VIOLET, PALETTE.mint_deep}, GREEN_WIRE = "#8FC7A2";
    const double half_width = box.w / 2 + 8;
    // Both wires end at the nail in the middle, (0, 8). The right one sags deeper, 23 against 17.
    const Curve wires[] = {hanging_curve({-half_width, 8}, {0, 8}, 17), hanging_curve({0, 8}, {half_width, 8}, 23)};
    state.draw_cached_part(c, "wires", [&](Ctx& c) {
        for (int wire = 0; wire < 2; wire++) {
            const Curve& curve = wires[wire];
            // The second wire starts three colours further on, with violet, so the two wires don't
            // repeat the same row.
            const int first_colour = 3 * wire;
            cord(c, curve, outline_colour(GREEN_WIRE), 2.4);
            cord(c, curve, GREEN_WIRE, 1.1);
            // Leaves sit at 0.2, 0.4, 0.6 and 0.8 of the wire, halfway between the bulbs at 0.1,
            // 0.3, 0.5, 0.7 and 0.9.
            for (int i = 0; i < 4; i++) leaf(c, curve.at((i + 1) / 5.0), i % 2 ? 2.2 : -0.9, 6.4, 3.6, "#A7D9B4");
            for (int i = 0; i < BULBS; i++) bulb(c, curve.at((i + 0.5) / BULBS), GLASS[(i + first_colour) % 5]);
        }
        // Painted last, so that the nails cover the ends of the wires.
        for (const double x : {-half_width, 0.0, half_width}) wall_nail(c, {x, 8});
    });

    // The glow has half its strength where the darkness is 0 and full strength where it is 1.
    const double brightness = 0.5 + 0.5 * darkness(state.context.sky);
    for (int wire = 0; wire < 2; wire++)
        for (int i = 0; i < BULBS; i++) {
            // Swings between 0.1 and 1, so a bulb dims but never goes out. Neighbouring bulbs are
            // 3.8 radians apart in phase, and `wire` shifts the second row by 1.
            const double twinkle = 0.55 + 0.45 * std::sin(2.4 * state.t + 1.9 * (2 * i + 1) + wire);
            // The glow is drawn in each frame over the cached bulbs. Its position must use the
            // same fraction as the bulb's, or the light would leave its glass.
            bulb_light(c, wires[wire].at((i + 0.5) / BULBS), brightness * twinkle);
        }
}

// ---- ribbon streamer: four ribbons that flutter below a bar

void ribbon_streamer(Ctx& c, const Box&, const DrawState& state) {
    struct Ribbon { double x, phase, length; Colour silk; };
    constexpr Ribbon RIBBONS[] = {
        {-4, 3.9, 88, VIOLET}, {3.5, 1.3, 109, BLUE}, {-11, 0, 101, CORAL}, {11, 2.6, 96, BUTTER},
    };
    // The cap limits the flutter at the lower end to 4 + 6 * 2 = 16 units to each side.
    const double excitement = std::min(2.0, state.motion.excitement);
    const double push = std::clamp(8 * state.motion.sway, -12.0, 12.0);  // sideways offset of the lower ends
    fill_oval(c, shadow_colour(0.13), {2, 12}, 18, 3.4);
    for (const Ribbon& ribbon : RIBBONS) {
        // Adds the wavy line down the middle of the ribbon to the path. It ends `shortened_by` units above the ribbon's
        // end.
        const auto add_wave = [&](double shortened_by) {
            for (int k = 0; k <= 12; k++) {
                const double down = k / 12.0;  // 0 at the bar, 1 at the lower end
                // Gained time is added to the phase instead of changing the speed of `state.t`.
                // The term `4 * down` puts the lower end 4 radians ahead of the bar, which gives
                // the ribbon its waves.
                const double wave = std::sin(2.4 * state.t + 3.2 * state.motion.time_gained + ribbon.phase + 4 * down);
                // Both offsets are 0 at the bar, so the ribbon stays attached. Squaring `down`
                // bends it rather than tilting it: a push of 12 moves the middle by 3 and the end
                // by 12.
                const double x = ribbon.x + wave * (4 + 6 * excitement) * down + push * down * down;
                const double y = 9 + down * (ribbon.length - shortened_by);
                if (k == 0) c.moveTo(x, y);
                else c.lineTo(x, y);
            }
        };
        c.beginPath();
        add_wave(0);
        stroke_outlined(c, ribbon.silk, 4.4, 1.2);
        c.strokeStyle = white(0.5);  // a sheen along its middle
        c.lineWidth = 1.2;
        c.beginPath();
        // The sheen follows the same wave but stops 4 units before the silk does.
        add_wave(4);
        c.stroke();
    }
    // The bar covers y = 3 to 10 and is painted after the ribbons, which start at y = 9, so it
    // hides their upper ends.
    state.draw_cached_part(c, "bar", [](Ctx& c) {
        cel_box(c, {-19, 3, 38, 7}, 3.5, GOLD, 1.5);
        for (const double side : {-1.0, 1.0}) cel_disc(c, {side * 19, 6.5}, 4, BUTTER, 1.3);
        // a bow
        for (const double side : {-1.0, 1.0}) cel_oval(c, {side * 6.5, 6}, 6.4, 4.4, ROSE, 1.3, 0.3 * side);
        cel_disc(c, {0, 6.5}, 3.4, CORAL, 1.3);
    });
}

// ---- rainbow sun-catcher: a crystal that throws spots of coloured light on the wall

// Draws twelve small rainbows in a ring around (0, 0).
static void rainbow_spots(Ctx& c) {
    constexpr Colour RAINBOW[] = {"#F09AA0", "#FFCF5E", "#8CD6B2", "#84C9F0", "#C0A0E4"};
    for (int i = 0; i < 12; i++) {
        // Restores the canvas after each rainbow. Without it the turns and shifts would add up
        // from one to the next.
        const auto kept = c.scoped_save();
        c.rotate(i * TAU / 12);
        // The distances cycle through 24, 33 and 42, which loosens the ring.
        c.translate(24 + 9 * (i % 3), 0);
        for (int k = 0; k < 3; k++) {
            const Colour stripe = RAINBOW[(i + k) % 5].with_alpha(0.6f);
            // Stripes are 2.3 wide but only 2.2 apart, so they overlap slightly and leave no gap.
            fill_box(c, stripe, {-3.4 + 2.2 * k, -2.2, 2.3, 4.4}, 0.8);
        }
    }
}

// Draws the cut crystal. Three facets meet at its top, and three at its tip. The two groups share an edge where the
// crystal is widest.
static void crystal(Ctx& c) {
    const Vec2 top{0, 23}, left{-12, 38}, right{12, 38}, tip{0, 62};
    const Vec2 inner_left{-4.5, 38}, inner_right{4.5, 38};  // corners of the two facets in the middle
    const auto facet = [&](Ctx& c, Colour colour, std::initializer_list<Vec2> corners) {
        c.fillStyle = colour;
        c.beginPath();
        polyline_path(c, corners);
        c.fill();
    };
    cel_polygon(c, {top, right, tip, left}, "#E6DCF7", 1.7, [&](Ctx& c) {
        facet(c, white(0.85), {top, left, inner_left});
        facet(c, "rgba(244,179,176,.65)", {top, inner_left, inner_right});
        facet(c, "rgba(255,226,140,.6)", {top, inner_right, right});
        facet(c, "rgba(191,227,245,.9)", {left, inner_left, tip});
        facet(c, white(0.5), {inner_left, inner_right, tip});
        facet(c, "rgba(183,155,208,.7)", {inner_right, right, tip});
    });
    constexpr Colour EDGE = "rgba(122,90,150,.5)";
    for (const Vec2 corner : {inner_left, inner_right}) {
        line(c, EDGE, 0.9, {top, corner});
        line(c, EDGE, 0.9, {corner, tip});
    }
    line(c, EDGE, 0.9, {left, right});
    c.fillStyle = "#FFFFFF";  // a glint
    star(c, -8, 31, 3.4);
}

void prism_catcher(Ctx& c, const Box&, const DrawState& state) {
    const double swing = 0.12 * std::sin(1.1 * state.t);
    // The spots reach about 45 units from their centre, far beyond the crystal. An icon is drawn
    // without them.
    if (!state.is_icon) {
        const auto kept = c.scoped_save();
        c.translate(0, 44);
        // The spots turn three times as far as the crystal, up to 0.36 radians.
        c.rotate(3 * swing);
        state.draw_cached_part(c, "colours", rainbow_spots);
    }
    // Kept outside `swinging`, so the nail stands still.
    state.draw_cached_part(c, "nail", [](Ctx& c) { wall_nail(c, {0, 3}); });
    swinging(c, {0, 4}, swing, [&] {
        state.draw_cached_part(c, "crystal", [](Ctx& c) {
            // The thread runs to y = 24, past the crystal's top at 23. The crystal is painted over
            // its end.
            line(c, THREAD, 1.2, {{0, 0}, {0, 24}});
            cel_disc(c, {0, 8}, 2.6, CORAL, 1.1);
            cel_disc(c, {0, 13.5}, 3.2, BUTTER, 1.1);
            cel_disc(c, {0, 19.5}, 2.6, BLUE, 1.1);
            crystal(c);
        });
    });
}

// ---- rain cloud mobile: a sleeping cloud with three drops on threads

static void sleeping_cloud(Ctx& c) {
    const auto cloud = [](Ctx& c) {
        c.moveTo(-17, 37);
        c.bezierCurveTo(-28, 37, -27, 22, -17, 23);
        c.bezierCurveTo(-16, 10, 3, 9, 6, 17);
        c.bezierCurveTo(16, 12, 22, 20, 19, 24);
        c.bezierCurveTo(28, 25, 26, 37, 17, 37);
        c.closePath();
    };
    cel(c, cloud, "#FFFFFF", 12, 37, 1.6);
    sleeping_face(c, {0, 26.5}, 6);
}

void cloud_mobile(Ctx& c, const Box&, const DrawState& state) {
    struct Drop { double x, thread_length, phase; Colour water; };
    // The phases must differ from each other, as they also serve as the hash for the cached drops.
    constexpr Drop DROPS[] = {{-13, 20, 0, BLUE}, {0, 31, 1.3, PALETTE.mint_deep}, {13, 18, 2.6, VIOLET}};
    state.draw_cached_part(c, "nail", [](Ctx& c) { wall_nail(c, {0, 3}); });
    swinging(c, {0, 3}, 0.04 * std::sin(1.1 * state.t), [&] {
        line(c, THREAD, 1.2, {{0, 0}, {0, 16}});
        // The drops swing inside the cloud's own swing, so both movements add up. Their threads
        // start at y = 32, behind the cloud, which is painted afterwards and reaches down to 37.
        for (const Drop& drop : DROPS)
            swinging(c, {drop.x, 32}, 0.12 * std::sin(1.6 * state.t + drop.phase), [&] {
                line(c, THREAD, 1, {{0, 0}, {0, drop.thread_length}});
                // Moves the origin to the end of the thread, so one drop picture fits any thread
                // length.
                c.translate(0, drop.thread_length);
                state.draw_cached_part(c, "drop", [&](Ctx& c) {
                    cel(c, [](Ctx& c) { drop_path(c, {0, 9}, 5); }, mix(drop.water, "#FFFFFF", 0.25), 0, 14, 1.3);
                    white_highlight(c, {-1.8, 7.6}, 1.1, 1.9, 0.8, 0.3);
                }, hash_of(drop.phase));
            });
        state.draw_cached_part(c, "cloud", sleeping_cloud);
    });
}

// ---- butterfly mobile: four butterflies on threads below a hoop

static void leafy_hoop(Ctx& c) {
    for (const double side : {-1.0, 1.0}) line(c, THREAD, 1.1, {{0, 0}, {side * 17, 20}});
    c.beginPath();
    c.ellipse(0, 21, 18, 5, 0, 0, TAU);
    stroke_outlined(c, "#A7D9B4", 2.4, 1.1);
    for (int i = 0; i < 7; i++) {
        const double angle = i * TAU / 7 + 0.3;
        leaf(c, {18 * std::cos(angle), 21 + 5 * std::sin(angle)}, i % 2 ? 1.1 : -1.1, 6, 3.4, GREEN);
    }
}

// Draws the two right wings of a butterfly whose body is at (0, 0).
static void right_wings(Ctx& c, Colour colour) {
    cel_oval(c, {4, 3.8}, 3.9, 3.1, mix(colour, CREAM, 0.35), 1.1, 0.5);
    cel_oval(c, {5.2, -2.6}, 5.6, 4.4, colour, 1.2, -0.5, [](Ctx& c) {
        fill_disc(c, white(0.75), {6, -3}, 1.5);
    });
}

void butterfly_mobile(Ctx& c, const Box&, const DrawState& state) {
    struct Butterfly { double x, thread_length, phase; Colour wings; };
    constexpr Butterfly BUTTERFLIES[] = {
        {-4.5, 39, 1.2, BUTTER}, {5, 17, 2.4, BLUE}, {-14.5, 14, 0, CORAL}, {14, 34, 3.6, VIOLET},
    };
    state.draw_cached_part(c, "nail", [](Ctx& c) { wall_nail(c, {0, 3}); });
    swinging(c, {0, 3}, 0.032 * std::sin(1.1 * state.t), [&] {
        state.draw_cached_part(c, "hoop", leafy_hoop);
        for (const Butterfly& butterfly : BUTTERFLIES)
            swinging(c, {butterfly.x, 24}, 0, [&] {
                // The drift grows with the thread's length, so all threads lean equally far: a
                // thread of 39 moves by up to 5.85, one of 14 by up to 2.1.
                const double drift = butterfly.thread_length * 0.15 * std::sin(1.5 * state.t + butterfly.phase);
                const Vec2 thread_end{drift, butterfly.thread_length};
                line(c, THREAD, 1, {{0, 0}, thread_end});
                // The body's upper end is at y = -4, so a shift of 4 puts it exactly at the end of
                // the thread.
                c.translate(thread_end.x, thread_end.y + 4);

                // Flapping makes the wings narrower. Their width is rounded to steps of 0.1, so that a few cached
                // pictures are enough.
                const double open = snapped(0.5 + 0.5 * std::abs(std::sin(4 * state.t + butterfly.phase)), 0.1);
                for (const double side : {-1.0, 1.0}) {
                    const auto kept = c.scoped_save();
                    // A negative scale mirrors the right wings into the left ones. The body is
                    // drawn after the canvas is restored, so flapping doesn't squeeze it.
                    c.scale(side * open, 1);
                    const auto wings = [&](Ctx& c) { right_wings(c, butterfly.wings); };
                    state.draw_cached_part(c, "wings", wings, hash_of(butterfly.phase));
                }
                // body and feelers
                line(c, INK, 2, {{0, -4}, {0, 5}});
                for (const double side : {-1.0, 1.0}) line(c, INK, 0.8, {{0, -5}, {side * 2.4, -8.4}});
            });
    });
}

// ---- disco ball

static constexpr Colour TILES[] = {"#FFFFFF", LILAC, "#9AD4F2", "#F5A9AE", "#FFD97A"};

// Draws twelve spots of light that circle over the wall.
static void disco_lights(Ctx& c, double t, Vec2 ball) {
    for (int i = 0; i < 12; i++) {
        // Twelve steps of 0.52 make 6.24, almost a full turn. The distances cycle through 26, 33,
        // 40 and 47.
        const double angle = 0.52 * i + 0.4 * t, distance = 26 + 7 * (i % 4);
        const bool is_white = i % 5 == 0;
        const double gold_share = is_white ? 0.3 : 0.0;  // plain white can't be seen on a pale wall
        const double alpha = 0.65 + 0.3 * std::sin(3 * t + i);
        const Colour light = mix(TILES[i % 5], GOLD, gold_share).with_alpha(float(alpha));
        const Vec2 spot = {1.25 * distance * std::cos(angle), ball.y + 0.9 * distance * std::sin(angle)};
        fill_oval(c, light, spot, 3, 2.3, angle);
    }
}

// Draws the mirror tiles of a ball with radius r. They get narrower toward the ball's left and right edge. `step`
// shifts their colours, which makes the ball seem to turn.
static void mirror_tiles(Ctx& c, Vec2 ball, double r, int step) {
    for (int row = -4; row <= 4; row++) {
        // Rows are spaced as on a sphere seen from the side, so they crowd together and get
        // flatter toward the top and bottom. Heights go from 4.2 in the middle to about 1.2 in the
        // outermost rows.
        const double y = r * std::sin(row * 0.345), height = 4.2 * std::cos(row * 0.32);
        // `max` keeps the root defined if the difference falls below 0.
        const double row_half_width = std::sqrt(std::max(0.0, r * r - y * y));
        const int tiles = std::max(2, int(std::lround(row_half_width / 2.3)));
        for (int i = 0; i < tiles; i++) {
            // Equal angles around the ball, projected to the front. With r = 15 the middle row has
            // 7 tiles: the outermost are about 1.5 wide before the gap, the middle one about 6.7.
            const double left = -row_half_width * std::cos(i * PI / tiles);
            const double right = -row_half_width * std::cos((i + 1) * PI / tiles);
            // `abs` is needed because upper rows have negative numbers: row -4 with i = 0 and step
            // 0 gives -12, and its remainder would be a negative index.
            const Colour colour = TILES[std::abs(7 * i + 3 * row + step) % 5];
            fill_box(c, colour, {left + 0.35, ball.y + y - height / 2, right - left - 0.7, height}, 0.5);
        }
    }
}

void disco_ball(Ctx& c, const Box&, const DrawState& state) {
    constexpr double R = 16;
    constexpr Vec2 BALL{0, 42};
    if (!state.is_icon) disco_lights(c, state.t, BALL);

    // The step runs from 0 to 4, so five cached pictures are enough. At t = 2.6 it is 5 % 5 = 0
    // again.
    const int step = int(std::floor(2 * state.t)) % 5;  // changes twice a second
    state.draw_cached_part(c, "ball", [&](Ctx& c) {
        wall_nail(c, {0, 3});
        line(c, outline_colour(ROSE), 2.8, {{0, 3}, {0, 24}});
        line(c, ROSE, 1.4, {{0, 3}, {0, 24}});
        cel_box(c, {-4.5, 21.5, 9, 6}, 2, GOLD, 1.3);
        cel_disc(c, BALL, R, "#8F7AA8", 1.7);
        mirror_tiles(c, BALL, R - 1, step);
        // light at the upper left, shade at the edge
        CanvasGradient shading = c.createRadialGradient(-6, BALL.y - 6, 1, 0, BALL.y, R);
        shading.addColorStop(0, white(0.6));
        shading.addColorStop(0.55, white(0));
        shading.addColorStop(1, "rgba(90,50,110,.4)");
        c.fillStyle = shading;
        fill_disc(c, BALL, R - 0.5);
    }, hash_of(step));
    // The glint changes size in each frame, between 1.6 and 4, so it stays out of the cached ball.
    c.fillStyle = "#FFFFFF";
    star(c, -7, BALL.y - 7, 2.8 + 1.2 * std::sin(4 * state.t));
}

}  // namespace tuft::den
