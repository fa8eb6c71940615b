// The built-in player of the ride, and rides that nobody watches.
#include <algorithm>
#include <array>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static Area of(Piece piece) { return on_floor(FURNITURE[int(piece)]); }
static constexpr Piece SOLID[] = {Piece::tree, Piece::chair, Piece::box, Piece::banister};

// The toy that costs the least way and turning; those that the rival is about to reach come first.
static const Ride::Item* wanted(const Ride& ride) {
    const Robot& robot = ride.robot;
    const Ride::Item* best = nullptr;
    double least = 1e9;
    for (const Ride::Item& toy : ride.toys) {
        if (toy.state != Ride::Item::lies) continue;
        const double bearing = deterministic::atan2(toy.at.y - robot.at.y, toy.at.x - robot.at.x);
        double cost = apart(toy.at, robot.at) + 45 * std::abs(turn_between(robot.heading, bearing));
        if (ride.rival) cost -= 0.3 * std::max(0.0, 140 - apart(toy.at, ride.rival->at));
        if (cost < least) least = cost, best = &toy;
    }
    return best;
}

static bool crosses(Vec2 from, Vec2 to, const Area& area) {
    for (int i = 1; i <= 24; i++)
        if (area.holds(from + (to - from) * (i / 24.0))) return true;
    return false;
}

// Around the first thing that stands in the way, by its nearer corner.
static Vec2 around(const Ride& ride, Vec2 goal) {
    constexpr double GROWN = ROBOT_R + 8;
    constexpr Area REACH = {FLOOR.x0 + ROBOT_R, FLOOR.y0 + 0.6 * ROBOT_R, FLOOR.x1 - ROBOT_R, FLOOR.y1 - 0.4 * ROBOT_R};
    const Vec2 from = ride.robot.at;
    std::vector<Area> obstacles;  // what only stops the robot comes before what it could get into
    for (const Piece piece : SOLID) obstacles.push_back(of(piece));
    if (!ride.level.under) obstacles.push_back(SOFA);
    if (ride.level.stairs) obstacles.push_back(STAIRWELL);
    if (ride.level.under) obstacles.push_back(SOFA);
    for (const Area& thing : obstacles) {
        const Area grown = {thing.x0 - GROWN, thing.y0 - GROWN, thing.x1 + GROWN, thing.y1 + GROWN};
        if (grown.holds(from) || !crosses(from, goal, grown)) continue;
        double least = 1e9;
        Vec2 by = goal;
        for (const Vec2 corner : {Vec2{grown.x0, grown.y0}, {grown.x1, grown.y0}, {grown.x0, grown.y1}, {grown.x1, grown.y1}}) {
            const bool can_go = corner.x >= REACH.x0 && corner.x <= REACH.x1 && corner.y >= REACH.y0 && corner.y <= REACH.y1;
            const double way = apart(from, corner) + apart(corner, goal);
            if (can_go && way < least) least = way, by = corner;
        }
        if (least < 1e9) return by;
    }
    return goal;
}

std::optional<Vec2> way_to_go(const Ride& ride) {
    const Ride::Item* toy = ride.over ? nullptr : wanted(ride);
    if (!toy) return {};
    const Vec2 from = ride.robot.at, way = around(ride, toy->at) - from;
    const double far = deterministic::hypot(way.x, way.y);
    Vec2 lean = way * (1 / (far > 0 ? far : 1));
    const auto shun = [&](Vec2 what, double within, double weight) {
        const double near = apart(from, what);
        if (near >= within) return;
        lean += (from - what) * (1 / (near > 0 ? near : 1)) * ((within - near) / within * weight);
    };
    const auto shun_area = [&](const Area& area, double within, double weight) { shun(area.nearest(from), within, weight); };
    shun_area(DOCK_PLATE, 95, 2.2);
    if (ride.level.stairs) shun_area(STAIRWELL, 110, 2.6);
    if (ride.level.under) shun_area(SOFA, 100, 2.4);
    for (const Ride::Sock& sock : ride.socks) shun(sock.at, 95, 2.4);
    if (ride.rival) shun(ride.rival->at, 90, 1.4);
    for (const Piece piece : SOLID) shun_area(of(piece), 70, 1.3);
    if (!ride.level.under) shun_area(SOFA, 70, 1.3);
    const double length = deterministic::hypot(lean.x, lean.y);
    return from + lean * (90 / (length > 0 ? length : 1));
}

RideRecord simulate(const RideLevel& level, const RideOptions& options) {
    Ride ride(level);
    double since = 0;
    while (!ride.done() && ride.t < options.longest) {
        since += STEP;
        if (options.player && since >= options.every) {
            since = 0;
            if (const auto to = way_to_go(ride)) ride.steer(*to);
        }
        ride.step();
    }
    return {ride.score(0), ride.hiccups, std::floor(10 * ride.t + 0.5) / 10, ride.done()};
}

}  // namespace tuft::hoover
