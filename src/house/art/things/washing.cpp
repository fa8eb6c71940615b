// Laundry and bathroom.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour CLOTHES[] = {"#F4B3B0", "#7CC2E8", "#F5BE55", "#8CCBB0", "#CDB3E3", "#FFF6EC"};

// ---- machines

// A white machine with a round window; `inside` paints what turns in it, cut to the glass, around its middle.
static void machine(Ctx& c, const PieceView& view, Colour trim, DrawFunctionRef inside) {
    const Rect front = view.front();
    contact_shadow(c, view.floor());
    for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 4, "#8D8196");
    cupboard_body(c, view, WHITE, [&](Ctx& c) {
        fill_box(c, mix(WHITE, trim, 0.45), {front.x, front.y, front.w, 9}, 0);
        line(c, outline_colour(WHITE, 0.3), 1, {{front.x, front.y + 9.4}, {front.right(), front.y + 9.4}});
    });
    cel_disc(c, {front.x + 8, front.y + 5.2}, 2.6, trim, 1);
    cel_box(c, {front.right() - 17, front.y + 3, 11, 4.6}, 1.4, "#5B6B7A", 1);
    fill_disc(c, "#A6F0C0", {front.right() - 14, front.y + 5.3}, 1);
    const Vec2 glass = {0, front.y + 22.5};
    cel_disc(c, glass, 12, "#D9D2DF", 1.4);
    cel_disc(c, glass, 9, "#9CC7DC", 1.2, [&](Ctx& c) {
        const auto kept = c.scoped_save();
        c.translate(glass.x, glass.y);
        inside(c);
    });
    line(c, "rgba(255,255,255,.8)", 1.7, {glass + Vec2{-5.6, -1}, glass + Vec2{-4.8, -5}, glass + Vec2{-1, -6}});
}

static void washer(Ctx& c, const PieceView& view) {
    machine(c, view, PALETTE.sky_deep, [&](Ctx& c) {
        fill_oval(c, "#6FB6DC", {0, 6}, 12, 7);
        fill_oval(c, view.choose(CLOTHES, "one"), {-4, 3}, 5, 3.4, 0.4);
        fill_oval(c, view.choose(CLOTHES, "two"), {4, 5}, 5, 3, -0.4);
        for (const Vec2 at : {Vec2{-5, -1}, {-1, -2.4}, {3, -1}, {6, -3}}) fill_disc(c, "rgba(255,255,255,.85)", at, 1.7);
    });
}

static void dryer(Ctx& c, const PieceView& view) {
    machine(c, view, PALETTE.butter_deep, [&](Ctx& c) {
        fill_disc(c, "#7D6A88", {0, 0}, 9);
        additive_glow(c, {0, -1}, 9, 9, "#FFC97A", 0.5);
        for (int i = 0; i < 4; i++) fill_oval(c, CLOTHES[(view.seed_for("clothes") + i) % 6], {-5 + 3.4 * i, 5 - 1.2 * (i % 2)}, 4, 3, 0.5 - 0.4 * i);
    });
}

// ---- what dries

// Something that hangs over a bar: `at` is the middle of its upper edge.
static void hung(Ctx& c, Vec2 at, double w, double h, uint64_t which) {
    const Colour cloth = CLOTHES[which % 6];
    fill_box(c, shadow_colour(0.12), {at.x - w / 2 + 2, at.y + 3, w, h}, 2);
    switch (which / 6 % 3) {
        case 0:  // a towel
            return cel_box(c, {at.x - w / 2, at.y, w, h}, 2, cloth, 1.2, [&](Ctx& c) {
                for (const double y : {0.66, 0.78}) fill_box(c, "rgba(255,255,255,.65)", {at.x - w / 2, at.y + y * h, w, 1.8}, 0);
                fill_box(c, "rgba(255,255,255,.3)", {at.x - w / 2, at.y, w, 2.4}, 0);
            });
        case 1:  // socks
            for (const double side : {-0.27, 0.27}) {
                const double x = at.x + side * w;
                cel(c, [&](Ctx& c) {
                    c.moveTo(x - 2.6, at.y);
                    c.lineTo(x + 2.6, at.y);
                    c.lineTo(x + 2.6, at.y + 0.52 * h);
                    c.quadraticCurveTo(x + 6.4, at.y + 0.6 * h, x + 5, at.y + 0.8 * h);
                    c.quadraticCurveTo(x - 2.6, at.y + 0.86 * h, x - 2.6, at.y + 0.56 * h);
                    c.closePath();
                }, cloth, at.y, at.y + 0.84 * h, 1.1, [&](Ctx& c) { fill_box(c, "rgba(255,255,255,.6)", {x - 3, at.y + 2.4, 6, 1.8}, 0); });
            }
            return;
        default:  // a shirt
            return cel(c, [&](Ctx& c) {
                const double l = at.x - w / 2, r = at.x + w / 2;
                c.moveTo(l + 0.28 * w, at.y);
                c.quadraticCurveTo(at.x, at.y + 4, r - 0.28 * w, at.y);
                c.lineTo(r, at.y + 0.3 * h);
                c.lineTo(r - 0.16 * w, at.y + 0.44 * h);
                c.lineTo(r - 0.18 * w, at.y + h);
                c.lineTo(l + 0.18 * w, at.y + h);
                c.lineTo(l + 0.16 * w, at.y + 0.44 * h);
                c.lineTo(l, at.y + 0.3 * h);
                c.closePath();
            }, cloth, at.y, at.y + h, 1.2, [&](Ctx& c) {
                c.fillStyle = "rgba(255,255,255,.75)";
                heart(c, at.x, at.y + 0.44 * h, 2.6);
            });
    }
}

