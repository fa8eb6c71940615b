// Draws the garden by day and in the evening: the sky, the trees, the hedge, the fence and the lawn. Also draws the
// petals and the gusts of wind that move through the air.
#include <algorithm>

#include "art/light.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr Colour GRASS = "#6DB07A";
static constexpr double FENCE_TOP = 310, LAWN_TOP = 372;

// ---- the background ----

static void day_sky(Ctx& c, const Rect& view) {
    const Vec2 sun = {196, view.y + 112};
    light_spot(c, sun, 120, 120, "#FFF8DC", 0.85);
    fill_disc(c, "#FFEFB6", sun, 22);
    struct Cloud { double x, y, size; };  // y is measured from the top of the view
    for (const auto& [x, y, size] : {Cloud{262, 150, 2.2}, {150, 186, 1.5}, {560, 130, 2.6}, {720, 200, 1.8}})
        cloud(c, {x, view.y + y}, size, "rgba(255,255,255,.9)");
}

static void evening_sky(Ctx& c, const Rect& view) {
    for (int i = 0; i < 48; i++) {
        // Multiples of the golden ratio spread the stars evenly over a view of any width.
        const double x = view.x + std::fmod(0.618034 * i, 1) * view.w;
        const double y = view.y + 74 + std::fmod(53.0 * i, 130);
        const bool is_bright = i % 4 == 0;
        fill_disc(c, Colour("#FFF3DC").with_alpha(is_bright ? 0.9f : 0.6f), {x, y}, is_bright ? 1.9 : 1.1);
    }
    const Vec2 moon = {214, view.y + 118};
    additive_glow(c, {250, 300}, 280, 90, "#FFC58C", 0.5);  // the last sunlight above the hills
    additive_glow(c, moon, 60, 60, "#FFF0D0", 0.4);
    c.fillStyle = "#FFF3D6";
    c.beginPath();
    crescent_path(c, moon, 19);
    c.fill();
}

static void sky(Ctx& c, const Rect& view, bool is_night) {
    c.fillStyle = is_night ? vertical_gradient(view.y, 330, {{0, "#5E4A78"}, {0.55, "#A87BA6"}, {1, "#F8C9A6"}})
                           : vertical_gradient(view.y, 330, {{0, "#93CFF2"}, {0.6, "#CBE9F6"}, {1, "#F2FAF6"}});
    c.fillRect(view.x, view.y, view.w, 340 - view.y);
    if (is_night) evening_sky(c, view);
    else day_sky(c, view);
}

// A row of hills whose outline is a sine wave.
struct Hills {
    Colour colour;
    double y;      // middle height of the outline
    double width;  // width of a hill, divided by π
    double phase;  // shifts the wave, in radians
};
static void hills(Ctx& c, const Rect& view, const Hills& shape) {
    c.fillStyle = shape.colour;
    c.beginPath();
    c.moveTo(view.x, 340);
    for (double x = view.x; x < view.right() + 20; x += 20)
        c.lineTo(x, shape.y + 11 * std::sin(x / shape.width + shape.phase));
    c.lineTo(view.right() + 20, 340);
    c.fill();
}

static void apple_tree(Ctx& c, Vec2 foot, double size, bool is_night) {
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(size);
    const auto trunk = [](Ctx& c) { tube_path(c, {{0, 0}, {2, -50}, {-4, -80}, {-2, -130}}, 22, 12); };
    cel(c, trunk, "#B98467", -130, 0, 1.7);
    static constexpr Puff PUFFS[] = {{{-34, -132}, 34}, {{36, -130}, 36},  {{0, -116}, 34},
                                     {{-20, -172}, 36}, {{26, -176}, 38}, {{0, -146}, 40}};
    foliage(c, PUFFS, is_night ? Colour("#6E9C8A") : Colour("#8CCB92"));
    static constexpr Vec2 APPLES[] = {{-44, -124}, {-14, -108}, {24, -122}, {50, -142},
                                      {-28, -160}, {12, -186},  {34, -170}};
    for (const Vec2 apple : APPLES) {
        cel_disc(c, apple, 5.4, is_night ? Colour("#D88A96") : Colour("#EE7F74"), 1.2);
        fill_disc(c, "rgba(255,255,255,.75)", apple - Vec2{1.8, 2}, 1.3);
    }
}

