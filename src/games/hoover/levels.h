// Zorada's levels, in both modes. "dodge": the human hoovers, and the Fip fetches its toys from under the machine's nose. "rodeo": the human
// is out, and the Fip rides the robot.
#pragma once

#include "base/static_vector.h"
#include "games/hoover/lounge.h"

namespace tuft::hoover {

// What the opening explains, a page each.
enum class Lesson : uint8_t { hop, save, drop, nozzle, back, steer, grab, stairs, sock, sofa, rival };

inline constexpr std::string_view LEVELS[] = {"Gentle Tidy", "Round the Rug", "Pocket Fluff", "Cushion Clean", "Double Back", "Saturday Spruce"};

// ---- dodge

// One sweep of the machine, from one side to the other; the next one comes back.
struct Lane {
    double y, x0, x1;
};
struct Poke {
    size_t after;  // this lane
    Seat seat;
};
struct DodgeLevel {
    std::string_view name;
    uint32_t seed;
    double speed;                        // of the machine, units a second
    double cone;                         // half as wide as the danger ahead of it
    StaticVector<Lane> lanes;
    StaticVector<size_t> back;           // lanes on which the human pulls back once
    StaticVector<Poke> pokes;            // when the nozzle goes for a seat
    double first_drop = 0, drops_every;  // seconds between what the human drops; the first 0: nothing
    int toys;                            // that lie there at first
    int goal, max_lost_for_star;         // to win; that may be lost for the star of a full house
    StaticVector<Lesson> lessons;
};

inline constexpr DodgeLevel DODGE_LEVELS[] = {
    {"First Sweep", 3, 54, 44, {{492, 64, 300}, {606, 64, 264}}, {}, {}, 0, 0, 4, 2, 0, {Lesson::hop, Lesson::save}},
    {"Round the Rug", 8, 60, 46, {{490, 64, 300}, {582, 64, 264}, {690, 140, 330}}, {}, {}, 0, 0, 5, 3, 0, {}},
    {"Pocket Treats", 15, 62, 46, {{490, 64, 300}, {590, 64, 264}, {690, 140, 330}}, {}, {}, 3.6, 4.2, 3, 3, 0, {Lesson::drop}},
    {"Cushion Clean", 22, 66, 48, {{492, 64, 300}, {588, 64, 264}, {692, 140, 330}}, {}, {{0, Seat::sofa}, {2, Seat::chair}}, 0, 0, 5, 3, 0, {Lesson::nozzle}},
    {"Double Back", 31, 72, 50, {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}}, {1, 3}, {}, 5, 5, 5, 4, 0, {Lesson::back}},
    {"The Big Zorada", 41, 80, 52, {{488, 64, 300}, {566, 64, 264}, {640, 130, 264}, {712, 140, 330}}, {2}, {{1, Seat::sofa}, {3, Seat::chair}}, 4, 4.6, 6, 4, 1, {Lesson::back}},
};

// ---- rodeo

struct RideLevel {
    std::string_view name;
    uint32_t seed;
    double speed, turn;                  // floor units a second, radians a second
    double time_limit;                   // seconds
    int toys, goal, toys_for_star;       // that lie there, to win, for the star of a full house
    double wander;                       // how much the robot drifts where nobody steers
    bool stairs = false;                 // their gate is open
    bool under = false;                  // the sofa is so high that the robot gets stuck under it
    StaticVector<Vec2> socks;            // on the stage
    double first_spin = 0, spins_every;  // seconds until the robot spins on the spot; the first 0: never
    double rival = 0;                    // the speed of another robot; 0: there is none
    StaticVector<Lesson> lessons;
};

inline constexpr RideLevel RIDE_LEVELS[] = {
    {"First Ride",      5,  64, 2.7, 34, 4, 3, 4, 0.8, false, false, {},                       0, 0,  0,  {Lesson::steer, Lesson::grab}},
    {"Mind the Stairs", 12, 68, 2.7, 36, 5, 3, 5, 0.9, true,  false, {},                       0, 0,  0,  {Lesson::stairs}},
    {"Odd Sock",        19, 72, 2.7, 38, 5, 3, 5, 1,   true,  false, {{164, 560}},             9, 12, 0,  {Lesson::sock}},
    {"Under the Sofa",  27, 76, 2.8, 40, 6, 3, 6, 1,   false, true,  {{250, 630}},             8, 11, 0,  {Lesson::sofa}},
    {"Dust Storm",      33, 82, 2.9, 44, 7, 4, 7, 1.1, true,  true,  {{160, 520}, {250, 700}}, 7, 10, 0,  {}},
    {"Robot Rival",     47, 84, 3,   46, 7, 4, 6, 1.1, true,  true,  {{150, 700}},             8, 11, 58, {Lesson::rival}},
};

static_assert(std::size(DODGE_LEVELS) == std::size(LEVELS) && std::size(RIDE_LEVELS) == std::size(LEVELS), "each level is played in both modes");

}  // namespace tuft::hoover
