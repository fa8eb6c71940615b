// Tests how light spreads over a board, which moves are possible, and the solver.
#include <gtest/gtest.h>

#include "games/sunbeam/levels.h"
#include "games/sunbeam/light.h"

namespace tuft::sunbeam {
namespace {

// Returns all segments of the light as text, such as "1.5,0-1.5,5.5 turn | 1.5,5.5-0,5.5 exit". Weakened segments also
// have their strength: "at 0.5".
std::string to_text(const Light& light) {
    static constexpr const char* ENDS[] = {"exit", "loop", "block", "turn", "split", "shade"};
    std::ostringstream text;
    for (const LightSegment& segment : light.segments) {
        if (&segment != &light.segments[0]) text << " | ";
        text << segment.from.x << ',' << segment.from.y << '-' << segment.to.x << ',' << segment.to.y;
        text << ' ' << ENDS[segment.end];
        if (segment.strength != 1) text << " at " << segment.strength;
    }
    return text.str();
}

TEST(Light, IsReflectedSplitWeakenedAndBlocked) {
    struct Case {
        const char* name;
        BoardPlan plan;
        const char* segments;
        uint32_t lit_targets, dim_targets;
    };
    const Case cases[] = {
        {"the first level", LEVELS[0].plan, "1.5,0-1.5,5.5 turn | 1.5,5.5-0,5.5 exit", 0, 0},
        {"leaves weaken the light", LEVELS[2].plan,
         "0,1.5-2.5,1.5 shade | 2.5,1.5-4.5,1.5 turn at 0.5 | 4.5,1.5-4.5,0 exit at 0.5", 0, 0},
        {"a prism splits the light without weakening it", LEVELS[5].plan,
         "2.5,0-2.5,3.5 split | 2.5,3.5-2.5,5.5 shade | 2.5,5.5-2.5,8 exit at 0.5 | 2.5,3.5-0,3.5 exit", 0, 0},
        {"a mirror like / reflects light from all four sides",
         {"/...", 4, {{{-1, 0}, right}, {{0, -1}, down}, {{4, 0}, left}, {{0, 1}, up}}},
         "0,0.5-0.5,0.5 turn | 0.5,0.5-0.5,0 exit | "
         "0.5,0-0.5,0.5 turn | 0.5,0.5-0,0.5 exit | "
         "4,0.5-0.5,0.5 turn | 0.5,0.5-0.5,1 exit | "
         "0.5,1-0.5,0.5 turn | 0.5,0.5-4,0.5 exit", 0, 0},
        {"in a ring of mirrors, the light ends where it would repeat itself",
         {"V..\\" "...." "\\../", 4, {{{0, -1}, down}}},
         "0.5,0-0.5,0.5 split | 0.5,0.5-0.5,2.5 turn | 0.5,2.5-3.5,2.5 turn | 3.5,2.5-3.5,0.5 turn | "
         "3.5,0.5-0.5,0.5 split | 0.5,0.5-0,0.5 exit | 0.5,0.5-0,0.5 exit | 0.5,0.5-0.5,1 loop", 0, 0},
        {"a thing right beside the sun blocks all light", {"C..", 3, {{{-1, 0}, right}}}, "", 0, 0},
        {"full light outshines weak light", {"P.N" "..." "...", 3, {{{-1, 0}, right}, {{2, -1}, down}}},
         "0,0.5-0.5,0.5 shade | 0.5,0.5-3,0.5 exit at 0.5 | 2.5,0-2.5,3 exit", 1, 0},
        {"weak light alone", {"P.NS", 4, {{{-1, 0}, right}}}, "0,0.5-0.5,0.5 shade | 0.5,0.5-4,0.5 exit at 0.5", 0, 3},
    };
    for (const Case& c : cases) {
        const Light light = trace_light(parse_board(c.plan));
        EXPECT_EQ(to_text(light), c.segments) << c.name;
        EXPECT_EQ(light.lit_targets, c.lit_targets) << c.name;
        EXPECT_EQ(light.dim_targets, c.dim_targets) << c.name;
    }
}

TEST(Light, MeasuresTheDistanceFromTheSun) {
    const Light light = trace_light(parse_board(LEVELS[5].plan));
    std::vector<double> distances;
    for (const LightSegment& segment : light.segments) {
        distances.insert(distances.end(), {segment.from_distance, segment.to_distance});
    }
    const std::vector<double> expected = {0, 3.5, 3.5, 5.5, 5.5, 8, 3.5, 6};
    EXPECT_EQ(distances, expected) << "the reflected beam begins at the prism's distance";
    EXPECT_EQ(light.length(), 8);
}

TEST(Board, ThingsCanOnlyBePushedOntoFreeFloor) {
    struct Case {
        int level;
        Cell at;
        std::optional<Direction> push;
        bool allowed;
    };
    const Case cases[] = {
        {2, {2, 1}, up, false},     // a plant against the sideboard
        {2, {2, 1}, right, true},   // a plant onto free floor
        {2, {2, 0}, left, false},   // the sideboard is too heavy
        {0, {5, 1}, right, false},  // off the board
        {0, {0, 6}, left, false},
        {0, {1, 5}, right, false},  // a mirror without castors
        {0, {1, 5}, {}, true},
        {0, {3, 2}, {}, false},     // a chair can't be turned
        {4, {4, 1}, {}, true},
        {5, {3, 6}, {}, true},      // a mirror on castors can be turned and pushed
        {5, {3, 6}, down, true},
    };
    for (const Case& c : cases) {
        Board board = parse_board(LEVELS[c.level].plan);
        const PackedBoard before = pack_board(board);
        const BoardMove move = *move_by_cell(board, {c.at, c.push});
        EXPECT_EQ(apply_move(board, move), c.allowed) << c.level << ": " << c.at.x << ", " << c.at.y;
        EXPECT_EQ(pack_board(board) != before, c.allowed);
    }
    Board board = parse_board({"CN", 2, {}});
    EXPECT_FALSE(apply_move(board, {0, right})) << "nothing can be pushed onto a cushion";
    EXPECT_FALSE(apply_move(board, {7, {}})) << "there is no thing with this id";
    EXPECT_FALSE(move_by_cell(board, {{1, 0}})) << "there is no thing on this cell";
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevel) {
    const size_t move_counts[] = {1, 2, 4, 5, 5, 7};
    for (int i = 0; i < 6; i++) {
        Board board = parse_board(LEVELS[i].plan);
        const auto found = solve(board);
        ASSERT_TRUE(found) << LEVELS[i].name;
        EXPECT_EQ(found->size(), move_counts[i]);
        std::vector<BoardMove> stored;
        for (const CellMove& move : LEVELS[i].solution) {
            EXPECT_FALSE(trace_light(board).all_lit);
            stored.push_back(move_by_cell(board, move).value());
            ASSERT_TRUE(apply_move(board, stored.back()));
        }
        EXPECT_TRUE(trace_light(board).all_lit);
        EXPECT_EQ(*found, stored) << LEVELS[i].name;
    }
}

TEST(Solver, ReportsSolvedAndUnsolvableBoards) {
    EXPECT_EQ(solve(parse_board({".N", 2, {{{-1, 0}, right}}})), std::vector<BoardMove>());
    EXPECT_FALSE(solve(parse_board({"#N" "O.", 2, {{{-1, 0}, right}}})));
    EXPECT_FALSE(solve(parse_board(LEVELS[5].plan), 1000)) << "the search stops at its limit";
    for (const LessonPage& page : LESSON_PAGES) {
        EXPECT_EQ(solve(parse_board(page.plan)).value().size(), 1u) << "each lesson needs a single move";
    }
}

}  // namespace
}  // namespace tuft::sunbeam
