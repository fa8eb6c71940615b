// The mice. Each of the five kinds has its own pattern, and its own way to run.
#include <algorithm>

#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

// Draws mice on a canvas context: side views that move, a face that looks out of a hole, and an
// alarm sign. draw_mouse() turns the state of a mouse into size, opacity and gait, and then calls
// draw_mouse_figure(), which stacks tail, feet or wheels, body and face from back to front. Tail,
// feet and key are drawn anew from the time, while body and face go through draw_cached() under a
// hash of the options that change them. Stunned mice branch off to stunned_mouse(). The mouse and
// the run are only read, so all movement follows from the times they hold.
static constexpr Colour TAIL = "#E8A0A6", FEET = "#F0B4B4", SHINE = "#FFFFFF";

// ---- a mouse from the side; (0, 0) is between its feet, and its nose points right

static void tail(Ctx& c, const MouseOptions& mouse) {
    // The tip swings at another rate and phase than the middle, so the tail bends like a whip
    // instead of moving as one piece. Its root at (-8, -3) stays fixed to the body.
    const double wave = std::sin(7 * mouse.t), tip_wave = std::sin(9 * mouse.t + 1);
    c.beginPath();
    c.moveTo(-8, -3);
    c.bezierCurveTo(-13, -2, -14, -7 - wave, -17, -6 - 2 * wave);
    c.quadraticCurveTo(-20, -5 - 2 * wave, -21, -8.5 + 1.6 * tip_wave);
    stroke_outlined(c, mouse.kind == MouseKind::decoy ? PALETTE.lilac_deep : TAIL, 1.1, 0.6);
}

static void wheels(Ctx& c) {
    for (const double x : {-5.0, 5.0}) {
        cel_disc(c, {x, -1.6}, 2.4, PALETTE.butter_deep, 0.7);
        fill_disc(c, outline_colour(PALETTE.butter_deep), {x, -1.6}, 0.7);
    }
}

// Draws the feet. `stride` is from −1 to 1, and swings while the mouse runs.
static void running_feet(Ctx& c, double stride) {
    for (const double side : {-1.0, 1.0}) {
        // Just one foot is off the ground at a time. At stride 1 the feet are spread to ±6.6 and
        // the front one is lifted by 0.8; at −1 they are gathered at ±2.2 and the rear one is
        // lifted.
        const double lift = 0.8 * std::max(0.0, side * stride);
        cel_oval(c, {4.4 * side + 2.2 * side * stride, -0.9 - lift}, 2.4, 1.2, FEET, 0.6);
    }
}

// Draws the key of a wind-up mouse, which turns.
static void wind_up_key(Ctx& c, const MouseOptions& mouse) {
    const double turn_speed = mouse.is_running ? 10 : 2;
    // The width follows the cosine, so the flat key seems to turn about its shaft. It goes from
    // 3.7 down to 0.5, and the 0.5 keeps the key visible when it is seen edge-on.
    const double half_width = 3.2 * std::abs(std::cos(turn_speed * mouse.t)) + 0.5;
    line(c, outline_colour(PALETTE.butter_deep), 1.6, {{-3, -10}, {-3, -14.5}});
    for (const double side : {-1.0, 1.0}) {
        // The centre of each wing is half_width away from the shaft at x = -3, so the two wings
        // touch there at every width.
        cel_oval(c, {-3 + side * half_width, -16}, half_width, 2.4, PALETTE.butter, 0.8);
    }
}

static void body_path(Ctx& c) {
    c.moveTo(-9, -1);
    c.bezierCurveTo(-13, -9, -6, -12.5, 0, -11.5);
    c.bezierCurveTo(5, -11.5, 11, -8, 12.4, -4.6);
    c.bezierCurveTo(13, -2, 9, -0.6, 6, -0.6);
    c.closePath();
}

static void fur_pattern(Ctx& c, MouseKind kind) {
    const Colour fur = traits(kind).fur;
    switch (kind) {
        case MouseKind::plain: break;
        case MouseKind::fast:  // a stripe along the mouse's back
            line(c, "rgba(255,246,236,.8)", 1.8, {{-11, -8}, {-4, -9.6}, {3, -8}});
            break;
        case MouseKind::zigzag:  // three zigzag stripes
            for (const double x : {-7.0, -3.4, 0.2}) {
                line(c, "rgba(201,164,138,.9)", 1.3, {{x, -13}, {x - 1.4, -9.5}, {x - 0.4, -7}});
            }
            break;
        case MouseKind::decoy:  // the seam and the rivets of a wind-up toy
            line(c, mix(fur, INK, 0.35), 0.7, {{-1, -13}, {-2.6, -6}, {-1, 0}});
            for (const double y : {-9.0, -6.0, -3.0}) fill_disc(c, mix(fur, INK, 0.4), {-4.4, y}, 0.55);
            break;
        case MouseKind::cheeky:  // a patch around the mouse's eye
            fill_oval(c, "#E9A0A0", {7.4, -6.8}, 3.8, 3, 0.2);
            break;
    }
}