// Bars across a folding frame, the ones behind a little higher. All washing hangs toward us.
static void airing(Ctx& c, const PieceView& view) {
    const double l = -view.w / 2 + 2, r = view.w / 2 - 2, first = -view.h - view.d + 4;
    const int bars = view.runs_north_south() ? 4 : 2;
    const double step = (view.d - 10) / (bars - 0.2);
    thin_contact_shadow(c, view.floor());
    for (const double x : {l + 2, r - 2}) {
        line(c, outline_colour(STEEL), 4, {{x, 0}, {x, first}});
        line(c, STEEL, 2, {{x, 0}, {x, first}});
    }
    for (int bar = 0; bar < bars; bar++) {
        const double y = first + bar * step;
        const int pieces = view.runs_north_south() ? 1 : 4;
        const double each = (r - l - 8) / pieces;
        line(c, outline_colour(STEEL), 4, {{l, y}, {r, y}});
        line(c, "#F0ECF3", 2, {{l, y}, {r, y}});
        for (int i = 0; i < pieces; i++) {
            const uint64_t which = hash_of(view.seed_for("washing"), bar, i);
            if (which % 7 == 6 && !view.runs_north_south()) continue;
            const double w = view.runs_north_south() ? 26 : each - 3;
            hung(c, {l + 4 + (i + 0.5) * each, y - 2}, w, view.runs_north_south() ? step + 5 : 27, which);
        }
    }
}

// A rail with hangers.
static void rack(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const double l = -view.w / 2 + 4, r = view.w / 2 - 4, bar = -45;
    thin_contact_shadow(c, {-view.w / 2, -26, view.w, 28});
    for (const double x : {l, r}) {
        cel_box(c, {x - 7, -5, 14, 5}, 2.4, wood, 1.4);
        cel_box(c, {x - 2, bar, 4, 42}, 2, wood, 1.4);
    }
    cel_box(c, {l - 3, bar - 2, r - l + 6, 4.4}, 2.2, wood, 1.4);
    for (int i = 0; i < 5; i++) {
        const uint64_t which = hash_of(view.seed_for("clothes"), i);
        const double x = l + 10 + i * (r - l - 20) / 4;
        line(c, outline_colour(STEEL), 1.3, {{x, bar + 1}, {x + 2.4, bar + 4}, {x, bar + 5.5}});
        const double long_one = which % 3 ? 24 : 30;
        hung(c, {x, bar + 5}, 18, long_one, 12 + which % 6);
    }
}

// ---- baskets

// A folded towel.
static void towel(Ctx& c, Vec2 at, double rx, double ry, double turned, Colour cloth) {
    cel_oval(c, at, rx, ry, cloth, 1.2, turned, [&](Ctx& c) {
        for (const double x : {-0.55, -0.34, 0.5}) line(c, "rgba(255,255,255,.75)", 1.4, {{at.x + x * rx - 1, at.y - ry}, {at.x + x * rx + 2, at.y + ry}});
    });
}

static void laundry_in(Ctx& c, const Oval& rim, uint64_t which) {
    towel(c, rim.at + Vec2{-0.32 * rim.rx, -0.25 * rim.ry}, 0.66 * rim.rx, 0.66 * rim.ry, -0.16, CLOTHES[which % 6]);
    towel(c, rim.at + Vec2{0.36 * rim.rx, 0.02}, 0.62 * rim.rx, 0.62 * rim.ry, 0.2, CLOTHES[(which + 2) % 6]);
}

