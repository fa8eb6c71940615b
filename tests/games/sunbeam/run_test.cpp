// Tests levels while they are played: fingers, undo, the light, the closing scene and its result.
#include <functional>

#include <gtest/gtest.h>

#include "games/sunbeam/rules.h"
#include "support/played.h"

namespace tuft::sunbeam {
namespace {

struct Level : Played<SunbeamRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    // Touches the board. `offset` is the distance from the centre of `cell`, in cells.
    void touch(Run::TouchPhase what, Cell cell, Vec2 offset = {}, int finger = 1) {
        Run::touch(what, {finger, centre_on_stage(cell) + offset * CELL_SIZE});
    }
    void tap(Cell cell, Vec2 offset = {}) {
        touch(Run::TouchPhase::down, cell, offset);
        touch(Run::TouchPhase::up, cell, offset);
    }
    Cell cell_of(int id) { return board.things[size_t(id)].at; }
};

using enum Run::TouchPhase;
// The things of the first level, and their cells. The Fip waits at (4, 5).
constexpr int PLANT = 0, CHAIR = 1, MIRROR = 2, POUFFE = 3;
constexpr Cell PLANT_AT = {5, 1}, CHAIR_AT = {3, 2}, MIRROR_AT = {1, 5}, POUFFE_AT = {0, 6};

TEST(RuzedorDrag, PushesOncePerCellOfTravel) {
    Level p(0);
    p.touch(down, CHAIR_AT);
    EXPECT_TRUE(p.is_held(CHAIR));
    p.touch(move, CHAIR_AT, {0.41, 0});
    EXPECT_EQ(p.cell_of(CHAIR), CHAIR_AT);
    p.touch(move, CHAIR_AT, {-1.5, 0});
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{2, 2})) << "each event pushes by at most one cell";
    p.touch(move, CHAIR_AT, {-1.5, 0});
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{1, 2})) << "the next event catches up";
    p.touch(move, CHAIR_AT, {-1.5, 0});
    p.touch(move, CHAIR_AT, {-2, 0.3});
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{1, 2}));
    p.touch(move, CHAIR_AT, {-2, 0.5});
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{1, 3})) << "around a corner";
    p.touch(up, CHAIR_AT, {-2, 0.5});
    EXPECT_FALSE(p.is_held(CHAIR));
    EXPECT_EQ(p.move_count(), 3);
    EXPECT_EQ(p.motions[CHAIR].blocked_move.shake_left, 0) << "a push doesn't count as a tap";
}

TEST(RuzedorDrag, SlowAndFastFingersPushEquallyFar) {
    for (const double step : {0.01, 0.1, 0.3, 0.9}) {  // distance between two events, in cells
        Level p(0);
        p.touch(down, CHAIR_AT);
        for (double x = 0; x < 2; x += step) p.touch(move, CHAIR_AT, {-x, 0.1});
        for (int i = 0; i < 3; i++) p.touch(move, CHAIR_AT, {-2, 0});
        EXPECT_EQ(p.cell_of(CHAIR), (Cell{1, 2})) << step;
        EXPECT_EQ(p.move_count(), 2) << "the thing doesn't jump back and forth";
        for (double x = -2; x < 0; x += step) p.touch(move, CHAIR_AT, {x, 0});
        for (int i = 0; i < 3; i++) p.touch(move, CHAIR_AT);
        EXPECT_EQ(p.cell_of(CHAIR), CHAIR_AT) << step;
        EXPECT_EQ(p.move_count(), 4);
    }
}

TEST(RuzedorDrag, AThingBumpsOnceAgainstAWall) {
    Level p(0);
    p.touch(down, PLANT_AT);
    for (int i = 1; i < 20; i++) p.touch(move, PLANT_AT, {0.1 * i, 0});
    EXPECT_EQ(p.heard["bump"], 1);
    EXPECT_EQ(p.move_count(), 0);
    p.touch(move, PLANT_AT, {0, -0.6});
    p.touch(move, PLANT_AT, {0.6, -0.5});
    EXPECT_EQ(p.cell_of(PLANT), (Cell{5, 0}));
    EXPECT_EQ(p.heard["bump"], 2) << "again, after a push in another direction";
    p.touch(move, PLANT_AT, {0.6, -1.6});
    EXPECT_EQ(p.heard["bump"], 3) << "against the upper wall";
}

TEST(RuzedorDrag, AFixedThingShakesOncePerDrag) {
    Level p(0);
    for (int times = 1; times <= 2; times++) {
        p.touch(down, MIRROR_AT);
        for (const double x : {0.1, 0.5, 1.5, -1.5, 0.0}) p.touch(move, MIRROR_AT, {x, 0});
        p.touch(up, MIRROR_AT);
        EXPECT_EQ(p.heard["bump"], times);
        EXPECT_GT(p.motions[MIRROR].blocked_move.shake_left, 0);
    }
    EXPECT_EQ(p.move_count(), 0);
}

