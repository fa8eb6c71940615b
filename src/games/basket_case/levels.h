// Divive Dizi's washing days.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::basket_case {

// Where the Fip hides. Its own basket is where the warm washing goes; it is old, and squeaks.
enum class SpotKind : uint8_t { heap, basket, tub };

enum class Lesson : uint8_t { hold, sock, swipe, check, tail, squeak, back, drowsy };  // of the opening

struct Level {
    std::string_view name;
    StaticVector<SpotKind> spots;  // from left to right
    double time_limit;             // seconds to last
    int lives;                     // so many finds end it
    int socks, sock_goal;
    double sock_stays;             // seconds
    int biscuit_cap;               // without the biscuits for stars
    StaticVector<double> dryer;    // when a load is done, in seconds of play
    StaticVector<Lesson> lessons;

    // ---- the human
    double warning_seconds;  // for which it hums before it looks
    Range looks, folds;      // seconds
    double gaze_half_width;  // how far it sees to either side of where it looks
    double suspects;         // of what it sees in a second; at 1 the Fip is found
    double checks;           // the chance that it comes to search a spot
    int drops;               // armfuls that it will drop somewhere
    double doubles_back;     // the chance that it looks almost without a warning

    // ---- the Fip
    double squeaks;               // the chance that its basket does when it ducks
    double tail;                  // that its tail slips out, a second
    double drowsy;                // how fast it gets sleepy where it is warm

    // What an outside driver can set, by its names.
    template <class V>
    void fields(V& v) {
        v("time", time_limit), v("lives", lives), v("socks", socks), v("sockGoal", sock_goal);
        v("sockLife", sock_stays), v("cap", biscuit_cap), v("dryer", dryer);
        v("warn", warning_seconds), v("look", looks), v("fold", folds), v("gaze", gaze_half_width), v("sus", suspects);
        v("check", checks), v("drops", drops);
        v("back", doubles_back), v("squeak", squeaks), v("tail", tail), v("drowsy", drowsy);
    }
};

inline constexpr Level LEVELS[] = {
    {"Warm Basket", {SpotKind::basket},
     40, 3, 4, 3, 9.5, 16, {15}, {Lesson::hold, Lesson::sock},
     1.7,  {1.6, 2.2}, {2.8, 3.8}, 70, 1.15, 0,    0, 0,     0,    0,    0},
    {"Odd Socks", {SpotKind::heap, SpotKind::basket},
     45, 3, 5, 4, 9,   18, {18}, {Lesson::swipe, Lesson::check, Lesson::tail},
     1.5,  {1.6, 2.3}, {2.5, 3.5}, 72, 1.25, 0.35, 1, 0,     0,    0.07, 0},
    {"Two Baskets", {SpotKind::heap, SpotKind::basket, SpotKind::tub},
     50, 3, 6, 5, 8.5, 20, {16, 36}, {Lesson::squeak},
     1.35, {1.7, 2.4}, {2.3, 3.3}, 70, 1.35, 0.4,  1, 0.12,  0.3,  0.08, 0},
    {"Doubling Back", {SpotKind::heap, SpotKind::basket, SpotKind::tub},
     55, 3, 7, 5, 8,   22, {20, 42}, {Lesson::back},
     1.15, {1.7, 2.5}, {2.1, 3.1}, 74, 1.45, 0.42, 2, 0.25,  0.3,  0.1,  0},
    {"Warm and Sleepy", {SpotKind::heap, SpotKind::basket, SpotKind::tub},
     60, 3, 8, 6, 7.5, 24, {14, 32, 48}, {Lesson::drowsy},
     1.05, {1.8, 2.6}, {2, 3},     76, 1.55, 0.45, 2, 0.28,  0.35, 0.1,  0.12},
    {"Laundry Day", {SpotKind::heap, SpotKind::basket, SpotKind::tub},
     65, 3, 9, 7, 7,   26, {12, 30, 50}, {},
     0.95, {1.9, 2.7}, {1.9, 2.8}, 78, 1.7,  0.5,  3, 0.32,  0.4,  0.12, 0.14},
};

}  // namespace tuft::basket_case
