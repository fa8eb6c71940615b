#include "figures/fip_actor.h"

#include "rules/motion.h"

namespace tuft {

void FipActor::put(Vec2 at) {
    options.x = at.x, options.y = at.y;
    if (scale_at) options.scale = scale_at(at.y);
}

void FipActor::start(Task task) {
    stop_and_pose(options.pose);
    acting_ = timeline_.start(std::move(task));
}

void FipActor::stop_and_pose(FipPose pose, int dir) {
    timeline_.cancel(acting_);
    acting_ = 0;
    task_controls_height = false;
    options.squash = 0;
    options.pose_progress = {};
    options.pose = pose;
    if (dir) options.dir = dir < 0 ? -1 : 1;
}

Task FipActor::turn_to(int dir) {
    if (options.dir == dir) co_return;
    options.dir = dir;
    co_await seconds(FIP_TURN_SECONDS);
}

Task FipActor::hold_pose(FipPose pose, double secs) {
    options.pose = pose;
    co_await seconds(secs);
}

Task FipActor::walk(Vec2 to, FipPose gait) {
    constexpr double PACE = 38, CLOSE = 1.5, STEEP = 3, WHILE_TURNING = 0.55;
    double turning = 0;
    while (distance(at(), to) > CLOSE) {
        const double dt = co_await next_frame();
        const Vec2 way = to - at();
        const int dir = way.x < 0 ? -1 : 1;
        if (std::abs(way.x) > STEEP && dir != options.dir) options.dir = dir, turning = FIP_TURN_SECONDS;
        turning -= dt;
        options.pose = gait;
        const double step = PACE * options.scale * dt * (turning > 0 ? WHILE_TURNING : 1);
        put(way.length() <= step ? to : at() + way * (step / way.length()));
    }
    options.pose = FipPose::sit;
    figure.squash(0.22);
}

Task FipActor::hop(Vec2 to, double height, double secs, FipPose air) {
    const Vec2 from = at();
    options.pose = FipPose::crouch;
    for (double t = 0; t < HOP_CROUCH_SECONDS; t += co_await next_frame())
        options.squash = 0.75 * smoothstep(t / HOP_CROUCH_SECONDS);
    task_controls_height = true;
    for (double t = 0; t < secs; t += co_await next_frame()) {
        const double u = t / secs;
        options.pose = air == FipPose::leap && u > 0.5 ? FipPose::tuck : air;
        if (air == FipPose::pounce) options.pose_progress = u;
        put(from + (to - from) * u);
        options.height = height * std::sin(PI * u);
        options.squash = lerp(-0.6, 0, std::min(1.0, u / 0.32)) - (u > 0.7 ? 0.18 * std::sin(PI * (u - 0.7) / 0.3) : 0);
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
    constexpr double FALL = 150;  // its own units a second
    if (!task_controls_height) options.height -= std::clamp(options.height, -FALL * options.scale * dt, FALL * options.scale * dt);
    figure.update(options, dt);
}

}  // namespace tuft
