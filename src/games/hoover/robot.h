// The robot that hoovers by itself, as a figure: the Fip rides it, another is its rival, and one sleeps on the dock while the human hoovers.
//
//     const Vec2 lid = paint_robot(c, {236, 430}, scale_at(430), PI / 2, t, {.r = 26, .state = Robot::docks});
#pragma once
#include "art/shading.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

struct RobotLook {
    double r = ROBOT_R;
    Robot::State state = Robot::drives;
    Colour body = "#EDE4F2", bumper = PALETTE.lilac_deep;
    bool low = false;   // its battery is nearly flat
    bool sock = false;  // one is in its brush
};
inline constexpr RobotLook RIVAL_LOOK = {.r = RIVAL_R, .body = "#DCEFE6", .bumper = PALETTE.mint_deep};
// Around the middle of its ground. It heads to the right at 0, towards us at π/2. Answers the middle of its lid, where a rider sits.
Vec2 paint_robot(Ctx& c, Vec2 at, double size, double heading, double t, const RobotLook& look = {});

}  // namespace tuft::hoover
