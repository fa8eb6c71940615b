// Drawing functions of the mini-game "basket_case": the laundry room, the hideouts in which the Fip can hide, the
// human, the Fip, and the display.
//
// All positions are in stage units. The stage is 400 wide and 760 high. Wide and tall screens also show the room beyond
// its edges.
#pragma once
#include "art/toys.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/basket_case/rules.h"
#include "games/common/hud_parts.h"

namespace tuft::basket_case {

inline constexpr double WALL_FOOT_Y = 432;  // y of the line between the wall and the floor
inline constexpr Colour WILLOW = "#EBC08A";

// ---- room.cpp ----

// Draws everything in the room that never moves. `view` is the visible area.
void draw_room(Ctx& c, const Rect& view);

// ---- machines.cpp ----

// Draws the washing machine and the dryer without their moving parts.
void draw_machines(Ctx& c);
// Draws the turning washing behind the doors, and the dryer's lamp and display.
void draw_drums(Ctx& c, const BasketRun& run);

// ---- washing.cpp ----

// Calls `draw` in the coordinates of a hideout. (0, 0) is the middle of the hideout's rim, and `draw` can assume a
// hideout of full size.
template <class F>
void in_hideout(Ctx& c, const BasketRun& run, const Hideout& hideout, F&& draw) {
    const auto kept = c.scoped_save();
    c.translate(hideout.x, hideout.rim_y);
    c.scale(run.hideout_scale);
    draw();
}
// Draw the parts of a hideout behind and in front of the Fip. Call them within in_hideout().
void draw_hideout_back(Ctx& c, const Hideout& hideout, double t);
void draw_hideout_front(Ctx& c, HideoutKind kind);
// Draws a cloth that covers the hidden Fip, and that moves with its breath. `height` is 0 to 1. Call it within
// in_hideout().
void draw_bump(Ctx& c, HideoutKind kind, double height, double t);
// Draws steam that rises from a warm hideout. Call it outside in_hideout().
void draw_steam(Ctx& c, const Hideout& hideout, double t);
// Draws a small icon of a hideout, for speech bubbles.
void draw_hideout_icon(Ctx& c, HideoutKind kind, Vec2 at, double size);
// Draws a crumpled piece of washing. `angle` is in radians.
void draw_cloth(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double angle = 0);
void draw_lying_sock(Ctx& c, Vec2 at, Colour wool, double angle = 0, double size = 1);

// ---- gaze.cpp ----

// Draws the human's gaze as a beam of light that falls on the floor.
void draw_gaze(Ctx& c, const BasketRun& run);
// Draws the light of the gaze on the hideouts, which stand in front of the beam.
void draw_gaze_on_hideouts(Ctx& c, const BasketRun& run);

// ---- human.cpp ----

// Returns where the human's feet are drawn. They are lower than Human::at while the human bends over a hideout.
Vec2 drawn_feet(const Human& human);
// Returns the human's current pose and expression, for drawing them.
HumanFigureOptions human_options(const BasketRun& run);
// Draws the washing that the human takes out of the dryer or off the airer. Call it before drawing the human, who has
// their back to the player and hides most of the washing.
void draw_gathered_washing(Ctx& c, const BasketRun& run);
// Draws the shirt that the human is folding.
void draw_folded_shirt(Ctx& c, const BasketRun& run);
// Draws the washing on its way from the human's arms to a hideout.
void draw_falling_washing(Ctx& c, const BasketRun& run);
void draw_human_bubble(Ctx& c, const BasketRun& run);

// ---- fip.cpp ----

// Draws the Fip in its hideout. `up` is how far it has come out of the washing, 0 to 1. Call it within
// in_hideout().
void draw_fip_in_hideout(Ctx& c, const BasketRun& run, double up);
// Draws the things in front of the Fip and its hideout: its tail, its hat, and the towel of the closing scene. Call it
// within in_hideout().
void draw_over_fip(Ctx& c, const BasketRun& run);
// Draws the paw that reaches for a sock. Call it outside in_hideout().
void draw_reaching_paw(Ctx& c, const BasketRun& run);
// Draws the Fip while it runs to another hideout.
void draw_dash(Ctx& c, const BasketRun& run);

// ---- display.cpp ----

// Draws the score, the clock, the quit button and the hints for the player.
void draw_display(Ctx& c, const BasketRun& run);
// Draws the card of the opening or of the end, if one is open.
void draw_cards(Ctx& c, const BasketRun& run);

}  // namespace tuft::basket_case
