// The last `Most` entries of what happens again and again, the newest last: short records for an outside driver.
#pragma once
#include <cstddef>
#include <deque>

namespace tuft {

template <class T, size_t Most>
class RecentEntries {
public:
    void add(T entry) {
        entries_.push_back(std::move(entry));
        if (entries_.size() > Most) entries_.pop_front();
    }
    size_t size() const { return entries_.size(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    const T& back() const { return entries_.back(); }

private:
    std::deque<T> entries_;
};

}  // namespace tuft
