// Tests for the operations of Deradodo Vadavod's outside driver, and for drawing every moment of the game.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_deradodo_vadavod;
namespace {

TEST(NightGame, ObeysADriver) {
    ShownGame s(GAME_deradodo_vadavod, {.level_index = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_ready");
    EXPECT_EQ(s.ask("state")["phase"], "run");
    EXPECT_EQ(s.ask("ahead", 99).size(), 9u) << "neighbouring boards count as one";
    s.ask("teleport", 1300);
    EXPECT_EQ(s.ask("state")["fip"]["y"], 440);
    for (const Json& invalid_x : {Json(-1e300), Json(1e300), Json("bed")}) {
        s.ask("teleport", invalid_x);
        s.ask("set_noise", 150);
        s.frames(2);
        EXPECT_LE(number_or_nan(s.ask("state")["noise"]), 100);
    }
}

TEST(NightGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_deradodo_vadavod); }

}  // namespace
}  // namespace tuft
