// How Rizeziva Viz is drawn: in parts, each by what it shows. All in stage units, 400 wide; the desk says how high things stand.
#pragma once
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/rizeziva_viz/rules.h"

namespace tuft::rizeziva_viz {

// room.cpp: the study, in two parts, so that the human can sit between them. Nothing in them moves.
void paint_wall(Ctx& c, const Rect& view, const KeyboardRun& run);
void paint_desk(Ctx& c, const Rect& view, const KeyboardRun& run);

// screen.cpp: what the human writes, the Fip's remarks over it where it is alone, and the steam of the mug.
void paint_screen(Ctx& c, const KeyboardRun& run);
void paint_remark_on_screen(Ctx& c, const KeyboardRun& run);
void paint_steam(Ctx& c, const Desk& desk, double t);
inline Vec2 mug_on(const Desk& desk) { return {376, desk.edge() + 62}; }

// keys.cpp
void paint_keys(Ctx& c, const KeyboardRun& run);
// A small one around a point, with its letter; lit from 0 to 1.
void paint_small_key(Ctx& c, Vec2 at, std::string_view letter, double lit = 0);

// figures.cpp
void paint_human(Ctx& c, const KeyboardRun& run);
void paint_hands(Ctx& c, const KeyboardRun& run);  // those that reach over the desk
void paint_fip(Ctx& c, const KeyboardRun& run, FipFigure& figure, double since_drawn);
void paint_scratching_hand(Ctx& c, const KeyboardRun& run);
Vec2 above_head(const KeyboardRun& run);           // the human's, for what it says

// display.cpp: the display and the cards. Without a word, but for the end card's title.
void paint_display(Ctx& c, const KeyboardRun& run);
void paint_cards(Ctx& c, const KeyboardRun& run);

}  // namespace tuft::rizeziva_viz