static void body(Ctx& c, MouseKind kind) {
    cel(c, body_path, traits(kind).fur, -12, 0, 0.9, [&](Ctx& c) {
        // The belly comes before the pattern, so that the marks of the fur lie on top of it.
        fill_oval(c, "rgba(255,246,236,.5)", {2, 0}, 8, 3);  // a pale belly
        fur_pattern(c, kind);
    });
}

static void ears(Ctx& c, const KindTraits& look) {
    const auto ear = [&](Vec2 at, double r, Colour fur) {
        cel_disc(c, at, r, fur, 0.8);
        fill_disc(c, look.ear, at + Vec2{0.2, 0.3}, 0.6 * r);
    };
    // The far ear has to come first, because the larger near ear overlaps it. Its fur is mixed
    // with ink to set it back.
    ear({6, -11.6}, 3.5, mix(look.fur, INK, 0.15));  // the far ear
    ear({2.6, -12}, 4.2, look.fur);
}

static void face(Ctx& c, const MouseOptions& mouse) {
    ears(c, traits(mouse.kind));
    const Vec2 eye = {7.6, -6.8};
    if (mouse.is_dizzy) {  // a cross
        line(c, INK, 0.9, {eye - Vec2{1.3, 1.3}, eye + Vec2{1.3, 1.3}});
        line(c, INK, 0.9, {eye - Vec2{1.3, -1.3}, eye + Vec2{1.3, -1.3}});
    } else {
        fill_disc(c, INK, eye, 1.5);
        fill_disc(c, SHINE, eye - Vec2{0.4, 0.5}, 0.55);
    }
    fill_disc(c, PALETTE.rose_deep, {12.6, -4.4}, 1.2);  // nose
    for (const double y : {-4.6, -2.4}) line(c, INK.with_alpha(0.45f), 0.35, {{10, -3.4}, {5.4, y + 1}});  // whiskers
    if (mouse.has_crumb) cel_disc(c, {12.4, -1.6}, 2, "#F2C27A", 0.6);
}

void draw_mouse_figure(Ctx& c, Vec2 feet, const MouseOptions& mouse) {
    const bool is_decoy = mouse.kind == MouseKind::decoy;
    // The feet stand still at stride 0 unless the mouse runs.
    const double stride = mouse.is_running ? std::sin(28 * mouse.t) : 0;
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    // The origin is between the feet, so a negative dir mirrors the mouse on the spot, and the
    // flattening of a dizzy mouse to 0.7 of its height leaves its feet on the ground.
    c.scale(mouse.size * mouse.dir, mouse.size * (mouse.is_dizzy ? 0.7 : 1));
    tail(c, mouse);
    if (is_decoy) wheels(c);
    else running_feet(c, stride);
    // Tail and feet are already drawn, so they stay down while key, body and face rise by up to
    // 1.2. The absolute value gives two bobs for each full swing of the feet.
    c.translate(0, -1.2 * std::abs(stride));  // the body bobs
    if (is_decoy) wind_up_key(c, mouse);
    // The hash has to name each option that body() or face() reads, or a mouse could get the
    // picture of another one. Time is not part of it, so whatever moves with mouse.t must be drawn
    // outside this call, as the key is.
    draw_cached(c, hash_of("vazer mouse", mouse.kind, mouse.is_dizzy, mouse.has_crumb, mouse.dir), [&] {
        body(c, mouse.kind);
        face(c, mouse);
    });
}

// ---- the mice of the level

void draw_mouse_shadow(Ctx& c, const Mouse& mouse) {
    // The shadow uses mouse.opacity and not the fading that draw_mouse() works out for itself.
    // Without this test it would stay at full strength under a mouse that shrinks away.
    if (mouse.state == Mouse::enters || mouse.opacity <= 0) return;
    const double scale = depth_scale(mouse.at.y);
    soft_shadow(c, mouse.at.x, mouse.at.y + 1, 20 * scale, 4.5 * scale, 0.2 * mouse.opacity);
}

