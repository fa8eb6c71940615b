// The Fip's bones, and how each of its poses holds them. Units are the figure's own: it faces +x, the floor is y 0, paws stand on y −1.6.
#pragma once
#include "art/shapes.h"
#include "figures/rig/skeleton.h"
#include "rules/fip_options.h"

namespace tuft {

// Far: the side that it doesn't show when it faces right.
enum FipBone : size_t {
    RUMP, CHEST, HEAD, TAIL, THIGH, FAR_THIGH,
    HIP, FAR_HIP, SHOULDER, FAR_SHOULDER,                         // where its legs begin
    HIND_PAW, FAR_HIND_PAW, FOREPAW, FAR_FOREPAW, FIP_BONE_COUNT  // its paws: they stand on the floor by themselves
};
extern const std::array<Bone, FIP_BONE_COUNT> FIP_SKELETON;

// How it holds itself at one moment: its bones in the figure, angles in degrees, and what its face does. As it stands here it stands.
struct Stance {
    BonePose rump = {-11, -16.5}, chest = {11, -16.5}, head = {17, -28}, tail = {-18, -18};
    BonePose thigh = {-11.7, -14.5}, far_thigh = {-10, -14.5};
    BonePose hip = {-14, -13}, far_hip = {-11, -13}, shoulder = {13, -15}, far_shoulder = {16, -15};
    BonePose hind_paw = {-14, -1.6}, far_hind_paw = {-11, -1.6}, forepaw = {13, -1.6}, far_forepaw = {16, -1.6};

    Curve tail_curve = {0, 0, -13, -3, -12, -21, -6, -27};  // its tail, from the root on
    bool tail_wrapped = false;                              // the tail lies around the front of the body

    FipEars ears = FipEars::upright;
    FipEyes eyes = FipEyes::open;
    bool happy = false;  // eyes shut with joy
    double mouth = 0;    // how far it is open, 0 to 1
    bool tongue = false;

    BodyPose bones() const;  // beside their parents, in radians
};

// A pose in motion. `u` goes from 0 to 1 over its length.
struct FipMotion {
    Stance (*from_side)(double u);
    Stance (*from_front)(double u);   // as it shows when it faces us, or is half way through a turn
    double length = 1;                // seconds, where nobody says how far it is
    bool loops = true;
    double shadow_half_width = 25;    // half the width of its shadow; 0: it has none
    bool is_seated = false, breathes = false;
    bool holds_head_up = false;       // it holds its head up: a curious one tilts it
    FipTail tail = FipTail::by_pose;  // how it carries its tail, in place of the stance's own
    bool paw_over_head = false;       // the near forepaw is in front of its head
    bool belly_up = false;
    bool faces_viewer = false;
};
const FipMotion& motion_of(FipPose pose);

// How far it shows us its front when it faces there: 1 to the right, 0 toward us, −1 to the left.
inline double front_share(double facing) { return 1 - std::abs(std::sin(PI / 2 * facing)); }

// ---- on its way

// One paw in a stride: where it is beside its place under the body, `u` being how far the stride is, 0 to 1. It stands for `on_floor` of the time and
// goes back by `reach` in it, as fast as the body goes on: so it stays where it stands.
struct Step {
    double x = 0, lift = 0, angle = 0;
};
Step step_at(double u, double reach, double on_floor, double height);
// Walking or skulking at this moment of a stride. `up`: how much of its way leads up or down the screen, −1 to 1.
Stance walking(double u, double reach, double on_floor, bool low, double up = 0);
// At full speed: forelegs and hind legs strike together in turn, and the back bends and stretches.
Stance bounding(double u, double reach, double on_floor);

}  // namespace tuft
