// Tests levels of the mini-game sunbeam while they are played: touches, undo, the light, the closing scene and the
// result.
#include <functional>

#include <gtest/gtest.h>

#include "games/sunbeam/rules.h"
#include "support/played.h"

namespace tuft::sunbeam {
namespace {

// Indices into LEVELS.
constexpr int FIRST_LIGHT = 0, LEAFY_CORNER = 2, ON_CASTORS = 3, SHUFFLE = 4, GLASS_PRISM = 5;

// Steps of one cell. For example, `LEFT * 1.5` is one and a half cells to the left.
constexpr Vec2 LEFT = {-1, 0}, RIGHT = {1, 0}, UP = {0, -1}, DOWN = {0, 1};

// A running level with helpers that take cells instead of stage coordinates. Within this
// namespace, its name hides the `Level` type of the entries in LEVELS. The seed is fixed so that
// each run starts alike.
struct Level : Played<SunbeamRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    // Put a finger down, move it or lift it at the centre of `cell`, or `offset` away from there. `offset` is in cells.
    void finger_down(Cell cell, Vec2 offset = {}, int finger = 1) { touch_at(TouchPhase::down, cell, offset, finger); }
    // The position is absolute: `offset` counts from the centre of `cell`, not from the finger's
    // last position. During a drag, the tests therefore keep passing the cell where the drag
    // began, even after the thing has left it.
    void finger_moves(Cell cell, Vec2 offset = {}, int finger = 1) { touch_at(TouchPhase::move, cell, offset, finger); }
    void finger_up(Cell cell, Vec2 offset = {}, int finger = 1) { touch_at(TouchPhase::up, cell, offset, finger); }
    // Sends no move event between down and up, since even a small movement would keep the touch
    // from being a tap.
    void tap(Cell cell, Vec2 offset = {}) {
        finger_down(cell, offset);
        finger_up(cell, offset);
    }
    void touch_at(TouchPhase what, Cell cell, Vec2 offset = {}, int finger = 1) {
        touch(what, {.finger = finger, .at = centre_on_stage(cell) + offset * CELL_SIZE});
    }
    // The buttons respond as soon as the finger comes down, so no lift is sent.
    void press_button(Vec2 at) { touch(TouchPhase::down, {.finger = 1, .at = at}); }

