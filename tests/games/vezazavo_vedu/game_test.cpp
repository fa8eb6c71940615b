// The picture while a race runs, and the mist on the pane.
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
    Fog fog(run.level.seed), late(run.level.seed);
    const Vec2 start = run.race.drops[0].at, below = start + Vec2{0, 420};
    const double before = fog.at(start);
    EXPECT_GT(before, 0.5);
    while (run.race.phase != Race::after) {
        run.advance_frame(1.0 / 60);
        fog.follow(run);
    }
    EXPECT_EQ(fog.at(below + Vec2{1000, 0}), 0) << "there is none beside the pane";
    const Vec2 arrived = run.race.own()->at - Vec2{0, 30};
    const double wiped = fog.at(arrived);
    EXPECT_LT(wiped, 0.1);
    late.follow(run);
    for (double y = PANE.y; y < PANE.bottom(); y += 7)
        for (double x = PANE.x; x < PANE.right(); x += 7) ASSERT_EQ(late.at({x, y}), fog.at({x, y})) << "it doesn't matter how often one looks";
    for (int i = 0; i < 60 * 6; i++) run.advance_frame(1.0 / 60);
    fog.follow(run);
    EXPECT_GT(fog.at(arrived), wiped + 0.2);
}

// Nothing to see but what the sanitizers find.
TEST(RaindropGame, EveryMomentOfEveryLevelIsDrawn) {
    for (int level = 0; level < GAME_vezazavo_vedu.level_count; level++) {
        RootView root_view;
        root_view.fit(level % 2 ? 1200 : 540, 960);
        root_view.show_page(std::make_unique<Control>());
        Game& game = root_view.page()->add(GAME_vezazavo_vedu.start({.level_index = level, .hosted = level % 2 == 0, .demo = true, .seed = 1}));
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
