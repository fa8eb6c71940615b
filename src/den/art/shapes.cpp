#include "den/art/shapes.h"

#include <algorithm>

#include "art/light.h"

namespace tuft::den {

// ---- how a thing answers

double dent(const DrawState& state) { return std::min(1.0, (state.in_use ? 0.45 : 0) + state.motion.dent); }

double rocking_angle(const DrawState& state, double sways) { return std::clamp(sways * state.motion.sway + 0.25 * std::sin(state.motion.spin), -0.6, 0.6); }

void tremble(Ctx& c, const DrawState& state, double foot) {
    c.translate(0, foot);
    c.rotate(0.03 * std::min(1.0, state.motion.excitement) * std::sin(30 * state.t));
    c.translate(0, -foot);
}

double repeating_phase(double t, double a_second) { return fraction(t * a_second); }

BirdPose visiting_bird_pose(double t, bool flies) {
    if (flies) return repeating_phase(t, 5) < 0.5 ? BirdPose::wings_up : BirdPose::wings_down;
    return std::sin(3 * t) > 0.6 ? BirdPose::pecks : BirdPose::stands;
}

// ---- marks

void dent_shade(Ctx& c, Vec2 at, double rx, double ry, double dent) {
    if (dent <= 0.02) return;
    const double wide = 0.75 + 0.25 * dent, deep = 0.6 + 0.4 * dent;
    fill_oval(c, shadow_colour(0.16 * dent), at, rx * wide, ry * deep);
    fill_oval(c, shadow_colour(0.14 * dent), at + Vec2{0, 0.12 * ry}, 0.8 * rx * wide, 0.74 * ry * deep);
}

// ---- paths

DrawFunction oval_path(const Oval& o) {
    return [=](Ctx& c) { c.ellipse(o.at.x, o.at.y, o.rx, o.ry, 0, 0, TAU); };
}

void drop_path(Ctx& c, Vec2 at, double r) {
    c.moveTo(at.x, at.y - 2 * r);
    c.bezierCurveTo(at.x + 0.35 * r, at.y - 1.15 * r, at.x + r, at.y - 0.8 * r, at.x + r, at.y);
    c.arc(at.x, at.y, r, 0, PI);
    c.bezierCurveTo(at.x - r, at.y - 0.8 * r, at.x - 0.35 * r, at.y - 1.15 * r, at.x, at.y - 2 * r);
    c.closePath();
}

// ---- faces

void smile(Ctx& c, Vec2 at, double half_width) {
    line(c, INK, 1.1, {at - Vec2{half_width, 0.5 * half_width}, at + Vec2{0, 0.7 * half_width}, at + Vec2{half_width, -0.5 * half_width}});
}

void sleeping_face(Ctx& c, Vec2 at, double apart) {
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = at + Vec2{side * apart, 0};
        line(c, INK, 1.3, {eye + Vec2{-2.3, -0.6}, eye + Vec2{0, 2.8}, eye + Vec2{2.3, -0.6}});
        fill_oval(c, "rgba(229,120,125,.5)", at + Vec2{side * (apart + 4), 4}, 2.5, 1.5);
    }
    smile(c, at + Vec2{0, 4.2}, 1.6);
}

// ---- parts

// The padded edge of a round bed: the half of it behind the sleeper, or the one in front. The halves meet without a seam.
static void padded_edge(Ctx& c, const Oval& rim, Colour colour, bool front) {
    const auto kept = c.scoped_save();
    const double from = front ? 0 : PI;
    const auto arc = [&](Colour line, double width, double longer) {
        c.strokeStyle = line;
        c.lineWidth = width;
        c.beginPath();
        c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, from - longer, from + PI + longer);
        c.stroke();
    };
    c.lineCap = Cap::butt;
    arc(outline_colour(colour), 8, 0.1);
    arc(colour, 5, 0.2);
    c.lineCap = Cap::round;
    c.strokeStyle = mix(colour, PALETTE.cream, 0.6);
    c.lineWidth = 1.4;
    c.beginPath();
    if (front) c.ellipse(rim.at.x, rim.at.y - 1, rim.rx, rim.ry, 0, 0.5 * PI, 0.92 * PI);
    else c.ellipse(rim.at.x, rim.at.y - 1, rim.rx, rim.ry, 0, 1.1 * PI, 1.5 * PI);
    c.stroke();
}

void round_bed(Ctx& c, const DrawState& state, const RoundBed& bed) {
    const Oval& rim = bed.rim;
    const Oval floor = {rim.at + Vec2{0, bed.depth}, 0.93 * rim.rx, 0.9 * rim.ry};
    const double soft = dent(state), bottom = floor.at.y + floor.ry;
    soft_shadow(c, rim.at.x, floor.at.y + 3, rim.rx + 4, rim.ry + 2, 0.2);

    cel_oval(c, rim.at, rim.rx, rim.ry, mix(bed.colour, INK, 0.3));
    const Colour edge = mix(bed.colour, PALETTE.cream, 0.2);
    padded_edge(c, rim, edge, false);
    const auto on_cushion = [&](Ctx& c) {
        white_highlight(c, rim.at - Vec2{0.3 * rim.rx, 0.35 * rim.ry - soft}, 0.32 * rim.rx, 0.16 * rim.ry);
        if (bed.on_cushion) bed.on_cushion(c);
        dent_shade(c, rim.at + Vec2{0, 2 + soft}, rim.rx - 12, rim.ry - 3.5, soft);
    };
    c.lineWidth = 1.5;
    shaded_part(c, [&](Ctx& c) { c.ellipse(rim.at.x, rim.at.y + 2, rim.rx - 4.5, rim.ry - 2, 0, 0, TAU); }, bed.cushion, rim.at.y - rim.ry, rim.at.y + rim.ry,
                {.pattern = on_cushion});
    if (bed.inside) bed.inside(c);

    state.draw_sitter(c);

    const auto front = [&](Ctx& c) { cylinder_side_path(c, rim, floor); };
    c.lineWidth = 1.7;
    shaded_part(c, front, bed.colour, rim.at.y, bottom, {.pattern = bed.on_front});
    padded_edge(c, rim, edge, true);
}

