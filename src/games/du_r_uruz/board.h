// The board of Du R Uruz: boxes and other things to sit in, what lies in and between them, and a Fip that pours itself into whatever shape fits.
// A board is plain data; every rule here is a function of it.
#pragma once
#include <array>
#include <bit>
#include <span>
#include <string_view>

#include "rules/minigame/board_solver.h"

namespace tuft::du_r_uruz {

// A set of cells: a bit for each, 8 a row, and at most 7 of them used. So a step to any side is a shift, and "lies in" a single question.
using Cells = uint64_t;
constexpr int place_of(Cell cell) { return 8 * cell.y + cell.x; }
constexpr Cells only(Cell cell) { return Cells(1) << place_of(cell); }
constexpr Cell first(Cells cells) { return {std::countr_zero(cells) % 8, std::countr_zero(cells) / 8}; }  // row by row
constexpr Cell last(Cells cells) { return {7 - std::countl_zero(cells) % 8, 7 - std::countl_zero(cells) / 8}; }
constexpr Cells moved(Cells cells, Cell by) { return place_of(by) < 0 ? cells >> -place_of(by) : cells << place_of(by); }

enum class Kind : uint8_t {
    box, basket, tray, shoe, hat, bag,  // holders: the Fip sits in them, and things lie in them
    paper, parcel, yarn, mouse,         // loose things
    rack, umbrellas, stairs, table,     // furniture, which stays where it is
};

struct Thing {
    Kind kind = Kind::box;
    Cells cells = 0;      // a rectangle
    bool closed = false;  // until it is tapped
    bool push = false;

    bool holds() const { return kind <= Kind::bag; }
    bool fixed() const { return kind >= Kind::rack; }
    int size() const { return std::popcount(cells); }
    bool lies_in(const Thing& other) const { return !(cells & ~other.cells); }
    // What is pushed along with a holder.
    bool contents_of(const Thing& holder) const;
    // Whether this is a larger holder around the other.
    bool surrounds(const Thing& other) const { return holds() && size() > other.size() && other.lies_in(*this); }
};

// A board as designers write it: a row of characters for each of its rows. On its left, what stands there; on its right, what lies loose there.
//     B  box     C  the same, closed     K  basket   T  tray      O  shoe     G  bag
//     R  shoe rack   U  umbrella stand   S  stairs   D  side table
//     p  paper   k  parcel   y  ball of wool   m  toy mouse   h  hat          .  nothing
// Standing things of one character that touch are one thing; a loose one has a cell.
struct Puzzle {
    std::string_view map;
    int cols = 6;
};

struct Board {
    int cols = 0, rows = 0;
    Cells floor = 0;
    std::vector<Thing> things;  // a thing's number is its place here

    // A closed holder around it hides it.
    bool hidden(const Thing& thing) const;
};

Board parse_level(const Puzzle& puzzle);
// What a finger means that comes down on this cell: the smallest thing there, or the closed box that hides it. −1 where only furniture is.
int pick_at(const Board& board, Cell cell);
bool can_push(const Board& board, int id, Direction direction);
// A tap opens what is closed. Answers whether the move is allowed; a refused one changes nothing.
bool apply_move(Board& board, const BoardMove& move);
// Nothing where there is nothing to pick.
std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move);

// Where everything lies that can move, and what is open.
PackedBoard pack_board(const Board& board);
void restore_board(Board& board, PackedBoard key);

// ---- the Fip

enum class Pose : uint8_t { loaf, curl, stretch, sploot };
inline constexpr Pose POSES[] = {Pose::loaf, Pose::curl, Pose::stretch, Pose::sploot};

// A pose after so many quarter turns clockwise.
struct Form {
    std::array<Cell, 4> cell = {};  // its head lies in the first one, and they keep their order as it turns
    int count = 4;
    int tail = 3;                   // the cell that its tail leaves from
    int w = 0, h = 0;
    Cells cells = 0;

    std::span<const Cell> all() const { return {cell.data(), size_t(count)}; }
    Vec2 middle() const { return {w / 2.0, h / 2.0}; }
};
const Form& form_of(Pose pose, int turns);

// Where the Fip sits: `at` is the upper left corner of its form.
struct Seat {
    Pose pose = Pose::loaf;
    int turns = 0;
    Cell at = {};
    int in = -1;   // the holder's number
    int over = 0;  // how many of its cells don't lie in there

    const Form& form() const { return form_of(pose, turns); }
    Vec2 middle() const { return to_vec(at) + form().middle(); }
};
// It needs an open holder under it. There it lies on nothing but larger holders around that one, outside on floor or other holders.
std::optional<Seat> fit_at(const Board& board, Pose pose, int turns, Cell at);
// The one with the least over; among equal ones the first by the order of the poses, turns, rows and columns. The first with no more than `enough` will do.
std::optional<Seat> best_seat(const Board& board, std::span<const Pose> poses, int enough = 0);

// ---- the solver

struct Solution {
    std::vector<BoardMove> moves;
    Seat seat;
};
// The fewest moves after which the Fip can sit with no more than `max_over` cells over. Nothing where there is no way,
// or none was found before so many boards had been seen.
std::optional<Solution> solve(const Board& start, std::span<const Pose> poses, int max_over,
                              size_t max_states = 200'000);

}  // namespace tuft::du_r_uruz
