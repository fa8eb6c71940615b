/*
 * Draws the table with its mug and book, and separately its shadow on the floor. The parts that
 * stay the same go through draw_cached, while the steam is drawn anew on each call because it
 * moves with time.
 */
#include "art/kitchenware.h"
#include "base/hash.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

static constexpr Colour WOOD = "#E2A57E", LEG_WOOD = "#C98A6A";

void draw_table_shadow(Ctx& c) {
    c.draw_cached(hash_of("diz table shade"), [&] {
        soft_shadow(c, 200, 634, 74, 9, 0.22);
        fill_box(c, shadow_colour(0.1), {140, 600, 120, 36}, 4);
    });
}

static void table_top(Ctx& c) {
    // The top reaches 6 units past the table's floor area on both sides.
    const double left = TABLE.x1 - 6, w = TABLE.x2 - TABLE.x1 + 12, top = TABLE.y1 - TABLE.height;
    cel_box(c, {left, 594, w, 11}, 4, mix(WOOD, INK, 0.12), 1.4);
    cel_box(c, {left, top, w, 44}, 12, WOOD, 1.7);
    fill_box(c, "rgba(255,246,236,.45)", {left + 10, top + 4, 106, 4}, 2);
}

static void book(Ctx& c) {
    const auto state = c.scoped_save();
    c.translate(165, 579);
    c.rotate(-0.12);
    cel_box(c, {-16, -9, 32, 19}, 3, PALETTE.rose, 1.3);
    fill_box(c, PALETTE.cream, {-13, 5.5, 27, 2.6}, 1);
}

static void steam(Ctx& c, double t) {
    const double sway = 3 * std::sin(1.6 * t);
    // Both ends stay at x 232 while the two middle points sway in opposite directions, by up to 3
    // units.
    line(c, "rgba(255,255,255,.7)", 1.8, {{232, 560}, {235 + sway, 554}, {229 - sway, 549}, {232, 542}});
}

void draw_table(Ctx& c, double t, double alpha) {
    const auto state = c.scoped_save();
    c.globalAlpha *= alpha;
    // The key is constant, so nothing drawn in here may depend on t or alpha.
    c.draw_cached(hash_of("diz table"), [&] {
        for (const double leg_x : {136.0, 256.0}) cel_box(c, {leg_x, 600, 8, 40}, 3, LEG_WOOD, 1.3);
        table_top(c);
        soft_shadow(c, 233, 585, 13, 3, 0.16);
        mug(c, {233, 585}, PALETTE.sky);
        book(c);
    });
    steam(c, t);
}

}  // namespace tuft::diz_ize
