// Draws the front hall: the wall with its door, the floor, and furniture on wide screens. Nothing here moves.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/light.h"
#include "art/materials.h"
#include "art/surfaces.h"
#include "art/toys.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// Paints the still scene behind the board from back to front and keeps no state between calls.
// draw_hall takes the visible part of the stage and draws the wall, the floor, the furniture at
// the sides if the view is wide enough, and then the rug and the shading. Each step paints over
// the earlier ones, so the order of the calls decides what stands in front. Furniture has fixed
// places around the middle of the stage at x = 200, while surfaces such as the wallpaper and the
// floor stretch with the view.
static constexpr double WALL_BOTTOM = BOARD_Y - 12, DOOR_TOP = 62;
static constexpr Colour DOOR = "#9FBBD0", TRIM = "#FFF3E4", WOOD = "#E2B48C";
static constexpr WallpaperLook WALLPAPER = {WallMotif::sprig, "#FBEBD6", "#F3D9BE", "#BFE5D3", "#B5DCC6"};

// Draws the frosted window in the door, through which the sun shines.
static void door_window(Ctx& c, const Rect& glass) {
    cel_box(c, glass.expanded(4), 9, mix(DOOR, "#FFFFFF", 0.35), 1.4);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#FFF6DE"}, {1, "#CBE6F2"}});
    fill_box(c, glass, 6);
    // The sun and the glazing bar below have fixed x positions that match a pane from 166 to 234.
    // If the pane moves sideways, both must move with it.
    fill_disc(c, "rgba(255,226,140,.8)", {218, glass.y + 15}, 8);
    // The frosting is scattered by remainders instead of random numbers, so it looks the same in
    // each frame. For i = 3, x is 69 mod 60 = 9 and y is 51 mod 38 = 13, both counted from 4 units
    // inside the pane. The remainders stay below 60 and 38, which keeps the dots within the 68 by
    // 46 pane.
    for (int i = 0; i < 40; i++) {
        const double x = glass.x + 4 + std::fmod(23.0 * i, 60);
        const double y = glass.y + 4 + std::fmod(17.0 * i + 5 * (i / 7), 38);
        fill_disc(c, "rgba(255,255,255,.75)", {x, y}, i % 3 ? 0.9 : 1.5);
    }
    c.fillStyle = mix(DOOR, "#FFFFFF", 0.35);  // a glazing bar
    c.fillRect(198.5, glass.y, 3, glass.h);
}

static void front_door(Ctx& c) {
    constexpr double top = DOOR_TOP;
    soft_shadow(c, 200, WALL_BOTTOM + 3, 66, 6, 0.2);
    // The frame reaches 4 units below WALL_BOTTOM. The skirting board, drawn later, covers this
    // end.
    cel_box(c, {142, top, 116, WALL_BOTTOM - top + 4}, 8, TRIM, 1.7);
    const Rect door = {151, top + 9, 98, WALL_BOTTOM - top - 7};
    cel_box(c, door, 5, DOOR, 1.7);
    const Rect glass = {166, top + 20, 68, 46};
    door_window(c, glass);

    // the letter box, the knob, and a panel
    cel_box(c, {181, glass.bottom() + 12, 38, 9}, 3, "#E8C069", 1.3);
    line(c, outline_colour("#E8C069"), 1.2, {{186, glass.bottom() + 17}, {214, glass.bottom() + 17}});
    cel_disc(c, {239, glass.bottom() + 19}, 4.4, "#E8C069", 1.3);
    // The panel fills what is left below the window: with the glass ending at 128, it runs from
    // 156 to 184, 10 units above the skirting board.
    rounded_rect_path(c, 166, glass.bottom() + 28, 68, WALL_BOTTOM - glass.bottom() - 38, 5);
    c.strokeStyle = outline_colour(DOOR, 0.3);
    c.lineWidth = 1.5;
    c.stroke();
    additive_glow(c, {200, glass.centre().y}, 80, 60, "#FFE296", 0.1);
}

