// Functions that draw the parts of the mini-game "toes". All positions are in stage units, as in rules.h.
#pragma once
#include "figures/limbs.h"
#include "games/common/hud_parts.h"
#include "games/toes/rules.h"

namespace tuft::toes {

struct HumanColours {
    explicit HumanColours(const HumanLook& look) : skin(SKINS[look.skin]), top(TOPS[look.top_colour]) {}
    Colour skin, top;
};

// ---- targets.cpp: what comes out of the bed ----

// Draw the parts of the targets that the duvet covers, and those on top of the duvet. Draw the duvet between these two
// calls.
void draw_targets_below_duvet(Ctx& c, const ToesRun& run);
void draw_targets_on_duvet(Ctx& c, const ToesRun& run);

// ---- sleeper.cpp: the human in the bed ----

void draw_sleeper(Ctx& c, const ToesRun& run);
// Draws the speech bubble of a sleeper who mumbles or has just woken.
void draw_mumbling(Ctx& c, const ToesRun& run);
// Draws the human hugging the Fip, after the Fip has woken the human.
void draw_hug(Ctx& c, const ToesRun& run);
inline constexpr double HUG_BEGINS_AT = 0.9;  // seconds since the sleeper woke up

// ---- fip.cpp: the Fip at the foot of the bed ----

void draw_fip_by_bed(Ctx& c, const ToesRun& run);
void draw_paw(Ctx& c, Vec2 at, double size, const FipLook& look);
// Draws the paws that show where the Fip has patted or missed.
void draw_paw_prints(Ctx& c, const ToesRun& run);

// ---- display.cpp ----

void draw_display(Ctx& c, const ToesRun& run);
void draw_ending(Ctx& c, const ToesRun& run);

// ---- lessons.cpp ----

// Draws the pages of the opening.
void draw_lessons(Ctx& c, const ToesRun& run);

}  // namespace tuft::toes
