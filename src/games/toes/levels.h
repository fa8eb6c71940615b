// Rezu's levels, and where things come out of the bed.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::toes {

// What the opening explains, a page each.
enum class Lesson : uint8_t { toes, arm, snore, twitch, two, sock };

struct Level {
    std::string_view name;
    int goal;                 // pats
    double time_limit;        // seconds until the morning
    double up;                // seconds for which toes stay out
    Range gap;                // seconds from one coming out to the next
    int max_at_once;          // so many can be out at once
    double pair;              // the chance that one brings another
    double arm, twitch, sock;  // and that it is one of these; else it is toes
    double snore;        // seconds from one snore to the next; 0: the sleeper breathes softly, and things come when they like
    double pat_stir, miss_stir, sock_stir;  // how much each disturbs the sleeper, who wakes at 100
    double settle;          // by how much that falls in a second
    double line;            // from here on the sleeper mumbles: it costs a star
    double perfect_window;  // so soon a pat is perfect
    int streak_goal;        // so many perfect ones in a row earn a star
    StaticVector<Lesson> lessons;
};

inline constexpr Level LEVELS[] = {
    // name              goal time up   gap           n  pair  arm   twitch sock  snore pat miss sock settle line quick row  lessons
    {"Wiggly toes",      6,   60,  2.4, {1.4, 2.2},   1, 0,    0,    0,     0,    0,    12, 16,  0,   16,    75,  1.0,  3,  {Lesson::toes}},
    {"Tiptoe",           8,   55,  1.8, {1.1, 1.9},   1, 0,    0,    0,     0,    0,    15, 19,  0,   15,    75,  0.8,  4,  {}},
    {"Floppy arm",       10,  55,  1.6, {0.4, 1.4},   1, 0,    0.35, 0,     0,    2.2,  16, 21,  0,   14,    75,  0.7,  4,  {Lesson::arm, Lesson::snore}},
    {"Twitchy",          12,  55,  1.4, {0.3, 1.2},   1, 0,    0.3,  0.28,  0,    2.0,  17, 22,  0,   13.5,  75,  0.6,  5,  {Lesson::twitch}},
    {"Double trouble",   12,  55,  1.4, {0.3, 1.1},   2, 0.4,  0.3,  0.2,   0.2,  1.9,  19, 25,  34,  13,    72,  0.6,  5,  {Lesson::two, Lesson::sock}},
    {"Light sleeper",    14,  55,  1.2, {0.2, 1.0},   2, 0.5,  0.3,  0.22,  0.25, 1.8,  21, 27,  38,  12.5,  70,  0.55, 6,  {}},
};

// Where something can come out: hands at the sides of the duvet, feet below its hem.
struct Lane {
    Vec2 at;
    int arm = 0;  // −1, 1: on that side
};
inline constexpr Lane LANES[] = {{{54, 438}, -1}, {{152, 522}}, {{248, 522}}, {{346, 438}, 1}};
inline constexpr Vec2 HOME = {200, 618};  // where the Fip sits, at the foot of the bed

}  // namespace tuft::toes
