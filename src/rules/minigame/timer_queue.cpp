#include "rules/minigame/timer_queue.h"

#include <algorithm>

namespace tuft {

void TimerQueue::add(double time, std::function<void()> then) { waiting_.push_back({time, std::move(then)}); }
void TimerQueue::clear() { waiting_.clear(); }

void TimerQueue::run_due(double now) {
    while (!waiting_.empty()) {
        const auto next = std::min_element(waiting_.begin(), waiting_.end(), [](const Waiting& a, const Waiting& b) { return a.due < b.due; });
        if (next->due > now) return;
        const auto then = std::move(next->then);  // what runs may add to the queue, or clear it
        waiting_.erase(next);
        then();
    }
}

}  // namespace tuft
