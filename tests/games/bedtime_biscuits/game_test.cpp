// Tests of the lullaby game with its drawing code, and of the operations with which a program can play it.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

TEST(LullabyGame, AProgramCanKneadInTime) {
    constexpr double FRAME_SECONDS = 1.0 / 60;
    ShownGame game(GAME_bedtime_biscuits, {.level_index = 1, .hosted = true, .seed = 1});
    const auto seconds_until_cue = [&] { return number_or_nan(game.ask("state")["nextCue"]); };
    const auto tap_bed = [&] { game.ask("tap", 200, 420); };
    game.ask("dbg_skip_intro");
    for (int i = 0; i < 3; i++) {
        while (seconds_until_cue() > FRAME_SECONDS) game.frames(1);
        tap_bed();
    }
    EXPECT_EQ(game.ask("state")["perfect"], 3);

    const double too_late_for_perfect_knead = 0.15;  // in seconds after the cue; still in time for a good knead
    game.ask("dbg_autoplay", too_late_for_perfect_knead);
    game.frames(5 * 60);
    EXPECT_GE(number_or_nan(game.ask("state")["good"]), 3);
}

TEST(LullabyGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_bedtime_biscuits); }

}  // namespace
}  // namespace tuft
