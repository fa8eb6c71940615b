// The garden in spring, as one sees it through the window. What lies below y 280 never moves; a taller screen only shows more sky.
#include "art/sky.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

static constexpr Colour STEM = "#8CC79A", LEAF = "#9ED39A";

// Too small for outlines.
static void daisy(Ctx& c, Vec2 at, double r, Colour petals, Colour heart) {
    for (int i = 0; i < 5; i++) fill_disc(c, petals, at + Vec2{std::cos(TAU * i / 5 - 0.3), std::sin(TAU * i / 5 - 0.3)} * (0.6 * r), 0.5 * r);
    fill_disc(c, heart, at, 0.36 * r);
}

static void draw_far(Ctx& c, const Rect& g) {
    c.fillStyle = vertical_gradient(g.y, 330, {{0, "#A9D8F2"}, {1, "#E6F5FB"}});
    c.fillRect(g.x, g.y, g.w, g.h);
    light_spot(c, {206, g.y + 30}, 120, 110, "#FFF3C4", 0.7);
    fill_disc(c, "#FFE9A6", {206, g.y + 30}, 15);
    cloud(c, {300, 214}, 0.9, "rgba(255,255,255,.92)");
    cloud(c, {140, 236}, 0.7, "rgba(255,255,255,.92)");

    c.fillStyle = "#CFEBD3";
    c.beginPath();
    c.moveTo(g.x, 280);
    c.quadraticCurveTo(110, 230, 210, 262);
    c.quadraticCurveTo(300, 236, g.right(), 258);
    c.lineTo(g.right(), 330);
    c.lineTo(g.x, 330);
    c.fill();
    for (const auto& [at, r] : {std::pair{Vec2{300, 250}, 16.0}, {{322, 246}, 20.0}, {{346, 252}, 14.0}}) fill_disc(c, "#B5DFBF", at, r);

    cel(c, [&](Ctx& c) {
        c.moveTo(g.x - 4, 330);
        c.lineTo(g.x - 4, 272);
        for (double x = g.x - 4; x <= g.right(); x += 26) c.bezierCurveTo(x + 2, 250 + 4 * std::sin(0.7 * x), x + 24, 250 + 4 * std::sin(0.7 * x), x + 26, 272);
        c.lineTo(g.right() + 30, 330);
        c.closePath();
    }, "#A6D6A4", 256, 330, 1.6);
    for (double x = g.x + 8; x < g.right(); x += 26) fill_disc(c, "rgba(255,255,255,.35)", {x + 4, 270 + 4 * std::sin(x)}, 4);
    for (double x = g.x + 20; x < g.right(); x += 47) fill_disc(c, PALETTE.rose, {x, 284 + 6 * std::cos(x)}, 2.8);
}

static void draw_lawn(Ctx& c, const Rect& g) {
    c.fillStyle = vertical_gradient(350, GLASS_BOTTOM, {{0, "#CDEBB4"}, {1, "#B2DE9C"}});
    c.fillRect(g.x, 326, g.w, GLASS_BOTTOM - 326);
    c.fillStyle = "rgba(255,255,255,.14)";
    for (double i = 0; i < 4; i++) {
        c.beginPath();
        polyline_path(c, {{g.x + 100 * i, GLASS_BOTTOM}, {g.x + 100 * i + 50, GLASS_BOTTOM}, {g.x + 86 * i + 80, 372}, {g.x + 86 * i + 50, 372}});
        c.fill();
    }
}

static void draw_fence(Ctx& c, const Rect& g) {
    soft_shadow(c, 200, 376, 190, 6, 0.12);
    for (double x = g.x + 2; x < g.right(); x += 19)
        cel(c, [x](Ctx& c) {
            c.moveTo(x, 374);
            c.lineTo(x, 306);
            c.quadraticCurveTo(x + 8.5, 290, x + 17, 306);
            c.lineTo(x + 17, 374);
            c.closePath();
        }, "#F6DEC4", 298, 374, 1.3);
    for (const double y : {318.0, 354.0}) cel_box(c, {g.x - 4, y, g.w + 8, 8}, 2, "#EFCDAE", 1.3);

    static constexpr Colour BUDS[] = {PALETTE.rose_deep, PALETTE.butter, PALETTE.lilac_deep, "#F7A8B8"};
    int i = 0;
    for (double x = g.x + 14; x < g.right(); x += 32, i++) {
        line(c, STEM, 2, {{x, 384}, {x, 368}});
        fill_oval(c, BUDS[i % 4], {x, 365}, 4.6, 5.6);
        fill_disc(c, "rgba(255,255,255,.4)", {x - 1.4, 363}, 1.4);
    }
}

