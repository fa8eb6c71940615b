// Painters of the beds, and of the bedside table.
#include "art/light.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Weave WEAVES[] = {Weave::stars, Weave::dots, Weave::stripes, Weave::checks, Weave::hearts};
static constexpr Colour WOOLS[] = {PALETTE.rose, PALETTE.butter, PALETTE.sky, PALETTE.mint};
static constexpr Colour SHEET = "#FFF8EF";

// ---- Bedding

static void pillow(Ctx& c, const Rect& box) {
    const Rect shadow = {box.x + 1, box.y + 3, box.w, box.h};
    fill_box(c, shadow_colour(0.14), shadow, 7);
    cel(c, [&](Ctx& c) { pillow_path(c, box); }, "#FFFBF5", box.y - 2, box.bottom() + 3, 1.4, [&](Ctx& c) {
        const Vec2 left{box.x + 5, box.bottom() - 4}, right{box.right() - 6, box.bottom() - 5};
        line(c, shadow_colour(0.2), 1.2, {left, {box.centre().x, box.bottom() - 2}, right});  // a crease
    });
}

// The side of the bed where the sleeper's head is.
enum class HeadEnd : uint8_t { north, west };

// A duvet that lies on a bed and hangs down at the front. `top` is the part on the bed, and `front_height` the height
// of the part that hangs down.
struct Duvet {
    Rect top;
    double front_height;
    Colour cloth;
    HeadEnd head;
};

// Paints curved seams across the duvet, from one side of the sleeper to the other.
static void quilt_seams(Ctx& c, const Duvet& duvet) {
    const Rect& top = duvet.top;
    const double bottom = top.y + (top.h + duvet.front_height);
    const Colour seam = mix(duvet.cloth, INK, 0.16).with_alpha(0.55f);
    if (duvet.head == HeadEnd::west) {
        for (double x = top.x + 24; x < top.right(); x += 24)
            line(c, seam, 1.1, {{x, top.y}, {x + 2, top.centre().y}, {x, bottom}});
    } else {
        for (double y = top.y + 30; y < top.bottom(); y += 26)
            line(c, seam, 1.1, {{top.x, y}, {top.centre().x, y + 2.5}, {top.right(), y}});
    }
}

static void paint_duvet(Ctx& c, const PieceView& view, const Duvet& duvet) {
    const Rect& top = duvet.top;
    const Rect whole = {top.x, top.y, top.w, top.h + duvet.front_height};
    const Weave weave = view.choose(WEAVES, "duvet");
    cel_box(c, whole, 9, duvet.cloth, 1.7, [&](Ctx& c) {
        weave_pattern(c, whole, duvet.cloth, weave);
        if (!view.plain) quilt_seams(c, duvet);
        const Rect front = {whole.x, top.bottom(), whole.w, duvet.front_height + 2};
        fill_box(c, shadow_colour(0.13), front, 0);
        const Rect lit_edge = {whole.x + 3, top.bottom() - 2.2, whole.w - 6, 1.8};
        fill_box(c, "rgba(255,250,240,.4)", lit_edge, 0.9);
    });
    // the edge that is folded back below the sleeper's chin
    const Rect west_fold = {top.x - 2, top.y - 0.6, 11, whole.h + 1};
    const Rect north_fold = {top.x - 0.6, top.y - 2, top.w + 1.2, 11};
    cel_box(c, duvet.head == HeadEnd::west ? west_fold : north_fold, 5, mix(duvet.cloth, "#FFFFFF", 0.62), 1.3);
}

