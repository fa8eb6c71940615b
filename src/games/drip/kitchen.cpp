// The kitchen. It doesn't move, so it is drawn once for each size of the screen.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/sky.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr Colour SUNLIGHT = "#FFE296", POT = "#EFA07E", PINE = "#E2A57E";

// Strokes the current path with the outline colour that belongs to `fill`.
static void stroke_outline(Ctx& c, Colour fill, double width) {
    c.strokeStyle = outline_colour(fill);
    c.lineWidth = width;
    c.stroke();
}

// ---- the wall ----

static void wall(Ctx& c, const Rect& view) {
    const double left = view.x, w = view.w;
    c.fillStyle = vertical_gradient(view.y, 372, {{0, "#F1D9C6"}, {0.6f, "#F6E3D3"}, {1, "#F8E9DC"}});
    c.fillRect(left, view.y, w, 372 - view.y);

    // tiles, with a ledge above them
    c.fillStyle = "#FBF3EA";
    c.fillRect(left, 240, w, 132);
    wall_tiles(c, {left, 242, w, 130}, {40, 33}, 3, "#CBEADB");
    c.fillStyle = shadow_colour(0.12);
    c.fillRect(left, 244, w, 5);
    cel_box(c, {left - 4, 234, w + 8, 10}, 5, PALETTE.cream, 1.4);
    additive_glow(c, {80, 200}, 190, 150, SUNLIGHT, 0.2);
}

// Draws a curtain that hangs from (x, 78). `side` is 1 for the left one and −1 for the right one.
static void curtain(Ctx& c, double x, double side) {
    const auto cloth = [&](Ctx& c) {
        c.moveTo(x - 4 * side, 78);
        c.lineTo(x + 18 * side, 78);
        c.quadraticCurveTo(x + 8 * side, 150, x + 14 * side, 200);
        c.quadraticCurveTo(x + 2 * side, 214, x - 6 * side, 224);
        c.quadraticCurveTo(x - 8 * side, 150, x - 4 * side, 78);
        c.closePath();
    };
    cel(c, cloth, "#F4B3B0", 78, 224, 1.6);
    line(c, "rgba(229,138,140,.6)", 1.2, {{x + 5 * side, 84}, {x + 3 * side, 150}, {x + 5 * side, 206}});
}

// Draws the small plant on the window sill.
static void sill_plant(Ctx& c) {
    struct Leaf { double x, y, angle; };
    for (const Leaf leaf : {Leaf{-7, -15, 0.55}, {0, -21, 0}, {7, -15, -0.55}, {-3, -26, 0.2}}) {
        const auto kept = c.scoped_save();
        c.translate(118 + leaf.x, 203 + leaf.y);
        c.rotate(leaf.angle);
        cel_oval(c, {0, 0}, 3.8, 8.5, PALETTE.mint_deep, 1.3);
    }
    cel_polygon(c, {{108, 201}, {128, 201}, {124, 215}, {112, 215}}, POT, 1.5);
    cel_box(c, {106, 198, 24, 6}, 3, "#F4B394", 1.3);
}

static void kitchen_window(Ctx& c) {
    cel_box(c, {18, 84, 124, 138}, 12, PALETTE.cream, 1.8);
    sunny_window(c, {28, 94, 104, 110}, 7);
    curtain(c, 14, 1);
    curtain(c, 146, -1);
    cel_box(c, {6, 72, 148, 8}, 4, PINE, 1.6);  // the curtain rail

    soft_shadow(c, 80, 227, 70, 4, 0.16);
    cel_box(c, {12, 214, 136, 11}, 5, "#F2D9BE", 1.6);  // the sill
    sill_plant(c);
}

