// Draws the distractions.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

// The moth's orbit and the leaf's path are both measured from this point, so they move along when
// the Fip's seat or size changes.
static constexpr Vec2 FIP_HEAD = LAWN_SEAT + Vec2{15, -40} * FIP_SIZE;

// Values of Distraction::stages_passed() when the distraction has arrived, and when it begins to leave. At 3, the
// distraction is gone.
static constexpr double ARRIVED = 1, LEAVES = 2;

// ---- a moth that flies around the Fip's head ----

static void moth_figure(Ctx& c, double wing_width) {
    constexpr Colour WING = "#F1E6F4", BODY = "#D9C3A6";
    for (const double side : {-1.0, 1.0}) {
        // The save ends with each pass and undoes the scale. Without it, the second pass would
        // multiply its scale with the first, and the antennae and body would narrow with the
        // wings.
        const auto state = c.scoped_save();
        c.scale(side * wing_width, 1);
        cel_oval(c, {6, 4.5}, 5, 4, PALETTE.lilac, 1.1, 0.4);
        cel_oval(c, {7.5, -3}, 8, 6, WING, 1.1, -0.4);
        fill_disc(c, PALETTE.lilac_deep, {9, -3.5}, 1.8);
    }
    const Colour antenna = mix(PALETTE.plum, WING, 0.3);
    for (const double side : {-1.0, 1.0}) line(c, antenna, 0.9, {{side, -6}, {2 * side, -10}, {5 * side, -11}});
    cel_oval(c, {0, 0}, 2.6, 6.4, BODY, 1.1);
}

// The figure is drawn around the middle of its body, which ends up at `at`. The wing width is
// snapped before it goes into the key and the figure, so both use the same value.
void draw_moth(Ctx& c, Vec2 at, double size, double wing_width) {
    wing_width = snapped(wing_width, 0.1);  // so that few pictures have to be cached
    const auto state = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    // The key needs every value that changes the picture. If the wing width were left out, a
    // picture cached for one wing position would be shown for the others.
    c.draw_cached(hash_of("stare moth", wing_width, size), [&] { moth_figure(c, wing_width); });
}

static void moth(Ctx& c, const StareRun& run) {
    const double stages_passed = run.distraction->stages_passed(), t = run.t, angle = 3.4 * t;
    // The orbit's centre is 30 to the right of the head and 14 above it. The height swings 1.3
    // times as fast as the sideways movement, so successive laps follow different paths.
    const Vec2 on_orbit = FIP_HEAD + Vec2{30 + 48 * std::cos(angle), -14 + 26 * std::sin(1.3 * angle)};
    Vec2 at = on_orbit;
    // While it arrives, the moth heads for the moving orbit point, not a fixed one. At stage 0.5
    // it is halfway there, and at 1 both the remaining distance and the wobble are 0, so it joins
    // the orbit without a jump.
    if (stages_passed < ARRIVED) {
        const double arrived = smoothstep(stages_passed);  // how much of the way to the Fip the moth has flown, 0 to 1
        const double right = run.fit.view.right();
        // The start is 20 beyond the right edge for views that end at 420 or less, and stays at
        // 440 for wider ones.
        const Vec2 from = {right > 420 ? 440 : right + 20, FIP_HEAD.y - 160};
        at = from + (on_orbit - from) * arrived + Vec2{0, 8 * std::sin(7 * t) * (1 - arrived)};
    } else if (stages_passed > LEAVES) {
        const double leaving = stages_passed - LEAVES;
        // The offset starts at 0, so the moth leaves from its orbit without a jump. The linear
        // part gives it speed at once and the square speeds it up: the factor is 0.45 at half of
        // the stage and 1.4 at its end.
        at = on_orbit + Vec2{260, -220} * (leaving * leaving + 0.4 * leaving);
    }
    additive_glow(c, at, 36, 36, "#FFECBE", 0.35);
    // The width stays between 0.35 and 1. It never reaches 0, so the wings don't vanish in the
    // middle of a beat.
    draw_moth(c, at, 1.9, 0.35 + 0.65 * std::abs(std::sin(22 * t)));
}

// ---- a leaf that falls past the Fip's nose ----

