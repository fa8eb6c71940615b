// A cosy room, seen from above the blanket that lies on its floor.
#include "art/decor.h"
#include "art/materials.h"
#include "art/sky.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr Colour SUN = "#FFE296";

static void paint_wall(Ctx& c, const Rect& v, double foot) {
    c.fillStyle = vertical_gradient(v.y, foot, {{0, "#F3D8CC"}, {1, "#F7E2D6"}});
    c.fillRect(v.x, v.y, v.w, foot - v.y);
    c.fillStyle = "rgba(229,170,160,.22)";
    int row = 0;
    for (double y = foot - 14; y > v.y; y -= 40, row++)
        for (double x = snapped_down(v.x, 40) + row % 2 * 20; x < v.right(); x += 40) fill_disc(c, {x, y}, 2.6);
}

static void paint_floor(Ctx& c, const Rect& v, double foot) {
    c.fillStyle = vertical_gradient(foot, v.bottom(), {{0, "#E9B899"}, {1, "#DDA586"}});
    c.fillRect(v.x, foot, v.w, v.bottom() - foot);
    c.strokeStyle = "rgba(207,148,121,.55)";
    c.lineWidth = 1.3;
    c.beginPath();
    int row = 0;
    for (double y = foot + 30; y < v.bottom() + 34; y += 34, row++) {
        c.moveTo(v.x, y);
        c.lineTo(v.right(), y);
        for (double x = snapped_down(v.x, 180) + row * 67 % 180; x < v.right(); x += 180) {
            c.moveTo(x, y - 34);
            c.lineTo(x, y);
        }
    }
    c.stroke();
    cel_box(c, {v.x - 6, foot - 14, v.w + 12, 14}, 2, PALETTE.cream, 1.4);
    c.fillStyle = vertical_gradient(foot, foot + 14, {{0, shadow_colour(0.2)}, {1, shadow_colour(0)}});
    c.fillRect(v.x, foot, v.w, 14);
}

// The window stands between the display and the floor: only tall screens have room for it.
static void paint_window(Ctx& c, const Rect& v, double foot) {
    const double top = std::max(v.y + 86, foot - 150), bottom = foot - 16;
    if (bottom - top <= 34) return;
    const Rect frame = {140, top, 120, bottom - top}, glass = frame.expanded(-7);
    additive_glow(c, frame.centre(), 130, 0.6 * frame.h + 50, SUN, 0.24);
    cel_box(c, frame, 12, PALETTE.cream, 1.8);
    sunny_pane(c, glass, 6);
    c.fillStyle = PALETTE.cream;
    c.fillRect(glass.centre().x - 2.5, glass.y, 5, glass.h);
    if (frame.h > 70) c.fillRect(glass.x, glass.centre().y - 2.5, glass.w, 5);
    for (const double side : {-1.0, 1.0}) {  // curtains, tied half way down
        const double out = 200 + 72 * side, in = 200 + 38 * side, tied = 200 + 58 * side, middle = frame.y + 0.55 * frame.h;
        cel(c, [=](Ctx& c) {
            c.moveTo(out, top - 2);
            c.lineTo(in, top - 2);
            c.quadraticCurveTo(in + 2 * side, middle - 8, tied, middle);
            c.quadraticCurveTo(in + 9 * side, middle + 8, in + 10 * side, bottom + 2);
            c.lineTo(out + 2 * side, bottom + 2);
            c.quadraticCurveTo(out - 3 * side, middle, out, top - 2);
            c.closePath();
        }, PALETTE.rose, top, bottom, 1.5);
    }
    cel_box(c, {120, top - 8, 160, 7}, 3.5, "#E2A57E", 1.4);
    cel_box(c, {132, bottom - 2, 136, 8}, 4, "#F2D9BE", 1.5);
}

static void paint_shelves(Ctx& c, const Rect& v, double foot) {
    const double y = foot - 40;
    if (y <= v.y + 80) return;
    wall_shelf(c, 8, 96, y);
    standing_books(c, {18, y}, {PALETTE.lilac, PALETTE.rose, PALETTE.mint}, {.last_leans = true});
    house_plant(c, {76, y});
    wall_shelf(c, 304, 392, y);
    yarn_ball(c, {322, y - 9}, 9, YARN[4]);
    yarn_ball(c, {339, y - 8}, 8, YARN[2]);
    standing_books(c, {354, y}, {PALETTE.butter, PALETTE.rose_deep, "#93C6EA"});
}

