// How Devuvar Adevad is drawn: in parts, each by what it shows. All in stage units, 400 wide and 640 high.
#pragma once
#include <span>

#include "art/decor.h"
#include "games/common/hud_parts.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

// room.cpp: the lounge with its sofa and stool. Nothing in it moves.
void draw_room(Ctx& c, const Rect& view, double hud_top);
void draw_furniture(Ctx& c);

// curtains.cpp: they hang still, or blow in the draught with signs of the wind.
void draw_curtains(Ctx& c, double blow, double flutter_t);
void draw_gusts(Ctx& c, const FeatherRun& run);
void draw_gust(Ctx& c, Vec2 at);

// toy.cpp: wand or spring, strings, bell and feathers; the hand that holds the wand.
void draw_feather(Ctx& c, Vec2 knot, const std::array<Colour, 3>& colours, double t, double seed = 0, double size = 1, double glow_alpha = 0);
void draw_bell(Ctx& c, Vec2 crown, double turned, double ring);
void draw_toy(Ctx& c, const FeatherRun& run);
void draw_hand(Ctx& c, Colour skin);

// fip.cpp: the Fip in all it does, with the signs of its crouch.
void draw_fip(Ctx& c, const FeatherRun& run);

// display.cpp: the display, the opening's little films, the first level's hints.
void draw_static_display(Ctx& c, const FeatherRun& run);  // what changes only with a catch or a miss
void draw_display(Ctx& c, const FeatherRun& run);
void draw_hints(Ctx& c, const FeatherRun& run);
void draw_cards(Ctx& c, const FeatherRun& run);

}  // namespace tuft::devuvar_adevad
