// Draws the room itself, which never moves. The drawing is recorded once for each size of the screen.
#include "art/lounge.h"
#include "art/materials.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr double RAIL_Y = 316;                 // upper edge of the wood panels on the wall
static constexpr Rect WINDOW = {134, 118, 136, 158};  // the glass; the sill below it is a seat
static constexpr Vec2 RUG = {188, 582};

// ---- the wall ----

static void wall_socket(Ctx& c) {
    cel_box(c, {194, 383, 16, 18}, 4, "#FFFAF2", 1.3);
    for (const double x : {198.5, 203.5}) fill_box(c, INK.with_alpha(0.7f), {x, 388, 2, 5}, 1);
    fill_disc(c, INK.with_alpha(0.7f), {202, 396.5}, 1.2);
}

static void left_shelf(Ctx& c) {
    wall_shelf(c, 10, 92, 186);
    standing_books(c, {18, 186}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint, PALETTE.butter}, {.last_leans = true});
    house_plant(c, {76, 186});
    framed_picture(c, {24, 232, 62, 52}, PictureMotif::hills);
}

// Draws a shelf with a plant and a lamp, and the light of the lamp.
static void right_shelf(Ctx& c) {
    additive_glow(c, {366, 128}, 90, 74, "#FFD58A", 0.26);
    wall_shelf(c, 318, 394, 152);
    for (const double angle : {-0.5, 0.0, 0.5}) leaf(c, {334, 141}, angle, 17, 8, "#A9DBBF");
    pot(c, {334, 152}, 15, 12, PALETTE.sky);
    cel_box(c, {369, 134, 5, 18}, 2, "#E2A57E", 1.2);
    cel_polygon(c, {{363, 114}, {380, 114}, {387, 137}, {356, 137}}, PALETTE.butter, 1.5);
}

// Draws two pictures between the panel and the window. Only tall screens have space for them.
static void pictures_above_window(Ctx& c, const Rect& view, double hud_top) {
    const double top = std::max(view.y, hud_top + 64), space = 110 - top;
    if (space <= 50) return;
    const double size = std::clamp(space / 110, 0.5, 1.0), y = (top + 92) / 2;
    framed_picture(c, {152 - 26 * size, y - 26 * size, 52 * size, 52 * size}, PictureMotif::heart, {.width = 5 * size});
    framed_picture(c, {250 - 30 * size, y - 24 * size, 60 * size, 48 * size}, PictureMotif::fish, {.width = 5 * size});
}

static void window_with_curtains(Ctx& c) {
    lounge_window(c, WINDOW);
    for (const double side : {-1.0, 1.0})
        curtain(c, {WINDOW.centre().x + 76 * side, 102}, {.length = 172, .side = side});
    curtain_rod(c, WINDOW.x - 36, WINDOW.right() + 36, 100);
}

// ---- the floor ----

struct BoardLines {
    Colour colour;
    double width;
    double offset_y = 0;        // from the edge of a board down to the line
    bool has_joints = false;    // whether to draw the short lines where two boards of a row meet
};
// Draws the lines between floorboards, which run across the room. The boards get broader towards the viewer.
static void board_lines(Ctx& c, const Rect& view, const BoardLines& lines) {
    constexpr double GROWTH = 1.13, FIRST_BOARD = 14, JOINT_SPACING = 140;
    c.strokeStyle = lines.colour;
    c.lineWidth = lines.width;
    c.beginPath();
    int row = 0;
    double next_board = 16 * GROWTH;
    for (double y = WALL_FOOT_Y + FIRST_BOARD; y < view.bottom() + next_board; y += next_board, next_board *= GROWTH) {
        c.moveTo(view.x, y + lines.offset_y);
        c.lineTo(view.right(), y + lines.offset_y);
        if (lines.has_joints) {
            const double board = row == 0 ? FIRST_BOARD : next_board / GROWTH;
            const double first_joint = snapped_down(view.x, JOINT_SPACING) + row % 3 * 47;
            for (double x = first_joint; x < view.right(); x += JOINT_SPACING) {
                c.moveTo(x, y);
                c.lineTo(x, y - board);
            }
        }
        row++;
    }
    c.stroke();
}

