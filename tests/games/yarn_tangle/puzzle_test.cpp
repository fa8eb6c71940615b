// Crossings and snags, the puzzles that come out of the seeds, and the search for the best move.
#include <gtest/gtest.h>

#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {
namespace {

constexpr Rect AREA = {44, 126, 312, 334};  // of the smallest board

std::vector<Vec2> on_board(std::span<const Vec2> shares) {
    std::vector<Vec2> places;
    for (const Vec2 share : shares) places.push_back(share_to_stage(AREA, share));
    return places;
}

Tangles tangles_of(std::span<const Vec2> knots, std::span<const Strand> strands, double snag = 7) {
    Tangles found;
    find_tangles(knots, strands, snag, found);
    return found;
}

TEST(YarnGeometry, TouchingIsCrossing) {
    struct Case {
        const char* what;
        Vec2 a, b, c, d;
        std::optional<Vec2> at;
    };
    for (const Case& c : {Case{"across", {0, 0}, {10, 0}, {5, -5}, {5, 5}, Vec2{5, 0}}, {"a T", {0, 0}, {10, 0}, {5, 0}, {5, 5}, Vec2{5, 0}},
                          {"a T from the other side", {5, 0}, {5, 5}, {0, 0}, {10, 0}, Vec2{5, 0}}, {"on one line", {0, 0}, {10, 0}, {5, 0}, {15, 0}, Vec2{5, 0}},
                          {"one after the other", {0, 0}, {4, 0}, {5, 0}, {9, 0}, {}}, {"side by side", {0, 0}, {10, 0}, {0, 1}, {10, 1}, {}},
                          {"past its end", {0, 0}, {10, 0}, {11, -5}, {11, 5}, {}}})
        EXPECT_EQ(find_crossing(c.a, c.b, c.c, c.d), c.at) << c.what;
    EXPECT_EQ(distance_to_segment({5, 3}, {0, 0}, {10, 0}), 3);
    EXPECT_NEAR(distance_to_segment({15, 4}, {0, 0}, {10, 0}), 6.403, 0.001) << "beyond its end";
    EXPECT_EQ(distance_to_segment({3, 4}, {0, 0}, {0, 0}), 5) << "a strand without length";
}

TEST(YarnGeometry, AKnotSnagsStrandsOfOthersOnly) {
    const Strand strands[] = {{0, 1}, {1, 2}, {2, 3}};
    const auto with = [&](double y) { return tangles_of(std::vector<Vec2>{{0, 0}, {100, 0}, {50, y}, {50, 90}}, strands); };
    EXPECT_EQ(with(6.9).total(), 1);
    EXPECT_EQ(with(6.9).snags[0].knot, 2);
    EXPECT_EQ(with(7).total(), 0);
    const Tangles lies_on_it = with(0);
    EXPECT_EQ(lies_on_it.snags.size(), 1u);
    EXPECT_EQ(lies_on_it.crossings.size(), 1u) << "with its strand that shares no knot";
}

TEST(YarnPuzzle, TheSeedsGiveThePuzzlesThatPlayersKnow) {
    const Puzzle first = make_puzzle(LEVELS[0]);
    const Vec2 solution[] = {{0.8226, 0.1228}, {0.7196, 0.8413}, {0.2770, 0.5165}, {0.3268, 0.2420}, {0.6732, 0.5279}};
    const Vec2 start[] = {{0.6142, 0.9505}, {0.9577, 0.5302}, {0.0858, 0.7610}, {0.1385, 0.1990}, {0.6665, 0.0832}};
    for (size_t i = 0; i < 5; i++) {
        EXPECT_LT(distance(first.solution[i], solution[i]), 1e-4);
        EXPECT_LT(distance(first.start[i], start[i]), 1e-4);
    }
    // The other levels by what their last knot's place tells: every number drawn before has had its part in it.
    const struct { size_t strands; int crossings; Vec2 last; } PUZZLES[] = {
        {6, 3, {0.6665, 0.0832}}, {8, 5, {0.2916, 0.1040}}, {10, 7, {0.9441, 0.5591}},
        {12, 11, {0.8390, 0.8126}}, {16, 15, {0.4155, 0.0458}}, {20, 23, {0.4311, 0.0587}}};
    for (int i = 0; i < 6; i++) {
        const Puzzle puzzle = make_puzzle(LEVELS[i]);
        EXPECT_EQ(puzzle.strands.size(), PUZZLES[i].strands) << LEVELS[i].name;
        EXPECT_EQ(puzzle.start_crossings, PUZZLES[i].crossings) << LEVELS[i].name;
        EXPECT_LT(distance(puzzle.start.back(), PUZZLES[i].last), 1e-4) << LEVELS[i].name;
        EXPECT_EQ(tangles_of(on_board(puzzle.solution), puzzle.strands).total(), 0) << LEVELS[i].name;
        const Tangles at_start = tangles_of(on_board(puzzle.start), puzzle.strands);
        EXPECT_EQ(int(at_start.crossings.size()), puzzle.start_crossings) << LEVELS[i].name;
        EXPECT_TRUE(at_start.snags.empty()) << LEVELS[i].name;
    }
}

TEST(YarnPuzzle, HintsAloneUntangleEveryLevel) {
    for (const Level& level : LEVELS) {
        const Puzzle puzzle = make_puzzle(level);
        std::vector<Vec2> knots = on_board(puzzle.start);
        int hints = 0;
        for (int left = tangles_of(knots, puzzle.strands).total(); hints < 40 && left > 0; hints++) {
            const KnotMove move = best_move(puzzle, knots, AREA, 7, 38);
            knots[size_t(move.knot)] = share_to_stage(AREA, move.to);
            const int before = std::exchange(left, tangles_of(knots, puzzle.strands).total());
            EXPECT_LT(left, before) << level.name << ", hint " << hints + 1;
        }
        EXPECT_LE(hints, 5) << level.name;
    }
}

}  // namespace
}  // namespace tuft::yarn_tangle
