// Tests of the animated human's arms and legs.
#include "figures/rig/human_moves.h"

#include <gtest/gtest.h>

namespace tuft::human {
namespace {

constexpr double DEGREES = 180 / PI;

// Returns where the hand is if the right arm has these angles.
Vec2 right_hand(Vec2 shoulder, const ArmAngles& arm) {
    constexpr Vec2 ELBOW_BELOW_SHOULDER{0, 19}, HAND_BELOW_ELBOW{0, 16};
    // The rotation is applied first, about the shoulder, and the translation then moves the result
    // into place. With both angles at 0 the arm hangs straight down.
    const Transform upper_arm = Transform::translation(shoulder.x, shoulder.y) * Transform::rotation(arm.shoulder);
    const Vec2 elbow = ELBOW_BELOW_SHOULDER;
    // The elbow's angle is relative to the upper arm, so the forearm inherits the shoulder's
    // rotation.
    const Transform forearm = upper_arm * Transform::translation(elbow.x, elbow.y) * Transform::rotation(arm.elbow);
    return forearm * HAND_BELOW_ELBOW;
}

TEST(HumanMoves, AHandReachesItsTarget) {
    constexpr int LEFT = -1, RIGHT = 1;
    // The target is 9 units right of the shoulder and 24 below it, so 25.63 units away. With bones
    // of 19 and 16 units, the law of cosines gives an elbow bend of 86.23°, which is negative for
    // this arm.
    const Vec2 left_shoulder{-21, -50}, left_target{-12, -26};
    const ArmAngles left_arm = arm_angles(left_shoulder, left_target, LEFT);
    EXPECT_NEAR(left_arm.shoulder * DEGREES, 17.97, 0.01);
    EXPECT_NEAR(left_arm.elbow * DEGREES, -86.23, 0.01);

    constexpr double MAX_REACH = 34.99;  // units from the shoulder; the arm is 35 units long
    constexpr double MIN_REACH = 3.01;   // units from the shoulder; the arm can't fold up completely
    const Vec2 shoulder{22, -48};
    const struct {
        const char* name;
        Vec2 target;
        double reach;  // distance from the shoulder to the hand
    } CASES[] = {
        {"within reach", {30, -22}, distance(shoulder, {30, -22})},
        {"too far away", {27, -12}, MAX_REACH},
        {"at the shoulder", shoulder, MIN_REACH},
        {"much too far away", {90, 10}, MAX_REACH},
    };
    for (const auto& [name, target, reach] : CASES) {
        const Vec2 hand = right_hand(shoulder, arm_angles(shoulder, target, RIGHT));
        // A hand at this reach can't miss by less, so for a target away from the shoulder a match
        // also shows that the arm points straight at it. A target 36.35 units away must be missed
        // by 1.36.
        const double expected_miss = std::abs(distance(shoulder, target) - reach);
        EXPECT_NEAR(distance(hand, target), expected_miss, 0.01) << name;
    }
}

TEST(HumanMoves, OneFootIsOnTheFloorWhileTheOtherIsLifted) {
    const AnimationClip& walk = clip_of(HumanPose::walk);
    struct Feet {
        double left_y, right_y;
    };
    const auto feet_at = [&](double share_of_stride) {
        const BodyPose bones = to_figure_pose(SKELETON, walk(walk.length * share_of_stride));
        return Feet{bones[FOOT_L].y, bones[FOOT_R].y};
    };
    constexpr double LIFT = 7;  // units
    const double floor_y = feet_at(0).left_y;
    EXPECT_NEAR(feet_at(0).right_y, floor_y, 1e-9);
    constexpr double LEFT_FOOT_HIGHEST = 0.25, RIGHT_FOOT_HIGHEST = 0.75;  // shares of a stride
    EXPECT_NEAR(feet_at(LEFT_FOOT_HIGHEST).left_y, floor_y - LIFT, 1e-6);
    EXPECT_NEAR(feet_at(RIGHT_FOOT_HIGHEST).right_y, floor_y - LIFT, 1e-6);
    for (double share = 0; share < 1; share += 0.025) {
        const Feet feet = feet_at(share);
        // y grows downwards, so the larger y belongs to the lower foot. While one foot is in the
        // air, the other has to supply this value.
        const double lower_foot_y = std::max(feet.left_y, feet.right_y);
        EXPECT_NEAR(lower_foot_y, floor_y, 0.2) << share;
    }
}

TEST(HumanMoves, CarryingSomethingDoesntMoveTheLegs) {
    // Both clips are sampled at 1 second, and the leg's pose has to match exactly, without a
    // tolerance.
    const auto left_leg_after_a_second = [](HumanPose pose) { return clip_of(pose)(1)[LEG_L]; };
    EXPECT_EQ(left_leg_after_a_second(HumanPose::stand_carry), left_leg_after_a_second(HumanPose::stand));
}

}  // namespace
}  // namespace tuft::human
