#include "base/date.h"

#include <cstdio>

#include "base/numbers.h"

namespace tuft {
namespace {

// The calculations here use years that begin on March 1, so that the leap day is the last day of its year.
// The calendar repeats every 400 years; such a period is called an era, and the first one begins on 0000-03-01.
constexpr int64_t DAYS_PER_ERA = 146097;
constexpr int64_t DAYS_BEFORE_1970 = 719468;  // counted from 0000-03-01

constexpr int64_t divide_rounding_down(int64_t a, int64_t b) { return a / b - (a % b < 0); }

// Returns the number of days before a month, in a year whose month 0 is March. The formula works because five
// successive months, beginning with March or August, always have 153 days.
constexpr int64_t days_before_month(int64_t month_from_march) { return (153 * month_from_march + 2) / 5; }

}  // namespace

Date Date::of(int64_t year, int64_t month, int64_t day) {
    const int64_t month_from_march = wrap_index(month - 3, 12);
    const int64_t march_year = year + divide_rounding_down(month - 3, 12);
    const int64_t era = divide_rounding_down(march_year, 400);
    const int64_t year_of_era = march_year - era * 400;
    const int64_t leap_days = year_of_era / 4 - year_of_era / 100;
    const int64_t first_of_year = era * DAYS_PER_ERA + year_of_era * 365 + leap_days;
    return {first_of_year + days_before_month(month_from_march) + day - 1 - DAYS_BEFORE_1970};
}

Date::Civil Date::civil() const {
    const int64_t days = day + DAYS_BEFORE_1970;
    const int64_t era = divide_rounding_down(days, DAYS_PER_ERA);
    const int64_t day_of_era = days - era * DAYS_PER_ERA;

    // Subtract the leap days so far, after which all years have 365 days. There is one every 4 years, but not every
    // 100, except every 400. Each divisor is the number of days before the first leap day that its rule is about.
    const int64_t leap_days = day_of_era / 1460 - day_of_era / 36524 + day_of_era / (DAYS_PER_ERA - 1);
    const int64_t year_of_era = (day_of_era - leap_days) / 365;
    const int64_t day_of_year = day_of_era - (365 * year_of_era + year_of_era / 4 - year_of_era / 100);

    const int64_t month_from_march = (5 * day_of_year + 2) / 153;
    const bool is_next_year = month_from_march >= 10;  // January and February belong to the next calendar year
    return {
        .year = era * 400 + year_of_era + is_next_year,
        .month = int(is_next_year ? month_from_march - 9 : month_from_march + 3),
        .day = int(day_of_year - days_before_month(month_from_march) + 1),
    };
}

std::string Date::text() const {
    const Civil date = civil();
    char text[40];
    std::snprintf(text, sizeof text, "%04lld-%02d-%02d", static_cast<long long>(date.year), date.month, date.day);
    return text;
}

std::optional<Date> Date::parse(std::string_view text) {
    if (text.size() != 10 || text[4] != '-' || text[7] != '-') return {};
    // Returns -1 if a character isn't a digit.
    const auto read_digits = [text](size_t start, size_t end) {
        int value = 0;
        for (size_t i = start; i < end; i++) {
            if (text[i] < '0' || text[i] > '9') return -1;
            value = value * 10 + (text[i] - '0');
        }
        return value;
    };
    const int year = read_digits(0, 4);
    const int month = read_digits(5, 7);
    const int day = read_digits(8, 10);
    if (year < 0 || month < 0 || day < 0) return {};
    return of(year < 100 ? year + 1900 : year, month, day);
}

int Date::weekday() const { return int(wrap_index(day + 3, 7)); }  // 1970-01-01 was a Thursday

}  // namespace tuft
