// The levels of the mini-game "flutter", the kinds of insects in its garden, and the flowers on which they rest.
//
// The insects are called flyers. The Fip boops a flyer when it touches the flyer gently with a paw.
//
// All positions are in stage units, 400 wide and 740 high; y points down.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::flutter {

// ---- flowers ----

// The things on which flyers rest. The garden lamp counts as a flower, because moths like it.
enum class Flower : uint8_t { sunflower, foxglove, lavender, rose, window_box, lamp };

// A place where one flyer can rest.
struct FlowerSpot {
    Flower flower;
    Vec2 at;
};
inline constexpr FlowerSpot FLOWER_SPOTS[] = {
    {Flower::sunflower, {306, 226}},
    {Flower::sunflower, {356, 260}},
    {Flower::foxglove, {146, 316}},
    {Flower::foxglove, {184, 344}},
    {Flower::lavender, {230, 384}},
    {Flower::lavender, {262, 376}},
    {Flower::lavender, {290, 390}},
    {Flower::rose, {118, 428}},
    {Flower::rose, {212, 440}},
    {Flower::rose, {338, 434}},
    {Flower::window_box, {58, 232}},
    {Flower::lamp, {376, 340}},  // only used at night
};

// ---- flyers ----

// The first five kinds are butterflies.
enum class Kind : uint8_t { white, brimstone, admiral, peacock, blue, bee, dragonfly, firefly, moth };

// The special behaviour of a kind.
enum class Habit : uint8_t {
    none,
    zigzags,  // often chooses a new target in mid-air
    basks,    // rests with its wings wide open
    shy,      // dodges the Fip's paw, and only comes to a Fip that has kept still for longer than usual
    stings,   // makes the Fip sneeze if the Fip leaps at it
    hovers,   // stays in the air for a moment wherever it arrives
    glows,    // keeps lighting up and fading; the paw can only touch it while it is lit
};

struct FlyerKind {
    std::string_view id;                 // name for a program that drives the game
    double speed;                        // in units a second
    double agility;                      // how quickly the velocity adapts: by about 63 % in 1 / agility seconds
    double wobble_speed;                 // highest speed at which the flyer wobbles across its path, in units a second
    double wobble_frequency;             // in radians a second
    double flower_chance;                // probability that the flyer's next target is a flower, 0 to 1
    Range rest_seconds;                  // how long the flyer rests on a flower
    Range fly_y;                         // range of y for targets in the air
    bool is_boopable;                    // whether the Fip can boop the flyer (touch it gently with a paw)
    bool lands_on_fip;                   // whether the flyer comes to a Fip that keeps still
    double size;                         // factor for the size of the drawing
    StaticVector<Flower> liked_flowers;  // the flowers on which the flyer rests
    Habit habit = Habit::none;
    Range habit_seconds = {};            // for `zigzags`: time between two turns; for `hovers`: time in one place
};

using enum Flower;
using enum Habit;
inline constexpr FlyerKind KINDS[] = {  // in the order of Kind
    //                          wobble  wobble     flower  rest        fly                lands                                                                    habit
    // id         speed agility speed   frequency  chance  seconds     y           boops  on Fip size  liked flowers                                      habit    seconds
    {"white",     40,   1.8,    30,     3,         0.6,    {1.6, 3},   {230, 540}, true,  true,  1,    {rose, lavender, foxglove, sunflower, window_box}},
    {"brimstone", 46,   2,      24,     2.6,       0.6,    {1.4, 2.6}, {220, 520}, true,  true,  1.02, {foxglove, lavender, rose, sunflower}},
    {"admiral",   105,  4.2,    12,     5,         0.3,    {0.7, 1.4}, {190, 520}, true,  true,  1.05, {sunflower, rose, lavender},                       zigzags, {0.45, 1}},
    {"peacock",   60,   2.4,    16,     3.4,       0.85,   {3.5, 6},   {210, 520}, true,  true,  1.12, {sunflower, lavender, rose, foxglove},             basks},
    {"blue",      72,   3.2,    20,     4.4,       0.55,   {1.2, 2.4}, {260, 560}, false, true,  0.82, {lavender, rose, window_box},                      shy},
    {"bee",       42,   2.2,    8,      7,         0.92,   {1.2, 2.4}, {330, 560}, false, false, 0.95, {lavender, foxglove, rose},                        stings},
    {"dragon",    270,  8,      0,      0,         0,      {},         {200, 520}, true,  false, 1.15, {},                                                hovers,  {0.9, 1.8}},
    {"firefly",   24,   1.4,    16,     1.8,       0.15,   {1, 2},     {280, 570}, true,  false, 0.8,  {lavender, rose},                                  glows},
    {"moth",      38,   1.8,    26,     2.8,       0.55,   {1.6, 3},   {240, 540}, true,  true,  1.05, {sunflower, rose, lavender, lamp}},
};

