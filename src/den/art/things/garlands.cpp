#include "den/art/things/garlands.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour CORD = mix(INK, CREAM, 0.32);

// A string between two pins, from one side of its cells to the other.
static Curve across(Ctx& c, const Box& box, const DrawState& state, double y, double sag) {
    const double half = box.w / 2 + 6;
    const Curve rope = hanging_curve({-half, y}, {half, y}, sag);
    state.draw_cached_part(c, "rope", [&](Ctx& c) {
        const Vec2 down{1.5, 4};
        cord(c, {rope.start + down, rope.c1 + down, rope.c2 + down, rope.end + down}, shadow_colour(0.13), 2);
        cord(c, rope, CORD, 1.4);
        for (const double side : {-1.0, 1.0}) nail(c, {side * half, y});
    });
    return rope;
}

// ---- from side to side

void racing_pennants(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour FLAGS[] = {PALETTE.mint_deep, BUTTER, BLUE, CORAL};
    const Curve rope = across(c, box, state, 12, 17);
    for (int i = 0; i < 9; i++) {
        const double q = (i + 0.5) / 9, slope = std::atan2(rope.direction(q).y, rope.direction(q).x);
        swinging(c, rope.at(q), 0.6 * slope + 0.08 * std::sin(2 * state.t + i + 1), [&] {
            state.draw_cached_part(c, "flag", [&](Ctx& c) {
                const auto hem = [](Ctx& c) { line(c, "rgba(255,255,255,.65)", 1.6, {{-6, 3}, {6, 3}}); };
                if (i != 4) return cel_polygon(c, {{-5.4, 0}, {5.4, 0}, {0, 17}}, FLAGS[(i < 4 ? i : i - 1) % 4], 1.3, hem);
                // the finish
                cel_polygon(c, {{-7, 0}, {7, 0}, {7, 20}, {0, 16}, {-7, 20}}, CREAM, 1.4, [](Ctx& c) {
                    for (int k = 0; k < 24; k++)
                        if ((k % 4 + k / 4) % 2) fill_box(c, PLUM, {-7 + 3.5 * (k % 4), 3.5 * (k / 4), 3.5, 3.5}, 0);
                });
            }, hash_of(i));
        });
    }
}

void pompom_garland(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour WOOL[] = {CORAL, MINT, BUTTER, LILAC, SKY, ROSE};
    const Curve rope = across(c, box, state, 10, 19);
    for (int i = 0; i < 8; i++) {
        const double r = i % 2 ? 6 : 7.4;
        const Vec2 at = rope.at((i + 0.5) / 8) + Vec2{0, r - 1 + 0.8 * std::sin(1.8 * state.t + i + 1)};
        swinging(c, at, 0, [&] {
            state.draw_cached_part(c, "pompom", [&](Ctx& c) {
                const Colour wool = WOOL[i % 6];
                cel(c, [&](Ctx& c) { scalloped_path(c, {{0, 0}, r, r}, 13, 0.15); }, wool, -r, r, 1.3, [&](Ctx& c) {
                    for (int k = 0; k < 16; k++) {  // threads, every which way
                        const double angle = 2.4 * k + i, far = 0.24 * std::sqrt(k) * r;
                        const Vec2 at{far * std::cos(angle), far * std::sin(angle)}, way{std::cos(3.7 * k), std::sin(3.7 * k)};
                        line(c, k % 3 ? mix(wool, "#FFFFFF", 0.55) : mix(wool, INK, 0.22), 1, {at, at + way * 2.6});
                    }
                });
            }, hash_of(i));
        });
    }
}

