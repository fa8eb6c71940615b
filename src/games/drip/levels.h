// The levels of the mini-game "drip", which players know as "Diri".
#pragma once
#include <optional>
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::drip {

// The lessons on the opening card. Each has an icon.
enum class Lesson : uint8_t {
    drag,    // teaches the player to drag the Fip under the drops
    tap,     // teaches that a tap makes the Fip put its tongue out
    sway,    // teaches that the spout sways from side to side
    slip,    // teaches that the rim is slippery
    gush,    // teaches that the human turns the water on
    bubble,  // teaches that soap bubbles make the Fip sneeze
};

struct Level {
    std::string_view name;
    int goal;                            // number of drops that the Fip has to catch
    double time_limit;                   // seconds in which the drops have to be caught
    Range rest_seconds;                  // seconds for which the spout pauses after each drop
    double swell_seconds;                // seconds that a drop takes to form
    StaticVector<double> spout_spots;    // x of the spots between which the spout moves; if empty, the spout sways
    int drops_per_spot;                  // number of drops after which the spout moves to another spot
    double sway_width;                   // roughly how far the spout sways to each side of the middle, in units
    double sway_speed;                   // speed of the swaying, in radians a second
    double twin_chance;                  // probability that a second drop follows right after a drop, 0 to 1
    double slipperiness;                 // how slippery the rim is, 0 to 1
    bool laps_automatically;             // whether the Fip drinks by itself; if not, the player has to tap the screen
    std::optional<Range> gush_interval;    // seconds between two gushes; empty if the human never turns the water on
    std::optional<Range> bubble_interval;  // seconds between two soap bubbles; empty if there are none
    StaticVector<Lesson> lessons;
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    //                    time                                            drops     sway   sway   twin    slip-     laps by  gush           bubble
    // name         goal  limit  rest        swell  spout spots           per spot  width  speed  chance  periness  itself   interval       interval         lessons
    {"First Sip",   8,    50,    {1.4, 2.0}, 0.85,  {140, 200, 260},      4,        0,     0,     0,      0,        true,    {},            {},              {drag}},
    {"Plip Plop",   10,   50,    {1.1, 1.7}, 0.75,  {110, 170, 230, 290}, 2,        0,     0,     0,      0,        true,    {},            {},              {}},
    {"Swish Swish", 12,   55,    {1.0, 1.6}, 0.65,  {},                   0,        55,    0.9,   0.2,    0.5,      false,   {},            {},              {tap, sway, slip}},
    {"Slippy Sink", 14,   55,    {0.9, 1.5}, 0.6,   {},                   0,        85,    1.15,  0.35,   0.85,     false,   {},            {},              {}},
    {"Washing-Up",  14,   60,    {1.0, 1.6}, 0.6,   {},                   0,        70,    1,     0.2,    0.5,      false,   Range{8, 11},  Range{4.5, 6.5}, {gush, bubble}},
    {"Full Flow",   16,   60,    {0.9, 1.4}, 0.55,  {},                   0,        95,    1.25,  0.3,    0.8,      false,   Range{6.5, 9}, Range{3.6, 5},   {}},
};

}  // namespace tuft::drip
