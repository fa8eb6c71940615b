/*
 * Computes how used things move and draws shared parts of beds, bowls, faces and wall things onto
 * the canvas. The movement functions turn a DrawState or a time into plain numbers or a pose, and
 * round_bed feeds the dent depth into the shading of its cushion. The larger shapes work by
 * painting from back to front: what lies behind is drawn first and covered by later parts. Y grows
 * downwards, so angles from 0 to PI are the lower, nearer half of an oval.
 */
#include "den/art/shapes.h"

#include <algorithm>

#include "art/light.h"

namespace tuft::den {

// ---- movement

double dent_depth_of(const DrawState& state) {
    const double under_fip = state.in_use ? 0.45 : 0;
    // A Fip on the bed gives at least 0.45, and the motion's dent adds to it: 0.45 + 0.7 is cut to
    // 1.
    return std::min(1.0, under_fip + state.motion.dent);
}

double rocking_angle(const DrawState& state, double angle_per_sway) {
    // The sway leans the toy in proportion, while the sine lets it wobble as `spin` changes. With
    // the default 0.3, a sway of 3 would give 0.9 and is held at 0.6.
    return std::clamp(angle_per_sway * state.motion.sway + 0.25 * std::sin(state.motion.spin), -0.6, 0.6);
}

void tremble(Ctx& c, const DrawState& state, double foot) {
    // Moving the origin to the foot before turning, and back afterwards, keeps the foot still. The
    // transform stays changed, so the caller has to restore it.
    c.translate(0, foot);
    c.rotate(0.03 * std::min(1.0, state.motion.excitement) * std::sin(30 * state.t));
    c.translate(0, -foot);
}

// For example, t = 0.3 at 5 times a second is 1.5 rounds, so the phase is 0.5.
double repeating_phase(double t, double times_per_second) { return fraction(t * times_per_second); }

BirdPose visiting_bird_pose(double t, bool flies) {
    // Five flaps a second, so the wings stay up for 0.1 seconds and then down for 0.1.
    if (flies) return repeating_phase(t, 5) < 0.5 ? BirdPose::wings_up : BirdPose::wings_down;
    // The sine repeats about every 2.1 seconds and is above 0.6 for roughly 0.6 seconds of that.
    return std::sin(3 * t) > 0.6 ? BirdPose::pecks : BirdPose::stands;
}

// ---- parts

void dent_shade(Ctx& c, Vec2 at, double rx, double ry, double dent) {
    if (dent <= 0.02) return;
    // A shallow dent is also smaller: at 0.45 it covers about 0.86 of rx and 0.78 of ry, at 1 all
    // of both.
    const double width = 0.75 + 0.25 * dent, height = 0.6 + 0.4 * dent;  // shares of rx and ry
    fill_oval(c, shadow_colour(0.16 * dent), at, rx * width, ry * height);
    // The smaller oval overlaps the first one, so the dent is darkest a little below its middle.
    fill_oval(c, shadow_colour(0.14 * dent), at + Vec2{0, 0.12 * ry}, 0.8 * rx * width, 0.74 * ry * height);
}

DrawFunction oval_path(const Oval& o) {
    // The oval is captured by value, so the returned function may outlive the argument.
    return [=](Ctx& c) { c.ellipse(o.at.x, o.at.y, o.rx, o.ry, 0, 0, TAU); };
}

void drop_path(Ctx& c, Vec2 at, double r) {
    c.moveTo(at.x, at.y - 2 * r);
    c.bezierCurveTo(at.x + 0.35 * r, at.y - 1.15 * r, at.x + r, at.y - 0.8 * r, at.x + r, at.y);
    // The lower half circle runs from right to left and joins the two curves that meet at the tip.
    c.arc(at.x, at.y, r, 0, PI);
    c.bezierCurveTo(at.x - r, at.y - 0.8 * r, at.x - 0.35 * r, at.y - 1.15 * r, at.x, at.y - 2 * r);
    c.closePath();
}

void smiling_mouth(Ctx& c, Vec2 at, double half_width) {
    const Vec2 left{-half_width, -0.5 * half_width}, middle{0, 0.7 * half_width}, right{half_width, -0.5 * half_width};
    line(c, INK, 1.1, {at + left, at + middle, at + right});
}

void sleeping_face(Ctx& c, Vec2 at, double eye_distance) {
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = at + Vec2{side * eye_distance, 0};
        line(c, INK, 1.3, {eye + Vec2{-2.3, -0.6}, eye + Vec2{0, 2.8}, eye + Vec2{2.3, -0.6}});
        const Vec2 cheek = at + Vec2{side * (eye_distance + 4), 4};
        fill_oval(c, "rgba(229,120,125,.5)", cheek, 2.5, 1.5);
    }
    smiling_mouth(c, at + Vec2{0, 4.2}, 1.6);
}

