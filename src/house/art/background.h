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
    int paint_cost = 1;           // how long painting takes, relative to a small part
    bool depends_on_sky = false;  // whether the part has to be painted again when sky_key() changes
    // Draws the moving things on top of the part, such as clouds in the windows. Has to be called in every frame,
    // unless it is empty. `visible` is the visible area of the house, and `t` the time in seconds.
    std::function<void(Ctx&, const SkyState&, const Rect& visible, double t)> draw_moving = {};
};

// Returns the parts of one floor, in the order in which they must be painted. The parts refer to the map, so it must
// outlive them.
std::vector<BackgroundPart> background_parts(const HouseMap& map, int level);

}  // namespace tuft::house
