// Functions that draw the parts of the mini-game "drip". All positions are in stage units, as in rules.h.
#pragma once
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/drip/rules.h"

namespace tuft::drip {

inline constexpr Colour DEEP_WATER = "#4FA3D1", TONGUE_PINK = "#F48FAA", STEEL = "#D8D0DE";
inline constexpr Colour FOAM = "rgba(220,244,255,.9)";  // foam where the gush lands

inline void draw_drop(Ctx& c, Vec2 at, double r, double stretch = 1) { water_drop(c, at, r, WATER, stretch); }

// ---- tap.cpp ----

// Draws a white star that twinkles on water. `t` is in seconds. Glints at different x twinkle at different times.
void draw_glint(Ctx& c, Vec2 at, double size, double t);
void draw_soap_bubble(Ctx& c, Vec2 at, double r, double t);
// Draws the spout with its lever and the drop that hangs from it.
void draw_tap(Ctx& c, const DripRun& run);
// Draws the water while the tap is on. Before that, draws a warning at the place where the water will come down.
void draw_gush(Ctx& c, const DripRun& run);
// Returns where the knob of the tap's lever is. The human holds it to turn the tap on.
Vec2 lever_knob(const DripRun& run);

// ---- kitchen.cpp: what doesn't move. `view` is the visible area. ----

// Draws the room behind the Fip, with the sink.
void draw_kitchen(Ctx& c, const Rect& view);
// Draws the sink's rim and the cabinet below it. They cover the foot of the gush.
void draw_rim_and_cabinet(Ctx& c, const Rect& view, bool is_soapy);

// ---- fip.cpp ----

void draw_fip_on_rim(Ctx& c, const DripRun& run);

// ---- human.cpp ----

// Draws the human, who turns the tap on, and gives the Fip a bowl of water after a lost level. A narrow screen only
// shows the human's arm. `dt` is the time since the last frame, in seconds.
void draw_human(Ctx& c, const DripRun& run, HumanFigure& human, double dt);
// Draws the bowl of water that the human brings after a lost level.
void draw_water_bowl(Ctx& c, const DripRun& run);

// ---- display.cpp ----

// Draws the thirst bar, the time that is left, and the stars.
void draw_display(Ctx& c, const DripRun& run);
// Returns the point of the thirst bar to which caught drops fly.
Vec2 thirst_bar_end(const DripRun& run);
// Draws the opening card and the end card.
void draw_cards(Ctx& c, const DripRun& run);
// Draws marks where drops will come down, and hints for beginners.
void draw_hints(Ctx& c, const DripRun& run);

}  // namespace tuft::drip
