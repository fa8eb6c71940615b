// Parts of houses on a contact sheet.
#pragma once
#include "house/art/background.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// One floor with all that stands on it, as a page shows it.
inline void paint_level(Ctx& c, const HouseMap& map, int level, const SkyState& sky = SUNNY_SKY) {
    for (const BackgroundPart& part : background_parts(map, level)) part.paint(c, sky);
    for (const RoomObject& thing : objects_by_depth(map, level)) thing.paint(c, map);
}

}  // namespace tuft::house
