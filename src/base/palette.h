// The colours that all pictures and the user interface share. `mix` (base/colour.h) makes the shades in between.
#pragma once
#include "base/colour.h"

namespace tuft {

inline constexpr Colour INK = "#4A3440";  // colour of text; outlines are tinted with it

struct Palette {
    Colour cream = "#FFF6EC", wall = "#F6E3D3", wall_deep = "#E8CDB8", floor = "#E7B497", floor_deep = "#CF9479";
    Colour mint = "#BFE5D3", mint_deep = "#8CCBB0", rose = "#F4B3B0", rose_deep = "#E58A8C";
    Colour butter = "#FFD97A", butter_deep = "#F2B544", sky = "#BFE3F5", sky_deep = "#7CC2E8";
    Colour lilac = "#E3D3EE", lilac_deep = "#B79BD0", plum = "#7A4A7E", plum_deep = "#5A3260", plum_light = "#9A68A0";
    Colour danger = "#E46F73", done = "#6DBB98", done_deep = "#4E9C7C", star_off = "#EAD9CF";
    Colour ink = INK;
    double line_width = 1.6;  // width of a figure's outlines, in units of the figure
};
inline constexpr Palette PALETTE;

// Returns the warm brown in which all shadows are painted.
constexpr Colour shadow_colour(double alpha) { return {110 / 255.f, 62 / 255.f, 58 / 255.f, float(alpha)}; }
// Returns the colour of the outline around a filled shape, from the fill itself (ink_share = 0) to pure ink (1).
constexpr Colour outline_colour(Colour fill, double ink_share = 0.55) { return mix(fill, INK, ink_share); }

}  // namespace tuft