    // Ids are indices into `things`, and this reads the present cell, which changes with every
    // push.
    Cell cell_of(int id) { return board.things[size_t(id)].at; }
};

// Ids of the things in the level FIRST_LIGHT, their cells, and the cell of the Fip's cushion.
constexpr int PLANT = 0, CHAIR = 1, MIRROR = 2, POUFFE = 3;
constexpr Cell PLANT_AT = {5, 1}, CHAIR_AT = {3, 2}, MIRROR_AT = {1, 5}, POUFFE_AT = {0, 6}, FIP_AT = {4, 5};

// ---- pushing things ----

TEST(SunbeamDrag, PushesOncePerCellOfTravel) {
    constexpr Cell LEFT_OF_CHAIR = {2, 2}, TWO_LEFT_OF_CHAIR = {1, 2}, AROUND_CORNER = {1, 3};
    Level p(FIRST_LIGHT);
    p.finger_down(CHAIR_AT);
    EXPECT_TRUE(p.is_held(CHAIR));
    // 0.41 cells are too little for a push, while 0.5 cells downwards are enough further below.
    p.finger_moves(CHAIR_AT, RIGHT * 0.41);
    EXPECT_EQ(p.cell_of(CHAIR), CHAIR_AT) << "the finger hasn't moved far enough";

    // The finger is 1.5 cells to the left, but one event moves the chair by one cell only. The
    // remaining half cell is enough for another push at the next event.
    p.finger_moves(CHAIR_AT, LEFT * 1.5);
    EXPECT_EQ(p.cell_of(CHAIR), LEFT_OF_CHAIR) << "each event pushes by at most one cell";
    p.finger_moves(CHAIR_AT, LEFT * 1.5);
    EXPECT_EQ(p.cell_of(CHAIR), TWO_LEFT_OF_CHAIR) << "the next event has to catch up with the finger";

    // The chair is now two cells to the left and the finger only 1.5, so the finger lags half a
    // cell behind it. Repeating the event must not pull the chair back, or it would jump to and
    // fro under a resting finger.
    p.finger_moves(CHAIR_AT, LEFT * 1.5);
    p.finger_moves(CHAIR_AT, LEFT * 2 + DOWN * 0.3);
    EXPECT_EQ(p.cell_of(CHAIR), TWO_LEFT_OF_CHAIR);
    p.finger_moves(CHAIR_AT, LEFT * 2 + DOWN * 0.5);
    EXPECT_EQ(p.cell_of(CHAIR), AROUND_CORNER) << "a finger can push around a corner";

    p.finger_up(CHAIR_AT, LEFT * 2 + DOWN * 0.5);
    EXPECT_FALSE(p.is_held(CHAIR));
    // Two pushes to the left and one down.
    EXPECT_EQ(p.move_count(), 3);
    // A tapped chair shakes because it can't turn. Lifting the finger after a drag must not be
    // taken for such a tap.
    EXPECT_EQ(p.motions[CHAIR].blocked_move.shake_seconds_left, 0) << "a push doesn't count as a tap";
}

TEST(SunbeamDrag, SlowAndFastFingersPushEquallyFar) {
    constexpr Cell TWO_LEFT_OF_CHAIR = {1, 2};
    constexpr int EVENTS_TO_CATCH_UP = 3;  // each event pushes the chair by at most one cell
    // The smallest step sends about 200 events for two cells, the largest just three, at 0, 0.9
    // and 1.8. The repeated events at the end let the chair catch up in either case.
    for (const double step : {0.01, 0.1, 0.3, 0.9}) {  // distance between two events, in cells
        Level p(FIRST_LIGHT);
        p.finger_down(CHAIR_AT);
        // The slight drift downwards, as of a real finger, must not push the chair down.
        for (double x = 0; x < 2; x += step) p.finger_moves(CHAIR_AT, LEFT * x + DOWN * 0.1);
        for (int i = 0; i < EVENTS_TO_CATCH_UP; i++) p.finger_moves(CHAIR_AT, LEFT * 2);
        EXPECT_EQ(p.cell_of(CHAIR), TWO_LEFT_OF_CHAIR) << step;
        // The final cell alone wouldn't show whether the chair has wavered on its way, but each
        // needless push would raise this number.
        EXPECT_EQ(p.move_count(), 2) << "the chair has jumped back and forth";

        for (double x = 2; x > 0; x -= step) p.finger_moves(CHAIR_AT, LEFT * x);
        for (int i = 0; i < EVENTS_TO_CATCH_UP; i++) p.finger_moves(CHAIR_AT);
        EXPECT_EQ(p.cell_of(CHAIR), CHAIR_AT) << step;
        // Pushing the chair back isn't an undo: the two pushes to the right count as further
        // moves.
        EXPECT_EQ(p.move_count(), 4);
    }
}

TEST(SunbeamDrag, AThingBumpsOnceAgainstAWall) {
    constexpr Cell UPPER_RIGHT_CORNER = {5, 0};
    Level p(FIRST_LIGHT);
    p.finger_down(PLANT_AT);  // the plant stands beside the right wall
    // The finger ends 1.9 cells to the right, and many of these events ask for the same impossible
    // push. Only the first refusal makes a sound.
    for (int i = 1; i < 20; i++) p.finger_moves(PLANT_AT, RIGHT * (0.1 * i));
    EXPECT_EQ(p.heard["bump"], 1);
    EXPECT_EQ(p.move_count(), 0);

    // Pushes the plant up one cell to y = 0. Seen from its new cell, the finger of the next event
    // is 0.6 cells to the right, so the plant meets the right wall once more.
    p.finger_moves(PLANT_AT, UP * 0.6);
    p.finger_moves(PLANT_AT, RIGHT * 0.6 + UP * 0.5);
    EXPECT_EQ(p.cell_of(PLANT), UPPER_RIGHT_CORNER);
    EXPECT_EQ(p.heard["bump"], 2) << "after the push upwards, the plant has to bump against the right wall again";
    // The plant is one cell above its start, so 1.6 cells up is 0.6 cells beyond its cell, enough
    // to try a push through the upper wall.
    p.finger_moves(PLANT_AT, RIGHT * 0.6 + UP * 1.6);
    EXPECT_EQ(p.heard["bump"], 3) << "the plant has to bump against the upper wall, too";
}

TEST(SunbeamDrag, AFixedThingShakesOncePerDrag) {
    Level p(FIRST_LIGHT);
    for (int drags = 1; drags <= 2; drags++) {
        p.finger_down(MIRROR_AT);
        // Goes to both sides and returns to the start. Unlike the plant, which bumps again in a
        // new direction, a thing that can't be pushed at all bumps once until the finger lifts.
        // The return to 0 must not turn the mirror either.
        for (const double x : {0.1, 0.5, 1.5, -1.5, 0.0}) p.finger_moves(MIRROR_AT, RIGHT * x);
        p.finger_up(MIRROR_AT);
        EXPECT_EQ(p.heard["bump"], drags);
        EXPECT_GT(p.motions[MIRROR].blocked_move.shake_seconds_left, 0);
    }
    EXPECT_EQ(p.move_count(), 0);
}

TEST(SunbeamDrag, TwoFingersPushTwoThings) {
    constexpr int FIRST = 1, SECOND = 2, THIRD = 3;  // numbers of the fingers
    constexpr Cell BELOW_POUFFE = {0, 7}, BELOW_CHAIR = {3, 3}, TWO_BELOW_CHAIR = {3, 4};
    Level p(FIRST_LIGHT);
    p.finger_down(CHAIR_AT, {}, FIRST);
    p.finger_down(POUFFE_AT, {}, SECOND);
    p.finger_moves(POUFFE_AT, DOWN * 0.6, SECOND);
    p.finger_moves(CHAIR_AT, DOWN * 0.6, FIRST);
    EXPECT_EQ(p.cell_of(POUFFE), BELOW_POUFFE);
    EXPECT_EQ(p.cell_of(CHAIR), BELOW_CHAIR);

    // A third finger tries to push the chair to the right.
    p.finger_down(BELOW_CHAIR, {}, THIRD);
    // One whole cell would be enough for a push if the third finger had taken hold of the chair.
    p.finger_moves(BELOW_CHAIR, RIGHT, THIRD);
    p.finger_up(BELOW_CHAIR, RIGHT, THIRD);
    EXPECT_EQ(p.cell_of(CHAIR), BELOW_CHAIR) << "the first finger still holds the chair";

    p.finger_up(POUFFE_AT, {}, SECOND);
    // Still measured from the cell where the first finger came down. The chair is already one cell
    // lower, which leaves 0.6 cells for the second push.
    p.finger_moves(CHAIR_AT, DOWN * 1.6, FIRST);
    EXPECT_EQ(p.cell_of(CHAIR), TWO_BELOW_CHAIR) << "the first finger has to push on after the second one has lifted";
}

TEST(SunbeamDrag, ACancelledTouchReleasesTheThingAndTurnsNothing) {
    struct Case {
        const char* cause;
        std::function<void(Level&, Cell)> cancel_touch;  // called with the touched cell
    };
    // After each of these, the finger still sends events as if nothing had happened. They have to
    // be ignored, because the touch they belong to is gone.
    const Case cases[] = {
        {"the system", [](Level& p, Cell cell) { p.touch_at(Run::TouchPhase::cancel, cell); }},
        {"a pause",
         [](Level& p, Cell) {
             p.pause();
             p.resume();
         }},
        {"a new size", [](Level& p, Cell) { p.resize(300, 500); }},
    };
    // Two things are needed: only the mirror could turn by mistake, and only the chair could be
    // pushed by the later movement.
    for (const Case& c : cases)
        for (const Cell touched : {MIRROR_AT, CHAIR_AT}) {
            Level p(FIRST_LIGHT);
            p.finger_down(touched);
            c.cancel_touch(p, touched);
            p.finger_moves(touched, DOWN);
            p.finger_up(touched, DOWN);
            EXPECT_FALSE(p.is_held(CHAIR)) << c.cause;
            EXPECT_EQ(p.move_count(), 0) << c.cause;
        }
}

// ---- taps ----

TEST(SunbeamTap, HitsTheThingThatIsDrawnUnderTheFinger) {
    // Things are drawn higher than their cells, so a tap on the cell above can hit them as well.
    constexpr Cell ABOVE_MIRROR = {1, 4}, ABOVE_CHAIR = {3, 1}, ABOVE_FIP = {4, 4}, TWO_ABOVE_FIP = {4, 3};
    struct Case {
        const char* name;
        Cell cell;
        Vec2 offset = {};   // distance from the cell's centre, in cells
        const char* sound;  // the sound of the tap; empty if nothing responds
    };
    // Pairs of cases enclose the upper edge of each thing. The mirror responds 0.85 cells above
    // its centre but not at 1. The chair responds at 1 but not at 1.1, and the Fip at 1 but not at
    // 2.
    const Case cases[] = {
        {.name = "the mirror", .cell = MIRROR_AT, .sound = "turn"},
        {.name = "the mirror's upper part, in the cell above", .cell = ABOVE_MIRROR,
         .offset = DOWN * 0.15, .sound = "turn"},
        {.name = "above the mirror", .cell = ABOVE_MIRROR, .sound = ""},
        {.name = "the chair's back", .cell = ABOVE_CHAIR, .sound = "pick"},
        {.name = "above the chair", .cell = ABOVE_CHAIR, .offset = UP * 0.1, .sound = ""},
        {.name = "the Fip", .cell = FIP_AT, .sound = "brrrt"},
        {.name = "the Fip's ears", .cell = ABOVE_FIP, .sound = "brrrt"},
        {.name = "above the Fip", .cell = TWO_ABOVE_FIP, .sound = ""},
        {.name = "beside the board", .cell = {-1, 5}, .sound = ""},
    };
    for (const Case& c : cases) {
        // Each case needs a fresh level, because turning the mirror solves this one and no further
        // move is possible then.
        Level p(FIRST_LIGHT);
        p.tap(c.cell, c.offset);
        // `heard` holds the number of times each sound was played, by name. The check for an empty
        // one has to come first, since there is no first entry to read then.
        const std::string sound = p.heard.empty() ? "" : p.heard.begin()->first;
        EXPECT_EQ(sound, c.sound) << c.name;
    }
}

TEST(SunbeamTap, AFingerThatMovesAwayAndComesBackDoesNotTap) {
    Level p(FIRST_LIGHT);
    p.finger_down(MIRROR_AT);
    // A fifth of a cell already turns the touch into a drag, and coming back doesn't undo that.
    p.finger_moves(MIRROR_AT, RIGHT * 0.2);
    p.finger_moves(MIRROR_AT);
    p.finger_up(MIRROR_AT);
    EXPECT_EQ(p.move_count(), 0);
}

TEST(SunbeamTap, AChairShakesBecauseItCannotTurn) {
    Level p(FIRST_LIGHT);
    p.tap(CHAIR_AT);
    EXPECT_GT(p.motions[CHAIR].blocked_move.shake_seconds_left, 0);
}

// ---- undo ----

// The mirror of the level ON_CASTORS can be both turned and pushed.
constexpr int MIRROR_ON_CASTORS = 1;
constexpr Cell MIRROR_ON_CASTORS_AT = {3, 5};

// The player has turned a mirror, and then pushed it up.
class TwoMovesTest : public testing::Test {
protected:
    // The members below are initialised before this body runs, so `start` and `start_angle` show
    // the level before the first move. `after_turn` has to be taken between the two moves.
    TwoMovesTest() {
        p.tap(MIRROR_ON_CASTORS_AT);
        after_turn = pack_board(p.board);
        p.finger_down(MIRROR_ON_CASTORS_AT);
        p.finger_moves(MIRROR_ON_CASTORS_AT, UP);
        p.finger_up(MIRROR_ON_CASTORS_AT, UP);
        // An ASSERT can't be used here, because it returns from the function, which a constructor
        // doesn't allow.
        EXPECT_EQ(p.move_count(), 2);
    }
    double mirror_angle() const { return p.motions[MIRROR_ON_CASTORS].target_angle; }
    void press_undo_key() { p.key("z", /* down */ true); }