TEST(RuzedorDrag, TwoFingersPushTwoThings) {
    Level p(0);
    p.touch(down, CHAIR_AT, {}, 1);
    p.touch(down, POUFFE_AT, {}, 2);
    p.touch(move, POUFFE_AT, {0, 0.6}, 2);
    p.touch(move, CHAIR_AT, {0, 0.6}, 1);
    EXPECT_EQ(p.cell_of(POUFFE), (Cell{0, 7}));
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{3, 3}));
    p.touch(down, {3, 3}, {}, 3);
    p.touch(move, {3, 3}, {1, 0}, 3);
    p.touch(up, {3, 3}, {1, 0}, 3);
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{3, 3})) << "the first finger still holds the chair";
    p.touch(up, POUFFE_AT, {}, 2);
    p.touch(move, CHAIR_AT, {0, 1.6}, 1);
    EXPECT_EQ(p.cell_of(CHAIR), (Cell{3, 4}));
}

TEST(RuzedorDrag, ACancelledTouchReleasesTheThingAndTurnsNothing) {
    struct Case {
        const char* cause;
        std::function<void(Level&, Cell)> cancel_touch;
    };
    const Case cases[] = {
        {"the system", [](Level& p, Cell cell) { p.touch(cancel, cell); }},
        {"a pause", [](Level& p, Cell) {
            p.pause();
            p.resume();
        }},
        // Only a size that differs from the last one cancels touches.
        {"a new size", [](Level& p, Cell cell) { p.resize(300, cell == MIRROR_AT ? 500 : 600); }},
    };
    for (const Case& c : cases) {
        Level p(0);
        for (const Cell cell : {MIRROR_AT, CHAIR_AT}) {
            p.touch(down, cell);
            c.cancel_touch(p, cell);
            p.touch(move, cell, {0, 1});
            p.touch(up, cell, {0, 1});
        }
        EXPECT_FALSE(p.is_held(CHAIR)) << c.cause;
        EXPECT_EQ(p.move_count(), 0) << c.cause;
    }
}

TEST(RuzedorTap, HitsTheThingThatIsDrawnUnderTheFinger) {
    struct Case {
        const char* place;
        Cell cell;
        Vec2 offset;
        const char* sound;  // the sound of the tap; empty if nothing responds
    };
    const Case cases[] = {
        {"the mirror", MIRROR_AT, {}, "turn"},
        {"the mirror's upper part, in the cell above", {1, 4}, {0, 0.15}, "turn"},
        {"above the mirror", {1, 4}, {0, 0}, ""},
        {"the chair's back", {3, 1}, {0, 0}, "pick"},
        {"above the chair", {3, 1}, {0, -0.1}, ""},
        {"the Fip", {4, 5}, {}, "brrrt"},
        {"the Fip's ears", {4, 4}, {}, "brrrt"},
        {"above the Fip", {4, 3}, {}, ""},
        {"beside the board", {-1, 5}, {}, ""},
    };
    for (const Case& c : cases) {
        Level p(0);
        p.tap(c.cell, c.offset);
        EXPECT_EQ(p.heard.empty() ? "" : p.heard.begin()->first, c.sound) << c.place;
    }
    Level p(0);
    p.touch(down, MIRROR_AT);
    p.touch(move, MIRROR_AT, {0.2, 0});
    p.touch(move, MIRROR_AT);
    p.touch(up, MIRROR_AT);
    EXPECT_EQ(p.move_count(), 0) << "a finger that has strayed doesn't tap";
    p.tap(CHAIR_AT);
    EXPECT_GT(p.motions[CHAIR].blocked_move.shake_left, 0) << "a chair can't be turned";
}

TEST(RuzedorUndo, TakesBackExactlyOneMove) {
    Level p(3);  // the mirror at (3, 5) is on castors, so it can be turned and pushed
    const PackedBoard start = pack_board(p.board);
    const double angle = p.motions[1].target_angle;
    p.tap({3, 5});
    const PackedBoard turned = pack_board(p.board);
    p.touch(down, {3, 5});
    p.touch(move, {3, 5}, {0, -1});
    p.touch(up, {3, 5}, {0, -1});
    EXPECT_EQ(p.move_count(), 2);
    p.key("z", true);
    EXPECT_EQ(pack_board(p.board), turned);
    EXPECT_EQ(p.motions[1].target_angle, angle + PI / 2);
    p.key("z", true, true);
    EXPECT_EQ(p.move_count(), 1) << "holding the key undoes only one move";
    p.Run::touch(down, {1, p.undo_button()});
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(p.motions[1].target_angle, angle);
    EXPECT_EQ(p.move_count(), 0);
    p.heard.clear();
    p.undo();
    p.reset();
    EXPECT_TRUE(p.heard.empty()) << "there is nothing to undo";

    for (int i = 0; i < 3; i++) p.tap({3, 5});
    p.undo();
    p.Run::touch(down, {1, p.reset_button()});
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(p.move_count(), 0);
}

