#include "base/numbers.h"

#include <charconv>
#include <limits>

namespace tuft {

std::string number_text(double x) {
    if (std::isnan(x)) return "NaN";
    if (std::isinf(x)) return x > 0 ? "Infinity" : "-Infinity";
    if (x == 0) return "0";
    char text[64];
    const bool whole = x == std::floor(x) && std::fabs(x) < 1e21;
    const auto end = (whole ? std::to_chars(text, text + sizeof text, x, std::chars_format::fixed, 0) : std::to_chars(text, text + sizeof text, x)).ptr;
    std::string result(text, end);
    // "1e-07" is written as "1e-7".
    if (const size_t zero = result.find("e-0"); zero != result.npos) result.erase(zero + 2, 1);
    return result;
}

std::string to_base36(int64_t n) {
    char text[16];
    return {text, std::to_chars(text, text + sizeof text, n, 36).ptr};
}

int base36_digit(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'a' && digit <= 'z') return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'Z') return digit - 'A' + 10;
    return -1;
}

double read_number(std::string_view text) {
    constexpr double NONE = std::numeric_limits<double>::quiet_NaN();
    const auto blank = [](char c) { return uint8_t(c) <= ' ' || c == 127; };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    if (text.empty()) return 0;
    // After one sign there must be digits: no words for infinity, no second sign.
    const size_t first = text[0] == '-' || text[0] == '+';
    if (first >= text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9'))) return NONE;
    if (text[0] == '+') text.remove_prefix(1);
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? value : NONE;
}

}  // namespace tuft
