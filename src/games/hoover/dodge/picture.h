// The drawing of the mode "dodge". The lounge itself is drawn by the functions in hoover/picture.h.
#pragma once
#include "games/hoover/dodge/human.h"
#include "games/hoover/dodge/rules.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

// ---- floor.cpp ----
// Draws the hoover's next way as a dotted line, and the area in which it frightens the Fip.
void draw_hoover_way(Ctx& c, const DodgeRun& run);
// Draws the toys that aren't in the Fip's mouth or on a seat.
void draw_floor_toys(Ctx& c, const DodgeRun& run);
// Adds the toys that were saved on seats to the things that are drawn by depth.
void add_saved_toys(DepthSorter& things, Ctx& c, const DodgeRun& run);

// ---- figures.cpp ----
void add_fip(DepthSorter& things, Ctx& c, const DodgeRun& run);
// Draws a toy in the mouth of a Fip.
void draw_carried_toy(Ctx& c, const FipOptions& fip, ToyKind kind);
// Adds the robot hoover, which sleeps on its dock in this mode.
void add_sleeping_robot(DepthSorter& things, Ctx& c, double t);
// Returns the human's activity, for HooveringHuman.
Hoovering hoovering_now(const DodgeRun& run);

// ---- display.cpp ----
void draw_dodge_panel(Ctx& c, const DodgeRun& run);
// Draws the hand that shows where to tap in the first level.
void draw_tapping_hand(Ctx& c, const DodgeRun& run);

// ---- lessons.cpp ----
// Draws a moment of the film, a short animation, that explains a lesson. See draw_lessons().
void draw_dodge_lesson(Ctx& c, const DodgeRun& run, Lesson lesson, double t);

}  // namespace tuft::hoover
