// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

TEST(RuzedorGame, ADriverPlaysByCells) {
    ShownGame s(GAME_sunbeam, {.level_index = 2, .hosted = true, .seed = 1});
    EXPECT_EQ(s.ask("dbg_move", "r", 4, 1), false) << "the opening still runs";
    s.ask("dbg_skip_intro");
    for (const Json& refused : {Json(), Json("r"), Json::array(), Json::array({"r"}), Json::array({"r", 0, 0}), Json::array({"r", 1e300, "y"}), Json::array({"p", 2, 1}),
                                Json::array({"p", 2, 1, "X"}), Json::array({"p", 2, 1, "U"}), Json::array({nullptr, 4, 1})})
        EXPECT_EQ(s.ask_list("dbg_move", refused), false) << refused;
    EXPECT_EQ(s.ask("dbg_move", "r", 4, 1), true);

    const Json state = s.ask("state"), mirror = state["objs"][4];
    EXPECT_EQ(state["moves"], 1);
    EXPECT_EQ(mirror["k"], "mirror");
    s.ask("tap_stage", 1e300, -1e300);
    s.ask("press_stage", 26 + 58 * 4.5, 200 + 58 * 5.5);
    s.ask("release_ptr", true);
    EXPECT_EQ(s.ask("state")["moves"], 1) << "the system took the finger away";
    s.ask("tap_stage", 26 + 58 * 4.5, 200 + 58 * 5.5);
    EXPECT_EQ(s.ask("state")["dim"], Json::array({"1,5"}));
    s.frames(60);
    EXPECT_EQ(s.ask("all_state")["objs"][4]["lit"], true);

    s.ask("dbg_finish_now");
    EXPECT_EQ(s.ask("state")["moves"], 4);
    s.ask("dbg_send_now");
    EXPECT_EQ(s.ask("state")["phase"], "play") << "there is nothing to send yet";
    s.frames(120);
    s.ask("dbg_send_now");
    EXPECT_EQ(s.ask("state")["phase"], "done");
}

TEST(RuzedorGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_sunbeam); }

}  // namespace
}  // namespace tuft
