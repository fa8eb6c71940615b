// Vuvirad's flyers, the flowers on which they rest, and its levels.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::flutter {

// ---- flowers

enum class Flower : uint8_t { sunflower, foxglove, lavender, rose, window_box, lamp };

struct Spot {
    Flower flower;
    Vec2 at;
};
inline constexpr Spot SPOTS[] = {
    {Flower::sunflower, {306, 226}}, {Flower::sunflower, {356, 260}}, {Flower::foxglove, {146, 316}}, {Flower::foxglove, {184, 344}},
    {Flower::lavender, {230, 384}},  {Flower::lavender, {262, 376}},  {Flower::lavender, {290, 390}}, {Flower::rose, {118, 428}},
    {Flower::rose, {212, 440}},      {Flower::rose, {338, 434}},      {Flower::window_box, {58, 232}}, {Flower::lamp, {376, 340}},  // lit at night only
};

// ---- flyers

enum class Kind : uint8_t { white, brimstone, admiral, peacock, blue, bee, dragonfly, firefly, moth };

// What is special about a kind.
enum class Habit : uint8_t {
    none,
    zigzags,  // changes its mind every so many seconds
    basks,    // rests with wide open wings
    shy,      // darts away from a paw, and comes only to a Fip that has kept still for long
    stings,   // no paw may touch it
    hovers,   // for so many seconds, wherever it arrives
    glows,    // can be booped while it is lit
};

struct FlyerKind {
    std::string_view id;
    double speed, agility;         // units a second; how quickly it turns to where it wants to go
    double wobble, wobble_pace;    // to both sides of its way: units a second, radians a second
    double flower;                 // the chance that it makes for a flower next
    Range rest, high;              // seconds on a flower; the heights between which it flies
    bool boops, lands;
    double size;
    StaticVector<Flower> likes;
    Habit habit = Habit::none;
    Range every = {};              // the habit's seconds
};

using enum Flower;
using enum Habit;
inline constexpr FlyerKind KINDS[] = {
    // id         speed ag.  wobble   flower rest        high        boops  lands  size
    {"white",     40,  1.8,  30, 3,   0.6,  {1.6, 3},   {230, 540}, true,  true,  1,    {rose, lavender, foxglove, sunflower, window_box}},
    {"brimstone", 46,  2,    24, 2.6, 0.6,  {1.4, 2.6}, {220, 520}, true,  true,  1.02, {foxglove, lavender, rose, sunflower}},
    {"admiral",   105, 4.2,  12, 5,   0.3,  {0.7, 1.4}, {190, 520}, true,  true,  1.05, {sunflower, rose, lavender}, zigzags, {0.45, 1}},
    {"peacock",   60,  2.4,  16, 3.4, 0.85, {3.5, 6},   {210, 520}, true,  true,  1.12, {sunflower, lavender, rose, foxglove}, basks},
    {"blue",      72,  3.2,  20, 4.4, 0.55, {1.2, 2.4}, {260, 560}, false, true,  0.82, {lavender, rose, window_box}, shy},
    {"bee",       42,  2.2,  8,  7,   0.92, {1.2, 2.4}, {330, 560}, false, false, 0.95, {lavender, foxglove, rose}, stings},
    {"dragon",    270, 8,    0,  0,   0,    {},         {200, 520}, true,  false, 1.15, {}, hovers, {0.9, 1.8}},
    {"firefly",   24,  1.4,  16, 1.8, 0.15, {1, 2},     {280, 570}, true,  false, 0.8,  {lavender, rose}, glows},
    {"moth",      38,  1.8,  26, 2.8, 0.55, {1.6, 3},   {240, 540}, true,  true,  1.05, {sunflower, rose, lavender, lamp}},
};

// ---- levels

// What an opening lesson teaches.
enum class Lesson : uint8_t { tap, hold, bee, blue, wind, night };

struct Level {
    std::string_view name;
    StaticVector<Kind, 9> flyers;     // in the order in which they come
    double time_limit;                // seconds
    double calm, sit, trust;          // seconds of keeping still until the Fip is calm; for which a flyer must sit on it; more until a shy one comes
    double tap_radius, catch_radius;  // how near to a flyer a tap has to be, and the paw
    double again;                     // seconds until a booped flyer can be booped once more
    double slow;                      // the pace of a leap's best moment
    double wind;                      // a gust's speed, units a second
    bool night;
    std::array<int, 3> star_goals;    // points
    int landings_for_star;            // and for the third star so many of these
    StaticVector<Lesson> lessons;
};

using enum Kind;
inline constexpr Level LEVELS[] = {
    // name           flyers                                                            time calm sit  trust tap catch again slow wind night  stars         landings, lessons
    {"Sunny Bed",     {white, white, brimstone, white},                                 60, 1.3, 1.8, 0,   76, 50, 2.4, 0.5,  0,  false, {10, 22, 34}, 1, {Lesson::tap, Lesson::hold}},
    {"Lavender Hum",  {white, brimstone, admiral, bee, white},                          60, 1.4, 1.9, 0,   72, 48, 2.6, 0.55, 0,  false, {12, 26, 40}, 1, {Lesson::bee}},
    {"Peacock Pause", {peacock, admiral, white, bee, brimstone, bee},                   65, 1.5, 2,   0,   68, 46, 2.8, 0.55, 0,  false, {14, 28, 44}, 2, {}},
    {"Shy Blue",      {blue, peacock, admiral, white, bee, blue, brimstone}, 65, 1.6, 2.1, 1.4, 66, 44, 3,   0.6,  0,  false, {14, 28, 44}, 2, {Lesson::blue}},
    {"Breezy Day",    {dragonfly, admiral, peacock, blue, white, bee, brimstone, bee}, 70, 1.7, 2.2, 1.5, 64, 42, 3, 0.6, 58, false, {16, 32, 50}, 2, {Lesson::wind}},
    {"Evening Glow",  {moth, firefly, firefly, firefly, moth, bee, firefly, dragonfly, firefly}, 75, 1.8, 2.3, 0, 62, 40, 3.2, 0.6, 22, true, {16, 34, 54}, 2, {Lesson::night}},
};

// The kinds of a level, each once, in the order in which they come.
std::vector<Kind> kinds_of(const Level& level);

}  // namespace tuft::flutter
