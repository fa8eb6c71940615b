// Simulates a ride in the mode "rodeo". A robot hoover drives through the lounge by itself, with the Fip on its lid.
// The Fip leans to one side to steer the robot, catches the toys that the robot passes, and falls off if the robot gets
// into trouble at the stairs or under the sofa.
//
// The same level with the same steering always gives exactly the same ride. All places are in floor units (lounge.h).
// Headings are in radians: 0 is to the right, π/2 towards the viewer.
//
//     Ride ride(RIDE_LEVELS[0]);
//     while (!ride.is_finished()) {
//         if (const auto to = best_steering(ride)) ride.steer(*to);
//         ride.step();
//     }
#pragma once
#include <optional>
#include <vector>

#include "base/random.h"
#include "games/hoover/rules.h"

namespace tuft::hoover {

inline constexpr double STEP = 1.0 / 60;             // length of a step, in seconds
inline constexpr double ROBOT_R = 30, RIVAL_R = 22;  // radii of the robot and the rival
inline constexpr double BOARDING_SECONDS = 0.45;     // duration of the Fip's leap back onto the robot

// ---- areas, in floor units ----
// The part of the floor on which robots drive.
inline constexpr Area FLOOR_AREA = {WALKABLE.x0, stage_to_floor_y(WALKABLE.y0) - 6,
                                    WALKABLE.x1, stage_to_floor_y(WALKABLE.y1)};
inline constexpr Area SOFA_AREA = stage_to_floor(footprint(Piece::sofa)), STAIRS_AREA = stage_to_floor(STAIRS);
inline constexpr double DOCK_FLOOR_Y = stage_to_floor_y(DOCK.y);
inline constexpr Area DOCK_AREA = {DOCK.x - 26, FLOOR_AREA.y0 - 10, DOCK.x + 26, DOCK_FLOOR_Y + 12};

struct Robot {
    enum State : uint8_t {
        starting,     // plays a tune and can't be steered yet
        driving,
        bouncing,     // stands still for a moment after a collision
        spinning,     // turns on the spot, as it does from time to time on some levels
        jammed,       // can't drive, because a sock is caught in its brush
        docked,       // charges for a moment, because it came too near to the dock
        backing_out,  // leaves the dock, or the gap under the sofa
        stuck,        // has got stuck under the sofa
        at_stairs,    // stands at the edge of the open stairs
        waiting,      // the player's robot waits for the Fip to get on, and the rival for that robot to start
    };
    Vec2 at;
    double heading = 0;
    State state = starting;
    double seconds_in_state = 0;
    double speed = 0;               // in floor units a second
    double until_steerable = 0;     // seconds for which the robot still ignores the player, after a collision
};
// Returns whether a robot in this state alarms its rider.
constexpr bool is_in_trouble(Robot::State state) {
    return state == Robot::jammed || state == Robot::at_stairs || state == Robot::stuck;
}

class Ride {
public:
    explicit Ride(const RideLevel& level);

    // ---- what the player does ----
    // Makes the Fip lean towards a point, so that the robot turns towards it.
    void steer(Vec2 to);
    // Stops leaning. The robot follows the last steering for `extra_seconds` more.
    void stop_steering(double extra_seconds = 0.25);

    // Advances the ride by one STEP. Afterwards, `events` lists what has happened in this step.
    void step();

    // ---- the robots ----
    static constexpr Vec2 START = {200, 430};  // where the robot starts, facing the wall
    const RideLevel& level;
    double t = 0;                   // seconds since the ride began
    double battery;                 // seconds of charge left; decreases as soon as the robot has started
    bool is_battery_low() const { return battery < 6; }
    Robot robot;
    std::optional<Robot> rival;

    // ---- things on the floor ----
    struct Toy {
        Vec2 at;
        ToyKind kind;
        enum State : uint8_t { on_floor, caught, lost } state = on_floor;  // lost: taken by the rival
        double since_taken = 0;     // seconds since the toy left the floor
    };
    std::vector<Toy> toys;
    struct Sock {
        Vec2 at;
        bool is_in_brush = false;   // whether the sock jams the robot at the moment
    };
    std::vector<Sock> socks;
    struct DustBunny {
        Vec2 at;
        double radius;
        bool is_swept = false;
    };
    std::vector<DustBunny> dust_bunnies;

    // ---- the Fip ----
    struct Fip {
        bool is_aboard = true;      // whether the Fip sits on the robot
        double lean = 0;            // how far the Fip leans to steer: −1 (left) to 1 (right)
        double since_catch = 9;     // seconds since the Fip last caught a toy; a high value if it hasn't caught any
        int catch_side = 1;         // side of the robot on which that toy was: 1 right, −1 left

