// A level as it is played: fingers, moves that are taken back, the seat and what it pays.
#include <gtest/gtest.h>

#include "games/du_r_uruz/rules.h"
#include "support/played.h"

namespace tuft::du_r_uruz {
namespace {

using enum Run::TouchPhase;

struct Level : Played<PourRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void finger(Run::TouchPhase what, Vec2 at, int which = 1) { touch(what, {which, at}); }
    void tap(Vec2 at) { finger(down, at); finger(up, at); }
    using PourRun::drag;
    void drag(Vec2 from, Vec2 to) {
        finger(down, from);
        for (int i = 1; i <= 20; i++) finger(move, from + (to - from) * (i / 20.0));
        finger(up, to);
    }
    void carry(Cell to) { drag(dock(), drop_point(form(), to)); }
    Cell at(int id) { return first(board.things[size_t(id)].cells); }
};
Vec2 middle(int x, int y) { return BOARD_LAYOUT.to_stage(cell_centre({x, y})); }

// In the third level a parcel at (2, 1), one at (1, 2), paper in the box at (2, 2) and (3, 3), wool at (4, 3) and a parcel at (3, 4).
constexpr int PARCEL = 4, WOOL = 8;

TEST(DuRUruzDrag, ASlowFingerPushesOnceAndNotToAndFro) {
    for (const double pace : {0.5, 2.0, 20.0}) {
        Level p(2);
        const Vec2 from = middle(4, 3);
        p.finger(down, from);
        EXPECT_EQ(p.held_thing(), WOOL);
        for (double x = 0; x <= 50; x += pace) p.finger(move, from + Vec2{x, 0});
        EXPECT_EQ(p.at(WOOL), (Cell{5, 3}));
        EXPECT_EQ(p.move_count(), 1) << pace;
        for (double x = 50; x >= 0; x -= pace) p.finger(move, from + Vec2{x, 0});
        EXPECT_EQ(p.at(WOOL), (Cell{4, 3}));
        p.finger(up, from);
        EXPECT_EQ(p.move_count(), 2) << pace;
        EXPECT_EQ(p.moving[WOOL].blocked_move.shake_left, 0) << "a push is no tap";
    }
    Level p(2);
    p.finger(down, middle(2, 1));
    p.finger(move, middle(2, 1) + Vec2{30, -30});
    EXPECT_EQ(p.at(PARCEL), (Cell{2, 0})) << "as far up as aside: it goes up";
}

TEST(DuRUruzDrag, TheFirstFingerKeepsWhatItHas) {
    Level p(2);
    p.finger(down, middle(4, 3), 1);
    p.finger(down, middle(2, 1), 2);
    p.finger(move, middle(2, 0), 2);
    EXPECT_EQ(p.at(PARCEL), (Cell{2, 1}));
    p.finger(up, middle(2, 0), 2);
    EXPECT_EQ(p.held_thing(), WOOL);
    p.finger(up, middle(4, 3), 1);
    EXPECT_EQ(p.held_thing(), -1);

    p.finger(down, {200, 180}, 1);
    p.finger(down, middle(2, 1), 2);
    p.finger(move, middle(2, 0), 2);
    EXPECT_EQ(p.at(PARCEL), (Cell{2, 0})) << "a thumb that rests beside the board has nothing";
    p.finger(up, middle(2, 0), 2);
    p.undo();

    p.finger(down, middle(4, 3));
    p.pause();
    p.resume();
    EXPECT_EQ(p.held_thing(), -1);
    p.finger(move, middle(5, 3));
    p.finger(up, middle(5, 3));
    EXPECT_EQ(p.move_count(), 0);
}

TEST(DuRUruzTap, OpensWhatIsClosedAndShakesTheRest) {
    Level p(0);
    p.tap(middle(3, 3));
    EXPECT_FALSE(p.board.things[2].closed);
    EXPECT_EQ(p.move_count(), 1);
    EXPECT_EQ(p.heard["flaps"], 1);
    p.tap(middle(3, 3));
    EXPECT_EQ(p.move_count(), 1);
    EXPECT_GT(p.moving[2].blocked_move.shake_left, 0);
    p.undo();
    EXPECT_TRUE(p.board.things[2].closed);
    EXPECT_EQ(p.moving[2].flap, 0);
    p.heard.clear();
    p.undo();
    p.reset();
    p.tap(middle(5, 5));
    EXPECT_TRUE(p.heard.empty()) << "nothing is left to take back, and nothing lies there";
}

TEST(DuRUruzFip, ATapTurnsItAndADragCarriesIt) {
    Level p(0);
    p.tap(p.pose_button(2));
    EXPECT_EQ(p.pose, stretch);
    p.tap(p.dock());
    EXPECT_EQ(p.turns, 1);
    p.key(" ", true);
    EXPECT_EQ(p.turns, 2);
    p.tap(p.pose_button(2));
    EXPECT_EQ(p.turns, 0) << "the same pose again lies as at first";

    p.finger(down, p.dock());
    p.finger(move, p.dock() + Vec2{0, 40});
    p.finger(move, p.dock());
    ASSERT_TRUE(p.carried);
    p.finger(up, p.dock());
    EXPECT_EQ(p.turns, 0) << "it came back, but it was carried";
    EXPECT_TRUE(p.back);
    EXPECT_EQ(p.heard["hmm"], 1);
    p.frames(30);
    EXPECT_TRUE(p.home());

    p.finger(down, p.dock());
    p.finger(move, middle(3, 3));
    p.finger(cancel, middle(3, 3));
    EXPECT_EQ(p.heard["hmm"], 1) << "the system took the finger";
    EXPECT_FALSE(p.carried);

    p.tap(p.pose_button(0));
    p.carry({2, 2});
    EXPECT_FALSE(p.sitting) << "the box is closed";
    p.tap(middle(2, 2));
    p.carry({2, 2});
    ASSERT_TRUE(p.sitting);
    EXPECT_EQ(p.sitting->seat.over, 0);
}

// The Fip is carried above the finger, so some aim with the one and some with the other.
TEST(DuRUruzFip, GoesIntoTheBoxThatItOrTheFingerIsOver) {
    const Vec2 box = BOARD_LAYOUT.to_stage(Vec2{3, 3});
    for (const double y : {-0.9 * CELL_SIZE, 0.0, 0.9 * CELL_SIZE, 0.4 * CELL_SIZE + LIFT, 0.6 * CELL_SIZE + LIFT}) {
        Level p(0);
        p.tap(middle(2, 2));
        p.finger(down, p.dock());
        p.finger(move, box + Vec2{0, y});
        ASSERT_TRUE(p.carried);
        const bool over = y < 0.5 * CELL_SIZE + LIFT;
        EXPECT_EQ(p.carried->at == (Cell{2, 2}) && p.carried->seat && p.good_fit(*p.carried->seat), over) << y;
        p.finger(up, box + Vec2{0, y});
        EXPECT_EQ(p.sitting && p.sitting->seat.over == 0, over) << y;
    }
}

TEST(DuRUruz, ASeatPaysByMovesAndByWhatHangsOver) {
    constexpr auto UP = Direction::up;
    struct Case {
        int level;
        std::vector<BoardMove> first;  // before the Fip is brought to the best seat
        bool over;                     // or to one where too much of it hangs over
        int stars, biscuits;
    };
    for (const Case& c : {Case{0, {}, false, 3, 19}, {4, {{6, UP}, {6, UP}}, false, 3, 23}, {4, {{6, UP}, {6, UP}, {6, UP}}, false, 2, 18},
                          {1, {{5, UP}, {5, UP}}, false, 2, 15}, {0, {{2, {}}}, true, 1, 9}, {5, {}, false, 3, 24}}) {
        Level p(c.level);
        for (const BoardMove& move : c.first) EXPECT_TRUE(p.do_move(move));
        if (c.over) p.carry({3, 2});
        else p.solve_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); })) << c.level;
        EXPECT_EQ(p.results[0].stars, c.stars) << "level " << c.level << ", " << p.move_count() << " moves";
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_EQ(p.heard["squish"], p.sitting->seat.over > 0);
        EXPECT_EQ(p.heard["chime"], !c.over);
        EXPECT_EQ(p.heard["brrrt"], c.over);
    }
}

TEST(DuRUruz, TheSeatIsSureBeforeTheCardComes) {
    Level p(0);
    p.do_move({2, {}});
    EXPECT_FALSE(p.decided_ending());
    EXPECT_EQ(p.quit_biscuits(), 2);
    p.solve_now();
    EXPECT_EQ(p.phase_name(), "sit");
    EXPECT_EQ(p.decided_ending()->stars, 3);
    p.undo();
    EXPECT_EQ(p.move_count(), 1) << "it is decided";
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
    EXPECT_NEAR(p.sitting->t, Sitting::SETTLED, 0.02);
    EXPECT_GT(p.purr_volume(), 0);
    p.frames(80);
    p.tap(middle(2, 2));
    EXPECT_TRUE(p.results.empty()) << "first the player should see it";
    p.pause();
    p.frames(600);
    EXPECT_TRUE(p.results.empty());
    p.resume();
    p.frames(20);
    p.tap(middle(2, 2));
    p.tap(middle(2, 2));
    EXPECT_EQ(p.results.size(), 1u);
    EXPECT_EQ(p.heard["win"], 1);

    Level left(0);
    left.solve_now();
    left.quit();
    EXPECT_EQ(left.results.at(0).stars, 3) << "who leaves while it settles is paid";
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
