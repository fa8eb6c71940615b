#include "den/art/things/beds.h"

#include <algorithm>
#include <vector>

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour CARDBOARD = "#E6AE7A";

void bed_basket(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rim = {{0, 9 - box.d}, box.w / 2 - 6, 16};
    const bool plain = state.context.options.plain;
    round_bed(c, state, {.rim = rim, .depth = 15, .colour = WILLOW, .cushion = PALETTE.rose,
        .on_front = [&](Ctx& c) { if (!plain) wicker(c, rim, 15, WILLOW); },
        .on_cushion = [&](Ctx& c) {
            if (plain) return;
            for (const Vec2 at : {Vec2{-24, -5}, {-8, 4}, {8, -6}, {24, 3}, {-26, 6}, {30, -4}}) paw_print(c, rim.at + at, 3.2, "rgba(255,246,236,.6)", 0.3 * at.y / 5);
        }});
    if (!plain) {  // its name tag
        cel_box(c, {-9, -17, 18, 11}, 3, PALETTE.cream, 1.2);
        c.fillStyle = PALETTE.rose_deep;
        heart(c, 0, -14, 3.4);
    }
}

// Gathers around a button, in the middle of something stuffed.
static void button(Ctx& c, Vec2 at, double far, Colour cloth) {
    for (int i = 0; i < 6; i++) {
        const double turned = i * TAU / 6 + 0.3;
        line(c, mix(cloth, INK, 0.25), 1.1, {at, at + Vec2{far * std::cos(turned), 0.5 * far * std::sin(turned)}});
    }
    cel_disc(c, at, 2.6, PALETTE.butter, 1.1);
}

void cushion(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = PALETTE.lilac_deep;
    const double soft = dent(state), half = box.w / 2 + 2;
    soft_shadow(c, 0, -8, half + 5, 8, 0.2);
    for (const double side : {-1.0, 1.0})
        for (const double y : {-36.0, -10.0}) {
            const Vec2 knot = {side * (half + 0.5), y};
            for (const double turned : {-0.5, 0.0, 0.5}) line(c, PALETTE.butter_deep, 1.6, {knot, knot + Vec2{side * (4.5 - 2 * std::abs(turned)), 4 + 3 * turned}});
            cel_disc(c, knot, 2.4, PALETTE.butter, 1.1);
        }
    cel(c, [&](Ctx& c) { pillow_path(c, {-half, -36, 2 * half, 26}); }, CLOTH, -40, -4, 1.7, [&](Ctx& c) {
        stitches(c, [&](Ctx& c) { pillow_path(c, {-half + 5, -32.5, 2 * half - 10, 17}); }, mix(CLOTH, "#FFFFFF", 0.5));
        white_highlight(c, {-10, -34 + soft}, 11, 2.6, 0.35);
        dent_shade(c, {0, -22 + soft}, half - 3, 10, soft);
    });
    button(c, {0, -24 + 2 * soft}, 8, CLOTH);
    state.draw_sitter(c);
}

void bed_pouffe(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = PALETTE.rose, SIDE = mix(CLOTH, PALETTE.rose_deep, 0.5);
    const double soft = dent(state), rx = box.w / 2 + 2;
    const Oval top = {{0, -28 + 1.5 * soft}, rx, 12}, floor = {{0, -15}, rx - 2, 11};
    soft_shadow(c, 0, -10, rx + 5, 9, 0.2);
    const double out = 4 + 3 * soft;  // its sides bulge, the more the Fip presses down
    const auto sides = [&](Ctx& c) {
        c.moveTo(-rx, top.at.y);
        c.quadraticCurveTo(-rx - out, -20, -floor.rx, floor.at.y);
        c.ellipse(0, floor.at.y, floor.rx, floor.ry, 0, PI, 0, true);
        c.quadraticCurveTo(rx + out, -20, rx, top.at.y);
        c.closePath();
    };
    cel(c, sides, SIDE, top.at.y, -4, 1.7, [&](Ctx& c) {
        for (int i = -4; i <= 4; i++) {
            const double x = rx * std::sin(0.36 * i), y = std::sqrt(1 - x * x / rx / rx), bulge = x * (1 + out / rx);
            line(c, mix(SIDE, INK, 0.2), 1.2, {{x, top.at.y + 12 * y}, {bulge, -19 + 11 * y}, {0.93 * x, -14 + 11 * y}});
            line(c, "rgba(255,246,236,.4)", 1.3, {{x - 2.4, top.at.y + 12 * y}, {bulge - 2.4, -20 + 11 * y}, {0.93 * x - 2, -17 + 11 * y}});
        }
    });
    cel_oval(c, top.at, top.rx, top.ry, CLOTH, 1.6, 0, [&](Ctx& c) {
        white_highlight(c, top.at - Vec2{9, 5}, 10, 2.6);
        dent_shade(c, top.at + Vec2{0, 1 + soft}, rx - 5, 9, soft);
    });
    button(c, top.at + Vec2{0, soft}, 11, CLOTH);
    state.draw_sitter(c);
}