// Paints a woollen blanket across the foot end of a bed, where the Fip naps.
static void foot_blanket(Ctx& c, const PieceView& view, const Rect& box) {
    const Colour wool = view.choose(WOOLS, "blanket");
    const Colour fringe = mix(wool, INK, 0.28);
    for (double x = box.x + 3; x < box.right() - 1; x += 4)
        line(c, fringe, 1.1, {{x, box.bottom() - 1}, {x, box.bottom() + 3.4}});
    cel_box(c, box, 4, wool, 1.4, [&](Ctx& c) {
        weave_pattern(c, box, wool, view.random("knitted") < 0.5 ? Weave::checks : Weave::stripes);
        const Rect hanging_part = {box.x, box.bottom() - 9, box.w, 9};
        fill_box(c, shadow_colour(0.1), hanging_part, 0);
    });
}

// ---- A bed with its head end in the north

// Paints a headboard with a rounded top and a heart. `top` is the y of the mattress's far edge.
static void curved_headboard(Ctx& c, const PieceView& view, double top, Colour wood) {
    const double left = -view.w / 2, right = view.w / 2;
    const auto outline = [&](Ctx& c) {
        const double y = top - 13;
        c.moveTo(left - 1, top + 16);
        c.lineTo(left - 1, y + 8);
        c.quadraticCurveTo(left - 1, y + 3, left + 5, y + 3);
        c.quadraticCurveTo(0.5 * left, y + 2, 0.34 * left, y - 1);
        c.quadraticCurveTo(0, y - 6, 0.34 * right, y - 1);
        c.quadraticCurveTo(0.5 * right, y + 2, right - 5, y + 3);
        c.quadraticCurveTo(right + 1, y + 3, right + 1, y + 8);
        c.lineTo(right + 1, top + 16);
        c.closePath();
    };
    cel(c, outline, wood, top - 19, top + 12, 1.7, [&](Ctx& c) {
        wood_grain(c, {left, top - 13, view.w, 20}, wood, view.seed_for("head"));
        c.fillStyle = mix(wood, PALETTE.cream, 0.5);
        heart(c, 0, top - 12, 4.4);
    });
}

// Paints the sheet, with some folds.
static void sheet(Ctx& c, const Rect& box) {
    cel_box(c, box, 6, SHEET, 1.6, [&](Ctx& c) {
        for (const double x_share : {0.3, 0.62}) {
            const double x = box.x + x_share * box.w;
            line(c, shadow_colour(0.12), 1.2, {{x, box.y + 28}, {x + 4, box.y + 42}, {x - 2, box.y + 56}});
        }
    });
}

static void bed_with_head_in_north(Ctx& c, const PieceView& view, Colour cloth, Colour wood) {
    const double left = -view.w / 2, top = -view.h - view.d;
    const bool is_double_bed = view.piece.w > 1;
    if (view.paints_back()) {
        contact_shadow(c, view.floor());
        curved_headboard(c, view, top, wood);
        sheet(c, {left, top + 2, view.w, -top - 3});
        const int pillows = is_double_bed ? 2 : 1;
        const double space = (view.w - 8) / pillows;
        for (int i = 0; i < pillows; i++) pillow(c, {left + 6 + i * space, top + 6, space - 4, 19});
    }
    if (!view.paints_front()) return;
    const double duvet_top = top + 33;  // reaches up to a sleeper's chin
    paint_duvet(c, view, {.top = {left - 2, duvet_top, view.w + 4, -view.h - duvet_top},
                          .front_height = view.h - 3,
                          .cloth = cloth,
                          .head = HeadEnd::north});
    if (is_double_bed && !view.plain) foot_blanket(c, view, {left - 3, -view.h - 38, view.w + 6, 34});
    const Rect footboard = {left - 1, -view.h + 3, view.w + 2, view.h - 3};
    cel_box(c, footboard, 4, wood, 1.6, [&](Ctx& c) { wood_grain(c, view.front(), wood, view.seed_for("foot")); });
}

// ---- A bed with its head end in the west

