// The levels of the mini-game "yarn_tangle", which players know as "Daru Zadede": see rules.h.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/static_vector.h"

namespace tuft::yarn_tangle {

// What the player learns before a level begins. Each lesson is an animated icon on the opening card.
enum class Lesson : uint8_t {
    drag,      // teaches the player to drag a knot with a finger
    untangle,  // teaches that the player wins when no strands cross any more
    hint,      // teaches the player to press a button to get a hint
};

struct Level {
    std::string_view name;
    int knots;                         // number of knots
    int strands;                       // intended number of strands; there are more if the knots need them
    uint32_t seed;                     // seed of the puzzle
    int min_crossings, max_crossings;  // range for the number of crossings at the start, if possible

    // The player gets a star for tidiness by winning with at most `par_moves` moves, or within `par_seconds`.
    int par_moves;
    double par_seconds;
    StaticVector<Lesson> lessons = {};
};

inline constexpr Level LEVELS[] = {
    //                                      crossings   --- par ---
    // name           knots strands seed    min  max    moves seconds  lessons
    {"Loose Ends",    5,    6,      11,     2,   3,     6,    60,      {Lesson::drag, Lesson::untangle}},
    {"Purl One",      6,    8,      23,     3,   5,     8,    80,      {Lesson::hint}},
    {"Cosy Cardigan", 7,    10,     37,     4,   8,     11,   110},
    {"Bobble Hat",    8,    12,     41,     6,   11,    13,   140},
    {"Granny Square", 10,   16,     53,     9,   16,    18,   200},
    {"Grand Tangle",  12,   20,     67,     12,  24,    23,   260},
};

}  // namespace tuft::yarn_tangle
