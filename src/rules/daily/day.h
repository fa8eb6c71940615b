// The days and random numbers that the daily rules use. These are real days, by the clock of the player's phone. A day
// begins at four in the morning, so that a game after midnight still belongs to the day before.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "base/date.h"
#include "base/random.h"
#include "rules/save.h"

namespace tuft::daily {

struct Time {
    double now = 0;      // real time in Unix milliseconds
    int utc_offset = 0;  // minutes by which the player's clock is ahead of UTC
};

Date day_of(Time time);
// Returns the date in words, such as "Monday 5 February".
std::string date_label(Date day);

// Returns a random generator for one day and one purpose. The same house, day and purpose always give the same numbers,
// so that a choice stays the same all day. `purpose` is a number that no other caller uses. `day` can also be the
// number of another period, such as three hours.
Mulberry32 seeded_random(const Save& save, int64_t day, uint32_t purpose);

// Returns a random item of a list or array, which must not be empty. Draws one random number.
template <class Items>
auto& choose_item(Mulberry32& random, Items& items) { return items[size_t(random() * double(std::size(items)))]; }

}  // namespace tuft::daily
