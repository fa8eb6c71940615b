#pragma once
#include "platform/clock.h"
#include "rules/daily/day.h"

namespace tuft {

// Returns the current time in the player's time zone. The rules for daily presents, wishes and streaks need it.
inline daily::Time daily_time_now() {
    const double now = wall_clock_ms();
    return {now, utc_offset_minutes(now)};
}

}  // namespace tuft
