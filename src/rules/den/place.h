// The den's measures. World units: one room stands beside the other, walls at the back, the floor drawn from above in cells.
#pragma once
#include "base/geometry.h"

namespace tuft::den {

inline constexpr double CW = 48, CD = 44;      // a cell's width and depth
inline constexpr double WALL_H = 150;          // the wall above the floor
inline constexpr double MX = 16, MT = 26, MB = 40;  // margins around the world: at its sides, above the walls, below the deepest room
inline constexpr double FX = MX;               // where column 0 begins
inline constexpr double FY = MT + WALL_H;      // the floor's back edge
inline constexpr double WIN_Y = MT + 26, WIN_H = 84;  // the band in which things hang on the wall

// The upper left corner of a cell, in columns of the whole den.
constexpr Vec2 corner(double column, double row) { return {FX + column * CW, FY + row * CD}; }

}  // namespace tuft::den
