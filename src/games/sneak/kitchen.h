// The kitchen of the mini-game "sneak": a grid of cells with a counter along the far wall. A Kitchen never changes
// during a level. It says what each cell holds, and finds paths and lines of sight.
#pragma once
#include <array>
#include <bitset>
#include <optional>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "rules/grid.h"

namespace tuft::sneak {

inline constexpr int COLS = 8, ROWS = 11, CELLS = COLS * ROWS;  // row 0 is the counter

// The contents of a cell. The values are the letters of the maps in levels.h. Two more letters stand for a floor with
// something on it: "*" for the bonus treat, "s" for the wooden spoon.
enum class CellKind : char {
    counter = '#',
    hob = 'H',
    sink = 'S',
    fridge = 'F',
    treat = 'G',     // the counter with the treat that wins the level
    cupboard = 'C',  // an open cupboard under the counter; the Fip can hide in it
    floor = '.',
    packet = 'n',    // a packet of crisps, which crinkles when the Fip steps on it
    chair = 'c',
    table = 'T',
    bin = 'B',
    mat = 'D',       // the doormat
    island = 'I',
    plant = 'p',
    wall = 'X',      // everything outside the grid; not used in maps
};
// Returns whether the Fip is hidden from the human on a cell of this kind.
constexpr bool hides_fip(CellKind kind) {
    return kind == CellKind::table || kind == CellKind::bin || kind == CellKind::cupboard || kind == CellKind::mat;
}
// Returns whether the human can't see past a cell of this kind.
constexpr bool blocks_sight(CellKind kind) {
    return kind == CellKind::island || kind == CellKind::bin || kind == CellKind::plant || kind == CellKind::fridge;
}

constexpr bool in_grid(Cell cell) { return cell.x >= 0 && cell.y >= 0 && cell.x < COLS && cell.y < ROWS; }
// Cells are numbered row by row, from 0 at the top left.
constexpr int index_of(Cell cell) { return cell.y * COLS + cell.x; }
constexpr Cell cell_of(int index) { return {index % COLS, index / COLS}; }
// Returns the cell that contains a point. Points are in cells, and whole numbers are the middles of cells.
Cell nearest_cell(Vec2 point);

// A rectangle of cells that is covered by one piece of furniture.
struct Block {
    Cell first, last;  // the cells at its top left and bottom right
};

class Kitchen {
public:
    // Reads a map of 11 rows with 8 letters each. Missing cells at the end are floor.
    explicit Kitchen(std::string_view map);

    Cell door = {0, ROWS - 1};                // the doormat, where the Fip starts
    std::optional<Cell> treat, bonus, spoon;  // cells on which these are at first; empty if the level has none
    std::vector<Block> tables, islands;

    CellKind at(Cell cell) const { return in_grid(cell) ? cells_[size_t(index_of(cell))] : CellKind::wall; }
    // Returns whether the Fip can step onto a cell. The cell with the treat doesn't count: see find_fip_routes().
    bool fip_can_enter(Cell cell) const;
    bool human_can_enter(Cell cell) const;
    // Returns whether the human would see a Fip on this cell, if nothing stands between them.
    bool can_be_seen(Cell cell) const;
    // Returns whether nothing blocks the line of sight from a point, in cells, to the middle of a cell.
    bool has_clear_sight(Vec2 from, Cell to) const;
    // Returns the next cell on the human's shortest path from one cell to another. Returns nullopt if both are the
    // same, or if there is no path.
    std::optional<Cell> next_human_cell(Cell from, Cell to) const;

private:
    std::vector<Block> find_blocks(CellKind kind) const;

    std::array<CellKind, CELLS> cells_ = {};
    std::vector<Cell> sight_blockers_;  // all cells that block the human's sight
};

// The Fip's cheapest paths from one cell to all others. Both arrays are indexed by index_of().
struct FipRoutes {
    static constexpr double UNREACHABLE = 1e9;
    std::array<double, CELLS> cost;   // 1 for each step, and more for packets and chairs; UNREACHABLE without a path
    std::array<int, CELLS> previous;  // index of the cell before this one on the path; −1 if there is none

    bool can_reach(Cell cell) const { return cost[size_t(index_of(cell))] < UNREACHABLE; }
};
// Cells that the Fip can't enter at the moment.
struct Obstacles {
    Cell human;
    std::optional<Cell> spoon;  // empty if no spoon lies on the floor
};
// Finds the Fip's paths from a cell. The paths avoid packets of crisps unless the detour is long. A packet on `target`,
// the cell to which the player has sent the Fip, isn't avoided. The treat can only be reached from a chair.
FipRoutes find_fip_routes(const Kitchen& kitchen, Cell from, const Obstacles& obstacles, std::optional<Cell> target);

// A set of cells, indexed by index_of().
using CellSet = std::bitset<CELLS>;

// Finds the cells that the human sees. Remembers the lines of sight from its last position, so it is fast while the
// human only turns.
class Sight {
public:
    // `from` is in cells, and `range` is how far the human sees, in cells. `angle` is the direction of its gaze, and
    // `half_angle` is half of its field of view, both in radians.
    CellSet find_visible_cells(const Kitchen& kitchen, Vec2 from, double angle, double range, double half_angle);

private:
    Vec2 from_ = {-1, -1};  // position for which `checked_` and `clear_` are valid
    CellSet checked_;       // cells whose line of sight is known
    CellSet clear_;         // checked cells with a clear line of sight
};

// Returns the same angle, in radians from −π to π.
double wrapped_angle(double angle);

}  // namespace tuft::sneak
