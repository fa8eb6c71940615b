// How Deroruza is drawn: in parts, each by what it shows. All in stage units, 400 wide and 760 high.
#pragma once
#include "canvas/ctx.h"
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/standoff/rules.h"

namespace tuft::standoff {

inline constexpr double HOUSE = 92;                 // where its wall ends
inline constexpr Rect WINDOW = {12, 258, 66, 104};  // the glass of the house's window

// garden.cpp: all that doesn't move, as far as one sees; and the lights along the fence.
void paint_garden(Ctx& c, const Rect& view);
void paint_bush(Ctx& c);  // at the end of the fence, on wide screens
void paint_twinkles(Ctx& c, const StareRun& run);

// house.cpp: the house's wall beside the fence, and its window, from which the human calls.
void paint_house(Ctx& c, const Rect& view);
HumanFigureOptions human_shown(const StareRun& run);
void paint_window(Ctx& c, const StareRun& run, HumanFigure& human);

// figures.cpp
FipOptions neighbour_shown(const StareRun& run);
FipOptions fip_shown(const StareRun& run);
void paint_fip(Ctx& c, const StareRun& run, FipFigure& figure);
void paint_tell(Ctx& c, const StareRun& run);  // the glow around a slow blink

// visitors.cpp: what draws the eyes away: behind the neighbour, behind the Fip, or before both.
enum class Depth : uint8_t { fence, lawn, air };
void paint_visitor(Ctx& c, const StareRun& run, Depth depth);
void paint_moth(Ctx& c, Vec2 at, double size, double flap);

// display.cpp
void paint_display(Ctx& c, const StareRun& run);
void paint_cards(Ctx& c, const StareRun& run);

}  // namespace tuft::standoff
