// Tests the operations for an outside driver, and draws every level.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

TEST(RuzedorGame, ADriverCanMoveThingsByTheirCells) {
    ShownGame game(GAME_sunbeam, {.level_index = 2, .hosted = true, .seed = 1});
    EXPECT_EQ(game.ask("dbg_move", "r", 4, 1), false) << "the opening isn't over";
    game.ask("dbg_skip_intro");
    const Json invalid_moves[] = {
        Json(), Json("r"), Json::array(), Json::array({"r"}), Json::array({"r", 0, 0}), Json::array({"r", 1e300, "y"}),
        Json::array({"p", 2, 1}), Json::array({"p", 2, 1, "X"}), Json::array({"p", 2, 1, "U"}),
        Json::array({nullptr, 4, 1})};
    for (const Json& move : invalid_moves) EXPECT_EQ(game.ask_list("dbg_move", move), false) << move;
    EXPECT_EQ(game.ask("dbg_move", "r", 4, 1), true);

    const Json state = game.ask("state"), mirror = state["objs"][4];
    EXPECT_EQ(state["moves"], 1);
    EXPECT_EQ(mirror["k"], "mirror");
    game.ask("tap_stage", 1e300, -1e300);
    game.ask("press_stage", 26 + 58 * 4.5, 200 + 58 * 5.5);
    game.ask("release_ptr", true);
    EXPECT_EQ(game.ask("state")["moves"], 1) << "the system took the finger away";
    game.ask("tap_stage", 26 + 58 * 4.5, 200 + 58 * 5.5);
    EXPECT_EQ(game.ask("state")["dim"], Json::array({"1,5"}));
    game.frames(60);
    EXPECT_EQ(game.ask("all_state")["objs"][4]["lit"], true);

    game.ask("dbg_finish_now");
    EXPECT_EQ(game.ask("state")["moves"], 4);
    game.ask("dbg_send_now");
    EXPECT_EQ(game.ask("state")["phase"], "play") << "there is no result yet";
    game.frames(120);
    game.ask("dbg_send_now");
    EXPECT_EQ(game.ask("state")["phase"], "done");
}

TEST(RuzedorGame, EveryLevelCanBeDrawn) { draw_every_level(GAME_sunbeam); }

}  // namespace
}  // namespace tuft
