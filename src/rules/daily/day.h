// The daily layer's time and chance. Its days are real ones, by the player's own clock, and begin at four in the morning:
// whoever plays past midnight is still in the same day.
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
    int utc_offset = 0;  // minutes by which local clocks are ahead of UTC
};

Date day_of(Time time);
// "Monday 5 February"
std::string date_label(Date day);

// What chance decides about a day, or about a slot of presents: the same for one house, day and purpose, however often it is asked for.
Mulberry32 seeded_random(const Save& save, int64_t day, uint32_t purpose);

// One of a pool that isn't empty, with one draw.
template <class Pool>
auto& choose_item(Mulberry32& draw, Pool& pool) { return pool[size_t(draw() * double(std::size(pool)))]; }

}  // namespace tuft::daily
