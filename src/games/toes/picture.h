// How Rezu is drawn: in parts, each by what it shows. All in stage units, 400 wide and 640 high.
#pragma once
#include "figures/limbs.h"
#include "games/common/hud_parts.h"
#include "games/toes/rules.h"

namespace tuft::toes {

struct HumanColours {
    explicit HumanColours(const HumanLook& look) : skin(SKINS[look.skin]), top(TOPS[look.top_colour]) {}
    Colour skin, top;
};

// targets.cpp: what comes out of the bed. What still is, or is half, below the duvet is drawn before it; the rest afterwards.
void paint_below_duvet(Ctx& c, const ToesRun& run);
void paint_on_duvet(Ctx& c, const ToesRun& run);

// sleeper.cpp: the human in its bed.
void paint_sleeper(Ctx& c, const ToesRun& run);
void paint_mumble(Ctx& c, const ToesRun& run);
void paint_cuddle(Ctx& c, const ToesRun& run);

// fip.cpp: the Fip at the foot of the bed, and its prints.
void paint_fip(Ctx& c, const ToesRun& run);
void paint_paw(Ctx& c, Vec2 at, double size, const FipLook& look);
void paint_prints(Ctx& c, const ToesRun& run);

// display.cpp
void paint_display(Ctx& c, const ToesRun& run);
void paint_end(Ctx& c, const ToesRun& run);

// lessons.cpp: the opening's pages, each a little film.
void paint_lessons(Ctx& c, const ToesRun& run);

}  // namespace tuft::toes
