// Draws the cosy room, and the blanket on its floor. Nothing here moves.
//
// In all functions, `view` is the visible part of the stage, and `wall_foot` is the y at which the wall meets the
// floor.
#include "art/decor.h"
#include "art/materials.h"
#include "art/sky.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

// Paints the still backdrop of a level from back to front. draw_room() takes the visible area and
// the top of the blanket from the run, derives the foot of the wall from them, and calls the
// helpers in an order in which later ones cover the edges of earlier ones. Heights hang on the
// foot of the wall or on the blanket, so the scene shifts with the layout, while furniture has
// fixed x positions, and the patterns of wall and floor fill whatever width is visible. The
// window, the shelves and the furniture at the sides are left out when they lack room.
static constexpr Colour SUN = "#FFE296", NEEDLE_WOOD = "#EED9C4", PALE_LILAC = "#E3D3EE";

static void wall(Ctx& c, const Rect& view, double wall_foot) {
    c.fillStyle = vertical_gradient(view.y, wall_foot, {{0, "#F3D8CC"}, {1, "#F7E2D6"}});
    c.fillRect(view.x, view.y, view.w, wall_foot - view.y);
    c.fillStyle = "rgba(229,170,160,.22)";
    // dots; every other row is shifted by half the spacing
    constexpr double SPACING = 40;
    int row = 0;
    // Rows are counted upward from the floor, so the pattern keeps its place at the skirting board
    // however tall the wall is.
    for (double y = wall_foot - 14; y > view.y; y -= SPACING, row++) {
        // Starting from a multiple of the spacing ties the dots to the stage, not to the edge of
        // the view. With view.x = -30, even rows start at -40 and odd ones at -20.
        const double first_x = snapped_down(view.x, SPACING) + row % 2 * 20;
        for (double x = first_x; x < view.right(); x += SPACING) fill_disc(c, {x, y}, 2.6);
    }
}

static void wooden_floor(Ctx& c, const Rect& view, double wall_foot) {
    c.fillStyle = vertical_gradient(wall_foot, view.bottom(), {{0, "#E9B899"}, {1, "#DDA586"}});
    c.fillRect(view.x, wall_foot, view.w, view.bottom() - wall_foot);
    c.strokeStyle = "rgba(207,148,121,.55)";
    c.lineWidth = 1.3;
    // gaps between the boards
    constexpr double BOARD_WIDTH = 34;
    // This is an int, unlike the width, because the % below needs whole numbers.
    constexpr int BOARD_LENGTH = 180;
    c.beginPath();
    int row = 0;
    // Each y is the lower edge of a board. The first joint starts at 30 - 34 = -4, which is 4
    // above the foot of the wall, and the skirting board drawn later hides that end. The loop goes
    // one board past the view so that a board cut off at the bottom still gets its joints.
    for (double y = wall_foot + 30; y < view.bottom() + BOARD_WIDTH; y += BOARD_WIDTH, row++) {
        c.moveTo(view.x, y);
        c.lineTo(view.right(), y);
        // Shifts the joints by 0, 67, 134, 21, ... from row to row, so that those of neighbouring
        // boards don't line up.
        const double first_x = snapped_down(view.x, BOARD_LENGTH) + row * 67 % BOARD_LENGTH;
        for (double x = first_x; x < view.right(); x += BOARD_LENGTH) {
            c.moveTo(x, y - BOARD_WIDTH);
            c.lineTo(x, y);
        }
    }
    // All gaps are stroked as one path. The colour is translucent, so separate strokes would be
    // darker wherever lines meet.
    c.stroke();
    // the skirting board, and its shadow
    cel_box(c, {view.x - 6, wall_foot - 14, view.w + 12, 14}, 2, PALETTE.cream, 1.4);
    c.fillStyle = vertical_gradient(wall_foot, wall_foot + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, wall_foot, view.w, 14);
}

