// The human's shopping trips, which bring treats, even while the game is closed.
#pragma once
#include "rules/world/human_day.h"

namespace tuft {

inline constexpr int TREATS_PER_TRIP = 3;
inline constexpr int TREATS_IN_FULL_JAR = 9;  // shopping trips don't add treats beyond this number
inline constexpr int TRIP_CAP = 3;            // number of trips that fill an empty treat jar

// Returns how many shopping trips ended after `t0`, but not after `t1`. Both are real times in Unix milliseconds. Stops
// counting at `cap`.
int shopping_trips_between(double t0, double t1, const Save& save, int cap = TRIP_CAP);
// Returns how many treats are in the jar at `t1` if there were `treats` at `t0` and the Fip has eaten none since.
int treats_after(int treats, double t0, double t1, const Save& save);

// Adds the treats that the human has brought from shopping trips since the last call. Also removes a meow call that is
// over: see MeowCall. Returns the number of new treats.
int update_world(Save& save, double now);

}  // namespace tuft
