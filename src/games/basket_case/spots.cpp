// Where the Fip hides: a heap of washing, its old basket, a tub. Each has a back and a front, between which it sits.
#include "art/light.h"
#include "art/materials.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

// Paints a hiding place in layers, so that the Fip can be drawn between the back and the front.
// The back, front and bump use local coordinates with the middle of the rim at (0, 0) and y
// growing downward, so the canvas must already be moved to the spot, whereas the steam reads its
// position from the spot itself. The kind selects a row of colours and sizes that these layers
// share. Their fixed artwork goes through draw_cached under a key, and what changes with `t` is
// applied outside it, as opacity or scale.
struct Shape : SpotShape {
    Colour front, inside, bump;
};
static constexpr Shape SHAPES[] = {
    {SPOT_SHAPES[0], PALETTE.lilac, PALETTE.lilac_deep, "#F9D9D2"},
    {SPOT_SHAPES[1], WILLOW, "#A9713F", PALETTE.rose},
    {SPOT_SHAPES[2], PALETTE.mint, "#6FB497", PALETTE.butter},
};  // as SpotKind
// The numeric value of the kind is the row number, so a new kind needs its row at the same
// position in SHAPES.
static const Shape& shape_of(SpotKind kind) { return SHAPES[size_t(kind)]; }
static constexpr double RIM = 9;  // half the height of the oval opening

// The fold lines are placed at fractions of `rx` and `ry` from the centre, so they keep their
// proportions on a cloth of another size.
void draw_cloth(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double turned) {
    cel_oval(c, at, rx, ry, colour, 1.5, turned, [&](Ctx& c) {
        const Colour fold = mix(colour, INK, 0.16);
        line(c, fold, 1.3, {at + Vec2{-0.6 * rx, 0.1 * ry}, at + Vec2{-0.1 * rx, -0.5 * ry}, at + Vec2{0.45 * rx, -0.2 * ry}});
        line(c, fold, 1.3, {at + Vec2{-0.1 * rx, 0.5 * ry}, at + Vec2{0.3 * rx, 0.2 * ry}, at + Vec2{0.7 * rx, 0.35 * ry}});
    });
}

void draw_lying_sock(Ctx& c, Vec2 at, Colour wool, double turned, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    c.scale(size);
    // Rose and lilac wool get a cream trim, because the deep rose one would hardly stand out
    // against them.
    sock(c, wool, wool == PALETTE.rose || wool == PALETTE.lilac ? PALETTE.cream : PALETTE.rose_deep);
}

// ---- behind the Fip

static void draw_heap_back(Ctx& c, int piled) {
    // Only the top points of the outline move up by this amount, while the foot stays at y = 66.
    // With 3 armfuls, the first top point goes from -40 to -55.
    const double up = 5.0 * piled;
    cel(c, [=](Ctx& c) {
        c.moveTo(-74, 66);
        c.quadraticCurveTo(-84, -34, -18, -40 - up);
        c.quadraticCurveTo(22, -48 - up, 48, -30 - up);
        c.quadraticCurveTo(86, -14, 74, 66);
        c.closePath();
    }, PALETTE.sky, -46 - up, 66, 1.6, [=](Ctx& c) {
        for (int i = -3; i < 5; i++) line(c, "rgba(255,246,236,.6)", 4, {{20.0 * i - 20, 66}, {20.0 * i, 0}, {20.0 * i + 12, -60}});
    });
    const auto kept = c.scoped_save();
    c.translate(42, -32 - up);
    c.rotate(0.16);
    cel(c, [](Ctx& c) { pillow_path(c, {-28, -14, 56, 28}); }, PALETTE.cream, -16, 16, 1.4);
    // Undoes the pillow's tilt but not its translation, so the cloth below is still placed
    // relative to the pillow: its x of -86 ends up at 42 - 86 = -44.
    c.rotate(-0.16);
    draw_cloth(c, {-86, 10}, 24, 13, PALETTE.butter, -0.3);
}

static void draw_washing(Ctx& c, SpotKind kind, int piled) {
    const bool basket = kind == SpotKind::basket;
    const double up = 3.5 * piled;
    // Drawn first, so that the other cloths overlap it. It appears from the second armful on,
    // where `up` is 7 and its centre is at y = -37.
    if (piled > 1) draw_cloth(c, {-12, -30 - up}, 25, 13, PALETTE.mint, 0.3);
    draw_cloth(c, {-38, -9 - up}, 31, 17, basket ? PALETTE.sky : PALETTE.butter, -0.2);
    draw_cloth(c, {36, -10 - up}, 30, 16, basket ? PALETTE.lilac : PALETTE.rose, 0.25);
    draw_cloth(c, {0, -13 - 1.2 * up}, 33, 16, basket ? PALETTE.butter : PALETTE.lilac);
}

