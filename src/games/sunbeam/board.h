// The board of the mini-game "sunbeam": a floor with mirrors, furniture and plants, which the player turns and pushes.
// Sunlight enters the board from outside; light.h says how the light spreads.
//
// A board is plain data, and all its rules are functions. Read a level's plan with parse_board(), change the board with
// apply_move(), or let solve() find the best moves.
#pragma once
#include <string_view>

#include "base/static_vector.h"
#include "rules/minigame/board_solver.h"

namespace tuft::sunbeam {

enum class ThingKind : uint8_t { mirror, prism, chair, pouffe, books, plant, sideboard, fern };

// Something that stands on a cell. Its id is its index in Board::things.
struct Thing {
    ThingKind kind = ThingKind::mirror;
    bool is_backslash = false;   // how a mirror or prism stands, seen from above: like "\" if true, like "/" if false
    bool can_turn = false;       // whether a tap turns the thing
    bool can_slide = false;      // whether a finger can push the thing
    bool blocks_light = false;
    bool weakens_light = false;  // whether light passes the thing, but is only half as strong afterwards
    Cell at = {};

    // Whether this is a mirror or a prism: an upright sheet of glass.
    bool is_pane() const { return kind == ThingKind::mirror || kind == ThingKind::prism; }
};
inline constexpr int NO_THING = -1;  // an id that stands for "no thing"

// A cell that the light has to reach. Light passes over targets, and nothing can be pushed onto them.
struct Target {
    Cell at;
    bool is_seedling = false;  // a seedling in a pot if true, a cushion for the Fip if false
};

// A sun shines onto the board from a cell just outside it.
struct Sun {
    Cell at;
    Direction direction;
};

// A board as designers write it. The map has a character for each cell, row by row:
//     / \  mirror             m w  mirror on castors (m stands like /, w like \)
//     V v  prism (V stands like /, v like \)
//     C  chair   O  pouffe    B  books   P  plant
//     #  sideboard and F  fern, which are too heavy to push
//     N  the Fip's cushion    S  seedling             .  floor
struct BoardPlan {
    std::string_view map;
    int cols = 6;
    StaticVector<Sun> suns;
};

struct Board {
    int cols = 0, rows = 0;
    std::vector<Thing> things;
    std::vector<Target> targets;
    StaticVector<Sun> suns;
};

Board parse_board(const BoardPlan& plan);
bool is_on_board(const Board& board, Cell cell);
// Returns the id of the thing on a cell, or NO_THING.
int thing_at(const Board& board, Cell cell);
// Returns whether a thing can be pushed to the next cell. That cell must be on the board, without a thing or a target.
bool can_push(const Board& board, int id, Direction direction);
// Turns or pushes a thing. Returns false and changes nothing if the move isn't possible.
bool apply_move(Board& board, const BoardMove& move);
// Converts a move on a cell to a move of the thing that stands there. Returns nullopt if the cell is empty.
std::optional<BoardMove> move_by_cell(const Board& board, const CellMove& move);

// Packs everything that moves can change into one number: the cell of each thing, and how mirrors and prisms stand.
PackedBoard pack_board(const Board& board);

// Returns the fewest moves that light all targets. The list is empty if they are lit already. Returns nullopt if there
// is no solution, or if the search has found `max_states` positions without one. Among equally short solutions, moves
// of things with a lower id come first. For each thing, a turn comes before pushes up, down, left and right.
std::optional<std::vector<BoardMove>> solve(const Board& start, size_t max_states = 300'000);

}  // namespace tuft::sunbeam
