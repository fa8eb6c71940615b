// What lies over the ride: the battery and the first level's hint.
#include <algorithm>

#include "base/hash.h"
#include "figures/fip.h"
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// ---- the battery

static void paint_bolt(Ctx& c, Vec2 at) {
    cel_polygon(c, {at + Vec2{2, -10}, at + Vec2{-6, 2}, at + Vec2{-0.5, 2}, at + Vec2{-2, 10}, at + Vec2{6, -2}, at + Vec2{0.5, -2}}, PALETTE.butter_deep, 1.2);
}

void paint_battery(Ctx& c, const Ride& ride, double t, double w) {
    constexpr double HIGH = 18;
    const Rect box = {16, -HIGH / 2, w - 22, HIGH};
    c.draw_cached(hash_of("ride battery", w), [&] {
        paint_bolt(c, {5, 0});
        cel_box(c, {box.right() - 3, -4, 8, 8}, 2, PALETTE.wall_deep, 1.3);
        cel_box(c, box, 7, "#FFFFFF", 1.5);
    });
    const double left = std::clamp(ride.battery / ride.level.time_limit, 0.0, 1.0);
    const bool blinks = left < 0.2 && std::sin(8 * t) > 0;
    const Rect fill = {box.x + 3, box.y + 3, std::max(6.0, left * (box.w - 6)), box.h - 6};
    fill_box(c, blinks ? PALETTE.butter_deep : left < 0.2 ? PALETTE.rose_deep : PALETTE.mint_deep, fill, std::min(4.5, fill.w / 2));
    fill_box(c, "rgba(255,255,255,.35)", {fill.x + 2, fill.y + 2, std::max(0.0, fill.w - 4), 3}, 1.5);
}

void paint_ride_display(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    const auto battery = [&](Ctx& c, double w) { paint_battery(c, ride, run.t, w); };
    paint_panel(c, run, {.kept = ride.caught, .of = int(ride.toys.size()), .lost = ride.lost, .rest = battery});
}

// ---- the hint

// The toy that lies ahead of where the robot begins, until the player has leaned.
static const Ride::Item* shown_toy(const RideRun& run) {
    const Ride& ride = run.ride;
    if (run.options.level_index > 0 || run.leaned || !run.undecided()) return nullptr;
    if (ride.robot.state != Robot::drives) return nullptr;
    const auto aside = [](const Ride::Item& toy) { return toy.state == Ride::Item::lies && toy.at.y < Ride::START.y ? std::abs(toy.at.x - Ride::START.x) : 1e9; };
    const auto toy = std::ranges::min_element(ride.toys, {}, aside);
    return aside(*toy) < 1e9 ? &*toy : nullptr;
}

void paint_hinted_way(Ctx& c, const RideRun& run) {
    const Ride::Item* toy = shown_toy(run);
    if (!toy) return;
    const auto kept = c.scoped_save();
    c.strokeStyle = PALETTE.plum.with_alpha(0.55f);
    c.lineWidth = 3;
    c.setLineDash({4, 8});
    c.lineDashOffset = -20 * run.t;
    c.beginPath();
    polyline_path(c, {on_stage(run.ride.robot.at), on_stage(toy->at)});
    c.stroke();
}

void paint_hint(Ctx& c, const RideRun& run) {
    if (const Ride::Item* toy = shown_toy(run)) draw_finger_hold(c, on_stage(toy->at) + Vec2{0, 26}, run.t);
}

}  // namespace tuft::hoover
