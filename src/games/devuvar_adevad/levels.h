// The levels of the mini-game "devuvar_adevad".
//
// All positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::devuvar_adevad {

// What the opening can explain before a level. Each lesson is a short animation.
enum class Lesson : uint8_t {
    dip,      // teaches that the human lowers the feather now and then
    fake,     // teaches that the human lowers the feather a little, and then pulls it up
    sofa,     // teaches that the Fip reaches higher if it leaps from the sofa
    draught,  // teaches that the wind moves the feather
    two,      // teaches that there can be two feathers
    bell,     // teaches that the Fip must not touch the bell
    hide,     // teaches that the human hides the feather
};

// The string of a feather or bell, and how it swings when the level begins.
struct HangingStart {
    double string_length;
    double swing_angle;      // how far the string swings out, in radians from straight down
    double start_phase = 0;  // phase of a feather's swing, in radians; at 0, the feather passes the middle to the right
};

struct Level {
    std::string_view name;
    int goal;                    // number of feathers to catch
    double time_limit;           // in seconds
    StaticVector<Lesson> lessons;
    Vec2 tip;                    // middle position of the wand's tip
    double spread;               // the human waves the wand around points up to this far to either side of `tip`

    // These two set the gravity for everything on a string: a string of `pendulum_length` swings to and fro once in
    // `pendulum_period` seconds.
    double pendulum_length;
    double pendulum_period;

    // Probabilities of the human's tricks, 0 to 1. Move::Kind describes the tricks. Chance decides first about `hide`,
    // then about `fake`, and last about `dip`. The human uses the first trick that is chosen.
    double dip_chance, fake_chance, hide_chance;

    double ride_seconds;         // maximum time for which the Fip hangs on to a string
    double draught;              // strength of the wind, as an acceleration in units a second²; 0 if there is none
    StaticVector<HangingStart> feathers;
    std::optional<HangingStart> bell;
    double catch_radius;         // the paws catch a feather that is nearer than this
    double aim_assist;           // 0 to 1; at 0, the Fip leaps straight up; at 1, toward the nearest feather
    bool shows_leap_arc;         // whether dots show the path of the leap while the Fip crouches
    double patience;             // seconds of crouching after which the human pulls the toy away
    double near_miss_distance;   // a leap without a catch is only a miss if the paws came nearer to a feather than this
};

using enum Lesson;
inline constexpr Level LEVELS[] = {
    //                 time                                           pendulum        chances of       ride                                                                          catch   aim     shows  patience  near miss
    // name            goal limit lessons      tip         spread length period  dip   fake hide seconds draught feathers                   bell                        radius  assist  arc              distance
    {"First Flicks",   3,   60,  {},           {180, 428}, 30,    86, 3.1,   0,    0,   0,   3.6, 0,      {{86, 0.42}},                   {},                         38,   1,     true,  5,       70},
    {"Big Swings",     4,   60,  {dip},        {178, 420}, 45,    96, 2.8,   0.35, 0,   0,   3.4, 0,      {{96, 0.6}},                    {},                         34,   0.9,   true,  4,       75},
    {"Sofa Leap",      4,   60,  {sofa, fake}, {150, 352}, 40,    84, 2.6,   0.2,  0.3, 0,   3.2, 0,      {{84, 0.55}},                   {},                         31,   0.75,  true,  3.2,     80},
    {"Draughty Day",   5,   60,  {draught},    {170, 372}, 50,    90, 2.5,   0.2,  0.3, 0,   3,   240,    {{90, 0.5}},                    {},                         30,   0.65,  false, 2.8,     80},
    {"Jingle Trouble", 5,   65,  {two, bell},  {175, 380}, 45,    70, 2.4,   0.2,  0.3, 0,   3,   120,    {{70, 0.55}, {128, 0.42, 2.2}}, HangingStart{100, 0.3},     29,   0.55,  false, 2.6,     80},
    {"Now You See It", 6,   70,  {hide},       {170, 370}, 55,    74, 2.3,   0.15, 0.3, 0.3, 3,   160,    {{74, 0.6}, {130, 0.45, 2.5}},  HangingStart{104, 0.32},    28,   0.5,   false, 2.4,     80},
};

}  // namespace tuft::devuvar_adevad