// Draws the window between the display and the floor, if the screen is tall enough for it.
static void window_with_curtains(Ctx& c, const Rect& view, double wall_foot) {
    const double top = std::max(view.y + 86, wall_foot - 150), bottom = wall_foot - 16;
    // With the layout of lay_out_stage(), the height is the extra offset of the blanket (0 to 140)
    // minus 28. The window thus appears once that offset exceeds 62, and is at most 112 high.
    if (bottom - top <= 34) return;
    const Rect frame = {140, top, 120, bottom - top};
    const Rect glass = frame.expanded(-7);
    additive_glow(c, frame.centre(), 130, 0.6 * frame.h + 50, SUN, 0.24);
    cel_box(c, frame, 12, PALETTE.cream, 1.8);
    sunny_pane(c, glass, 6);
    c.fillStyle = PALETTE.cream;
    c.fillRect(glass.centre().x - 2.5, glass.y, 5, glass.h);
    if (frame.h > 70) c.fillRect(glass.x, glass.centre().y - 2.5, glass.w, 5);
    // curtains, tied back in the middle
    for (const double side : {-1.0, 1.0}) {
        // `side` mirrors the curtain about x = 200, the middle of the frame: the outer edges are
        // at 128 and 272, the inner ones at 162 and 238.
        const double outer_x = 200 + 72 * side, inner_x = 200 + 38 * side;
        const double tie_x = 200 + 58 * side, tie_y = frame.y + 0.55 * frame.h;
        cel(c, [=](Ctx& c) {
            c.moveTo(outer_x, top - 2);
            c.lineTo(inner_x, top - 2);
            c.quadraticCurveTo(inner_x + 2 * side, tie_y - 8, tie_x, tie_y);
            c.quadraticCurveTo(inner_x + 9 * side, tie_y + 8, inner_x + 10 * side, bottom + 2);
            c.lineTo(outer_x + 2 * side, bottom + 2);
            c.quadraticCurveTo(outer_x - 3 * side, tie_y, outer_x, top - 2);
            c.closePath();
        }, PALETTE.rose, top, bottom, 1.5);
    }
    // the curtain rail and the sill
    cel_box(c, {120, top - 8, 160, 7}, 3.5, "#E2A57E", 1.4);
    // Drawn after the curtains, because it covers their hems, which end at bottom + 2.
    cel_box(c, {132, bottom - 2, 136, 8}, 4, "#F2D9BE", 1.5);
}

static void wall_shelves(Ctx& c, const Rect& view, double wall_foot) {
    const double y = wall_foot - 40;
    // With the layout of lay_out_stage(), this needs an extra blanket offset above 46, so on
    // growing screens the shelves appear before the window does.
    if (y <= view.y + 80) return;  // the display would cover the shelves
    wall_shelf(c, 8, 96, y);
    standing_books(c, {18, y}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint}, {.last_leans = true});
    house_plant(c, {76, y});
    wall_shelf(c, 304, 392, y);
    // The centre is one radius above the shelf, so that the ball rests on it. Change both numbers
    // together.
    yarn_ball(c, {322, y - 9}, 9, YARN_COLOURS[4]);
    yarn_ball(c, {339, y - 8}, 8, YARN_COLOURS[2]);
    standing_books(c, {354, y}, {PALETTE.butter, PALETTE.rose_deep, "#93C6EA"});
}

// ---- furniture beside the blanket, for wide screens