struct LeafPosition {
    Vec2 at;
    double angle;  // in radians
    double alpha = 1;
};
// The three parts of the fall must meet where the stages change. At 1 the leaf is above the nose
// with angle 0, and at 2 it is at the nose with angle 0.8 * sin(8). Change the end of one part
// together with the start of the next.
static LeafPosition leaf_position(const StareRun& run) {
    const double stages_passed = run.distraction->stages_passed(), top = run.fit.view.y + 40;
    const Vec2 above_nose = {FIP_HEAD.x + 70, FIP_HEAD.y - 80}, nose = {FIP_HEAD.x + 44, FIP_HEAD.y + 10};
    if (stages_passed < ARRIVED) {
        // The leaf moves to the side late, so that it doesn't cross the neighbour's face.
        const double arrived = stages_passed;  // how much of the way to the Fip's nose the leaf has fallen, 0 to 1
        // Halfway down, the fourth power is 0.0625, so the leaf has covered about 6% of the way to
        // the side.
        const double sideways = arrived * arrived * arrived * arrived;
        const double swing = 14 * std::sin(7 * arrived) * (1 - arrived);
        return {.at = {lerp(146, above_nose.x, sideways) + swing, lerp(top, above_nose.y, arrived)},
                .angle = std::sin(6 * arrived) * (1 - arrived)};
    }
    if (stages_passed < LEAVES) {
        const double passed = stages_passed - ARRIVED;
        // The last factor brings the swing to 0 at the end of the stage, where the final fall
        // takes over exactly at the nose.
        const double swing = 22 * std::sin(9 * passed) * (1 - passed);
        return {.at = above_nose + (nose - above_nose) * passed + Vec2{swing, 0}, .angle = 0.8 * std::sin(8 * passed)};
    }
    // The leaf stays opaque until 0.8 of this stage and then fades: at 0.9 its alpha is 0.5, and
    // at 1 it is 0.
    const double fallen = stages_passed - LEAVES;
    return {.at = {nose.x + 16 * std::sin(4 * fallen), lerp(nose.y, LAWN_SEAT.y + 8, smoothstep(fallen))},
            .angle = lerp(0.8 * std::sin(8.0), 1.4, smoothstep(fallen)),
            .alpha = std::min(1.0, 5 * (1 - fallen))};
}

static void falling_leaf(Ctx& c, const StareRun& run) {
    static constexpr Colour COLOURS[] = {"#F6B67A", "#EE9A72", "#F2C063"};
    // The variant must be at least 0 and less than 1. For example, 0.5 gives index 1, but 1 would
    // give 3, which is past the end of COLOURS.
    const int colour_index = int(3 * run.distraction->variant);
    const LeafPosition position = leaf_position(run);
    const auto state = c.scoped_save();
    // Multiplying keeps any transparency that the caller has already set.
    c.globalAlpha *= position.alpha;
    c.translate(position.at.x, position.at.y);
    c.rotate(position.angle);
    // The angle changes all the time and is left out of the key, so one picture per colour is
    // enough.
    c.draw_cached_any_angle(hash_of("stare leaf", colour_index), [&] {
        line(c, "#B5734F", 2.4, {{0, 20}, {1, 28}});
        leaf(c, {0, 22}, 0, 46, 32, COLOURS[colour_index]);
    });
}

// ---- a bird that hops and sings on the fence ----

static constexpr double BIRD_SIZE = 2.5;

struct BirdPosition {
    Vec2 at;  // the middle of the body
    BirdPose pose;
};
static BirdPosition bird_position(const StareRun& run) {
    constexpr double X = 124, BODY_HEIGHT = 8.5 * BIRD_SIZE;
    const double stages_passed = run.distraction->stages_passed();
    const BirdPose flying = std::sin(30 * run.t) > 0 ? BirdPose::wings_up : BirdPose::wings_down;
    // Positions refer to the middle of the body, so the perch is BODY_HEIGHT, 21.25, above the
    // fence.
    const Vec2 perch = {X, FENCE_TOP - BODY_HEIGHT};
    if (stages_passed < ARRIVED) {
        const double arrived = smoothstep(stages_passed);
        const double arc = 30 * std::sin(PI * arrived);
        // The arc is 0 at both ends and lifts the path by up to 30 in between, so the flight still
        // ends exactly on the perch.
        const Vec2 at = {lerp(-30, X, arrived), lerp(FENCE_TOP - 190, FENCE_TOP, arrived) - BODY_HEIGHT - arc};
        // The bird folds its wings just before it lands, at about stage 0.86, because `arrived` is
        // smoothed.
        return {at, arrived < 0.95 ? flying : BirdPose::stands};
    }
    if (stages_passed < LEAVES) {
        // The bird hops three times: to the right, back, and to the right again.
        const double hops = 3 * (stages_passed - ARRIVED), hop = fraction(hops);
        // At stage 1.5, hops is 1.5: the second hop is half over and leads back, so the bird is 4
        // to the right of the perch and 9 above it.
        const bool hops_back = int(hops) % 2 == 1;
        const double sideways = hops_back ? 1 - smoothstep(hop) : smoothstep(hop);
        return {perch + Vec2{8 * sideways, -9 * std::sin(PI * hop)}, BirdPose::stands};
    }
    return {perch + Vec2{300, -260} * (stages_passed - LEAVES), flying};
}