static void floor_and_skirting(Ctx& c, const Rect& view) {
    c.fillStyle = shadow_colour(0.08);
    c.fillRect(view.x, WALL_FOOT_Y - 20, view.w, 6);
    cel_box(c, {view.x - 6, WALL_FOOT_Y - 14, view.w + 12, 14}, 2, PALETTE.cream, 1.3);
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, view.bottom(), {{0, "#E5B092"}, {0.4f, "#EABB9C"}, {1, "#DFA888"}});
    c.fillRect(view.x, WALL_FOOT_Y, view.w, view.bottom() - WALL_FOOT_Y);
    board_lines(c, view, {.colour = "rgba(190,126,100,.5)", .width = 1.3, .has_joints = true});
    board_lines(c, view, {.colour = "rgba(255,246,236,.3)", .width = 1, .offset_y = 1});
    // the shadow of the wall
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, WALL_FOOT_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(view.x, WALL_FOOT_Y, view.w, 16);
}

// Draws the light that falls through the window onto the floor.
static void sunlight(Ctx& c, const Rect& view) {
    const Colour strong = "rgba(255,232,172,.34)", faint = "rgba(255,232,172,.08)";
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, view.bottom(), {{0, strong}, {1, faint}});
    c.beginPath();
    polyline_path(c, {{WINDOW.x, WALL_FOOT_Y}, {WINDOW.right(), WALL_FOOT_Y},
                      {WINDOW.right() + 50, view.bottom()}, {WINDOW.x - 90, view.bottom()}});
    c.fill();
}

// Draws an oval rug with pompoms around its edge.
static void pompom_rug(Ctx& c, Vec2 at, double rx, double ry, Colour wool) {
    soft_shadow(c, at.x + 3, at.y + 5, rx + 2, ry + 1, 0.14);
    for (int i = 0; i < 14; i++) {
        const double angle = (i + 0.5) * TAU / 14;
        const Vec2 pompom = at + Vec2{(rx + 3) * std::cos(angle), (ry + 2) * std::sin(angle)};
        cel_disc(c, pompom, 4, mix(wool, PALETTE.cream, 0.6), 1.1);
    }
    cel_oval(c, at, rx, ry, wool, 1.6);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, rx - 13, ry - 9, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.8, 7);
    cel_oval(c, at, 0.58 * rx, 0.56 * ry, mix(wool, PALETTE.cream, 0.35), 1.1);
}

// Draws the stairs that lead down, away from the lounge. They are seen from above and get darker towards the bottom.
static void stairwell(Ctx& c, const Rect& view) {
    const double lower_edge = view.bottom() + 20;
    const Rect well = {STAIRS.x0, STAIRS.y0, STAIRWELL_END - STAIRS.x0, lower_edge - STAIRS.y0};
    cel_box(c, well.expanded(3), 8, WOOD, 1.6);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(well.y, well.y + 110, {{0, "#8A5A5C"}, {1, "#4E3448"}});
    fill_box(c, well, 6);
    c.clip();
    double y = well.y + 8, step_height = 11;
    for (int i = 0; i < 5; i++) {
        const Colour tread = mix("#D79A78", "#5A3C4C", 0.16 * i);
        fill_box(c, tread, {well.x + 4 + 2 * i, y, well.w - 8 - 4 * i, 0.62 * step_height}, 2);
        fill_box(c, "rgba(255,240,220,.35)", {well.x + 4 + 2 * i, y, well.w - 8 - 4 * i, 1.8}, 0.9);
        y += step_height;
        step_height *= 1.22;
    }
    // the shadow of the upper edge
    c.fillStyle = vertical_gradient(well.y, well.y + 14, {{0, "rgba(60,30,50,.5)"}, {1, "rgba(60,30,50,0)"}});
    c.fillRect(well.x, well.y, well.w, 14);
}

// ---- the room beyond both sides of the stage, for wide screens ----