// ---- beside the blanket, on wide screens

static void paint_pouffe(Ctx& c, Vec2 foot, Colour colour) {
    soft_shadow(c, foot.x, foot.y - 2, 66, 15, 0.2);
    const auto sides = [=](Ctx& c) {
        c.moveTo(foot.x - 50, foot.y - 46);
        c.bezierCurveTo(foot.x - 68, foot.y - 34, foot.x - 66, foot.y - 8, foot.x - 44, foot.y - 2);
        c.quadraticCurveTo(foot.x, foot.y + 10, foot.x + 44, foot.y - 2);
        c.bezierCurveTo(foot.x + 66, foot.y - 8, foot.x + 68, foot.y - 34, foot.x + 50, foot.y - 46);
        c.closePath();
    };
    cel(c, sides, colour, foot.y - 50, foot.y + 4, 1.8, [=](Ctx& c) {
        for (int i = -4; i <= 4; i++) line(c, mix(colour, INK, 0.2), 1.3, {foot + Vec2{11.5 * i, -48}, foot + Vec2{15.5 * i, -22}, foot + Vec2{10.5 * i, 6}});
    });
    cel_oval(c, foot - Vec2{0, 46}, 51, 17, mix(colour, PALETTE.cream, 0.3), 1.7);
    fill_oval(c, outline_colour(colour, 0.3), foot - Vec2{0, 46}, 4, 2);
}

// A scarf that isn't finished, on its needles.
static void paint_knitting(Ctx& c, Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(-0.12);
    fill_box(c, shadow_colour(0.16), {-30, 5, 64, 130}, 6);
    cel_box(c, {-32, 0, 64, 130}, 6, YARN[3], 1.7, [](Ctx& c) {
        int row = 0;
        for (double y = 4; y < 130; y += 7, row++) {
            const Colour colour = row / 3 % 2 ? YARN[3] : "#E3D3EE";
            fill_box(c, colour, {-32, y - 3.5, 64, 7}, 0);
            for (double x = -28; x < 32; x += 7) line(c, mix(colour, INK, 0.2), 1.2, {{x - 2.6, y - 2}, {x, y + 2}, {x + 2.6, y - 2}});
        }
    });
    for (double x = -32; x < 34; x += 8) cel_box(c, {x - 2, 126, 4, 14}, 2, "#E3D3EE", 1.1);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 tip = {-46 * side, 4 - 10 * side}, end = {52 * side, -8};
        line(c, outline_colour("#EED9C4"), 5.6, {tip, end});
        line(c, "#EED9C4", 3.2, {tip, end});
        cel_disc(c, end, 5, side < 0 ? PALETTE.rose_deep : PALETTE.mint_deep, 1.3);
    }
}

static void paint_rug(Ctx& c, Vec2 at, Colour colour) {
    soft_shadow(c, at.x + 3, at.y + 7, 118, 66, 0.14);
    cel_oval(c, at, 116, 64, colour, 1.7);
    stitches(c, [=](Ctx& c) { c.ellipse(at.x, at.y, 104, 55, 0, 0, TAU); }, "rgba(255,250,240,.85)", 1.8, 7);
    cel_oval(c, at, 78, 40, mix(colour, PALETTE.cream, 0.45), 1.3);
}

// What a ball has left behind on its way.
static void paint_rolled(Ctx& c, Vec2 from, Vec2 bend, Vec2 to, double r, Colour wool) {
    line(c, outline_colour(wool), 4.6, {from, bend, to});
    line(c, wool, 2.8, {from, bend, to});
    soft_shadow(c, to.x + 2, to.y + r - 1, r, 0.3 * r, 0.2);
    yarn_ball(c, to, r, wool);
}

