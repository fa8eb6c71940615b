/*
 * Paints the floor in a fixed order, dust, socks, toys and then the glow at open stairs, so that
 * later things cover earlier ones. The ride gives places in floor units; they are converted to
 * stage units first, and the scale follows from the converted y. A toy's state decides whether it
 * bobs above a shadow or fades out. A second pass, meant for after the furniture, repeats only
 * lying toys hidden by the armchair.
 */
#include "art/light.h"
#include "games/hoover/ride/picture.h"

namespace tuft::hoover {

// ---- toys ----

static void lying_toy(Ctx& c, const Ride::Toy& toy, double t) {
    const Vec2 at = floor_to_stage(toy.at);
    // Lifts the toy by 0 to 2.4 units. The phase depends on x, so that toys at different places
    // don't bob in unison.
    const double bobbing = 1.2 + 1.2 * std::sin(3 * t + toy.at.x);
    draw_toy(c, at - Vec2{0, bobbing}, toy.kind, FLOOR_TOY_SIZE * scale_at(at.y));
}

// Draws a toy that was taken. It rises, shrinks and fades.
static void taken_toy(Ctx& c, const Ride::Toy& toy) {
    constexpr double FADE_SECONDS = 0.5;
    const double progress = toy.since_taken / FADE_SECONDS;
    // Without this, a toy taken longer ago would get a negative opacity.
    if (progress >= 1) return;
    const Vec2 at = floor_to_stage(toy.at);
    const double size = FLOOR_TOY_SIZE * scale_at(at.y);
    const auto kept = c.scoped_save();
    c.globalAlpha *= 1 - progress;
    // After 0.25 seconds, the toy is 15 units higher, at three quarters of its size and half its
    // opacity.
    draw_toy(c, at - Vec2{0, 30 * progress}, toy.kind, size * (1 - 0.5 * progress), 4 * progress);
}

static void toy_with_shadow(Ctx& c, const Ride::Toy& toy, double t) {
    if (toy.state != Ride::Toy::on_floor) return taken_toy(c, toy);
    const Vec2 at = floor_to_stage(toy.at);
    soft_shadow(c, at.x, at.y + 1, 14 * scale_at(at.y), 4, 0.2);
    lying_toy(c, toy, t);
}

void draw_toys_behind_armchair(Ctx& c, const RideRun& run) {
    constexpr const Area& armchair = footprint(Piece::chair);
    constexpr double BACK_HEIGHT = 50;  // how far the back of the armchair covers the floor behind it
    const auto kept = c.scoped_save();
    c.globalAlpha *= 0.6;
    for (const Ride::Toy& toy : run.ride.toys) {
        const double y = floor_to_stage_y(toy.at.y);
        // Compared in stage units, like the footprint: y from 510 to 560 counts as covered. The
        // right edge needs no test, because the walkable floor ends before it.
        const bool is_covered = toy.at.x > armchair.x0 && y > armchair.y0 - BACK_HEIGHT && y < armchair.y0;
        if (toy.state == Ride::Toy::on_floor && is_covered) lying_toy(c, toy, run.t);
    }
}

// ---- the floor ----

// Draws a red glow along the edge of the open stairs, from which the robot has to keep away.
static void glowing_edge(Ctx& c, double t) {
    const double width = STAIRWELL_END - STAIRS.x0;
    const Colour glow = PALETTE.danger.with_alpha(float(0.4 + 0.15 * std::sin(3 * t)));
    c.fillStyle = vertical_gradient(STAIRS.y0 - 22, STAIRS.y0, {{0, PALETTE.danger.with_alpha(0)}, {1, glow}});
    c.fillRect(STAIRS.x0, STAIRS.y0 - 22, width, 22);
    fill_box(c, PALETTE.danger.with_alpha(float(0.6 + 0.2 * std::sin(3 * t))), {STAIRS.x0, STAIRS.y0 - 5, width, 5}, 2);
}

void draw_ride_floor(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    for (const Ride::DustBunny& bunny : ride.dust_bunnies) {
        const Vec2 at = floor_to_stage(bunny.at);
        // Tested in floor units, before conversion. The margin also leaves out bunnies that would
        // only overlap the stairwell's edge.
        const bool is_in_stairwell = STAIRS_AREA.contains(bunny.at, bunny.radius);
        if (!bunny.is_swept && !is_in_stairwell) draw_dust_bunny(c, at, bunny.radius * scale_at(at.y));
    }
    for (const Ride::Sock& sock : ride.socks) {
        const Vec2 at = floor_to_stage(sock.at);
        if (!sock.is_in_brush) draw_loose_sock(c, at, scale_at(at.y));
    }
    for (const Ride::Toy& toy : ride.toys) toy_with_shadow(c, toy, run.t);
    if (ride.level.has_open_stairs) glowing_edge(c, run.t);
}

}  // namespace tuft::hoover
