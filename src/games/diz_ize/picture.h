// How Diz Ize is drawn: in parts, each by what it shows. All in stage units, 400 wide and 760 high.
#pragma once
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

inline constexpr double WALL_FOOT_Y = 440;

// room.cpp: the lounge, seen from a little above. Nothing in it moves.
void paint_room(Ctx& c, const Rect& view, double hud_top);

// table.cpp: in two parts, so that dot and Fip can be below it and behind it.
void paint_below_table(Ctx& c);
void paint_table(Ctx& c, double t, double alpha);

// dot.cpp: the dot with its trail, its twin from the mirror, and the light in the human's hand.
struct DotLook {
    double alpha = 1, size = 1;
    double flat = 1;  // its height; lower on the floor than on a wall
    bool twin = false;
};
void paint_dot(Ctx& c, Vec2 at, const DotLook& look = {});
void paint_dots(Ctx& c, const DotRun& run, bool below_table);
void paint_pointer(Ctx& c, const DotRun& run);
// What the human throws, and what it thinks of the treat.
void paint_thrown(Ctx& c, const DotRun& run);

// fip.cpp
FipOptions fip_shown(const DotRun& run);
void paint_fip(Ctx& c, const DotRun& run, FipFigure& figure);

// display.cpp: the display, the opening's little films, the first level's tutorial.
void paint_display(Ctx& c, const DotRun& run);
void paint_tutorial(Ctx& c, const DotRun& run);
void paint_cards(Ctx& c, const DotRun& run);

}  // namespace tuft::diz_ize
