// The counter along the wall, the pots that steam on it, and the treat.
#include "art/decor.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- parts of the counter. Each one is as wide as a cell, and x is its left edge ----

static void cabinet(Ctx& c, double x) {
    // The top 4 units lie under the worktop, which reaches down to GRID_TOP + 14, so no gap can
    // show between them.
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, PALETTE.mint, 1.5);
}

static void cabinet_door(Ctx& c, double x) {
    cel_box(c, {x + 7, GRID_TOP + 18, CELL_SIZE - 14, 24}, 4, "#CDEDDF", 1.2);
    cel_disc(c, {x + CELL_SIZE - 13, GRID_TOP + 25}, 2.6, PALETTE.butter_deep, 1);
}

// The width is a parameter because draw_counter() makes some pieces slightly wider than a cell.
// The strip at the bottom is the shadow on the cabinets, which therefore have to be there already.
static void worktop(Ctx& c, double x, double w) {
    cel(c, [&](Ctx& c) { c.rect(x, GRID_TOP - 12, w, 26); }, WORKTOP, GRID_TOP - 12, GRID_TOP + 14, 1.5);
    c.fillStyle = "rgba(255,246,236,.6)";
    c.fillRect(x, GRID_TOP - 10.5, w, 2.5);
    c.fillStyle = shadow_colour(0.14);
    c.fillRect(x, GRID_TOP + 14, w, 4);
}

static void fridge(Ctx& c, double x) {
    // As in the other parts, x + 25 is taken as the middle of the cell. The fixed offsets suit a
    // cell 50 wide and don't follow CELL_SIZE.
    soft_shadow(c, x + 25, GRID_TOP + 50, 27, 5, 0.2);
    // The box stands on the same lower edge as the cabinets, GRID_TOP + 48, but rises far above
    // the worktop. It is drawn in one piece, so draw_counter() leaves out the worktop in this
    // column.
    cel_box(c, {x + 1, GRID_TOP - 128, CELL_SIZE - 2, 176}, 9, "#CDEBF5", 1.7);
    line(c, outline_colour("#CDEBF5"), 1.4, {{x + 2, GRID_TOP - 72}, {x + CELL_SIZE - 2, GRID_TOP - 72}});
    // the handles of the upper and the lower door
    cel_box(c, {x + 7, GRID_TOP - 100, 5, 20}, 2.5, PALETTE.cream, 1.2);
    cel_box(c, {x + 7, GRID_TOP - 62, 5, 34}, 2.5, PALETTE.cream, 1.2);
    // two magnets and a note
    c.fillStyle = PALETTE.rose_deep;
    heart(c, x + 32, GRID_TOP - 96, 6);
    c.fillStyle = PALETTE.butter_deep;
    star(c, x + 22, GRID_TOP - 40, 5);
    cel_box(c, {x + 27, GRID_TOP - 48, 15, 18}, 2, PALETTE.cream, 1.1);
    for (const double y : {GRID_TOP - 43, GRID_TOP - 39}) line(c, "rgba(122,74,126,.4)", 1, {{x + 30, y}, {x + 39, y}});
}

// Draws the oven below a hob.
static void oven(Ctx& c, double x) {
    // This box has the size and place of cabinet(), which it replaces below a hob.
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, "#F7EBDD", 1.5);
    cel_box(c, {x + 9, GRID_TOP + 24, CELL_SIZE - 18, 18}, 4, "#8F7597", 1.3);
    fill_box(c, "rgba(255,255,255,.25)", {x + 12, GRID_TOP + 27, 12, 3}, 1.5);
    cel_box(c, {x + 9, GRID_TOP + 17, CELL_SIZE - 18, 4}, 2, PALETTE.rose_deep, 1);
}

static void hob_rings(Ctx& c, double x) {
    for (const double ring_x : {x + 16, x + 36}) cel_oval(c, {ring_x, GRID_TOP - 2}, 9, 4, "#A58BB0", 1.2);
}

static void kitchen_sink(Ctx& c, double x) {
    cel_box(c, {x + 6, GRID_TOP - 8, CELL_SIZE - 12, 16}, 6, "#D8D0DE", 1.4);
    fill_box(c, "#BFB4CA", {x + 10, GRID_TOP - 5, CELL_SIZE - 20, 10}, 4);
    // the tap
    const auto kept = c.scoped_save();
    // The path goes up from the back of the sink, bends over, and ends above the basin.
    // stroke_outlined() then strokes it as one tube.
    c.beginPath();
    c.moveTo(x + 25, GRID_TOP - 9);
    c.lineTo(x + 25, GRID_TOP - 28);
    c.quadraticCurveTo(x + 25, GRID_TOP - 38, x + 34, GRID_TOP - 36);
    c.quadraticCurveTo(x + 39, GRID_TOP - 34, x + 38, GRID_TOP - 26);
    stroke_outlined(c, "#DDD6E3", 5, 1.3);
}

