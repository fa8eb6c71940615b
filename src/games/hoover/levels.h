// The levels of both modes. In the mode "dodge", the human hoovers the lounge, and the Fip saves its toys from the
// hoover. In the mode "rodeo", the human is out, and the Fip rides the robot hoover.
#pragma once

#include "base/static_vector.h"
#include "games/hoover/lounge.h"

namespace tuft::hoover {

// What a page of the opening explains.
enum class Lesson : uint8_t {
    // ---- dodge ----
    hop,             // tap to send the Fip somewhere
    save_toy,        // carry a toy to a seat
    dropped_treats,  // the human drops treats
    nozzle,          // the human pokes the nozzle into seats
    double_back,     // the human pulls the hoover back halfway
    // ---- rodeo ----
    steer,
    grab_toys,
    stairs,          // the robot must not reach the open stairs
    sock,            // socks jam the robot's brush
    low_sofa,        // the robot gets stuck under the sofa
    rival,           // a second robot takes toys
};

// Names for the level list, which is shared by both modes.
inline constexpr std::string_view LEVELS[] = {"Gentle Tidy",   "Round the Rug", "Pocket Fluff",
                                              "Cushion Clean", "Double Back",   "Saturday Spruce"};

// ---- dodge ----

// A straight movement of the hoover across the room. It goes from left to right in the first sweep, from right to left
// in the second, and so on.
struct Sweep {
    double y, left, right;  // in stage units
};
// A stop after a sweep, at which the human pokes the nozzle into a seat.
struct Poke {
    size_t after_sweep;  // index into DodgeLevel::sweeps
    Seat seat;
};
struct DodgeLevel {
    std::string_view name;
    uint32_t seed;                     // for where toys lie and what the human drops; the same in every run
    double hoover_speed;               // in units a second
    double danger_rx;                  // half the width of the area at the hoover's head that frightens the Fip
    StaticVector<Sweep> sweeps;
    StaticVector<size_t> double_backs; // indices of the sweeps in which the human pulls the hoover back once
    StaticVector<Poke> pokes;
    double first_drop;                 // seconds until the human drops a first toy; 0 if they never drop any
    double drop_interval;              // seconds between dropped toys
    int toys;                          // number of toys on the floor at the start
    int goal;                          // number of toys that have to be saved
    int max_lost_for_star;             // number of toys that may be lost for the star for a full house
    StaticVector<Lesson> lessons;
};

inline constexpr DodgeLevel DODGE_LEVELS[] = {
    // name, seed, speed, danger, sweeps {y, left, right}, double backs, pokes, first drop and interval, toys, goal, max lost, lessons
    {"First Sweep", 3, 54, 44, {{492, 64, 300}, {606, 64, 264}}, {}, {}, 0, 0, 4, 2, 0, {Lesson::hop, Lesson::save_toy}},
    {"Round the Rug", 8, 60, 46, {{490, 64, 300}, {582, 64, 264}, {690, 140, 330}}, {}, {}, 0, 0, 5, 3, 0, {}},
    {"Pocket Treats", 15, 62, 46, {{490, 64, 300}, {590, 64, 264}, {690, 140, 330}}, {}, {}, 3.6, 4.2, 3, 3, 0, {Lesson::dropped_treats}},
    {"Cushion Clean", 22, 66, 48, {{492, 64, 300}, {588, 64, 264}, {692, 140, 330}}, {}, {{0, Seat::sofa}, {2, Seat::chair}}, 0, 0, 5, 3, 0, {Lesson::nozzle}},
    {"Double Back", 31, 72, 50, {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}}, {1, 3}, {}, 5, 5, 5, 4, 0, {Lesson::double_back}},
    {"The Big Zorada", 41, 80, 52, {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}}, {2}, {{1, Seat::sofa}, {3, Seat::chair}}, 4, 4.6, 6, 4, 1, {Lesson::double_back}},
};

// ---- rodeo ----

struct RideLevel {
    std::string_view name;
    uint32_t seed;                       // for the places of things and for the robot's moods; the same in every run
    double robot_speed;                  // in floor units a second
    double turn_speed;                   // highest speed at which the robot turns, in radians a second
    double time_limit;                   // charge of the battery, in seconds
    int toys;                            // number of toys on the floor at the start
    int goal;                            // number of toys that have to be caught
    int toys_for_star;                   // number of toys for the star for a full house
    double wander;                       // how much the robot weaves while nobody steers; 1 is usual
    bool has_open_stairs = false;        // whether the gate to the stairs is open, so that the robot can get there
    bool has_raised_sofa = false;        // whether the robot fits under the edge of the sofa, and gets stuck there
    StaticVector<Vec2> socks;            // where socks lie at the start, in stage units
    double first_spin = 0;               // seconds until the robot first spins on the spot; 0 if it never does
    double spin_interval;                // seconds between spins
    double rival_speed = 0;              // speed of the second robot, in floor units a second; 0 if there is none
    StaticVector<Lesson> lessons;
};

inline constexpr RideLevel RIDE_LEVELS[] = {
    // name           seed speed turn time toys goal star wander stairs sofa  socks                   spins  rival lessons
    {"First Ride",      5,  64, 2.7, 34, 4, 3, 4, 0.8, false, false, {},                       0, 0,  0,  {Lesson::steer, Lesson::grab_toys}},
    {"Mind the Stairs", 12, 68, 2.7, 36, 5, 3, 5, 0.9, true,  false, {},                       0, 0,  0,  {Lesson::stairs}},
    {"Odd Sock",        19, 72, 2.7, 38, 5, 3, 5, 1,   true,  false, {{164, 560}},             9, 12, 0,  {Lesson::sock}},
    {"Under the Sofa",  27, 76, 2.8, 40, 6, 3, 6, 1,   false, true,  {{250, 630}},             8, 11, 0,  {Lesson::low_sofa}},
    {"Dust Storm",      33, 82, 2.9, 44, 7, 4, 7, 1.1, true,  true,  {{160, 520}, {250, 700}}, 7, 10, 0,  {}},
    {"Robot Rival",     47, 84, 3,   46, 7, 4, 6, 1.1, true,  true,  {{150, 700}},             8, 11, 58, {Lesson::rival}},
};

static_assert(std::size(DODGE_LEVELS) == std::size(LEVELS) && std::size(RIDE_LEVELS) == std::size(LEVELS),
              "each level is played in both modes");

}  // namespace tuft::hoover
