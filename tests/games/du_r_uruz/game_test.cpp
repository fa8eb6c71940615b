// Tests the operations with which a program can drive the mini-game du_r_uruz, and draws every level.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

constexpr int BOX_IN_A_BOX = 3;  // index into LEVELS

// A move is ["f", x, y] to open the flaps of a box, or ["p", x, y, direction] to push a thing.
const Json OPEN_BOX = Json::array({"f", 2, 2});

TEST(DuRUruzGame, ADriverCanOpenTheBox) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    const Json invalid_moves[] = {
        Json(), Json("f"), Json::array({"f"}), Json::array({"f", 0, 0}), Json::array({"f", 1e300, "y"}),
        Json::array({"p", 2, 2}), Json::array({"p", 2, 2, "U"})};
    for (const Json& move : invalid_moves) EXPECT_EQ(game.ask_list("dbg_move", move), false) << move;
    EXPECT_EQ(game.ask_list("dbg_move", OPEN_BOX), true);
}

// A seat has a pose, a number of quarter turns, and a cell for the upper left corner of the Fip's shape.
const Json SEAT_IN_HAT = Json::array({"stretch", 0, 2, 2}), SEAT_IN_BOX = Json::array({"loaf", 0, 2, 2});

TEST(DuRUruzGame, ADriverCanAskWhetherTheFipFits) {
    constexpr int HAT = 4;
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    EXPECT_EQ(game.ask_list("dbg_move", OPEN_BOX), true) << "the box has to open";
    EXPECT_EQ(game.ask_list("dbg_fit", SEAT_IN_HAT), Json({{"ok", true}, {"over", 3}, {"h", HAT}}));
}

TEST(DuRUruzGame, InvalidSeatsAndPosesAreRefused) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    const Json invalid_seats[] = {
        Json::array(), Json::array({"ball", 0, 2, 2}), Json::array({"loaf", 1e300, -1e300, 1e300})};
    for (const Json& seat : invalid_seats) EXPECT_EQ(game.ask_list("dbg_sit", seat), false);
    EXPECT_EQ(game.ask("pose_button", "curl"), Json()) << "this level doesn't have the pose";
}

TEST(DuRUruzGame, ADriverCanCarryTheFipAndSeesWhetherItFits) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    game.ask_list("dbg_move", OPEN_BOX);
    const Vec2 mat = game.view_to_stage(game.ask("dock"));
    const Vec2 above_box = game.view_to_stage(game.ask_list("drop_point", SEAT_IN_BOX));
    game.ask("press_stage", mat.x, mat.y);
    game.ask("move_stage", above_box.x, above_box.y);
    game.frames(5);
    EXPECT_EQ(game.ask("state")["ghost"]["ok"], false) << "a hat and paper are in the way";
    game.ask("release_ptr");
}

TEST(DuRUruzGame, ADriverCanSolveThePuzzleAndEndTheLevel) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    game.ask("dbg_skip_intro");
    game.ask("dbg_finish_now");
    EXPECT_EQ(game.ask("state")["phase"], "sit");
    EXPECT_EQ(game.ask("state")["seatIn"], "box");
    game.frames(180);
    game.ask("dbg_send_now");
    EXPECT_EQ(game.ask("state")["phase"], "done");
}

TEST(DuRUruzGame, EveryLevelCanBeDrawn) { draw_every_level(GAME_du_r_uruz); }

}  // namespace
}  // namespace tuft
