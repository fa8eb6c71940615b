// Ways over a grid of square cells, four neighbours each. The same question always gets the same way, so the Fip walks as it did last time.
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

// Right, left, down, up: the order in which neighbours are tried everywhere.
inline constexpr std::array<Cell, 4> GRID_DIRS = {{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

// Whether a cell is blocked; only asked for cells of the grid.
using IsBlocked = std::function<bool(int x, int y)>;

// The shortest way from `start` to the nearest goal that can be reached, with both of them; empty where there is none.
// A blocked start can be left and a blocked goal be entered.
std::vector<Cell> grid_path(int w, int h, const IsBlocked& blocked, Cell start, std::span<const Cell> goals);

// For each cell, row by row, 1 where one can get from `start`, and there itself.
std::vector<uint8_t> reachable_cells(int w, int h, const IsBlocked& blocked, Cell start);

}  // namespace tuft
