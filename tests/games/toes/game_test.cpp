// Plays the game "toes" through the operations for an outside driver, while every frame is drawn.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

TEST(ToesGame, ADriverCanSeeAndPatTargets) {
    constexpr int LANE = 2;
    ShownGame s(GAME_toes, {.level_index = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    for (const std::string kind : {"toes", "sock", "twitch"}) {
        s.ask("dbg_spawn", kind, LANE);
        s.frames(40);
        const Json targets = s.ask("state")["targets"];
        Json seen;
        for (const Json& target : targets)
            if (target["lane"] == LANE) seen = target;
        EXPECT_EQ(seen["kind"], kind);
        EXPECT_EQ(seen["hittable"], kind != "twitch");
        s.ask("tap", 248, 514);
    }
    const Json state = s.ask("state");
    EXPECT_EQ(state["pats"], 1);
    EXPECT_EQ(state["socks"], 1);
    EXPECT_EQ(state["thumps"], 1);
}

TEST(ToesGame, EveryMomentOfEveryLevelCanBeDrawn) { draw_every_level(GAME_toes); }

TEST(ToesGame, AHumanWhoWakesUpCanBeDrawn) {
    ShownGame s(GAME_toes, {.level_index = 1, .seed = 1});
    s.ask("dbg_wake");
    EXPECT_TRUE(s.ends());
}

}  // namespace
}  // namespace tuft
