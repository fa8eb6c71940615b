#include "rules/daily/day.h"

#include <cmath>

#include "base/numbers.h"
#include "rules/world/clock.h"

namespace tuft::daily {
namespace {

constexpr double MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
constexpr double DAY_START = 4 * HOUR;

constexpr std::string_view MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};

}  // namespace

Date day_of(Time time) {
    constexpr int64_t FAR = 100'000'000;  // days, a bit beyond the last moment that has a date
    return {to_int(std::floor((time.now + time.utc_offset * MINUTE - DAY_START) / DAY), -FAR, FAR)};
}

std::string date_label(Date day) {
    const Date::Civil date = day.civil();
    return std::string(WEEKDAYS[size_t(day.weekday())]) + " " + std::to_string(date.day) + " " + std::string(MONTHS[date.month - 1]);
}

Mulberry32 seeded_random(const Save& save, int64_t day, uint32_t purpose) {
    return {((save.house.seed ^ 2654435769u) * 2246822507u) ^ (uint32_t(day) * 3266489909u) ^ (purpose * 668265263u)};
}

}  // namespace tuft::daily