void fairy_lights(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour GLASS[] = {CORAL, BUTTER, BLUE, VIOLET, PALETTE.mint_deep};
    const double half = box.w / 2 + 8, strong = 0.5 + 0.5 * darkness(state.context.sky);
    const Curve wires[] = {hanging_curve({-half, 8}, {0, 8}, 17), hanging_curve({0, 8}, {half, 8}, 23)};
    state.draw_cached_part(c, "wires", [&](Ctx& c) {
        for (const Curve& wire : wires) {
            cord(c, wire, outline_colour("#8FC7A2"), 2.4);
            cord(c, wire, "#8FC7A2", 1.1);
            for (int i = 0; i < 4; i++) leaf(c, wire.at((i + 1) / 5.0), i % 2 ? 2.2 : -0.9, 6.4, 3.6, "#A7D9B4");  // ivy
            for (int i = 0; i < 5; i++) bulb(c, wire.at((i + 0.5) / 5), GLASS[(i + (&wire == wires ? 0 : 3)) % 5]);
        }
        for (const double x : {-half, 0.0, half}) nail(c, {x, 8});
    });
    for (int j = 0; j < 2; j++)
        for (int i = 0; i < 5; i++) bulb_light(c, wires[j].at((i + 0.5) / 5), strong * (0.55 + 0.45 * std::sin(2.4 * state.t + 1.9 * (2 * i + 1) + j)));
}

void ribbon_streamer(Ctx& c, const Box&, const DrawState& state) {
    struct Ribbon { double x, later, length; Colour silk; };
    constexpr Ribbon RIBBONS[] = {{-4, 3.9, 88, VIOLET}, {3.5, 1.3, 109, BLUE}, {-11, 0, 101, CORAL}, {11, 2.6, 96, BUTTER}};
    const double e = std::min(2.0, state.motion.excitement), kick = std::clamp(8 * state.motion.sway, -12.0, 12.0);
    fill_oval(c, shadow_colour(0.13), {2, 12}, 18, 3.4);
    for (const Ribbon& ribbon : RIBBONS) {
        const auto run = [&](double down) {
            for (int k = 0; k <= 12; k++) {
                const double q = k / 12.0, wave = std::sin(2.4 * state.t + 3.2 * state.motion.time_gained + ribbon.later + 4 * q);
                const Vec2 at{ribbon.x + wave * (4 + 6 * e) * q + kick * q * q, 9 + q * (ribbon.length - down)};
                k ? c.lineTo(at.x, at.y) : c.moveTo(at.x, at.y);
            }
        };
        c.beginPath();
        run(0);
        stroke_outlined(c, ribbon.silk, 4.4, 1.2);
        c.strokeStyle = "rgba(255,255,255,.5)";
        c.lineWidth = 1.2;
        c.beginPath();
        run(4);
        c.stroke();
    }
    state.draw_cached_part(c, "bar", [](Ctx& c) {
        cel_box(c, {-19, 3, 38, 7}, 3.5, GOLD, 1.5);
        for (const double side : {-1.0, 1.0}) cel_disc(c, {side * 19, 6.5}, 4, BUTTER, 1.3);
        for (const double side : {-1.0, 1.0}) cel_oval(c, {side * 6.5, 6}, 6.4, 4.4, ROSE, 1.3, 0.3 * side);
        cel_disc(c, {0, 6.5}, 3.4, CORAL, 1.3);
    });
}

// ---- from one nail

