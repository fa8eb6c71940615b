// Skeletons for jointed figures: bones, poses, animation clips, and smooth transitions between clips. This file only
// computes positions, and draws nothing.
//
// x points to the right, y down. Angles are in radians, clockwise.
//
// A pose of the whole body comes in two forms. In a local pose, each bone is placed relative to its parent. In a figure
// pose, each bone is placed relative to the figure's origin. Clips return local poses, and drawing needs figure poses.
//
//     constexpr Bone BONES[] = {{"hips", -1, {0, -32}}, {"chest", 0, {0, -20}}, …};
//
//     // in every frame
//     if (clip != previous_clip) blender.begin_transition(0.12);
//     const BodyPose local = blender.step(CLIPS[clip](seconds), dt);
//     const BodyPose in_figure = to_figure_pose(BONES, local);
//     c.transform(in_figure[CHEST].transform());
#pragma once
#include <array>
#include <functional>
#include <span>
#include <string_view>

#include "base/geometry.h"

namespace tuft {

// Position, rotation and scale of one bone. The scale applies along the axes of the rotated bone.
struct BonePose {
    double x = 0, y = 0, angle = 0;
    double scale_x = 1, scale_y = 1;

    Vec2 at() const { return {x, y}; }
    Transform transform() const {
        return Transform::translation(x, y) * Transform::rotation(angle) * Transform::scaling(scale_x, scale_y);
    }
    bool operator==(const BonePose&) const = default;
};

struct Bone {
    std::string_view name;
    int parent = -1;              // index of the parent, which must come first; −1 if there is none
    BonePose rest = {};           // position, rotation and scale of the bone at rest, relative to its parent
    bool scales_children = true;  // whether the scale of this bone also applies to its children
};
using Skeleton = std::span<const Bone>;

// One BonePose for each bone, in the order of the skeleton. Entries beyond its last bone aren't used.
inline constexpr size_t MAX_BONES = 20;
using BodyPose = std::array<BonePose, MAX_BONES>;

// Returns the local pose in which every bone is at rest.
BodyPose rest_pose(Skeleton bones);
// Interpolate between two poses. Angles are interpolated like other numbers: between 0 and 2π, the bone makes a full
// turn.
BonePose lerp(const BonePose& a, const BonePose& b, double t);
BodyPose lerp(const BodyPose& a, const BodyPose& b, double t);

BodyPose to_figure_pose(Skeleton bones, const BodyPose& local);
BodyPose to_local_pose(Skeleton bones, const BodyPose& in_figure);

// An animation. Call it with the seconds since its start to get a local pose.
struct AnimationClip {
    double length = 1;  // duration of the clip in seconds
    bool loops = true;  // if false, the figure stays in the last pose
    std::function<BodyPose(double t)> pose_at = {};  // returns the pose at t seconds, from 0 to `length`

    BodyPose operator()(double seconds) const;
};

// Makes a figure change smoothly from one clip to another, even if the poses of the two clips differ a lot.
//
// When the clip changes, the blender stores the difference between the pose that was last shown and the first pose of
// the new clip, and how fast the figure was moving. It adds this difference to the poses of the new clip. The
// difference then becomes smaller and smaller.
class PoseBlender {
public:
    // Begins a smooth transition. Call this when another clip begins, before the next call of `step`. After `seconds`,
    // about 4 % of the difference between the clips is left. If `seconds` is 0, the new clip is shown at once.
    void begin_transition(double seconds = 0.12);
    // Advances the transition by dt seconds, and returns the pose to show. `clip_pose` is the clip's current pose.
    const BodyPose& step(const BodyPose& clip_pose, double dt);

    // Returns the pose that the last call of step returned.
    const BodyPose& pose() const { return shown_; }
    // Returns how fast each value of the shown pose changes, per second.
    const BodyPose& speed() const { return shown_speed_; }

private:
    BodyPose shown_ = {}, shown_speed_ = {};
    BodyPose difference_ = {}, difference_speed_ = {};  // shown pose minus the clip's pose
    double fade_rate_ = 0;                              // how quickly the difference fades, per second
    bool transition_begins_ = false, is_first_step_ = true;
};

}  // namespace tuft
