#include "base/date.h"

#include <algorithm>
#include <cstdio>

#include "base/numbers.h"

namespace tuft {
namespace {

// Years are counted from March here: the odd day of a leap year is then the last one. The calendar repeats every 400 years.
constexpr int64_t ERA_DAYS = 146097, DAYS_BEFORE_1970 = 719468;

constexpr int64_t floor_div(int64_t a, int64_t b) { return a / b - (a % b < 0); }
constexpr int64_t days_before_month(int64_t month_from_march) { return (153 * month_from_march + 2) / 5; }

}  // namespace

Date Date::of(int64_t year, int64_t month, int64_t day) {
    const int64_t march_month = wrap_index(month - 3, 12), march_year = year + floor_div(month - 3, 12);
    const int64_t era = floor_div(march_year, 400), in_era = march_year - era * 400;
    const int64_t first = era * ERA_DAYS + in_era * 365 + in_era / 4 - in_era / 100 + days_before_month(march_month);
    return {first + day - 1 - DAYS_BEFORE_1970};
}

Date::Civil Date::civil() const {
    const int64_t days = day + DAYS_BEFORE_1970, era = floor_div(days, ERA_DAYS), in_era = days - era * ERA_DAYS;
    // Leap days up to here are taken out, so that all years have 365 days.
    const int64_t year = (in_era - in_era / 1460 + in_era / 36524 - in_era / (ERA_DAYS - 1)) / 365;
    const int64_t in_year = in_era - (365 * year + year / 4 - year / 100);
    const int64_t month = (5 * in_year + 2) / 153;
    return {era * 400 + year + (month >= 10), int(month < 10 ? month + 3 : month - 9), int(in_year - days_before_month(month) + 1)};
}

std::string Date::text() const {
    const Civil c = civil();
    char text[40];
    std::snprintf(text, sizeof text, "%04lld-%02d-%02d", static_cast<long long>(c.year), c.month, c.day);
    return text;
}

std::optional<Date> Date::parse(std::string_view text) {
    if (text.size() != 10 || text[4] != '-' || text[7] != '-') return {};
    const auto digits = [text](size_t from, size_t to) {
        int value = 0;
        for (size_t i = from; i < to; i++) {
            if (text[i] < '0' || text[i] > '9') return -1;
            value = value * 10 + (text[i] - '0');
        }
        return value;
    };
    const int year = digits(0, 4), month = digits(5, 7), day = digits(8, 10);
    if (std::min({year, month, day}) < 0) return {};
    return of(year < 100 ? year + 1900 : year, month, day);
}

int Date::weekday() const { return int(wrap_index(day + 3, 7)); }

}  // namespace tuft
