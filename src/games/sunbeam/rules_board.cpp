#include <algorithm>
#include <cassert>

#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

static const struct { char sign; BeamObject thing; } KINDS[] = {
    {'/',  {.k = Kind::mirror, .rot = true}},
    {'\\', {.k = Kind::mirror, .o = true, .rot = true}},
    {'m',  {.k = Kind::mirror, .rot = true, .push = true}},
    {'w',  {.k = Kind::mirror, .o = true, .rot = true, .push = true}},
    {'V',  {.k = Kind::prism, .rot = true}},
    {'v',  {.k = Kind::prism, .o = true, .rot = true}},
    {'C',  {.k = Kind::chair, .push = true, .block = true}},
    {'O',  {.k = Kind::pouffe, .push = true, .block = true}},
    {'B',  {.k = Kind::books, .push = true, .block = true}},
    {'P',  {.k = Kind::plant, .push = true, .shade = true}},
    {'#',  {.k = Kind::sideboard, .block = true}},
    {'F',  {.k = Kind::fern, .shade = true}},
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
    assert(board.objs.size() <= MOST_THINGS && board.cols * board.rows <= 128);
    return board;
}

bool in_grid(const BeamBoard& board, Cell cell) { return cell.x >= 0 && cell.y >= 0 && cell.x < board.cols && cell.y < board.rows; }

int obj_at(const BeamBoard& board, Cell cell) {
    for (size_t i = 0; i < board.objs.size(); i++)
        if (board.objs[i].at == cell) return int(i);
    return -1;
}

bool can_push(const BeamBoard& board, int id, Way way) {
    const BeamObject& thing = board.objs[size_t(id)];
    const Cell to = thing.at + step(way);
    return thing.push && in_grid(board, to) && obj_at(board, to) < 0 &&
           std::none_of(board.targets.begin(), board.targets.end(), [&](const BeamTarget& target) { return target.at == to; });
}

bool apply_move(BeamBoard& board, const BoardMove& move) {
    if (move.id < 0 || size_t(move.id) >= board.objs.size()) return false;
    BeamObject& thing = board.objs[size_t(move.id)];
    if (move.push) {
        if (!can_push(board, move.id, *move.push)) return false;
        thing.at = thing.at + step(*move.push);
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
