// The lounge from the side: a quiet wall, so that what can be pushed off it stands out.
#include "art/light.h"
#include "art/lounge.h"
#include "art/materials.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

// Paints the still parts of the lounge from back to front, straight onto the canvas and without
// keeping any state between calls. One entry point lays down wall, floor, furniture and light,
// then the shelves or cat trees and the back of the box. The front of the box is a separate call,
// so that the Fip can be drawn between the two halves. The feet of things stand at GROUND_Y, 22
// units below the line where wall and floor meet, so furniture overlaps the floor.
static constexpr double WALL_FOOT = GROUND_Y - 22;
static constexpr Rect WINDOW = {252, 30, 92, 84};
static constexpr Colour CARD = "#EDB985", CARD_DEEP = "#D49A66";

// ---- wall and floor

static void paint_wall(Ctx& c, const Rect& v) {
    c.fillStyle = vertical_gradient(v.y, WALL_FOOT, {{0, "#F6DFCE"}, {0.5f, "#FBEDE2"}, {1, "#F5E0D0"}});
    c.fillRect(v.x, v.y, v.w, WALL_FOOT - v.y);
    c.fillStyle = "rgba(244,179,176,.16)";
    // Starting from a snapped x ties the stripes to the stage instead of the view's edge. Each
    // 14-wide stripe has 13 units on either side in its 40-unit step, so the gaps are an even 26.
    for (double x = snapped_down(v.x, 40); x < v.right(); x += 40) c.fillRect(x + 13, v.y, 14, WALL_FOOT - v.y);
    // The skirting board runs 6 units past the view on both sides, which keeps its outlined ends
    // out of sight.
    cel_box(c, {v.x - 6, WALL_FOOT - 17, v.w + 12, 17}, 2, PALETTE.cream, 1.3);
    c.fillStyle = shadow_colour(0.07);
    c.fillRect(v.x, WALL_FOOT - 5, v.w, 4);
}

static void paint_floor(Ctx& c, const Rect& v) {
    const double bottom = v.bottom(), deep = bottom - WALL_FOOT;
    c.fillStyle = vertical_gradient(WALL_FOOT, bottom, {{0, "#DDA586"}, {0.3f, "#E9B899"}, {1, "#DFA98A"}});
    c.fillRect(v.x, WALL_FOOT, v.w, deep);
    c.strokeStyle = "rgba(207,148,121,.8)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = snapped_down(v.x, 70) - 70; x < v.right() + 70; x += 70) {
        c.moveTo(x + 10, WALL_FOOT);
        // The joints fan out from x = 190 for perspective. With a floor 100 deep, the joint for x
        // = 0 ends 114 units further left, and the one for x = 420 ends 138 further right.
        c.lineTo(x + 10 + 0.006 * deep * (x - 190), bottom);
    }
    c.stroke();
    // The gap grows by a quarter after each line, so the lines spread towards the viewer: y = 572,
    // 598, 630.5 and so on.
    for (double y = WALL_FOOT + 14, gap = 26; y < bottom; y += gap, gap *= 1.25) line(c, "rgba(255,246,236,.3)", 1.3, {{v.x, y}, {v.right(), y}});
    c.fillStyle = vertical_gradient(WALL_FOOT, WALL_FOOT + 12, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, WALL_FOOT, v.w, 12);
}

static void paint_window(Ctx& c, double x) {
    const Rect glass = {WINDOW.x + x, WINDOW.y, WINDOW.w, WINDOW.h};
    lounge_window(c, glass, false);
    for (const double side : {-1.0, 1.0}) curtain(c, {glass.centre().x + 57 * side, glass.y - 10}, {.length = 104, .side = side});
    curtain_rod(c, glass.x - 32, glass.right() + 32, glass.y - 12);
}

static void paint_sunlight(Ctx& c, const Rect& v) {
    const auto beam = [&](double y0, double y1, double strength, std::initializer_list<Vec2> corners) {
        const auto light = [](double alpha) { return Colour("#FFECB8").with_alpha(float(alpha)); };
        c.fillStyle = vertical_gradient(y0, y1, {{0, light(strength)}, {1, light(0.45 * strength)}});
        c.beginPath();
        polyline_path(c, corners);
        c.fill();
    };
    const double sill = WINDOW.bottom() + 17;
    // Both beams share the edge from 70 to 250 at the foot of the wall; move these corners
    // together, or the light breaks apart there.
    beam(sill, WALL_FOOT, 0.4, {{WINDOW.x, sill}, {WINDOW.right(), sill}, {250, WALL_FOOT}, {70, WALL_FOOT}});
    beam(WALL_FOOT, v.bottom(), 0.34, {{70, WALL_FOOT}, {250, WALL_FOOT}, {232, v.bottom()}, {20, v.bottom()}});
}

