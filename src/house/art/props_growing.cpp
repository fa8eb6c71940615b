// Plants and vegetables, and a watering can.
#include "house/art/internal/props.h"

namespace tuft::house::props {

// Paints large round leaves on stems.
static void round_leaves(Ctx& c, Vec2 soil, double lean) {
    struct Leaf {
        Vec2 at;
        double angle;
        bool is_dark;
    };
    // The order is the order of painting: the dark leaves lie behind, and the two light ones in
    // front.
    constexpr Leaf LEAVES[] = {{{-9, -17}, -1.15, true}, {{9, -18}, 1.1, true},    {{-8, -26}, -0.75, true},
                               {{8, -28}, 0.7, true},    {{-3.5, -33}, -0.3, false}, {{4, -35}, 0.25, false}};
    for (const Leaf& one : LEAVES) {
        // The stem rises steeply and then turns outwards. For the leaf at (-8, -26) and soil at
        // (0, -15), the bend is at (-2.4, -21.6). `at` is measured from the origin and not from
        // the soil, so this expects soil.x to be 0.
        const Vec2 bend = soil + Vec2{0.3 * one.at.x, 0.6 * (one.at.y - soil.y)};
        line(c, LEAF_DARK, 1.6, {soil, bend, one.at});
    }
    for (const Leaf& one : LEAVES) leaf(c, one.at, one.angle + lean, 15, 12, one.is_dark ? LEAF_DARK : LEAF);
}

// Paints long, narrow leaves that grow from the soil.
static void long_leaves(Ctx& c, Vec2 soil, double lean) {
    struct Leaf {
        double x, angle, length;
    };
    // From the short outer leaves to the long middle one, which is painted last and covers the
    // feet of the others.
    constexpr Leaf LEAVES[] = {{-4, -0.5, 25}, {4, 0.48, 26}, {-2.5, -0.24, 32}, {3, 0.2, 33}, {0, -0.02, 38}};
    for (const Leaf& one : LEAVES) {
        const Colour green = one.x == 0 ? LEAF_DARK : LEAF;
        leaf(c, soil + Vec2{one.x, 1}, one.angle + lean, one.length, 7.5, green);
    }
}

void plant_tall(Ctx& c, const PropLook& look) {
    constexpr Colour POTS[] = {TERRACOTTA, PALETTE.cream, PALETTE.sky, PALETTE.rose};
    const Vec2 soil{0, -15};
    // The lean is −0.06 at the west wall, 0.06 at the east wall and 0 elsewhere. It only turns the
    // leaves; where they are attached doesn't change.
    const double lean = 0.06 * look.wall_side;
    soft_shadow(c, 1.5, -1, 13, 4, 0.22);
    if (look.variant < 0.5) round_leaves(c, soil, lean);
    else long_leaves(c, soil, lean);
    // The pot has to come last, because it hides the lower ends of the stems and leaves.
    pot(c, {0, 0}, 18, 16, look.choose(POTS));
}

void plant_small(Ctx& c, const PropLook& look) {
    constexpr Colour POTS[] = {PALETTE.cream, TERRACOTTA, "#CDB3E3", "#F5BE55"};
    soft_shadow(c, 1.5, -1, 10, 3.4, 0.22);
    house_plant(c, {0, 0}, {.has_long_leaves = look.variant < 0.5, .pot = look.choose(POTS), .size = 0.85});
}

void pot_trio(Ctx& c, const PropLook&) {
    // The three pots stand at y = −1, 0.5 and 1, each a little nearer than the one before. Each is
    // finished with its plant before the next begins, so the nearer ones overlap those behind.
    soft_shadow(c, 1, -1, 21, 4.4, 0.22);
    // lavender
    for (const Vec2 lavender : {Vec2{-14, -26}, {-10.5, -30}, {-6.5, -28.5}, {-3, -25}}) {
        line(c, LEAF_DARK, 1.2, {{-8.5, -12}, lavender});
        for (int i = 0; i < 4; i++) {
            // The florets zigzag down from the tip of the stem: 0.9 to the left at the tip, then
            // 0.9 to the right 2.5 lower, and so on down to 7.5.
            const Vec2 floret = lavender + Vec2{(i % 2 ? 0.9 : -0.9), 2.5 * i};
            outlined_disc(c, floret, 1.9, i % 2 ? Colour("#CDB3E3") : PALETTE.lilac_deep, 0.7);
        }
    }
    pot(c, {-8.5, -1}, 15, 12, TERRACOTTA);
    // daisies
    for (const Vec2 daisy : {Vec2{3, -17}, {9, -19.5}}) {
        line(c, LEAF_DARK, 1.2, {{6, -8}, daisy});
        blossom(c, daisy, 4.6, 6, "#FFFFFF", PALETTE.butter_deep);
    }
    pot(c, {6, 0.5}, 11.5, 9, PALETTE.cream);
    // a small green plant
    for (const double angle : {-1.1, 1.1, -0.5, 0.5, 0.0}) leaf(c, {15.5, -5}, angle, 8, 5.5, LEAF);
    pot(c, {15.5, 1}, 9, 7, PALETTE.sky);
}

void watering_can(Ctx& c, const PropLook& look) {
    constexpr Colour CANS[] = {PALETTE.sky_deep, PALETTE.mint_deep, "#F5BE55", PALETTE.rose_deep};
    const Colour tin = look.choose(CANS);
    soft_shadow(c, 1.5, -1, 12, 3.6, 0.22);
    // Mirrors the can but not its shadow, which is already painted and keeps its offset to the
    // right. paint_prop() restores the canvas.
    c.scale(look.direction(), 1);
    // the handle
    c.beginPath();
    c.arc(-2, -13, 7, 0.9 * PI, 1.95 * PI);
    stroke_outlined(c, tin, 1.8, 0.9);
    // the spout with its sprinkler head
    cel_polygon(c, {{4, -3.5}, {13.5, -15.5}, {11, -17.5}, {4, -9.5}}, tin, 1.2);
    cel_oval(c, {13, -17.2}, 4, 1.8, mix(tin, PALETTE.cream, 0.4), 1.1, 0.75);
    const auto stripe = [](Ctx& c) { fill_box(c, "rgba(255,255,255,.5)", {-9, -10, 15, 2.2}, 0); };
    cel_box(c, {-8.5, -14, 14, 14}, 3.5, tin, 1.3, stripe);
    const Vec2 opening{-1.5, -13};
    fill_oval(c, mix(tin, INK, 0.4), opening, 5, 1.3);
}

void veg_crate(Ctx& c, const PropLook& look) {
    // All vegetables reach below the crate's top edge at −12: leeks to −11, carrots to −10.5,
    // round ones to −8.8. The front, painted after them, hides their lower ends, so they seem to
    // stand inside.
    soft_shadow(c, 1, -1, 19, 4.4, 0.22);
    // leeks
    for (const double x : {-12.0, -8.5}) cel_box(c, {x - 1.6, -25, 3.4, 14}, 1.6, "#E9F1D0", 1.1);
    for (const double angle : {-0.5, 0.0, 0.5}) leaf(c, {-10, -23}, angle, 9, 5, LEAF_DARK);
    // carrots
    for (const double x : {5.0, 9.5, 13.5}) {
        for (const double angle : {-0.45, 0.4}) leaf(c, {x, -19}, angle, 8, 4, LEAF);
        cel_oval(c, {x, -15.5}, 2.5, 5, "#F0975A", 1.1);
    }
    // a tomato, a cabbage, and another tomato or a red cabbage
    const Colour round_vegetables[] = {PALETTE.rose_deep, "#A6D07E",
                                       look.variant < 0.5 ? PALETTE.rose_deep : Colour("#B79BD0")};
    // The centres are 6.2 apart but the discs are 8.4 wide, so each covers the edge of the one
    // before. The last also overlaps the first carrot.
    for (int i = 0; i < 3; i++) cel_disc(c, {-4.5 + 6.2 * i, -13}, 4.2, round_vegetables[i], 1.2);

    const auto gap_and_handle_hole = [](Ctx& c) {
        fill_box(c, outline_colour(WOOD_LIGHT, 0.4), {-16, -6.7, 32, 1.3}, 0);
        fill_box(c, outline_colour(WOOD_LIGHT, 0.5), {-4.5, -10.2, 9, 2.4}, 1.2);
    };
    cel_box(c, {-16, -12, 32, 12}, 2, WOOD_LIGHT, 1.4, gap_and_handle_hole);
    // The posts go on last, to cover both ends of the front, which runs from −16 to 16.
    for (const double x : {-16.5, 13.0}) cel_box(c, {x, -13, 3.6, 13.4}, 1.2, WOOD, 1.1);
}

}  // namespace tuft::house::props
