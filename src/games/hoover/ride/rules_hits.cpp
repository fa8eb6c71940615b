// What the robots run into, and what befalls the Fip's own.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static constexpr double OFF = 0.6, ROUNDING = 0.01;  // so far off a wall it is put; whoever stands there doesn't touch it again

void Ride::roll(Robot& who) { who.at += Vec2{deterministic::cos(who.heading) * who.speed * STEP, deterministic::sin(who.heading) * who.speed * STEP}; }

// Off a surface, whose normal points away from it, and a little astray.
void Ride::bounce(Robot& who, Vec2 normal) {
    const double c = deterministic::cos(who.heading), s = deterministic::sin(who.heading), into = std::min(0.0, c * normal.x + s * normal.y);
    const Vec2 out = {c - 2 * into * normal.x + 0.35 * normal.x, s - 2 * into * normal.y + 0.35 * normal.y};
    const double astray = (level_random_() - 0.5) * 0.8;
    who.heading = deterministic::atan2(out.y, out.x) + astray;
    set_state(who, Robot::bounces);
    who.deaf = 0.65;
}

bool Ride::pushed_out(Robot& who, double r, const Area& solid, Vec2 from_inside) {
    const Vec2 edge = solid.nearest(who.at);
    const double far = apart(who.at, edge);
    if (far >= r - ROUNDING) return false;
    const Vec2 normal = far > 0 ? Vec2{(who.at.x - edge.x) / far, (who.at.y - edge.y) / far} : from_inside;
    who.at = edge + normal * (r + OFF);
    bounce(who, normal);
    return true;
}

// Keeps a robot in the room. Answers whether it has hit anything.
bool Ride::collide(Robot& who, double r) {
    const bool is_rival = &who != &robot;
    bool hit = true;
    if (who.at.x < FLOOR.x0 + r - ROUNDING) {
        who.at.x = FLOOR.x0 + r + OFF;
        bounce(who, {1, 0});
    } else if (who.at.x > FLOOR.x1 - r + ROUNDING) {
        who.at.x = FLOOR.x1 - r - OFF;
        bounce(who, {-1, 0});
    } else hit = false;
    const double behind = 0.6 * r, before = 0.4 * r;  // it may come closer to the wall, and to us
    if (who.at.y < FLOOR.y0 + behind - ROUNDING) {
        who.at.y = FLOOR.y0 + behind + OFF;
        bounce(who, {0, 1});
        hit = true;
    } else if (who.at.y > FLOOR.y1 - before + ROUNDING) {
        who.at.y = FLOOR.y1 - before - OFF;
        bounce(who, {0, -1});
        hit = true;
    }
    for (int piece = 0; piece < int(std::size(FURNITURE)); piece++)
        if (is_rival || !level.under || Piece(piece) != Piece::sofa) hit |= pushed_out(who, r, on_floor(FURNITURE[piece]), {0, 1});
    if (is_rival || !level.stairs) hit |= pushed_out(who, r, STAIRWELL, {-1, 0});
    if (is_rival && distance_to(DOCK_PLATE, who.at) < r) {
        who.at.y = DOCK_PLATE.y1 + r;
        bounce(who, {0, 1});
        hit = true;
    }
    return hit;
}

void Ride::hiccup(Robot::State state, Event::What what) {
    set_state(robot, state);
    hiccups++;
    add_event(what, robot.at);
}

void Ride::hit_or_hiccup() {
    if (collide(robot, ROBOT_R)) {
        bumps++;
        return add_event(Event::bump, robot.at);
    }
    if (distance_to(DOCK_PLATE, robot.at) < 0.9 * ROBOT_R && fip.aboard) return hiccup(Robot::docks, Event::dock);
    const bool at_stairs = distance_to(STAIRWELL, robot.at) < 0.35 * ROBOT_R;
    const bool over_edge = at_stairs && deterministic::sin(robot.heading) > -0.2;
    if (level.stairs && (over_edge || STAIRWELL.holds(robot.at))) {
        hiccup(Robot::at_edge, Event::edge);
        return fall_off({-46, -40});
    }
    if (level.under && distance_to(SOFA, robot.at) < 0.55 * ROBOT_R) {
        robot.at.y = std::max(robot.at.y, SOFA.y1 - 0.25 * ROBOT_R);
        hiccup(Robot::stuck, Event::stuck);
        return fall_off({robot.at.x < 100 ? 40.0 : -40.0, 70});
    }
    for (size_t i = 0; i < socks.size(); i++) {
        if (socks[i].jams || apart(socks[i].at, robot.at) >= 0.75 * ROBOT_R) continue;
        socks[i].jams = true;
        sock_ = i;
        return hiccup(Robot::jams, Event::jam);
    }
}

// ---- the rival

void Ride::move_rival() {
    Robot& it = *rival;
    it.state_t += STEP;
    if (it.state == Robot::drives) {
        const double slow_drift = deterministic::sin(0.9 * t + drift_2_) * 0.8;
        const double quick_drift = deterministic::sin(2.1 * t + drift_1_) * 0.4;
        it.heading += (slow_drift + quick_drift) * STEP;
        it.speed += (level.rival - it.speed) * std::min(1.0, 4 * STEP);
        roll(it);
        collide(it, RIVAL_R);
    } else if (it.state == Robot::waits ? it.state_t > 2 && robot.state != Robot::starts : it.state_t > 0.4) {
        set_state(it, Robot::drives);
    }
    meet_rival();
    if (it.state == Robot::waits) return;
    for (Item& toy : toys) {
        if (toy.state != Item::lies || apart(toy.at, it.at) >= 26) continue;
        toy.state = Item::lost;
        lost++;
        add_event(Event::lost, toy.at);
    }
}

// Both bounce off each other.
void Ride::meet_rival() {
    Robot& it = *rival;
    constexpr double TOUCH = ROBOT_R + RIVAL_R;
    const double far = apart(it.at, robot.at);
    if (far >= TOUCH - ROUNDING || far == 0) return;
    const Vec2 normal = {(it.at.x - robot.at.x) / far, (it.at.y - robot.at.y) / far};
    it.at = robot.at + normal * (TOUCH + OFF);
    bounce(it, normal);
    if (robot.state == Robot::drives) {
        bounce(robot, {-normal.x, -normal.y});
        bumps++;
    }
    add_event(Event::bump, (robot.at + it.at) * 0.5);
}

// ---- for an outside driver

void Ride::bring_on(Mishap what) {
    const auto put = [this](Vec2 at, double heading) { robot.at = at, robot.heading = heading; };
    switch (what) {
        case Mishap::spin: until_spin_ = t; return;
        case Mishap::jam:
            if (socks.empty()) return;
            put(socks[0].at - Vec2{15, 0}, 0);
            break;
        case Mishap::edge: put({340, STAIRWELL.y0 - 0.3 * ROBOT_R}, PI / 2); break;
        case Mishap::stuck: put({100, SOFA.y1 + 0.4 * ROBOT_R}, -PI / 2); break;
        case Mishap::dock: put({DOCK.x, DOCK_PLATE.y1 + 0.7 * ROBOT_R}, -PI / 2); break;
    }
    if (robot.state != Robot::starts) set_state(robot, Robot::drives);
    robot.deaf = 0;
}

}  // namespace tuft::hoover
