// Draws the wand or the springy wire, and the feathers and the bell that hang from it.
#include "base/hash.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

static constexpr Colour WAND_COLOUR = "#B79BD0";
static constexpr Colour STRING_COLOUR = "#7A4A7E";
static constexpr Colour WIRE_COLOUR = "#E3D3EE";

// ---- feathers, bell and strings ----

// Draws one of a feather's three parts, which hangs down from (0, 0).
static void plume(Ctx& c, Colour colour) {
    const auto kept = c.scoped_save();
    c.fillStyle = colour;
    fill_oval(c, {0, 12}, 5.4, 11.5);
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 1.3;
    c.stroke();
    c.fillStyle = "rgba(255,250,240,.45)";
    fill_oval(c, {-1.8, 11}, 1.7, 7);
    // the shaft
    c.strokeStyle = mix(colour, INK, 0.35).with_alpha(0.6f);
    c.lineWidth = 0.9;
    c.beginPath();
    c.moveTo(0, 2);
    c.lineTo(0, 21);
    c.stroke();
}

void draw_feather(Ctx& c, Vec2 knot, const std::array<Colour, 3>& colours, const FeatherLook& look) {
    const auto kept = c.scoped_save();
    c.translate(knot.x, knot.y);
    c.scale(look.size);
    if (look.glow > 0) additive_glow(c, {0, 10}, 24, 24, "#FFE9A8", 0.8 * look.glow);
    for (int i = 0; i < 3; i++) {
        const auto kept_for_plume = c.scoped_save();
        const double spread = 0.6 * (i - 1);
        c.rotate(spread + 0.3 * std::sin(9 * look.t + look.seed + i));
        const Colour colour = colours[size_t(i)];
        c.draw_cached_any_angle(hash_of("feather petal", colour.r, colour.g, colour.b), [&] { plume(c, colour); });
    }
    c.fillStyle = STRING_COLOUR;
    fill_disc(c, {0, 0}, 3);
}

// Draws two arcs on each side of the bell. The arcs grow and fade while `ring_glow` falls from 1 to 0.
static void sound_waves(Ctx& c, double ring_glow) {
    const auto kept = c.scoped_save();
    c.globalAlpha *= ring_glow;
    c.strokeStyle = PALETTE.rose_deep;
    c.lineWidth = 2.4;
    for (const double radius : {16.0, 24.0})
        for (const double direction : {0.0, PI}) {
            c.beginPath();
            c.arc(0, 9, radius + 14 * (1 - ring_glow), direction - 0.6, direction + 0.6);
            c.stroke();
        }
}

void draw_bell(Ctx& c, Vec2 top, double angle, double ring_glow) {
    const auto kept = c.scoped_save();
    c.translate(top.x, top.y);
    if (ring_glow > 0) sound_waves(c, ring_glow);
    c.rotate(angle);
    c.draw_cached_any_angle(hash_of("feather bell"), [&] {
        cel_disc(c, {0, 18.5}, 3, "#C98A4E", 1.2);  // the clapper
        cel(c, [](Ctx& c) {
            c.moveTo(-10.5, 16);
            c.quadraticCurveTo(-7.5, 13, -7.5, 8);
            c.bezierCurveTo(-7.5, -2, 7.5, -2, 7.5, 8);
            c.quadraticCurveTo(7.5, 13, 10.5, 16);
            c.closePath();
        }, PALETTE.butter_deep, 0, 16, 1.6);
        cel_disc(c, {0, -0.5}, 2.4, PALETTE.butter, 1.2);
        const auto kept_for_highlight = c.scoped_save();
        c.fillStyle = "rgba(255,250,240,.75)";
        fill_oval(c, {-3.4, 7}, 1.4, 3.6, 0.15);
    });
}

