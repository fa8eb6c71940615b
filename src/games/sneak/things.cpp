// Furniture and small things on the kitchen's floor.
#include <algorithm>

#include "art/decor.h"
#include "art/toys.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- tables and islands ----

// In the next two functions, `foot` is the middle of the thing's lower edge.
static void fruit_bowl(Ctx& c, Vec2 foot) {
    // The fruits come first, so that the bowl covers their lower parts.
    cel_disc(c, foot + Vec2{-7, -10}, 5.6, "#F2A65A", 1.2);
    cel_disc(c, foot + Vec2{7, -10}, 5.6, "#E58A8C", 1.2);
    cel_disc(c, foot + Vec2{0, -14}, 5.6, "#A9D89A", 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(foot.x - 15, foot.y - 9);
        c.lineTo(foot.x + 15, foot.y - 9);
        c.quadraticCurveTo(foot.x + 11, foot.y + 1, foot.x, foot.y + 1);
        c.quadraticCurveTo(foot.x - 11, foot.y + 1, foot.x - 15, foot.y - 9);
        c.closePath();
    }, PALETTE.butter, foot.y - 9, foot.y + 1, 1.4);
}

static void teapot(Ctx& c, Vec2 foot) {
    const auto kept = c.scoped_save();
    // the spout
    c.beginPath();
    // The spout begins inside the pot's outline, and the pot is drawn later, so the joint is
    // hidden.
    c.moveTo(foot.x - 9, foot.y - 6);
    c.quadraticCurveTo(foot.x - 17, foot.y - 8, foot.x - 18, foot.y - 16);
    stroke_outlined(c, PALETTE.mint, 4, 1.2);
    // the handle
    c.beginPath();
    c.arc(foot.x + 11, foot.y - 9, 5.5, -PI / 2, PI / 2);
    stroke_outlined(c, PALETTE.mint, 3, 1.2);
    // the pot and its lid
    cel_oval(c, foot - Vec2{0, 8}, 12, 9.5, PALETTE.mint, 1.5);
    cel_oval(c, foot - Vec2{0, 16}, 7, 2.6, PALETTE.mint_deep, 1.2);
    cel_disc(c, foot - Vec2{0, 19.5}, 2.2, PALETTE.rose, 1);
}

// Draws a tablecloth that covers the rectangle `top`. In front, it hangs down and ends in scallops.
static void tablecloth(Ctx& c, const Rect& top) {
    const double hem = top.bottom() + 7;
    // Each scallop is about 13 wide, and there is at least one. A top that is 50 wide gets 4
    // scallops of 12.5.
    const int scallops = std::max(1, int(std::round(top.w / 13)));
    const auto hanging_part = [&](Ctx& c) {
        // Begins 8 above the front edge, so that the cloth's top, drawn later with rounded
        // corners, overlaps the hanging part without a gap.
        c.moveTo(top.x, top.bottom() - 8);
        c.lineTo(top.right(), top.bottom() - 8);
        // The path has just reached the right edge, so the scallops follow from right to left.
        for (int i = scallops; i > 0; i--) {
            const double right = top.x + top.w * i / scallops, left = top.x + top.w * (i - 1) / scallops;
            c.lineTo(right, hem);
            // A quadratic curve goes only half as far as its control point here, so a scallop ends
            // 4 below the hem. This is why cel() gets `hem + 4` as the lower limit.
            c.quadraticCurveTo((right + left) / 2, hem + 8, left, hem);
        }
        c.closePath();
    };
    cel(c, hanging_part, PALETTE.rose, top.bottom() - 8, hem + 4, 1.5);
    cel_box(c, top, 10, "#FBE9E4", 1.6, [&](Ctx& c) {
        // a checked pattern
        c.fillStyle = "rgba(244,179,176,.42)";
        // The stripes are translucent. Where the upright and level ones cross, the colour is laid
        // on twice, which makes the darker squares of the pattern.
        for (double x = top.x + 5; x < top.right(); x += 14) c.fillRect(x, top.y, 7, top.h);
        for (double y = top.y + 5; y < top.bottom(); y += 14) c.fillRect(top.x, y, top.w, 7);
    });
}

