// Beds, and what stands beside them.
#include "art/light.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Weave WEAVES[] = {Weave::stars, Weave::dots, Weave::stripes, Weave::checks, Weave::hearts};
static constexpr Colour WOOLS[] = {PALETTE.rose, PALETTE.butter, PALETTE.sky, PALETTE.mint};

static void sleeping_pillow(Ctx& c, const Rect& box) {
    fill_box(c, shadow_colour(0.14), {box.x + 1, box.y + 3, box.w, box.h}, 7);
    cel(c, [&](Ctx& c) { pillow_path(c, box); }, "#FFFBF5", box.y - 2, box.bottom() + 3, 1.4, [&](Ctx& c) {
        line(c, shadow_colour(0.2), 1.2, {{box.x + 5, box.bottom() - 4}, {box.centre().x, box.bottom() - 2}, {box.right() - 6, box.bottom() - 5}});
    });
}

// A duvet over a bed of this size, from its turned-down edge on; its front hangs down to the floor.
static void duvet(Ctx& c, const PieceView& view, const Rect& top, double front, Colour cloth, bool head_west) {
    const Rect whole = {top.x, top.y, top.w, top.h + front};
    const Weave weave = view.choose(WEAVES, "duvet");
    cel_box(c, whole, 9, cloth, 1.7, [&](Ctx& c) {
        weave_pattern(c, whole, cloth, weave);
        if (!view.plain) {  // quilted, and never quite smooth
            const Colour seam = mix(cloth, INK, 0.16).with_alpha(0.55f);
            if (head_west) for (double x = top.x + 24; x < top.right(); x += 24) line(c, seam, 1.1, {{x, top.y}, {x + 2, top.centre().y}, {x, whole.bottom()}});
            else for (double y = top.y + 30; y < top.bottom(); y += 26) line(c, seam, 1.1, {{top.x, y}, {top.centre().x, y + 2.5}, {top.right(), y}});
        }
        fill_box(c, shadow_colour(0.13), {whole.x, top.bottom(), whole.w, front + 2}, 0);
        fill_box(c, "rgba(255,250,240,.4)", {whole.x + 3, top.bottom() - 2.2, whole.w - 6, 1.8}, 0.9);
    });
    const Rect fold = head_west ? Rect{top.x - 2, top.y - 0.6, 11, whole.h + 1} : Rect{top.x - 0.6, top.y - 2, top.w + 1.2, 11};
    cel_box(c, fold, 5, mix(cloth, "#FFFFFF", 0.62), 1.3);
}

// A woollen blanket across the feet, where the Fip likes to lie.
static void foot_blanket(Ctx& c, const PieceView& view, const Rect& over) {
    const Colour wool = view.choose(WOOLS, "blanket");
    for (double x = over.x + 3; x < over.right() - 1; x += 4) line(c, mix(wool, INK, 0.28), 1.1, {{x, over.bottom() - 1}, {x, over.bottom() + 3.4}});
    cel_box(c, over, 4, wool, 1.4, [&](Ctx& c) {
        weave_pattern(c, over, wool, view.random("knitted") < 0.5 ? Weave::checks : Weave::stripes);
        fill_box(c, shadow_colour(0.1), {over.x, over.bottom() - 9, over.w, 9}, 0);
    });
}

static void bed_upright(Ctx& c, const PieceView& view, Colour cloth, Colour wood) {
    const double l = -view.w / 2, top = -view.h - view.d;
    const bool wide = view.piece.w > 1;
    if (view.paints_back()) {
        contact_shadow(c, view.floor());
        const auto head = [&](Ctx& c) {
            const double y = top - 13;
            c.moveTo(l - 1, top + 16);
            c.lineTo(l - 1, y + 8);
            c.quadraticCurveTo(l - 1, y + 3, l + 5, y + 3);
            c.quadraticCurveTo(0.5 * l, y + 2, 0.34 * l, y - 1);
            c.quadraticCurveTo(0, y - 6, -0.34 * l, y - 1);
            c.quadraticCurveTo(-0.5 * l, y + 2, -l - 5, y + 3);
            c.quadraticCurveTo(-l + 1, y + 3, -l + 1, y + 8);
            c.lineTo(-l + 1, top + 16);
            c.closePath();
        };
        cel(c, head, wood, top - 19, top + 12, 1.7, [&](Ctx& c) {
            grain(c, {l, top - 13, view.w, 20}, wood, view.seed_for("head"));
            c.fillStyle = mix(wood, PALETTE.cream, 0.5);
            heart(c, 0, top - 12, 4.4);
        });
        cel_box(c, {l, top + 2, view.w, -top - 3}, 6, "#FFF8EF", 1.6, [&](Ctx& c) {
            for (const double x : {0.3, 0.62}) {
                const double fold = l + x * view.w;
                line(c, shadow_colour(0.12), 1.2, {{fold, top + 30}, {fold + 4, top + 44}, {fold - 2, top + 58}});
            }
        });
        const int pillows = wide ? 2 : 1;
        const double each = (view.w - 8) / pillows;
        for (int i = 0; i < pillows; i++) sleeping_pillow(c, {l + 6 + i * each, top + 6, each - 4, 19});
    }
    if (!view.paints_front()) return;
    const double from = top + 33;  // up to the chin of who sleeps there
    duvet(c, view, {l - 2, from, view.w + 4, -view.h - from}, view.h - 3, cloth, false);
    if (wide && !view.plain) foot_blanket(c, view, {l - 3, -view.h - 38, view.w + 6, 34});
    cel_box(c, {l - 1, -view.h + 3, view.w + 2, view.h - 3}, 4, wood, 1.6, [&](Ctx& c) { grain(c, {l, -view.h, view.w, view.h}, wood, view.seed_for("foot")); });
}

