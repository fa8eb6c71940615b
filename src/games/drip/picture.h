// How Diri is drawn: in parts, each by what it shows. All in stage units, 400 wide and 640 high.
#pragma once
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/drip/rules.h"

namespace tuft::drip {

inline constexpr Colour WATER_DEEP = "#4FA3D1", TONGUE_PINK = "#F48FAA";

inline void paint_drop(Ctx& c, Vec2 at, double r, double stretch = 1) { water_drop(c, at, r, WATER, stretch); }
// A spark of light on water, twinkling by the clock t; `at` sets its rhythm apart from others.
void paint_glint(Ctx& c, Vec2 at, double size, double t);
void paint_bubble(Ctx& c, Vec2 at, double r, double t);

// kitchen.cpp: what doesn't move. The room behind the Fip and, over the water's foot, the rim with all that lies below it.
void paint_kitchen(Ctx& c, const Rect& view);
void paint_rim(Ctx& c, const Rect& view, bool soapy);

// tap.cpp: the spout with its lever, and the gush.
void paint_tap(Ctx& c, const DripRun& run);
void paint_stream(Ctx& c, const DripRun& run);
Vec2 knob(const DripRun& run);  // the lever's

// fip.cpp: the Fip with its tongue.
void paint_fip(Ctx& c, const DripRun& run);

// human.cpp: the human, who turns the tap on, and pushes a bowl of water to whoever has lost. Where the screen is narrow, its arm is seen.
void paint_bowl(Ctx& c, const DripRun& run);
void paint_human(Ctx& c, const DripRun& run, HumanFigure& human, double dt);

// display.cpp: thirst bar, time and stars, the lessons of the opening card, hints in play.
void paint_display(Ctx& c, const DripRun& run);
void paint_cards(Ctx& c, const DripRun& run);
void paint_hints(Ctx& c, const DripRun& run);
Vec2 bar_end(const DripRun& run);  // where caught drops land

}  // namespace tuft::drip
