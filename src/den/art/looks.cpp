// The names and prices of the wallpapers and floors are in rules/den/coverings.cpp, in the same order.
#include "den/art/looks.h"

#include "rules/save.h"

namespace tuft::den {

static constexpr WallpaperLook WALLPAPERS[] = {
    // motif; colours of the wall, its upper edge, the motif in the plain look, and the motif in the normal look
    {WallMotif::diamond, "#F6E3D3", "#E8CDB8", "#EFCFBE", "rgba(229,138,140,.2)"},
    {WallMotif::stripe, "#DDEFE4", "#B9DCC8", "#CBE6D7", "rgba(140,203,176,.45)"},
    {WallMotif::gingham, "#FFF1D2", "#EFD3A0", "#FBDDA0", "rgba(242,181,68,.17)"},
    {WallMotif::cloud, "#DCEEF8", "#B9DAEC", "#FFFFFF", "rgba(255,255,255,.92)"},
    {WallMotif::heart, "#EEE3F5", "#D3C0E3", "#D9C2EC", "rgba(183,155,208,.42)"},
    {WallMotif::dots, "#FBE3DD", "#EFC9C0", "#FFF8F0", "rgba(229,138,140,.24)"},
    {WallMotif::sprig, "#E3F2E7", "#BFDDC9", "#9CCFAD", "rgba(111,181,142,.62)"},
    {WallMotif::stars, "#DCE0F5", "#BCC3E6", "#FFE29A", "rgba(242,181,68,.72)"},
    {WallMotif::scallop, "#FCE6D4", "#EDC9AE", "#F2C5A8", "rgba(232,169,138,.45)"},
    {WallMotif::paws, "#F8EEE4", "#E6D0C0", "#E9CDBE", "rgba(201,150,126,.32)"},
};
static_assert(std::size(WALLPAPERS) == decltype(DenRoom::wall)::size,
              "every wallpaper in rules/den/coverings.cpp needs a row in WALLPAPERS");

const WallpaperLook& wallpaper(int look) {
    const bool exists = look >= 0 && size_t(look) < std::size(WALLPAPERS);
    return WALLPAPERS[exists ? look : 0];
}

void draw_wallpaper(Ctx& c, int look, const Rect& wall, bool plain) {
    paint_wallpaper(c, wallpaper(look), wall, plain);
}

static constexpr FloorLook FLOORS[] = {
    // kind of floor; colours of the floor, its seams, and its front edge
    {FloorKind::boards, "#E7B497", "#CF9479", "#C48470"},
    {FloorKind::boards, "#EEC4A0", "#D9A27F", "#C99172"},
    {FloorKind::check, "#D3EEDF", "#AFDCC6", "#94C7AE"},
    {FloorKind::carpet, "#E5D6F0", "#CDB6E3", "#BBA0D6"},
    {FloorKind::parquet, "#F6D896", "#DDB36A", "#CFA45C"},
    {FloorKind::boards, "#CFE5F2", "#A6CBE0", "#8EB9D2"},
    {FloorKind::daisy, "#F7E9DC", "#E6CDB8", "#DDBBA3"},
};
static_assert(std::size(FLOORS) == decltype(DenRoom::floor)::size,
              "every floor in rules/den/coverings.cpp needs a row in FLOORS");

const FloorLook& floor_look(int look) {
    const bool exists = look >= 0 && size_t(look) < std::size(FLOORS);
    return FLOORS[exists ? look : 0];
}

void draw_floor(Ctx& c, int look, const Rect& area, int rows, int room, bool plain) {
    lay_floor(c, floor_look(look), area, rows, room, plain);
}

}  // namespace tuft::den
