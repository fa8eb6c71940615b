#include "den/art/things/nests.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// ---- baskets

static void needle(Ctx& c, Vec2 from, double turned) {
    auto kept = c.scoped_save();
    c.translate(from.x, from.y);
    c.rotate(turned);
    cel_box(c, {-1.5, -30, 3, 34}, 1.5, "#D9D3E2", 1.2);
    cel_disc(c, {0, -31}, 3.2, GOLD, 1.2);
}

void wool_basket(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rim = {{0, 10 - box.d}, box.w / 2 + 1, 12.5};
    needle(c, rim.at + Vec2{-10, -6}, -0.42);
    needle(c, rim.at + Vec2{-1, -8}, 0.3);
    round_bed(c, state, {.rim = rim, .depth = 14, .colour = WILLOW, .cushion = ROSE,
        .on_front = [&](Ctx& c) { wicker(c, rim, 14, WILLOW); },
        .inside = [&](Ctx& c) {
            yarn_ball(c, rim.at + Vec2{-16, -5}, 7.5, MINT);
            yarn_ball(c, rim.at + Vec2{15.5, -5.5}, 8, LILAC);
            yarn_ball(c, rim.at + Vec2{3, -9}, 6.5, BUTTER);
        }});
    // the end of a thread found its way out
    c.beginPath();
    c.moveTo(17, rim.at.y + 8);
    c.bezierCurveTo(21, rim.at.y + 18, 13, rim.at.y + 22, 20, rim.at.y + 27);
    stroke_outlined(c, LILAC, 1.5, 0.8);
    const Vec2 bow = {-6, rim.at.y + 17};
    for (const double side : {-1.0, 1.0}) cel_oval(c, bow + Vec2{6 * side, -0.5}, 5.6, 3.8, CORAL, 1.3, 0.35 * side);
    cel_disc(c, bow, 2.7, mix(CORAL, PALETTE.rose_deep, 0.7), 1.2);
}

void zoomies_bed(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rim = {{0, 10 - box.d}, box.w / 2 + 1, 12.5};
    const double top = rim.at.y - 30, half = box.w / 2 - 2;
    for (const double side : {-1.0, 1.0}) {
        cel_box(c, {side * half - 1.8, top - 2, 3.6, 32}, 1.6, "#EDCB8E", 1.3);
        cel_disc(c, {side * half, top - 3}, 2.8, GOLD, 1.2);
    }
    const Curve rope = hanging_curve({-half, top}, {half, top}, 7);
    cord(c, rope, mix(INK, CREAM, 0.3), 1.2);
    constexpr Colour FLAGS[] = {MINT, BUTTER, SKY, CORAL, LILAC};
    for (int i = 0; i < 5; i++) {
        const Vec2 at = rope.at((i + 0.5) / 5);
        cel_polygon(c, {at + Vec2{-4, 0}, at + Vec2{4, 0}, at + Vec2{0, 9}}, FLAGS[i], 1.1);
    }
    round_bed(c, state, {.rim = rim, .depth = 13, .colour = ROSE, .cushion = "#8F97CF",
        .on_front = [&](Ctx& c) {  // once round the den at midnight, and again
            for (int i = -5; i <= 5; i++) {
                const Vec2 at = {rim.rx * std::sin(0.29 * (i - 0.5)), rim.at.y + 5.5 + 12 * std::cos(0.29 * i)};
                fill_box(c, CREAM, {at.x, at.y + (i % 2 ? 0 : 4), 7.2 * std::cos(0.29 * i), 4}, 0);
            }
        },
        .on_cushion = [&](Ctx& c) {
            c.fillStyle = "#FFF4C2";
            for (const Vec2 at : {Vec2{-12, -2}, {-3, 6}, {6, -4}, {14, 4}, {-15, 5}}) star(c, rim.at.x + at.x, rim.at.y + at.y, 1.7 + 0.2 * std::abs(at.y));
        }});
}

