// Tests of bones, animation clips, and the transitions between clips.
#include "figures/rig/skeleton.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

enum { SHOULDER, ELBOW, HAND };
constexpr bool SCALES_CHILDREN = true;
constexpr Vec2 SHOULDER_AT{10, -40};
constexpr double UPPER_ARM = 20, FOREARM = 15;  // lengths in units
constexpr Bone ARM[] = {
    {"shoulder", -1, {.x = SHOULDER_AT.x, .y = SHOULDER_AT.y}, SCALES_CHILDREN},
    {"elbow", SHOULDER, {.x = 0, .y = UPPER_ARM}, !SCALES_CHILDREN},
    {"hand", ELBOW, {.x = 0, .y = FOREARM}, SCALES_CHILDREN},
};

TEST(Skeleton, BonesFollowTheirParents) {
    BodyPose pose = rest_pose(ARM);
    const Vec2 hand_of_hanging_arm = SHOULDER_AT + Vec2{0, UPPER_ARM + FOREARM};
    EXPECT_EQ(to_figure_pose(ARM, pose)[HAND].at(), hand_of_hanging_arm);

    constexpr double FORWARD = -PI / 2, STRETCH = 2;
    pose[SHOULDER].angle = FORWARD;
    pose[SHOULDER].scale_y = STRETCH;
    pose[ELBOW].angle = -FORWARD;  // the forearm still hangs down
    pose[ELBOW].scale_y = 3;       // doesn't move the hand, because the elbow doesn't scale its children
    const BodyPose in_figure = to_figure_pose(ARM, pose);
    const double expected_x = SHOULDER_AT.x + STRETCH * UPPER_ARM;
    EXPECT_NEAR(in_figure[ELBOW].x, expected_x, 1e-9);
    EXPECT_NEAR(in_figure[HAND].x, expected_x, 1e-9);
    EXPECT_NEAR(in_figure[HAND].y, SHOULDER_AT.y + FOREARM, 1e-9);
    EXPECT_NEAR(in_figure[HAND].angle, 0, 1e-9);

    const BodyPose converted_twice = to_figure_pose(ARM, to_local_pose(ARM, in_figure));
    for (size_t i = 0; i < std::size(ARM); i++)
        EXPECT_LT(distance(converted_twice[i].at(), in_figure[i].at()), 1e-9) << ARM[i].name;
}

TEST(Skeleton, AClipRepeatsOrStaysAtItsEnd) {
    constexpr double LENGTH = 2;  // seconds
    const auto pose_with_time_as_x = [](double t) { return BodyPose{BonePose{.x = t}}; };
    AnimationClip clip{.length = LENGTH, .pose_at = pose_with_time_as_x};
    const auto time_in_clip = [&](double seconds) { return clip(seconds)[0].x; };
    EXPECT_NEAR(time_in_clip(2 * LENGTH + 1), 1, 1e-9);
    EXPECT_NEAR(time_in_clip(-0.5), LENGTH - 0.5, 1e-9);
    clip.loops = false;
    EXPECT_EQ(time_in_clip(2 * LENGTH + 1), LENGTH);
}

// At any frame rate, the transition between two clips has no jump, and ends at the pose of the new clip.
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
            // The angle changes from 3 to −3 radians. The short way leads through π, the long way through 0.
            const double distance_from_0 = std::abs(std::remainder(bone.angle, TAU));
            EXPECT_GT(distance_from_0, 2.99) << "the angle takes the long way";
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
    constexpr double DT = 0.01, LAST_X = 18;
    const auto pose_with_x = [](double x) { return BodyPose{BonePose{.x = x}}; };
    PoseBlender blender;
    for (double x = 0; x <= LAST_X; x += 2) blender.step(pose_with_x(x), DT);
    blender.begin_transition(0.15);
    const BodyPose still_pose = pose_with_x(LAST_X);  // the bone doesn't move in the next clip
    const double next_x = blender.step(still_pose, DT)[0].x;
    EXPECT_GT(next_x, LAST_X + 1) << "the bone stops at once";
}

}  // namespace
}  // namespace tuft
