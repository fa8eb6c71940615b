// Callbacks that run at a later time, on a clock that the owner of the queue keeps.
#pragma once
#include <functional>
#include <vector>

namespace tuft {

class TimerQueue {
public:
    // Adds a callback that runs when the owner's clock reaches `time`.
    void add(double time, std::function<void()> callback);
    // Runs all callbacks that are due at `now`, the earliest first. Those with equal times run in the order in which
    // they were added. A callback may clear the queue, or add others, which also run now if they are due.
    void run_due(double now);
    // Drops all callbacks without running them.
    void clear();

private:
    struct Timer {
        double due;
        std::function<void()> callback;
    };
    std::vector<Timer> timers_;  // in the order in which they were added
};

}  // namespace tuft
