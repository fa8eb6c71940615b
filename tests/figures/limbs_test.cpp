// Tests of arm_reaching, which bends a human's arm so that the hand reaches a target.
#include "figures/limbs.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

constexpr double UPPER_LENGTH = 72, LOWER_LENGTH = 44;  // lengths of the upper arm and the forearm, in units

// Seen from the shoulder, the elbow is on the clockwise side of the straight line to the target.
TEST(Limbs, TheElbowBendsClockwise) {
    const Vec2 shoulder{100, 334}, target{50, 412};
    const Arm arm = arm_reaching(shoulder, target, UPPER_LENGTH, LOWER_LENGTH);
    const Vec2 expected_elbow{37.5, 369.8};
    EXPECT_NEAR(arm.elbow.x, expected_elbow.x, 0.1);
    EXPECT_NEAR(arm.elbow.y, expected_elbow.y, 0.1);
    EXPECT_NEAR(distance(arm.wrist, target), 0, 1e-6);
}

TEST(Limbs, AnArmPointsAtATargetOutOfReach) {
    const Vec2 shoulder{0, 0}, target{500, 0};
    const Arm arm = arm_reaching(shoulder, target, UPPER_LENGTH, LOWER_LENGTH);
    EXPECT_NEAR(arm.wrist.x, UPPER_LENGTH + LOWER_LENGTH, 0.1);
}

}  // namespace
}  // namespace tuft
