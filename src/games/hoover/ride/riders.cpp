#include <algorithm>

#include "art/props.h"
#include "figures/fip.h"
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

static constexpr double UNDER_SOFA = place_of(Seat::sofa).depth - 0.5;

static bool under_sofa(const Ride& ride) {
    const Robot& robot = ride.robot;
    return ride.level.under && robot.at.x < SOFA.x1 && (robot.state == Robot::stuck || robot.state == Robot::backs_out);
}

// Wedged under the sofa it shows a little farther in than it stands.
static Vec2 seen_at(const Ride& ride) {
    const Vec2 at = on_stage(ride.robot.at);
    if (!under_sofa(ride)) return at;
    const double in = ride.robot.state == Robot::stuck ? 5 * ride.robot.state_t : 1 - 1.5 * ride.robot.state_t;
    return at - Vec2{0, 8 * smoothstep(in)};
}

// After the ride it rests, and sleeps when its battery is flat.
static Robot::State seen_state(const Ride& ride) {
    if (!ride.over || ride.robot.state != Robot::drives) return ride.robot.state;
    return ride.battery > 0 ? Robot::waits : Robot::docks;
}

// ---- the Fip

static void dizzy_stars(Ctx& c, Vec2 head, double t) {
    for (int i = 0; i < 3; i++) {
        const double angle = 5 * t + i * TAU / 3;
        draw_star(c, head + Vec2{18 * std::cos(angle), 5 * std::sin(angle)}, 4.6, true);
    }
}

static void paint_rider(Ctx& c, const RideRun& run, Vec2 lid, double size) {
    const Ride& ride = run.ride;
    const Robot::State state = ride.robot.state;
    const bool drives = state == Robot::drives && !ride.over;
    FipOptions o = fip_shown(run, lid + Vec2{0, 3 + (drives ? 0.7 * std::sin(9 * run.t) : 0)}, 0.98 * size);
    o.pose = FipPose::loaf;
    o.shadow = false;
    o.eyes = FipEyes::open;
    if ((drives || state == Robot::starts) && run.sits_up) o.pose = FipPose::perch, o.ears = FipEars::forward;
    if (ride.fip.grab_t < 0.45) {
        o.pose = FipPose::swat;
        o.dir = ride.fip.grab_side;
        o.turn = 0;
        o.pose_progress = std::min(1.0, ride.fip.grab_t / 0.3);
    }
    if (state == Robot::spins) o.eyes = FipEyes::closed, o.ears = FipEars::twitch;
    if (state == Robot::docks) o.eyes = FipEyes::slow;
    if (in_trouble(state)) {
        o.pose = FipPose::perch;
        bristle(o);
        o.happy = false;
    }
    if (ride.over) o.pose = FipPose::loaf, o.eyes = FipEyes::slow, o.happy = true;
    {
        const auto kept = c.scoped_save();
        c.translate(o.x, o.y);
        c.rotate(0.16 * ride.fip.lean);
        c.translate(-o.x, -o.y);
        draw_fip(c, o);
    }
    if (state == Robot::spins) dizzy_stars(c, lid + Vec2{14 * run.turn.facing(), -50} * size, run.t);
}

// Off the robot it sits where it fell, and leaps back.
static void paint_fallen(Ctx& c, const RideRun& run, Vec2 lid) {
    const Ride::Fip& fip = run.ride.fip;
    const Vec2 from = on_stage(fip.fell_to);
    const double hop = std::clamp(fip.hop / HOP_ON, 0.0, 1.0);
    FipOptions o = fip_shown(run, from + (lid - from) * hop, 0.9 * scale_at(from.y));
    o.dir = lid.x < from.x ? -1 : 1;
    o.turn = 0;
    if (hop > 0) {
        o.y -= 200 * hop * (1 - hop);
        o.pose = FipPose::pounce;
        o.pose_progress = hop;
    } else {
        o.pose = FipPose::sit;
        o.ears = FipEars::flat;
        o.tail = FipTail::puff;
        if (fip.off_t < 0.6) o.eyes = FipEyes::wide, o.blink = false;
    }
    draw_fip(c, o);
}

// ---- the robots

void add_riders(DepthSorter& things, Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    const Vec2 at = seen_at(ride);
    const double size = scale_at(at.y), depth = under_sofa(ride) ? UNDER_SOFA : at.y + 0.2;
    things.add(depth, [&c, &run, &ride, at, size] {
        const RobotLook look = {.state = seen_state(ride), .low = ride.low(), .sock = ride.robot.state == Robot::jams};
        const Vec2 lid = paint_robot(c, at, size, ride.robot.heading, run.t, look);
        if (ride.fip.aboard) paint_rider(c, run, lid, size);
    });
    if (!ride.fip.aboard) {
        const double fell = stage_y(ride.fip.fell_to.y);
        things.add(ride.fip.hop > 0 ? std::max(fell, at.y + 0.3) : fell, [&c, &run, at, size] { paint_fallen(c, run, at - Vec2{0, 10 * size}); });
    }
    if (!ride.rival) return;
    const Robot& rival = *ride.rival;
    const Vec2 there = on_stage(rival.at);
    things.add(there.y, [&c, &run, &rival, there] {
        RobotLook look = RIVAL_LOOK;
        look.state = rival.state == Robot::waits ? Robot::docks : rival.state;
        const Vec2 lid = paint_robot(c, there, scale_at(there.y), rival.heading, run.t, look);
        cel_disc(c, lid - Vec2{0, 2}, 4, PALETTE.mint_deep, 1.2);
    });
}

// Why it stands still.
static void paint_flat_battery(Ctx& c, const RideRun& run, Vec2 at, int side) {
    const auto kept = c.scoped_save();
    c.translate(at.x + 34.0 * side, at.y - 8);
    draw_empty_speech_bubble(c, {side > 0 ? 9.0 : -61.0, -14, 52, 28}, {0, 0});
    c.translate(side > 0 ? 17.0 : -53.0, 0);
    c.scale(0.7);
    paint_battery(c, run.ride, run.t, 54);
}

void paint_robots_word(Ctx& c, const RideRun& run) {
    const Robot& robot = run.ride.robot;
    const std::string_view word = robot.state == Robot::jams ? "whirr!" : robot.state == Robot::docks ? "home?" : robot.state == Robot::at_edge ? "beep!" : "";
    const Vec2 at = seen_at(run.ride);
    const int side = at.x > 200 ? -1 : 1;  // above it sits the Fip
    if (run.ride.over && run.ride.battery <= 0 && run.ride.fip.aboard) return paint_flat_battery(c, run, at, side);
    if (word.empty() || robot.state_t > 1.2 || run.phase != Run::Phase::play) return;
    draw_speech_bubble(c, at + Vec2{34.0 * side, run.ride.fip.aboard ? -8.0 : 4.0}, word, {.size = std::min(1.0, 0.6 + 4 * robot.state_t), .side = side});
}

}  // namespace tuft::hoover
