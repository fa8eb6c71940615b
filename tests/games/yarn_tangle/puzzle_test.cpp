// Tests how tangles are found, which puzzles the levels have, and the moves that hints show.
#include <gtest/gtest.h>

#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {
namespace {

constexpr Rect KNOT_AREA = {44, 126, 312, 334};  // the knot area on the smallest screen
constexpr double SNAG_DISTANCE = 7;

std::vector<Vec2> to_stage(std::span<const Vec2> shares) {
    std::vector<Vec2> positions;
    for (const Vec2 share : shares) positions.push_back(share_to_stage(KNOT_AREA, share));
    return positions;
}

Tangles tangles_of(std::span<const Vec2> knots, std::span<const Strand> strands) {
    Tangles found;
    find_tangles(knots, strands, SNAG_DISTANCE, found);
    return found;
}

// ---- geometry

TEST(YarnGeometry, SegmentsThatTouchAlsoCross) {
    struct Case {
        const char* name;
        Vec2 a, b, c, d;
        std::optional<Vec2> crossing;
    };
    const Case cases[] = {
        {"an X",                              {0, 0}, {10, 0}, {5, -5},  {5, 5},  Vec2{5, 0}},
        {"a T",                               {0, 0}, {10, 0}, {5, 0},   {5, 5},  Vec2{5, 0}},
        {"a T, with the segments swapped",    {5, 0}, {5, 5},  {0, 0},   {10, 0}, Vec2{5, 0}},
        {"an overlap on one line",            {0, 0}, {10, 0}, {5, 0},   {15, 0}, Vec2{5, 0}},
        {"a gap on one line",                 {0, 0}, {4, 0},  {5, 0},   {9, 0},  {}},
        {"parallel segments",                 {0, 0}, {10, 0}, {0, 1},   {10, 1}, {}},
        {"a segment beyond the other's end",  {0, 0}, {10, 0}, {11, -5}, {11, 5}, {}},
    };
    for (const Case& c : cases) EXPECT_EQ(find_crossing(c.a, c.b, c.c, c.d), c.crossing) << c.name;
}

TEST(YarnGeometry, DistanceToASegment) {
    EXPECT_EQ(distance_to_segment({5, 3}, {0, 0}, {10, 0}), 3);
    EXPECT_NEAR(distance_to_segment({15, 4}, {0, 0}, {10, 0}), 6.403, 0.001) << "beyond the segment's end";
    EXPECT_EQ(distance_to_segment({3, 4}, {0, 0}, {0, 0}), 5) << "a segment without length";
}

TEST(YarnGeometry, AKnotCanOnlyLieOnStrandsOfOtherKnots) {
    const Strand strands[] = {{0, 1}, {1, 2}, {2, 3}};
    // Knot 2 is at a distance of `y` from the strand between the knots 0 and 1.
    const auto tangles_at = [&](double y) {
        return tangles_of(std::vector<Vec2>{{0, 0}, {100, 0}, {50, y}, {50, 90}}, strands);
    };
    EXPECT_EQ(tangles_at(6.9).total(), 1);
    EXPECT_EQ(tangles_at(6.9).snags[0].knot, 2);
    EXPECT_EQ(tangles_at(7).total(), 0);
    const Tangles touching = tangles_at(0);
    EXPECT_EQ(touching.snags.size(), 1u);
    EXPECT_EQ(touching.crossings.size(), 1u) << "the strand from knot 2 to knot 3 touches the strand below knot 2";
}

// ---- puzzles

// Players know these puzzles, so they must not change.
TEST(YarnPuzzle, EveryLevelKeepsItsPuzzle) {
    const Puzzle first = make_puzzle(LEVELS[0]);
    const Vec2 solution[] = {{0.8226, 0.1228}, {0.7196, 0.8413}, {0.2770, 0.5165}, {0.3268, 0.2420}, {0.6732, 0.5279}};
    const Vec2 start[] = {{0.6142, 0.9505}, {0.9577, 0.5302}, {0.0858, 0.7610}, {0.1385, 0.1990}, {0.6665, 0.0832}};
    for (size_t i = 0; i < 5; i++) {
        EXPECT_LT(distance(first.solution[i], solution[i]), 1e-4);
        EXPECT_LT(distance(first.start[i], start[i]), 1e-4);
    }

    // For the other levels, it is enough to check the last knot: its place depends on all random numbers before it.
    struct Expected {
        size_t strands;
        int start_crossings;
        Vec2 last_knot;
    };
    const Expected puzzles[] = {{6, 3, {0.6665, 0.0832}},   {8, 5, {0.2916, 0.1040}},   {10, 7, {0.9441, 0.5591}},
                                {12, 11, {0.8390, 0.8126}}, {16, 15, {0.4155, 0.0458}}, {20, 23, {0.4311, 0.0587}}};
    for (int i = 0; i < 6; i++) {
        const Puzzle puzzle = make_puzzle(LEVELS[i]);
        EXPECT_EQ(puzzle.strands.size(), puzzles[i].strands) << LEVELS[i].name;
        EXPECT_EQ(puzzle.start_crossings, puzzles[i].start_crossings) << LEVELS[i].name;
        EXPECT_LT(distance(puzzle.start.back(), puzzles[i].last_knot), 1e-4) << LEVELS[i].name;
        EXPECT_EQ(tangles_of(to_stage(puzzle.solution), puzzle.strands).total(), 0) << LEVELS[i].name;
        const Tangles at_start = tangles_of(to_stage(puzzle.start), puzzle.strands);
        EXPECT_EQ(int(at_start.crossings.size()), puzzle.start_crossings) << LEVELS[i].name;
        EXPECT_TRUE(at_start.snags.empty()) << LEVELS[i].name;
    }
}

TEST(YarnPuzzle, HintsAloneSolveEveryLevel) {
    constexpr double MIN_KNOT_DISTANCE = 38;
    for (const Level& level : LEVELS) {
        const Puzzle puzzle = make_puzzle(level);
        std::vector<Vec2> knots = to_stage(puzzle.start);
        int hints = 0;
        int tangles = tangles_of(knots, puzzle.strands).total();
        while (tangles > 0 && hints < 40) {
            const KnotMove move = best_move(puzzle, knots, KNOT_AREA, SNAG_DISTANCE, MIN_KNOT_DISTANCE);
            knots[size_t(move.knot)] = share_to_stage(KNOT_AREA, move.to);
            hints++;
            const int tangles_before = tangles;
            tangles = tangles_of(knots, puzzle.strands).total();
            EXPECT_LT(tangles, tangles_before) << level.name << ", hint " << hints;
        }
        EXPECT_LE(hints, 5) << level.name;
    }
}

}  // namespace
}  // namespace tuft::yarn_tangle
