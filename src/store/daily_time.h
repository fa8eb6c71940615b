#pragma once
#include "platform/clock.h"
#include "rules/daily/day.h"

namespace tuft {

// Returns the current time and the player's time zone, for the rules that depend on the day.
inline daily::Time daily_time_now() {
    const double now = wall_clock_ms();
    return {now, utc_offset_minutes(now)};
}

}  // namespace tuft