// Draws a hedge whose upper edge is a row of round puffs.
static void hedge(Ctx& c, const Rect& view, bool is_night) {
    constexpr double PUFF_WIDTH = 26;
    const Colour green = is_night ? Colour("#5F8F7C") : Colour("#83C08C");
    const double left = snapped_down(view.x, PUFF_WIDTH) - PUFF_WIDTH;
    const auto top_y = [](double x) { return 266 + 4 * std::sin(x / 70); };
    const auto outline = [&](Ctx& c) {
        c.moveTo(left, LAWN_TOP + 2);
        c.lineTo(left, top_y(left));
        for (double x = left; x < view.right() + PUFF_WIDTH; x += PUFF_WIDTH) {
            const double puff_top = top_y(x) - 17;
            c.bezierCurveTo(x + 1, puff_top, x + PUFF_WIDTH - 1, puff_top, x + PUFF_WIDTH, top_y(x + PUFF_WIDTH));
        }
        c.lineTo(view.right() + 2 * PUFF_WIDTH, LAWN_TOP + 2);
        c.closePath();
    };
    const auto leaves = [&](Ctx& c) {
        Mulberry32 random{11};
        for (double x = left; x < view.right() + PUFF_WIDTH; x += 9) {
            const double y = 268 + 96 * random();
            const double angle = 3 * random();
            const Colour colour = random() < 0.5 ? mix(green, "#FFFFE0", 0.22) : mix(green, INK, 0.1);
            fill_oval(c, colour, {x, y}, 4.6, 2.8, angle);
        }
    };
    cel(c, outline, green, 250, LAWN_TOP, 1.6, leaves);
}

static void fence(Ctx& c, const Rect& view) {
    constexpr double SPACING = 19;  // from picket to picket
    for (const double y : {326.0, 354.0}) cel_box(c, {view.x - 4, y, view.w + 8, 6}, 2, "#EFE0D0", 1.3);
    for (double x = snapped_down(view.x, SPACING); x < view.right() + SPACING; x += SPACING) {
        const auto picket = [=](Ctx& c) {
            c.moveTo(x + 3, LAWN_TOP + 2);
            c.lineTo(x + 3, FENCE_TOP + 8);
            c.quadraticCurveTo(x + 3.4, FENCE_TOP + 1, x + 9.5, FENCE_TOP - 4);
            c.quadraticCurveTo(x + 15.6, FENCE_TOP + 1, x + 16, FENCE_TOP + 8);
            c.lineTo(x + 16, LAWN_TOP + 2);
            c.closePath();
        };
        cel(c, picket, "#FBF1E6", FENCE_TOP, LAWN_TOP, 1.3);
    }
}

// ---- the lawn ----

static void stepping_stones(Ctx& c) {
    struct Stone { double x, y, rx; };
    static constexpr Stone STONES[] = {{40, 508, 22},  {92, 530, 25},  {150, 548, 27}, {214, 574, 29}, {286, 598, 31},
                                       {362, 626, 33}, {442, 652, 34}, {530, 676, 35}, {-24, 500, 20}};
    for (const auto& [x, y, rx] : STONES) {
        fill_oval(c, shadow_colour(0.14), {x + 1, y + 3.4}, rx + 1, 0.34 * rx);
        cel_oval(c, {x, y}, rx, 0.32 * rx, "#E9DDD2", 1.3);
    }
}

// Draws three blades of grass that lean to the left, not at all, and to the right.
static void grass_tuft(Ctx& c, Vec2 at) {
    for (const double lean : {-4.0, 0.0, 4.0}) {
        const Vec2 root = {at.x + 0.4 * lean, at.y};
        const Vec2 bend = {at.x + 0.5 * lean, at.y - 5};
        const Vec2 tip = {at.x + 1.4 * lean, at.y - 9 + std::abs(lean) / 2};
        line(c, GRASS, 2.2, {root, bend, tip});
    }
}

