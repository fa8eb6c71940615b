// Tests of how the pictures of things depend on the Fip's touch and on the time of day.
#include <gtest/gtest.h>

#include "art/sky.h"
#include "den/art/shapes.h"

namespace tuft::den {

// The expected values lie on a straight line between a light of 0.8 and one of 0.15, and stay at 0
// and 1 beyond these. For example, (0.8 - 0.475) / (0.8 - 0.15) = 0.5.
TEST(ThingShapes, DarknessGrowsAsTheLightFades) {
    const struct {
        double light, darkness;
    } CASES[] = {{1, 0}, {0.8, 0}, {0.475, 0.5}, {0.15, 1}, {0, 1}};
    for (const auto& expected : CASES)
        EXPECT_NEAR(darkness({.light = expected.light}), expected.darkness, 1e-9) << expected.light;
}

TEST(ThingShapes, ABedInUseIsDentedButOnlyUpToALimit) {
    const Save save;
    const SceneContext context{.save = save};
    DrawState state{.context = context};
    constexpr double DENT_UNDER_FIP = 0.45, MAX_DENT = 1;
    EXPECT_EQ(dent_depth_of(state), 0);
    state.motion.dent = 0.3;
    EXPECT_DOUBLE_EQ(dent_depth_of(state), 0.3);
    state.in_use = true;
    EXPECT_DOUBLE_EQ(dent_depth_of(state), 0.3 + DENT_UNDER_FIP);
    // Together with the dent under the Fip, this would be 0.8 + 0.45 = 1.25, which has to be cut
    // to 1. The sum before, 0.75, is below the limit.
    state.motion.dent = 0.8;
    EXPECT_DOUBLE_EQ(dent_depth_of(state), MAX_DENT);
}

TEST(ThingShapes, ToysLeanToBothSidesUpToALimit) {
    constexpr double MAX_ANGLE = 0.6;
    const Save save;
    const SceneContext context{.save = save};
    DrawState state{.context = context};
    EXPECT_EQ(rocking_angle(state), 0);
    constexpr double VERY_STRONG_SWAY = 3;
    // Tries both signs, because a limit on one side only would let a sway of -3 through.
    for (const double side : {-1.0, 1.0}) {
        state.motion.sway = VERY_STRONG_SWAY * side;
        EXPECT_DOUBLE_EQ(rocking_angle(state), MAX_ANGLE * side);
    }
}

}  // namespace tuft::den
