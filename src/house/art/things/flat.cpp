// What lies on the floor: one walks over it.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"
#include "house/art/light.h"

namespace tuft::house {

// ---- rugs

static void fringe(Ctx& c, const Rect& rug, Colour thread, bool along) {
    const auto one = [&](Vec2 from, Vec2 way) { line(c, thread, 1.3, {from, from + way}); };
    for (double x = rug.x + 4; along && x < rug.right() - 2; x += 4) {
        one({x, rug.y}, {0, -4});
        one({x, rug.bottom()}, {0, 4});
    }
    for (double y = rug.y + 4; !along && y < rug.bottom() - 2; y += 4) {
        one({rug.x, y}, {-4, 0});
        one({rug.right(), y}, {4, 0});
    }
}

// Woven cloth on the floor: thin, so it has no light and shade of its own. `field` paints its pattern, cut to it.
static void lying_cloth(Ctx& c, const Rect& all, double border, Colour dye, Colour edge, DrawFunctionRef field) {
    fill_box(c, shadow_colour(0.16), {all.x + 0.5, all.y + 2, all.w + 1, all.h + 0.5}, 5);
    fill_box(c, outline_colour(dye), all.expanded(0.7), 5);
    const auto kept = c.scoped_save();
    rounded_rect_path(c, all.x + 0.7, all.y + 0.7, all.w - 1.4, all.h - 1.4, 4.4);
    c.fillStyle = dye;
    c.fill();
    c.clip();
    field(c);
    c.strokeStyle = edge;
    c.lineWidth = 2 * border;
    rounded_rect_path(c, all.x, all.y, all.w, all.h, 4);
    c.stroke();
    c.strokeStyle = mix(edge, PALETTE.cream, 0.6);
    c.lineWidth = 1.3;
    rounded_rect_path(c, all.x + border, all.y + border, all.w - 2 * border, all.h - 2 * border, 2.5);
    c.stroke();
}

// The lounge's and the bedroom's: a border, and a field with a pattern of its own.
static void rug(Ctx& c, const PieceView& view) {
    static constexpr Colour DYES[] = {"#F4B3B0", "#A9D3EC", "#F7D08A", "#B5DDC8", "#D6C0E6"};
    const size_t dye = view.seed_for("dye") % std::size(DYES);
    const Colour field = DYES[dye], edge = mix(field, INK, 0.15), thread = mix(field, PALETTE.cream, 0.7);
    const Rect all = view.floor().expanded(-3), inner = all.expanded(-8);
    fringe(c, all, thread, all.h > all.w);
    lying_cloth(c, all, 8, field, edge, [&](Ctx& c) {
        const uint64_t pattern = view.plain ? 0 : view.seed_for("pattern") % 3;
        if (pattern == 1) {  // lozenges
            const double across = inner.w / std::round(inner.w / 20), down = inner.h / std::round(inner.h / 20);
            for (double x = inner.x + across / 2; x < inner.right(); x += across)
                for (double y = inner.y + down / 2; y < inner.bottom(); y += down) {
                    c.fillStyle = thread.with_alpha(0.7f);
                    c.beginPath();
                    polyline_path(c, {{x, y - 7}, {x + 7, y}, {x, y + 7}, {x - 7, y}});
                    c.closePath();
                    c.fill();
                    fill_disc(c, edge, {x, y}, 2);
                }
            return;
        }
        if (pattern == 2)  // stripes that run across
            for (double x = inner.x + 5; x < inner.right(); x += 16) fill_box(c, DYES[(dye + 1) % 5].with_alpha(0.5f), {x, inner.y, 6, inner.h}, 0);
        const double r = std::min(0.38 * inner.h, 26.0);
        fill_oval(c, thread, inner.centre(), 1.4 * r, r);
        fill_oval(c, field, inner.centre(), 1.4 * r - 2.5, r - 2.5);
        paw_print(c, inner.centre(), 0.66 * r, mix(field, INK, 0.24));
    });
    if (view.plain) return;
    for (double x = all.x + 8; x < all.right() - 4; x += 8)
        for (const double y : {all.y + 4, all.bottom() - 4}) fill_disc(c, thread, {x, y}, 1.4);
    for (double y = all.y + 12; y < all.bottom() - 8; y += 8)
        for (const double x : {all.x + 4, all.right() - 4}) fill_disc(c, thread, {x, y}, 1.4);
}

static void runner(Ctx& c, const PieceView& view) {
    static constexpr Colour DYES[] = {"#CDB3E3", "#F0A9A4", "#9FCBE6", "#A5D4BD"};
    const Colour dye = view.choose(DYES, "dye"), thread = mix(dye, PALETTE.cream, 0.7);
    const Rect all = view.floor().expanded(-4);
    fringe(c, all, thread, true);
    lying_cloth(c, all, 4.5, dye, mix(dye, INK, 0.15), [&](Ctx& c) {
        if (view.plain) return;
        for (double y = all.y; y < all.bottom(); y += 18)
            for (const double down : {0.0, 5.0}) {
                const Colour yarn = down ? mix(dye, INK, 0.12) : thread;
                line(c, yarn, 2, {{all.x, y + down}, {all.centre().x, y + down + 9}});
                line(c, yarn, 2, {{all.centre().x, y + down + 9}, {all.right(), y + down}});
            }
    });
}

// At the door, and it says what everybody who comes in is.
static void mat(Ctx& c, const PieceView& view) {
    const Rect all = {-20, -view.d + 7, 40, view.d - 14};
    constexpr Colour COIR = "#E3B36E";
    fringe(c, all, mix(COIR, INK, 0.2), false);
    cel_box(c, all, 3, COIR, 1.4, [&](Ctx& c) {
        for (int i = 0; i < 26 && !view.plain; i++) {
            const Vec2 at = {-18.0 + i * 13 % 37, all.y + 3 + i * 7 % 22};
            line(c, mix(COIR, INK, 0.2).with_alpha(0.5f), 1, {at, at + Vec2{2, 1}});
        }
        stitches(c, [&](Ctx& c) { c.roundRect(all.x + 3, all.y + 3, all.w - 6, all.h - 6, 2); }, mix(COIR, INK, 0.45), 1.2);
    });
    paw_print(c, all.centre() + Vec2{0, 1}, 7.4, mix(COIR, INK, 0.55));
}

// Thick and soft, for wet feet.
static void bathmat(Ctx& c, const PieceView& view) {
    static constexpr Colour DYES[] = {"#7CC2E8", "#F4B3B0", "#8CCBB0", "#FBE3A4"};
    const Colour dye = mix(view.choose(DYES, "dye"), "#FFFFFF", 0.3);
    const Oval all = {{0, -0.5 * view.d}, 0.5 * view.w - 3, 0.5 * view.d - 4};
    cel(c, [&](Ctx& c) { scalloped_path(c, all, 18); }, dye, all.at.y - all.ry, all.at.y + all.ry, 1.5, [&](Ctx& c) {
        if (view.plain) return;
        for (double x = -0.5 * view.w + 6; x < 0.5 * view.w; x += 7)
            for (double y = -view.d + 6; y < 0; y += 7)
                fill_disc(c, "rgba(255,255,255,.4)", {x + int(y) % 2 * 3, y}, 1.7);
    });
    stitches(c, [&](Ctx& c) { c.ellipse(all.at.x, all.at.y, all.rx - 6, all.ry - 5, 0, 0, TAU); }, mix(dye, "#FFFFFF", 0.8), 1.6, 4);
}

// ---- light, water, food

// The sun has bleached the floor there. Its light is painted by who knows the sky.
static void sunspot(Ctx& c, const PieceView& view) {
    c.fillStyle = "rgba(255,250,232,.2)";
    fill_sunspot(c, {0, -view.d / 2}, {view.w, view.d});
}

static void bowls(Ctx& c, const PieceView& view) {
    constexpr Colour GLAZES[] = {"#F4B3B0", "#F2C063", "#B7A0D6", "#8CCBB0"};
    if (!view.plain) cel_box(c, {-21, -30, 42, 24}, 9, mix(view.choose(GLAZES, "mat"), "#FFFFFF", 0.55), 1.2);
    for (const double side : {-1.0, 1.0}) {
        const Colour glaze = side < 0 ? view.choose(GLAZES, "glaze") : Colour("#7CC2E8");
        const Vec2 at = {9.6 * side, -20};
        drum(c, {{at, 9, 5}, {at + Vec2{0, 5}, 7.4, 4.4}}, mix(glaze, INK, 0.06));
        cel_oval(c, at, 9, 5, mix(glaze, "#FFFFFF", 0.3), 1.2);
        fill_oval(c, side < 0 ? Colour("#8E5F45") : Colour("#BFE6F8"), at + Vec2{0, 0.4}, 6.6, 3.3);
        if (side > 0) fill_oval(c, "rgba(255,255,255,.85)", at + Vec2{-2, -0.8}, 2.2, 0.8);
        else for (const Vec2 bit : {Vec2{-3.4, 0.4}, {0, -1}, {3.2, 0.3}, {-0.4, 1.6}}) fill_disc(c, "#B98560", at + bit, 1.7);
    }
}

// ---- stairs

// Down from the hall, where they end in the dark; up from the cellar, toward the light.
static void stairs(Ctx& c, const PieceView& view) {
    const bool down = !view.options.room || view.options.room->level == 0;
    const Colour wood = mix("#D79A6A", PALETTE.cream, 0.18);
    const bool at_north_wall = view.options.room && view.piece.y == view.options.room->y;
    const double wall = at_north_wall ? WALL_FACE_HEIGHT : 0;  // there they begin at its foot
    const Rect all = {-view.w / 2, -view.d + wall, view.w, view.d - wall};
    constexpr int TREADS = 6;
    static constexpr Colour CARPETS[] = {PALETTE.rose_deep, PALETTE.sky_deep, PALETTE.mint_deep};
    const Colour carpet = view.choose(CARPETS, "carpet");
    cel_box(c, all, 4, mix(wood, INK, 0.55), 1.8);
    const double step = (all.h - 5) / TREADS;
    for (int i = 0; i < TREADS; i++) {
        const double dark = 0.075 * (down ? TREADS - 1 - i : 0.45 * i), y = all.y + 2.5 + i * step, in = down ? 0.5 * (TREADS - 1 - i) : 0;
        const Colour tread = mix(wood, INK, dark);
        fill_box(c, mix(tread, INK, 0.3), {all.x + 3 + in, y, all.w - 6 - 2 * in, step}, 1.2);
        fill_box(c, tread, {all.x + 3 + in, y, all.w - 6 - 2 * in, step - 3.2}, 1.2);
        line(c, mix(tread, "#FFFFFF", 0.45), 1.1, {{all.x + 5 + in, y + step - 3.9}, {all.right() - 5 - in, y + step - 3.9}});
        if (!view.plain) fill_box(c, mix(carpet, INK, dark), {-8 + 0.4 * in, y, 16 - 0.8 * in, step - 0.8}, 0.6);
    }
    const double rail = view.options.room && view.options.room->is_mirrored ? all.right() : all.x;
    line(c, outline_colour("#B79BD0"), 5.8, {{rail, all.y + 2}, {rail, all.bottom() - 2}});
    line(c, "#CDB3E3", 3.4, {{rail, all.y + 2}, {rail, all.bottom() - 2}});
    for (const double y : {all.y + 1, all.bottom() - 2}) cel_disc(c, {rail, y}, 3.8, "#B79BD0", 1.2);
}

static constexpr PiecePainter ALL[] = {
    {"rug", rug}, {"runner", runner}, {"mat", mat}, {"bathmat", bathmat}, {"sunspot", sunspot}, {"bowls", bowls}, {"stairs", stairs},
};
constinit const std::span<const PiecePainter> FLAT_PAINTERS = ALL;

}  // namespace tuft::house
