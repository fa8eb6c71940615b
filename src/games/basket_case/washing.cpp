// Draws the hideouts of the Fip: a heap of washing, its basket and a tub. Each hideout has a back and a front. The back
// is drawn behind the Fip. Most functions here draw around (0, 0), the middle of the hideout's rim.
#include "art/light.h"
#include "art/materials.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

struct HideoutStyle : HideoutShape {
    Colour front, inside;
    Colour bump;  // colour of the cloth that covers a hidden Fip
};
static constexpr HideoutStyle STYLES[] = {  // by HideoutKind
    // shape            front          inside              bump
    {HIDEOUT_SHAPES[0], PALETTE.lilac, PALETTE.lilac_deep, "#F9D9D2"},
    {HIDEOUT_SHAPES[1], WILLOW,        "#A9713F",          PALETTE.rose},
    {HIDEOUT_SHAPES[2], PALETTE.mint,  "#6FB497",          PALETTE.butter},
};
static const HideoutStyle& style_of(HideoutKind kind) { return STYLES[size_t(kind)]; }
static constexpr double OPENING_RY = 9;  // half the height of the oval opening

// ---- washing ----

void draw_cloth(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double angle) {
    cel_oval(c, at, rx, ry, colour, 1.5, angle, [&](Ctx& c) {
        const Colour fold = mix(colour, INK, 0.16);
        const auto point = [&](double x, double y) { return at + Vec2{x * rx, y * ry}; };
        line(c, fold, 1.3, {point(-0.6, 0.1), point(-0.1, -0.5), point(0.45, -0.2)});
        line(c, fold, 1.3, {point(-0.1, 0.5), point(0.3, 0.2), point(0.7, 0.35)});
    });
}

void draw_lying_sock(Ctx& c, Vec2 at, Colour wool, double angle, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    c.scale(size);
    const bool is_reddish = wool == PALETTE.rose || wool == PALETTE.lilac;
    const Colour trim = is_reddish ? PALETTE.cream : PALETTE.rose_deep;
    sock(c, wool, trim);
}

// ---- behind the Fip ----

// Draws the back of the heap, which grows with the armfuls that were dropped on it.
static void heap_back(Ctx& c, int armfuls) {
    const double growth = 5.0 * armfuls;
    cel(c, [=](Ctx& c) {
        c.moveTo(-74, 66);
        c.quadraticCurveTo(-84, -34, -18, -40 - growth);
        c.quadraticCurveTo(22, -48 - growth, 48, -30 - growth);
        c.quadraticCurveTo(86, -14, 74, 66);
        c.closePath();
    }, PALETTE.sky, -46 - growth, 66, 1.6, [=](Ctx& c) {
        for (int i = -3; i < 5; i++)  // stripes
            line(c, "rgba(255,246,236,.6)", 4, {{20.0 * i - 20, 66}, {20.0 * i, 0}, {20.0 * i + 12, -60}});
    });
    const auto kept = c.scoped_save();
    c.translate(42, -32 - growth);
    c.rotate(0.16);  // a pillow
    cel(c, [](Ctx& c) { pillow_path(c, {-28, -14, 56, 28}); }, PALETTE.cream, -16, 16, 1.4);
    c.rotate(-0.16);
    draw_cloth(c, {-86, 10}, 24, 13, PALETTE.butter, -0.3);
}

// Draws the washing in the basket or the tub, which rises with the armfuls that were dropped on it.
static void washing_inside(Ctx& c, HideoutKind kind, int armfuls) {
    const bool is_basket = kind == HideoutKind::basket;
    const double rise = 3.5 * armfuls;
    if (armfuls > 1) draw_cloth(c, {-12, -30 - rise}, 25, 13, PALETTE.mint, 0.3);
    draw_cloth(c, {-38, -9 - rise}, 31, 17, is_basket ? PALETTE.sky : PALETTE.butter, -0.2);
    draw_cloth(c, {36, -10 - rise}, 30, 16, is_basket ? PALETTE.lilac : PALETTE.rose, 0.25);
    draw_cloth(c, {0, -13 - 1.2 * rise}, 33, 16, is_basket ? PALETTE.butter : PALETTE.lilac);
}