static void pouffe(Ctx& c, Vec2 foot, Colour colour) {
    soft_shadow(c, foot.x, foot.y - 2, 66, 15, 0.2);
    const auto sides = [=](Ctx& c) {
        c.moveTo(foot.x - 50, foot.y - 46);
        c.bezierCurveTo(foot.x - 68, foot.y - 34, foot.x - 66, foot.y - 8, foot.x - 44, foot.y - 2);
        c.quadraticCurveTo(foot.x, foot.y + 10, foot.x + 44, foot.y - 2);
        c.bezierCurveTo(foot.x + 66, foot.y - 8, foot.x + 68, foot.y - 34, foot.x + 50, foot.y - 46);
        c.closePath();
    };
    cel(c, sides, colour, foot.y - 50, foot.y + 4, 1.8, [=](Ctx& c) {
        // seams
        for (int i = -4; i <= 4; i++) {
            // The seams bulge like the sides: the outermost ones are 46 from the middle at the
            // top, 62 halfway down and 42 at the bottom.
            const Vec2 top = foot + Vec2{11.5 * i, -48}, middle = foot + Vec2{15.5 * i, -22};
            line(c, mix(colour, INK, 0.2), 1.3, {top, middle, foot + Vec2{10.5 * i, 6}});
        }
    });
    // The top comes after the sides, since it hides their straight upper edge and the upper ends
    // of the seams.
    cel_oval(c, foot - Vec2{0, 46}, 51, 17, mix(colour, PALETTE.cream, 0.3), 1.7);
    fill_oval(c, outline_colour(colour, 0.3), foot - Vec2{0, 46}, 4, 2);
}

// Draws a half-knitted scarf with its needles.
static void unfinished_scarf(Ctx& c, Vec2 at) {
    // The guard needs a name: it has to live until the end of the function, so that the shift and
    // rotation below don't affect later drawing.
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(-0.12);
    fill_box(c, shadow_colour(0.16), {-30, 5, 64, 130}, 6);
    cel_box(c, {-32, 0, 64, 130}, 6, YARN_COLOURS[3], 1.7, [](Ctx& c) {
        int row = 0;
        for (double y = 4; y < 130; y += 7, row++) {
            // The integer division makes bands of three rows. The 18 rows end with a band in the
            // scarf's base colour, so the strip left below the last row, from 126.5 to 130, blends
            // in.
            const Colour colour = row / 3 % 2 ? YARN_COLOURS[3] : PALE_LILAC;
            fill_box(c, colour, {-32, y - 3.5, 64, 7}, 0);
            // stitches
            for (double x = -28; x < 32; x += 7) {
                line(c, mix(colour, INK, 0.2), 1.2, {{x - 2.6, y - 2}, {x, y + 2}, {x + 2.6, y - 2}});
            }
        }
    });
    // fringes
    for (double x = -32; x < 34; x += 8) cel_box(c, {x - 2, 126, 4, 14}, 2, PALE_LILAC, 1.1);
    // needles
    for (const double side : {-1.0, 1.0}) {
        // Each needle has its knob on its own side and its tip on the other: for side = 1, it runs
        // from (52, -8) to (-46, -6), and for side = -1, from (-52, -8) to (46, 14).
        const Vec2 tip = {-46 * side, 4 - 10 * side}, end = {52 * side, -8};
        // The wider dark line goes first, and leaves an outline of (5.6 - 3.2) / 2 = 1.2 on both
        // sides.
        line(c, outline_colour(NEEDLE_WOOD), 5.6, {tip, end});
        line(c, NEEDLE_WOOD, 3.2, {tip, end});
        cel_disc(c, end, 5, side < 0 ? PALETTE.rose_deep : PALETTE.mint_deep, 1.3);
    }
}

static void rug(Ctx& c, Vec2 at, Colour colour) {
    soft_shadow(c, at.x + 3, at.y + 7, 118, 66, 0.14);
    cel_oval(c, at, 116, 64, colour, 1.7);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 104, 55, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.8, 7);
    cel_oval(c, at, 78, 40, mix(colour, PALETTE.cream, 0.45), 1.3);
}

// Draws a ball of yarn that has rolled away, and the yarn behind it. `bend` is the control point of the line.
static void unrolled_yarn_ball(Ctx& c, Vec2 from, Vec2 bend, Vec2 to, double r, Colour wool) {
    line(c, outline_colour(wool), 4.6, {from, bend, to});
    line(c, wool, 2.8, {from, bend, to});
    soft_shadow(c, to.x + 2, to.y + r - 1, r, 0.3 * r, 0.2);
    // Drawn last, so that the ball covers the end of the yarn.
    yarn_ball(c, to, r, wool);
}

