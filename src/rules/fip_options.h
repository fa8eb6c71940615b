// Everything needed to draw a Fip: its looks, place, pose and expression. The rules fill in this record, and `figures`
// draws it.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/looks.h"

namespace tuft {

enum class FipPose : uint8_t {
    walk, sit, swat, air, box, knead, skulk, crouch, pounce, rear, climb, peek, loaf, stretch, groom, chatter, roll,
    lie, perch, front,
    stand,  // still, on four straight legs
    curl,   // asleep, curled up
    // Only FipFigure (figures/fip_figure.h) can draw the following poses. draw_fip() draws the most similar pose
    // instead.
    eat, drink, drink_up, leap, tuck, hop, blink, bump, scratch,
    count
};
// The names of the poses, in the order of FipPose. Page parameters, tables, and programs that drive the game use them.
inline constexpr auto FIP_POSES = std::to_array<std::string_view>({
    "walk", "sit", "swat", "air", "box", "knead", "skulk", "crouch", "pounce", "rear", "climb", "peek", "loaf",
    "stretch", "groom", "chatter", "roll", "lie", "perch", "front", "stand", "curl", "eat", "drink", "drink_up", "leap",
    "tuck", "hop", "blink", "bump", "scratch"});
static_assert(FIP_POSES.size() == size_t(FipPose::count), "every FipPose needs a name in FIP_POSES");

// With `by_pose`, the pose determines how the ears, eyes or tail look.
enum class FipEars : uint8_t { by_pose, upright, flat, forward, twitch };
enum class FipEyes : uint8_t {
    by_pose, open, wide, focus, closed, half_closed,
};
enum class FipTail : uint8_t {
    by_pose, up, low, swish, flick, stream, hang, ground, lowflick,
    puff,  // the fur of the tail stands on end
};

struct FipOptions {
    FipLook look = {};
    double x = 0, y = 0;       // point on the ground between the Fip's feet
    double scale = 1;          // at 1 a seated Fip is about 60 units high
    FipPose pose = FipPose::stand;
    int dir = 1;               // side that the Fip faces: 1 right, −1 left
    double turn = 0;           // how far the Fip has turned from `dir` to the other side, 0 to 1: see turn_tween()
    double t = 0;              // animation time in seconds, for breathing, kneading, tail and ears
    double walk_phase = 0;     // for walk and skulk: seconds walked at normal speed. One stride takes 2π/10 seconds
    // Progress of a pose that consists of a movement, 0 to 1: pounce, stretch, roll, climb, groom, chatter and knead.
    // If empty, each pose uses a default. A pounce, for example, is then shown half-way.
    std::optional<double> pose_progress = {};

    double squash = 0;         // −1 (stretched tall) to 1 (squashed flat); the feet stay on the ground
    double height = 0;         // height above the ground in units; the shadow stays on the ground
    double tilt = 0;           // how far the Fip leans forward, in radians around its point on the ground

    bool happy = false;        // eyes closed with joy; overrides `blink` and `eyes`
    bool blink = false;
    FipEars ears = FipEars::by_pose;
    FipEyes eyes = FipEyes::by_pose;
    double pupils = 0;         // size of the pupils: 0 is normal, 1 is wide, as before a leap, and −1 is small
    double mouth = 0;          // how far the mouth is open, 0 to 1; some poses open it anyway
    double gaze = 0;           // direction of the eyes: 1 forwards, 0 centred, −1 backwards
    FipTail tail = FipTail::by_pose;

    double wiggle = 0;          // for crouch: how strongly the rump wiggles from side to side
    bool shows_paws = true;     // for peek: two paws hold the edge at `y`. A `height` below 0 lowers the head behind it
    double swipe_progress = 0;  // for rear and scratch: progress of the paw's swipe, 0 to 1
    bool uses_far_paw = false;  // for rear and scratch: the paw farther from the viewer swipes
    bool shadow = true;         // whether to draw the shadow, in poses that have one
};

}  // namespace tuft
