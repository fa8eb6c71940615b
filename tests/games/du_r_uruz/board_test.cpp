// What lies in what, what may be moved, where the Fip fits, and the solver.
#include <gtest/gtest.h>

#include "games/du_r_uruz/levels.h"

namespace tuft::du_r_uruz {
namespace {

Board level(int i) { return parse_level(LEVELS[i].puzzle); }

TEST(Form, TurnsClockwiseAndKeepsItsHead) {
    struct Case {
        Pose pose;
        int turns;
        std::vector<Cell> cells;
        Cell tail;
    };
    for (const Case& c : {Case{sploot, 0, {{1, 0}, {0, 1}, {1, 1}, {2, 1}}, {1, 1}}, {sploot, 3, {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, {1, 1}},
                          {sploot, -1, {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, {1, 1}}, {curl, 2, {{1, 1}, {0, 1}, {1, 0}}, {0, 1}}, {loaf, 1, {{1, 0}, {1, 1}, {0, 0}, {0, 1}}, {0, 1}},
                          {stretch, 5, {{0, 0}, {0, 1}, {0, 2}, {0, 3}}, {0, 3}}}) {
        const Form& form = form_of(c.pose, c.turns);
        EXPECT_EQ(std::vector<Cell>(form.all().begin(), form.all().end()), c.cells) << int(c.pose) << " turned " << c.turns;
        EXPECT_EQ(form.cell[size_t(form.tail)], c.tail);
    }
}

TEST(Board, AFingerMeansTheSmallestThingOrTheLidOverIt) {
    Board board = level(3);
    const int BOX = 2, HAT = 4, PAPER = 5;
    EXPECT_EQ(pick_at(board, {2, 2}), BOX);
    EXPECT_EQ(pick_at(board, {0, 0}), -1) << "furniture stays";
    EXPECT_EQ(pick_at(board, {4, 4}), -1);
    EXPECT_FALSE(apply_move(board, {HAT, up})) << "it is in the closed box";
    EXPECT_TRUE(apply_move(board, {BOX, {}}));
    EXPECT_FALSE(apply_move(board, {BOX, {}})) << "it is open";
    EXPECT_EQ(pick_at(board, {2, 2}), HAT);
    EXPECT_EQ(pick_at(board, {3, 3}), PAPER);
    EXPECT_EQ(pick_at(board, {3, 2}), BOX);
    EXPECT_FALSE(apply_move(board, {BOX, up})) << "what stands can't be pushed";
    EXPECT_FALSE(apply_move(board, {99, {}}));
}

TEST(Board, ThingsArePushedOntoFreeFloorAndIntoOpenHolders) {
    struct Case {
        const char* what;
        Puzzle puzzle;
        Cell at;
        Direction direction;
        bool allowed;
    };
    for (const Case& c : {Case{"over the edge", {"... k..", 3}, {0, 0}, left, false}, {"over the upper edge", {"... k..", 3}, {0, 0}, up, false},
                          {"into a thing", {"... kp.", 3}, {0, 0}, right, false}, {"into furniture", {".U. k..", 3}, {0, 0}, right, false},
                          {"into a box", {".B. k..", 3}, {0, 0}, right, true}, {"into a closed box", {".C. k..", 3}, {0, 0}, right, false},
                          {"out of a box", {"BB. .k.", 3}, {1, 0}, right, true}, {"onto a thing in a box", {".BB kp.", 3}, {0, 0}, right, false},
                          {"a hat into a box", {".BB h..", 3}, {0, 0}, right, true}, {"a hat into a hat", {"... hh.", 3}, {0, 0}, right, false},
                          {"a hat into a shoe as small", {".O. h..", 3}, {0, 0}, right, false}}) {
        Board board = parse_level(c.puzzle);
        const PackedBoard before = pack_board(board);
        EXPECT_EQ(apply_move(board, *move_by_cell(board, {c.at, c.direction})), c.allowed) << c.what;
        EXPECT_EQ(pack_board(board) != before, c.allowed) << c.what;
    }
    // Paper in a hat goes along with it, and can leave it.
    Board board = parse_level({"... .p." "... ...", 3});
    board.things.push_back({.kind = Kind::hat, .cells = board.things[0].cells, .push = true});
    EXPECT_EQ(pick_at(board, {1, 0}), 1);
    ASSERT_TRUE(apply_move(board, {1, down}));
    EXPECT_EQ(first(board.things[0].cells), (Cell{1, 1}));
    ASSERT_TRUE(apply_move(board, {0, left}));
    EXPECT_EQ(first(board.things[1].cells), (Cell{1, 1}));
}

TEST(Fit, TheFipNeedsAnOpenHolderAndNothingUnderIt) {
    struct Case {
        const char* what;
        int level;
        std::vector<BoardMove> moves;
        Pose pose;
        int turns;
        Cell at;
        int over;  // −1: it doesn't fit
    };
    for (const Case& c : {Case{"around the ball of wool", 1, {}, curl, 2, {1, 2}, 0}, {"on the ball of wool", 1, {}, loaf, 0, {1, 2}, -1}, {"on the floor", 0, {}, loaf, 0, {3, 4}, -1},
                          {"on a closed box", 0, {}, loaf, 0, {2, 2}, -1}, {"in the opened box", 0, {{2, {}}}, loaf, 0, {2, 2}, 0}, {"half in it", 0, {{2, {}}}, loaf, 0, {3, 2}, 2},
                          {"beyond the board", 0, {{2, {}}}, loaf, 0, {-1, 5}, -1}, {"far beyond", 0, {}, stretch, 0, {1 << 30, -(1 << 30)}, -1},
                          {"in the shoe", 0, {}, stretch, 0, {0, 5}, 2}, {"in the hat that nobody sees", 3, {}, stretch, 0, {2, 2}, -1},
                          {"in the hat in the box", 3, {{2, {}}}, stretch, 0, {2, 2}, 3}, {"out of the tray", 4, {{6, up}, {8, up}}, sploot, 0, {1, 4}, 1}}) {
        Board board = level(c.level);
        for (const BoardMove& move : c.moves) ASSERT_TRUE(apply_move(board, move)) << c.what;
        const auto seat = fit_at(board, c.pose, c.turns, c.at);
        EXPECT_EQ(seat ? seat->over : -1, c.over) << c.what;
    }
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevelAndNoneIsShorter) {
    const size_t moves[] = {1, 0, 2, 3, 2, 5};
    for (int i = 0; i < 6; i++) {
        const Level& row = LEVELS[i];
        Board board = level(i);
        const auto found = solve(board, row.poses, row.max_over);
        ASSERT_TRUE(found) << row.name;
        EXPECT_EQ(found->moves.size(), moves[i]);
        std::vector<BoardMove> stored;
        for (const CellMove& move : row.solution) {
            stored.push_back(move_by_cell(board, move).value());
            ASSERT_TRUE(apply_move(board, stored.back())) << row.name;
        }
        EXPECT_EQ(found->moves, stored) << row.name;
        const Seat &seat = found->seat, &named = row.seat;
        EXPECT_TRUE(seat.pose == named.pose && seat.turns == named.turns && seat.at == named.at) << row.name;
        EXPECT_EQ(fit_at(board, named.pose, named.turns, named.at).value().over, row.max_over) << row.name;
    }
}

TEST(Solver, KnowsWhenThereIsNothingToFind) {
    EXPECT_FALSE(best_seat(level(4), LEVELS[4].poses));
    EXPECT_FALSE(solve(level(4), LEVELS[4].poses, 0, 60'000)) << "something always hangs over there";
    EXPECT_FALSE(solve(level(5), LEVELS[5].poses, 0, 1)) << "it gives up";
    EXPECT_FALSE(solve(parse_level({"UU ..", 2}), POSES, 9));
}

TEST(Lessons, EndWithAFipThatSits) {
    for (const LessonPage& page : MINI) {
        Board board = parse_level(page.before);
        EXPECT_TRUE(!page.act || apply_move(board, move_by_cell(board, *page.act).value()));
        EXPECT_TRUE(fit_at(board, page.seat.pose, page.seat.turns, page.seat.at));
    }
}

TEST(Stars, CountMovesAndWhatHangsOver) {
    struct Case {
        int level, moves, over, stars;
    };
    for (const Case& c : {Case{1, 0, 0, 3}, {1, 1, 0, 3}, {1, 2, 0, 2}, {4, 3, 1, 3}, {4, 4, 1, 2}, {4, 2, 2, 1}, {0, 0, 1, 1}})
        EXPECT_EQ(stars_for(LEVELS[c.level], c.moves, c.over), c.stars) << LEVELS[c.level].name << ", " << c.moves;
    EXPECT_EQ(biscuits_for(0, 3), 19);
    EXPECT_EQ(biscuits_for(5, 3), 24);
}

}  // namespace
}  // namespace tuft::du_r_uruz
