// The course of a ride: what the robot does in each of its states, the toys, and the Fip on the robot.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

static constexpr double NEVER = 1e9;

// How long the robot stays in a state, in seconds.
static constexpr double STARTING_SECONDS = 1.25, SPIN_SECONDS = 1.3, JAM_SECONDS = 1.9, CHARGING_SECONDS = 2.4;
static constexpr double STUCK_SECONDS = 2.1, BACKING_OUT_SECONDS = 0.9, STAIRS_SECONDS = 1.25, BOUNCE_SECONDS = 0.34;

static constexpr double CATCH_REACH = ROBOT_R + 10;  // largest distance at which the Fip catches a toy
static constexpr double RECOVERY_SECONDS = 1.3;      // time from a fall until the Fip leaps back onto the robot
static constexpr double END_PAUSE = 1.8;             // seconds from the decision until the ride is finished

// Returns the offset of a point that is `distance` away in the direction of `heading`.
static Vec2 ahead(double heading, double distance) {
    return {deterministic::cos(heading) * distance, deterministic::sin(heading) * distance};
}

double distance_to(const Area& area, Vec2 at) { return exact_distance(at, area.nearest_point(at)); }

double shorter_turn(double from, double to) {
    const double turn = std::fmod(to - from, TAU);
    if (turn > PI) return turn - TAU;
    if (turn < -PI) return turn + TAU;
    return turn;
}

// ---- the start ----

Ride::Ride(const RideLevel& plan)
    : level(plan),
      battery(plan.time_limit),
      level_random_{plan.seed},
      next_spin_(plan.first_spin > 0 ? plan.first_spin : NEVER) {
    for (const Vec2 sock : level.socks) socks.push_back({{sock.x, stage_to_floor_y(sock.y)}});
    robot = {.at = START, .heading = -PI / 2};
    if (level.rival_speed > 0) rival = {.at = {200, FLOOR_AREA.y0 + 40}, .heading = PI / 4, .state = Robot::waiting};
    phase_1_ = 6.28 * level_random_();
    phase_2_ = 6.28 * level_random_();
    place_toys();
    place_dust();
}

Vec2 Ride::random_place(Vec2 from, Vec2 size) {
    const double x = from.x + size.x * level_random_();
    return {x, from.y + size.y * level_random_()};
}

void Ride::place_toys() {
    for (int tries = 0; tries < 4000 && int(toys.size()) < level.toys; tries++) {
        const Vec2 at = random_place({60, 70}, {280, 480});
        const auto is_near = [&](const Toy& toy) { return exact_distance(toy.at, at) < 90; };
        const bool is_crowded = std::ranges::any_of(toys, is_near);
        if (is_blocked(at, 40) || is_crowded || exact_distance(robot.at, at) < 90) continue;
        toys.push_back({at, choose_toy(level_random_())});
    }
}

void Ride::place_dust() {
    for (int tries = 0; tries < 500 && dust_bunnies.size() < 9; tries++) {
        const Vec2 at = random_place({40, 30}, {320, 560});
        if (!is_blocked(at, 14)) dust_bunnies.push_back({at, 7 + 4 * level_random_()});
    }
}

// Returns whether a place is less than `margin` away from furniture. The distance to socks, the dock, the open stairs
// and the raised sofa must be 40 to 46 units larger.
bool Ride::is_blocked(Vec2 at, double margin) const {
    for (const Area& piece : FOOTPRINTS)
        if (distance_to(stage_to_floor(piece), at) < margin) return true;
    for (const Sock& sock : socks)
        if (exact_distance(sock.at, at) < margin + 46) return true;
    if (distance_to(DOCK_AREA, at) < margin + 40) return true;
    if (level.has_open_stairs && distance_to(STAIRS_AREA, at) < margin + 40) return true;
    return level.has_raised_sofa && distance_to(SOFA_AREA, at) < margin + 46;
}

// ---- steering ----

void Ride::steer(Vec2 to) {
    if (!is_over) steering = {to};
}

void Ride::stop_steering(double extra_seconds) {
    if (!steering || !steering->is_held) return;
    steering->is_held = false;
    steering->ends_at = t + extra_seconds;
}

// Returns the heading that the player wants at the moment, or nullopt if the robot goes its own way.
std::optional<double> Ride::steered_heading() const {
    const bool is_steered = !is_over && steering && (steering->is_held || t < steering->ends_at);
    if (!is_steered || robot.until_steerable > 0) return {};
    return deterministic::atan2(steering->to.y - robot.at.y, steering->to.x - robot.at.x);
}

