// The solver: which moves are possible on a board, and which of them lights all targets.
#include "games/sunbeam/light.h"

namespace tuft::sunbeam {

// Returns a thing's byte of the packed board, at its place. The lowest bit says how a pane stands, the others are the
// number of the cell.
static PackedBoard pack_thing(const Board& board, size_t id) {
    const Thing& thing = board.things[id];
    const int cell_number = thing.at.y * board.cols + thing.at.x;
    return PackedBoard(2 * cell_number + thing.is_backslash) << (8 * id);
}

PackedBoard pack_board(const Board& board) {
    PackedBoard packed = 0;
    for (size_t id = 0; id < board.things.size(); id++) packed |= pack_thing(board, id);
    return packed;
}

static void unpack_board(Board& board, PackedBoard packed) {
    for (size_t id = 0; id < board.things.size(); id++) {
        const int value = int(packed & 0xFF), cell_number = value / 2;
        board.things[id].at = {cell_number % board.cols, cell_number / board.cols};
        board.things[id].is_backslash = value % 2;
        packed >>= 8;
    }
}

std::optional<std::vector<BoardMove>> solve(const Board& start, size_t max_states) {
    Light light;
    trace_light(start, light);
    if (light.all_lit) return std::vector<BoardMove>();

    Board board = start;
    return shortest_solution(pack_board(start), max_states, [&](PackedBoard position, const auto& reach) {
        unpack_board(board, position);
        for (size_t id = 0; id < board.things.size(); id++) {
            const Thing before = board.things[id];
            const PackedBoard other_things = position & ~(PackedBoard(0xFF) << (8 * id));
            // Tries a move, reports the new position to the search, and takes the move back. Returns whether the move
            // solves the puzzle.
            const auto try_move = [&](std::optional<Direction> push) {
                const BoardMove move = {.id = int(id), .push = push};
                if (!apply_move(board, move)) return false;
                const bool is_solution = reach(other_things | pack_thing(board, id), move, [&] {
                    trace_light(board, light);
                    return light.all_lit;
                });
                board.things[id] = before;
                return is_solution;
            };
            if (before.can_turn && try_move({})) return true;
            if (!before.can_slide) continue;
            for (const Direction direction : DIRECTIONS)
                if (try_move(direction)) return true;
        }
        return false;
    });
}

}  // namespace tuft::sunbeam
