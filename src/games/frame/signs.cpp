/*
 * Draws the small signs that games lay over their scenes, from cards, discs and star pips to
 * speech bubbles and a pointing hand. The hand works in steps: tapping_finger and holding_finger
 * turn a running time into a looping press, pressing_finger turns a press into a lift and rings,
 * and finger draws the hand at that lift. Sizes and times come in as arguments, so a caller
 * animates a sign by passing new values.
 */
#include "games/frame/signs.h"

#include <algorithm>
#include <utility>

#include "art/props.h"
#include "base/numbers.h"

namespace tuft {

void card(Ctx& c, const Rect& box, double r, double shadow_alpha, Colour fill) {
    const auto kept = c.scope();
    c.fillStyle = shadow(shadow_alpha);
    fill_box(c, {box.x, box.y + 3, box.w, box.h}, r);
    c.fillStyle = fill;
    fill_box(c, box, r);
    c.fillStyle = "rgba(255,255,255,.7)";
    // At 0.6 r from the side, the rounded corner is only about 0.08 r deep, which is 1.9 for a
    // radius of 23. So this highlight, 2 below the top, still lies inside the card.
    fill_box(c, {box.x + 0.6 * r, box.y + 2, box.w - 1.2 * r, 3}, 1.5);
    c.strokeStyle = outline(STYLE_D.wallDeep);
    c.lineWidth = 1.4;
    rr(c, box.x, box.y, box.w, box.h, r);
    c.stroke();
}

void disc(Ctx& c, Vec2 at, double r, Colour fill) {
    const auto kept = c.scope();
    c.fillStyle = shadow(0.16);
    fill_disc(c, at + Vec2{0, 3}, r);
    c.fillStyle = fill;
    fill_disc(c, at, r);
    c.strokeStyle = outline(fill == STYLE_D.cream ? STYLE_D.wallDeep : fill);
    c.lineWidth = 1.4;
    // This strokes the path that fill_disc left behind, so no other path may be started in
    // between.
    c.stroke();
}

void biscuit(Ctx& c, Vec2 at, double r) {
    cel_disc(c, at, r, "#F2C27A", 1.3);
    const auto kept = c.scope();
    c.fillStyle = "#C98A4E";
    for (const Vec2 chip : {Vec2{-0.35, -0.3}, Vec2{0.3, -0.2}, Vec2{0, 0.35}}) fill_disc(c, at + chip * r, 0.16 * r);
}

void biscuits_won(Ctx& c, Vec2 at, double count, double size) {
    const auto kept = c.scope();
    biscuit(c, at - Vec2{26, 0}, size * 0.54);
    c.fillStyle = INK;
    c.font = Font(size, 700);
    c.fillText("+" + number_text(mround(count)), at.x - 6, at.y + size * 0.375);
}

void star_pip(Ctx& c, Vec2 at, double r, bool lit) {
    const auto kept = c.scope();
    c.fillStyle = lit ? STYLE_D.butter : INK.with_alpha(0.16f);
    star(c, at.x, at.y, r);
    if (!lit) return;
    c.strokeStyle = outline(STYLE_D.butterDeep);
    c.lineWidth = r > 12 ? 1.8 : 1.2;
    c.stroke();
}

void star_row(Ctx& c, Vec2 middle, double apart, double r, std::initializer_list<bool> lit) {
    // The size becomes a double before 1 is taken off, as an unsigned 0 would wrap round. Three
    // stars 62 apart start 62 left of the middle.
    double x = middle.x - apart * (double(lit.size()) - 1) / 2;
    for (const bool one : lit) star_pip(c, {std::exchange(x, x + apart), middle.y}, r, one);
}

void says(Ctx& c, Vec2 tip, std::string_view word, const Saying& how) {
    const auto kept = c.scope();
    c.font = Font(word.size() > 3 ? 15 : 18, 700);  // "…" has three bytes
    const double w = std::max(34.0, c.measureText(word).width + 20), h = 28, reach = how.size * w / 2 + 4;
    // Keeps the bubble on a stage 400 wide: with a tip at 390 and a reach of 34, its middle moves
    // to 366, which is 24 left of the tip.
    const double middle = std::clamp(tip.x + 8, reach, 400 - reach) - tip.x;
    c.translate(tip.x, tip.y);
    c.scale(how.size);
    // `middle` was reckoned before scaling, so it is divided by the size that the canvas now
    // applies.
    const Rect box = how.beside ? Rect{how.beside * (9 + w / 2) - w / 2, -h / 2, w, h} : Rect{middle / how.size - w / 2, -9 - h, w, h};
    speech_bubble(c, box, {0, 0});
    if (how.full > 0) fill_box(c, STYLE_D.roseDeep.with_alpha(0.3f), {box.x + 3, box.y + 3, (w - 6) * how.full, h - 6}, 11);
    c.fillStyle = how.colour;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(word, box.centre().x, box.centre().y + 0.5);
}

static void hand_shape(Ctx& c) {
    c.beginPath();
    c.moveTo(-6, -16);
    c.quadraticCurveTo(-6, -24, 0, -24);
    c.quadraticCurveTo(6, -24, 6, -16);
    c.lineTo(6, 0);
    c.lineTo(12, 2);
    c.quadraticCurveTo(18, 6, 16, 16);
    c.lineTo(12, 28);
    c.lineTo(-10, 28);
    c.lineTo(-16, 10);
    c.quadraticCurveTo(-18, 4, -12, 4);
    c.lineTo(-6, 8);
    c.closePath();
}

void finger(Ctx& c, Vec2 at, double size, double off) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(size);
    if (off < 1) fill_disc(c, STYLE_D.cream.with_alpha(float(0.5 * (1 - off))), {0, -21}, 11);
    // `off` is 0 while the finger touches and 1 when it is lifted. The glow above was drawn before
    // this shift, so it stays on the touched spot.
    c.translate(9 * off, 15 * off);
    if (off > 0) {
        const auto behind = c.scope();
        c.translate(-3 * off, 9 * off);
        c.globalAlpha *= off;
        recorded(c, hash_of("hand's shadow"), [&] {
            hand_shape(c);
            c.fillStyle = shadow(0.2);
            c.fill();
        });
    }
    recorded(c, hash_of("hand"), [&] {
        hand_shape(c);
        c.fillStyle = STYLE_D.cream;
        c.fill();
        c.strokeStyle = INK;
        c.lineWidth = 2.2;
        c.stroke();
    });
}