static void perched_bird(Ctx& c, const StareRun& run) {
    const BirdPosition position = bird_position(run);
    const Vec2 at = position.at;
    const BirdPose pose = position.pose;
    // The shadow stays at the height of the fence while the bird hops, and is left out while it
    // flies.
    if (pose == BirdPose::stands) soft_shadow(c, at.x, FENCE_TOP + 3, 22, 4, 0.2);
    {
        const auto state = c.scoped_save();
        c.translate(at.x, at.y);
        c.scale(BIRD_SIZE);
        const bool is_blue = run.distraction->variant > 0.5;
        c.draw_cached(hash_of("stare bird", pose, is_blue), [&] {
            bird(c, {0, 0}, pose, 1, is_blue ? BLUE_TIT : ROSE_BIRD);
        });
    }
    // The note shows in the first half of each second: at 2.3 seconds it is there, at 2.7 it
    // isn't.
    const bool is_singing = run.is_tempted() && std::fmod(run.distraction->seconds_in_stage, 1) <= 0.5;
    if (!is_singing) return;
    const auto state = c.scoped_save();
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.fillText("♪", at.x + 26, at.y - 22);
}

// ---- a hedgehog behind flowers on the lawn ----

static void hedgehog_quills(Ctx& c) {
    const auto dome = [](Ctx& c) {
        for (int i = 0; i <= 30; i++) {
            // The 31 points run over the upper half circle, since y grows downwards. Even points
            // have the small radius, so the edge begins and ends in a notch, and closing the path
            // draws the flat belly.
            const double angle = PI + i * PI / 30, r = i % 2 ? 19 : 15.5;  // a jagged edge
            const Vec2 at = {1.15 * r * std::cos(angle) + 2, 0.95 * r * std::sin(angle) + 1};
            if (i == 0) c.moveTo(at.x, at.y);
            else c.lineTo(at.x, at.y);
        }
        c.closePath();
    };
    const auto pale_quills = [](Ctx& c) {
        for (int i = 0; i < 9; i++) {
            // The angles run from 1.08π to 1.92π, which keeps the pale quills off the flat bottom
            // edge.
            const double angle = 1.08 * PI + i * 0.105 * PI;
            const Vec2 root = {6 * std::cos(angle) + 2, 6 * std::sin(angle)};
            const Vec2 tip = {15 * std::cos(angle) + 2, 13 * std::sin(angle)};
            line(c, "rgba(255,240,224,.5)", 1.1, {root, tip});
        }
    };
    cel(c, dome, "#A97E62", -18, 2, 1.2, pale_quills);
}

// Draws a hedgehog. `sniff` moves the tip of its nose, from −1 to 1.
static void hedgehog_figure(Ctx& c, double sniff) {
    hedgehog_quills(c);
    // The snout's outline and the nose disc share this value, so they stay together when the
    // hedgehog sniffs.
    const double nose_x = -30 + 0.4 * sniff;
    const auto snout = [=](Ctx& c) {
        c.moveTo(-11, -12);
        c.quadraticCurveTo(-21, -11, nose_x, -4.4);
        c.quadraticCurveTo(nose_x - 1, -1.6, nose_x + 2, -1.4);
        c.quadraticCurveTo(-21, 1, -11, 0.6);
        c.quadraticCurveTo(-8, -6, -11, -12);
        c.closePath();
    };
    cel(c, snout, "#F0D9BE", -12, 1, 1.2);
    cel_disc(c, {-11.5, -11.5}, 2.8, "#E8C4A6", 1.1);  // ear
    fill_disc(c, INK, {nose_x, -3.6}, 2.1);
    fill_disc(c, INK, {-18.5, -6.6}, 1.8);  // eye
    fill_disc(c, "#FFFFFF", {-19.1, -7.2}, 0.6);
    fill_disc(c, PALETTE.rose, {-20.5, -2.6}, 1.7);  // cheek
}

