// Drawing functions of the mini-game "standoff". All positions are in stage units. The stage is 400 wide and 760 high.
#pragma once
#include "canvas/ctx.h"
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/standoff/rules.h"

namespace tuft::standoff {

inline constexpr double HOUSE_RIGHT = 92;           // x at which the wall of the house ends
inline constexpr Rect WINDOW = {12, 258, 66, 104};  // the glass of the window from which the human calls

// ---- garden.cpp ----

// Draws everything in the garden that never moves, with the house.
void draw_garden(Ctx& c, const Rect& view);
// Draws the bush at the end of the fence. It is visible on wide screens only.
void draw_bush(Ctx& c);
// Draws the twinkling of the stars and of the lights on the fence.
void draw_twinkling(Ctx& c, const StareRun& run);

// ---- house.cpp ----

// Draws the house without the curtains of its window.
void draw_house(Ctx& c, const Rect& view);
HumanFigureOptions human_options(const StareRun& run);
// Draws the window's curtains, and the human while it calls.
void draw_window(Ctx& c, const StareRun& run, HumanFigure& human);

// ---- figures.cpp ----

// Return the current poses of the neighbour and the Fip.
FipOptions neighbour_options(const StareRun& run);
FipOptions fip_options(const StareRun& run);
// Draws the Fip, with its shadow during the leap onto the fence.
void draw_fip_figure(Ctx& c, const StareRun& run, FipFigure& figure);
// Draws a glow around the neighbour's head when it blinks slowly, or is about to.
void draw_blink_glow(Ctx& c, const StareRun& run);

// ---- distractions.cpp ----

// The layer of a distraction: behind the neighbour, behind the Fip, or in front of both.
enum class Depth : uint8_t { fence, lawn, front };
// Draws the current distraction, if it is at this depth. The human and the neighbour are drawn elsewhere.
void draw_distraction(Ctx& c, const StareRun& run, Depth depth);
// Draws a moth. `wing_width` is from 0 to 1, and changes as the moth beats its wings.
void draw_moth(Ctx& c, Vec2 at, double size, double wing_width);

// ---- display.cpp ----

void draw_display(Ctx& c, const StareRun& run);
// Draws the opening and the end card.
void draw_cards(Ctx& c, const StareRun& run);

}  // namespace tuft::standoff
