// Numbers as the game's rules round, limit and print them: the same on every machine.
#pragma once
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

// To the nearest whole number; halves go up, also below zero: 2.5 → 3, -2.5 → -2.
inline double round_half_up(double x) { return std::floor(x + 0.5); }

// What x has above the whole number below it, 0 to 1: of something that grows, the part of its round. 2.25 → 0.25, -0.25 → 0.75.
inline double fraction(double x) { return x - std::floor(x); }

// Cut toward zero and held to low..high, so that no value of x overflows; what is no number gives `other`.
constexpr int64_t to_int(double x, int64_t low, int64_t high, int64_t other = 0) {
    if (x != x) return other;
    return x <= double(low) ? low : x >= double(high) ? high : int64_t(x);
}
constexpr int to_int(double x) { return int(to_int(x, INT32_MIN, INT32_MAX)); }

// Brings n into 0 to size - 1, also from below 0: for tables that are walked round and round.
constexpr int64_t wrap_index(int64_t n, int64_t size) { return (n % size + size) % size; }

// The shortest text that reads back as the same number: "5", "0.1", "-0.25"; whole numbers below 1e21 have all their digits and no point.
std::string number_text(double x);

// Base 36 in lower case, as share codes and keys use it: 35 → "z", -71 → "-1z".
std::string to_base36(int64_t n);
// The value of one digit in either case, -1 for any other character.
int base36_digit(char digit);

// Takes the plain numeral that a text begins with off its front: of "1.5px" it gives 1.5 and leaves "px". Nothing where there is none.
constexpr std::optional<double> take_number(std::string_view& text) {
    double value = 0, place = 0;
    size_t n = 0;
    for (; n < text.size() && ((text[n] >= '0' && text[n] <= '9') || (text[n] == '.' && place == 0)); n++) {
        if (text[n] == '.') place = 1;
        else if (place > 0) value += (text[n] - '0') * (place /= 10);
        else value = value * 10 + (text[n] - '0');
    }
    text.remove_prefix(n);
    return n ? std::optional(value) : std::nullopt;
}

// Reads a decimal numeral with blanks around it: " 12.5 " → 12.5, "" → 0. Anything else is NaN.
double read_number(std::string_view text);

}  // namespace tuft
