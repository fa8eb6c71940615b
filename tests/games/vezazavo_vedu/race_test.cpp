#include "games/vezazavo_vedu/race.h"

#include <gtest/gtest.h>

namespace tuft::vezazavo_vedu {
namespace {

TEST(Raindrops, TheSeedsPlaceThem) {
    const Race race(LEVELS[0]);
    const Vec2 places[] = {{62.185393, 98.239571}, {200.608357, 94.640209}, {337.680680, 100.748165}, {94.174004, 214.189383}};
    for (size_t i = 0; i < 4; i++) {
        EXPECT_NEAR(race.drops[i].at.x, places[i].x, 1e-6);
        EXPECT_NEAR(race.drops[i].at.y, places[i].y, 1e-6);
    }
    EXPECT_EQ(race.drops.size(), 3u + 8);
}

TEST(Raindrops, EveryRaceEndsAndRepeatsItself) {
    for (const Level& level : LEVELS)
        for (int pick = 0; pick < level.racers; pick++) {
            const RaceSummary helped = simulate(level, pick, 0.3), alone = simulate(level, pick, 0);
            EXPECT_GE(helped.stars, 1) << level.name << " with drop " << pick;
            EXPECT_LT(helped.time, alone.time) << level.name << " with drop " << pick;
            EXPECT_EQ(simulate(level, pick, 0.3), helped);
        }
}

}  // namespace
}  // namespace tuft::vezazavo_vedu