// Draws the lawn with its stones, grass and small flowers. `book_top` is the y of the sticker book: no flower grows
// behind the book or at its sides.
static void lawn(Ctx& c, const Rect& view, double book_top) {
    c.fillStyle = vertical_gradient(LAWN_TOP, view.bottom(), {{0, "#A6D99C"}, {0.5, "#93CE90"}, {1, "#7DBF86"}});
    c.fillRect(view.x, LAWN_TOP, view.w, view.bottom() - LAWN_TOP);
    for (int i = 0; i < 5; i++) {  // pale stripes, as a lawn mower leaves them
        const double y = 478 + 56 * i;
        c.fillStyle = "rgba(255,255,230,.11)";
        c.beginPath();
        polyline_path(c, {{view.x, y + 16}, {view.right(), y - 12}, {view.right(), y + 14}, {view.x, y + 42}});
        c.fill();
    }
    stepping_stones(c);

    Mulberry32 random{4};
    const double height = view.bottom() - 490;
    for (int i = 0; i < int(view.w / 11); i++) {
        const double x = view.x + random() * view.w;
        const double y = 490 + height * random();
        const bool is_clear_of_book = y < book_top - 6 || y > book_top + 76;
        if (i % 3 == 0) grass_tuft(c, {x, y});
        else if (is_clear_of_book) blossom(c, {x, y}, 4, 6, "#FFFFFF", PALETTE.butter_deep, x);
    }
}

static void watering_can(Ctx& c, Vec2 foot) {
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    soft_shadow(c, 2, 0, 34, 6, 0.2);
    const Colour tin = PALETTE.mint_deep;
    c.beginPath();  // the handle
    c.arc(-4, -32, 17, 0.85 * PI, 1.95 * PI);
    stroke_outlined(c, tin, 4, 1.4);
    cel_polygon(c, {{12, -8}, {36, -36}, {30, -40}, {12, -22}}, tin, 1.6);  // the spout
    cel_oval(c, {35, -40}, 9, 4, mix(tin, PALETTE.cream, 0.5), 1.5, 0.75);
    const auto pale_stripe = [](Ctx& c) { fill_box(c, "rgba(255,255,255,.45)", {-20, -27, 34, 4}, 0); };
    cel_box(c, {-20, -34, 34, 34}, 7, tin, 1.6, pale_stripe);
    fill_oval(c, mix(tin, INK, 0.35), {-3, -33}, 12, 2.6);
    c.fillStyle = PALETTE.rose;
    heart(c, -3, -20, 6);
}

// ---- light ----

static constexpr Vec2 LAMP = {376, 340};  // must be the place of the lamp in FLOWER_SPOTS

static void garden_lamp(Ctx& c) {
    constexpr Colour METAL = "#7A6288";
    soft_shadow(c, LAMP.x, 472, 14, 4, 0.2);
    cel_box(c, {LAMP.x - 2.6, LAMP.y + 12, 5.2, 120}, 2, METAL, 1.4);
    cel_box(c, {LAMP.x - 10, LAMP.y - 12, 20, 26}, 5, "#FFE9A0", 1.6, [](Ctx& c) {
        fill_oval(c, "#FFFBE6", LAMP + Vec2{0, 2}, 5, 8);
        line(c, "rgba(122,98,136,.6)", 1.4, {LAMP + Vec2{0, -14}, LAMP + Vec2{0, 16}});
    });
    cel_polygon(c, {LAMP + Vec2{-14, -11}, LAMP + Vec2{0, -23}, LAMP + Vec2{14, -11}}, METAL, 1.6);
}

// Draws spots of sunlight and a patch of shade on the lawn.
static void daylight(Ctx& c, const Rect& view) {
    struct Spot { double x, y, rx; };
    for (const auto& [x, y, rx] : {Spot{230, 520, 70}, {330, 470, 60}, {120, 610, 60}, {300, 680, 80}, {560, 560, 90}})
        light_spot(c, {x, y}, rx, 0.3 * rx, "#FFF8CE", 0.35);
    fill_oval(c, shadow_colour(0.06), {380, 506}, 90, 14);
    vignette(c, view, 0.1);
}

