// Who comes by while one tries to stare. The `progress` of each is 0 to 1 while it comes, up to 2 while it stays,
// up to 3 while it goes.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

// Draws the visitor of the current visit, if there is one. `paint_visitor` is asked for one depth
// at a time and hands over to the painter whose lure and depth both match. The painters keep
// nothing between frames: they work out position, pose and opacity afresh from the visit's
// progress and, for some, the run's clock and the visit's `own` number. Shapes are cached under
// keys that hold whatever changes their look, while movement is applied outside the cache as a
// transform.
static constexpr Vec2 HEAD = LAWN_SEAT + Vec2{15, -40} * FIP_SIZE;  // the Fip's, on the lawn

// ---- a moth around the Fip's head

static void paint_wings(Ctx& c, double flap) {
    constexpr Colour WING = "#F1E6F4", BODY = "#D9C3A6";
    for (const double side : {-1.0, 1.0}) {
        const auto wing = c.scoped_save();
        // A negative `side` mirrors the wing, and `flap` narrows it towards the body: 1 is fully
        // spread, 0.35 about a third as wide.
        c.scale(side * flap, 1);
        cel_oval(c, {6, 4.5}, 5, 4, PALETTE.lilac, 1.1, 0.4);
        cel_oval(c, {7.5, -3}, 8, 6, WING, 1.1, -0.4);
        fill_disc(c, PALETTE.lilac_deep, {9, -3.5}, 1.8);
    }
    for (const double side : {-1.0, 1.0}) line(c, mix(PALETTE.plum, WING, 0.3), 0.9, {{side, -6}, {2 * side, -10}, {5 * side, -11}});
    cel_oval(c, {0, 0}, 2.6, 6.4, BODY, 1.1);
}

void paint_moth(Ctx& c, Vec2 at, double size, double flap) {
    // `flap` is part of the cache key, so coarse steps let neighbouring values share a picture. It
    // must be snapped before both the key and the drawing use it.
    flap = snapped(flap, 0.1);
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    c.draw_cached(hash_of("stare moth", flap, size), [&] { paint_wings(c, flap); });
}

static void moth(Ctx& c, const StareRun& run) {
    const double progress = run.visit->progress(), t = run.t, a = 3.4 * t;
    // Circles between 18 left and 78 right of the head. The height runs 1.3 times as fast, so the
    // path repeats only after ten rounds.
    const Vec2 round = HEAD + Vec2{30 + 48 * std::cos(a), -14 + 26 * std::sin(1.3 * a)};
    Vec2 at = round;
    if (progress < 1) {
        const double u = smoothstep(progress);
        // Starts 20 beyond the right edge of the view, but no further out than x = 440.
        const Vec2 from = {run.fit.view.right() > 420 ? 440 : run.fit.view.right() + 20, HEAD.y - 160};
        // The target itself moves. At u = 1 the wobble is gone and the moth is exactly on its
        // round, so it doesn't jump when the stay begins.
        at = from + (round - from) * u + Vec2{0, 8 * std::sin(7 * t) * (1 - u)};
    } else if (progress > 2) {
        // Speeds up as it leaves: halfway through, the factor is 0.25 + 0.2 = 0.45, at the end
        // 1.4, which is 364 to the right and 308 up.
        at = round + Vec2{260, -220} * ((progress - 2) * (progress - 2) + 0.4 * (progress - 2));
    }
    additive_glow(c, at, 36, 36, "#FFECBE", 0.35);
    paint_moth(c, at, 1.9, 0.35 + 0.65 * std::abs(std::sin(22 * t)));
}

// ---- a leaf that falls past its nose

