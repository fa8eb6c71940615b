// A cosy room, seen from above the blanket that lies on its floor.
#include "art/sky.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr Colour SUN = "#FFE296";

static void paint_wall(Ctx& c, const Rect& v, double foot) {
    c.fillStyle = downward(v.y, foot, {{0, "#F3D8CC"}, {1, "#F7E2D6"}});
    c.fillRect(v.x, v.y, v.w, foot - v.y);
    c.fillStyle = "rgba(229,170,160,.22)";
    int row = 0;
    for (double y = foot - 14; y > v.y; y -= 40, row++)
        for (double x = std::floor(v.x / 40) * 40 + row % 2 * 20; x < v.right(); x += 40) fill_disc(c, {x, y}, 2.6);
}

static void paint_floor(Ctx& c, const Rect& v, double foot) {
    c.fillStyle = downward(foot, v.bottom(), {{0, "#E9B899"}, {1, "#DDA586"}});
    c.fillRect(v.x, foot, v.w, v.bottom() - foot);
    c.strokeStyle = "rgba(207,148,121,.55)";
    c.lineWidth = 1.3;
    c.beginPath();
    int row = 0;
    for (double y = foot + 30; y < v.bottom() + 34; y += 34, row++) {
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
        for (double x = std::floor(v.x / 180) * 180 + row * 67 % 180; x < v.right(); x += 180) {
            c.moveTo(x, y - 34);
            c.lineTo(x, y);
        }
    }
    c.stroke();
    cel_box(c, {v.x - 6, foot - 14, v.w + 12, 14}, 2, STYLE_D.cream, 1.4);
    c.fillStyle = downward(foot, foot + 14, {{0, shadow(0.2)}, {1, shadow(0)}});
    c.fillRect(v.x, foot, v.w, 14);
}

// ---- the blanket

static void paint_pompom(Ctx& c, Vec2 at, Colour colour) {
    constexpr double R = 9;
    soft_shadow(c, at.x + 1.5, at.y + R - 1, R, 4, 0.2);
    cel(c, [=](Ctx& c) {
        for (int i = 0; i < 28; i++) {
            const double r = i % 2 ? R : R + 2, angle = i * TAU / 28;
            c.lineTo(at.x + r * std::cos(angle), at.y + r * std::sin(angle));
        }
        c.closePath();
    }, colour, at.y - R, at.y + R, 1.3);
    fill_oval(c, "rgba(255,255,255,.5)", at - Vec2{3, 3.4}, 2.8, 2, -0.6);
}

// Rows of small stitches, each a V.
static void paint_stitches(Ctx& c, const Rect& panel) {
    c.strokeStyle = "rgba(214,170,150,.28)";
    c.lineWidth = 1.3;
    c.beginPath();
    for (double y = panel.y + 8; y < panel.bottom() - 5; y += 8)
        for (double x = panel.x + 8; x < panel.right() - 6; x += 10) {
            const double corner_x = std::min(x - panel.x, panel.right() - x), corner_y = std::min(y - panel.y, panel.bottom() - y);
            if (corner_x < 12 && corner_y < 12) continue;
            c.moveTo(x - 3.4, y - 2.8);
            c.quadraticCurveTo(x - 2.4, y + 1.6, x, y + 2.8);
            c.quadraticCurveTo(x + 2.4, y + 1.6, x + 3.4, y - 2.8);
        }
    c.stroke();
}

static void paint_blanket(Ctx& c, const Rect& b) {
    fill_box(c, shadow(0.18), {b.x + 4, b.y + 8, b.w, b.h}, 26);
    cel_box(c, b, 26, STYLE_D.mint, 1.8, [&](Ctx& c) {
        c.strokeStyle = "rgba(255,255,255,.32)";
        c.lineWidth = 2;
        c.beginPath();
        for (double x = b.x + 3; x < b.right(); x += 6)
            for (const double y : {b.y, b.bottom() - 12}) c.moveTo(x, y), c.lineTo(x, y + 12);
        for (double y = b.y + 3; y < b.bottom(); y += 6)
            for (const double x : {b.x, b.right() - 12}) c.moveTo(x, y), c.lineTo(x + 12, y);
        c.stroke();
    });
    const Rect panel = b.grown(-12);
    c.fillStyle = downward(panel.y, panel.bottom(), {{0, "#FFF8EF"}, {1, "#FBEBDC"}});
    fill_box(c, panel, 16);
    c.strokeStyle = outline(STYLE_D.mint);
    c.lineWidth = 1.2;
    c.stroke();
    paint_stitches(c, panel);
    for (const double y : {panel.y + 16, panel.bottom() - 26}) fill_box(c, "rgba(244,179,176,.16)", {panel.x + 1, y, panel.w - 2, 10}, 0);
    glow(c, {190, panel.y + 60}, 180, 140, "#FFECBE", 0.08);
    paint_pompom(c, {b.x + 8, b.y + 8}, STYLE_D.rose);
    paint_pompom(c, {b.right() - 8, b.y + 8}, YARN[3]);
    paint_pompom(c, {b.x + 8, b.bottom() - 8}, STYLE_D.butter);
    paint_pompom(c, {b.right() - 8, b.bottom() - 8}, STYLE_D.rose);
}

void paint_room(Ctx& c, const YarnRun& run) {
    const Rect v = run.fit.view.grown(2);
    const double foot = run.board.y - 24;  // of the wall
    paint_wall(c, v, foot);
    paint_floor(c, v, foot);
    paint_blanket(c, run.board);
    vignette(c, v, 0.14);
}

}  // namespace tuft::yarn_tangle
