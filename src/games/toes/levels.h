// The levels of the mini-game "toes", which players know as "Rezu!", and the places at which feet and hands come out of
// the bed.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::toes {

// The lessons that the opening teaches before a level. Each has a page.
enum class Lesson : uint8_t {
    toes,    // teaches the player to pat toes
    arm,     // teaches the player to pat hands
    snore,   // teaches that feet and hands come out when the sleeper snores
    twitch,  // teaches the player to leave a twitching duvet alone
    two,     // teaches that two feet or hands may come out at once
    sock,    // teaches the player to leave a foot in a sock alone
};

struct Level {
    std::string_view name;
    int goal;                 // number of pats that the player needs to win
    double time_limit;        // seconds until the morning

    // ---- targets: the feet and arms that come out of the bed ----
    double out_seconds;       // seconds for which toes stay out of the bed; other targets may stay longer or shorter
    Range interval;           // seconds from one target to the next
    int max_at_once;          // largest number of targets that are out at once
    double pair_chance;       // probability that a second target comes out as well, 0 to 1
    // Probability that a target is an arm, a twitch or a sock, 0 to 1. The others are toes.
    double arm_chance, twitch_chance, sock_chance;
    double snore_interval;    // seconds between two snores, at which targets come out; 0 if they come out at any time

    // ---- the sleeper's wakefulness: see ToesRun::wakefulness ----
    // How much a pat, a miss and a pat on a sock add to the wakefulness.
    double wakefulness_per_pat, wakefulness_per_miss, wakefulness_per_sock;
    double settling_speed;      // decrease of the wakefulness per second while nothing disturbs the sleeper
    double mumble_wakefulness;  // wakefulness at which the sleeper mumbles, which costs a star

    // ---- perfect pats ----
    double perfect_seconds;  // a pat is perfect if the target has been out for at most this many seconds
    int streak_goal;         // number of perfect pats in a row that earns a star
    StaticVector<Lesson> lessons;
};

inline constexpr Level LEVELS[] = {
    //                                                                                                      -- wakefulness --
    //                        time   out                   max at  pair    arm     twitch  sock    snore     per    per    per    settling  mumbles  perfect  streak
    // name             goal  limit  seconds  interval    once    chance  chance  chance  chance  interval  pat    miss   sock   speed     at       seconds  goal    lessons
    {"Wiggly toes",     6,    60,    2.4,     {1.4, 2.2}, 1,      0,      0,      0,      0,      0,        12,    16,    0,     16,       75,      1.0,     3,      {Lesson::toes}},
    {"Tiptoe",          8,    55,    1.8,     {1.1, 1.9}, 1,      0,      0,      0,      0,      0,        15,    19,    0,     15,       75,      0.8,     4,      {}},
    {"Floppy arm",      10,   55,    1.6,     {0.4, 1.4}, 1,      0,      0.35,   0,      0,      2.2,      16,    21,    0,     14,       75,      0.7,     4,      {Lesson::arm, Lesson::snore}},
    {"Twitchy",         12,   55,    1.4,     {0.3, 1.2}, 1,      0,      0.3,    0.28,   0,      2.0,      17,    22,    0,     13.5,     75,      0.6,     5,      {Lesson::twitch}},
    {"Double trouble",  12,   55,    1.4,     {0.3, 1.1}, 2,      0.4,    0.3,    0.2,    0.2,    1.9,      19,    25,    34,    13,       72,      0.6,     5,      {Lesson::two, Lesson::sock}},
    {"Light sleeper",   14,   55,    1.2,     {0.2, 1.0}, 2,      0.5,    0.3,    0.22,   0.25,   1.8,      21,    27,    38,    12.5,     70,      0.55,    6,      {}},
};

// A place at which something can come out of the bed: a hand at a side of the duvet, or a foot below its lower edge.
struct Lane {
    Vec2 at;
    int arm_side = 0;  // side of the bed for a hand: −1 left, 1 right; 0 for a foot

    constexpr bool is_for_arm() const { return arm_side != 0; }
};
inline constexpr Lane LANES[] = {
    {.at = {54, 438}, .arm_side = -1}, {.at = {152, 522}}, {.at = {248, 522}}, {.at = {346, 438}, .arm_side = 1}};

inline constexpr Vec2 FIP_HOME = {200, 618};  // place of the Fip when a level starts, at the foot of the bed

}  // namespace tuft::toes
