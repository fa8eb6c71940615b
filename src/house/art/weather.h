// The weather over the garden. What falls moves with `t`; what lies can be kept as a picture while the sky_key stays the same.
#pragma once
#include "art/sky.h"
#include "house/simulation/plan.h"

namespace tuft::house {

void paint_lying_snow(Ctx& c, const Room& garden, double lying);
void paint_snow_on_fence(Ctx& c, const Room& garden, double lying);
void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t);  // rain, snow, and the shadows of clouds

}  // namespace tuft::house
