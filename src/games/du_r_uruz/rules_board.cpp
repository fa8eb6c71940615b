// Reading a board's plan, and the moves on a board.
#include <algorithm>
#include <cassert>

#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

bool Thing::lies_in(const Thing& holder) const {
    if (!holder.is_holder() || this == &holder || is_furniture() || !is_within(holder)) return false;
    const bool is_holder_of_same_size = is_holder() && size() == holder.size();
    return !is_holder_of_same_size;
}

bool Board::is_hidden(const Thing& thing) const {
    return std::any_of(things.begin(), things.end(),
                       [&](const Thing& other) { return other.is_closed && other.surrounds(thing); });
}

// ---- reading a plan

struct Sign {
    char sign;
    ThingKind kind;
    bool is_closed = false;
};
static constexpr Sign SIGNS[] = {
    {'B', ThingKind::box},   {'C', ThingKind::box, true},  {'K', ThingKind::basket}, {'T', ThingKind::tray},
    {'O', ThingKind::shoe},  {'G', ThingKind::bag},        {'h', ThingKind::hat},
    {'p', ThingKind::paper}, {'k', ThingKind::parcel},     {'y', ThingKind::yarn},   {'m', ThingKind::mouse},
    {'R', ThingKind::rack},  {'U', ThingKind::umbrellas},  {'S', ThingKind::stairs}, {'D', ThingKind::table},
};

// Returns the part of `cells` that is connected with the cell `start`.
static CellSet connected_cells(CellSet cells, Cell start) {
    CellSet found = cell_bit(start);
    while (true) {
        CellSet grown = found;
        for (const Direction direction : DIRECTIONS) grown |= shifted(found, cell_step(direction)) & cells;
        if (grown == found) return found;
        found = grown;
    }
}

// Adds all things of one group of characters: the loose things on the right of each row, or the others on the left.
static void add_things(Board& board, const BoardPlan& plan, bool are_loose) {
    const int row_length = 2 * board.cols + 1, group_start = are_loose ? board.cols + 1 : 0;
    const auto sign_at = [&](Cell cell) { return plan.map[size_t(cell.y * row_length + cell.x + group_start)]; };
    const auto cell_number = [&](int i) { return Cell{i % board.cols, i / board.cols}; };
    const int cell_count = board.cols * board.rows;

    CellSet taken = 0;
    for (int i = 0; i < cell_count; i++) {
        const Cell at = cell_number(i);
        const auto sign = std::ranges::find(SIGNS, sign_at(at), &Sign::sign);
        if (sign == std::end(SIGNS) || taken & cell_bit(at)) continue;

        CellSet cells = cell_bit(at);
        if (!are_loose) {
            CellSet same_sign = 0;
            for (int j = i; j < cell_count; j++)
                if (sign_at(cell_number(j)) == sign->sign) same_sign |= cell_bit(cell_number(j));
            cells = connected_cells(same_sign, at);
        }
        taken |= cells;
        board.things.push_back(
            {.kind = sign->kind, .cells = cells, .is_closed = sign->is_closed, .can_slide = are_loose});
    }
}

Board parse_board(const BoardPlan& plan) {
    const int cols = plan.cols, rows = int(plan.map.size()) / (2 * cols + 1);
    assert(cols < 8 && rows <= 8);
    Board board{.cols = cols, .rows = rows, .floor = 0, .things = {}};
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < cols; x++) board.floor |= cell_bit({x, y});
    add_things(board, plan, /*are_loose=*/false);
    add_things(board, plan, /*are_loose=*/true);

    // pack_board() has one byte for each thing that can change.
    assert(size_t(std::ranges::count_if(board.things, [](const Thing& thing) { return !thing.is_furniture(); })) <=
           MAX_THINGS);
    return board;
}

// ---- moves

// Returns the id of the smallest thing on a cell, without furniture. A hat comes before paper that lies in it.
static int smallest_thing(const Board& board, Cell cell) {
    const auto rank = [](const Thing& thing) { return 2 * thing.size() + !thing.is_holder(); };
    int smallest = NO_THING;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        if (!(thing.cells & cell_bit(cell)) || thing.is_furniture()) continue;
        if (smallest == NO_THING || rank(thing) < rank(board.things[size_t(smallest)])) smallest = int(id);
    }
    return smallest;
}

int touched_thing(const Board& board, Cell cell) {
    if (cell.x < 0 || cell.y < 0 || cell.x >= board.cols || cell.y >= board.rows) return NO_THING;
    const int smallest = smallest_thing(board, cell);
    if (smallest == NO_THING) return NO_THING;

    int outermost = smallest;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        const bool hides_it = thing.is_closed && thing.surrounds(board.things[size_t(smallest)]);
        if (hides_it && thing.size() > board.things[size_t(outermost)].size()) outermost = int(id);
    }
    return outermost;
}

// Returns whether a thing that is pushed onto the cells `to` fits into a holder. The holder has to be open and contain
// all these cells. If the thing is a holder itself, it also has to be smaller.
static bool can_enter(const Thing& holder, const Thing& pushed, CellSet to) {
    if (!holder.is_holder() || holder.is_closed || to & ~holder.cells) return false;
    return !pushed.is_holder() || pushed.size() < holder.size();
}

bool can_push(const Board& board, int id, Direction direction) {
    const Thing& thing = board.things[size_t(id)];
    if (!thing.can_slide) return false;
    const CellSet to = shifted(thing.cells, cell_step(direction));
    const bool stays_on_board = !(to & ~board.floor) && std::popcount(to) == thing.size();
    if (!stays_on_board || board.is_hidden(thing)) return false;
    for (const Thing& other : board.things) {
        if (&other == &thing || !(other.cells & to) || other.lies_in(thing)) continue;
        if (!can_enter(other, thing, to)) return false;
    }
    return true;
}

static bool open_box(Thing& thing) {
    if (!thing.is_closed) return false;
    thing.is_closed = false;
    return true;
}

bool apply_move(Board& board, const BoardMove& move) {
    if (move.id < 0 || size_t(move.id) >= board.things.size()) return false;
    Thing& thing = board.things[size_t(move.id)];
    if (!move.push) return open_box(thing);
    if (!can_push(board, move.id, *move.push)) return false;

    const Thing before = thing;
    for (Thing& other : board.things) {
        const bool moves = &other == &thing || other.lies_in(before);
        if (moves) other.cells = shifted(other.cells, cell_step(*move.push));
    }
    return true;
}

std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move) {
    const int id = touched_thing(board, move.at);
    if (id == NO_THING) return {};
    return BoardMove{.id = id, .push = move.push};
}

// ---- packing

// Each thing except furniture has one byte. The lowest bit says whether the thing is closed. The other bits are the bit
// index of its first cell. The last thing has the lowest byte.
PackedBoard pack_board(const Board& board) {
    PackedBoard packed = 0;
    for (const Thing& thing : board.things) {
        if (thing.is_furniture()) continue;
        packed = packed << 8 | PackedBoard(2 * std::countr_zero(thing.cells) + thing.is_closed);
    }
    return packed;
}

void unpack_board(Board& board, PackedBoard packed) {
    for (auto thing = board.things.rbegin(); thing != board.things.rend(); ++thing) {
        if (thing->is_furniture()) continue;
        const int first_bit = int(packed % 256 / 2);
        const CellSet cells_at_origin = thing->cells >> std::countr_zero(thing->cells);
        thing->cells = cells_at_origin << first_bit;
        thing->is_closed = packed % 2;
        packed >>= 8;
    }
}

}  // namespace tuft::du_r_uruz
