// The garden behind the cottage: sky, tree, hedge and fence, the lawn with its stones. The lamp and the moon of its evening.
#include <algorithm>

#include "art/light.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr Colour GRASS = "#6DB07A";
static constexpr double FENCE = 310, LAWN = 372;

// ---- what lies behind

static void paint_sky(Ctx& c, const Rect& view, bool night) {
    const auto sky = night ? vertical_gradient(view.y, 330, {{0, "#5E4A78"}, {0.55, "#A87BA6"}, {1, "#F8C9A6"}})
                           : vertical_gradient(view.y, 330, {{0, "#93CFF2"}, {0.6, "#CBE9F6"}, {1, "#F2FAF6"}});
    c.fillStyle = sky;
    c.fillRect(view.x, view.y, view.w, 340 - view.y);
    const double top = view.y;
    if (!night) {
        light_spot(c, {196, top + 112}, 120, 120, "#FFF8DC", 0.85);
        fill_disc(c, "#FFEFB6", {196, top + 112}, 22);
        for (const auto& [x, y, size] : {std::tuple{262, 150, 2.2}, {150, 186, 1.5}, {560, 130, 2.6}, {720, 200, 1.8}}) cloud(c, {double(x), top + y}, size, "rgba(255,255,255,.9)");
        return;
    }
    for (int i = 0; i < 48; i++) {  // by the golden ratio they lie evenly at any width
        const double x = view.x + std::fmod(0.618034 * i, 1) * view.w, y = top + 74 + std::fmod(53.0 * i, 130);
        fill_disc(c, Colour("#FFF3DC").with_alpha(i % 4 ? 0.6f : 0.9f), {x, y}, i % 4 ? 1.1 : 1.9);
    }
    additive_glow(c, {250, 300}, 280, 90, "#FFC58C", 0.5);
    additive_glow(c, {214, top + 118}, 60, 60, "#FFF0D0", 0.4);
    c.fillStyle = "#FFF3D6";
    c.beginPath();
    crescent_path(c, {214, top + 118}, 19);
    c.fill();
}

static void paint_hills(Ctx& c, const Rect& view, bool night) {
    for (const bool far : {true, false}) {
        c.fillStyle = night ? (far ? Colour("#A985B0") : Colour("#8E7099")) : far ? Colour("#CBE6CF") : Colour("#B4DBB9");
        c.beginPath();
        c.moveTo(view.x, 340);
        for (double x = view.x; x < view.right() + 20; x += 20) c.lineTo(x, (far ? 232 : 250) + 11 * std::sin(x / (far ? 47 : 61) + (far ? 1 : 4)));
        c.lineTo(view.right() + 20, 340);
        c.fill();
    }
}

static void paint_tree(Ctx& c, Vec2 foot, double size, bool night) {
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(size);
    const auto trunk = [](Ctx& c) { tube_path(c, {{0, 0}, {2, -50}, {-4, -80}, {-2, -130}}, 22, 12); };
    cel(c, trunk, "#B98467", -130, 0, 1.7);
    static constexpr Puff PUFFS[] = {{{-34, -132}, 34}, {{36, -130}, 36}, {{0, -116}, 34}, {{-20, -172}, 36}, {{26, -176}, 38}, {{0, -146}, 40}};
    foliage(c, PUFFS, night ? Colour("#6E9C8A") : Colour("#8CCB92"));
    for (const Vec2 apple : {Vec2{-44, -124}, {-14, -108}, {24, -122}, {50, -142}, {-28, -160}, {12, -186}, {34, -170}}) {
        cel_disc(c, apple, 5.4, night ? Colour("#D88A96") : Colour("#EE7F74"), 1.2);
        fill_disc(c, "rgba(255,255,255,.75)", apple - Vec2{1.8, 2}, 1.3);
    }
}

static void paint_hedge(Ctx& c, const Rect& view, bool night) {
    constexpr double WIDE = 26;
    const Colour green = night ? Colour("#5F8F7C") : Colour("#83C08C");
    const double from = snapped_down(view.x, WIDE) - WIDE;
    const auto top = [](double x) { return 266 + 4 * std::sin(x / 70); };
    const auto path = [&](Ctx& c) {
        c.moveTo(from, LAWN + 2);
        c.lineTo(from, top(from));
        for (double x = from; x < view.right() + WIDE; x += WIDE) c.bezierCurveTo(x + 1, top(x) - 17, x + WIDE - 1, top(x) - 17, x + WIDE, top(x + WIDE));
        c.lineTo(view.right() + 2 * WIDE, LAWN + 2);
        c.closePath();
    };
    cel(c, path, green, 250, LAWN, 1.6, [&](Ctx& c) {
        Mulberry32 chance{11};
        for (double x = from; x < view.right() + WIDE; x += 9) {
            const double y = 268 + 96 * chance(), turn = 3 * chance();
            fill_oval(c, chance() < 0.5 ? mix(green, "#FFFFE0", 0.22) : mix(green, INK, 0.1), {x, y}, 4.6, 2.8, turn);
        }
    });
}

