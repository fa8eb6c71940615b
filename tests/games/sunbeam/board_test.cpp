// Tests of the mini-game sunbeam, in which the player guides sunlight to the Fip's cushion: how light spreads over a
// board, which moves are possible, and the solver.
#include <gtest/gtest.h>

#include "games/sunbeam/levels.h"
#include "games/sunbeam/light.h"

namespace tuft::sunbeam {
namespace {

// Indices into LEVELS.
constexpr int FIRST_LIGHT = 0, LEAFY_CORNER = 2, SHUFFLE = 4, GLASS_PRISM = 5;

// Returns all segments of the light as text, such as "1.5,0-1.5,5.5 turn | 1.5,5.5-0,5.5 exit": first the points where
// a segment begins and ends, in cells, then what ends it. Weakened segments also have their strength: "at 0.5".
std::string to_text(const Light& light) {
    // Indexed by the value of `segment.end`, so the order of these words has to match the order of
    // its enumerators. An enumerator inserted in the middle would shift all later names.
    static constexpr const char* ENDS[] = {"exit", "loop", "block", "turn", "split", "shade"};
    std::ostringstream text;
    for (const LightSegment& segment : light.segments) {
        // Compares addresses to find the first segment, which only works because the loop variable
        // is a reference. Without segments, the loop body never runs and the text is empty.
        if (&segment != &light.segments[0]) text << " | ";
        text << segment.from.x << ',' << segment.from.y << '-' << segment.to.x << ',' << segment.to.y;
        text << ' ' << ENDS[segment.end];
        // Full strength is left out, so an expected text without "at" also checks that the segment
        // has strength 1.
        if (segment.strength != 1) text << " at " << segment.strength;
    }
    return text.str();
}

TEST(Light, IsReflectedSplitWeakenedAndBlocked) {
    // The letters of the boards are explained in board.h. Each sun has a cell just outside the board, and a direction.
    struct Case {
        const char* name;
        BoardPlan plan;
        const char* segments;
        uint32_t lit_targets, dim_targets;  // sets with one bit for each target
    };
    // Bit 0 stands for the first target. "P.NS" has two targets, N and S, so both bits are set
    // when weak light crosses them.
    constexpr uint32_t FIRST_TARGET = 0b01, BOTH_TARGETS = 0b11;
    // The order of the segments matters: after a split, the beam that goes straight on is listed
    // to its end, and the reflected beams follow, oldest first. In the ring, V lets the light pass
    // downwards and reflects some to the left. After three mirrors the light returns to V from the
    // right, where it passes to the left and is reflected downwards. There it would repeat the
    // first beam, so it ends as "loop" at the cell's edge, 0.5,1.
    const Case cases[] = {
        {"a mirror reflects the light", LEVELS[FIRST_LIGHT].plan, "1.5,0-1.5,5.5 turn | 1.5,5.5-0,5.5 exit", 0, 0},
        {"leaves weaken the light", LEVELS[LEAFY_CORNER].plan,
         "0,1.5-2.5,1.5 shade | 2.5,1.5-4.5,1.5 turn at 0.5 | 4.5,1.5-4.5,0 exit at 0.5", 0, 0},
        {"a prism splits the light without weakening it", LEVELS[GLASS_PRISM].plan,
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
         "0,0.5-0.5,0.5 shade | 0.5,0.5-3,0.5 exit at 0.5 | 2.5,0-2.5,3 exit", FIRST_TARGET, 0},
        {"weak light alone", {"P.NS", 4, {{{-1, 0}, right}}},
         "0,0.5-0.5,0.5 shade | 0.5,0.5-4,0.5 exit at 0.5", 0, BOTH_TARGETS},
    };
    for (const Case& c : cases) {
        const Light light = trace_light(parse_board(c.plan));
        EXPECT_EQ(to_text(light), c.segments) << c.name;
        // The two sets don't overlap in these cases: a target that gets both full and weak light
        // is expected in `lit_targets` only.
        EXPECT_EQ(light.lit_targets, c.lit_targets) << c.name;
        EXPECT_EQ(light.dim_targets, c.dim_targets) << c.name;
    }
}

TEST(Light, MeasuresTheDistanceFromTheSun) {
    const Light light = trace_light(parse_board(LEVELS[GLASS_PRISM].plan));
    std::vector<std::pair<double, double>> distances;  // for the beginning and the end of each segment
    for (const LightSegment& segment : light.segments) {
        distances.push_back({segment.from_distance, segment.to_distance});
    }
    // Distances go on through a split instead of starting again at 0. The reflected beam leaves
    // the prism at 3.5 and runs 2.5 cells to the left edge, so it ends at 6.
    const std::vector<std::pair<double, double>> expected = {
        {0, 3.5}, {3.5, 5.5}, {5.5, 8},  // straight through the prism and a plant
        {3.5, 6},                        // the beam that the prism reflects
    };
    EXPECT_EQ(distances, expected);
    // The length is the greatest distance that any beam reaches, here 8, and not the sum of all
    // segments, which would be 10.5.
    EXPECT_EQ(light.length(), 8);
}

TEST(Board, OnlySomeThingsCanBeTurnedOrPushedOntoFreeFloor) {
    constexpr std::nullopt_t TURN = std::nullopt;
    struct Case {
        const char* name;
        int level;
        Cell at;
        std::optional<Direction> push;  // direction of the push, or TURN
        bool allowed;
    };
    const Case cases[] = {
        {.name = "push a plant against the sideboard", .level = LEAFY_CORNER,
         .at = {2, 1}, .push = up, .allowed = false},
        {.name = "push a plant onto free floor", .level = LEAFY_CORNER, .at = {2, 1}, .push = right, .allowed = true},
        {.name = "push the sideboard, which is too heavy", .level = LEAFY_CORNER,
         .at = {2, 0}, .push = left, .allowed = false},
        {.name = "push a plant off the board to the right", .level = FIRST_LIGHT,
         .at = {5, 1}, .push = right, .allowed = false},
        {.name = "push a pouffe off the board to the left", .level = FIRST_LIGHT,
         .at = {0, 6}, .push = left, .allowed = false},
        {.name = "push a mirror without castors", .level = FIRST_LIGHT, .at = {1, 5}, .push = right, .allowed = false},
        {.name = "turn a mirror without castors", .level = FIRST_LIGHT, .at = {1, 5}, .push = TURN, .allowed = true},
        {.name = "turn a chair", .level = FIRST_LIGHT, .at = {3, 2}, .push = TURN, .allowed = false},
        {.name = "turn another mirror", .level = SHUFFLE, .at = {4, 1}, .push = TURN, .allowed = true},
        {.name = "turn a mirror on castors", .level = GLASS_PRISM, .at = {3, 6}, .push = TURN, .allowed = true},
        {.name = "push a mirror on castors", .level = GLASS_PRISM, .at = {3, 6}, .push = down, .allowed = true},
    };
    for (const Case& c : cases) {
        Board board = parse_board(LEVELS[c.level].plan);
        const PackedBoard before = pack_board(board);
        // Dereferenced without a check, so each case has to name a cell with a thing on it.
        // Forbidden moves get a `BoardMove` too, because it is `apply_move` that decides whether a
        // move is allowed.
        const BoardMove move = *move_by_cell(board, {.at = c.at, .push = c.push});
        EXPECT_EQ(apply_move(board, move), c.allowed) << c.name;
        // Comparing packed boards shows that a refused move leaves the board untouched, which the
        // return value alone wouldn't reveal.
        const bool has_changed = pack_board(board) != before;
        EXPECT_EQ(has_changed, c.allowed) << c.name;
    }
}

TEST(Board, RefusesMovesOntoACushionAndMovesOfUnknownThings) {
    // The board below has a single thing, so 0 is its only valid id and 7 is out of range.
    constexpr int CHAIR = 0, UNKNOWN_ID = 7;
    constexpr Cell CUSHION_CELL = {1, 0};
    Board board = parse_board({"CN", 2, {}});  // a chair, and to its right the Fip's cushion
    EXPECT_FALSE(apply_move(board, {.id = CHAIR, .push = right})) << "nothing can be pushed onto a cushion";
    EXPECT_FALSE(apply_move(board, {.id = UNKNOWN_ID, .push = {}}));
    EXPECT_FALSE(move_by_cell(board, {.at = CUSHION_CELL})) << "a cushion isn't a thing that can move";
}

TEST(Solver, FindsTheStoredSolutionOfEveryLevel) {
    // Needs one entry for each level that the loop visits. A new level needs another entry and a
    // higher loop bound.
    const size_t move_counts[] = {1, 2, 4, 5, 5, 7};  // one for each level
    for (int i = 0; i < 6; i++) {
        const Level& level = LEVELS[i];
        Board board = parse_board(level.plan);
        const std::optional<std::vector<BoardMove>> found = solve(board);
        // Has to stop the test here, because `found` is dereferenced below.
        ASSERT_TRUE(found) << level.name;
        EXPECT_EQ(found->size(), move_counts[i]);

        std::vector<BoardMove> stored;  // the solution that is stored with the level
        // Each move names the cell where its thing stands at that moment. It can therefore be
        // translated only after the earlier moves have been applied, not all at once in advance.
        for (const CellMove& move : level.solution) {
            EXPECT_FALSE(trace_light(board).all_lit) << level.name << " is solved before the last move";
            stored.push_back(move_by_cell(board, move).value());
            ASSERT_TRUE(apply_move(board, stored.back()));
        }
        EXPECT_TRUE(trace_light(board).all_lit);
        // Compares the moves themselves and not just their number. Where a level has several
        // shortest solutions, a change to the solver's search order can therefore make this fail.
        EXPECT_EQ(*found, stored) << level.name;
    }
}

TEST(Solver, ReportsSolvedAndUnsolvableBoards) {
    constexpr Sun SUN_ON_LEFT = {.at = {-1, 0}, .direction = right};
    const Board solved = parse_board({".N", 2, {SUN_ON_LEFT}});
    // An empty list means that the board is already solved, whereas an empty optional means that
    // no solution was found.
    EXPECT_EQ(solve(solved), std::vector<BoardMove>()) << "no move is needed";
    const Board sideboard_before_cushion = parse_board({"#N" "O.", 2, {SUN_ON_LEFT}});
    EXPECT_FALSE(solve(sideboard_before_cushion));
    constexpr size_t MAX_STATES = 1000;
    // The test above finds a solution of seven moves for the same level, so here it is the limit
    // that makes the search give up.
    EXPECT_FALSE(solve(parse_board(LEVELS[GLASS_PRISM].plan), MAX_STATES)) << "the search has to stop at its limit";
}

TEST(Lessons, NeedASingleMove) {
    // `value()` throws if a lesson has no solution, so that fails the test as well.
    for (const LessonPage& page : LESSON_PAGES) EXPECT_EQ(solve(parse_board(page.plan)).value().size(), 1u);
}

}  // namespace
}  // namespace tuft::sunbeam
