// The living room, seen from a little above. It is recorded once for each size of the screen.
#include "art/kitchenware.h"
#include "art/lounge.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

// Paints the living room in layers from back to front, starting from draw_room, which fixes the
// order of the helpers. The canvas is the only thing they share, so a helper called later covers
// what earlier ones painted. Furniture, shelves and the main window have fixed stage coordinates,
// while the wall, skirting board and floor stretch to the rectangle `v`, which can be wider and
// taller than the stage. On wide screens, repeated windows, pictures and plants fill the space at
// the sides.
static constexpr double WALL_FOOT_Y = 440;
static constexpr double RAIL_Y = 332;  // the rail on the wall, below which there are panels
static constexpr Rect WINDOW = {158, 94, 104, 92};

// ---- the wall ----

static void mirror(Ctx& c) {
    // MIRROR is also the place where a Twin starts, so moving that constant moves the drawing and
    // the twin together.
    soft_shadow(c, MIRROR.x + 3, MIRROR.y + 28, 22, 4, 0.14);
    cel_disc(c, MIRROR, 25, "#F2C27A", 1.6);
    c.fillStyle = vertical_gradient(MIRROR.y - 18, MIRROR.y + 18, {{0, "#EAF6FC"}, {1, "#BFD9EA"}});
    fill_disc(c, MIRROR, 19);
    for (const double x : {-8.0, 0.0}) {
        const Vec2 reflection_start = MIRROR + Vec2{x - 2, 6}, reflection_end = MIRROR + Vec2{x + 9, -8};
        line(c, "rgba(255,255,255,.85)", 3, {reflection_start, reflection_end});
    }
    ring(c, outline_colour(PALETTE.sky), 1.1, MIRROR, 19);
}

static void wall_lamp(Ctx& c) {
    // The glow comes first, so that the bracket, arm and shade stay crisp on top of it.
    additive_glow(c, {380, 290}, 80, 70, "#FFD682", 0.3);
    cel_box(c, {371, 293, 18, 18}, 6, PALETTE.cream, 1.2);  // the bracket on the wall
    cel_box(c, {376, 276, 8, 24}, 3, "#E2A57E", 1.2);
    cel_polygon(c, {{371, 260}, {389, 260}, {394, 282}, {366, 282}}, PALETTE.butter, 1.4);
}

static void left_shelves(Ctx& c) {
    wall_shelf(c, 8, 106, 112);
    standing_books(c, {18, 112}, {"#B79BD0", "#E58A8C", "#8CCBB0", "#FFD97A"}, {.last_leans = true});
    house_plant(c, {88, 112}, {.has_long_leaves = true, .pot = PALETTE.cream});
    wall_shelf(c, 8, 106, 186);
    house_plant(c, {28, 186});
    mug(c, {60, 186}, PALETTE.cream);
    // The leaves are painted before the pot, which then lies over them. The trailing plant comes
    // last and hangs in front of both.
    for (const double angle : {-0.9, -0.3, 0.4}) leaf(c, {88, 175}, angle, 10, 5, "#A9DBBF");
    pot(c, {88, 186}, 15, 12, PALETTE.rose);
    trailing_plant(c, {93, 174}, 52, 1);
}

static void right_wall(Ctx& c) {
    wall_shelf(c, 306, 394, 136);
    standing_books(c, {313, 136}, {"#7CC2E8", "#F4B3B0", "#B79BD0", "#FFD97A", "#8CCBB0"});
    house_plant(c, {376, 136}, {.size = 0.9});
    framed_picture(c, {304, 190, 54, 44}, PictureMotif::fish);
    framed_picture(c, {364, 200, 31, 31}, PictureMotif::heart, {.width = 4});
    wall_lamp(c);
}

// ---- the floor ----

// The skirting board at the foot of the wall.
static void skirting_board(Ctx& c, const Rect& v) {
    c.fillStyle = shadow_colour(0.08);
    c.fillRect(v.x, WALL_FOOT_Y - 20, v.w, 6);
    // Six units longer than `v` at both ends, which keeps the rounded and outlined ends out of
    // sight.
    cel_box(c, {v.x - 6, WALL_FOOT_Y - 14, v.w + 12, 14}, 2, PALETTE.cream, 1.3);
}

