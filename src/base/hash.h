// A 64-bit hash of numbers and strings, for the keys of caches. Don't store it: other versions may
// calculate it differently.
#pragma once
#include <bit>
#include <cstdint>
#include <string_view>
#include <type_traits>

namespace tuft {

struct Hash {
    uint64_t value = 0x9E3779B97F4A7C15ull;

    constexpr Hash& add(uint64_t number) {
        value ^= number + 0x9E3779B97F4A7C15ull + (value << 6) + (value >> 2);
        value *= 0xD6E8FEB86659FD93ull;
        value ^= value >> 32;
        return *this;
    }
    constexpr Hash& add(double number) {
        const double without_negative_zero = number == 0 ? 0.0 : number;
        return add(std::bit_cast<uint64_t>(without_negative_zero));
    }
    constexpr Hash& add(std::string_view text) {
        for (char c : text) add(uint64_t(uint8_t(c)));
        return add(uint64_t(text.size()));
    }
    template <class T>
        requires std::is_integral_v<T> || std::is_enum_v<T>
    constexpr Hash& add(T number) { return add(uint64_t(number)); }
    constexpr Hash& add(const char* text) { return add(std::string_view(text)); }
};

// Returns one hash of all parts: hash_of("tail", pose, width).
template <class... Parts>
constexpr uint64_t hash_of(const Parts&... parts) {
    Hash hash;
    (hash.add(parts), ...);
    return hash.value;
}

}  // namespace tuft