// The head lies in the west.
static void bed_along(Ctx& c, const PieceView& view, Colour cloth, Colour wood) {
    const double l = -view.w / 2, top = -view.h - view.d;
    if (view.paints_back()) {
        contact_shadow(c, view.floor());
        cel_box(c, {l, top, view.w, view.d + view.h - 2}, 6, "#FFF8EF", 1.6);
        board(c, {l - 2, top - 11, 8, view.d + view.h + 11}, 4, wood, view.seed_for("head"));
        sleeping_pillow(c, {l + 9, top + 5, 17, view.d - 9});
    }
    if (!view.paints_front()) return;
    const double from = l + 30;
    duvet(c, view, {from, top - 2, -l - from + 1, view.d + 1}, view.h - 2, cloth, true);
    board(c, {-l - 3, top - 2, 6, view.d + view.h + 2}, 3, wood, view.seed_for("foot"));
}

static void bed(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth(view.piece.kind == "bed" ? Colour("#CDB3E3") : Colour("#7CC2E8")), wood = view.wood("#C98C62");
    if (view.piece.h >= view.piece.w) bed_upright(c, view, cloth, wood);
    else bed_along(c, view, cloth, wood);
}

// A little table with a drawer, and the lamp that is put out last.
static void bedside(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-15.0, 15.0}) leg(c, {x, 1}, 6, wood, 4.5);
    cupboard_body(c, view, wood, [&](Ctx& c) {
        const Rect front = view.front();
        panel(c, {front.x + 5, front.y + 4.5, front.w - 10, front.h - 8}, mix(wood, INK, 0.06));
        knob(c, front.centre() + Vec2{0, 0.5});
    });
    // a lamp, a book, and what one drinks
    const int side = view.random("side") < 0.5 ? -1 : 1;
    const double y = view.top().bottom() - 36;
    constexpr Colour SHADES[] = {"#FFE29A", "#F9C9C4", "#CFE9DC", "#DCCBEA"};
    const Colour shade = view.choose(SHADES, "shade");
    fill_oval(c, shadow_colour(0.18), {5. * side + 1, y + 22}, 8, 3);
    cel_oval(c, {5. * side, y + 20.5}, 6, 2.6, PALETTE.butter_deep, 1.2);
    cel_box(c, {5. * side - 1.5, y + 9, 3, 12}, 1, PALETTE.butter_deep, 1.1);
    if (view.options.lit) additive_glow(c, {5. * side, y + 4}, 26, 22, "#FFE296", 0.4);
    cel_polygon(c, {{5. * side - 6, y - 5}, {5. * side + 6, y - 5}, {5. * side + 10.5, y + 11}, {5. * side - 10.5, y + 11}}, shade, 1.4);
    fill_box(c, "rgba(255,255,255,.5)", {5. * side - 7.5, y + 7, 15, 1.6}, 0.8);
    const Colour cover = view.choose(WOOLS, "book");
    cel_box(c, {-11. * side - 6.5, y + 25, 13, 8.5}, 1.5, mix(cover, INK, 0.08), 1.1);
    fill_box(c, "#FFFDF8", {-11. * side - 5, y + 31.5, 10, 1.3}, 0);
}

static constexpr PiecePainter ALL[] = {{"bed", bed, FOR_HUMAN}, {"single", bed, FOR_HUMAN}, {"bedside", bedside}};
constinit const std::span<const PiecePainter> BED_PAINTERS = ALL;

}  // namespace tuft::house
