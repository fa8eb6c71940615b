// What one sits and lies on by day.
#include "art/props.h"
#include "house/art/furniture_parts.h"
#include "house/art/internal/props.h"

namespace tuft::house {

static constexpr Weave WEAVES[] = {Weave::dots, Weave::stripes, Weave::checks, Weave::stars, Weave::hearts, Weave::plain};
static constexpr Colour ACCENTS[] = {PALETTE.butter, PALETTE.sky, PALETTE.lilac, PALETTE.mint, PALETTE.cream};

// A woollen blanket that hangs over something, with fringes at its lower end.
static void hung_blanket(Ctx& c, const Rect& box, Colour wool, Weave weave) {
    for (double x = box.x + 2; x < box.right(); x += 3.4) line(c, mix(wool, INK, 0.3), 1.1, {{x, box.bottom() - 1}, {x - 0.4, box.bottom() + 3}});
    cel_box(c, box, 2.5, wool, 1.3, [&](Ctx& c) { weave_pattern(c, box, wool, weave); });
}

// ---- the sofa

static void sofa_along(Ctx& c, const PieceView& view, Colour cloth) {
    const double l = -view.w / 2, arm = 14, back = -view.h - view.d - 3, deep = 14;
    const Colour shade = mix(cloth, PALETTE.rose_deep, 0.12), lit = mix(cloth, PALETTE.cream, 0.26);
    for (const double x : {l + 9, -l - 9}) leg(c, {x, 1}, 6, WOOD);
    padded_block(c, {l + 3, back, view.w - 6, 11}, 34, 9, shade);
    const int seats = view.piece.w;
    const double wide = (view.w - 2 * arm + 4) / seats;
    for (int i = 0; i < seats; i++) cushion(c, {l + arm - 2 + i * wide, back + 9, wide - 0.6, 22}, 8, cloth);
    padded_block(c, {l + arm - 4, -12 - deep, view.w - 2 * arm + 8, deep}, 10, 5, shade);
    for (int i = 0; i < seats; i++) {
        const Rect seat = {l + arm - 2 + i * wide, -32, wide - 0.6, 19};
        cushion(c, seat, 7, lit);
        const double seam = seat.bottom() - 5;
        line(c, mix(cloth, INK, 0.16), 1.1, {{seat.x + 3, seam}, {seat.centre().x, seam + 1.4}, {seat.right() - 3, seam}});
    }
    for (const double x : {l, -l - arm}) padded_block(c, {x, back + 12, arm, 22}, 23, 6.5, cloth);
    if (view.plain) return;
    if (view.random("blanket") < 0.55) {
        const Rect over_arm{-l - arm - 0.5, back + 17, arm + 1, 27};
        hung_blanket(c, over_arm, view.choose(ACCENTS, "blanket"), view.choose(WEAVES, "blanket weave"));
    }
    thrown_cushion(c, {l + arm + 9, back + 21}, 19, -0.22, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, "cushion weave"));
    if (view.random("second") < 0.5) {
        const Colour cover = view.choose(ACCENTS, "second cushion");
        thrown_cushion(c, {l + arm + 22, back + 24}, 16, 0.18, cover, view.choose(WEAVES, "second weave"));
    }
}

// Along a wall its back is a long bolster to one side, between the arms.
static void sofa_upright(Ctx& c, const PieceView& view, Colour cloth) {
    const int side = view.wall_side();
    const double back = 14, top = -view.h - view.d - 2, l = -view.w / 2;
    const auto at = [&](double x, double w) { return side < 0 ? x : -x - w; };  // x counts from the back's side
    const Colour shade = mix(cloth, PALETTE.rose_deep, 0.12), lit = mix(cloth, PALETTE.cream, 0.26);
    for (const double x : {l + 7, -l - 7}) leg(c, {x, 1}, 6, WOOD);
    padded_block(c, {l - 1, top - 4, view.w + 2, 13}, 12, 7, cloth);  // the far arm
    const int seats = view.piece.h;
    const double from = top + 12, deep = (view.d - 26) / seats;
    cel_box(c, {l + 1, from, view.w - 2, view.d - 18}, 5, mix(shade, INK, 0.1), 1.6);
    for (int i = 0; i < seats; i++) {
        cushion(c, {at(l + back - 2, view.w - back + 3), from + i * deep, view.w - back + 3, deep - 0.6}, 7, lit);
        cushion(c, {at(l - 1, back + 4), from - 5 + i * deep, back + 4, deep - 0.6}, 7.5, shade);
    }
    padded_block(c, {l - 1, -view.h - 14, view.w + 2, 13}, 16, 7, cloth);  // the near one
    if (view.plain) return;
    thrown_cushion(c, {at(l + 25, 0), from + 10}, 18, -0.2 * side, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, "cushion weave"));
    if (view.random("blanket") < 0.55) {
        const Rect over_arm{at(l + 21, 15), -view.h - 15, 15, 21};
        hung_blanket(c, over_arm, view.choose(ACCENTS, "blanket"), view.choose(WEAVES, "blanket weave"));
    }
}

