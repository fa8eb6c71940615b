// The human's bedroom at night, for the mini-games that are played there. Lengths are in the units of a mini-game's
// stage, which is 400 units wide.
//
// Draw the parts from back to front:
//
//     night_bedroom(c, view, {.shows_glasses = true});  // never changes, so its drawing can be recorded
//     fairy_lights(c, view, t, display_bottom);
//     …                                                 // the sleeper, whose head is at BED_HEAD
//     duvet(c, {.breath = 0.5});
#pragma once
#include "art/shading.h"

namespace tuft {

inline constexpr Vec2 BED_HEAD = {200, 216};               // centre of the sleeper's head
inline constexpr double DUVET_TOP = 252, DUVET_HEM = 488;  // y of the duvet's upper and lower edge
inline constexpr Colour DUVET_BLUE = "#A9CBEA", DUVET_SHADE = "#93B7DD";

struct NightBedroom {
    bool shows_glasses = false;  // whether the human's glasses lie on the bedside table
    bool lamp_is_on = true;      // if false, only the moon lights the room
};
void night_bedroom(Ctx& c, const Rect& view, const NightBedroom& look = {});
// Draws a string of lights along the top of the room. Each bulb twinkles on its own. `t` is a clock in seconds. The
// string is moved down by at most 30 units to keep clear of the mini-game's status display, whose lower edge is at y
// display_bottom.
void fairy_lights(Ctx& c, const Rect& view, double t, double display_bottom);

struct Duvet {
    double breath = 0;  // how far the sleeper's breath has raised the duvet, 0 to 1
    double lift = 0;    // how far the sleeper has sat up, in units; the duvet's upper edge slides down by 60 % of that
    double roll = 0;    // how far the sleeper has rolled to a side, −0.2 (left) to 0.2 (right)
    double heave = 0;   // how high the sleeper's body bulges while it rolls over, 0 to 1
    bool lamp_is_on = true;
};
void duvet(Ctx& c, const Duvet& look = {});
// Returns the x of the duvet's left edge at the height y.
constexpr double duvet_left_x(double y) { return 68 - 6 * (y - DUVET_TOP) / (DUVET_HEM - 8 - DUVET_TOP); }
// Draws a small piece of the duvet, for the pictures that explain a level.
void duvet_piece(Ctx& c, const Rect& box);

}  // namespace tuft
