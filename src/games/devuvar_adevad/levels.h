// The levels of the game "devuvar_adevad".
//
// All positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"
#include "base/static_vector.h"

namespace tuft::devuvar_adevad {

// The lessons that the opening can show, each as a short animation.
enum class Lesson : uint8_t {
    dip,      // the human lowers the feather now and then
    fake,     // the human lowers the feather a little, and then pulls it up
    sofa,     // leap from the sofa to reach higher
    draught,  // the wind moves the feather
    two,      // there are two feathers
    bell,     // don't touch the bell
    hide,     // the human hides the feather
};

// The string of a feather or bell, and how it swings when the level begins.
struct HangingStart {
    double string_length;
    double swing_angle;      // largest angle of the swing, in radians from straight down
    double start_phase = 0;  // of a feather's swing, in radians; at 0, it passes the middle to the right
};

struct Level {
    std::string_view name;
    int goal;                    // number of feathers to catch
    double time_limit;           // in seconds
    StaticVector<Lesson> lessons;
    Vec2 tip;                    // where the wand's tip rests
    double spread;               // largest distance between `tip` and the middle of a sway, to either side

    // The gravity for everything on a string is chosen so that a string of this length swings once in this period.
    double pendulum_length;
    double pendulum_period;      // in seconds

    // Probabilities of the human's tricks (see Move::Kind), 0 to 1.
    double dip_chance, fake_chance, hide_chance;

    double ride_seconds;         // seconds after which the Fip lets go of the string
    double draught;              // strength of the wind, in units a second²; 0 if there is no wind
    StaticVector<HangingStart> feathers;
    std::optional<HangingStart> bell;
    double catch_radius;         // largest distance between the paws and a feather for a catch
    double aim_assist;           // 0: the Fip leaps straight up; 1: it leaps toward the nearest feather
    bool shows_leap_arc;         // whether dots show the path of the leap while the Fip crouches
    double patience;             // seconds of crouching after which the human pulls the toy away
    double near_miss_distance;   // a leap that comes this near to a feather without a catch counts as a miss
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
