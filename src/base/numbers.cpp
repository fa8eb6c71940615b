/*
 * Converts doubles to text and back, and writes integers in base 36. The JSON writer takes its
 * finite doubles from `number_text`, and `number_or_nan` passes strings to `read_number`. The two
 * aren't full inverses: "Infinity" is read back as NaN.
 */
#include "base/numbers.h"

#include <charconv>
#include <limits>

namespace tuft {

std::string number_text(double x) {
    if (std::isnan(x)) return "NaN";
    if (std::isinf(x)) return x > 0 ? "Infinity" : "-Infinity";
    if (x == 0) return "0";  // also for -0.0

    char buffer[64];
    char* const buffer_end = buffer + sizeof buffer;
    // Without this case, to_chars would pick the shortest form and write 100000 as "1e+05". Below
    // 1e21 there are at most 21 digits and a sign, which fit the buffer.
    const bool is_written_out = x == std::floor(x) && std::fabs(x) < 1e21;
    const std::to_chars_result written =
        is_written_out ? std::to_chars(buffer, buffer_end, x, std::chars_format::fixed, 0)
                       : std::to_chars(buffer, buffer_end, x);
    std::string text(buffer, written.ptr);

    // Exponents have no leading zero: "1e-07" becomes "1e-7".
    const size_t exponent = text.find("e-0");
    if (exponent != text.npos) text.erase(exponent + 2, 1);
    return text;
}

std::string to_base36(int64_t n) {
    // The longest result, for INT64_MIN, has 13 digits and a sign.
    char buffer[16];
    const std::to_chars_result written = std::to_chars(buffer, buffer + sizeof buffer, n, 36);
    return {buffer, written.ptr};
}

int base36_digit(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'a' && digit <= 'z') return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'Z') return digit - 'A' + 10;
    return -1;
}

double read_number(std::string_view text) {
    constexpr double NOT_A_NUMBER = std::numeric_limits<double>::quiet_NaN();
    // Without the cast, bytes of UTF-8 letters would be negative where char is signed, and so
    // count as blank.
    const auto is_blank = [](char c) { return uint8_t(c) <= ' ' || c == 127; };
    while (!text.empty() && is_blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && is_blank(text.back())) text.remove_suffix(1);
    if (text.empty()) return 0;

    // from_chars would also accept "inf" and "nan", but refuse a plus sign.
    const bool has_sign = text[0] == '-' || text[0] == '+';
    const std::string_view unsigned_text = text.substr(has_sign ? 1 : 0);
    if (unsigned_text.empty()) return NOT_A_NUMBER;
    const bool starts_like_a_number = unsigned_text[0] == '.' || (unsigned_text[0] >= '0' && unsigned_text[0] <= '9');
    // This also refuses a second sign, as in "+-5".
    if (!starts_like_a_number) return NOT_A_NUMBER;
    if (text[0] == '+') text = unsigned_text;

    double value = 0;
    const char* const end = text.data() + text.size();
    const auto [stopped_at, error] = std::from_chars(text.data(), end, value);
    // Text left over, as in "12px", gives NaN, and so does a number out of range, such as "1e999".
    return error == std::errc() && stopped_at == end ? value : NOT_A_NUMBER;
}

}  // namespace tuft
