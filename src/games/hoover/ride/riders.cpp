// Draws the robots, and the Fip on its robot or on the way back there.
#include <algorithm>

#include "art/props.h"
#include "figures/fip.h"
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// ---- how the robot is shown ----

static bool is_under_sofa(const Ride& ride) {
    const Robot& robot = ride.robot;
    const bool can_be_there = robot.state == Robot::stuck || robot.state == Robot::backing_out;
    return ride.level.has_raised_sofa && robot.at.x < SOFA_AREA.x1 && can_be_there;
}

// Returns where the robot is drawn, in stage units. A robot that is stuck under the sofa is drawn a little deeper under
// the sofa than the rules put it.
static Vec2 shown_robot_place(const Ride& ride) {
    const Vec2 at = floor_to_stage(ride.robot.at);
    if (!is_under_sofa(ride)) return at;
    const double seconds = ride.robot.seconds_in_state;
    const bool slides_in = ride.robot.state == Robot::stuck;  // otherwise, the robot backs out
    const double share_under_sofa = slides_in ? 5 * seconds : 1 - 1.5 * seconds;
    return at - Vec2{0, 8 * smoothstep(share_under_sofa)};
}

// Returns the state in which the robot is drawn. After the ride it rests, or sleeps if its battery is empty.
static Robot::State shown_state(const Ride& ride) {
    const bool has_come_to_rest = ride.is_over && ride.robot.state == Robot::driving;
    if (!has_come_to_rest) return ride.robot.state;
    return ride.battery > 0 ? Robot::waiting : Robot::docked;
}

// ---- the Fip ----

static void dizzy_stars(Ctx& c, Vec2 head, double t) {
    for (int i = 0; i < 3; i++) {
        const double angle = 5 * t + i * TAU / 3;
        draw_star(c, head + Vec2{18 * std::cos(angle), 5 * std::sin(angle)}, 4.6, true);
    }
}

static void pose_swatting(FipOptions& fip, const Ride::Fip& rider) {
    fip.pose = FipPose::swat;
    fip.dir = rider.catch_side;
    fip.turn = 0;
    fip.pose_progress = std::min(1.0, rider.since_catch / 0.3);
}

// Returns the Fip on the lid of the robot. Later conditions replace the pose of earlier ones.
static FipOptions rider_options(const RideRun& run, Vec2 lid, double scale) {
    const Ride& ride = run.ride;
    const Robot::State state = ride.robot.state;
    const bool is_driving = state == Robot::driving && !ride.is_over;
    const double bobbing = is_driving ? 0.7 * std::sin(9 * run.t) : 0;
    FipOptions fip = fip_options(run, lid + Vec2{0, 3 + bobbing}, 0.98 * scale);
    fip.pose = FipPose::loaf;
    fip.shadow = false;
    fip.eyes = FipEyes::open;
    if ((is_driving || state == Robot::starting) && run.sits_up) {
        fip.pose = FipPose::perch;
        fip.ears = FipEars::forward;
    }
    if (ride.fip.since_catch < 0.45) pose_swatting(fip, ride.fip);
    if (state == Robot::spinning) {
        fip.eyes = FipEyes::closed;
        fip.ears = FipEars::twitch;
    }
    if (state == Robot::docked) fip.eyes = FipEyes::half_closed;
    if (is_in_trouble(state)) {
        fip.pose = FipPose::perch;
        look_frightened(fip);
        fip.happy = false;
    }
    if (ride.is_over) {
        fip.pose = FipPose::loaf;
        fip.eyes = FipEyes::half_closed;
        fip.happy = true;
    }
    return fip;
}

static void rider(Ctx& c, const RideRun& run, Vec2 lid, double scale) {
    const FipOptions fip = rider_options(run, lid, scale);
    {
        const auto kept = c.scoped_save();
        c.translate(fip.x, fip.y);
        c.rotate(0.16 * run.ride.fip.lean);
        c.translate(-fip.x, -fip.y);
        draw_fip(c, fip);
    }
    const bool is_dizzy = run.ride.robot.state == Robot::spinning;
    if (is_dizzy) dizzy_stars(c, lid + Vec2{14 * run.turn.facing(), -50} * scale, run.t);
}

