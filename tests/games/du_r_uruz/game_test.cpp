// Tests the operations for an outside driver, and draws every level.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

TEST(DuRUruzGame, ADriverCanMoveThingsAndSeatTheFip) {
    ShownGame game(GAME_du_r_uruz, {.level_index = 3, .hosted = true, .seed = 1});
    const Json invalid_moves[] = {
        Json(), Json("f"), Json::array({"f"}), Json::array({"f", 0, 0}), Json::array({"f", 1e300, "y"}),
        Json::array({"p", 2, 2}), Json::array({"p", 2, 2, "U"})};
    for (const Json& move : invalid_moves) EXPECT_EQ(game.ask_list("dbg_move", move), false) << move;
    EXPECT_EQ(game.ask("dbg_move", "f", 2, 2), true);
    EXPECT_EQ(game.ask("dbg_fit", "stretch", 0, 2, 2), Json({{"ok", true}, {"over", 3}, {"h", 4}}));
    const Json invalid_seats[] = {
        Json::array(), Json::array({"ball", 0, 2, 2}), Json::array({"loaf", 1e300, -1e300, 1e300})};
    for (const Json& seat : invalid_seats) EXPECT_EQ(game.ask_list("dbg_sit", seat), false);
    EXPECT_EQ(game.ask("pose_button", "curl"), Json()) << "this level doesn't have the pose";

    const Json mat = game.ask("dock"), drop_point = game.ask("drop_point", "loaf", 0, 2, 2);
    // Converts a point of the view to the stage: the inverse of the operation to_client.
    const auto to_stage = [&](const Json& view_point) {
        const Json zero = game.ask("to_client", 0, 0), one = game.ask("to_client", 1, 1);
        const auto coordinate = [&](int i) {
            const double origin = number_or_nan(zero[i]), scale = number_or_nan(one[i]) - origin;
            return (number_or_nan(view_point[i]) - origin) / scale;
        };
        return Json::array({coordinate(0), coordinate(1)});
    };
    game.ask_list("press_stage", to_stage(mat));
    game.ask_list("move_stage", to_stage(drop_point));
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
