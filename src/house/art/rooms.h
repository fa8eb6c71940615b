// The colours and patterns of the rooms in the house, and the painting of their floors.
#pragma once
#include "art/surfaces.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct RoomLook {
    FloorLook floor;
    WallpaperLook paper;
};
// Returns the floor and the wallpaper of a room. Each type of room has four looks, and the room's `tint` selects one of
// them. The garden and the basement have only one look.
const RoomLook& look_of(const Room& room);

// Returns the area of the room, in units of the house. Its edges run along the middle of the walls.
Rect box_of(const Room& room);
// Returns the smallest box around all rooms of a floor. On the ground floor, this includes the garden.
Rect box_of(const HousePlan& plan, int level);

// Paints the floor of a room. The picture depends only on the room, so it can be recorded.
void paint_floor(Ctx& c, const Room& room);

}  // namespace tuft::house
