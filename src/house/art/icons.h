// The small round icons of the house. They show when a closed game opens, and where the human has gone.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

// Paints the icon with one of these names:
//     sun moon sunrise dusk armchair rain home kitchen hoover study walk
//     out_work out_shopping out_walk out_cafe out_friends
// For any other name, it paints the sun. `size` is the width of the icon.
void paint_icon(Ctx& c, std::string_view name, Vec2 middle, double size);

}  // namespace tuft::house
