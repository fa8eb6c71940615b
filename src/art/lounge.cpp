/*
 * Paints the backdrop of a room and the things that fill the space around a stage. The order of
 * painting carries much of the meaning: walls come first, then glows and shadows, then objects,
 * and small parts that hide joins come last. lounge_wall and furnished_sides put together the
 * static painters above them, while wall_gallery places pictures and plants by the space it is
 * given. Nothing is stored between calls, but several functions leave the context's fill or stroke
 * settings changed, so a caller should set its own before it draws.
 */
#include "art/lounge.h"

#include "art/light.h"
#include "art/sky.h"

namespace tuft {

static constexpr Colour LEAF = "#9BD3B4", ROD_WOOD = "#E2A57E";

// ---- walls ----

void wall_around(Ctx& c, const Rect& view, const Rect& glass, Colour top, Colour bottom) {
    // The gradient spans the whole view rather than one strip, so the colours of the four strips
    // below match where they meet.
    c.fillStyle = vertical_gradient(view.y, view.bottom(), {{0, top}, {1, bottom}});
    // The strips above and below take the full width, and the two at the sides only the height of
    // the glass. They don't overlap, and what was painted behind the glass stays visible.
    c.fillRect(view.x, view.y, view.w, glass.y - view.y);
    c.fillRect(view.x, glass.bottom(), view.w, view.bottom() - glass.bottom());
    c.fillRect(view.x, glass.y, glass.x - view.x, glass.h);
    c.fillRect(glass.right(), glass.y, view.right() - glass.right(), glass.h);
}

// The background reaches down to the floor, behind the wood panels too, so wood_panels has to be
// called afterwards.
static void dotted_wallpaper(Ctx& c, const Rect& view, double rail, double floor) {
    constexpr double SPACING = 40;
    c.fillStyle = vertical_gradient(view.y, floor, {{0, "#F3D9C6"}, {0.55f, "#F8E3D4"}, {1, "#F9E7DA"}});
    c.fillRect(view.x, view.y, view.w, floor - view.y);
    c.fillStyle = "rgba(229,138,140,.13)";
    // Rows lie on multiples of 40 in the drawing's own coordinates, so the dots stay in place when
    // the view grows. For a view that starts at −90, the first row is −2 and its dots are at y
    // −72. The limit of rail − 12 keeps the last dots just above the rail.
    for (double row = std::ceil(view.y / SPACING); row * SPACING < rail - 12; row++) {
        // std::fmod keeps the sign of its first argument. Without std::abs, row −1 would give −1
        // and count as even.
        const bool is_odd = std::fmod(std::abs(row), 2) == 1;
        const double shift = is_odd ? SPACING / 2 : 0;
        // The extra 3 is a little more than a dot's radius, so dots that are cut by the right edge
        // are still drawn.
        for (double x = snapped_down(view.x, SPACING) + shift; x < view.right() + 3; x += SPACING)
            fill_disc(c, {x, row * SPACING + 8}, 2.6);
    }
}

static void wood_panels(Ctx& c, const Rect& view, double rail, double floor) {
    constexpr double SPACING = 56, PANEL_WIDTH = 44;
    c.fillStyle = vertical_gradient(rail, floor, {{0, "#F0CDB9"}, {1, "#EBC2AC"}});
    c.fillRect(view.x, rail, view.w, floor - rail);
    c.lineWidth = 1.4;
    for (double x = snapped_down(view.x, SPACING) + 6; x < view.right(); x += SPACING) {
        c.fillStyle = "rgba(255,246,236,.3)";
        // A panel starts 20 below the rail and ends 26 above the floor. With the rail at 400 and
        // the floor at 520, it reaches from 420 to 494.
        fill_box(c, {x, rail + 20, PANEL_WIDTH, floor - rail - 46}, 7);
        c.strokeStyle = shadow_colour(0.16);
        // Outlines the rounded box that fill_box has left as the current path, so no other path
        // may be started in between.
        c.stroke();
    }
}

void lounge_wall(Ctx& c, const Rect& view, double rail, double floor) {
    dotted_wallpaper(c, view, rail, floor);
    wood_panels(c, view, rail, floor);
    c.fillStyle = shadow_colour(0.12);
    // This shadow starts 1 above the lower edge of the rail, which is painted over it. About 3
    // units remain visible.
    c.fillRect(view.x, rail + 8, view.w, 4);
    // The rail sticks out 6 beyond the view on both sides, which keeps its rounded ends out of
    // sight.
    cel_box(c, {view.x - 6, rail, view.w + 12, 9}, 4, PALETTE.cream, 1.4);  // the rail
}

// ---- window, curtains and rug ----

void lounge_window(Ctx& c, const Rect& glass, bool plant) {
    const Rect sill = {glass.x - 18, glass.bottom() + 6, glass.w + 36, 11};
    // The glow belongs on the wall, so it comes before the frame and the window that cover its
    // middle.
    additive_glow(c, glass.centre(), 150, 150, SUNLIGHT, 0.24);
    soft_shadow(c, glass.centre().x, glass.bottom() + 18, 76, 6, 0.13);
    // The frame is a full box, 8 larger than the glass on each side. The window painted next
    // leaves just its border visible.
    cel_box(c, glass.expanded(8), 12, PALETTE.cream, 1.8);
    sunny_window(c, glass, 6);
    cel_box(c, sill, 5, "#F2D9BE", 1.6);
    if (!plant) return;
    for (const double angle : {-0.55, 0.0, 0.55}) leaf(c, {glass.x + 18, glass.bottom() - 6}, angle, 16, 8, LEAF);
    // The pot's upper edge is at glass.bottom() − 6, exactly where the leaves start, and painting
    // it last hides their stems. It stands on the upper edge of the sill.
    pot(c, {glass.x + 18, glass.bottom() + 6}, 15, 12, "#F4B3B0");
}

void curtain(Ctx& c, Vec2 top, const Curtain& look) {
    // The names are bound by the order of Curtain's fields. All three are doubles, so swapping
    // fields there would compile and mix up the values here.
    const auto [length, side, blown] = look;
    const double x = top.x, y = top.y, hem = y + length, middle = y + 0.47 * length;
    // `side` mirrors the horizontal offsets. The wind moves the hem by the full `blown`, the
    // control points half way down by half of it, and the upper edge not at all, because it hangs
    // from the rod. With blown 10, the hem moves by 10 and the middle control points by 5.
    const auto path = [=](Ctx& c) {
        c.moveTo(x + 18 * side, y);
        c.lineTo(x - 12 * side, y);
        c.quadraticCurveTo(x - 10 * side + blown / 2, middle, x + 2 * side + blown, hem - 6);
        c.quadraticCurveTo(x + 12 * side + blown, hem + 4, x + 24 * side + blown, hem);
        c.quadraticCurveTo(x + 27 * side + blown / 2, middle + 5, x + 18 * side, y);
        c.closePath();
    };
    cel(c, path, PALETTE.rose, y, hem, 1.7);
    // a fold
    line(c, "rgba(229,138,140,.7)", 1.3,
         {{x + 4 * side, y + 8}, {x + 5 * side + blown / 2, middle + 5}, {x + 12 * side + blown, hem - 10}});
}

void curtain_rod(Ctx& c, double x1, double x2, double y) {
    cel_box(c, {x1, y - 3.5, x2 - x1, 7}, 3.5, ROD_WOOD, 1.5);
    for (const double x : {x1 - 2, x2 + 2}) cel_disc(c, {x, y}, 6, ROD_WOOD, 1.5);
}

void lounge_rug(Ctx& c, const Oval& rug) {
    // Draws a ring at this distance from the rug's edge. The distance is smaller at the top and at the bottom, because
    // the rug is seen at an angle.
    const auto inner_ring = [&](Colour colour, double width, double distance) {
        // For a rug with rx 170 and ry 60, a distance of 34 gives a ring with rx 136 and ry 60 ×
        // 0.62 = 37.2. That is 34 from the edge at the sides and 22.8 at the top. The factor has
        // to stay above 0, so rx must be more than 1.9 times the distance.
        ring(c, colour, width, rug.at, rug.rx - distance, rug.ry * (1 - 1.9 * distance / rug.rx));
    };
    // Also restores the dash pattern that is set below, which would otherwise break up later
    // lines.
    const auto kept = c.scoped_save();
    soft_shadow(c, rug.at.x + 4, rug.at.y + 4, rug.rx + 2, rug.ry + 2, 0.14);
    cel_oval(c, rug.at, rug.rx, rug.ry, PALETTE.mint, 1.6);
    inner_ring("rgba(140,203,176,.7)", 1.4, 34);
    // Set after the first ring, so that one is solid and just the outer ring looks stitched.
    c.setLineDash({7, 7});
    inner_ring("rgba(255,246,236,.85)", 1.8, 16);
}

// ---- above the stage ----

// Draws a plant in a bowl that hangs on cords from the top of the view. `side` is −1 for the left plant and 1 for the
// right one. `space` is the height of the free part of the wall. The higher that part is, the longer the plant's shoots
// are.
static void hanging_plant(Ctx& c, const Rect& view, Vec2 bowl, double side, double scale, double space) {
    constexpr double CORD_LENGTH = 30;  // distance between the knot of the cords and the rim of the bowl
    const double knot_y = bowl.y - CORD_LENGTH * scale;
    c.strokeStyle = outline_colour(PALETTE.wall_deep);
    c.lineWidth = 1.5;
    // One path holds the long cord and the three short ones that spread from the knot to the rim.
    c.beginPath();
    c.moveTo(bowl.x, view.y);
    c.lineTo(bowl.x, knot_y);
    for (const double x : {-16.0, 0.0, 16.0}) {
        c.moveTo(bowl.x, knot_y);
        c.lineTo(bowl.x + x * scale, bowl.y);
    }
    c.stroke();

    for (const double angle : {-0.9, -0.3, 0.3, 0.9})
        leaf(c, bowl + Vec2{8 * angle * scale, 2}, angle, 20 * scale, 9 * scale, LEAF);
    // The shoots and leaves start slightly below the rim, and the bowl is painted after them to
    // hide their ends. For a space of 120, these lengths are 66 and 49.6.
    trailing_plant(c, bowl + Vec2{-14 * scale, 4}, 24 + 0.35 * space, side);
    trailing_plant(c, bowl + Vec2{13 * scale, 4}, 16 + 0.28 * space, side + 2);
    const auto bowl_path = [&](Ctx& c) {
        // With y pointing down, the arc from 0 to PI is the lower half of the circle. Closing the
        // path draws the flat rim.
        c.arc(bowl.x, bowl.y, 18 * scale, 0, PI);
        c.closePath();
    };
    cel(c, bowl_path, side < 0 ? PALETTE.rose : PALETTE.cream, bowl.y, bowl.y + 18 * scale, 1.5);
}

void wall_gallery(Ctx& c, const Rect& view, double top, double bottom) {
    constexpr double MIN_SPACE = 46, CENTRE_X = 210;
    constexpr double LEFT_PLANT_X = 55, RIGHT_PLANT_X = 345;  // on both sides of the mini-game's clock
    const double space = bottom - top;
    if (space <= MIN_SPACE) return;
    // A space of 120 gives scale 1. The limits apply below 66 and above 138. At the smallest space
    // of just over 46, the tallest picture is 36.3 high and still fits.
    const double scale = std::clamp(space / 120, 0.55, 1.15), y = top + 0.48 * space;
    const auto picture = [&](double x, double w, double h, PictureMotif motif) {
        framed_picture(c, {x - scale * w / 2, y - scale * h / 2, scale * w, scale * h}, motif);
    };
    picture(CENTRE_X, 60, 66, PictureMotif::fip);
    // The distances between the pictures shrink with the scale, which leaves gaps of 13 × scale
    // between them.
    picture(CENTRE_X - 68 * scale, 50, 50, PictureMotif::heart);
    picture(CENTRE_X + 70 * scale, 54, 46, PictureMotif::hills);
    hanging_plant(c, view, {LEFT_PLANT_X, y - 6 * scale}, -1, scale, space);
    hanging_plant(c, view, {RIGHT_PLANT_X, y - 6 * scale}, 1, scale, space);
}

// ---- beside the stage ----

static constexpr Colour FRAME_WOOD = "#E2B48C";

// Draws a picture, a shelf, and a chest of drawers that reaches down to the bottom of the view.
static void wall_with_shelf(Ctx& c, double x, double view_bottom, bool is_left) {
    framed_picture(c, {x - 44, 118, 88, 68}, is_left ? PictureMotif::hills : PictureMotif::fish, {.wood = FRAME_WOOD});
    wall_shelf(c, x - 62, x + 62, 330);
    standing_books(c, {x - 52, 330}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.last_leans = true});
    const Colour shelf_pot = is_left ? PALETTE.lilac : PALETTE.rose;
    house_plant(c, {x + 36, 330}, {.has_long_leaves = is_left, .pot = shelf_pot, .size = 1.4});

