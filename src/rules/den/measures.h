// The measures of the den's world, in units. The rooms are side by side. On the screen, each has a back wall, seen from
// the front, and below the wall a floor, seen from above and divided into cells.
#pragma once
#include "base/geometry.h"

namespace tuft::den {

inline constexpr double CELL_WIDTH = 48, CELL_DEPTH = 44;
inline constexpr double WALL_HEIGHT = 150;
inline constexpr double MARGIN_X = 16;                       // free space to the left and to the right of all rooms
inline constexpr double MARGIN_TOP = 26;                     // free space above the walls
inline constexpr double MARGIN_BOTTOM = 40;                  // free space below the deepest room
inline constexpr double FLOOR_X = MARGIN_X;                  // left edge of column 0
inline constexpr double FLOOR_Y = MARGIN_TOP + WALL_HEIGHT;  // back edge of the floor
inline constexpr double HANGING_Y = MARGIN_TOP + 26;         // upper edge of things on the wall
inline constexpr double HANGING_HEIGHT = 84;                 // height of the part of the wall where things can hang

// Returns the top left corner of a cell. `column` is counted over the whole den: see DenLayout.
constexpr Vec2 cell_corner(double column, double row) {
    return {FLOOR_X + column * CELL_WIDTH, FLOOR_Y + row * CELL_DEPTH};
}

}  // namespace tuft::den
