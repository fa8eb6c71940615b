// How sunlight spreads over a board. Mirrors reflect it, prisms split it, and leaves weaken it.
#pragma once
#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

// A straight piece of a beam.
struct LightSegment {
    // The reason why a segment ends.
    enum End : uint8_t {
        exit,   // the light leaves the board
        loop,   // the light reaches a cell that light has already entered in the same direction
        block,  // a thing stops the light
        turn,   // a mirror reflects the light
        split,  // a prism splits the light: one beam goes straight on, a second one is reflected
        shade,  // leaves weaken the light
    };
    Vec2 from, to;              // on the board, in cells
    double strength = 1;        // 1 when it comes from the sun; each plant on its path halves it
    End end = exit;
    int thing = NO_THING;       // id of the thing at the end
    double from_distance = 0;   // length of the light's path from the sun to `from`, in cells
    double to_distance = 0;     // length of the light's path from the sun to `to`, in cells
    bool operator==(const LightSegment&) const = default;
};

// A thing that the light reaches.
struct LightHit {
    int thing;                            // id
    std::optional<Direction> stopped_in;  // direction of the light if the thing stops it; empty if the light goes on
};

// All light on a board.
struct Light {
    std::vector<LightSegment> segments;
    std::vector<LightHit> hits;
    uint32_t lit_targets = 0;  // bit i is set if light of full strength reaches target i
    uint32_t dim_targets = 0;  // bit i is set if only weakened light reaches target i
    bool all_lit = false;      // whether there are targets, and all of them are lit

    bool is_lit(size_t target) const { return lit_targets >> target & 1; }
    bool is_dim(size_t target) const { return dim_targets >> target & 1; }
    // Returns the length of the longest path from a sun, in cells.
    double length() const;
    bool hits_thing(int id) const;
};

Light trace_light(const Board& board);
// Replaces `light`. Reusing the same object saves allocations.
void trace_light(const Board& board, Light& light);

// Returns the direction of light after a reflection. The pane stands like "\" if `is_backslash`, otherwise like "/".
constexpr Direction reflect(bool is_backslash, Direction direction) {
    constexpr Direction REFLECTED[2][4] = {
        // up, down, left, right
        {Direction::right, Direction::left, Direction::down, Direction::up},
        {Direction::left, Direction::right, Direction::up, Direction::down},
    };
    return REFLECTED[is_backslash][int(direction)];
}

}  // namespace tuft::sunbeam
