#include "art/light.h"
#include "games/hoover/ride/picture.h"

namespace tuft::hoover {

static constexpr double LEAVES = 0.5;  // seconds in which a toy rises from the floor

static void paint_item(Ctx& c, const RideRun& run, const Ride::Item& toy, bool behind = false) {
    const Vec2 at = on_stage(toy.at);
    const double near = scale_at(at.y), size = LYING * near;
    if (toy.state == Ride::Item::lies) {
        if (!behind) soft_shadow(c, at.x, at.y + 1, 14 * near, 4, 0.2);
        return paint_toy(c, at - Vec2{0, 1.2 + 1.2 * std::sin(3 * run.t + toy.at.x)}, toy.kind, size);
    }
    const double q = toy.t / LEAVES;
    if (q >= 1) return;
    const auto kept = c.scoped_save();
    c.globalAlpha *= 1 - q;
    paint_toy(c, at - Vec2{0, 30 * q}, toy.kind, size * (1 - 0.5 * q), 4 * q);
}

// The edge from which the robot must keep away glows.
static void paint_edge(Ctx& c, double t) {
    const double width = STAIRS_END - STAIRS.x0;
    const Colour glow = PALETTE.danger.with_alpha(float(0.4 + 0.15 * std::sin(3 * t)));
    c.fillStyle = vertical_gradient(STAIRS.y0 - 22, STAIRS.y0, {{0, PALETTE.danger.with_alpha(0)}, {1, glow}});
    c.fillRect(STAIRS.x0, STAIRS.y0 - 22, width, 22);
    fill_box(c, PALETTE.danger.with_alpha(float(0.6 + 0.2 * std::sin(3 * t))), {STAIRS.x0, STAIRS.y0 - 5, width, 5}, 2);
}

void paint_ride_floor(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    for (const Ride::Fluff& fluff : ride.dust) {
        const Vec2 at = on_stage(fluff.at);
        if (!fluff.swept && !STAIRWELL.holds(fluff.at, fluff.radius)) paint_dust(c, at, fluff.radius * scale_at(at.y));
    }
    for (const Ride::Sock& sock : ride.socks) {
        const Vec2 at = on_stage(sock.at);
        if (!sock.jams) paint_sock(c, at, scale_at(at.y));
    }
    for (const Ride::Item& toy : ride.toys) paint_item(c, run, toy);
    if (ride.level.stairs) paint_edge(c, run.t);
}

void paint_toys_behind(Ctx& c, const RideRun& run) {
    constexpr const Area& chair = FURNITURE[int(Piece::chair)];
    constexpr double BACK = 50;  // so much higher than its seat
    const auto kept = c.scoped_save();
    c.globalAlpha *= 0.6;
    for (const Ride::Item& toy : run.ride.toys) {
        const double y = stage_y(toy.at.y);
        if (toy.state == Ride::Item::lies && toy.at.x > chair.x0 && y > chair.y0 - BACK && y < chair.y0) paint_item(c, run, toy, true);
    }
}

}  // namespace tuft::hoover
