#include "figures/rig/skeleton.h"

#include <algorithm>
#include <cmath>

namespace tuft {

namespace {

constexpr double BonePose::*NUMBERS[] = {&BonePose::x, &BonePose::y, &BonePose::angle, &BonePose::scale_x, &BonePose::scale_y};

// The shortest way round to the same direction.
double way_round(double angle) { return std::remainder(angle, TAU); }

}  // namespace

BonePose mixed(const BonePose& a, const BonePose& b, double t) {
    return {lerp(a.x, b.x, t), lerp(a.y, b.y, t), lerp(a.angle, b.angle, t), lerp(a.scale_x, b.scale_x, t), lerp(a.scale_y, b.scale_y, t)};
}

BodyPose rest_pose(Skeleton bones) {
    BodyPose pose;
    for (size_t i = 0; i < bones.size(); i++) pose[i] = bones[i].rest;
    return pose;
}

BodyPose mixed(const BodyPose& a, const BodyPose& b, double t) {
    BodyPose pose;
    for (size_t i = 0; i < pose.size(); i++) pose[i] = mixed(a[i], b[i], t);
    return pose;
}

BodyPose to_figure_pose(Skeleton bones, const BodyPose& pose) {
    BodyPose all = pose;
    for (size_t i = 0; i < bones.size(); i++) {
        if (bones[i].parent < 0) continue;
        const BonePose& parent = all[size_t(bones[i].parent)];
        const bool stretched = bones[size_t(bones[i].parent)].scales_children;
        BonePose& bone = all[i];
        const Vec2 by = stretched ? Vec2{parent.scale_x, parent.scale_y} : Vec2{1, 1};
        const Vec2 at = parent.at() + Transform::rotation(parent.angle) * Vec2{bone.x * by.x, bone.y * by.y};
        bone = {at.x, at.y, parent.angle + bone.angle, by.x * bone.scale_x, by.y * bone.scale_y};
    }
    return all;
}

BodyPose to_local_pose(Skeleton bones, const BodyPose& in_figure) {
    BodyPose pose = in_figure;
    for (size_t i = 0; i < bones.size(); i++) {
        if (bones[i].parent < 0) continue;
        const BonePose& parent = in_figure[size_t(bones[i].parent)];
        const bool stretched = bones[size_t(bones[i].parent)].scales_children;
        const Vec2 by = stretched ? Vec2{parent.scale_x, parent.scale_y} : Vec2{1, 1};
        const Vec2 at = Transform::rotation(-parent.angle) * (in_figure[i].at() - parent.at());
        pose[i] = {at.x / by.x, at.y / by.y, in_figure[i].angle - parent.angle, in_figure[i].scale_x / by.x, in_figure[i].scale_y / by.y};
    }
    return pose;
}

BodyPose AnimationClip::operator()(double seconds) const {
    if (loops) seconds -= length * std::floor(seconds / length);
    return pose_at(std::clamp(seconds, 0.0, length));
}

void PoseBlender::begin_transition(double blend) {
    changed_ = true;
    pace_ = blend > 0 ? 5 / blend : 0;
}

const BodyPose& PoseBlender::step(const BodyPose& pose, double dt) {
    const bool fresh = fresh_ || (changed_ && pace_ == 0);
    const double left = std::exp(-pace_ * dt);
    for (size_t i = 0; i < pose.size(); i++)
        for (const auto number : NUMBERS) {
            double &rest = rest_[i].*number, &speed = speed_[i].*number, &shown = shown_[i].*number, &moved = moved_[i].*number;
            const auto way = [number](double to) { return number == &BonePose::angle ? way_round(to) : to; };
            if (fresh) {
                rest = speed = 0;
            } else if (changed_) {
                rest = way(shown - pose[i].*number);
                speed = moved;
            }
            // A spring that doesn't swing, moved on exactly: any dt is fine.
            const double push = speed + pace_ * rest;
            rest = (rest + push * dt) * left;
            speed = (speed - pace_ * push * dt) * left;
            const double now = pose[i].*number + rest;
            moved = dt > 0 && !fresh ? way(now - shown) / dt : 0;
            shown = now;
        }
    changed_ = fresh_ = false;
    return shown_;
}

}  // namespace tuft
