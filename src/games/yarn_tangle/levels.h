// Daru Zadede's levels.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/static_vector.h"

namespace tuft::yarn_tangle {

// What the opening's pictures tell.
enum class Lesson : uint8_t { drag, free, hint };

struct Level {
    std::string_view name;
    int knots, strands;                // the puzzle keeps more strands where it would fall apart without them
    uint32_t seed;
    int min_crossings, max_crossings;  // crossings wanted at the start
    int par_moves;                     // a tidy win takes no more moves,
    double par_seconds;                // or no more seconds
    StaticVector<Lesson> lessons = {};
};

inline constexpr Level LEVELS[] = {
    // name           knots strands seed  crossings  par  seconds
    {"Loose Ends",    5,    6,      11,   2,  3,     6,   60,   {Lesson::drag, Lesson::free}},
    {"Purl One",      6,    8,      23,   3,  5,     8,   80,   {Lesson::hint}},
    {"Cosy Cardigan", 7,    10,     37,   4,  8,     11,  110},
    {"Bobble Hat",    8,    12,     41,   6,  11,    13,  140},
    {"Granny Square", 10,   16,     53,   9,  16,    18,  200},
    {"Grand Tangle",  12,   20,     67,   12, 24,    23,  260},
};

}  // namespace tuft::yarn_tangle