static void furniture_beside_blanket(Ctx& c, const Rect& view, double wall_foot) {
    // The left edge decides for both sides. `view` is already 2 larger than the visible area on
    // each side.
    const bool is_screen_narrow = view.x > -40;
    if (is_screen_narrow) return;

    // on the left
    rug(c, {-150, wall_foot + 190}, PALETTE.sky);
    pouffe(c, {-150, wall_foot + 204}, PALETTE.butter);
    unrolled_yarn_ball(c, {-110, wall_foot + 226}, {-30, wall_foot + 250}, {-62, wall_foot + 326}, 19, YARN_COLOURS[0]);
    framed_picture(c, {-118, wall_foot - 66, 50, 42}, PictureMotif::hills);
    house_plant(c, {-42, wall_foot + 40}, {.has_long_leaves = true, .pot = PALETTE.lilac, .size = 1.9});
    house_plant(c, {-286, wall_foot + 36}, {.size = 1.7});
    // a pillow
    soft_shadow(c, -300, wall_foot + 400, 54, 12, 0.18);
    const Rect pillow = {-348, wall_foot + 330, 92, 70};
    cel(c, [&](Ctx& c) { pillow_path(c, pillow); }, PALETTE.rose, wall_foot + 330, wall_foot + 400, 1.8);
    // The seam is inset by 9 at the sides and by 8 at the top and bottom, so it has to follow any
    // change to `pillow`.
    stitches(c, [&](Ctx& c) { pillow_path(c, {-339, wall_foot + 338, 74, 54}); }, "rgba(255,250,240,.7)", 1.6, 5);

    // on the right
    unfinished_scarf(c, {480, wall_foot + 150});
    // The yarn begins at the lower edge of the tilted scarf and has its colour, so it seems to
    // come off the knitting. If the scarf is moved or turned, this point must move too.
    unrolled_yarn_ball(c, {512, wall_foot + 276}, {580, wall_foot + 330}, {500, wall_foot + 372}, 21, YARN_COLOURS[3]);
    house_plant(c, {446, wall_foot + 38}, {.pot = PALETTE.mint, .size = 1.9});
    framed_picture(c, {520, wall_foot - 66, 42, 42}, PictureMotif::heart);
    rug(c, {668, wall_foot + 330}, PALETTE.lilac);
    pouffe(c, {668, wall_foot + 344}, PALETTE.mint);
    standing_books(c, {640, wall_foot + 24},
                   {PALETTE.rose_deep, PALETTE.butter, PALETTE.sky_deep, PALETTE.mint_deep},
                   {.height = 40, .last_leans = true});
}

// ---- the blanket

static void pompom(Ctx& c, Vec2 at, Colour colour) {
    constexpr double R = 9;
    // Must be even, because long and short radii alternate. With an odd number, two long ones
    // would meet where the outline closes.
    constexpr int POINTS = 28;  // number of points of the jagged outline
    soft_shadow(c, at.x + 1.5, at.y + R - 1, R, 4, 0.2);
    cel(c, [=](Ctx& c) {
        for (int i = 0; i < POINTS; i++) {
            const double r = i % 2 ? R : R + 2;
            const double angle = i * TAU / POINTS;
            c.lineTo(at.x + r * std::cos(angle), at.y + r * std::sin(angle));
        }
        c.closePath();
    }, colour, at.y - R, at.y + R, 1.3);
    fill_oval(c, "rgba(255,255,255,.5)", at - Vec2{3, 3.4}, 2.8, 2, -0.6);
}

// Draws rows of small V-shaped stitches on the inner part of the blanket, except in its round corners.
static void knitted_pattern(Ctx& c, const Rect& panel) {
    c.strokeStyle = "rgba(214,170,150,.28)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double y = panel.y + 8; y < panel.bottom() - 5; y += 8) {
        for (double x = panel.x + 8; x < panel.right() - 6; x += 10) {
            const double distance_from_side = std::min(x - panel.x, panel.right() - x);
            const double distance_from_end = std::min(y - panel.y, panel.bottom() - y);
            // Both distances must be small, so stitches along the straight edges stay: one at (8,
            // 8) from the corner is skipped, but (18, 8) and (8, 16) are drawn.
            const bool is_in_corner = distance_from_side < 12 && distance_from_end < 12;
            if (is_in_corner) continue;
            c.moveTo(x - 3.4, y - 2.8);
            c.quadraticCurveTo(x - 2.4, y + 1.6, x, y + 2.8);
            c.quadraticCurveTo(x + 2.4, y + 1.6, x + 3.4, y - 2.8);
        }
    }
    c.stroke();
}