static void laundry_basket(Ctx& c, const PieceView& view) {
    basket(c, view, [&](Ctx& c, const Oval& opening) { laundry_in(c, opening, view.seed_for("laundry")); });
    if (!view.paints_front() || view.plain) return;
    const Colour wool = CLOTHES[(view.seed_for("laundry") + 4) % 6];  // one sock got away
    const double x = -4, y = -view.h - 3;
    cel(c, [&](Ctx& c) {
        c.moveTo(x - 3, y - 2);
        c.lineTo(x + 3.4, y - 1.6);
        c.lineTo(x + 3, y + 7);
        c.quadraticCurveTo(x + 8.6, y + 8.6, x + 7.6, y + 12);
        c.quadraticCurveTo(x + 2, y + 14, x - 3, y + 10);
        c.closePath();
    }, wool, y - 2, y + 13, 1.2, [&](Ctx& c) { fill_box(c, "rgba(255,255,255,.7)", {x - 4, y + 0.6, 8, 2}, 0); });
}

// With a lid: nobody needs to see that.
static void hamper(Ctx& c, const PieceView& view) {
    const Drum d = Drum::of(view);
    const Colour cloth = view.choose(CLOTHES, "lining"), linen = "#F3DEC4";
    const Drum tall = {{d.top.at - Vec2{0, 8}, d.top.rx - 1, d.top.ry - 1}, d.foot};
    contact_shadow(c, d.foot);
    drum(c, tall, linen, [&](Ctx& c) {
        if (!view.plain) wicker(c, tall.top, view.h + 8, linen);
    });
    drum(c, {{tall.top.at - Vec2{0, 4}, d.top.rx + 0.5, d.top.ry}, {tall.top.at + Vec2{0, 1}, d.top.rx + 0.5, d.top.ry}}, mix(cloth, INK, 0.07));
    cel_oval(c, tall.top.at - Vec2{0, 4}, d.top.rx + 0.5, d.top.ry, cloth, 1.5, 0, [&](Ctx& c) {
        weave_pattern(c, {-20, tall.top.at.y - 16, 40, 24}, cloth, Weave::dots);
        white_highlight(c, tall.top.at + Vec2{-6, -9}, 6, 1.6);
    });
    cel_disc(c, tall.top.at - Vec2{0, 5}, 2.3, BRASS, 1.1);
}

// ---- the bathroom

// Whoever bathes sits between the water and the front of the tub.
static void bath(Ctx& c, const PieceView& view) {
    const Rect top = view.top();
    const Rect rim = {top.x, top.y, top.w, top.h + 1}, water = rim.expanded(-6);
    const double r = 17;
    if (view.paints_back()) {
        contact_shadow(c, view.floor());
        for (const double x : {top.x + 13, top.right() - 13}) cel_box(c, {x - 4, -5, 8, 6}, 2.5, BRASS, 1.2);
        cel_box(c, {rim.x, rim.y, rim.w, rim.h + 12}, r, mix(WHITE, PALETTE.sky_deep, 0.14), 1.7);
        cel_box(c, rim, r, WHITE, 1.6);
        cel_box(c, water, r - 5, "#A9D9F0", 1.4, [&](Ctx& c) {
            fill_box(c, "rgba(74,110,140,.28)", {water.x, water.y, water.w, 5}, 0);
            for (int i = 0; i < 4; i++) {
                const Vec2 at = {water.x + (0.2 + 0.2 * i) * water.w, water.y + (0.35 + 0.17 * (i * 2 % 3)) * water.h};
                line(c, "rgba(255,255,255,.75)", 1.3, {at - Vec2{4, 0}, at - Vec2{0, 2}, at + Vec2{4, 0}});
            }
        });
        const Vec2 tap = {view.runs_north_south() ? 0 : top.x + 0.5 * top.w, top.y + 2};
        c.beginPath();
        c.moveTo(tap.x, tap.y);
        c.lineTo(tap.x, tap.y - 7);
        c.quadraticCurveTo(tap.x, tap.y - 11, tap.x + 4, tap.y - 10);
        c.lineTo(tap.x + 5, tap.y - 5);
        stroke_outlined(c, "#DAD3E0", 2.8, 1.1);
        for (const double x : {-7.0, 9.0}) cel_disc(c, {tap.x + x, tap.y - 1}, 2, x < 0 ? PALETTE.rose_deep : PALETTE.sky_deep, 0.9);
        if (!view.plain) {  // who else bathes here
            const Vec2 duck = {water.right() - 10, water.y + (view.runs_north_south() ? 0.8 : 0.62) * water.h};
            cel_oval(c, duck, 5, 3.6, PALETTE.butter, 1.1);
            cel_disc(c, duck + Vec2{-2.6, -4.4}, 3.1, PALETTE.butter, 1.1);
            fill_oval(c, "#EF8F4A", duck + Vec2{-6, -4}, 1.8, 1);
            fill_disc(c, INK, duck + Vec2{-3.4, -5}, 0.7);
        }
    }
    if (!view.paints_front()) return;
    // The front of the rim, and the tub's side below it.
    const auto side = [&](Ctx& c) {
        const double y = rim.bottom() - r;
        c.moveTo(rim.x, y);
        c.bezierCurveTo(rim.x, y + 0.75 * r, rim.x + 0.4 * r, rim.bottom() - 0.5, rim.x + r, rim.bottom() - 0.5);
        c.lineTo(rim.right() - r, rim.bottom() - 0.5);
        c.bezierCurveTo(rim.right() - 0.4 * r, rim.bottom() - 0.5, rim.right(), y + 0.75 * r, rim.right(), y);
        c.bezierCurveTo(rim.right() - 0.5, y + 1.2 * r, rim.right() - 5, -3, rim.right() - r, -3);
        c.lineTo(rim.x + r, -3);
        c.bezierCurveTo(rim.x + 5, -3, rim.x + 0.5, y + 1.2 * r, rim.x, y);
        c.closePath();
    };
    const Colour enamel = mix(WHITE, view.choose(CLOTHES, "enamel"), 0.3);
    cel(c, side, enamel, rim.bottom() - r, -3, 1.6);
    c.beginPath();
    c.moveTo(rim.x + 3, rim.bottom() - r);
    c.quadraticCurveTo(rim.x + 4, rim.bottom() - 3, rim.x + r, rim.bottom() - 3);
    c.lineTo(rim.right() - r, rim.bottom() - 3);
    c.quadraticCurveTo(rim.right() - 4, rim.bottom() - 3, rim.right() - 3, rim.bottom() - r);
    stroke_outlined(c, "#FFFDFA", 4, 1.3);
}