// Wide screens show more of the lounge: windows, with pictures and tall plants between.
static void paint_sides(Ctx& c, const Rect& v) {
    for (const double side : {-1.0, 1.0})
        for (double x = 400 * side; x + 130 < v.right() && x + 400 > v.x; x += 400 * side) {
            paint_window(c, x);
            framed_picture(c, {x + 60, 170, 84, 66}, side < 0 ? PictureMotif::hills : PictureMotif::fish);
            framed_picture(c, {x + 164, 186, 50, 56}, PictureMotif::fip);
            soft_shadow(c, x + 100, GROUND_Y, 44, 6, 0.2);
            house_plant(c, {x + 100, GROUND_Y}, {.has_long_leaves = true, .pot = side < 0 ? PALETTE.rose : PALETTE.mint, .size = 4});
            cel_box(c, {x + 200, GROUND_Y - 92, 130, 84}, 8, "#E7B98F", 1.8);
            for (const double y : {GROUND_Y - 84, GROUND_Y - 46}) {
                cel_box(c, {x + 208, y, 114, 33}, 6, "#EFCBA6", 1.4);
                cel_disc(c, {x + 265, y + 16}, 4.5, PALETTE.butter, 1.3);
            }
            cel_box(c, {x + 194, GROUND_Y - 100, 142, 11}, 5, "#EFCBA6", 1.6);
            standing_books(c, {x + 210, GROUND_Y - 100}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.height = 34, .last_leans = true});
        }
}

// ---- what the Fip climbs

static void paint_tree(Ctx& c, const Board& top) {
    const double x = (top.x1 + top.x2) / 2;
    // The post overlaps its neighbours: the top board, painted later, hides its upper end, and its
    // lower end reaches into the base. For a top at y = 480 it runs from 488 to 578.
    const Rect post = {x - 8, top.y + 8, 16, GROUND_Y - top.y - 10};
    soft_shadow(c, x + 3, GROUND_Y + 1, 34, 5, 0.2);
    cel_box(c, {x - 28, GROUND_Y - 7, 56, 8}, 4, PALETTE.lilac_deep, 1.6);
    cel_box(c, post, 4, "#EBD5B6", 1.6, [&](Ctx& c) { rope_windings(c, post, "#EBD5B6"); });
    cel_box(c, {top.x1, top.y, top.x2 - top.x1, 13}, 6, "#CDB3E3", 1.7);
    fill_box(c, "rgba(255,250,255,.6)", {top.x1 + 6, top.y + 2, top.x2 - top.x1 - 12, 2.4}, 1.2);
}

static void paint_box_back(Ctx& c, const Range& box) {
    soft_shadow(c, (box.min + box.max) / 2 + 3, GROUND_Y + 2, (box.max - box.min) / 2 + 6, 5, 0.2);
    cel_box(c, {box.min + 2, GROUND_Y - 34, box.max - box.min - 4, 30}, 2, mix(CARD_DEEP, INK, 0.25), 1.5);
    // The flaps rise 16 units above the rim, so they still show once the front covers the rest of
    // the back.
    cel_polygon(c, {{box.min, GROUND_Y - 34}, {box.min - 15, GROUND_Y - 46}, {box.min - 8, GROUND_Y - 50}, {box.min + 9, GROUND_Y - 34}}, CARD_DEEP, 1.6);
    cel_polygon(c, {{box.max, GROUND_Y - 34}, {box.max + 15, GROUND_Y - 46}, {box.max + 8, GROUND_Y - 50}, {box.max - 9, GROUND_Y - 34}}, CARD_DEEP, 1.6);
}

void paint_box_front(Ctx& c, const ShelfRun& run) {
    if (!run.level.box) return;
    const auto [left, right] = *run.level.box;
    const double middle = (left + right) / 2;
    cel_box(c, {left, GROUND_Y - 34, right - left, 36}, 3, CARD, 1.8);
    fill_box(c, "rgba(255,250,240,.5)", {left + 5, GROUND_Y - 31, right - left - 10, 2.4}, 1.2);
    fill_box(c, "rgba(212,154,102,.7)", {middle - 5, GROUND_Y - 33, 10, 13}, 1);
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = PALETTE.plum.with_alpha(0.75f);
    c.fillText("HIDE", middle, GROUND_Y - 6);
}

void paint_room(Ctx& c, const ShelfRun& run) {
    // A little more than can be seen, since the room may shake.
    const Rect v = run.fit.view.expanded(12);
    paint_wall(c, v);
    wall_gallery(c, v, run.fit.hud_top + 62, WINDOW.y - 24);
    paint_window(c, 0);
    framed_picture(c, {38, 84, 54, 46}, PictureMotif::hills);
    framed_picture(c, {104, 92, 40, 44}, PictureMotif::heart);
    paint_floor(c, v);
    // The sides have to follow the floor, since their plants and cabinets reach below the foot of
    // the wall and would be painted over. Sunlight comes after both, so that it falls on them.
    paint_sides(c, v);
    paint_sunlight(c, v);
    lounge_rug(c, {{190, GROUND_Y + 22}, 150, 15});
    vignette(c, run.fit.view);
    // Shelves and trees come after the vignette, which therefore doesn't darken them.
    for (const Board& board : run.level.boards) {
        if (board.tree) paint_tree(c, board);
        else wall_shelf(c, board.x1, board.x2, board.y);
    }
    if (run.level.box) paint_box_back(c, *run.level.box);
}

}  // namespace tuft::zovuz_edazo
