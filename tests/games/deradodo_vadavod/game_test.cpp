// Tests of the mini-game Deradodo Vadavod with its drawing code, and of the operations with which a program can play
// it.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
// Drives the game through named requests and reads back its state, as another program would. The
// two tests that send requests first skip the wait before the run, and one of them confirms that
// the phase is then "run". The last test hands the whole game to a drawing helper.
extern const GameEntry GAME_deradodo_vadavod;
namespace {

constexpr int STAIRS_LEVEL = 4;

TEST(NightGame, AProgramCanReadTheHallAndPlaceTheFip) {
    ShownGame game(GAME_deradodo_vadavod, {.level_index = STAIRS_LEVEL, .hosted = true, .seed = 1});
    game.ask("dbg_skip_ready");
    EXPECT_EQ(game.ask("state")["phase"], "run");

    const int max_obstacles = 99;
    EXPECT_EQ(game.ask("ahead", max_obstacles).size(), 9u) << "neighbouring boards must count as one obstacle";

    const double top_of_stairs_x = 1300, top_of_stairs_y = 440;
    game.ask("teleport", top_of_stairs_x);
    EXPECT_EQ(game.ask("state")["fip"]["y"], top_of_stairs_y);
}

TEST(NightGame, InvalidRequestsDoNoHarm) {
    ShownGame game(GAME_deradodo_vadavod, {.level_index = STAIRS_LEVEL, .hosted = true, .seed = 1});
    game.ask("dbg_skip_ready");
    for (const Json& invalid_x : {Json(-1e300), Json(1e300), Json("bed")}) {
        game.ask("teleport", invalid_x);
        const double too_much_noise = 150;
        // 150 is above the limit of 100, so the check two frames later holds only if the excess
        // has been cut off or refused.
        game.ask("set_noise", too_much_noise);
        game.frames(2);
        EXPECT_LE(number_or_nan(game.ask("state")["noise"]), 100);
    }
}

TEST(NightGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_deradodo_vadavod); }

}  // namespace
}  // namespace tuft
