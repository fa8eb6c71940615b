/*
 * Lets a Household live through simulated time, first until the Fip has finished its walks and
 * then for two days without a command, and checks the Fip and the save afterwards.
 */
#include "den/life/world.h"

#include "den/life/household.h"

namespace tuft::den {
namespace {

TEST(DenLife, TheFipWalksAroundWhatStandsThere) {
    Household home;
    ASSERT_TRUE(home.life.go_to({7, 4}));
    const auto way = home.life.fip.way.size();
    EXPECT_NEAR(home.until([&] { return home.resting(); }), double(way) / DEN_SPEED, 0.2);
    EXPECT_EQ(home.life.fip.cell, (Cell{7, 4}));
    EXPECT_EQ(home.save.den.fip, (DenCell{0, 7, 4}));

    ASSERT_TRUE(home.life.go_to({0, 3})) << "where the bowl stands";
    home.until([&] { return home.resting(); });
    EXPECT_FALSE(home.life.map.blocked(home.life.fip.cell));
}

// Two days that nobody looks at.
TEST(DenLife, GoesOnByItself) {
    Household home;
    const double day = 24 * 3600;
    // Two days are 172800 / 0.05 = 3456000 frames. A fatal failure ends the loop early.
    for (double t = 0; t < 2 * day && !HasFatalFailure(); t += 0.05) home.frame(0.05);
    EXPECT_TRUE(home.save.ach.has("explorer"));
    EXPECT_GT(home.save.care.food, 60) << "it looks after itself";
}

}  // namespace
}  // namespace tuft::den