static void falling_leaf(Ctx& c, const StareRun& run) {
    const double progress = run.visit->progress(), top = run.fit.view.y + 40;
    Vec2 at;
    double turned, alpha = 1;
    const Vec2 before = {HEAD.x + 70, HEAD.y - 80}, nose = {HEAD.x + 44, HEAD.y + 10};
    if (progress < 1) {
        // The fourth power delays the sideways move: halfway down, only 0.0625 of it is done.
        const double past_neighbour = progress * progress * progress * progress;  // clear of its face
        const double swing = 14 * std::sin(7 * progress) * (1 - progress);
        at = {lerp(146, before.x, past_neighbour) + swing, lerp(top, before.y, progress)};
        turned = std::sin(6 * progress) * (1 - progress);
    } else if (progress < 2) {
        const double u = progress - 1;
        // The swing is 0 at both ends, so this stretch starts at `before` and ends at `nose`,
        // where its neighbours meet it.
        at = before + (nose - before) * u + Vec2{22 * std::sin(9 * u) * (1 - u), 0};
        turned = 0.8 * std::sin(8 * u);
    } else {
        const double u = progress - 2;
        at = {nose.x + 16 * std::sin(4 * u), lerp(nose.y, LAWN_SEAT.y + 8, smoothstep(u))};
        // Starts from the angle that the stay ends with, 0.8 * sin(8), so the leaf doesn't snap
        // round.
        turned = lerp(0.8 * std::sin(8.0), 1.4, smoothstep(u));
        // Stays opaque until u = 0.8, then fades: at u = 0.9 it is 0.5.
        alpha = std::min(1.0, 5 * (1 - u));
    }
    static constexpr Colour COLOURS[] = {"#F6B67A", "#EE9A72", "#F2C063"};
    const auto kept = c.scoped_save();
    c.globalAlpha *= alpha;
    c.translate(at.x, at.y);
    c.rotate(turned);
    // `own` must be at least 0 and below 1: 0.5 gives index 1, but 1 would read past the three
    // colours. The key uses the same index as the colour.
    c.draw_cached_any_angle(hash_of("stare leaf", int(3 * run.visit->own)), [&] {
        line(c, "#B5734F", 2.4, {{0, 20}, {1, 28}});
        leaf(c, {0, 22}, 0, 46, 32, COLOURS[int(3 * run.visit->own)]);
    });
}

// ---- a bird on the fence

static void perched_bird(Ctx& c, const StareRun& run) {
    constexpr double SIZE = 2.5, X = 124;
    const double progress = run.visit->progress(), high = 8.5 * SIZE;
    const bool beats = std::sin(30 * run.t) > 0;
    Vec2 at = {X, FENCE - high};
    BirdPose pose = BirdPose::stands;
    if (progress < 1) {
        const double u = smoothstep(progress);
        // Climbs up to 30 above the straight line midway. That arc is 0 at u = 1, so the bird
        // lands exactly on its perch.
        at = {lerp(-30, X, u), lerp(FENCE - 190, FENCE, u) - high - 30 * std::sin(PI * u)};
        if (u < 0.95) pose = beats ? BirdPose::wings_up : BirdPose::wings_down;
    } else if (progress < 2) {
        const double hops = 3 * (progress - 1), hop = fraction(hops);
        // Even hops go 8 to the right and odd ones come back, each 9 high. At 1.5 hops, it is 4 to
        // the right at the top of its jump.
        at += Vec2{8 * (int(hops) % 2 ? 1 - smoothstep(hop) : smoothstep(hop)), -9 * std::sin(PI * hop)};
    } else {
        at += Vec2{300, -260} * (progress - 2);
        pose = beats ? BirdPose::wings_up : BirdPose::wings_down;
    }
    // The shadow stays at the fence while the bird hops, and is left out in flight.
    if (pose == BirdPose::stands) soft_shadow(c, at.x, FENCE + 3, 22, 4, 0.2);
    {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y);
        c.scale(SIZE);
        const bool blue = run.visit->own > 0.5;
        c.draw_cached(hash_of("stare bird", pose, blue), [&] {
            bird(c, {0, 0}, pose, 1, blue ? BLUE_TIT : ROSE_BIRD);
        });
    }
    // Once lured, the note shows for the first half of each second: at 2.3 s it is there, at 2.7 s
    // it isn't.
    if (!run.lured() || std::fmod(run.visit->state_t, 1) > 0.5) return;
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.fillText("♪", at.x + 26, at.y - 22);
}

// ---- a hedgehog behind the flowers

