// A tangle of yarn: knots in the plane, strands between them, and what is wrong with where the knots lie. Knows no level, time or finger.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "games/yarn_tangle/levels.h"

namespace tuft::yarn_tangle {

struct Strand {
    int a, b;  // the knots that it joins

    constexpr bool ends_at(int knot) const { return a == knot || b == knot; }
    constexpr bool shares_knot(const Strand& o) const { return ends_at(o.a) || ends_at(o.b); }
    constexpr bool operator==(const Strand&) const = default;
};

// Where the segment a–b meets c–d. Touching counts: an end on the other segment, and a piece of one line that both cover.
std::optional<Vec2> crossing(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
double distance_to_segment(Vec2 p, Vec2 a, Vec2 b);

struct Tangles {
    struct Crossing {
        std::array<int, 2> strands;
        Vec2 at;
    };
    struct Snag {  // a knot that lies on a strand
        int knot, strand;
    };
    std::vector<Crossing> crossings;
    std::vector<Snag> snags;

    int total() const { return int(crossings.size() + snags.size()); }
};
// Strands that share a knot never cross. A knot snags each strand of others that is nearer than `snag`; 0 counts crossings only.
void find_tangles(std::span<const Vec2> knots, std::span<const Strand> strands, double snag, Tangles& found);

// All places are shares of the area that the knots may lie in, 0 to 1 both ways.
struct Puzzle {
    std::vector<Vec2> solution;   // nothing crosses here, and no knot is near a strand
    std::vector<Strand> strands;
    std::vector<Vec2> start;
    int crossings = 0;            // at the start
};
// The same level gives the same puzzle, to the last bit.
Puzzle make_puzzle(const Level& level);

// The one knot to move, and where to.
struct KnotMove {
    int knot = 0;
    Vec2 to;  // as shares of the area
};
// What helps most now: the move that leaves the fewest tangles, and among those one that leads toward the solution. Where no single move
// helps, the worst knot goes to its place in the solution, and stays there: moves like these come to an end. The solution may lie mirrored. `area`
// is where the knots lie; they keep `apart` from each other.
KnotMove best_move(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area, double snag, double apart);

constexpr Vec2 in_area(const Rect& area, Vec2 share) { return {area.x + share.x * area.w, area.y + share.y * area.h}; }
constexpr Vec2 share_of(const Rect& area, Vec2 at) {
    return {std::clamp((at.x - area.x) / area.w, 0.0, 1.0), std::clamp((at.y - area.y) / area.h, 0.0, 1.0)};
}

}  // namespace tuft::yarn_tangle
