#include "games/common/hud_parts.h"

#include <algorithm>

#include "art/props.h"
#include "base/numbers.h"

namespace tuft {

// ---- cards, buttons and counters

void draw_card(Ctx& c, const Rect& box, double r, double shadow_alpha, Colour fill) {
    const auto kept = c.scoped_save();
    c.fillStyle = shadow_colour(shadow_alpha);
    fill_box(c, {box.x, box.y + 3, box.w, box.h}, r);
    c.fillStyle = fill;
    fill_box(c, box, r);
    c.fillStyle = "rgba(255,255,255,.7)";  // a light line along the upper edge
    fill_box(c, {box.x + 0.6 * r, box.y + 2, box.w - 1.2 * r, 3}, 1.5);
    c.strokeStyle = outline_colour(PALETTE.wall_deep);
    c.lineWidth = 1.4;
    rounded_rect_path(c, box.x, box.y, box.w, box.h, r);
    c.stroke();
}

void draw_round_button(Ctx& c, Vec2 at, double r, Colour fill) {
    const auto kept = c.scoped_save();
    c.fillStyle = shadow_colour(0.16);
    fill_disc(c, at + Vec2{0, 3}, r);
    c.fillStyle = fill;
    fill_disc(c, at, r);
    c.strokeStyle = outline_colour(fill == PALETTE.cream ? PALETTE.wall_deep : fill);
    c.lineWidth = 1.4;
    c.stroke();
}

void draw_biscuit(Ctx& c, Vec2 at, double r) {
    constexpr Vec2 CHIPS[] = {{-0.35, -0.3}, {0.3, -0.2}, {0, 0.35}};
    cel_disc(c, at, r, "#F2C27A", 1.3);
    const auto kept = c.scoped_save();
    c.fillStyle = "#C98A4E";
    for (const Vec2 chip : CHIPS) fill_disc(c, at + chip * r, 0.16 * r);
}

void draw_biscuits_won(Ctx& c, Vec2 at, double count, double size) {
    const auto kept = c.scoped_save();
    draw_biscuit(c, at - Vec2{26, 0}, size * 0.54);
    c.fillStyle = INK;
    c.font = Font(size, 700);
    c.fillText("+" + number_text(round_half_up(count)), at.x - 6, at.y + size * 0.375);
}

void draw_star(Ctx& c, Vec2 at, double r, bool lit) {
    const auto kept = c.scoped_save();
    c.fillStyle = lit ? PALETTE.butter : INK.with_alpha(0.16f);
    star(c, at.x, at.y, r);
    if (!lit) return;
    c.strokeStyle = outline_colour(PALETTE.butter_deep);
    c.lineWidth = r > 12 ? 1.8 : 1.2;
    c.stroke();
}

void draw_star_row(Ctx& c, Vec2 middle, double spacing, double r, std::initializer_list<bool> lit) {
    double x = middle.x - spacing * (double(lit.size()) - 1) / 2;
    for (const bool is_lit : lit) {
        draw_star(c, {x, middle.y}, r, is_lit);
        x += spacing;
    }
}

// ---- speech bubbles

void draw_speech_bubble(Ctx& c, Vec2 tip, std::string_view word, const SpeechBubble& how) {
    constexpr double STAGE_WIDTH = 400, H = 28, TAIL = 9;
    const bool is_long = word.size() > 3;  // in bytes: the single character "…" has three
    const auto kept = c.scoped_save();
    c.font = Font(is_long ? 15 : 18, 700);
    const double w = std::max(34.0, c.measureText(word).width + 20);

    // Keep the bubble's middle so far from both edges of the stage that the bubble isn't cut off.
    const double min_middle_x = how.size * w / 2 + 4;
    const double tip_to_middle = std::clamp(tip.x + 8, min_middle_x, STAGE_WIDTH - min_middle_x) - tip.x;
    // The bubble is either above the tip of its tail or beside it. Both boxes are relative to the tip, before scaling.
    const Rect above = {tip_to_middle / how.size - w / 2, -TAIL - H, w, H};
    const Rect beside = {how.side * (TAIL + w / 2) - w / 2, -H / 2, w, H};
    const Rect box = how.side == 0 ? above : beside;

    c.translate(tip.x, tip.y);
    c.scale(how.size);
    draw_empty_speech_bubble(c, box, {0, 0});
    if (how.fill > 0) {
        const Rect filled = {box.x + 3, box.y + 3, (w - 6) * how.fill, H - 6};
        fill_box(c, PALETTE.rose_deep.with_alpha(0.3f), filled, 11);
    }
    c.fillStyle = how.colour;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(word, box.centre().x, box.centre().y + 0.5);
}

// ---- a hand that shows what to do

static void hand_path(Ctx& c) {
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

void draw_finger(Ctx& c, Vec2 at, double size, double height) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    if (height < 1) fill_disc(c, PALETTE.cream.with_alpha(float(0.5 * (1 - height))), {0, -21}, 11);
    c.translate(9 * height, 15 * height);
    if (height > 0) {
        const auto kept_inner = c.scoped_save();
        c.translate(-3 * height, 9 * height);
        c.globalAlpha *= height;
        draw_cached(c, hash_of("hand's shadow"), [&] {
            hand_path(c);
            c.fillStyle = shadow_colour(0.2);
            c.fill();
        });
    }
    draw_cached(c, hash_of("hand"), [&] {
        hand_path(c);
        c.fillStyle = PALETTE.cream;
        c.fill();
        c.strokeStyle = INK;
        c.lineWidth = 2.2;
        c.stroke();
    });
}

// Draws a share of a ring, clockwise from the top. A light band behind the ring makes it visible on any background.
static void draw_press_ring(Ctx& c, Vec2 at, double r, double share, double alpha, double size) {
    ring(c, PALETTE.cream.with_alpha(float(0.8 * alpha)), 7 * size, at, r * size);
    progress_ring(c, PALETTE.plum.with_alpha(float(alpha)), 4 * size, at, r * size, share);
}

void draw_finger_press(Ctx& c, Vec2 at, const FingerPress& press, double size) {
    constexpr double LIFT_SECONDS = 0.14;     // time in which the hand comes down, and in which it lifts
    constexpr double SPREAD_SECONDS = 0.4;    // time in which a ring spreads and fades
    constexpr double MAX_TAP_SECONDS = 0.3;
    constexpr double MAX_FILL_SECONDS = 1.3;  // time after which the ring of a longer press is full
    constexpr double HOLD_RADIUS = 17, TAP_RADIUS = 8;

    const double since_lifted = press.t - press.hold_seconds;
    const double height = smoothstep(std::max(-press.t, since_lifted) / LIFT_SECONDS);
    if (press.moves) return draw_finger(c, at, size, height);

    const Vec2 fingertip = at - Vec2{0, 21 * size};
    const bool is_hold = press.hold_seconds > MAX_TAP_SECONDS;
    if (is_hold && press.t > 0 && since_lifted < 0) {
        const double share = std::min(1.0, press.t / std::min(press.hold_seconds, MAX_FILL_SECONDS));
        draw_press_ring(c, fingertip, HOLD_RADIUS, share, 1, size);
    }
    // The ring of a tap spreads when the finger comes down, and the ring of a longer press when the finger lifts.
    const double spread = (is_hold ? since_lifted : press.t) / SPREAD_SECONDS;
    if (spread > 0 && spread < 1) {
        const double r = (is_hold ? HOLD_RADIUS : TAP_RADIUS) + 16 * spread;
        draw_press_ring(c, fingertip, r, 1, 1 - spread, size);
    }
    draw_finger(c, at, size, height);
}

void draw_finger_taps(Ctx& c, Vec2 at, double t, double size) {
    draw_finger_press(c, at, {.t = std::fmod(t, 0.75) - 0.3}, size);
}

void draw_finger_hold(Ctx& c, Vec2 at, double t, double size) {
    draw_finger_press(c, at, {.t = std::fmod(t, 2.4) - 0.5, .hold_seconds = 1.3}, size);
}

void draw_attention_ring(Ctx& c, Vec2 at, double r, double alpha, bool dashed) {
    ring(c, PALETTE.cream.with_alpha(float(alpha)), 4, at, r);  // makes the ring visible on any background
    const auto kept = c.scoped_save();
    if (dashed) c.setLineDash({5, 5});
    ring(c, PALETTE.rose_deep.with_alpha(float(alpha)), 2, at, r);
}

// ---- figures

Turn turn_for_figure(const FipTurn& turn) {
    const double progress = std::clamp((1 + turn.facing() * turn.dir) / 2, 0.0, 1.0);  // 0 at the start of the turn
    return turn_tween(-turn.dir, turn.dir, progress);
}

}  // namespace tuft
