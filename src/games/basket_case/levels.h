// The levels of the mini-game "basket_case", with everything that makes them harder.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::basket_case {

// The places in which the Fip can hide.
enum class HideoutKind : uint8_t {
    heap,    // a heap of washing
    basket,  // the Fip's own basket. It gets the warm washing from the dryer, and may squeak
    tub,
};

// What an animated icon on the level's opening card teaches the player.
enum class Lesson : uint8_t {
    hold,         // teaches that the Fip hides while a finger is down
    sock,         // teaches that the Fip steals a sock when the player taps it
    swipe,        // teaches that a swipe makes the Fip run to the next hideout
    search,       // teaches that the human may search a hideout
    tail,         // teaches that the Fip tucks its tail in when the player taps it
    squeak,       // teaches that the basket squeaks
    sudden_look,  // teaches that the human may look round almost without warning
    drowsy,       // teaches that the Fip falls asleep where it is warm
};

struct Level {
    std::string_view name;
    StaticVector<HideoutKind> hideouts;
    double time_limit;                 // seconds of play after which the player wins
    int lives;                         // the player loses when the human has found the Fip this many times
    int socks;                         // number of socks that appear
    int sock_goal;                     // number of stolen socks that earn a star
    double sock_seconds;               // seconds until a sock disappears
    int biscuit_cap;                   // maximum biscuits for a win, not counting those for stars
    StaticVector<double> dryer_times;  // times when the dryer finishes a load, in seconds of play
    StaticVector<Lesson> lessons = {};

    // ---- the human ----
    double warning_seconds;         // seconds for which the human hums before looking round
    Range look_seconds;             // how long a look round takes
    Range fold_seconds;             // how long the human folds washing between other chores
    double gaze_half_width;         // how far the human sees to either side of the point they look at, in units
    double suspicion_speed;         // suspicion per second while the human sees the whole Fip; see BasketRun::suspicion
    double search_chance = 0;       // chance of a search after a look round, if there are several hideouts
    int drops = 0;                  // maximum number of times that the human drops washing from the airer on a hideout
    double sudden_look_chance = 0;  // chance that the human looks round almost without warning

    // ---- the Fip ----
    double squeak_chance = 0;          // chance that the basket squeaks when the Fip ducks into it
    double tail_slips_per_second = 0;  // how often the tail of a hidden Fip slips out into view, on average
    double drowsy_speed = 0;           // approximate rise of Fip::drowsiness per second in a warm hideout

    // Lists the values that can be changed by a program that drives the game, with the names that it uses.
    template <class V>
    void fields(V& v) {
        v("time", time_limit), v("lives", lives), v("socks", socks), v("sockGoal", sock_goal);
        v("sockLife", sock_seconds), v("cap", biscuit_cap), v("dryer", dryer_times);
        v("warn", warning_seconds), v("look", look_seconds), v("fold", fold_seconds);
        v("gaze", gaze_half_width), v("sus", suspicion_speed), v("check", search_chance), v("drops", drops);
        v("back", sudden_look_chance), v("squeak", squeak_chance), v("tail", tail_slips_per_second);
        v("drowsy", drowsy_speed);
    }
};

inline constexpr Level LEVELS[] = {
    {.name = "Warm Basket", .hideouts = {HideoutKind::basket},
     .time_limit = 40, .lives = 3, .socks = 4, .sock_goal = 3, .sock_seconds = 9.5, .biscuit_cap = 16,
     .dryer_times = {15}, .lessons = {Lesson::hold, Lesson::sock},
     .warning_seconds = 1.7, .look_seconds = {1.6, 2.2}, .fold_seconds = {2.8, 3.8},
     .gaze_half_width = 70, .suspicion_speed = 1.15},

    {.name = "Odd Socks", .hideouts = {HideoutKind::heap, HideoutKind::basket},
     .time_limit = 45, .lives = 3, .socks = 5, .sock_goal = 4, .sock_seconds = 9, .biscuit_cap = 18,
     .dryer_times = {18}, .lessons = {Lesson::swipe, Lesson::search, Lesson::tail},
     .warning_seconds = 1.5, .look_seconds = {1.6, 2.3}, .fold_seconds = {2.5, 3.5},
     .gaze_half_width = 72, .suspicion_speed = 1.25, .search_chance = 0.35, .drops = 1,
     .tail_slips_per_second = 0.07},

    {.name = "Two Baskets", .hideouts = {HideoutKind::heap, HideoutKind::basket, HideoutKind::tub},
     .time_limit = 50, .lives = 3, .socks = 6, .sock_goal = 5, .sock_seconds = 8.5, .biscuit_cap = 20,
     .dryer_times = {16, 36}, .lessons = {Lesson::squeak},
     .warning_seconds = 1.35, .look_seconds = {1.7, 2.4}, .fold_seconds = {2.3, 3.3},
     .gaze_half_width = 70, .suspicion_speed = 1.35, .search_chance = 0.4, .drops = 1, .sudden_look_chance = 0.12,
     .squeak_chance = 0.3, .tail_slips_per_second = 0.08},

    {.name = "Doubling Back", .hideouts = {HideoutKind::heap, HideoutKind::basket, HideoutKind::tub},
     .time_limit = 55, .lives = 3, .socks = 7, .sock_goal = 5, .sock_seconds = 8, .biscuit_cap = 22,
     .dryer_times = {20, 42}, .lessons = {Lesson::sudden_look},
     .warning_seconds = 1.15, .look_seconds = {1.7, 2.5}, .fold_seconds = {2.1, 3.1},
     .gaze_half_width = 74, .suspicion_speed = 1.45, .search_chance = 0.42, .drops = 2, .sudden_look_chance = 0.25,
     .squeak_chance = 0.3, .tail_slips_per_second = 0.1},

    {.name = "Warm and Sleepy", .hideouts = {HideoutKind::heap, HideoutKind::basket, HideoutKind::tub},
     .time_limit = 60, .lives = 3, .socks = 8, .sock_goal = 6, .sock_seconds = 7.5, .biscuit_cap = 24,
     .dryer_times = {14, 32, 48}, .lessons = {Lesson::drowsy},
     .warning_seconds = 1.05, .look_seconds = {1.8, 2.6}, .fold_seconds = {2, 3},
     .gaze_half_width = 76, .suspicion_speed = 1.55, .search_chance = 0.45, .drops = 2, .sudden_look_chance = 0.28,
     .squeak_chance = 0.35, .tail_slips_per_second = 0.1, .drowsy_speed = 0.12},

    {.name = "Laundry Day", .hideouts = {HideoutKind::heap, HideoutKind::basket, HideoutKind::tub},
     .time_limit = 65, .lives = 3, .socks = 9, .sock_goal = 7, .sock_seconds = 7, .biscuit_cap = 26,
     .dryer_times = {12, 30, 50},
     .warning_seconds = 0.95, .look_seconds = {1.9, 2.7}, .fold_seconds = {1.9, 2.8},
     .gaze_half_width = 78, .suspicion_speed = 1.7, .search_chance = 0.5, .drops = 3, .sudden_look_chance = 0.32,
     .squeak_chance = 0.4, .tail_slips_per_second = 0.12, .drowsy_speed = 0.14},
};

}  // namespace tuft::basket_case
