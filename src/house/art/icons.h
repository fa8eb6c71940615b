// The house's small round signs: when a closed game opens, and where the human has gone.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

// moon sunrise sun dusk armchair rain home kitchen hoover study walk; out_work out_shopping out_walk out_cafe out_friends.
// Any other name shows the sun. `size`: across.
void paint_icon(Ctx& c, std::string_view name, Vec2 middle, double size);

}  // namespace tuft::house
