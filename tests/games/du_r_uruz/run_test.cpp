// Tests levels of the mini-game du_r_uruz while they are played: touches, undo, the Fip's pose and seat, and the
// result.
#include <gtest/gtest.h>

#include "games/du_r_uruz/rules.h"
#include "support/played.h"

namespace tuft::du_r_uruz {
namespace {

// Indices into LEVELS.
constexpr int SPECIAL_DELIVERY = 0, TURN_AROUND = 1, PACKING_PAPER = 2, SITS_ANYWAY = 4, DELIVERY_DAY = 5;

// The seed is fixed at 5, so a test that fails can be repeated with the same run. Tests reach into
// the run's own members, such as board, carried and sitting, through this type.
struct Level : Played<PourRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    void finger_moves(Vec2 to, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = to}); }
    void finger_up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = at}); }
    // The finger lifts where it went down, with no move in between, which is what sets a tap apart
    // from a drag.
    void tap(Vec2 at) {
        finger_down(at);
        finger_up(at);
    }
    // Drags the Fip from its mat to the board. The upper left corner of its shape ends up in this cell.
    void carry_fip_to(Cell cell) {
        // Both points are worked out before the finger goes down. The drop point depends on the
        // current shape, so a test has to choose the pose and turns before it calls this.
        const Vec2 from = mat(), to = drop_point(shape(), cell);
        constexpr int STEPS = 20;
        finger_down(from);
        // Without the cast to double, the integer division would give 0 for the first 19 steps.
        // The last step has the factor 1 and ends exactly on the drop point.
        for (int i = 1; i <= STEPS; i++) finger_moves(from + (to - from) * (i / double(STEPS)));
        finger_up(to);
    }
    Cell cell_of(int thing) { return first_cell(board.things[size_t(thing)].cells); }
};

// Returns the centre of a cell, in stage units.
Vec2 centre(Cell cell) { return BOARD_LAYOUT.to_stage(cell_centre(cell)); }

// In the level SPECIAL_DELIVERY, a closed box covers four cells, from (2, 2) to (3, 3).
constexpr int BOX = 2;
constexpr Cell BOX_CELL = {2, 2};
// The push stays empty because this move opens the flaps. Moves that push a thing name a direction
// instead.
constexpr BoardMove OPEN_BOX = {.id = BOX, .push = {}};

// Ids of two things in the level PACKING_PAPER, and their cells.
constexpr int PARCEL = 4, WOOL = 8;
// Rows are counted downwards, so the cell above the parcel has the smaller y.
constexpr Cell PARCEL_CELL = {2, 1}, ABOVE_PARCEL = {2, 0}, WOOL_CELL = {4, 3}, RIGHT_OF_WOOL = {5, 3};

// ---- pushing and tapping things ----

TEST(DuRUruzDrag, PushesOncePerCellAtAnySpeed) {
    constexpr double DRAG_LENGTH = 50;  // in stage units; far enough to push the wool by one cell
    // With a step of 20 the events are at 0, 20 and 40, so 40 units must already be enough for a
    // push. With a step of 0.5 there are 101 events, and they still may push only once.
    for (const double step : {0.5, 2.0, 20.0}) {  // distance between two events, in stage units
        Level p(PACKING_PAPER);
        const Vec2 from = centre(WOOL_CELL);
        p.finger_down(from);
        EXPECT_EQ(p.held_thing(), WOOL);
        for (double x = 0; x <= DRAG_LENGTH; x += step) p.finger_moves(from + Vec2{x, 0});
        EXPECT_EQ(p.cell_of(WOOL), RIGHT_OF_WOOL);
        EXPECT_EQ(p.move_count(), 1) << step;

        // The way back starts at 50 whatever the step is. With a step of 20 it goes 50, 30, 10 and
        // never reaches the start, yet the wool has to be back in its cell by then.
        for (double x = DRAG_LENGTH; x >= 0; x -= step) p.finger_moves(from + Vec2{x, 0});
        EXPECT_EQ(p.cell_of(WOOL), WOOL_CELL) << "the finger has to bring the wool back";
        p.finger_up(from);
        // The push back counts as a move of its own, although the wool ends where it began. It
        // isn't treated as an undo.
        EXPECT_EQ(p.move_count(), 2) << step;
        // The finger lifts exactly where it went down, so the end points alone would look like a
        // tap, and a tap would shake the wool.
        EXPECT_EQ(p.motions[WOOL].blocked_move.shake_seconds_left, 0) << "a push doesn't count as a tap";
    }
}

