// The lounge from the side: a quiet wall, so that what can be pushed off it stands out.
#include "art/light.h"
#include "art/lounge.h"
#include "art/materials.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

static constexpr double WALL_FOOT = FLOOR - 22;
static constexpr Rect WINDOW = {252, 30, 92, 84};
static constexpr Colour CARD = "#EDB985", CARD_DEEP = "#D49A66";

// ---- wall and floor

static void paint_wall(Ctx& c, const Rect& v) {
    c.fillStyle = downward(v.y, WALL_FOOT, {{0, "#F6DFCE"}, {0.5f, "#FBEDE2"}, {1, "#F5E0D0"}});
    c.fillRect(v.x, v.y, v.w, WALL_FOOT - v.y);
    c.fillStyle = "rgba(244,179,176,.16)";
    for (double x = from_grid(v.x, 40); x < v.right(); x += 40) c.fillRect(x + 13, v.y, 14, WALL_FOOT - v.y);
    cel_box(c, {v.x - 6, WALL_FOOT - 17, v.w + 12, 17}, 2, STYLE_D.cream, 1.3);
    c.fillStyle = shadow(0.07);
    c.fillRect(v.x, WALL_FOOT - 5, v.w, 4);
}

static void paint_floor(Ctx& c, const Rect& v) {
    const double bottom = v.bottom(), deep = bottom - WALL_FOOT;
    c.fillStyle = downward(WALL_FOOT, bottom, {{0, "#DDA586"}, {0.3f, "#E9B899"}, {1, "#DFA98A"}});
    c.fillRect(v.x, WALL_FOOT, v.w, deep);
    c.strokeStyle = "rgba(207,148,121,.8)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double x = from_grid(v.x, 70) - 70; x < v.right() + 70; x += 70) {
        c.moveTo(x + 10, WALL_FOOT);
        c.lineTo(x + 10 + 0.006 * deep * (x - 190), bottom);
    }
    c.stroke();
    for (double y = WALL_FOOT + 14, gap = 26; y < bottom; y += gap, gap *= 1.25) line(c, "rgba(255,246,236,.3)", 1.3, {{v.x, y}, {v.right(), y}});
    c.fillStyle = downward(WALL_FOOT, WALL_FOOT + 12, {{0, shadow(0.2)}, {1, shadow(0)}});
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
        c.fillStyle = downward(y0, y1, {{0, Colour("#FFECB8").with_alpha(float(strength))}, {1, Colour("#FFECB8").with_alpha(float(0.45 * strength))}});
        c.beginPath();
        polyline(c, corners);
        c.fill();
    };
    const double sill = WINDOW.bottom() + 17;
    beam(sill, WALL_FOOT, 0.4, {{WINDOW.x, sill}, {WINDOW.right(), sill}, {250, WALL_FOOT}, {70, WALL_FOOT}});
    beam(WALL_FOOT, v.bottom(), 0.34, {{70, WALL_FOOT}, {250, WALL_FOOT}, {232, v.bottom()}, {20, v.bottom()}});
}

// Wide screens show more of the lounge: windows, with pictures and tall plants between.
static void paint_sides(Ctx& c, const Rect& v) {
    for (const double side : {-1.0, 1.0})
        for (double x = 400 * side; x + 130 < v.right() && x + 400 > v.x; x += 400 * side) {
            paint_window(c, x);
            picture(c, {x + 60, 170, 84, 66}, side < 0 ? Art::hills : Art::fish);
            picture(c, {x + 164, 186, 50, 56}, Art::fip);
            soft_shadow(c, x + 100, FLOOR, 44, 6, 0.2);
            house_plant(c, {x + 100, FLOOR}, {.blades = true, .pot = side < 0 ? STYLE_D.rose : STYLE_D.mint, .size = 4});
            cel_box(c, {x + 200, FLOOR - 92, 130, 84}, 8, "#E7B98F", 1.8);
            for (const double y : {FLOOR - 84, FLOOR - 46}) {
                cel_box(c, {x + 208, y, 114, 33}, 6, "#EFCBA6", 1.4);
                cel_disc(c, {x + 265, y + 16}, 4.5, STYLE_D.butter, 1.3);
            }
            cel_box(c, {x + 194, FLOOR - 100, 142, 11}, 5, "#EFCBA6", 1.6);
            standing_books(c, {x + 210, FLOOR - 100}, {"#E58A8C", "#8CCBB0", "#F2B544", "#B79BD0"}, {.high = 34, .last_leans = true});
        }
}