void prism_catcher(Ctx& c, const Box&, const DrawState& state) {
    constexpr Colour RAINBOW[] = {"#F09AA0", "#FFCF5E", "#8CD6B2", "#84C9F0", "#C0A0E4"};
    const double swing = 0.12 * std::sin(1.1 * state.t);
    if (!state.is_icon) {
        auto kept = c.scoped_save();
        c.translate(0, 44);
        c.rotate(3 * swing);
        state.draw_cached_part(c, "colours", [&](Ctx& c) {  // what the light makes of it, all over the wall
            for (int i = 0; i < 12; i++) {
                auto fleck = c.scoped_save();
                c.rotate(i * TAU / 12);
                c.translate(24 + 9 * (i % 3), 0);
                for (int k = 0; k < 3; k++) fill_box(c, RAINBOW[(i + k) % 5].with_alpha(0.6f), {-3.4 + 2.2 * k, -2.2, 2.3, 4.4}, 0.8);
            }
        });
    }
    state.draw_cached_part(c, "nail", [](Ctx& c) { nail(c, {0, 3}); });
    swinging(c, {0, 4}, swing, [&] {
        state.draw_cached_part(c, "crystal", [](Ctx& c) {
            line(c, THREAD, 1.2, {{0, 0}, {0, 24}});
            for (const auto& [y, r, bead] : {std::tuple{8.0, 2.6, CORAL}, {13.5, 3.2, BUTTER}, {19.5, 2.6, BLUE}}) cel_disc(c, {0, y}, r, bead, 1.1);
            const Vec2 top{0, 23}, left{-12, 38}, right{12, 38}, tip{0, 62}, l{-4.5, 38}, r{4.5, 38};
            cel_polygon(c, {top, right, tip, left}, "#E6DCF7", 1.7, [=](Ctx& c) {
                const auto facet = [&](Colour colour, std::initializer_list<Vec2> corners) {
                    c.fillStyle = colour;
                    c.beginPath();
                    polyline_path(c, corners);
                    c.fill();
                };
                facet("rgba(255,255,255,.85)", {top, left, l});
                facet("rgba(244,179,176,.65)", {top, l, r});
                facet("rgba(255,226,140,.6)", {top, r, right});
                facet("rgba(191,227,245,.9)", {left, l, tip});
                facet("rgba(255,255,255,.5)", {l, r, tip});
                facet("rgba(183,155,208,.7)", {r, right, tip});
            });
            for (const Vec2 p : {l, r}) {
                line(c, "rgba(122,90,150,.5)", 0.9, {top, p});
                line(c, "rgba(122,90,150,.5)", 0.9, {p, tip});
            }
            line(c, "rgba(122,90,150,.5)", 0.9, {left, right});
            c.fillStyle = "#FFFFFF";
            star(c, -8, 31, 3.4);
        });
    });
}

void cloud_mobile(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "nail", [](Ctx& c) { nail(c, {0, 3}); });
    swinging(c, {0, 3}, 0.04 * std::sin(1.1 * state.t), [&] {
        line(c, THREAD, 1.2, {{0, 0}, {0, 16}});
        struct Hung { double x, length, later; Colour water; };
        for (const Hung& hung : {Hung{-13, 20, 0, BLUE}, {0, 31, 1.3, PALETTE.mint_deep}, {13, 18, 2.6, VIOLET}})
            swinging(c, {hung.x, 32}, 0.12 * std::sin(1.6 * state.t + hung.later), [&] {
                line(c, THREAD, 1, {{0, 0}, {0, hung.length}});
                c.translate(0, hung.length);
                state.draw_cached_part(c, "drop", [&](Ctx& c) {
                    cel(c, [](Ctx& c) { drop_path(c, {0, 9}, 5); }, mix(hung.water, "#FFFFFF", 0.25), 0, 14, 1.3);
                    white_highlight(c, {-1.8, 7.6}, 1.1, 1.9, 0.8, 0.3);
                }, hash_of(hung.later));
            });
        state.draw_cached_part(c, "cloud", [](Ctx& c) {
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
        });
    });
}