// Draws one half of the padded rim of a bed: the front one, or the one behind the Fip.
static void padded_rim(Ctx& c, const Oval& rim, Colour colour, bool is_front) {
    const auto kept = c.scoped_save();
    // The front half starts at the right end and passes the bottom, the back half starts at the
    // left end and passes the top.
    const double start = is_front ? 0 : PI;
    // Both halves are `extra` radians longer at each end, so that they overlap and there is no gap between them.
    const auto stroke_half = [&](Colour line_colour, double width, double extra) {
        c.strokeStyle = line_colour;
        c.lineWidth = width;
        c.beginPath();
        c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, start - extra, start + PI + extra);
        c.stroke();
    };
    c.lineCap = Cap::butt;
    stroke_half(outline_colour(colour), 8, 0.1);
    // A width of 5 over 8 leaves 1.5 units of outline on each side. The colour reaches further
    // round than the outline, so the outline's ends don't show across the rim.
    stroke_half(colour, 5, 0.2);

    // a highlight on the left side
    c.lineCap = Cap::round;
    c.strokeStyle = mix(colour, PALETTE.cream, 0.6);
    c.lineWidth = 1.4;
    c.beginPath();
    if (is_front) c.ellipse(rim.at.x, rim.at.y - 1, rim.rx, rim.ry, 0, 0.5 * PI, 0.92 * PI);
    else c.ellipse(rim.at.x, rim.at.y - 1, rim.rx, rim.ry, 0, 1.1 * PI, 1.5 * PI);
    c.stroke();
}

void round_bed(Ctx& c, const DrawState& state, const RoundBed& bed) {
    const Oval& rim = bed.rim;
    // The bottom is narrower than the rim, so the front tapers towards the floor.
    const Oval bottom = {rim.at + Vec2{0, bed.depth}, 0.93 * rim.rx, 0.9 * rim.ry};
    const double lowest_y = bottom.at.y + bottom.ry;
    soft_shadow(c, rim.at.x, bottom.at.y + 3, rim.rx + 4, rim.ry + 2, 0.2);

    // behind the Fip: the inside of the bed, half of the rim, and the cushion
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(bed.colour, INK, 0.3));
    const Colour rim_colour = mix(bed.colour, PALETTE.cream, 0.2);
    padded_rim(c, rim, rim_colour, false);
    const double dent_depth = dent_depth_of(state);
    const auto on_cushion = [&](Ctx& c) {
        // The highlight sinks with the cushion, by at most 1 unit.
        const Vec2 highlight = rim.at - Vec2{0.3 * rim.rx, 0.35 * rim.ry - dent_depth};
        white_highlight(c, highlight, 0.32 * rim.rx, 0.16 * rim.ry);
        if (bed.on_cushion) bed.on_cushion(c);
        dent_shade(c, rim.at + Vec2{0, 2 + dent_depth}, rim.rx - 12, rim.ry - 3.5, dent_depth);
    };
    const auto cushion = [&](Ctx& c) { c.ellipse(rim.at.x, rim.at.y + 2, rim.rx - 4.5, rim.ry - 2, 0, 0, TAU); };
    c.lineWidth = 1.5;
    shaded_part(c, cushion, bed.cushion, rim.at.y - rim.ry, rim.at.y + rim.ry, {.pattern = on_cushion});
    if (bed.inside) bed.inside(c);

    // This has to stay between the cushion and the front: earlier, the cushion would cover the
    // Fip, and later, the Fip would cover the front rim.
    state.draw_sitter(c);

    // in front of the Fip
    const auto front = [&](Ctx& c) { cylinder_side_path(c, rim, bottom); };
    c.lineWidth = 1.7;
    shaded_part(c, front, bed.colour, rim.at.y, lowest_y, {.pattern = bed.on_front});
    padded_rim(c, rim, rim_colour, true);
}

void bowl(Ctx& c, Vec2 foot, Colour colour, DrawFunctionRef food, DrawFunctionRef mark) {
    // The rim is larger than the opening, 18.3 by 6 against 15.4 by 4.2, which leaves a visible
    // edge around the contents.
    const Oval rim = {foot - Vec2{0, 13.4}, BOWL.x + 2.9, BOWL.y + 1.8};
    soft_shadow(c, foot.x, foot.y, 21, 6, 0.2);
    const auto sides = [&](Ctx& c) {
        const double left = foot.x - rim.rx, right = foot.x + rim.rx;
        c.moveTo(left, rim.at.y);
        c.bezierCurveTo(left + 0.5, rim.at.y + 8, foot.x - 14, foot.y + 1.6, foot.x - 11, foot.y + 2);
        c.quadraticCurveTo(foot.x, foot.y + 4, foot.x + 11, foot.y + 2);
        c.bezierCurveTo(foot.x + 14, foot.y + 1.6, right - 0.5, rim.at.y + 8, right, rim.at.y);
        c.closePath();
    };
    cel(c, sides, colour, rim.at.y, foot.y + 2, 1.6, mark);
    cel_oval(c, rim.at, rim.rx, rim.ry, mix(colour, PALETTE.cream, 0.35), 1.5);
    fill_oval(c, mix(colour, INK, 0.3), rim.at + Vec2{0, 0.5}, BOWL.x, BOWL.y);
    const auto kept = c.scoped_save();
    // The food is drawn last and isn't clipped, so it can rise above the rim.
    c.translate(rim.at.x, rim.at.y);
    food(c);
}

