// Functions that draw the parts of the game "devuvar_adevad". All positions are in stage units, as in rules.h.
#pragma once
#include "art/decor.h"
#include "games/common/hud_parts.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

// ---- room.cpp: the lounge. Nothing in it moves. ----

// Draws the walls, the floor and what is in front of them, without the curtains of the middle window. `view` is the
// visible area, and `hud_top` the upper end of the display.
void draw_room(Ctx& c, const Rect& view, double hud_top);
// Draws the sofa, the stool and the human's shadow.
void draw_furniture(Ctx& c);

// ---- curtains.cpp: the middle window's curtains, and the wind ----

// Draws the curtains. `wind` is from −1 (blows to the left) to 1. `t` is in seconds, and 0 if the curtains hang still.
void draw_curtains(Ctx& c, double wind, double t);
// Draws the gusts that cross the room. Only for levels with wind.
void draw_gusts(Ctx& c, const FeatherRun& run);
// Draws one gust, as a line that ends in a curl. The caller sets its colour and width.
void draw_gust(Ctx& c, Vec2 at);

// ---- toy.cpp ----

struct FeatherLook {
    double t = 0;     // in seconds; makes the feather flutter
    double seed = 0;  // phase of the flutter, in radians
    double size = 1;  // scale
    double glow = 0;  // brightness of the light around it, 0 to 1
};

// Draws a feather of three colours. `knot` is where it is tied to the string.
void draw_feather(Ctx& c, Vec2 knot, const std::array<Colour, 3>& colours, const FeatherLook& look);
// Draws the bell below its upper end `top`. `angle` is in radians, clockwise. `ring_glow` is the opacity of the sound
// waves, 0 to 1; they grow while it falls.
void draw_bell(Ctx& c, Vec2 top, double angle, double ring_glow);
// Draws the wand or the springy wire, and everything that hangs from it, except a feather that the Fip carries.
void draw_toy(Ctx& c, const FeatherRun& run);
// Draws the human's hand, in front of the wand.
void draw_hand(Ctx& c, Colour skin);

// ---- fip.cpp ----

// Draws the Fip with the feather that it holds. While it crouches, also draws the power and the path of its leap.
void draw_fip_in_lounge(Ctx& c, const FeatherRun& run);

// ---- display.cpp ----

// Draws the part of the display that only changes with a catch, a miss or a full ride, so that it can be cached.
void draw_static_display(Ctx& c, const FeatherRun& run);
// Draws the rest of the display: the caught feathers, the time that is left, and the buttons.
void draw_display(Ctx& c, const FeatherRun& run);
// Draws the first level's hint, see Tutorial.
void draw_hints(Ctx& c, const FeatherRun& run);
// Draws the opening's animations and the end card.
void draw_cards(Ctx& c, const FeatherRun& run);

}  // namespace tuft::devuvar_adevad