// On a light band it shows on any ground.
static void press_ring(Ctx& c, Vec2 at, double r, double share, double alpha, double size) {
    ring(c, STYLE_D.cream.with_alpha(float(0.8 * alpha)), 7 * size, at, r * size);
    ring_share(c, STYLE_D.plum.with_alpha(float(alpha)), 4 * size, at, r * size, share);
}

void pressing_finger(Ctx& c, Vec2 at, const Press& press, double size) {
    constexpr double MOVES = 0.14, RUNS_OUT = 0.4, HOLD = 0.3, FILLS = 1.3, R = 17;
    const Vec2 tip = at - Vec2{0, 21 * size};
    // This is 0 from contact until release, and reaches 1 at 0.14 s before the one and after the
    // other.
    const double after = press.t - press.stays, off = smoothstep(std::max(-press.t, after) / MOVES);
    if (press.slides) return finger(c, at, size, off);
    const bool holds = press.stays > HOLD;
    if (holds && press.t > 0 && after < 0) press_ring(c, tip, R, std::min(1.0, press.t / std::min(press.stays, FILLS)), 1, size);
    // A hold sends its ring out at release, from radius 17 to 33; a tap does so at contact, from 8
    // to 24.
    const double out = (holds ? after : press.t) / RUNS_OUT;
    if (out > 0 && out < 1) press_ring(c, tip, (holds ? R : 8) + 16 * out, 1, 1 - out, size);
    finger(c, at, size, off);
}

void tapping_finger(Ctx& c, Vec2 at, double t, double size) { pressing_finger(c, at, {std::fmod(t, 0.75) - 0.3}, size); }
// In a loop of 2.4 s the press runs from -0.5 to 1.9. Release comes at 1.3 and the ring is gone at
// 1.7, before the loop jumps back.
void holding_finger(Ctx& c, Vec2 at, double t, double size) { pressing_finger(c, at, {std::fmod(t, 2.4) - 0.5, 1.3}, size); }

void calling_ring(Ctx& c, Vec2 at, double r, double alpha, bool dashed) {
    ring(c, STYLE_D.cream.with_alpha(float(alpha)), 4, at, r);
    const auto kept = c.scope();
    // The dashes are set after the cream ring, which therefore stays whole and shows through the
    // gaps.
    if (dashed) c.setLineDash({5, 5});
    ring(c, STYLE_D.roseDeep.with_alpha(float(alpha)), 2, at, r);
}

// Maps the facing to the progress of the turn: with a `dir` of -1, a facing of 1 gives 0, a facing
// of 0 gives 0.5 and a facing of -1 gives 1.
Turn turn_shown(const FipTurn& turn) { return turn_tween(-turn.dir, turn.dir, std::clamp((1 + turn.facing() * turn.dir) / 2, 0.0, 1.0)); }

}  // namespace tuft
