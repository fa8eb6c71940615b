// The wand or the spring, and what hangs from it.
#include "base/hash.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr Colour WAND = "#B79BD0", KNOT = "#7A4A7E", WIRE = "#E3D3EE";

// ---- what hangs ----

static void draw_petal(Ctx& c, Colour colour) {
    const auto kept = c.scoped_save();
    c.fillStyle = colour;
    fill_oval(c, {0, 12}, 5.4, 11.5);
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 1.3;
    c.stroke();
    c.fillStyle = "rgba(255,250,240,.45)";
    fill_oval(c, {-1.8, 11}, 1.7, 7);
    c.strokeStyle = mix(colour, INK, 0.35).with_alpha(0.6f);
    c.lineWidth = 0.9;
    c.beginPath();
    c.moveTo(0, 2);
    c.lineTo(0, 21);
    c.stroke();
}

void draw_feather(Ctx& c, Vec2 knot, const std::array<Colour, 3>& colours, double t, double seed, double size, double glow_alpha) {
    const auto kept = c.scoped_save();
    c.translate(knot.x, knot.y);
    c.scale(size);
    if (glow_alpha > 0) additive_glow(c, {0, 10}, 24, 24, "#FFE9A8", 0.8 * glow_alpha);
    for (int i = 0; i < 3; i++) {
        const auto place = c.scoped_save();
        c.rotate(0.6 * (i - 1) + 0.3 * std::sin(9 * t + seed + i));
        const Colour colour = colours[size_t(i)];
        c.draw_cached_any_angle(hash_of("feather petal", colour.r, colour.g, colour.b),
                                [&] { draw_petal(c, colour); });
    }
    c.fillStyle = KNOT;
    fill_disc(c, {0, 0}, 3);
}

void draw_bell(Ctx& c, Vec2 crown, double turned, double ring) {
    const auto kept = c.scoped_save();
    c.translate(crown.x, crown.y);
    if (ring > 0) {
        const auto waves = c.scoped_save();
        c.globalAlpha *= ring;
        c.strokeStyle = PALETTE.rose_deep;
        c.lineWidth = 2.4;
        for (const double r : {16.0, 24.0})
            for (const double side : {0.0, PI}) {
                c.beginPath();
                c.arc(0, 9, r + 14 * (1 - ring), side - 0.6, side + 0.6);
                c.stroke();
            }
    }
    c.rotate(turned);
    c.draw_cached_any_angle(hash_of("feather bell"), [&] {
        cel_disc(c, {0, 18.5}, 3, "#C98A4E", 1.2);
        cel(c, [](Ctx& c) {
            c.moveTo(-10.5, 16);
            c.quadraticCurveTo(-7.5, 13, -7.5, 8);
            c.bezierCurveTo(-7.5, -2, 7.5, -2, 7.5, 8);
            c.quadraticCurveTo(7.5, 13, 10.5, 16);
            c.closePath();
        }, PALETTE.butter_deep, 0, 16, 1.6);
        cel_disc(c, {0, -0.5}, 2.4, PALETTE.butter, 1.2);
        const auto light = c.scoped_save();
        c.fillStyle = "rgba(255,250,240,.75)";
        fill_oval(c, {-3.4, 7}, 1.4, 3.6, 0.15);
    });
}

static void draw_string(Ctx& c, Vec2 tip, const Hanging& thing, bool held = false) {
    const double sag = (held ? 6 : 4) + 6 * std::abs(std::sin(thing.angle));
    c.strokeStyle = KNOT.with_alpha(0.75f);
    c.lineWidth = 1.5;
    c.beginPath();
    c.moveTo(tip.x, tip.y);
    c.quadraticCurveTo((tip.x + thing.at.x) / 2, std::max(tip.y, thing.at.y) + sag, thing.at.x, thing.at.y);
    c.stroke();
}

// ---- what holds it ----

static void draw_bead(Ctx& c, Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("feather bead"), [&] { cel_disc(c, {0, 0}, 4.2, PALETTE.butter, 1.3); });
}

static void draw_wand(Ctx& c, Vec2 tip) {
    c.beginPath();
    c.moveTo(HAND.x, HAND.y);
    c.lineTo(tip.x, tip.y);
    stroke_outlined(c, WAND, 4.2, 1.2);
    c.strokeStyle = "rgba(255,250,240,.65)";
    c.lineWidth = 1.2;
    c.beginPath();
    c.moveTo(HAND.x, HAND.y - 1.3);
    c.lineTo(tip.x, tip.y - 1.3);
    c.stroke();
}

static void draw_spring(Ctx& c, const Wand& wand) {
    const Vec2 foot = SPRING_FOOT, tip = wand.tip;
    const double lean = std::clamp(0.08 * (tip.x - foot.x), -10.0, 10.0);
    const Vec2 top = foot + Vec2{lean, -62};
    c.beginPath();
    c.moveTo(top.x, top.y);
    c.bezierCurveTo(top.x + lean, top.y - 60, tip.x + 0.15 * (foot.x - tip.x) - 0.06 * wand.velocity.x, tip.y + 40 - 0.04 * wand.velocity.y, tip.x, tip.y);
    stroke_outlined(c, WIRE, 2.6, 1.2);

    soft_shadow(c, foot.x, foot.y + 2, 34, 5, 0.2);
    c.beginPath();
    for (int i = 0; i < 7; i++) {
        const Vec2 at = foot + Vec2{lean * i / 7, -14.0 - 7 * i};
        c.moveTo(at.x - 11, at.y);
        c.bezierCurveTo(at.x - 9, at.y + 6, at.x + 10, at.y + 4, at.x + 11 + lean / 7, at.y - 3.5);
    }
    stroke_outlined(c, WIRE, 2.8, 1.2);
    cel(c, [&](Ctx& c) {
        c.moveTo(foot.x - 27, foot.y);
        c.bezierCurveTo(foot.x - 27, foot.y - 18, foot.x + 27, foot.y - 18, foot.x + 27, foot.y);
        c.closePath();
    }, PALETTE.rose_deep, foot.y - 14, foot.y, 1.7);
    c.fillStyle = "rgba(255,225,225,.6)";
    fill_oval(c, {foot.x - 9, foot.y - 8}, 7, 2, -0.2);
}

void draw_toy(Ctx& c, const FeatherRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 tip = run.wand.tip;
    if (run.is_spring) draw_spring(c, run.wand);
    else draw_wand(c, tip);
    draw_bead(c, tip);
    if (run.bell) draw_string(c, tip, *run.bell);
    for (const Feather& feather : run.feathers) draw_string(c, tip, feather, feather.is_in_mouth);
    if (run.bell) draw_bell(c, run.bell->at, -0.6 * run.bell->angle + 0.5 * run.bell->ring_glow * std::sin(40 * run.t), run.bell->ring_glow);
    for (const Feather& feather : run.feathers)
        if (!feather.is_in_mouth) draw_feather(c, feather.at, feather.colours(), run.t, feather.seed, 1.15, feather.glow);
}

void draw_hand(Ctx& c, Colour skin) {
    c.draw_cached(hash_of("feather hand", skin.r, skin.g, skin.b),
                  [&] { cel_oval(c, HAND, 7.5, 6.5, skin, 1.5, -0.3); });
}

}  // namespace tuft::devuvar_adevad
