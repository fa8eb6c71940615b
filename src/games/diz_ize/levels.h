// Diz Ize's levels, and what the dot can do.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::diz_ize {

enum class Trick : uint8_t {
    circle, wander, zip,
    wall,        // up the wall and along it
    sofa,        // along its back or its seat
    under,       // below the table, and it waits there
    tease,       // right in front of the Fip's nose
    split,       // into the mirror: then there are two
    hop,         // from place to place, to a beat
    // What the dot never chooses for itself:
    beside_twin, // after the mirror, slowly
    rest,
    tempt,       // a rest after a tease; it trembles
    flee,        // from under the paw
    to_toy,      // the last one: where the toy mouse will land
};

// What an opening lesson teaches.
enum class Lesson : uint8_t { tap, drag, under, streak, wall, sofa, split, hop };

struct Level {
    std::string_view name;
    int goal;              // catches to win, with the first star
    int catches_for_star;  // catches for the second star
    int streak_goal;       // catches in a row for the third star
    double time_limit;     // seconds
    double speed;          // the dot's
    double catch_radius;   // how near to the paw it is caught
    double tap_radius;     // how near to the dot a tap counts as meant for it
    double aim_assist;     // how well a leap follows a moving dot
    double rest;           // the chance of a rest after a trick
    double dodge;          // the chance that a resting dot is off as soon as the Fip leaps
    double treat;          // after so many seconds of play there is a treat
    int biscuit_cap;       // biscuits, beside those for stars
    double bpm;            // of the hops
    StaticVector<Lesson> lessons;
    struct Chance {
        Trick trick;
        double weight;
    };
    StaticVector<Chance, 9> tricks;
};

inline constexpr Level LEVELS[] = {
    // name           goal 2nd    3rd   time speed catch   tap    aim    rest  dodge treat cap  bpm
    {"First Dot",     5,   32,    5,    75,  0.7,  44,     110,   1,     0.5,  0,    36,   20,  110, {Lesson::tap, Lesson::drag},
     {{Trick::circle, 3}, {Trick::wander, 3}, {Trick::zip, 1}}},
    {"Rug Rounds",    6,   32,    6,    75,  0.82, 40,     95,    0.9,   0.5,  0,    36,   22,  110, {Lesson::under, Lesson::streak},
     {{Trick::circle, 2}, {Trick::wander, 2}, {Trick::zip, 2}, {Trick::under, 2}, {Trick::tease, 1}}},
    {"Up the Wall",   7,   32,    6,    80,  0.92, 38,     85,    0.8,   0.45, 0.08, 38,   24,  110, {Lesson::wall},
     {{Trick::circle, 2}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 3}, {Trick::under, 1}, {Trick::tease, 1}}},
    {"Sofa Surfing",  8,   27,    5,    80,  1,    36,     80,    0.75,  0.4,  0.1,  40,   26,  110, {Lesson::sofa},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 3}, {Trick::under, 1}, {Trick::tease, 1}}},
    {"Mirror Mirror", 8,   23,    4,    85,  1.08, 35,     75,    0.7,   0.4,  0.14, 42,   28,  110, {Lesson::split},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 2}, {Trick::under, 1}, {Trick::tease, 1}, {Trick::split, 3}}},
    {"Disco Dot",     9,   24,    4,    90,  1.15, 34,     70,    0.65,  0.35, 0.18, 44,   30,  112, {Lesson::hop},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 2}, {Trick::under, 1}, {Trick::tease, 1}, {Trick::split, 2}, {Trick::hop, 3}}},
};

}  // namespace tuft::diz_ize
