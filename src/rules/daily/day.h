// Days and random numbers of the daily rules. They use real days, by the clock of the player's phone. A day begins at
// four in the morning, so that somebody who plays past midnight is still in the same day.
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
// Returns a date in words, such as "Monday 5 February".
std::string date_label(Date day);

// Returns a generator whose numbers depend only on the house, the day and the purpose, so that everything decided with
// them stays the same all day. Each use has a purpose number of its own. Instead of a day, it can also be for another
// period.
Mulberry32 seeded_random(const Save& save, int64_t day, uint32_t purpose);

// Returns a random item of a list or array, which must not be empty. Draws one number.
template <class Items>
auto& choose_item(Mulberry32& random, Items& items) { return items[size_t(random() * double(std::size(items)))]; }

}  // namespace tuft::daily