TEST(DuRUruzDrag, ADiagonalDragPushesUp) {
    Level p(PACKING_PAPER);
    p.finger_down(centre(PARCEL_CELL));
    // Both parts of the drag are 30 units long, so neither direction wins by length. The parcel
    // has to go up one row and stay in its column.
    p.finger_moves(centre(PARCEL_CELL) + Vec2{30, -30});
    EXPECT_EQ(p.cell_of(PARCEL), ABOVE_PARCEL);
}

TEST(DuRUruzDrag, ASecondFingerDoesntTakeOverFromOneThatHoldsAThing) {
    constexpr int FIRST = 1, SECOND = 2;  // numbers of the fingers
    Level p(PACKING_PAPER);
    p.finger_down(centre(WOOL_CELL), FIRST);
    p.finger_down(centre(PARCEL_CELL), SECOND);
    // This is the same movement that pushes the parcel in the next test, where the first finger
    // holds nothing.
    p.finger_moves(centre(ABOVE_PARCEL), SECOND);
    EXPECT_EQ(p.cell_of(PARCEL), PARCEL_CELL) << "the second finger must not push";
    // Lifting the second finger must not let go of the wool, which belongs to the first.
    p.finger_up(centre(ABOVE_PARCEL), SECOND);
    EXPECT_EQ(p.held_thing(), WOOL);
    p.finger_up(centre(WOOL_CELL), FIRST);
    EXPECT_EQ(p.held_thing(), NO_THING);
}

TEST(DuRUruzDrag, AFingerTakesOverFromAThumbThatRestsBesideTheBoard) {
    constexpr int THUMB = 1, FINGER = 2;
    // This point is 26 units above BOARD_Y, so the thumb touches no cell and holds no thing. A
    // finger that holds nothing must not block the next one.
    constexpr Vec2 ABOVE_BOARD = {200, BOARD_Y - 26};
    Level p(PACKING_PAPER);
    p.finger_down(ABOVE_BOARD, THUMB);
    p.finger_down(centre(PARCEL_CELL), FINGER);
    p.finger_moves(centre(ABOVE_PARCEL), FINGER);
    EXPECT_EQ(p.cell_of(PARCEL), ABOVE_PARCEL);
}

TEST(DuRUruzDrag, APauseReleasesTheHeldThing) {
    Level p(PACKING_PAPER);
    p.finger_down(centre(WOOL_CELL));
    p.pause();
    p.resume();
    EXPECT_EQ(p.held_thing(), NO_THING);
    // The move goes from one cell centre to the next, which would push the wool if the pause had
    // left it in the finger's hold.
    p.finger_moves(centre(RIGHT_OF_WOOL));
    p.finger_up(centre(RIGHT_OF_WOOL));
    EXPECT_EQ(p.move_count(), 0);
}

// The test runs no frames between its steps, so a tap has to change the board at once and not when
// the animation ends.
TEST(DuRUruzTap, OpensAClosedBoxAndShakesAnyOtherThing) {
    Level p(SPECIAL_DELIVERY);
    p.tap(centre(BOX_CELL));
    EXPECT_FALSE(p.board.things[BOX].is_closed);
    EXPECT_EQ(p.move_count(), 1);
    EXPECT_EQ(p.heard["flaps"], 1);

    p.tap(centre(BOX_CELL));
    EXPECT_EQ(p.move_count(), 1) << "the box is already open";
    EXPECT_GT(p.motions[BOX].blocked_move.shake_seconds_left, 0);

    // Undo has to restore both the rules' view of the box and the flaps that are drawn. If only
    // one went back, the picture would no longer match the board.
    p.undo();
    EXPECT_TRUE(p.board.things[BOX].is_closed);
    EXPECT_EQ(p.motions[BOX].opened, 0);
}

