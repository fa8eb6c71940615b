// The board of Ruzedor: things on a tiled floor, which the player turns and pushes, and the sun that shines in from beside it.
// A board is plain data; every rule here is a function of it.
#pragma once
#include <string_view>

#include "base/static_vector.h"
#include "rules/minigame/board_solver.h"

namespace tuft::sunbeam {

enum class Kind : uint8_t { mirror, prism, chair, pouffe, books, plant, sideboard, fern };

// Something that stands on a cell. Its number is its place in the board's list.
struct BeamObject {
    Kind kind = Kind::mirror;
    bool o = false;      // how a pane stands, seen from above: "/", or "\" when set
    bool rot = false;    // a tap turns it
    bool push = false;   // a drag pushes it
    bool block = false;  // light ends here
    bool shade = false;  // light goes on half as strong
    Cell at = {};

    bool pane() const { return kind == Kind::mirror || kind == Kind::prism; }
};

// What the light has to reach. Nothing may stand on it, and light passes over it.
struct BeamTarget {
    Cell at;
    bool seed = false;   // a seedling in its pot; otherwise a cushion to nap on
};

// The sun shines from a cell outside the board.
struct SunSource {
    Cell at;
    Direction d;
};

// A board as designers write it: a character for each cell, row by row.
//     / \  mirror      m w  the same on castors      V v  prism, as / and \ stand
//     C  chair   O  pouffe   B  books   P  plant     #  sideboard, F  fern: both too heavy to push
//     N  the Fip's cushion   S  seedling             .  floor
struct Puzzle {
    std::string_view map;
    int cols = 6;
    StaticVector<SunSource> sun;
};

struct BeamBoard {
    int cols = 0, rows = 0;
    std::vector<BeamObject> objs;
    std::vector<BeamTarget> targets;
    StaticVector<SunSource> sources;
};

BeamBoard parse_level(const Puzzle& puzzle);
bool in_grid(const BeamBoard& board, Cell cell);
int obj_at(const BeamBoard& board, Cell cell);  // its number; −1 where nothing stands
// A thing is pushed onto free floor only: not off the board, not onto things or targets.
bool can_push(const BeamBoard& board, int id, Direction direction);
// A tap turns a thing. Answers whether the move is allowed; a refused one changes nothing.
bool apply_move(BeamBoard& board, const BoardMove& move);
// Nothing where no thing stands.
std::optional<BoardMove> move_by_cell(const BeamBoard& board, const CellMove& move);

// The cell of each thing and how it stands.
PackedBoard pack_board(const BeamBoard& board);

// The shortest way to light every target; among equal ones the first by the things' order, a turn before pushes up, down, left and right.
// Empty on a board that is done; nothing where there is no way, or none was found before so many positions had been seen.
std::optional<std::vector<BoardMove>> solve(const BeamBoard& start, size_t max_states = 300'000);

}  // namespace tuft::sunbeam
