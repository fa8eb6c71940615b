// The interface's colours. INK, the colour of text, is figures/toolkit.h's.
#pragma once
#include "base/colour.h"
#include "figures/toolkit.h"

namespace tuft::kit {

using tuft::INK;
// These two have equal values but aren't linked: to keep them alike, change both.
inline constexpr Colour CREAM = "#FFF6EC", PAPER = "#FFF6EC";
// page_background ends its gradient on the value of WALL but spells it out, so a change here
// doesn't reach it.
inline constexpr Colour WALL = "#F6E3D3", WALL_DEEP = "#E8CDB8", FLOOR = "#E7B497";
inline constexpr Colour MINT = "#BFE5D3", MINT_DEEP = "#8CCBB0";
inline constexpr Colour ROSE = "#F4B3B0", ROSE_DEEP = "#E58A8C";
inline constexpr Colour BUTTER = "#FFD97A", BUTTER_DEEP = "#F2B544";
inline constexpr Colour SKY = "#BFE3F5", SKY_DEEP = "#7CC2E8";
inline constexpr Colour LILAC = "#E3D3EE", LILAC_DEEP = "#B79BD0";
inline constexpr Colour PLUM = "#7A4A7E", PLUM_DEEP = "#5A3260", PLUM_HI = "#9A68A0";
inline constexpr Colour DANGER = "#E46F73", OK_GREEN = "#6DBB98", OK_DEEP = "#4E9C7C";
// BISCUIT has the value of BUTTER_DEEP, yet doesn't follow it when that changes.
inline constexpr Colour BISCUIT = "#F2B544", STAR_OFF = "#EAD9CF";
inline constexpr Colour SHADOW = "rgba(110,62,58,.18)", SHADOW_SOFT = "rgba(110,62,58,.1)";

}  // namespace tuft::kit
