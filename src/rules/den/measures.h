// The den's measures, in world units: one room stands beside the other, walls at the back, the floor drawn from above
// in cells.
#pragma once
#include "base/geometry.h"

namespace tuft::den {

inline constexpr double CELL_WIDTH = 48, CELL_DEPTH = 44;
inline constexpr double WALL_HEIGHT = 150;                   // the wall above the floor
inline constexpr double MARGIN_X = 16;                       // at both sides of the world
inline constexpr double MARGIN_TOP = 26;                     // above the walls
inline constexpr double MARGIN_BOTTOM = 40;                  // below the deepest room
inline constexpr double FLOOR_X = MARGIN_X;                  // where column 0 begins
inline constexpr double FLOOR_Y = MARGIN_TOP + WALL_HEIGHT;  // the floor's back edge
inline constexpr double HANGING_Y = MARGIN_TOP + 26;         // the band in which things hang on the wall
inline constexpr double HANGING_HEIGHT = 84;

// The upper left corner of a cell, in columns of the whole den.
constexpr Vec2 cell_corner(double column, double row) {
    return {FLOOR_X + column * CELL_WIDTH, FLOOR_Y + row * CELL_DEPTH};
}

}  // namespace tuft::den
