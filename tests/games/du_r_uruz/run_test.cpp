// Tests levels while they are played: fingers, undo, the Fip's pose and seat, and the result.
#include <gtest/gtest.h>

#include "games/du_r_uruz/rules.h"
#include "support/played.h"

namespace tuft::du_r_uruz {
namespace {

using enum Run::TouchPhase;

struct Level : Played<PourRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void finger(Run::TouchPhase what, Vec2 at, int id = 1) { touch(what, {id, at}); }
    void tap(Vec2 at) {
        finger(down, at);
        finger(up, at);
    }
    using PourRun::drag;
    void drag(Vec2 from, Vec2 to) {
        finger(down, from);
        for (int i = 1; i <= 20; i++) finger(move, from + (to - from) * (i / 20.0));
        finger(up, to);
    }
    void carry_fip(Cell to) { drag(mat(), drop_point(shape(), to)); }
    Cell cell_of(int id) { return first_cell(board.things[size_t(id)].cells); }
};
// Returns the centre of a cell, in stage units.
Vec2 centre(int x, int y) { return BOARD_LAYOUT.to_stage(cell_centre({x, y})); }

// Two things of the third level: the parcel at (2, 1) and the ball of wool at (4, 3).
constexpr int PARCEL = 4, WOOL = 8;

TEST(DuRUruzDrag, PushesOncePerCellAtAnySpeed) {
    for (const double step : {0.5, 2.0, 20.0}) {  // distance between two events, in stage units
        Level p(2);
        const Vec2 from = centre(4, 3);
        p.finger(down, from);
        EXPECT_EQ(p.held_thing(), WOOL);
        for (double x = 0; x <= 50; x += step) p.finger(move, from + Vec2{x, 0});
        EXPECT_EQ(p.cell_of(WOOL), (Cell{5, 3}));
        EXPECT_EQ(p.move_count(), 1) << step;
        for (double x = 50; x >= 0; x -= step) p.finger(move, from + Vec2{x, 0});
        EXPECT_EQ(p.cell_of(WOOL), (Cell{4, 3}));
        p.finger(up, from);
        EXPECT_EQ(p.move_count(), 2) << step;
        EXPECT_EQ(p.motions[WOOL].blocked_move.shake_left, 0) << "a push doesn't count as a tap";
    }
    Level p(2);
    p.finger(down, centre(2, 1));
    p.finger(move, centre(2, 1) + Vec2{30, -30});
    EXPECT_EQ(p.cell_of(PARCEL), (Cell{2, 0})) << "a diagonal drag pushes up";
}

TEST(DuRUruzDrag, ASecondFingerDoesntTakeOverFromOneThatHoldsAThing) {
    Level p(2);
    p.finger(down, centre(4, 3), 1);
    p.finger(down, centre(2, 1), 2);
    p.finger(move, centre(2, 0), 2);
    EXPECT_EQ(p.cell_of(PARCEL), (Cell{2, 1}));
    p.finger(up, centre(2, 0), 2);
    EXPECT_EQ(p.held_thing(), WOOL);
    p.finger(up, centre(4, 3), 1);
    EXPECT_EQ(p.held_thing(), -1);

    p.finger(down, {200, 180}, 1);
    p.finger(down, centre(2, 1), 2);
    p.finger(move, centre(2, 0), 2);
    EXPECT_EQ(p.cell_of(PARCEL), (Cell{2, 0})) << "a thumb that rests beside the board holds nothing";
    p.finger(up, centre(2, 0), 2);
    p.undo();

    p.finger(down, centre(4, 3));
    p.pause();
    p.resume();
    EXPECT_EQ(p.held_thing(), -1);
    p.finger(move, centre(5, 3));
    p.finger(up, centre(5, 3));
    EXPECT_EQ(p.move_count(), 0);
}

TEST(DuRUruzTap, OpensAClosedBoxAndShakesAnyOtherThing) {
    Level p(0);
    p.tap(centre(3, 3));
    EXPECT_FALSE(p.board.things[2].is_closed);
    EXPECT_EQ(p.move_count(), 1);
    EXPECT_EQ(p.heard["flaps"], 1);
    p.tap(centre(3, 3));
    EXPECT_EQ(p.move_count(), 1);
    EXPECT_GT(p.motions[2].blocked_move.shake_left, 0);
    p.undo();
    EXPECT_TRUE(p.board.things[2].is_closed);
    EXPECT_EQ(p.motions[2].opened, 0);
    p.heard.clear();
    p.undo();
    p.reset();
    p.tap(centre(5, 5));
    EXPECT_TRUE(p.heard.empty()) << "there is nothing to undo, and nothing to tap";
}

TEST(DuRUruzFip, ATapTurnsItAndADragCarriesIt) {
    Level p(0);
    p.tap(p.pose_button(2));
    EXPECT_EQ(p.pose, stretch);
    p.tap(p.mat());
    EXPECT_EQ(p.turns, 1);
    p.key(" ", true);
    EXPECT_EQ(p.turns, 2);
    p.tap(p.pose_button(2));
    EXPECT_EQ(p.turns, 0) << "choosing a pose again resets the turns";

    p.finger(down, p.mat());
    p.finger(move, p.mat() + Vec2{0, 40});
    p.finger(move, p.mat());
    ASSERT_TRUE(p.carried);
    p.finger(up, p.mat());
    EXPECT_EQ(p.turns, 0) << "the Fip was carried, although it came back";
    EXPECT_TRUE(p.flying_back);
    EXPECT_EQ(p.heard["hmm"], 1);
    p.frames(30);
    EXPECT_TRUE(p.is_fip_on_mat());

    p.finger(down, p.mat());
    p.finger(move, centre(3, 3));
    p.finger(cancel, centre(3, 3));
    EXPECT_EQ(p.heard["hmm"], 1) << "a cancelled touch makes no sound";
    EXPECT_FALSE(p.carried);

    p.tap(p.pose_button(0));
    p.carry_fip({2, 2});
    EXPECT_FALSE(p.sitting) << "the box is closed";
    p.tap(centre(2, 2));
    p.carry_fip({2, 2});
    ASSERT_TRUE(p.sitting);
    EXPECT_EQ(p.sitting->seat.overhang, 0);
}

// The Fip is carried above the finger, so players may aim with the Fip or with the finger.
TEST(DuRUruzFip, GoesIntoTheBoxBelowTheFipOrTheFinger) {
    const Vec2 box = BOARD_LAYOUT.to_stage(Vec2{3, 3});
    const double finger_distances[] = {  // from the middle of the box, downwards
        -0.9 * CELL_SIZE, 0.0, 0.9 * CELL_SIZE, 0.4 * CELL_SIZE + CARRY_HEIGHT, 0.6 * CELL_SIZE + CARRY_HEIGHT};
    for (const double y : finger_distances) {
        Level p(0);
        p.tap(centre(2, 2));
        p.finger(down, p.mat());
        p.finger(move, box + Vec2{0, y});
        ASSERT_TRUE(p.carried);
        const bool is_above_box = y < 0.5 * CELL_SIZE + CARRY_HEIGHT;
        const bool is_aimed_at_box =
            p.carried->at == (Cell{2, 2}) && p.carried->seat && p.is_good_fit(*p.carried->seat);
        EXPECT_EQ(is_aimed_at_box, is_above_box) << y;
        p.finger(up, box + Vec2{0, y});
        EXPECT_EQ(p.sitting && p.sitting->seat.overhang == 0, is_above_box) << y;
    }
}

TEST(DuRUruz, FewerMovesAndABetterFitEarnMore) {
    constexpr auto UP = Direction::up;
    struct Case {
        int level;
        std::vector<BoardMove> moves;  // made before the level is solved
        bool is_bad_fit;               // whether the Fip takes a seat with too much overhang instead of the best one
        int stars, biscuits;
    };
    const Case cases[] = {
        {0, {}, false, 3, 19},
        {4, {{6, UP}, {6, UP}}, false, 3, 23},
        {4, {{6, UP}, {6, UP}, {6, UP}}, false, 2, 18},
        {1, {{5, UP}, {5, UP}}, false, 2, 15},
        {0, {{2, {}}}, true, 1, 9},
        {5, {}, false, 3, 24},
    };
    for (const Case& c : cases) {
        Level p(c.level);
        for (const BoardMove& move : c.moves) EXPECT_TRUE(p.do_move(move));
        if (c.is_bad_fit) p.carry_fip({3, 2});
        else p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); })) << c.level;
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_EQ(p.heard["squish"], p.sitting->seat.overhang > 0);
        EXPECT_EQ(p.heard["chime"], !c.is_bad_fit);
        EXPECT_EQ(p.heard["brrrt"], c.is_bad_fit);
    }
}

