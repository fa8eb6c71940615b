// How Divive Dizi is drawn: in parts, each by what it shows. All in stage units, 400 wide and 760 high.
#pragma once
#include "art/toys.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/basket_case/rules.h"
#include "games/common/hud_parts.h"

namespace tuft::basket_case {

inline constexpr double WALL_FOOT_Y = 432;  // where it meets the wall
inline constexpr Colour WILLOW = "#EBC08A";

// room.cpp: wall, window and floor as far as one sees, and what stands along them. Nothing in it moves.
void paint_room(Ctx& c, const Rect& view);

// machines.cpp: washer and dryer.
void paint_machines(Ctx& c);
void paint_drums(Ctx& c, const BasketRun& run);

// spots.cpp. Inside `in_spot` the middle of the rim is (0, 0), and all is drawn for a spot of full size.
template <class F>
void in_spot(Ctx& c, const BasketRun& run, const Spot& spot, F&& paint) {
    const auto kept = c.scoped_save();
    c.translate(spot.x, spot.rim);
    c.scale(run.spot_size);
    paint();
}
void paint_spot_back(Ctx& c, const Spot& spot, double t);
void paint_spot_front(Ctx& c, SpotKind kind);
void paint_bump(Ctx& c, SpotKind kind, double up, double t);  // who hides under the washing; it breathes
void paint_steam(Ctx& c, const Spot& spot, double t);
void spot_sign(Ctx& c, SpotKind kind, Vec2 at, double size);
void cloth(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double turned = 0);  // a crumpled piece of washing
void lying_sock(Ctx& c, Vec2 at, Colour wool, double turned = 0, double size = 1);

// gaze.cpp: what the human sees, as light on the floor.
void paint_gaze(Ctx& c, const BasketRun& run);
void paint_gaze_on_spots(Ctx& c, const BasketRun& run);  // and on what stands there

// human.cpp
Vec2 human_at(const Human& human);  // lower while it bows
HumanFigureOptions human_shown(const BasketRun& run);
void paint_gathering(Ctx& c, const BasketRun& run);  // before the human, who hides most of it
void paint_folding(Ctx& c, const BasketRun& run);
void paint_falling_washing(Ctx& c, const BasketRun& run);
void paint_bubble(Ctx& c, const BasketRun& run);

// fip.cpp. `up`: how far it is out of the washing, 0 to 1.
void paint_fip(Ctx& c, const BasketRun& run, double up);  // in its spot, and in that spot's frame
void paint_over_fip(Ctx& c, const BasketRun& run);        // the same: tail, hat, towel
void paint_reaching_paw(Ctx& c, const BasketRun& run);
void paint_dash(Ctx& c, const BasketRun& run);

// display.cpp
void paint_display(Ctx& c, const BasketRun& run);
void paint_cards(Ctx& c, const BasketRun& run);

}  // namespace tuft::basket_case
