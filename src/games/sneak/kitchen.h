// The kitchen of Zuvod: a tiled floor of cells with the counter along its far wall, what stands where, and the ways through it.
// It never changes in a level; who and what moves in it is the business of the rules.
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

// What a cell holds, as designers write it. Two more are floor with something on it: "*" the small treat, "s" the spoon.
enum class Spot : char {
    counter = '#', hob = 'H', sink = 'S', fridge = 'F', treat = 'G',
    cupboard = 'C',  // an open one, at the Fip's height
    floor = '.',
    packet = 'n',    // of crisps: it crinkles
    chair = 'c',
    table = 'T', bin = 'B', mat = 'D',
    island = 'I', plant = 'p',
    wall = 'X',      // all that lies outside
};
// Nobody sees a Fip there.
constexpr bool hides(Spot spot) { return spot == Spot::table || spot == Spot::bin || spot == Spot::cupboard || spot == Spot::mat; }
constexpr bool blocks_sight(Spot spot) { return spot == Spot::island || spot == Spot::bin || spot == Spot::plant || spot == Spot::fridge; }

constexpr bool in_grid(Cell cell) { return cell.x >= 0 && cell.y >= 0 && cell.x < COLS && cell.y < ROWS; }
constexpr int number(Cell cell) { return cell.y * COLS + cell.x; }
constexpr Cell cell_of(int number) { return {number % COLS, number / COLS}; }
// The cell around a point, which is in cells from the middle of the first one.
Cell nearest(Vec2 at);

// Cells side by side that are one piece of furniture.
struct Block {
    Cell first, last;
};

class Kitchen {
public:
    explicit Kitchen(std::string_view map);  // eleven rows of eight

    Cell door = {0, ROWS - 1};               // where the Fip comes in
    std::optional<Cell> treat, bonus, spoon;  // where they lie at first
    std::vector<Block> tables, islands;

    Spot at(Cell cell) const { return in_grid(cell) ? spots_[size_t(number(cell))] : Spot::wall; }
    bool fip_walks(Cell cell) const;
    bool human_walks(Cell cell) const;
    bool can_be_seen(Cell cell) const;
    // Whether nothing tall stands between a point and the middle of a cell.
    bool clear_sight(Vec2 from, Cell to) const;
    // The first cell on the human's way; none when it is there, or can't get there.
    std::optional<Cell> human_way(Cell from, Cell to) const;

private:
    std::vector<Block> blocks(Spot spot) const;

    std::array<Spot, CELLS> spots_ = {};
    std::vector<Cell> tall_;
};

// The Fip's cheapest ways from one cell to all others. It would rather go round a packet, unless it is sent onto it, and gets up to the treat from
// a chair only.
struct Routes {
    static constexpr double NEVER = 1e9;
    std::array<double, CELLS> cost;
    std::array<int, CELLS> from;

    bool reach(Cell cell) const { return cost[size_t(number(cell))] < NEVER; }
};
struct InTheWay {
    Cell human;
    std::optional<Cell> spoon;
};
Routes fip_routes(const Kitchen& kitchen, Cell from, const InTheWay& closed, std::optional<Cell> aim);

// The cells that somebody sees. Each sight line is followed once for a place: turning on the spot is cheap.
using Seen = std::bitset<CELLS>;
class Sight {
public:
    // `range`: how far the human sees, in cells. `half`: half the angle that it sees, in radians.
    Seen look(const Kitchen& kitchen, Vec2 from, double angle, double range, double half);

private:
    Vec2 from_ = {-1, -1};
    Seen known_, clear_;
};

// An angle as −π to π.
double wrapped(double angle);

}  // namespace tuft::sneak