    // Has to be declared before `start` and `start_angle`, whose initialisers read it. Members are
    // initialised in the order of their declaration.
    Level p{ON_CASTORS};
    const PackedBoard start = pack_board(p.board);
    const double start_angle = mirror_angle();
    PackedBoard after_turn = start;
};

TEST_F(TwoMovesTest, TheKeyUndoesThePushAndTheButtonUndoesTheTurn) {
    press_undo_key();
    EXPECT_EQ(pack_board(p.board), after_turn);
    // A turn adds a quarter turn to the angle, and undoing the push must leave that alone. Undoing
    // the turn then goes back to the old angle instead of turning on in the same direction.
    EXPECT_EQ(mirror_angle(), start_angle + PI / 2);
    p.press_button(p.undo_button());
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(mirror_angle(), start_angle);
    EXPECT_EQ(p.move_count(), 0);
}

TEST_F(TwoMovesTest, HoldingTheKeyUndoesOnlyOneMove) {
    press_undo_key();
    p.key("z", /* down */ true, /* repeat */ true);
    EXPECT_EQ(p.move_count(), 1);
}

TEST(SunbeamUndo, IsSilentIfThereIsNothingToUndo) {
    Level p(ON_CASTORS);
    // Forgets whatever was played at the start of the level, so that only sounds of the two calls
    // below count.
    p.heard.clear();
    p.undo();
    p.reset();
    EXPECT_TRUE(p.heard.empty());
}

TEST(SunbeamUndo, TheResetButtonTakesBackAllMoves) {
    Level p(ON_CASTORS);
    const PackedBoard start = pack_board(p.board);
    // Three turns less one undo leave two. As two quarter turns bring a mirror back to its first
    // position, it is the number of moves that shows whether the reset has worked.
    for (int i = 0; i < 3; i++) p.tap(MIRROR_ON_CASTORS_AT);
    p.undo();
    p.press_button(p.reset_button());
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(p.move_count(), 0);
}

// ---- the light ----

TEST(Sunbeam, TheLightSpreadsAgainFromWhereItHasChanged) {
    Level p(FIRST_LIGHT);
    EXPECT_LT(p.light_reach, 1);
    p.frames(30);
    EXPECT_TRUE(p.has_light_spread());

    p.tap(MIRROR_AT);  // solves the level
    // The sun shines down from the upper edge at 1.5,0 and meets the mirror at 1.5,5.5. Turning
    // the mirror changes only the light behind it.
    const double from_sun_to_mirror = 5.5;
    EXPECT_EQ(p.light_reach, from_sun_to_mirror) << "the light up to the mirror has to stay";
    // Set by the move itself, while the new light is still on its way. The closing scene has to
    // wait until the light has spread.
    EXPECT_TRUE(p.solved_at);
    EXPECT_FALSE(p.has_light_spread());
    EXPECT_FALSE(p.do_move({.id = MIRROR, .push = {}})) << "no move is possible after the level is solved";

    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    EXPECT_TRUE(p.has_light_spread());
    EXPECT_GT(p.t - *p.solved_at, 0.35);
}

TEST(Sunbeam, TheFipLooksToWhereTheLightEnds) {
    constexpr int LEFT_SIDE = -1;
    Level p(FIRST_LIGHT);
    p.frames(60);
    // The mirror sends the light out at 0,5.5, and the Fip sits further right in the same row, at
    // x = 4.
    EXPECT_EQ(p.fip.turn.dir, LEFT_SIDE) << "the light ends at the left wall";
}

TEST(Sunbeam, DimLightDoesNotSolveALevel) {
    // The first two moves of the solution push a plant out of the light. Leave them out.
    constexpr size_t PLANT_MOVES = 2;
    Level p(LEAFY_CORNER);
    for (size_t i = PLANT_MOVES; i < p.level.solution.size(); i++) {
        // Looks up each move on the present board, as in the solver's test. The level's solution
        // has four moves, so two are made here.
        p.do_move(*move_by_cell(p.board, p.level.solution[i]));
    }
    EXPECT_TRUE(p.light.is_dim(p.fip_target));
    EXPECT_FALSE(p.solved_at);
    // A solved level changes its phase only some time after the last move, so the phase has to be
    // checked after a wait.
    p.frames(60 * 3);
    EXPECT_EQ(p.phase, Run::Phase::play);
}

TEST(Sunbeam, SeedlingsBloomInFullLight) {
    // The seedling comes first among the targets here, so code that takes target 0 for the cushion
    // would fail.
    constexpr size_t SEEDLING = 0, CUSHION = 1;  // indices into Board::targets
    Level p(GLASS_PRISM);
    p.solve_now();
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    p.frames(60);
    EXPECT_EQ(p.seedling_growth[SEEDLING], 1);
    EXPECT_EQ(p.heard["bloom"], 1);
    EXPECT_EQ(p.fip_target, CUSHION) << "the Fip must not sit on the seedling's pot";
}

// ---- the result ----

TEST(Sunbeam, FewerMovesEarnMore) {
    struct Case {
        int level;
        // Has to be even, because moves are wasted in pairs.
        int extra_moves;  // number of moves beyond the shortest solution
        int stars, biscuits;
    };
    // In these cases, two extra moves still earn three stars and four earn two. Each lost star
    // costs five biscuits: 19, 14 and 9 in the first level. Its shortest solution is one move, so
    // the totals there are 1, 3, 5 and 7 moves.
    const Case cases[] = {
        {.level = FIRST_LIGHT, .extra_moves = 0, .stars = 3, .biscuits = 19},
        {.level = FIRST_LIGHT, .extra_moves = 2, .stars = 3, .biscuits = 19},
        {.level = FIRST_LIGHT, .extra_moves = 4, .stars = 2, .biscuits = 14},
        {.level = FIRST_LIGHT, .extra_moves = 6, .stars = 1, .biscuits = 9},
        {.level = SHUFFLE, .extra_moves = 2, .stars = 3, .biscuits = 23},
        {.level = SHUFFLE, .extra_moves = 4, .stars = 2, .biscuits = 18},
        {.level = SHUFFLE, .extra_moves = 10, .stars = 1, .biscuits = 13},
        {.level = GLASS_PRISM, .extra_moves = 0, .stars = 3, .biscuits = 24},
    };
    for (const Case& c : cases) {
        Level p(c.level);
        // Makes two moves that cancel each other out.
        const auto waste_two_moves = [&] {
            if (c.level == FIRST_LIGHT) {  // a turn of this level's mirror would solve it, so push the chair
                p.do_move({.id = CHAIR, .push = Direction::up});
                p.do_move({.id = CHAIR, .push = Direction::down});
            } else {
                constexpr BoardMove TURN_FIRST_MIRROR = {.id = 0, .push = {}};
                p.do_move(TURN_FIRST_MIRROR);
                p.do_move(TURN_FIRST_MIRROR);
            }
        };
        // The wasted moves leave the board as it was, so the rest takes the shortest solution and
        // the total is that plus `extra_moves`.
        for (int moves = 0; moves < c.extra_moves; moves += 2) waste_two_moves();
        p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
    }
}

TEST(Sunbeam, ATapClosesTheBannerAfterAMoment) {
    constexpr Cell ANYWHERE = {2, 2};
    Level p(FIRST_LIGHT);
    p.win_now();
    ASSERT_TRUE(p.until([&] { return p.phase_name() == "end"; }));
    // At 60 frames per second, 80 frames are 1.33 seconds, just too early for a tap. The 30 frames
    // below bring it to 1.83 seconds.
    p.frames(80);
    p.tap(ANYWHERE);
    EXPECT_TRUE(p.results.empty()) << "the banner has to be shown for 1.6 seconds first";
    p.frames(30);
    p.tap(ANYWHERE);
    p.tap(ANYWHERE);
    EXPECT_EQ(p.results.size(), 1u) << "the second tap must not report another result";
    EXPECT_EQ(p.phase_name(), "done");
}

TEST(Sunbeam, WithoutATapTheResultIsReportedAfterTenSecondsOfTheClosingScene) {
    Level p(FIRST_LIGHT);
    p.win_now();
    p.frames(9 * 60);
    p.pause();
    // Together with the 9 seconds before, this would exceed the ten seconds if paused frames
    // counted. The 4 seconds after the pause make 13 in play, which leaves time for the light to
    // spread before the closing scene begins.
    p.frames(5 * 60);
    EXPECT_TRUE(p.results.empty()) << "a pause has to delay the result";
    p.resume();
    p.frames(4 * 60);
    EXPECT_EQ(p.results.size(), 1u);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["chime"], 1);
}

