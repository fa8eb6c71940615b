// Collisions of the two robots, and the mishaps of the one that the Fip rides.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static constexpr double CLEARANCE = 0.6;  // distance from the surface at which a robot is put after a collision
static constexpr double ROUNDING = 0.01;  // smaller overlaps of a robot and a surface don't count as collisions

// Moves a robot straight ahead for the duration of one step.
void Ride::roll(Robot& who) {
    const double c = deterministic::cos(who.heading), s = deterministic::sin(who.heading);
    who.at += Vec2{c * who.speed * STEP, s * who.speed * STEP};
}

// ---- collisions ----

// Turns a robot away from a surface: its heading is reflected, with a random deviation. `normal` is the unit vector
// that points away from the surface.
void Ride::bounce(Robot& who, Vec2 normal) {
    const double c = deterministic::cos(who.heading), s = deterministic::sin(who.heading);
    const double into_surface = std::min(0.0, c * normal.x + s * normal.y);
    const Vec2 out = {c - 2 * into_surface * normal.x + 0.35 * normal.x,
                      s - 2 * into_surface * normal.y + 0.35 * normal.y};
    const double deviation = (level_random_() - 0.5) * 0.8;
    who.heading = deterministic::atan2(out.y, out.x) + deviation;
    set_state(who, Robot::bouncing);
    who.until_steerable = 0.65;
}

// Pushes a robot with radius `r` out of a solid area, and makes it bounce. Returns whether it touched the area. A robot
// whose centre is inside the area leaves it in the direction `normal_inside`.
bool Ride::push_out(Robot& who, double r, const Area& solid, Vec2 normal_inside) {
    const Vec2 edge = solid.nearest_point(who.at);
    const double distance = exact_distance(who.at, edge);
    if (distance >= r - ROUNDING) return false;
    Vec2 normal = normal_inside;
    if (distance > 0) normal = {(who.at.x - edge.x) / distance, (who.at.y - edge.y) / distance};
    who.at = edge + normal * (r + CLEARANCE);
    bounce(who, normal);
    return true;
}

// Keeps a robot on the floor. Returns whether it hit one of the four edges.
bool Ride::collide_with_walls(Robot& who, double r) {
    bool has_hit = false;
    if (who.at.x < FLOOR_AREA.x0 + r - ROUNDING) {
        who.at.x = FLOOR_AREA.x0 + r + CLEARANCE;
        bounce(who, {1, 0});
        has_hit = true;
    } else if (who.at.x > FLOOR_AREA.x1 - r + ROUNDING) {
        who.at.x = FLOOR_AREA.x1 - r - CLEARANCE;
        bounce(who, {-1, 0});
        has_hit = true;
    }
    // A robot may overlap the rear and the front edge a little.
    const double rear_r = 0.6 * r, front_r = 0.4 * r;
    if (who.at.y < FLOOR_AREA.y0 + rear_r - ROUNDING) {
        who.at.y = FLOOR_AREA.y0 + rear_r + CLEARANCE;
        bounce(who, {0, 1});
        has_hit = true;
    } else if (who.at.y > FLOOR_AREA.y1 - front_r + ROUNDING) {
        who.at.y = FLOOR_AREA.y1 - front_r - CLEARANCE;
        bounce(who, {0, -1});
        has_hit = true;
    }
    return has_hit;
}

// Keeps a robot out of the furniture. Returns whether it hit anything. The rival can't get into trouble: for it, the
// stairs, the dock and a raised sofa are solid, too.
bool Ride::collide_with_furniture(Robot& who, double r) {
    const bool is_rival = &who != &robot;
    bool has_hit = false;
    for (int i = 0; i < int(std::size(FOOTPRINTS)); i++) {
        const bool fits_under = Piece(i) == Piece::sofa && level.has_raised_sofa && !is_rival;
        if (!fits_under) has_hit |= push_out(who, r, stage_to_floor(FOOTPRINTS[i]), {0, 1});
    }
    if (is_rival || !level.has_open_stairs) has_hit |= push_out(who, r, STAIRS_AREA, {-1, 0});
    if (is_rival && distance_to(DOCK_AREA, who.at) < r) {
        who.at.y = DOCK_AREA.y1 + r;
        bounce(who, {0, 1});
        has_hit = true;
    }
    return has_hit;
}

// ---- mishaps ----

