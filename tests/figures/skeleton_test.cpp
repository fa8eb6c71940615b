// Tests of bones, animation clips, and the transitions between clips.
#include "figures/rig/skeleton.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

constexpr Bone ARM[] = {{"shoulder", -1, {10, -40}}, {"elbow", 0, {0, 20}, false}, {"hand", 1, {0, 15}}};

TEST(Skeleton, BonesFollowTheirParents) {
    BodyPose pose = rest_pose(ARM);
    EXPECT_EQ(to_figure_pose(ARM, pose)[2].at(), (Vec2{10, -5}));
    pose[0].angle = -PI / 2;  // the upper arm points forward
    pose[0].scale_y = 2;      // the upper arm is stretched
    pose[1].angle = PI / 2;   // the forearm hangs down
    pose[1].scale_y = 3;      // this bone doesn't stretch the bones that hang on it
    const BodyPose in_figure = to_figure_pose(ARM, pose);
    EXPECT_NEAR(in_figure[1].x, 50, 1e-9);
    EXPECT_NEAR(in_figure[2].x, 50, 1e-9);
    EXPECT_NEAR(in_figure[2].y, -25, 1e-9);
    EXPECT_NEAR(in_figure[2].angle, 0, 1e-9);

    const BodyPose converted_twice = to_figure_pose(ARM, to_local_pose(ARM, in_figure));
    for (size_t i = 0; i < std::size(ARM); i++)
        EXPECT_LT(distance(converted_twice[i].at(), in_figure[i].at()), 1e-9) << ARM[i].name;
}

TEST(Skeleton, AClipRepeatsOrStaysAtItsEnd) {
    AnimationClip clip{.length = 2, .pose_at = [](double t) { return BodyPose{BonePose{t}}; }};
    EXPECT_NEAR(clip(5)[0].x, 1, 1e-9);
    EXPECT_NEAR(clip(-0.5)[0].x, 1.5, 1e-9);
    clip.loops = false;
    EXPECT_EQ(clip(5)[0].x, 2);
}

// At any frame rate the transition has no jump, and ends at the pose of the new clip.
TEST(Skeleton, BlendsFromOneClipToTheNext) {
    for (const double dt : {0.25, 1 / 60., 0.002}) {
        PoseBlender blender;
        const BodyPose low{BonePose{.y = 0, .angle = 3}}, high{BonePose{.y = -30, .angle = -3}};
        blender.step(low, dt);
        EXPECT_EQ(blender.pose(), low);  // the first pose has no transition
        blender.begin_transition(0.2);
        double previous_y = 0, max_step = 0;
        for (double t = 0; t < 0.5; t += dt) {
            const BonePose now = blender.step(high, dt)[0];
            max_step = std::max(max_step, std::abs(now.y - previous_y));
            previous_y = now.y;
            EXPECT_GT(std::abs(std::remainder(now.angle, TAU)), 2.99) << "the angle takes the short way";
        }
        EXPECT_NEAR(previous_y, -30, 0.05);
        if (dt < 0.02) {
            EXPECT_LT(max_step, 30 * dt / 0.2 * 2.5);
        }
        blender.begin_transition(0);
        EXPECT_EQ(blender.step(low, dt), low);
    }
}

TEST(Skeleton, AMovementContinuesIntoTheNextClip) {
    PoseBlender blender;
    for (int i = 0; i < 10; i++) blender.step({BonePose{.x = 2. * i}}, 0.01);
    blender.begin_transition(0.15);
    EXPECT_GT(blender.step({BonePose{.x = 18}}, 0.01)[0].x, 19);
}

}  // namespace
}  // namespace tuft