void draw_spot_back(Ctx& c, const Spot& spot, double t) {
    const Shape& shape = shape_of(spot.kind);
    // The key has to name whatever the picture depends on, here the kind and the armfuls. Warmth
    // and `t` stay out of it, or the picture would have to be drawn anew as they change.
    c.draw_cached(hash_of("washing back", spot.kind, spot.armfuls), [&] {
        soft_shadow(c, 0, shape.height + 3, 1.1 * shape.half_width, 10, 0.22);
        // This leaves only the lambda, so a warm heap still gets the glow below.
        if (spot.kind == SpotKind::heap) return draw_heap_back(c, spot.armfuls);
        cel_oval(c, {0, 0}, shape.half_width, RIM + 3, shape.inside, 1.6);
        draw_washing(c, spot.kind, spot.armfuls);
    });
    if (spot.warmth <= 0.3) return;
    const auto kept = c.scoped_save();
    // Multiplying keeps an opacity that the caller has already set. At a warmth of 1, the factor
    // swings between 0.45 * 0.7 = 0.315 and 0.45.
    c.globalAlpha *= 0.45 * spot.warmth * (0.85 + 0.15 * std::sin(1.5 * t));
    c.draw_cached(hash_of("washing warm"), [&] { light_spot(c, {0, -14}, 100, 52, "#FFE0A0", 1); });
}

// ---- before it

static void draw_heap_front(Ctx& c) {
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
        // The integer division i / 6 gives the row and i % 6 the column. The second row is shifted
        // by 12, about half the spacing of 25: dot 7 is at x = -66 + 25 + 12 = -29, y = 46.
        for (int i = 0; i < 12; i++) fill_disc(c, "rgba(255,246,236,.8)", {-66 + 25.0 * (i % 6) + 12 * (i / 6), 27 + 19.0 * (i / 6)}, 4);
        line(c, "rgba(160,130,190,.7)", 1.5, {{-50, 20}, {-12, 32}, {18, 18}});
        line(c, "rgba(160,130,190,.7)", 1.5, {{-34, 58}, {2, 44}, {46, 54}});
    });
    draw_lying_sock(c, {-58, 56}, PALETTE.butter, -1.2, 0.8);
}

static void draw_rim(Ctx& c, const Shape& shape, double width) {
    c.beginPath();
    // Strokes the lower half of the oval, which is the edge nearest the viewer, and runs 0.12
    // radians past both ends.
    c.ellipse(0, 0, shape.half_width, RIM, 0, -0.12, PI + 0.12);
    stroke_outlined(c, mix(shape.front, "#FFFFFF", 0.22), width, 1.5);
}

static void draw_tub_front(Ctx& c, const Shape& shape, bool woven) {
    const double half = shape.half_width, low = 0.84 * half, deep = shape.height - 6;
    cel(c, [=](Ctx& c) {
        c.moveTo(-half, 0);
        c.quadraticCurveTo(-0.95 * half, 0.6 * deep, -low, deep);
        c.quadraticCurveTo(0, deep + 14, low, deep);
        c.quadraticCurveTo(0.95 * half, 0.6 * deep, half, 0);
        // Returns from right to left along the lower edge of the opening, so the front leaves the
        // opening free and what sits inside stays visible.
        c.ellipse(0, 0, half, RIM, 0, 0, PI);
        c.closePath();
    }, shape.front, 0, shape.height, 1.7, [&](Ctx& c) {
        if (woven) return wicker(c, {{0, 2}, half + 2, RIM}, shape.height + 4, shape.front);
        for (int row = 0; row < 3; row++)
            for (int i = -4; i <= 4; i++) {
                // Holes move closer together in lower rows, as the tub narrows, and rise toward
                // the sides: in the top row, the middle hole is at y = 18 + 9 = 27 and the
                // outermost at 18 + 9 * 0.36 = 21.24.
                const double x = 15.5 * i * (1 - 0.05 * row), y = 18 + 14.0 * row + RIM * (1 - 0.02 * i * i * 2);
                fill_box(c, shape.inside.with_alpha(0.75f), {x - 4.5, y - 4, 9, 8}, 3.6);
            }
    });
    draw_rim(c, shape, woven ? 9 : 8);
    for (const double side : {-1.0, 1.0}) {  // handles
        c.beginPath();
        // The left handle takes the left half of its ellipse and the right handle the right half,
        // so both bulge away from the tub.
        c.ellipse(side * (half + 1), 15, 8, 12, 0, side < 0 ? PI / 2 : -PI / 2, side < 0 ? 1.5 * PI : PI / 2);
        stroke_outlined(c, woven ? Colour("#D9A368") : PALETTE.mint_deep, 5, 1.4);
    }
    const Colour sleeve = woven ? PALETTE.lilac : PALETTE.sky;
    const double x = -0.5 * half;
    cel(c, [=](Ctx& c) {
        c.moveTo(x - 10, 2);
        c.quadraticCurveTo(x - 8, 24, x - 13, 34);
        c.quadraticCurveTo(x - 2, 41, x + 8, 35);
        c.quadraticCurveTo(x + 10, 22, x + 13, 5);
        c.quadraticCurveTo(x + 2, 0, x - 10, 2);
        c.closePath();
    }, sleeve, 1, 38, 1.4, [=](Ctx& c) { fill_box(c, "rgba(255,246,236,.8)", {x - 16, 28, 30, 4}, 0); });
}

