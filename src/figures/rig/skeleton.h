// What jointed figures move by: bones, poses of them, clips that give a pose for each moment, and a blender that leads from one clip to the next.
// Nothing here draws. x goes to the right, y down, angles clockwise in radians.
//
//     constexpr Bone BONE_COUNT[] = {{"hips", -1, {0, -32}}, {"chest", 0, {0, -20}}, …};
//
//     if (motion != before) blender.change(0.12);
//     const BodyPose shown = placed(BONE_COUNT, blender.step(CLIPS[motion](seconds), dt));
//     c.transform(shown[CHEST].transform());
#pragma once
#include <array>
#include <functional>
#include <span>
#include <string_view>

#include "base/geometry.h"

namespace tuft {

// Where a bone is and how it is turned and stretched: beside its parent, or in the whole figure.
struct BonePose {
    double x = 0, y = 0, angle = 0;
    double scale_x = 1, scale_y = 1;

    Vec2 at() const { return {x, y}; }
    Transform transform() const { return Transform::translation(x, y) * Transform::rotation(angle) * Transform::scaling(scale_x, scale_y); }
    bool operator==(const BonePose&) const = default;
};
// From a to b, each number by itself: an angle goes the way that the two numbers say, however often round.
BonePose mixed(const BonePose& a, const BonePose& b, double t);

struct Bone {
    std::string_view name;
    int parent = -1;              // its index: a parent stands before its children
    BonePose rest = {};           // beside the parent
    bool scales_children = true;  // what hangs on it is stretched with it
};
using Skeleton = std::span<const Bone>;

// One row for each bone of a skeleton, in its order; those beyond it aren't used.
inline constexpr size_t MAX_BONES = 20;
using BodyPose = std::array<BonePose, MAX_BONES>;

BodyPose rest_pose(Skeleton bones);
BodyPose mixed(const BodyPose& a, const BodyPose& b, double t);
// From bones beside their parents to bones in the figure, and back.
BodyPose to_figure_pose(Skeleton bones, const BodyPose& pose);
BodyPose to_local_pose(Skeleton bones, const BodyPose& in_figure);

// A motion: the pose of each of its moments.
struct AnimationClip {
    double length = 1;  // seconds
    bool loops = true;  // else it stays at its end
    std::function<BodyPose(double t)> pose_at = {};

    BodyPose operator()(double seconds) const;
};

// Shows one clip after another without a jump. What the figure was doing when the clip changed dies away on top of the new one, its swing included:
// so a leg in the air comes down, and no two clips need to fit.
class PoseBlender {
public:
    // Another clip plays from now on. After `blend` seconds little is left of the old one; 0: it is gone at once.
    void begin_transition(double blend = 0.12);
    // What to show, dt seconds after the last step, where the clip that plays has `pose`.
    const BodyPose& step(const BodyPose& pose, double dt);
    const BodyPose& pose() const { return shown_; }
    const BodyPose& speed() const { return moved_; }  // how fast its numbers change, a second

private:
    BodyPose shown_ = {}, moved_ = {};
    BodyPose rest_ = {}, speed_ = {};  // what is left of the old motion, and how fast that goes
    double pace_ = 0;                  // how quickly it dies away
    bool changed_ = false, fresh_ = true;
};

}  // namespace tuft