static void paint_sides(Ctx& c, const Rect& v, double foot) {
    if (v.x > -40) return;
    paint_rug(c, {-150, foot + 190}, PALETTE.sky);
    paint_pouffe(c, {-150, foot + 204}, PALETTE.butter);
    paint_rolled(c, {-110, foot + 226}, {-30, foot + 250}, {-62, foot + 326}, 19, YARN[0]);
    framed_picture(c, {-118, foot - 66, 50, 42}, PictureMotif::hills);
    house_plant(c, {-42, foot + 40}, {.has_long_leaves = true, .pot = PALETTE.lilac, .size = 1.9});
    house_plant(c, {-286, foot + 36}, {.size = 1.7});
    soft_shadow(c, -300, foot + 400, 54, 12, 0.18);
    cel(c, [&](Ctx& c) { pillow_path(c, {-348, foot + 330, 92, 70}); }, PALETTE.rose, foot + 330, foot + 400, 1.8);
    stitches(c, [&](Ctx& c) { pillow_path(c, {-339, foot + 338, 74, 54}); }, "rgba(255,250,240,.7)", 1.6, 5);

    paint_knitting(c, {480, foot + 150});
    paint_rolled(c, {512, foot + 276}, {580, foot + 330}, {500, foot + 372}, 21, YARN[3]);
    house_plant(c, {446, foot + 38}, {.pot = PALETTE.mint, .size = 1.9});
    framed_picture(c, {520, foot - 66, 42, 42}, PictureMotif::heart);
    paint_rug(c, {668, foot + 330}, PALETTE.lilac);
    paint_pouffe(c, {668, foot + 344}, PALETTE.mint);
    standing_books(c, {640, foot + 24}, {PALETTE.rose_deep, PALETTE.butter, PALETTE.sky_deep, PALETTE.mint_deep}, {.height = 40, .last_leans = true});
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
    fill_box(c, shadow_colour(0.18), {b.x + 4, b.y + 8, b.w, b.h}, 26);
    cel_box(c, b, 26, PALETTE.mint, 1.8, [&](Ctx& c) {
        c.strokeStyle = "rgba(255,255,255,.32)";
        c.lineWidth = 2;
        c.beginPath();
        for (double x = b.x + 3; x < b.right(); x += 6)
            for (const double y : {b.y, b.bottom() - 12}) polyline_path(c, {{x, y}, {x, y + 12}});
        for (double y = b.y + 3; y < b.bottom(); y += 6)
            for (const double x : {b.x, b.right() - 12}) polyline_path(c, {{x, y}, {x + 12, y}});
        c.stroke();
    });
    const Rect panel = b.expanded(-12);
    c.fillStyle = vertical_gradient(panel.y, panel.bottom(), {{0, "#FFF8EF"}, {1, "#FBEBDC"}});
    fill_box(c, panel, 16);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.2;
    c.stroke();
    paint_stitches(c, panel);
    for (const double y : {panel.y + 16, panel.bottom() - 26}) fill_box(c, "rgba(244,179,176,.16)", {panel.x + 1, y, panel.w - 2, 10}, 0);
    additive_glow(c, {190, panel.y + 60}, 180, 140, "#FFECBE", 0.08);
    paint_pompom(c, {b.x + 8, b.y + 8}, PALETTE.rose);
    paint_pompom(c, {b.right() - 8, b.y + 8}, YARN[3]);
    paint_pompom(c, {b.x + 8, b.bottom() - 8}, PALETTE.butter);
    paint_pompom(c, {b.right() - 8, b.bottom() - 8}, PALETTE.rose);
}

void paint_room(Ctx& c, const YarnRun& run) {
    const Rect v = run.fit.view.expanded(2);
    const double foot = run.board.y - 24;  // of the wall
    paint_wall(c, v, foot);
    paint_window(c, v, foot);
    paint_shelves(c, v, foot);
    paint_floor(c, v, foot);
    c.fillStyle = "rgba(255,226,154,.18)";  // the sun on the floor
    c.beginPath();
    for (const Vec2 p : {Vec2{140, foot}, {260, foot}, {330, v.bottom()}, {60, v.bottom()}}) c.lineTo(p.x, p.y);
    c.fill();
    paint_sides(c, v, foot);
    paint_blanket(c, run.board);
    vignette(c, v, 0.14);
}

}  // namespace tuft::yarn_tangle
