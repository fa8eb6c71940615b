// The parts of the Fip that all views share: legs, tail, body and head.
#include "figures/internal/fip_drawer.h"

namespace tuft {

// Gives in plain numbers the point that c.rotate(angle) would carry `point` to, for code that
// needs the position itself, as paint_leg() does for the paw.
static Vec2 rotated(Vec2 point, double angle) { return Transform::rotation(angle) * point; }

// Mixes `key` with look_key, so that Fips of different looks don't share pictures. Whatever else
// `paint` reads has to go into `key`; otherwise a picture painted for another value is shown.
void FipDrawer::draw_cached_part(uint64_t key, FunctionRef<void()> paint) {
    draw_cached(c, hash_of(look_key, key), paint);
}

// ---- legs ----

void FipDrawer::leg(Vec2 joint, double angle, double length, double width, BodySide side) {
    // Draw the cached leg with the nearest angle and length, and turn and stretch it to the exact ones.
    const double cached_angle = snapped(angle, 0.05);
    // Rounding the logarithm makes neighbouring cached lengths differ by about 3 %, however long
    // the leg is. A length of 20 has the logarithm 2.996, which becomes 3.0, so the cached leg is
    // 20.09 long and is scaled by 0.996. The lower limit of 1 keeps a zero length away from the
    // logarithm.
    const double cached_length = std::exp(snapped(std::log(std::max(1.0, length)), 0.03));
    const auto kept = c.scoped_save();
    c.translate(joint.x, joint.y);
    c.rotate(angle);
    c.scale(1, length / cached_length);
    // The calls act on the picture in reverse order: this one turns the leg to point straight
    // down, the scale then stretches it along its length without changing its width, and the first
    // rotation turns it to the exact angle.
    c.rotate(-cached_angle);
    draw_cached_part(hash_of("leg", cached_angle, cached_length, width, side),
                     [&] { paint_leg(cached_angle, cached_length, width, side); });
}

// Paints with the joint at the origin. At angle 0 the leg points down, and a negative angle swings
// the paw forward, towards +x.
void FipDrawer::paint_leg(double angle, double length, double width, BodySide side) {
    const bool is_far = side == BodySide::far;
    const auto shade = [is_far](Colour colour) { return is_far ? mix(colour, INK, 0.18) : colour; };
    const Vec2 paw = rotated({0, length}, angle);
    const Colour colour = shade(coat.leg);
    // Only the path is rotated, not the whole context, so that the shading limits below stay
    // upright whatever the angle is.
    const auto path = [&](Ctx& c) {
        const auto kept = c.scoped_save();
        c.rotate(angle);
        leg_path(c, length, width);
    };
    const auto sock = [&](Ctx& c) {
        if (coat.has_socks) fill_oval(c, shade(coat.mark), {paw.x, paw.y + 1}, 1.3 * width, 4.2);
    };
    // The limits enclose joint and paw, whichever is higher. A hanging leg with paw.y 14 is shaded
    // from -8 to 28, a raised one with paw.y -17 from -25 to 14.
    shaded_part(c, path, colour, std::min(0.0, paw.y) - 8, std::max(0.0, paw.y) + 14, {.pattern = sock});
    if (is_far) return;

    // A walking leg swings by at most 0.42 and so keeps its toe lines. The licked foreleg, at
    // about -2.55 to -3, shows its sole. Angles in between, such as the -1.76 of a swat, get
    // neither.
    const bool shows_sole = std::abs(angle) > 2.15, stands = std::abs(angle) < 0.5;
    if (shows_sole) {
        const double paw_height = 0.46 * width;
        const auto kept = c.scoped_save();
        c.rotate(angle);
        fill_oval(c, PALETTE.rose, {0.4, length - 0.2}, 0.27 * width, 0.21 * width);
        // The y of a toe is a fraction of paw_height, measured from the end of the leg, while its
        // x is already in drawing units.
        for (const Vec2 toe : {Vec2{-0.3 * width, 0.62}, {0.5, 0.95}, {0.36 * width, 0.62}})
            fill_oval(c, PALETTE.rose_deep, {toe.x, length + toe.y * paw_height}, 0.12 * width, 0.11 * width);
    } else if (stands) {  // lines between the toes
        for (const double x : {paw.x - 0.6, paw.x + 1.9})
            line(c, outline_colour(colour), 1, {{x, paw.y + 0.6}, {x, paw.y + 2.4}});
    }
}

// ---- the tail ----

void FipDrawer::tail(const Curve& along) {
    constexpr double STEP = 0.5, MIN_LENGTH = 5;
    const auto rounded = [&](Vec2 p) {
        const Vec2 from_root = p - along.start;
        return Vec2{snapped(from_root.x, STEP), snapped(from_root.y, STEP)};
    };
    // The points are relative to the root, so a tail that merely moves with the body finds the
    // same cached picture.
    const Curve cached{{}, rounded(along.c1), rounded(along.c2), rounded(along.end)};
    const auto kept = c.scoped_save();
    c.translate(along.start.x, along.start.y);

    // The cached tail has rounded points, so turn and scale it until its tip is exactly at `along.end`. To find the
    // transform, treat both tips as complex numbers. Their quotient, re + im·i, is the rotation and scale from the
    // cached tip to the exact one.
    const Vec2 exact_tip = along.end - along.start;
    const double length_squared = dot(cached.end, cached.end);
    // For a very short tail the quotient would magnify the rounding error, and a tip at the root
    // would divide by zero. Such a tail keeps its rounded points.
    if (length_squared > MIN_LENGTH * MIN_LENGTH) {
        const double re = dot(exact_tip, cached.end) / length_squared;
        const double im = cross(cached.end, exact_tip) / length_squared;
        // For a cached tip (0, -30) and an exact tip (0.24, -30), re is 1 and im is 0.008, which
        // moves the tip by 0.24 to the right.
        c.transform({re, im, -im, re, 0, 0});
    }
    const uint64_t key = hash_of("tail", cached.c1.x, cached.c1.y, cached.c2.x, cached.c2.y, cached.end.x, cached.end.y,
                                 tail_root, tail_tip);
    draw_cached_part(key, [&] { draw_tail_along(c, coat, cached, look.tail, tail_root, tail_tip); });
}

Curve FipDrawer::tail_at(Vec2 root, FipTail mode, double angle) const {
    const double sway = tail_sway;
    // The second sine lets the tail shake for about one and a half seconds and then rest for as
    // long, because max() cuts off its negative half.
    const double flick = 9 * std::sin(15 * options.t) * std::max(0.0, std::sin(2.1 * options.t));
    // The curves below start at the root, with negative x behind the Fip and negative y above it.
    // Sway and flick act mainly on the tip, so the base of the tail stays still.
    Curve tail;
    switch (mode) {
        case FipTail::up:
        case FipTail::puff: tail = {0, 0, -7, -4, -6, -24, 1 + 0.25 * sway, -31}; break;
        case FipTail::low: tail = {0, 0, -10, 5, -20, 9, -29 + 0.2 * sway, 7}; break;
        case FipTail::swish: tail = {0, 0, -10, 3, -20, -1 + 0.6 * sway, -29, -4 + 1.6 * sway}; break;
        case FipTail::flick: tail = {0, 0, -13, -3, -12, -21, -6 + flick, -27 + 0.3 * std::abs(flick)}; break;
        case FipTail::stream: tail = {0, 0, -12, -1, -22, -1, -32, -5 + 0.25 * sway}; break;
        case FipTail::hang: tail = {0, 0, -4, 6, -4, 16, -6 + 0.35 * sway, 26}; break;
        case FipTail::ground: tail = {0, 0, -9, 8, -19, 10, -28 + 0.5 * sway, 6 - 0.5 * std::abs(sway)}; break;
        case FipTail::lowflick: tail = {0, 0, -12, 7, -24, 7, -35 + 0.2 * flick, 3 - 0.7 * std::abs(flick)}; break;
        case FipTail::by_pose: tail = {0, 0, -13, -3, -12, -21, -6 + sway, -27}; break;
    }
    const double length = look.tail == Tail::bob ? 0.4 : 1;
    // Turns and shortens the curve about its root, which therefore stays attached to the body.
    const auto place = [&](Vec2 p) { return root + rotated(p, angle) * length; };
    return {place(tail.start), place(tail.c1), place(tail.c2), place(tail.end)};
}

// ---- the body ----

void FipDrawer::furry_part(DrawFunctionRef path, double top, double bottom, DrawFunctionRef marks) {
    shaded_part(c, [&](Ctx& c) { fur_path(c, coat, path); }, coat.base, top, bottom, {.pattern = marks});
}

void FipDrawer::standing_path(Ctx& c) const {
    // The sag lowers both control points of the belly curve, which lowers the middle of the belly
    // by three quarters of it: a sag of 2 takes it from -4.5 to -3.
    const double sag = coat.belly_sag;
    c.moveTo(scaled_x(-20), -17);
    c.bezierCurveTo(scaled_x(-12), -27, scaled_x(8), -28, scaled_x(16), -23);
    c.bezierCurveTo(scaled_x(23), -19, scaled_x(23), -9, scaled_x(15), -6);
    c.bezierCurveTo(scaled_x(5), -4 + sag, scaled_x(-8), -4 + sag, scaled_x(-16), -6);
    c.bezierCurveTo(scaled_x(-24), -8, scaled_x(-25), -14, scaled_x(-20), -17);
    c.closePath();
}

// `belly_up` exchanges the shading limits but doesn't turn the shape.
void FipDrawer::standing_body(bool belly_up) {
    const auto marks = [&](Ctx& c) { standing_marks(c, coat, width_scale); };
    furry_part([&](Ctx& c) { standing_path(c); }, belly_up ? -3 : -28, belly_up ? -28 : -3, marks);
}

void FipDrawer::standing_thigh(bool belly_up) {
    const Thigh shape{.at = {scaled_x(-13), -14},
                      .radii = {scaled_x(9), 8.5},
                      .top = belly_up ? -4.0 : -24.0,
                      .bottom = belly_up ? -24.0 : -4.0,
                      .edge_from = -1.4,
                      .edge_to = 1.1};
    thigh(shape, [&](Ctx& c) { standing_path(c); }, [&](Ctx& c) { standing_marks(c, coat, width_scale); });
}

// Draws a thigh on the hind part of the body, clipped to the body. Only the front edge of the thigh has an outline of
// its own.
void FipDrawer::thigh(const Thigh& shape, DrawFunctionRef body_path, DrawFunctionRef marks) {
    const Vec2 at = shape.at, radii = shape.radii;
    const auto oval = [&](Ctx& c) { c.ellipse(at.x, at.y, radii.x, radii.y, shape.angle, 0, TAU); };
    // Uses the same furry outline as furry_part(), so that the piece drawn again below lies
    // exactly on the body's outline.
    const auto body = [&](Ctx& c) { fur_path(c, coat, body_path); };
    const auto clipped_to = [&](DrawFunctionRef clip_path, FunctionRef<void()> paint) {
        const auto kept = c.scoped_save();
        c.beginPath();
        clip_path(c);
        c.clip();
        paint();
    };
    clipped_to(body, [&] {
        shaded_part(c, oval, coat.base, shape.top, shape.bottom, {.pattern = marks, .outlined = false});
    });
    clipped_to(oval, [&] {  // the thigh has covered a part of the body's outline, so draw that part again
        c.beginPath();
        body(c);
        c.stroke();
    });
    // Angle 0 points forward and positive angles go down, so the standing thigh's arc from -1.4 to
    // 1.1 runs from near its top round the front.
    c.beginPath();
    c.ellipse(at.x, at.y, radii.x, radii.y, shape.angle, shape.edge_from, shape.edge_to);
    c.stroke();
}

// ---- the head ----

void FipDrawer::head(Vec2 at, const HeadPose& pose) {
    // Round the values that change all the time, so that only a few different heads have to be painted and cached.
    FipHead head;
    head.front = pose.front.value_or(face_front);
    head.gaze = snapped(options.gaze, 1 / 32.);
    head.ears = options.ears != FipEars::by_pose ? options.ears : pose.ears;
    // Flat ears win here even over the ears that the caller's options ask for.
    if (options.pose == FipPose::skulk) head.ears = FipEars::flat;
    head.eyes = options.eyes != FipEyes::by_pose ? options.eyes : pose.eyes;
    head.pupils = snapped(options.pupils, 1 / 4.);
    if (head.ears == FipEars::twitch) {  // a short flick every two and a half seconds
        // The high power leaves a narrow peak: at a sine of 0.7 the flick is only 0.014, which is
        // rounded to 0 below. For most of the cycle the same cached head is used.
        const double flick = std::pow(std::max(0.0, std::sin(2.6 * options.t)), 12);
        head.ear_flick = snapped(0.55 * flick, 1 / 32.);
    }
    head.mouth = snapped(std::clamp(std::max(pose.mouth, options.mouth), 0.0, 1.0), 1 / 16.);
    head.tongue = pose.tongue;
    head.happy = options.happy;
    head.blink = options.blink;
    head.drowsy = is_seated && look.trait == Trait::sleepy;
    const bool is_mirrored = (front_figure != FrontFigure::none ? dir : shown_dir) < 0;
    // Mirroring exchanges left and right, so the colours are exchanged too. Equal eyes leave this
    // false, and both directions share one cached head.
    head.swaps_eye_colours = look.left_eye != look.right_eye && is_mirrored;

    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // An open mouth from the options lifts the face by up to 0.22. A mouth opened by the pose
    // doesn't, because the pose brings its own tilt.
    c.rotate(pose.tilt - 0.22 * std::clamp(options.mouth, 0.0, 1.0));
    c.translate(0, 1.6);
    c.scale(FIP_HEAD);
    // Divided by the scale, so that the head's outline is as thick as the unscaled
    // PALETTE.line_width.
    c.lineWidth = PALETTE.line_width / FIP_HEAD;
    draw_cached_part(hash_of("head", head.key()), [&] { draw_head(c, coat, look, head); });
}

}  // namespace tuft
