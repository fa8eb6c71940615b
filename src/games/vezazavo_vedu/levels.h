// The levels of the mini-game "vezazavo_vedu", a race of raindrops down a window pane: see rules.h.
//
// All positions are in stage units, 400 wide and 800 high; y points down.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::vezazavo_vedu {

// The window pane. Its lower edge is at the sill, where the race ends.
inline constexpr Rect PANE = {34, 66, 332, 538};

// What the player learns before a level begins. Each lesson is a page of the opening, with a short animation.
enum class Lesson : uint8_t {
    pick,     // teaches the player to pick a drop
    tap,      // teaches that a tap near the drop makes it run faster
    swipe,    // teaches that a swipe steers the drop into others, which it swallows
    wind,     // teaches that gusts push the drops aside
    bar,      // teaches that drops run along glazing bars
    gobble,   // teaches that a large drop, the gobbler, holds other drops for a while
    thunder,  // teaches that thunder makes resting drops run
};

// Gusts of wind, which push all drops to the side. They blow to the left and to the right in turn. Each gust begins up
// to 1.2 seconds later than planned.
struct Wind {
    double first_at;      // seconds from the start of the race to the first gust
    double interval;      // seconds from the planned beginning of a gust to that of the next one
    double gust_seconds;  // how long a gust lasts
    double strength;      // highest speed that a gust gives a falling drop of medium size, in units a second
};

// A glazing bar that covers a part of the pane's width. One end of the bar touches the window frame. Drops that land on
// the bar run to the other end, and fall off there.
struct Bar {
    double y;            // y of the bar's upper edge
    double left, right;  // x of the bar's ends

    // Returns whether the bar ends before the window frame on this side: −1 is left, 1 is right.
    bool is_open(int side) const { return side < 0 ? left > PANE.x + 1 : right < PANE.right() - 1; }
    // Returns the side on which drops fall off.
    int open_side() const { return is_open(-1) ? -1 : 1; }
};

// A large, slow drop that swallows other drops. It keeps resting beads, and releases all other drops after a while.
struct Gobbler {
    Vec2 start;
    double radius;
    double fall_speed;    // in units a second
    double hold_seconds;  // time for which the gobbler holds a drop
};

// Thunder, which shakes the pane.
struct Thunder {
    double first_at;  // seconds from the start of the race to the first flash
    double interval;  // shortest time between two flashes, in seconds; up to 1.5 seconds are added at random
};

struct Level {
    std::string_view name;
    uint32_t seed;          // determines all random numbers of the race
    int racers;             // number of racing drops, including the player's
    int beads;              // number of beads, which are small resting drops, when the race starts
    double new_beads;       // number of beads that appear during the race, per second
    double rest_frequency;  // how often a drop of medium size stops to rest, per second; larger ones rest less often
    double rival_speed;     // speed of the other racers, relative to a player's drop of the same size
    StaticVector<Lesson> lessons;
    std::optional<Wind> wind = {};
    StaticVector<Bar> bars = {};
    std::optional<Gobbler> gobbler = {};
    std::optional<Thunder> thunder = {};
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    //                                    new    rest      rival
    // name             seed racers beads beads  frequency speed  lessons            wind, bars, gobbler, thunder
    {"First Drops",     11,  3,     8,    0.4,   0.5,      1.05,  {pick, tap}},
    {"Join Up",         23,  4,     16,   0.6,   0.55,     1.12,  {swipe}},
    {"Gusty",           37,  5,     14,   0.6,   0.55,     1.2,   {Lesson::wind},    Wind{2.5, 6, 2.6, 52}},
    {"Glazing Bars",    41,  5,     12,   0.5,   0.55,     1.24,  {bar},             {}, {{250, PANE.x, 250}, {430, 150, PANE.right()}}},
    {"The Big Drop",    57,  5,     14,   0.6,   0.6,      1.3,   {gobble},          {}, {}, Gobbler{{200, 240}, 31, 9, 1.3}},
    {"Thunder Shower",  67,  6,     16,   0.8,   0.6,      1.34,  {Lesson::thunder}, Wind{6, 8, 2.2, 44}, {{400, PANE.x, 230}}, {}, Thunder{3.5, 6.5}},
};

}  // namespace tuft::vezazavo_vedu