    constexpr double CHEST_TOP = 656, FIRST_DRAWER = CHEST_TOP + 16, DRAWER_HEIGHT = 56;
    // There are enough drawers to pass the bottom of the view. If the view ends at 800, (800 −
    // 672) / 56 is 2.29, so there are 3 drawers, and the chest ends at 856. A view that ends above
    // the first drawer still gets one.
    const int drawers = std::max(1, int(std::ceil((view_bottom - FIRST_DRAWER) / DRAWER_HEIGHT)));
    const Rect chest = {x - 84, CHEST_TOP, 168, DRAWER_HEIGHT * drawers + 32};
    chest_of_drawers(c, chest, drawers, is_left ? Colour("#E7B98F") : Colour("#BFE0D0"));
    // The plant stands on the half of the chest that is farther from the stage, and the books on
    // the nearer half, so the two sides mirror each other.
    house_plant(c, {x + (is_left ? -46 : 46), CHEST_TOP + 1}, {.pot = PALETTE.cream, .size = 2});
    standing_books(c, {x + (is_left ? 10 : -60), CHEST_TOP + 1}, {"#7CC2E8", "#F4B3B0", "#FFD97A"}, {.height = 34});
}

// Draws two pictures and a floor lamp.
static void wall_with_lamp(Ctx& c, double x, double view_bottom, bool is_left) {
    framed_picture(c, {x - 74, 190, 62, 70}, is_left ? PictureMotif::fip : PictureMotif::heart);
    framed_picture(c, {x + 8, 150, 56, 50}, is_left ? PictureMotif::heart : PictureMotif::hills, {.wood = FRAME_WOOD});
    light_spot(c, {x, 460}, 130, 120, "#FFF0C4", 0.9);
    // The pole starts behind the shade, which is painted next and hides its upper end. It runs 10
    // past the bottom of the view, so its lower end isn't seen.
    cel_box(c, {x - 3, 480, 6, view_bottom - 470}, 3, "#C98A6A", 1.4);
    cel_polygon(c, {{x - 24, 424}, {x + 24, 424}, {x + 44, 492}, {x - 44, 492}}, "#FFE9B0", 1.7);
}

void furnished_sides(Ctx& c, const Rect& view) {
    constexpr double STAGE_CENTRE = 200, FIRST_DISTANCE = 420, SPACING = 240, HALF_WIDTH = 96;
    constexpr int MAX_GROUPS = 6;  // on each side
    for (int i = 0; i < MAX_GROUPS; i++) {
        // Even groups, including the one nearest to the stage, get the shelf, and odd ones the
        // lamp. Both painters need the same signature for this choice.
        const auto paint_wall = i % 2 ? wall_with_lamp : wall_with_shelf;
        const double distance = FIRST_DISTANCE + SPACING * i;
        // The first pair is at −220 and 620. The left one takes up −316 to −124, so it appears
        // when the view starts left of −316. The sides are tested separately, because the view may
        // reach farther on one side than on the other.
        const double left_x = STAGE_CENTRE - distance, right_x = STAGE_CENTRE + distance;
        // Leave out groups that the side of the view would cut off.
        if (left_x - HALF_WIDTH > view.x) paint_wall(c, left_x, view.bottom(), true);
        if (right_x + HALF_WIDTH < view.right()) paint_wall(c, right_x, view.bottom(), false);
    }
}

}  // namespace tuft
