// Draws the flower bed. The large flowers grow at the FLOWER_SPOTS, so that flyers seem to rest on them.
#include <algorithm>

#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr Colour LEAF = "#7DB893", PALE_LEAF = "#95CBA2";

// ---- flowers. `ground_y` is the y at which a stem begins. ----

static void stem(Ctx& c, std::initializer_list<Vec2> points, double width) {
    line(c, outline_colour(LEAF), width + 2.2, points);
    line(c, LEAF, width, points);
}

static void draw_sunflower(Ctx& c, Vec2 centre, double r, double ground_y) {
    const double lean = centre.x < 330 ? -5 : 5;  // the two sunflowers lean towards each other
    const double foot_x = centre.x + lean;
    stem(c, {{foot_x, ground_y}, {centre.x + 1.6 * lean, (centre.y + ground_y) / 2}, centre}, 4);
    leaf(c, {foot_x, ground_y - 62}, -1.15, 34, 17, LEAF);
    leaf(c, {centre.x + 1.2 * lean, ground_y - 88}, 1.15, 31, 15, PALE_LEAF);
    blossom(c, centre, 1.12 * r, 14, "#F2B544", "#9A6A3E", 0.22);
    blossom(c, centre, r, 14, "#FFD564", "#9A6A3E");
    cel_disc(c, centre, 0.56 * r, "#A87446", 1.5, [&](Ctx& c) {
        for (int i = 0; i < 22; i++) {  // seeds in a spiral
            const Vec2 direction = {std::cos(2.4 * i), std::sin(2.4 * i)};
            fill_disc(c, "rgba(74,40,20,.42)", centre + direction * (0.105 * r * std::sqrt(i)), 0.046 * r);
        }
    });
}

// Draws a single bell of a foxglove, which opens downward, around (0, 0).
static void foxglove_bell(Ctx& c, Colour colour) {
    const auto outline = [](Ctx& c) {
        c.moveTo(-4, -6);
        c.bezierCurveTo(-3, -9, 3, -9, 4, -6);
        c.bezierCurveTo(5, -1, 6, 4, 8.4, 7.4);
        c.quadraticCurveTo(4, 10.6, 0, 9.6);
        c.quadraticCurveTo(-4, 10.6, -8.4, 7.4);
        c.bezierCurveTo(-6, 4, -5, -1, -4, -6);
        c.closePath();
    };
    cel(c, outline, colour, -8, 10, 1.4);
    fill_oval(c, mix(colour, "#FFFFFF", 0.55), {0, 7.2}, 5, 2);  // the opening
    // two dots in the opening
    fill_disc(c, mix(colour, INK, 0.5), {-1, 7}, 0.9);
    fill_disc(c, mix(colour, INK, 0.5), {1.8, 7.4}, 0.7);
}

// Draws a foxglove with a bud at `top`. Below it, the bells hang to the left and to the right in turn.
static void draw_foxglove(Ctx& c, Vec2 top, Colour colour, double ground_y) {
    for (const double angle : {-1.0, 1.0, -0.5, 0.45})
        leaf(c, {top.x, ground_y}, angle, 30, 12, angle < 0 ? LEAF : PALE_LEAF);
    stem(c, {{top.x, ground_y}, {top.x + 2, (top.y + ground_y) / 2}, top}, 2.6);
    cel_oval(c, top, 3.4, 5, PALE_LEAF, 1.2);
    for (int i = 0; i < 9; i++) {
        const double size = 4.6 + 0.34 * i;
        const double side = i % 2 ? 1 : -1;
        const auto kept = c.scoped_save();
        c.translate(top.x + side * 0.9 * size, top.y + 9 + 12.4 * i);
        c.rotate(-0.5 * side);
        c.scale(size / 6);
        foxglove_bell(c, colour);
    }
}

// Draws three stalks of lavender. They lean to the left, to the right, and not at all.
static void draw_lavender(Ctx& c, Vec2 foot, double height) {
    for (const double lean : {-0.15, 0.13, 0.0}) {
        const Vec2 up = {std::sin(lean), -std::cos(lean)};
        line(c, LEAF, 1.6, {foot, foot + up * height});
        for (int i = 4; i >= 0; i--) {  // five pairs of florets, the lowest first
            const Colour colour = i % 2 ? Colour("#A98BD0") : Colour("#C6ADE4");
            for (const double side : {-1.0, 1.0}) {
                const Vec2 floret = foot + up * (height - 5.4 * i) + Vec2{1.9 * side, 0.9 * side};
                petal(c, floret, 2.7, 3, colour, 0.9, 0.5 * side);
            }
        }
    }
}

static void draw_rose(Ctx& c, Vec2 at, double size, Colour petals) {
    blossom(c, at, 1.3 * size, 6, petals, petals, at.x);
    cel_disc(c, at, 0.72 * size, mix(petals, PALETTE.rose_deep, 0.35), 1.1);
    c.strokeStyle = outline_colour(petals, 0.4);
    c.lineWidth = 1.1;
    c.beginPath();
    c.arc(at.x, at.y, 0.4 * size, 0.3, 4.4);
    c.stroke();
    fill_disc(c, "rgba(255,255,255,.6)", at + Vec2{-0.7, -0.75} * size, 0.16 * size);
}

