// The player's own day and hour, as the daily layer asks for them.
#pragma once
#include "platform/clock.h"
#include "rules/daily/day.h"

namespace tuft {

inline daily::Time real_time() {
    const double now = wall_ms();
    return {now, zone_minutes(now)};
}

}  // namespace tuft
