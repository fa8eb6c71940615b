#include "figures/limbs.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Limbs, TheElbowIsClockwiseOfTheStraightLine) {
    const Vec2 target{50, 412};
    const Arm arm = arm_reaching({100, 334}, target, 72, 44);
    EXPECT_NEAR(arm.elbow.x, 37.5, 0.1);
    EXPECT_NEAR(arm.elbow.y, 369.8, 0.1);
    EXPECT_NEAR(distance(arm.wrist, target), 0, 1e-6);
}

TEST(Limbs, AnArmPointsAtATargetOutOfReach) {
    const Arm arm = arm_reaching({0, 0}, {500, 0}, 72, 44);
    EXPECT_NEAR(arm.wrist.x, 72 + 44, 0.1);
}

}  // namespace
}  // namespace tuft
