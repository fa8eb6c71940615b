// Drawing functions of the mini-game "rizeziva_viz". All positions are in stage units. The stage is 400 wide.
#pragma once
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/rizeziva_viz/rules.h"

namespace tuft::rizeziva_viz {

// ---- room.cpp: the parts of the room that never move. The human is drawn between the wall and the desk. ----

void draw_wall(Ctx& c, const Rect& view, const KeyboardRun& run);
// Draws the desk with everything on it, except for the keys and the text on the monitor.
void draw_desk(Ctx& c, const Rect& view, const KeyboardRun& run);

// ---- screen.cpp ----

// Draws the document on the monitor.
void draw_screen(Ctx& c, const KeyboardRun& run);
// Draws the current remark in a box on the monitor, for the mode "solo".
void draw_remark_on_screen(Ctx& c, const KeyboardRun& run);
// Returns the opacity of a remark, which fades in and out.
double remark_opacity(const Remark& remark);

// ---- keys.cpp ----

void draw_keys(Ctx& c, const KeyboardRun& run);
// Draws a small key for the icons of the opening. `glow` is from 0 to 1.
void draw_small_key(Ctx& c, Vec2 centre, std::string_view letter, double glow = 0);

// ---- figures.cpp ----

// Draws the human, without the arms that reach over the desk.
void draw_human(Ctx& c, const KeyboardRun& run);
// Draws the arms that type, or that catch the Fip in the closing scene.
void draw_reaching_arms(Ctx& c, const KeyboardRun& run);
void draw_fip_figure(Ctx& c, const KeyboardRun& run, FipFigure& figure, double since_drawn);
// Draws the arm that scratches the Fip's chin at the end. It is in front of the Fip.
void draw_scratching_arm(Ctx& c, const KeyboardRun& run);
// Returns the point above the human's head where its speech bubble is.
Vec2 above_human(const KeyboardRun& run);

// ---- display.cpp ----

void draw_display(Ctx& c, const KeyboardRun& run);
// Draws the opening and the end card.
void draw_cards(Ctx& c, const KeyboardRun& run);

// ---- the mug on the desk: room.cpp draws it, and screen.cpp draws its steam ----

inline Vec2 mug_foot(const Desk& desk) { return {376, desk.edge() + 62}; }
void draw_steam(Ctx& c, const Desk& desk, double t);

}  // namespace tuft::rizeziva_viz
