// Draws the round robot hoover. The Fip rides one, another one is its rival, and one sleeps on the dock while the human
// hoovers.
//
//     const Vec2 lid = draw_robot(c, {236, 430}, scale_at(430), PI / 2, t, {.r = 26, .state = Robot::docked});
#pragma once
#include "art/shading.h"
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

struct RobotLook {
    double r = ROBOT_R;                   // radius, at a scale of 1
    Robot::State state = Robot::driving;  // moves the brushes and eyes, and colours the lamp
    Colour body = "#EDE4F2", bumper = PALETTE.lilac_deep;
    bool has_low_battery = false;
    bool has_sock = false;                // whether a sock is caught in its brush
};
inline constexpr RobotLook RIVAL_LOOK = {.r = RIVAL_R, .body = "#DCEFE6", .bumper = PALETTE.mint_deep};

// Draws a robot. `at` is the middle of its base, in stage units. `heading` is the direction in which it drives, in
// radians: 0 is to the right, π/2 towards the viewer. Returns the middle of its lid, where a rider sits.
Vec2 draw_robot(Ctx& c, Vec2 at, double scale, double heading, double t, const RobotLook& look = {});

}  // namespace tuft::hoover