// ---- what the Fip climbs

static void paint_tree(Ctx& c, const Board& top) {
    const double x = (top.x1 + top.x2) / 2;
    const Rect post = {x - 8, top.y + 8, 16, FLOOR - top.y - 10};
    soft_shadow(c, x + 3, FLOOR + 1, 34, 5, 0.2);
    cel_box(c, {x - 28, FLOOR - 7, 56, 8}, 4, STYLE_D.lilacDeep, 1.6);
    cel_box(c, post, 4, "#EBD5B6", 1.6, [&](Ctx& c) { windings(c, post, "#EBD5B6"); });
    cel_box(c, {top.x1, top.y, top.x2 - top.x1, 13}, 6, "#CDB3E3", 1.7);
    fill_box(c, "rgba(255,250,255,.6)", {top.x1 + 6, top.y + 2, top.x2 - top.x1 - 12, 2.4}, 1.2);
}

static void paint_box_back(Ctx& c, const Seconds& box) {
    soft_shadow(c, (box.least + box.most) / 2 + 3, FLOOR + 2, (box.most - box.least) / 2 + 6, 5, 0.2);
    cel_box(c, {box.least + 2, FLOOR - 34, box.most - box.least - 4, 30}, 2, mix(CARD_DEEP, INK, 0.25), 1.5);
    cel_shape(c, {{box.least, FLOOR - 34}, {box.least - 15, FLOOR - 46}, {box.least - 8, FLOOR - 50}, {box.least + 9, FLOOR - 34}}, CARD_DEEP, 1.6);
    cel_shape(c, {{box.most, FLOOR - 34}, {box.most + 15, FLOOR - 46}, {box.most + 8, FLOOR - 50}, {box.most - 9, FLOOR - 34}}, CARD_DEEP, 1.6);
}

void paint_box_front(Ctx& c, const ShelfRun& run) {
    if (!run.level.box) return;
    const auto [left, right] = *run.level.box;
    const double middle = (left + right) / 2;
    cel_box(c, {left, FLOOR - 34, right - left, 36}, 3, CARD, 1.8);
    fill_box(c, "rgba(255,250,240,.5)", {left + 5, FLOOR - 31, right - left - 10, 2.4}, 1.2);
    fill_box(c, "rgba(212,154,102,.7)", {middle - 5, FLOOR - 33, 10, 13}, 1);
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = STYLE_D.plum.with_alpha(0.75f);
    c.fillText("HIDE", middle, FLOOR - 6);
}

void paint_room(Ctx& c, const ShelfRun& run) {
    // A little more than can be seen, since the room may shake.
    const Rect v = run.fit.view.grown(12);
    paint_wall(c, v);
    wall_gallery(c, v, run.fit.hud + 62, WINDOW.y - 24);
    paint_window(c, 0);
    picture(c, {38, 84, 54, 46}, Art::hills);
    picture(c, {104, 92, 40, 44}, Art::heart);
    paint_floor(c, v);
    paint_sides(c, v);
    paint_sunlight(c, v);
    lounge_rug(c, {{190, FLOOR + 22}, 150, 15});
    vignette(c, run.fit.view);
    for (const Board& board : run.level.boards) {
        if (board.tree) paint_tree(c, board);
        else wall_shelf(c, board.x1, board.x2, board.y);
    }
    if (run.level.box) paint_box_back(c, *run.level.box);
}

}  // namespace tuft::zovuz_edazo