void draw_table(Ctx& c, const Block& table) {
    // `last` belongs to the block, so the right and front edges need one more cell. A table in
    // columns 2 and 3 reaches from 2 × CELL_SIZE + 3 to 4 × CELL_SIZE − 3.
    const double left = CELL_SIZE * table.first.x + 3, right = CELL_SIZE * (table.last.x + 1) - 3;
    const double back = GRID_TOP + CELL_SIZE * table.first.y + 8;
    const double front = GRID_TOP + CELL_SIZE * (table.last.y + 1) - 6;
    fill_box(c, shadow_colour(0.16), {left - 2, back + 4, right - left + 4, front - back - 2}, 14);
    // The legs start at `front - 36`, exactly where the table top ends. They must be drawn before
    // the cloth, which hangs over their upper parts and leaves about the lowest 25 visible.
    for (const double leg : {left + 5, right - 13}) cel_box(c, {leg, front - 36, 8, 36}, 3, DARK_WOOD, 1.4);
    // The top is moved up by 34 from the table's floor area, so that the table looks raised and
    // covers what is behind it.
    const Rect top = {left - 4, back - 34, right - left + 8, front - back - 2};
    tablecloth(c, top);

    const Vec2 middle = top.centre();
    // On a narrow table, the two things move closer together: a top that is 80 wide gives 20
    // instead of 26.
    const double offset = std::min(26.0, top.w / 4);  // distance of the teapot and the bowl from the middle
    soft_shadow(c, middle.x - offset + 1, middle.y + 10, 14, 3.5, 0.16);
    soft_shadow(c, middle.x + offset + 1, middle.y + 10, 16, 3.5, 0.16);
    teapot(c, middle + Vec2{-offset, 10});
    fruit_bowl(c, middle + Vec2{offset, 10});
}

// Draws a chopping board with sliced vegetables and a knife. `right` is the x of the worktop's right edge. If that edge
// is near, the knife's blade is shorter.
static void chopping_board(Ctx& c, Vec2 middle, double right) {
    cel_box(c, {middle.x - 26, middle.y - 11, 52, 24}, 6, "#F2D2AE", 1.4);
    for (int i = 0; i < 3; i++) {
        // The slices are 9 apart but 9.2 wide, so each one slightly overlaps the one before. The
        // middle one sits 2 higher.
        const Vec2 slice = middle + Vec2{-15 + 9.0 * i, 1.0 - 2 * (i % 2)};
        cel_disc(c, slice, 4.6, i % 2 ? Colour("#A9D89A") : Colour("#F2A65A"), 1.2);
        fill_disc(c, "rgba(255,246,236,.6)", slice, 1.8);
    }
    // draw_island() puts the board 10 to the left of the worktop's centre, so the long blade is
    // used when the worktop is more than 52 wide.
    const double blade_length = middle.x + 32 + 4 < right ? 18 : 12;
    cel_box(c, {middle.x + 12, middle.y - 4, blade_length, 4.6}, 2, "#E8EEF2", 1.1);
    cel_box(c, {middle.x + 29, middle.y - 4.4, 12, 5.4}, 2.4, PALETTE.rose_deep, 1.1);
}

void draw_island(Ctx& c, const Block& island) {
    const double left = CELL_SIZE * island.first.x + 3, right = CELL_SIZE * (island.last.x + 1) - 3;
    const double back = GRID_TOP + CELL_SIZE * island.first.y + 6;
    const double front = GRID_TOP + CELL_SIZE * (island.last.y + 1) - 4;
    fill_box(c, shadow_colour(0.18), {left - 2, back + 6, right - left + 6, front - back}, 12);
    cel_box(c, {left, back - 22, right - left, front - back + 22}, 6, PALETTE.mint, 1.7);

    // Doors are about 46 wide. There is always at least one, which also keeps the next line from
    // dividing by zero. A front that is 100 wide gets 2 doors of 46, after 4 is left free at each
    // side.
    const int doors = std::max(1, int(std::round((right - left) / 46)));
    const double door_width = (right - left - 8) / doors;
    for (int i = 0; i < doors; i++) {
        const double x = left + 4 + door_width * i;
        // Each door is 6 narrower than its share, which leaves a gap of 6 between neighbours.
        cel_box(c, {x + 3, front - 27, door_width - 6, 22}, 4, "#CDEDDF", 1.2);
        cel_disc(c, {x + door_width - 10, front - 17}, 2.4, PALETTE.butter_deep, 1);
    }

    // The worktop sticks out by 4 on both sides and ends at `front - 30`, just above the doors,
    // which begin at `front - 27`.
    const Rect top = {left - 4, back - 40, right - left + 8, front - back + 10};
    // The worktop's shadow on the cupboard is drawn first. The worktop then covers its upper 2, so
    // only a strip of 4 shows.
    fill_box(c, shadow_colour(0.2), {left, top.bottom() - 2, right - left, 6}, 2);
    cel_box(c, top, 8, WORKTOP, 1.7);
    fill_box(c, "rgba(255,246,236,.6)", {top.x + 7, top.bottom() - 7, top.w - 14, 2.6}, 1.3);
    chopping_board(c, top.centre() + Vec2{-10, 0}, top.right());
}