static void sofa(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth("#F2A6A2");
    contact_shadow(c, view.floor());
    if (view.runs_north_south()) sofa_upright(c, view, cloth);
    else sofa_along(c, view, cloth);
}

// ---- chairs

// As wide as the human between its arms.
static void armchair(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth("#F2A6A2"), shade = mix(cloth, PALETTE.rose_deep, 0.12);
    const double half = 23, arm = 11;
    if (view.paints_back()) {
        contact_shadow(c, Rect{-half, -30, 2 * half, 30});
        for (const double x : {-half + 6, half - 6}) leg(c, {x, 1}, 5, WOOD);
        padded_block(c, {-half + 3, -57, 2 * half - 6, 9}, 42, 10, shade, {});
        cushion(c, {-half + 7, -50, 2 * half - 14, 27}, 9, cloth, [&](Ctx& c) {
            for (const Vec2 at : {Vec2{-7, -41}, {7, -41}, {0, -34}}) fill_disc(c, mix(cloth, INK, 0.3), at, 1.2);
        });
        padded_block(c, {-half + 8, -26, 2 * half - 16, 13}, 10, 5, mix(cloth, PALETTE.cream, 0.2));
        if (!view.plain && !view.options.occupied) thrown_cushion(c, {3, -29}, 17, 0.16, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, "cushion weave"));
    }
    if (view.paints_front())
        for (const double x : {-half, half - arm}) padded_block(c, {x, -34, arm, 13}, 20, 5.5, cloth);
}

// Whoever works here turns their back to us, and so does it.
static void chair(Ctx& c, const PieceView& view) {
    constexpr Colour SEATS_[] = {"#7CC2E8", "#8CCBB0", "#F2A6A2", "#F5BE55"};
    const Colour colour = view.choose(SEATS_, "seat");
    const Colour wood = view.wood("#E2A57E");
    if (view.paints_back()) {
        contact_shadow(c, Oval{{0, -8}, 15, 8});
        for (const double x : {-11.0, 11.0}) leg(c, {x, -11}, 14, wood, 4);
        for (const double x : {-12.0, 12.0}) leg(c, {x, 0}, 16, wood, 4.4);
        cel_box(c, {-15, -29, 30, 18}, 6, mix(wood, INK, 0.1), 1.5);
        cushion(c, {-14, -31, 28, 17}, 7, colour, [&](Ctx& c) { weave_pattern(c, {-14, -31, 28, 17}, colour, view.choose(WEAVES, "weave")); });
    }
    if (view.paints_front()) {
        for (const double x : {-12.0, 12.0}) cel_box(c, {x - 2.2, -38, 4.4, 29}, 2, wood, 1.3);
        for (const double y : {-37.0, -28.0}) board(c, {-14, y, 28, 6.5}, 3, wood, view.seed_for("back"));
    }
}

// As those that lie about, only larger.
static void beanbag(Ctx& c, const PieceView& view) {
    c.translate(0, -4);
    c.scale(1.28);
    props::beanbag(c, {.variant = view.random("cloth")});
}

// Half a sofa, half a bed: its head end is where it stands nearer to the wall.
static void chaise(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth("#F5BE55"), wood = view.wood(WOOD), lit = mix(cloth, PALETTE.cream, 0.22);
    contact_shadow(c, view.floor());
    const double l = -view.w / 2, top = -view.h - view.d;
    for (const double x : {l + 7, -l - 7}) leg(c, {x, 1}, 6, wood);
    if (view.runs_north_south()) {
        padded_block(c, {l + 1, top + 10, view.w - 2, view.d - 13}, 13, 7, cloth);
        for (int i = 0; i < 3; i++) cushion(c, {l + 4, top + 18 + i * 21.5, view.w - 8, 21}, 7, lit);
        padded_block(c, {l - 1, top - 8, view.w + 2, 12}, 17, 8, mix(cloth, PALETTE.floor_deep, 0.14));
        if (!view.plain) thrown_cushion(c, {2, top + 19}, 21, 0.14, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, "weave"));
        return;
    }
    const int side = view.wall_side();
    const auto at = [&](double x, double w) { return side < 0 ? x : -x - w; };
    padded_block(c, {l + 2, top + 4, view.w - 4, view.d - 9}, 14, 7, cloth);
    for (int i = 0; i < 3; i++) cushion(c, {at(l + 14 + i * 23.5, 23), top + 7, 23, view.d - 14}, 7, lit);
    padded_block(c, {at(l - 1, 15), top - 9, 15, view.d + 1}, 17, 7, mix(cloth, PALETTE.floor_deep, 0.14));
    if (!view.plain) thrown_cushion(c, {at(l + 24, 0), top + 19}, 20, -0.2 * side, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, "weave"));
}

static constexpr PiecePainter ALL[] = {
    {"sofa", sofa}, {"armchair", armchair, FOR_HUMAN}, {"chair", chair, FOR_HUMAN}, {"beanbag", beanbag}, {"chaise", chaise},
};
constinit const std::span<const PiecePainter> SEAT_PAINTERS = ALL;

}  // namespace tuft::house
