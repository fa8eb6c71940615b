// Everything in the house that is painted before the furniture and the figures: floors, sunlight, walls with their
// pictures and shelves, and windows.
#pragma once
#include <functional>
#include <vector>

#include "art/sky.h"
#include "house/simulation/map.h"

namespace tuft::house {

struct BackgroundPart {
    std::function<void(Ctx&, const SkyState&)> paint;
    Rect bounds;                  // roughly the area that the part covers, in units of the house
    int paint_cost = 1;           // relative to a small part, which costs 1
    bool depends_on_sky = false;  // whether to paint it again when `sky_key` has changed
    // Draws what moves on top of the part, in every frame. Empty if nothing does. `visible` is the visible area of
    // the house.
    std::function<void(Ctx&, const SkyState&, const Rect& visible, double t)> draw_moving = {};
};

// Returns the parts of one floor, in the order in which they are painted. They refer to the map, so it has to outlive
// them.
std::vector<BackgroundPart> background_parts(const HouseMap& map, int level);

}  // namespace tuft::house
