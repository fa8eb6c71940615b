// Paints wallpapers and floors for the rooms of the den and the house. The den and the house each have a table of the
// WallpaperLooks and FloorLooks that they use.
//
// `plain` selects simpler drawings. The den and the house set it if their rendering option `plain` is on.
#pragma once
#include "art/shading.h"

namespace tuft {

enum class WallMotif : uint8_t { diamond, stripe, gingham, cloud, heart, dots, sprig, stars, scallop, paws, brick };
struct WallpaperLook {
    WallMotif motif;
    Colour wall;
    Colour edge;                        // a darker tone of `wall`, for the upper part of the wall and for rails
    Colour plain_motif, painted_motif;  // colour of the motif in the `plain` drawing, and in the normal one
};
void paint_wallpaper(Ctx& c, const WallpaperLook& paper, const Rect& wall, bool plain = false);

enum class FloorKind : uint8_t { boards, check, carpet, parquet, daisy };
struct FloorLook {
    FloorKind kind;
    Colour base, seam;  // `seam` also colours every second tile, and the flecks of a carpet
    Colour front_edge;  // colour of the room's front edge
};
// Paints a floor with `rows` rows of boards, or twice as many rows of tiles. `room` is the number of the room. Wooden
// floors look a little different in each room.
void lay_floor(Ctx& c, const FloorLook& look, const Rect& area, int rows, int room = 0, bool plain = false);

}  // namespace tuft
