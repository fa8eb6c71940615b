// The looks of the rooms in the house, and their floors. Pictures depend only on the room, so they can be recorded.
#pragma once
#include "art/surfaces.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct RoomLook {
    FloorLook floor;
    WallpaperLook paper;
};
// Returns one of the four looks for this type of room, as the room's `tint` says. The garden and the basement have
// one each.
const RoomLook& look_of(const Room& room);

// Returns the area of the room in units of the house. Its edges are in the middle of the walls.
Rect box_of(const Room& room);
// Returns the smallest box around all rooms of a floor. On the ground floor, this includes the garden.
Rect box_of(const HousePlan& plan, int level);

void paint_floor(Ctx& c, const Room& room);

}  // namespace tuft::house
