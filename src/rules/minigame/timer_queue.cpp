#include "rules/minigame/timer_queue.h"

#include <algorithm>

namespace tuft {

void TimerQueue::add(double time, std::function<void()> callback) { timers_.push_back({time, std::move(callback)}); }
void TimerQueue::clear() { timers_.clear(); }

void TimerQueue::run_due(double now) {
    while (!timers_.empty()) {
        const auto next = std::ranges::min_element(timers_, {}, &Timer::due);
        if (next->due > now) return;
        const auto callback = std::move(next->callback);  // removed before the call, which may change the queue
        timers_.erase(next);
        callback();
    }
}

}  // namespace tuft
