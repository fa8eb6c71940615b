// The mice: five kinds that one tells apart by how they run.
#include <algorithm>

#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static constexpr Colour TAIL = "#E8A0A6", FEET = "#F0B4B4";

// ---- one mouse, seen from the side, its nose to the right

static void paint_tail(Ctx& c, const MouseShow& show) {
    const double wave = std::sin(7 * show.t), tip = std::sin(9 * show.t + 1);
    c.beginPath();
    c.moveTo(-8, -3);
    c.bezierCurveTo(-13, -2, -14, -7 - wave, -17, -6 - 2 * wave);
    c.quadraticCurveTo(-20, -5 - 2 * wave, -21, -8.5 + 1.6 * tip);
    stroke_outlined(c, show.kind == MouseKind::decoy ? PALETTE.lilac_deep : TAIL, 1.1, 0.6);
}

static void paint_feet(Ctx& c, const MouseShow& show, double swing) {
    for (const double side : {-1.0, 1.0}) {
        if (show.kind == MouseKind::decoy) {
            cel_disc(c, {5 * side, -1.6}, 2.4, PALETTE.butter_deep, 0.7);
            fill_disc(c, outline_colour(PALETTE.butter_deep), {5 * side, -1.6}, 0.7);
        } else {
            cel_oval(c, {4.4 * side + 2.2 * side * swing, -0.9 - 0.8 * std::max(0.0, side * swing)}, 2.4, 1.2, FEET, 0.6);
        }
    }
}

static void paint_key(Ctx& c, const MouseShow& show) {
    const double lobe = 3.2 * std::abs(std::cos((show.running ? 10 : 2) * show.t)) + 0.5;
    line(c, outline_colour(PALETTE.butter_deep), 1.6, {{-3, -10}, {-3, -14.5}});
    for (const double side : {-1.0, 1.0}) cel_oval(c, {-3 + side * lobe, -16}, lobe, 2.4, PALETTE.butter, 0.8);
}

static void body_path(Ctx& c) {
    c.moveTo(-9, -1);
    c.bezierCurveTo(-13, -9, -6, -12.5, 0, -11.5);
    c.bezierCurveTo(5, -11.5, 11, -8, 12.4, -4.6);
    c.bezierCurveTo(13, -2, 9, -0.6, 6, -0.6);
    c.closePath();
}

static void paint_body(Ctx& c, MouseKind kind) {
    const Colour fur = traits(kind).fur;
    cel(c, body_path, fur, -12, 0, 0.9, [&](Ctx& c) {
        fill_oval(c, "rgba(255,246,236,.5)", {2, 0}, 8, 3);
        if (kind == MouseKind::fast) line(c, "rgba(255,246,236,.8)", 1.8, {{-11, -8}, {-4, -9.6}, {3, -8}});
        if (kind == MouseKind::zig)
            for (const double x : {-7.0, -3.4, 0.2}) line(c, "rgba(201,164,138,.9)", 1.3, {{x, -13}, {x - 1.4, -9.5}, {x - 0.4, -7}});
        if (kind == MouseKind::decoy) {
            line(c, mix(fur, INK, 0.35), 0.7, {{-1, -13}, {-2.6, -6}, {-1, 0}});
            for (const double y : {-9.0, -6.0, -3.0}) fill_disc(c, mix(fur, INK, 0.4), {-4.4, y}, 0.55);
        }
        if (kind == MouseKind::cheeky) fill_oval(c, "#E9A0A0", {7.4, -6.8}, 3.8, 3, 0.2);
    });
}