static void draw_ground(Ctx& c) {
    for (const auto& [at, rx, ry] : {std::tuple{Vec2{170, 430}, 20.0, 7.0}, {{150, 470}, 22.0, 8.0}, {{176, 516}, 24.0, 9.0}}) {
        soft_shadow(c, at.x + 2, at.y + 3, rx, ry, 0.12);
        cel_oval(c, at, rx, ry, "#E9DDE6", 1.2);
    }
    for (int i = 0; i < 22; i++) daisy(c, {30.0 + 73 * i % 340, 392.0 + 47 * i % 150}, 4, "#fff", PALETTE.butter_deep);

    soft_shadow(c, 320, 474, 34, 7, 0.2);
    cel(c, [](Ctx& c) {
        c.moveTo(308, 470);
        c.quadraticCurveTo(314, 450, 312, 420);
        c.lineTo(328, 420);
        c.quadraticCurveTo(326, 450, 332, 470);
        c.closePath();
    }, "#E2D8EA", 420, 474, 1.5);
    cel_oval(c, {320, 472}, 22, 6, "#DACFE3", 1.4);
    cel(c, [](Ctx& c) {
        c.moveTo(282, 404);
        c.quadraticCurveTo(320, 444, 358, 404);
        c.closePath();
    }, "#E8DFEE", 404, 424, 1.6);
    cel_oval(c, {320, 404}, 40, 8, "#EEE6F2", 1.6);
    c.fillStyle = vertical_gradient(399, 410, {{0, "#A9DCF3"}, {1, "#D3EEF9"}});
    fill_oval(c, {320, 405}, 33, 5);
    fill_oval(c, "rgba(255,255,255,.7)", {308, 404}, 8, 1.4);
}

// ---- the tree, and the feeder on its branch

static void draw_clump(Ctx& c, Vec2 at, double r, Colour colour) {
    struct Puff { double x, y, r; };
    const auto path = [=](Ctx& c) {
        for (const Puff& p : {Puff{0, 0, 1}, {-0.72, 0.28, 0.62}, {0.72, 0.3, 0.62}, {-0.38, -0.5, 0.6}, {0.4, -0.48, 0.58}, {0, 0.5, 0.6}}) {
            c.moveTo(at.x + r * (p.x + p.r), at.y + r * p.y);
            c.arc(at.x + r * p.x, at.y + r * p.y, r * p.r, 0, TAU);
        }
    };
    const auto kept = c.scoped_save();
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 3.2;
    c.stroke();
    shaded_part(c, path, colour, at.y - 1.1 * r, at.y + 0.9 * r, {.outlined = false});
}

static void draw_tree(Ctx& c) {
    constexpr Colour BARK = "#C79A80";
    soft_shadow(c, 74, 474, 34, 7, 0.2);
    struct Limb { Curve along; double w0, w1, y0, y1; };
    for (const Limb& limb : {Limb{{{70, 476}, {60, 380}, {96, 300}, {84, 214}}, 24, 15, 200, 480},
                             {{{84, 222}, {80, 170}, {66, 140}, {60, 110}}, 15, 8, 100, 230},
                             {{{200, 158}, {214, 134}, {232, 124}, {244, 112}}, 6, 3, 108, 160},
                             {{{84, 214}, {150, 166}, {250, 148}, {362, 158}}, 15, 6, 140, 220}})
        cel(c, [&](Ctx& c) { tube_path(c, limb.along, limb.w0, limb.w1, true); }, BARK, limb.y0, limb.y1, 1.7);

    for (const auto& [x, turned] : {std::pair{52.0, -0.5}, {58.0, -0.15}, {65.0, 0.2}, {72.0, -0.2}, {79.0, 0.15}, {86.0, 0.5}})
        leaf(c, {x, 493}, turned, 20, 8, LEAF);

    int i = 0;
    for (const auto& [at, r] : {std::pair{Vec2{54, 108}, 30.0}, {{118, 126}, 26.0}, {{78, 152}, 20.0}, {{178, 128}, 22.0}, {{236, 104}, 20.0},
                                {{300, 122}, 20.0}, {{360, 132}, 20.0}})
        draw_clump(c, at, r, i++ % 2 ? Colour("#F9CDD3") : Colour("#F7BFC8"));
    for (const Vec2 at : {Vec2{40, 104}, {66, 92}, {84, 118}, {110, 116}, {132, 130}, {70, 152}, {170, 122}, {190, 134}, {230, 98}, {248, 110},
                          {290, 114}, {310, 126}, {350, 128}, {368, 140}})
        daisy(c, at, 5.4, "#FFF1F3", PALETTE.rose_deep);
}

