// The built-in player of the mode "rodeo", and whole rides that are simulated at once.
#include <algorithm>
#include <array>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static Area floor_footprint(Piece piece) { return stage_to_floor(footprint(piece)); }
static constexpr Piece SOLID_PIECES[] = {Piece::tree, Piece::chair, Piece::box, Piece::banister};

// ---- the next toy ----

// Returns the toy that is quickest to reach: near, and ahead of the robot. Toys near the rival are preferred, because
// it would take them soon. Returns nullptr if no toy is left.
static const Ride::Toy* next_toy(const Ride& ride) {
    const Robot& robot = ride.robot;
    const Ride::Toy* best = nullptr;
    double lowest_cost = 1e9;
    for (const Ride::Toy& toy : ride.toys) {
        if (toy.state != Ride::Toy::on_floor) continue;
        const double heading = deterministic::atan2(toy.at.y - robot.at.y, toy.at.x - robot.at.x);
        double cost = exact_distance(toy.at, robot.at) + 45 * std::abs(shorter_turn(robot.heading, heading));
        if (ride.rival) cost -= 0.3 * std::max(0.0, 140 - exact_distance(toy.at, ride.rival->at));
        if (cost >= lowest_cost) continue;
        lowest_cost = cost;
        best = &toy;
    }
    return best;
}

// ---- the way there ----

static bool line_crosses(Vec2 from, Vec2 to, const Area& area) {
    constexpr int SAMPLES = 24;
    for (int i = 1; i <= SAMPLES; i++)
        if (area.contains(from + (to - from) * (i / double(SAMPLES)))) return true;
    return false;
}

// Returns the areas that the robot has to drive around. Things that only stop the robot come before those that cause a
// mishap.
static std::vector<Area> obstacles_for(const RideLevel& level) {
    std::vector<Area> obstacles;
    for (const Piece piece : SOLID_PIECES) obstacles.push_back(floor_footprint(piece));
    if (!level.has_raised_sofa) obstacles.push_back(SOFA_AREA);
    if (level.has_open_stairs) obstacles.push_back(STAIRS_AREA);
    if (level.has_raised_sofa) obstacles.push_back(SOFA_AREA);
    return obstacles;
}

// Returns the corner of an area by which the way from one point to another is shortest. Returns nullopt if the robot
// can reach none of the corners.
static std::optional<Vec2> best_corner(const Area& area, Vec2 from, Vec2 to) {
    constexpr Area REACHABLE = {FLOOR_AREA.x0 + ROBOT_R, FLOOR_AREA.y0 + 0.6 * ROBOT_R,
                                FLOOR_AREA.x1 - ROBOT_R, FLOOR_AREA.y1 - 0.4 * ROBOT_R};
    const Vec2 corners[] = {{area.x0, area.y0}, {area.x1, area.y0}, {area.x0, area.y1}, {area.x1, area.y1}};
    std::optional<Vec2> best;
    double shortest = 1e9;
    for (const Vec2 corner : corners) {
        const bool is_reachable = corner == REACHABLE.nearest_point(corner);
        const double way = exact_distance(from, corner) + exact_distance(corner, to);
        if (!is_reachable || way >= shortest) continue;
        shortest = way;
        best = corner;
    }
    return best;
}

// Returns where to drive first to reach `goal`: a corner of the first obstacle in the way, or `goal` itself.
static Vec2 next_waypoint(const Ride& ride, Vec2 goal) {
    constexpr double MARGIN = ROBOT_R + 8;
    const Vec2 from = ride.robot.at;
    for (const Area& obstacle : obstacles_for(ride.level)) {
        const Area wide = {obstacle.x0 - MARGIN, obstacle.y0 - MARGIN, obstacle.x1 + MARGIN, obstacle.y1 + MARGIN};
        if (wide.contains(from) || !line_crosses(from, goal, wide)) continue;
        if (const auto corner = best_corner(wide, from, goal)) return *corner;
    }
    return goal;
}

// ---- steering ----

// Returns a vector that points from an obstacle to the robot. It is longest at the obstacle, where its length is
// `strength`, and 0 from the distance `range` on.
static Vec2 repulsion(Vec2 robot, Vec2 obstacle, double range, double strength) {
    const double distance = exact_distance(robot, obstacle);
    if (distance >= range) return {};
    return (robot - obstacle) * (1 / (distance > 0 ? distance : 1)) * ((range - distance) / range * strength);
}

std::optional<Vec2> best_steering(const Ride& ride) {
    const Ride::Toy* toy = ride.is_over ? nullptr : next_toy(ride);
    if (!toy) return {};
    const Vec2 from = ride.robot.at, way = next_waypoint(ride, toy->at) - from;
    const double distance = deterministic::hypot(way.x, way.y);
    Vec2 direction = way * (1 / (distance > 0 ? distance : 1));

    // Steer away from obstacles nearby, most of all from those that cause a mishap.
    const auto avoid = [&](Vec2 obstacle, double range, double strength) {
        direction += repulsion(from, obstacle, range, strength);
    };
    const auto avoid_area = [&](const Area& area, double range, double strength) {
        avoid(area.nearest_point(from), range, strength);
    };
    avoid_area(DOCK_AREA, 95, 2.2);
    if (ride.level.has_open_stairs) avoid_area(STAIRS_AREA, 110, 2.6);
    if (ride.level.has_raised_sofa) avoid_area(SOFA_AREA, 100, 2.4);
    for (const Ride::Sock& sock : ride.socks) avoid(sock.at, 95, 2.4);
    if (ride.rival) avoid(ride.rival->at, 90, 1.4);
    for (const Piece piece : SOLID_PIECES) avoid_area(floor_footprint(piece), 70, 1.3);
    if (!ride.level.has_raised_sofa) avoid_area(SOFA_AREA, 70, 1.3);

    constexpr double LOOK_AHEAD = 90;
    const double length = deterministic::hypot(direction.x, direction.y);
    return from + direction * (LOOK_AHEAD / (length > 0 ? length : 1));
}

// ---- whole rides ----

RideResult simulate_ride(const RideLevel& level, const SimulationOptions& options) {
    Ride ride(level);
    double since_decision = 0;
    while (!ride.is_finished() && ride.t < options.max_seconds) {
        since_decision += STEP;
        if (options.has_player && since_decision >= options.decision_interval) {
            since_decision = 0;
            if (const auto to = best_steering(ride)) ride.steer(*to);
        }
        ride.step();
    }
    const double tenths = std::floor(10 * ride.t + 0.5);
    return {.score = ride.score(0), .mishaps = ride.mishaps, .seconds = tenths / 10, .is_finished = ride.is_finished()};
}

}  // namespace tuft::hoover
