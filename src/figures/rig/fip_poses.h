// The bones of the animated Fip, and the poses that move them.
//
// Lengths are in the figure's own units. The figure faces to the right, the floor is at y 0, and the centres of
// standing paws are at y −1.6. "Far" parts are on the side of the body that is farther from the viewer when the Fip
// faces right. A `progress` goes from 0 to 1 in the course of a pose or a stride.
#pragma once
#include "art/shapes.h"
#include "figures/rig/skeleton.h"
#include "rules/fip_options.h"

namespace tuft {

enum FipBone : size_t {
    RUMP, CHEST,                                        // the two halves of the trunk
    HEAD, TAIL, THIGH, FAR_THIGH,
    HIP, FAR_HIP, SHOULDER, FAR_SHOULDER,               // the upper ends of the legs
    HIND_PAW, FAR_HIND_PAW, FOREPAW, FAR_FOREPAW,       // they have no parent bone, so that they stay on the floor
    FIP_BONE_COUNT
};
extern const std::array<Bone, FIP_BONE_COUNT> FIP_SKELETON;

// The Fip at one moment of a pose. The defaults are those of a standing Fip.
struct Stance {
    // The bones, relative to the figure's origin. Each has x, y, an angle in degrees, a scale along the bone, and a
    // scale across it.
    BonePose rump = {-11, -16.5}, chest = {11, -16.5}, head = {17, -28}, tail = {-18, -18};
    BonePose thigh = {-11.7, -14.5}, far_thigh = {-10, -14.5};
    BonePose hip = {-14, -13}, far_hip = {-11, -13}, shoulder = {13, -15}, far_shoulder = {16, -15};
    BonePose hind_paw = {-14, -1.6}, far_hind_paw = {-11, -1.6}, forepaw = {13, -1.6}, far_forepaw = {16, -1.6};

    Curve tail_curve = {0, 0, -13, -3, -12, -21, -6, -27};  // the tail's middle line, relative to the bone TAIL
    bool tail_wrapped = false;                              // whether the tail lies around the front of the body

    FipEars ears = FipEars::upright;
    FipEyes eyes = FipEyes::open;
    bool happy = false;   // whether the eyes are closed with joy
    double mouth = 0;     // how far the mouth is open, 0 to 1
    bool tongue = false;  // whether the tongue is out

    // Returns the bones as a local pose (see skeleton.h), with angles in radians.
    BodyPose local_pose() const;
};

// How a pose moves, and how it is drawn.
struct FipMotion {
    // Returns the stance of a Fip that is seen from the side. Null for the poses walk and skulk, whose strides depend
    // on the Fip's speed. For these, call `walking` or `galloping`.
    Stance (*from_side)(double progress);
    // Returns the stance of a Fip that faces the viewer, also in the middle of a turn.
    Stance (*from_front)(double progress);
    double length = 1;                      // duration of the pose in seconds, if it is animated
    bool loops = true;                      // if false, the Fip stays in the stance at the end of the pose
    double shadow_half_width = 25;          // half the width of the shadow on the ground; 0 for no shadow
    bool is_seated = false, breathes = false;
    bool may_tilt_head = false;             // whether a curious Fip tilts its head in this pose
    FipTail tail = FipTail::by_pose;        // how the Fip holds its tail; by_pose means as in Stance::tail_curve
    bool paw_over_head = false;             // whether the near forepaw (from the front: both) hides part of the head
    bool belly_up = false;                  // whether the Fip lies on its back
    bool faces_viewer = false;              // whether the Fip faces the viewer; FipOptions::dir is then ignored
};
const FipMotion& motion_of(FipPose pose);

// Returns how far the Fip has turned to the viewer, from 0 (seen from the side) to 1 (seen from the front). `facing` is
// 1 if the Fip faces right, 0 if it faces the viewer, and −1 if it faces left.
inline double front_share(double facing) { return 1 - std::abs(std::sin(PI / 2 * facing)); }

// ---- walking

// How the paws touch the floor in a stride. While a paw is on the floor, it moves back relative to the body as fast as
// the body moves forward. So it doesn't slide on the floor.
struct Footfall {
    double reach;        // how far a paw moves back while it is on the floor, in units
    double floor_share;  // the share of a stride during which a paw is on the floor, 0 to 1
};

// The position of a paw in a stride, relative to its place under a standing Fip.
struct Step {
    double x = 0, lift = 0;  // how far the paw is moved forward and lifted, in units
    double angle = 0;        // rotation of the paw, in degrees
};
// Returns the position of a paw that comes down on the floor at progress 0. `height` is how high the paw is lifted
// after that, in units.
Step step_at(double progress, const Footfall& footfall, double height);

struct WalkStyle {
    bool skulks = false;
    double direction_y = 0;  // −1 if the Fip walks straight up the screen, 0 sideways, 1 straight down
};
// Returns the stance of a walking or skulking Fip at this progress of a stride.
Stance walking(double progress, const Footfall& footfall, const WalkStyle& style);
// Returns the stance of a galloping Fip. Both forelegs push off almost together, and then both hind legs, while the
// back bends and stretches.
Stance galloping(double progress, const Footfall& footfall);

}  // namespace tuft
