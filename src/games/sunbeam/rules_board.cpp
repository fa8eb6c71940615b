#include <algorithm>
#include <cassert>

#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

static const struct { char sign; BeamObject thing; } KINDS[] = {
    {'/',  {.kind = Kind::mirror, .rot = true}},
    {'\\', {.kind = Kind::mirror, .o = true, .rot = true}},
    {'m',  {.kind = Kind::mirror, .rot = true, .push = true}},
    {'w',  {.kind = Kind::mirror, .o = true, .rot = true, .push = true}},
    {'V',  {.kind = Kind::prism, .rot = true}},
    {'v',  {.kind = Kind::prism, .o = true, .rot = true}},
    {'C',  {.kind = Kind::chair, .push = true, .block = true}},
    {'O',  {.kind = Kind::pouffe, .push = true, .block = true}},
    {'B',  {.kind = Kind::books, .push = true, .block = true}},
    {'P',  {.kind = Kind::plant, .push = true, .shade = true}},
    {'#',  {.kind = Kind::sideboard, .block = true}},
    {'F',  {.kind = Kind::fern, .shade = true}},
};

BeamBoard parse_level(const Puzzle& puzzle) {
    BeamBoard board{.cols = puzzle.cols, .rows = int(puzzle.map.size()) / puzzle.cols, .objs = {}, .targets = {}, .sources = puzzle.sun};
    for (int i = 0; i < board.cols * board.rows; i++) {
        const char sign = puzzle.map[size_t(i)];
        const Cell at = {i % board.cols, i / board.cols};
        if (sign == 'N' || sign == 'S') board.targets.push_back({at, sign == 'S'});
        for (const auto& kind : KINDS)
            if (kind.sign == sign) {
                board.objs.push_back(kind.thing);
                board.objs.back().at = at;
            }
    }
    assert(board.objs.size() <= MAX_THINGS && board.cols * board.rows <= 128);
    return board;
}

bool in_grid(const BeamBoard& board, Cell cell) { return cell.x >= 0 && cell.y >= 0 && cell.x < board.cols && cell.y < board.rows; }

int obj_at(const BeamBoard& board, Cell cell) {
    for (size_t i = 0; i < board.objs.size(); i++)
        if (board.objs[i].at == cell) return int(i);
    return -1;
}

bool can_push(const BeamBoard& board, int id, Direction direction) {
    const BeamObject& thing = board.objs[size_t(id)];
    const Cell to = thing.at + cell_step(direction);
    return thing.push && in_grid(board, to) && obj_at(board, to) < 0 &&
           std::none_of(board.targets.begin(), board.targets.end(), [&](const BeamTarget& target) { return target.at == to; });
}

bool apply_move(BeamBoard& board, const BoardMove& move) {
    if (move.id < 0 || size_t(move.id) >= board.objs.size()) return false;
    BeamObject& thing = board.objs[size_t(move.id)];
    if (move.push) {
        if (!can_push(board, move.id, *move.push)) return false;
        thing.at = thing.at + cell_step(*move.push);
        return true;
    }
    if (!thing.rot) return false;
    thing.o = !thing.o;
    return true;
}

std::optional<BoardMove> move_by_cell(const BeamBoard& board, const CellMove& move) {
    const int id = obj_at(board, move.at);
    if (id < 0) return {};
    return BoardMove{id, move.push};
}

}  // namespace tuft::sunbeam
