// A vector with a fixed capacity. It allocates no memory, so it can be part of a constexpr table. Too many entries are
// a compile error there, and end the program elsewhere.
//
//     struct Level {
//         StaticVector<Cue> cues;
//     };
//     inline constexpr Level LEVELS[] = {{{Cue::hold, Cue::zig}}, {{Cue::dog}}};
#pragma once
#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <span>

namespace tuft {

template <class T, size_t Capacity = 8>
class StaticVector {
public:
    constexpr StaticVector() = default;
    constexpr StaticVector(std::initializer_list<T> entries)
        : StaticVector(std::span(entries.begin(), entries.size())) {}
    // Aborts if there are more entries than `Capacity`. In a constexpr table, that is a compiler error.
    constexpr explicit StaticVector(std::span<const T> entries) : size_(entries.size()) {
        if (entries.size() > Capacity) std::abort();
        std::ranges::copy(entries, entries_);
    }

    constexpr const T* begin() const { return entries_; }
    constexpr const T* end() const { return entries_ + size_; }
    constexpr size_t size() const { return size_; }
    constexpr bool empty() const { return size_ == 0; }
    constexpr const T& operator[](size_t i) const { return entries_[i]; }
    constexpr const T& back() const { return entries_[size_ - 1]; }

private:
    T entries_[Capacity] = {};
    size_t size_ = 0;
};

}  // namespace tuft
