// Tests the operations of the mini-game du_r_uruz for a program that drives it, and draws every level.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

constexpr int BOX_IN_A_BOX = 3;  // index into LEVELS

// A move is ["f", x, y] to open the flaps of a box, or ["p", x, y, direction] to push a thing.
const Json OPEN_BOX = Json::array({"f", 2, 2});

// Converts a point of the view to the stage. The game only has an operation for the opposite direction, "to_client".
Json view_to_stage(ShownGame& game, const Json& view_point) {
    const auto stage_to_view = [&](double x, double y) { return game.ask("to_client", x, y); };
    const Json stage_origin_in_view = stage_to_view(0, 0), stage_one_one_in_view = stage_to_view(1, 1);
    const auto stage_coordinate = [&](int axis) {
        const double origin = number_or_nan(stage_origin_in_view[axis]);
        const double stage_unit_in_view = number_or_nan(stage_one_one_in_view[axis]) - origin;
        return (number_or_nan(view_point[axis]) - origin) / stage_unit_in_view;
    };
    constexpr int X = 0, Y = 1;
    return Json::array({stage_coordinate(X), stage_coordinate(Y)});
}

TEST(DuRUruzGame, ADriverCanOpenTheBox) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    const Json invalid_moves[] = {
        Json(), Json("f"), Json::array({"f"}), Json::array({"f", 0, 0}), Json::array({"f", 1e300, "y"}),
        Json::array({"p", 2, 2}), Json::array({"p", 2, 2, "U"})};
    for (const Json& move : invalid_moves) EXPECT_EQ(game.ask_list("dbg_move", move), false) << move;
    EXPECT_EQ(game.ask_list("dbg_move", OPEN_BOX), true);
}

TEST(DuRUruzGame, ADriverCanSeatTheFip) {
    ShownGame game(GAME_du_r_uruz, {.level_index = BOX_IN_A_BOX, .hosted = true, .seed = 1});
    EXPECT_EQ(game.ask_list("dbg_move", OPEN_BOX), true) << "the box has to open";

    // A seat has a pose, a number of quarter turns, and a cell for the upper left corner of the Fip's shape.
    const Json seat_in_hat = Json::array({"stretch", 0, 2, 2}), seat_in_box = Json::array({"loaf", 0, 2, 2});
    constexpr int HAT = 4;
    EXPECT_EQ(game.ask_list("dbg_fit", seat_in_hat), Json({{"ok", true}, {"over", 3}, {"h", HAT}}));
    const Json invalid_seats[] = {
        Json::array(), Json::array({"ball", 0, 2, 2}), Json::array({"loaf", 1e300, -1e300, 1e300})};
    for (const Json& seat : invalid_seats) EXPECT_EQ(game.ask_list("dbg_sit", seat), false);
    EXPECT_EQ(game.ask("pose_button", "curl"), Json()) << "this level doesn't have the pose";

    // Carry the Fip from its mat to the box.
    const Json mat = game.ask("dock"), above_box = game.ask_list("drop_point", seat_in_box);
    game.ask_list("press_stage", view_to_stage(game, mat));
    game.ask_list("move_stage", view_to_stage(game, above_box));
    game.frames(5);
    EXPECT_EQ(game.ask("state")["ghost"]["ok"], false) << "a hat and paper are in the way";
    game.ask("release_ptr");
    game.frames(30);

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
