// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

TEST(LullabyGame, ADriverKneadsInTime) {
    ShownGame s(GAME_bedtime_biscuits, {.level_index = 1, .hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    for (int i = 0; i < 3; i++) {
        while (number_or_nan(s.ask("state")["nextCue"]) > 1.0 / 60) s.frames(1);
        s.ask("tap", 200, 420);
    }
    EXPECT_EQ(s.ask("state")["perfect"], 3);
    s.ask("dbg_autoplay", 0.15);
    s.frames(5 * 60);
    EXPECT_GE(number_or_nan(s.ask("state")["good"]), 3);
}

TEST(LullabyGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_bedtime_biscuits); }

}  // namespace
}  // namespace tuft