static void paint_face(Ctx& c, const MouseShow& show) {
    const KindTraits& look = traits(show.kind);
    for (const bool near : {false, true}) {
        const Vec2 at = near ? Vec2{2.6, -12} : Vec2{6, -11.6};
        const double r = near ? 4.2 : 3.5;
        cel_disc(c, at, r, near ? look.fur : mix(look.fur, INK, 0.15), 0.8);
        fill_disc(c, look.ear, at + Vec2{0.2, 0.3}, 0.6 * r);
    }
    const Vec2 eye = {7.6, -6.8};
    if (show.dizzy) {
        line(c, INK, 0.9, {eye - Vec2{1.3, 1.3}, eye + Vec2{1.3, 1.3}});
        line(c, INK, 0.9, {eye - Vec2{1.3, -1.3}, eye + Vec2{1.3, -1.3}});
    } else {
        fill_disc(c, INK, eye, 1.5);
        fill_disc(c, "#FFFFFF", eye - Vec2{0.4, 0.5}, 0.55);
    }
    fill_disc(c, PALETTE.rose_deep, {12.6, -4.4}, 1.2);
    for (const double y : {-4.6, -2.4}) line(c, INK.with_alpha(0.45f), 0.35, {{10, -3.4}, {5.4, y + 1}});
    if (show.crumb) cel_disc(c, {12.4, -1.6}, 2, "#F2C27A", 0.6);
}

void paint_mouse_shape(Ctx& c, Vec2 feet, const MouseShow& show) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    c.scale(show.size * show.dir, show.size * (show.dizzy ? 0.7 : 1));
    const double swing = show.running ? std::sin(28 * show.t) : 0;
    paint_tail(c, show);
    paint_feet(c, show, swing);
    c.translate(0, -1.2 * std::abs(swing));
    if (show.kind == MouseKind::decoy) paint_key(c, show);
    draw_cached(c, hash_of("vazer mouse", show.kind, show.dizzy, show.crumb, show.dir), [&] {
        paint_body(c, show.kind);
        paint_face(c, show);
    });
}

// ---- as they run about

static void paint_speed(Ctx& c, const Mouse& mouse, double size) {
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.cream.with_alpha(0.75f);
    c.lineWidth = 1.6;
    c.beginPath();
    for (int i = 0; i < 3; i++) {
        const double x = mouse.at.x - mouse.dir * (13 + 2 * (i % 2)) * size, y = mouse.at.y - (2 + 3.4 * i) * size;
        c.moveTo(x, y);
        c.lineTo(x - mouse.dir * (5 + 3 * std::abs(std::sin(20 * mouse.state_t + i))) * size, y);
    }
    c.stroke();
}

static void paint_bopped(Ctx& c, const HuntRun& run, const Mouse& mouse, double size) {
    const double k = mouse.state_t / 0.55, hop = 6 * std::sin(PI * std::min(1.0, 2 * k));
    const bool toy = mouse.kind == MouseKind::decoy;
    const Vec2 feet = mouse.at - Vec2{0, hop};
    paint_mouse_shape(c, feet, {.kind = mouse.kind, .size = size, .dir = mouse.dir, .t = run.t, .dizzy = !toy});
    if (toy) {  // its spring has jumped out
        const double high = (1 - 0.5 * k) * 16 * size;
        c.beginPath();
        for (int i = 0; i <= 24; i++) c.lineTo(feet.x + 3 * size * std::sin(i * PI / 3), feet.y - 11 * size - high * i / 24);
        return stroke_outlined(c, PALETTE.lilac_deep, 2, 1);
    }
    for (int i = 0; i < 3; i++) {
        const double angle = 9 * run.t + i * TAU / 3;
        draw_star(c, feet + Vec2{(8 + 7.5 * std::cos(angle)) * mouse.dir, 2.8 * std::sin(angle) - 16} * size, 4, true);
    }
}

