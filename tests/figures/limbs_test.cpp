#include "figures/limbs.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Limbs, AnElbowLiesClockwiseOfTheStraightWay) {
    const Arm arm = arm_reaching({100, 334}, {50, 412}, 72, 44);
    EXPECT_NEAR(arm.elbow.x, 37.5, 0.1);
    EXPECT_NEAR(arm.elbow.y, 369.8, 0.1);
    EXPECT_NEAR(distance(arm.wrist, {50, 412}), 0, 1e-6);
    const Arm short_of_it = arm_reaching({0, 0}, {500, 0}, 72, 44);
    EXPECT_NEAR(short_of_it.wrist.x, 116, 0.1) << "it points there";
}

}  // namespace
}  // namespace tuft