// Draws leaves and four blossoms. The ground is at y = 0.
static void flower_row(Ctx& c) {
    static constexpr Colour PETALS[] = {PALETTE.rose, PALETTE.butter, "#CDB3E3", PALETTE.cream};
    soft_shadow(c, 302, 1, 76, 6, 0.2);
    for (int i = 0; i < 17; i++) {
        const Colour green = i % 2 ? Colour("#8DB77F") : PALETTE.mint_deep;
        leaf(c, {236.0 + 8 * i, 1}, 0.35 * std::sin(2.0 * i), 17 + 5 * (i % 3), 10, green);
    }
    for (int i = 0; i < 4; i++) {
        const Colour middle = i == 1 ? Colour("#F6AF86") : PALETTE.butter;
        blossom(c, {246.0 + 36 * i, -17.0 + 5 * (i % 2)}, 9, 5, PETALS[i], middle, 0.7 * i);
    }
}

// Returns how much of the hedgehog is above the ground, 0 to 1.
static double hedgehog_height(double stages_passed) {
    constexpr double PEEKING_HEIGHT = 0.35;
    const bool is_arriving = stages_passed < ARRIVED;
    if (is_arriving) return PEEKING_HEIGHT * smoothstep(stages_passed);
    const bool is_present = stages_passed < LEAVES;
    if (is_present) {
        const double rise = smoothstep(5 * (stages_passed - ARRIVED));  // 0 to 1, in the first fifth of its stay
        return lerp(PEEKING_HEIGHT, 1, rise);
    }
    return 1 - smoothstep(stages_passed - LEAVES);
}

// Draws a hedgehog that looks out from behind a row of flowers. The flowers grow and shake while the hedgehog arrives.
static void hedgehog(Ctx& c, const StareRun& run) {
    constexpr double GROUND_Y = FENCE_FOOT + 52;
    const double stages_passed = run.distraction->stages_passed();
    {
        const auto state = c.scoped_save();
        // The part of the hedgehog below the ground is cut off here. The clip comes before the
        // translation, so its rectangle stays put while the hedgehog moves up and down.
        c.scissor({0, 0, 400, GROUND_Y});
        c.translate(316, GROUND_Y - 4 + 50 * (1 - hedgehog_height(stages_passed)));
        c.scale(2.7);
        const bool is_sniffing = stages_passed > ARRIVED && stages_passed < LEAVES;
        hedgehog_figure(c, is_sniffing ? std::sin(9 * run.t) : 0);
    }
    const double shake = stages_passed < ARRIVED ? 2 * std::sin(30 * run.t) : 0;
    // The smaller value decides: the flowers are fully grown from stage 0.2 on, begin to shrink at
    // about 2.67 and are gone at 3.
    const double growth = smoothstep(std::min(5 * stages_passed, 3 * (3 - stages_passed)));  // 0 to 1
    const auto state = c.scoped_save();
    c.translate(shake, GROUND_Y + 5);
    // The flowers stand on y = 0, so scaling the height makes them grow out of the ground. They
    // are drawn after the hedgehog to cover its lower part.
    c.scale(1, growth);
    c.draw_cached(hash_of("stare front flowers"), [&] { flower_row(c); });
}

// ---- the current distraction ----

void draw_distraction(Ctx& c, const StareRun& run, Depth depth) {
    static constexpr struct {
        DistractionKind kind;
        Depth depth;
        void (*draw)(Ctx&, const StareRun&);
    } DRAWINGS[] = {
        {DistractionKind::bird, Depth::fence, perched_bird},
        {DistractionKind::hedgehog, Depth::lawn, hedgehog},
        {DistractionKind::moth, Depth::front, moth},
        {DistractionKind::leaf, Depth::front, falling_leaf},
    };
    // The drawing functions use run.distraction without a check of their own, so they rely on this
    // one.
    if (!run.distraction) return;
    for (const auto& drawing : DRAWINGS)
        if (drawing.kind == run.distraction->kind && drawing.depth == depth) drawing.draw(c, run);
}

}  // namespace tuft::standoff
