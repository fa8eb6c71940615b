// Calendar dates, without a time of day or a time zone.
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

// The latest time that the game accepts, in milliseconds since 1970-01-01.
inline constexpr double MAX_DATE_MS = 8.64e15;

struct Date {
    int64_t day = 0;  // days since 1970-01-01, negative before

    struct Civil {
        int64_t year;
        int month, day;  // both begin at 1
    };
    // Returns the year, month and day of this date.
    Civil civil() const;
    // Returns the date of a year, month and day. Values outside the calendar carry over: February 30 is March 1 or 2.
    static Date of(int64_t year, int64_t month, int64_t day);

    // Returns the date as "2024-02-05".
    std::string text() const;
    // Reads "2024-02-05". Returns nullopt for any other form. The years 0000 to 0099 are read as 1900 to 1999. Months
    // and days outside the calendar carry over, as in `of`.
    static std::optional<Date> parse(std::string_view text);

    int weekday() const;  // 0 is Monday

    auto operator<=>(const Date&) const = default;
};

}  // namespace tuft