void draw_hideout_back(Ctx& c, const Hideout& hideout, double t) {
    const HideoutStyle& style = style_of(hideout.kind);
    c.draw_cached(hash_of("washing back", hideout.kind, hideout.armfuls), [&] {
        soft_shadow(c, 0, style.height + 3, 1.1 * style.half_width, 10, 0.22);
        if (hideout.kind == HideoutKind::heap) return heap_back(c, hideout.armfuls);
        cel_oval(c, {0, 0}, style.half_width, OPENING_RY + 3, style.inside, 1.6);
        washing_inside(c, hideout.kind, hideout.armfuls);
    });
    if (hideout.warmth <= 0.3) return;
    // the glow of warm washing, which slowly gets brighter and darker
    const auto kept = c.scoped_save();
    c.globalAlpha *= 0.45 * hideout.warmth * (0.85 + 0.15 * std::sin(1.5 * t));
    c.draw_cached(hash_of("washing warm"), [&] { light_spot(c, {0, -14}, 100, 52, "#FFE0A0", 1); });
}

// ---- in front of the Fip ----

static void heap_front(Ctx& c) {
    draw_cloth(c, {66, 48}, 27, 14, PALETTE.rose, 0.25);
    cel(c, [](Ctx& c) {
        c.moveTo(-82, 66);
        c.quadraticCurveTo(-90, 18, -58, 6);
        c.quadraticCurveTo(-34, 14, -12, 6);
        c.quadraticCurveTo(14, -1, 34, 7);
        c.quadraticCurveTo(66, 10, 74, 30);
        c.quadraticCurveTo(82, 46, 78, 66);
        c.closePath();
    }, PALETTE.lilac, 0, 66, 1.7, [](Ctx& c) {
        for (int i = 0; i < 12; i++)  // two rows of dots
            fill_disc(c, "rgba(255,246,236,.8)", {-66 + 25.0 * (i % 6) + 12 * (i / 6), 27 + 19.0 * (i / 6)}, 4);
        line(c, "rgba(160,130,190,.7)", 1.5, {{-50, 20}, {-12, 32}, {18, 18}});
        line(c, "rgba(160,130,190,.7)", 1.5, {{-34, 58}, {2, 44}, {46, 54}});
    });
    draw_lying_sock(c, {-58, 56}, PALETTE.butter, -1.2, 0.8);
}

static void front_rim(Ctx& c, const HideoutStyle& style, double width) {
    c.beginPath();
    c.ellipse(0, 0, style.half_width, OPENING_RY, 0, -0.12, PI + 0.12);
    stroke_outlined(c, mix(style.front, "#FFFFFF", 0.22), width, 1.5);
}

// Draws three rows of holes, which follow the curve of the tub.
static void tub_holes(Ctx& c, const HideoutStyle& style) {
    for (int row = 0; row < 3; row++) {
        for (int i = -4; i <= 4; i++) {
            const double x = 15.5 * i * (1 - 0.05 * row);
            const double y = 18 + 14.0 * row + OPENING_RY * (1 - 0.02 * i * i * 2);
            fill_box(c, style.inside.with_alpha(0.75f), {x - 4.5, y - 4, 9, 8}, 3.6);
        }
    }
}

static void handles(Ctx& c, const HideoutStyle& style, Colour colour) {
    for (const double side : {-1.0, 1.0}) {
        const double from = side < 0 ? PI / 2 : -PI / 2, to = side < 0 ? 1.5 * PI : PI / 2;
        c.beginPath();
        c.ellipse(side * (style.half_width + 1), 15, 8, 12, 0, from, to);
        stroke_outlined(c, colour, 5, 1.4);
    }
}

// Draws a sleeve that hangs over the rim.
static void hanging_sleeve(Ctx& c, double x, Colour colour) {
    cel(c, [=](Ctx& c) {
        c.moveTo(x - 10, 2);
        c.quadraticCurveTo(x - 8, 24, x - 13, 34);
        c.quadraticCurveTo(x - 2, 41, x + 8, 35);
        c.quadraticCurveTo(x + 10, 22, x + 13, 5);
        c.quadraticCurveTo(x + 2, 0, x - 10, 2);
        c.closePath();
    }, colour, 1, 38, 1.4, [=](Ctx& c) { fill_box(c, "rgba(255,246,236,.8)", {x - 16, 28, 30, 4}, 0); });
}

