#include "base/timeline.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace tuft {

// Actions that are due within this many seconds happen at once, because frame times don't add up exactly.
static constexpr double TOLERANCE = 1e-9;

// ---- Tasks

bool Task::step(double dt) { return done() || step(handle_, dt); }

double Task::seconds_until_due() const {
    if (!handle_) return 0;
    Handle innermost = handle_;
    for (Handle awaited = handle_; awaited && !awaited.done(); awaited = awaited.promise().awaited) innermost = awaited;
    return std::max(0.0, innermost.promise().wait_seconds);
}

bool Task::step(Handle handle, double dt) {
    promise_type& task = handle.promise();
    if (task.awaited) {
        const bool has_ended = step(task.awaited, dt);
        if (!has_ended) return false;
        task.awaited = {};
        dt = 0;  // the awaited task has used up this frame
    }
    while (!handle.done()) {
        if (task.wait_seconds > dt + TOLERANCE) {
            task.wait_seconds -= dt;
            return false;
        }
        const double rest_of_frame = dt - std::max(0.0, task.wait_seconds);
        task.frame_dt = dt;
        task.wait_seconds = -1;
        handle.resume();
        if (handle.done()) return true;

        if (task.awaited) {
            const bool has_ended = step(task.awaited, 0);
            if (!has_ended) return false;
            task.awaited = {};
            task.wait_seconds = 0;
            dt = 0;
            continue;
        }
        const bool waits_for_next_frame = task.wait_seconds <= 0;
        if (waits_for_next_frame) return false;
        // The rest of the frame counts towards the next pause. Otherwise many short pauses would take too long.
        dt = rest_of_frame;
    }
    return true;
}

// ---- Easing functions

namespace ease {
double linear(double t) { return t; }
double out_quad(double t) { return t * (2 - t); }
double in_out_sine(double t) { return (1 - std::cos(std::numbers::pi * t)) / 2; }
double out_sine(double t) { return std::sin(std::numbers::pi * t / 2); }
double out_back(double t) {
    constexpr double OVERSHOOT = 1.70158;  // makes the highest value 1.1
    t -= 1;
    return t * t * ((OVERSHOOT + 1) * t + OVERSHOOT) + 1;
}
}  // namespace ease

// ---- Timeline

struct Timeline::Action {
    Ticket ticket;
    std::unique_ptr<Task> task;  // null for a timer or a tween, which use the fields below

    double elapsed = 0, duration = 0;  // seconds
    Ease ease = nullptr;
    std::function<void(double)> set;  // empty for a timer
    std::function<void()> done;

    // Lets dt seconds pass, and returns whether the action has ended. The caller then has to call `done`.
    bool step(double dt) {
        if (task) return task->step(dt);
        elapsed += dt;
        const bool has_ended = elapsed >= duration - TOLERANCE;
        if (set) set(has_ended ? 1.0 : ease(elapsed / duration));
        return has_ended;
    }

    double seconds_until_due() const {
        if (task) return task->seconds_until_due();
        if (set) return 0;
        return std::max(0.0, duration - elapsed);
    }
};

Timeline::Timeline() : is_alive_(std::make_shared<bool>(true)) {}
Timeline::~Timeline() { *is_alive_ = false; }

Timeline::Ticket Timeline::after(double seconds, std::function<void()> then) {
    return tween(seconds, {}, ease::linear, std::move(then));
}

Timeline::Ticket Timeline::tween(double seconds, std::function<void(double)> set, Ease ease,
                                 std::function<void()> done) {
    auto action = std::make_shared<Action>();
    action->ticket = ++last_ticket_;
    action->duration = std::max(0.0, seconds);
    action->ease = ease;
    action->set = std::move(set);
    action->done = std::move(done);
    actions_.push_back(std::move(action));
    return last_ticket_;
}

Timeline::Ticket Timeline::start(Task task) {
    auto action = std::make_shared<Action>();
    action->ticket = ++last_ticket_;
    action->task = std::make_unique<Task>(std::move(task));
    actions_.push_back(std::move(action));
    return last_ticket_;
}

void Timeline::cancel(Ticket ticket) {
    std::erase_if(actions_, [&](const auto& action) { return action->ticket == ticket; });
}

bool Timeline::busy() const { return !actions_.empty(); }

bool Timeline::has(const std::shared_ptr<Action>& action) const {
    return std::ranges::find(actions_, action) != actions_.end();
}

double Timeline::seconds_until_due() const {
    double shortest = std::numeric_limits<double>::infinity();
    for (const auto& action : actions_) shortest = std::min(shortest, action->seconds_until_due());
    return shortest;
}

bool Timeline::step(double dt) {
    // Any call may add or cancel actions, or destroy this Timeline. So work on copies, and check after each call.
    const auto is_alive = is_alive_;
    const auto actions = actions_;
    for (const auto& action : actions) {
        if (!has(action)) continue;
        const bool has_ended = action->step(dt);
        if (!*is_alive) return false;
        if (!has_ended || !has(action)) continue;
        std::erase(actions_, action);
        if (action->done) action->done();
        if (!*is_alive) return false;
    }
    return true;
}

}  // namespace tuft