void wicker_nest(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rim = {{0, 11 - box.d}, box.w / 2 + 1, 12};
    const double rx = rim.rx - 1, y = rim.at.y;
    const auto hood = [=](Ctx& c) {
        c.moveTo(-rx, y);
        c.bezierCurveTo(-rx - 3, y - 32, -14, y - 44, 0, y - 44);
        c.bezierCurveTo(14, y - 44, rx + 3, y - 32, rx, y);
        c.closePath();
    };
    const Colour inside = mix(WILLOW, INK, 0.14);
    cel(c, hood, inside, y - 44, y, 1.7, [=](Ctx& c) {
        for (int i = -5; i <= 5; i++) line(c, mix(inside, INK, 0.28), 1.3, {{0, y + 6}, {1.2 * rx * std::sin(0.3 * i), y + 6 - 52 * std::cos(0.3 * i)}});
        c.strokeStyle = "rgba(255,236,200,.6)";
        c.lineWidth = 2;
        for (int k = 1; k <= 3; k++) {
            c.beginPath();
            c.ellipse(0, y + 4, 0.27 * k * rx, 11.4 * k, 0, PI, TAU);
            c.stroke();
        }
    });
    c.beginPath();
    c.moveTo(-rx, y);
    c.bezierCurveTo(-rx - 3, y - 32, -14, y - 44, 0, y - 44);
    c.bezierCurveTo(14, y - 44, rx + 3, y - 32, rx, y);
    stroke_outlined(c, "#F2CB92", 3.4, 1.4);
    // a sun at its top, for the mornings without one
    const Vec2 sun = {0, y - 44};
    for (int i = 0; i < 8; i++) {
        const Vec2 way = {std::cos(i * PI / 4), std::sin(i * PI / 4)};
        line(c, GOLD, 2, {sun + way * 6, sun + way * 9});
    }
    cel_disc(c, sun, 5.4, BUTTER, 1.3);
    round_bed(c, state, {.rim = rim, .depth = 13, .colour = WILLOW, .cushion = MINT, .on_front = [&](Ctx& c) { wicker(c, rim, 13, WILLOW); }});
}

// ---- a nest of packing paper

// Strips of crinkled paper along an oval: behind whoever lies there, or in front and below their chin.
static void crinkled(Ctx& c, const Oval& ring, bool front) {
    constexpr Colour PAPER[] = {"#EBCB9C", "#FBF0DE", "#DDB27C", "#F4DDBB", "#F4B3B0"};
    constexpr int STRIPS = 12;
    for (int layer = 0; layer < 2; layer++)
        for (int i = 0; i < STRIPS; i++) {
            const int n = i * 5 % STRIPS;  // not one after the other: they lie over each other both ways
            const double share = (n + 0.5) / STRIPS, angle = PI * (front ? lerp(0.16, 0.84, share) : lerp(0.84, 2.16, share)), far = 1.06 - 0.15 * layer;
            const Vec2 along{-ring.rx * std::sin(angle), ring.ry * std::cos(angle)};
            auto kept = c.scoped_save();
            c.translate(ring.at.x + far * ring.rx * std::cos(angle), ring.at.y + far * ring.ry * std::sin(angle));
            c.rotate(std::atan2(along.y, along.x) + 0.45 * std::sin(2.4 * n + 3 * layer));
            c.beginPath();
            for (int k = 0; k <= 6; k++) c.lineTo(-9 + 3 * k, k % 2 ? -1.3 : 1.3);
            stroke_outlined(c, PAPER[(n + 2 * layer) % 5], 3, 0.9);
        }
}

void paper_nest(Ctx& c, const Box& box, const DrawState& state) {
    const Oval ring = {{0, 18 - box.d}, box.w / 2 - 1, 12};
    const double soft = dent(state);
    soft_shadow(c, 0, ring.at.y + 9, ring.rx + 8, 10, 0.2);
    cel_oval(c, ring.at, ring.rx + 2, ring.ry + 2, "#DDB684", 1.4);
    crinkled(c, ring, false);
    cel_oval(c, ring.at, ring.rx - 5, ring.ry - 4, "#F3DDBB", 1.2, 0, [&](Ctx& c) { dent_shade(c, ring.at + Vec2{0, soft}, ring.rx - 7, ring.ry - 5, soft); });
    state.draw_sitter(c);
    crinkled(c, ring, true);
    // This side up. The Fip does as it likes.
    auto kept = c.scoped_save();
    c.translate(2, ring.at.y + 13);
    c.rotate(-0.12);
    cel_box(c, {-8.5, -6.5, 17, 13}, 1.5, "#DDB684", 1.4);
    for (const double x : {-3.4, 3.4}) {
        line(c, CORAL, 1.7, {{x, 3.6}, {x, -3}});
        line(c, CORAL, 1.7, {{x - 2.3, -1}, {x, -3.6}});
        line(c, CORAL, 1.7, {{x, -3.6}, {x + 2.3, -1}});
    }
}

// ---- cushions that look like something else

