// The drawing of the mode "rodeo". The lounge itself is drawn by the functions in hoover/picture.h.
#pragma once
#include "games/hoover/picture.h"
#include "games/hoover/ride/rules.h"

namespace tuft::hoover {

// ---- floor.cpp ----
// Draws dust, socks and toys, and a warning glow at the edge of open stairs.
void draw_ride_floor(Ctx& c, const RideRun& run);
// Draws the toys behind the armchair once more, half transparent, so that the player can see them. Call this after
// drawing the furniture.
void draw_toys_behind_armchair(Ctx& c, const RideRun& run);

// ---- riders.cpp ----
// Adds the robots and the Fip to the things that are drawn by depth.
void add_riders(DepthSorter& things, Ctx& c, const RideRun& run);
// Draws a speech bubble in which the robot comments on a mishap, or shows that its battery is empty.
void draw_robot_speech(Ctx& c, const RideRun& run);

// ---- display.cpp ----
// Draws a battery with a lightning bolt on its left. It reaches from x = 0 to `w`, and is vertically centred on y = 0.
void draw_battery(Ctx& c, const Ride& ride, double t, double w);
void draw_ride_panel(Ctx& c, const RideRun& run);
// Draw the hint of the first level: a dashed line on the floor to a toy, and a hand that holds a finger there.
void draw_hinted_way(Ctx& c, const RideRun& run);
void draw_hinting_hand(Ctx& c, const RideRun& run);

// ---- lessons.cpp ----
// Draws a moment of the film, a short animation, that explains a lesson. See draw_lessons().
void draw_ride_lesson(Ctx& c, const RideRun& run, Lesson lesson, double t);

}  // namespace tuft::hoover