// Draws a potted plant on the shelf, with a shoot that hangs down.
static void hanging_plant(Ctx& c) {
    c.strokeStyle = "#7CBF9C";
    c.lineWidth = 1.6;
    c.beginPath();
    c.moveTo(296, 44);
    c.quadraticCurveTo(306, 84, 298, 114);
    c.stroke();
    for (int i = 0; i < 6; i++) {
        const double down = i / 5.0, side = i % 2 ? 1 : -1;
        const auto kept = c.scoped_save();
        c.translate(296 + 8 * std::sin(3 * down) + 5 * side, 50 + 62 * down);
        c.rotate(0.6 * side);
        cel_oval(c, {0, 0}, 5, 3.2, "#9BD3B4", 1.1);
    }
    cel_polygon(c, {{286, 28}, {306, 28}, {303, 44}, {289, 44}}, POT, 1.4);
}

static void shelf(Ctx& c) {
    constexpr double SHELF_Y = 44;
    struct Jar { double x, h; Colour lid, content; };
    static constexpr Jar JARS[] = {{176, 30, "#FFD97A", "#F2C79A"},
                                   {206, 24, "#F4B3B0", "#F7D9D3"},
                                   {234, 34, "#BFE5D3", "#D9EFD9"},
                                   {262, 26, "#E3D3EE", "#EEE0F2"}};
    soft_shadow(c, 232, 56, 74, 5, 0.14);
    for (const Jar& it : JARS) jar(c, {it.x, SHELF_Y}, it.h, it.lid, it.content);
    cel_box(c, {158, SHELF_Y, 148, 8}, 4, PINE, 1.6);
    for (const double x : {170.0, 292.0}) {  // brackets
        cel_polygon(c, {{x - 3, 52}, {x + 3, 52}, {x + 3, 64}}, "#C98A6A", 1.2);
    }
    hanging_plant(c);
}

// Draws a mug that hangs from the rail below the window. `tilt` is in radians.
static void hanging_mug(Ctx& c, double x, Colour colour, double tilt) {
    const auto kept = c.scoped_save();
    c.translate(x, 268);
    c.rotate(tilt);
    line(c, outline_colour(PINE), 2, {{0, 0}, {0, 8}});  // the hook
    mug(c, {0, 30}, colour);
}

static void rail_with_mugs(Ctx& c, const Rect& view) {
    const double left = std::max(view.x, -8.0) - 6;
    cel_box(c, {left, 265, 86 - left, 6}, 3, PINE, 1.4);
    hanging_mug(c, 24, "#F4B3B0", 0.04);
    hanging_mug(c, 62, "#BFE3F5", -0.03);
}

// ---- the counter ----

static void worktop(Ctx& c, const Rect& view) {
    const double left = view.x, w = view.w;
    cel(c, [&](Ctx& c) { c.rect(left - 4, 372, w + 8, 24); }, "#EDBE93", 372, 396, 1.6);
    c.fillStyle = "rgba(255,246,236,.55)";
    c.fillRect(left, 373, w, 3);
    c.fillStyle = shadow_colour(0.18);
    c.fillRect(left, 393, w, 4);
    c.fillStyle = "#E4AE84";
    c.fillRect(left, 397, w, 136);
}

static void kitchen_sink(Ctx& c) {
    cel_box(c, {40, 398, 320, 124}, 14, "#EEE8EF", 1.6);

    // the basin, lit from the left
    c.fillStyle = vertical_gradient(404, 514, {{0, "#AFA4BC"}, {0.3f, "#C9C0D2"}, {1, "#DFD8E5"}});
    fill_box(c, {70, 404, 260, 110}, 18);
    c.fillStyle = horizontal_gradient(
        70, 330, {{0, "rgba(255,250,240,.18)"}, {0.6f, "rgba(255,250,240,0)"}, {1, shadow_colour(0.1)}});
    c.fill();
    stroke_outline(c, "#C9C0D2", 1.8);

    // the drain
    c.fillStyle = "#A79CB4";
    fill_oval(c, {200, 500}, 13, 4);
    c.fillStyle = "#7E7290";
    fill_oval(c, {200, 500}, 7, 2);
    additive_glow(c, {140, 460}, 120, 50, "#FFE8B4", 0.12);
}