// Checks what the robot has driven into, and makes it bounce off or begins a mishap.
void Ride::handle_obstacles() {
    const bool has_hit_wall = collide_with_walls(robot, ROBOT_R);
    const bool has_hit_furniture = collide_with_furniture(robot, ROBOT_R);
    if (has_hit_wall || has_hit_furniture) {
        collisions++;
        return add_event(Event::collided, robot.at);
    }
    if (distance_to(DOCK_AREA, robot.at) < 0.9 * ROBOT_R && fip.is_aboard)
        return begin_mishap(Robot::docked, Event::docked);
    if (level.has_open_stairs && is_driving_into_stairs()) {
        begin_mishap(Robot::at_stairs, Event::reached_stairs);
        return fall_off({-46, -40});
    }
    if (level.has_raised_sofa && distance_to(SOFA_AREA, robot.at) < 0.55 * ROBOT_R) {
        robot.at.y = std::max(robot.at.y, SOFA_AREA.y1 - 0.25 * ROBOT_R);
        begin_mishap(Robot::stuck, Event::got_stuck);
        return fall_off({robot.at.x < 100 ? 40.0 : -40.0, 70});
    }
    jam_on_sock();
}

void Ride::begin_mishap(Robot::State state, Event::What what) {
    set_state(robot, state);
    mishaps++;
    add_event(what, robot.at);
}

bool Ride::is_driving_into_stairs() const {
    if (STAIRS_AREA.contains(robot.at)) return true;
    const bool is_at_edge = distance_to(STAIRS_AREA, robot.at) < 0.35 * ROBOT_R;
    return is_at_edge && deterministic::sin(robot.heading) > -0.2;
}

// Catches a sock in the robot's brush if the robot drives over one.
void Ride::jam_on_sock() {
    for (size_t i = 0; i < socks.size(); i++) {
        if (socks[i].is_in_brush || exact_distance(socks[i].at, robot.at) >= 0.75 * ROBOT_R) continue;
        socks[i].is_in_brush = true;
        sock_in_brush_ = i;
        return begin_mishap(Robot::jammed, Event::jammed);
    }
}

// ---- the rival ----

void Ride::move_rival() {
    rival->seconds_in_state += STEP;
    if (rival->state == Robot::driving) {
        drive_rival();
    } else if (rival->state == Robot::waiting) {
        if (rival->seconds_in_state > 2 && robot.state != Robot::starting) set_state(*rival, Robot::driving);
    } else if (rival->seconds_in_state > 0.4) {
        set_state(*rival, Robot::driving);
    }
    collide_with_rival();
    if (rival->state == Robot::waiting) return;
    for (Toy& toy : toys) {
        if (toy.state != Toy::on_floor || exact_distance(toy.at, rival->at) >= 26) continue;
        toy.state = Toy::lost;
        lost++;
        add_event(Event::lost_toy, toy.at);
    }
}

void Ride::drive_rival() {
    const double slow_wave = deterministic::sin(0.9 * t + phase_2_) * 0.8;
    const double quick_wave = deterministic::sin(2.1 * t + phase_1_) * 0.4;
    rival->heading += (slow_wave + quick_wave) * STEP;
    rival->speed += (level.rival_speed - rival->speed) * std::min(1.0, 4 * STEP);
    roll(*rival);
    collide_with_walls(*rival, RIVAL_R);
    collide_with_furniture(*rival, RIVAL_R);
}

// Makes the two robots bounce off each other if they touch.
void Ride::collide_with_rival() {
    constexpr double TOUCHING = ROBOT_R + RIVAL_R;
    const double distance = exact_distance(rival->at, robot.at);
    if (distance >= TOUCHING - ROUNDING || distance == 0) return;
    const Vec2 normal = {(rival->at.x - robot.at.x) / distance, (rival->at.y - robot.at.y) / distance};
    rival->at = robot.at + normal * (TOUCHING + CLEARANCE);
    bounce(*rival, normal);
    if (robot.state == Robot::driving) {
        bounce(robot, {-normal.x, -normal.y});
        collisions++;
    }
    add_event(Event::collided, (robot.at + rival->at) * 0.5);
}

// ---- for a program that drives the game ----

void Ride::cause(Incident incident) {
    const auto put_robot = [this](Vec2 at, double heading) {
        robot.at = at;
        robot.heading = heading;
    };
    switch (incident) {
        case Incident::spin: next_spin_ = t; return;
        case Incident::jam:
            if (socks.empty()) return;
            put_robot(socks[0].at - Vec2{15, 0}, 0);
            break;
        case Incident::stairs: put_robot({340, STAIRS_AREA.y0 - 0.3 * ROBOT_R}, PI / 2); break;
        case Incident::stuck: put_robot({100, SOFA_AREA.y1 + 0.4 * ROBOT_R}, -PI / 2); break;
        case Incident::dock: put_robot({DOCK.x, DOCK_AREA.y1 + 0.7 * ROBOT_R}, -PI / 2); break;
    }
    if (robot.state != Robot::starting) set_state(robot, Robot::driving);
    robot.until_steerable = 0;
}

}  // namespace tuft::hoover
