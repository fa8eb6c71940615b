// What walls and floors are covered with. Which ones there are, den and house tell for themselves.
#pragma once
#include "art/shading.h"

namespace tuft {

enum class WallMotif : uint8_t { diamond, stripe, gingham, cloud, heart, dots, sprig, stars, scallop, paws, brick };
struct WallpaperLook {
    WallMotif motif;
    Colour wall, edge;                  // the wall, and a deeper tone of it for its upper edge, rails and strings
    Colour plain_motif, painted_motif;  // the motif
};
void paint_wallpaper(Ctx& c, const WallpaperLook& paper, const Rect& wall, bool plain = false);

enum class FloorKind : uint8_t { boards, check, carpet, parquet, daisy };
struct FloorLook {
    FloorKind kind;
    Colour base, seam;
    Colour front_edge;  // along the room's front edge
};
// Rows of boards, or of two tiles each, run from side to side; `room` tells floors of one look apart.
void lay_floor(Ctx& c, const FloorLook& look, const Rect& area, int rows, int room = 0, bool plain = false);

}  // namespace tuft
