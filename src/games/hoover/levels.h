// The levels of both modes. In the mode "dodge", the human hoovers the lounge, and the Fip saves its toys from the
// hoover. In the mode "rodeo", the human is out, and the Fip rides the robot hoover.
#pragma once

#include "base/static_vector.h"
#include "games/hoover/lounge.h"

namespace tuft::hoover {

// What a page of the opening explains.
enum class Lesson : uint8_t {
    // ---- dodge ----
    hop,             // teaches that the Fip hops to a place when the player taps it
    save_toy,        // teaches the player to carry a toy to a seat
    dropped_treats,  // teaches that the human drops treats
    nozzle,          // teaches that the human pokes the nozzle into the Fip's seats
    double_back,     // teaches that the human pulls the hoover back halfway
    // ---- rodeo ----
    steer,           // teaches the player to hold a finger where the robot should go
    grab_toys,       // teaches that the Fip catches the toys that the robot passes
    stairs,          // teaches that the robot must not reach the open stairs
    sock,            // teaches that socks jam the robot's brush
    raised_sofa,     // teaches that the robot gets stuck under the sofa
    rival,           // teaches that a second robot takes toys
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
// A stop after a sweep, at which the human pokes the nozzle into one of the Fip's seats, such as the sofa or the
// window sill. The Fip is safe from the hoover there, but not from the nozzle.
struct Poke {
    size_t after_sweep;  // index into DodgeLevel::sweeps
    Seat seat;
};
struct DodgeLevel {
    std::string_view name;
    uint32_t seed;                          // random seed for the places of the toys, which are the same in every run
    double hoover_speed;                    // in units a second
    double danger_rx;                       // half the width of the area in which the hoover frightens the Fip
    StaticVector<Sweep> sweeps;
    StaticVector<size_t> double_backs = {}; // indices of the sweeps in which the human pulls the hoover back once
    StaticVector<Poke> pokes = {};
    double first_drop = 0;                  // seconds until the human drops the first toy; 0 if they never drop any
    double drop_interval = 0;               // seconds between dropped toys
    int toys;                               // number of toys on the floor when the level starts
    int goal;                               // number of toys that have to be saved
    int max_lost_for_star = 0;              // number of toys that may be lost without costing a star
    StaticVector<Lesson> lessons = {};
};

inline constexpr DodgeLevel DODGE_LEVELS[] = {
    {.name = "First Sweep", .seed = 3, .hoover_speed = 54, .danger_rx = 44,
     .sweeps = {{492, 64, 300}, {606, 64, 264}},
     .toys = 4, .goal = 2, .lessons = {Lesson::hop, Lesson::save_toy}},

    {.name = "Round the Rug", .seed = 8, .hoover_speed = 60, .danger_rx = 46,
     .sweeps = {{490, 64, 300}, {582, 64, 264}, {690, 140, 330}},
     .toys = 5, .goal = 3},

    {.name = "Pocket Treats", .seed = 15, .hoover_speed = 62, .danger_rx = 46,
     .sweeps = {{490, 64, 300}, {590, 64, 264}, {690, 140, 330}},
     .first_drop = 3.6, .drop_interval = 4.2,
     .toys = 3, .goal = 3, .lessons = {Lesson::dropped_treats}},

    {.name = "Cushion Clean", .seed = 22, .hoover_speed = 66, .danger_rx = 48,
     .sweeps = {{492, 64, 300}, {588, 64, 264}, {692, 140, 330}},
     .pokes = {{0, Seat::sofa}, {2, Seat::chair}},
     .toys = 5, .goal = 3, .lessons = {Lesson::nozzle}},

    {.name = "Double Back", .seed = 31, .hoover_speed = 72, .danger_rx = 50,
     .sweeps = {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}},
     .double_backs = {1, 3}, .first_drop = 5, .drop_interval = 5,
     .toys = 5, .goal = 4, .lessons = {Lesson::double_back}},

    {.name = "The Big Zorada", .seed = 41, .hoover_speed = 80, .danger_rx = 52,
     .sweeps = {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}},
     .double_backs = {2}, .pokes = {{1, Seat::sofa}, {3, Seat::chair}}, .first_drop = 4, .drop_interval = 4.6,
     .toys = 6, .goal = 4, .max_lost_for_star = 1, .lessons = {Lesson::double_back}},
};

// ---- rodeo ----

struct RideLevel {
    std::string_view name;
    uint32_t seed;                       // random seed for the ride, which is therefore the same in every run
    double robot_speed;                  // in floor units a second
    double turn_speed;                   // highest speed at which the robot turns, in radians a second
    double time_limit;                   // charge of the battery, in seconds
    int toys;                            // number of toys on the floor when the level starts
    int goal;                            // number of toys that have to be caught
    int toys_for_star;                   // number of toys that have to be caught for an extra star
    double wander;                       // factor for how far the robot weaves while nobody steers
    bool has_open_stairs = false;        // whether the gate to the stairs is open, so that the robot can get there
    bool has_raised_sofa = false;        // whether the robot fits under the edge of the sofa, and gets stuck there
    StaticVector<Vec2> socks;            // places of the socks when the level starts, in stage units
    double first_spin = 0;               // seconds until the robot first spins on the spot; 0 if it never does
    double spin_interval;                // seconds between spins
    double rival_speed = 0;              // speed of the second robot, in floor units a second; 0 if there is none
    StaticVector<Lesson> lessons;
};

inline constexpr RideLevel RIDE_LEVELS[] = {
    // name             seed speed turn time toys goal star wander stairs sofa   socks                     first spin interval rival lessons
    {"First Ride",      5,   64,   2.7, 34,  4,   3,   4,   0.8,   false, false, {},                       0,         0,       0,    {Lesson::steer, Lesson::grab_toys}},
    {"Mind the Stairs", 12,  68,   2.7, 36,  5,   3,   5,   0.9,   true,  false, {},                       0,         0,       0,    {Lesson::stairs}},
    {"Odd Sock",        19,  72,   2.7, 38,  5,   3,   5,   1,     true,  false, {{164, 560}},             9,         12,      0,    {Lesson::sock}},
    {"Under the Sofa",  27,  76,   2.8, 40,  6,   3,   6,   1,     false, true,  {{250, 630}},             8,         11,      0,    {Lesson::raised_sofa}},
    {"Dust Storm",      33,  82,   2.9, 44,  7,   4,   7,   1.1,   true,  true,  {{160, 520}, {250, 700}}, 7,         10,      0,    {}},
    {"Robot Rival",     47,  84,   3,   46,  7,   4,   6,   1.1,   true,  true,  {{150, 700}},             8,         11,      58,   {Lesson::rival}},
};

static_assert(std::size(DODGE_LEVELS) == std::size(LEVELS) && std::size(RIDE_LEVELS) == std::size(LEVELS),
              "every level needs a row in LEVELS, DODGE_LEVELS and RIDE_LEVELS");

}  // namespace tuft::hoover