// The gaps between the floorboards. They run towards a vanishing point above the middle of the room.
static void floorboard_gaps(Ctx& c, const Rect& v) {
    constexpr double BOARD_WIDTH = 46, MIDDLE_X = 200;
    const double bottom = v.bottom(), floor_height = bottom - WALL_FOOT_Y;
    c.lineWidth = 1.3;
    c.strokeStyle = "rgba(207,148,121,.85)";
    c.beginPath();
    // Growing with the floor's height keeps the slant of the gaps the same on every screen. If the
    // floor ends at 760, `spread` is 1.2, and the gap that starts at x = 246 reaches the bottom at
    // 246 + 1.2 × 46 = 301.2.
    const double spread = 1.2 * floor_height / (760 - WALL_FOOT_Y);
    // Starts at least 200 units left of `v`, but always a whole number of boards from x = 16, so
    // the boards stay put when the width changes. For v.x = −6, ceil(222 / 46) is 5, and the first
    // gap is at 16 − 230 = −214.
    for (double x = 16 - BOARD_WIDTH * std::ceil((216 - v.x) / BOARD_WIDTH); x < v.right(); x += BOARD_WIDTH) {
        c.moveTo(x, WALL_FOOT_Y);
        c.lineTo(x + spread * (x - MIDDLE_X), bottom);
    }
    c.stroke();
}

// Pale lines across the floorboards. The gaps between them grow towards the front.
static void floorboard_ends(Ctx& c, const Rect& v) {
    c.strokeStyle = "rgba(255,246,236,.28)";
    c.beginPath();
    double gap = 37.5;
    // `y` moves by the old gap before the gap grows, which gives 470, 507.5, 554.375 and so on.
    for (double y = 470; y < v.bottom(); y += gap, gap *= 1.25) {
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
    }
    c.stroke();
}

static void wooden_floor(Ctx& c, const Rect& v) {
    const double bottom = v.bottom();
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, bottom, {{0, "#E2AC8E"}, {0.35f, "#E9B899"}, {1, "#DDA586"}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, bottom - WALL_FOOT_Y);
    floorboard_gaps(c, v);
    // Must follow floorboard_gaps directly, because it sets no line width of its own and uses the
    // 1.3 left on the canvas.
    floorboard_ends(c, v);
    // The shadow of the wall.
    c.fillStyle = vertical_gradient(WALL_FOOT_Y, WALL_FOOT_Y + 16, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, WALL_FOOT_Y, v.w, 16);
}

// A beam of light from the window, down the wall and along the floor.
static void sunbeam(Ctx& c, const Rect& v) {
    const auto fill_quad = [&](const CanvasGradient& light, Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4) {
        c.fillStyle = light;
        c.beginPath();
        polyline_path(c, {p1, p2, p3, p4});
        c.fill();
    };
    const double sill_y = WINDOW.bottom() + 17;
    // Both quads use these two points, so the beam bends at the foot of the wall without a gap or
    // an overlap. It widens from 104 units at the sill to 136 here and 250 at the bottom of the
    // view.
    const Vec2 left_at_wall_foot = {140, WALL_FOOT_Y}, right_at_wall_foot = {276, WALL_FOOT_Y};
    fill_quad(vertical_gradient(sill_y, WALL_FOOT_Y, {{0, "rgba(255,236,184,.34)"}, {1, "rgba(255,236,184,.16)"}}),
              {WINDOW.x, sill_y}, {WINDOW.right(), sill_y}, right_at_wall_foot, left_at_wall_foot);
    fill_quad(vertical_gradient(WALL_FOOT_Y, v.bottom(), {{0, "rgba(255,230,168,.3)"}, {1, "rgba(255,230,168,.1)"}}),
              left_at_wall_foot, right_at_wall_foot, {310, v.bottom()}, {60, v.bottom()});
}

// ---- the sofa ----

static void blanket_on_armrest(Ctx& c) {
    const Colour wool = PALETTE.lilac;
    const auto outline = [](Ctx& c) {
        c.moveTo(131, 379);
        c.quadraticCurveTo(149, 367, 166, 379);
        c.lineTo(167, 436);
        c.quadraticCurveTo(149, 443, 131, 436);
        c.closePath();
    };
    const auto stripes = [](Ctx& c) {
        for (double y = 392; y < 436; y += 9) line(c, "rgba(183,155,208,.7)", 1.3, {{130, y}, {149, y + 5}, {168, y}});
    };
    cel(c, outline, wool, 372, 440, 1.3, stripes);
    for (double x = 134; x < 166; x += 6) line(c, outline_colour(wool, 0.3), 1.4, {{x, 438}, {x, 443}});  // fringe
}

static void loose_cushion(Ctx& c) {
    // Restores the canvas when it goes out of scope. It needs a name to last until the end of the
    // function; without it, the rest of the sofa would be shifted and turned too.
    const auto state = c.scoped_save();
    // Moving before turning makes the cushion tilt about its own middle. In the other order, it
    // would swing around the origin of the stage.
    c.translate(24, 370);
    c.rotate(-0.14);
    cel_box(c, {-18, -19, 36, 38}, 12, PALETTE.butter, 1.5);
    fill_disc(c, outline_colour(PALETTE.butter), {0, 0}, 1.8);
}

