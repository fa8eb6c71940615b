// How a Fip shows: who it is, how it holds itself, what it looks at. Rules say it, figures draw it.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/looks.h"

namespace tuft {

enum class FipPose : uint8_t {
    walk, sit, swat, air, box, knead, skulk, crouch, pounce, rear, climb, peek, loaf, stretch, groom, chatter, roll, lie, perch, front,
    stand,  // still, on four straight legs
    curl,   // asleep, curled up
    // What follows needs joints (figures/fip_figure.h); draw_fip shows what comes nearest.
    eat, drink, drink_up, leap, tuck, hop, blink, bump, scratch,
    count
};
// The poses' names, in order, as page parameters, tables and the outside driver say them.
inline constexpr auto FIP_POSES = std::to_array<std::string_view>({
    "walk", "sit", "swat", "air", "box", "knead", "skulk", "crouch", "pounce", "rear", "climb", "peek", "loaf", "stretch", "groom", "chatter", "roll", "lie",
    "perch", "front", "stand", "curl", "eat", "drink", "drink_up", "leap", "tuck", "hop", "blink", "bump", "scratch"});
static_assert(FIP_POSES.size() == size_t(FipPose::count), "each pose has its name");

// by_pose leaves the choice to the pose.
enum class FipEars : uint8_t { by_pose, upright, flat, forward, twitch };
enum class FipEyes : uint8_t { by_pose, open, wide, focus, closed, slow };
enum class FipTail : uint8_t { by_pose, up, low, swish, flick, stream, hang, ground, lowflick, puff };  // puff: thick and bristling

struct FipOptions {
    FipLook look = {};                         // who it is
    double x = 0, y = 0;                       // the ground point, between the feet
    double scale = 1;                          // at 1 a seated Fip is about 60 high
    FipPose pose = FipPose::stand;
    int dir = 1;                               // 1 faces right, −1 left
    double turn = 0;                           // how far it has turned away from dir, 0 to 1: see turn_tween
    double t = 0;                              // its clock in seconds, for breathing, kneading, tail and ears
    double walk_phase = 0;                     // walk, skulk: the way it went; a stride takes 2π/10
    std::optional<double> pose_progress = {};  // how far a moving pose is, 0 to 1: pounce (0.5 where not given), stretch, roll, climb, groom, chatter, knead
    double squash = 0;                         // −1 (tall) to 1 (flat), about the ground point
    double height = 0;                         // how high it is above the ground point, where its shadow stays
    double tilt = 0;                           // radians it leans forward, about the ground point
    bool happy = false;                        // eyes shut with joy; wins over blink and eyes
    bool blink = false;
    FipEars ears = FipEars::by_pose;
    FipEyes eyes = FipEyes::by_pose;
    double pupils = 0;                         // how far they have widened, 0 to 1: it is about to leap. −1: those of a hard stare soften
    double mouth = 0;                          // how far it opens its mouth, 0 to 1; some poses open it anyway
    double gaze = 0;                           // where it looks, −1 to 1, 1 being ahead
    FipTail tail = FipTail::by_pose;
    double wiggle = 0;                         // crouch: how much its rump wiggles
    bool shows_paws = true;                    // peek: two paws on the edge, which is at y; a height below 0 ducks it
    double swipe_progress = 0;                 // rear, scratch: how far the swipe is, 0 to 1
    bool uses_far_paw = false;                 // rear, scratch: the far paw swipes
    bool shadow = true;                        // its shadow on the ground, for poses that have one
};

}  // namespace tuft
