// The squirrel. In its own units, it looks to the right, and the origin is between its feet.
#include "base/hash.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

static constexpr Colour FUR = "#E9A06A", PAWS = mix(FUR, INK, 0.15);

// Only adds to the current path, so the caller begins and fills it. The root of the tail is near
// the origin.
static void tail_path(Ctx& c) {
    c.moveTo(0, 4);
    c.bezierCurveTo(-20, 6, -26, -14, -14, -26);
    c.bezierCurveTo(-4, -34, 8, -28, 4, -20);
    c.bezierCurveTo(0, -14, -10, -18, -10, -10);
    c.bezierCurveTo(-10, -2, -2, -2, 2, -4);
    c.closePath();
}

// How the moving parts of the squirrel are drawn.
struct SquirrelPose {
    double tail_angle = 0;    // in radians
    double puff = 0;          // how much the tail is puffed up, 0 to 1
    double nibble = 0;        // distance by which one paw is lower, and the other one higher
    bool has_nut = false;
};

// Moves the origin to the root of the tail before turning and scaling, so the tail swings and
// grows from where it joins the body. A full puff makes it 1.3 times as large.
static void tail(Ctx& c, double angle, double puff) {
    const auto kept = c.scoped_save();
    c.translate(-8, -8);
    c.rotate(angle);
    c.scale(1 + 0.3 * puff);
    // The picture is cached under a fixed key, so nothing in it may depend on the angle or the
    // puff. Both act through the transform set above.
    draw_cached(c, hash_of("chatter squirrel's tail"), [&] {
        cel(c, tail_path, "#F0B07C", -34, 6, 1.4);
        fill_oval(c, PALETTE.cream.with_alpha(0.45f), {-12, -22}, 5, 2, -0.6);
    });
}

static void squirrel_figure(Ctx& c, const SquirrelPose& pose) {
    // The tail comes first, so that the body covers its root.
    tail(c, pose.tail_angle, pose.puff);
    draw_cached(c, hash_of("chatter squirrel"), [&] {
        cel_oval(c, {0, -8}, 10, 8, FUR, 1.4);
        fill_oval(c, PALETTE.cream, {3, -5}, 5, 4.6);
        cel_polygon(c, {{4, -20}, {5, -29}, {9, -21}}, FUR, 1.4);
        cel_disc(c, {8, -16}, 7, FUR, 1.4);
        c.fillStyle = PALETTE.rose;
        c.beginPath();
        polyline_path(c, {{6, -21}, {6.6, -26}, {8.4, -21.4}});
        c.fill();
        fill_disc(c, INK, {10, -17.4}, 1.8);
        fill_disc(c, "#fff", {9.5, -18}, 0.7);
        fill_disc(c, PALETTE.rose_deep, {14.6, -15}, 1.3);
        fill_oval(c, "rgba(229,138,140,.55)", {10.6, -13}, 1.8, 1.1);
        fill_oval(c, PAWS, {-3, 0}, 4, 1.8);
    });
    // The front paws stay out of the cached picture because they move while it eats. With a nibble
    // of 1.2, they are at y -6.8 and -8.2.
    fill_disc(c, PAWS, {11, -8 + pose.nibble}, 2.2);
    fill_disc(c, PAWS, {8, -7 - pose.nibble}, 2.2);
    if (pose.has_nut) cel_oval(c, {13, -9}, 3.6, 2.2, "#EBCB98", 1, 0.4);
}

// Draws three dots above the squirrel, one for each tap that is needed to drive it away.
static void tap_dots(Ctx& c, const Squirrel& s) {
    // The number of dots must match `TAPS_NEEDED` in `tap_squirrel`. After one tap, only the left
    // dot is filled with plum.
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 1.4;
    for (int i = 0; i < 3; i++) {
        fill_disc(c, i < s.taps ? PALETTE.plum : PALETTE.cream, {s.at.x - 12 + 12 * i, s.at.y - 62}, 4);
        c.stroke();
    }
}

void draw_squirrel(Ctx& c, const Squirrel& s, double t) {
    const bool is_eating = s.state == Squirrel::eats, is_fleeing = s.state == Squirrel::flees;
    // A fleeing squirrel first climbs back up to the branch, and hops only after that.
    const bool is_running =
        s.state == Squirrel::runs || (is_fleeing && s.seconds_in_state > Squirrel::CLIMB_UP_SECONDS);
    // The absolute value makes each swing of the sine a hop upwards, so the feet never sink below
    // `s.at`.
    const double hop = is_running ? 4 * std::abs(std::sin(14 * t)) : 0;
    const double tail_speed = is_eating ? 4 : 9;
    {
        const auto kept = c.scoped_save();
        c.translate(s.at.x, s.at.y - hop);
        // The turn comes before the mirroring, so it goes the same way round on the stage for both
        // directions. A negative angle points the head down if the squirrel looks left, and up if
        // it looks right.
        c.rotate(s.angle);
        c.scale(1.25 * s.dir(), 1.25);
        squirrel_figure(c, {.tail_angle = 0.12 * std::sin(t * tail_speed),
                            .puff = s.puff,
                            .nibble = is_eating ? 1.2 * std::sin(18 * t) : 0,
                            .has_nut = is_eating || is_fleeing});
    }
    // Drawn after the transform is restored, because the dots use stage coordinates and must not
    // turn or flip with the squirrel.
    if (is_eating) tap_dots(c, s);
}

void draw_small_squirrel(Ctx& c, Vec2 feet, double scale, double t) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    c.scale(1.25 * scale);
    squirrel_figure(c, {.tail_angle = 0.12 * std::sin(9 * t)});
}

// Repeats the outlines of the body, head, ear and tail in a single colour, so a change to those
// shapes in `squirrel_figure` has to be made here too.
void draw_squirrel_silhouette(Ctx& c, Vec2 feet, double scale, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    c.scale(1.25 * scale);
    c.fillStyle = colour;
    fill_oval(c, {0, -8}, 10, 8);
    fill_disc(c, {8, -16}, 7);
    c.beginPath();
    polyline_path(c, {{4, -20}, {5, -29}, {9, -21}});
    c.fill();
    // The same shift to the root as in `tail`. It comes last because it would displace the other
    // shapes.
    c.translate(-8, -8);
    c.beginPath();
    tail_path(c);
    c.fill();
}

}  // namespace tuft::chatter
