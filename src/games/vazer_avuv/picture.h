// Drawing functions of the mini-game "vazer_avuv". All places are in stage units. The stage is 400 wide; wide and tall
// screens also show the cellar beyond its edges.
#pragma once
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

inline constexpr Vec2 LAMP_LIGHT = {226, 468};  // middle of the lamp's light on the floor
inline constexpr double LAMP_Y = 250;           // middle of the lampshade, which hangs above LAMP_LIGHT

// ---- room.cpp ----

// Draws everything that never moves: the wall with the washing line, the floor and the furniture.
void draw_room(Ctx& c, const HuntRun& run);
// Draws the fairy lights on the washing line. On dark levels, draw them after draw_darkness(), so that they shine.
void draw_fairy_lights(Ctx& c, const HuntRun& run);

// ---- things.cpp ----

void draw_box(Ctx& c, const MouseShelter& box);
void draw_dog(Ctx& c, const MouseShelter& dog, bool is_awake, double t);
void draw_plate(Ctx& c, Vec2 at, int biscuits);
void draw_lamp(Ctx& c);
// Darkens the room around the lamp's light, and draws the glowing eyes of mice there. Does nothing on bright levels.
void draw_darkness(Ctx& c, const HuntRun& run);

// ---- mice.cpp ----

struct MouseOptions {
    MouseKind kind = MouseKind::plain;
    double size = 1;          // scale; at 1, a mouse is about 16 high
    int dir = 1;              // side that the mouse faces: 1 right, −1 left
    double t = 0;             // current time in seconds, which moves the feet and the tail
    bool is_running = false;
    bool is_dizzy = false;
    bool has_crumb = false;   // whether the mouse has a crumb at its mouth
};
// Draws only the figure of a mouse. Icons use it, too.
void draw_mouse_figure(Ctx& c, Vec2 feet, const MouseOptions& options);
// Draws a mouse of the level, with the biscuit that it carries, and with speed lines, stars or a falling crumb.
void draw_mouse(Ctx& c, const HuntRun& run, const Mouse& mouse);
void draw_mouse_shadow(Ctx& c, const Mouse& mouse);
// Draws the face of a mouse that looks out of a hole, while Hole::peek_seconds_left is above 0.
void draw_peeking_mouse(Ctx& c, const Hole& hole);
// Draws the exclamation mark above a frightened mouse.
void draw_alarm(Ctx& c, Vec2 at);

// ---- fip.cpp ----

// Returns how the Fip looks at this moment.
FipOptions fip_options(const HuntRun& run);
// Draws the Fip with its shadow, and with stars if it is dizzy.
void draw_fip_figure(Ctx& c, const HuntRun& run, FipFigure& figure);
// Draws where a pounce would end, and how much power it has. Does nothing unless the Fip crouches.
void draw_aim(Ctx& c, const HuntRun& run);

// ---- display.cpp ----

// Draws the caught mice, the stars and the time at the top, and a hand that shows beginners what to do.
void draw_display(Ctx& c, const HuntRun& run);
// Draws the opening card and the end card.
void draw_cards(Ctx& c, const HuntRun& run);

}  // namespace tuft::vazer_avuv
