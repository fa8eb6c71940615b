#include "rules/world/clock.h"

#include <cmath>
#include <cstdio>

#include "base/numbers.h"
#include "rules/save.h"

namespace tuft {
namespace {

constexpr int START_MIN = 540;    // the game begins on day 0 at 09:00,
constexpr int START_WEEKDAY = 5;  // a Saturday

TimeOfDay time_of_day_at(int minute) {
    if (minute < 300 || minute >= 1200) return TimeOfDay::night;
    return minute < 420 ? TimeOfDay::dawn : minute < 1080 ? TimeOfDay::day : TimeOfDay::dusk;
}

int64_t days_before(int64_t minute) { return (minute - wrap_index(minute, DAY_MINUTES)) / DAY_MINUTES; }

}  // namespace

std::string GameTime::label() const {
    char text[32];
    std::snprintf(text, sizeof text, "%.3s %02d:%02d", WEEKDAYS[size_t(weekday)].data(), minute / 60, minute % 60);
    return text;
}

double exact_game_minute(double now, const Save& save) { return (now - save.clock.epoch) * DAY_MINUTES / save.clock.day_ms + START_MIN; }

int64_t game_minute(double now, const Save& save) {
    return int64_t(std::floor((now - save.clock.epoch) * DAY_MINUTES / save.clock.day_ms)) + START_MIN;
}

double real_time_at(int64_t minute, const Save& save) {
    return save.clock.epoch + std::ceil(double(minute - START_MIN) * save.clock.day_ms / DAY_MINUTES);
}

GameTime game_time_at_minute(int64_t minute) {
    const int64_t day = days_before(minute);
    const int of_day = int(wrap_index(minute, DAY_MINUTES));
    return {day, weekday_of(day), of_day, time_of_day_at(of_day)};
}

GameTime game_time(double now, const Save& save) { return game_time_at_minute(game_minute(now, save)); }

int weekday_of(int64_t day) { return int(wrap_index(START_WEEKDAY + day, 7)); }

uint32_t hash3(uint32_t a, uint32_t b, uint32_t c) {
    uint32_t h = ((a ^ 0x9E3779B9u) ^ b) * 0x85EBCA6Bu;
    h ^= h >> 13;
    h = (h ^ c) * 0xC2B2AE35u;
    return h ^ (h >> 16);
}

Mulberry32 random_for_day(const Save& save, int64_t day, uint32_t purpose) { return {hash3(save.house.seed, uint32_t(day), purpose)}; }

}  // namespace tuft
