#include "rules/daily/day.h"

#include <cmath>

#include "base/numbers.h"
#include "rules/world/clock.h"

namespace tuft::daily {
namespace {

// Lengths of time in milliseconds.
constexpr double MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
constexpr double DAY_START = 4 * HOUR;

constexpr std::string_view MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};

}  // namespace

Date day_of(Time time) {
    constexpr int64_t MAX_DAY = 100'000'000;  // a little later than the last day that can be written as a date
    const double days = (time.now + time.utc_offset * MINUTE - DAY_START) / DAY;
    return {to_int(std::floor(days), -MAX_DAY, MAX_DAY)};
}

std::string date_label(Date day) {
    const Date::Civil date = day.civil();
    const std::string weekday(WEEKDAYS[size_t(day.weekday())]), month(MONTHS[date.month - 1]);
    return weekday + " " + std::to_string(date.day) + " " + month;
}

Mulberry32 seeded_random(const Save& save, int64_t day, uint32_t purpose) {
    // Similar seeds would give similar numbers. Multiplying by large odd numbers makes them different.
    const uint32_t house = (save.house.seed ^ 2654435769u) * 2246822507u;
    return {house ^ (uint32_t(day) * 3266489909u) ^ (purpose * 668265263u)};
}

}  // namespace tuft::daily
