// The board of Ruzedor: things on a tiled floor, which the player turns and pushes, and the sun that shines in from beside it.
// A board is plain data; every rule here is a function of it.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "base/geometry.h"

namespace tuft::sunbeam {

struct Cell {
    int x = 0, y = 0;

    constexpr Cell operator+(Cell o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 corner() const { return {double(x), double(y)}; }
    constexpr Vec2 centre() const { return {x + 0.5, y + 0.5}; }
    constexpr bool operator==(const Cell&) const = default;
};

enum class Way : uint8_t { up, down, left, right };
inline constexpr Way WAYS[] = {Way::up, Way::down, Way::left, Way::right};
constexpr Cell step(Way way) {
    constexpr Cell STEPS[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return STEPS[int(way)];
}

// The same as a direction on the floor.
constexpr Vec2 unit(Way way) { return step(way).corner(); }

enum class Kind : uint8_t { mirror, prism, chair, pouffe, books, plant, sideboard, fern };

// Something that stands on a cell. Its number is its place in the board's list.
struct BeamObject {
    Kind k = Kind::mirror;
    bool o = false;      // how a pane stands, seen from above: "/", or "\" when set
    bool rot = false;    // a tap turns it
    bool push = false;   // a drag pushes it
    bool block = false;  // light ends here
    bool shade = false;  // light goes on half as strong
    Cell at = {};

    bool pane() const { return k == Kind::mirror || k == Kind::prism; }
};

// What the light has to reach. Nothing may stand on it, and light passes over it.
struct BeamTarget {
    Cell at;
    bool seed = false;   // a seedling in its pot; otherwise a cushion to nap on
};

// The sun shines from a cell outside the board.
struct SunSource {
    Cell at;
    Way d;
};

// A board as designers write it: a character for each cell, row by row.
//     / \  mirror      m w  the same on castors      V v  prism, as / and \ stand
//     C  chair   O  pouffe   B  books   P  plant     #  sideboard, F  fern: both too heavy to push
//     N  the Fip's cushion   S  seedling             .  floor
struct Puzzle {
    std::string_view map;
    int cols = 6;
    std::vector<SunSource> sun;
};

struct BeamBoard {
    int cols = 0, rows = 0;
    std::vector<BeamObject> objs;
    std::vector<BeamTarget> targets;
    std::vector<SunSource> sources;
};

// A turn, or a push by one cell. Solutions are written by the cell in which the thing stands at that moment.
struct BeamMove {
    int id = 0;
    std::optional<Way> push = {};
    bool operator==(const BeamMove&) const = default;
};
struct CellMove {
    Cell at;
    std::optional<Way> push = {};
};

BeamBoard parse_level(const Puzzle& puzzle);
bool in_grid(const BeamBoard& board, Cell cell);
int obj_at(const BeamBoard& board, Cell cell);  // its number; −1 where nothing stands
// A thing is pushed onto free floor only: not off the board, not onto things or targets.
bool can_push(const BeamBoard& board, int id, Way way);
// Answers whether the move is allowed; a refused one changes nothing.
bool apply_move(BeamBoard& board, const BeamMove& move);
// Nothing where no thing stands.
std::optional<BeamMove> move_by_cell(const BeamBoard& board, const CellMove& move);

// All that can change on a board, a byte for each thing: its cell and how it stands.
using Position = uint64_t;
inline constexpr size_t MOST_THINGS = 8;
Position state_key(const BeamBoard& board);

// The shortest way to light every target; among equal ones the first by the things' order, a turn before pushes up, down, left and right.
// Empty on a board that is done; nothing where there is no way, or none was found before so many positions had been seen.
std::optional<std::vector<BeamMove>> solve(const BeamBoard& start, size_t max_states = 300'000);

}  // namespace tuft::sunbeam
