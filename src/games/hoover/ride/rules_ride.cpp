#include <algorithm>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static constexpr double NEVER = 1e9;
// Seconds in a state.
static constexpr double TUNE = 1.25, SPIN = 1.3, JAM = 1.9, CHARGE = 2.4;
static constexpr double WEDGED = 2.1, BACKING = 0.9, AT_EDGE = 1.25, BOUNCE = 0.34;
static constexpr double REACH = ROBOT_R + 10;            // how near a toy can be caught
static constexpr double SHAKEN = 1.3, AFTERWARDS = 1.8;  // until the Fip leaps back; until all is over

static Vec2 ahead(double heading, double far) {
    return {deterministic::cos(heading) * far, deterministic::sin(heading) * far};
}

double distance_to(const Area& area, Vec2 at) { return apart(at, area.nearest(at)); }

double turn_between(double from, double to) {
    const double turn = std::fmod(to - from, TAU);
    return turn > PI ? turn - TAU : turn < -PI ? turn + TAU : turn;
}

// ---- the start

Ride::Ride(const RideLevel& plan)
    : level(plan),
      battery(plan.time_limit),
      level_random_{plan.seed},
      until_spin_(plan.first_spin > 0 ? plan.first_spin : NEVER) {
    for (const Vec2 sock : level.socks) socks.push_back({{sock.x, floor_v(sock.y)}});
    robot = {.at = START, .heading = -PI / 2};
    if (level.rival > 0) rival = {.at = {200, FLOOR.y0 + 40}, .heading = PI / 4, .state = Robot::waits};
    drift_1_ = 6.28 * level_random_();
    drift_2_ = 6.28 * level_random_();
    lay_things();
}

void Ride::lay_things() {
    const auto somewhere = [this](Vec2 from, Vec2 span) {
        const double u = from.x + span.x * level_random_();
        return Vec2{u, from.y + span.y * level_random_()};
    };
    for (int tries = 0; tries < 4000 && int(toys.size()) < level.toys; tries++) {
        const Vec2 at = somewhere({60, 70}, {280, 480});
        const bool crowded = std::ranges::any_of(toys, [&](const Item& toy) { return apart(toy.at, at) < 90; });
        if (!unfit(at, 40) && !crowded && apart(robot.at, at) >= 90) toys.push_back({at, any_toy(level_random_())});
    }
    for (int tries = 0; tries < 500 && dust.size() < 9; tries++) {
        const Vec2 at = somewhere({40, 30}, {320, 560});
        if (!unfit(at, 14)) dust.push_back({at, 7 + 4 * level_random_()});
    }
}

bool Ride::unfit(Vec2 at, double margin) const {
    const auto near_to = [&](const Area& area, double by) { return distance_to(area, at) < by; };
    return std::ranges::any_of(FURNITURE, [&](const Area& piece) { return near_to(on_floor(piece), margin); }) || near_to(DOCK_PLATE, margin + 40) ||
           std::ranges::any_of(socks, [&](const Sock& sock) { return apart(sock.at, at) < margin + 46; }) ||
           (level.stairs && near_to(STAIRWELL, margin + 40)) || (level.under && near_to(SOFA, margin + 46));
}

// ---- the player

void Ride::steer(Vec2 to) {
    if (!over) wish = {to};
}

void Ride::stop_steering(double lasts) {
    if (!wish || !wish->held) return;
    wish->held = false;
    wish->until = t + lasts;
}

// ---- a step

void Ride::step() {
    events.clear();
    t += STEP;
    robot.state_t += STEP;
    fip.grab_t += STEP;
    if (!over && robot.state != Robot::starts) battery = std::max(0.0, battery - STEP);

    robot.deaf = std::max(0.0, robot.deaf - STEP);
    std::optional<double> wished;
    if (steered() && robot.deaf == 0) wished = deterministic::atan2(wish->to.y - robot.at.y, wish->to.x - robot.at.x);
    const double lean = wished ? std::clamp(turn_between(robot.heading, *wished), -1.0, 1.0) : 0;
    fip.lean += (lean - fip.lean) * std::min(1.0, 8 * STEP);

    move_robot(wished);
    if (!over && robot.state == Robot::drives) hit_or_hiccup();
    if (robot.state == Robot::drives && !fip.aboard) set_state(robot, Robot::waits);
    move_fip();
    for (Fluff& fluff : dust) {
        if (fluff.swept || robot.state != Robot::drives || apart(fluff.at, robot.at) >= ROBOT_R) continue;
        fluff.swept = true;
        add_event(Event::swept, fluff.at);
    }
    for (Item& toy : toys)
        if (toy.state != Item::lies) toy.t += STEP;
    if (rival && !over) move_rival();
    end_step();
}

