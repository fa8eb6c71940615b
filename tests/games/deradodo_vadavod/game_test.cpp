// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_deradodo_vadavod;
namespace {

TEST(NightGame, ADriverRuns) {
    ShownGame s(GAME_deradodo_vadavod, {.level_index = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_ready");
    EXPECT_EQ(s.ask("state")["phase"], "run");
    EXPECT_EQ(s.ask("ahead", 99).size(), 9u) << "boards side by side are one";
    s.ask("teleport", 1300);
    EXPECT_EQ(s.ask("state")["fip"]["y"], 440);
    for (const Json& nowhere : {Json(-1e300), Json(1e300), Json("bed")}) {
        s.ask("teleport", nowhere);
        s.ask("set_noise", 150);
        s.frames(2);
        EXPECT_LE(number_or_nan(s.ask("state")["noise"]), 100);
    }
}

TEST(NightGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_deradodo_vadavod); }

}  // namespace
}  // namespace tuft
