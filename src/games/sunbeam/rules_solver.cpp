#include "games/sunbeam/light.h"

namespace tuft::sunbeam {

static PackedBoard place(const BeamBoard& board, size_t id) {
    const BeamObject& thing = board.objs[id];
    return PackedBoard(2 * (thing.at.y * board.cols + thing.at.x) + thing.o) << (8 * id);
}

PackedBoard pack_board(const BeamBoard& board) {
    PackedBoard key = 0;
    for (size_t id = 0; id < board.objs.size(); id++) key |= place(board, id);
    return key;
}

static void restore_board(BeamBoard& board, PackedBoard key) {
    for (size_t id = 0; id < board.objs.size(); id++, key >>= 8) {
        const int value = int(key & 0xFF), cell = value / 2;
        board.objs[id].at = {cell % board.cols, cell / board.cols};
        board.objs[id].o = value % 2;
    }
}

std::optional<std::vector<BoardMove>> solve(const BeamBoard& start, size_t max_states) {
    BeamTrace light;
    trace(start, light);
    if (light.done) return std::vector<BoardMove>();

    BeamBoard board = start;
    return shortest_solution(pack_board(start), max_states, [&](PackedBoard key, const auto& reach) {
        restore_board(board, key);
        for (size_t id = 0; id < board.objs.size(); id++) {
            const BeamObject before = board.objs[id];
            const PackedBoard others = key & ~(PackedBoard(0xFF) << (8 * id));
            const auto leads_to_light = [&](std::optional<Direction> push) {
                const BoardMove move = {int(id), push};
                if (!apply_move(board, move)) return false;
                const bool done = reach(others | place(board, id), move, [&] {
                    trace(board, light);
                    return light.done;
                });
                board.objs[id] = before;
                return done;
            };
            if (before.rot && leads_to_light({})) return true;
            if (!before.push) continue;
            for (const Direction direction : DIRECTIONS)
                if (leads_to_light(direction)) return true;
        }
        return false;
    });
}

}  // namespace tuft::sunbeam
