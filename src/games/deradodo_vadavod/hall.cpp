// Draws the hall: its wall and floor, the stairs and rugs, the front door and the Fip's bed.
#include <algorithm>
#include <span>

#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

static constexpr double PANEL_TOP = GROUND_Y - 134;  // y of the upper edge of the wall's wooden panels
static constexpr Colour WOOD = "#8C7AB0", WOOD_LIGHT = "#A795C6";
static constexpr Colour COAT_RAIL = "#A97FA8";

// ---- the wall and the floor ----

static void wall(Ctx& c, const Rect& part) {
    c.fillStyle = vertical_gradient(CEILING_Y, GROUND_Y, {{0, "#655A94"}, {0.6f, "#7D70AB"}, {1, "#8A7CB6"}});
    c.fillRect(part.x, CEILING_Y, part.w, GROUND_Y - CEILING_Y);
    c.fillStyle = "rgba(227,211,238,.13)";
    for (int row = 0; row < 4; row++) {  // stars on the wallpaper
        // Starts on a 36-unit grid rather than at part.x itself, so a star keeps its place
        // whichever part is drawn. Odd rows move by half the spacing. The last row, at y 378,
        // stays above the panels, which begin at 396.
        const double first_x = snapped_down(part.x, 36) + row % 2 * 18;
        for (double x = first_x; x < part.right(); x += 36) star(c, x, 276 + 34 * row, 3);
    }
    // The box ends at y 536, 6 units below the floor line, so floorboards() has to come later to
    // cover the excess.
    fill_box(c, "#8F81BC", {part.x, PANEL_TOP + 6, part.w, GROUND_Y - PANEL_TOP}, 0);
    for (double x = snapped_down(part.x, 64); x < part.right(); x += 64) {
        // The light box shows only as a rim around the darker one: 2 units on the left, 3 at the
        // top and 1 on the other sides.
        fill_box(c, "rgba(227,211,238,.14)", {x + 7, PANEL_TOP + 19, 50, 84}, 5);
        fill_box(c, "#897BB6", {x + 9, PANEL_TOP + 22, 47, 80}, 4);
    }
}

// Draws the ledge above the panels, and the skirting board.
static void wall_trim(Ctx& c, const Rect& part) {
    c.fillStyle = shadow_colour(0.14);
    c.fillRect(part.x, PANEL_TOP + 7, part.w, 5);
    // Both strips run 8 units past the part on either side, so that their rounded ends don't
    // interrupt the strip where two parts meet.
    cel_box(c, {part.x - 8, PANEL_TOP, part.w + 16, 8}, 3, WOOD_LIGHT, 1.3);
    cel_box(c, {part.x - 8, GROUND_Y - 15, part.w + 16, 17}, 2, WOOD, 1.3);
}

static void floorboards(Ctx& c, const Rect& part) {
    c.fillStyle = vertical_gradient(GROUND_Y, part.bottom(), {{0, "#9A7088"}, {0.5f, "#8A6480"}, {1, "#6F5273"}});
    c.fillRect(part.x, GROUND_Y, part.w, part.bottom() - GROUND_Y);
    double height = 14;  // height of a board on the screen, which grows toward the viewer
    int row = 0;
    // y has to move by the current height before the height grows. The first boards start at 530,
    // 544, 560.8 and 580.96.
    for (double y = GROUND_Y; y < part.bottom(); y += height, height *= 1.2, row++) {
        line(c, "rgba(74,46,80,.4)", 1.3, {{part.x, y}, {part.right(), y}});
        line(c, "rgba(255,235,240,.08)", 1.3, {{part.x, y + 1.5}, {part.right(), y + 1.5}});
        // Rows 0 to 3 shift their joints by 0, 97, 34 and 131 units, which keeps them from lining
        // up. As the shift stays below 160, no joint inside the part is skipped.
        const double first_joint = snapped_down(part.x, 160) + row * 97 % 160;
        for (double x = first_joint; x < part.right(); x += 160)
            line(c, "rgba(74,46,80,.35)", 1.3, {{x, y}, {x, y + height}});
    }
    c.fillStyle = vertical_gradient(GROUND_Y, GROUND_Y + 14, {{0, shadow_colour(0.34)}, {1, shadow_colour(0)}});
    c.fillRect(part.x, GROUND_Y, part.w, 14);
}

