// The cottage at the left, with flowers in its window and a rose that climbs its corner.
#include "art/light.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr double EAVES = 104, FOOT = 476, CORNER = 118;
static constexpr Colour WALL = "#F8E3CC", LEAF = "#7DB893";

static void paint_wall(Ctx& c, const Rect& view) {
    cel_box(c, {view.x - 20, EAVES - 10, CORNER - view.x + 20, FOOT - EAVES + 10}, 3, WALL, 1.7, [&](Ctx& c) {
        Mulberry32 chance{3};
        for (double y = EAVES + 14; y < FOOT; y += 13)
            for (double x = CORNER - 16 - (int(y) % 2 ? 13 : 0); x > view.x - 26; x -= 26)
                if (chance() < 0.34) fill_box(c, "rgba(222,160,128,.3)", {x, y, 23, 10}, 3);
        fill_box(c, "#D9B9A4", {view.x - 20, FOOT - 16, CORNER - view.x + 20, 18}, 0);
        fill_box(c, shadow_colour(0.13), {view.x - 20, EAVES, CORNER - view.x + 20, 15}, 0);
    });
}

static void paint_roof(Ctx& c, const Rect& view) {
    const double top = view.y - 4, right = CORNER + 14;
    const auto roof = [&](Ctx& c) {
        c.moveTo(view.x - 20, top);
        c.lineTo(right - 0.5 * (EAVES - top), top);
        c.lineTo(right, EAVES - 4);
        c.lineTo(view.x - 20, EAVES - 4);
        c.closePath();
    };
    cel(c, roof, "#E59880", top, EAVES, 1.7, [&](Ctx& c) {
        c.strokeStyle = "rgba(150,70,66,.28)";
        c.lineWidth = 1.5;
        c.beginPath();
        for (double y = EAVES - 18; y > top - 14; y -= 14)
            for (double x = right - (int(round_half_up((EAVES - y) / 14)) % 2 ? 0 : 9); x > view.x - 20; x -= 18) {
                c.moveTo(x, y);
                c.quadraticCurveTo(x - 9, y + 9, x - 18, y);
            }
        c.stroke();
    });
    cel_box(c, {view.x - 20, EAVES - 7, right - view.x + 23, 9}, 3, "#FBF1E6", 1.6);
}

// With its box of flowers, 88 wide.
static void paint_window(Ctx& c, double middle, bool night) {
    const Rect frame = {middle - 36, 134, 72, 84}, glass = {frame.x + 7, frame.y + 7, frame.w - 14, frame.h - 14};
    cel_box(c, frame, 6, PALETTE.mint, 1.7);
    fill_box(c, night ? Colour("#FFD98A") : Colour("#A9D9F2"), glass, 2);
    if (!night) glass_reflection(c, glass, 0.5);
    for (const double side : {-1.0, 1.0})  // curtains
        cel(c, [&](Ctx& c) {
            const double edge = glass.centre().x + side * glass.w / 2;
            c.moveTo(edge, glass.y);
            c.lineTo(edge - side * 20, glass.y);
            c.quadraticCurveTo(edge - side * 16, glass.y + 30, edge - side * 5, glass.y + 44);
            c.lineTo(edge, glass.y + 46);
            c.closePath();
        }, PALETTE.cream, glass.y, glass.y + 46, 1.1);
    fill_box(c, PALETTE.mint, {glass.centre().x - 2.5, glass.y, 5, glass.h}, 0);
    fill_box(c, PALETTE.mint, {glass.x, glass.centre().y - 2.5, glass.w, 5}, 0);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.2;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 2);
    c.stroke();

    for (int i = 0; i < 8; i++) {
        const Vec2 head = {middle - 38.5 + 11 * i, 234 + 5.0 * (i % 2)};
        line(c, LEAF, 1.8, {{head.x, 250}, head});
        leaf(c, {head.x, 248}, i % 2 ? 0.9 : -0.9, 11, 5.4, LEAF);
        blossom(c, head, 7, 5, i % 3 == 1 ? Colour("#F59A7C") : Colour("#F2A0B4"), PALETTE.butter, i);
    }
    soft_shadow(c, middle + 3, 269, 46, 4, 0.14);
    cel_box(c, {middle - 46, 246, 92, 20}, 4, "#D89A72", 1.6, [&](Ctx& c) { fill_box(c, "rgba(255,240,220,.5)", {middle - 46, 250, 92, 2.4}, 0); });
}