void bowl(Ctx& c, Vec2 foot, Colour colour, DrawFunctionRef food, DrawFunctionRef mark) {
    const Oval rim = {foot - Vec2{0, 13.4}, BOWL.x + 2.9, BOWL.y + 1.8};
    soft_shadow(c, foot.x, foot.y, 21, 6, 0.2);
    const auto sides = [&](Ctx& c) {
        const double l = foot.x - rim.rx, r = foot.x + rim.rx;
        c.moveTo(l, rim.at.y);
        c.bezierCurveTo(l + 0.5, rim.at.y + 8, foot.x - 14, foot.y + 1.6, foot.x - 11, foot.y + 2);
        c.quadraticCurveTo(foot.x, foot.y + 4, foot.x + 11, foot.y + 2);
        c.bezierCurveTo(foot.x + 14, foot.y + 1.6, r - 0.5, rim.at.y + 8, r, rim.at.y);
        c.closePath();
    };
    cel(c, sides, colour, rim.at.y, foot.y + 2, 1.6, mark);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(colour, PALETTE.cream, 0.35), 1.5);
    fill_oval(c, mix(colour, INK, 0.3), rim.at + Vec2{0, 0.5}, BOWL.x, BOWL.y);
    const auto kept = c.scoped_save();
    c.translate(rim.at.x, rim.at.y);
    food(c);
}

// ---- on the wall

Curve hanging_curve(Vec2 from, Vec2 to, double sag) {
    const Vec2 down = {0, sag * 4 / 3};
    return {from, from + (to - from) * 0.3 + down, from + (to - from) * 0.7 + down, to};
}

void cord(Ctx& c, const Curve& along, Colour colour, double width) { line(c, colour, width, {along.start, along.c1, along.c2, along.end}); }

static constexpr Vec2 GLASS = {0, 5.6};  // its middle, below the wire

void bulb(Ctx& c, Vec2 at, Colour glass) {
    fill_box(c, "#8B7C96", {at.x - 1.5, at.y - 0.5, 3, 3}, 0.8);
    fill_oval(c, outline_colour(glass), at + GLASS, 3.9, 4.9);
    fill_oval(c, glass, at + GLASS, 2.9, 3.9);
    fill_oval(c, "rgba(255,255,255,.85)", at + GLASS - Vec2{1, 1.4}, 0.8, 1.3);
}

void bulb_light(Ctx& c, Vec2 at, double on) {
    light_spot(c, at + GLASS, 13, 13, "#FFE08A", 0.7 * on);
    light_spot(c, at + GLASS, 3.2, 4.2, "#FFFFFF", 0.7 * on);
}

void nail(Ctx& c, Vec2 at) { cel_disc(c, at, 2.1, PALETTE.butter_deep, 1.1); }

void framed_picture(Ctx& c, const Rect& frame, Colour wood, FunctionRef<void(Ctx&, const Rect& opening)> picture) {
    const Vec2 top = {frame.centre().x, frame.y - 11};
    fill_box(c, shadow_colour(0.13), {frame.x + 2.5, frame.y + 4, frame.w, frame.h}, 6);
    c.strokeStyle = "#B07A5C";
    c.lineWidth = 1.3;
    c.beginPath();
    polyline_path(c, {{frame.x + 0.2 * frame.w, frame.y + 2}, top, {frame.right() - 0.2 * frame.w, frame.y + 2}});
    c.stroke();
    nail(c, top);
    cel_box(c, frame, 6, wood, 1.6);
    const Rect opening = {frame.x + 4.5, frame.y + 4.5, frame.w - 9, frame.h - 9};
    {
        const auto kept = c.scoped_save();
        c.scissor(opening);
        c.translate(opening.centre().x, opening.bottom());
        picture(c, {-opening.w / 2, -opening.h, opening.w, opening.h});
    }
    c.strokeStyle = outline_colour(wood);
    c.lineWidth = 1.5;
    rounded_rect_path(c, opening.x - 0.3, opening.y - 0.3, opening.w + 0.6, opening.h + 0.6, 1.5);
    c.stroke();
}

void hook(Ctx& c, double y) {
    fill_oval(c, shadow_colour(0.13), {2, y + 7}, 7, 2.6);
    cel_box(c, {-6, y, 12, 8}, 3, "#C98A6A", 1.4);
    c.beginPath();
    c.moveTo(0, y + 5);
    c.lineTo(0, y + 12);
    c.quadraticCurveTo(0, y + 17, 4.5, y + 15.5);
    stroke_outlined(c, PALETTE.butter_deep, 2, 1);
}

}  // namespace tuft::den