static void open_cupboard(Ctx& c, double x) {
    cel_box(c, {x + 1, GRID_TOP + 10, CELL_SIZE - 2, 38}, 4, PALETTE.mint, 1.5);
    fill_box(c, DARK_INSIDE, {x + 5, GRID_TOP + 15, CELL_SIZE - 10, 31}, 4);
    fill_oval(c, "rgba(255,217,122,.22)", {x + 25, GRID_TOP + 44}, 18, 5);
    // The open door reaches to x + 60, past the right edge of a cell 50 wide. The cupboard is
    // therefore drawn after all cabinets and worktops, or the next column would cover the door.
    cel_polygon(c, {{x + 46, GRID_TOP + 14}, {x + 60, GRID_TOP + 20}, {x + 60, GRID_TOP + 54}, {x + 46, GRID_TOP + 47}},
                "#CDEDDF", 1.4);
    fill_disc(c, PALETTE.butter_deep, {x + 56, GRID_TOP + 36}, 2);
}

static void bread_bin(Ctx& c, double x) {
    const double y = GRID_TOP - 2;
    cel_box(c, {x + 7, y - 22, 36, 23}, 9, PALETTE.rose, 1.5);
    c.font = "700 8px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = PALETTE.cream;
    c.fillText("BREAD", x + 25, y - 7);
}

static void large_fruit_bowl(Ctx& c, double x) {
    const double y = GRID_TOP - 2;
    // The fruit comes before the bowl, whose front then hides the lower part of each piece.
    cel_disc(c, {x + 25 - 8, y - 12}, 6.5, "#F2A65A", 1.2);
    cel_disc(c, {x + 25 + 8, y - 12}, 6.5, "#E58A8C", 1.2);
    cel_disc(c, {x + 25, y - 16}, 6.5, "#A9D89A", 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(x + 8, y - 10);
        c.lineTo(x + 42, y - 10);
        c.quadraticCurveTo(x + 38, y + 2, x + 25, y + 2);
        c.quadraticCurveTo(x + 12, y + 2, x + 8, y - 10);
        c.closePath();
    }, PALETTE.sky, y - 10, y + 2, 1.4);
}

static void mug_and_plant(Ctx& c, double x) {
    const double y = GRID_TOP - 2;
    mug(c, {x + 16, y + 1}, PALETTE.lilac);
    house_plant(c, {x + 37, y + 1}, {.pot = PALETTE.butter, .size = 0.85});
}

// Draws something on an empty part of the counter. Neighbouring columns have different things.
static void thing_on_counter(Ctx& c, double x, int column) {
    // Adding 3 keeps the number from being negative in column -1, the one to the left of the
    // stage: it gives 2, the same as column 2.
    switch ((column + 3) % 3) {
        case 0: return bread_bin(c, x);
        case 1: return large_fruit_bowl(c, x);
        default: return mug_and_plant(c, x);
    }
}

// ---- the whole counter ----

// Returns what the counter holds in a column of the grid. Outside the stage, the counter is empty.
static CellKind counter_kind(const SneakRun& run, int column) {
    const bool is_on_stage = column >= 0 && column < COLS;
    // Row 0 of the kitchen is the counter. The check comes first so that at() is never asked for a
    // column outside the grid.
    return is_on_stage ? run.kitchen.at({column, 0}) : CellKind::counter;
}

static void draw_part_below_worktop(Ctx& c, CellKind kind, double x) {
    switch (kind) {
        case CellKind::fridge:
        case CellKind::cupboard: return;  // draw_part_on_worktop() draws each cupboard as a whole
        case CellKind::hob: return oven(c, x);
        // The sink, the treat and the plain counter all have an ordinary cabinet below them.
        default:
            cabinet(c, x);
            cabinet_door(c, x);
    }
}

static void draw_part_on_worktop(Ctx& c, CellKind kind, double x, int column) {
    switch (kind) {
        case CellKind::fridge: return fridge(c, x);
        case CellKind::hob: return hob_rings(c, x);
        case CellKind::sink: return kitchen_sink(c, x);
        case CellKind::cupboard: return open_cupboard(c, x);
        case CellKind::treat:  // a board for the plate
            // Only the board belongs to the counter. The plate and the food come from
            // draw_treat().
            return cel_box(c, {x + 3, GRID_TOP - 8, CELL_SIZE - 6, 17}, 6, "#F2D2AE", 1.3);
        case CellKind::counter: return thing_on_counter(c, x, column);
        default: return;
    }
}

