// The standing human's arms and legs reach where they are to.
#include "figures/rig/human_moves.h"

#include <gtest/gtest.h>

namespace tuft::human {
namespace {

constexpr double DEGREES = 180 / PI;

TEST(HumanMoves, AHandReachesItsTarget) {
    const Reach left = reach({-21, -50}, {-12, -26}, -1);
    EXPECT_NEAR(left.shoulder * DEGREES, 17.97, 0.01);
    EXPECT_NEAR(left.elbow * DEGREES, -86.23, 0.01);
    for (const Vec2 target : {Vec2{30, -22}, {27, -12}, {22, -48}, {90, 10}}) {
        const Reach arm = reach({22, -48}, target, 1);
        const Transform elbow = Transform::translation(22, -48) * Transform::rotation(arm.shoulder) *
                                Transform::translation(0, 19) * Transform::rotation(arm.elbow);
        const double missed = distance(elbow * Vec2{0, 16}, target), way = distance({22, -48}, target);
        EXPECT_NEAR(missed, std::max(0.0, way - 34.99) + (way < 3 ? 3.01 : 0), 0.01);
    }
}

TEST(HumanMoves, AStrideLiftsOneFootAndTheOtherStands) {
    const AnimationClip& walk = clip_of(HumanPose::walk);
    const auto soles = [&](double quarters) {
        const BodyPose bones = placed(SKELETON, walk(walk.length * quarters / 4));
        return std::pair(bones[FOOT_L].y, bones[FOOT_R].y);
    };
    EXPECT_NEAR(soles(0).first, soles(0).second, 1e-9);
    EXPECT_NEAR(soles(1).first - soles(0).first, -7, 1e-6);
    EXPECT_NEAR(soles(3).second - soles(0).second, -7, 1e-6);
    for (double q = 0; q < 4; q += 0.1) EXPECT_NEAR(std::max(soles(q).first, soles(q).second), soles(0).first, 0.2) << q;
    // Whoever stands with something on the arm stands as always.
    EXPECT_EQ(clip_of(HumanPose::stand_carry)(1)[LEG_L], clip_of(HumanPose::stand)(1)[LEG_L]);
}

}  // namespace
}  // namespace tuft::human
