// The garden behind the window, with rain and wind. The garden is out of focus, so it consists of large, soft shapes.
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double LAWN_Y = 446;  // upper edge of the lawn

// The garden reaches beyond the pane on all sides, because thunder makes it shake.
static constexpr Rect AREA = {PANE.x - 8, PANE.y - 8, PANE.w + 16, PANE.h + 16};

// An oval that fades towards its edge.
struct SoftOval {
    Vec2 at;
    double rx, ry;
    Colour colour;
};
static void soft_oval(Ctx& c, const SoftOval& oval, double alpha) {
    const auto kept = c.scoped_save();
    c.translate(oval.at.x, oval.at.y);
    c.scale(1, oval.ry / oval.rx);
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, oval.rx);
    fade.addColorStop(0, oval.colour.with_alpha(float(alpha)));
    fade.addColorStop(0.6, oval.colour.with_alpha(float(0.8 * alpha)));
    fade.addColorStop(1, oval.colour.with_alpha(0));
    c.fillStyle = fade;
    fill_disc(c, {0, 0}, oval.rx);
}

static void clouds(Ctx& c) {
    const Colour grey = "#E9EEF7";
    soft_oval(c, {{96, 112}, 74, 26, grey}, 0.8);
    soft_oval(c, {{232, 148}, 92, 30, grey}, 0.8);
    soft_oval(c, {{330, 102}, 70, 24, grey}, 0.8);
}

static void trees(Ctx& c) {
    for (const SoftOval& tree : {SoftOval{{62, 322}, 74, 92, "#6DAA85"}, {{150, 340}, 62, 70, "#83B991"},
                                 {{236, 326}, 70, 84, "#74AE8E"}, {{340, 336}, 66, 78, "#7BB488"}}) {
        soft_oval(c, tree, 0.92);
        const Vec2 lit_side = tree.at - Vec2{0.25 * tree.rx, 0.3 * tree.ry};
        soft_oval(c, {lit_side, 0.5 * tree.rx, 0.45 * tree.ry, "#B4DBAE"}, 0.5);
    }
}

static void house_and_fence(Ctx& c) {
    const auto kept = c.scoped_save();
    c.blur = 2.5;
    // walls
    c.fillStyle = "#F0CFB4";
    c.fillRect(234, 318, 104, 120);
    // roof
    c.fillStyle = "#CF7A72";
    c.beginPath();
    polyline_path(c, {{218, 322}, {286, 262}, {354, 322}});
    c.fill();
    // chimney
    c.fillStyle = "#C98A6A";
    c.fillRect(312, 262, 14, 40);
    // window
    c.fillStyle = "#FFE3A0";
    c.fillRect(250, 342, 30, 30);
    // door
    c.fillStyle = "#B97F6E";
    c.fillRect(298, 362, 26, 76);
    // fence
    c.fillStyle = "#F2E9E0";
    for (double x = PANE.x - 6; x < PANE.right() + 8; x += 19) fill_box(c, {x, 392, 15, 62}, 5);
    for (const double y : {404.0, 432.0}) c.fillRect(PANE.x - 6, y, PANE.w + 12, 6);
}

static void flower_beds(Ctx& c) {
    const Colour leaves = "#5F9F74";
    soft_oval(c, {{70, 462}, 86, 30, leaves}, 0.9);
    soft_oval(c, {{206, 462}, 100, 30, leaves}, 0.9);
    soft_oval(c, {{344, 462}, 84, 30, leaves}, 0.9);
    static constexpr Colour PETALS[] = {"#F4B3B0", "#FFD97A", "#E3D3EE", "#FFF6EC"};
    Mulberry32 random{5};
    for (int i = 0; i < 34; i++) {
        const double x = PANE.x + random() * PANE.w, y = 452 + random() * 40;
        const double rx = 7 + random() * 6, ry = 6 + random() * 4;
        soft_oval(c, {{x, y}, rx, ry, PETALS[i % 4]}, 0.9);
    }
}

static void path_with_puddles(Ctx& c) {
    c.fillStyle = "#E6D3B4";
    c.beginPath();
    c.moveTo(206, AREA.bottom());
    c.quadraticCurveTo(226, 560, 252, 500);
    c.lineTo(276, 500);
    c.quadraticCurveTo(282, 560, 320, AREA.bottom());
    c.fill();
    c.fillStyle = "#C4DCEA";
    fill_oval(c, {262, 574}, 26, 6);
    fill_oval(c, {264, 530}, 13, 3.6);
}

