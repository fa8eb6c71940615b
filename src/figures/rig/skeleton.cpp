/*
 * Converts poses between their local and figure forms, plays clips, and blends from one clip to
 * the next. A clip maps the time to a local pose, PoseBlender::step adds a fading difference to
 * it, and to_figure_pose places the result in the figure. Only the blender keeps state between
 * frames, so it needs one step per frame, with begin_transition called before the first step of a
 * new clip.
 */
#include "figures/rig/skeleton.h"

#include <algorithm>
#include <cmath>

namespace tuft {

namespace {

// Lets the blender treat the five values of a bone alike in one loop. Only the angle needs special
// handling.
constexpr double BonePose::*FIELDS[] = {&BonePose::x, &BonePose::y, &BonePose::angle, &BonePose::scale_x,
                                        &BonePose::scale_y};

// Returns the scale that a bone passes on to its children.
Vec2 scale_for_children(const Bone& bone, const BonePose& pose) {
    return bone.scales_children ? Vec2{pose.scale_x, pose.scale_y} : Vec2{1, 1};
}

}  // namespace

// The skeleton may have at most MAX_BONES bones. Entries after its last bone keep the default
// pose.
BodyPose rest_pose(Skeleton bones) {
    BodyPose pose;
    for (size_t i = 0; i < bones.size(); i++) pose[i] = bones[i].rest;
    return pose;
}

BonePose lerp(const BonePose& a, const BonePose& b, double t) {
    return {lerp(a.x, b.x, t), lerp(a.y, b.y, t), lerp(a.angle, b.angle, t), lerp(a.scale_x, b.scale_x, t),
            lerp(a.scale_y, b.scale_y, t)};
}

BodyPose lerp(const BodyPose& a, const BodyPose& b, double t) {
    BodyPose pose;
    for (size_t i = 0; i < pose.size(); i++) pose[i] = lerp(a[i], b[i], t);
    return pose;
}

BodyPose to_figure_pose(Skeleton bones, const BodyPose& local) {
    BodyPose in_figure = local;
    for (size_t i = 0; i < bones.size(); i++) {
        if (bones[i].parent < 0) continue;
        const size_t parent_index = size_t(bones[i].parent);
        const BonePose& parent = in_figure[parent_index];  // already converted, as parents come first
        const Vec2 scale = scale_for_children(bones[parent_index], parent);
        const BonePose& bone = local[i];
        // The parent's scale applies along its own axes, so the offset is scaled first and then
        // rotated.
        const Vec2 at = parent.at() + Transform::rotation(parent.angle) * Vec2{bone.x * scale.x, bone.y * scale.y};
        in_figure[i] = {at.x, at.y, parent.angle + bone.angle, scale.x * bone.scale_x, scale.y * bone.scale_y};
    }
    return in_figure;
}

// Undoes to_figure_pose in reverse order: rotate back, then divide by the scale. A parent that
// passes on a scale of 0 can't be undone. Parents are read from the input, which isn't modified.
BodyPose to_local_pose(Skeleton bones, const BodyPose& in_figure) {
    BodyPose local = in_figure;
    for (size_t i = 0; i < bones.size(); i++) {
        if (bones[i].parent < 0) continue;
        const size_t parent_index = size_t(bones[i].parent);
        const BonePose& parent = in_figure[parent_index];
        const Vec2 scale = scale_for_children(bones[parent_index], parent);
        const BonePose& bone = in_figure[i];
        const Vec2 at = Transform::rotation(-parent.angle) * (bone.at() - parent.at());
        local[i] = {at.x / scale.x, at.y / scale.y, bone.angle - parent.angle, bone.scale_x / scale.x,
                    bone.scale_y / scale.y};
    }
    return local;
}

BodyPose AnimationClip::operator()(double seconds) const {
    // Also works for negative times: with a length of 2, −0.5 becomes 1.5. A looping clip needs a
    // length above 0.
    if (loops) seconds -= length * std::floor(seconds / length);
    return pose_at(std::clamp(seconds, 0.0, length));
}

void PoseBlender::begin_transition(double seconds) {
    transition_begins_ = true;
    // After `seconds`, the factor is (1 + 5) · e⁻⁵ ≈ 0.04 if the figure was at rest. A rate of 0
    // marks an immediate change.
    fade_rate_ = seconds > 0 ? 5 / seconds : 0;
}

const BodyPose& PoseBlender::step(const BodyPose& clip_pose, double dt) {
    const bool shows_clip_at_once = is_first_step_ || (transition_begins_ && fade_rate_ == 0);
    const double fade = std::exp(-fade_rate_ * dt);
    for (size_t i = 0; i < clip_pose.size(); i++)
        for (const auto field : FIELDS) {
            const double target = clip_pose[i].*field;
            double &shown = shown_[i].*field, &shown_speed = shown_speed_[i].*field;
            double &difference = difference_[i].*field, &difference_speed = difference_speed_[i].*field;
            // Returns the change of a value. For an angle, this is the shorter way around the circle.
            const auto shortest = [field](double change) {
                // Going from 350° to 10° gives 20°, not −340°.
                return field == &BonePose::angle ? std::remainder(change, TAU) : change;
            };

            if (shows_clip_at_once) {
                difference = difference_speed = 0;
            } else if (transition_begins_) {
                // Starts from the shown pose, which may still contain the rest of an earlier
                // transition. Interrupting a transition therefore causes no jump.
                difference = shortest(shown - target);
                difference_speed = shown_speed;
            }
            // The difference shrinks like a critically damped spring. This is the exact solution, so it works for any
            // dt.
            const double push = difference_speed + fade_rate_ * difference;
            difference = (difference + push * dt) * fade;
            difference_speed = (difference_speed - fade_rate_ * push * dt) * fade;

            const double previous = shown;
            shown = target + difference;
            // When a transition takes the shorter way, the shown angle can jump by a full turn,
            // which `shortest` removes from the speed. A clip shown at once counts as not moving.
            shown_speed = dt > 0 && !shows_clip_at_once ? shortest(shown - previous) / dt : 0;
        }
    // Cleared only after the loops, since every value of every bone has to see the flags.
    transition_begins_ = is_first_step_ = false;
    return shown_;
}

}  // namespace tuft