TEST(DuRUruzTap, IsSilentIfThereIsNothingToUndoOrToTap) {
    constexpr Cell FLOOR_CELL = {5, 5};
    Level p(SPECIAL_DELIVERY);
    // Forgets whatever was heard while the level started, so that only the three actions below can
    // leave a sound.
    p.heard.clear();
    p.undo();
    p.reset();
    p.tap(centre(FLOOR_CELL));
    EXPECT_TRUE(p.heard.empty());
}

// ---- the Fip ----

constexpr size_t LOAF_BUTTON = 0, STRETCH_BUTTON = 2;

TEST(DuRUruzFip, TapsOnItsMatTurnIt) {
    Level p(SPECIAL_DELIVERY);
    p.tap(p.pose_button(STRETCH_BUTTON));
    EXPECT_EQ(p.pose, stretch);
    p.tap(p.mat());
    EXPECT_EQ(p.turns, 1);
    p.key(" ", true);
    EXPECT_EQ(p.turns, 2) << "the space key has to turn the Fip, too";
    // STRETCH is already the chosen pose here. Tapping its button again still has to take the
    // turns from 2 back to 0.
    p.tap(p.pose_button(STRETCH_BUTTON));
    EXPECT_EQ(p.turns, 0) << "choosing a pose again resets the turns";
}

TEST(DuRUruzFip, FliesBackToItsMatIfItIsDroppedElsewhere) {
    Level p(SPECIAL_DELIVERY);
    p.finger_down(p.mat());
    // The finger goes 40 units away and returns to its starting point. The first move is enough to
    // pick up the Fip, and coming back doesn't change the gesture into a tap.
    p.finger_moves(p.mat() + Vec2{0, 40});
    p.finger_moves(p.mat());
    ASSERT_TRUE(p.carried);
    p.finger_up(p.mat());
    EXPECT_EQ(p.turns, 0) << "a finger that has carried the Fip doesn't tap, even if it comes back";
    EXPECT_TRUE(p.flying_back);
    EXPECT_EQ(p.heard["hmm"], 1);
    // Thirty frames are enough for the flight, after which the Fip can be picked up again for the
    // second half of the test.
    p.frames(30);
    EXPECT_TRUE(p.is_fip_on_mat());

    // The system cancels the touch while the finger carries the Fip.
    p.finger_down(p.mat());
    // The expected count below is still 1 because of the earlier drop, so a second sound would
    // make it 2.
    p.finger_moves(centre(BOX_CELL));
    p.touch(Run::TouchPhase::cancel, {.finger = 1, .at = centre(BOX_CELL)});
    EXPECT_EQ(p.heard["hmm"], 1) << "a cancelled touch makes no sound";
    EXPECT_FALSE(p.carried);
}

// Both attempts use the same pose and cell, so the open flaps are the only difference. The refused
// drop must leave the game ready for another try.
TEST(DuRUruzFip, SitsInABoxOnlyIfItIsOpen) {
    Level p(SPECIAL_DELIVERY);
    p.tap(p.pose_button(LOAF_BUTTON));
    p.carry_fip_to(BOX_CELL);
    EXPECT_FALSE(p.sitting) << "the box is still closed";

    p.tap(centre(BOX_CELL));
    p.carry_fip_to(BOX_CELL);
    ASSERT_TRUE(p.sitting);
    EXPECT_EQ(p.sitting->seat.overhang, 0);
}

