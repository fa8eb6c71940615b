// The weather in the garden. Rain, falling snow and the shadows of clouds are animated. Snow on the ground and on the
// fence can be recorded until sky_key() changes.
#pragma once
#include "art/sky.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// Paints the snow on the lawn. `cover` is the amount of snow, from 0 to 1. Up to 0.8 there are only patches of snow.
// Above that, a blanket of snow fades in over the whole lawn.
void paint_lying_snow(Ctx& c, const Room& garden, double cover);
// Paints snow on top of the fence's pickets. `cover` is the amount of snow, from 0 to 1.
void paint_snow_on_fence(Ctx& c, const Room& garden, double cover);
// Draws the moving weather. Call it after drawing everything else in the garden. `t` is the time in seconds.
void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t);

}  // namespace tuft::house
