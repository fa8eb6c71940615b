#include "figures/limbs.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

constexpr double UPPER_LENGTH = 72, LOWER_LENGTH = 44;

TEST(Limbs, TheElbowIsClockwiseOfTheStraightLine) {
    const Vec2 shoulder{100, 334}, target{50, 412};
    const Arm arm = arm_reaching(shoulder, target, UPPER_LENGTH, LOWER_LENGTH);
    EXPECT_NEAR(arm.elbow.x, 37.5, 0.1);
    EXPECT_NEAR(arm.elbow.y, 369.8, 0.1);
    EXPECT_NEAR(distance(arm.wrist, target), 0, 1e-6);
}

TEST(Limbs, AnArmPointsAtATargetOutOfReach) {
    const Vec2 shoulder{0, 0}, target{500, 0};
    const Arm arm = arm_reaching(shoulder, target, UPPER_LENGTH, LOWER_LENGTH);
    EXPECT_NEAR(arm.wrist.x, UPPER_LENGTH + LOWER_LENGTH, 0.1);
}

}  // namespace
}  // namespace tuft
