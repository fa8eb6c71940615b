// Days of the calendar, counted from 1970-01-01 (day 0).
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

inline constexpr double MAX_DATE_MS = 8.64e15;  // Unix milliseconds; times beyond it have no date

struct Date {
    int64_t day = 0;

    struct Civil {
        int64_t year;
        int month, day;  // from 1
    };
    Civil civil() const;
    // Months and days beyond their range run into the next or the last one: the 30th of February is the 1st or 2nd of March.
    static Date of(int64_t year, int64_t month, int64_t day);

    // "2024-02-05"
    std::string text() const;
    // Reads such a text; anything of another form is nothing. Years before 0100 are taken as 1900 to 1999.
    static std::optional<Date> parse(std::string_view text);

    int weekday() const;  // 0 is Monday

    auto operator<=>(const Date&) const = default;
};

}  // namespace tuft
