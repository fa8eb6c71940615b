// The garden in the rain, as one sees it through a window: large soft shapes.
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double LAWN = 446;

// An oval that fades toward its edge.
static void soft(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(1, ry / rx);
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    fade.addColorStop(0, colour.with_alpha(float(alpha)));
    fade.addColorStop(0.6, colour.with_alpha(float(0.8 * alpha)));
    fade.addColorStop(1, colour.with_alpha(0));
    c.fillStyle = fade;
    fill_disc(c, {0, 0}, rx);
}

static void paint_far(Ctx& c) {
    struct Puff { Vec2 at; double rx, ry; Colour colour = "#E9EEF7"; };
    for (const Puff& cloud : {Puff{{96, 112}, 74, 26}, {{232, 148}, 92, 30}, {{330, 102}, 70, 24}}) soft(c, cloud.at, cloud.rx, cloud.ry, cloud.colour, 0.8);
    for (const Puff& tree : {Puff{{62, 322}, 74, 92, "#6DAA85"}, {{150, 340}, 62, 70, "#83B991"}, {{236, 326}, 70, 84, "#74AE8E"},
                             {{340, 336}, 66, 78, "#7BB488"}}) {
        soft(c, tree.at, tree.rx, tree.ry, tree.colour, 0.92);
        soft(c, tree.at - Vec2{0.25 * tree.rx, 0.3 * tree.ry}, 0.5 * tree.rx, 0.45 * tree.ry, "#B4DBAE", 0.5);
    }
}

// The neighbours' house behind its fence.
static void paint_house(Ctx& c) {
    const auto kept = c.scoped_save();
    c.blur = 2.5;
    c.fillStyle = "#F0CFB4";
    c.fillRect(234, 318, 104, 120);
    c.fillStyle = "#CF7A72";
    c.beginPath();
    polyline_path(c, {{218, 322}, {286, 262}, {354, 322}});
    c.fill();
    c.fillStyle = "#C98A6A";
    c.fillRect(312, 262, 14, 40);
    c.fillStyle = "#FFE3A0";
    c.fillRect(250, 342, 30, 30);
    c.fillStyle = "#B97F6E";
    c.fillRect(298, 362, 26, 76);
    c.fillStyle = "#F2E9E0";
    for (double x = PANE.x - 6; x < PANE.right() + 8; x += 19) fill_box(c, {x, 392, 15, 62}, 5);
    for (const double y : {404.0, 432.0}) c.fillRect(PANE.x - 6, y, PANE.w + 12, 6);
}

static void paint_lawn(Ctx& c) {
    c.fillStyle = vertical_gradient(LAWN, PANE.bottom(), {{0, "#93C48F"}, {1, "#72B07E"}});
    c.fillRect(PANE.x - 8, LAWN, PANE.w + 16, PANE.bottom() + 8 - LAWN);
    for (const auto& [x, rx] : {std::pair{70, 86}, {206, 100}, {344, 84}}) soft(c, {double(x), 462}, rx, 30, "#5F9F74", 0.9);
    static constexpr Colour PETALS[] = {"#F4B3B0", "#FFD97A", "#E3D3EE", "#FFF6EC"};
    Mulberry32 chance{5};
    for (int i = 0; i < 34; i++) {
        const double x = PANE.x + chance() * PANE.w, y = 452 + chance() * 40, rx = 7 + chance() * 6, ry = 6 + chance() * 4;
        soft(c, {x, y}, rx, ry, PETALS[i % 4], 0.9);
    }
    const auto kept = c.scoped_save();
    c.blur = 2;
    c.fillStyle = "#E6D3B4";
    c.beginPath();
    c.moveTo(206, PANE.bottom() + 8);
    c.quadraticCurveTo(226, 560, 252, 500);
    c.lineTo(276, 500);
    c.quadraticCurveTo(282, 560, 320, PANE.bottom() + 8);
    c.fill();
    c.fillStyle = "#C4DCEA";
    fill_oval(c, {262, 574}, 26, 6);
    fill_oval(c, {264, 530}, 13, 3.6);

    // A bath for birds.
    c.fillStyle = "#D3CBD6";
    fill_box(c, {104, 520, 14, 52}, 4);
    fill_oval(c, {111, 573}, 22, 6);
    fill_oval(c, {111, 517}, 38, 11);
    c.fillStyle = "#BBDCEE";
    fill_oval(c, {111, 514}, 31, 6.5);
}

// The lamp that hangs in the room is mirrored in the glass.
static void paint_mirrored(Ctx& c) {
    const auto kept = c.scoped_save();
    additive_glow(c, {308, 196}, 84, 84, "#FFD682", 0.13);
    c.globalAlpha = 0.45;
    c.blur = 1.2;
    line(c, "#C98A6A", 2, {{308, PANE.y - 8}, {308, 152}});
    c.fillStyle = "#FFE3A8";
    c.beginPath();
    c.moveTo(300, 152);
    c.lineTo(316, 152);
    c.quadraticCurveTo(320, 176, 338, 184);
    c.lineTo(278, 184);
    c.quadraticCurveTo(296, 176, 300, 152);
    c.fill();
    fill_disc(c, "#FFF6DC", {308, 188}, 7);
}

void paint_garden(Ctx& c) {
    c.fillStyle = vertical_gradient(PANE.y, PANE.bottom(), {{0, "#8FAFD4"}, {0.45f, "#BFD0E4"}, {0.62f, "#B9D4C4"}, {1, "#9CC6A6"}});
    c.fillRect(PANE.x - 8, PANE.y - 8, PANE.w + 16, PANE.h + 16);
    paint_far(c);
    paint_house(c);
    paint_lawn(c);
    paint_mirrored(c);
}

// ---- the rain

// Where a streak is follows from the time alone; each time it falls it comes down somewhere else.
void paint_rain(Ctx& c, const RaindropRun& run) {
    constexpr int STREAKS = 46;
    const double wide = PANE.w + 60, high = PANE.h + 60;
    const Vec2 lean = {0.12 / 20 * run.race.wind, 1};
    std::vector<Vec2> lines;
    for (int strength = 0; strength < 3; strength++) {
        lines.clear();
        for (int i = strength; i < STREAKS; i += 3) {
            const double own = fraction(0.618034 * i), fallen = (320 + 140 * own) * run.t / high + fraction(0.37 * i);
            const double length = 14 + 16 * fraction(0.7549 * i);
            const double x = fraction(0.5698 * i + 0.2887 * std::floor(fallen) + run.drift / wide) * wide;
            const Vec2 foot = {PANE.x - 30 + x, PANE.y - 30 + fraction(fallen) * high};
            lines.push_back(foot);
            lines.push_back(foot - lean * length);
        }
        c.stroke_segments(lines, Colour("#fff").with_alpha(0.3f + 0.1f * float(strength)), 1.3);
    }
}

void paint_wind(Ctx& c, const Rect& within, double t, double push) {
    const double way = push < 0 ? -1 : 1, wide = within.w + 100, apart = within.h / 5;
    const Colour white = Colour("#fff").with_alpha(float(0.9 * std::min(1.0, std::abs(push))));
    if (white.a < 0.03f) return;
    for (int i = 0; i < 5; i++) {
        const double x = std::fmod(190 * t + 0.37 * i * wide, wide) - 50, from = way < 0 ? within.right() - x : within.x + x;
        const double y = within.y + apart * (i + 0.5);
        line(c, white, 3, {{from, y + 2}, {from + 16 * way, y - 5}, {from + 30 * way, y + 7}, {from + 46 * way, y}});
    }
}

}  // namespace tuft::vezazavo_vedu
