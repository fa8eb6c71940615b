// The fewest moves that solve a board. All that can change on it is packed into one number, so that hundreds of thousands of positions take
// a fraction of a second.
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <unordered_set>
#include <vector>

#include "rules/minigame/board_moves.h"

namespace tuft {

// A byte for each thing that can change.
using PackedBoard = uint64_t;
inline constexpr size_t MAX_THINGS = 8;

// The shortest way from `start`, which is no goal itself, to a goal; among equal ones the first in the order of the moves. `expand` gets each
// position, nearest first, and calls reach(next, move, is_goal) for each of its moves; where that answers true the goal is found and it has to
// answer true at once. Nothing where there is no way, or none was found before so many positions had been seen.
template <class Expand>
std::optional<std::vector<BoardMove>> shortest_solution(PackedBoard start, size_t max_states, Expand&& expand) {
    struct Found {
        PackedBoard key;
        size_t before;  // the position from which the move led here
        BoardMove move;
    };
    std::vector<Found> found = {{start, 0, {}}};
    std::unordered_set<PackedBoard> seen = {start};
    for (size_t at = 0, layer_end = 0; at < found.size(); at++) {
        if (at == layer_end) {
            if (found.size() >= max_states) return {};
            layer_end = found.size();
        }
        const auto reach = [&](PackedBoard next, const BoardMove& move, auto&& is_goal) {
            if (!seen.insert(next).second) return false;
            found.push_back({next, at, move});
            return bool(is_goal());
        };
        if (!expand(found[at].key, reach)) continue;
        std::vector<BoardMove> moves;
        for (size_t back = found.size() - 1; back != 0; back = found[back].before) moves.push_back(found[back].move);
        std::reverse(moves.begin(), moves.end());
        return moves;
    }
    return {};
}

}  // namespace tuft
