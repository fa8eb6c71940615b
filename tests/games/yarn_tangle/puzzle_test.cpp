// Tests of the puzzles in the mini-game yarn_tangle: how tangles are found, which puzzles the levels have, and the
// moves that hints show.
#include <gtest/gtest.h>

#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {
namespace {

// The same fractions lie closest together here, while the snag distance stays fixed. A puzzle
// without snags on this area therefore has the least room to spare.
constexpr Rect KNOT_AREA = {44, 126, 312, 334};  // the knot area on the smallest screen
// In stage units, and exclusive: a knot at exactly this distance from a strand is free.
constexpr double SNAG_DISTANCE = 7;

// Converts positions of knots to stage units. Puzzles store them as fractions of the knot area: (0, 0) is its upper
// left corner, and (1, 1) its lower right one.
std::vector<Vec2> to_stage(std::span<const Vec2> fractions_of_area) {
    // Distances must be measured after this conversion. Between fractions from 0 to 1, nearly
    // everything would be nearer than the snag distance of 7.
    std::vector<Vec2> positions;
    for (const Vec2 fraction : fractions_of_area) positions.push_back(share_to_stage(KNOT_AREA, fraction));
    return positions;
}

Tangles tangles_of(std::span<const Vec2> knots, std::span<const Strand> strands) {
    // Each call fills an object of its own, so the tangles of different arrangements can be held
    // side by side and compared.
    Tangles found;
    find_tangles(knots, strands, SNAG_DISTANCE, found);
    return found;
}

// ---- geometry

TEST(YarnGeometry, SegmentsThatTouchAlsoCross) {
    struct Case {
        const char* name;
        Vec2 a, b;  // ends of one segment
        Vec2 c, d;  // ends of the other segment
        // Empty if the segments have no point in common.
        std::optional<Vec2> crossing;
    };
    // Segments on one line are the special case: they may share a whole stretch, here from x = 5
    // to 10, of which a single point is reported, or none, as with the gap between 4 and 5.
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

TEST(YarnGeometry, DistanceToASegmentIsMeasuredToItsNearestPoint) {
    constexpr Vec2 LEFT_END = {0, 0}, RIGHT_END = {10, 0};
    constexpr Vec2 ABOVE_SEGMENT = {5, 3}, BEYOND_RIGHT_END = {15, 4};
    EXPECT_EQ(distance_to_segment(ABOVE_SEGMENT, LEFT_END, RIGHT_END), 3);
    // The point lies past the right end, so the distance is measured to that end, about 6.4.
    // Measured to the endless line, it would be just 4.
    EXPECT_NEAR(distance_to_segment(BEYOND_RIGHT_END, LEFT_END, RIGHT_END), std::hypot(5, 4), 0.001);
    constexpr Vec2 FIVE_FROM_LEFT_END = {3, 4};
    // Both ends are the same point, so there is no direction to project onto, and the distance to
    // that point counts.
    EXPECT_EQ(distance_to_segment(FIVE_FROM_LEFT_END, LEFT_END, LEFT_END), 5) << "for a segment without length";
}

TEST(YarnGeometry, AKnotCanOnlyLieOnStrandsOfOtherKnots) {
    const Strand strands[] = {{0, 1}, {1, 2}, {2, 3}};
    // Returns the tangles if knot 2 is at this distance from the strand between the knots 0 and 1.
    const auto tangles_at_distance = [&](double distance) {
        // The strand between the knots 0 and 1 lies along y = 0, and knot 2 hangs below its
        // middle. The strand from knot 2 to knot 3 leads further down, so it stays clear of the
        // first one unless the distance is 0.
        const std::vector<Vec2> knots = {{0, 0}, {100, 0}, {50, distance}, {50, 90}};
        return tangles_of(knots, strands);
    };
    const Tangles just_near_enough = tangles_at_distance(SNAG_DISTANCE - 0.1);
    // A total of 1 also shows that strands sharing a knot don't tangle there: knot 1 is an end of
    // two strands and counts neither as a crossing nor as a snag.
    EXPECT_EQ(just_near_enough.total(), 1);
    EXPECT_EQ(just_near_enough.snags[0].knot, 2);
    EXPECT_EQ(tangles_at_distance(SNAG_DISTANCE).total(), 0);

    const Tangles on_strand = tangles_at_distance(0);
    EXPECT_EQ(on_strand.snags.size(), 1u);
    // The strand between the knots 1 and 2 now lies on top of the first one too, but they share
    // knot 1, so it adds no second crossing.
    EXPECT_EQ(on_strand.crossings.size(), 1u) << "the strand between the knots 2 and 3 has to touch the other strand";
}

// ---- puzzles

// Players know these puzzles, so they must not change.
TEST(YarnPuzzle, TheFirstLevelKeepsItsPuzzle) {
    const Puzzle puzzle = make_puzzle(LEVELS[0]);
    const Vec2 solution[] = {{0.8226, 0.1228}, {0.7196, 0.8413}, {0.2770, 0.5165}, {0.3268, 0.2420}, {0.6732, 0.5279}};
    const Vec2 start[] = {{0.6142, 0.9505}, {0.9577, 0.5302}, {0.0858, 0.7610}, {0.1385, 0.1990}, {0.6665, 0.0832}};
    for (size_t knot = 0; knot < std::size(solution); knot++) {
        // The expected values have four decimals. Rounding shifts each coordinate by up to
        // 0.00005, which makes a distance of at most about 0.00007, below this limit.
        EXPECT_LT(distance(puzzle.solution[knot], solution[knot]), 1e-4);
        EXPECT_LT(distance(puzzle.start[knot], start[knot]), 1e-4);
    }
}

// It is enough to check where each puzzle's last knot starts, because that depends on all earlier random numbers.
TEST(YarnPuzzle, EveryLevelKeepsItsPuzzle) {
    struct Expected {
        size_t strands;
        int start_crossings;
        Vec2 last_knot_start;
    };
    // Rows belong to levels by their index, so a level that is added or moved needs the same
    // change here.
    const Expected expected_puzzles[] = {  // one for each level
        {.strands = 6, .start_crossings = 3, .last_knot_start = {0.6665, 0.0832}},
        {.strands = 8, .start_crossings = 5, .last_knot_start = {0.2916, 0.1040}},
        {.strands = 10, .start_crossings = 7, .last_knot_start = {0.9441, 0.5591}},
        {.strands = 12, .start_crossings = 11, .last_knot_start = {0.8390, 0.8126}},
        {.strands = 16, .start_crossings = 15, .last_knot_start = {0.4155, 0.0458}},
        {.strands = 20, .start_crossings = 23, .last_knot_start = {0.4311, 0.0587}},
    };
    for (size_t i = 0; i < std::size(LEVELS); i++) {
        const Level& level = LEVELS[i];
        const Expected& expected = expected_puzzles[i];
        const Puzzle puzzle = make_puzzle(level);
        EXPECT_EQ(puzzle.strands.size(), expected.strands) << level.name;
        EXPECT_EQ(puzzle.start_crossings, expected.start_crossings) << level.name;
        EXPECT_LT(distance(puzzle.start.back(), expected.last_knot_start), 1e-4) << level.name;
    }
}

TEST(YarnPuzzle, OnlyTheStartIsTangled) {
    for (const Level& level : LEVELS) {
        const Puzzle puzzle = make_puzzle(level);
        const Tangles in_solution = tangles_of(to_stage(puzzle.solution), puzzle.strands);
        EXPECT_EQ(in_solution.total(), 0) << level.name;
        const Tangles at_start = tangles_of(to_stage(puzzle.start), puzzle.strands);
        // Converting to stage units only shifts and stretches the picture, which keeps crossings
        // as they are. Snags do depend on the size of the area, because their distance is fixed.
        EXPECT_EQ(int(at_start.crossings.size()), puzzle.start_crossings) << level.name;
        EXPECT_TRUE(at_start.snags.empty()) << level.name;
    }
}

TEST(YarnPuzzle, HintsAloneSolveEveryLevel) {
    constexpr double MIN_KNOT_DISTANCE = 38;
    // In the level that starts with 23 crossings, a hint therefore has to remove more than four
    // tangles on average.
    constexpr int MAX_HINTS = 5;
    for (const Level& level : LEVELS) {
        const Puzzle puzzle = make_puzzle(level);
        std::vector<Vec2> knots = to_stage(puzzle.start);
        int hints = 0;
        int tangles = tangles_of(knots, puzzle.strands).total();
        // Only ends the loop if hints stop helping. The limit that matters is MAX_HINTS, checked
        // after the loop.
        constexpr int GIVE_UP_AFTER = 40;
        while (tangles > 0 && hints < GIVE_UP_AFTER) {
            const KnotMove move = best_move(puzzle, knots, KNOT_AREA, SNAG_DISTANCE, MIN_KNOT_DISTANCE);
            // The move is computed from the current positions in stage units, but its target is a
            // fraction of the area and has to be converted before it is stored.
            knots[size_t(move.knot)] = share_to_stage(KNOT_AREA, move.to);
            hints++;
            const int tangles_before = tangles;
            tangles = tangles_of(knots, puzzle.strands).total();
            // The total includes snags, so a hint that swaps a crossing for a snag isn't good
            // enough.
            EXPECT_LT(tangles, tangles_before) << level.name << ", hint " << hints;
        }
        EXPECT_LE(hints, MAX_HINTS) << level.name;
    }
}

}  // namespace
}  // namespace tuft::yarn_tangle
