// The human's bedroom at night, as the games that are played there show it. All in stage units, 400 wide. From back to front:
//
//     layer(c, 0, [&](Ctx& c) { night_bedroom(c, view(), {.glasses = true}); });   // all that stands still, the bed too
//     fairy_lights(c, view(), t, hud() + 66);
//     …                                                                            // who sleeps there, its head around BED_HEAD
//     duvet(c, {.breath = …});
#pragma once
#include "art/shading.h"

namespace tuft {

inline constexpr Vec2 BED_HEAD = {200, 216};
inline constexpr double DUVET_TOP = 252, DUVET_HEM = 488;

struct NightBedroom {
    bool shows_glasses = false;  // lie on the bedside table
    bool lamp_is_on = true;      // is on; else the moon lights the room
};
void night_bedroom(Ctx& c, const Rect& view, const NightBedroom& look = {});
// They hang along the top of the room, below `above` where there is room for them. Each bulb twinkles by itself.
void fairy_lights(Ctx& c, const Rect& view, double t, double above);

struct Duvet {
    double breath = 0;  // 0 to 1: how far the sleeper's chest has risen
    double lift = 0;    // units: the sleeper sits up
    double roll = 0;    // −0.2 to 0.2: which side it lies on
    double heave = 0;   // 0 to 1: it is rolling over
    bool lamp_is_on = true;
};
void duvet(Ctx& c, const Duvet& look = {});
// A piece of it, as lessons show it: with three stars along its longer side.
void duvet_piece(Ctx& c, const Rect& box);
// Its left side at this height.
constexpr double duvet_left_x(double y) { return 68 - 6 * (y - DUVET_TOP) / (DUVET_HEM - 8 - DUVET_TOP); }
inline constexpr Colour DUVET_BLUE = "#A9CBEA", DUVET_SHADE = "#93B7DD";

}  // namespace tuft