// ---- a step ----

void Ride::step() {
    events.clear();
    t += STEP;
    robot.seconds_in_state += STEP;
    fip.since_catch += STEP;
    if (!is_over && robot.state != Robot::starting) battery = std::max(0.0, battery - STEP);

    robot.until_steerable = std::max(0.0, robot.until_steerable - STEP);
    const std::optional<double> wanted_heading = steered_heading();
    const double lean = wanted_heading ? std::clamp(shorter_turn(robot.heading, *wanted_heading), -1.0, 1.0) : 0;
    fip.lean += (lean - fip.lean) * std::min(1.0, 8 * STEP);

    move_robot(wanted_heading);
    if (!is_over && robot.state == Robot::driving) handle_obstacles();
    if (robot.state == Robot::driving && !fip.is_aboard) set_state(robot, Robot::waiting);
    if (fip.is_aboard) catch_toys();
    else get_back_on();
    sweep_dust();
    for (Toy& toy : toys)
        if (toy.state != Toy::on_floor) toy.since_taken += STEP;
    if (rival && !is_over) move_rival();
    end_step();
}

void Ride::set_state(Robot& who, Robot::State state) {
    who.state = state;
    who.seconds_in_state = 0;
}

// ---- the robot ----

void Ride::move_robot(std::optional<double> wanted_heading) {
    if (robot.state == Robot::driving) return drive(wanted_heading);
    const double seconds_in_state = robot.seconds_in_state;
    robot.speed = 0;
    switch (robot.state) {
        case Robot::starting:
            if (seconds_in_state <= STARTING_SECONDS) return;
            set_state(robot, Robot::driving);
            return add_event(Event::started, robot.at);
        case Robot::bouncing:
            if (seconds_in_state > BOUNCE_SECONDS) set_state(robot, Robot::driving);
            return;
        case Robot::spinning:
            robot.heading += TAU / SPIN_SECONDS * STEP * spin_direction_;
            if (seconds_in_state > SPIN_SECONDS) set_state(robot, Robot::driving);
            return;
        case Robot::jammed:
            robot.heading += deterministic::sin(30 * seconds_in_state) * 6 * STEP;  // the robot shakes
            if (seconds_in_state > JAM_SECONDS) throw_out_sock();
            return;
        case Robot::docked:
            approach_dock();
            if (seconds_in_state <= CHARGING_SECONDS) return;
            set_state(robot, Robot::backing_out);
            robot.heading = -PI / 2;
            return;
        case Robot::stuck:
            if (seconds_in_state <= STUCK_SECONDS) return;
            set_state(robot, Robot::backing_out);
            robot.heading = -PI / 2;
            return;
        case Robot::backing_out:
            robot.at += ahead(robot.heading, -40 * STEP);
            if (seconds_in_state <= BACKING_OUT_SECONDS) return;
            set_state(robot, Robot::driving);
            robot.heading = PI / 2 + (level_random_() - 0.5) * 1.2;
            return;
        case Robot::at_stairs:
            if (seconds_in_state > STAIRS_SECONDS) leave_stairs();
            return;
        case Robot::waiting:
            if (fip.is_aboard) set_state(robot, Robot::driving);
            return;
        case Robot::driving: return;
    }
}

void Ride::drive(std::optional<double> wanted_heading) {
    const bool spins_now = !is_over && t >= next_spin_ && fip.is_aboard;
    if (spins_now) return begin_spin();
    if (wanted_heading) {
        const double max_turn = level.turn_speed * STEP;
        robot.heading += std::clamp(shorter_turn(robot.heading, *wanted_heading), -max_turn, max_turn);
    } else {
        const double slow_wave = deterministic::sin(0.8 * t + phase_1_) * 0.7;
        const double quick_wave = deterministic::sin(1.7 * t + phase_2_) * 0.45;
        robot.heading += (slow_wave + quick_wave) * level.wander * STEP;
    }
    const double target_speed = is_over ? 0 : level.robot_speed;
    robot.speed += (target_speed - robot.speed) * std::min(1.0, 4 * STEP);
    roll(robot);
}

void Ride::begin_spin() {
    next_spin_ = t + level.spin_interval;
    set_state(robot, Robot::spinning);
    spin_direction_ = level_random_() < 0.5 ? -1 : 1;
    spins++;
    add_event(Event::spun, robot.at);
}

void Ride::approach_dock() {
    const double share = std::min(1.0, 4 * STEP);
    robot.at.x += (DOCK.x - robot.at.x) * share;
    robot.at.y += (DOCK_FLOOR_Y + 0.4 * ROBOT_R - robot.at.y) * share;
}