// ---- things that cover one cell ----

// Draws a stool around (0, 0), which is between its feet.
static void stool(Ctx& c) {
    // These are the back legs. The front pair below stands closer together and reaches 4 lower, so
    // it looks nearer. The seat comes last and hides the upper ends.
    for (const double x : {-12.0, 12.0}) cel_box(c, {x - 2.5, -16, 5, 17}, 2, DARK_WOOD, 1.3);
    for (const double x : {-7.0, 7.0}) cel_box(c, {x - 2.5, -14, 5, 19}, 2, DARK_WOOD, 1.3);
    cel_oval(c, {0, -17}, 19, 9.5, WOOD, 1.6);
    cel_oval(c, {0, -20}, 16, 7.5, PALETTE.rose, 1.4);
}

void draw_chair(Ctx& c, Vec2 feet, int table_side) {
    // Undoes the move and the mirroring on every way out, including the early return for the
    // stool.
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    soft_shadow(c, 0, 3, 20, 6, 0.2);
    // Without a table beside it, the seat has no backrest. This must return before scale(),
    // because a factor of 0 would flatten the drawing to nothing. Otherwise `table_side` must be 1
    // (table on the right) or −1, as other values would also stretch the chair.
    if (table_side == 0) return stool(c);
    c.scale(-table_side, 1);  // the backrest, drawn on the right, is on the side away from the table
    for (const double x : {-13.0, 11.0}) cel_box(c, {x - 2.5, -16, 5, 20}, 2, DARK_WOOD, 1.3);
    // The backrest's post reaches down to the seat's lower edge, so the seat must be drawn after
    // it to cover the joint.
    cel_box(c, {12, -50, 6, 38}, 3, DARK_WOOD, 1.4);
    cel_box(c, {9, -54, 11, 24}, 5, WOOD, 1.5);
    cel_box(c, {-18, -21, 37, 9}, 4, WOOD, 1.6);
    cel_box(c, {-16, -26, 31, 8}, 4, PALETTE.mint_deep, 1.4);
}

void draw_bin(Ctx& c, Vec2 feet) {
    const Vec2 at = feet + Vec2{0, 4};
    soft_shadow(c, at.x, at.y, 19, 6, 0.22);
    // Drawn before the bucket, whose lower edge hides the pedal's upper part.
    cel_box(c, {at.x - 5, at.y - 4, 10, 7}, 2.5, "#A58BB0", 1.2);  // the pedal
    // the bucket
    cel(c, [&](Ctx& c) {
        c.moveTo(at.x - 16, at.y - 36);
        c.lineTo(at.x + 16, at.y - 36);
        c.lineTo(at.x + 13, at.y - 3);
        c.quadraticCurveTo(at.x, at.y + 1, at.x - 13, at.y - 3);
        c.closePath();
    }, PALETTE.mint, at.y - 36, at.y, 1.7);
    // the lid
    cel(c, [&](Ctx& c) {
        // The lid is 2 wider than the bucket on each side and overlaps its rim by 1, so that no
        // gap shows.
        c.moveTo(at.x - 18, at.y - 35);
        c.quadraticCurveTo(at.x - 16, at.y - 47, at.x, at.y - 47);
        c.quadraticCurveTo(at.x + 16, at.y - 47, at.x + 18, at.y - 35);
        c.closePath();
    }, PALETTE.mint_deep, at.y - 47, at.y - 35, 1.6);
    cel_box(c, {at.x - 6, at.y - 50, 12, 5}, 2.5, PALETTE.cream, 1.2);
    paw_print(c, {at.x, at.y - 18}, 7, "rgba(255,246,236,.8)");
}

