// Colours with red, green, blue and alpha, each from 0 to 1. The alpha isn't premultiplied.
//
//     constexpr Colour CREAM = "#FFF6EC";  // literals are checked when the game is compiled
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

#include "base/numbers.h"

namespace tuft {

struct Colour {
    float r = 0, g = 0, b = 0, a = 1;

    constexpr Colour() = default;
    constexpr Colour(float red, float green, float blue, float alpha = 1) : r(red), g(green), b(blue), a(alpha) {}

    // Reads a literal in any form that `parse` knows. An invalid literal doesn't compile.
    template <size_t N>
    consteval Colour(const char (&text)[N]) : Colour(parse({text, N - 1}).value()) {}

    constexpr Colour with_alpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Colour with_scaled_alpha(float factor) const { return {r, g, b, a * factor}; }
    constexpr bool operator==(const Colour&) const = default;

    // Reads "#F6E3D3", "#fff", "#F6E3D380", "rgba(110,62,58,.16)", "rgb(100% 0 0 / 50%)", "transparent", "white" and
    // "black". Returns nullopt if the text isn't a valid colour.
    static constexpr std::optional<Colour> parse(std::string_view text);

private:
    static constexpr std::optional<Colour> parse_hex(std::string_view digits);
    static constexpr std::optional<Colour> parse_channels(std::string_view list);
};

// Converts a channel from 0..1 to 0..255. Values outside are clamped, and NaN becomes 0.
constexpr int channel_byte(float channel) { return channel >= 1 ? 255 : channel > 0 ? int(channel * 255 + 0.5f) : 0; }

// Mixes two colours: returns `from` at t = 0 and `to` at t = 1. Values of t beyond that extrapolate. The result is
// opaque, and its channels are rounded to whole bytes.
constexpr Colour mix(Colour from, Colour to, double t) {
    const auto mix_channel = [t](float start, float end) {
        const double value = channel_byte(start) + (channel_byte(end) - channel_byte(start)) * t + 0.5;
        const int truncated = int(value);
        const int rounded = value < truncated ? truncated - 1 : truncated;  // std::floor isn't constexpr
        return float(std::clamp(rounded, 0, 255)) / 255;
    };
    return {mix_channel(from.r, to.r), mix_channel(from.g, to.g), mix_channel(from.b, to.b)};
}

// Returns the perceived brightness, from 0 (black) to 1 (white).
constexpr double luminance(Colour c) { return 0.299 * c.r + 0.587 * c.g + 0.114 * c.b; }
// Whether dark outlines would hardly be visible on this colour. Fur and skin as dark as this get light outlines.
constexpr bool is_dark(Colour c) { return luminance(c) < 0.35; }

// Returns the colour as "#f6e3d3", without its alpha.
std::string to_hex(Colour c);

// ---- Parsing, in the header because literals are parsed by the compiler

namespace colour_detail {

constexpr bool is_blank(char c) { return c == ' ' || c == '\t' || c == '\n'; }
constexpr char to_lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

// Whether the text begins with a word, ignoring upper and lower case. The word has to be in lower case.
constexpr bool has_prefix(std::string_view text, std::string_view word) {
    if (text.size() < word.size()) return false;
    for (size_t i = 0; i < word.size(); i++)
        if (to_lower(text[i]) != word[i]) return false;
    return true;
}
constexpr bool is_word(std::string_view text, std::string_view word) {
    return text.size() == word.size() && has_prefix(text, word);
}

}  // namespace colour_detail

constexpr std::optional<Colour> Colour::parse(std::string_view text) {
    using namespace colour_detail;
    while (!text.empty() && is_blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && is_blank(text.back())) text.remove_suffix(1);

    if (is_word(text, "transparent")) return Colour(0, 0, 0, 0);
    if (is_word(text, "white")) return Colour(1, 1, 1);
    if (is_word(text, "black")) return Colour(0, 0, 0);
    if (text.starts_with('#')) return parse_hex(text.substr(1));

    const size_t parenthesis = text.find('(');
    if (!has_prefix(text, "rgb") || parenthesis == text.npos) return {};
    return parse_channels(text.substr(parenthesis + 1));
}

// Reads the digits after "#": 3 or 6 without alpha, 4 or 8 with it.
constexpr std::optional<Colour> Colour::parse_hex(std::string_view digits) {
    const size_t count = digits.size();
    if (count != 3 && count != 4 && count != 6 && count != 8) return {};
    int values[8] = {};
    for (size_t i = 0; i < count; i++) {
        const char c = colour_detail::to_lower(digits[i]);
        if (c >= '0' && c <= '9') values[i] = c - '0';
        else if (c >= 'a' && c <= 'f') values[i] = c - 'a' + 10;
        else return {};
    }
    const bool one_digit_each = count < 6;  // "#f80" is short for "#ff8800"
    const auto channel = [&](size_t i) {
        return float(one_digit_each ? values[i] * 17 : values[2 * i] * 16 + values[2 * i + 1]) / 255;
    };
    const bool has_alpha = count == 4 || count == 8;
    return Colour(channel(0), channel(1), channel(2), has_alpha ? channel(3) : 1);
}

// Reads the channels after "rgb(" or "rgba(": 3 or 4 numbers or percentages.
constexpr std::optional<Colour> Colour::parse_channels(std::string_view list) {
    double values[4] = {0, 0, 0, 1};
    int count = 0;
    while (count < 4 && !list.empty() && list[0] != ')') {
        const bool is_separator = colour_detail::is_blank(list[0]) || list[0] == ',' || list[0] == '/';
        if (is_separator) {
            list.remove_prefix(1);
            continue;
        }
        const std::optional<double> number = take_number(list);
        if (!number) return {};
        const bool is_percentage = list.starts_with('%');
        if (is_percentage) list.remove_prefix(1);
        const double max = count < 3 ? 255 : 1;
        values[count] = std::min(is_percentage ? *number * max / 100 : *number, max);
        count++;
    }
    if (count < 3) return {};
    return Colour(float(values[0] / 255), float(values[1] / 255), float(values[2] / 255), float(values[3]));
}

}  // namespace tuft
