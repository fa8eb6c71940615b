// The shapes of the Fip, the seats where it fits, and the solver.
#include <algorithm>

#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

// ---- the shapes of the Fip

struct PoseCells {
    std::array<Cell, 4> cells;  // the head's cell is the first one
    int count, tail_index;
};
static constexpr PoseCells POSE_CELLS[] = {
    /* loaf    */ {{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}}, 4, 3},
    /* curl    */ {{{{0, 0}, {1, 0}, {0, 1}}},         3, 1},
    /* stretch */ {{{{0, 0}, {1, 0}, {2, 0}, {3, 0}}}, 4, 3},
    /* sploot  */ {{{{1, 0}, {0, 1}, {1, 1}, {2, 1}}}, 4, 2},
};

static constexpr FipShape turned_shape(const PoseCells& pose, int turns) {
    FipShape shape{.cell_array = pose.cells, .count = pose.count, .tail_index = pose.tail_index};
    Cell low = {9, 9}, high = {-9, -9};
    for (int i = 0; i < shape.count; i++) {
        Cell& cell = shape.cell_array[size_t(i)];
        for (int turn = 0; turn < turns; turn++) cell = {-cell.y, cell.x};  // a quarter turn clockwise around (0, 0)
        low = {std::min(low.x, cell.x), std::min(low.y, cell.y)};
        high = {std::max(high.x, cell.x), std::max(high.y, cell.y)};
    }
    // Move the upper left corner back to (0, 0).
    for (int i = 0; i < shape.count; i++) {
        Cell& cell = shape.cell_array[size_t(i)];
        cell = {cell.x - low.x, cell.y - low.y};
        shape.cell_set |= cell_bit(cell);
    }
    shape.w = high.x - low.x + 1;
    shape.h = high.y - low.y + 1;
    return shape;
}

// The shapes of all poses, by pose and number of quarter turns.
static constexpr auto SHAPES = [] {
    std::array<std::array<FipShape, 4>, std::size(POSES)> shapes;
    for (size_t pose = 0; pose < shapes.size(); pose++)
        for (int turns = 0; turns < 4; turns++) shapes[pose][size_t(turns)] = turned_shape(POSE_CELLS[pose], turns);
    return shapes;
}();

// `turns & 3` is `turns` modulo 4, and also works for negative numbers.
const FipShape& shape_of(Pose pose, int turns) { return SHAPES[size_t(pose)][size_t(turns & 3)]; }

// ---- seats

// Returns whether a Fip that covers the cells `fip` can sit in a holder. Inside the holder, nothing may lie under the
// Fip. The cells that hang over may only be on the floor or in other holders.
static bool can_sit_in(const Board& board, const Thing& holder, CellSet fip) {
    return std::all_of(board.things.begin(), board.things.end(), [&](const Thing& other) {
        if (&other == &holder || !(other.cells & fip)) return true;
        const bool is_under_overhang = !(other.cells & fip & holder.cells);
        if (is_under_overhang) return other.is_holder();
        return other.surrounds(holder);  // a larger holder below this one isn't in the way
    });
}

std::optional<Seat> seat_at(const Board& board, Pose pose, int turns, Cell at) {
    const FipShape& shape = shape_of(pose, turns);
    if (at.x < 0 || at.y < 0 || at.x > board.cols - shape.w || at.y > board.rows - shape.h) return {};
    const CellSet fip = shifted(shape.cell_set, at);
    std::optional<Seat> best;
    // The search begins at the head. So among holders with the same overhang, the one nearest to the head is chosen.
    for (const Cell& cell : shape.cells()) {
        for (size_t id = 0; id < board.things.size(); id++) {
            const Thing& holder = board.things[id];
            const bool is_open_holder = holder.is_holder() && !holder.is_closed;
            if (!is_open_holder || !(holder.cells & cell_bit(at + cell))) continue;
            const int overhang = std::popcount(fip & ~holder.cells);
            if (best && best->overhang <= overhang) continue;
            if (board.is_hidden(holder) || !can_sit_in(board, holder, fip)) continue;
            best = Seat{.pose = pose, .turns = turns & 3, .at = at, .holder = int(id), .overhang = overhang};
        }
    }
    return best;
}

std::optional<Seat> best_seat(const Board& board, std::span<const Pose> poses, int enough) {
    // Rule out most places by a quick test: a Fip can only sit where it is partly in an open holder, and where all
    // things under it are holders.
    CellSet open_holders = 0, other_things = 0;
    for (const Thing& thing : board.things) {
        if (!thing.is_holder()) other_things |= thing.cells;
        else if (!thing.is_closed) open_holders |= thing.cells;
    }
    const auto may_fit = [&](CellSet fip) { return !(fip & other_things) && fip & open_holders; };

    std::optional<Seat> best;
    for (const Pose pose : poses) {
        for (int turns = 0; turns < 4; turns++) {
            const FipShape& shape = shape_of(pose, turns);
            for (int y = 0; y + shape.h <= board.rows; y++) {
                for (int x = 0; x + shape.w <= board.cols; x++) {
                    if (!may_fit(shifted(shape.cell_set, {x, y}))) continue;
                    const auto seat = seat_at(board, pose, turns, {x, y});
                    if (!seat || (best && seat->overhang >= best->overhang)) continue;
                    best = seat;
                    if (best->overhang <= enough) return best;
                }
            }
        }
    }
    return best;
}

// ---- the solver

std::optional<Solution> solve(const Board& start, std::span<const Pose> poses, int max_overhang, size_t max_states) {
    std::optional<Seat> seat;
    const auto find_seat = [&](const Board& board) {
        seat = best_seat(board, poses, max_overhang);
        return seat && seat->overhang <= max_overhang;
    };
    if (find_seat(start)) return Solution{.moves = {}, .seat = *seat};

    Board board = start;
    const auto moves = shortest_solution(pack_board(start), max_states, [&](PackedBoard position, const auto& reach) {
        unpack_board(board, position);
        // Tries a move, reports the new position to the search, and takes the move back. Returns whether the Fip has a
        // good seat after the move.
        const auto try_move = [&](const BoardMove& move) {
            if (!apply_move(board, move)) return false;
            const bool is_solution = reach(pack_board(board), move, [&] { return find_seat(board); });
            unpack_board(board, position);
            return is_solution;
        };
        for (int id = 0; id < int(board.things.size()); id++) {
            const Thing& thing = board.things[size_t(id)];
            if (thing.is_closed && try_move({.id = id})) return true;
            if (!thing.can_slide) continue;
            for (const Direction direction : DIRECTIONS)
                if (try_move({.id = id, .push = direction})) return true;
        }
        return false;
    });
    if (!moves) return {};
    return Solution{.moves = *moves, .seat = *seat};
}

}  // namespace tuft::du_r_uruz
