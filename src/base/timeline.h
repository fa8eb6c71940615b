// Things that go on over several frames: timers, tweens and long actions. Each belongs to a Timeline, and the owner of the Timeline moves it;
// when the owner goes, they end.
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

// A long action. It stands still until a Timeline starts it, or another Task awaits it.
class [[nodiscard]] Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;
    struct promise_type {
        double wait = 0;            // seconds still to wait
        double dt = 0;              // the frame's time, for next_frame
        Handle inner;               // the task that this one awaits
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
    // Moves on by dt seconds: up to the next wait that outlasts them. Answers whether it has ended.
    bool step(double dt);
    // How long it still waits where it stands.
    double seconds_until_due() const;

    // co_await another_task(): goes on when that one has ended.
    bool await_ready() const { return done(); }
    void await_suspend(Handle outer) { outer.promise().inner = handle_; }
    void await_resume() const {}

private:
    static bool step(Handle handle, double dt);
    Handle handle_;
};

// co_await seconds(0.5);
struct seconds {
    double length;
    explicit seconds(double s) : length(s) {}
    bool await_ready() const { return false; }
    void await_suspend(Task::Handle task) const { task.promise().wait = length; }
    void await_resume() const {}
};

// double dt = co_await next_frame();
struct next_frame {
    bool await_ready() const { return false; }
    void await_suspend(Task::Handle task) {
        handle = task;
        task.promise().wait = 0;
    }
    double await_resume() const { return handle.promise().dt; }
    Task::Handle handle;
};

using Ease = double (*)(double);
namespace ease {
double linear(double t);
double out_quad(double t);
double in_out_sine(double t);
double out_sine(double t);
double out_back(double t);  // goes a little beyond the end and comes back
}  // namespace ease

class Timeline {
public:
    using Ticket = uint32_t;  // for cancel; never 0

    // Runs `then` once, so many seconds of frame time from now.
    Ticket after(double seconds, std::function<void()> then);
    // Calls `set` with 0..1 in every frame for so many seconds, last with exactly 1, and then `done`.
    Ticket tween(double seconds, std::function<void(double)> set, Ease ease = ease::linear, std::function<void()> done = {});
    Ticket start(Task task);
    // Forgets it without its last call. Unknown or ended tickets are fine, also from inside a running step.
    void cancel(Ticket ticket);
    bool busy() const;
    // For how many seconds nothing would happen: 0 while a tween runs, endless while nothing is to come.
    double idle_seconds() const;

    // Moves everything on by dt seconds, in the order in which it was added; what is added meanwhile begins with the next step.
    // Answers false when a step led to the end of this Timeline itself: its owner must then not be touched any more.
    bool step(double dt);

    Timeline();
    ~Timeline();
    Timeline(const Timeline&) = delete;
    Timeline& operator=(const Timeline&) = delete;

private:
    struct Item;
    std::vector<std::shared_ptr<Item>> items_;
    Ticket last_ = 0;
    std::shared_ptr<bool> alive_;
};

}  // namespace tuft
