#include "figures/fip_actor.h"

#include "rules/motion.h"

namespace tuft {

void FipActor::put(Vec2 at) {
    now.x = at.x, now.y = at.y;
    if (scale_at) now.scale = scale_at(at.y);
}

void FipActor::act(Task task) {
    hold(now.pose);
    acting_ = timeline_.start(std::move(task));
}

void FipActor::hold(FipPose pose, int dir) {
    timeline_.cancel(acting_);
    acting_ = 0;
    aloft = false;
    now.squash = 0;
    now.pose_progress = {};
    now.pose = pose;
    if (dir) now.dir = dir < 0 ? -1 : 1;
}

Task FipActor::face(int dir) {
    if (now.dir == dir) co_return;
    now.dir = dir;
    co_await seconds(FIP_TURN_SECONDS);
}

Task FipActor::show(FipPose pose, double secs) {
    now.pose = pose;
    co_await seconds(secs);
}

Task FipActor::walk(Vec2 to, FipPose gait) {
    constexpr double PACE = 38, CLOSE = 1.5, STEEP = 3, WHILE_TURNING = 0.55;
    double turning = 0;
    while (distance(at(), to) > CLOSE) {
        const double dt = co_await next_frame();
        const Vec2 way = to - at();
        const int dir = way.x < 0 ? -1 : 1;
        if (std::abs(way.x) > STEEP && dir != now.dir) now.dir = dir, turning = FIP_TURN_SECONDS;
        turning -= dt;
        now.pose = gait;
        const double step = PACE * now.scale * dt * (turning > 0 ? WHILE_TURNING : 1);
        put(way.length() <= step ? to : at() + way * (step / way.length()));
    }
    now.pose = FipPose::sit;
    figure.squash(0.22);
}

Task FipActor::hop(Vec2 to, double height, double secs, FipPose air) {
    const Vec2 from = at();
    now.pose = FipPose::crouch;
    for (double t = 0; t < HOP_CROUCH_SECONDS; t += co_await next_frame())
        now.squash = 0.75 * smoothstep(t / HOP_CROUCH_SECONDS);
    aloft = true;
    for (double t = 0; t < secs; t += co_await next_frame()) {
        const double u = t / secs;
        now.pose = air == FipPose::leap && u > 0.5 ? FipPose::tuck : air;
        if (air == FipPose::pounce) now.pose_progress = u;
        put(from + (to - from) * u);
        now.height = height * std::sin(PI * u);
        now.squash = lerp(-0.6, 0, std::min(1.0, u / 0.32)) - (u > 0.7 ? 0.18 * std::sin(PI * (u - 0.7) / 0.3) : 0);
    }
    aloft = false;
    put(to);
    now.height = now.squash = 0;
    now.pose_progress = {};
    now.pose = FipPose::sit;
    figure.squash(0.62);
    if (landed) landed(to);
}

void FipActor::step(double dt) {
    timeline_.step(dt);
    constexpr double FALL = 150;  // its own units a second
    if (!aloft) now.height -= std::clamp(now.height, -FALL * now.scale * dt, FALL * now.scale * dt);
    figure.update(now, dt);
}

}  // namespace tuft
