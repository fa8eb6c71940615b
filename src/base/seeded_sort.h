// A stable sort for comparisons that draw random numbers: it asks in one fixed order, so the same seed gives the same list everywhere.
// Everything else is sorted with std::stable_sort.
#pragma once
#include <algorithm>
#include <utility>
#include <vector>

namespace tuft {

// compare(b, a) is asked for b, which stands after a; below zero puts b first.
template <class T, class Compare>
void seeded_sort(std::vector<T>& list, Compare&& compare) {
    const size_t n = list.size();
    std::vector<T> merged;
    merged.reserve(n);
    for (size_t run = 1; run < n; run *= 2) {
        merged.clear();
        for (size_t low = 0; low < n; low += 2 * run) {
            size_t left = low, right = std::min(low + run, n);
            const size_t left_end = right, right_end = std::min(right + run, n);
            while (left < left_end && right < right_end) merged.push_back(std::move(list[compare(list[right], list[left]) < 0 ? right++ : left++]));
            while (left < left_end) merged.push_back(std::move(list[left++]));
            while (right < right_end) merged.push_back(std::move(list[right++]));
        }
        list.swap(merged);
    }
}

}  // namespace tuft
