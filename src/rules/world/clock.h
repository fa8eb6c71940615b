// The house's own clock: a game day passes in 125 real minutes. Everything in the world happens by it, in game minutes counted
// from the midnight before the game began.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/random.h"

namespace tuft {

struct Save;

inline constexpr int DAY_MINUTES = 1440;

enum class TimeOfDay : uint8_t { dawn, day, dusk, night };
inline constexpr std::array<std::string_view, 4> TIMES_OF_DAY = {"dawn", "day", "dusk", "night"};
inline constexpr std::array<std::string_view, 7> WEEKDAYS = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};

struct GameTime {
    int64_t day = 0;  // the first one is 0, a Saturday
    int weekday = 0;  // 0 is Monday
    int minute = 0;   // of the day, 0 to 1439
    TimeOfDay time_of_day = TimeOfDay::night;

    bool weekend() const { return weekday >= 5; }
    std::string label() const;  // "Sat 09:00"
};

// The game minute in which the real time `now` (Unix milliseconds) lies, and the same with its fraction.
int64_t game_minute(double now, const Save& save);
double exact_game_minute(double now, const Save& save);
// The first whole millisecond of a game minute.
double real_time_at(int64_t minute, const Save& save);

int weekday_of(int64_t day);
GameTime game_time_at_minute(int64_t minute);
GameTime game_time(double now, const Save& save);

// What chance decides about one day: the same for one house, day and purpose, however often it is asked for.
uint32_t hash3(uint32_t a, uint32_t b, uint32_t c);
Mulberry32 random_for_day(const Save& save, int64_t day, uint32_t purpose);

}  // namespace tuft
