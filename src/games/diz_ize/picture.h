// Drawing functions of the mini-game "diz_ize". All positions are in stage units. The stage is 400 wide and 760 high.
#pragma once
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

// ---- room.cpp ----

// Draws the room with everything that never moves, except the table.
void draw_room(Ctx& c, const Rect& view, double hud_top);

// ---- table.cpp ----

// Draws the shadow below the table.
void draw_table_shadow(Ctx& c);
// Draws the table without its shadow. `t` is in seconds, for the steam above the mug.
void draw_table(Ctx& c, double t, double alpha);

// ---- dot.cpp ----

struct DotLook {
    double alpha = 1, size = 1;
    double flatness = 1;   // height of the dot, compared with its width; below 1 on the floor
    bool is_twin = false;  // the twin is pink, the dot is red
};
void draw_dot(Ctx& c, Vec2 at, const DotLook& look = {});
// The dots are drawn in two layers, because the table covers a dot that is below it.
enum class DotLayer : bool {
    above_table,  // the dot unless it is below the table, its trail, and the twin; drawn after the table
    below_table,  // only the dot, if it is below the table; drawn before the table
};
void draw_dots(Ctx& c, const DotRun& run, DotLayer layer);
// Draws the pointer, and the human's hand that holds it.
void draw_pointer(Ctx& c, const DotRun& run);
// Draws the treat, the speech bubble in which the human offers it, and the toy mouse until the Fip has it.
void draw_thrown_things(Ctx& c, const DotRun& run);

// ---- fip.cpp ----

// Returns how the Fip looks at this moment.
FipOptions fip_options(const DotRun& run);
// Draws the Fip, with its shadow in the air and with its toy mouse.
void draw_fip_figure(Ctx& c, const DotRun& run, FipFigure& figure);

// ---- display.cpp ----

void draw_display(Ctx& c, const DotRun& run);
// Draws a hand that taps the dot, until the player has tapped for the first time.
void draw_tutorial(Ctx& c, const DotRun& run);
// Draws the opening and the end card.
void draw_cards(Ctx& c, const DotRun& run);

}  // namespace tuft::diz_ize