static void blanket(Ctx& c, const Rect& area) {
    constexpr double BORDER = 12;  // width of the coloured border
    fill_box(c, shadow_colour(0.18), {area.x + 4, area.y + 8, area.w, area.h}, 26);
    cel_box(c, area, 26, PALETTE.mint, 1.8, [&](Ctx& c) {
        // short lines across the border
        c.strokeStyle = "rgba(255,255,255,.32)";
        c.lineWidth = 2;
        c.beginPath();
        for (double x = area.x + 3; x < area.right(); x += 6) {
            for (const double y : {area.y, area.bottom() - BORDER}) polyline_path(c, {{x, y}, {x, y + BORDER}});
        }
        for (double y = area.y + 3; y < area.bottom(); y += 6) {
            for (const double x : {area.x, area.right() - BORDER}) polyline_path(c, {{x, y}, {x + BORDER, y}});
        }
        c.stroke();
    });
    const Rect panel = area.expanded(-BORDER);
    c.fillStyle = vertical_gradient(panel.y, panel.bottom(), {{0, "#FFF8EF"}, {1, "#FBEBDC"}});
    fill_box(c, panel, 16);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.2;
    // Outlines the path that fill_box() has left in the context, so nothing that begins a new path
    // may come between the two calls.
    c.stroke();
    knitted_pattern(c, panel);
    // a pale stripe near each end
    for (const double y : {panel.y + 16, panel.bottom() - 26}) {
        // Both stripes keep 16 from their end of the panel, which is its corner radius, so their
        // square ends stay clear of the rounding.
        fill_box(c, "rgba(244,179,176,.16)", {panel.x + 1, y, panel.w - 2, 10}, 0);
    }
    additive_glow(c, {190, panel.y + 60}, 180, 140, "#FFECBE", 0.08);
    // The rounded corner of radius 26 passes about 26 * (1 - 0.707) = 7.6 from both edges, so an
    // inset of 8 centres the pompom on the outline.
    pompom(c, {area.x + 8, area.y + 8}, PALETTE.rose);
    pompom(c, {area.right() - 8, area.y + 8}, YARN_COLOURS[3]);
    pompom(c, {area.x + 8, area.bottom() - 8}, PALETTE.butter);
    pompom(c, {area.right() - 8, area.bottom() - 8}, PALETTE.rose);
}

// Draws the sunlight that falls through the window onto the floor.
static void sunlight(Ctx& c, const Rect& view, double wall_foot) {
    c.fillStyle = "rgba(255,226,154,.18)";
    c.beginPath();
    // The upper corners match the sides of the window frame, x = 140 and 260, and have to move
    // with it.
    for (const Vec2 corner : {Vec2{140, wall_foot}, {260, wall_foot}, {330, view.bottom()}, {60, view.bottom()}}) {
        c.lineTo(corner.x, corner.y);
    }
    c.fill();
}

void draw_room(Ctx& c, const YarnRun& run) {
    const Rect view = run.fit.view.expanded(2);
    // The foot of the wall follows the blanket, which leaves a strip of floor 24 high above it.
    const double wall_foot = run.board.y - 24;
    wall(c, view, wall_foot);
    window_with_curtains(c, view, wall_foot);
    wall_shelves(c, view, wall_foot);
    wooden_floor(c, view, wall_foot);
    sunlight(c, view, wall_foot);
    furniture_beside_blanket(c, view, wall_foot);
    blanket(c, run.board);
    vignette(c, view, 0.14);
}

}  // namespace tuft::yarn_tangle
