// The windows of the house, with the sky in them: first what lies behind them, then what moves there, then the rest. Pictures of the first and
// the last can be kept as long as the sky_key stays the same.
#pragma once
#include "art/sky.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// The glass as one sees it: upright in a north or south wall, a strip in the others.
Rect glass_of(const Window& window);

void paint_behind(Ctx& c, const Window& window, const SkyState& sky);  // their frames, and the sky with sun or moon
// Clouds, stars, snow and rain behind all windows of a floor that can be seen.
void draw_moving_sky(Ctx& c, const HousePlan& plan, int level, const Rect& seen, const SkyState& sky, double t);
void paint_window(Ctx& c, const Window& window, const SkyState& sky);  // hills, bars, curtains and flowers

}  // namespace tuft::house
