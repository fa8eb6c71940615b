// Vezazavo Vedu's levels.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::vezazavo_vedu {

// The glass. Its lower edge is the sill, where the race ends.
inline constexpr Rect PANE = {34, 66, 332, 538};

// What the opening explains, a page each.
enum class Lesson : uint8_t { pick, tap, swipe, wind, bar, gobble, thunder };

// Gusts: seconds into the race, seconds from one to the next, how long one lasts, how hard it pushes.
struct Wind {
    double first, every, lasts, force;
};
// A glazing bar, lying across a part of the pane. Drops run along it and fall off its open end.
struct Bar {
    double y, x0, x1;

    // Whether it ends before the frame on that side: −1 left, 1 right.
    bool open(int side) const { return side < 0 ? x0 > PANE.x + 1 : x1 < PANE.right() - 1; }
    // The side on which drops fall off.
    int open_side() const { return open(-1) ? -1 : 1; }
};
// A fat slow drop that swallows others and lets them go again after a while.
struct Gobbler {
    Vec2 at;
    double radius, speed, hold;
};
struct Thunder {
    double first, every;
};

struct Level {
    std::string_view name;
    uint32_t seed;    // of all the race's chance
    int racers;
    int beads;        // small drops that rest on the pane
    double spawn;     // beads that land there, a second
    double stall;     // how often a middling drop stops to rest, a second
    double pace;      // how much faster the others run than the player's drop
    StaticVector<Lesson> lessons;
    std::optional<Wind> wind = {};
    StaticVector<Bar> bars = {};
    std::optional<Gobbler> gobbler = {};
    std::optional<Thunder> thunder = {};
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    // name             seed racers beads spawn stall pace  lessons
    {"First Drops",     11,  3,     8,    0.4,  0.5,  1.05, {pick, tap}},
    {"Join Up",         23,  4,     16,   0.6,  0.55, 1.12, {swipe}},
    {"Gusty",           37,  5,     14,   0.6,  0.55, 1.2,  {Lesson::wind}, Wind{2.5, 6, 2.6, 52}},
    {"Glazing Bars",    41,  5,     12,   0.5,  0.55, 1.24, {bar}, {}, {{250, PANE.x, 250}, {430, 150, PANE.right()}}},
    {"The Big Drop",    57,  5,     14,   0.6,  0.6,  1.3,  {gobble}, {}, {}, Gobbler{{200, 240}, 31, 9, 1.3}},
    {"Thunder Shower",  67,  6,     16,   0.8,  0.6,  1.34, {Lesson::thunder}, Wind{6, 8, 2.2, 44}, {{400, PANE.x, 230}}, {}, Thunder{3.5, 6.5}},
};

}  // namespace tuft::vezazavo_vedu
