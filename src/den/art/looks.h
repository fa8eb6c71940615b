// Which wallpapers and floors there are. They are drawn by den/art/room.h.
#pragma once
#include "art/surfaces.h"
#include "den/art/room.h"

namespace tuft::den {

const WallpaperLook& wallpaper(int look);  // the first one for a look that doesn't exist
const FloorLook& floor_look(int look);

}  // namespace tuft::den
