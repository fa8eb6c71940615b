// How Deradodo Vadavod is drawn: the house in pieces that stand still, and over them what moves. All in stage units, with x along the hall.
#pragma once
#include "art/decor.h"
#include "art/light.h"
#include "art/materials.h"
#include "canvas/ctx.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

inline constexpr Colour NIGHT = "#4B3E6E", LAMPLIGHT = "#FFD282", MOONLIGHT = "#C8D2FF", MOON = "#FFF1C9";
constexpr Colour by_night(Colour colour, double k = 0.3) { return mix(colour, NIGHT, k); }
// Covers what was painted in the colours of the day.
inline void fall_of_night(Ctx& c, const Rect& area, double k = 0.3) {
    c.fillStyle = NIGHT.with_alpha(float(k));
    c.fillRect(area.x, area.y, area.w, area.h);
}

inline constexpr double BEYOND = 700;  // so much farther go the walls of the first and last room, for the widest screens

// ---- what stands still; each paints what can be seen of it in a part of the house, and may go beyond

void paint_hall(Ctx& c, const NightRun& run, const Rect& part);
void paint_upstairs(Ctx& c, const NightRun& run, const Rect& part);  // and the sky over the roof
void paint_foreground(Ctx& c, const NightRun& run);                  // in stage units; it passes faster than the hall
void paint_bedside_shade(Ctx& c, Vec2 top, Colour colour);           // of the human's lamp, which it lights when it wakes
// decor.cpp: first the thing, then the light that it gives.
void paint_decor(Ctx& c, const Decor& decor);
void light_decor(Ctx& c, const Decor& decor);
void paint_nightlight(Ctx& c, Vec2 at);
struct Pane {
    Rect glass;
    double arch = 4;  // radius of its upper corners
    int stars = 5;
};
void paint_pane(Ctx& c, const Pane& pane);

// ---- things.cpp: what lies in the way

void paint_thing(Ctx& c, const Thing& thing, double t);
void paint_treat(Ctx& c, const Treat& treat, double t);

// ---- figures.cpp

void paint_z(Ctx& c, Vec2 at, double size, double alpha);
void paint_head(Ctx& c, const NightRun& run, Vec2 at, double r);  // the human's, as it lies or wakes; r: half the face's width
double breath_of(const NightRun& run);               // how high its duvet rises
void paint_human(Ctx& c, const NightRun& run);       // in bed, upstairs
void paint_quiet_zone(Ctx& c, const NightRun& run);  // below it: here noise is heard best
FipOptions fip_shown(const NightRun& run);
void paint_fip(Ctx& c, const NightRun& run, FipFigure& figure);
void paint_rings(Ctx& c, const NightRun& run);

// ---- display.cpp, in stage units

void paint_display(Ctx& c, const NightRun& run);
void paint_tutorial(Ctx& c, const NightRun& run);
void paint_cards(Ctx& c, const NightRun& run);

}  // namespace tuft::deradodo_vadavod
