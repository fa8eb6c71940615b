// The windows of the house, with the sky in them: a picture of them can be kept as long as the sky_key stays the same.
#pragma once
#include "art/sky.h"
#include "house/life/plan.h"

namespace tuft::house {

// The glass as one sees it: upright in a north or south wall, a strip in the others.
Rect glass_of(const Window& window);

void paint_window(Ctx& c, const Window& window, const SkyState& sky);

}  // namespace tuft::house
