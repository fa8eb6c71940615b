#include "figures/internal/human_shapes.h"

#include <cmath>
#include <utility>

#include "art/shading.h"

namespace tuft::human {

Colour hair_colour(const HumanLook& look) {
    const Colour hair = HAIRS[look.hair_colour], skin = SKINS[look.skin];
    return is_dark(skin) && std::abs(luminance(hair) - luminance(skin)) < 0.03 ? mix(hair, "#26222B", 0.6) : hair;
}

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
    for (const double x : {-26.0, 26.0}) line(c, outline_colour(CHAIR, 0.35), 1.2, {{x, -90}, {x, -40}});
    for (const Vec2 p : {Vec2{-39, -74}, {0, -80}, {39, -74}, {-39, -54}, {39, -54}}) fill_disc(c, outline_colour(CHAIR, 0.3), {p.x, p.y}, 1.8);
}

// ---- head ----

void face_path(Ctx& c) { c.ellipse(0, 1, 19.5, 22, 0, 0, TAU); }

// One quadratic curve of an outline.
struct Bend {
    Vec2 over, to;
};
static void bends(Ctx& c, std::span<const Bend> way) {
    for (const Bend& b : way) c.quadraticCurveTo(b.over.x, b.over.y, b.to.x, b.to.y);
}
// The same on both sides: down the right one from `top` to the middle, and back up the left one.
static void mirrored_bends(Ctx& c, Vec2 top, std::span<const Bend> way) {
    bends(c, way);
    for (size_t i = way.size(); i-- > 0;) {
        const Vec2 to = i ? way[i - 1].to : top;
        c.quadraticCurveTo(-way[i].over.x, way[i].over.y, -to.x, to.y);
    }
    c.closePath();
}

void beard_path(Ctx& c, Hair hair) {
    Bend way[] = {{{3, 9.4}, {5.6, 10.8}},  {{10, 11}, {11.6, 14.4}}, {{17, 11}, {16.4, -7}}, {{18, -8}, {19.4, -7}},
                  {{21.6, 14}, {15, 20.4}}, {{12, 25.6}, {6.5, 25.4}}, {{3.4, 28.8}, {0, 27.4}}};
    if (hair == Hair::buzz) way[2] = {{16.4, 11}, {18.2, -3}}, way[3] = {{18.5, -3.6}, {18.8, -3}}, way[4] = {{21, 14}, {15, 20.4}};
    c.moveTo(0, 11.4);
    mirrored_bends(c, {0, 11.4}, way);
}

void beard_side_path(Ctx& c, Hair hair) {
    Bend way[] = {{{16, 9}, {14, 11}},   {{9.6, 11.4}, {8, 15}},    {{1.6, 13}, {1, -10}},  {{-1, -10.6}, {-3, -10}},
                  {{-2, 4}, {-5, 9}},    {{-8, 9.6}, {-11, 8}},     {{-10, 16}, {-4, 19}},  {{1.4, 25.4}, {8, 24.4}},
                  {{12.6, 27.4}, {17, 23}}, {{21.4, 18}, {20, 10.6}}};
    if (hair == Hair::buzz) way[2] = {{2, 13}, {0.6, 1}}, way[3] = {{-0.4, 0}, {-1.4, 1}}, way[4] = {{-2, 6}, {-5, 9}};
    c.moveTo(20, 10.6);
    bends(c, way);
    c.closePath();
}

void moustache_path(Ctx& c) {
    static constexpr Bend WAY[] = {{{5.6, 8.4}, {9.6, 13}}, {{4, 15}, {0, 12.4}}};
    c.moveTo(0, 10.8);
    mirrored_bends(c, {0, 10.8}, WAY);
}

// The crown; the front hair's rim is the same, so that only one is seen.
static void crown(Ctx& c) { c.arc(0, -2, 24, PI, TAU); }

void bob_shell_path(Ctx& c) {
    static constexpr Bend WAY[] = {{{25.5, 10}, {22, 21}}, {{17.5, 20.4}, {14.6, 18}}, {{13, 21.6}, {9, 23}}, {{6, 22.4}, {4.4, 20.4}}, {{3, 22.6}, {0, 23}}};
    crown(c);
    mirrored_bends(c, {24, -2}, WAY);
}

void long_shell_path(Ctx& c) {
    static constexpr Bend WAY[] = {{{25, 14}, {26, 24}}, {{26.4, 32}, {23, 37}}, {{18, 35.6}, {15.4, 32.4}}, {{14, 37.6}, {9.6, 40.4}},
                                   {{6, 38.4}, {4.6, 35.6}}, {{3, 39}, {0, 40}}};
    crown(c);
    mirrored_bends(c, {24, -2}, WAY);
}