// Draws a Fip that has fallen off: it sits on the floor, or leaps back onto the lid of the robot.
static void fallen_fip(Ctx& c, const RideRun& run, Vec2 lid) {
    const Ride::Fip& fallen = run.ride.fip;
    const Vec2 from = floor_to_stage(fallen.fell_to);
    const double leap = std::clamp(fallen.boarding_t / BOARDING_SECONDS, 0.0, 1.0);
    FipOptions fip = fip_options(run, from + (lid - from) * leap, 0.9 * scale_at(from.y));
    fip.dir = lid.x < from.x ? -1 : 1;
    fip.turn = 0;
    if (leap > 0) {
        fip.y -= 200 * leap * (1 - leap);
        fip.pose = FipPose::pounce;
        fip.pose_progress = leap;
    } else {
        fip.pose = FipPose::sit;
        fip.ears = FipEars::flat;
        fip.tail = FipTail::puff;
        const bool has_just_fallen = fallen.since_fall < 0.6;
        if (has_just_fallen) {
            fip.eyes = FipEyes::wide;
            fip.blink = false;
        }
    }
    draw_fip(c, fip);
}

// ---- the robots ----

static void add_fallen_fip(DepthSorter& things, Ctx& c, const RideRun& run, Vec2 robot_at) {
    const Ride::Fip& fip = run.ride.fip;
    const double floor_depth = floor_to_stage_y(fip.fell_to.y);
    const bool is_leaping = fip.boarding_t > 0;
    const double depth = is_leaping ? std::max(floor_depth, robot_at.y + 0.3) : floor_depth;
    const Vec2 lid = robot_at - Vec2{0, 10 * scale_at(robot_at.y)};
    things.add(depth, [&c, &run, lid] { fallen_fip(c, run, lid); });
}

static void add_rival(DepthSorter& things, Ctx& c, const RideRun& run) {
    const Robot& rival = *run.ride.rival;
    const Vec2 at = floor_to_stage(rival.at);
    things.add(at.y, [&c, &run, &rival, at] {
        RobotLook look = RIVAL_LOOK;
        look.state = rival.state == Robot::waiting ? Robot::docked : rival.state;  // looks asleep until it starts
        const Vec2 lid = draw_robot(c, at, scale_at(at.y), rival.heading, run.t, look);
        cel_disc(c, lid - Vec2{0, 2}, 4, PALETTE.mint_deep, 1.2);
    });
}

void add_riders(DepthSorter& things, Ctx& c, const RideRun& run) {
    constexpr double UNDER_SOFA_DEPTH = place_of(Seat::sofa).depth - 0.5;
    const Ride& ride = run.ride;
    const Vec2 at = shown_robot_place(ride);
    things.add(is_under_sofa(ride) ? UNDER_SOFA_DEPTH : at.y + 0.2, [&c, &run, &ride, at] {
        const double scale = scale_at(at.y);
        const RobotLook look = {.state = shown_state(ride), .has_low_battery = ride.is_battery_low(),
                                .has_sock = ride.robot.state == Robot::jammed};
        const Vec2 lid = draw_robot(c, at, scale, ride.robot.heading, run.t, look);
        if (ride.fip.is_aboard) rider(c, run, lid, scale);
    });
    if (!ride.fip.is_aboard) add_fallen_fip(things, c, run, at);
    if (ride.rival) add_rival(things, c, run);
}

// ---- what the robot says ----

// Draws a speech bubble with an empty battery. `side` is the side of the robot on which it appears: −1 left, 1 right.
static void empty_battery_bubble(Ctx& c, const RideRun& run, Vec2 robot_at, int side) {
    const auto kept = c.scoped_save();
    c.translate(robot_at.x + 34.0 * side, robot_at.y - 8);
    draw_empty_speech_bubble(c, {side > 0 ? 9.0 : -61.0, -14, 52, 28}, {0, 0});
    c.translate(side > 0 ? 17.0 : -53.0, 0);
    c.scale(0.7);
    draw_battery(c, run.ride, run.t, 54);
}

static std::string_view word_for(Robot::State state) {
    switch (state) {
        case Robot::jammed: return "whirr!";
        case Robot::docked: return "home?";
        case Robot::at_stairs: return "beep!";
        default: return "";
    }
}

void draw_robot_speech(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    const Robot& robot = ride.robot;
    const Vec2 at = shown_robot_place(ride);
    const int side = at.x > 200 ? -1 : 1;  // the bubble is beside the robot, because the Fip sits above
    const bool has_empty_battery = ride.is_over && ride.battery <= 0;
    if (has_empty_battery && ride.fip.is_aboard) return empty_battery_bubble(c, run, at, side);
    const std::string_view word = word_for(robot.state);
    if (word.empty() || robot.seconds_in_state > 1.2 || run.phase != Run::Phase::play) return;
    const Vec2 tip = at + Vec2{34.0 * side, ride.fip.is_aboard ? -8.0 : 4.0};
    draw_speech_bubble(c, tip, word, {.size = std::min(1.0, 0.6 + 4 * robot.seconds_in_state), .side = side});
}

}  // namespace tuft::hoover