// Turns the robot away from the stairs, towards a point beyond their left rear corner.
void Ride::leave_stairs() {
    const Vec2 safe_place = {STAIRS_AREA.x0 - 60, STAIRS_AREA.y0 - 80};
    robot.heading = deterministic::atan2(robot.at.y - safe_place.y, robot.at.x - safe_place.x) + PI;
    robot.at += ahead(robot.heading, 14);
    set_state(robot, Robot::bouncing);
}

// Throws the sock out of the brush, to a random place. If 200 attempts are enough to find one, the place isn't near the
// robot, a toy or an obstacle.
void Ride::throw_out_sock() {
    Sock& sock = socks[*sock_in_brush_];
    int tries = 0;
    do {
        sock.at = random_place({60, 70}, {280, 480});
        tries++;
    } while (tries < 200 && is_bad_place_for_sock(sock.at));
    sock.is_in_brush = false;
    sock_in_brush_.reset();
    robot.heading += PI;
    set_state(robot, Robot::driving);
    add_event(Event::freed, robot.at);
}

bool Ride::is_bad_place_for_sock(Vec2 at) const {
    for (const Area& piece : FOOTPRINTS)
        if (distance_to(stage_to_floor(piece), at) < 50) return true;
    for (const Toy& toy : toys)
        if (toy.state == Toy::on_floor && exact_distance(toy.at, at) < 80) return true;
    if (exact_distance(at, robot.at) < 150 || distance_to(DOCK_AREA, at) < 70) return true;
    return level.has_open_stairs && distance_to(STAIRS_AREA, at) < 70;
}

void Ride::sweep_dust() {
    if (robot.state != Robot::driving) return;
    for (DustBunny& bunny : dust_bunnies) {
        if (bunny.is_swept || exact_distance(bunny.at, robot.at) >= ROBOT_R) continue;
        bunny.is_swept = true;
        add_event(Event::swept_dust, bunny.at);
    }
}

// ---- the Fip ----

void Ride::catch_toys() {
    if (is_over) return;
    for (Toy& toy : toys) {
        if (toy.state != Toy::on_floor || exact_distance(toy.at, robot.at) >= CATCH_REACH) continue;
        toy.state = Toy::caught;
        caught++;
        fip.since_catch = 0;
        fip.catch_side = toy.at.x < robot.at.x ? -1 : 1;
        add_event(Event::caught_toy, toy.at);
    }
}

// Makes the Fip fall off the robot. It lands at this offset from the robot, but always on the floor.
void Ride::fall_off(Vec2 offset) {
    if (!fip.is_aboard) return;
    fip.is_aboard = false;
    fip.since_fall = fip.boarding_t = 0;
    const Vec2 to = robot.at + offset;
    fip.fell_to = {std::clamp(to.x, 34.0, 366.0), std::clamp(to.y, FLOOR_AREA.y0 + 20, 590.0)};
    falls++;
    add_event(Event::fell_off, fip.fell_to);
}

// Lets a Fip that has fallen off recover, and then leap back onto the robot. The Fip waits while the robot is at the
// stairs, stuck under the sofa or backing out.
void Ride::get_back_on() {
    fip.since_fall += STEP;
    const bool can_board =
        robot.state != Robot::at_stairs && robot.state != Robot::stuck && robot.state != Robot::backing_out;
    if (fip.since_fall <= RECOVERY_SECONDS || !can_board) return;
    fip.boarding_t += STEP;
    if (fip.boarding_t < BOARDING_SECONDS) return;
    fip.is_aboard = true;
    fip.boarding_t = 0;
    add_event(Event::got_on, robot.at);
}

// ---- the end ----

bool Ride::is_floor_clear() const {
    return std::ranges::none_of(toys, [](const Toy& toy) { return toy.state == Toy::on_floor; });
}

Score Ride::score(int level_index) const {
    return score_for({
        .level_index = level_index,
        .kept = caught,
        .total = int(toys.size()),
        .goal = level.goal,
        .has_nearly_all = caught >= level.toys_for_star,
        .is_flawless = mishaps == 0,
    });
}

void Ride::end_step() {
    if (!is_over && (is_floor_clear() || battery <= 0)) {
        is_over = true;
        steering.reset();
        add_event(Event::ended, robot.at);
    }
    if (!is_over) return;
    since_over_ += STEP;
    if (since_over_ > END_PAUSE && fip.is_aboard) is_finished_ = true;
}

}  // namespace tuft::hoover
