// The light's way, what may be moved, and the solver.
#include <gtest/gtest.h>

#include "games/sunbeam/levels.h"
#include "games/sunbeam/light.h"

namespace tuft::sunbeam {
namespace {

// "1.5,0-1.5,5.5 turn | …": a trace as one reads it.
std::string told(const BeamTrace& light) {
    static constexpr const char* ENDS[] = {"exit", "loop", "block", "turn", "split", "shade"};
    std::ostringstream text;
    for (const BeamSegment& seg : light.segs) {
        if (&seg != &light.segs[0]) text << " | ";
        text << seg.from.x << ',' << seg.from.y << '-' << seg.to.x << ',' << seg.to.y << ' ' << ENDS[seg.end];
        if (seg.s != 1) text << " at " << seg.s;
    }
    return text.str();
}

TEST(Light, GoesItsWay) {
    struct Case {
        const char* what;
        Puzzle puzzle;
        const char* way;
        uint32_t lit, dim;
    };
    const Case cases[] = {
        {"the first level", LEVELS[0].puzzle, "1.5,0-1.5,5.5 turn | 1.5,5.5-0,5.5 exit", 0, 0},
        {"leaves weaken it", LEVELS[2].puzzle,
         "0,1.5-2.5,1.5 shade | 2.5,1.5-4.5,1.5 turn at 0.5 | 4.5,1.5-4.5,0 exit at 0.5", 0, 0},
        {"a prism lets half of it pass and loses nothing", LEVELS[5].puzzle,
         "2.5,0-2.5,3.5 split | 2.5,3.5-2.5,5.5 shade | 2.5,5.5-2.5,8 exit at 0.5 | 2.5,3.5-0,3.5 exit", 0, 0},
        {"all four ways at /", {"/...", 4, {{{-1, 0}, right}, {{0, -1}, down}, {{4, 0}, left}, {{0, 1}, up}}},
         "0,0.5-0.5,0.5 turn | 0.5,0.5-0.5,0 exit | 0.5,0-0.5,0.5 turn | 0.5,0.5-0,0.5 exit | 4,0.5-0.5,0.5 turn | 0.5,0.5-0.5,1 exit | "
         "0.5,1-0.5,0.5 turn | 0.5,0.5-4,0.5 exit", 0, 0},
        {"in a ring of mirrors it ends where it was before", {"V..\\" "...." "\\../", 4, {{{0, -1}, down}}},
         "0.5,0-0.5,0.5 split | 0.5,0.5-0.5,2.5 turn | 0.5,2.5-3.5,2.5 turn | 3.5,2.5-3.5,0.5 turn | 3.5,0.5-0.5,0.5 split | 0.5,0.5-0,0.5 exit | "
         "0.5,0.5-0,0.5 exit | 0.5,0.5-0.5,1 loop", 0, 0},
        {"no light beside a blocked sun", {"C..", 3, {{{-1, 0}, right}}}, "", 0, 0},
        {"full light outshines weak light", {"P.N" "..." "...", 3, {{{-1, 0}, right}, {{2, -1}, down}}},
         "0,0.5-0.5,0.5 shade | 0.5,0.5-3,0.5 exit at 0.5 | 2.5,0-2.5,3 exit", 1, 0},
        {"weak light alone", {"P.NS", 4, {{{-1, 0}, right}}}, "0,0.5-0.5,0.5 shade | 0.5,0.5-4,0.5 exit at 0.5", 0, 3},
    };
    for (const Case& c : cases) {
        const BeamTrace light = trace(parse_level(c.puzzle));
        EXPECT_EQ(told(light), c.way) << c.what;
        EXPECT_EQ(light.lit, c.lit) << c.what;
        EXPECT_EQ(light.dim, c.dim) << c.what;
    }
}

TEST(Light, GrowsAlongItsWay) {
    const BeamTrace light = trace(parse_level(LEVELS[5].puzzle));
    std::vector<double> ways;
    for (const BeamSegment& seg : light.segs) ways.insert(ways.end(), {seg.d0, seg.d1});
    EXPECT_EQ(ways, (std::vector<double>{0, 3.5, 3.5, 5.5, 5.5, 8, 3.5, 6})) << "the prism's branch sets out when the light is there";
    EXPECT_EQ(light.length(), 8);
}

TEST(Board, AThingIsPushedOntoFreeFloorOnly) {
    struct Case {
        int level;
        Cell at;
        std::optional<Direction> push;
        bool allowed;
    };
    for (const Case& c : {Case{2, {2, 1}, up, false}, {2, {2, 1}, right, true}, {2, {2, 0}, left, false}, {0, {5, 1}, right, false}, {0, {0, 6}, left, false},
                          {0, {1, 5}, right, false}, {0, {1, 5}, {}, true}, {0, {3, 2}, {}, false}, {4, {4, 1}, {}, true}, {5, {3, 6}, {}, true}, {5, {3, 6}, down, true}}) {
        BeamBoard board = parse_level(LEVELS[c.level].puzzle);
        const PackedBoard before = pack_board(board);
        EXPECT_EQ(apply_move(board, *move_by_cell(board, {c.at, c.push})), c.allowed) << c.level << ": " << c.at.x << ", " << c.at.y;
        EXPECT_EQ(pack_board(board) != before, c.allowed);
    }
    BeamBoard beside_cushion = parse_level({"CN", 2, {}});
    EXPECT_FALSE(apply_move(beside_cushion, {0, right}));
    EXPECT_FALSE(apply_move(beside_cushion, {7, {}}));
    EXPECT_FALSE(move_by_cell(beside_cushion, {{1, 0}}));
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevelAndNoneIsShorter) {
    const size_t moves[] = {1, 2, 4, 5, 5, 7};
    for (int i = 0; i < 6; i++) {
        BeamBoard board = parse_level(LEVELS[i].puzzle);
        const auto found = solve(board);
        ASSERT_TRUE(found) << LEVELS[i].name;
        EXPECT_EQ(found->size(), moves[i]);
        std::vector<BoardMove> stored;
        for (const CellMove& move : LEVELS[i].solution) {
            EXPECT_FALSE(trace(board).done);
            stored.push_back(move_by_cell(board, move).value());
            ASSERT_TRUE(apply_move(board, stored.back()));
        }
        EXPECT_TRUE(trace(board).done);
        EXPECT_EQ(*found, stored) << LEVELS[i].name;
    }
}

TEST(Solver, KnowsWhenThereIsNothingToFind) {
    EXPECT_EQ(solve(parse_level({".N", 2, {{{-1, 0}, right}}})), std::vector<BoardMove>());
    EXPECT_FALSE(solve(parse_level({"#N" "O.", 2, {{{-1, 0}, right}}})));
    EXPECT_FALSE(solve(parse_level(LEVELS[5].puzzle), 1000)) << "it gives up";
    for (const LessonPage& page : MINI) EXPECT_EQ(solve(parse_level(page.before)).value().size(), 1u) << "each lesson is one move";
}

}  // namespace
}  // namespace tuft::sunbeam