static void sideboard(Ctx& c, double x, Colour wood) {
    const double top = WALL_FOOT_Y - 74, foot = WALL_FOOT_Y + 18;
    soft_shadow(c, x, foot + 2, 92, 8, 0.18);
    for (const double leg : {-74.0, 66.0}) cel_box(c, {x + leg, foot - 14, 8, 15}, 2, WOOD, 1.2);
    cel_box(c, {x - 84, top, 168, foot - 10 - top}, 9, wood, 1.8);
    for (const double door : {-74.0, 3.0}) {
        cel_box(c, {x + door, top + 18, 71, foot - 38 - top}, 6, mix(wood, PALETTE.cream, 0.35), 1.3);
        cel_disc(c, {x + (door < 0 ? -12 : 12), top + 46}, 3.4, PALETTE.butter, 1.2);
    }
    cel_box(c, {x - 90, top - 6, 180, 12}, 5, mix(wood, PALETTE.cream, 0.2), 1.6);
}

static void floor_cushion(Ctx& c, Vec2 rug, Colour cloth) {
    soft_shadow(c, rug.x, rug.y + 10, 52, 10, 0.2);
    cel(c, [&](Ctx& c) { pillow_path(c, {rug.x - 46, rug.y - 50, 92, 62}); }, cloth, rug.y - 50, rug.y + 12, 1.8);
    stitches(c, [&](Ctx& c) { pillow_path(c, {rug.x - 37, rug.y - 43, 74, 48}); }, "rgba(255,250,240,.75)", 1.6, 5);
}

// Draws the room on one side of the stage: −1 left, 1 right.
static void side_of_room(Ctx& c, double side, double view_bottom) {
    const auto x_at = [&](double from_middle) { return 200 + side * from_middle; };
    const bool is_left = side < 0;
    sideboard(c, x_at(330), is_left ? Colour("#E7B98F") : Colour("#BFE0D0"));
    standing_books(c, {x_at(330) - 60, WALL_FOOT_Y - 80}, {"#7CC2E8", "#F4B3B0", "#FFD97A", "#8CCBB0"},
                   {.height = 34, .last_leans = true});
    house_plant(c, {x_at(330) + 46, WALL_FOOT_Y - 80}, {.has_long_leaves = is_left, .pot = PALETTE.lilac, .size = 1.9});
    framed_picture(c, {x_at(330) - 52, 150, 104, 78}, is_left ? PictureMotif::fip : PictureMotif::hills, {.width = 7});

    lounge_window(c, {x_at(540) - 68, WINDOW.y, WINDOW.w, WINDOW.h});
    for (const double half : {-1.0, 1.0}) curtain(c, {x_at(540) + 74 * half, 102}, {.length = 196, .side = half});
    curtain_rod(c, x_at(540) - 104, x_at(540) + 104, 100);
    house_plant(c, {x_at(540), WALL_FOOT_Y + 34}, {.has_long_leaves = true, .pot = PALETTE.rose, .size = 3.2});

    const Vec2 rug = {x_at(430), WALL_FOOT_Y + 0.55 * (view_bottom - WALL_FOOT_Y)};
    pompom_rug(c, rug, 112, 60, is_left ? PALETTE.lilac : PALETTE.sky);
    floor_cushion(c, rug, is_left ? PALETTE.butter : PALETTE.rose);
}

void draw_room(Ctx& c, const HooverRun& run) {
    // Draw a little more than the visible area, because the picture may shake.
    const Rect& visible = run.fit.view;
    const Rect view = {std::floor(visible.x - 4), std::floor(visible.y - 4),
                       std::ceil(visible.w + 9), std::ceil(visible.h + 9)};
    lounge_wall(c, view, RAIL_Y, WALL_FOOT_Y);
    window_with_curtains(c);
    left_shelf(c);
    right_shelf(c);
    pictures_above_window(c, view, run.fit.hud_top);
    wall_socket(c);
    floor_and_skirting(c, view);
    const bool shows_sides = view.w > 620;
    if (shows_sides)
        for (const double side : {-1.0, 1.0}) side_of_room(c, side, view.bottom());
    sunlight(c, view);
    pompom_rug(c, RUG, 122, 66, PALETTE.mint);
    stairwell(c, view);
    vignette(c, view, 0.15);
}

}  // namespace tuft::hoover