// Draws three short lines behind a fast mouse.
static void speed_lines(Ctx& c, const Mouse& mouse, double size) {
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.cream.with_alpha(0.75f);
    c.lineWidth = 1.6;
    c.beginPath();
    for (int i = 0; i < 3; i++) {
        // These are stage coordinates, so the caller must have moved the origin back from the
        // mouse. Minus dir puts the lines behind it.
        const double x = mouse.at.x - mouse.dir * (13 + 2 * (i % 2)) * size;
        const double y = mouse.at.y - (2 + 3.4 * i) * size;
        const double length = 5 + 3 * std::abs(std::sin(20 * mouse.seconds_in_state + i));
        c.moveTo(x, y);
        c.lineTo(x - mouse.dir * length * size, y);
    }
    c.stroke();
}

// Draws the spring that has jumped out of a caught wind-up mouse.
static void loose_spring(Ctx& c, Vec2 feet, double height, double size) {
    c.beginPath();
    for (int i = 0; i <= 24; i++) {
        // A sine wave with six points a turn makes four turns over the 24 steps. The spring starts
        // 11 units above the feet, times size, and ends `height` further up.
        c.lineTo(feet.x + 3 * size * std::sin(i * PI / 3), feet.y - 11 * size - height * i / 24);
    }
    stroke_outlined(c, PALETTE.lilac_deep, 2, 1);
}

static void stunned_mouse(Ctx& c, const HuntRun& run, const Mouse& mouse, double size) {
    const double progress = mouse.seconds_in_state / Mouse::STUNNED_SECONDS;
    // The mouse hops once, in the first half of the stun: 6 units high at progress 0.25, and back
    // on the floor from 0.5 on. Its shadow stays at mouse.at.
    const double hop = 6 * std::sin(PI * std::min(1.0, 2 * progress));
    const Vec2 feet = mouse.at - Vec2{0, hop};
    const bool is_decoy = mouse.kind == MouseKind::decoy;
    draw_mouse_figure(c, feet, {.kind = mouse.kind, .size = size, .dir = mouse.dir, .t = run.t, .is_dizzy = !is_decoy});
    // A wind-up mouse gets no stars. Its spring sinks from 16 to 8 units, times size, during the
    // stun.
    if (is_decoy) return loose_spring(c, feet, (1 - 0.5 * progress) * 16 * size, size);
    for (int i = 0; i < 3; i++) {  // stars around its head
        // The stars are a third of a turn apart on a flat ellipse, 15 wide and 5.6 high, which
        // looks like a ring around the head.
        const double angle = 9 * run.t + i * TAU / 3;
        const Vec2 offset = {(8 + 7.5 * std::cos(angle)) * mouse.dir, 2.8 * std::sin(angle) - 16};
        draw_star(c, feet + offset * size, 4, true);
    }
}

// Moves, turns or stretches the drawing context, because each kind of mouse runs in its own way.
static void apply_gait(Ctx& c, const Mouse& mouse, double run_t, double mouse_t) {
    // The origin must already be at the mouse's feet, because the turns and stretches pivot there.
    switch (mouse.kind) {
        case MouseKind::plain: break;
        case MouseKind::fast: c.scale(1.1, 0.9); break;  // stretched
        case MouseKind::zigzag:                          // leans into its turns
            // The lean grows with the speed up or down the stage: 60 units a second give 0.2
            // radians, and from 90 on it stays at 0.3. Multiplying by dir makes the nose point
            // down on the way down, whichever side the mouse faces.
            c.rotate(std::clamp(mouse.velocity.y / 300, -0.3, 0.3) * mouse.dir);
            break;
        case MouseKind::decoy: c.rotate(0.07 * std::sin(18 * run_t)); break;                  // rattles
        case MouseKind::cheeky: c.translate(0, -5 * std::abs(std::sin(9 * mouse_t))); break;  // skips
    }
}

// Draws a crumb that falls from the mouth of a nibbling mouse, around its feet.
static void falling_crumb(Ctx& c, const Mouse& mouse, double t, double size) {
    const double fall = std::fmod(3 * t, 1);  // 0 to 1
    // The crumb first rises a little, from -3 to about -4.4, and then drops to -1. It has faded
    // out by then, so the jump back to the mouth does not show.
    const Vec2 crumb = {(14 + 5 * fall) * mouse.dir, -3 - 7 * fall + 9 * fall * fall};
    fill_disc(c, Colour("#C98A4E").with_alpha(float(1 - fall)), crumb * size, 1.6);
}

