// Draws the panel of the mode "rodeo" with its battery, and the hint of the first level.
#include <algorithm>

#include "base/hash.h"
#include "figures/fip.h"
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// ---- the panel ----

static void lightning_bolt(Ctx& c, Vec2 at) {
    // The outline is point-symmetric about `at`, 12 wide and 20 high.
    cel_polygon(c, {at + Vec2{2, -10}, at + Vec2{-6, 2}, at + Vec2{-0.5, 2},
                    at + Vec2{-2, 10}, at + Vec2{6, -2}, at + Vec2{0.5, -2}}, PALETTE.butter_deep, 1.2);
}

// `charge` is a fraction of the level's time limit, so blinking starts at a fifth of it: with a
// limit of 60 seconds, when 12 are left. The colour changes about every 0.4 seconds.
static Colour charge_colour(double charge, double t) {
    if (charge >= 0.2) return PALETTE.mint_deep;
    const bool blinks_now = std::sin(8 * t) > 0;
    return blinks_now ? PALETTE.butter_deep : PALETTE.rose_deep;
}

void draw_battery(Ctx& c, const Ride& ride, double t, double w) {
    constexpr double HEIGHT = 18;
    // The case ends at w - 6. The cap behind it reaches w - 1, which keeps the whole battery
    // within `w`.
    const Rect box = {16, -HEIGHT / 2, w - 22, HEIGHT};
    // The cached drawing depends on `w` alone, so `w` is in the key. Anything else that varies
    // must stay outside or join the key.
    c.draw_cached(hash_of("ride battery", w), [&] {
        lightning_bolt(c, {5, 0});
        cel_box(c, {box.right() - 3, -4, 8, 8}, 2, PALETTE.wall_deep, 1.3);
        cel_box(c, box, 7, "#FFFFFF", 1.5);
    });
    const double charge = std::clamp(ride.battery / ride.level.time_limit, 0.0, 1.0);
    // The bar keeps a width of 6 even at zero charge, so that it stays visible. With w = 120 the
    // case is 98 wide, and half a charge gives 46.
    const Rect bar = {box.x + 3, box.y + 3, std::max(6.0, charge * (box.w - 6)), box.h - 6};
    fill_box(c, charge_colour(charge, t), bar, std::min(4.5, bar.w / 2));
    fill_box(c, "rgba(255,255,255,.35)", {bar.x + 2, bar.y + 2, std::max(0.0, bar.w - 4), 3}, 1.5);
}

void draw_ride_panel(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    const auto battery = [&](Ctx& c, double w) { draw_battery(c, ride, run.t, w); };
    draw_panel(c, run, {.kept = ride.caught, .total = int(ride.toys.size()), .lost = ride.lost, .draw_rest = battery});
}

// ---- the hint ----

// Returns the toy to which the hint points: the one that is most directly ahead of the robot at the start. Returns
// nullptr if there is no hint now.
static const Ride::Toy* hinted_toy(const RideRun& run) {
    const Ride& ride = run.ride;
    const bool is_first_level = run.options.level_index == 0;
    // The hint also vanishes while the robot is in a state other than driving, such as after a
    // collision.
    if (!is_first_level || run.has_steered || !run.is_undecided() || ride.robot.state != Robot::driving) return nullptr;
    const Ride::Toy* best = nullptr;
    double least_offset = 1e9;
    for (const Ride::Toy& toy : ride.toys) {
        const bool is_ahead = toy.at.y < Ride::START.y;
        // Measured from the start and not from the moving robot, so the hint stays on one toy
        // until that leaves the floor. On a tie, the earlier toy wins.
        const double offset = std::abs(toy.at.x - Ride::START.x);
        if (toy.state != Ride::Toy::on_floor || !is_ahead || offset >= least_offset) continue;
        least_offset = offset;
        best = &toy;
    }
    return best;
}

void draw_hinted_way(Ctx& c, const RideRun& run) {
    const Ride::Toy* toy = hinted_toy(run);
    if (!toy) return;
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.plum.with_alpha(0.55f);
    c.lineWidth = 3;
    c.setLineDash({4, 8});
    // The falling offset makes the dashes run from the robot to the toy, 20 units a second.
    c.lineDashOffset = -20 * run.t;
    c.beginPath();
    polyline_path(c, {floor_to_stage(run.ride.robot.at), floor_to_stage(toy->at)});
    c.stroke();
}

void draw_hinting_hand(Ctx& c, const RideRun& run) {
    if (const Ride::Toy* toy = hinted_toy(run)) draw_finger_hold(c, floor_to_stage(toy->at) + Vec2{0, 26}, run.t);
}

}  // namespace tuft::hoover
