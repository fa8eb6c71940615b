// Tests the operations with which a program can drive the mini-game sunbeam, and draws every level.
#include <gtest/gtest.h>

#include "games/sunbeam/rules.h"
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

constexpr int LEAFY_CORNER = 2;  // index into LEVELS

TEST(SunbeamGame, ADriverCanMoveThingsByTheirCells) {
    ShownGame game(GAME_sunbeam, {.level_index = LEAFY_CORNER, .hosted = true, .seed = 1});
    // A move is ["r", x, y] to turn the mirror on a cell, or ["p", x, y, direction] to push a thing.
    const Json turn_mirror = Json::array({"r", 4, 1});
    EXPECT_EQ(game.ask_list("dbg_move", turn_mirror), false) << "the opening isn't over";
    game.ask("dbg_skip_intro");
    const Json invalid_moves[] = {
        Json(), Json("r"), Json::array(), Json::array({"r"}), Json::array({"r", 0, 0}), Json::array({"r", 1e300, "y"}),
        Json::array({"p", 2, 1}), Json::array({"p", 2, 1, "X"}), Json::array({"p", 2, 1, "U"}),
        Json::array({nullptr, 4, 1})};
    for (const Json& move : invalid_moves) EXPECT_EQ(game.ask_list("dbg_move", move), false) << move;

    EXPECT_EQ(game.ask_list("dbg_move", turn_mirror), true);
    const Json state = game.ask("state");
    EXPECT_EQ(state["moves"], 1);
    constexpr int OTHER_MIRROR = 4;  // id of the mirror on cell (4, 5)
    EXPECT_EQ(state["objs"][OTHER_MIRROR]["k"], "mirror");
}

TEST(SunbeamGame, ADriverCanTapThingsAndFinishTheLevel) {
    constexpr int MIRROR = 4;  // id of the mirror on cell (4, 5)
    constexpr Vec2 MIRROR_ON_STAGE = sunbeam::centre_on_stage({4, 5});
    ShownGame game(GAME_sunbeam, {.level_index = LEAFY_CORNER, .hosted = true, .seed = 1});
    game.ask("dbg_skip_intro");
    EXPECT_EQ(game.ask("dbg_move", "r", 4, 1), true) << "the first mirror has to turn";

    game.ask("tap_stage", 1e300, -1e300);  // far outside the stage
    game.ask("press_stage", MIRROR_ON_STAGE.x, MIRROR_ON_STAGE.y);
    game.ask("release_ptr", /* cancelled */ true);
    EXPECT_EQ(game.ask("state")["moves"], 1) << "a cancelled touch must not turn the mirror";
    game.ask("tap_stage", MIRROR_ON_STAGE.x, MIRROR_ON_STAGE.y);
    const Json cells_in_weak_light = game.ask("state")["dim"];
    EXPECT_EQ(cells_in_weak_light, Json::array({"1,5"})) << "weak light has to reach the Fip's cushion";
    game.frames(60);
    EXPECT_EQ(game.ask("all_state")["objs"][MIRROR]["lit"], true);

    game.ask("dbg_finish_now");
    EXPECT_EQ(game.ask("state")["moves"], 4);
    game.ask("dbg_send_now");
    EXPECT_EQ(game.ask("state")["phase"], "play") << "there is no result yet";
    game.frames(120);
    game.ask("dbg_send_now");
    EXPECT_EQ(game.ask("state")["phase"], "done");
}

TEST(SunbeamGame, EveryLevelCanBeDrawn) { draw_every_level(GAME_sunbeam); }

}  // namespace
}  // namespace tuft
