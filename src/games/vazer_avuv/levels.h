// Vazer Avuv's levels, and the mice that live behind the skirting.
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
    zig,     // darts from side to side
    decoy,   // a wind-up toy
    cheeky,  // after the biscuits on the plate
};
struct KindTraits {
    std::string_view name;
    double speed;  // as a share of the level's
    double rests;  // how likely it stops on its way, as a share of the level's
    Colour fur, ear;
};
inline constexpr KindTraits KINDS[] = {
    {"plain", 1, 1, "#C9BCC6", "#F4B3B0"},      {"fast", 1.75, 0.4, "#C9A48A", "#F4B3B0"}, {"zig", 1.15, 0.25, "#E9DCC8", "#F4B3B0"},
    {"decoy", 0.9, 0.25, "#BFE5D3", "#E3D3EE"}, {"cheeky", 1.3, 1, "#B98E74", "#F4B3B0"},
};
constexpr const KindTraits& traits(MouseKind kind) { return KINDS[size_t(kind)]; }

enum class Lesson : uint8_t { hold, perfect, box, decoy, zig, cheeky, dog, dark };  // of the opening

struct Level {
    std::string_view name;
    int goal;                                // so many mice
    double time_limit;
    int misses_for_star, perfects_for_star;  // at most, and at least: a star for each
    double speed;                            // of a plain mouse, units a second
    size_t max_at_once;                      // mice out at once, cheeky ones not counted
    Range gap;                               // seconds between them
    double rests;                            // how likely they stop on their way
    double aim_assist;                       // how far the aim bends to a mouse, 0 to 1
    double reach;                            // of a full pounce
    double charge;                           // seconds until it is full
    double sweet;                            // how wide the sweet moment is
    double patience;                         // seconds of crouching that mice nearby put up with
    StaticVector<Lesson> lessons;
    double odds[4];                          // of each kind to come out, cheeky ones excepted

    struct Box {
        double x, front, w;
    };
    struct Dog {
        double x1, x2, y;
    };
    StaticVector<double> holes;
    StaticVector<Box> boxes = {};
    std::optional<Dog> dog = {};
    std::optional<Vec2> plate = {};
    StaticVector<double> cheeky = {};  // seconds of play at which such a mouse comes
    bool dark = false;
};

inline constexpr Level LEVELS[] = {
    {"First Squeak",    5,  60, 4, 1, 46, 1, {0.5, 1.1}, 0.75, 1,    200, 0.55, 0.42, 99,  {Lesson::hold, Lesson::perfect}, {1, 0, 0, 0},
     {150, 330}},
    {"Skirting Scurry", 6,  60, 3, 2, 54, 2, {0.8, 1.6}, 0.6,  0.8,  195, 0.6,  0.36, 4,   {Lesson::box},                   {3, 1, 0, 0},
     {130, 240, 350}, {{300, 486, 64}}},
    {"Wind-Up",         7,  65, 2, 4, 60, 2, {0.8, 1.6}, 0.5,  0.55, 190, 0.65, 0.3,  3.2, {Lesson::decoy, Lesson::zig},    {2, 1, 1.4, 1},
     {125, 235, 345}, {{94, 520, 58}, {316, 452, 62}}},
    {"Biscuit Bandit",  8,  70, 2, 5, 64, 3, {0.9, 1.7}, 0.45, 0.5,  190, 0.65, 0.28, 2.8, {Lesson::cheeky},                {2, 1.2, 1.2, 0.8},
     {150, 250, 350}, {{318, 500, 62}, {80, 560, 54}}, {}, Vec2{140, 404}, {6, 26, 46}},
    {"Dozy Dog",        9,  70, 3, 5, 64, 3, {0.8, 1.5}, 0.45, 0.55, 190, 0.7,  0.26, 2.5, {Lesson::dog},                   {2, 1.4, 1.4, 0.8},
     {140, 230, 320, 372}, {{324, 560, 58}}, Level::Dog{150, 282, 420}},
    {"Midnight Feast",  10, 75, 3, 6, 66, 3, {0.8, 1.5}, 0.45, 0.5,  190, 0.7,  0.24, 2.3, {Lesson::dark},                  {1.6, 1.4, 1.4, 1},
     {130, 215, 300, 370}, {{330, 480, 58}, {86, 556, 54}}, Level::Dog{168, 288, 548}, Vec2{140, 404}, {10, 34, 56}, true},
};

}  // namespace tuft::vazer_avuv