// Draws a long carpet from `left` to `right`, with fringes at both ends.
static void carpet(Ctx& c, const Rect& part, double left, double right) {
    constexpr double TOP = GROUND_Y + 30, HEIGHT = 44;
    // Cuts the carpet to the part plus 20 units, while the fringes keep to the real ends and so
    // never appear at a cut. The margin also saves a fringe whose carpet is just out of view: with
    // `left` at 90 and a part that stops at 85, x1 is 105, so the threads from 83 to 90 are still
    // drawn.
    const double x0 = std::max(part.x - 20, left), x1 = std::min(part.right() + 20, right);
    if (x1 <= x0) return;
    for (const auto& [end, fringe_length] : {std::pair{left, -7.0}, {right, 7.0}})
        for (double y = TOP + 4; y < TOP + 42; y += 5)
            line(c, "rgba(240,222,238,.6)", 1.4, {{end, y}, {end + fringe_length, y}});
    fill_box(c, shadow_colour(0.2), {x0 + 3, TOP + 4, x1 - x0, HEIGHT}, 3);
    cel_box(c, {x0, TOP, x1 - x0, HEIGHT}, 3, "#A8668A", 1.5);
    for (const double y : {TOP + 6, TOP + 34}) fill_box(c, "#C98AA4", {x0 + 2, y, x1 - x0 - 4, 4}, 0);
    for (double x = snapped_down(x0, 56) + 28; x < x1 - 12; x += 56) {  // diamonds
        // Keeps a diamond, which is 10 units wide to each side, from sticking out of the carpet's
        // end. For a carpet that starts at 90, the first candidate at 84 is skipped and the next
        // one, at 140, is drawn.
        if (x < x0 + 12) continue;
        c.fillStyle = "rgba(255,217,122,.42)";
        c.beginPath();
        polyline_path(c, {{x - 10, TOP + 22}, {x, TOP + 15}, {x + 10, TOP + 22}, {x, TOP + 29}});
        c.fill();
    }
}

static void rugs(Ctx& c, const Hall& hall, const Rect& part) {
    for (const Rug& rug : hall.rugs) {
        // The oval reaches 14 units past both edges of the rug. A rug from 320 to 360 has its
        // middle at 340 and a half width of 34.
        const double x = (rug.x0 + rug.x1) / 2, rx = (rug.x1 - rug.x0) / 2 + 14;
        if (x + rx < part.x || x - rx > part.right()) continue;
        soft_shadow(c, x + 2, rug.floor + 12, rx + 2, 11, 0.2);
        cel_oval(c, {x, rug.floor + 9}, rx, 10, "#7FBFB0", 1.6);
        const auto seam = [=](Ctx& c) { c.ellipse(x, rug.floor + 9, rx - 8, 6, 0, 0, TAU); };
        stitches(c, seam, "rgba(255,246,236,.7)", 1.5, 5);
    }
}

// Draws the rails for coats. The coats themselves are drawn by draw_thing(), because they swing.
static void coat_rails(Ctx& c, const Hall& hall, const Rect& part) {
    for (const Thing& thing : hall.things) {
        if (thing.kind != Thing::coats || !thing.overlaps(part.x - 20, part.right() + 20)) continue;
        // The rail sticks out 10 units at both ends of the coats. The margin of 20 in the test
        // above keeps that overhang from vanishing at the edge of a part.
        const double width = thing.x1 - thing.x0 + 20;
        fill_box(c, shadow_colour(0.2), {thing.x0 - 8, thing.top + 9, width, 5}, 2);
        cel_box(c, {thing.x0 - 10, thing.top, width, 9}, 4, COAT_RAIL, 1.5);
    }
}

// ---- the stairs ----

// Returns how many steps a cell is above the ground. Cells outside the hall are at ground level.
static int steps_up(const Hall& hall, int cell) {
    // The stairs ask about the cells on both sides of a step, so -1 and the cell after the last
    // one are normal input here.
    const bool is_in_hall = cell >= 0 && cell < int(hall.steps_up.size());
    return is_in_hall ? hall.steps_up[size_t(cell)] : 0;
}

