// How the human's hoovering is drawn, beside what both modes share.
#pragma once
#include "games/hoover/dodge/rules.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

// floor.cpp: where the machine goes and what it scares, and the toys.
void paint_sweep(Ctx& c, const DodgeRun& run);
void paint_quarries(Ctx& c, const DodgeRun& run);
void add_kept(ByDepth& things, Ctx& c, const DodgeRun& run);

// fip.cpp
void add_fip(ByDepth& things, Ctx& c, const DodgeRun& run);

// display.cpp
void paint_display(Ctx& c, const DodgeRun& run);
void paint_hint(Ctx& c, const DodgeRun& run);
void paint_cards(Ctx& c, const DodgeRun& run);

}  // namespace tuft::hoover
