// Devuvar Adevad's levels.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::devuvar_adevad {

// What the opening's pictures tell.
enum class Lesson : uint8_t { dip, fake, sofa, draught, two, bell, hide };

// How something hangs: its string, how wide it swings (radians) and where in its swing it begins.
struct HangRow {
    double len, amp, begins = 0;
};

struct Level {
    std::string_view name;
    int goal;                // feathers to catch
    double time_limit;       // seconds
    StaticVector<Lesson> lessons;
    Vec2 tip;                // where the wand's tip rests
    double spread;           // a sway's middle lies so far to either side of it
    double len, period;      // a string of this length swings once in so many seconds: that makes the pull on all of them
    double dip, fake, hide;  // the chances of the wand's tricks
    double ride;             // seconds after which the Fip falls off
    double draught;          // 0: still air
    StaticVector<HangRow> feathers;
    std::optional<HangRow> bell;
    double catch_radius;     // how near a feather has to come
    double aim_assist;       // how much of the way to the feather a leap finds by itself
    bool arc;                // the crouching Fip shows where its leap would go
    double patience;         // seconds of crouching before the human whisks the wand away
    double near_miss;        // a leap that came so near and caught nothing costs the star for clean leaps
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    // name            goal time lessons       tip         spread len period dip   fake hide ride draught feathers                        bell                catch assist arc    patience near
    {"First Flicks",   3,   60,  {},           {180, 428}, 30,    86, 3.1,   0,    0,   0,   3.6, 0,      {{86, 0.42}},                   {},                 38,   1,     true,  5,       70},
    {"Big Swings",     4,   60,  {dip},        {178, 420}, 45,    96, 2.8,   0.35, 0,   0,   3.4, 0,      {{96, 0.6}},                    {},                 34,   0.9,   true,  4,       75},
    {"Sofa Leap",      4,   60,  {sofa, fake}, {150, 352}, 40,    84, 2.6,   0.2,  0.3, 0,   3.2, 0,      {{84, 0.55}},                   {},                 31,   0.75,  true,  3.2,     80},
    {"Draughty Day",   5,   60,  {draught},    {170, 372}, 50,    90, 2.5,   0.2,  0.3, 0,   3,   240,    {{90, 0.5}},                    {},                 30,   0.65,  false, 2.8,     80},
    {"Jingle Trouble", 5,   65,  {two, bell},  {175, 380}, 45,    70, 2.4,   0.2,  0.3, 0,   3,   120,    {{70, 0.55}, {128, 0.42, 2.2}}, HangRow{100, 0.3},  29,   0.55,  false, 2.6,     80},
    {"Now You See It", 6,   70,  {hide},       {170, 370}, 55,    74, 2.3,   0.15, 0.3, 0.3, 3,   160,    {{74, 0.6}, {130, 0.45, 2.5}},  HangRow{104, 0.32}, 28,   0.5,   false, 2.4,     80},
};

}  // namespace tuft::devuvar_adevad