static void paint_fence(Ctx& c, const Rect& view) {
    constexpr double WIDE = 19;
    constexpr Colour WOOD = "#FBF1E6";
    for (const double y : {326.0, 354.0}) cel_box(c, {view.x - 4, y, view.w + 8, 6}, 2, "#EFE0D0", 1.3);
    for (double x = snapped_down(view.x, WIDE); x < view.right() + WIDE; x += WIDE) {
        const auto picket = [=](Ctx& c) {
            c.moveTo(x + 3, LAWN + 2);
            c.lineTo(x + 3, FENCE + 8);
            c.quadraticCurveTo(x + 3.4, FENCE + 1, x + 9.5, FENCE - 4);
            c.quadraticCurveTo(x + 15.6, FENCE + 1, x + 16, FENCE + 8);
            c.lineTo(x + 16, LAWN + 2);
            c.closePath();
        };
        cel(c, picket, WOOD, FENCE, LAWN, 1.3);
    }
}

// ---- the lawn

static void paint_lawn(Ctx& c, const Rect& view, double book) {
    c.fillStyle = vertical_gradient(LAWN, view.bottom(), {{0, "#A6D99C"}, {0.5, "#93CE90"}, {1, "#7DBF86"}});
    c.fillRect(view.x, LAWN, view.w, view.bottom() - LAWN);
    for (int i = 0; i < 5; i++) {  // mown to and fro
        const double y = 478 + 56 * i;
        c.fillStyle = "rgba(255,255,230,.11)";
        c.beginPath();
        polyline_path(c, {{view.x, y + 16}, {view.right(), y - 12}, {view.right(), y + 14}, {view.x, y + 42}});
        c.fill();
    }
    struct Stone { double x, y, rx; };
    for (const auto& [x, y, rx] : {Stone{40, 508, 22}, {92, 530, 25}, {150, 548, 27}, {214, 574, 29}, {286, 598, 31}, {362, 626, 33}, {442, 652, 34}, {530, 676, 35}, {-24, 500, 20}}) {
        fill_oval(c, shadow_colour(0.14), {x + 1, y + 3.4}, rx + 1, 0.34 * rx);
        cel_oval(c, {x, y}, rx, 0.32 * rx, "#E9DDD2", 1.3);
    }
    Mulberry32 chance{4};
    const double high = view.bottom() - 490;
    for (int i = 0; i < int(view.w / 11); i++) {
        const double x = view.x + chance() * view.w, y = 490 + high * chance();
        if (i % 3 == 0) {
            for (const double lean : {-4.0, 0.0, 4.0}) line(c, GRASS, 2.2, {{x + 0.4 * lean, y}, {x + 0.5 * lean, y - 5}, {x + 1.4 * lean, y - 9 + std::abs(lean) / 2}});
        } else if (y < book - 6 || y > book + 76) {
            blossom(c, {x, y}, 4, 6, "#FFFFFF", PALETTE.butter_deep, x);
        }
    }
}

static void paint_watering_can(Ctx& c, Vec2 foot) {
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    soft_shadow(c, 2, 0, 34, 6, 0.2);
    const Colour tin = PALETTE.mint_deep;
    c.beginPath();
    c.arc(-4, -32, 17, 0.85 * PI, 1.95 * PI);
    stroke_outlined(c, tin, 4, 1.4);
    cel_polygon(c, {{12, -8}, {36, -36}, {30, -40}, {12, -22}}, tin, 1.6);
    cel_oval(c, {35, -40}, 9, 4, mix(tin, PALETTE.cream, 0.5), 1.5, 0.75);
    cel_box(c, {-20, -34, 34, 34}, 7, tin, 1.6, [](Ctx& c) { fill_box(c, "rgba(255,255,255,.45)", {-20, -27, 34, 4}, 0); });
    fill_oval(c, mix(tin, INK, 0.35), {-3, -33}, 12, 2.6);
    c.fillStyle = PALETTE.rose;
    heart(c, -3, -20, 6);
}

// ---- light

static void paint_lamp(Ctx& c) {
    const Vec2 at = {376, 340};
    soft_shadow(c, at.x, 472, 14, 4, 0.2);
    cel_box(c, {at.x - 2.6, at.y + 12, 5.2, 120}, 2, "#7A6288", 1.4);
    cel_box(c, {at.x - 10, at.y - 12, 20, 26}, 5, "#FFE9A0", 1.6, [&](Ctx& c) {
        fill_oval(c, "#FFFBE6", at + Vec2{0, 2}, 5, 8);
        line(c, "rgba(122,98,136,.6)", 1.4, {at + Vec2{0, -14}, at + Vec2{0, 16}});
    });
    cel_polygon(c, {at + Vec2{-14, -11}, at + Vec2{0, -23}, at + Vec2{14, -11}}, "#7A6288", 1.6);
}

