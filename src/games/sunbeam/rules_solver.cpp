#include <algorithm>
#include <bit>

#include "games/sunbeam/light.h"

namespace tuft::sunbeam {

static Position place(const BeamBoard& board, size_t id) {
    const BeamObject& thing = board.objs[id];
    return Position(2 * (thing.at.y * board.cols + thing.at.x) + thing.o) << (8 * id);
}

Position state_key(const BeamBoard& board) {
    Position key = 0;
    for (size_t id = 0; id < board.objs.size(); id++) key |= place(board, id);
    return key;
}

static void take_position(BeamBoard& board, Position key) {
    for (size_t id = 0; id < board.objs.size(); id++, key >>= 8) {
        const int value = int(key & 0xFF), cell = value / 2;
        board.objs[id].at = {cell % board.cols, cell / board.cols};
        board.objs[id].o = value % 2;
    }
}

// Positions that were seen: a table of keys in which a free place is looked for from where the key belongs.
class Seen {
public:
    // False where it was there before.
    bool add(Position key) {
        if (!put(key)) return false;
        if (2 * ++count_ > table_.size()) grow();
        return true;
    }

private:
    static constexpr Position FREE = ~Position(0);  // no cell has this number

    bool put(Position key) {
        for (size_t i = key * 0x9E3779B97F4A7C15ull >> shift_;; i = (i + 1) % table_.size()) {
            if (table_[i] == key) return false;
            if (table_[i] == FREE) {
                table_[i] = key;
                return true;
            }
        }
    }
    void grow() {
        const std::vector<Position> old = std::exchange(table_, std::vector<Position>(4 * table_.size(), FREE));
        shift_ -= 2;
        for (const Position key : old)
            if (key != FREE) put(key);
    }

    std::vector<Position> table_ = std::vector<Position>(1024, FREE);
    int shift_ = 54;  // the table's size takes the upper 10 bits
    size_t count_ = 0;
};

std::optional<std::vector<BeamMove>> solve(const BeamBoard& start, size_t max_states) {
    BeamTrace light;
    trace(start, light);
    if (light.done) return std::vector<BeamMove>();

    struct Found {
        Position key;
        size_t before;  // the position from which the move led here
        BeamMove move;
    };
    std::vector<Found> found = {{state_key(start), 0, {}}};
    Seen seen;
    seen.add(found[0].key);
    BeamBoard board = start;

    const auto way_to = [&](size_t at) {
        std::vector<BeamMove> moves;
        for (; at != 0; at = found[at].before) moves.push_back(found[at].move);
        std::reverse(moves.begin(), moves.end());
        return moves;
    };
    for (size_t at = 0, layer_end = 0; at < found.size(); at++) {
        if (at == layer_end) {
            if (found.size() >= max_states) return {};
            layer_end = found.size();
        }
        const Position key = found[at].key;
        take_position(board, key);
        for (size_t id = 0; id < board.objs.size(); id++) {
            const BeamObject before = board.objs[id];
            const Position others = key & ~(Position(0xFF) << (8 * id));
            const auto leads_to_light = [&](std::optional<Way> push) {
                const BeamMove move = {int(id), push};
                if (!apply_move(board, move)) return false;
                const Position next = others | place(board, id);
                bool done = false;
                if (seen.add(next)) {
                    found.push_back({next, at, move});
                    trace(board, light);
                    done = light.done;
                }
                board.objs[id] = before;
                return done;
            };
            if (before.rot && leads_to_light({})) return way_to(found.size() - 1);
            if (!before.push) continue;
            for (const Way way : WAYS)
                if (leads_to_light(way)) return way_to(found.size() - 1);
        }
    }
    return {};
}

}  // namespace tuft::sunbeam
