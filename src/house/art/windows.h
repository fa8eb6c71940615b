// The windows of the house, with the sky in them. They are drawn in three steps:
//
//     paint_frame_and_sky(c, window, sky);       // for each window; includes the sun or the moon
//     draw_moving_sky(c, plan, …);               // once for a floor; draws clouds, stars, snow and rain in all windows
//     paint_panes_and_curtains(c, window, sky);  // for each window; includes hills and flowers
//
// The first and the last step can be recorded until sky_key() changes.
#pragma once
#include "art/sky.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// Returns the area of the glass, in units of the house. Windows in a north or south wall are seen from the front. Those
// in a side wall are seen from above, so their glass is a narrow strip.
Rect glass_of(const Window& window);

void paint_frame_and_sky(Ctx& c, const Window& window, const SkyState& sky);
// `visible` is the visible area of the house. Windows outside it are skipped. `t` is the time in seconds.
void draw_moving_sky(Ctx& c, const HousePlan& plan, int level, const Rect& visible, const SkyState& sky, double t);
void paint_panes_and_curtains(Ctx& c, const Window& window, const SkyState& sky);

}  // namespace tuft::house