void bed_cave(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour FELT = "#CDB3E3";
    const double half = box.w / 2 + 7.5, door = 25.5;
    soft_shadow(c, 0, -10, half + 4, 8, 0.2);
    // Two ears make it look back at whoever looks for the Fip.
    for (const double side : {-1.0, 1.0}) {
        const auto ear = [&](double k) {
            return [=](Ctx& c) {
                const Vec2 at = {side * 14.5, -62};
                c.moveTo(at.x + side * 8 * k, at.y + 6 * k);
                c.quadraticCurveTo(at.x + side * 9 * k, at.y - 8 * k, at.x + side * 6 * k, at.y - 11 * k);
                c.quadraticCurveTo(at.x - side * 4 * k, at.y - 8 * k, at.x - side * 8 * k, at.y + 2 * k);
                c.closePath();
            };
        };
        cel(c, ear(1), FELT, -73, -56, 1.6);
        cel(c, ear(0.55), PALETTE.rose, -68, -59, 1);
    }
    cel_oval(c, {0, -27}, half - 3, 20, mix(FELT, INK, 0.66), 1.5);  // the dark inside
    state.draw_sitter(c);

    const auto over = [&](Ctx& c, double in) {  // from the left foot over the top to the right one
        c.moveTo(-half + in, -17);
        c.bezierCurveTo(-half + in, -54, -20, -67 + in, 0, -67 + in);
        c.bezierCurveTo(20, -67 + in, half - in, -54, half - in, -17);
    };
    const auto arch = [&](Ctx& c, double r) {
        c.lineTo(r, -12);
        c.lineTo(r, -24);
        c.bezierCurveTo(r, -24 - 1.25 * r, -r, -24 - 1.25 * r, -r, -24);
        c.lineTo(-r, -12);
    };
    cel(c, [&](Ctx& c) { over(c, 0); c.lineTo(half, -12); arch(c, door); c.lineTo(-half, -12); c.closePath(); }, FELT, -66, -10, 1.8, [&](Ctx& c) {
        stitches(c, [&](Ctx& c) { over(c, 4); }, "rgba(255,246,236,.6)", 1.2);
        c.fillStyle = "rgba(255,246,236,.9)";
        star(c, -17, -49, 2.6);
        star(c, 15, -52, 2.2);
        star(c, -24, -33, 1.7);
        star(c, 24.5, -37, 2);
    });
    c.beginPath();
    c.moveTo(door, -12);
    arch(c, door);
    stroke_outlined(c, mix(FELT, PALETTE.cream, 0.5), 3, 1.3);
    cel_box(c, {-half - 1, -17, 2 * half + 2, 10}, 5, PALETTE.rose, 1.6, [&](Ctx& c) { white_highlight(c, {-12, -14.5}, 12, 1.3); });
}

// A towel, folded into the basket.
static void towel(Ctx& c, Vec2 at, double rx, double ry, double turned, Colour cloth) {
    cel_oval(c, at, rx, ry, cloth, 1.4, turned, [&](Ctx& c) {
        for (const double k : {-0.62, -0.5, 0.5}) line(c, "rgba(255,255,255,.75)", 1.6, {{at.x + k * rx - 2, at.y - ry - 2}, {at.x + k * rx + 3, at.y + ry + 2}});
        white_highlight(c, at - Vec2{0.1 * rx, 0.45 * ry}, 0.3 * rx, 1.6);
    });
}

