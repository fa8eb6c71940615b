// The rooms of the house from above: what their floors and walls are covered with, and the floors themselves. One cell is CELL_SIZE wide.
// Nothing here moves, and each picture follows from its room alone.
#pragma once
#include "art/surfaces.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct RoomLook {
    FloorLook floor;
    WallpaperLook paper;
};
// Each type of room comes in four looks; which one it is in a house, its tint tells.
const RoomLook& look_of(const Room& room);

Rect box_of(const Room& room);  // from the middle of one wall to the middle of the other
Rect box_of(const HousePlan& plan, int level);  // around all rooms of a floor, the garden too

void paint_floor(Ctx& c, const Room& room);

}  // namespace tuft::house
