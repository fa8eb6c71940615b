// Actions that take several frames: timers, tweens and tasks. They belong to a Timeline, whose owner calls `step` in
// each frame. When the Timeline is destroyed, its actions are cancelled.
//
//     Task greet(Fip& fip) {
//         fip.sit();
//         co_await seconds(0.8);
//         while (fip.turning()) co_await next_frame();
//         fip.meow();
//     }
//     timeline.start(greet(fip));
#pragma once
#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace tuft {

// A function that can wait (a coroutine). Calling the function only creates the task. Its code runs once a Timeline
// starts the task, or another task awaits it.
class [[nodiscard]] Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;
    // The compiler needs this type and its functions for every coroutine that returns a Task.
    struct promise_type {
        double wait_seconds = 0;  // time until the task continues; if 0 or less, it continues in the next frame
        double frame_dt = 0;      // length of the current frame in seconds, which `next_frame` returns
        Handle awaited;           // the task that this one waits for, or null
        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { std::terminate(); }
    };

    explicit Task(Handle handle) : handle_(handle) {}
    Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Task& operator=(Task&& other) noexcept {
        if (this != &other) {
            if (handle_) handle_.destroy();
            handle_ = std::exchange(other.handle_, {});
        }
        return *this;
    }
    ~Task() {
        if (handle_) handle_.destroy();
    }

    bool done() const { return !handle_ || handle_.done(); }
    // Lets dt seconds pass, and runs the task until it waits for a later frame. Returns whether the task has ended.
    bool step(double dt);
    // Returns the seconds until the task continues, or 0 if it continues in the next frame.
    double seconds_until_due() const;

    // await_ready, await_suspend and await_resume make `co_await another_task()` wait until that task has ended.
    bool await_ready() const { return done(); }
    void await_suspend(Handle waiting) { waiting.promise().awaited = handle_; }
    void await_resume() const {}

private:
    static bool step(Handle handle, double dt);
    Handle handle_;
};

// Pauses a task: co_await seconds(0.5);
struct seconds {
    double length;
    explicit seconds(double s) : length(s) {}
    bool await_ready() const { return false; }
    void await_suspend(Task::Handle task) const { task.promise().wait_seconds = length; }
    void await_resume() const {}
};

// Pauses a task until the next frame, and returns the length of that frame in seconds:
//     const double dt = co_await next_frame();
struct next_frame {
    bool await_ready() const { return false; }
    void await_suspend(Task::Handle task) {
        handle = task;
        task.promise().wait_seconds = 0;
    }
    double await_resume() const { return handle.promise().frame_dt; }
    Task::Handle handle;
};

// Easing functions change the speed of a tween during its course. They take the share of the tween's time that has
// passed, from 0 to 1, and return the tween's progress. "In" means a slow start, and "out" a slow end.
using Ease = double (*)(double);
namespace ease {
double linear(double t);
double out_quad(double t);
double in_out_sine(double t);
double out_sine(double t);
double out_back(double t);  // rises to 1.1, and then returns to 1
}  // namespace ease

class Timeline {
public:
    using Ticket = uint32_t;  // identifies an action, for `cancel`; never 0

    // Calls `then` once, after a delay.
    Ticket after(double seconds, std::function<void()> then);
    // Calls `set` in every frame with the eased progress, and at the end with exactly 1. Then calls `done`.
    Ticket tween(double seconds, std::function<void(double)> set, Ease ease = ease::linear,
                 std::function<void()> done = {});
    Ticket start(Task task);
    // Stops an action. Its `then` or `done` isn't called. Does nothing if the action has ended.
    // Actions may cancel each other and themselves.
    void cancel(Ticket ticket);
    bool busy() const;  // whether there are any actions
    // Returns the seconds until an action has something to do: 0 while a tween runs, infinity without any actions.
    double seconds_until_due() const;

    // Lets dt seconds pass for all actions, in the order in which they were added. Actions that are added meanwhile
    // begin with the next step. Returns false if an action has destroyed this Timeline: its owner may be gone as well,
    // so the caller must return without touching either.
    bool step(double dt);

    Timeline();
    ~Timeline();
    Timeline(const Timeline&) = delete;
    Timeline& operator=(const Timeline&) = delete;

private:
    struct Action;
    bool has(const std::shared_ptr<Action>& action) const;

    std::vector<std::shared_ptr<Action>> actions_;
    Ticket last_ticket_ = 0;
    // Points to false once this Timeline is destroyed. An action that `step` runs may destroy the Timeline, so `step`
    // keeps a copy of this pointer, and checks the value after each action.
    std::shared_ptr<bool> is_alive_;
};

}  // namespace tuft
