// Painters of sofas and chairs.
#include "art/props.h"
#include "house/art/furniture_parts.h"
#include "house/art/internal/props.h"

namespace tuft::house {

static constexpr Weave WEAVES[] = {Weave::dots,  Weave::stripes, Weave::checks,
                                   Weave::stars, Weave::hearts,  Weave::plain};
static constexpr Colour ACCENTS[] = {PALETTE.butter, PALETTE.sky, PALETTE.lilac, PALETTE.mint, PALETTE.cream};

// ---- Parts

// Paints a woollen blanket that hangs over an armrest, with a fringe at its lower end.
static void hanging_blanket(Ctx& c, const PieceView& view, const Rect& box) {
    const Colour wool = view.choose(ACCENTS, "blanket");
    const Weave weave = view.choose(WEAVES, "blanket weave");
    for (double x = box.x + 2; x < box.right(); x += 3.4)
        line(c, mix(wool, INK, 0.3), 1.1, {{x, box.bottom() - 1}, {x - 0.4, box.bottom() + 3}});
    cel_box(c, box, 2.5, wool, 1.3, [&](Ctx& c) { weave_pattern(c, box, wool, weave); });
}

// Paints a loose cushion in random colours. `weave_trait` is the argument of PieceView::choose() for its pattern.
static void loose_cushion(Ctx& c, const PieceView& view, Vec2 middle, double size, double angle,
                          std::string_view weave_trait) {
    scatter_cushion(c, middle, size, angle, view.choose(ACCENTS, "cushion"), view.choose(WEAVES, weave_trait));
}

// Returns the left edge of a part of a seat, which may have its back on the left (`back_side` −1) or on the right (1).
// `x` is the part's left edge in a seat with its back on the left, and `w` is the part's width.
static double mirrored_x(int back_side, double x, double w) { return back_side < 0 ? x : -x - w; }

// ---- The sofa

// Paints a sofa that runs from west to east. Its back cushions, seat cushions and front are visible.
static void sofa_from_west_to_east(Ctx& c, const PieceView& view, Colour cloth) {
    constexpr double ARM_WIDTH = 14, SEAT_DEPTH = 14;
    const double left = -view.w / 2, right = view.w / 2, back_y = -view.h - view.d - 3;
    const Colour shade = mix(cloth, PALETTE.rose_deep, 0.12), lit = mix(cloth, PALETTE.cream, 0.26);
    for (const double x : {left + 9, right - 9}) leg(c, {x, 1}, 6, WOOD);
    padded_block(c, {left + 3, back_y, view.w - 6, 11}, 34, 9, shade);  // the back

    const int seats = view.piece.w;
    const double seat_width = (view.w - 2 * ARM_WIDTH + 4) / seats;
    const auto seat_x = [&](int i) { return left + ARM_WIDTH - 2 + i * seat_width; };
    for (int i = 0; i < seats; i++) cushion(c, {seat_x(i), back_y + 9, seat_width - 0.6, 22}, 8, cloth);
    const Rect seat_base = {left + ARM_WIDTH - 4, -12 - SEAT_DEPTH, view.w - 2 * ARM_WIDTH + 8, SEAT_DEPTH};
    padded_block(c, seat_base, 10, 5, shade);
    for (int i = 0; i < seats; i++) {
        const Rect seat = {seat_x(i), -32, seat_width - 0.6, 19};
        cushion(c, seat, 7, lit);
        const double seam_y = seat.bottom() - 5;
        const Vec2 seam_middle = {seat.centre().x, seam_y + 1.4};
        line(c, mix(cloth, INK, 0.16), 1.1, {{seat.x + 3, seam_y}, seam_middle, {seat.right() - 3, seam_y}});
    }
    for (const double x : {left, right - ARM_WIDTH}) padded_block(c, {x, back_y + 12, ARM_WIDTH, 22}, 23, 6.5, cloth);
    if (view.plain) return;

    const Rect on_right_arm{right - ARM_WIDTH - 0.5, back_y + 17, ARM_WIDTH + 1, 27};
    if (view.random("blanket") < 0.55) hanging_blanket(c, view, on_right_arm);
    loose_cushion(c, view, {left + ARM_WIDTH + 9, back_y + 21}, 19, -0.22, "cushion weave");
    if (view.random("second") < 0.5) {
        const Vec2 middle = {left + ARM_WIDTH + 22, back_y + 24};
        scatter_cushion(c, middle, 16, 0.18, view.choose(ACCENTS, "second cushion"),
                        view.choose(WEAVES, "second weave"));
    }
}

// Paints a sofa that runs from north to south. Its back is at one side, between a far and a near arm.
static void sofa_from_north_to_south(Ctx& c, const PieceView& view, Colour cloth) {
    constexpr double BACK_WIDTH = 14;
    const int back_side = view.wall_side();
    const double left = -view.w / 2, right = view.w / 2, top = -view.h - view.d - 2;
    const Colour shade = mix(cloth, PALETTE.rose_deep, 0.12), lit = mix(cloth, PALETTE.cream, 0.26);
    for (const double x : {left + 7, right - 7}) leg(c, {x, 1}, 6, WOOD);
    const Rect far_arm = {left - 1, top - 4, view.w + 2, 13}, near_arm = {left - 1, -view.h - 14, view.w + 2, 13};
    padded_block(c, far_arm, 12, 7, cloth);

    const int seats = view.piece.h;
    const double seats_top = top + 12, seat_depth = (view.d - 26) / seats;
    cel_box(c, {left + 1, seats_top, view.w - 2, view.d - 18}, 5, mix(shade, INK, 0.1), 1.6);
    const double seat_width = view.w - BACK_WIDTH + 3, back_width = BACK_WIDTH + 4;
    const double seat_x = mirrored_x(back_side, left + BACK_WIDTH - 2, seat_width);
    const double back_x = mirrored_x(back_side, left - 1, back_width);
    for (int i = 0; i < seats; i++) {
        cushion(c, {seat_x, seats_top + i * seat_depth, seat_width, seat_depth - 0.6}, 7, lit);
        cushion(c, {back_x, seats_top - 5 + i * seat_depth, back_width, seat_depth - 0.6}, 7.5, shade);
    }
    padded_block(c, near_arm, 16, 7, cloth);
    if (view.plain) return;

    const Vec2 cushion_middle = {mirrored_x(back_side, left + 25, 0), seats_top + 10};
    loose_cushion(c, view, cushion_middle, 18, -0.2 * back_side, "cushion weave");
    const Rect on_near_arm{mirrored_x(back_side, left + 21, 15), -view.h - 15, 15, 21};
    if (view.random("blanket") < 0.55) hanging_blanket(c, view, on_near_arm);
}

static void sofa(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth("#F2A6A2");
    contact_shadow(c, view.floor());
    if (view.runs_north_south()) sofa_from_north_to_south(c, view, cloth);
    else sofa_from_west_to_east(c, view, cloth);
}

// ---- The armchair. The human sits between its back and its arms.

static void armchair(Ctx& c, const PieceView& view) {
    constexpr double HALF_WIDTH = 23, ARM_WIDTH = 11;
    const Colour cloth = view.cloth("#F2A6A2"), shade = mix(cloth, PALETTE.rose_deep, 0.12);
    if (view.paints_back()) {
        contact_shadow(c, Rect{-HALF_WIDTH, -30, 2 * HALF_WIDTH, 30});
        for (const double x : {-HALF_WIDTH + 6, HALF_WIDTH - 6}) leg(c, {x, 1}, 5, WOOD);
        const Rect back = {-HALF_WIDTH + 3, -57, 2 * HALF_WIDTH - 6, 9};
        const Rect back_cushion = {-HALF_WIDTH + 7, -50, 2 * HALF_WIDTH - 14, 27};
        const Rect seat = {-HALF_WIDTH + 8, -26, 2 * HALF_WIDTH - 16, 13};
        padded_block(c, back, 42, 10, shade);
        cushion(c, back_cushion, 9, cloth, [&](Ctx& c) {
            for (const Vec2 button : {Vec2{-7, -41}, {7, -41}, {0, -34}})
                fill_disc(c, mix(cloth, INK, 0.3), button, 1.2);
        });
        padded_block(c, seat, 10, 5, mix(cloth, PALETTE.cream, 0.2));
        if (!view.plain && !view.options.occupied) loose_cushion(c, view, {3, -29}, 17, 0.16, "cushion weave");
    }
    if (!view.paints_front()) return;
    for (const double x : {-HALF_WIDTH, HALF_WIDTH - ARM_WIDTH})
        padded_block(c, {x, -34, ARM_WIDTH, 13}, 20, 5.5, cloth);
}

// ---- The desk chair. It is seen from behind, so its backrest is in front of the human.

static void chair(Ctx& c, const PieceView& view) {
    constexpr Colour CUSHIONS[] = {"#7CC2E8", "#8CCBB0", "#F2A6A2", "#F5BE55"};
    const Colour wood = view.wood("#E2A57E");
    if (view.paints_back()) {
        contact_shadow(c, Oval{{0, -8}, 15, 8});
        for (const double x : {-11.0, 11.0}) leg(c, {x, -11}, 14, wood, 4);
        for (const double x : {-12.0, 12.0}) leg(c, {x, 0}, 16, wood, 4.4);
        cel_box(c, {-15, -29, 30, 18}, 6, mix(wood, INK, 0.1), 1.5);
        const Rect seat = {-14, -31, 28, 17};
        const Colour cloth = view.choose(CUSHIONS, "seat");
        cushion(c, seat, 7, cloth, [&](Ctx& c) { weave_pattern(c, seat, cloth, view.choose(WEAVES, "weave")); });
    }
    if (view.paints_front()) {
        for (const double x : {-12.0, 12.0}) cel_box(c, {x - 2.2, -38, 4.4, 29}, 2, wood, 1.3);
        for (const double y : {-37.0, -28.0}) board(c, {-14, y, 28, 6.5}, 3, wood, view.seed_for("back"));
    }
}

// Paints a beanbag. It looks like Prop::beanbag, one of the small things along the walls, but is larger.
static void beanbag(Ctx& c, const PieceView& view) {
    c.translate(0, -4);
    c.scale(1.28);
    props::beanbag(c, {.variant = view.random("cloth")});
}

// ---- The chaise longue, a long seat with a high end to lean on

// Paints a chaise longue with its high end in the north.
static void chaise_from_north_to_south(Ctx& c, const PieceView& view, Colour cloth) {
    const double left = -view.w / 2, top = -view.h - view.d;
    const Rect base = {left + 1, top + 10, view.w - 2, view.d - 13}, high_end = {left - 1, top - 8, view.w + 2, 12};
    padded_block(c, base, 13, 7, cloth);
    for (int i = 0; i < 3; i++)
        cushion(c, {left + 4, top + 18 + i * 21.5, view.w - 8, 21}, 7, mix(cloth, PALETTE.cream, 0.22));
    padded_block(c, high_end, 17, 8, mix(cloth, PALETTE.floor_deep, 0.14));
    if (!view.plain) loose_cushion(c, view, {2, top + 19}, 21, 0.14, "weave");
}

// Paints a chaise longue with its high end at the nearer side wall.
static void chaise_from_west_to_east(Ctx& c, const PieceView& view, Colour cloth) {
    const int back_side = view.wall_side();
    const double left = -view.w / 2, top = -view.h - view.d;
    const Rect base = {left + 2, top + 4, view.w - 4, view.d - 9};
    const Rect high_end = {mirrored_x(back_side, left - 1, 15), top - 9, 15, view.d + 1};
    padded_block(c, base, 14, 7, cloth);
    for (int i = 0; i < 3; i++) {
        const double x = mirrored_x(back_side, left + 14 + i * 23.5, 23);
        cushion(c, {x, top + 7, 23, view.d - 14}, 7, mix(cloth, PALETTE.cream, 0.22));
    }
    padded_block(c, high_end, 17, 7, mix(cloth, PALETTE.floor_deep, 0.14));
    const Vec2 cushion_middle = {mirrored_x(back_side, left + 24, 0), top + 19};
    if (!view.plain) loose_cushion(c, view, cushion_middle, 20, -0.2 * back_side, "weave");
}

static void chaise(Ctx& c, const PieceView& view) {
    const Colour cloth = view.cloth("#F5BE55"), wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-view.w / 2 + 7, view.w / 2 - 7}) leg(c, {x, 1}, 6, wood);
    if (view.runs_north_south()) chaise_from_north_to_south(c, view, cloth);
    else chaise_from_west_to_east(c, view, cloth);
}

static constexpr PiecePainter ALL[] = {
    {"sofa", sofa},
    {"armchair", armchair, FOR_HUMAN},
    {"chair", chair, FOR_HUMAN},
    {"beanbag", beanbag},
    {"chaise", chaise},
};
constinit const std::span<const PiecePainter> SEAT_PAINTERS = ALL;

}  // namespace tuft::house
