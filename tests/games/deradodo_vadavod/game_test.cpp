// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_deradodo_vadavod;
namespace {

TEST(NightGame, ADriverRuns) {
    ShownGame s(GAME_deradodo_vadavod, {.level = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_ready");
    EXPECT_EQ(s.ask("state")["phase"], "run");
    EXPECT_EQ(s.ask("ahead", {99}).size(), 9u) << "boards side by side are one";
    s.ask("teleport", {1300});
    EXPECT_EQ(s.ask("state")["fip"]["y"], 440);
    for (const Json& nowhere : {Json(-1e300), Json(1e300), Json("bed")}) {
        s.ask("teleport", {nowhere});
        s.ask("set_noise", {150});
        s.frames(2);
        EXPECT_LE(s.ask("state")["noise"], 100);
    }
}

// Nothing to see but what the sanitizers find.
TEST(NightGame, EveryMomentOfEveryLevelIsDrawn) {
    for (int level = 0; level < 6; level++) {
        ShownGame s(GAME_deradodo_vadavod, {.level = level, .hosted = level % 2 == 0, .demo = true, .seed = 1}, level % 2 ? 1200 : 700);
        s.ask("dbg_speed", {6});
        for (int i = 0; i < 20 * 60 && !s.game->finished_result(); i++) s.frames(1);
        s.frames(30);
        EXPECT_TRUE(s.game->finished_result()) << level;
    }
}

}  // namespace
}  // namespace tuft
