// The designs of the den's wallpapers and floors. den/art/room.h draws them.
#pragma once
#include "art/surfaces.h"
#include "den/art/room.h"

namespace tuft::den {

// These two return the design of a wallpaper or a floor. `look` is an index into den_coverings(). If there is no such
// design, they return the first one.
const WallpaperLook& wallpaper(int look);
const FloorLook& floor_look(int look);

}  // namespace tuft::den
