// What wallpapers and floors are made of. They are drawn by den/art/room.h.
#pragma once
#include "den/art/room.h"

namespace tuft::den {

enum class WallMotif : uint8_t { diamond, stripe, gingham, cloud, heart, dots, sprig, stars, scallop, paws };
struct WallpaperLook {
    WallMotif motif;
    Colour wall, edge;      // the wall, and a deeper tone of it for its upper edge, rails and strings
    Colour plain, painted;  // the motif
};
const WallpaperLook& wallpaper(int look);  // the first one for a look that doesn't exist

enum class FloorKind : uint8_t { boards, check, carpet, parquet, daisy };
struct FloorLook {
    FloorKind kind;
    Colour base, seam;
    Colour lip;             // along the room's front edge
};
const FloorLook& floor_look(int look);

}  // namespace tuft::den