TEST(Ruzedor, TheLightSpreadsAgainFromWhereItHasChanged) {
    Level p(0);
    EXPECT_LT(p.light_reach, 1);
    p.frames(30);
    EXPECT_TRUE(p.has_light_spread());
    p.tap(MIRROR_AT);
    EXPECT_EQ(p.light_reach, 5.5) << "the light up to the mirror stays";
    EXPECT_TRUE(p.solved_at);
    EXPECT_FALSE(p.has_light_spread());
    EXPECT_FALSE(p.do_move({MIRROR, {}})) << "the level is decided";
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    EXPECT_TRUE(p.has_light_spread());
    EXPECT_GT(p.t - *p.solved_at, 0.35);
}

TEST(Ruzedor, FewerMovesEarnMore) {
    struct Case {
        int level;
        int extra_moves;  // moves beyond the shortest solution
        int stars, biscuits;
    };
    const Case cases[] = {
        {0, 0, 3, 19}, {0, 2, 3, 19}, {0, 4, 2, 14},  {0, 6, 1, 9},
        {4, 2, 3, 23}, {4, 4, 2, 18}, {4, 10, 1, 13}, {5, 0, 3, 24},
    };
    for (const Case& c : cases) {
        Level p(c.level);
        for (int i = 0; i < c.extra_moves / 2; i++) {
            if (c.level == 0) {  // a turn of its mirror would solve the level
                p.do_move({CHAIR, Direction::up});
                p.do_move({CHAIR, Direction::down});
            } else {
                constexpr int FIRST_MIRROR = 0;
                p.do_move({FIRST_MIRROR, {}});
                p.do_move({FIRST_MIRROR, {}});
            }
        }
        p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
    }
}

TEST(Ruzedor, TheResultIsHandedOverOnce) {
    Level tapped(0);
    tapped.win_now();
    ASSERT_TRUE(tapped.until([&] { return tapped.phase_name() == "end"; }));
    tapped.frames(80);
    tapped.tap({2, 2});
    EXPECT_TRUE(tapped.results.empty()) << "the banner is shown for a moment first";
    tapped.frames(30);
    tapped.tap({2, 2});
    tapped.tap({2, 2});
    EXPECT_EQ(tapped.results.size(), 1u);
    EXPECT_EQ(tapped.phase_name(), "done");

    Level waited(0);
    waited.win_now();
    waited.frames(60 * 9);
    waited.pause();
    waited.frames(60 * 5);
    EXPECT_TRUE(waited.results.empty()) << "a pause delays the result";
    waited.resume();
    waited.frames(60 * 4);
    EXPECT_EQ(waited.results.size(), 1u);
    EXPECT_EQ(waited.heard["win"], 1);
    EXPECT_EQ(waited.heard["chime"], 1);
}

TEST(Ruzedor, QuittingAfterTheSolvingMoveCountsAsWon) {
    Level p(0);
    p.tap(MIRROR_AT);
    EXPECT_FALSE(p.ending) << "the light is still spreading";
    EXPECT_EQ(p.decided_ending()->stars, 3);
    p.quit();
    EXPECT_EQ(p.results.at(0).stars, 3);

    Level early(0);
    early.do_move({CHAIR, Direction::up});
    EXPECT_FALSE(early.decided_ending());
    early.quit();
    EXPECT_TRUE(early.results.at(0).quit);
    EXPECT_EQ(early.results.at(0).biscuits, 2);
}

TEST(Ruzedor, TheFipWatchesTheLight) {
    Level p(0);
    p.frames(60);
    EXPECT_EQ(p.fip.turn.dir, -1) << "the light ends at the left wall";
    Level dim(2);
    for (size_t i = 2; i < dim.level.solution.size(); i++) dim.do_move(*move_by_cell(dim.board, dim.level.solution[i]));
    EXPECT_TRUE(dim.light.is_dim(dim.fip_target)) << "the light still passes the plant";
    EXPECT_FALSE(dim.solved_at);
    dim.frames(60 * 3);
    EXPECT_EQ(dim.phase, Run::Phase::play);
}

TEST(Ruzedor, SeedlingsBloomInFullLight) {
    Level p(5);
    p.solve_now();
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    p.frames(60);
    EXPECT_EQ(p.seedling_growth[0], 1);
    EXPECT_EQ(p.heard["bloom"], 1);
    EXPECT_EQ(p.fip_target, 1u) << "the Fip sits on the cushion, not on the pot";
}

TEST(Ruzedor, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 40)) << level;
        EXPECT_EQ(p.results[0].stars, 3);
        EXPECT_EQ(p.move_count(), p.level.par_moves());
    }
}

}  // namespace
}  // namespace tuft::sunbeam
