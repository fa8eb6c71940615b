#include "figures/inside/human_shapes.h"

#include <cmath>
#include <utility>

#include "art/parts.h"

namespace tuft::human {

// ---- body ----

void torso_path(Ctx& c) {
    c.moveTo(-10, -91);
    c.quadraticCurveTo(-27, -90, -28, -76);
    c.lineTo(-26, -34);
    c.quadraticCurveTo(-26, -26, -18, -26);
    c.lineTo(18, -26);
    c.quadraticCurveTo(26, -26, 26, -34);
    c.lineTo(28, -76);
    c.quadraticCurveTo(27, -90, 10, -91);
    c.closePath();
}

void torso_marks(Ctx& c, Colour top, double line_width) {
    line(c, mix(top, INK, 0.3), line_width, {{-26, -34}, {26, -34}});
    c.fillStyle = mix(top, "#ffffff", 0.35);
    c.beginPath();
    c.ellipse(0, -91, 12, 6, 0, 0, PI);
    c.fill();
    const Colour fold = mix(top, INK, 0.25).with_alpha(0.35f);
    for (const double side : {-1.0, 1.0}) line(c, fold, line_width, {{12 * side, -80}, {18 * side, -60}, {16 * side, -40}});
}

void chair_back_marks(Ctx& c) {
    for (const double x : {-26.0, 26.0}) line(c, outline(CHAIR, 0.35), 1.2, {{x, -90}, {x, -40}});
    for (const Vec2 p : {Vec2{-39, -74}, {0, -80}, {39, -74}, {-39, -54}, {39, -54}}) fill_disc(c, outline(CHAIR, 0.3), {p.x, p.y}, 1.8);
}

// ---- head ----

void face_path(Ctx& c) { c.ellipse(0, 1, 19.5, 22, 0, 0, TAU); }

void beard(Ctx& c, Colour hair, Colour skin) {
    c.fillStyle = hair;
    c.beginPath();
    c.moveTo(-20, 2);
    c.quadraticCurveTo(-17, 11, -9, 10.5);
    c.quadraticCurveTo(0, 7.5, 9, 10.5);
    c.quadraticCurveTo(17, 11, 20, 2);
    c.lineTo(20, 30);
    c.lineTo(-20, 30);
    c.closePath();
    c.fill();
    fill_oval(c, skin, {0, 12.5}, 6.5, 3.6);
}

void moustache_path(Ctx& c) {
    c.moveTo(0, 10.6);
    c.quadraticCurveTo(-6, 9, -9, 12.5);
    c.quadraticCurveTo(-4, 12.6, 0, 11.6);
    c.quadraticCurveTo(4, 12.6, 9, 12.5);
    c.quadraticCurveTo(6, 9, 0, 10.6);
    c.closePath();
}

void bob_shell_path(Ctx& c) {
    c.arc(0, -2, 24, PI, TAU);
    c.lineTo(24, 12);
    c.quadraticCurveTo(24, 22, 16, 22);
    c.lineTo(-16, 22);
    c.quadraticCurveTo(-24, 22, -24, 12);
    c.closePath();
}

void long_shell_path(Ctx& c) {
    c.arc(0, -2, 24.5, PI, TAU);
    c.bezierCurveTo(27, 16, 24, 36, 27, 46);
    c.quadraticCurveTo(22, 52, 14, 50);
    c.lineTo(-14, 50);
    c.quadraticCurveTo(-22, 52, -27, 46);
    c.bezierCurveTo(-24, 36, -27, 16, -24.5, -2);
    c.closePath();
}

void curly_ring_path(Ctx& c) {
    for (int i = 0; i <= 10; i++) {
        const double angle = 0.75 * PI + i * PI / 7, x = 21 * std::cos(angle), y = 21 * std::sin(angle);
        c.moveTo(x + 8, y);
        c.arc(x, y, 8, 0, TAU);
    }
}

void ponytail_path(Ctx& c) {
    c.moveTo(0, 0);
    c.bezierCurveTo(12, 4, 14, 22, 6, 30);
    c.bezierCurveTo(2, 22, -6, 10, 0, 0);
    c.closePath();
}

void swept_fringe_path(Ctx& c) {
    c.arc(0, -1, 22.5, PI, TAU);
    c.quadraticCurveTo(18, -14, 6, -9);
    c.quadraticCurveTo(-4, -17, -14, -8);
    c.quadraticCurveTo(-19, -4, -22.5, -1);
    c.closePath();
}

void bob_fringe_path(Ctx& c) {
    c.arc(0, -1, 22.5, PI, TAU);
    c.lineTo(21, -3);
    c.quadraticCurveTo(0, -8, -21, -3);
    c.closePath();
}

void buzz_cap(Ctx& c, Colour hair, double stubble) {
    auto kept = c.scope();
    c.beginPath();
    face_path(c);
    c.clip();
    c.fillStyle = hair.with_alpha(0.55f);
    c.beginPath();
    c.ellipse(0, -6, 21, 16, 0, PI, TAU);
    c.quadraticCurveTo(10, -12, 0, -11);
    c.quadraticCurveTo(-10, -12, -21, -6);
    c.fill();
    c.fillStyle = INK.with_alpha(0.25f);
    for (int i = 0; i < 40; i++) c.fillRect(-16 + 37 * i % 32, -19 + 13 * i % 10, stubble, stubble);
}

std::span<const Strand> fringe_strands(Hair hair) {
    static constexpr Strand BOB[] = {{{-12, -20}, {-11, -12}, {-10, -5}}, {{0, -22}, {0, -14}, {0, -7}}, {{12, -20}, {11, -12}, {10, -5}}};
    static constexpr Strand SWEPT[] = {{{-16, -14}, {-6, -20}, {6, -10}}, {{2, -21}, {10, -18}, {16, -8}}};
    return hair == Hair::bob ? std::span<const Strand>(BOB) : std::span<const Strand>(SWEPT);
}

void strands(Ctx& c, std::span<const Strand> which, Colour colour, double width) {
    for (const Strand& s : which) line(c, colour.with_alpha(0.45f), width, {s.from, s.over, s.to});
}

void fringe_shine(Ctx& c, double width) {
    const Paint before = std::exchange(c.strokeStyle, Colour("rgba(255,255,255,.35)"));
    const double width_before = std::exchange(c.lineWidth, width);
    c.beginPath();
    c.arc(0, -2, 15, 1.2 * PI, 1.5 * PI);
    c.stroke();
    c.strokeStyle = before;
    c.lineWidth = width_before;
}

void iris(Ctx& c, double x, double y) {
    CanvasGradient colour = c.createRadialGradient(x, y + 2.4, 0.3, x, y + 0.6, 4.945);
    colour.addColorStop(0, mix(IRIS, "#ffffff", 0.5));
    colour.addColorStop(0.55, IRIS);
    colour.addColorStop(1, mix(IRIS, INK, 0.45));
    c.fillStyle = colour;
    c.beginPath();
    c.ellipse(x, y, 4.3, 4.816, 0, 0, TAU);
    c.fill();
    fill_oval(c, INK, {x, y + 0.2}, 2.365, 2.666);
    fill_disc(c, "#ffffff", {x - 1.3, y - 1.6}, 1.45);
    fill_disc(c, "#ffffff", {x + 1.5, y + 1.6}, 0.65);
}

void glasses(Ctx& c, double frame_width, double glint_width) {
    for (const double x : {-8.0, 8.0}) {
        rr(c, x - 6.8, -2.2, 13.6, 11, 4.5);
        c.fillStyle = "rgba(190,225,255,.18)";
        c.fill();
        c.strokeStyle = INK;
        c.lineWidth = frame_width;
        c.stroke();
    }
    line(c, INK, frame_width, {{-1.2, 1.5}, {0, 0}, {1.2, 1.5}});
    line(c, INK, frame_width, {{-14.8, 1}, {-19, 0}});
    line(c, INK, frame_width, {{14.8, 1}, {19, 0}});
    for (const double x : {-8.0, 8.0}) line(c, "rgba(255,255,255,.7)", glint_width, {{x - 3.5, 6}, {x - 1, 0}});
}

void brows(Ctx& c, Brows how, Colour colour, double width) {
    switch (how) {
        case Brows::soft:
            line(c, colour, width, {{-12, -5}, {-8, -8}, {-4, -6}});
            line(c, colour, width, {{4, -6}, {8, -8}, {12, -5}});
            break;
        case Brows::warn:
            line(c, colour, width, {{-12, -5}, {-4, -4}});
            line(c, colour, width, {{4, -7}, {12, -4}});
            break;
        case Brows::scold:
            line(c, colour, width, {{-12, -6}, {-4, -3}});
            line(c, colour, width, {{4, -3}, {12, -6}});
            break;
    }
}

// ---- what floats and dangles ----

void wand_string(Ctx& c, Vec2 top, Vec2 tip, double t) {
    line(c, WAND, 1.4, {top, {(top.x + tip.x) / 2, std::min(top.y, tip.y) - 10}, tip});
    double hang = -0.6 + 0.3 * std::sin(9 * t);
    for (const Colour toy : TOYS) {
        auto kept = c.scope();
        c.translate(tip.x, tip.y);
        c.rotate(hang);
        c.beginPath();
        c.ellipse(0, 9, 3.5, 9, 0, 0, TAU);
        c.fillStyle = toy;
        c.strokeStyle = outline(toy);
        c.lineWidth = 1.4;
        c.fill();
        c.stroke();
        hang += 0.6;
    }
}

void hearts(Ctx& c, double t) {
    const double alpha = c.globalAlpha;
    c.fillStyle = "#E0565B";
    for (int i = 0; i < 3; i++) {
        const double way = 0.7 * t + i / 3.0, q = way - std::floor(way);
        c.globalAlpha = alpha * (1 - q);
        heart(c, -18 + 18 * i, -140 - 40 * q, 6);
    }
    c.globalAlpha = alpha;
}

}  // namespace tuft::human
