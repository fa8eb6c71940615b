// Things that happen later, on a clock that its owner moves. They go when the queue goes.
#pragma once
#include <functional>
#include <vector>

namespace tuft {

class TimerQueue {
public:
    void add(double time, std::function<void()> then);
    // Runs all that is due by now, the earliest first and equal ones in their order; also what is added meanwhile, once it is due.
    void run_due(double now);
    void clear();
    bool empty() const { return waiting_.empty(); }

private:
    struct Waiting {
        double due;
        std::function<void()> then;
    };
    std::vector<Waiting> waiting_;
};

}  // namespace tuft