// The sofa continues beyond the left edge of the stage, for wide screens.
static void sofa(Ctx& c) {
    constexpr Colour SEAT = "#A9D4EE", FRAME = "#8FC4E4", CUSHION = "#C3E1F3";
    soft_shadow(c, 70, 512, 104, 8, 0.26);
    // The legs reach up to 498 and the seat down to 504, so the seat, painted later, hides their
    // tops.
    for (const double leg_x : {-26.0, 12.0, 128.0}) cel_box(c, {leg_x, 498, 9, 13}, 2, "#C98A6A", 1.2);
    // The back, with two cushions.
    cel_box(c, {-40, 316, 190, 100}, 18, FRAME, 1.8);
    fill_box(c, "rgba(255,255,255,.35)", {-20, 321, 156, 4}, 2);
    for (const double x : {-34.0, 34.0}) cel_box(c, {x, 334, 66, 72}, 14, CUSHION, 1.5);
    loose_cushion(c);
    // The seat.
    cel_box(c, {-40, 440, 196, 64}, 12, SEAT, 1.8);
    for (const double x : {-24.0, 60.0}) {
        // From 400 to 446, these cover the lower edge of the back cushions, at 406, and the top of
        // the seat, at 440.
        cel_box(c, {x, 400, 82, 46}, 12, CUSHION, 1.5);
        fill_box(c, "rgba(255,255,255,.4)", {x + 10, 404, 60, 4}, 2);
    }
    // The armrests.
    for (const double x : {-66.0, 132.0}) {
        cel_box(c, {x, 376, 30, 128}, 13, FRAME, 1.8);
        cel_box(c, {x - 2, 370, 34, 18}, 9, CUSHION, 1.5);
    }
    blanket_on_armrest(c);
}

// ---- the whole room ----

static void window_with_curtains(Ctx& c, double middle_x) {
    // The 52 is half of WINDOW.w. With a middle of 210, the left edge is at WINDOW.x = 158, where
    // sunbeam expects it; change these numbers together.
    lounge_window(c, {middle_x - 52, WINDOW.y, WINDOW.w, WINDOW.h});
    for (const double side : {-1.0, 1.0}) {
        const Vec2 hangs_from = {middle_x + 60 * side, 86};
        curtain(c, hangs_from, {.length = 116, .side = side});
    }
    curtain_rod(c, middle_x - 90, middle_x + 90, 84.5);
}

// More windows, pictures and plants on both sides of the stage, for wide screens.
static void room_beyond_stage(Ctx& c, const Rect& v) {
    constexpr double SPACING = 360;
    // Walks outwards from x = 200 and stops at the first group that lies entirely outside `v`,
    // counting 110 units to each side of its middle. If `v` ends at x = 500, the group at 560 is
    // drawn, since 450 < 500, but the one at 920 isn't.
    for (const double side : {-1.0, 1.0})
        for (double x = 200 + SPACING * side; x + 110 > v.x && x - 110 < v.right(); x += SPACING * side) {
            window_with_curtains(c, x);
            framed_picture(c, {x - 62, 240, 56, 46}, PictureMotif::hills);
            framed_picture(c, {x + 6, 236, 46, 54}, PictureMotif::fip);
            // Of the positions in this loop, only x = −160 is in this range. It gets a window and
            // pictures, but no plant.
            const bool is_behind_sofa = x < 200 && x > -200;
            if (is_behind_sofa) continue;
            soft_shadow(c, x, 452, 46, 7, 0.2);
            house_plant(c, {x, 452}, {.has_long_leaves = true, .pot = PALETTE.rose, .size = 3.4});
        }
}

void draw_room(Ctx& c, const Rect& view, double hud_top) {
    // Slightly larger than the visible area, because the screen can shake.
    const Rect v = {std::floor(view.x - 6), std::floor(view.y - 6), std::ceil(view.w + 13), std::ceil(view.h + 13)};
    lounge_wall(c, v, RAIL_Y, WALL_FOOT_Y);
    window_with_curtains(c, 210);
    left_shelves(c);
    right_wall(c);
    mirror(c);
    wall_gallery(c, v, hud_top + 98, 78);
    skirting_board(c, v);
    // Comes after the skirting board, so the floor has a clean edge at WALL_FOOT_Y.
    wooden_floor(c, v);
    // Has to come after the floor: its plants stand at y = 452, below the foot of the wall, and
    // the floor would paint over their lower ends and shadows.
    room_beyond_stage(c, v);
    // The light is translucent and tints what is already there. The rug and the sofa follow, so
    // the beam doesn't fall on them.
    sunbeam(c, v);
    lounge_rug(c, {RUG.centre, RUG.rx, RUG.ry});
    sofa(c);
}

}  // namespace tuft::diz_ize