// The Fip is carried above the finger, so players may aim with the Fip or with the finger.
TEST(DuRUruzFip, GoesIntoTheBoxBelowTheFipOrTheFinger) {
    struct Case {
        const char* name;
        double finger_y;  // distance of the finger below the middle of the box, in stage units
        bool is_aimed_at_box;
    };
    // In the first three cases the finger is less than one cell from the middle, so it is inside
    // the box. In the last two the Fip, which is carried CARRY_HEIGHT above the finger, is 0.4 or
    // 0.6 cells too low. Half a cell is the limit, since beyond it the next row is nearer.
    const Case cases[] = {
        {.name = "the finger is in the upper half of the box", .finger_y = -0.9 * CELL_SIZE, .is_aimed_at_box = true},
        {.name = "the finger is in the middle of the box", .finger_y = 0, .is_aimed_at_box = true},
        {.name = "the finger is in the lower half of the box", .finger_y = 0.9 * CELL_SIZE, .is_aimed_at_box = true},
        {.name = "the Fip is above the box", .finger_y = 0.4 * CELL_SIZE + CARRY_HEIGHT, .is_aimed_at_box = true},
        {.name = "the Fip is more than half a cell too low",
         .finger_y = 0.6 * CELL_SIZE + CARRY_HEIGHT, .is_aimed_at_box = false},
    };
    // Cell (2, 2) reaches from 2 to 3 on both axes and the box from 2 to 4, so its middle is the
    // corner at (3, 3) where its four cells meet.
    const Vec2 middle_of_box = BOARD_LAYOUT.to_stage(Vec2{3, 3});
    for (const Case& c : cases) {
        const Vec2 finger = middle_of_box + Vec2{0, c.finger_y};
        Level p(SPECIAL_DELIVERY);
        p.tap(centre(BOX_CELL));  // opens the box
        p.finger_down(p.mat());
        p.finger_moves(finger);
        ASSERT_TRUE(p.carried);
        // There may be no seat below the Fip, so this has to be checked before the seat is read.
        const bool shows_good_seat = p.carried->seat && p.is_good_fit(*p.carried->seat);
        const bool is_aimed_at_box = p.carried->at == BOX_CELL && shows_good_seat;
        EXPECT_EQ(is_aimed_at_box, c.is_aimed_at_box) << c.name;

        p.finger_up(finger);
        // The drop is held to the same expectation as the preview above, so what players see while
        // they carry the Fip is what they get. A seat with any overhang counts as a miss here.
        const bool sits_in_box = p.sitting && p.sitting->seat.overhang == 0;
        EXPECT_EQ(sits_in_box, c.is_aimed_at_box) << c.name;
    }
}

// ---- the result ----

TEST(DuRUruz, FewerMovesAndABetterFitEarnMore) {
    struct Case {
        int level;
        std::vector<BoardMove> moves = {};  // moves that are made before the level is solved
        bool is_bad_fit = false;            // whether too much of the Fip hangs over the edge of its box
        int stars, biscuits;
    };
    constexpr auto UP = Direction::up;
    const BoardMove push_wool_up = {.id = 6, .push = UP};  // in SITS_ANYWAY
    const BoardMove push_hat_up = {.id = 5, .push = UP};   // in TURN_AROUND
    // Within a level, one star is worth 5 biscuits: SITS_ANYWAY pays 23 for three stars and 18 for
    // two, and SPECIAL_DELIVERY pays 19 for three and 9 for one. The third push in SITS_ANYWAY is
    // the one that costs a star.
    const Case cases[] = {
        {.level = SPECIAL_DELIVERY, .stars = 3, .biscuits = 19},
        {.level = SITS_ANYWAY, .moves = {push_wool_up, push_wool_up}, .stars = 3, .biscuits = 23},
        {.level = SITS_ANYWAY, .moves = {push_wool_up, push_wool_up, push_wool_up}, .stars = 2, .biscuits = 18},
        {.level = TURN_AROUND, .moves = {push_hat_up, push_hat_up}, .stars = 2, .biscuits = 15},
        {.level = SPECIAL_DELIVERY, .moves = {OPEN_BOX}, .is_bad_fit = true, .stars = 1, .biscuits = 9},
        {.level = DELIVERY_DAY, .stars = 3, .biscuits = 24},
    };
    // This is one column to the right of the box's upper left cell, so part of the Fip lies beyond
    // the box's right edge at column 3.
    constexpr Cell HALF_IN_BOX = {3, 2};
    for (const Case& c : cases) {
        Level p(c.level);
        for (const BoardMove& move : c.moves) EXPECT_TRUE(p.do_move(move));
        // The bad fit has to be made by hand, because solve_now() would choose a good seat.
        if (c.is_bad_fit) p.carry_fip_to(HALF_IN_BOX);
        else p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); })) << c.level;
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        // The squish depends on any overhang at all, while the chime and the brrrt depend on
        // whether the fit is good. A good fit may still hang over a little, so these are checked
        // separately.
        const bool has_overhang = p.sitting->seat.overhang > 0;
        EXPECT_EQ(p.heard["squish"], has_overhang ? 1 : 0);
        EXPECT_EQ(p.heard["chime"], c.is_bad_fit ? 0 : 1);
        EXPECT_EQ(p.heard["brrrt"], c.is_bad_fit ? 1 : 0);
    }
}

