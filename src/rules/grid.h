// Finds paths over a grid of square cells, for the den and the house. A step goes to one of the four neighbours, never
// diagonally. If several paths are equally short, the same one is always chosen, so that the Fip's routes are
// predictable.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

namespace tuft {

struct Cell {
    int x = 0, y = 0;
    constexpr bool operator==(const Cell&) const = default;
    constexpr Cell operator+(Cell o) const { return {x + o.x, y + o.y}; }
};

// Steps to the neighbours: right, left, down, up. Searches try them in this order.
inline constexpr std::array<Cell, 4> GRID_DIRS = {{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

// Returns whether a cell is blocked. Called only for cells within the grid.
using IsBlocked = std::function<bool(int x, int y)>;

// Returns the shortest path from `start` to the nearest goal, including both of these cells. Returns an empty path if
// no goal can be reached. `start` and the goals themselves may be blocked.
std::vector<Cell> grid_path(int w, int h, const IsBlocked& blocked, Cell start, std::span<const Cell> goals);

// Returns one value for each cell, row by row: 1 if the cell can be reached from `start`, otherwise 0. `start` itself
// is 1, even if it is blocked.
std::vector<uint8_t> reachable_cells(int w, int h, const IsBlocked& blocked, Cell start);

}  // namespace tuft
