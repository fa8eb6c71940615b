// Parts of houses on a contact sheet.
#pragma once
#include "house/art/ground.h"
#include "house/art/standing.h"

namespace tuft::house {

// One floor with all that stands on it, as a page shows it.
inline void paint_level(Ctx& c, const HouseMap& map, int level, const SkyState& sky = FINE_DAY) {
    for (const Ground& ground : grounds_of(map, level)) ground.paint(c, sky);
    for (const Standing& thing : standing_on(map, level)) thing.paint(c, map);
}

}  // namespace tuft::house
