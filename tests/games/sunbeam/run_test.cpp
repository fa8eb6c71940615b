// A level as it is played: fingers, moves that are taken back, the nap and what it pays.
#include <gtest/gtest.h>

#include "games/sunbeam/rules.h"
#include "support/played.h"

namespace tuft::sunbeam {
namespace {

struct Level : Played<SunbeamRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    // A finger, in cells from the middle of the cell (x, y).
    void touch(Run::TouchPhase what, Cell cell, Vec2 off = {}, int finger = 1) { Run::touch(what, {finger, cell_px(cell) + off * CELL_SIZE}); }
    void tap(Cell cell, Vec2 off = {}) {
        touch(Run::TouchPhase::down, cell, off);
        touch(Run::TouchPhase::up, cell, off);
    }
    Cell at(int id) { return board.objs[size_t(id)].at; }
};

using enum Run::TouchPhase;
// In level 1: a plant at (5, 1), a chair at (3, 2), a mirror at (1, 5), a pouffe at (0, 6); the Fip waits at (4, 5).
constexpr int PLANT = 0, CHAIR = 1, MIRROR = 2, POUFFE = 3;
constexpr Cell CHAIR_AT = {3, 2}, MIRROR_AT = {1, 5};

TEST(RuzedorDrag, PushesOncePerCellOfTravel) {
    Level p(0);
    p.touch(down, CHAIR_AT);
    EXPECT_TRUE(p.held(CHAIR));
    p.touch(move, CHAIR_AT, {0.41, 0});
    EXPECT_EQ(p.at(CHAIR), CHAIR_AT);
    p.touch(move, CHAIR_AT, {-1.5, 0});
    EXPECT_EQ(p.at(CHAIR), (Cell{2, 2})) << "one event pushes once";
    p.touch(move, CHAIR_AT, {-1.5, 0});
    EXPECT_EQ(p.at(CHAIR), (Cell{1, 2})) << "the next one catches up";
    p.touch(move, CHAIR_AT, {-1.5, 0});
    p.touch(move, CHAIR_AT, {-2, 0.3});
    EXPECT_EQ(p.at(CHAIR), (Cell{1, 2}));
    p.touch(move, CHAIR_AT, {-2, 0.5});
    EXPECT_EQ(p.at(CHAIR), (Cell{1, 3})) << "around a corner";
    p.touch(up, CHAIR_AT, {-2, 0.5});
    EXPECT_FALSE(p.held(CHAIR));
    EXPECT_EQ(p.move_count(), 3);
    EXPECT_EQ(p.moving[CHAIR].blocked_move.shake_left, 0) << "a push is no tap";
}

TEST(RuzedorDrag, ASlowFingerAndAFastOneComeToTheSameCell) {
    for (const double pace : {0.01, 0.1, 0.3, 0.9}) {  // cells between two events
        Level p(0);
        p.touch(down, CHAIR_AT);
        for (double way = 0; way < 2; way += pace) p.touch(move, CHAIR_AT, {-way, 0.1});
        for (int i = 0; i < 3; i++) p.touch(move, CHAIR_AT, {-2, 0});
        EXPECT_EQ(p.at(CHAIR), (Cell{1, 2})) << pace;
        EXPECT_EQ(p.move_count(), 2) << "it doesn't jump to and fro";
        for (double way = -2; way < 0; way += pace) p.touch(move, CHAIR_AT, {way, 0});
        for (int i = 0; i < 3; i++) p.touch(move, CHAIR_AT);
        EXPECT_EQ(p.at(CHAIR), CHAIR_AT) << pace;
        EXPECT_EQ(p.move_count(), 4);
    }
}

TEST(RuzedorDrag, AgainstAWallItBumpsOnce) {
    Level p(0);
    p.touch(down, {5, 1});
    for (int i = 1; i < 20; i++) p.touch(move, {5, 1}, {0.1 * i, 0});
    EXPECT_EQ(p.heard["bump"], 1);
    EXPECT_EQ(p.move_count(), 0);
    p.touch(move, {5, 1}, {0, -0.6});
    p.touch(move, {5, 1}, {0.6, -0.5});
    EXPECT_EQ(p.at(PLANT), (Cell{5, 0}));
    EXPECT_EQ(p.heard["bump"], 2) << "again, after it went another way";
    p.touch(move, {5, 1}, {0.6, -1.6});
    EXPECT_EQ(p.heard["bump"], 3) << "the upper wall";
}

TEST(RuzedorDrag, WhatCantMoveSaysSoOnceInADrag) {
    Level p(0);
    for (int times = 1; times <= 2; times++) {
        p.touch(down, MIRROR_AT);
        for (const double x : {0.1, 0.5, 1.5, -1.5, 0.0}) p.touch(move, MIRROR_AT, {x, 0});
        p.touch(up, MIRROR_AT);
        EXPECT_EQ(p.heard["bump"], times);
        EXPECT_GT(p.moving[MIRROR].blocked_move.shake_left, 0);
    }
    EXPECT_EQ(p.move_count(), 0);
}

TEST(RuzedorDrag, TwoFingersHoldAThingEach) {
    Level p(0);
    p.touch(down, CHAIR_AT, {}, 1);
    p.touch(down, {0, 6}, {}, 2);
    p.touch(move, {0, 6}, {0, 0.6}, 2);
    p.touch(move, CHAIR_AT, {0, 0.6}, 1);
    EXPECT_EQ(p.at(POUFFE), (Cell{0, 7}));
    EXPECT_EQ(p.at(CHAIR), (Cell{3, 3}));
    p.touch(down, {3, 3}, {}, 3);
    p.touch(move, {3, 3}, {1, 0}, 3);
    p.touch(up, {3, 3}, {1, 0}, 3);
    EXPECT_EQ(p.at(CHAIR), (Cell{3, 3})) << "it belongs to the first finger";
    p.touch(up, {0, 6}, {}, 2);
    p.touch(move, CHAIR_AT, {0, 1.6}, 1);
    EXPECT_EQ(p.at(CHAIR), (Cell{3, 4}));
}

TEST(RuzedorDrag, ATakenFingerPutsTheThingDownAndTurnsNothing) {
    for (const char* by : {"the system", "a pause", "a new size"}) {
        Level p(0);
        for (const Cell cell : {MIRROR_AT, CHAIR_AT}) {
            p.touch(down, cell);
            if (by[4] == 's') p.touch(cancel, cell);
            else if (by[0] == 'a' && by[2] == 'p') {
                p.pause();
                p.resume();
            } else p.resize(300, cell.x == 1 ? 500 : 600);
            p.touch(move, cell, {0, 1});
            p.touch(up, cell, {0, 1});
        }
        EXPECT_FALSE(p.held(CHAIR)) << by;
        EXPECT_EQ(p.move_count(), 0) << by;
    }
}

TEST(RuzedorTap, GoesToWhatIsDrawnUnderTheFinger) {
    struct Case {
        const char* what;
        Cell cell;
        Vec2 off;
        const char* sound;
    };
    for (const Case& c : {Case{"the mirror", MIRROR_AT, {}, "turn"}, {"its upper part, in the cell above", {1, 4}, {0, 0.15}, "turn"}, {"above it", {1, 4}, {0, 0}, ""},
                          {"the chair's back", {3, 1}, {0, 0}, "pick"}, {"above the chair", {3, 1}, {0, -0.1}, ""}, {"the Fip", {4, 5}, {}, "brrrt"},
                          {"its ears", {4, 4}, {}, "brrrt"}, {"above the Fip", {4, 3}, {}, ""}, {"beside the board", {-1, 5}, {}, ""}}) {
        Level p(0);
        p.tap(c.cell, c.off);
        EXPECT_EQ(p.heard.empty() ? "" : p.heard.begin()->first, c.sound) << c.what;
    }
    Level p(0);
    p.touch(down, MIRROR_AT);
    p.touch(move, MIRROR_AT, {0.2, 0});
    p.touch(move, MIRROR_AT);
    p.touch(up, MIRROR_AT);
    EXPECT_EQ(p.move_count(), 0) << "a finger that wandered off has not tapped";
    p.tap(CHAIR_AT);
    EXPECT_GT(p.moving[CHAIR].blocked_move.shake_left, 0) << "it can't turn";
}

TEST(RuzedorUndo, TakesBackExactlyOneMove) {
    Level p(3);  // its mirror stands on castors at (3, 5) and can do both
    const PackedBoard start = pack_board(p.board);
    const double angle = p.moving[1].ang;
    p.tap({3, 5});
    const PackedBoard turned = pack_board(p.board);
    p.touch(down, {3, 5});
    p.touch(move, {3, 5}, {0, -1});
    p.touch(up, {3, 5}, {0, -1});
    EXPECT_EQ(p.move_count(), 2);
    p.key("z", true);
    EXPECT_EQ(pack_board(p.board), turned);
    EXPECT_EQ(p.moving[1].ang, angle + PI / 2);
    p.key("z", true, true);
    EXPECT_EQ(p.move_count(), 1) << "a held key takes back one";
    p.Run::touch(down, {1, p.undo_button()});
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(p.moving[1].ang, angle);
    EXPECT_EQ(p.move_count(), 0);
    p.heard.clear();
    p.undo();
    p.reset();
    EXPECT_TRUE(p.heard.empty()) << "nothing is left to take back";

    for (int i = 0; i < 3; i++) p.tap({3, 5});
    p.undo();
    p.Run::touch(down, {1, p.reset_button()});
    EXPECT_EQ(pack_board(p.board), start);
    EXPECT_EQ(p.move_count(), 0);
}

TEST(Ruzedor, TheLightGrowsAnewFromWhereItsWayHasChanged) {
    Level p(0);
    EXPECT_LT(p.prog, 1);
    p.frames(30);
    EXPECT_TRUE(p.fully_grown());
    p.tap(MIRROR_AT);
    EXPECT_EQ(p.prog, 5.5) << "up to the mirror nothing is new";
    EXPECT_TRUE(p.solved_at);
    EXPECT_FALSE(p.fully_grown());
    EXPECT_FALSE(p.do_move({MIRROR, {}})) << "the game is decided";
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    EXPECT_TRUE(p.fully_grown());
    EXPECT_GT(p.t - *p.solved_at, 0.35);
}

TEST(Ruzedor, ALevelPaysByItsMoves) {
    struct Case {
        int level, spare;  // moves beyond the shortest way
        int stars, biscuits;
    };
    for (const Case& c : {Case{0, 0, 3, 19}, {0, 2, 3, 19}, {0, 4, 2, 14}, {0, 6, 1, 9}, {4, 2, 3, 23}, {4, 4, 2, 18}, {4, 10, 1, 13}, {5, 0, 3, 24}}) {
        Level p(c.level);
        const int pane = c.level == 4 ? 0 : c.level == 5 ? 1 : MIRROR;
        for (int i = 0; i < c.spare / 2; i++) {  // around and back, past the way that would light the cushion
            if (c.level == 0) {
                p.do_move({CHAIR, Direction::up});
                p.do_move({CHAIR, Direction::down});
            } else {
                p.do_move({pane, {}});
                p.do_move({pane, {}});
            }
        }
        p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
    }
}

TEST(Ruzedor, TheCardHandsOverTheResultOnce) {
    Level tapped(0);
    tapped.win_now();
    ASSERT_TRUE(tapped.until([&] { return tapped.phase_name() == "end"; }));
    tapped.frames(80);
    tapped.tap({2, 2});
    EXPECT_TRUE(tapped.results.empty()) << "first the player should see it";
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
    EXPECT_TRUE(waited.results.empty()) << "a pause holds it";
    waited.resume();
    waited.frames(60 * 4);
    EXPECT_EQ(waited.results.size(), 1u);
    EXPECT_EQ(waited.heard["win"], 1);
    EXPECT_EQ(waited.heard["chime"], 1);
}

TEST(Ruzedor, WhoLeavesAtTheSolvingMoveHasWon) {
    Level p(0);
    p.tap(MIRROR_AT);
    EXPECT_FALSE(p.ending) << "the light still grows";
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
    EXPECT_EQ(p.fip.turn.dir, -1) << "it ends at the left wall";
    Level dim(2);
    for (size_t i = 2; i < dim.level.solution.size(); i++) dim.do_move(*move_by_cell(dim.board, dim.level.solution[i]));
    EXPECT_TRUE(dim.light.is_dim(dim.nap)) << "the plant is still in the way";
    EXPECT_FALSE(dim.solved_at);
    dim.frames(60 * 3);
    EXPECT_EQ(dim.phase, Run::Phase::play);
}

TEST(Ruzedor, SeedlingsBloomInFullLight) {
    Level p(5);
    p.solve_now();
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    p.frames(60);
    EXPECT_EQ(p.grown[0], 1);
    EXPECT_EQ(p.heard["bloom"], 1);
    EXPECT_EQ(p.nap, 1u) << "the Fip sits on the cushion, not on the pot";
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