void draw_mouse(Ctx& c, const HuntRun& run, const Mouse& mouse) {
    double size = mouse_scale(mouse.at.y), opacity = mouse.opacity;
    // This comes before the fading and the gait, so neither applies to a stunned mouse.
    if (mouse.state == Mouse::stunned) return stunned_mouse(c, run, mouse, size);
    if (mouse.state == Mouse::emerges) {
        // The mouse grows to full size in a quarter of a second. After 0.1 seconds, progress is
        // 0.4 and the size factor 0.76.
        const double progress = std::min(1.0, mouse.seconds_in_state / 0.25);
        opacity *= progress;
        size *= 0.6 + 0.4 * progress;
    } else if (mouse.state == Mouse::enters) {
        opacity *= std::max(0.0, 1 - mouse.seconds_in_state / Mouse::ENTER_SECONDS);
        // The lower limit of 0.1 matters from about 0.56 seconds on. Without it the factor would
        // reach zero and then turn negative, which would flip the figure.
        size *= std::max(0.1, 1 - 1.6 * mouse.seconds_in_state);
    }
    if (opacity <= 0) return;

    const bool is_scampering = mouse.state == Mouse::scampers;
    const bool is_running = is_scampering || mouse.state == Mouse::runs || mouse.state == Mouse::emerges;
    // The offset keeps mice with different offsets from moving their feet and tails in step.
    const double t = run.t + mouse.animation_offset;
    const auto kept = c.scoped_save();
    c.translate(mouse.at.x, mouse.at.y);
    if (is_running) apply_gait(c, mouse, run.t, t);
    c.draw_group(opacity, [&] {
        draw_mouse_figure(c, {0, 0}, {.kind = mouse.kind,
                                      .size = size,
                                      .dir = mouse.dir,
                                      .t = t,
                                      .is_running = is_running,
                                      .has_crumb = mouse.has_crumb && mouse.kind != MouseKind::cheeky});
        // The scale of draw_mouse_figure() has ended here, so dir and size are applied by hand to
        // keep the biscuit at the mouth.
        if (mouse.has_biscuit) draw_biscuit(c, Vec2{13.5 * mouse.dir, -4} * size, 6);
    });
    if (mouse.state == Mouse::rests && mouse.has_crumb) falling_crumb(c, mouse, t, size);
    // Undoes the move to the feet but not the gait, so the speed lines can use stage coordinates
    // and still lean, stretch or skip with the mouse.
    c.translate(-mouse.at.x, -mouse.at.y);
    const bool is_fast = is_scampering || mouse.is_fleeing || mouse.kind == MouseKind::fast;
    if (is_running && is_fast) speed_lines(c, mouse, size);
}

// ---- signs

// Draws a mouse's face from the front, around (0, 0).
static void face_from_front(Ctx& c) {
    const KindTraits& look = traits(MouseKind::plain);
    for (const double x : {-6.4, 6.4}) {
        cel_disc(c, {x, -7}, 4.6, look.fur, 1.2);
        fill_disc(c, look.ear, {x, -6.8}, 2.7);
    }
    cel_oval(c, {0, 0}, 8.4, 7.4, look.fur, 1.4);
    for (const double x : {-3.2, 3.2}) {
        fill_disc(c, INK, {x, -1.4}, 1.5);
        fill_disc(c, SHINE, {x - 0.5, -2}, 0.55);
    }
    fill_oval(c, PALETTE.rose_deep, {0, 1.8}, 1.7, 1.3);
}

void draw_peeking_mouse(Ctx& c, const Hole& hole) {
    // The face stays fully up until the last third of a second and then sinks; with 0.2 seconds
    // left, rise is 0.6.
    const double rise = std::clamp(3 * hole.peek_seconds_left, 0.0, 1.0);  // 0 below the hole's edge, 1 fully visible
    if (rise <= 0) return;
    const auto kept = c.scoped_save();
    // The clip is as wide as the opening that mouse_hole() draws and ends at the same floor line,
    // so it cuts off the face below the hole's edge. It must be set before the translation, as it
    // is in stage units.
    c.scissor({hole.x - 11, WALL_FOOT_Y - 26, 22, 28});
    c.translate(hole.x, WALL_FOOT_Y + 9 - 13 * rise);
    draw_cached(c, hash_of("vazer peeking"), [&] { face_from_front(c); });
}

void draw_alarm(Ctx& c, Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The sign looks the same each time, so a fixed key is enough; its place is set outside the
    // cached drawing.
    draw_cached(c, hash_of("vazer alarm"), [&] {
        cel_disc(c, {0, 0}, 9, PALETTE.rose_deep, 1.2);
        fill_box(c, PALETTE.cream, {-1.5, -5.5, 3, 6.5}, 1.5);
        fill_disc(c, PALETTE.cream, {0, 3.8}, 1.7);
    });
}

}  // namespace tuft::vazer_avuv
