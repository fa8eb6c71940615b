#include <algorithm>
#include <cassert>
#include <utility>

#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

static constexpr struct { char sign; Kind kind; bool closed = false; } SIGNS[] = {
    {'B', Kind::box}, {'C', Kind::box, true}, {'K', Kind::basket}, {'T', Kind::tray}, {'O', Kind::shoe}, {'G', Kind::bag}, {'h', Kind::hat},
    {'p', Kind::paper}, {'k', Kind::parcel}, {'y', Kind::yarn}, {'m', Kind::mouse},
    {'R', Kind::rack}, {'U', Kind::umbrellas}, {'S', Kind::stairs}, {'D', Kind::table},
};

bool Thing::contents_of(const Thing& holder) const {
    return holder.holds() && this != &holder && !fixed() && lies_in(holder) && !(holds() && size() == holder.size());
}

bool Board::hidden(const Thing& thing) const {
    return std::any_of(things.begin(), things.end(), [&](const Thing& other) { return other.closed && other.surrounds(thing); });
}

// All that can be reached from a cell within this set.
static Cells patch(Cells all, Cells from) {
    for (Cells grown = from;; from = grown) {
        for (const Direction direction : DIRECTIONS) grown |= moved(from, cell_step(direction)) & all;
        if (grown == from) return from;
    }
}

Board parse_level(const Puzzle& puzzle) {
    const int cols = puzzle.cols, rows = int(puzzle.map.size()) / (2 * cols + 1);
    assert(cols < 8 && rows <= 8);
    Board board{.cols = cols, .rows = rows, .floor = 0, .things = {}};
    for (const bool loose : {false, true}) {
        const auto sign_at = [&](Cell cell) { return puzzle.map[size_t(cell.y * (2 * cols + 1) + cell.x + (loose ? cols + 1 : 0))]; };
        Cells taken = 0;
        for (int i = 0; i < cols * rows; i++) {
            const Cell at = {i % cols, i / cols};
            board.floor |= only(at);
            const auto sign = std::find_if(std::begin(SIGNS), std::end(SIGNS), [&](const auto& s) { return s.sign == sign_at(at); });
            if (sign == std::end(SIGNS) || taken & only(at)) continue;
            Cells cells = only(at);
            if (!loose) {
                Cells alike = 0;
                for (int j = i; j < cols * rows; j++)
                    if (const Cell cell = {j % cols, j / cols}; sign_at(cell) == sign->sign) alike |= only(cell);
                cells = patch(alike, cells);
            }
            taken |= cells;
            board.things.push_back({.kind = sign->kind, .cells = cells, .closed = sign->closed, .push = loose});
        }
    }
    assert(size_t(std::count_if(board.things.begin(), board.things.end(), [](const Thing& thing) { return !thing.fixed(); })) <= MAX_THINGS);
    return board;
}

int pick_at(const Board& board, Cell cell) {
    if (cell.x < 0 || cell.y < 0 || cell.x >= board.cols || cell.y >= board.rows) return -1;
    const auto rank = [](const Thing& thing) { return 2 * thing.size() + !thing.holds(); };
    int found = -1;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        if (thing.cells & only(cell) && !thing.fixed() && (found < 0 || rank(thing) < rank(board.things[size_t(found)]))) found = int(id);
    }
    if (found < 0) return -1;
    int lid = found;
    for (size_t id = 0; id < board.things.size(); id++) {
        const Thing& thing = board.things[id];
        if (thing.closed && thing.surrounds(board.things[size_t(found)]) && thing.size() > board.things[size_t(lid)].size()) lid = int(id);
    }
    return lid;
}

bool can_push(const Board& board, int id, Direction direction) {
    const Thing& thing = board.things[size_t(id)];
    const Cells to = moved(thing.cells, cell_step(direction));
    if (!thing.push || to & ~board.floor || std::popcount(to) < thing.size() || board.hidden(thing)) return false;
    return std::none_of(board.things.begin(), board.things.end(), [&](const Thing& other) {
        if (&other == &thing || !(other.cells & to) || (!other.fixed() && other.contents_of(thing))) return false;
        const bool goes_in = other.holds() && !other.closed && !(to & ~other.cells) && !(thing.holds() && thing.size() >= other.size());
        return !goes_in;
    });
}

bool apply_move(Board& board, const BoardMove& move) {
    if (move.id < 0 || size_t(move.id) >= board.things.size()) return false;
    Thing& thing = board.things[size_t(move.id)];
    if (!move.push) return std::exchange(thing.closed, false);
    if (!can_push(board, move.id, *move.push)) return false;
    const Thing before = thing;
    for (Thing& other : board.things)
        if (&other == &thing || other.contents_of(before)) other.cells = moved(other.cells, cell_step(*move.push));
    return true;
}

std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move) {
    const int id = pick_at(board, move.at);
    if (id < 0) return {};
    return BoardMove{id, move.push};
}

PackedBoard pack_board(const Board& board) {
    PackedBoard key = 0;
    for (const Thing& thing : board.things)
        if (!thing.fixed()) key = key << 8 | PackedBoard(2 * std::countr_zero(thing.cells) + thing.closed);
    return key;
}

void restore_board(Board& board, PackedBoard key) {
    for (auto thing = board.things.rbegin(); thing != board.things.rend(); ++thing) {
        if (thing->fixed()) continue;
        thing->cells = thing->cells >> std::countr_zero(thing->cells) << (key % 256 / 2);
        thing->closed = key % 2;
        key >>= 8;
    }
}

}  // namespace tuft::du_r_uruz
