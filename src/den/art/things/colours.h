// Colours that several painters in this folder use: short names for the palette's colours, and colours of materials.
#pragma once
#include "base/palette.h"

namespace tuft::den {

// The palette.
inline constexpr Colour CREAM = PALETTE.cream, PLUM = PALETTE.plum, ROSE = PALETTE.rose, MINT = PALETTE.mint;
inline constexpr Colour BUTTER = PALETTE.butter, GOLD = PALETTE.butter_deep;
inline constexpr Colour LILAC = PALETTE.lilac, VIOLET = PALETTE.lilac_deep;
inline constexpr Colour SKY = PALETTE.sky, BLUE = PALETTE.sky_deep;

// Returns white with the given opacity, for reflections and highlights.
constexpr Colour white(double alpha) { return {1, 1, 1, float(alpha)}; }

inline constexpr Colour CORAL = "#EC7F80", GREEN = "#93D1A8";
inline constexpr Colour STEEL = "#D8D0DE", PINE = "#EDCB8E", WILLOW = "#E6AE7A";  // metal, planks, wickerwork
inline constexpr Colour BLUSH = "rgba(229,120,125,.5)";                           // cheeks of things with a face
inline constexpr Colour THREAD = mix(INK, CREAM, 0.4);                            // strings that things hang from

}  // namespace tuft::den
