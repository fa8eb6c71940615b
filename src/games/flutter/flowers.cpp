// The flower bed. Each of the FLOWER_SPOTS where flyers rest is a flower of it.
#include <algorithm>

#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr Colour LEAF = "#7DB893", PALE_LEAF = "#95CBA2";

static void stem(Ctx& c, std::initializer_list<Vec2> points, double width) {
    line(c, outline_colour(LEAF), width + 2.2, points);
    line(c, LEAF, width, points);
}

// `at` is its middle.
static void paint_sunflower(Ctx& c, Vec2 at, double r, double foot) {
    const double lean = at.x < 330 ? -5 : 5;
    stem(c, {{at.x + lean, foot}, {at.x + 1.6 * lean, (at.y + foot) / 2}, at}, 4);
    leaf(c, {at.x + lean, foot - 62}, -1.15, 34, 17, LEAF);
    leaf(c, {at.x + 1.2 * lean, foot - 88}, 1.15, 31, 15, PALE_LEAF);
    blossom(c, at, 1.12 * r, 14, "#F2B544", "#9A6A3E", 0.22);
    blossom(c, at, r, 14, "#FFD564", "#9A6A3E");
    cel_disc(c, at, 0.56 * r, "#A87446", 1.5, [&](Ctx& c) {
        for (int i = 0; i < 22; i++) fill_disc(c, "rgba(74,40,20,.42)", at + Vec2{std::cos(2.4 * i), std::sin(2.4 * i)} * (0.105 * r * std::sqrt(i)), 0.046 * r);
    });
}

// `top` is its bud.
static void paint_foxglove(Ctx& c, Vec2 top, Colour bells, double foot) {
    for (const double turned : {-1.0, 1.0, -0.5, 0.45}) leaf(c, {top.x, foot}, turned, 30, 12, turned < 0 ? LEAF : PALE_LEAF);
    stem(c, {{top.x, foot}, {top.x + 2, (top.y + foot) / 2}, top}, 2.6);
    cel_oval(c, top, 3.4, 5, PALE_LEAF, 1.2);
    for (int i = 0; i < 9; i++) {
        const double size = 4.6 + 0.34 * i, side = i % 2 ? 1 : -1;
        const auto kept = c.scoped_save();
        c.translate(top.x + side * 0.9 * size, top.y + 9 + 12.4 * i);
        c.rotate(-0.5 * side);
        c.scale(size / 6);
        const auto bell = [](Ctx& c) {
            c.moveTo(-4, -6);
            c.bezierCurveTo(-3, -9, 3, -9, 4, -6);
            c.bezierCurveTo(5, -1, 6, 4, 8.4, 7.4);
            c.quadraticCurveTo(4, 10.6, 0, 9.6);
            c.quadraticCurveTo(-4, 10.6, -8.4, 7.4);
            c.bezierCurveTo(-6, 4, -5, -1, -4, -6);
            c.closePath();
        };
        cel(c, bell, bells, -8, 10, 1.4);
        fill_oval(c, mix(bells, "#FFFFFF", 0.55), {0, 7.2}, 5, 2);
        fill_disc(c, mix(bells, INK, 0.5), {-1, 7}, 0.9);
        fill_disc(c, mix(bells, INK, 0.5), {1.8, 7.4}, 0.7);
    }
}

static void paint_lavender(Ctx& c, double x, double foot, double high) {
    for (const double lean : {-0.15, 0.13, 0.0}) {
        const Vec2 root = {x, foot}, way = {std::sin(lean), -std::cos(lean)};
        line(c, LEAF, 1.6, {root, root + way * high});
        for (int i = 4; i >= 0; i--) {
            const Colour floret = i % 2 ? Colour("#A98BD0") : Colour("#C6ADE4");
            for (const double side : {-1.0, 1.0}) petal(c, root + way * (high - 5.4 * i) + Vec2{1.9 * side, 0.9 * side}, 2.7, 3, floret, 0.9, 0.5 * side);
        }
    }
}

static void paint_rose(Ctx& c, Vec2 at, double size, Colour petals) {
    blossom(c, at, 1.3 * size, 6, petals, petals, at.x);
    cel_disc(c, at, 0.72 * size, mix(petals, PALETTE.rose_deep, 0.35), 1.1);
    c.strokeStyle = outline_colour(petals, 0.4);
    c.lineWidth = 1.1;
    c.beginPath();
    c.arc(at.x, at.y, 0.4 * size, 0.3, 4.4);
    c.stroke();
    fill_disc(c, "rgba(255,255,255,.6)", at + Vec2{-0.7, -0.75} * size, 0.16 * size);
}

