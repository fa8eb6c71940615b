// The levels of the mini-game "diz_ize", in which the Fip hunts a dot of light, and the tricks that the dot does.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::diz_ize {

// The ways in which the dot moves.
enum class Trick : uint8_t {
    // ---- tricks that a level can list ----
    circle,         // moves in circles on the rug
    wander,         // moves slowly to two places on the floor
    zip,            // dashes to another place on the floor
    wall,           // runs up the wall and along it
    sofa,           // runs along the back or the seat of the sofa
    under_table,    // hides below the table, and always rests there
    tease,          // moves right in front of the Fip's nose
    split,          // moves to the mirror, out of which a second dot, the twin, then appears
    hop,            // jumps from place to place to a beat

    // ---- tricks that follow another trick or an event ----
    beside_twin,    // moves slowly over the left half of the floor, after `split`
    rest,           // keeps still, sometimes trembling
    tempt,          // keeps still and trembles, after `tease`
    flee,           // dashes away after it has slipped out from under the paw
    to_toy,         // moves to the point where the toy mouse will land, at the end of the level
};

// What a level teaches in its opening. Each lesson is shown as a film, which is a short animation.
enum class Lesson : uint8_t {
    tap,          // teaches the player to tap the dot to make the Fip pounce
    drag,         // teaches the player to hold a finger down to lead the Fip
    under_table,  // teaches that the dot hides below the table
    streak,       // teaches that catches in a row earn more biscuits
    wall,         // teaches that the Fip can reach up the wall
    sofa,         // teaches that the Fip can leap onto the sofa
    split,        // teaches that the mirror makes a second dot
    hop,          // teaches that the dot hops to a beat
};

struct Level {
    std::string_view name;
    int goal;                 // number of catches that wins the level and earns the first star
    int catches_for_star;     // number of catches that earns the second star
    int streak_for_star;      // number of catches in a row that earns the third star
    double time_limit;        // in seconds
    double dot_speed;         // factor for the speeds of the dot
    double catch_radius;      // the paw catches a dot within this distance, in units
    double tap_radius;        // a tap within this distance of a dot counts as a tap on the dot, in units
    double aim_assist;        // how fast a leap changes its course to follow the dot, 0 to 1
    double rest_chance;       // chance that the dot rests after a trick
    double dodge_chance;      // chance that a resting dot dashes away when the Fip leaps
    double treat_after;       // seconds of play after which the human throws a treat
    int biscuit_cap;          // largest number of biscuits that the level gives, apart from those for stars
    double beats_per_minute;  // tempo of the trick `hop`
    StaticVector<Lesson> lessons;
    struct TrickChance {
        Trick trick;
        double weight;  // chance of the trick, compared with the weights of the level's other tricks
    };
    StaticVector<TrickChance, 9> tricks;
};

inline constexpr Level LEVELS[] = {
    //                        stars for        time   dot    catch   tap     aim     rest    dodge   treat  biscuit  beats a
    // name             goal  catches  streak  limit  speed  radius  radius  assist  chance  chance  after  cap      minute   lessons; next line: tricks
    {"First Dot",       5,    32,      5,      75,    0.7,   44,     110,    1,      0.5,    0,      36,    20,      110,     {Lesson::tap, Lesson::drag},
     {{Trick::circle, 3}, {Trick::wander, 3}, {Trick::zip, 1}}},
    {"Rug Rounds",      6,    32,      6,      75,    0.82,  40,     95,     0.9,    0.5,    0,      36,    22,      110,     {Lesson::under_table, Lesson::streak},
     {{Trick::circle, 2}, {Trick::wander, 2}, {Trick::zip, 2}, {Trick::under_table, 2}, {Trick::tease, 1}}},
    {"Up the Wall",     7,    32,      6,      80,    0.92,  38,     85,     0.8,    0.45,   0.08,   38,    24,      110,     {Lesson::wall},
     {{Trick::circle, 2}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 3}, {Trick::under_table, 1}, {Trick::tease, 1}}},
    {"Sofa Surfing",    8,    27,      5,      80,    1,     36,     80,     0.75,   0.4,    0.1,    40,    26,      110,     {Lesson::sofa},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 3}, {Trick::under_table, 1}, {Trick::tease, 1}}},
    {"Mirror Mirror",   8,    23,      4,      85,    1.08,  35,     75,     0.7,    0.4,    0.14,   42,    28,      110,     {Lesson::split},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 2}, {Trick::under_table, 1}, {Trick::tease, 1}, {Trick::split, 3}}},
    {"Disco Dot",       9,    24,      4,      90,    1.15,  34,     70,     0.65,   0.35,   0.18,   44,    30,      112,     {Lesson::hop},
     {{Trick::circle, 1}, {Trick::wander, 1}, {Trick::zip, 2}, {Trick::wall, 2}, {Trick::sofa, 2}, {Trick::under_table, 1}, {Trick::tease, 1}, {Trick::split, 2}, {Trick::hop, 3}}},
};

}  // namespace tuft::diz_ize