void Ride::move_robot(std::optional<double> wished) {
    if (robot.state == Robot::drives) return drive(wished);
    const double t_in = robot.state_t;
    robot.speed = 0;
    switch (robot.state) {
        case Robot::starts:
            if (t_in > TUNE) {
                set_state(robot, Robot::drives);
                add_event(Event::go, robot.at);
            }
            break;
        case Robot::bounces:
            if (t_in > BOUNCE) set_state(robot, Robot::drives);
            break;
        case Robot::spins:
            robot.heading += TAU / SPIN * STEP * spin_side_;
            if (t_in > SPIN) set_state(robot, Robot::drives);
            break;
        case Robot::jams:
            robot.heading += deterministic::sin(30 * t_in) * 6 * STEP;
            if (t_in > JAM) spit_out();
            break;
        case Robot::docks: {
            const double share = std::min(1.0, 4 * STEP);
            robot.at.x += (DOCK.x - robot.at.x) * share;
            robot.at.y += (DOCK_V + 0.4 * ROBOT_R - robot.at.y) * share;
            if (t_in > CHARGE) {
                set_state(robot, Robot::backs_out);
                robot.heading = -PI / 2;
            }
            break;
        }
        case Robot::backs_out:
            robot.at += ahead(robot.heading, -40 * STEP);
            if (t_in > BACKING) {
                set_state(robot, Robot::drives);
                robot.heading = PI / 2 + (level_random_() - 0.5) * 1.2;
            }
            break;
        case Robot::stuck:
            if (t_in > WEDGED) {
                set_state(robot, Robot::backs_out);
                robot.heading = -PI / 2;
            }
            break;
        case Robot::at_edge:
            if (t_in <= AT_EDGE) break;
            robot.heading =
                deterministic::atan2(robot.at.y - (STAIRWELL.y0 - 80), robot.at.x - (STAIRWELL.x0 - 60)) + PI;
            robot.at += ahead(robot.heading, 14);
            set_state(robot, Robot::bounces);
            break;
        case Robot::waits:
            if (fip.aboard) set_state(robot, Robot::drives);
            break;
        case Robot::drives: break;
    }
}

void Ride::drive(std::optional<double> wished) {
    if (!over && t >= until_spin_ && fip.aboard) {
        until_spin_ = t + level.spins_every;
        set_state(robot, Robot::spins);
        spin_side_ = level_random_() < 0.5 ? -1 : 1;
        spins++;
        return add_event(Event::spin, robot.at);
    }
    const double max_turn = level.turn * STEP;
    if (wished) robot.heading += std::clamp(turn_between(robot.heading, *wished), -max_turn, max_turn);
    else robot.heading += (deterministic::sin(0.8 * t + drift_1_) * 0.7 + deterministic::sin(1.7 * t + drift_2_) * 0.45) * level.wander * STEP;
    robot.speed += ((over ? 0 : level.speed) - robot.speed) * std::min(1.0, 4 * STEP);
    roll(robot);
}

// The sock lands somewhere else, where it is in nobody's way.
void Ride::spit_out() {
    Sock& sock = socks[*sock_];
    const auto in_the_way = [&] {
        return std::ranges::any_of(FURNITURE, [&](const Area& piece) { return distance_to(on_floor(piece), sock.at) < 50; }) ||
               apart(sock.at, robot.at) < 150 ||
               std::ranges::any_of(toys, [&](const Item& toy) { return toy.state == Item::lies && apart(toy.at, sock.at) < 80; }) ||
               (level.stairs && distance_to(STAIRWELL, sock.at) < 70) || distance_to(DOCK_PLATE, sock.at) < 70;
    };
    for (int tries = 0; tries < 200 && (tries == 0 || in_the_way()); tries++) {
        const double u = 60 + 280 * level_random_();
        sock.at = {u, 70 + 480 * level_random_()};
    }
    sock.jams = false;
    sock_.reset();
    robot.heading += PI;
    set_state(robot, Robot::drives);
    add_event(Event::spit, robot.at);
}

// ---- the Fip

void Ride::fall_off(Vec2 by) {
    if (!fip.aboard) return;
    fip.aboard = false;
    fip.off_t = fip.hop = 0;
    const Vec2 to = robot.at + by;
    fip.fell_to = {std::clamp(to.x, 34.0, 366.0), std::clamp(to.y, FLOOR.y0 + 20, 590.0)};
    falls++;
    add_event(Event::fall, fip.fell_to);
}

void Ride::move_fip() {
    if (fip.aboard) {
        for (Item& toy : toys) {
            if (over || toy.state != Item::lies || apart(toy.at, robot.at) >= REACH) continue;
            toy.state = Item::caught;
            caught++;
            fip.grab_t = 0;
            fip.grab_side = toy.at.x < robot.at.x ? -1 : 1;
            add_event(Event::caught, toy.at);
        }
        return;
    }
    fip.off_t += STEP;
    const bool can_board =
        robot.state != Robot::at_edge && robot.state != Robot::stuck && robot.state != Robot::backs_out;
    if (fip.off_t <= SHAKEN || !can_board) return;
    fip.hop += STEP;
    if (fip.hop < HOP_ON) return;
    fip.aboard = true;
    fip.hop = 0;
    add_event(Event::hop_on, robot.at);
}

// ---- the end

bool Ride::cleared() const {
    return std::ranges::none_of(toys, [](const Item& toy) { return toy.state == Item::lies; });
}

void Ride::end_step() {
    if (!over && (cleared() || battery <= 0)) {
        over = true;
        wish.reset();
        add_event(Event::over, robot.at);
    }
    if (!over) return;
    over_t_ += STEP;
    done_ = done_ || (over_t_ > AFTERWARDS && fip.aboard);
}

}  // namespace tuft::hoover
