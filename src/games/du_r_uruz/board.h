// The board of the mini-game "du_r_uruz": boxes and other holders, the things that lie in them and between them, and
// the seats where the Fip fits.
//
// A board is plain data, and all its rules are functions. Read a level's plan with parse_board(), change the board with
// apply_move(), and ask seat_at() whether the Fip fits somewhere. solve() finds the best moves.
#pragma once
#include <array>
#include <bit>
#include <span>
#include <string_view>

#include "rules/minigame/board_solver.h"

namespace tuft::du_r_uruz {

// ---- sets of cells

// A set of cells, with one bit for each cell. A row has 8 bits, but a board has at most 7 columns. So a set that is
// shifted beyond the left or right edge of the board gets a bit in a column that isn't on the board.
using CellSet = uint64_t;
constexpr int bit_index(Cell cell) { return 8 * cell.y + cell.x; }
constexpr CellSet cell_bit(Cell cell) { return CellSet(1) << bit_index(cell); }
// Return the first and the last cell of a set, in reading order. For a rectangle, these are the upper left and the
// lower right cell.
constexpr Cell first_cell(CellSet cells) { return {std::countr_zero(cells) % 8, std::countr_zero(cells) / 8}; }
constexpr Cell last_cell(CellSet cells) { return {7 - std::countl_zero(cells) % 8, 7 - std::countl_zero(cells) / 8}; }
// Returns the set after each cell has moved by `step`. Cells beyond the upper or lower edge of the 64 bits are lost.
constexpr CellSet shifted(CellSet cells, Cell step) {
    const int bits = bit_index(step);
    return bits < 0 ? cells >> -bits : cells << bits;
}

// ---- the board

enum class ThingKind : uint8_t {
    box, basket, tray, shoe, hat, bag,  // holders: the Fip can sit in them, and things can lie in them
    paper, parcel, yarn, mouse,         // loose things
    rack, umbrellas, stairs, table,     // furniture, which never moves
};

// A thing on the board. The id of a thing is its index into Board::things.
struct Thing {
    ThingKind kind = ThingKind::box;
    CellSet cells = 0;       // always a rectangle
    bool is_closed = false;  // whether this is a closed box, which a tap opens
    bool can_slide = false;  // whether a finger can push the thing

    bool is_holder() const { return kind <= ThingKind::bag; }
    bool is_furniture() const { return kind >= ThingKind::rack; }
    // Returns the number of cells.
    int size() const { return std::popcount(cells); }
    // Whether all cells of this thing are also cells of the other one.
    bool is_within(const Thing& other) const { return !(cells & ~other.cells); }
    // Whether this thing lies in the holder. If so, it moves when the holder is pushed.
    bool lies_in(const Thing& holder) const;
    // Whether this is a holder that contains the other thing and is larger.
    bool surrounds(const Thing& other) const { return is_holder() && size() > other.size() && other.is_within(*this); }
};
inline constexpr int NO_THING = -1;  // an id that stands for "no thing"

// A board as designers write it. Each row has two groups of characters. The left group shows what stands on the floor
// and can't be pushed:
//     B  box     C  closed box      K  basket   T  tray         O  shoe     G  bag
//     R  shoe rack   U  umbrella stand   S  stairs   D  side table
// The right group shows loose things, which can be pushed:
//     p  paper   k  parcel   y  ball of wool   m  toy mouse   h  hat
// All other characters are floor. In the left group, neighbouring cells with the same character are a single thing. In
// the right group, each character is a separate thing.
struct BoardPlan {
    std::string_view map;
    int cols = 6;
};

struct Board {
    int cols = 0, rows = 0;
    CellSet floor = 0;  // all cells of the board
    std::vector<Thing> things;

    // Whether the thing is in a closed box.
    bool is_hidden(const Thing& thing) const;
};

Board parse_board(const BoardPlan& plan);
// Returns the id of the thing that a finger on this cell touches: the smallest thing there, or the closed box around
// it. Returns NO_THING if there is only floor or furniture.
int touched_thing(const Board& board, Cell cell);
// Returns whether a thing can be pushed to the next cell: onto free floor, or into an open holder with enough room. A
// holder only fits into a larger one.
bool can_push(const Board& board, int id, Direction direction);
// Opens a closed box, or pushes a thing. Returns false and changes nothing if the move isn't possible.
bool apply_move(Board& board, const BoardMove& move);
// Converts a move on a cell to a move of the thing that a finger touches there. Returns nullopt if there is none.
std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move);

// Packs everything that moves can change into one number: where things lie, and which boxes are closed.
PackedBoard pack_board(const Board& board);
// Restores a position that pack_board() returned for the same board.
void unpack_board(Board& board, PackedBoard packed);

// ---- the Fip

enum class Pose : uint8_t { loaf, curl, stretch, sploot };
inline constexpr Pose POSES[] = {Pose::loaf, Pose::curl, Pose::stretch, Pose::sploot};

// The cells that the Fip covers in a pose, after some quarter turns. Cell (0, 0) is the upper left corner of the
// smallest rectangle around them.
struct FipShape {
    std::array<Cell, 4> cell_array = {};  // the shape's cells; only the first `count` are used
    int count = 4;
    int tail_index = 3;    // index of the cell where the tail begins
    int w = 0, h = 0;      // size of the rectangle, in cells
    CellSet cell_set = 0;  // the shape's cells as a set

    // Returns the cells. The first one is the head's, and their order stays the same when the Fip turns.
    std::span<const Cell> cells() const { return {cell_array.data(), size_t(count)}; }
    Vec2 middle() const { return {w / 2.0, h / 2.0}; }
};
// Returns the shape of a pose after a number of clockwise quarter turns.
const FipShape& shape_of(Pose pose, int turns);

// A place on the board where the Fip fits.
struct Seat {
    Pose pose = Pose::loaf;
    int turns = 0;          // clockwise quarter turns
    Cell at = {};           // the board's cell for the upper left corner of the shape
    int holder = NO_THING;  // id of the holder in which the Fip sits
    int overhang = 0;       // number of the Fip's cells that are outside the holder

    const FipShape& shape() const { return shape_of(pose, turns); }
    // Returns the middle of the shape on the board, in cells.
    Vec2 middle() const { return to_vec(at) + shape().middle(); }
};
// Returns the seat of a Fip whose shape has its upper left corner in cell `at`, or nullopt if it doesn't fit there. At
// least one of the Fip's cells has to be in an open holder, and no other things may be under the Fip there. The rest of
// the Fip may hang over the floor or over other holders. If several holders are possible, the Fip sits in the one with
// the least overhang.
std::optional<Seat> seat_at(const Board& board, Pose pose, int turns, Cell at);
// Returns the seat with the least overhang, or nullopt if there is no seat. Stops searching at the first seat with at
// most `enough` cells of overhang. Among equal seats, the order of `poses` decides, then turns, rows and columns.
std::optional<Seat> best_seat(const Board& board, std::span<const Pose> poses, int enough = 0);

// ---- the solver

struct Solution {
    std::vector<BoardMove> moves;
    Seat seat;
};
// Returns the fewest moves after which the Fip can sit with at most `max_overhang` cells of overhang. Returns nullopt
// if there is no solution, or if the search has found `max_states` positions without one.
std::optional<Solution> solve(const Board& start, std::span<const Pose> poses, int max_overhang,
                              size_t max_states = 200'000);

}  // namespace tuft::du_r_uruz
