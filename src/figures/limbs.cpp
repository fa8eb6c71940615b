#include "figures/limbs.h"

#include <algorithm>

#include "art/light.h"

namespace tuft {

static uint64_t key_of(Colour colour) { return hash_of(colour.r, colour.g, colour.b); }

// Shapes that join are lined first and filled afterwards: then no line shows where one grows out of the other.
static void rim(Ctx& c, DrawFunctionRef path, Colour fill, double width) {
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(fill);
    c.lineWidth = 2 * width;
    c.stroke();
}
static void body(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, DrawFunctionRef pattern = {}) {
    shaded_part(c, path, fill, y0, y1, {.pattern = pattern, .outlined = false});
}
static void part(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, double line_width) {
    rim(c, path, fill, line_width);
    body(c, path, fill, y0, y1);
}

static constexpr Colour WARM = "#9A4A50", BLUSH = "#F49AA2";

// What lies under a duvet's hem.
static void ankle_shade(Ctx& c) {
    c.fillStyle = vertical_gradient(-12, 12, {{0, shadow_colour(0.38)}, {1, shadow_colour(0)}});
    c.fillRect(-30, -14, 60, 26);
}

// ---- feet

static void foot_path(Ctx& c) {
    c.moveTo(-12.5, -14);
    c.bezierCurveTo(-14, 2, -20.5, 8, -20, 19);
    c.bezierCurveTo(-19.5, 27, -9, 30.5, 1, 30.5);
    c.bezierCurveTo(12, 30.5, 20, 28, 19.5, 18);
    c.bezierCurveTo(19, 8, 13.5, 2, 13.5, -14);
    c.closePath();
}

struct Toe {
    double x, y, length, width, splay;
};
static constexpr Toe TOES[] = {{12, 26, 16, 14.5, -0.1}, {0.6, 27, 13, 10.4, 0.04}, {-7.2, 26, 11.4, 9.4, 0.16}, {-13.6, 23, 10, 8.4, 0.32}, {-18.4, 18.5, 8.6, 7.4, 0.55}};

static void paint_toe(Ctx& c, Colour skin, double length, double width) {
    const double w = width / 2;
    part(c, [=](Ctx& c) {
        c.moveTo(-0.8 * w, -5);
        c.bezierCurveTo(-1.25 * w, 0.5 * length, -1.1 * w, length, 0, length);
        c.bezierCurveTo(1.1 * w, length, 1.25 * w, 0.5 * length, 0.8 * w, -5);
        c.closePath();
    }, skin, -2, length, 1.7);
    fill_oval(c, mix(skin, "#FFF6EC", 0.5), {0, length - 0.8 * w}, 0.5 * w, 0.4 * w);
}

static void enter_foot(Ctx& c, Vec2 ankle, double size, int side, const FootPose& look) {
    c.translate(ankle.x, ankle.y);
    c.scale(side * size, size * (1 + 0.04 * look.bend - 0.07 * look.toe_curl));
    c.rotate(0.06 + 0.06 * look.bend);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
}

void draw_foot(Ctx& c, Colour skin, Vec2 ankle, double size, int side, const FootPose& look) {
    const auto kept = c.scoped_save();
    enter_foot(c, ankle, size, side, look);
    draw_cached(c, hash_of("foot's line", key_of(skin)), [&] { rim(c, foot_path, skin, 1.8); });
    for (int i = 4; i >= 0; i--) {
        const Toe& toe = TOES[i];
        double curl = look.toe_curl, sway = 0;
        if (look.wiggle_phase) {
            curl += 0.28 + 0.36 * std::sin(*look.wiggle_phase - 0.85 * i);
            sway = 0.07 * std::sin(0.6 * *look.wiggle_phase + 1.3 * i);
        }
        curl = std::clamp(curl, 0.0, 1.0);
        const auto place = c.scoped_save();
        c.translate(toe.x, toe.y);
        c.rotate(toe.splay + sway);
        const double step = snapped(curl, 0.1);
        // The placing makes up for what the steps leave out.
        const auto length = [&](double curled) { return toe.length * (1 - 0.38 * curled); };
        c.scale(1, length(curl) / length(step));
        draw_cached(c, hash_of("toe", key_of(skin), i, step), [&] { paint_toe(c, skin, length(step), toe.width * (1 + 0.08 * step)); });
    }
    draw_cached(c, hash_of("foot", key_of(skin)), [&] {
        body(c, foot_path, skin, -9, 31, [&](Ctx& c) {
            light_spot(c, {0, 26}, 18, 10, BLUSH, 0.5);
            fill_oval(c, "rgba(255,250,240,.28)", {-3, 8}, 6, 11, 0.15);
            ankle_shade(c);
        });
    });
}

static void sock_path(Ctx& c) {
    c.moveTo(-12.5, -14);
    c.bezierCurveTo(-13, 0, -20, 6, -20.5, 17);
    c.bezierCurveTo(-21, 27, -14, 32, -6, 35);
    c.bezierCurveTo(2, 38, 6, 42.5, 12, 42);
    c.bezierCurveTo(20, 41, 21.5, 32, 20.5, 21);
    c.bezierCurveTo(19.5, 9, 13.5, 2, 13.5, -14);
    c.closePath();
}

void draw_sock(Ctx& c, Vec2 ankle, double size, int side, const FootPose& look) {
    constexpr Colour WOOL = "#E0676C", STRIPE = "#FFF6EC";
    const auto kept = c.scoped_save();
    enter_foot(c, ankle, size, side, look);
    draw_cached(c, hash_of("striped sock"), [&] {
        rim(c, sock_path, WOOL, 1.6);
        body(c, sock_path, WOOL, -10, 42, [&](Ctx& c) {
            for (const double y : {-4.0, 5.0, 14.0}) line(c, STRIPE, 4, {{-26, y}, {0, y + 4}, {26, y + 2}});
            c.fillStyle = STRIPE;  // toes and heel
            c.beginPath();
            c.moveTo(-30, 21);
            c.quadraticCurveTo(0, 24, 30, 29);
            c.lineTo(30, 60);
            c.lineTo(-30, 60);
            c.fill();
            line(c, shadow_colour(0.3), 1.4, {{-30, 21}, {0, 24}, {30, 29}});
            ankle_shade(c);
        });
    });
}

// ---- hands

struct Finger {
    double x, y, length, width;
};
static constexpr Finger FINGERS[] = {{6.8, 12.4, 11.4, 6.2}, {2.3, 13.2, 12.8, 6.4}, {-2.3, 13, 12, 6.2}, {-6.8, 12, 9.6, 5.6}};

static void paint_hand(Ctx& c, Colour skin, double open, double curl) {
    const auto palm = [](Ctx& c) { c.roundRect(-9.6, -2, 19.2, 17.8, 7.5); };
    const auto tubed = [&](const Curve& along, double w0, double w1) {
        part(c, [=](Ctx& c) { tube_path(c, along, w0, w1); }, skin, std::min(along.start.y, along.end.y) - 2, std::max(along.start.y, along.end.y) + 4, 1.35);
    };
    const auto toward = [](double angle) { return Vec2{std::sin(angle), std::cos(angle)}; };

    rim(c, palm, skin, 1.45);
    for (int i = 3; i >= 0; i--) {
        const Finger& f = FINGERS[i];
        const Vec2 root = {f.x, f.y};
        const double spread = f.x / 7 * (0.05 + 0.24 * open), length = f.length * (1 - 0.55 * curl), bend = 0.9 * curl;
        const Vec2 middle = root + toward(spread) * (0.5 * length), tip = middle + toward(spread + bend) * (0.5 * length);
        tubed({root, root + toward(spread) * (0.3 * length), middle + toward(spread + bend / 2) * (0.15 * length), tip}, f.width, 0.94 * f.width);
        if (curl >= 0.65) continue;  // a fist hides the nails
        fill_oval(c, mix(skin, "#FFF6EC", 0.5).with_alpha(float(0.85 * (1 - curl))), tip, 0.29 * f.width, 0.34 * f.width, -spread - 0.7 * bend);
    }
    body(c, palm, skin, -2, 16, [&](Ctx& c) {
        fill_oval(c, "rgba(255,250,240,.3)", {-2, 5}, 5, 4);
        for (const double x : {-5.0, 0.0, 5.0}) line(c, WARM.with_alpha(0.22f), 1, {{x - 1.6, 11.5 + 1.5 * curl}, {x, 12.4 + 1.5 * curl}, {x + 1.6, 11.5 + 1.5 * curl}});
    });
    const double out = -0.55 - 0.35 * open + 1.25 * curl, length = 10.5 * (1 - 0.18 * curl);
    const Vec2 root = {8, 3.5};
    const auto thumb = [&](double angle) { return Vec2{-std::sin(angle), std::cos(angle)}; };
    tubed({root, root + thumb(out) * (0.35 * length), root + thumb(out - 0.2 * curl) * (0.7 * length), root + thumb(out) * length}, 7.4, 6.4);
    fill_oval(c, skin, {6.2, 3.2}, 3.6, 4.2);  // no seam at its root
}

void draw_hand(Ctx& c, Colour skin, Vec2 wrist, double size, const HandPose& look) {
    const auto kept = c.scoped_save();
    c.translate(wrist.x, wrist.y);
    c.rotate(look.angle);
    c.scale(size);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    const double open = snapped(look.finger_spread, 0.1), curl = snapped(look.finger_curl, 0.1);
    draw_cached(c, hash_of("hand", key_of(skin), open, curl), [&] { paint_hand(c, skin, open, curl); });
}

// ---- arms

Arm arm_reaching(Vec2 shoulder, Vec2 wrist, double upper, double fore, int turn) {
    const Vec2 way = wrist - shoulder;
    const double far = std::clamp(way.length(), std::abs(upper - fore) + 1, upper + fore - 0.01);
    const double bend = std::acos(std::clamp((upper * upper + far * far - fore * fore) / (2 * upper * far), -1.0, 1.0));
    const double angle = std::atan2(way.y, way.x) + turn * bend;
    const Vec2 elbow = shoulder + Vec2{std::cos(angle), std::sin(angle)} * upper, rest = wrist - elbow;
    return {shoulder, elbow, elbow + rest * (fore / std::max(1e-9, rest.length()))};
}

void draw_sleeve(Ctx& c, Colour top, const Arm& arm, double size) {
    const Colour wool = mix(top, INK, 0.08);
    const auto kept = c.scoped_save();
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    const auto limb = [](Vec2 a, Vec2 b, double w0, double w1) {
        return [=, along = Curve{a, a + (b - a) * (1 / 3.0), a + (b - a) * (2 / 3.0), b}](Ctx& c) { tube_path(c, along, w0, w1, true); };
    };
    const DrawFunction upper = limb(arm.shoulder, arm.elbow, 21 * size, 18.5 * size), fore = limb(arm.elbow, arm.wrist, 18 * size, 15.5 * size);
    rim(c, upper, wool, 1.7);
    rim(c, fore, wool, 1.7);
    body(c, upper, wool, std::min(arm.shoulder.y, arm.elbow.y) - 10, std::max(arm.shoulder.y, arm.elbow.y) + 10);
    body(c, fore, wool, std::min(arm.elbow.y, arm.wrist.y) - 9, std::max(arm.elbow.y, arm.wrist.y) + 9);

    const auto unit = [](Vec2 v) { return v * (1 / std::max(1e-9, v.length())); };
    const Vec2 inward = unit(arm.shoulder - arm.elbow) + unit(arm.wrist - arm.elbow);
    if (inward.length() > 0.15) {  // folds where it is bent
        const Vec2 in = unit(inward) * size, across = {-in.y, in.x};
        for (const double deep : {3.5, 7.0})
            line(c, outline_colour(wool).with_alpha(0.5f), 1.2,
                 {arm.elbow + in * deep - across * 4, arm.elbow + in * (deep + 2), arm.elbow + in * deep + across * 4});
    }
}

void draw_hand_and_cuff(Ctx& c, Colour skin, Colour top, const Arm& arm, double size, const HandPose& look) {
    const Vec2 along = arm.wrist - arm.elbow;
    const double angle = std::atan2(along.y, along.x);
    draw_hand(c, skin, arm.wrist + Vec2{std::cos(angle), std::sin(angle)} * (2 * size), 1.22 * size, look);
    const auto kept = c.scoped_save();
    c.translate(arm.wrist.x, arm.wrist.y);
    c.rotate(angle - PI / 2);
    c.scale(size);
    draw_cached(c, hash_of("cuff", key_of(top)), [&] { part(c, [](Ctx& c) { c.roundRect(-10, -5, 20, 8, 4); }, mix(top, "#FFF6EC", 0.25), -5, 3, 1.5); });
}

}  // namespace tuft