static void paint_daylight(Ctx& c, const Rect& view) {
    struct Light { double x, y, rx; };
    for (const auto& [x, y, rx] : {Light{230, 520, 70}, {330, 470, 60}, {120, 610, 60}, {300, 680, 80}, {560, 560, 90}})
        light_spot(c, {x, y}, rx, 0.3 * rx, "#FFF8CE", 0.35);
    fill_oval(c, shadow_colour(0.06), {380, 506}, 90, 14);
    vignette(c, view, 0.1);
}

static void paint_evening(Ctx& c, const Rect& view) {
    {
        const auto kept = c.scoped_save();
        c.globalCompositeOperation = Composite::multiply;
        c.fillStyle = vertical_gradient(view.y, view.bottom(), {{0, "#FFFFFF"}, {0.25, "#E4D2EE"}, {0.5, "#B7A2D6"}, {1, "#9486C4"}});
        c.fillRect(view.x, view.y, view.w, view.h);
    }
    // the cottage's windows
    for (double x = 58; x > view.x - 60; x -= 240) additive_glow(c, {x, 178}, 66, 74, "#FFC96E", 0.5);
    paint_lamp(c);
    additive_glow(c, {376, 340}, 120, 120, "#FFD98A", 0.55);
    additive_glow(c, {376, 476}, 120, 34, "#FFD98A", 0.4);
    vignette(c, view, 0.18);
}

void paint_garden(Ctx& c, const Rect& seen, bool night) {
    const Rect view = seen.expanded(2);
    const double book = book_page(seen).y;
    paint_sky(c, view, night);
    paint_hills(c, view, night);
    for (const auto& [x, size] : {std::pair{396, 1.0}, {590, 0.8}, {760, 1.05}}) paint_tree(c, {double(x), 330}, size, night);
    paint_hedge(c, view, night);
    paint_fence(c, view);
    paint_lawn(c, view, book);
    paint_cottage(c, view, night);
    paint_bed(c, view, night);
    paint_watering_can(c, {42, 586});  // behind the Fip
    if (night) paint_evening(c, view);
    else paint_daylight(c, view);
}

// ---- what moves

static void paint_gust(Ctx& c, const FlutterRun& run) {
    const double strength = std::abs(run.wind);
    if (strength < 6) return;
    const double way = run.wind > 0 ? 1 : -1;
    const auto kept = c.scoped_save();
    c.strokeStyle = Colour("#FFFFFF").with_alpha(float(0.6 * std::min(1.0, strength / run.level.wind_speed)));
    c.lineWidth = 2.2;
    c.beginPath();
    for (int i = 0; i < 6; i++) {
        const double wave = std::fmod(240 * way * run.t + 137 * i, 560), x = (wave < 0 ? wave + 560 : wave) - 80, y = 180 + 62 * i;
        c.moveTo(x, y);
        c.bezierCurveTo(x + 20 * way, y - 7, x + 38 * way, y + 5, x + 56 * way, y - 2);
        c.bezierCurveTo(x + 70 * way, y - 8, x + 62 * way, y - 18, x + 54 * way, y - 12);
    }
    c.stroke();
}

// Warmth that the evening has kept, here and there: too faint to be taken for a firefly.
static void paint_evening_glows(Ctx& c, double t) {
    static constexpr Vec2 PLACES[] = {{30, 500}, {206, 290}, {268, 298}, {226, 488}, {306, 504}};
    for (int i = 0; i < int(std::size(PLACES)); i++) {
        const auto kept = c.scoped_save();
        c.globalAlpha *= 0.5 + 0.5 * std::sin(1.4 * t + 1.7 * i);
        additive_glow(c, PLACES[i], 24, 24, "#FFA860", 0.36, 0.4);
    }
}

void paint_air(Ctx& c, const FlutterRun& run) {
    const bool night = run.level.is_night;
    if (night) paint_evening_glows(c, run.t);
    static constexpr Colour DAY[] = {"#F9D3D6", PALETTE.lilac, PALETTE.cream}, EVENING[] = {PALETTE.rose, PALETTE.lilac, PALETTE.butter};
    for (const Petal& petal : run.petals) fill_oval(c, (night ? EVENING : DAY)[petal.colour], petal.at, 3.6 * petal.size, 2 * petal.size, petal.angle);
    paint_gust(c, run);
}

}  // namespace tuft::flutter
