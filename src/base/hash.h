// A running 64-bit hash of numbers and texts, for cache keys: equal contents give equal hashes within one run.
#pragma once
#include <bit>
#include <cstdint>
#include <string_view>
#include <type_traits>

namespace tuft {

struct Hash {
    uint64_t value = 0x9E3779B97F4A7C15ull;

    constexpr Hash& add(uint64_t v) {
        value ^= v + 0x9E3779B97F4A7C15ull + (value << 6) + (value >> 2);
        value *= 0xD6E8FEB86659FD93ull;
        value ^= value >> 32;
        return *this;
    }
    constexpr Hash& add(double v) { return add(std::bit_cast<uint64_t>(v == 0 ? 0.0 : v)); }
    constexpr Hash& add(std::string_view text) {
        for (char c : text) add(uint64_t(uint8_t(c)));
        return add(uint64_t(text.size()));
    }
    template <class T>
        requires std::is_integral_v<T> || std::is_enum_v<T>
    constexpr Hash& add(T v) { return add(uint64_t(v)); }
    constexpr Hash& add(const char* text) { return add(std::string_view(text)); }
};

// hash_of("tail", pose, width): the key of a recorded drawing.
template <class... Parts>
constexpr uint64_t hash_of(const Parts&... parts) {
    Hash h;
    (h.add(parts), ...);
    return h.value;
}

}  // namespace tuft
