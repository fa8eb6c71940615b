// The levels of Vorarez Izazezez: each a lullaby of its own length and pace.
#pragma once
#include <string_view>

#include "base/static_vector.h"

namespace tuft::bedtime_biscuits {

// What the opening shows.
enum class Lesson : uint8_t { knead, rest, shift, hush, waltz, twice };

struct Level {
    std::string_view name;
    double bpm;
    int meter, bars;                          // beats in a bar; bars in the song, the one that counts in included
    double perfect_window, good_window;       // seconds by which a knead may be off
    // For each bar in turn, a letter for each beat: x a knead, d two within the beat, . none
    StaticVector<std::string_view> bar_cues;
    StaticVector<int> shift;                  // bars in which the human rolls over: nothing to knead
    StaticVector<int> hush;                   // bars in which the music box is silent; its cues stay
    int slowing;                              // so many bars at the end grow slower, down to three quarters of the pace
    double accuracy_for_two_stars, accuracy_for_three_stars;
    Lesson lesson;
};

inline constexpr Level LEVELS[] = {
    // name             bpm  m  bars  perfect good   bar_cues                                     shift   hush    slow  star2 star3
    {"Snuggle down",    60,  4, 10,   0.11,   0.24,  {"xxxx"},                                    {},     {},     0,    0.5,  0.8,  Lesson::knead},
    {"Soft paws",       64,  4, 12,   0.1,    0.22,  {"xxxx", "xx.x", "xxxx", "xxx.", "x.xx"},    {},     {},     0,    0.5,  0.8,  Lesson::rest},
    {"Roly-poly",       68,  4, 12,   0.09,   0.2,   {"xxxx", "x.x.", "xx.x", "xx..", "xxx."},    {5, 9}, {},     0,    0.55, 0.85, Lesson::shift},
    {"Hush now",        72,  4, 14,   0.085,  0.19,  {"xxxx", "x.xx", "xxx.", "x.x.", "xx.x"},    {10},   {4, 8}, 0,    0.55, 0.85, Lesson::hush},
    {"Sleepy waltz",    84,  3, 18,   0.08,   0.18,  {"xxx", "x.x", "xx.", "xxx", "x.."},         {7},    {12},   0,    0.55, 0.85, Lesson::waltz},
    {"Dreamland",       78,  4, 16,   0.075,  0.17,  {"xxxx", "xdx.", "x.xd", "xxxx", "d.x."},    {6},    {10},   4,    0.55, 0.85, Lesson::twice},
};

}  // namespace tuft::bedtime_biscuits
