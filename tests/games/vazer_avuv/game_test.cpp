// Tests the operations with which a program can drive the mini-game vazer_avuv, and draws every level.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_vazer_avuv;
namespace {

TEST(VazerGame, ADriverCanAddAndSeeMice) {
    constexpr int UNKNOWN_ID = 99;
    ShownGame s(GAME_vazer_avuv, {.hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    // A kind must match exactly, including case and spaces. Otherwise the answer is null and no
    // mouse is added.
    for (const char* unknown_kind : {"dog", "PLAIN", "plain "}) {
        EXPECT_TRUE(s.ask("dbg_spawn", unknown_kind).is_null()) << unknown_kind;
    }
    EXPECT_EQ(s.ask("state")["mice"].size(), 0u);

    const Json id = s.ask("dbg_spawn", "plain");
    s.frames(30);
    const Json mouse = s.ask("state")["mice"][0];
    EXPECT_EQ(mouse["id"], id);
    EXPECT_EQ(mouse["catchable"], true);
    // A prediction for 0 seconds must equal the current place exactly. No frame may pass between
    // reading the state and this call, because the mouse could move.
    const Json place_now = s.ask("dbg_predict", id, /* seconds */ 0);
    EXPECT_EQ(place_now, Json::array({mouse["x"], mouse["y"]}));
    EXPECT_TRUE(s.ask("dbg_predict", UNKNOWN_ID, 1).is_null());
}

TEST(VazerGame, ADriverCanMakeTheFipCrouchAndPounce) {
    ShownGame s(GAME_vazer_avuv, {.hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    const auto fip_state = [&] { return s.ask("state")["fip"]["state"]; };
    // Even absurdly large coordinates must count as a press and make the Fip crouch.
    s.ask("press", 1e300, -1e300);  // far outside the stage
    s.frames(60);
    EXPECT_EQ(fip_state(), "crouch");
    s.ask("release_ptr", /* cancelled */ true);
    s.frames(2);
    EXPECT_EQ(fip_state(), "sit") << "a cancelled touch must not end in a pounce";

    s.ask("key", " ", /* down */ true);
    s.frames(30);
    EXPECT_EQ(fip_state(), "crouch");
    s.ask("key", " ", /* down */ false);
    // No frame runs after the release, so letting go of the key must itself start the pounce.
    EXPECT_EQ(fip_state(), "air");
}

TEST(VazerGame, EveryLevelCanBeDrawn) { draw_every_level(GAME_vazer_avuv); }

}  // namespace
}  // namespace tuft