// Darkens the garden, and then lights the cottage's windows and the garden lamp.
static void evening_light(Ctx& c, const Rect& view) {
    {
        const auto kept = c.scoped_save();
        c.globalCompositeOperation = Composite::multiply;
        c.fillStyle = vertical_gradient(view.y, view.bottom(),
                                        {{0, "#FFFFFF"}, {0.25, "#E4D2EE"}, {0.5, "#B7A2D6"}, {1, "#9486C4"}});
        c.fillRect(view.x, view.y, view.w, view.h);
    }
    for (double window_x = 58; window_x > view.x - 60; window_x -= 240)
        additive_glow(c, {window_x, 178}, 66, 74, "#FFC96E", 0.5);
    garden_lamp(c);
    additive_glow(c, LAMP, 120, 120, "#FFD98A", 0.55);
    additive_glow(c, {LAMP.x, 476}, 120, 34, "#FFD98A", 0.4);  // the lamp's light on the ground
    vignette(c, view, 0.18);
}

void draw_garden(Ctx& c, const Rect& visible, bool is_night) {
    const Rect view = visible.expanded(2);
    sky(c, view, is_night);
    const Colour far_hills = is_night ? Colour("#A985B0") : Colour("#CBE6CF");
    const Colour near_hills = is_night ? Colour("#8E7099") : Colour("#B4DBB9");
    hills(c, view, {.colour = far_hills, .y = 232, .width = 47, .phase = 1});
    hills(c, view, {.colour = near_hills, .y = 250, .width = 61, .phase = 4});
    apple_tree(c, {396, 330}, 1, is_night);
    apple_tree(c, {590, 330}, 0.8, is_night);
    apple_tree(c, {760, 330}, 1.05, is_night);
    hedge(c, view, is_night);
    fence(c, view);
    lawn(c, view, sticker_page(visible).y);
    draw_cottage(c, view, is_night);
    draw_flower_bed(c, view, is_night);
    watering_can(c, {42, 586});
    if (is_night) evening_light(c, view);
    else daylight(c, view);
}

// ---- what moves ----

// Draws curled white lines that fly with the wind.
static void gust(Ctx& c, const FlutterRun& run) {
    constexpr double CYCLE = 560;  // distance after which a line starts again on the other side
    const double speed = std::abs(run.wind);
    if (speed < 6) return;
    const double dir = run.wind > 0 ? 1 : -1;
    const double alpha = 0.6 * std::min(1.0, speed / run.level.wind_speed);
    const auto kept = c.scoped_save();
    c.strokeStyle = Colour("#FFFFFF").with_alpha(float(alpha));
    c.lineWidth = 2.2;
    c.beginPath();
    for (int i = 0; i < 6; i++) {
        const double flown = std::fmod(240 * dir * run.t + 137 * i, CYCLE);
        const double x = (flown < 0 ? flown + CYCLE : flown) - 80;
        const double y = 180 + 62 * i;
        c.moveTo(x, y);
        c.bezierCurveTo(x + 20 * dir, y - 7, x + 38 * dir, y + 5, x + 56 * dir, y - 2);
        c.bezierCurveTo(x + 70 * dir, y - 8, x + 62 * dir, y - 18, x + 54 * dir, y - 12);
    }
    c.stroke();
}

// Draws warm lights that slowly brighten and fade. They are too faint to be mistaken for fireflies.
static void evening_glows(Ctx& c, double t) {
    static constexpr Vec2 PLACES[] = {{30, 500}, {206, 290}, {268, 298}, {226, 488}, {306, 504}};
    for (int i = 0; i < int(std::size(PLACES)); i++) {
        const auto kept = c.scoped_save();
        c.globalAlpha *= 0.5 + 0.5 * std::sin(1.4 * t + 1.7 * i);
        additive_glow(c, PLACES[i], 24, 24, "#FFA860", 0.36, 0.4);
    }
}

void draw_air(Ctx& c, const FlutterRun& run) {
    static constexpr Colour DAY_PETALS[] = {"#F9D3D6", PALETTE.lilac, PALETTE.cream};
    static constexpr Colour EVENING_PETALS[] = {PALETTE.rose, PALETTE.lilac, PALETTE.butter};
    const auto& colours = run.level.is_night ? EVENING_PETALS : DAY_PETALS;
    if (run.level.is_night) evening_glows(c, run.t);
    for (const Petal& petal : run.petals)
        fill_oval(c, colours[petal.colour], petal.at, 3.6 * petal.size, 2 * petal.size, petal.angle);
    gust(c, run);
}

}  // namespace tuft::flutter