void bed_laundry(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour WHITE = "#FFF1DE";
    const Oval rim = {{0, 8 - box.d}, box.w / 2 - 7, 15};
    round_bed(c, state, {.rim = rim, .depth = 18, .colour = WHITE, .cushion = PALETTE.sky,
        .on_front = [&](Ctx& c) {
            for (int row = 0; row < 2; row++)
                for (int i = -5; i <= 5; i++) {
                    const double x = rim.rx * std::sin(0.26 * i + (row ? 0.13 : 0)), down = 15 * std::sqrt(std::max(0.0, 1 - x * x / rim.rx / rim.rx));
                    fill_box(c, mix(WHITE, "#B98A6A", 0.5), {x - 2.6, rim.at.y + down + 5 + 6.5 * row, 5.2, 3.6}, 1.7);
                }
        },
        .inside = [&](Ctx& c) {
            towel(c, rim.at + Vec2{-14, 0}, 21, 10, -0.12, PALETTE.sky);
            towel(c, rim.at + Vec2{15, 1}, 21, 10, 0.1, PALETTE.butter);
            dent_shade(c, rim.at + Vec2{0, 3}, 26, 8, dent(state));
        }});
    // One sock got away.
    const double x = 17, y = -24;
    const auto sock = [=](Ctx& c) {
        c.moveTo(x, y - 3);
        c.lineTo(x + 9, y - 4);
        c.lineTo(x + 9.5, y + 7);
        c.bezierCurveTo(x + 13, y + 9, x + 17, y + 10, x + 16, y + 14);
        c.bezierCurveTo(x + 14, y + 18, x + 3, y + 16, x + 1, y + 12);
        c.closePath();
    };
    cel(c, sock, PALETTE.rose, y - 4, y + 17, 1.4, [=](Ctx& c) {
        c.fillStyle = PALETTE.cream;
        c.fillRect(x - 1, y - 0.5, 12, 2.4);
        c.fillRect(x - 1, y + 4, 12, 2);
        fill_oval(c, PALETTE.rose_deep, {x + 15, y + 13}, 3.5, 4);
    });
}

// ---- the old jumper. Its marks keep inside their parts by themselves: cutting so many of them would take long.

struct Wool {
    Colour knitted, rib, seam, lit;
    explicit Wool(Colour top)
        : knitted(mix(top, PALETTE.cream, 0.28)), rib(mix(knitted, PALETTE.cream, 0.62)), seam(mix(knitted, INK, 0.12)), lit(mix(knitted, "#FFFFFF", 0.28)) {}
};

// A small v, as wool is knitted, with its point where `at` is.
static void stitch(std::vector<Vec2>& lines, Vec2 at, Vec2 down = {0, 1}) {
    const Vec2 across = {-1.5 * down.y, 1.5 * down.x}, up = at - down * 2.2;
    lines.insert(lines.end(), {up - across, at, at, up + across});
}

// Lies on the floor as somebody took it off: seen from above, the neck at the back, its arms bent forward.
static void jumper_sleeves(Ctx& c, const Wool& wool) {
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.scale(side, 1);
        const Curve arm = {{17, -42}, {38, -49}, {50, -38}, {40.5, -11}};
        cel(c, [&](Ctx& c) { tube_path(c, arm, 15, 12); }, wool.knitted, -54, -2);
        std::vector<Vec2> lines;
        for (int i = 1; i < 12; i++)
            for (const double beside : {-3.0, 0.0, 3.0}) {
                const Vec2 way = arm.direction(i / 13.0);
                stitch(lines, arm.at((i + 0.5 * (beside == 0)) / 13) + Vec2{-way.y, way.x} * beside, way);
            }
        c.stroke_segments(lines, wool.lit, 1, false);
        const Vec2 way = arm.direction(1), across = Vec2{-way.y, way.x} * 6.2, from = arm.end - way * 2, to = arm.end + way * 6;
        cel_polygon(c, {from - across, to - across, to + across, from + across}, wool.rib, 1.4);
        for (const double k : {-0.5, 0.0, 0.5}) line(c, wool.seam, 1, {from + across * k + way * 1.5, to + across * k - way * 1.5});
    }
}

static void jumper_body(Ctx& c, const Wool& wool, double soft) {
    constexpr double WAIST = 25, HEM = -11;
    const auto body = [&](Ctx& c) {
        c.moveTo(-11, -50);
        c.quadraticCurveTo(-20, -49, -25, -43);
        c.quadraticCurveTo(-24, -28, -WAIST, HEM);
        c.quadraticCurveTo(0, HEM + 6, WAIST, HEM);
        c.quadraticCurveTo(24, -28, 25, -43);
        c.quadraticCurveTo(20, -49, 11, -50);
        c.closePath();
    };
    cel(c, body, wool.knitted, -50, -4, 1.6);
    std::vector<Vec2> lines;
    for (int row = 0; row < 9; row++)
        for (double x = -18 + row % 2 * 2.4; x < 19; x += 4.8) stitch(lines, {x, -42 + 4. * row});
    c.stroke_segments(lines, wool.lit, 1, false);
    for (const double far : {1.0, 0.82, 0.64}) fill_oval(c, PALETTE.cream.with_alpha(0.2f), {0, -24}, 21 * far, 12 * far);  // where somebody likes to lie
    dent_shade(c, {0, -23 + soft}, 16, 8, soft);

    const auto below = [](double x) { return HEM + 3 * (1 - x * x / WAIST / WAIST); };
    const auto hem = [&](Ctx& c) {
        for (double x = -WAIST; x <= WAIST; x += 2) c.lineTo(x, below(x));
        for (double x = WAIST; x >= -WAIST; x -= 2) c.lineTo(x, below(x) + 6);
        c.closePath();
    };
    cel(c, hem, wool.rib, HEM, -2, 1.4);
    lines.clear();
    for (double x = 3 - WAIST; x < WAIST - 1; x += 3.2) lines.insert(lines.end(), {{x, below(x) + 1.5}, {x, below(x) + 4.5}});
    c.stroke_segments(lines, wool.seam, 1);
}

