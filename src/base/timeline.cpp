#include "base/timeline.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace tuft {

bool Task::step(double dt) { return done() || step(handle_, dt); }

double Task::seconds_until_due() const {
    Handle at = handle_;
    while (at && at.promise().inner && !at.promise().inner.done()) at = at.promise().inner;
    return at ? std::max(0.0, at.promise().wait) : 0;
}

bool Task::step(Handle handle, double dt) {
    auto& me = handle.promise();
    if (me.inner) {
        if (!step(me.inner, dt)) return false;
        me.inner = {};
        dt = 0;
    }
    // What is left of the frame after a pause counts for the next one, so that long chains keep time.
    while (!handle.done()) {
        if (me.wait > dt + 1e-9) {
            me.wait -= dt;
            return false;
        }
        const double left = dt - std::max(0.0, me.wait);
        me.dt = dt;
        me.wait = -1;
        handle.resume();
        if (handle.done()) break;
        if (me.inner) {
            if (!step(me.inner, 0)) return false;
            me.inner = {};
            dt = 0;
            me.wait = 0;
            continue;
        }
        if (me.wait <= 0) return false;  // next_frame: one step a frame
        dt = left;
    }
    return true;
}

namespace ease {
double linear(double t) { return t; }
double out_quad(double t) { return t * (2 - t); }
double in_out_sine(double t) { return (1 - std::cos(std::numbers::pi * t)) / 2; }
double out_sine(double t) { return std::sin(std::numbers::pi * t / 2); }
double out_back(double t) {
    constexpr double OVER = 1.70158;
    t -= 1;
    return t * t * ((OVER + 1) * t + OVER) + 1;
}
}  // namespace ease

struct Timeline::Item {
    Ticket ticket;
    double passed = 0, seconds = 0;
    Ease ease = nullptr;
    std::function<void(double)> set;
    std::function<void()> done;
    std::unique_ptr<Task> task;
};

Timeline::Timeline() : alive_(std::make_shared<bool>(true)) {}
Timeline::~Timeline() { *alive_ = false; }

Timeline::Ticket Timeline::after(double seconds, std::function<void()> then) { return tween(seconds, {}, ease::linear, std::move(then)); }

Timeline::Ticket Timeline::tween(double seconds, std::function<void(double)> set, Ease ease, std::function<void()> done) {
    items_.push_back(std::make_shared<Item>(Item{++last_, 0, std::max(0.0, seconds), ease, std::move(set), std::move(done), nullptr}));
    return last_;
}

Timeline::Ticket Timeline::start(Task task) {
    items_.push_back(std::make_shared<Item>(Item{++last_, 0, 0, nullptr, {}, {}, std::make_unique<Task>(std::move(task))}));
    return last_;
}

void Timeline::cancel(Ticket ticket) {
    std::erase_if(items_, [&](const auto& item) { return item->ticket == ticket; });
}

bool Timeline::busy() const { return !items_.empty(); }

double Timeline::idle_seconds() const {
    double least = std::numeric_limits<double>::infinity();
    for (const auto& item : items_)
        least = std::min(least, item->task ? item->task->seconds_until_due() : item->set ? 0 : std::max(0.0, item->seconds - item->passed));
    return least;
}

bool Timeline::step(double dt) {
    const auto alive = alive_;
    // A copy: a step may add to the list, cancel others or end the owner.
    const auto now = items_;
    for (const auto& item : now) {
        if (std::find(items_.begin(), items_.end(), item) == items_.end()) continue;
        bool over;
        if (item->task) {
            over = item->task->step(dt);
        } else {
            item->passed += dt;
            over = item->passed >= item->seconds - 1e-9;
            if (item->set) item->set(over ? 1.0 : item->ease(item->passed / item->seconds));
        }
        if (!*alive) return false;
        if (!over || std::find(items_.begin(), items_.end(), item) == items_.end()) continue;
        std::erase(items_, item);
        if (item->done) item->done();
        if (!*alive) return false;
    }
    return true;
}

}  // namespace tuft