// Draws a rack with a coat, a scarf and a woolly hat. `y` is the upper edge of the rack.
static void coat_rack(Ctx& c, double y) {
    cel_box(c, {20, y, 96, 8}, 4, WOOD, 1.5);
    // a coat with three buttons
    cel_polygon(c, {{27, y + 10}, {47, y + 10}, {55, y + 62}, {20, y + 62}}, PALETTE.rose, 1.6);
    cel_polygon(c, {{28, y + 12}, {22, y + 18}, {13, y + 48}, {21, y + 51}}, mix(PALETTE.rose, INK, 0.06), 1.5);
    cel_polygon(c, {{46, y + 12}, {52, y + 18}, {62, y + 48}, {54, y + 51}}, mix(PALETTE.rose, INK, 0.06), 1.5);
    for (const double down : {24.0, 36.0, 48.0}) fill_disc(c, PALETTE.cream, {37.5, y + down}, 2.2);
    // a scarf that hangs over a peg
    const auto stripes = [&](Ctx& c) {
        c.fillStyle = "rgba(255,255,255,.65)";
        // Both ends of the scarf use these stripes at the same heights, so the pattern runs on
        // where the ends overlap. The stripes span x = 60 to 100, wider than either end.
        for (double down = 16; down < 60; down += 11) c.fillRect(60, y + down, 40, 4.5);
    };
    cel_box(c, {70, y + 6, 10, 50}, 4, PALETTE.mint_deep, 1.5, stripes);
    cel_box(c, {77, y + 6, 9, 40}, 4, PALETTE.mint, 1.5, stripes);
    // a woolly hat
    const auto hat = [&](Ctx& c) {
        c.moveTo(91, y + 26);
        c.bezierCurveTo(91, y + 4, 115, y + 4, 115, y + 26);
        c.closePath();
    };
    cel(c, hat, PALETTE.butter, y + 8, y + 26, 1.5);
    // The brim covers the flat lower edge of the hat, which lies at y + 26.
    cel_box(c, {88, y + 23, 30, 7.5}, 3.7, PALETTE.rose, 1.4);
    cel_disc(c, {103, y + 8}, 5, PALETTE.cream, 1.3);
    // the pegs
    for (const double x : {37.0, 77.0, 103.0}) cel_disc(c, {x, y + 4}, 3.2, PALETTE.cream, 1.2);
}

// Draws a staircase from the side. It rises to the right, up to the edge of the screen.
static void staircase(Ctx& c, const Rect& view) {
    constexpr double START_X = 318, BOTTOM_Y = WALL_BOTTOM - 4, SLOPE = 0.62;
    const auto y_at = [](double x) { return BOTTOM_Y - (x - START_X) * SLOPE; };
    // The stairs end just past the right edge of the view, or where their slope reaches its upper
    // edge, whichever comes first. With a view from y = 0 and a right edge at 400, the two limits
    // are 404 and about 624, so the stairs end at 404.
    const double end_x = std::min(view.right() + 4, START_X + (BOTTOM_Y - view.y) / SLOPE);
    const Vec2 lower_left = {START_X, BOTTOM_Y + 4}, upper_left = {START_X, BOTTOM_Y - 10};
    const Vec2 lower_right = {end_x, BOTTOM_Y + 4}, upper_right = {end_x, y_at(end_x) - 10};
    cel_polygon(c, {lower_left, upper_left, upper_right, lower_right}, "#F1D3AE", 1.6);
    // The balusters go before the handrail, which then hides their upper ends. The first one, at x
    // = 334, has the slope at about 180 and stands from 128 to 172, so its foot overlaps the
    // sloping side by 2 units.
    for (double x = START_X + 16; x < end_x; x += 20) {
        cel_box(c, {x, y_at(x) - 52, 5, 44}, 2.4, TRIM, 1.3);  // a baluster
        const double step_y = y_at(x) + 4;
        line(c, "rgba(150,98,70,.25)", 1.4, {{x - 8, y_at(x - 8) + 6}, {x - 8, step_y}, {x + 10, step_y}});
    }
    // the handrail and its post
    c.beginPath();
    c.moveTo(START_X + 4, y_at(START_X) - 52);
    c.lineTo(end_x, y_at(end_x) - 52);
    stroke_outlined(c, WOOD, 6, 1.4);
    cel_box(c, {START_X - 4, BOTTOM_Y - 60, 11, 62}, 4, WOOD, 1.6);
    cel_disc(c, {START_X + 1.5, BOTTOM_Y - 64}, 7.5, "#F2D0A8", 1.5);
}

