// The bones of the animated human, and the parts and the animation of each pose.
//
// Lengths are in the figure's own units. (0, 0) is the point on the floor between the feet, and a standing human is
// about 130 units high.
#pragma once
#include <span>

#include "figures/human_figure.h"
#include "figures/rig/skeleton.h"

namespace tuft::human {

// Bones with _L are on the viewer's left, bones with _R on the viewer's right. In poses that are seen from the side,
// the figure faces right. _L is then the side of the body nearer to the viewer, and _R the farther one.
enum BoneId : int8_t {
    BASE, HIPS, CHEST, NECK, HEAD,
    SHOULDER_L, ELBOW_L, HAND_L, SHOULDER_R, ELBOW_R, HAND_R,
    LEG_L, KNEE_L, FOOT_L, LEG_R, KNEE_R, FOOT_R, BONE_COUNT,
    FLOOR = -1,  // for parts that stand on the floor and aren't moved by a bone
};
extern const std::array<Bone, BONE_COUNT> SKELETON;

enum class Part : uint8_t {
    chair, chair_arm, shadow, phone, book, wand, pillow, duvet,
    armful,                               // drawn by HumanFigureOptions::draw_armful
    torso_front, torso_back, torso_side, neck, upper_arm, forearm, hand,
    thigh, shin, seated_thigh, seated_shin, shoe, shoe_side,
    apron_front, apron_back, apron_side,  // in the same order as the torsos that they are worn on
    back_hair, head, head_behind, back_hair_side, head_side,
};

struct PlacedPart {
    Part part;
    BoneId bone = FLOOR;
    double x = 0, y = 0;   // position of the part, relative to its bone
    bool mirrored = false;
    bool is_far = false;   // whether the part is on the far side of the body; it is then a little darker
    double scale = 1;
};
// Returns the parts of a pose, from back to front.
std::span<const PlacedPart> parts_of(HumanPose pose);

const AnimationClip& clip_of(HumanPose pose);

struct ArmAngles {
    double shoulder;  // angle of the upper arm in radians, clockwise; 0 is straight down
    double elbow;     // how far the elbow is bent, in radians, clockwise; 0 is a straight arm
};
// Returns the angles of an arm whose hand is at `target`. If the target is too far away, the stretched arm points at
// it. `side` is −1 for the left arm, and 1 for the right one. The elbow bends away from the body.
ArmAngles arm_angles(Vec2 shoulder, Vec2 target, int side);
// Moves an arm of a local pose so that its hand reaches a target. `shoulder` and `target` are relative to the chest.
void point_arm_at(BodyPose& pose, int side, Vec2 shoulder, Vec2 target);

}  // namespace tuft::human