void cocoa_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = 9 - box.d / 2, top = foot - 30, rx = box.w / 2 - 1, soft = dent(state);
    const Oval rim = {{-2, top}, rx, 10.5};
    soft_shadow(c, 0, foot, rx + 8, 8, 0.2);
    c.beginPath();
    c.ellipse(rim.at.x + rx - 1, top + 14, 9, 9, 0, -0.5 * PI, 0.5 * PI);
    stroke_outlined(c, CORAL, 5, 1.5);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(CORAL, CREAM, 0.35), 1.6);
    const Oval cocoa = {rim.at + Vec2{0, 2}, rx - 3.5, 8};
    cel_oval(c, cocoa.at, cocoa.rx, cocoa.ry, "#A9735A", 1.2, 0, [&](Ctx& c) {
        stitches(c, oval_path({cocoa.at, rx - 7, 5.8}), "rgba(255,236,214,.35)", 1.4, 9);
        dent_shade(c, cocoa.at + Vec2{0, soft}, rx - 8, 6, soft);
    });
    for (const auto& [at, turned] : {std::pair{Vec2{-11, -2.5}, -0.2}, {Vec2{10, -2}, 0.25}, {Vec2{-1, -4.5}, 0.05}}) {
        auto kept = c.scoped_save();
        c.translate(rim.at.x + at.x, top + at.y);
        c.rotate(turned);
        cel_box(c, {-5.5, -5, 11, 9}, 3.4, at.x < 5 && at.x > -5 ? Colour("#FBD3D6") : CREAM, 1.3);
    }
    state.draw_sitter(c);
    const auto side = [&](Ctx& c) { cylinder_side_path(c, rim, {{-2, foot - 6}, rx - 4, 7.5}); };
    cel(c, side, CORAL, top, foot + 2, 1.7, [&](Ctx& c) {
        fill_box(c, "rgba(255,255,255,.35)", {rim.at.x - rx + 4, top + 9, 4, 16}, 2);
        for (int i = -3; i <= 3; i++) fill_disc(c, i % 2 ? CREAM : Colour("#FBD3D6"), {rim.at.x + 7.4 * i, foot - 4.5 + 5 * std::cos(0.4 * i)}, 1.7);
    });
    c.beginPath();
    c.ellipse(rim.at.x, top, rx, rim.ry, 0, 0, PI);
    stroke_outlined(c, mix(CORAL, CREAM, 0.3), 2.6, 1.3);
    c.fillStyle = CREAM;
    heart(c, rim.at.x, top + 15.5, 6);
}

void bed_robovac(Ctx& c, const Box& box, const DrawState& state) {
    const Oval top = {{0, 13 - box.d}, box.w / 2 + 2, 13};
    const Oval floor = {top.at + Vec2{0, 12}, top.rx, 13};
    const double soft = dent(state), front = floor.at.y + floor.ry;
    state.draw_cached_part(c, "robot", [&](Ctx& c) {
        soft_shadow(c, 0, floor.at.y + 3, top.rx + 5, 14, 0.2);
        for (const double side : {-1.0, 1.0})  // brushes
            for (const double turned : {-0.5, 0.0, 0.5})
                line(c, GOLD, 1.6, {{side * 20, front - 5}, {side * (27 + 2 * std::cos(turned)), front - 4 + 7 * turned}});
        cel(c, [&](Ctx& c) { cylinder_side_path(c, top, floor); }, "#CFC7DE", top.at.y, front, 1.7, [&](Ctx& c) {
            c.strokeStyle = PALETTE.mint_deep;
            c.lineWidth = 4.4;
            c.beginPath();
            c.ellipse(0, floor.at.y - 1.5, floor.rx, floor.ry, 0, 0, PI);
            c.stroke();
        });
        cel_oval(c, top.at, top.rx, top.ry, "#EFEAF5", 1.6);
    });
    state.draw_cached_part(c, "cushion", [&](Ctx& c) {
        cel_oval(c, top.at - Vec2{0, 1}, top.rx - 5, top.ry - 3.5, ROSE, 1.5, 0, [&](Ctx& c) {
            stitches(c, oval_path({top.at - Vec2{0, 1}, top.rx - 8.5, top.ry - 6}), CREAM, 1.2, 2.6);
            dent_shade(c, top.at + Vec2{0, soft}, top.rx - 9, top.ry - 5, soft);
        });
        for (const double side : {-1.0, 1.0}) {  // it is happy to be of use
            fill_oval(c, INK, {side * 6.5, front - 9}, 1.9, 2.3);
            fill_disc(c, "#FFFFFF", {side * 6.5 - 0.6, front - 9.9}, 0.7);
            fill_oval(c, BLUSH, {side * 11.5, front - 6.8}, 2.2, 1.3);
        }
        smile(c, {0, front - 6.4}, 2.4);
    }, hash_of(std::round(20 * soft)));
    const Vec2 lamp = {19, front - 11};
    light_spot(c, lamp, 7, 7, "#FFD97A", 0.4 + 0.2 * std::sin(2.5 * state.t));
    fill_disc(c, BUTTER, lamp, 1.9);
    state.draw_sitter(c);
}

