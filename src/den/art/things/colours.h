// The palette by short names, and the colours that come again on things of the den.
#pragma once
#include "base/palette.h"

namespace tuft::den {

inline constexpr Colour CREAM = STYLE_D.cream, ROSE = STYLE_D.rose, MINT = STYLE_D.mint, BUTTER = STYLE_D.butter, GOLD = STYLE_D.butterDeep;
inline constexpr Colour LILAC = STYLE_D.lilac, VIOLET = STYLE_D.lilacDeep, SKY = STYLE_D.sky, BLUE = STYLE_D.skyDeep, PLUM = STYLE_D.plum;
inline constexpr Colour CORAL = "#EC7F80", GREEN = "#93D1A8", STEEL = "#D8D0DE", PINE = "#EDCB8E", WILLOW = "#E6AE7A";
inline constexpr Colour BLUSH = "rgba(229,120,125,.5)", THREAD = mix(INK, CREAM, 0.4);

}  // namespace tuft::den
