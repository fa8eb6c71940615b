// How Vazer Avuv is drawn: in parts, each by what it shows. All in stage units, 400 wide; the floor goes down as far as one sees.
#pragma once
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

inline constexpr Vec2 LAMP = {226, 468};  // the middle of its light on the floor; it hangs above
inline constexpr double SHADE_Y = 250;

// room.cpp: all that doesn't move.
void paint_room(Ctx& c, const HuntRun& run);
void paint_lights(Ctx& c, const HuntRun& run);  // on the washing line; on dark levels they shine over the night

// things.cpp: what stands on the floor, and the lamp's light over all.
void paint_box(Ctx& c, const Cover& box);
void paint_dog(Ctx& c, const Cover& dog, bool awake, double t);
void paint_plate(Ctx& c, Vec2 at, int biscuits);
void paint_lamp(Ctx& c);
void paint_night(Ctx& c, const HuntRun& run);  // dark levels: where the lamp doesn't reach, eyes glow

// mice.cpp
struct MouseShow {
    MouseKind kind = MouseKind::plain;
    double size = 1;       // at 1 some 12 high
    int dir = 1;
    double t = 0;          // its clock
    bool running = false;
    bool dizzy = false;
    bool crumb = false;    // it has a biscuit's crumb at its mouth
};
void paint_mouse_shape(Ctx& c, Vec2 feet, const MouseShow& show);
void paint_mouse(Ctx& c, const HuntRun& run, const Mouse& mouse);
void paint_peeking(Ctx& c, const Hole& hole);  // who looks out of it
void paint_alarm(Ctx& c, Vec2 at);

// fip.cpp
FipOptions fip_shown(const HuntRun& run);
void paint_fip(Ctx& c, const HuntRun& run, FipFigure& figure);
void paint_aim(Ctx& c, const HuntRun& run);

// display.cpp
void paint_display(Ctx& c, const HuntRun& run);
void paint_cards(Ctx& c, const HuntRun& run);

}  // namespace tuft::vazer_avuv
