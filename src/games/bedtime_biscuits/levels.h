// The levels of the mini-game "bedtime_biscuits". Each level has its own lullaby.
//
// Bars are counted from 0. Bar 0 only sets the beat. The Fip doesn't knead in it.
#pragma once
#include <string_view>

#include "base/static_vector.h"

namespace tuft::bedtime_biscuits {

// What a level's opening page teaches the player.
enum class Lesson : uint8_t {
    knead,        // teaches the player to tap when the ring reaches the paws
    rest,         // teaches that on some beats, the Fip doesn't knead
    roll_over,    // teaches the player not to tap while the human rolls over
    silence,      // teaches the player to keep kneading while the music box is silent
    waltz,        // teaches that a bar has three beats
    knead_twice,  // teaches that on some beats, the Fip has to knead twice
};

struct Level {
    std::string_view name;
    double beats_per_minute;
    int beats_per_bar;
    int bar_count;
    double perfect_window;               // seconds by which a perfect knead can be early or late
    double good_window;                  // seconds by which a good knead can be early or late
    // The rhythms of the bars, one after another, beginning with bar 1. They repeat until the song ends. A rhythm has a
    // letter for each beat: "x" for a knead, "d" for two kneads, "." for none.
    StaticVector<std::string_view> rhythms;
    StaticVector<int> roll_over_bars;    // bars in which the human rolls over, so that the Fip can't knead
    StaticVector<int> silent_bars;       // bars in which the music box is silent; the Fip still has to knead
    int slowing_bars;                    // number of bars at the end in which the song slows down, to 75 % of its speed
    // The LullabyRun::accuracy() that earns the second and the third star, 0 to 1.
    double accuracy_for_two_stars, accuracy_for_three_stars;
    Lesson lesson;
};

inline constexpr Level LEVELS[] = {
    //                  beats/  beats/                                                                roll   silent  slowing  accuracy for
    // name             minute  bar  bars  perfect  good   rhythms                                    over   bars    bars     2, 3 stars   lesson
    {"Snuggle down",    60,     4,   10,   0.11,    0.24,  {"xxxx"},                                  {},     {},     0,       0.5,  0.8,   Lesson::knead},
    {"Soft paws",       64,     4,   12,   0.1,     0.22,  {"xxxx", "xx.x", "xxxx", "xxx.", "x.xx"},  {},     {},     0,       0.5,  0.8,   Lesson::rest},
    {"Roly-poly",       68,     4,   12,   0.09,    0.2,   {"xxxx", "x.x.", "xx.x", "xx..", "xxx."},  {5, 9}, {},     0,       0.55, 0.85,  Lesson::roll_over},
    {"Hush now",        72,     4,   14,   0.085,   0.19,  {"xxxx", "x.xx", "xxx.", "x.x.", "xx.x"},  {10},   {4, 8}, 0,       0.55, 0.85,  Lesson::silence},
    {"Sleepy waltz",    84,     3,   18,   0.08,    0.18,  {"xxx", "x.x", "xx.", "xxx", "x.."},       {7},    {12},   0,       0.55, 0.85,  Lesson::waltz},
    {"Dreamland",       78,     4,   16,   0.075,   0.17,  {"xxxx", "xdx.", "x.xd", "xxxx", "d.x."},  {6},    {10},   4,       0.55, 0.85,  Lesson::knead_twice},
};

}  // namespace tuft::bedtime_biscuits