TEST(Sunbeam, QuittingAfterTheSolvingMoveCountsAsWon) {
    Level p(FIRST_LIGHT);
    p.tap(MIRROR_AT);  // solves the level
    EXPECT_FALSE(p.ending) << "the light is still spreading";
    // The result is already settled by the solving move, although `ending` is still empty.
    // Quitting has to report this result and not that of an abandoned level.
    EXPECT_EQ(p.decided_ending()->stars, 3);
    p.quit();
    EXPECT_EQ(p.results.at(0).stars, 3);
}

TEST(Sunbeam, QuittingEarlierPaysTwoBiscuits) {
    Level p(FIRST_LIGHT);
    p.do_move({.id = CHAIR, .push = Direction::up});
    EXPECT_FALSE(p.decided_ending());
    p.quit();
    // `at(0)` throws if quitting has reported nothing, where `[0]` would read past the end.
    EXPECT_TRUE(p.results.at(0).quit);
    EXPECT_EQ(p.results.at(0).biscuits, 2);
}

TEST(Sunbeam, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    // Takes the number of levels from the table, so a new level is tested without a change here.
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p(level, /* demo */ true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 40)) << level;
        EXPECT_EQ(p.results[0].stars, 3);
        // Three stars allow some extra moves, so this checks separately that the built-in player
        // needs none.
        EXPECT_EQ(p.move_count(), p.level.par_moves());
    }
}

}  // namespace
}  // namespace tuft::sunbeam
