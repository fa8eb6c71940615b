/*
 * Converts between real time and game time with the epoch and day length in the save. game_time()
 * gets a whole minute from game_minute(), and game_time_at_minute() splits it into day, weekday
 * and time of day. Nothing is cached, so a changed clock takes effect at once.
 */
#include "rules/world/clock.h"

#include <cmath>
#include <cstdio>

#include "base/numbers.h"
#include "rules/save.h"

namespace tuft {
namespace {

// The game begins on day 0, a Saturday, at 09:00.
constexpr int START_MINUTE = minute_at(9);
constexpr int START_WEEKDAY = 5;

TimeOfDay time_of_day_at(int minute) {
    constexpr int DAWN = minute_at(5), DAY = minute_at(7), DUSK = minute_at(18), NIGHT = minute_at(20);
    if (minute < DAWN || minute >= NIGHT) return TimeOfDay::night;
    if (minute < DAY) return TimeOfDay::dawn;
    return minute < DUSK ? TimeOfDay::day : TimeOfDay::dusk;
}

// Returns the game minutes since the start of the game.
double minutes_since_start(double now, const GameClock& clock) {
    return (now - clock.epoch) * DAY_MINUTES / clock.day_ms;
}

// Mixes three numbers into one that looks random.
uint32_t hash3(uint32_t a, uint32_t b, uint32_t c) {
    uint32_t h = ((a ^ 0x9E3779B9u) ^ b) * 0x85EBCA6Bu;
    h ^= h >> 13;
    h = (h ^ c) * 0xC2B2AE35u;
    return h ^ (h >> 16);
}

}  // namespace

std::string GameTime::label() const {
    char text[32];
    std::snprintf(text, sizeof text, "%.3s %02d:%02d", WEEKDAYS[size_t(weekday)].data(), minute / 60, minute % 60);
    return text;
}

double exact_game_minute(double now, const Save& save) { return minutes_since_start(now, save.clock) + START_MINUTE; }

int64_t game_minute(double now, const Save& save) {
    // The cast alone would round toward zero and show 09:00 just before the epoch, instead of
    // 08:59.
    return int64_t(std::floor(minutes_since_start(now, save.clock))) + START_MINUTE;
}

double real_time_at(int64_t minute, const Save& save) {
    // Rounds up so that game_minute() doesn't still give the minute before: by default, minute 541
    // begins 5208.33 ms after the epoch, and this adds 5209.
    return save.clock.epoch + std::ceil(double(minute - START_MINUTE) * save.clock.day_ms / DAY_MINUTES);
}

GameTime game_time_at_minute(int64_t minute) {
    const int64_t minute_of_day = wrap_index(minute, DAY_MINUTES);
    // Exact even before day 0: minute −1 is minute 1439 of day −1.
    const int64_t day = (minute - minute_of_day) / DAY_MINUTES;
    return {.day = day,
            .weekday = weekday_of(day),
            .minute = int(minute_of_day),
            .time_of_day = time_of_day_at(int(minute_of_day))};
}

GameTime game_time(double now, const Save& save) { return game_time_at_minute(game_minute(now, save)); }

// Day 2 gives 7, which wraps to 0, a Monday.
int weekday_of(int64_t day) { return int(wrap_index(START_WEEKDAY + day, 7)); }

Mulberry32 random_for_day(const Save& save, int64_t day, uint32_t purpose) {
    return {hash3(save.house.seed, uint32_t(day), purpose)};
}

}  // namespace tuft
