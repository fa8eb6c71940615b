// Tests which moves are possible, where the Fip fits, the solver, and the stars.
#include <gtest/gtest.h>

#include "games/du_r_uruz/levels.h"

namespace tuft::du_r_uruz {
namespace {

// Returns the board of a level as it is at the start.
Board level_board(int i) { return parse_board(LEVELS[i].plan); }

TEST(FipShape, TurnsClockwiseAroundItsHead) {
    struct Case {
        Pose pose;
        int turns;
        std::vector<Cell> cells;
        Cell tail;
    };
    const Case cases[] = {
        {sploot, 0, {{1, 0}, {0, 1}, {1, 1}, {2, 1}}, {1, 1}},
        {sploot, 3, {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, {1, 1}},
        {sploot, -1, {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, {1, 1}},
        {curl, 2, {{1, 1}, {0, 1}, {1, 0}}, {0, 1}},
        {loaf, 1, {{1, 0}, {1, 1}, {0, 0}, {0, 1}}, {0, 1}},
        {stretch, 5, {{0, 0}, {0, 1}, {0, 2}, {0, 3}}, {0, 3}},
    };
    for (const Case& c : cases) {
        const FipShape& shape = shape_of(c.pose, c.turns);
        const std::vector<Cell> cells(shape.cells().begin(), shape.cells().end());
        EXPECT_EQ(cells, c.cells) << int(c.pose) << " turned " << c.turns;
        EXPECT_EQ(cells[size_t(shape.tail_index)], c.tail);
    }
}

TEST(Board, AFingerTouchesTheSmallestThingOrTheClosedBoxAroundIt) {
    Board board = level_board(3);
    constexpr int BOX = 2, HAT = 4, PAPER = 5;
    EXPECT_EQ(touched_thing(board, {2, 2}), BOX);
    EXPECT_EQ(touched_thing(board, {0, 0}), -1) << "furniture can't be touched";
    EXPECT_EQ(touched_thing(board, {4, 4}), -1);
    EXPECT_FALSE(apply_move(board, {HAT, up})) << "the hat is in the closed box";
    EXPECT_TRUE(apply_move(board, {BOX, {}}));
    EXPECT_FALSE(apply_move(board, {BOX, {}})) << "the box is already open";
    EXPECT_EQ(touched_thing(board, {2, 2}), HAT);
    EXPECT_EQ(touched_thing(board, {3, 3}), PAPER);
    EXPECT_EQ(touched_thing(board, {3, 2}), BOX);
    EXPECT_FALSE(apply_move(board, {BOX, up})) << "boxes can't be pushed";
    EXPECT_FALSE(apply_move(board, {99, {}}));
}

TEST(Board, ThingsArePushedOntoFreeFloorAndIntoOpenHolders) {
    struct Case {
        const char* name;
        BoardPlan plan;
        Cell at;
        Direction direction;
        bool allowed;
    };
    const Case cases[] = {
        {"off the board to the left", {"... k..", 3}, {0, 0}, left, false},
        {"off the board at the top", {"... k..", 3}, {0, 0}, up, false},
        {"onto a thing", {"... kp.", 3}, {0, 0}, right, false},
        {"onto furniture", {".U. k..", 3}, {0, 0}, right, false},
        {"into a box", {".B. k..", 3}, {0, 0}, right, true},
        {"into a closed box", {".C. k..", 3}, {0, 0}, right, false},
        {"out of a box", {"BB. .k.", 3}, {1, 0}, right, true},
        {"onto a thing in a box", {".BB kp.", 3}, {0, 0}, right, false},
        {"a hat into a box", {".BB h..", 3}, {0, 0}, right, true},
        {"a hat into a hat", {"... hh.", 3}, {0, 0}, right, false},
        {"a hat into a shoe of the same size", {".O. h..", 3}, {0, 0}, right, false},
    };
    for (const Case& c : cases) {
        Board board = parse_board(c.plan);
        const PackedBoard before = pack_board(board);
        EXPECT_EQ(apply_move(board, *move_by_cell(board, {c.at, c.direction})), c.allowed) << c.name;
        EXPECT_EQ(pack_board(board) != before, c.allowed) << c.name;
    }
}

TEST(Board, PaperInAHatMovesWithItAndCanLeaveIt) {
    constexpr int PAPER = 0, HAT = 1;
    Board board = parse_board({"... .p." "... ...", 3});
    board.things.push_back({.kind = ThingKind::hat, .cells = board.things[0].cells, .can_slide = true});
    EXPECT_EQ(touched_thing(board, {1, 0}), HAT);
    ASSERT_TRUE(apply_move(board, {HAT, down}));
    EXPECT_EQ(first_cell(board.things[PAPER].cells), (Cell{1, 1}));
    ASSERT_TRUE(apply_move(board, {PAPER, left}));
    EXPECT_EQ(first_cell(board.things[HAT].cells), (Cell{1, 1}));
}

TEST(Seat, NeedsAnOpenHolderWithNothingUnderTheFip) {
    struct Case {
        const char* name;
        int level;
        std::vector<BoardMove> moves;
        Pose pose;
        int turns;
        Cell at;
        int overhang;  // −1 if the Fip doesn't fit
    };
    const Case cases[] = {
        {"around the ball of wool", 1, {}, curl, 2, {1, 2}, 0},
        {"on the ball of wool", 1, {}, loaf, 0, {1, 2}, -1},
        {"on the floor", 0, {}, loaf, 0, {3, 4}, -1},
        {"on a closed box", 0, {}, loaf, 0, {2, 2}, -1},
        {"in the opened box", 0, {{2, {}}}, loaf, 0, {2, 2}, 0},
        {"half in the opened box", 0, {{2, {}}}, loaf, 0, {3, 2}, 2},
        {"partly beside the board", 0, {{2, {}}}, loaf, 0, {-1, 5}, -1},
        {"far away from the board", 0, {}, stretch, 0, {1 << 30, -(1 << 30)}, -1},
        {"in the shoe", 0, {}, stretch, 0, {0, 5}, 2},
        {"in a hat that is hidden in a box", 3, {}, stretch, 0, {2, 2}, -1},
        {"in the hat in the opened box", 3, {{2, {}}}, stretch, 0, {2, 2}, 3},
        {"partly in the tray", 4, {{6, up}, {8, up}}, sploot, 0, {1, 4}, 1},
    };
    for (const Case& c : cases) {
        Board board = level_board(c.level);
        for (const BoardMove& move : c.moves) ASSERT_TRUE(apply_move(board, move)) << c.name;
        const auto seat = seat_at(board, c.pose, c.turns, c.at);
        EXPECT_EQ(seat ? seat->overhang : -1, c.overhang) << c.name;
    }
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevel) {
    const size_t move_counts[] = {1, 0, 2, 3, 2, 5};
    for (int i = 0; i < 6; i++) {
        const Level& level = LEVELS[i];
        Board board = level_board(i);
        const auto found = solve(board, level.poses, level.max_overhang);
        ASSERT_TRUE(found) << level.name;
        EXPECT_EQ(found->moves.size(), move_counts[i]);
        std::vector<BoardMove> stored;
        for (const CellMove& move : level.solution) {
            stored.push_back(move_by_cell(board, move).value());
            ASSERT_TRUE(apply_move(board, stored.back())) << level.name;
        }
        EXPECT_EQ(found->moves, stored) << level.name;
        const Seat &seat = found->seat, &expected = level.seat;
        const bool is_same_seat =
            seat.pose == expected.pose && seat.turns == expected.turns && seat.at == expected.at;
        EXPECT_TRUE(is_same_seat) << level.name;
        const Seat actual = seat_at(board, expected.pose, expected.turns, expected.at).value();
        EXPECT_EQ(actual.overhang, level.max_overhang) << level.name;
    }
}

TEST(Solver, ReportsUnsolvableBoards) {
    EXPECT_FALSE(best_seat(level_board(4), LEVELS[4].poses));
    EXPECT_FALSE(solve(level_board(4), LEVELS[4].poses, 0, 60'000)) << "the Fip always hangs over in this level";
    EXPECT_FALSE(solve(level_board(5), LEVELS[5].poses, 0, 1)) << "the search stops at its limit";
    EXPECT_FALSE(solve(parse_board({"UU ..", 2}), POSES, 9));
}

TEST(Lessons, EndWithASeat) {
    for (const LessonPage& page : LESSON_PAGES) {
        Board board = parse_board(page.plan);
        EXPECT_TRUE(!page.move || apply_move(board, move_by_cell(board, *page.move).value()));
        EXPECT_TRUE(seat_at(board, page.seat.pose, page.seat.turns, page.seat.at));
    }
}

TEST(Stars, DependOnMovesAndOverhang) {
    struct Case {
        int level, moves, overhang, stars;
    };
    const Case cases[] = {
        {1, 0, 0, 3}, {1, 1, 0, 3}, {1, 2, 0, 2}, {4, 3, 1, 3}, {4, 4, 1, 2}, {4, 2, 2, 1}, {0, 0, 1, 1}};
    for (const Case& c : cases) {
        const Level& level = LEVELS[c.level];
        EXPECT_EQ(stars_for(level, c.moves, c.overhang), c.stars) << level.name << ", " << c.moves;
    }
    EXPECT_EQ(biscuits_for(0, 3), 19);
    EXPECT_EQ(biscuits_for(5, 3), 24);
}

}  // namespace
}  // namespace tuft::du_r_uruz
