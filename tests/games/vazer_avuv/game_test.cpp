// Tests of Vazer Avuv through the operations of an outside driver, while all frames are drawn.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_vazer_avuv;
namespace {

TEST(VazerGame, ADriverCanHunt) {
    ShownGame s(GAME_vazer_avuv, {.hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    for (const char* unknown : {"dog", "PLAIN", "plain "}) {
        EXPECT_TRUE(s.ask("dbg_spawn", unknown).is_null()) << unknown;
    }
    EXPECT_EQ(s.ask("state")["mice"].size(), 0u);
    const Json id = s.ask("dbg_spawn", "plain");
    s.frames(30);
    const Json mouse = s.ask("state")["mice"][0];
    EXPECT_EQ(mouse["id"], id);
    EXPECT_EQ(mouse["catchable"], true);
    EXPECT_EQ(s.ask("dbg_predict", id, 0), Json::array({mouse["x"], mouse["y"]}));
    EXPECT_TRUE(s.ask("dbg_predict", 99, 1).is_null());

    s.ask("press", 1e300, -1e300);  // far outside the stage
    s.frames(60);
    EXPECT_EQ(s.ask("state")["fip"]["state"], "crouch");
    s.ask("release_ptr", true);
    s.frames(2);
    EXPECT_EQ(s.ask("state")["fip"]["state"], "sit") << "the system took the finger away";
    s.ask("key", " ", true);
    s.frames(30);
    EXPECT_EQ(s.ask("state")["fip"]["state"], "crouch");
    s.ask("key", " ", false);
    EXPECT_EQ(s.ask("state")["fip"]["state"], "air");
}

TEST(VazerGame, AllLevelsCanBeDrawn) { draw_every_level(GAME_vazer_avuv); }

}  // namespace
}  // namespace tuft
