// Yarn up close: strands, knots and the ball that is made of all of them.
#include "art/materials.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr Colour LIGHT = "#FFFFFF";

// Its twist, and the fuzz along both sides.
static void paint_plies(Ctx& c, const Bow& bow, Colour colour, double width) {
    std::vector<Vec2> plies, fuzz;
    const double length = distance(bow.a, bow.c) + distance(bow.c, bow.b);
    const int n = std::max(2, int(length / 5.5));
    for (int i = 1; i < n; i++) {
        const double t = double(i) / n;
        const Vec2 at = bow.at(t);
        Vec2 along = (bow.c - bow.a) * (1 - t) + (bow.b - bow.c) * t;
        if (const double l = along.length(); l > 0) along = along * (1 / l);
        const Vec2 aside = Vec2{-along.y, along.x} * width;
        plies.insert(plies.end(), {at + aside * 0.42 - along * 2.2, at - aside * 0.42 + along * 2.2});
        if (i % 3 != 1) continue;
        const Vec2 out = aside * (i % 2 ? 1 : -1), up = out * (1 / width);
        const Vec2 hair[] = {at + out * 0.5, at + out * 0.5 + up * 2.4 + along * 2, at + out * 0.5 + up * 2 + along * 4.5};
        fuzz.insert(fuzz.end(), {hair[0], hair[1], hair[1], hair[2]});
    }
    c.stroke_segments(plies, mix(colour, INK, 0.28).with_alpha(0.55f), 1.15, false);
    c.stroke_segments(fuzz, mix(colour, LIGHT, 0.45).with_alpha(0.8f), 0.9, false);
}

void paint_strand(Ctx& c, const Bow& bow, Colour colour, double width) {
    const std::vector<Vec2> points = c.flatten_quad(bow.a.x, bow.a.y, bow.c.x, bow.c.y, bow.b.x, bow.b.y);
    std::vector<Vec2> moved(points.size());
    const auto stroke = [&](Vec2 by, Colour with, double wide) {
        const Vec2 shift = c.device_transform().map_vector(by);
        for (size_t i = 0; i < points.size(); i++) moved[i] = points[i] + shift;
        c.stroke_device_polyline(moved, with, wide);
    };
    stroke({1.5, 3}, shadow_colour(0.16), width + 2);
    stroke({}, outline_colour(colour), width + 2.4);
    stroke({}, colour, width);
    stroke({-0.9, -1.4}, mix(colour, LIGHT, 0.45).with_alpha(0.75f), 0.28 * width);
    paint_plies(c, bow, colour, width);
}

// ---- knots

void shrink(Ctx& c, double by) {
    c.scale(by);
    c.temporary_scale = c.temporary_scale * by;
}

void paint_knot(Ctx& c, Vec2 at, const KnotLook& look) {
    const auto kept = c.scoped_save();
    const double size = 1 + 0.2 * look.height + 0.08 * look.wobble * std::sin(14 * look.wobble), r = KNOT_RADIUS * size;
    c.fillStyle = shadow_colour(0.2 - 0.06 * look.height);
    fill_oval(c, {at.x + 2 + 4 * look.height, at.y + 0.7 * r + 7 * look.height}, 0.95 * r, 0.42 * r);
    at.y -= 5 * look.height;
    if (look.height > 0.05) {
        c.fillStyle = PALETTE.cream.with_alpha(float(0.55 * look.height));
        fill_disc(c, at, r + 10);
        ring(c, PALETTE.butter_deep.with_alpha(float(0.7 * look.height)), 2.5, at, r + 10);
    }
    if (look.all_free) ring(c, PALETTE.mint_deep.with_alpha(0.7f), 3, at, r + 5 + 1.5 * std::sin(6 * look.t));
    {
        const auto ball = c.scoped_save();
        c.translate(at.x, at.y);
        shrink(c, size);
        c.draw_cached(hash_of("yarn knot"), [&] { yarn_ball(c, {}, KNOT_RADIUS, "#FFE2A6"); });
    }
    if (look.snags) ring(c, PALETTE.rose_deep.with_alpha(float(0.55 + 0.25 * std::sin(5 * look.t))), 2.4, at, r + 4);
}

// ---- the ball, wound of all strands

// Two layers of strands side by side, bent like the ball; the upper one lies across a part of the lower.
static void paint_wool(Ctx& c, const YarnRun& run, double r) {
    size_t strand = 0;
    const auto wound = [&](double turned) {
        const auto layer = c.scoped_save();
        c.rotate(turned);
        c.lineCap = Cap::butt;
        const double wide = 0.3 * r;
        for (double x = -r; x <= 1.1 * r; x += wide) {
            const Colour colour = run.strand_colour(strand++);
            const auto bend = [&](double at, Colour with, double width) {
                c.strokeStyle = with;
                c.lineWidth = width;
                c.beginPath();
                c.ellipse(at - 1.1 * r, 0, 1.1 * r, 1.36 * r, 0, -1.1, 1.1);
                c.stroke();
            };
            bend(x, colour, wide + 0.5);
            bend(x - 0.05 * r, mix(colour, LIGHT, 0.4), 0.07 * r);
            bend(x + 0.5 * wide, outline_colour(colour, 0.35), 0.045 * r);
        }
    };
    wound(0.5);
    c.beginPath();
    c.ellipse(-0.24 * r, 0.56 * r, 1.2 * r, 0.68 * r, -0.35, 0, TAU);
    c.clip();
    wound(-1.1);
}

// The wool turns, the light on it doesn't.
void paint_ball(Ctx& c, const YarnRun& run, Vec2 at, const BallLook& look) {
    constexpr double R = 20;
    const auto disc = [](Ctx& c) {
        c.beginPath();
        c.arc(0, 0, R, 0, TAU);
    };
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    fill_oval(c, shadow_colour(0.22), {2, 0.92 * look.r}, 0.95 * look.r, 0.3 * look.r);
    c.scale(1 + 0.3 * look.squash, 1 - 0.3 * look.squash);
    {
        const auto wound = c.scoped_save();
        shrink(c, look.r / R);
        // It grows from a dot: one recording for all its sizes would be a smudge.
        const double size = snapped(std::log(look.r / R), 0.25);
        {
            const auto turned = c.scoped_save();
            c.rotate(look.spin);
            c.draw_cached_any_angle(hash_of("yarn ball", run.options.level_index, size), [&] {
                disc(c);
                c.clip();
                paint_wool(c, run, R);
            });
        }
        c.draw_cached(hash_of("yarn ball's light", size), [&] {
            disc(c);
            c.clip();
            cel_shade(c, -R, R);
        });
    }
    ring(c, outline_colour(PALETTE.butter_deep), std::min(1.7, 0.08 * look.r), {}, look.r);
}

}  // namespace tuft::yarn_tangle