void draw_potted_plant(Ctx& c, Vec2 feet) {
    soft_shadow(c, feet.x, feet.y + 3, 20, 6, 0.22);
    static constexpr double LEAF_LENGTHS[] = {38, 48, 56, 48, 38};
    // The leaves fan out from −1 to 1 radian in steps of 0.5, with the longest in the middle. The
    // colours alternate, so that neighbouring leaves stand out from each other.
    for (int i = 0; i < 5; i++) {
        const Colour colour = i % 2 ? PALETTE.mint_deep : Colour("#9BD3B4");
        leaf(c, feet - Vec2{0, 18}, -1 + 0.5 * i, LEAF_LENGTHS[i], 20, colour);
    }
    // The pot comes last, so that it lies in front of the place from which the leaves spread.
    pot(c, feet + Vec2{0, 4}, 32, 26, "#EFA07E");
}

void draw_packet(Ctx& c, Vec2 at, double angle, double size) {
    const auto kept = c.scoped_save();
    // The order matters: because the move comes first, the packet turns and grows around `at`, not
    // around the picture's corner.
    c.translate(at.x, at.y);
    c.rotate(angle);
    c.scale(size);
    // a bag whose left and right edges are jagged
    const auto bag = [](Ctx& c) {
        c.moveTo(-16, -9);
        // Goes down the left edge, with x changing between −13.5 and −16 while y goes from −7.5 to
        // 7.5 in steps of 3.
        for (int i = 0; i < 6; i++) c.lineTo(-16 + (i % 2 ? 0 : 2.5), -9 + 3.0 * i + 1.5);
        c.lineTo(-16, 9);
        c.quadraticCurveTo(0, 12, 16, 9);
        // Goes up the right edge in the opposite order, so that the outline continues without
        // crossing itself.
        for (int i = 0; i < 6; i++) c.lineTo(16 - (i % 2 ? 0 : 2.5), 9 - 3.0 * i - 1.5);
        c.lineTo(16, -9);
        c.quadraticCurveTo(0, -12, -16, -9);
        c.closePath();
    };
    fill_oval(c, shadow_colour(0.16), {1, 4}, 18, 9);
    // The curved edges reach 10.5 up and down, half way from the corners at 9 to the control
    // points at 12, so they fit between −11 and 11.
    cel(c, bag, "#D3BDE4", -11, 11, 1.5);
    cel_oval(c, {0, 0}, 8, 5.5, PALETTE.butter, 1.1);
    for (const double side : {-1.0, 1.0}) line(c, "rgba(255,255,255,.7)", 1.3, {{12 * side, -6}, {10.5 * side, 5}});
}

void draw_spoon(Ctx& c, Vec2 at, double angle, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    c.scale(size);
    // The handle reaches from −20 to 6 and the bowl from 2 to 20. The spoon is thus centred on
    // `at`, and the bowl covers the handle's end.
    cel_box(c, {-20, -2.2, 26, 4.4}, 2.2, WOOD, 1.4);
    cel_oval(c, {11, 0}, 9, 6.2, WOOD, 1.5);
    // A smaller, darker oval makes the bowl look hollow.
    fill_oval(c, DARK_WOOD, {11.5, 0}, 6, 3.8);
}

void draw_bonus_fish(Ctx& c, Vec2 at, double size, bool is_lit) {
    const auto kept = c.scoped_save();
    // Multiplies the opacity instead of setting it, so that a fish inside a faded drawing fades
    // along with it. `kept` restores the old value afterwards.
    if (!is_lit) c.globalAlpha *= 0.4;
    fish_treat(c, at, size, is_lit ? PALETTE.butter : Colour("#D9CFDE"));
}

}  // namespace tuft::sneak
