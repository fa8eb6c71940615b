// Rounding, clamping, and conversion between numbers and text. Results are the same on every machine.
#pragma once
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

// Rounds to the nearest whole number. Halves are rounded up, also below zero: 2.5 → 3, -2.5 → -2.
inline double round_half_up(double x) { return std::floor(x + 0.5); }

// Returns x minus x rounded down, from 0 to 1: 2.25 → 0.25, -0.25 → 0.75.
// If x counts periods, this is the progress within the current period.
inline double fraction(double x) { return x - std::floor(x); }

// Rounds toward zero and clamps to low..high. Returns `if_nan` for NaN.
constexpr int64_t to_int(double x, int64_t low, int64_t high, int64_t if_nan = 0) {
    if (x != x) return if_nan;
    if (x <= double(low)) return low;
    if (x >= double(high)) return high;
    return int64_t(x);
}
constexpr int to_int(double x) { return int(to_int(x, INT32_MIN, INT32_MAX)); }

// Returns n modulo size, from 0 to size - 1 for negative n as well: wrap_index(-1, 5) is 4.
constexpr int64_t wrap_index(int64_t n, int64_t size) { return (n % size + size) % size; }

// Returns the shortest text that reads back as the same number: "5", "0.1", "-0.25", "2.5e-7".
// Whole numbers below 1e21 are written without an exponent.
std::string number_text(double x);

// Writes a number in base 36, with lower-case letters: 35 → "z", -71 → "-1z". The codes by which players share a Fip's
// look consist of such digits.
std::string to_base36(int64_t n);
// Returns the value of one base-36 digit, in upper or lower case, or -1 for any other character.
int base36_digit(char digit);

// Removes an unsigned decimal number from the start of the text and returns it: "1.5px" → 1.5, which leaves "px".
// Returns nullopt if the text doesn't start with a number.
constexpr std::optional<double> take_number(std::string_view& text) {
    double value = 0;
    double digit_unit = 0;  // value of the last digit after the decimal point, or 0 before the point
    size_t length = 0;
    for (; length < text.size(); length++) {
        const char c = text[length];
        const bool is_digit = c >= '0' && c <= '9';
        const bool is_first_point = c == '.' && digit_unit == 0;
        if (is_first_point) {
            digit_unit = 1;
        } else if (!is_digit) {
            break;
        } else if (digit_unit > 0) {
            digit_unit /= 10;
            value += (c - '0') * digit_unit;
        } else {
            value = value * 10 + (c - '0');
        }
    }
    text.remove_prefix(length);
    return length > 0 ? std::optional(value) : std::nullopt;
}

// Reads a decimal number, with or without blanks around it: " 12.5 " → 12.5. Returns 0 if the text is empty or blank,
// and NaN if it isn't a number.
double read_number(std::string_view text);

}  // namespace tuft
