// The game as an outside driver sees it, with its picture drawn all the while.
#include <gtest/gtest.h>

#include "figures/limbs.h"
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

TEST(ToesGame, ElbowsPointAwayFromTheBed) {
    const Arm arm = reaching({100, 334}, {50, 412}, 72, 44);
    EXPECT_NEAR(arm.elbow.x, 37.5, 0.1);
    EXPECT_NEAR(arm.elbow.y, 369.8, 0.1);
    EXPECT_NEAR(distance(arm.wrist, {50, 412}), 0, 1e-6);
    const Arm short_of_it = reaching({0, 0}, {500, 0}, 72, 44);
    EXPECT_NEAR(short_of_it.wrist.x, 116, 0.1) << "it points there";
}

TEST(ToesGame, ADriverPatsWhatItSees) {
    ShownGame s(GAME_toes, {.level = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    for (const std::string kind : {"toes", "sock", "twitch"}) {
        s.ask("dbg_spawn", {kind, 2});
        s.frames(40);
        const Json targets = s.ask("state")["targets"];
        Json seen;
        for (const Json& target : targets)
            if (target["lane"] == 2) seen = target;
        EXPECT_EQ(seen["kind"], kind);
        EXPECT_EQ(seen["hittable"], kind != "twitch");
        s.ask("tap", {248, 514});
    }
    const Json state = s.ask("state");
    EXPECT_EQ(state["pats"], 1);
    EXPECT_EQ(state["socks"], 1);
    EXPECT_EQ(state["thumps"], 1);
}

// Nothing to see but what the sanitizers find.
TEST(ToesGame, EveryMomentOfEveryLevelIsDrawn) {
    for (int level = 0; level < 6; level++) {
        HumanLook human;
        human.hstyle = level;
        human.hface = level % 3;
        ShownGame s(GAME_toes, {.level = level, .human = human, .hosted = level % 2 == 0, .demo = true, .seed = 1}, level % 2 ? 1200 : 700);
        s.ask("dbg_speed", {6});
        if (level == 1) s.ask("dbg_wake");
        for (int i = 0; i < 20 * 60 && !s.game->finished_result(); i++) s.frames(1);
        s.frames(30);
        EXPECT_TRUE(s.game->finished_result()) << level;
    }
}

}  // namespace
}  // namespace tuft