static void parcel(Ctx& c, const Rect& box, Colour paper) {
    cel_box(c, box, 4, paper, 1.6);
    c.fillStyle = "rgba(255,240,214,.7)";  // tape
    // The tape stops 1 unit short of the upper and lower edges, so that the outline of the parcel
    // stays visible.
    fill_box(c, {box.centre().x - 4, box.y + 1, 8, box.h - 2}, 1);
}

// Draws a clock and pictures above the door, if the screen is tall enough for them.
static void high_decorations(Ctx& c, const Rect& view) {
    const double top = view.y + 60;  // below the game's display
    // The space grows as the view reaches further above the stage. With view.y = −60, it is 62
    // units: enough for the clock at y = 31, but not for the pictures, which need more than 70
    // (view.y below −68).
    const double space = DOOR_TOP - top;
    if (space > 44) wall_clock(c, {200, top + space / 2}, std::min(24.0, space / 2 - 4));
    if (space <= 70) return;
    framed_picture(c, {36, top + 12, 64, 48}, PictureMotif::hills, {.wood = WOOD});
    framed_picture(c, {300, top + 8, 46, 52}, PictureMotif::heart);
}

static void wall(Ctx& c, const Rect& view) {
    paint_wallpaper(c, WALLPAPER, {view.x - 2, view.y - 2, view.w + 4, WALL_BOTTOM - view.y + 2});
    staircase(c, view);
    front_door(c);
    coat_rack(c, 84);
    framed_picture(c, {268, 78, 40, 46}, PictureMotif::fip, {.wood = WOOD, .width = 4});
    // a light switch
    cel_box(c, {281, 138, 10, 14}, 3, TRIM, 1.2);
    fill_box(c, outline_colour(TRIM, 0.25), {284.5, 142, 3, 6}, 1.5);
    high_decorations(c, view);
    // the skirting board
    const Rect skirting = {view.x - 4, WALL_BOTTOM, view.w + 8, BOARD_Y - WALL_BOTTOM};
    cel(c, [&](Ctx& c) { c.rect(skirting.x, skirting.y, skirting.w, skirting.h); }, TRIM, WALL_BOTTOM, BOARD_Y, 1.5);

    soft_shadow(c, 104, BOARD_Y, 40, 6, 0.2);
    parcel(c, {84, WALL_BOTTOM - 24, 44, 30}, "#DDA46C");
    parcel(c, {92, WALL_BOTTOM - 45, 30, 22}, "#E8B98A");
    parcel(c, {264, WALL_BOTTOM - 20, 36, 26}, "#D49A6A");
}

// ---- the floor

// Draws the rug on which the board lies.
static void board_rug(Ctx& c) {
    // The rug reaches 9 units past the board on each side. Its upper edge therefore lies over the
    // skirting board, which works only because the rug is drawn after the wall.
    const Rect rug = BOARD_LAYOUT.area().expanded(9);
    const Colour cloth = "#F3CDBF";
    c.fillStyle = shadow_colour(0.16);
    fill_box(c, {rug.x - 2, rug.y + 5, rug.w + 4, rug.h}, 16);
    cel_box(c, rug, 16, cloth, 1.6);
    const auto seam = [=](Ctx& c) { c.roundRect(rug.x + 4.5, rug.y + 4.5, rug.w - 9, rug.h - 9, 12); };
    stitches(c, seam, mix(cloth, PALETTE.rose_deep, 0.5), 1.6, 7, 6);
    draw_cells(c, BOARD_LAYOUT, "rgba(255,250,242,.5)");
}

void draw_cells(Ctx& c, const BoardLayout& layout, Colour colour) {
    c.fillStyle = colour;
    for (int y = 0; y < layout.rows; y++) {
        for (int x = 0; x < layout.cols; x++) {
            // A cell's position is its upper left corner. The inset of 3 on each side leaves gaps
            // of 6 units: a cell of 56 becomes a square of 50. Inset and corner radius don't
            // shrink with smaller cells.
            const Vec2 at = layout.to_stage({double(x), double(y)});
            fill_box(c, {at.x + 3, at.y + 3, layout.cell_size - 6, layout.cell_size - 6}, 9);
        }
    }
}

// ---- beside the board, for wide screens. `x` is the middle of a thing, and `is_left` the side of the board. ----

