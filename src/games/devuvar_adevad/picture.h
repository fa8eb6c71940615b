// Functions that draw the parts of the mini-game "devuvar_adevad". All positions are in stage units, as in rules.h.
#pragma once
#include "art/decor.h"
#include "games/common/hud_parts.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

// ---- room.cpp: the parts of the lounge that never move ----

// Draws the lounge without the sofa, the stool and the curtains of the middle window. `view` is the visible area, and
// `hud_top` the y at which the display at the top of the screen begins.
void draw_room(Ctx& c, const Rect& view, double hud_top);
// Draws the sofa and the stool, and the human's shadow on the floor.
void draw_furniture(Ctx& c);

// ---- curtains.cpp: the middle window's curtains, and the wind ----

// Draws the curtains. `wind` is from −1 (blows to the left) to 1 (to the right). `t` is the time in seconds; at 0, the
// curtains hang still.
void draw_curtains(Ctx& c, double wind, double t);
// Draws the gusts of wind that cross the room. Must only be called in levels with wind.
void draw_gusts(Ctx& c, const FeatherRun& run);
// Draws one gust, as a line that ends in a curl. The caller sets its colour and width.
void draw_gust(Ctx& c, Vec2 at);

// ---- toy.cpp ----

struct FeatherLook {
    double t = 0;     // time in seconds, for the flutter
    double seed = 0;  // phase of the flutter, in radians
    double size = 1;  // scale
    double glow = 0;  // brightness of the light around the feather, 0 to 1
};

// Draws a feather with three parts in these colours. `knot` is where the feather is tied to the string.
void draw_feather(Ctx& c, Vec2 knot, const std::array<Colour, 3>& colours, const FeatherLook& look);
// Draws the bell, which hangs down from `top`. `angle` is in radians, clockwise. `ring_glow` is the opacity of the
// sound waves, 0 to 1. The waves grow as they fade.
void draw_bell(Ctx& c, Vec2 top, double angle, double ring_glow);
// Draws the wand or the springy wire, and everything that hangs from it, except a feather that the Fip carries.
void draw_toy(Ctx& c, const FeatherRun& run);
// Draws the human's hand, which covers the lower end of the wand.
void draw_hand(Ctx& c, Colour skin);

// ---- fip.cpp ----

// Draws the Fip, and the feather that it carries or hangs on to. While the Fip crouches, also draws the power of its
// leap and, in the first levels, the leap's path.
void draw_fip_in_lounge(Ctx& c, const FeatherRun& run);

// ---- display.cpp ----

// Draws the parts of the display that rarely change, so that they can be cached: the feathers that are still to be
// caught, and the stars.
void draw_static_display(Ctx& c, const FeatherRun& run);
// Draws the other parts of the display: the caught feathers, the time that is left, and the buttons.
void draw_display(Ctx& c, const FeatherRun& run);
// Draws the hint that `run.tutorial` selects. Only the first level has hints.
void draw_hints(Ctx& c, const FeatherRun& run);
// Draws the opening's animations and the end card.
void draw_cards(Ctx& c, const FeatherRun& run);

}  // namespace tuft::devuvar_adevad
