// A Fip that acts: it walks where it is sent, hops, and holds a pose for a while. What it does is a Task, put together from those below; a new one
// ends the old one, wherever that has got to, and goes on from there.
//
//     Task greet(FipActor& fip) {
//         co_await fip.walk({270, 600});
//         fip.now.happy = true;
//         co_await fip.hop(fip.at(), 30, 0.38, FipPose::hop);
//     }
//     fip.act(greet(fip));
#pragma once
#include <functional>

#include "base/timeline.h"
#include "figures/fip_figure.h"

namespace tuft {

class FipActor {
public:
    FipOptions options{.pose = FipPose::sit};       // how it stands: its look and place may be changed at any time
    FipFigure figure;
    bool task_controls_height = false;              // its task moves now.height; otherwise it falls to the floor, also when a new task takes over
    std::function<double(double y)> scale_at = {};  // how large it is there, if that changes
    std::function<void(Vec2 at)> on_landed = {};    // after a hop

    Vec2 at() const { return {options.x, options.y}; }
    void put(Vec2 at);

    // Ends what it did. A pose goes on until something else is asked for.
    void start(Task task);
    void stop_and_pose(FipPose pose, int dir = 0);  // dir 0: as it faces

    // ---- what tasks are made of
    // Goes straight there and sits down. 38 of its own units a second: a stroll.
    Task walk(Vec2 to, FipPose gait = FipPose::walk);
    // Crouches, flies there `height` above the straight line, and lands.
    Task hop(Vec2 to, double height, double secs = 0.42, FipPose air = FipPose::leap);
    Task hold_pose(FipPose pose, double secs);
    Task turn_to(int dir);

    void step(double dt);
    void draw(Ctx& c) { figure.draw(c); }

private:
    Timeline timeline_;
    Timeline::Ticket acting_ = 0;
};

}  // namespace tuft
