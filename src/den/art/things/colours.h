// The palette by short names, and the colours that come again on things of the den.
#pragma once
#include "base/palette.h"

namespace tuft::den {

inline constexpr Colour CREAM = PALETTE.cream, ROSE = PALETTE.rose, MINT = PALETTE.mint, BUTTER = PALETTE.butter, GOLD = PALETTE.butter_deep;
inline constexpr Colour LILAC = PALETTE.lilac, VIOLET = PALETTE.lilac_deep, SKY = PALETTE.sky, BLUE = PALETTE.sky_deep, PLUM = PALETTE.plum;
inline constexpr Colour CORAL = "#EC7F80", GREEN = "#93D1A8", STEEL = "#D8D0DE", PINE = "#EDCB8E", WILLOW = "#E6AE7A";
inline constexpr Colour BLUSH = "rgba(229,120,125,.5)", THREAD = mix(INK, CREAM, 0.4);

}  // namespace tuft::den
