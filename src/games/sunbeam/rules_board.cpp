// Reading a board's plan, and the moves on a board.
#include <algorithm>
#include <cassert>

#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

// The things that the characters of a plan stand for.
static const struct { char sign; Thing thing; } SIGNS[] = {
    {'/',  {.kind = ThingKind::mirror, .can_turn = true}},
    {'\\', {.kind = ThingKind::mirror, .is_backslash = true, .can_turn = true}},
    {'m',  {.kind = ThingKind::mirror, .can_turn = true, .can_slide = true}},
    {'w',  {.kind = ThingKind::mirror, .is_backslash = true, .can_turn = true, .can_slide = true}},
    {'V',  {.kind = ThingKind::prism, .can_turn = true}},
    {'v',  {.kind = ThingKind::prism, .is_backslash = true, .can_turn = true}},
    {'C',  {.kind = ThingKind::chair, .can_slide = true, .blocks_light = true}},
    {'O',  {.kind = ThingKind::pouffe, .can_slide = true, .blocks_light = true}},
    {'B',  {.kind = ThingKind::books, .can_slide = true, .blocks_light = true}},
    {'P',  {.kind = ThingKind::plant, .can_slide = true, .weakens_light = true}},
    {'#',  {.kind = ThingKind::sideboard, .blocks_light = true}},
    {'F',  {.kind = ThingKind::fern, .weakens_light = true}},
};

// Things and targets are stored in reading order, row by row. A thing's index in `things` is its
// id from then on, and a target's index is its bit in the masks of `Light`. A character that is
// neither a target nor in SIGNS leaves its cell empty.
Board parse_board(const BoardPlan& plan) {
    // The map is one string without row separators, so `cols` must not be 0. The division rounds
    // down, so characters after the last full row are ignored.
    const int rows = int(plan.map.size()) / plan.cols;
    Board board{.cols = plan.cols, .rows = rows, .things = {}, .targets = {}, .suns = plan.suns};
    for (int i = 0; i < board.cols * board.rows; i++) {
        const char sign = plan.map[size_t(i)];
        // With 5 columns, character 7 is at x = 2, y = 1.
        const Cell at = {i % board.cols, i / board.cols};
        if (sign == 'N' || sign == 'S') board.targets.push_back({.at = at, .is_seedling = sign == 'S'});
        for (const auto& entry : SIGNS) {
            if (entry.sign != sign) continue;
            board.things.push_back(entry.thing);
            board.things.back().at = at;
        }
    }
    // pack_board() has one byte for each thing, and 7 bits of it for the cell.
    assert(board.things.size() <= MAX_THINGS && board.cols * board.rows <= 128);
    return board;
}

bool is_on_board(const Board& board, Cell cell) {
    return cell.x >= 0 && cell.y >= 0 && cell.x < board.cols && cell.y < board.rows;
}

// The order of the search doesn't matter, because a plan puts at most one thing in a cell and
// can_push() refuses occupied cells.
int thing_at(const Board& board, Cell cell) {
    for (size_t id = 0; id < board.things.size(); id++)
        if (board.things[id].at == cell) return int(id);
    return NO_THING;
}

static bool has_target(const Board& board, Cell cell) {
    return std::ranges::any_of(board.targets, [&](const Target& target) { return target.at == cell; });
}

// `id` must be valid, as it isn't checked here. Targets must stay free because the light tracer
// looks for a target only in a cell without a thing.
bool can_push(const Board& board, int id, Direction direction) {
    const Thing& thing = board.things[size_t(id)];
    const Cell to = thing.at + cell_step(direction);
    return thing.can_slide && is_on_board(board, to) && thing_at(board, to) == NO_THING && !has_target(board, to);
}

// If this returns false, the board is unchanged. The solver relies on that: it restores the thing
// only after a successful move.
bool apply_move(Board& board, const BoardMove& move) {
    if (move.id < 0 || size_t(move.id) >= board.things.size()) return false;
    Thing& thing = board.things[size_t(move.id)];
    if (move.push) {
        if (!can_push(board, move.id, *move.push)) return false;
        thing.at = thing.at + cell_step(*move.push);
        return true;
    }
    if (!thing.can_turn) return false;
    // Turning has just two states, so a second turn undoes the first.
    thing.is_backslash = !thing.is_backslash;
    return true;
}

// This only finds the thing's id. Whether the move is allowed is decided in apply_move().
std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move) {
    const int id = thing_at(board, move.at);
    if (id == NO_THING) return {};
    return BoardMove{.id = id, .push = move.push};
}

}  // namespace tuft::sunbeam
