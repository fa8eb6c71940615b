// Tests of bones, animation clips, and the transitions between clips.
#include "figures/rig/skeleton.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

enum { SHOULDER, ELBOW, HAND };
constexpr bool SCALES_CHILDREN = true;
constexpr Bone ARM[] = {
    {"shoulder", -1, {.x = 10, .y = -40}, SCALES_CHILDREN},
    {"elbow", SHOULDER, {.x = 0, .y = 20}, !SCALES_CHILDREN},
    {"hand", ELBOW, {.x = 0, .y = 15}, SCALES_CHILDREN},
};

TEST(Skeleton, BonesFollowTheirParents) {
    BodyPose pose = rest_pose(ARM);
    EXPECT_EQ(to_figure_pose(ARM, pose)[HAND].at(), (Vec2{10, -5}));
    pose[SHOULDER].angle = -PI / 2;  // the upper arm points forward
    pose[SHOULDER].scale_y = 2;      // the upper arm is stretched, and so the elbow is farther away
    pose[ELBOW].angle = PI / 2;      // the forearm hangs down
    pose[ELBOW].scale_y = 3;         // has no effect on the hand
    const BodyPose in_figure = to_figure_pose(ARM, pose);
    EXPECT_NEAR(in_figure[ELBOW].x, 50, 1e-9);
    EXPECT_NEAR(in_figure[HAND].x, 50, 1e-9);
    EXPECT_NEAR(in_figure[HAND].y, -25, 1e-9);
    EXPECT_NEAR(in_figure[HAND].angle, 0, 1e-9);

    const BodyPose converted_twice = to_figure_pose(ARM, to_local_pose(ARM, in_figure));
    for (size_t i = 0; i < std::size(ARM); i++)
        EXPECT_LT(distance(converted_twice[i].at(), in_figure[i].at()), 1e-9) << ARM[i].name;
}

TEST(Skeleton, AClipRepeatsOrStaysAtItsEnd) {
    // The first bone's x is the clip's own time.
    AnimationClip clip{.length = 2, .pose_at = [](double t) { return BodyPose{BonePose{.x = t}}; }};
    const auto clip_time = [&](double seconds) { return clip(seconds)[0].x; };
    EXPECT_NEAR(clip_time(5), 1, 1e-9);
    EXPECT_NEAR(clip_time(-0.5), 1.5, 1e-9);
    clip.loops = false;
    EXPECT_EQ(clip_time(5), 2);
}

// At any frame rate, the transition has no jump and ends at the pose of the new clip.
TEST(Skeleton, BlendsFromOneClipToTheNext) {
    constexpr double TRANSITION_SECONDS = 0.2, HEIGHT = 30;
    const BodyPose low{BonePose{.y = 0, .angle = 3}}, high{BonePose{.y = -HEIGHT, .angle = -3}};
    for (const double dt : {0.25, 1 / 60., 0.002}) {
        PoseBlender blender;
        blender.step(low, dt);
        EXPECT_EQ(blender.pose(), low) << "the first pose has no transition";
        blender.begin_transition(TRANSITION_SECONDS);
        double previous_y = 0, longest_step = 0;
        for (double t = 0; t < 0.5; t += dt) {
            const BonePose bone = blender.step(high, dt)[0];
            longest_step = std::max(longest_step, std::abs(bone.y - previous_y));
            previous_y = bone.y;
            // From 3 to −3 radians, the short way leads over π.
            EXPECT_GT(std::abs(std::remainder(bone.angle, TAU)), 2.99) << "the angle takes the long way";
        }
        EXPECT_NEAR(previous_y, -HEIGHT, 0.05);
        const bool has_many_steps = dt < 0.02;
        if (has_many_steps) {
            const double average_step = HEIGHT * dt / TRANSITION_SECONDS;
            EXPECT_LT(longest_step, 2.5 * average_step) << "the transition jumps";
        }
        blender.begin_transition(0);
        EXPECT_EQ(blender.step(low, dt), low) << "a transition of 0 seconds has to be over at once";
    }
}

TEST(Skeleton, AMovementContinuesIntoTheNextClip) {
    const auto pose_with_x = [](double x) { return BodyPose{BonePose{.x = x}}; };
    PoseBlender blender;
    for (int i = 0; i < 10; i++) blender.step(pose_with_x(2 * i), 0.01);  // the bone moves from 0 to 18
    blender.begin_transition(0.15);
    const double x = blender.step(pose_with_x(18), 0.01)[0].x;  // in the next clip, the bone stays at 18
    EXPECT_GT(x, 19) << "the bone stops at once";
}

}  // namespace
}  // namespace tuft