void draw_spot_front(Ctx& c, SpotKind kind) {
    // The kind is enough as a key, because the front depends on neither armfuls, warmth nor time.
    c.draw_cached(hash_of("washing front", kind), [&] {
        if (kind == SpotKind::heap) draw_heap_front(c);
        else draw_tub_front(c, shape_of(kind), kind == SpotKind::basket);
    });
}

// A cloth over two ears.
void draw_bump(Ctx& c, SpotKind kind, double up, double t) {
    const Colour colour = shape_of(kind).bump;
    const auto kept = c.scoped_save();
    c.translate(0, 12);
    // The cloth's lower edge is at y = 0 here, so scaling keeps it in place while the top rises
    // with `up` and breathes by 5.5 percent.
    c.scale(1 + 0.012 * std::sin(2.4 * t), up * (1 + 0.055 * std::sin(2.4 * t)));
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

// ---- around them

void draw_steam(Ctx& c, const Spot& spot, double t) {
    if (spot.warmth <= 0.4) return;
    // Steam fades in above a warmth of 0.4 instead of popping up: 0.5 gives 0.9 * 0.3 = 0.27, and
    // the full 0.9 is reached at about 0.73.
    const double strong = 0.9 * std::min(1.0, 3 * (spot.warmth - 0.4));
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineWidth = 4;
    for (int i = 0; i < 3; i++) {
        // The wisps are a third of a cycle apart, and the spot's x shifts the phase so that
        // neighbouring spots don't steam in step.
        const double up = std::fmod(0.35 * t + i / 3.0 + 0.002 * spot.x, 1);
        const Vec2 at = {spot.x - 46 + 46.0 * i, spot.rim_y - 26 - 44 * up};
        // Opacity is 0 at both ends of the rise, which hides the jump when a wisp starts again at
        // the bottom. It peaks a fifth of the way up.
        c.strokeStyle = Colour("#FFFFFF").with_alpha(float(strong * (1 - up) * std::min(1.0, 5 * up)));
        c.beginPath();
        c.moveTo(at.x, at.y);
        c.bezierCurveTo(at.x + 8, at.y - 8, at.x - 8, at.y - 16, at.x, at.y - 24);
        c.stroke();
    }
}

void draw_spot_icon(Ctx& c, SpotKind kind, Vec2 at, double size) {
    const Shape& shape = shape_of(kind);
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    if (kind == SpotKind::heap)
        return cel(c, [](Ctx& c) {
            c.moveTo(-70, 32);
            c.quadraticCurveTo(-62, -30, 0, -36);
            c.quadraticCurveTo(62, -30, 70, 32);
            c.closePath();
        }, shape.front, -36, 32, 1.4 / size);
    // The outline width is divided by `size` to cancel the scaling above. The oval comes first, so
    // that the body then covers its lower part.
    cel_oval(c, {0, -20}, 48, 20, kind == SpotKind::basket ? PALETTE.rose : PALETTE.butter, 1.4 / size);
    cel_polygon(c, {{-66, -18}, {66, -18}, {54, 36}, {-54, 36}}, shape.front, 1.4 / size);
}

}  // namespace tuft::basket_case
