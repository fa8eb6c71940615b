// The weather in the garden: rain, falling snow and the shadows of clouds, which move, and snow on the ground, which
// can be recorded until `sky_key` changes.
#pragma once
#include "art/sky.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// `cover` says how much snow there is, from 0 to 1: first some patches, and above 0.8 a closed blanket of snow.
void paint_lying_snow(Ctx& c, const Room& garden, double cover);
void paint_snow_on_fence(Ctx& c, const Room& garden, double cover);
// Draws everything that moves, over everything else in the garden. `t` is the time in seconds.
void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t);

}  // namespace tuft::house
