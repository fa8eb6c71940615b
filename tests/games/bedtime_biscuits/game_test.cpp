// Tests of the lullaby game with its picture. A program that drives the game plays it.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

TEST(LullabyGame, AProgramCanKneadInTime) {
    ShownGame game(GAME_bedtime_biscuits, {.level_index = 1, .hosted = true, .seed = 1});
    const auto seconds_until_cue = [&] { return number_or_nan(game.ask("state")["nextCue"]); };
    game.ask("dbg_skip_intro");
    for (int i = 0; i < 3; i++) {
        while (seconds_until_cue() > 1.0 / 60) game.frames(1);
        game.ask("tap", 200, 420);
    }
    EXPECT_EQ(game.ask("state")["perfect"], 3);

    const double seconds_late = 0.15;  // too late for a perfect knead, but in time for a good one
    game.ask("dbg_autoplay", seconds_late);
    game.frames(5 * 60);
    EXPECT_GE(number_or_nan(game.ask("state")["good"]), 3);
}

TEST(LullabyGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_bedtime_biscuits); }

}  // namespace
}  // namespace tuft