void sunflower_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const Oval heart_of_it = {{0, 20 - box.d}, box.w / 2 - 4, 10.5};
    const double soft = dent(state);
    soft_shadow(c, 0, heart_of_it.at.y + 8, box.w / 2 + 8, 12, 0.2);
    const auto petals = [&](double shifted, double far, Colour colour) {
        for (int i = 0; i < 14; i++) {
            const double angle = -PI / 2 + (i + shifted) * TAU / 14;
            auto kept = c.scoped_save();
            c.translate(heart_of_it.at.x, heart_of_it.at.y);
            c.scale(1, 0.56);
            c.rotate(angle);
            cel_oval(c, {heart_of_it.rx + far, 0}, 8.5, 5.4, colour, 1.5);
        }
    };
    petals(0.5, 3.5, "#F5BC4E");
    petals(0, 1, BUTTER);
    constexpr Colour SEEDS = "#B07A58";
    cel_oval(c, heart_of_it.at, heart_of_it.rx, heart_of_it.ry, SEEDS, 1.6, 0, [&](Ctx& c) {
        for (int i = 0; i < 60; i++) {
            const double angle = 2.39996 * i, far = std::sqrt((i + 0.5) / 60);
            const Vec2 out{far * (heart_of_it.rx - 2) * std::cos(angle), far * (heart_of_it.ry - 1.4) * std::sin(angle)};
            fill_oval(c, i % 2 ? mix(SEEDS, INK, 0.35) : mix(SEEDS, CREAM, 0.3), heart_of_it.at + out, 1.2, 0.8);
        }
        dent_shade(c, heart_of_it.at + Vec2{0, 1 + soft}, heart_of_it.rx - 3, heart_of_it.ry - 2, soft);
    });
    state.draw_sitter(c);
}

void sill_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const double y = 9 - box.d, half = box.w / 2 + 3, soft = std::max(0.35, dent(state));  // somebody lay here a moment ago
    constexpr Colour EDGE = mix(MINT, PALETTE.mint_deep, 0.8);
    soft_shadow(c, 0, y + 27, half + 5, 8, 0.2);
    cel_box(c, {-half, y + 14, 2 * half, 14}, 6, EDGE, 1.6);
    const auto top = [=](Ctx& c) {  // flat as a window sill, softer
        c.moveTo(-half + 8, y);
        c.quadraticCurveTo(0, y - 3, half - 8, y);
        c.quadraticCurveTo(half - 3, y, half - 2, y + 5);
        c.lineTo(half + 0.5, y + 16);
        c.quadraticCurveTo(half + 1, y + 21, half - 5, y + 21);
        c.quadraticCurveTo(0, y + 24, -half + 5, y + 21);
        c.quadraticCurveTo(-half - 1, y + 21, -half - 0.5, y + 16);
        c.lineTo(-half + 2, y + 5);
        c.quadraticCurveTo(-half + 3, y, -half + 8, y);
        c.closePath();
    };
    cel(c, top, MINT, y, y + 22, 1.6, [&](Ctx& c) {
        for (int i = -3; i <= 3; i++) {
            c.fillStyle = CREAM;
            c.beginPath();
            polyline_path(c, {{6.6 * i - 1.5, y - 4}, {6.6 * i + 1.5, y - 4}, {8.2 * i + 1.9, y + 25}, {8.2 * i - 1.9, y + 25}});
            c.fill();
        }
        dent_shade(c, {1, y + 11 + soft}, half - 7, 9, soft);
    });
    for (const double side : {-1.0, 1.0}) {  // its ribbons, for where there is a window to tie it to
        const Vec2 knot = {side * (half - 4), y + 21};
        for (const double turned : {0.3, -0.5}) line(c, outline_colour(CORAL), 3.6, {knot, knot + Vec2{side * 2 - 5 * turned, 8.5}});
        for (const double turned : {0.3, -0.5}) line(c, CORAL, 1.9, {knot, knot + Vec2{side * 2 - 5 * turned, 8.5}});
        for (const double wing : {-1.0, 1.0}) cel_oval(c, knot + Vec2{3.8 * wing, -0.5}, 3.8, 2.6, CORAL, 1.1, 0.35 * wing);
        fill_disc(c, outline_colour(CORAL), knot, 1.5);
    }
    state.draw_sitter(c);
}

