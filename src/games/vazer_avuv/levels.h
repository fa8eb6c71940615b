// The levels of the mini-game "vazer_avuv", and the kinds of mice.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::vazer_avuv {

enum class MouseKind : uint8_t {
    plain,
    fast,
    zigzag,  // runs in zigzags
    decoy,   // a wind-up toy; catching it only costs time
    cheeky,  // steals biscuits from the plate
};
struct KindTraits {
    std::string_view name;
    double speed_factor;  // multiplies Level::mouse_speed
    double rest_factor;   // multiplies Level::rest_chance
    Colour fur, ear;
};
inline constexpr KindTraits KINDS[] = {
    // name    speed rest  fur        ear
    {"plain",  1,    1,    "#C9BCC6", "#F4B3B0"},
    {"fast",   1.75, 0.4,  "#C9A48A", "#F4B3B0"},
    {"zig",    1.15, 0.25, "#E9DCC8", "#F4B3B0"},
    {"decoy",  0.9,  0.25, "#BFE5D3", "#E3D3EE"},
    {"cheeky", 1.3,  1,    "#B98E74", "#F4B3B0"},
};
constexpr const KindTraits& traits(MouseKind kind) { return KINDS[size_t(kind)]; }

// The lessons that the opening card teaches before a level. Each is shown as an icon.
enum class Lesson : uint8_t {
    hold,     // teaches the player to hold a finger down to make the Fip crouch, and lift it to make the Fip pounce
    perfect,  // teaches the player to lift the finger at the right moment of a wiggle, for a perfect pounce
    box,      // teaches that mice hide in boxes
    decoy,    // teaches that some mice are wind-up toys
    zigzag,   // teaches that some mice run in zigzags
    cheeky,   // teaches that some mice steal biscuits
    dog,      // teaches that a sleeping dog protects the mice behind it
    dark,     // teaches that only the eyes of mice show in the dark
};

// All places are in stage units.
struct Level {
    std::string_view name;
    int goal;                     // number of mice that the player has to catch
    double time_limit;            // seconds in which the player has to catch them
    int max_misses_for_star;      // largest number of misses with which the player still earns the second star
    int perfects_for_star;        // number of mice that the player has to catch by perfect pounces for the third star
    double mouse_speed;           // speed of a plain mouse, in units a second
    size_t max_mice;              // largest number of mice that are out at once, not counting cheeky ones
    Range spawn_interval;         // seconds until the next mouse may come out
    double rest_chance;           // chance that a plain mouse rests at a point of its path
    double aim_assist;            // how far the aim moves towards a nearby mouse: 0 not at all, 1 all the way
    double max_reach;             // how far a pounce with full power can go, in units
    double charge_seconds;        // seconds for which the Fip has to crouch until it has full power
    double perfect_moment_width;  // 0 to 1; larger values make the moment for a perfect pounce longer
    double patience;              // seconds for which the Fip can crouch before nearby mice flee
    StaticVector<Lesson> lessons;
    double kind_weights[4];       // relative chances of the kinds of mice, without cheeky ones

    struct Box {
        double x;      // middle of the box
        double front;  // y of the front edge on the floor
        double w;
    };
    struct Dog {
        double x1, x2;  // left and right end of the dog
        double y;
    };
    StaticVector<double> holes;              // x of each mouse hole in the skirting board
    StaticVector<Box> boxes = {};
    std::optional<Dog> dog = {};
    std::optional<Vec2> plate = {};          // place of a plate with biscuits
    StaticVector<double> cheeky_times = {};  // seconds of play after which a cheeky mouse comes for the biscuits
    bool is_dark = false;
};

// Each level has two lines. The second one has its holes, and then, if the level has them, its boxes, dog, plate,
// cheeky_times and is_dark.
inline constexpr Level LEVELS[] = {
    //                                                                                             perfect
    // name             goal time misses perfects speed mice interval    rest  assist reach charge width patience lessons                          kind_weights
    {"First Squeak",    5,   60,  4,     1,       46,   1,   {0.5, 1.1}, 0.75, 1,     200,  0.55,  0.42, 99,      {Lesson::hold, Lesson::perfect}, {1, 0, 0, 0},
     {150, 330}},
    {"Skirting Scurry", 6,   60,  3,     2,       54,   2,   {0.8, 1.6}, 0.6,  0.8,   195,  0.6,   0.36, 4,       {Lesson::box},                   {3, 1, 0, 0},
     {130, 240, 350}, {{300, 486, 64}}},
    {"Wind-Up",         7,   65,  2,     4,       60,   2,   {0.8, 1.6}, 0.5,  0.55,  190,  0.65,  0.3,  3.2,     {Lesson::decoy, Lesson::zigzag}, {2, 1, 1.4, 1},
     {125, 235, 345}, {{94, 520, 58}, {316, 452, 62}}},
    {"Biscuit Bandit",  8,   70,  2,     5,       64,   3,   {0.9, 1.7}, 0.45, 0.5,   190,  0.65,  0.28, 2.8,     {Lesson::cheeky},                {2, 1.2, 1.2, 0.8},
     {150, 250, 350}, {{318, 500, 62}, {80, 560, 54}}, {}, Vec2{140, 404}, {6, 26, 46}},
    {"Dozy Dog",        9,   70,  3,     5,       64,   3,   {0.8, 1.5}, 0.45, 0.55,  190,  0.7,   0.26, 2.5,     {Lesson::dog},                   {2, 1.4, 1.4, 0.8},
     {140, 230, 320, 372}, {{324, 560, 58}}, Level::Dog{150, 282, 420}},
    {"Midnight Feast",  10,  75,  3,     6,       66,   3,   {0.8, 1.5}, 0.45, 0.5,   190,  0.7,   0.24, 2.3,     {Lesson::dark},                  {1.6, 1.4, 1.4, 1},
     {130, 215, 300, 370}, {{330, 480, 58}, {86, 556, 54}}, Level::Dog{168, 288, 548}, Vec2{140, 404}, {10, 34, 56}, true},
};

}  // namespace tuft::vazer_avuv
