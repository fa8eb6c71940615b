// A log that only keeps its newest entries. Programs that drive the game read such logs to find out what
// happened recently.
#pragma once
#include <cstddef>
#include <deque>

namespace tuft {

template <class T, size_t Capacity>
class RecentEntries {
public:
    // Adds the newest entry, and drops the oldest one if there are more than `Capacity`.
    void add(T entry) {
        entries_.push_back(std::move(entry));
        if (entries_.size() > Capacity) entries_.pop_front();
    }
    size_t size() const { return entries_.size(); }
    // Iterates from the oldest entry to the newest.
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    const T& back() const { return entries_.back(); }  // the newest entry

private:
    std::deque<T> entries_;
};

}  // namespace tuft