static void paint_door(Ctx& c, double middle, bool night) {
    soft_shadow(c, middle, FOOT + 3, 52, 7, 0.2);
    cel_box(c, {middle - 42, FOOT - 8, 84, 12}, 4, "#E3D2C4", 1.6);
    const auto arch = [&](double grown) {
        return [=](Ctx& c) {
            c.moveTo(middle - 34 - grown, FOOT - 8);
            c.lineTo(middle - 34 - grown, 330);
            c.bezierCurveTo(middle - 34 - grown, 286 - 1.3 * grown, middle + 34 + grown, 286 - 1.3 * grown, middle + 34 + grown, 330);
            c.lineTo(middle + 34 + grown, FOOT - 8);
            c.closePath();
        };
    };
    cel(c, arch(7), PALETTE.cream, 290, FOOT, 1.7);
    cel(c, arch(0), PALETTE.sky_deep, 296, FOOT, 1.7, [&](Ctx& c) {
        for (const double x : {-17.0, 0.0, 17.0}) line(c, "rgba(60,90,130,.3)", 1.6, {{middle + x, 290}, {middle + x, FOOT}});
    });
    cel_disc(c, {middle, 344}, 12, night ? Colour("#FFD98A") : PALETTE.sky, 1.6);
    cel_disc(c, {middle + 24, 404}, 3.6, PALETTE.butter, 1.3);
}

static void paint_hydrangea(Ctx& c, Vec2 foot, double size) {
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(size);
    soft_shadow(c, 3, 0, 56, 7, 0.2);
    static constexpr Puff PUFFS[] = {{{-34, -20}, 22}, {{34, -20}, 22}, {{0, -24}, 25}, {{-20, -46}, 22}, {{20, -46}, 22}};
    foliage(c, PUFFS, LEAF);
    static constexpr Colour HEADS[] = {"#C3B3EA", "#F4B3CB", "#A9D0F2"};
    static constexpr Vec2 PLACES[] = {{-38, -26}, {-12, -20}, {16, -26}, {40, -22}, {-24, -50}, {4, -46}, {26, -54}};
    for (size_t i = 0; i < std::size(PLACES); i++) {
        const Colour head = HEADS[i % 3];
        cel_disc(c, PLACES[i], 11, head, 1.5, [&](Ctx& c) {
            for (int k = 0; k < 12; k++) fill_disc(c, mix(head, "#FFFFFF", k % 2 ? 0.5 : 0.25), PLACES[i] + Vec2{std::cos(2.4 * k), std::sin(2.4 * k)} * (2.7 * std::sqrt(k)), 2.3);
        });
    }
}

static void paint_climbing_rose(Ctx& c) {
    const Curve stem = {{CORNER - 4, 470}, {CORNER - 26, 370}, {CORNER + 16, 250}, {CORNER - 8, 128}};
    line(c, outline_colour(LEAF), 5, {stem.start, stem.c1, stem.c2, stem.end});
    line(c, LEAF, 2.6, {stem.start, stem.c1, stem.c2, stem.end});
    for (int i = 0; i < 19; i++) {
        const Vec2 at = stem.at((i + 0.5) / 19);
        leaf(c, at, (i % 2 ? 1 : -1) * 1.1, 15, 8, i % 3 ? LEAF : Colour("#95CBA2"));
    }
    for (int i = 0; i < 9; i++) {
        const Vec2 at = stem.at((i + 0.6) / 9) + Vec2{i % 2 ? 7.0 : -7.0, 0};
        const Colour petals = i % 2 ? Colour("#F4B3B0") : Colour("#EE97A4");
        blossom(c, at, 10, 5, petals, mix(petals, PALETTE.rose_deep, 0.5), i);
        fill_disc(c, petals, at - Vec2{0.4, 0.6}, 1.6);
    }
}

void paint_cottage(Ctx& c, const Rect& view, bool night) {
    soft_shadow(c, CORNER - 20, FOOT + 2, 60, 7, 0.14);
    paint_wall(c, view);
    paint_roof(c, view);
    paint_window(c, 58, night);
    // On a wide screen one sees more of it.
    for (double x = -182; x > view.x - 60; x -= 240) paint_window(c, x, night);
    paint_door(c, -62, night);
    for (double x = -190; x > view.x - 70; x -= 118) paint_hydrangea(c, {x, FOOT + 4}, 1 + 0.1 * std::sin(x));
    paint_climbing_rose(c);
}

}  // namespace tuft::flutter
