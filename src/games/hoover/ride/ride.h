// Divovo Dorar as a simulation: the robot drives about the lounge by itself, and the Fip on its lid leans where the player wants to go. The same
// level with the same wishes gives the same ride, to the last bit. Places are in floor units (lounge.h); headings in radians, 0 to the right and
// π/2 towards us.
//
//     Ride ride(RIDE_LEVELS[0]);
//     while (!ride.done()) {
//         if (const auto to = way_to_go(ride)) ride.steer(*to);
//         ride.step();
//     }
#pragma once
#include <optional>
#include <vector>

#include "base/random.h"
#include "games/hoover/rules.h"

namespace tuft::hoover {

inline constexpr double STEP = 1.0 / 60;             // seconds
inline constexpr double ROBOT_R = 30, RIVAL_R = 22;  // floor units
inline constexpr double HOP_ON = 0.45;               // seconds in which the Fip leaps back aboard

// Where a robot can drive, and what stands there.
inline constexpr Area FLOOR = {WALKABLE.x0, floor_v(WALKABLE.y0) - 6, WALKABLE.x1, floor_v(WALKABLE.y1)};
inline constexpr Area SOFA = on_floor(FURNITURE[int(Piece::sofa)]), STAIRWELL = on_floor(STAIRS);
inline constexpr double DOCK_V = floor_v(DOCK.y);
inline constexpr Area DOCK_PLATE = {DOCK.x - 26, FLOOR.y0 - 10, DOCK.x + 26, DOCK_V + 12};

struct Robot {
    enum State : uint8_t {
        starts,     // it plays its tune, and nobody steers
        drives,
        bounces,    // off whatever it has hit
        spins,      // for no reason
        jams,       // on a sock
        docks,      // it has come home, and charges for a moment
        backs_out,  // of the dock, or from under the sofa
        stuck,      // under the sofa
        at_edge,    // of the stairs
        waits,      // for the Fip; the rival: for the start
    };
    Vec2 at;
    double heading = 0;
    State state = starts;
    double state_t = 0;  // seconds in this state
    double speed = 0;
    double deaf = 0;     // seconds for which it obeys nobody, after a bounce
};
constexpr bool in_trouble(Robot::State state) { return state == Robot::jams || state == Robot::at_edge || state == Robot::stuck; }

class Ride {
public:
    explicit Ride(const RideLevel& level);

    // ---- what the player does ----
    // Leans towards a point until stop_steering(), and for so many seconds after it.
    void steer(Vec2 to);
    void stop_steering(double lasts = 0.25);
    // Moves on by one STEP.
    void step();

    // ---- what there is ----
    static constexpr Vec2 START = {200, 430};  // of the robot, which looks at the wall
    const RideLevel& level;
    double t = 0;            // seconds
    double battery;          // the same; it begins to run down when the robot sets off
    bool low() const { return battery < 6; }  // it calls
    Robot robot;
    std::optional<Robot> rival;
    struct Item {
        Vec2 at;
        Toy kind;
        enum State : uint8_t { lies, caught, lost } state = lies;
        double t = 0;        // seconds since it left the floor
    };
    std::vector<Item> toys;
    struct Sock {
        Vec2 at;
        bool jams = false;   // it is in the robot's brush
    };
    std::vector<Sock> socks;
    struct Fluff {
        Vec2 at;
        double radius;
        bool swept = false;
    };
    std::vector<Fluff> dust;
    struct Fip {
        bool aboard = true;
        Vec2 fell_to;        // else it sits there
        double off_t = 0;    // seconds since
        double hop = 0;      // seconds of its leap back aboard
        double lean = 0;     // −1 to 1: into the curve
        double grab_t = 9;   // seconds since it caught a toy, on this side
        int grab_side = 1;
    } fip;
    struct Wish {
        Vec2 to;
        bool held = true;
        double until = 0;    // once it isn't held any more
    };
    std::optional<Wish> wish;

    // What has happened in the last step.
    struct Event {
        enum What : uint8_t { go, bump, spin, jam, spit, dock, edge, stuck, fall, hop_on, caught, lost, swept, over } what;
        Vec2 at;
    };
    std::vector<Event> events;

    int caught = 0, lost = 0;       // toys: by the Fip, by the rival
    int hiccups = 0;                // home too early, the stairs, the sofa, a sock
    int falls = 0, bumps = 0, spins = 0;
    bool over = false;              // the battery is flat, or the floor is empty; the Fip may still have to climb aboard
    bool done() const { return done_; }
    bool cleared() const;           // no toy lies there any more

    // `number` of the level, from 0.
    Score score(int number) const { return score_for(number, caught, int(toys.size()), level.goal, caught >= level.toys_for_star, hiccups == 0); }

    // ---- for an outside driver ----
    enum class Mishap : uint8_t { spin, jam, edge, stuck, dock };
    void bring_on(Mishap what);     // puts the robot right before it

private:
    // rules_ride.cpp
    void add_event(Event::What what, Vec2 at) { events.push_back({what, at}); }
    void lay_things();
    bool unfit(Vec2 at, double margin) const;
    bool steered() const { return !over && wish && (wish->held || t < wish->until); }
    void move_robot(std::optional<double> wished);
    void drive(std::optional<double> wished);
    void spit_out();
    void set_state(Robot& who, Robot::State state) { who.state = state, who.state_t = 0; }
    void move_fip();
    void fall_off(Vec2 by);
    void end_step();

    // rules_hits.cpp
    void roll(Robot& who);
    void bounce(Robot& who, Vec2 normal);
    bool pushed_out(Robot& who, double r, const Area& solid, Vec2 from_inside);
    bool collide(Robot& who, double r);
    void hit_or_hiccup();
    void hiccup(Robot::State state, Event::What what);
    void move_rival();
    void meet_rival();

    Mulberry32 level_random_;
    double until_spin_, drift_1_ = 0, drift_2_ = 0;
    std::optional<size_t> sock_;    // in the brush
    int spin_side_ = 1;
    double over_t_ = 0;
    bool done_ = false;
};

// ---- to the last bit ----
// How far a point is from an area; 0 inside.
double distance_to(const Area& area, Vec2 at);
// How far to turn from one heading to another, the shorter way.
double turn_between(double from, double to);

// rules_bot.cpp: the point towards which a good player leans now.
std::optional<Vec2> way_to_go(const Ride& ride);

// A whole ride, without anybody watching.
struct RideRecord {
    Score score;            // as on the first level
    int hiccups;
    double seconds;         // to the nearest tenth
    bool done;
    bool operator==(const RideRecord&) const = default;
};
struct RideOptions {
    bool player = true;     // false: nobody steers
    double every = 0.1;     // seconds between the player's decisions
    double longest = 150;
};
RideRecord simulate(const RideLevel& level, const RideOptions& options = {});

}  // namespace tuft::hoover
