// The drawing of the mini-game "sunbeam". All positions are in stage units, unless a comment says otherwise. The stage
// is 400 wide and 730 high.
#pragma once
#include "canvas/ctx.h"
#include "games/common/hud_parts.h"
#include "games/sunbeam/rules.h"

namespace tuft::sunbeam {

inline constexpr Colour WOOD = "#D59E74", TILE = "#F6DDAE", DARK_TILE = "#F1D5A3", GROUT = "#E3C38E";

// ---- room.cpp ----

// Draws everything in the room that never moves: the wall with its windows, the floor, and furniture beside the board.
void draw_room(Ctx& c, const SunbeamRun& run);
// Draws the tiles of a board.
void draw_tiles(Ctx& c, const BoardLayout& layout);

// ---- beam.cpp ----

struct LightLook {
    BoardLayout layout = BOARD_LAYOUT;
    double reach = 99;            // how far the light has spread from the sun, in cells along its path
    double t = 0;                 // current time in seconds, which moves the dust that floats in the light
    Vec2 cushion = {};            // centre of the Fip's cushion; the light has a warmer colour around it
    double margin = BOARD_X - 2;  // how far the light may extend beyond the left and right edges of the board
};
// Draws sunlight on the floor, as soft bands with floating dust.
void draw_light(Ctx& c, std::span<const LightSegment> segments, const LightLook& look);
// Draws the light that falls from the windows down to the board.
void draw_light_shafts(Ctx& c, const SunbeamRun& run);
void draw_sun_glow(Ctx& c, Vec2 at, double r, double alpha);

// ---- things.cpp: things on the board. (0, 0) is the middle of a thing's foot. ----

struct ThingLook {
    double angle = 0;          // angle of a mirror or prism, in radians
    bool is_turning = false;   // whether the angle is changing; if not, the drawing is cached
    double sway = 0;           // angle by which a plant's leaves lean, in radians
    double t = 0;              // current time in seconds, which makes leaves sway and a prism twinkle
    bool is_lit = false;       // whether light reaches the thing
    bool shows_arrow = false;  // whether to draw an arrow around a mirror or prism, as a hint that taps turn it
};
void draw_thing(Ctx& c, const Thing& thing, const ThingLook& look);
void draw_cushion(Ctx& c, bool is_warm);
// Draws a seedling in its pot. `growth` is 0 for a sprout and 1 for an open flower.
void draw_seedling(Ctx& c, double growth, double t);

// ---- fip.cpp ----

// Draws the Fip on its cushion, where it waits for the sun and then naps.
void draw_fip_on_cushion(Ctx& c, const SunbeamRun& run);
// Draws effects, the question mark above a Fip in weak light, and the hand that shows the first move.
void draw_signs(Ctx& c, const SunbeamRun& run);

// ---- display.cpp ----

// Draws a small sun with rays. In this game, such suns replace the stars. A lit sun has a face.
void draw_sun_mark(Ctx& c, Vec2 at, double r, bool is_lit);
// Draws the banner of the closing scene.
void draw_ending(Ctx& c, const SunbeamRun& run);

// ---- lessons.cpp ----

// Draws the pages of the opening. Each shows a small board that solves itself.
void draw_lessons(Ctx& c, const SunbeamRun& run);

}  // namespace tuft::sunbeam
