// How the ride is drawn, beyond the lounge itself (hoover/picture.h).
#pragma once
#include "games/hoover/picture.h"
#include "games/hoover/ride/rules.h"

namespace tuft::hoover {

// floor.cpp: fluff, socks and toys, and the edge of open stairs.
void paint_ride_floor(Ctx& c, const RideRun& run);
void paint_toys_behind(Ctx& c, const RideRun& run);  // they show through the armchair, after it

// riders.cpp: the robots at their depth, with the Fip on one of them, or on its way back there.
void add_riders(DepthSorter& things, Ctx& c, const RideRun& run);
void paint_robots_word(Ctx& c, const RideRun& run);  // what it says to a mishap

// display.cpp
void paint_battery(Ctx& c, const Ride& ride, double t, double w);  // from its bolt on, around its middle line
void paint_ride_display(Ctx& c, const RideRun& run);
void paint_hinted_way(Ctx& c, const RideRun& run);  // on the floor, to the toy at which the hint's hand points
void paint_hint(Ctx& c, const RideRun& run);

// lessons.cpp: the opening's films.
void paint_ride_lesson(Ctx& c, const RideRun& run, Lesson lesson, double t);

}  // namespace tuft::hoover
