// The way of the sunlight over a board. It bends at mirrors, splits at prisms and is weakened by leaves.
#pragma once
#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

// A straight stretch of light.
struct BeamSegment {
    enum End : uint8_t {
        exit,   // it leaves the board
        loop,   // it meets light that went the same way before
        block, turn, split, shade,  // what the thing at its end does
    };
    Vec2 from, to;           // in cells
    double s = 1;            // strength: 1 from the sun, halved by every plant
    End end = exit;
    int id = -1;             // the thing at its end
    double d0 = 0, d1 = 0;   // how far from its sun the light is at both ends, along its way
    bool operator==(const BeamSegment&) const = default;
};

struct BeamHit {
    int id;
    std::optional<Direction> stopped;  // the way in which the light struck what it couldn't pass
};

struct BeamTrace {
    std::vector<BeamSegment> segs;
    std::vector<BeamHit> hits;
    uint32_t lit = 0, dim = 0;   // a bit for each target: reached by full light, or by weakened light alone
    bool done = false;           // all targets are lit

    bool is_lit(size_t target) const { return lit >> target & 1; }
    bool is_dim(size_t target) const { return dim >> target & 1; }
    double length() const;       // of the longest way
    bool touches(int id) const;
};

BeamTrace trace(const BeamBoard& board);
// The same into a trace that is used again and again.
void trace(const BeamBoard& board, BeamTrace& into);

// Where a pane that stands like "/", or like "\" when `o` is set, sends light that came this way.
constexpr Direction reflect(bool o, Direction direction) {
    constexpr Direction TO[2][4] = {
        {Direction::right, Direction::left, Direction::down, Direction::up},
        {Direction::left, Direction::right, Direction::up, Direction::down},
    };
    return TO[o][int(direction)];
}

}  // namespace tuft::sunbeam