void cheese_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const double y = 20 - box.d, left = -box.w / 2 - 2, right = box.w / 2 + 4, soft = dent(state);
    soft_shadow(c, 0, y + 13, box.w / 2 + 5, 8, 0.2);
    const auto front = [=](Ctx& c) {  // the cut side, high at the left and thin at the right
        c.moveTo(left, y - 2);
        c.lineTo(right - 2, y + 1);
        c.quadraticCurveTo(right + 1, y + 1, right, y + 5);
        c.quadraticCurveTo(right, y + 9, right - 4, y + 10);
        c.lineTo(left + 4, y + 17);
        c.quadraticCurveTo(left, y + 17, left, y + 12);
        c.closePath();
    };
    const Colour inside = mix(BUTTER, GOLD, 0.45), holes = mix(GOLD, "#B26A2E", 0.4);
    cel(c, front, inside, y - 2, y + 17, 1.7, [&](Ctx& c) {
        fill_oval(c, holes, {2, y + 7.5}, 4.2, 3.6);
        fill_oval(c, holes, {13, y + 5}, 2.4, 2);
        fill_oval(c, holes, {right - 7, y + 9}, 3, 2.4);
        fill_oval(c, holes, {left + 2, y + 13}, 3.4, 3);
    });
    // somebody lives here
    fill_oval(c, "#7A4526", {-12, y + 8}, 5.6, 5);
    for (const double x : {-14.0, -10.0}) {
        fill_disc(c, "#FFFFFF", {x, y + 7.4}, 1.5);
        fill_disc(c, INK, {x + 0.3, y + 7.6}, 0.9);
    }
    const auto top = [=](Ctx& c) {
        c.moveTo(left + 1, y - 2.5);
        c.quadraticCurveTo(left + 2, y - 13, left + 12, y - 16);
        c.quadraticCurveTo(left + 16, y - 17, left + 21, y - 15);
        c.lineTo(right - 2, y - 2);
        c.quadraticCurveTo(right + 1, y + 2, right - 4, y + 2);
        c.closePath();
    };
    cel(c, top, BUTTER, y - 16, y + 2, 1.7, [&](Ctx& c) {
        fill_oval(c, inside, {-12, y - 8}, 4.4, 2.4);
        fill_oval(c, inside, {-1, y - 2.5}, 3, 1.5);
        fill_oval(c, inside, {10, y - 4}, 3.8, 1.9);
        dent_shade(c, {-3, y - 5 + soft}, 17, 6, soft);
    });
    state.draw_sitter(c);
}

void drip_cushion(Ctx& c, const Box& box, const DrawState& state) {
    const double y = 21 - box.d, soft = dent(state);
    const Vec2 head = {-5, y};
    soft_shadow(c, 0, y + 12, box.w / 2 + 4, 8, 0.2);
    for (const double side : {-1.0, 1.0}) {
        auto kept = c.scoped_save();
        c.translate(head.x - 1 + 12 * side, y - 12);
        c.rotate(0.35 * side);
        const auto ear = [](Ctx& c, double k) {
            c.moveTo(-6 * k, 4);
            c.quadraticCurveTo(-3 * k, -6 * k, 0, -9 * k);
            c.quadraticCurveTo(3 * k, -6 * k, 6 * k, 4);
            c.closePath();
        };
        cel(c, [&](Ctx& c) { ear(c, 1); }, BLUE, -9, 4, 1.5);
        cel(c, [&](Ctx& c) { ear(c, 0.55); }, ROSE, -5, 4, 0.8);
    }
    const auto drop = [=](Ctx& c) {  // lying on its side, its tip curled up
        c.moveTo(28, y - 13);
        c.bezierCurveTo(25, y - 5, 15, y - 15, head.x, y - 16);
        c.bezierCurveTo(head.x - 29, y - 16, head.x - 27, y + 15, head.x, y + 15);
        c.bezierCurveTo(16, y + 15, 30, y + 6, 28, y - 13);
        c.closePath();
    };
    cel(c, drop, "#A9D8F2", y - 16, y + 15, 1.7, [&](Ctx& c) {
        white_highlight(c, {head.x - 11, y - 9}, 5.5, 2.8, 0.6, -0.45);
        white_highlight(c, {head.x - 2, y - 12}, 2, 1.2, 0.6);
        dent_shade(c, {head.x + 3, y + 1 + soft}, 19, 9.5, soft);
    });
    if (!state.in_use) sleeping_face(c, {head.x, y}, 6.5);
    state.draw_sitter(c);
}

}  // namespace tuft::den