void draw_counter(Ctx& c, const SneakRun& run, const Rect& view) {
    // Both ends are included in the loops below, and the limits allow one extra column on each
    // side of the stage. With cells 50 wide, a view from x = -120 gives -3, which is raised to -1.
    const int first = std::max(-1, int(std::floor(view.x / CELL_SIZE)));
    const int last = std::min(COLS, int(std::ceil(view.right() / CELL_SIZE)));
    // The shadow's radius is half the distance between the first and last column plus 30: for
    // columns -1 to 8, 225 + 30 = 255.
    soft_shadow(c, 200, GRID_TOP + 50, 50.0 * (last - first) / 2 + 30, 6, 0.2);
    // The counter is painted in three passes over all columns: the fronts, the worktops over their
    // upper edges, and the things on top. Doing it column by column would let a later cabinet or
    // worktop cover what sticks out of the column before it.
    for (int column = first; column <= last; column++)
        draw_part_below_worktop(c, counter_kind(run, column), CELL_SIZE * column);
    for (int column = first; column <= last; column++) {
        if (counter_kind(run, column) == CellKind::fridge) continue;
        // Neighbouring pieces overlap a little, so that there is no gap between them.
        const bool has_neighbour = column < last && counter_kind(run, column + 1) != CellKind::fridge;
        // The extra unit is left out beside a fridge. The fridge's box starts 1 unit inside its
        // cell, so the strip would show next to it.
        worktop(c, CELL_SIZE * column, CELL_SIZE + (has_neighbour ? 1 : 0));
    }
    for (int column = first; column <= last; column++)
        draw_part_on_worktop(c, counter_kind(run, column), CELL_SIZE * column, column);
}

// ---- the pots ----

// Draws a pot. `base` is the middle of its lower edge.
static void cooking_pot(Ctx& c, Vec2 base) {
    const auto [x, y] = base;
    // The handle comes first, so that the pot hides its inner end.
    line(c, outline_colour(PALETTE.rose_deep), 4.5, {{x + 12, y - 12}, {x + 22, y - 13}});
    cel_box(c, {x - 13, y - 18, 26, 18}, 5, PALETTE.rose, 1.5);
    cel_box(c, {x - 14, y - 21, 28, 5}, 2.5, PALETTE.rose_deep, 1.2);
    cel_disc(c, {x, y - 23}, 2.4, PALETTE.butter, 1);
}

// Draws three wisps of steam that rise from a pot, one after another.
static void steam(Ctx& c, Vec2 pot, double t) {
    const auto kept = c.scoped_save();
    c.lineWidth = 3;
    for (int i = 0; i < 3; i++) {
        // The wisps are a third of a cycle apart, and a cycle takes about 1.67 seconds. At t = 1
        // their progress is 0.6, 0.93 and 0.27.
        const double progress = std::fmod(0.6 * t + i / 3.0, 1);
        const double x = pot.x - 6 + 6 * i;
        // A wisp appears during the first fifth of its way and then fades steadily. The opacity is
        // 0.315 at progress 0.1, 0.35 at 0.5, and 0 at both ends, so its return to the pot can't
        // be seen.
        c.strokeStyle = PALETTE.cream.with_alpha(float(0.7 * (1 - progress) * std::min(1.0, 5 * progress)));
        c.beginPath();
        c.moveTo(x, pot.y - 24 - 30 * progress);
        // Only the control point sways. The ends stay above the pot, so the wisp bends without
        // drifting sideways.
        c.quadraticCurveTo(x + 6 * std::sin(3 * t + i), pot.y - 34 - 30 * progress, x, pot.y - 44 - 30 * progress);
        c.stroke();
    }
}

void draw_pots(Ctx& c, const SneakRun& run) {
    for (int column = 0; column < COLS; column++) {
        if (run.kitchen.at({column, 0}) != CellKind::hob) continue;
        // The pot stands roughly on the left ring of hob_rings(), so the pots have to be drawn
        // after the counter.
        const Vec2 pot = {CELL_SIZE * column + 18, GRID_TOP - 2};
        // The pot is painted at its final place, so the key needs the column to keep two hobs
        // apart. The steam moves with the time and stays outside the cache.
        c.draw_cached(hash_of("sneak pot", column), [&] { cooking_pot(c, pot); });
        steam(c, pot, run.t);
    }
}

