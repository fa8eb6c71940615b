// Painters of things that figures can walk over: rugs, mats, sunny places on the floor, the Fip's bowls and the stairs.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"
#include "house/art/light.h"

namespace tuft::house {

// ---- Rugs

enum class FringedEdges : uint8_t { top_and_bottom, left_and_right };
// Paints loose threads along two opposite edges of a rug.
static void fringe(Ctx& c, const Rect& rug, Colour thread, FringedEdges edges) {
    const auto loose_thread = [&](Vec2 start, Vec2 length) { line(c, thread, 1.3, {start, start + length}); };
    if (edges == FringedEdges::top_and_bottom) {
        for (double x = rug.x + 4; x < rug.right() - 2; x += 4) {
            loose_thread({x, rug.y}, {0, -4});
            loose_thread({x, rug.bottom()}, {0, 4});
        }
    } else {
        for (double y = rug.y + 4; y < rug.bottom() - 2; y += 4) {
            loose_thread({rug.x, y}, {-4, 0});
            loose_thread({rug.right(), y}, {4, 0});
        }
    }
}

struct WovenCloth {
    Rect box;
    double border_width;
    Colour colour, border;
};
// Paints woven cloth with a border. The cloth is thin, so it has an outline, but no shading. `pattern` paints on the
// whole cloth, and is clipped to it. The border is painted on top of the pattern.
static void woven_cloth(Ctx& c, const WovenCloth& cloth, DrawFunctionRef pattern) {
    const Rect& box = cloth.box;
    const double border = cloth.border_width;
    fill_box(c, shadow_colour(0.16), {box.x + 0.5, box.y + 2, box.w + 1, box.h + 0.5}, 5);
    fill_box(c, outline_colour(cloth.colour), box.expanded(0.7), 5);

    const auto kept = c.scoped_save();
    rounded_rect_path(c, box.x + 0.7, box.y + 0.7, box.w - 1.4, box.h - 1.4, 4.4);
    c.fillStyle = cloth.colour;
    c.fill();
    c.clip();
    pattern(c);

    // The border's outer half is clipped away, so its line is twice as wide.
    c.strokeStyle = cloth.border;
    c.lineWidth = 2 * border;
    rounded_rect_path(c, box.x, box.y, box.w, box.h, 4);
    c.stroke();
    // a pale thread between border and pattern
    c.strokeStyle = mix(cloth.border, PALETTE.cream, 0.6);
    c.lineWidth = 1.3;
    rounded_rect_path(c, box.x + border, box.y + border, box.w - 2 * border, box.h - 2 * border, 2.5);
    c.stroke();
}

// Fills a box with rows of diamonds, each with a dot in its middle. None of them is cut off at the edges.
static void diamonds(Ctx& c, const Rect& box, Colour fill, Colour dot) {
    const double step_x = box.w / std::round(box.w / 20), step_y = box.h / std::round(box.h / 20);
    for (double x = box.x + step_x / 2; x < box.right(); x += step_x) {
        for (double y = box.y + step_y / 2; y < box.bottom(); y += step_y) {
            c.fillStyle = fill;
            c.beginPath();
            polyline_path(c, {{x, y - 7}, {x + 7, y}, {x, y + 7}, {x - 7, y}});
            c.closePath();
            c.fill();
            fill_disc(c, dot, {x, y}, 2);
        }
    }
}

// Paints a paw print in an oval ring.
static void paw_medallion(Ctx& c, const Rect& box, Colour ring, Colour field) {
    const double r = std::min(0.38 * box.h, 26.0);
    fill_oval(c, ring, box.centre(), 1.4 * r, r);
    fill_oval(c, field, box.centre(), 1.4 * r - 2.5, r - 2.5);
    paw_print(c, box.centre(), 0.66 * r, mix(field, INK, 0.24));
}

// Paints small dots all along the border of a rug.
static void border_dots(Ctx& c, const Rect& rug, Colour thread) {
    for (double x = rug.x + 8; x < rug.right() - 4; x += 8)
        for (const double y : {rug.y + 4, rug.bottom() - 4}) fill_disc(c, thread, {x, y}, 1.4);
    for (double y = rug.y + 12; y < rug.bottom() - 8; y += 8)
        for (const double x : {rug.x + 4, rug.right() - 4}) fill_disc(c, thread, {x, y}, 1.4);
}

// Paints the large rug of the lounge and the bedroom, in one of three patterns.
static void rug(Ctx& c, const PieceView& view) {
    enum Pattern : uint64_t { medallion, diamond_rows, striped_medallion };
    static constexpr Colour DYES[] = {"#F4B3B0", "#A9D3EC", "#F7D08A", "#B5DDC8", "#D6C0E6"};
    const size_t dye = view.seed_for("dye") % std::size(DYES);
    const Colour field = DYES[dye], border = mix(field, INK, 0.15), thread = mix(field, PALETTE.cream, 0.7);
    const Rect box = view.floor().expanded(-3), inner = box.expanded(-8);
    const uint64_t pattern = view.plain ? medallion : view.seed_for("pattern") % 3;

    fringe(c, box, thread, box.h > box.w ? FringedEdges::top_and_bottom : FringedEdges::left_and_right);
    woven_cloth(c, {.box = box, .border_width = 8, .colour = field, .border = border}, [&](Ctx& c) {
        if (pattern == diamond_rows) return diamonds(c, inner, thread.with_alpha(0.7f), border);
        if (pattern == striped_medallion) {
            const Colour stripe = DYES[(dye + 1) % 5].with_alpha(0.5f);
            for (double x = inner.x + 5; x < inner.right(); x += 16) fill_box(c, stripe, {x, inner.y, 6, inner.h}, 0);
        }
        paw_medallion(c, inner, thread, field);
    });
    if (!view.plain) border_dots(c, box, thread);
}

// Paints the long, narrow rug of the hall. Its pattern is pairs of V-shaped lines.
static void runner(Ctx& c, const PieceView& view) {
    static constexpr Colour DYES[] = {"#CDB3E3", "#F0A9A4", "#9FCBE6", "#A5D4BD"};
    const Colour dye = view.choose(DYES, "dye");
    const Colour pale_yarn = mix(dye, PALETTE.cream, 0.7), dark_yarn = mix(dye, INK, 0.12);
    const Rect box = view.floor().expanded(-4);
    const auto v_shape = [&](Ctx& c, double y, Colour yarn) {
        const Vec2 tip{box.centre().x, y + 9};
        line(c, yarn, 2, {{box.x, y}, tip});
        line(c, yarn, 2, {tip, {box.right(), y}});
    };
    fringe(c, box, pale_yarn, FringedEdges::top_and_bottom);
    woven_cloth(c, {.box = box, .border_width = 4.5, .colour = dye, .border = mix(dye, INK, 0.15)}, [&](Ctx& c) {
        if (view.plain) return;
        for (double y = box.y; y < box.bottom(); y += 18) {
            v_shape(c, y, pale_yarn);
            v_shape(c, y + 5, dark_yarn);
        }
    });
}

// ---- Mats

// Paints the doormat, with a paw print.
static void mat(Ctx& c, const PieceView& view) {
    constexpr Colour COIR = "#E3B36E";
    const Rect box = {-20, -view.d + 7, 40, view.d - 14};
    fringe(c, box, mix(COIR, INK, 0.2), FringedEdges::left_and_right);
    cel_box(c, box, 3, COIR, 1.4, [&](Ctx& c) {
        const int fibres = view.plain ? 0 : 26;
        for (int i = 0; i < fibres; i++) {
            const Vec2 at = {-18.0 + i * 13 % 37, box.y + 3 + i * 7 % 22};
            line(c, mix(COIR, INK, 0.2).with_alpha(0.5f), 1, {at, at + Vec2{2, 1}});
        }
        const auto seam = [&](Ctx& c) { c.roundRect(box.x + 3, box.y + 3, box.w - 6, box.h - 6, 2); };
        stitches(c, seam, mix(COIR, INK, 0.45), 1.2);
    });
    paw_print(c, box.centre() + Vec2{0, 1}, 7.4, mix(COIR, INK, 0.55));
}

// Paints an oval mat of soft tufts.
static void bathmat(Ctx& c, const PieceView& view) {
    static constexpr Colour DYES[] = {"#7CC2E8", "#F4B3B0", "#8CCBB0", "#FBE3A4"};
    const Colour dye = mix(view.choose(DYES, "dye"), "#FFFFFF", 0.3);
    const Oval mat = {{0, -0.5 * view.d}, 0.5 * view.w - 3, 0.5 * view.d - 4};
    const auto outline = [&](Ctx& c) { scalloped_path(c, mat, 18); };
    cel(c, outline, dye, mat.at.y - mat.ry, mat.at.y + mat.ry, 1.5, [&](Ctx& c) {
        if (view.plain) return;
        for (double x = -0.5 * view.w + 6; x < 0.5 * view.w; x += 7) {
            for (double y = -view.d + 6; y < 0; y += 7) {
                const int shift = int(y) % 2 * 3;  // moves every other row sideways
                fill_disc(c, "rgba(255,255,255,.4)", {x + shift, y}, 1.7);
            }
        }
    });
    const auto seam = [&](Ctx& c) { c.ellipse(mat.at.x, mat.at.y, mat.rx - 6, mat.ry - 5, 0, 0, TAU); };
    stitches(c, seam, mix(dye, "#FFFFFF", 0.8), 1.6, 4);
}

// ---- Sunlight and food

// Paints a place where the sun has bleached the floor. paint_sunlight() adds the light itself, which depends on the
// sky.
static void sunspot(Ctx& c, const PieceView& view) {
    c.fillStyle = "rgba(255,250,232,.2)";
    fill_sunspot(c, {0, -view.d / 2}, {view.w, view.d});
}

// Paints a bowl without its contents. `rim` is the middle of its opening.
static void bowl(Ctx& c, Vec2 rim, Colour glaze) {
    drum(c, {.top = {rim, 9, 5}, .foot = {rim + Vec2{0, 5}, 7.4, 4.4}}, mix(glaze, INK, 0.06));
    cel_oval(c, rim, 9, 5, mix(glaze, "#FFFFFF", 0.3), 1.2);
}

// Paints the Fip's bowls: food on the left, water on the right.
static void bowls(Ctx& c, const PieceView& view) {
    constexpr Colour GLAZES[] = {"#F4B3B0", "#F2C063", "#B7A0D6", "#8CCBB0"};
    const Rect mat = {-21, -30, 42, 24};
    if (!view.plain) cel_box(c, mat, 9, mix(view.choose(GLAZES, "mat"), "#FFFFFF", 0.55), 1.2);

    const Vec2 food{-9.6, -20}, water{9.6, -20};
    bowl(c, food, view.choose(GLAZES, "glaze"));
    fill_oval(c, "#8E5F45", food + Vec2{0, 0.4}, 6.6, 3.3);
    for (const Vec2 piece : {Vec2{-3.4, 0.4}, {0, -1}, {3.2, 0.3}, {-0.4, 1.6}})
        fill_disc(c, "#B98560", food + piece, 1.7);

    bowl(c, water, "#7CC2E8");
    fill_oval(c, "#BFE6F8", water + Vec2{0, 0.4}, 6.6, 3.3);
    fill_oval(c, "rgba(255,255,255,.85)", water + Vec2{-2, -0.8}, 2.2, 0.8);
}

// ---- Stairs

// Paints the steps with their carpet. If the stairs lead down, the steps get narrower and darker toward the top of the
// picture. If the stairs lead up, they get a little brighter.
static void stair_steps(Ctx& c, const PieceView& view, const Rect& stairs, Colour wood, bool lead_down) {
    constexpr int STEPS = 6;
    static constexpr Colour CARPETS[] = {PALETTE.rose_deep, PALETTE.sky_deep, PALETTE.mint_deep};
    const Colour carpet = view.choose(CARPETS, "carpet");
    const double depth = (stairs.h - 5) / STEPS;
    for (int i = 0; i < STEPS; i++) {
        const int steps_below = STEPS - 1 - i;
        const double darkness = 0.075 * (lead_down ? steps_below : 0.45 * i);
        const double inset = lead_down ? 0.5 * steps_below : 0;
        const double x = stairs.x + 3 + inset, y = stairs.y + 2.5 + i * depth, w = stairs.w - 6 - 2 * inset;
        const Colour tread = mix(wood, INK, darkness);
        fill_box(c, mix(tread, INK, 0.3), {x, y, w, depth}, 1.2);
        fill_box(c, tread, {x, y, w, depth - 3.2}, 1.2);
        const double edge_y = y + depth - 3.9;
        const Vec2 edge_left{stairs.x + 5 + inset, edge_y}, edge_right{stairs.right() - 5 - inset, edge_y};
        line(c, mix(tread, "#FFFFFF", 0.45), 1.1, {edge_left, edge_right});
        const Rect carpet_box = {-8 + 0.4 * inset, y, 16 - 0.8 * inset, depth - 0.8};
        if (!view.plain) fill_box(c, mix(carpet, INK, darkness), carpet_box, 0.6);
    }
}

static void banister(Ctx& c, const Rect& stairs, double x) {
    constexpr Colour LILAC = "#CDB3E3", DARK_LILAC = "#B79BD0";
    const Vec2 top{x, stairs.y + 2}, bottom{x, stairs.bottom() - 2};
    line(c, outline_colour(DARK_LILAC), 5.8, {top, bottom});
    line(c, LILAC, 3.4, {top, bottom});
    for (const double y : {stairs.y + 1, stairs.bottom() - 2}) cel_disc(c, {x, y}, 3.8, DARK_LILAC, 1.2);
}

// Paints the stairs, which lead down from the ground floor, and up from the basement.
static void stairs(Ctx& c, const PieceView& view) {
    const Room* const room = view.options.room;
    const bool lead_down = !room || room->level == 0;
    const bool is_at_north_wall = room && view.piece.y == room->y;
    const double covered_by_wall = is_at_north_wall ? WALL_FACE_HEIGHT : 0;
    const Rect box = {-view.w / 2, -view.d + covered_by_wall, view.w, view.d - covered_by_wall};
    const Colour wood = mix("#D79A6A", PALETTE.cream, 0.18);
    cel_box(c, box, 4, mix(wood, INK, 0.55), 1.8);
    stair_steps(c, view, box, wood, lead_down);
    const bool is_banister_on_right = room && room->is_mirrored;
    banister(c, box, is_banister_on_right ? box.right() : box.x);
}

static constexpr PiecePainter ALL[] = {
    {"rug", rug},         {"runner", runner}, {"mat", mat},       {"bathmat", bathmat},
    {"sunspot", sunspot}, {"bowls", bowls},   {"stairs", stairs},
};
constinit const std::span<const PiecePainter> FLAT_PAINTERS = ALL;

}  // namespace tuft::house
