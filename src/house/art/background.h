// What lies below and behind everything that stands in the house, in the order in which it is painted: floors and the sun on them, walls with
// what hangs there, windows.
#pragma once
#include <functional>
#include <vector>

#include "art/sky.h"
#include "house/simulation/map.h"

namespace tuft::house {

struct BackgroundPart {
    std::function<void(Ctx&, const SkyState&)> paint;
    Rect bounds;                  // about, in units
    int paint_cost = 1;           // a small thing costs 1
    bool depends_on_sky = false;  // it looks different when the sky_key has changed
    // What moves upon it, in every frame; only what can be seen.
    std::function<void(Ctx&, const SkyState&, const Rect& seen, double t)> draw_moving = {};
};
// For as long as the map lives.
std::vector<BackgroundPart> background_parts(const HouseMap& map, int level);

}  // namespace tuft::house
