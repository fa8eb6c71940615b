/*
 * Moves keys that spell whole numbers to the front, sorted by value, and leaves the others in
 * their given order: b, 10, a, 2 → 2, 10, b, a.
 */
#include "base/ordered_map.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <optional>

namespace tuft {

// The whole number that a key spells, as "7" does and "07" doesn't.
static std::optional<uint32_t> index_key(std::string_view key) {
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), value);
    // Parsing "7a" stops at the letter without an error, so `end` must be compared too.
    if (error != std::errc() || end != key.data() + key.size() || value == UINT32_MAX) return {};
    if (key.size() > 1 && key[0] == '0') return {};
    return value;
}

std::vector<std::string> walking_order(std::vector<std::string> keys) {
    const auto others = std::stable_partition(keys.begin(), keys.end(), [](const std::string& key) { return index_key(key).has_value(); });
    std::sort(keys.begin(), others, [](const std::string& a, const std::string& b) { return *index_key(a) < *index_key(b); });
    return keys;
}

}  // namespace tuft