static double floor_y(const Hall& hall, int cell) { return GROUND_Y - STAIR_HEIGHT * steps_up(hall, cell); }

// Draws the stone below a single cell of the stairs.
static void stair_block(Ctx& c, const Hall& hall, int cell) {
    constexpr Colour STONE = "#8B7BB0";
    const double x = CELL_WIDTH * cell, y = floor_y(hall, cell);
    // Half a unit of overlap on each side hides the gaps that could show between neighbouring
    // blocks.
    fill_box(c, STONE, {x - 0.5, y, CELL_WIDTH + 1, GROUND_Y - y + 2}, 0);
    fill_box(c, "rgba(60,40,86,.16)", {x - 0.5, y + 8, CELL_WIDTH + 1, 6}, 0);
    // Two steps are 36 units high and get no panel. Three are 54, which leaves a panel 22 high
    // that ends 8 above the ground.
    const bool has_panel = GROUND_Y - y > 40;
    if (has_panel) fill_box(c, "rgba(60,40,86,.13)", {x + 6, y + 24, CELL_WIDTH - 12, GROUND_Y - y - 32}, 5);
    for (const int side : {-1, 1}) {
        const double edge = x + (side + 1) * CELL_WIDTH / 2;
        // Only a side that rises above its neighbour gets an outline, and only down to the
        // neighbour's floor. Between cells of equal height the stone stays unbroken.
        if (steps_up(hall, cell + side) >= steps_up(hall, cell)) continue;
        line(c, outline_colour(STONE), 1.6, {{edge, y}, {edge, floor_y(hall, cell + side)}});
    }
}

// Draws the tread of a single cell of the stairs, and its part of the banister.
static void tread_and_banister(Ctx& c, const Hall& hall, int cell) {
    constexpr Colour TREAD = "#B4A3D2", POST = "#B98F78";
    const double x = CELL_WIDTH * cell, y = floor_y(hall, cell);
    for (const double dx : {8.0, 28.0}) cel_box(c, {x + dx - 1.6, y - 58, 3.2, 60}, 1.5, POST, 1);

    const bool is_first = !steps_up(hall, cell - 1), is_last = !steps_up(hall, cell + 1);
    // Each cell draws the rail from the middle of the previous cell to its own middle, so the rail
    // slopes evenly instead of jumping at each step. The first cell has no rail to join and starts
    // level at its left edge; the last one adds the piece to its right edge.
    const Vec2 previous_middle = {x - CELL_WIDTH / 2, floor_y(hall, cell - 1) - 60};
    const Vec2 rail_start = is_first ? Vec2{x, y - 60} : previous_middle;
    c.beginPath();
    polyline_path(c, {rail_start, {x + CELL_WIDTH / 2, y - 60}});
    if (is_last) c.lineTo(x + CELL_WIDTH, y - 54);
    stroke_outlined(c, mix(POST, PALETTE.cream, 0.2), 5.5, 1.2);

    cel_box(c, {x - 1, y - 1, CELL_WIDTH + 2, 9}, 2.5, TREAD, 1.4);
    fill_box(c, "#D98C9E", {x + 5, y, CELL_WIDTH - 10, 6}, 1.5);  // carpet
}

static void stairs(Ctx& c, const Hall& hall, const Rect& part) {
    const int first = std::max(0, int(part.x / CELL_WIDTH) - 2);
    const int end = std::min(int(hall.steps_up.size()), int(part.right() / CELL_WIDTH) + 3);
    // All blocks come before the treads, because a tread and its rail reach into the neighbouring
    // cell, where a block painted later could cover them.
    for (int cell = first; cell < end; cell++)
        if (steps_up(hall, cell) > 0) stair_block(c, hall, cell);
    for (int cell = first; cell < end; cell++)
        if (steps_up(hall, cell) > 0) tread_and_banister(c, hall, cell);
}

// ---- the ends of the hall ----

