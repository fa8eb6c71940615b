// How Vezazavo Vedu is drawn: in parts, each by what it shows. All in stage units, 400 wide and 800 high.
#pragma once
#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/vezazavo_vedu/rules.h"

namespace tuft::vezazavo_vedu {

inline constexpr Colour FRAME_WOOD = "#FBF1E6";

// drops.cpp: all that runs down the pane.
struct DropLook {
    enum Face : uint8_t { none, mine, rival, startled, gobbler } face = none;
    bool ears = false;
    bool round = false;      // without the tip that a running drop has
    double stretch = 0;      // of the tip, 0 to 0.9
    double squeeze = 1;      // so much wider and lower than at rest
    double mouth = 0;        // the gobbler's, 0 to 1
    double ring = 0;         // how strongly the player's own shines
    double t = 0;            // the clock of that
};
void paint_drop(Ctx& c, Vec2 at, double r, const DropLook& look = {});
void paint_drops(Ctx& c, const RaindropRun& run);
void paint_hints(Ctx& c, const RaindropRun& run);
void paint_marks(Ctx& c, const RaindropRun& run, Mark::Place place);

// garden.cpp: what lies behind the glass, a little out of focus, and the rain before it.
void paint_garden(Ctx& c);
void paint_rain(Ctx& c, const RaindropRun& run);
void paint_wind(Ctx& c, const Rect& within, double t, double push);  // −1 to 1: how hard it blows, and where to

// room.cpp: all around the glass. Nothing in it moves.
void paint_room(Ctx& c, const Rect& view, const Level& level);
void paint_bar(Ctx& c, const Bar& bar);

// fip.cpp: the Fip on the sill.
FipOptions fip_shown(const RaindropRun& run);

// display.cpp: the race at a glance, the countdown, the card at the end.
void paint_display(Ctx& c, const RaindropRun& run);
void paint_end(Ctx& c, const RaindropRun& run);

// lessons.cpp: the opening's pages, each a little film.
void paint_lessons(Ctx& c, const RaindropRun& run);

}  // namespace tuft::vezazavo_vedu