void butterfly_mobile(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "nail", [](Ctx& c) { nail(c, {0, 3}); });
    swinging(c, {0, 3}, 0.032 * std::sin(1.1 * state.t), [&] {
        state.draw_cached_part(c, "hoop", [](Ctx& c) {
            for (const double side : {-1.0, 1.0}) line(c, THREAD, 1.1, {{0, 0}, {side * 17, 20}});
            c.beginPath();
            c.ellipse(0, 21, 18, 5, 0, 0, TAU);
            stroke_outlined(c, "#A7D9B4", 2.4, 1.1);
            for (int i = 0; i < 7; i++) {
                const double angle = i * TAU / 7 + 0.3;
                leaf(c, {18 * std::cos(angle), 21 + 5 * std::sin(angle)}, i % 2 ? 1.1 : -1.1, 6, 3.4, GREEN);
            }
        });
        struct Hung { double x, length, later; Colour wings; };
        for (const Hung& one : {Hung{-4.5, 39, 1.2, BUTTER}, {5, 17, 2.4, BLUE}, {-14.5, 14, 0, CORAL}, {14, 34, 3.6, VIOLET}})
            swinging(c, {one.x, 24}, 0, [&] {
                const Vec2 end{one.length * 0.15 * std::sin(1.5 * state.t + one.later), one.length};
                line(c, THREAD, 1, {{0, 0}, end});
                c.translate(end.x, end.y + 4);
                const double open = snapped(0.5 + 0.5 * std::abs(std::sin(4 * state.t + one.later)), 0.1);
                for (const double side : {-1.0, 1.0}) {
                    auto wing = c.scoped_save();
                    c.scale(side * open, 1);
                    state.draw_cached_part(c, "wings", [&](Ctx& c) {
                        cel_oval(c, {4, 3.8}, 3.9, 3.1, mix(one.wings, CREAM, 0.35), 1.1, 0.5);
                        cel_oval(c, {5.2, -2.6}, 5.6, 4.4, one.wings, 1.2, -0.5, [](Ctx& c) { fill_disc(c, "rgba(255,255,255,.75)", {6, -3}, 1.5); });
                    }, hash_of(one.later));
                }
                line(c, INK, 2, {{0, -4}, {0, 5}});
                for (const double side : {-1.0, 1.0}) line(c, INK, 0.8, {{0, -5}, {side * 2.4, -8.4}});
            });
    });
}

void disco_ball(Ctx& c, const Box&, const DrawState& state) {
    constexpr Colour TILES[] = {"#FFFFFF", LILAC, "#9AD4F2", "#F5A9AE", "#FFD97A"};
    constexpr double R = 16;
    const Vec2 middle{0, 42};
    for (int i = 0; i < 12 && !state.is_icon; i++) {
        const double angle = 0.52 * i + 0.4 * state.t, far = 26 + 7 * (i % 4);
        const Colour light = mix(TILES[i % 5], GOLD, i % 5 ? 0.0 : 0.3).with_alpha(float(0.65 + 0.3 * std::sin(3 * state.t + i)));
        fill_oval(c, light, {1.25 * far * std::cos(angle), middle.y + 0.9 * far * std::sin(angle)}, 3, 2.3, angle);
    }
    const int step = int(std::floor(2 * state.t)) % 5;  // its tiles turn past, all at once, twice a second
    state.draw_cached_part(c, "ball", [&](Ctx& c) {
        nail(c, {0, 3});
        line(c, outline_colour(ROSE), 2.8, {{0, 3}, {0, 24}});
        line(c, ROSE, 1.4, {{0, 3}, {0, 24}});
        cel_box(c, {-4.5, 21.5, 9, 6}, 2, GOLD, 1.3);
        cel_disc(c, middle, R, "#8F7AA8", 1.7);
        for (int j = -4; j <= 4; j++) {
            const double y = (R - 1) * std::sin(j * 0.345), wide = std::sqrt(std::max(0.0, (R - 1) * (R - 1) - y * y)), high = 4.2 * std::cos(j * 0.32);
            const int n = std::max(2, int(std::lround(wide / 2.3)));
            for (int i = 0; i < n; i++) {
                const double from = -wide * std::cos(i * PI / n), to = -wide * std::cos((i + 1) * PI / n);
                fill_box(c, TILES[std::abs(7 * i + 3 * j + step) % 5], {from + 0.35, middle.y + y - high / 2, to - from - 0.7, high}, 0.5);
            }
        }
        CanvasGradient round = c.createRadialGradient(-6, middle.y - 6, 1, 0, middle.y, R);
        round.addColorStop(0, "rgba(255,255,255,.6)");
        round.addColorStop(0.55, "rgba(255,255,255,0)");
        round.addColorStop(1, "rgba(90,50,110,.4)");
        c.fillStyle = round;
        fill_disc(c, middle, R - 0.5);
    }, hash_of(step));
    c.fillStyle = "#FFFFFF";
    star(c, -7, middle.y - 7, 2.8 + 1.2 * std::sin(4 * state.t));
}

}  // namespace tuft::den