        // `fell_to`, `since_fall` and `boarding_t` are only valid while the Fip isn't aboard.
        Vec2 fell_to;               // place on the floor where the Fip sits after the fall
        double since_fall = 0;      // seconds since the fall
        double boarding_t = 0;      // seconds since the Fip began to leap back onto the robot; 0 while it sits
    } fip;
    struct Steering {
        Vec2 to;                    // place to which the player wants to go
        bool is_held = true;        // whether the finger or key is still down
        double ends_at = 0;         // value of Ride::t at which the robot stops following; only valid if not `is_held`
    };
    std::optional<Steering> steering;

    // ---- events ----
    struct Event {
        enum What : uint8_t {
            started,
            collided,
            spun,
            jammed,
            freed,          // the robot has thrown out the sock
            docked,
            reached_stairs,
            got_stuck,
            fell_off,       // the Fip has fallen off the robot
            got_on,         // the Fip has leapt back onto the robot
            caught_toy,     // the Fip has caught a toy
            lost_toy,       // the rival has taken a toy
            swept_dust,
            ended,
        } what;
        Vec2 at;
    };
    std::vector<Event> events;

    // ---- the result ----
    int caught = 0, lost = 0;       // numbers of toys that the Fip and the rival have taken
    int mishaps = 0;                // how often the robot docked, reached the stairs, got stuck or was jammed
    int falls = 0, collisions = 0, spins = 0;
    // Whether the result is certain: the battery is empty, or no toy is left. The Fip may still have to get back on.
    bool is_over = false;
    bool is_finished() const { return is_finished_; }
    // Returns whether no toy is left on the floor.
    bool is_floor_clear() const;
    // Returns the score that the same result would give on a level. `level_index` counts from 0.
    Score score(int level_index) const;

    // ---- for a program that drives the game ----
    enum class Incident : uint8_t { spin, jam, stairs, stuck, dock };
    // Makes an incident happen at once. If it needs an obstacle, the robot is put right in front of that.
    void cause(Incident incident);

private:
    void add_event(Event::What what, Vec2 at) { events.push_back({what, at}); }
    void set_state(Robot& who, Robot::State state);

    // ---- rules_ride.cpp: the robot, the Fip and the toys ----
    void place_toys();
    void place_dust();
    Vec2 random_place(Vec2 from, Vec2 size);
    bool is_blocked(Vec2 at, double margin) const;
    std::optional<double> steered_heading() const;
    void move_robot(std::optional<double> wanted_heading);
    void drive(std::optional<double> wanted_heading);
    void begin_spin();
    void approach_dock();
    void leave_stairs();
    void throw_out_sock();
    bool is_bad_place_for_sock(Vec2 at) const;
    void sweep_dust();
    void catch_toys();
    void fall_off(Vec2 offset);
    void get_back_on();
    void end_step();

    // ---- rules_hits.cpp: collisions, mishaps and the rival. `who` is either robot, and `r` its radius. ----
    void roll(Robot& who);
    void bounce(Robot& who, Vec2 normal);
    bool push_out(Robot& who, double r, const Area& solid, Vec2 normal_inside);
    bool collide_with_walls(Robot& who, double r);
    bool collide_with_furniture(Robot& who, double r);
    void handle_obstacles();
    void begin_mishap(Robot::State state, Event::What what);
    bool is_driving_into_stairs() const;
    void jam_on_sock();
    void move_rival();
    void drive_rival();
    void collide_with_rival();

    Mulberry32 level_random_;               // random numbers that affect the ride, seeded by the level
    double next_spin_;                      // value of `t` at which the robot spins next
    int spin_direction_ = 1;                // 1 clockwise, −1 counterclockwise
    double phase_1_ = 0, phase_2_ = 0;      // random phases of the waves in which the robots weave, in radians
    std::optional<size_t> sock_in_brush_;   // index into `socks`
    double since_over_ = 0;                 // seconds since `is_over` became true
    bool is_finished_ = false;
};

// Returns the distance from a point to an area; 0 for a point inside. The rounding is the same on every machine.
double distance_to(const Area& area, Vec2 at);
// Returns the shorter turn from one heading to another, from −π to π.
double shorter_turn(double from, double to);

// Returns the point towards which a good player would steer now, or nullopt if nothing is left to do.
std::optional<Vec2> best_steering(const Ride& ride);

// ---- rides without a player, for tests and programs that drive the game ----

struct SimulationOptions {
    bool has_player = true;         // whether the built-in player plays; otherwise nobody does
    double decision_interval = 0.1; // seconds between the decisions of the built-in player
    double max_seconds = 150;       // the simulation stops after this time, even if the level hasn't ended
};
struct RideResult {
    Score score;                    // its biscuits are calculated as in the first level
    int mishaps;
    double seconds;                 // rounded to tenths
    bool is_finished;
    bool operator==(const RideResult&) const = default;
};
// Simulates a whole ride at once.
RideResult simulate_ride(const RideLevel& level, const SimulationOptions& options = {});

}  // namespace tuft::hoover
