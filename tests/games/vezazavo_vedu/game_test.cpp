// Tests for the mist on the pane, and for drawing the game.
#include <gtest/gtest.h>

#include "games/common/game.h"
#include "games/vezazavo_vedu/fog.h"
#include "ui/root_view.h"

namespace tuft {
extern const GameEntry GAME_vezazavo_vedu;
namespace vezazavo_vedu {
namespace {

TEST(Mist, DropsWipeItAndItComesBack) {
    RaindropRun run({.level_index = 4, .hosted = true, .demo = true});
    Fog fog(run.level.seed), late_fog(run.level.seed);  // the second one is updated only once
    const Vec2 start = run.race.drops[0].at, below = start + Vec2{0, 420};
    const double before = fog.thickness_at(start);
    EXPECT_GT(before, 0.5);
    while (run.race.phase != Race::own_arrived) {
        run.advance_frame(1.0 / 60);
        fog.update(run);
    }
    EXPECT_EQ(fog.thickness_at(below + Vec2{1000, 0}), 0) << "there is no mist beside the pane";
    const Vec2 arrived = run.race.own_drop()->at - Vec2{0, 30};
    const double wiped = fog.thickness_at(arrived);
    EXPECT_LT(wiped, 0.1);
    late_fog.update(run);
    for (double y = PANE.y; y < PANE.bottom(); y += 7) {
        for (double x = PANE.x; x < PANE.right(); x += 7) {
            ASSERT_EQ(late_fog.thickness_at({x, y}), fog.thickness_at({x, y}))
                << "the mist depends on how often it is updated";
        }
    }
    for (int i = 0; i < 60 * 6; i++) run.advance_frame(1.0 / 60);
    fog.update(run);
    EXPECT_GT(fog.thickness_at(arrived), wiped + 0.2);
}

// Draws all levels from beginning to end. Apart from the result, this checks nothing itself: it lets the
// sanitizers find faults in the drawing code.
TEST(RaindropGame, EveryMomentOfEveryLevelIsDrawn) {
    for (int level = 0; level < GAME_vezazavo_vedu.level_count; level++) {
        RootView root_view;
        root_view.fit(level % 2 ? 1200 : 540, 960);
        root_view.show_page(std::make_unique<Control>());
        const GameOptions options = {.level_index = level, .hosted = level % 2 == 0, .demo = true, .seed = 1};
        Game& game = root_view.page()->add(GAME_vezazavo_vedu.start(options));
        game.operations.call("dbg_speed", Json::array({6}));
        for (int i = 0; i < 60 * 6; i++) {
            if (i == 40) game.operations.call("dbg_gulp", Json::array());
            root_view.step(1.0 / 60);
        }
        EXPECT_TRUE(game.finished_result()) << level;
        EXPECT_EQ(game.operations.call("all_state", Json::array()).value()["race"], "after");
    }
}

}  // namespace
}  // namespace vezazavo_vedu
}  // namespace tuft