TEST(DuRUruz, TheResultIsDecidedBeforeTheBannerAppears) {
    Level p(0);
    p.do_move({2, {}});
    EXPECT_FALSE(p.decided_ending());
    EXPECT_EQ(p.quit_biscuits(), 2);
    p.solve_now();
    EXPECT_EQ(p.phase_name(), "sit");
    EXPECT_EQ(p.decided_ending()->stars, 3);
    p.undo();
    EXPECT_EQ(p.move_count(), 1) << "the level is decided";
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    EXPECT_NEAR(p.sitting->t, Sitting::SETTLED_AFTER, 0.02);
    EXPECT_GT(p.purr_volume(), 0);
    p.frames(80);
    p.tap(centre(2, 2));
    EXPECT_TRUE(p.results.empty()) << "the banner is shown for a moment first";
    p.pause();
    p.frames(600);
    EXPECT_TRUE(p.results.empty());
    p.resume();
    p.frames(20);
    p.tap(centre(2, 2));
    p.tap(centre(2, 2));
    EXPECT_EQ(p.results.size(), 1u);
    EXPECT_EQ(p.heard["win"], 1);

    Level left(0);
    left.solve_now();
    left.quit();
    EXPECT_EQ(left.results.at(0).stars, 3) << "quitting while the Fip settles counts as won";
}

TEST(DuRUruz, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 40)) << level;
        EXPECT_EQ(p.results[0].stars, 3);
        EXPECT_EQ(p.move_count(), p.level.par_moves());
    }
}

}  // namespace
}  // namespace tuft::du_r_uruz
