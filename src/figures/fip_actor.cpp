#include "figures/fip_actor.h"

#include "rules/motion.h"

namespace tuft {

void FipActor::put(Vec2 at) {
    options.x = at.x;
    options.y = at.y;
    if (scale_at) options.scale = scale_at(at.y);
}

void FipActor::start(Task task) {
    stop_and_pose(options.pose);
    current_task_ = timeline_.start(std::move(task));
}

void FipActor::stop_and_pose(FipPose pose, int dir) {
    timeline_.cancel(current_task_);
    current_task_ = 0;
    task_controls_height = false;
    options.squash = 0;
    options.pose_progress = {};
    options.pose = pose;
    if (dir != 0) options.dir = dir < 0 ? -1 : 1;
}

Task FipActor::turn_to(int dir) {
    if (options.dir == dir) co_return;
    options.dir = dir;
    co_await seconds(FIP_TURN_SECONDS);
}

Task FipActor::hold_pose(FipPose pose, double duration) {
    options.pose = pose;
    co_await seconds(duration);
}

Task FipActor::walk(Vec2 to, FipPose gait) {
    constexpr double SPEED = 38;                  // in units a second at scale 1
    constexpr double SPEED_WHILE_TURNING = 0.55;  // factor for SPEED
    constexpr double ARRIVAL_DISTANCE = 1.5;
    constexpr double MIN_DX_TO_TURN = 3;          // the Fip doesn't turn around for a smaller horizontal distance
    double turning_seconds_left = 0;              // seconds until the Fip has turned around; negative after that
    while (distance(at(), to) > ARRIVAL_DISTANCE) {
        const double dt = co_await next_frame();
        const Vec2 way = to - at();
        const int dir = way.x < 0 ? -1 : 1;
        if (std::abs(way.x) > MIN_DX_TO_TURN && dir != options.dir) {
            options.dir = dir;
            turning_seconds_left = FIP_TURN_SECONDS;
        }
        turning_seconds_left -= dt;
        options.pose = gait;
        const double step = SPEED * options.scale * dt * (turning_seconds_left > 0 ? SPEED_WHILE_TURNING : 1);
        const bool arrives = way.length() <= step;
        put(arrives ? to : at() + way * (step / way.length()));
    }
    options.pose = FipPose::sit;
    figure.squash(0.22);
}

// Returns the value of FipOptions::squash for a Fip in the air. The Fip is stretched as it takes off, and again a
// little before it lands. `progress` goes from 0 at the take-off to 1 at the landing.
static double squash_in_air(double progress) {
    constexpr double TAKEOFF_END = 0.32, LANDING_START = 0.7;
    const double takeoff_squash = lerp(-0.6, 0, std::min(1.0, progress / TAKEOFF_END));
    const double landing_stretch =
        progress > LANDING_START ? 0.18 * std::sin(PI * (progress - LANDING_START) / 0.3) : 0;
    return takeoff_squash - landing_stretch;
}

Task FipActor::hop(Vec2 to, double height, double seconds_in_air, FipPose air_pose) {
    const Vec2 from = at();
    options.pose = FipPose::crouch;
    for (double t = 0; t < HOP_CROUCH_SECONDS; t += co_await next_frame())
        options.squash = 0.75 * smoothstep(t / HOP_CROUCH_SECONDS);

    task_controls_height = true;
    for (double t = 0; t < seconds_in_air; t += co_await next_frame()) {
        const double progress = t / seconds_in_air;
        const bool tucks_legs = air_pose == FipPose::leap && progress > 0.5;
        options.pose = tucks_legs ? FipPose::tuck : air_pose;
        if (air_pose == FipPose::pounce) options.pose_progress = progress;
        put(from + (to - from) * progress);
        options.height = height * std::sin(PI * progress);
        options.squash = squash_in_air(progress);
    }

    task_controls_height = false;
    put(to);
    options.height = options.squash = 0;
    options.pose_progress = {};
    options.pose = FipPose::sit;
    figure.squash(0.62);
    if (on_landed) on_landed(to);
}

void FipActor::step(double dt) {
    timeline_.step(dt);
    if (!task_controls_height) {
        constexpr double FALL_SPEED = 150;  // how fast the Fip sinks, in units a second at scale 1
        const double max_fall = FALL_SPEED * options.scale * dt;
        options.height -= std::clamp(options.height, -max_fall, max_fall);
    }
    figure.update(options, dt);
}

}  // namespace tuft