// Draws the column on which the spout turns.
static void tap_column(Ctx& c) {
    soft_shadow(c, 346, 403, 20, 5, 0.22);
    cel_oval(c, {344, 401}, 17, 5, "#DDD6E3", 1.4);
    c.fillStyle = horizontal_gradient(335, 353, {{0, "#D9D1E0"}, {0.3f, "#FBF8FC"}, {0.7f, "#CFC6D6"}, {1, "#AFA4BC"}});
    c.beginPath();
    c.rect(336, 150, 16, 250);
    c.fill();
    stroke_outline(c, "#CFC6D6", 1.6);
}

// ---- beside the stage, on wide screens ----

static constexpr double SECTION_WIDTH = 400;  // width of each section of the kitchen
static constexpr double ON_WORKTOP_Y = 384;   // y at which things stand on the worktop

// shelf() and kitchen_window() draw at fixed places on the stage, so the sections move them to their own middle.

// Draws a section with a shelf, a clock and a plant. The origin is in the middle of the section.
static void section_with_shelf(Ctx& c) {
    c.translate(-232, 96);
    shelf(c);
    c.translate(232, -96);
    wall_clock(c, {-4, 60});
    house_plant(c, {-92, ON_WORKTOP_Y}, {.pot = PALETTE.butter, .size = 2.2});
    jar(c, {30, ON_WORKTOP_Y}, 46, "#F4B3B0", "#F7D9D3");
    jar(c, {58, ON_WORKTOP_Y}, 36, "#BFE5D3", "#D9EFD9");
    mug(c, {96, ON_WORKTOP_Y}, "#BFE3F5");
}

// Draws a section with a window, two mugs and a plant. The origin is in the middle of the section.
static void section_with_window(Ctx& c) {
    c.translate(-80, 0);
    kitchen_window(c);
    c.translate(80, 0);
    mug(c, {-96, ON_WORKTOP_Y}, "#F4B3B0");
    mug(c, {-66, ON_WORKTOP_Y}, "#FFE9B0");
    house_plant(c, {80, ON_WORKTOP_Y}, {.has_long_leaves = true, .pot = PALETTE.lilac, .size = 2.2});
}

// Draws up to three sections on each side of the stage. They alternate between a shelf and a window.
static void side_sections(Ctx& c, const Rect& view) {
    for (const double side : {-1.0, 1.0}) {
        for (int i = 1; i < 4; i++) {
            const double x = 200 + i * side * SECTION_WIDTH;
            const bool is_visible = x + 120 > view.x && x - 120 < view.right();
            if (!is_visible) break;
            const auto kept = c.scoped_save();
            c.translate(x, 0);
            const bool is_odd = i % 2 == 1, is_left = side < 0;
            if (is_odd == is_left) section_with_shelf(c);
            else section_with_window(c);
        }
    }
}

void draw_kitchen(Ctx& c, const Rect& view) {
    wall(c, view);
    kitchen_window(c);
    additive_glow(c, {120, 388}, 190, 40, SUNLIGHT, 0.2);
    // The shelf and the clock need a tall screen. On others, the thirst bar and the stars would cover them.
    if (view.y < -78) shelf(c);
    if (view.y < -96) wall_clock(c, {86, 4});
    rail_with_mugs(c, view);
    worktop(c, view);
    kitchen_sink(c);
    tap_column(c);
    side_sections(c, view);
}

// ---- in front of the sink ----

