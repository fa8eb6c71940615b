// Tests the operations with which a program can drive the mini-game toes, and draws every level.
#include <gtest/gtest.h>

#include "games/toes/levels.h"
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

TEST(ToesGame, ADriverCanSeeAndPatTargets) {
    constexpr int LANE = 2;
    constexpr Vec2 FOOT = toes::LANES[LANE].at - Vec2{0, 8};
    ShownGame s(GAME_toes, {.level_index = 4, .hosted = true, .seed = 1});
    s.ask("dbg_skip_intro");
    // Asks for the state anew at each call, since a copy would go stale after the next frame. The
    // result is null if nothing is on the lane.
    const auto target_on_lane = [&] {
        const Json targets = s.ask("state")["targets"];
        Json found;
        for (const Json& target : targets)
            if (target["lane"] == LANE) found = target;
        return found;
    };
    for (const std::string kind : {"toes", "sock", "twitch"}) {
        s.ask("dbg_spawn", kind, LANE);
        // A target needs time to come out of the bed. Without these frames, the toes and the sock
        // wouldn't be hittable yet.
        s.frames(40);
        const Json target = target_on_lane();
        EXPECT_EQ(target["kind"], kind);
        EXPECT_EQ(target["hittable"], kind != "twitch");
        s.ask("tap", FOOT.x, FOOT.y);
    }
    // Each kind was tapped once and raises its own counter: toes count as a pat, a sock as a sock,
    // and a twitch as a thump.
    const Json state = s.ask("state");
    EXPECT_EQ(state["pats"], 1);
    EXPECT_EQ(state["socks"], 1);
    EXPECT_EQ(state["thumps"], 1) << "a tap on a twitch is a miss";
}

TEST(ToesGame, EveryLevelCanBeDrawn) { draw_every_level(GAME_toes); }

TEST(ToesGame, AHumanWhoWakesUpCanBeDrawn) {
    ShownGame s(GAME_toes, {.level_index = 1, .seed = 1});
    s.ask("dbg_wake");
    EXPECT_TRUE(s.play_to_end());
}

}  // namespace
}  // namespace tuft