TEST(DuRUruz, TheResultIsDecidedAsSoonAsTheFipSits) {
    Level p(SPECIAL_DELIVERY);
    p.do_move(OPEN_BOX);
    EXPECT_FALSE(p.decided_ending());
    // Quitting before the Fip sits still pays a little, although no ending has been decided.
    EXPECT_EQ(p.quit_biscuits(), 2);

    p.solve_now();
    EXPECT_EQ(p.phase_name(), "sit");
    EXPECT_EQ(p.decided_ending()->stars, 3);
    p.undo();
    // The one move is OPEN_BOX. The undo comes after the Fip has sat down, so it must leave the
    // count alone.
    EXPECT_EQ(p.move_count(), 1) << "moves can't be undone after the level is decided";
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    // The tolerance is slightly more than one frame, which lasts about 0.017 seconds, since the
    // phase can only change at a frame.
    EXPECT_NEAR(p.sitting->t, Sitting::SETTLED_AFTER, 0.02);
    EXPECT_GT(p.purr_volume(), 0);
}

TEST(DuRUruz, ATapClosesTheBannerAfterAMoment) {
    const Vec2 anywhere = centre(BOX_CELL);
    Level p(SPECIAL_DELIVERY);
    p.solve_now();
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    // 80 frames are about 1.33 seconds, too few for a tap to count. The 20 frames after the pause
    // bring the total to 100, or about 1.67 seconds, which is just enough. The 600 paused frames
    // must not be added.
    p.frames(80);
    p.tap(anywhere);
    EXPECT_TRUE(p.results.empty()) << "the banner has to be shown for 1.6 seconds first";
    p.pause();
    p.frames(600);
    EXPECT_TRUE(p.results.empty()) << "a pause must not end the banner";
    p.resume();
    p.frames(20);
    p.tap(anywhere);
    p.tap(anywhere);
    EXPECT_EQ(p.results.size(), 1u) << "the second tap must not report another result";
    EXPECT_EQ(p.heard["win"], 1);
}

TEST(DuRUruz, QuittingWhileTheFipSettlesCountsAsWon) {
    Level p(SPECIAL_DELIVERY);
    p.solve_now();
    // The level is still in its "sit" phase, so no result has been reported yet. Quitting has to
    // report the ending that is already decided.
    p.quit();
    EXPECT_EQ(p.results.at(0).stars, 3);
}

TEST(DuRUruz, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p(level, /* demo */ true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 40)) << level;
        EXPECT_EQ(p.results[0].stars, 3);
        // Three stars alone wouldn't show that the built-in player keeps to the intended solution,
        // so the number of its moves has to equal par as well.
        EXPECT_EQ(p.move_count(), p.level.par_moves());
    }
}

}  // namespace
}  // namespace tuft::du_r_uruz