// Draws the string from the wand's tip to a feather or bell. The string sags more if the Fip carries the feather.
static void string_to(Ctx& c, Vec2 tip, const Hanging& thing, bool is_carried) {
    const double sag = (is_carried ? 6 : 4) + 6 * std::abs(std::sin(thing.angle));
    c.strokeStyle = STRING_COLOUR.with_alpha(0.75f);
    c.lineWidth = 1.5;
    c.beginPath();
    c.moveTo(tip.x, tip.y);
    c.quadraticCurveTo((tip.x + thing.at.x) / 2, std::max(tip.y, thing.at.y) + sag, thing.at.x, thing.at.y);
    c.stroke();
}

// ---- wand and spring ----

// Draws the bead at the tip, to which the strings are tied.
static void bead(Ctx& c, Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("feather bead"), [&] { cel_disc(c, {0, 0}, 4.2, PALETTE.butter, 1.3); });
}

static void wand_stick(Ctx& c, Vec2 tip) {
    c.beginPath();
    c.moveTo(HAND.x, HAND.y);
    c.lineTo(tip.x, tip.y);
    stroke_outlined(c, WAND_COLOUR, 4.2, 1.2);
    // a highlight
    c.strokeStyle = "rgba(255,250,240,.65)";
    c.lineWidth = 1.2;
    c.beginPath();
    c.moveTo(HAND.x, HAND.y - 1.3);
    c.lineTo(tip.x, tip.y - 1.3);
    c.stroke();
}

// Draws the den's toy: a foot, a coil on it, and a long wire that bends with the movement of its tip.
static void springy_wire(Ctx& c, const Wand& wand) {
    const Vec2 foot = SPRING_FOOT;
    const Vec2 tip = wand.tip;
    const double lean = std::clamp(0.08 * (tip.x - foot.x), -10.0, 10.0);
    const Vec2 coil_top = foot + Vec2{lean, -62};

    // the wire
    const Vec2 bend = {tip.x + 0.15 * (foot.x - tip.x) - 0.06 * wand.velocity.x, tip.y + 40 - 0.04 * wand.velocity.y};
    c.beginPath();
    c.moveTo(coil_top.x, coil_top.y);
    c.bezierCurveTo(coil_top.x + lean, coil_top.y - 60, bend.x, bend.y, tip.x, tip.y);
    stroke_outlined(c, WIRE_COLOUR, 2.6, 1.2);

    soft_shadow(c, foot.x, foot.y + 2, 34, 5, 0.2);

    // the coil
    c.beginPath();
    for (int i = 0; i < 7; i++) {
        const Vec2 at = foot + Vec2{lean * i / 7, -14.0 - 7 * i};
        c.moveTo(at.x - 11, at.y);
        c.bezierCurveTo(at.x - 9, at.y + 6, at.x + 10, at.y + 4, at.x + 11 + lean / 7, at.y - 3.5);
    }
    stroke_outlined(c, WIRE_COLOUR, 2.8, 1.2);

    // the foot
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
    if (run.is_spring) springy_wire(c, run.wand);
    else wand_stick(c, tip);
    bead(c, tip);

    if (run.bell) string_to(c, tip, *run.bell, false);
    for (const Feather& feather : run.feathers) string_to(c, tip, feather, feather.is_in_mouth);

    if (run.bell) {
        const Bell& bell = *run.bell;
        const double shaking = 0.5 * bell.ring_glow * std::sin(40 * run.t);
        draw_bell(c, bell.at, -0.6 * bell.angle + shaking, bell.ring_glow);
    }
    for (const Feather& feather : run.feathers) {
        if (feather.is_in_mouth) continue;
        const FeatherLook look = {.t = run.t, .seed = feather.seed, .size = 1.15, .glow = feather.glow};
        draw_feather(c, feather.at, feather.colours(), look);
    }
}

void draw_hand(Ctx& c, Colour skin) {
    c.draw_cached(hash_of("feather hand", skin.r, skin.g, skin.b),
                  [&] { cel_oval(c, HAND, 7.5, 6.5, skin, 1.5, -0.3); });
}

}  // namespace tuft::devuvar_adevad
