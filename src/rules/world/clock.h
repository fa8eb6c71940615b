// The game clock. A game day takes 125 real minutes, and the human's day, the weather and the gates of the games follow
// it.
//
// Game minutes are counted from midnight of day 0. `now` is always real time in Unix milliseconds.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/random.h"

namespace tuft {

struct Save;

inline constexpr int DAY_MINUTES = 1440;
// Returns the minute of the day for a time on the clock: minute_at(7, 30) is half past seven in the morning.
consteval int minute_at(int hour, int minute = 0) { return 60 * hour + minute; }

enum class TimeOfDay : uint8_t { dawn, day, dusk, night };
inline constexpr std::array<std::string_view, 4> TIMES_OF_DAY = {"dawn", "day", "dusk", "night"};
inline constexpr std::array<std::string_view, 7> WEEKDAYS = {
    "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};

struct GameTime {
    int64_t day = 0;  // day 0 is the Saturday on which the player began
    int weekday = 0;  // index into WEEKDAYS
    int minute = 0;   // minute of the day, 0 to 1439
    TimeOfDay time_of_day = TimeOfDay::night;

    bool weekend() const { return weekday >= 5; }
    std::string label() const;  // "Sat 09:00"
};

// Return the current game minute: rounded down, or with its fraction.
int64_t game_minute(double now, const Save& save);
double exact_game_minute(double now, const Save& save);
// Returns the real time at which a game minute begins.
double real_time_at(int64_t minute, const Save& save);

int weekday_of(int64_t day);
GameTime game_time_at_minute(int64_t minute);
GameTime game_time(double now, const Save& save);

// Returns a random generator for one day of the player's house. The same day and purpose always give the same numbers,
// so the events of a day can be computed again at any time. `purpose` is a number that no other caller uses.
Mulberry32 random_for_day(const Save& save, int64_t day, uint32_t purpose);

}  // namespace tuft