static void front_door(Ctx& c) {
    constexpr Colour DOOR = "#B8698C";
    const double x = -40, y = GROUND_Y - 200;  // upper left corner
    light_spot(c, {x + 43, y + 60}, 90, 90, LAMPLIGHT, 0.3);
    cel_box(c, {x - 9, y - 9, 104, 211}, 9, WOOD_LIGHT, 1.7);
    cel_box(c, {x, y, 86, 200}, 5, DOOR, 1.7);
    cel(c, [=](Ctx& c) {  // a window with a round top
        c.moveTo(x + 16, y + 82);
        c.lineTo(x + 16, y + 42);
        // With y growing downward, the arc from PI to TAU runs over the top, from the left side of
        // the window to the right.
        c.arc(x + 43, y + 42, 27, PI, TAU);
        c.lineTo(x + 70, y + 82);
        c.closePath();
    }, PALETTE.butter, y + 15, y + 82, 1.5);
    line(c, DOOR, 4, {{x + 43, y + 14}, {x + 43, y + 82}});
    cel_box(c, {x + 14, y + 102, 58, 86}, 5, mix(DOOR, PALETTE.cream, 0.1), 1.2);
    cel_box(c, {x + 25, y + 146, 36, 42}, 13, PALETTE.lilac, 1.4);  // a flap for the Fip
    cel_box(c, {x + 30, y + 151, 26, 37}, 9, "#7E6CA2", 1.2);
    cel_disc(c, {x + 76, y + 110}, 4, PALETTE.butter, 1.2);         // the knob
    cel_oval(c, {x + 47, GROUND_Y + 13}, 52, 9, "#C08A76", 1.5);    // a doormat
    const auto seam = [=](Ctx& c) { c.ellipse(x + 47, GROUND_Y + 13, 45, 6, 0, 0, TAU); };
    stitches(c, seam, "rgba(255,246,236,.5)", 1.4, 4);
}

// Draws a string of five flags above the Fip's bed. `x` is its middle.
static void flags(Ctx& c, double x) {
    static constexpr Colour FLAGS[] = {PALETTE.butter, PALETTE.rose, PALETTE.mint, PALETTE.lilac, PALETTE.butter};
    constexpr double ENDS_Y = GROUND_Y - 152, SAG = 20, HALF_WIDTH = 76;
    line(c, "rgba(240,222,238,.8)", 1.6, {{x - HALF_WIDTH, ENDS_Y}, {x, ENDS_Y + 2 * SAG}, {x + HALF_WIDTH, ENDS_Y}});
    for (int i = 0; i < 5; i++) {
        // The flags hang on a parabola that sinks by SAG in the middle. This is the shape of a
        // quadratic curve whose control point lies 2 * SAG below its ends. The outer flags, at dx
        // = 56, hang about 9.1 below the ends, the next ones 17.3 and the middle one 20.
        const double dx = 28 * (i - 2), y = ENDS_Y + SAG * (1 - dx * dx / (HALF_WIDTH * HALF_WIDTH));
        cel_polygon(c, {{x + dx - 11, y}, {x + dx + 11, y}, {x + dx, y + 21}}, FLAGS[i], 1.4);
    }
}

static void fip_bed(Ctx& c, double x) {
    flags(c, x);
    light_spot(c, {x, GROUND_Y - 26}, 130, 90, LAMPLIGHT, 0.5);
    soft_shadow(c, x, GROUND_Y + 9, 62, 8, 0.3);
    cel_oval(c, {x, GROUND_Y - 6}, 54, 18, PALETTE.rose_deep, 1.8);
    cel_oval(c, {x, GROUND_Y - 10}, 43, 11, PALETTE.cream, 1.5);
    // These angles cover only the lower arc, so the stitches run along the front of the bed.
    const auto seam = [=](Ctx& c) { c.ellipse(x, GROUND_Y - 5, 49, 14, 0, 0.1 * PI, 0.9 * PI); };
    stitches(c, seam, "rgba(255,246,236,.8)", 1.6, 5);
    draw_nightlight(c, {x + 84, GROUND_Y - 46});
}

// ---- the whole hall ----

