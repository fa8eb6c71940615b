// Functions that draw the parts of the mini-game "vezazavo_vedu". All positions are in stage units, as in rules.h.
#pragma once
#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/vezazavo_vedu/rules.h"

namespace tuft::vezazavo_vedu {

inline constexpr Colour FRAME_WOOD = "#FBF1E6";  // the window frame and the glazing bars

// ---- drops.cpp: everything on the pane ----

struct DropLook {
    enum Face : uint8_t { none, own, rival, startled, gobbler } face = none;
    bool has_ears = false;
    bool is_round = false;   // whether the drop is a circle, without the pointed tip
    double stretch = 0;      // additional length of the tip, relative to the radius, 0 to 0.9
    double squeeze = 1;      // factor for the drop's width; the height is divided by the same factor
    double mouth_open = 0;   // how far the gobbler's mouth is open, 0 to 1
    double glow = 0;         // strength of the light and the ring around the drop, 0 to 1
    double t = 0;            // seconds, for the ring that pulses
};
void draw_drop(Ctx& c, Vec2 at, double r, const DropLook& look = {});
void draw_drops(Ctx& c, const RaindropRun& run);
// Draws the marks of one layer.
void draw_marks(Ctx& c, const RaindropRun& run, Mark::Layer layer);
// Draws rings around the drops that can be picked, and a hand that shows beginners what to do.
void draw_hints(Ctx& c, const RaindropRun& run);

// ---- garden.cpp: the view through the window ----

void draw_garden(Ctx& c);
void draw_rain(Ctx& c, const RaindropRun& run);
// Draws wavy lines that fly through an area. `push` is the strength of the wind, −1 to 1; above 0, it blows to the
// right. `t` is in seconds.
void draw_wind(Ctx& c, const Rect& area, double t, double push);

// ---- room.cpp ----

// Draws everything around the pane. Nothing in it moves. `view` is the visible area.
void draw_room(Ctx& c, const Rect& view, const Level& level);

// ---- fip.cpp ----

// Returns how the Fip on the sill looks now.
FipOptions fip_on_sill(const RaindropRun& run);

// ---- display.cpp ----

// Draws the progress of the racers, the place of the player's drop, and the countdown.
void draw_display(Ctx& c, const RaindropRun& run);
void draw_end_card(Ctx& c, const RaindropRun& run);

// ---- lessons.cpp ----

// Draws the pages of the opening. Each shows a short animation.
void draw_lessons(Ctx& c, const RaindropRun& run);

}  // namespace tuft::vezazavo_vedu
