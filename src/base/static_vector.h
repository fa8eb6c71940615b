// A short list in a table: of up to MOST entries, and there without being made when the game starts.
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

template <class T, size_t MOST = 8>
class StaticVector {
public:
    constexpr StaticVector() = default;
    constexpr StaticVector(std::initializer_list<T> all) : StaticVector(std::span(all.begin(), all.size())) {}
    constexpr explicit StaticVector(std::span<const T> all) : size_(all.size()) {
        if (all.size() > MOST) std::abort();  // in a table: it doesn't compile
        std::ranges::copy(all, entries_);
    }

    constexpr const T* begin() const { return entries_; }
    constexpr const T* end() const { return entries_ + size_; }
    constexpr size_t size() const { return size_; }
    constexpr bool empty() const { return size_ == 0; }
    constexpr const T& operator[](size_t i) const { return entries_[i]; }
    constexpr const T& back() const { return entries_[size_ - 1]; }

private:
    T entries_[MOST] = {};
    size_t size_ = 0;
};

}  // namespace tuft
