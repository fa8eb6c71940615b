// The human goes shopping and brings treats home, also while nobody plays.
#pragma once
#include "rules/world/human_day.h"

namespace tuft {

inline constexpr int TREATS_PER_TRIP = 3;
inline constexpr int TREAT_CAP = 9;  // trips fill the jar up to here
inline constexpr int TRIP_CAP = 3;   // more trips aren't looked for

// Trips that ended after t0 and by t1.
int shopping_trips_between(double t0, double t1, const Save& save, int cap = TRIP_CAP);
int treats_after(int treats, double t0, double t1, const Save& save);

// Brings the world up to date: treats from the trips since the last time, and an end to calls that are over. Answers the treats gained.
int update_world(Save& save, double now);

}  // namespace tuft