static void bed_with_head_in_west(Ctx& c, const PieceView& view, Colour cloth, Colour wood) {
    const double left = -view.w / 2, right = view.w / 2, top = -view.h - view.d;
    if (view.paints_back()) {
        contact_shadow(c, view.floor());
        cel_box(c, {left, top, view.w, view.d + view.h - 2}, 6, SHEET, 1.6);
        const Rect headboard = {left - 2, top - 11, 8, view.d + view.h + 11};
        board(c, headboard, 4, wood, view.seed_for("head"));
        pillow(c, {left + 9, top + 5, 17, view.d - 9});
    }
    if (!view.paints_front()) return;
    const double duvet_left = left + 30;  // reaches up to a sleeper's chin
    paint_duvet(c, view, {.top = {duvet_left, top - 2, right - duvet_left + 1, view.d + 1},
                          .front_height = view.h - 2,
                          .cloth = cloth,
                          .head = HeadEnd::west});
    const Rect footboard = {right - 3, top - 2, 6, view.d + view.h + 2};
    board(c, footboard, 3, wood, view.seed_for("foot"));
}

static void bed(Ctx& c, const PieceView& view) {
    const bool is_double_bed = view.piece.kind == "bed";
    const Colour cloth = view.cloth(is_double_bed ? Colour("#CDB3E3") : Colour("#7CC2E8"));
    const Colour wood = view.wood("#C98C62");
    if (view.piece.h >= view.piece.w) bed_with_head_in_north(c, view, cloth, wood);
    else bed_with_head_in_west(c, view, cloth, wood);
}

// ---- The bedside table

static void bedside_lamp(Ctx& c, const PieceView& view, double x, double y) {
    constexpr Colour SHADES[] = {"#FFE29A", "#F9C9C4", "#CFE9DC", "#DCCBEA"};
    const Colour shade = view.choose(SHADES, "shade");
    fill_oval(c, shadow_colour(0.18), {x + 1, y + 22}, 8, 3);
    const Vec2 foot{x, y + 20.5};
    cel_oval(c, foot, 6, 2.6, PALETTE.butter_deep, 1.2);
    cel_box(c, {x - 1.5, y + 9, 3, 12}, 1, PALETTE.butter_deep, 1.1);  // the stem
    if (view.options.lit) additive_glow(c, {x, y + 4}, 26, 22, "#FFE296", 0.4);
    cel_polygon(c, {{x - 6, y - 5}, {x + 6, y - 5}, {x + 10.5, y + 11}, {x - 10.5, y + 11}}, shade, 1.4);
    fill_box(c, "rgba(255,255,255,.5)", {x - 7.5, y + 7, 15, 1.6}, 0.8);  // the shade's pale hem
}

static void closed_book(Ctx& c, const PieceView& view, double x, double y) {
    const Colour cover = view.choose(WOOLS, "book");
    cel_box(c, {x - 6.5, y, 13, 8.5}, 1.5, mix(cover, INK, 0.08), 1.1);
    fill_box(c, "#FFFDF8", {x - 5, y + 6.5, 10, 1.3}, 0);  // the pages
}

// Paints a small table with a drawer. A lamp stands on one side of it, and a book lies on the other.
static void bedside(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-15.0, 15.0}) leg(c, {x, 1}, 6, wood, 4.5);
    cupboard_body(c, view, wood, [&](Ctx& c) {
        const Rect front = view.front();
        const Rect drawer = {front.x + 5, front.y + 4.5, front.w - 10, front.h - 8};
        panel(c, drawer, mix(wood, INK, 0.06));
        knob(c, front.centre() + Vec2{0, 0.5});
    });
    const int lamp_side = view.random("side") < 0.5 ? -1 : 1;
    const double y = view.top().bottom() - 36;
    bedside_lamp(c, view, 5. * lamp_side, y);
    closed_book(c, view, -11. * lamp_side, y + 25);
}

static constexpr PiecePainter ALL[] = {{"bed", bed, FOR_HUMAN}, {"single", bed, FOR_HUMAN}, {"bedside", bedside}};
constinit const std::span<const PiecePainter> BED_PAINTERS = ALL;

}  // namespace tuft::house