// Draws the front of the tub, or of the basket, which has the same shape but is woven.
static void tub_front(Ctx& c, const HideoutStyle& style, bool is_woven) {
    const double half_width = style.half_width, foot_half_width = 0.84 * half_width, foot_y = style.height - 6;
    cel(c, [=](Ctx& c) {
        c.moveTo(-half_width, 0);
        c.quadraticCurveTo(-0.95 * half_width, 0.6 * foot_y, -foot_half_width, foot_y);
        c.quadraticCurveTo(0, foot_y + 14, foot_half_width, foot_y);
        c.quadraticCurveTo(0.95 * half_width, 0.6 * foot_y, half_width, 0);
        c.ellipse(0, 0, half_width, OPENING_RY, 0, 0, PI);
        c.closePath();
    }, style.front, 0, style.height, 1.7, [&](Ctx& c) {
        if (is_woven) wicker(c, {{0, 2}, half_width + 2, OPENING_RY}, style.height + 4, style.front);
        else tub_holes(c, style);
    });
    front_rim(c, style, is_woven ? 9 : 8);
    handles(c, style, is_woven ? Colour("#D9A368") : PALETTE.mint_deep);
    hanging_sleeve(c, -0.5 * half_width, is_woven ? PALETTE.lilac : PALETTE.sky);
}

void draw_hideout_front(Ctx& c, HideoutKind kind) {
    c.draw_cached(hash_of("washing front", kind), [&] {
        if (kind == HideoutKind::heap) heap_front(c);
        else tub_front(c, style_of(kind), kind == HideoutKind::basket);
    });
}

// Draws the cloth in the shape of the Fip's head and ears.
void draw_bump(Ctx& c, HideoutKind kind, double height, double t) {
    const Colour colour = style_of(kind).bump;
    const double breath = std::sin(2.4 * t);
    const auto kept = c.scoped_save();
    c.translate(0, 12);
    c.scale(1 + 0.012 * breath, height * (1 + 0.055 * breath));
    c.draw_cached(hash_of("washing bump", kind), [&] {
        cel(c, [](Ctx& c) {
            c.moveTo(-50, 0);
            c.bezierCurveTo(-44, -16, -38, -24, -33, -30);
            c.quadraticCurveTo(-28, -46, -20, -37);
            c.quadraticCurveTo(0, -34, 20, -37);
            c.quadraticCurveTo(28, -46, 33, -30);
            c.bezierCurveTo(38, -24, 44, -16, 50, 0);
            c.closePath();
        }, colour, -42, 0, 1.6, [&](Ctx& c) {
            const Colour fold = mix(colour, INK, 0.18);
            for (double x = -46; x < 50; x += 15) fill_box(c, "rgba(255,246,236,.5)", {x, -48, 6, 50}, 0);
            line(c, fold, 1.4, {{-26, -34}, {-24, -18}, {-34, -2}});
            line(c, fold, 1.4, {{26, -34}, {24, -18}, {34, -2}});
        });
    });
}

// ---- steam and icons ----

void draw_steam(Ctx& c, const Hideout& hideout, double t) {
    constexpr double MIN_WARMTH = 0.4;
    if (hideout.warmth <= MIN_WARMTH) return;
    const double opacity = 0.9 * std::min(1.0, 3 * (hideout.warmth - MIN_WARMTH));
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineWidth = 4;
    for (int i = 0; i < 3; i++) {
        const double rise = std::fmod(0.35 * t + i / 3.0 + 0.002 * hideout.x, 1);  // 0 at the washing, 1 at the top
        const Vec2 at = {hideout.x - 46 + 46.0 * i, hideout.rim_y - 26 - 44 * rise};
        c.strokeStyle = Colour("#FFFFFF").with_alpha(float(opacity * (1 - rise) * std::min(1.0, 5 * rise)));
        c.beginPath();
        c.moveTo(at.x, at.y);
        c.bezierCurveTo(at.x + 8, at.y - 8, at.x - 8, at.y - 16, at.x, at.y - 24);
        c.stroke();
    }
}

void draw_hideout_icon(Ctx& c, HideoutKind kind, Vec2 at, double size) {
    const HideoutStyle& style = style_of(kind);
    const double outline_width = 1.4 / size;  // so that the outline looks equally thick at every size
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    if (kind == HideoutKind::heap) {
        cel(c, [](Ctx& c) {
            c.moveTo(-70, 32);
            c.quadraticCurveTo(-62, -30, 0, -36);
            c.quadraticCurveTo(62, -30, 70, 32);
            c.closePath();
        }, style.front, -36, 32, outline_width);
        return;
    }
    cel_oval(c, {0, -20}, 48, 20, kind == HideoutKind::basket ? PALETTE.rose : PALETTE.butter, outline_width);
    cel_polygon(c, {{-66, -18}, {66, -18}, {54, 36}, {-54, 36}}, style.front, outline_width);
}

}  // namespace tuft::basket_case
