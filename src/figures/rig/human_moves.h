// The standing human's bones, what it is put together from, and how it moves. Units are the figure's own: the floor point between the feet is (0, 0).
#pragma once
#include <span>

#include "figures/human_figure.h"
#include "figures/rig/skeleton.h"

namespace tuft::human {

// Left is the viewer's left.
enum BoneId : int8_t {
    BASE, HIPS, CHEST, NECK, HEAD,
    SHOULDER_L, ELBOW_L, HAND_L, SHOULDER_R, ELBOW_R, HAND_R,
    LEG_L, KNEE_L, FOOT_L, LEG_R, KNEE_R, FOOT_R, BONE_COUNT,
    FLOOR = -1,  // moved by no bone
};
extern const std::array<Bone, BONE_COUNT> SKELETON;

enum class Part : uint8_t {
    chair, chair_arm, shadow, phone, book, wand, pillow, duvet, armful,
    torso_front, torso_back, torso_side, neck, upper_arm, forearm, hand,
    thigh, shin, seated_thigh, seated_shin, shoe, shoe_side,
    apron_front, apron_back, apron_side,  // in the order of the torsos, over which they are worn
    back_hair, head, head_behind, back_hair_side, head_side,
};

// One part in its place on a bone.
struct PlacedPart {
    Part part;
    BoneId bone = FLOOR;
    double x = 0, y = 0;
    bool mirrored = false;
    bool is_far = false;     // on the side away from us: a little darker
    double scale = 1;
};
std::span<const PlacedPart> parts_of(HumanPose pose);  // from the back to the front

const AnimationClip& clip_of(HumanPose pose);

// The angles of shoulder and elbow with which a hand reaches a target; side −1: the left arm. Too far a target has the arm point at it.
struct ArmAngles {
    double shoulder, elbow;  // radians
};
ArmAngles arm_angles(Vec2 shoulder, Vec2 target, int side);
void point_arm_at(BodyPose& pose, int side, Vec2 shoulder, Vec2 target);  // in the chest's frame

}  // namespace tuft::human