static void draw_feeder(Ctx& c) {
    const double x = HOOK.x, top = FEEDER_TOP, foot = FEEDER_FOOT;
    line(c, "#B08A78", 1.6, {HOOK + Vec2{0, 2}, {x, top - 6}});
    cel_box(c, {x - 11, top + 4, 22, foot - top - 10}, 5, "#E8F5FB", 1.4);
    fill_box(c, "#E9C48E", {x - 8, top + 24, 16, foot - top - 32}, 3);
    for (int i = 0; i < 14; i++) fill_disc(c, "#C99A64", {x - 5 + 7 * i % 11, top + 28 + std::fmod(5.0 * i, foot - top - 38)}, 1.3);
    fill_box(c, "rgba(255,255,255,.6)", {x - 8, top + 11, 3, foot - top - 22}, 1.5);
    cel_polygon(c, {{x - 20, top + 8}, {x, top - 8}, {x + 20, top + 8}}, PALETTE.rose_deep, 1.5);
    line(c, "#B08A78", 2.8, {{x - 33, foot - 3}, {x + 33, foot - 3}});
    cel_box(c, {x - 15, foot - 7, 30, 7}, 3, PALETTE.rose, 1.3);
}

// ---- the box with tulips, on whose edge friends sit

static void draw_box(Ctx& c) {
    static constexpr Colour TULIPS[] = {PALETTE.rose_deep, PALETTE.butter_deep, PALETTE.lilac_deep};
    soft_shadow(c, 200, GLASS_BOTTOM + 2, 190, 6, 0.16);
    int i = 0;
    for (double x = 30; x < 380; x += 17, i++) {
        const double lean = i % 3 - 1, high = 24 + 3 * (i % 3);
        line(c, STEM, 2, {{x, GLASS_BOTTOM - 12}, {x + 2 * lean, GLASS_BOTTOM - high}});
        if (i % 3 != 1) {
            leaf(c, {x, GLASS_BOTTOM - 13}, 0.4 * lean + 0.2, 15, 6, LEAF);
            continue;
        }
        const double y = GLASS_BOTTOM - 27;
        cel(c, [=](Ctx& c) {
            c.moveTo(x - 5, y - 6);
            polyline_path(c, {{x - 5, y - 6}, {x - 2.5, y - 2.5}, {x, y - 7}, {x + 2.5, y - 2.5}, {x + 5, y - 6}});
            c.quadraticCurveTo(x + 6, y + 4, x, y + 4);
            c.quadraticCurveTo(x - 6, y + 4, x - 5, y - 6);
            c.closePath();
        }, TULIPS[i / 3 % 3], y - 7, y + 4, 1.1);
    }
    cel_box(c, {24, GLASS_BOTTOM - 16, 352, 22}, 5, "#EFA488", 1.6);
    fill_box(c, PALETTE.cream.with_alpha(0.45f), {30, GLASS_BOTTOM - 14, 340, 3}, 1.5);
    c.fillStyle = PALETTE.cream.with_alpha(0.6f);
    for (const double x : {70.0, 140.0, 260.0, 330.0}) heart(c, x, GLASS_BOTTOM - 8, 3.4);
}

void draw_garden(Ctx& c, const Rect& glass) {
    draw_far(c, glass);
    draw_lawn(c, glass);
    draw_fence(c, glass);
    draw_ground(c);
    draw_tree(c);
    draw_feeder(c);
    draw_box(c);
}

// Where a petal is follows from the time alone; each time it falls it comes down somewhere else.
void draw_garden_life(Ctx& c, const ChatterRun& run) {
    const double top = 110, way = GLASS_BOTTOM - 20 - top;
    for (int i = 0; i < 7; i++) {
        const double own = fraction(0.618034 * i + 0.3), fallen = fraction(0.37 * i) + (11 + 10 * own) * run.t / way;
        const double fading = std::min({1.0, 12 * fraction(fallen), 12 * (1 - fraction(fallen))});
        const double x = 30 + 330 * fraction(0.5698 * i + 0.2887 * std::floor(fallen)) + 14 * std::sin((1 + own) * run.t + 2 * i);
        fill_oval(c, Colour("#F7B4C2").with_alpha(float(fading)), {x, top + way * fraction(fallen)}, 3.8, 2.2, run.t + i);
    }
    for (const Bird& bird : run.birds) {
        if (!bird.perch || bird.perch->ground != bath || bird.flight || !bird.is_in_garden()) continue;
        const double p = fraction(1.2 * run.t + 0.3 * bird.id);
        ring(c, Colour("#fff").with_alpha(float(0.7 * (1 - p))), 1.3, {bird.at.x + 6 * bird.dir, 406}, 6 + 14 * p, 1.4 + 2.5 * p);
    }
}

}  // namespace tuft::chatter