void paint_mouse(Ctx& c, const HuntRun& run, const Mouse& mouse) {
    double size = mouse_scale(mouse.at.y), shown = mouse.opacity;
    if (mouse.state == Mouse::bopped) return paint_bopped(c, run, mouse, size);
    if (mouse.state == Mouse::emerges) {
        const double out = std::min(1.0, mouse.state_t / 0.25);
        shown *= out;
        size *= 0.6 + 0.4 * out;
    } else if (mouse.state == Mouse::enters) {
        shown *= std::max(0.0, 1 - mouse.state_t / 0.28);
        size *= std::max(0.1, 1 - 1.6 * mouse.state_t);
    }
    if (shown <= 0) return;
    const bool runs = mouse.state == Mouse::runs || mouse.state == Mouse::scampers || mouse.state == Mouse::emerges;
    const double t = run.t + mouse.animation_offset;
    const auto kept = c.scoped_save();
    c.translate(mouse.at.x, mouse.at.y);
    if (runs) {
        switch (mouse.kind) {
            case MouseKind::plain: break;
            case MouseKind::fast: c.scale(1.1, 0.9); break;                                      // flat out
            case MouseKind::zig: c.rotate(std::clamp(mouse.velocity.y / 300, -0.3, 0.3) * mouse.dir); break;  // leans into its turns
            case MouseKind::decoy: c.rotate(0.07 * std::sin(18 * run.t)); break;
            case MouseKind::cheeky: c.translate(0, -5 * std::abs(std::sin(9 * t))); break;       // skips
        }
    }
    c.draw_group(shown, [&] {
        paint_mouse_shape(c, {0, 0}, {.kind = mouse.kind, .size = size, .dir = mouse.dir, .t = t, .running = runs, .crumb = mouse.has_crumb && mouse.kind != MouseKind::cheeky});
        if (mouse.has_biscuit) draw_biscuit(c, Vec2{13.5 * mouse.dir, -4} * size, 6);
    });
    if (mouse.state == Mouse::rests && mouse.has_crumb) {  // it nibbles
        const double bit = std::fmod(3 * t, 1);
        fill_disc(c, Colour("#C98A4E").with_alpha(float(1 - bit)), Vec2{(14 + 5 * bit) * mouse.dir, -3 - 7 * bit + 9 * bit * bit} * size, 1.6);
    }
    c.translate(-mouse.at.x, -mouse.at.y);
    if (runs && (mouse.state == Mouse::scampers || mouse.is_fleeing || mouse.kind == MouseKind::fast)) paint_speed(c, mouse, size);
}

void paint_peeking(Ctx& c, const Hole& hole) {
    const double up = std::clamp(3 * hole.peek_left, 0.0, 1.0);
    if (up <= 0) return;
    const auto kept = c.scoped_save();
    c.scissor({hole.x - 11, WALL_FOOT_Y - 26, 22, 28});
    c.translate(hole.x, WALL_FOOT_Y + 9 - 13 * up);
    draw_cached(c, hash_of("vazer peeking"), [&] {
        const KindTraits& look = traits(MouseKind::plain);
        for (const double side : {-1.0, 1.0}) {
            cel_disc(c, {6.4 * side, -7}, 4.6, look.fur, 1.2);
            fill_disc(c, look.ear, {6.4 * side, -6.8}, 2.7);
        }
        cel_oval(c, {0, 0}, 8.4, 7.4, look.fur, 1.4);
        for (const double side : {-1.0, 1.0}) {
            fill_disc(c, INK, {3.2 * side, -1.4}, 1.5);
            fill_disc(c, "#FFFFFF", {3.2 * side - 0.5, -2}, 0.55);
        }
        fill_oval(c, PALETTE.rose_deep, {0, 1.8}, 1.7, 1.3);
    });
}

void paint_alarm(Ctx& c, Vec2 at) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    draw_cached(c, hash_of("vazer alarm"), [&] {
        cel_disc(c, {0, 0}, 9, PALETTE.rose_deep, 1.2);
        fill_box(c, PALETTE.cream, {-1.5, -5.5, 3, 6.5}, 1.5);
        fill_disc(c, PALETTE.cream, {0, 3.8}, 1.7);
    });
}

}  // namespace tuft::vazer_avuv