static void chest_of_drawers(Ctx& c, double x, bool is_left) {
    const Colour wood = is_left ? Colour("#E7B98F") : Colour("#BFE0D0");
    soft_shadow(c, x, 258, 100, 9, 0.2);
    // The legs start at y = 196, inside the body that ends at 208, so the body must be drawn after
    // them. They run from −78 to −70 and from 70 to 78, evenly around x.
    for (const double leg : {-78.0, 70.0}) cel_box(c, {x + leg, 196, 8, 60}, 3, mix(wood, INK, 0.12), 1.5);
    cel_box(c, {x - 84, 168, 168, 40}, 8, wood, 1.7);
    for (const double drawer : {-76.0, 4.0}) {
        cel_box(c, {x + drawer, 176, 72, 24}, 6, mix(wood, PALETTE.cream, 0.35), 1.3);
        cel_disc(c, {x + drawer + 36, 188}, 4, PALETTE.butter, 1.2);
    }
    cel_box(c, {x - 92, 160, 184, 12}, 6, mix(wood, PALETTE.cream, 0.2), 1.7);
    standing_books(c, {x - 60, 161}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#B79BD0"}, {.height = 34, .last_leans = true});
    house_plant(c, {x + 48, 161}, {.has_long_leaves = !is_left, .pot = PALETTE.rose, .size = 2.2});
}

static void rug_with_toy(Ctx& c, double x, bool is_left) {
    const Vec2 middle = {x, 540};
    fill_oval(c, shadow_colour(0.12), middle + Vec2{0, 5}, 132, 58);
    cel_oval(c, middle, 130, 56, is_left ? PALETTE.mint : PALETTE.lilac, 1.7);
    const auto seam = [=](Ctx& c) { c.ellipse(middle.x, middle.y, 112, 46, 0, 0, TAU); };
    stitches(c, seam, "rgba(255,246,236,.8)", 2.4, 9, 8);
    soft_shadow(c, middle.x, middle.y + 12, 34, 9, 0.2);
    if (is_left) toy_mouse(c, middle + Vec2{0, 12}, 2.2);
    else yarn_ball(c, middle - Vec2{0, 12}, 25, PALETTE.rose_deep);
}

static void side_of_hall(Ctx& c, bool is_left) {
    // Mirrors a distance from the middle of the stage: 460 gives −260 on the left and 660 on the
    // right. The result is the middle of a thing, so the picture below subtracts half its width of
    // 88.
    const auto x_at = [&](double from_middle) { return is_left ? 200 - from_middle : 200 + from_middle; };
    const PictureMotif motif = is_left ? PictureMotif::hills : PictureMotif::fish;
    framed_picture(c, {x_at(620) - 44, 64, 88, 68}, motif, {.wood = WOOD});
    chest_of_drawers(c, x_at(460), is_left);
    // two large plants, to the left and right of the chest of drawers
    soft_shadow(c, x_at(272), 276, 40, 9, 0.2);
    house_plant(c, {x_at(272), 276}, {.has_long_leaves = !is_left, .pot = PALETTE.cream, .size = 4});
    soft_shadow(c, x_at(640), 276, 40, 9, 0.2);
    house_plant(c, {x_at(640), 276}, {.has_long_leaves = is_left, .pot = PALETTE.lilac, .size = 4});
    rug_with_toy(c, x_at(440), is_left);
}

void draw_hall(Ctx& c, const Rect& view) {
    wall(c, view);
    const Rect floor = {view.x - 2, BOARD_Y, view.w + 4, view.bottom() + 2 - BOARD_Y};
    // Keeps the boards about 26 units wide at any height of the view: a floor of 526 units gets 20
    // rows. At least one row is laid, even on a very low floor.
    const int rows_of_boards = std::max(1, int(floor.h / 26));
    lay_floor(c, {FloorKind::boards, "#EBC19B", "#D09E78", "#C98A6A"}, floor, rows_of_boards);
    // The nearest plants stand at x = −72 and 472, so a narrower view has no use for the
    // furniture. It must follow the floor, because its feet are below BOARD_Y and the floor would
    // cover them.
    const bool is_wide = view.x < -60;
    if (is_wide) {
        side_of_hall(c, true);
        side_of_hall(c, false);
    }
    additive_glow(c, {200, BOARD_Y + 10}, 240, 60, "#FFE296", 0.16);
    board_rug(c);
    // the shadow of the wall
    c.fillStyle = vertical_gradient(BOARD_Y, BOARD_Y + 24, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(floor.x, BOARD_Y, floor.w, 24);
    vignette(c, view, 0.2);
}

}  // namespace tuft::du_r_uruz