// Draws small flowers to the right of the stage, where no flyer rests. Only a wide screen shows them.
static void flowers_beside_stage(Ctx& c, const Rect& view) {
    static constexpr Colour PETALS[] = {"#F4B3B0", "#FFD97A", "#E3D3EE", "#FFF6EC", "#F6AF86"};
    Mulberry32 random{8};
    for (double x = 420; x < view.right() + 20; x += 16 + 12 * random()) {
        const double height = 30 + 46 * random();
        const Vec2 head = {x + 8 * random() - 4, 448 - height};
        stem(c, {{x, 450}, head}, 1.8);
        leaf(c, {x, 444}, random() < 0.5 ? -0.8 : 0.8, 18, 8, LEAF);
        const Colour petals = PETALS[int(5 * random())];
        blossom(c, head, 8 + 4 * random(), 6, petals, PALETTE.butter_deep, x);
    }
}

// ---- the bed ----

static constexpr double BED_LEFT = 112, BED_TOP = 376;

// Returns the y of the bed's wavy lower edge.
static double bed_edge_y(double x) { return 456 + 10 * std::sin((x - 60) / 72); }

static void soil(Ctx& c, double right) {
    const auto outline = [&](Ctx& c) {
        c.moveTo(BED_LEFT, BED_TOP);
        c.lineTo(right, BED_TOP);
        for (double x = right; x > BED_LEFT; x -= 12) c.lineTo(x, bed_edge_y(x));
        c.lineTo(BED_LEFT, bed_edge_y(BED_LEFT));
        c.closePath();
    };
    const auto crumbs = [&](Ctx& c) {
        Mulberry32 random{6};
        for (double x = BED_LEFT; x < right; x += 7) {
            const Vec2 crumb = {x, 382 + 72 * random()};
            const Colour colour = random() < 0.5 ? Colour("rgba(255,230,210,.3)") : Colour("rgba(90,50,40,.2)");
            fill_oval(c, colour, crumb, 2.4, 1.3);
        }
    };
    cel(c, outline, "#B98A70", BED_TOP, 468, 1.6, crumbs);
}

// Draws leaves that fill the bed behind its flowers.
static void greenery(Ctx& c, double right) {
    for (double x = BED_LEFT + 8; x < right; x += 13) {
        const double y = 414 + 8 * std::sin(x);
        for (const double angle : {-0.6, 0.0, 0.6}) {
            const Colour colour = angle == 0 ? Colour("#8FCB9B") : Colour("#74AF88");
            fill_oval(c, colour, {x + 10 * angle, y + 4 * std::abs(angle)}, 5.4, 17, angle);
        }
    }
}

// Draws a large rose at each of the spots for roses, with a small one beside it.
static void rose_bushes(Ctx& c) {
    static constexpr Colour ROSES[] = {"#F4B3B0", "#FFE3B0", "#F08C98"};
    int index = 0;
    for (const FlowerSpot& spot : FLOWER_SPOTS) {
        if (spot.flower != Flower::rose) continue;
        stem(c, {{spot.at.x + 2, 456}, spot.at}, 2);
        for (const double angle : {-1.3, 1.4, 2.2}) leaf(c, spot.at + Vec2{0, 5}, angle, 21, 11, LEAF);
        draw_rose(c, spot.at + Vec2{15, 9}, 7, ROSES[(index + 1) % 3]);
        draw_rose(c, spot.at, 11, ROSES[index % 3]);
        index++;
    }
}

// Draws small white flowers along the lower edge of the bed, and a row of stones in front of them.
static void bed_border(Ctx& c, double right) {
    for (double x = BED_LEFT + 12; x < right; x += 21)
        blossom(c, {x, bed_edge_y(x) - 7}, 5, 7, "#FFFFFF", PALETTE.butter_deep, x);
    for (double x = BED_LEFT; x < right; x += 26) {
        const double stone_x = x + 12;
        const double edge_y = bed_edge_y(stone_x);
        const Colour colour = int(x / 26) % 2 ? Colour("#EFE3D8") : Colour("#E2D3C8");
        fill_oval(c, shadow_colour(0.16), {stone_x, edge_y + 7}, 13, 3.6);
        cel_oval(c, {stone_x, edge_y + 2}, 12.4, 5.4, colour, 1.4);
    }
}

void draw_flower_bed(Ctx& c, const Rect& view, bool is_night) {
    const double right = view.right() + 8;
    soil(c, right);
    greenery(c, right);
    draw_sunflower(c, {306, 228}, 25, 440);
    draw_sunflower(c, {356, 262}, 21, 440);
    draw_foxglove(c, {140, 268}, is_night ? Colour("#C88BC4") : Colour("#DE93C6"), 436);
    draw_foxglove(c, {178, 300}, is_night ? Colour("#E39AAE") : Colour("#F2A3B0"), 440);
    flowers_beside_stage(c, view);
    for (int i = 0; i < 9; i++) draw_lavender(c, {214 + 10.5 * i, 442}, 54 + 7 * std::sin(1.9 * i + 1));
    rose_bushes(c);
    bed_border(c, right);
}

}  // namespace tuft::flutter