static void suds(Ctx& c) {
    struct Foam { double x, y, r; };
    static constexpr Foam FOAM_BUBBLES[] = {{58, 510, 6},    {70, 506, 4.5}, {80, 511, 3.5}, {318, 509, 5.5},
                                            {331, 505, 4}, {341, 511, 3.5}, {180, 512, 3}};
    for (const Foam& foam : FOAM_BUBBLES) {
        c.fillStyle = "rgba(255,255,255,.95)";
        fill_disc(c, {foam.x, foam.y}, foam.r);
        c.strokeStyle = "rgba(183,155,208,.7)";
        c.lineWidth = 1;
        c.stroke();
        c.fillStyle = "rgba(191,227,245,.8)";
        fill_disc(c, {foam.x - 0.35 * foam.r, foam.y - 0.35 * foam.r}, 0.3 * foam.r);
    }
}

// Draws two cabinet doors, side by side.
static void cabinet_doors(Ctx& c, double middle, double h) {
    for (const double x : {middle - 176, middle + 6}) {
        cel_box(c, {x, 544, 170, h}, 12, PALETTE.mint, 1.8);
        cel_box(c, {x + 14, 558, 142, h - 28}, 8, "#CDEDDF", 1.3);
        c.fillStyle = shadow_colour(0.08);
        fill_box(c, {x + 16, 560, 138, 5}, 3);
    }
    for (const double x : {middle - 20, middle + 20}) {  // knobs
        soft_shadow(c, x + 1.5, 589, 5, 2, 0.2);
        cel_disc(c, {x, 586}, 5.5, PALETTE.butter, 1.4);
    }
}

// Draws floorboards from `y` down to the lower edge of the screen.
static void kitchen_floor(Ctx& c, const Rect& view, double y) {
    constexpr double BOARD_WIDTH = 74;
    const double left = view.x, w = view.w, bottom = view.bottom();
    c.fillStyle = "#D79C78";
    c.fillRect(left, y - 8, w, 8);
    c.fillStyle = vertical_gradient(y, bottom, {{0, "#E7B497"}, {1, "#DDA586"}});
    c.fillRect(left, y, w, bottom - y);
    c.fillStyle = shadow_colour(0.2);
    c.fillRect(left, y, w, 4);

    c.strokeStyle = "#CF9479";
    c.lineWidth = 1.3;
    c.beginPath();
    const double first_x = -30 - BOARD_WIDTH * std::ceil(std::max(0.0, -left) / BOARD_WIDTH);
    for (double x = first_x; x < view.right(); x += BOARD_WIDTH) {
        c.moveTo(x, y + 4);
        c.lineTo(x + 14, bottom);
    }
    c.stroke();
    additive_glow(c, {120, y + 30}, 200, 30, SUNLIGHT, 0.14);
}

static void cabinet(Ctx& c, const Rect& view) {
    const double left = view.x, w = view.w, bottom = view.bottom();
    const double floor_y = std::max(630.0, bottom - 60);
    c.fillStyle = "#E8B48C";
    c.fillRect(left, 532, w, floor_y - 532);
    c.fillStyle = vertical_gradient(532, 552, {{0, shadow_colour(0.28)}, {1, shadow_colour(0)}});
    c.fillRect(left, 532, w, 20);

    const double door_h = std::max(60.0, floor_y - 562);
    const double first_middle = 200 - SECTION_WIDTH * std::floor((376 - left) / SECTION_WIDTH);
    for (double middle = first_middle; middle - 176 < left + w; middle += SECTION_WIDTH) {
        cabinet_doors(c, middle, door_h);
    }
    if (bottom > floor_y + 2) kitchen_floor(c, view, floor_y);
}

void draw_rim_and_cabinet(Ctx& c, const Rect& view, bool is_soapy) {
    c.fillStyle = vertical_gradient(508, 534, {{0, "#FBF8FC"}, {0.55f, "#E4DDE9"}, {1, "#C2B8CC"}});
    fill_box(c, {30, 508, 340, 24}, 12);
    stroke_outline(c, STEEL, 1.8);
    c.fillStyle = "rgba(255,255,255,.75)";
    fill_box(c, {44, 510, 200, 3}, 1.5);
    if (is_soapy) suds(c);
    cabinet(c, view);
    vignette(c, view);
}

}  // namespace tuft::drip
