// A Fip that carries out tasks: for example, it walks to a point, hops, and holds a pose for a while. A task is a
// coroutine that awaits functions of FipActor, such as `walk`. A new task replaces the current one at once. The Fip
// begins the new task where it is.
//
//     Task greet(FipActor& fip) {
//         co_await fip.walk({270, 600});
//         fip.options.happy = true;
//         co_await fip.hop(fip.at(), 30, 0.38, FipPose::hop);
//     }
//     fip.start(greet(fip));
#pragma once
#include <functional>

#include "base/timeline.h"
#include "figures/fip_figure.h"

namespace tuft {

class FipActor {
public:
    FipOptions options{.pose = FipPose::sit};  // how the Fip is drawn; may be changed at any time
    FipFigure figure;
    // Whether the current task sets options.height. If not, the Fip sinks to the floor, for example when a new task has
    // interrupted a hop.
    bool task_controls_height = false;
    std::function<double(double y)> scale_at = {};   // the Fip's scale at this y; if empty, its scale never changes
    std::function<void(Vec2 at)> on_landed = {};     // called at the end of each hop

    Vec2 at() const { return {options.x, options.y}; }
    // Moves the Fip to a point at once, and sets its scale if there is a scale_at.
    void put(Vec2 at);

    // Replaces the current task. The Fip keeps its pose until the new task changes it.
    void start(Task task);
    // Cancels the current task and sets the pose. dir is −1 for left, 1 for right, and 0 to keep the current direction.
    void stop_and_pose(FipPose pose, int dir = 0);

    // ---- the steps of a task

    // Walks straight to a point, and sits down there. The speed is 38 units a second if the Fip's scale is 1. `gait` is
    // the pose in which the Fip walks.
    Task walk(Vec2 to, FipPose gait = FipPose::walk);
    // Crouches, jumps to a point and sits down there. In the middle of the jump, the Fip is `height` above the straight
    // line to that point.
    Task hop(Vec2 to, double height, double seconds_in_air = 0.42, FipPose air_pose = FipPose::leap);
    // Takes a pose, and waits for `duration` seconds. The Fip keeps the pose until a later step changes it.
    Task hold_pose(FipPose pose, double duration);
    // Turns to the left (−1) or to the right (1), and waits until the turn is over.
    Task turn_to(int dir);

    // Continues the task and updates the figure. Call this once in each frame, with the seconds since the last one.
    void step(double dt);
    void draw(Ctx& c) { figure.draw(c); }

private:
    Timeline timeline_;
    Timeline::Ticket current_task_ = 0;
};

}  // namespace tuft