std::vector<Curl> curly_ring(double lowest) {
    std::vector<Curl> ring;
    for (int i = 0; i <= 10; i++) {
        const double angle = 0.75 * PI + i * PI / 7;
        if (const Vec2 at{21 * std::cos(angle), 21 * std::sin(angle)}; at.y <= lowest) ring.push_back({at, 8});
    }
    return ring;
}

void curls(Ctx& c, std::span<const Curl> which, Colour hair) {
    const auto path = [=](Ctx& c) {
        for (const Curl& curl : which) {
            c.moveTo(curl.at.x + curl.r, curl.at.y);
            c.arc(curl.at.x, curl.at.y, curl.r, 0, TAU);
        }
    };
    const auto kept = c.scoped_save();
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(hair);
    c.lineWidth *= 2;
    c.stroke();
    shaded_part(c, path, hair, -30, 26, {.pattern = [&](Ctx& c) {
        c.strokeStyle = outline_colour(hair).with_alpha(0.4f);
        c.lineWidth = 1.2;
        for (const Curl& curl : which) {
            const double angle = curl.at.x + curl.at.y;
            c.beginPath();
            c.arc(curl.at.x, curl.at.y, 0.5 * curl.r, angle, angle + 1.3 * PI);
            c.stroke();
        }
    }, .outlined = false});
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

// Down the side of the face, over the upper half of the ear: to the jaw, or onto the shoulder.
void framing_hair_path(Ctx& c, bool is_long) {
    static constexpr Bend FOREHEAD[] = {
        {{15.6, -5}, {13, -9.6}}, {{11.6, -6.6}, {8, -6.4}}, {{5.6, -8}, {5.2, -11}}, {{3.4, -7}, {-1, -6.2}},
        {{-3.6, -8.4}, {-4, -11.4}}, {{-6, -8}, {-10, -7.6}}, {{-11.6, -9}, {-11.8, -11.6}}, {{-13, -7}, {-15.8, -4}}};
    static constexpr Bend RIGHT[] = {{{24, 4.4}, {20.6, 6.6}}, {{20, 14}, {15, 19.6}}, {{16.4, 10}, {15.8, 2}}},
                          LONG_RIGHT[] = {{{24, 4.4}, {21.4, 7}}, {{25, 22}, {18.4, 34}}, {{19.6, 22}, {15.8, 2}}},
                          LEFT[] = {{{-15.6, 2}, {-15.8, 4}}, {{-16.4, 11}, {-14.6, 20.4}}, {{-20, 15}, {-20.6, 6.6}}, {{-24, 4.4}, {-24, -2}}},
                          LONG_LEFT[] = {{{-15.6, 2}, {-15.8, 4}}, {{-19.6, 22}, {-17.4, 31}}, {{-25, 22}, {-21.4, 7}}, {{-24, 4.4}, {-24, -2}}};
    crown(c);
    bends(c, is_long ? LONG_RIGHT : RIGHT);
    bends(c, FOREHEAD);
    bends(c, is_long ? LONG_LEFT : LEFT);
    c.closePath();
}

void framing_hair_side_path(Ctx& c, bool is_long) {
    static constexpr Bend BOB[] = {{{-25.4, 13}, {-23, 21}}, {{-19.4, 20.4}, {-17.6, 18.2}}, {{-15, 22.4}, {-11, 22.8}}, {{-8.4, 21.4}, {-7.4, 18.8}}},
                          LONG[] = {{{-25, 18}, {-25.4, 26}}, {{-25, 33}, {-21, 37.6}}, {{-18.6, 36}, {-17.6, 33}}, {{-14, 38}, {-9.4, 37}},
                                    {{-8.6, 28}, {-7.4, 18.8}}},
                          FRONT[] = {{{-4, 21.6}, {0.6, 21}}, {{4, 11}, {2.8, 2}}, {{3, -4}, {5, -9.6}}, {{6.6, -6.4}, {10, -6.4}},
                                     {{11.4, -8}, {11.6, -10.4}}, {{13.6, -7}, {17, -6.6}}, {{18.4, -7.2}, {18.4, -9}}};
    c.moveTo(18.4, -9);
    c.bezierCurveTo(16, -20, 8, -25.6, -3, -25.6);
    c.bezierCurveTo(-17, -25.6, -26, -14, -25.6, 2);
    bends(c, is_long ? std::span<const Bend>(LONG) : std::span<const Bend>(BOB));
    bends(c, FRONT);
    c.closePath();
}

void buzz_cut(Ctx& c, View from, Colour hair) {
    static constexpr Bend FRONT[] = {{{18, 0}, {17, -8}}, {{12, -13}, {6, -12}}, {{0, -10.4}, {-6, -12}}, {{-12, -13}, {-17, -8}}, {{-18, 0}, {-24, 0}}},
                          ASIDE[] = {{{16, -14}, {9, -11.4}}, {{2, -9}, {2, 2}}, {{1.6, 5}, {-0.4, 5}}, {{-2.4, 5}, {-2, -1}}, {{-6, -7}, {-11, -2}},
                                     {{-13, 4}, {-11, 12}}, {{-17, 14}, {-24, 10}}},
                          BEHIND[] = {{{17, 8}, {9, 16}}, {{0, 18}, {-9, 16}}, {{-17, 8}, {-24, 4}}};
    static constexpr std::span<const Bend> EDGES[] = {FRONT, ASIDE, BEHIND};
    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(-24, -30);
    c.lineTo(24, -30);
    c.lineTo(24, from == View::side ? -13 : from == View::behind ? 4 : 0);
    bends(c, EDGES[int(from)]);
    c.closePath();
    c.clip();
    c.fillStyle = hair.with_alpha(0.7f);
    c.fillRect(-24, -30, 48, 60);
    c.fillStyle = mix(hair, INK, 0.5).with_alpha(0.5f);
    for (int row = 0; row < 14; row++)
        for (double x = row % 2 ? -20 : -18.3; x < 22; x += 3.4) fill_disc(c, {x, -22.0 + 3 * row}, 0.55);
}

std::span<const Strand> fringe_strands(Hair hair) {
    static constexpr Strand FRAMING[] = {{{-7, -24}, {-12, -18}, {-11.8, -11}}, {{-1, -25}, {-4, -18}, {-4, -11}}, {{4, -25}, {5.4, -18}, {5.2, -11}},
                                         {{8, -23.4}, {13, -18}, {13, -9.4}}};
    static constexpr Strand SWEPT[] = {{{-16, -14}, {-6, -20}, {6, -10}}, {{2, -21}, {10, -18}, {16, -8}}};
    return frames_face(hair) ? std::span<const Strand>(FRAMING) : std::span<const Strand>(SWEPT);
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

void glasses(Ctx& c, Colour frame, double frame_width, double glint_width, bool temples) {
    for (const double side : {-1.0, 1.0}) {
        rounded_rect_path(c, 8 * side - 6.9, -3.6, 13.8, 13.6, 6.2);
        c.strokeStyle = frame;
        c.lineWidth = frame_width;
        c.stroke();
        if (temples) line(c, frame, frame_width, {{14.9 * side, 1}, {19 * side, 0}});
        line(c, "rgba(255,255,255,.85)", glint_width, {{13.2 * side, 1}, {12.8 * side, -1}, {11.2 * side, -1.8}});
    }
    line(c, frame, frame_width, {{-1.1, 1.5}, {0, 0.4}, {1.1, 1.5}});
}

void brows(Ctx& c, Brows how, Colour colour, double width) {
    switch (how) {
        case Brows::relaxed:
            line(c, colour, width, {{-12, -5}, {-8, -8}, {-4, -6}});
            line(c, colour, width, {{4, -6}, {8, -8}, {12, -5}});
            break;
        case Brows::suspicious:
            line(c, colour, width, {{-12, -5}, {-4, -4}});
            line(c, colour, width, {{4, -7}, {12, -4}});
            break;
        case Brows::scolding:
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
        auto kept = c.scoped_save();
        c.translate(tip.x, tip.y);
        c.rotate(hang);
        c.beginPath();
        c.ellipse(0, 9, 3.5, 9, 0, 0, TAU);
        c.fillStyle = toy;
        c.strokeStyle = outline_colour(toy);
        c.lineWidth = 1.4;
        c.fill();
        c.stroke();
        hang += 0.6;
    }
}

void hearts(Ctx& c, double t, double hair) {
    const double alpha = c.globalAlpha;
    c.fillStyle = "#E0565B";
    for (int i = 0; i < 3; i++) {
        const double q = fraction(0.7 * t + i / 3.0);
        c.globalAlpha = alpha * (1 - q);
        heart(c, -18 + 18 * i, -140 - hair - 40 * q, 6);
    }
    c.globalAlpha = alpha;
}

}  // namespace tuft::human
