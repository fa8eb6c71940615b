// Diri's levels.
#pragma once
#include <optional>
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::drip {

// What the opening card explains.
enum class Lesson : uint8_t { drag, tap, sway, slip, gush, bubble };

struct Level {
    std::string_view name;
    int goal;           // drops to catch
    double time_limit;  // seconds
    Range gap;          // the spout rests so long after a drop
    double swell;       // seconds in which a drop forms
    StaticVector<double> spots;  // where the spout stands, hopping from one to another; without them it sways
    int shift;       // it hops after so many drops
    double sway, sway_speed;
    double twin;     // the chance that a second drop follows at once
    double slip;     // how slippery the rim is, 0 to 1
    bool laps_alone; // the tongue comes out by itself
    std::optional<Range> gushes;   // seconds between two visits of the human at the tap
    std::optional<Range> bubbles;  // seconds between two bubbles
    StaticVector<Lesson> lessons;
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    // name            goal time gap         swell  spots                  shift  sway        twin  slip  alone  gushes            bubbles           lessons
    {"First Sip",      8,   50, {1.4, 2.0},  0.85, {140, 200, 260},        4,     0,  0,      0,    0,    true,  {},               {},               {drag}},
    {"Plip Plop",      10,  50, {1.1, 1.7},  0.75, {110, 170, 230, 290},   2,     0,  0,      0,    0,    true,  {},               {},               {}},
    {"Swish Swish",    12,  55, {1.0, 1.6},  0.65, {},                     0,     55, 0.9,    0.2,  0.5,  false, {},               {},               {tap, sway, slip}},
    {"Slippy Sink",    14,  55, {0.9, 1.5},  0.6,  {},                     0,     85, 1.15,   0.35, 0.85, false, {},               {},               {}},
    {"Washing-Up",     14,  60, {1.0, 1.6},  0.6,  {},                     0,     70, 1,      0.2,  0.5,  false, Range{8, 11},      Range{4.5, 6.5},   {gush, bubble}},
    {"Full Flow",      16,  60, {0.9, 1.4},  0.55, {},                     0,     95, 1.25,   0.3,  0.8,  false, Range{6.5, 9},     Range{3.6, 5},     {}},
};

}  // namespace tuft::drip
