// Draws one floor of a house on a sheet.
#pragma once
#include "house/art/background.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// Draws all rooms on one floor of a house with everything that stands in them, but without figures and lamplight.
inline void paint_level(Ctx& c, const HouseMap& map, int level, const SkyState& sky = SUNNY_SKY) {
    for (const BackgroundPart& part : background_parts(map, level)) part.paint(c, sky);
    for (const RoomObject& object : objects_by_depth(map, level)) object.paint(c, map);
}

}  // namespace tuft::house