// Small flowers where no spot is, as far to the right as one sees.
static void paint_more(Ctx& c, const Rect& view) {
    static constexpr Colour PETALS[] = {"#F4B3B0", "#FFD97A", "#E3D3EE", "#FFF6EC", "#F6AF86"};
    Mulberry32 chance{8};
    for (double x = 420; x < view.right() + 20; x += 16 + 12 * chance()) {
        const double high = 30 + 46 * chance();
        const Vec2 head = {x + 8 * chance() - 4, 448 - high};
        stem(c, {{x, 450}, head}, 1.8);
        leaf(c, {x, 444}, chance() < 0.5 ? -0.8 : 0.8, 18, 8, LEAF);
        const Colour petals = PETALS[int(5 * chance())];
        blossom(c, head, 8 + 4 * chance(), 6, petals, PALETTE.butter_deep, x);
    }
}

void paint_bed(Ctx& c, const Rect& view, bool night) {
    constexpr double LEFT = 112;
    const double right = view.right() + 8;
    const auto edge = [](double x) { return 456 + 10 * std::sin((x - 60) / 72); };
    const auto soil = [&](Ctx& c) {
        c.moveTo(LEFT, 376);
        c.lineTo(right, 376);
        for (double x = right; x > LEFT; x -= 12) c.lineTo(x, edge(x));
        c.lineTo(LEFT, edge(LEFT));
        c.closePath();
    };
    cel(c, soil, "#B98A70", 376, 468, 1.6, [&](Ctx& c) {
        Mulberry32 chance{6};
        for (double x = LEFT; x < right; x += 7) {
            const Vec2 crumb = {x, 382 + 72 * chance()};
            fill_oval(c, chance() < 0.5 ? Colour("rgba(255,230,210,.3)") : Colour("rgba(90,50,40,.2)"), crumb, 2.4, 1.3);
        }
    });
    // green fills the bed behind its flowers
    for (double x = LEFT + 8; x < right; x += 13)
        for (const double turned : {-0.6, 0.0, 0.6}) {
            const double y = 414 + 8 * std::sin(x);
            fill_oval(c, turned == 0 ? Colour("#8FCB9B") : Colour("#74AF88"), {x + 10 * turned, y + 4 * std::abs(turned)}, 5.4, 17, turned);
        }

    paint_sunflower(c, {306, 228}, 25, 440);
    paint_sunflower(c, {356, 262}, 21, 440);
    paint_foxglove(c, {140, 268}, night ? Colour("#C88BC4") : Colour("#DE93C6"), 436);
    paint_foxglove(c, {178, 300}, night ? Colour("#E39AAE") : Colour("#F2A3B0"), 440);
    paint_more(c, view);
    for (int i = 0; i < 9; i++) paint_lavender(c, 214 + 10.5 * i, 442, 54 + 7 * std::sin(1.9 * i + 1));

    static constexpr Colour ROSES[] = {"#F4B3B0", "#FFE3B0", "#F08C98"};
    int n = 0;
    for (const FlowerSpot& spot : FLOWER_SPOTS) {
        if (spot.flower != Flower::rose) continue;
        const Vec2 small = spot.at + Vec2{15, 9};
        stem(c, {{spot.at.x + 2, 456}, spot.at}, 2);
        for (const double turned : {-1.3, 1.4, 2.2}) leaf(c, spot.at + Vec2{0, 5}, turned, 21, 11, LEAF);
        paint_rose(c, small, 7, ROSES[(n + 1) % 3]);
        paint_rose(c, spot.at, 11, ROSES[n++ % 3]);
    }
    for (double x = LEFT + 12; x < right; x += 21) blossom(c, {x, edge(x) - 7}, 5, 7, "#FFFFFF", PALETTE.butter_deep, x);
    for (double x = LEFT; x < right; x += 26) {
        fill_oval(c, shadow_colour(0.16), {x + 12, edge(x + 12) + 7}, 13, 3.6);
        cel_oval(c, {x + 12, edge(x + 12) + 2}, 12.4, 5.4, int(x / 26) % 2 ? Colour("#EFE3D8") : Colour("#E2D3C8"), 1.4);
    }
}

}  // namespace tuft::flutter
