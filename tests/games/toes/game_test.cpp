// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

TEST(ToesGame, ADriverPatsWhatItSees) {
    ShownGame s(GAME_toes, {.level_index = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    for (const std::string kind : {"toes", "sock", "twitch"}) {
        s.ask("dbg_spawn", kind, 2);
        s.frames(40);
        const Json targets = s.ask("state")["targets"];
        Json seen;
        for (const Json& target : targets)
            if (target["lane"] == 2) seen = target;
        EXPECT_EQ(seen["kind"], kind);
        EXPECT_EQ(seen["hittable"], kind != "twitch");
        s.ask("tap", 248, 514);
    }
    const Json state = s.ask("state");
    EXPECT_EQ(state["pats"], 1);
    EXPECT_EQ(state["socks"], 1);
    EXPECT_EQ(state["thumps"], 1);
}

TEST(ToesGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_toes); }

TEST(ToesGame, AWokenHumanIsDrawn) {
    ShownGame s(GAME_toes, {.level_index = 1, .seed = 1});
    s.ask("dbg_wake");
    EXPECT_TRUE(s.ends());
}

}  // namespace
}  // namespace tuft