static void basin(Ctx& c, const PieceView& view) {
    const Rect top = view.top();
    contact_shadow(c, Oval{{0, -9}, 12, 7});
    cel_polygon(c, {{-6, -24}, {6, -24}, {8.5, 0}, {-8.5, 0}}, mix(WHITE, PALETTE.sky_deep, 0.1), 1.5);
    const Oval rim = {{0, top.y + 0.56 * top.h}, view.w / 2, 14};
    drum(c, {rim, {rim.at + Vec2{0, 10}, 0.72 * rim.rx, 9}}, mix(WHITE, PALETTE.sky_deep, 0.1));
    cel_oval(c, rim.at, rim.rx, rim.ry, WHITE, 1.6);
    cel_oval(c, rim.at + Vec2{0, 1.5}, 13, 8.4, "#A9D9F0", 1.2);
    white_highlight(c, rim.at + Vec2{-4, -1}, 5, 1.6, 0.6);
    c.beginPath();
    c.moveTo(0, rim.at.y - 10);
    c.lineTo(0, rim.at.y - 17);
    c.quadraticCurveTo(1, rim.at.y - 20, 4.5, rim.at.y - 18);
    c.lineTo(4.5, rim.at.y - 13);
    stroke_outlined(c, "#DAD3E0", 2.8, 1.1);
    cel_box(c, {-15.5, rim.at.y - 9, 8, 4.6}, 2.2, view.choose(CLOTHES, "soap"), 1);
}

static void loo(Ctx& c, const PieceView& view) {
    const Colour seat = mix(view.choose(CLOTHES, "seat"), WHITE, 0.35);
    contact_shadow(c, Oval{{0, -10}, 13, 9});
    cel_box(c, {-15, -51, 30, 24}, 5, mix(WHITE, PALETTE.sky_deep, 0.08), 1.6);
    cel_box(c, {-16.5, -54, 33, 9}, 4, WHITE, 1.5);
    cel_disc(c, {0, -50}, 2.2, STEEL, 1);
    drum(c, {{{0, -21}, 14, 11}, {{0, -9}, 9.5, 7}}, mix(WHITE, PALETTE.sky_deep, 0.1));
    cel_oval(c, {0, -22}, 15, 11.5, seat, 1.5, 0, [&](Ctx& c) { white_highlight(c, {-5, -28}, 5, 1.6); });
    if (view.plain) return;
    c.fillStyle = mix(seat, "#FFFFFF", 0.6);
    heart(c, 0, -25, 4.4);
}

static constexpr PiecePainter ALL[] = {
    {"washer", washer}, {"dryer", dryer}, {"airing", airing}, {"rack", rack}, {"basket", laundry_basket, FOR_FIP}, {"basket2", hamper},
    {"bath", bath, FOR_HUMAN}, {"basin", basin}, {"loo", loo},
};
constinit const std::span<const PiecePainter> LAUNDRY_PAINTERS = ALL;

}  // namespace tuft::house