static void paint_hedgehog(Ctx& c, double sniff) {
    constexpr Colour QUILLS = "#A97E62", FACE = "#F0D9BE";
    // Upper half of an oval with 15 spikes: odd points lie at radius 19, even ones at 15.5.
    // Closing the path makes the flat belly.
    const auto dome = [](Ctx& c) {
        for (int i = 0; i <= 30; i++) {
            const double a = PI + i * PI / 30, r = i % 2 ? 19 : 15.5;
            const Vec2 at = {1.15 * r * std::cos(a) + 2, 0.95 * r * std::sin(a) + 1};
            i ? c.lineTo(at.x, at.y) : c.moveTo(at.x, at.y);
        }
        c.closePath();
    };
    cel(c, dome, QUILLS, -18, 2, 1.2, [](Ctx& c) {
        for (int i = 0; i < 9; i++) {
            const double a = 1.08 * PI + i * 0.105 * PI;
            line(c, "rgba(255,240,224,.5)", 1.1, {{6 * std::cos(a) + 2, 6 * std::sin(a)}, {15 * std::cos(a) + 2, 13 * std::sin(a)}});
        }
    });
    // The nose is placed by `tip` too, so it moves along with the snout.
    const double tip = -30 + 0.4 * sniff;
    const auto snout = [=](Ctx& c) {
        c.moveTo(-11, -12);
        c.quadraticCurveTo(-21, -11, tip, -4.4);
        c.quadraticCurveTo(tip - 1, -1.6, tip + 2, -1.4);
        c.quadraticCurveTo(-21, 1, -11, 0.6);
        c.quadraticCurveTo(-8, -6, -11, -12);
        c.closePath();
    };
    cel(c, snout, FACE, -12, 1, 1.2);
    cel_disc(c, {-11.5, -11.5}, 2.8, "#E8C4A6", 1.1);
    fill_disc(c, INK, {tip, -3.6}, 2.1);
    fill_disc(c, INK, {-18.5, -6.6}, 1.8);
    fill_disc(c, "#FFFFFF", {-19.1, -7.2}, 0.6);
    fill_disc(c, PALETTE.rose, {-20.5, -2.6}, 1.7);
}

static void hedgehog(Ctx& c, const StareRun& run) {
    const double progress = run.visit->progress();
    double up = 1 - smoothstep(progress - 2);
    if (progress < 1) up = 0.35 * smoothstep(progress);
    else if (progress < 2) up = lerp(0.35, 1, smoothstep(5 * (progress - 1)));
    const double ground = GROUND + 52;
    {
        const auto kept = c.scoped_save();
        // Cuts off everything below the ground, so the lowered body seems hidden. At `up` = 0.35
        // it sits 32.5 deeper. Must come before the translation, as the rectangle is in the
        // caller's coordinates.
        c.scissor({0, 0, 400, ground});
        c.translate(316, ground - 4 + 50 * (1 - up));
        c.scale(2.7);
        paint_hedgehog(c, progress > 1 && progress < 2 ? std::sin(9 * run.t) : 0);
    }
    const double shake = progress < 1 ? 2 * std::sin(30 * run.t) : 0;
    // The flowers are up by progress 0.2 and shrink only in the last third of the leaving, so they
    // cover most of the hedgehog's descent. They are painted after it to stand in front.
    const double grown = smoothstep(std::min(5 * progress, 3 * (3 - progress)));
    static constexpr Colour PETALS[] = {PALETTE.rose, PALETTE.butter, "#CDB3E3", PALETTE.cream};
    const auto kept = c.scoped_save();
    c.translate(shake, ground + 5);
    c.scale(1, grown);
    c.draw_cached(hash_of("stare front flowers"), [&] {
        soft_shadow(c, 302, 1, 76, 6, 0.2);
        for (int i = 0; i < 17; i++)
            leaf(c, {236.0 + 8 * i, 1}, 0.35 * std::sin(2.0 * i), 17 + 5 * (i % 3), 10, i % 2 ? Colour("#8DB77F") : PALETTE.mint_deep);
        for (int i = 0; i < 4; i++)
            blossom(c, {246.0 + 36 * i, -17.0 + 5 * (i % 2)}, 9, 5, PETALS[i], i == 1 ? Colour("#F6AF86") : PALETTE.butter, 0.7 * i);
    });
}

void paint_visitor(Ctx& c, const StareRun& run, Depth depth) {
    static constexpr struct {
        Lure lure;
        Depth depth;
        void (*paint)(Ctx&, const StareRun&);
    } VISITORS[] = {{Lure::bird, Depth::fence, perched_bird}, {Lure::hedgehog, Depth::lawn, hedgehog}, {Lure::moth, Depth::air, moth},
                    {Lure::leaf, Depth::air, falling_leaf}};
    // The painters use `run.visit` unchecked, so it must be tested first. A lure without a row in
    // the table draws nothing.
    for (const auto& one : VISITORS)
        if (run.visit && run.visit->lure == one.lure && depth == one.depth) one.paint(c, run);
}

}  // namespace tuft::standoff