static void bird_bath(Ctx& c) {
    c.fillStyle = "#D3CBD6";
    fill_box(c, {104, 520, 14, 52}, 4);
    fill_oval(c, {111, 573}, 22, 6);
    fill_oval(c, {111, 517}, 38, 11);
    c.fillStyle = "#BBDCEE";
    fill_oval(c, {111, 514}, 31, 6.5);
}

static void lawn(Ctx& c) {
    c.fillStyle = vertical_gradient(LAWN_Y, PANE.bottom(), {{0, "#93C48F"}, {1, "#72B07E"}});
    c.fillRect(AREA.x, LAWN_Y, AREA.w, AREA.bottom() - LAWN_Y);
    flower_beds(c);
    const auto kept = c.scoped_save();
    c.blur = 2;
    path_with_puddles(c);
    bird_bath(c);
}

// Draws the reflection of a lamp that hangs in the room.
static void lamp_reflection(Ctx& c) {
    const auto kept = c.scoped_save();
    additive_glow(c, {308, 196}, 84, 84, "#FFD682", 0.13);
    c.globalAlpha = 0.45;
    c.blur = 1.2;
    // cord
    line(c, "#C98A6A", 2, {{308, AREA.y}, {308, 152}});
    // shade
    c.fillStyle = "#FFE3A8";
    c.beginPath();
    c.moveTo(300, 152);
    c.lineTo(316, 152);
    c.quadraticCurveTo(320, 176, 338, 184);
    c.lineTo(278, 184);
    c.quadraticCurveTo(296, 176, 300, 152);
    c.fill();
    // bulb
    fill_disc(c, "#FFF6DC", {308, 188}, 7);
}

void draw_garden(Ctx& c) {
    c.fillStyle = vertical_gradient(PANE.y, PANE.bottom(),
                                    {{0, "#8FAFD4"}, {0.45f, "#BFD0E4"}, {0.62f, "#B9D4C4"}, {1, "#9CC6A6"}});
    c.fillRect(AREA.x, AREA.y, AREA.w, AREA.h);
    clouds(c);
    trees(c);
    house_and_fence(c);
    lawn(c);
    lamp_reflection(c);
}

// ---- rain and wind

// The rain has no state: the position of each streak is calculated from the time. A streak that has fallen through the
// area starts again at the top, at a different x.
void draw_rain(Ctx& c, const RaindropRun& run) {
    constexpr int STREAKS = 46;
    const double width = PANE.w + 60, height = PANE.h + 60;  // size of the area in which rain falls
    const Vec2 direction = {0.12 / 20 * run.race.wind, 1};   // the wind makes the streaks slant
    std::vector<Vec2> ends;
    // Streaks are drawn in three groups, each with its own opacity.
    for (int group = 0; group < 3; group++) {
        ends.clear();
        for (int i = group; i < STREAKS; i += 3) {
            // fraction(factor * i) gives each streak its own value, 0 to 1. The values are spread evenly.
            const double speed = 320 + 140 * fraction(0.618034 * i);
            // How often the streak has fallen from top to bottom. The fraction is how far it has fallen now.
            const double falls = speed * run.t / height + fraction(0.37 * i);
            const double length = 14 + 16 * fraction(0.7549 * i);
            const double x = fraction(0.5698 * i + 0.2887 * std::floor(falls) + run.rain_drift / width) * width;
            const Vec2 lower_end = {PANE.x - 30 + x, PANE.y - 30 + fraction(falls) * height};
            ends.push_back(lower_end);
            ends.push_back(lower_end - direction * length);
        }
        c.stroke_segments(ends, Colour("#fff").with_alpha(0.3f + 0.1f * float(group)), 1.3);
    }
}

void draw_wind(Ctx& c, const Rect& area, double t, double push) {
    const Colour white = Colour("#fff").with_alpha(float(0.9 * std::min(1.0, std::abs(push))));
    if (white.a < 0.03f) return;
    const double direction = push < 0 ? -1 : 1;
    const double width = area.w + 100, spacing = area.h / 5;
    for (int i = 0; i < 5; i++) {
        const double flown = std::fmod(190 * t + 0.37 * i * width, width) - 50;
        const double x = direction < 0 ? area.right() - flown : area.x + flown;
        const double y = area.y + spacing * (i + 0.5);
        line(c, white, 3,
             {{x, y + 2}, {x + 16 * direction, y - 5}, {x + 30 * direction, y + 7}, {x + 46 * direction, y}});
    }
}

}  // namespace tuft::vezazavo_vedu
