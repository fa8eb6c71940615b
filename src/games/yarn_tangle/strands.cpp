// Draws yarn: strands, knots, and the ball that is wound from all strands.
#include "art/materials.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr Colour LIGHT = "#FFFFFF";

// ---- strands

// Draws the twist of the yarn as short slanted lines, and small hairs that stick out on both sides.
static void twist_and_hairs(Ctx& c, const StrandCurve& curve, Colour colour, double width) {
    constexpr double SPACING = 5.5;
    // Pairs of points, each for one short line.
    std::vector<Vec2> twist, hairs;
    const double length = distance(curve.from, curve.control) + distance(curve.control, curve.to);
    const int count = std::max(2, int(length / SPACING));
    for (int i = 1; i < count; i++) {
        const double t = double(i) / count;
        const Vec2 at = curve.point_at(t);
        // the direction of the yarn, and half its width to one side
        Vec2 along = (curve.control - curve.from) * (1 - t) + (curve.to - curve.control) * t;
        if (const double l = along.length(); l > 0) along = along * (1 / l);
        const Vec2 across = Vec2{-along.y, along.x} * width;
        twist.insert(twist.end(), {at + across * 0.42 - along * 2.2, at - across * 0.42 + along * 2.2});

        const bool has_hair = i % 3 == 1;
        if (!has_hair) continue;
        const Vec2 to_side = across * (i % 2 ? 1 : -1);
        const Vec2 outward = to_side * (1 / width);
        const Vec2 root = at + to_side * 0.5;
        const Vec2 bend = root + outward * 2.4 + along * 2;
        const Vec2 tip = root + outward * 2 + along * 4.5;
        hairs.insert(hairs.end(), {root, bend, bend, tip});
    }
    c.stroke_segments(twist, mix(colour, INK, 0.28).with_alpha(0.55f), 1.15, false);
    c.stroke_segments(hairs, mix(colour, LIGHT, 0.45).with_alpha(0.8f), 0.9, false);
}

void draw_strand(Ctx& c, const StrandCurve& curve, Colour colour, double width) {
    const auto [from, control, to] = curve;
    // The strand consists of several lines of the same shape, so flatten the curve only once.
    const std::vector<Vec2> points = c.flatten_quad(from.x, from.y, control.x, control.y, to.x, to.y);
    std::vector<Vec2> shifted_points(points.size());
    const auto line_with_offset = [&](Vec2 offset, Colour line_colour, double line_width) {
        const Vec2 device_offset = c.device_transform().map_vector(offset);
        for (size_t i = 0; i < points.size(); i++) shifted_points[i] = points[i] + device_offset;
        c.stroke_device_polyline(shifted_points, line_colour, line_width);
    };
    const Vec2 shadow_offset = {1.5, 3}, highlight_offset = {-0.9, -1.4};
    line_with_offset(shadow_offset, shadow_colour(0.16), width + 2);
    line_with_offset({}, outline_colour(colour), width + 2.4);
    line_with_offset({}, colour, width);
    line_with_offset(highlight_offset, mix(colour, LIGHT, 0.45).with_alpha(0.75f), 0.28 * width);
    twist_and_hairs(c, curve, colour, width);
}

// ---- knots

void scale_recordings(Ctx& c, double factor) {
    c.scale(factor);
    c.temporary_scale = c.temporary_scale * factor;
}