// ---- the treat ----

static void drumstick(Ctx& c, Vec2 at, double angle, double size) {
    const auto kept = c.scoped_save();
    // Scaling comes after the move, so `size` changes the drumstick but not its place.
    c.translate(at.x, at.y);
    c.rotate(angle);
    c.scale(size);
    // A wide dark line under a narrower light one leaves an outline of 1.1 on each side of the
    // bone.
    line(c, outline_colour("#FBEFE2"), 6, {{4, 0}, {14, 0}});
    line(c, "#FBEFE2", 3.8, {{4, 0}, {14, 0}});
    for (const double y : {-2.2, 2.2}) cel_disc(c, {15, y}, 2.8, "#FBEFE2", 1);
    // The meat is drawn over the bone and hides the end that goes into it.
    cel(c, [](Ctx& c) {
        c.moveTo(7, -2);
        c.bezierCurveTo(2, -11, -13, -9, -12, 1);
        c.bezierCurveTo(-11, 10, 3, 9, 7, 2);
        c.closePath();
    }, "#E8A06A", -9, 8, 1.5);
    fill_oval(c, "rgba(255,246,236,.45)", {-5, -3.5}, 4, 1.8, -0.3);
}

static void fish(Ctx& c) {
    cel(c, [](Ctx& c) {
        c.moveTo(-15, -1);
        c.bezierCurveTo(-9, -10, 4, -9, 9, -2);
        c.lineTo(16, -8);
        c.quadraticCurveTo(13, -1, 16, 6);
        c.lineTo(9, 1);
        c.bezierCurveTo(4, 8, -9, 7, -15, -1);
        c.closePath();
    }, "#F7A98A", -9, 7, 1.5);
    for (const double x : {-4.0, 0.0, 4.0}) line(c, PALETTE.cream, 1.5, {{x, -4.5}, {x + 2, 0}, {x, 3.5}});
    fill_disc(c, INK, {-9.5, -2}, 1.4);
}

static void sausage(Ctx& c, double y, double angle) {
    // Each sausage turns about its own middle. Restoring the state keeps the first one's angle
    // from adding to that of the second.
    const auto kept = c.scoped_save();
    c.translate(0, y);
    c.rotate(angle);
    cel_box(c, {-15, -4, 30, 8}, 4, "#D9876A", 1.5);
    line(c, "rgba(255,246,236,.6)", 1.6, {{-9, -1.5}, {4, -1.5}});
}

// Draws a roast with a drumstick on each side and vegetables in front.
static void roast_dinner(Ctx& c) {
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        // A scale of -1 mirrors the drumstick, so the one at x = 9 also appears at x = -9. Both
        // come before the roast, which covers their inner parts.
        c.scale(side, 1);
        drumstick(c, {9, -1}, -0.25, 0.62);
    }
    cel_oval(c, {0, -4}, 13, 9, "#E39A5E", 1.5);
    fill_oval(c, "rgba(255,246,236,.5)", {-4, -8}, 5, 2, -0.2);
    cel_disc(c, {-11, 4}, 2.8, "#F2A65A", 1);
    cel_disc(c, {0, 4}, 2.8, "#A9D89A", 1);
    cel_disc(c, {11, 4}, 2.8, "#F2A65A", 1);
}

static void food(Ctx& c, Treat treat) {
    switch (treat) {
        case Treat::fish: return fish(c);
        case Treat::sausage:
            // The two sausages tilt in opposite directions and cross, with the second one on top.
            sausage(c, -3, -0.22);
            return sausage(c, 1, 0.2);
        case Treat::chicken: return drumstick(c, {-2, -3}, -0.2, 1.15);
        case Treat::roast: return roast_dinner(c);
    }
}

void draw_treat(Ctx& c, Vec2 at, Treat treat, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    cel_oval(c, {0, 0}, 20, 7, PALETTE.cream, 1.5);
    ring(c, PALETTE.sky_deep, 1.3, {0, -0.5}, 15, 4.6);
    // With a size of 0, only the empty plate is left, without the glow. `size` affects the food
    // alone; the plate always has its full size.
    if (size <= 0) return;
    additive_glow(c, {0, -6}, 30, 20, "#FFD97A", 0.4);
    // The food is raised before the scaling, so it sits 5 units above the middle of the plate at
    // any size.
    c.translate(0, -5);
    c.scale(size);
    food(c, treat);
}

}  // namespace tuft::sneak
