// Drawing functions of the mini-game "deradodo_vadavod". All positions are in stage units, with x along the hall as in
// hall.h. The caller scrolls the context to the camera, except for the foreground, the display, the tutorial and the
// cards.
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

// Returns how a colour looks at night. `darkness` is from 0 (as by day) to 1.
constexpr Colour by_night(Colour colour, double darkness = 0.3) { return mix(colour, NIGHT, darkness); }
// Darkens everything that was drawn in this area before. Draw things that shine afterwards.
inline void darken(Ctx& c, const Rect& area, double darkness = 0.3) {
    c.fillStyle = NIGHT.with_alpha(float(darkness));
    c.fillRect(area.x, area.y, area.w, area.h);
}

// The first and the last room are wider by this much, to fill the widest screens.
inline constexpr double OUTER_ROOM_EXTRA_WIDTH = 700;

// ---- hall.cpp ----

// Draws everything in the hall that never moves. `part` is the part of the house that is needed; the drawing may be
// larger.
void draw_hall(Ctx& c, const NightRun& run, const Rect& part);
// Draws dark shapes near the viewer, which pass by faster than the hall.
void draw_foreground(Ctx& c, const NightRun& run);

// ---- upstairs.cpp ----

// Draws the rooms above the hall, the roof and the sky. `part` is as for draw_hall().
void draw_upstairs(Ctx& c, const NightRun& run, const Rect& part);
// Draws the shade of the lamp beside the human's bed. `top` is the middle of its upper edge.
void draw_bedside_lampshade(Ctx& c, Vec2 top, Colour colour);

// ---- decor.cpp ----

// Draws decoration without its light.
void draw_decor(Ctx& c, const Decor& decor);
// Draws the parts of decoration that shine, after the hall was darkened.
void draw_decor_light(Ctx& c, const Decor& decor);
void draw_nightlight(Ctx& c, Vec2 at);
// The night sky behind a window.
struct NightSky {
    Rect glass;
    double corner_radius = 4;  // radius of the glass's two upper corners
    int stars = 5;
};
void draw_night_sky(Ctx& c, const NightSky& sky);

// ---- things.cpp ----

// Draws an obstacle. `t` is in seconds and moves coats and the marks below creaky boards.
void draw_thing(Ctx& c, const Thing& thing, double t);
void draw_floating_biscuit(Ctx& c, const FloatingBiscuit& biscuit, double t);

// ---- figures.cpp ----

FipOptions fip_options(const NightRun& run);
// Draws the Fip with its shadow and a soft light, and lines behind it when it runs fast.
void draw_fip_figure(Ctx& c, const NightRun& run, FipFigure& figure);
// Draws the human in bed, upstairs.
void draw_human(Ctx& c, const NightRun& run);
// Draws the human's head while the human sleeps, tosses or wakes. `half_width` is half the width of the face.
void draw_human_head(Ctx& c, const NightRun& run, Vec2 at, double half_width);
// Returns how far the human's breath lifts the duvet, in units. Below 0, the duvet sinks.
double duvet_lift(const NightRun& run);
inline constexpr double NEARLY_WAKES = 75;  // noise from which a question mark shows that the human has nearly woken
// Draws a letter z, the sign that somebody is asleep.
void draw_z(Ctx& c, Vec2 at, double font_size, double alpha);
// Draws letters z that sink from the ceiling below the human's bed, where noise counts more.
void draw_quiet_zone(Ctx& c, const NightRun& run);
void draw_noise_rings(Ctx& c, const NightRun& run);

// ---- display.cpp ----

// Draws the display at the top: the progress towards the Fip's bed, the stars and biscuits, the human and the noise.
void draw_display(Ctx& c, const NightRun& run);
// Draws a tapping finger while the tutorial slows time down.
void draw_tutorial(Ctx& c, const NightRun& run);
// Draws the opening and the end card.
void draw_cards(Ctx& c, const NightRun& run);

}  // namespace tuft::deradodo_vadavod
