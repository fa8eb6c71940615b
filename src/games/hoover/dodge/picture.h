// How the human's hoovering is drawn, beside what both modes share.
#pragma once
#include "games/hoover/dodge/human.h"
#include "games/hoover/dodge/rules.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

// floor.cpp: where the machine goes and what it scares, and the toys.
void paint_sweep(Ctx& c, const DodgeRun& run);
void paint_quarries(Ctx& c, const DodgeRun& run);
void add_kept(DepthSorter& things, Ctx& c, const DodgeRun& run);

// figures.cpp
void paint_carried(Ctx& c, const FipOptions& fip, Toy toy);  // in the mouth of this Fip
void add_fip(DepthSorter& things, Ctx& c, const DodgeRun& run);
void add_sleeping_robot(DepthSorter& things, Ctx& c, double t);
Hoovering human_shown(const DodgeRun& run);

// display.cpp
void paint_dodge_display(Ctx& c, const DodgeRun& run);
void paint_dodge_hint(Ctx& c, const DodgeRun& run);

// lessons.cpp: the opening's films.
void paint_dodge_lesson(Ctx& c, const DodgeRun& run, Lesson lesson, double t);

}  // namespace tuft::hoover