static void jumper_neck(Ctx& c, const Wool& wool) {
    constexpr Vec2 MIDDLE{0, -48};
    cel_oval(c, MIDDLE, 13, 6, wool.rib, 1.5);
    std::vector<Vec2> lines;
    for (int i = 0; i < 16; i++) {
        const Vec2 out = {std::cos(i * TAU / 16), std::sin(i * TAU / 16)};
        lines.insert(lines.end(), {MIDDLE + Vec2{9.4 * out.x, 3.8 * out.y}, MIDDLE + Vec2{11.8 * out.x, 5 * out.y}});
    }
    c.stroke_segments(lines, wool.seam, 1);
    cel_oval(c, MIDDLE + Vec2{0, 0.4}, 8.6, 3.4, mix(wool.knitted, INK, 0.5), 1.2);
    fill_box(c, PALETTE.cream, {-2.5, -51, 5, 2.6}, 1);  // the label that always scratched
}

void keep_jumper(Ctx& c, const Box&, const DrawState& state) {
    const Wool wool(TOPS[state.context.save.human.top_colour]);
    soft_shadow(c, 0, -8, 46, 9, 0.2);
    jumper_sleeves(c, wool);
    jumper_body(c, wool, dent(state));
    jumper_neck(c, wool);
    state.draw_sitter(c);
}

// ---- the box

void box_cardboard(Ctx& c, const Box& box, const DrawState& state) {
    const double l = -box.w / 2 + 6, r = box.w / 2 - 6, back = -box.d - 14, front = -33;
    const double open = std::clamp(state.motion.flap, -1.2, 1.2);
    constexpr Colour FLAP = "#F0C193", DARK = "#8E6458";
    const auto flap = [&](Vec2 a, Vec2 b, Vec2 out, Colour colour) { cel_polygon(c, {a, b, b + out + (a - b) * 0.08, a + out + (b - a) * 0.08}, colour, 1.5); };

    state.draw_cached_part(c, "shadow", [&](Ctx& c) { soft_shadow(c, 0, -5, box.w / 2, 6.5, 0.22); });
    flap({l, back}, {r, back}, {0, -13 * (1 + 0.35 * open)}, mix(FLAP, CARDBOARD, 0.5));
    state.draw_cached_part(c, "inside", [&](Ctx& c) {
        cel_box(c, {l, back, r - l, front - back + 4}, 0.5, DARK, 1.6);
        c.fillStyle = vertical_gradient(back, front, {{0, "rgba(74,52,64,.05)"}, {1, "rgba(74,52,64,.45)"}});
        c.fillRect(l, back, r - l, front - back);
    });

    state.draw_sitter(c);

    for (const double side : {-1.0, 1.0}) {
        const double x = side < 0 ? l : r, out = side * 11 * (1 + 0.45 * open);
        cel_polygon(c, {{x, front}, {x, back}, {x + out, back - 2 - 4 * open}, {x + out, front - 5 - 4 * open}}, FLAP, 1.5);
    }
    state.draw_cached_part(c, "front", [&](Ctx& c) {
        cel_box(c, {l, front, r - l, 28}, 1, CARDBOARD, 1.7, [&](Ctx& c) {
            c.fillStyle = "rgba(255,240,200,.65)";
            c.fillRect(-5, front, 10, 9);
            if (state.context.options.plain) {
                c.fillStyle = PALETTE.rose_deep;
                return heart(c, 0, front + 12, 4.5);
            }
            paw_print(c, {l + 9, front + 19}, 5.5, "rgba(138,88,72,.55)", -0.2);
            for (const double x : {r - 12.0, r - 6.0}) {  // this side up, not that anybody cared
                line(c, "rgba(138,88,72,.6)", 1.4, {{x, front + 23}, {x, front + 15}});
                line(c, "rgba(138,88,72,.6)", 1.4, {{x - 2.2, front + 17.4}, {x, front + 14.6}, {x + 2.2, front + 17.4}});
            }
        });
        cel_polygon(c, {{l, front}, {r, front}, {r + 2, front + 8}, {l - 2, front + 8}}, FLAP, 1.5);
    });
}

}  // namespace tuft::den