void draw_knot(Ctx& c, Vec2 at, const KnotLook& look) {
    const auto kept = c.scoped_save();
    const double size = 1 + 0.2 * look.lift + 0.08 * look.wobble * std::sin(14 * look.wobble);
    const double radius = KNOT_RADIUS * size;

    // The shadow stays on the blanket, while the knot rises.
    c.fillStyle = shadow_colour(0.2 - 0.06 * look.lift);
    fill_oval(c, {at.x + 2 + 4 * look.lift, at.y + 0.7 * radius + 7 * look.lift}, 0.95 * radius, 0.42 * radius);
    at.y -= 5 * look.lift;

    if (look.lift > 0.05) {
        c.fillStyle = PALETTE.cream.with_alpha(float(0.55 * look.lift));
        fill_disc(c, at, radius + 10);
        ring(c, PALETTE.butter_deep.with_alpha(float(0.7 * look.lift)), 2.5, at, radius + 10);
    }
    if (look.all_is_free) {
        ring(c, PALETTE.mint_deep.with_alpha(0.7f), 3, at, radius + 5 + 1.5 * std::sin(6 * look.t));
    }
    {
        const auto ball = c.scoped_save();
        c.translate(at.x, at.y);
        scale_recordings(c, size);
        c.draw_cached(hash_of("yarn knot"), [&] { yarn_ball(c, {}, KNOT_RADIUS, "#FFE2A6"); });
    }
    if (look.lies_on_strand) {
        const double opacity = 0.55 + 0.25 * std::sin(5 * look.t);
        ring(c, PALETTE.rose_deep.with_alpha(float(opacity)), 2.4, at, radius + 4);
    }
}

// ---- the ball

// Draws one strand on the ball, as an arc that follows the ball's curvature. It crosses the middle of the ball at `x`.
static void strand_on_ball(Ctx& c, Colour colour, double x, double width, double ball_radius) {
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.beginPath();
    c.ellipse(x - 1.1 * ball_radius, 0, 1.1 * ball_radius, 1.36 * ball_radius, 0, -1.1, 1.1);
    c.stroke();
}

// Draws the strands on the ball in two layers. The upper one covers a part of the lower one, in another direction.
static void wound_strands(Ctx& c, const YarnRun& run, double r) {
    size_t strand = 0;
    const auto layer = [&](double angle) {
        const auto kept = c.scoped_save();
        c.rotate(angle);
        c.lineCap = Cap::butt;
        const double width = 0.3 * r;
        for (double x = -r; x <= 1.1 * r; x += width) {
            const Colour colour = run.strand_colour(strand);
            strand++;
            strand_on_ball(c, colour, x, width + 0.5, r);
            strand_on_ball(c, mix(colour, LIGHT, 0.4), x - 0.05 * r, 0.07 * r, r);
            strand_on_ball(c, outline_colour(colour, 0.35), x + 0.5 * width, 0.045 * r, r);
        }
    };
    layer(0.5);
    c.beginPath();
    c.ellipse(-0.24 * r, 0.56 * r, 1.2 * r, 0.68 * r, -0.35, 0, TAU);
    c.clip();
    layer(-1.1);
}

void draw_ball(Ctx& c, const YarnRun& run, Vec2 at, const BallLook& look) {
    constexpr double RECORDED_RADIUS = 20;
    const auto clip_to_ball = [](Ctx& c) {
        c.beginPath();
        c.arc(0, 0, RECORDED_RADIUS, 0, TAU);
        c.clip();
    };
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    fill_oval(c, shadow_colour(0.22), {2, 0.92 * look.radius}, 0.95 * look.radius, 0.3 * look.radius);
    c.scale(1 + 0.3 * look.squash, 1 - 0.3 * look.squash);
    {
        const auto scaled = c.scoped_save();
        scale_recordings(c, look.radius / RECORDED_RADIUS);
        // The ball grows from a dot. A recording of the dot would be blurred when it is enlarged, so make a new one for
        // each step in size.
        const double size_step = snapped(std::log(look.radius / RECORDED_RADIUS), 0.25);
        {
            const auto rolled = c.scoped_save();
            c.rotate(look.angle);
            c.draw_cached_any_angle(hash_of("yarn ball", run.options.level_index, size_step), [&] {
                clip_to_ball(c);
                wound_strands(c, run, RECORDED_RADIUS);
            });
        }
        // The light comes from above, so the shading doesn't roll with the ball.
        c.draw_cached(hash_of("yarn ball's light", size_step), [&] {
            clip_to_ball(c);
            cel_shade(c, -RECORDED_RADIUS, RECORDED_RADIUS);
        });
    }
    ring(c, outline_colour(PALETTE.butter_deep), std::min(1.7, 0.08 * look.radius), {}, look.radius);
}

}  // namespace tuft::yarn_tangle
