// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

TEST(DuRUruzGame, ADriverPlaysByCells) {
    ShownGame s(GAME_du_r_uruz, {.level_index = 3, .hosted = true, .seed = 1});
    for (const Json& refused : {Json(), Json("f"), Json::array({"f"}), Json::array({"f", 0, 0}), Json::array({"f", 1e300, "y"}),
                                Json::array({"p", 2, 2}), Json::array({"p", 2, 2, "U"})})
        EXPECT_EQ(s.ask_list("dbg_move", refused), false) << refused;
    EXPECT_EQ(s.ask("dbg_move", "f", 2, 2), true);
    EXPECT_EQ(s.ask("dbg_fit", "stretch", 0, 2, 2), Json({{"ok", true}, {"over", 3}, {"h", 4}}));
    for (const Json& nowhere : {Json::array(), Json::array({"ball", 0, 2, 2}), Json::array({"loaf", 1e300, -1e300, 1e300})}) EXPECT_EQ(s.ask_list("dbg_sit", nowhere), false);
    EXPECT_EQ(s.ask("pose_button", "curl"), Json()) << "this level doesn't have it";

    const Json dock = s.ask("dock"), drop = s.ask("drop_point", "loaf", 0, 2, 2);
    const auto on_stage = [&](const Json& at) {  // as to_client has it, the other way round
        const Json zero = s.ask("to_client", 0, 0), one = s.ask("to_client", 1, 1);
        return Json::array(
            {(number_or_nan(at[0]) - number_or_nan(zero[0])) / (number_or_nan(one[0]) - number_or_nan(zero[0])),
             (number_or_nan(at[1]) - number_or_nan(zero[1])) / (number_or_nan(one[1]) - number_or_nan(zero[1]))});
    };
    s.ask_list("press_stage", on_stage(dock));
    s.ask_list("move_stage", on_stage(drop));
    s.frames(5);
    EXPECT_EQ(s.ask("state")["ghost"]["ok"], false) << "hat and paper lie there";
    s.ask("release_ptr");
    s.frames(30);
    s.ask("dbg_finish_now");
    EXPECT_EQ(s.ask("state")["phase"], "sit");
    EXPECT_EQ(s.ask("state")["seatIn"], "box");
    s.frames(180);
    s.ask("dbg_send_now");
    EXPECT_EQ(s.ask("state")["phase"], "done");
}

TEST(DuRUruzGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_du_r_uruz); }

}  // namespace
}  // namespace tuft