void draw_hall(Ctx& c, const NightRun& run, const Rect& part) {
    const Hall& hall = run.hall;
    // Decoration beyond both ends of the hall. Only wide screens show it.
    const Decor outer_decor[] = {
        {.kind = Decor::plant, .x = -380},
        {.kind = Decor::window, .x = -320, .has_radiator = true},
        {.kind = Decor::lamp, .x = -170},
        {.kind = Decor::plant, .x = hall.fip_bed_x + 160},
        {.kind = Decor::window, .x = hall.fip_bed_x + 220, .has_radiator = true},
        {.kind = Decor::picture, .x = hall.fip_bed_x + 390, .variant = 2, .is_small = true},
        {.kind = Decor::lamp, .x = hall.fip_bed_x + 480},
    };
    const auto for_each_decor = [&](void (*draw)(Ctx&, const Decor&)) {
        const std::span<const Decor> inner = run.house.decor, outer = outer_decor;
        // The margin is wider on the left because x is the left edge of most decoration, which
        // extends to the right from there.
        for (const std::span<const Decor> group : {inner, outer})
            for (const Decor& decor : group)
                if (decor.x > part.x - 260 && decor.x < part.right() + 130) draw(c, decor);
    };
    wall(c, part);
    wall_trim(c, part);
    for_each_decor(draw_decor);
    // Dims only what is on the wall so far. Lights follow so that they keep their full brightness,
    // and the rails, floor, door, stairs and bed are painted later in their own colours.
    darken(c, {part.x, CEILING_Y, part.w, GROUND_Y - CEILING_Y});
    for_each_decor(draw_decor_light);
    coat_rails(c, hall, part);
    floorboards(c, part);
    carpet(c, part, 90, hall.fip_bed_x - 120);
    if (part.x < 100) front_door(c);
    stairs(c, hall, part);
    rugs(c, hall, part);
    if (hall.fip_bed_x > part.x - 150 && hall.fip_bed_x < part.right() + 150) fip_bed(c, hall.fip_bed_x);
}

// ---- the foreground ----

static constexpr Colour FOREGROUND = "#3A2B56";

static void foreground_banister(Ctx& c) {
    // y = 0 is the lower edge of the view. The posts go 8 units below it, so their feet stay
    // hidden.
    for (int post = 0; post < 5; post++) fill_box(c, FOREGROUND, {26.0 * post, -52, 8, 60}, 3);
    fill_box(c, FOREGROUND, {-12, -58, 136, 10}, 5);
}

static void foreground_leaves(Ctx& c) {
    constexpr std::pair<double, double> ANGLES_AND_LENGTHS[] = {{-0.75, 66}, {-0.25, 78}, {0.25, 72}, {0.7, 60}};
    for (const auto& [angle, length] : ANGLES_AND_LENGTHS) leaf(c, {40, 8}, angle, length, 22, FOREGROUND);
}

void draw_foreground(Ctx& c, const NightRun& run) {
    constexpr double SPACING = 520;
    constexpr double SPEED = 1.35;  // as a multiple of the hall's speed
    constexpr int FIRST = 2;        // there are no shapes near the front door, where the tutorial shows a finger
    const Rect& view = run.fit.view;
    const double scrolled = SPEED * run.camera_x;
    // Rounding down and the 300 units allow for a shape's random shift of up to 200 and its own
    // width. If `scrolled` is 1350 and view.x is 0, 1050 / 520 gives 2.
    const int first_in_view = int(std::floor((scrolled + view.x - 300) / SPACING));
    for (int i = std::max(FIRST, first_in_view); SPACING * i < scrolled + view.right() + 60; i++) {
        const auto kept = c.scoped_save();
        c.translate(SPACING * i - scrolled + 200 * fixed_random(i, 40), view.bottom());
        // The choice depends only on i, so a shape stays the same from frame to frame. Seed 41
        // keeps it independent of the shift, which uses seed 40.
        const bool is_banister = fixed_random(i, 41) < 0.5;
        // The key knows only which of the two shapes is drawn. Anything else that changes the
        // picture would have to be part of it.
        draw_cached(c, hash_of("night foreground", is_banister), [&] {
            if (is_banister) foreground_banister(c);
            else foreground_leaves(c);
        });
    }
}

}  // namespace tuft::deradodo_vadavod
