// Legs, tails, bodies: the parts that the Fip's views are put together from.
#include "figures/internal/fip_drawer.h"

namespace tuft {

namespace {

Vec2 turned(Vec2 p, double angle) { return Transform::rotation(angle) * p; }

}  // namespace

void FipDrawer::draw_cached_part(uint64_t key, FunctionRef<void()> paint) {
    tuft::draw_cached(c, hash_of(look_key, key), paint);
}

// ---- legs ----

void FipDrawer::leg(Vec2 joint, double angle, double length, double width, bool far) {
    const double a = snapped(angle, 0.05), l = std::exp(snapped(std::log(std::max(1.0, length)), 0.03));
    auto kept = c.scoped_save();
    c.translate(joint.x, joint.y);
    c.rotate(angle);
    c.scale(1, length / l);
    c.rotate(-a);
    draw_cached_part(hash_of("leg", a, l, width, far), [&] { paint_leg(a, l, width, far); });
}

void FipDrawer::paint_leg(double angle, double length, double width, bool far) {
    const double w = width, swell = 0.46 * w;
    const auto shade = [far](Colour colour) { return far ? mix(colour, INK, 0.18) : colour; };
    const Vec2 paw = turned({0, length}, angle);
    const Colour colour = shade(coat.leg);
    shaded_part(c, [&](Ctx& c) {
        auto kept = c.scoped_save();
        c.rotate(angle);
        leg_path(c, length, w);
    }, colour, std::min(0.0, paw.y) - 8, std::max(0.0, paw.y) + 14, {.pattern = [&](Ctx& c) {
        if (coat.socks) fill_oval(c, shade(coat.mark), {paw.x, paw.y + 1}, 1.3 * w, 4.2);
    }});
    if (far) return;
    if (std::abs(angle) > 2.15) {  // the sole is turned to the viewer
        auto kept = c.scoped_save();
        c.rotate(angle);
        fill_oval(c, PALETTE.rose, {0.4, length - 0.2}, 0.27 * w, 0.21 * w);
        for (const Vec2 toe : {Vec2{-0.3 * w, 0.62}, {0.5, 0.95}, {0.36 * w, 0.62}}) fill_oval(c, PALETTE.rose_deep, {toe.x, length + toe.y * swell}, 0.12 * w, 0.11 * w);
    } else if (std::abs(angle) < 0.5) {  // it stands on this paw
        for (const double x : {paw.x - 0.6, paw.x + 1.9}) line(c, outline_colour(colour), 1, {{x, paw.y + 0.6}, {x, paw.y + 2.4}});
    }
}

// ---- the tail ----

void FipDrawer::tail(const Curve& along) {
    constexpr double STEP = 0.5;
    const auto from_root = [&](Vec2 p) { return Vec2{snapped(p.x - along.start.x, STEP), snapped(p.y - along.start.y, STEP)}; };
    const Curve steps{{}, from_root(along.c1), from_root(along.c2), from_root(along.end)};
    auto kept = c.scoped_save();
    c.translate(along.start.x, along.start.y);
    // Turn and stretch the step a little, so that its tip lies where the exact one does.
    const Vec2 exact = along.end - along.start;
    if (const double size = dot(steps.end, steps.end); size > 25) {
        const double re = dot(exact, steps.end) / size, im = cross(steps.end, exact) / size;
        c.transform({re, im, -im, re, 0, 0});
    }
    draw_cached_part(hash_of("tail", steps.c1.x, steps.c1.y, steps.c2.x, steps.c2.y, steps.end.x, steps.end.y, tail_root, tail_tip),
             [&] { draw_tail_along(c, coat, steps, look.tail, tail_root, tail_tip); });
}

Curve FipDrawer::tail_at(Vec2 root, FipTail mode, double angle) const {
    const double sw = tail_sway, flick = 9 * std::sin(15 * options.t) * std::max(0.0, std::sin(2.1 * options.t));
    Curve tail;
    switch (mode) {
        case FipTail::up:
        case FipTail::puff: tail = {0, 0, -7, -4, -6, -24, 1 + 0.25 * sw, -31}; break;
        case FipTail::low: tail = {0, 0, -10, 5, -20, 9, -29 + 0.2 * sw, 7}; break;
        case FipTail::swish: tail = {0, 0, -10, 3, -20, -1 + 0.6 * sw, -29, -4 + 1.6 * sw}; break;
        case FipTail::flick: tail = {0, 0, -13, -3, -12, -21, -6 + flick, -27 + 0.3 * std::abs(flick)}; break;
        case FipTail::stream: tail = {0, 0, -12, -1, -22, -1, -32, -5 + 0.25 * sw}; break;
        case FipTail::hang: tail = {0, 0, -4, 6, -4, 16, -6 + 0.35 * sw, 26}; break;
        case FipTail::ground: tail = {0, 0, -9, 8, -19, 10, -28 + 0.5 * sw, 6 - 0.5 * std::abs(sw)}; break;
        case FipTail::lowflick: tail = {0, 0, -12, 7, -24, 7, -35 + 0.2 * flick, 3 - 0.7 * std::abs(flick)}; break;
        case FipTail::by_pose: tail = {0, 0, -13, -3, -12, -21, -6 + sw, -27}; break;
    }
    const double length = look.tail == Tail::bob ? 0.4 : 1;
    const auto place = [&](Vec2 p) { return root + turned(p, angle) * length; };
    return {place(tail.start), place(tail.c1), place(tail.c2), place(tail.end)};
}

// ---- the body ----

void FipDrawer::furry_part(DrawFunctionRef path, double y0, double y1, DrawFunctionRef marks) {
    shaded_part(c, [&](Ctx& c) { fur_path(c, coat, path); }, coat.base, y0, y1, {.pattern = marks});
}

void FipDrawer::standing_path(Ctx& c) const {
    const double sag = coat.belly_sag;
    c.moveTo(scaled_x(-20), -17);
    c.bezierCurveTo(scaled_x(-12), -27, scaled_x(8), -28, scaled_x(16), -23);
    c.bezierCurveTo(scaled_x(23), -19, scaled_x(23), -9, scaled_x(15), -6);
    c.bezierCurveTo(scaled_x(5), -4 + sag, scaled_x(-8), -4 + sag, scaled_x(-16), -6);
    c.bezierCurveTo(scaled_x(-24), -8, scaled_x(-25), -14, scaled_x(-20), -17);
    c.closePath();
}

void FipDrawer::standing_body(bool belly_up) {
    furry_part([&](Ctx& c) { standing_path(c); }, belly_up ? -3 : -28, belly_up ? -28 : -3, [&](Ctx& c) { standing_marks(c, coat, width_scale); });
}

void FipDrawer::standing_haunch(bool belly_up) {
    haunch([&](Ctx& c) { standing_path(c); }, [&](Ctx& c) { standing_marks(c, coat, width_scale); }, {scaled_x(-13), -14}, {scaled_x(9), 8.5}, 0, belly_up ? -4 : -24,
           belly_up ? -24 : -4, -1.4, 1.1);
}

// A thigh lies on the rump, and ends where that ends. Only its front edge has a line of its own.
void FipDrawer::haunch(DrawFunctionRef rump, DrawFunctionRef marks, Vec2 at, Vec2 size, double angle, double y0, double y1, double edge_from, double edge_to) {
    const auto thigh = [&](Ctx& c) { c.ellipse(at.x, at.y, size.x, size.y, angle, 0, TAU); };
    const auto within = [&](DrawFunctionRef shape, FunctionRef<void()> paint) {
        const auto kept = c.scoped_save();
        c.beginPath();
        shape(c);
        c.clip();
        paint();
    };
    const auto fur = [&](Ctx& c) { fur_path(c, coat, rump); };
    within(fur, [&] { shaded_part(c, thigh, coat.base, y0, y1, {.pattern = marks, .outlined = false}); });
    within(thigh, [&] {  // it has covered the rump's line
        c.beginPath();
        fur(c);
        c.stroke();
    });
    c.beginPath();
    c.ellipse(at.x, at.y, size.x, size.y, angle, edge_from, edge_to);
    c.stroke();
}

// ---- the head ----

void FipDrawer::head(Vec2 at, const HeadPose& wish) {
    FipHead h;
    h.front = wish.front.value_or(face_front);
    h.gaze = snapped(options.gaze, 1 / 32.);
    h.ears = options.pose == FipPose::skulk ? FipEars::flat : options.ears != FipEars::by_pose ? options.ears : wish.ears;
    h.eyes = options.eyes != FipEyes::by_pose ? options.eyes : wish.eyes;
    h.pupils = snapped(options.pupils, 1 / 4.);
    // Every two seconds and a half the far ear flicks back.
    if (h.ears == FipEars::twitch) h.ear_flick = snapped(0.55 * std::pow(std::max(0.0, std::sin(2.6 * options.t)), 12), 1 / 32.);
    h.mouth = snapped(std::clamp(std::max(wish.mouth, options.mouth), 0.0, 1.0), 1 / 16.);
    h.tongue = wish.tongue;
    h.happy = options.happy;
    h.blink = options.blink;
    h.drowsy = seated && look.trait == Trait::sleepy;
    h.swaps_eye_colours = look.left_eye != look.right_eye && (front_figure != FrontFigure::none ? dir : shown_dir) < 0;

    auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(wish.rot - 0.22 * std::clamp(options.mouth, 0.0, 1.0));
    c.translate(0, 1.6);
    c.scale(FIP_HEAD);
    c.lineWidth = PALETTE.line_width / FIP_HEAD;
    draw_cached_part(hash_of("head", h.key()), [&] { draw_head(c, coat, look, h); });
}

}  // namespace tuft
