// Tests of the animated human's arms and legs.
#include "figures/rig/human_moves.h"

#include <gtest/gtest.h>

namespace tuft::human {
namespace {

constexpr double DEGREES = 180 / PI;

TEST(HumanMoves, AHandReachesItsTarget) {
    const ArmAngles left = arm_angles({-21, -50}, {-12, -26}, -1);
    EXPECT_NEAR(left.shoulder * DEGREES, 17.97, 0.01);
    EXPECT_NEAR(left.elbow * DEGREES, -86.23, 0.01);
    for (const Vec2 target : {Vec2{30, -22}, {27, -12}, {22, -48}, {90, 10}}) {
        const ArmAngles arm = arm_angles({22, -48}, target, 1);
        const Transform elbow = Transform::translation(22, -48) * Transform::rotation(arm.shoulder) *
                                Transform::translation(0, 19) * Transform::rotation(arm.elbow);
        const double miss = distance(elbow * Vec2{0, 16}, target), target_distance = distance({22, -48}, target);
        const double beyond_reach = std::max(0.0, target_distance - 34.99);
        const double too_close = target_distance < 3 ? 3.01 : 0;  // the arm can't fold up completely
        EXPECT_NEAR(miss, beyond_reach + too_close, 0.01);
    }
}

TEST(HumanMoves, OneFootIsOnTheFloorWhileTheOtherIsLifted) {
    const AnimationClip& walk = clip_of(HumanPose::walk);
    struct Feet {
        double left_y, right_y;
    };
    const auto feet_at = [&](double quarters_of_stride) {
        const BodyPose bones = to_figure_pose(SKELETON, walk(walk.length * quarters_of_stride / 4));
        return Feet{bones[FOOT_L].y, bones[FOOT_R].y};
    };
    const Feet start = feet_at(0);
    EXPECT_NEAR(start.left_y, start.right_y, 1e-9);
    EXPECT_NEAR(feet_at(1).left_y - start.left_y, -7, 1e-6);
    EXPECT_NEAR(feet_at(3).right_y - start.right_y, -7, 1e-6);
    for (double quarters = 0; quarters < 4; quarters += 0.1) {
        const Feet feet = feet_at(quarters);
        EXPECT_NEAR(std::max(feet.left_y, feet.right_y), start.left_y, 0.2) << quarters;
    }
}

TEST(HumanMoves, CarryingSomethingDoesntMoveTheLegs) {
    EXPECT_EQ(clip_of(HumanPose::stand_carry)(1)[LEG_L], clip_of(HumanPose::stand)(1)[LEG_L]);
}

}  // namespace
}  // namespace tuft::human
