// Tests of the mini-game vezazavo_vedu, in which raindrops race down a window: the mist on the pane, and the drawing of
// every level.
#include <gtest/gtest.h>

#include "games/vezazavo_vedu/fog.h"
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_vezazavo_vedu;
namespace vezazavo_vedu {
namespace {

TEST(Mist, IsWipedByDropsAndComesBack) {
    RaindropRun run({.level_index = 4, .hosted = true, .demo = true});
    Fog fog(run.level.seed);
    const Vec2 start = run.race.drops[0].at;
    const Vec2 beside_pane = start + Vec2{1000, 420};
    EXPECT_GT(fog.thickness_at(start), 0.5);
    EXPECT_EQ(fog.thickness_at(beside_pane), 0);

    while (run.race.phase != Race::own_arrived) {
        run.advance_frame(1.0 / 60);
        fog.update(run);
    }
    const Vec2 on_trail = run.race.own_drop()->at - Vec2{0, 30};  // the player's drop has just run through this point
    const double wiped_thickness = fog.thickness_at(on_trail);
    EXPECT_LT(wiped_thickness, 0.1);

    for (int i = 0; i < 6 * 60; i++) run.advance_frame(1.0 / 60);
    fog.update(run);
    EXPECT_GT(fog.thickness_at(on_trail), wiped_thickness + 0.2) << "the mist has to come back";
}

TEST(Mist, DoesNotDependOnHowOftenItIsUpdated) {
    RaindropRun run({.level_index = 4, .hosted = true, .demo = true});
    Fog updated_often(run.level.seed), updated_once(run.level.seed);
    while (run.race.phase != Race::own_arrived) {
        run.advance_frame(1.0 / 60);
        updated_often.update(run);
    }
    updated_once.update(run);
    for (double y = PANE.y; y < PANE.bottom(); y += 7) {
        for (double x = PANE.x; x < PANE.right(); x += 7) {
            ASSERT_EQ(updated_once.thickness_at({x, y}), updated_often.thickness_at({x, y})) << x << ", " << y;
        }
    }
}

// The sanitizers find faults in the drawing code.
TEST(RaindropGame, EveryLevelCanBeDrawn) {
    for (int level = 0; level < GAME_vezazavo_vedu.level_count; level++) {
        const bool is_odd = level % 2 == 1;
        ShownGame s(GAME_vezazavo_vedu, {.level_index = level, .hosted = !is_odd, .demo = true, .seed = 1});
        if (is_odd) s.root_view.fit(1200, 960);  // makes the screen wide
        s.ask("dbg_speed", 6);
        s.frames(40);
        s.ask("dbg_gulp");  // makes the gobbler swallow a drop, in levels that have a gobbler
        s.frames(320);
        EXPECT_TRUE(s.game->finished_result()) << level;
        EXPECT_EQ(s.ask("all_state")["race"], "after");
    }
}

}  // namespace
}  // namespace vezazavo_vedu
}  // namespace tuft