// ---- levels ----

// The lessons that the opening card can show, each as an icon.
enum class Lesson : uint8_t {
    tap,    // teaches the player to tap a butterfly to boop it
    hold,   // teaches the player to hold a finger on the Fip until a butterfly lands on its nose
    bee,    // teaches the player to leave bees alone
    blue,   // teaches the player to hold the Fip still for longer to win the trust of a shy blue butterfly
    wind,   // teaches that gusts carry the flyers away
    night,  // teaches that fireflies can be booped while they are lit
};

struct Level {
    std::string_view name;
    StaticVector<Kind, 9> flyers;   // in the order in which they enter the garden
    double time_limit;              // in seconds
    double calm_after;              // seconds for which the Fip has to keep still until it is calm and attracts flyers
    double sit_seconds;             // seconds for which a flyer has to sit on the Fip to count as a landing
    double shy_extra_seconds;       // seconds for which a calm Fip has to keep still until it attracts shy flyers, too
    double tap_radius;              // largest distance between a tap and the flyer that it is meant for
    double catch_radius;            // largest distance between the paw and a flyer of size 1 for a boop
    double boop_pause;              // seconds until a flyer can be booped again after it has flown a loop for joy
    double slow_motion;             // speed of the game while the Fip is near the top of a leap; 1 is normal
    double wind_speed;              // highest speed of a gust, in units a second; 0 if there is no wind
    bool is_night;
    std::array<int, 3> star_goals;  // points for one, two and three stars
    int landings_for_star;          // number of landings on the Fip that the third star needs besides the points
    StaticVector<Lesson> lessons;   // icons on the opening card
};

using enum Kind;
inline constexpr Level LEVELS[] = {
    //                                                                                            time   calm   sit   shy    tap     catch   boop   slow    wind                        landings
    // name           flyers                                                                      limit  after  secs  extra  radius  radius  pause  motion  speed  night  star goals    for star  lessons
    {"Sunny Bed",     {white, white, brimstone, white},                                           60,    1.3,   1.8,  0,     76,     50,     2.4,   0.5,    0,     false, {10, 22, 34}, 1,        {Lesson::tap, Lesson::hold}},
    {"Lavender Hum",  {white, brimstone, admiral, bee, white},                                    60,    1.4,   1.9,  0,     72,     48,     2.6,   0.55,   0,     false, {12, 26, 40}, 1,        {Lesson::bee}},
    {"Peacock Pause", {peacock, admiral, white, bee, brimstone, bee},                             65,    1.5,   2,    0,     68,     46,     2.8,   0.55,   0,     false, {14, 28, 44}, 2,        {}},
    {"Shy Blue",      {blue, peacock, admiral, white, bee, blue, brimstone},                      65,    1.6,   2.1,  1.4,   66,     44,     3,     0.6,    0,     false, {14, 28, 44}, 2,        {Lesson::blue}},
    {"Breezy Day",    {dragonfly, admiral, peacock, blue, white, bee, brimstone, bee},            70,    1.7,   2.2,  1.5,   64,     42,     3,     0.6,    58,    false, {16, 32, 50}, 2,        {Lesson::wind}},
    {"Evening Glow",  {moth, firefly, firefly, firefly, moth, bee, firefly, dragonfly, firefly},  75,    1.8,   2.3,  0,     62,     40,     3.2,   0.6,    22,    true,  {16, 34, 54}, 2,        {Lesson::night}},
};

// Returns the kinds of flyers in a level, each once, in the order in which they first enter the garden.
std::vector<Kind> kinds_in(const Level& level);

}  // namespace tuft::flutter