// ---- on the wall

Curve hanging_curve(Vec2 from, Vec2 to, double sag) {
    // For a sag of 6, the control points move down by 8, and the middle by 6.
    const Vec2 down = {0, sag * 4 / 3};  // the middle of a Bézier curve moves by 3/4 of its control points' offset
    return {from, from + (to - from) * 0.3 + down, from + (to - from) * 0.7 + down, to};
}

void cord(Ctx& c, const Curve& along, Colour colour, double width) {
    line(c, colour, width, {along.start, along.c1, along.c2, along.end});
}

static constexpr Vec2 GLASS = {0, 5.6};  // the middle of a bulb's glass, relative to the point where the bulb hangs

void bulb(Ctx& c, Vec2 at, Colour glass) {
    fill_box(c, "#8B7C96", {at.x - 1.5, at.y - 0.5, 3, 3}, 0.8);
    // The outline is an oval 1 unit larger on every side, drawn under the glass.
    fill_oval(c, outline_colour(glass), at + GLASS, 3.9, 4.9);
    fill_oval(c, glass, at + GLASS, 2.9, 3.9);
    fill_oval(c, "rgba(255,255,255,.85)", at + GLASS - Vec2{1, 1.4}, 0.8, 1.3);
}

void bulb_light(Ctx& c, Vec2 at, double brightness) {
    light_spot(c, at + GLASS, 13, 13, "#FFE08A", 0.7 * brightness);
    light_spot(c, at + GLASS, 3.2, 4.2, "#FFFFFF", 0.7 * brightness);
}

void wall_nail(Ctx& c, Vec2 at) { cel_disc(c, at, 2.1, PALETTE.butter_deep, 1.1); }

void framed_picture(Ctx& c, const Rect& frame, Colour wood, FunctionRef<void(Ctx&, const Rect& opening)> picture) {
    const Vec2 nail_at = {frame.centre().x, frame.y - 11};
    fill_box(c, shadow_colour(0.13), {frame.x + 2.5, frame.y + 4, frame.w, frame.h}, 6);
    // the cord
    c.strokeStyle = "#B07A5C";
    c.lineWidth = 1.3;
    c.beginPath();
    // The cord ends 2 units below the frame's upper edge, where the frame, drawn later, hides
    // them.
    const double cord_end_y = frame.y + 2;
    polyline_path(c, {{frame.x + 0.2 * frame.w, cord_end_y}, nail_at, {frame.right() - 0.2 * frame.w, cord_end_y}});
    c.stroke();
    wall_nail(c, nail_at);

    cel_box(c, frame, 6, wood, 1.6);
    const Rect opening = {frame.x + 4.5, frame.y + 4.5, frame.w - 9, frame.h - 9};
    {
        // The clip ends with this block, so that the inner edge below isn't cut off by it.
        const auto kept = c.scoped_save();
        c.scissor(opening);
        c.translate(opening.centre().x, opening.bottom());
        // A frame of 40 by 30 has an opening of 31 by 21, passed as x = -15.5, y = -21.
        picture(c, {-opening.w / 2, -opening.h, opening.w, opening.h});
    }
    // the inner edge of the frame
    c.strokeStyle = outline_colour(wood);
    c.lineWidth = 1.5;
    // This line straddles the border of the opening and hides the cut edge of the picture.
    rounded_rect_path(c, opening.x - 0.3, opening.y - 0.3, opening.w + 0.6, opening.h + 0.6, 1.5);
    c.stroke();
}

void wall_hook(Ctx& c, double y) {
    fill_oval(c, shadow_colour(0.13), {2, y + 7}, 7, 2.6);
    cel_box(c, {-6, y, 12, 8}, 3, "#C98A6A", 1.4);
    c.beginPath();
    // The hook starts on the plate, which ends at y + 8, so no gap shows. Its curve is lowest just
    // above y + 16.
    c.moveTo(0, y + 5);
    c.lineTo(0, y + 12);
    c.quadraticCurveTo(0, y + 17, 4.5, y + 15.5);
    stroke_outlined(c, PALETTE.butter_deep, 2, 1);
}

}  // namespace tuft::den
