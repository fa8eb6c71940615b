// The player's own day and hour, as the daily layer asks for them.
#pragma once
#include "platform/clock.h"
#include "rules/daily/day.h"

namespace tuft {

inline daily::Time daily_time_now() {
    const double now = wall_ms();
    return {now, utc_offset_minutes(now)};
}

}  // namespace tuft
