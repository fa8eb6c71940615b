// The puzzles of the mini-game "yarn_tangle": knots, the strands of yarn between them, and the tangles that the player
// has to undo.
//
// Knots have positions in one of two forms. Puzzles store them as shares of the area in which knots can lie: (0, 0) is
// its upper left corner, and (1, 1) its lower right one. Everything on the screen is in stage units. share_to_stage()
// and stage_to_share() convert between the two.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "games/yarn_tangle/levels.h"

namespace tuft::yarn_tangle {

constexpr Vec2 share_to_stage(const Rect& area, Vec2 share) {
    return {area.x + share.x * area.w, area.y + share.y * area.h};
}
// Points outside the area are moved to its edge.
constexpr Vec2 stage_to_share(const Rect& area, Vec2 at) {
    return {std::clamp((at.x - area.x) / area.w, 0.0, 1.0), std::clamp((at.y - area.y) / area.h, 0.0, 1.0)};
}

// A straight piece of yarn between two knots.
struct Strand {
    int a, b;  // indices of the two knots

    constexpr bool ends_at(int knot) const { return a == knot || b == knot; }
    constexpr bool shares_knot(const Strand& other) const { return ends_at(other.a) || ends_at(other.b); }
    constexpr bool operator==(const Strand&) const = default;
};

// ---- tangles ----

// Returns the point at which the line segments a–b and c–d meet, or nullopt if they don't. Segments that only touch
// also meet. If they overlap along a line, the result is an end of one of them.
std::optional<Vec2> find_crossing(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
// Returns the distance of the point `p` from the line segment a–b.
double distance_to_segment(Vec2 p, Vec2 a, Vec2 b);

// Everything that is still wrong with the positions of the knots.
struct Tangles {
    // Two strands that cross.
    struct Crossing {
        std::array<int, 2> strands;  // indices of the strands
        Vec2 at;                     // point at which the strands cross
    };
    // A knot that lies on a strand.
    struct Snag {
        int knot, strand;  // indices
    };
    std::vector<Crossing> crossings;
    std::vector<Snag> snags;

    int total() const { return int(crossings.size() + snags.size()); }
};
// Finds all crossings and snags, and stores them in `found`. Two strands that share a knot never count as crossing. A
// knot counts as a snag if its distance from a strand is less than `snag_distance`. The two knots at the ends of a
// strand aren't snags on that strand. If `snag_distance` is 0, only crossings are found.
void find_tangles(std::span<const Vec2> knots, std::span<const Strand> strands, double snag_distance, Tangles& found);

// ---- puzzles ----

struct Puzzle {
    std::vector<Vec2> solution;  // positions of the knots without any tangles, as shares of the area
    std::vector<Vec2> start;     // positions of the knots at the start, as shares of the area
    std::vector<Strand> strands;
    int start_crossings = 0;  // number of crossings when the knots are at `start`
};
// Makes the puzzle of a level. The same level always gives exactly the same puzzle.
Puzzle make_puzzle(const Level& level);

// ---- hints ----

struct KnotMove {
    int knot = 0;  // index of the knot
    Vec2 to;       // new position of the knot, as a share of the area
};
// Returns the move that helps most now.
//
// This is the move that leaves the fewest tangles. Among equals, it is a short move that ends near the knot's place in
// the solution, or in a mirror image of the solution. If no single move reduces the tangles, the result moves the most
// tangled knot to its place in the solution. Knots that are already there aren't moved again, so that one hint doesn't
// undo another.
//
// `knots` and `area` are in stage units. The knot is moved to a place at least `min_knot_distance` from all others,
// except when it goes to its place in the solution.
KnotMove best_move(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area, double snag_distance,
                   double min_knot_distance);

}  // namespace tuft::yarn_tangle
