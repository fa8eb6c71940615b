// Tests of the mini-game du_r_uruz, in which the Fip flows into boxes like a liquid: which moves are possible, where
// the Fip fits, the solver, and the stars.
#include <gtest/gtest.h>

#include "games/du_r_uruz/levels.h"

namespace tuft::du_r_uruz {
namespace {

// Indices into LEVELS.
constexpr int SPECIAL_DELIVERY = 0, TURN_AROUND = 1, BOX_IN_A_BOX = 3, SITS_ANYWAY = 4, DELIVERY_DAY = 5;

// Returns the board of a level as it is at the start.
Board level_board(int i) { return parse_board(LEVELS[i].plan); }

// Return a move: a tap on the thing with this id, or a push. A tap opens a closed box.
constexpr BoardMove tap_on(int id) { return {.id = id, .push = {}}; }
constexpr BoardMove push(int id, Direction direction) { return {.id = id, .push = direction}; }

TEST(FipShape, TurnsClockwiseAroundItsHead) {
    struct Case {
        Pose pose;
        int turns;                // clockwise quarter turns
        std::vector<Cell> cells;  // the first one is the head
        Cell tail;                // the cell where the tail begins
    };
    const Case cases[] = {
        {.pose = sploot, .turns = 0, .cells = {{1, 0}, {0, 1}, {1, 1}, {2, 1}}, .tail = {1, 1}},
        {.pose = sploot, .turns = 3, .cells = {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, .tail = {1, 1}},
        {.pose = sploot, .turns = -1, .cells = {{0, 1}, {1, 2}, {1, 1}, {1, 0}}, .tail = {1, 1}},
        {.pose = curl, .turns = 2, .cells = {{1, 1}, {0, 1}, {1, 0}}, .tail = {0, 1}},
        {.pose = loaf, .turns = 1, .cells = {{1, 0}, {1, 1}, {0, 0}, {0, 1}}, .tail = {0, 1}},
        {.pose = stretch, .turns = 5, .cells = {{0, 0}, {0, 1}, {0, 2}, {0, 3}}, .tail = {0, 3}},
    };
    for (const Case& c : cases) {
        const FipShape& shape = shape_of(c.pose, c.turns);
        const std::vector<Cell> cells(shape.cells().begin(), shape.cells().end());
        EXPECT_EQ(cells, c.cells) << int(c.pose) << " turned " << c.turns;
        EXPECT_EQ(cells[size_t(shape.tail_index)], c.tail);
    }
}

TEST(Board, AFingerTouchesTheSmallestThingOrTheClosedBoxAroundIt) {
    // The box has four cells. A hat and a piece of paper lie in two of them.
    constexpr int BOX = 2, HAT = 4, PAPER = 5, UNKNOWN_ID = 99;
    constexpr Cell HAT_CELL = {2, 2}, PAPER_CELL = {3, 3}, EMPTY_BOX_CELL = {3, 2};
    constexpr Cell SHOE_RACK_CELL = {0, 0}, FLOOR_CELL = {4, 4};
    Board board = level_board(BOX_IN_A_BOX);
    EXPECT_EQ(touched_thing(board, HAT_CELL), BOX) << "the closed box hides the hat";
    EXPECT_EQ(touched_thing(board, SHOE_RACK_CELL), NO_THING) << "furniture can't be touched";
    EXPECT_EQ(touched_thing(board, FLOOR_CELL), NO_THING);
    EXPECT_FALSE(apply_move(board, push(HAT, up))) << "a hat in a closed box can't be pushed";

    EXPECT_TRUE(apply_move(board, tap_on(BOX)));
    EXPECT_FALSE(apply_move(board, tap_on(BOX))) << "the box is already open";
    EXPECT_EQ(touched_thing(board, HAT_CELL), HAT);
    EXPECT_EQ(touched_thing(board, PAPER_CELL), PAPER);
    EXPECT_EQ(touched_thing(board, EMPTY_BOX_CELL), BOX);
    EXPECT_FALSE(apply_move(board, push(BOX, up))) << "boxes can't be pushed";
    EXPECT_FALSE(apply_move(board, tap_on(UNKNOWN_ID)));
}

TEST(Board, ThingsArePushedOntoFreeFloorAndIntoOpenHolders) {
    // The letters are explained in board.h: k is a parcel, p paper, h a hat, B a box, C a closed box, O a shoe.
    struct Case {
        const char* name;  // where a parcel is pushed, unless the name mentions another thing
        BoardPlan plan;
        Cell at;  // cell of the pushed thing
        Direction direction;
        bool allowed;
    };
    const Case cases[] = {
        {.name = "off the board to the left", .plan = {"... k..", 3},
         .at = {0, 0}, .direction = left, .allowed = false},
        {.name = "off the board at the top", .plan = {"... k..", 3}, .at = {0, 0}, .direction = up, .allowed = false},
        {.name = "onto a thing", .plan = {"... kp.", 3}, .at = {0, 0}, .direction = right, .allowed = false},
        {.name = "onto furniture", .plan = {".U. k..", 3}, .at = {0, 0}, .direction = right, .allowed = false},
        {.name = "into a box", .plan = {".B. k..", 3}, .at = {0, 0}, .direction = right, .allowed = true},
        {.name = "into a closed box", .plan = {".C. k..", 3}, .at = {0, 0}, .direction = right, .allowed = false},
        {.name = "out of a box", .plan = {"BB. .k.", 3}, .at = {1, 0}, .direction = right, .allowed = true},
        {.name = "onto a thing in a box", .plan = {".BB kp.", 3}, .at = {0, 0}, .direction = right, .allowed = false},
        {.name = "a hat into a box", .plan = {".BB h..", 3}, .at = {0, 0}, .direction = right, .allowed = true},
        {.name = "a hat into a hat", .plan = {"... hh.", 3}, .at = {0, 0}, .direction = right, .allowed = false},
        {.name = "a hat into a shoe of the same size", .plan = {".O. h..", 3},
         .at = {0, 0}, .direction = right, .allowed = false},
    };
    for (const Case& c : cases) {
        Board board = parse_board(c.plan);
        const PackedBoard before = pack_board(board);
        const BoardMove move = *move_by_cell(board, {.at = c.at, .push = c.direction});
        EXPECT_EQ(apply_move(board, move), c.allowed) << c.name;
        const bool has_changed = pack_board(board) != before;
        EXPECT_EQ(has_changed, c.allowed) << c.name;
    }
}

TEST(Board, PaperInAHatMovesWithItAndCanLeaveIt) {
    // A board of three columns and two rows. The hat is on the same cell as the paper.
    constexpr int PAPER = 0, HAT = 1;
    constexpr Cell START = {1, 0}, BELOW_START = {1, 1};
    Board board = parse_board({"... .p." "... ...", 3});
    board.things.push_back({.kind = ThingKind::hat, .cells = board.things[PAPER].cells, .can_slide = true});
    EXPECT_EQ(touched_thing(board, START), HAT);

    ASSERT_TRUE(apply_move(board, push(HAT, down)));
    EXPECT_EQ(first_cell(board.things[PAPER].cells), BELOW_START) << "the paper has to move with the hat";
    ASSERT_TRUE(apply_move(board, push(PAPER, left)));
    EXPECT_EQ(first_cell(board.things[HAT].cells), BELOW_START) << "the hat must not move with the paper";
}

TEST(Seat, NeedsAnOpenHolderWithNothingUnderTheFip) {
    constexpr int DOES_NOT_FIT = -1;
    constexpr int FAR = 1 << 30;
    struct Case {
        const char* name;
        int level;
        std::vector<BoardMove> moves = {};  // moves that are made before the Fip tries the seat
        Pose pose;
        int turns = 0;
        Cell at;       // cell for the upper left corner of the Fip's shape
        int overhang;  // number of the Fip's cells outside the holder, or DOES_NOT_FIT
    };
    constexpr int CLOSED_BOX = 2;  // the id in both SPECIAL_DELIVERY and BOX_IN_A_BOX
    const BoardMove open_box = tap_on(CLOSED_BOX);
    const BoardMove push_wool_up = push(6, up), push_parcel_up = push(8, up);
    const Case cases[] = {
        {.name = "around the ball of wool", .level = TURN_AROUND, .pose = curl,
         .turns = 2, .at = {1, 2}, .overhang = 0},
        {.name = "on the ball of wool", .level = TURN_AROUND, .pose = loaf, .at = {1, 2}, .overhang = DOES_NOT_FIT},
        {.name = "on the floor", .level = SPECIAL_DELIVERY, .pose = loaf, .at = {3, 4}, .overhang = DOES_NOT_FIT},
        {.name = "on a closed box", .level = SPECIAL_DELIVERY, .pose = loaf, .at = {2, 2}, .overhang = DOES_NOT_FIT},
        {.name = "in the opened box", .level = SPECIAL_DELIVERY, .moves = {open_box},
         .pose = loaf, .at = {2, 2}, .overhang = 0},
        {.name = "half in the opened box", .level = SPECIAL_DELIVERY, .moves = {open_box},
         .pose = loaf, .at = {3, 2}, .overhang = 2},
        {.name = "partly beside the board", .level = SPECIAL_DELIVERY, .moves = {open_box},
         .pose = loaf, .at = {-1, 5}, .overhang = DOES_NOT_FIT},
        {.name = "far away from the board", .level = SPECIAL_DELIVERY, .pose = stretch,
         .at = {FAR, -FAR}, .overhang = DOES_NOT_FIT},
        {.name = "in the shoe", .level = SPECIAL_DELIVERY, .pose = stretch, .at = {0, 5}, .overhang = 2},
        {.name = "in a hat that is hidden in a box", .level = BOX_IN_A_BOX,
         .pose = stretch, .at = {2, 2}, .overhang = DOES_NOT_FIT},
        {.name = "in the hat in the opened box", .level = BOX_IN_A_BOX, .moves = {open_box},
         .pose = stretch, .at = {2, 2}, .overhang = 3},
        {.name = "partly in the tray", .level = SITS_ANYWAY, .moves = {push_wool_up, push_parcel_up},
         .pose = sploot, .at = {1, 4}, .overhang = 1},
    };
    for (const Case& c : cases) {
        Board board = level_board(c.level);
        for (const BoardMove& move : c.moves) ASSERT_TRUE(apply_move(board, move)) << c.name;
        const std::optional<Seat> seat = seat_at(board, c.pose, c.turns, c.at);
        EXPECT_EQ(seat ? seat->overhang : DOES_NOT_FIT, c.overhang) << c.name;
    }
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevel) {
    const size_t move_counts[] = {1, 0, 2, 3, 2, 5};  // one for each level
    for (int i = 0; i < 6; i++) {
        const Level& level = LEVELS[i];
        Board board = level_board(i);
        const auto found = solve(board, level.poses, level.max_overhang);
        ASSERT_TRUE(found) << level.name;
        EXPECT_EQ(found->moves.size(), move_counts[i]);

        std::vector<BoardMove> stored;  // the solution that is stored with the level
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
    constexpr int NO_OVERHANG = 0, ANY_OVERHANG = 9;
    const Level &sits_anyway = LEVELS[SITS_ANYWAY], &delivery_day = LEVELS[DELIVERY_DAY];
    EXPECT_FALSE(best_seat(level_board(SITS_ANYWAY), sits_anyway.poses)) << "there is no seat before the first move";
    EXPECT_FALSE(solve(level_board(SITS_ANYWAY), sits_anyway.poses, NO_OVERHANG, 60'000))
        << "the Fip always hangs over the edge in this level";
    constexpr size_t MAX_STATES = 1;
    EXPECT_FALSE(solve(level_board(DELIVERY_DAY), delivery_day.poses, NO_OVERHANG, MAX_STATES))
        << "the search has to stop at its limit";
    const Board board_without_holder = parse_board({"UU ..", 2});
    EXPECT_FALSE(solve(board_without_holder, POSES, ANY_OVERHANG));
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
        // The best solution of this level has no moves. One more is allowed for three stars.
        {.level = TURN_AROUND, .moves = 0, .overhang = 0, .stars = 3},
        {.level = TURN_AROUND, .moves = 1, .overhang = 0, .stars = 3},
        {.level = TURN_AROUND, .moves = 2, .overhang = 0, .stars = 2},
        // The best solution of this level has two moves, and an overhang of one cell.
        {.level = SITS_ANYWAY, .moves = 3, .overhang = 1, .stars = 3},
        {.level = SITS_ANYWAY, .moves = 4, .overhang = 1, .stars = 2},
        {.level = SITS_ANYWAY, .moves = 2, .overhang = 2, .stars = 1},
        {.level = SPECIAL_DELIVERY, .moves = 0, .overhang = 1, .stars = 1},
    };
    for (const Case& c : cases) {
        const Level& level = LEVELS[c.level];
        EXPECT_EQ(stars_for(level, c.moves, c.overhang), c.stars) << level.name << ", " << c.moves << " moves";
    }
}

TEST(Biscuits, LaterLevelsEarnMore) {
    constexpr int STARS = 3, FIRST_LEVEL = SPECIAL_DELIVERY, LAST_LEVEL = DELIVERY_DAY;
    EXPECT_EQ(biscuits_for(FIRST_LEVEL, STARS), 19);
    EXPECT_EQ(biscuits_for(LAST_LEVEL, STARS), 24);
}

}  // namespace
}  // namespace tuft::du_r_uruz
