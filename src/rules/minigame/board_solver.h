// A solver for board puzzles: a breadth-first search for the fewest moves. Each position of the board is packed into
// one number, so that hundreds of thousands of them can be searched in a fraction of a second.
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <unordered_set>
#include <vector>

#include "rules/minigame/board_moves.h"

namespace tuft {

// A position of the board, with one byte for each thing that can change.
using PackedBoard = uint64_t;
inline constexpr size_t MAX_THINGS = 8;

// Returns the shortest list of moves from `start` to a position that solves the puzzle, or nullopt if there is no
// solution. Also returns nullopt if the search has found `max_states` positions; it checks this limit only before it
// goes on to longer solutions. `start` itself must not be solved.
//
// The game provides `expand(position, reach)`. For each possible move, it calls reach(next_position, move, is_solved),
// where is_solved() returns whether the next position solves the puzzle. If reach() returns true, a solution is found,
// and `expand` has to return true at once. After the last move, `expand` returns false. If several solutions are
// equally short, the result is the one whose moves `expand` tries first.
template <class Expand>
std::optional<std::vector<BoardMove>> shortest_solution(PackedBoard start, size_t max_states, Expand&& expand) {
    struct Reached {
        PackedBoard position;
        size_t previous;  // index of the position from which `move` led here
        BoardMove move;
    };
    std::vector<Reached> reached = {{start, 0, {}}};
    std::unordered_set<PackedBoard> seen = {start};
    size_t layer_end = 0;  // positions before this index take as many moves as the current one, or fewer
    for (size_t current = 0; current < reached.size(); current++) {
        if (current == layer_end) {
            if (reached.size() >= max_states) return {};
            layer_end = reached.size();
        }
        const auto reach = [&](PackedBoard next, const BoardMove& move, auto&& is_solved) {
            const bool is_new = seen.insert(next).second;
            if (!is_new) return false;
            reached.push_back({next, current, move});
            return bool(is_solved());
        };
        if (!expand(reached[current].position, reach)) continue;

        // The solved position was reached last: follow the moves back to the start.
        std::vector<BoardMove> moves;
        for (size_t i = reached.size() - 1; i != 0; i = reached[i].previous) moves.push_back(reached[i].move);
        std::reverse(moves.begin(), moves.end());
        return moves;
    }
    return {};
}

}  // namespace tuft
