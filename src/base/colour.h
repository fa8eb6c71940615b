// Colours: straight red, green, blue and alpha, each 0..1. A literal such as "#F6E3D3" is read while compiling.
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

    // "#F6E3D3", "#fff", "#F6E3D380", "rgba(110,62,58,.16)" or "transparent"; any other literal doesn't compile.
    template <size_t N>
    consteval Colour(const char (&text)[N]) : Colour(literal({text, N - 1})) {}

    constexpr Colour with_alpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Colour with_scaled_alpha(float by) const { return {r, g, b, a * by}; }
    constexpr bool operator==(const Colour&) const = default;

    // Nothing where the text is no colour.
    static constexpr std::optional<Colour> parse(std::string_view text);

private:
    static constexpr Colour literal(std::string_view text) { return parse(text).value(); }
};

// One of the 256 steps of a channel, as colours are mixed and written.
constexpr int channel_byte(float v) { return v >= 1 ? 255 : v > 0 ? int(v * 255 + 0.5f) : 0; }

// From a to b by t, each channel rounded to a 255th like the game's palette; opaque. t outside 0..1 goes beyond the two.
constexpr Colour mix(Colour a, Colour b, double t) {
    auto one = [t](float from, float to) {
        const double v = channel_byte(from) + (channel_byte(to) - channel_byte(from)) * t + 0.5;
        const int whole = int(v) - (v < int(v));
        return float(whole < 0 ? 0 : whole > 255 ? 255 : whole) / 255;
    };
    return {one(a.r, b.r), one(a.g, b.g), one(a.b, b.b)};
}

// How light a colour looks, from 0 (black) to 1 (white).
constexpr double luminance(Colour c) { return 0.299 * c.r + 0.587 * c.g + 0.114 * c.b; }
// Ink is hardly seen on it: fur and skin so dark have light lines.
constexpr bool is_dark(Colour c) { return luminance(c) < 0.35; }

// "#f6e3d3", for save files and the outside driver; alpha is left out.
std::string to_hex(Colour c);

constexpr std::optional<Colour> Colour::parse(std::string_view text) {
    auto blank = [](char c) { return c == ' ' || c == '\t' || c == '\n'; };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
    auto is = [&](std::string_view word) {
        if (word.size() != text.size()) return false;
        for (size_t i = 0; i < word.size(); i++)
            if (lower(text[i]) != word[i]) return false;
        return true;
    };
    if (is("transparent")) return Colour(0, 0, 0, 0);
    if (is("white")) return Colour(1, 1, 1);
    if (is("black")) return Colour(0, 0, 0);

    if (text.starts_with('#')) {
        int d[8] = {};
        const size_t n = text.size() - 1;
        if (n != 3 && n != 4 && n != 6 && n != 8) return {};
        for (size_t i = 0; i < n; i++) {
            const char c = lower(text[i + 1]);
            if (c >= '0' && c <= '9') d[i] = c - '0';
            else if (c >= 'a' && c <= 'f') d[i] = c - 'a' + 10;
            else return {};
        }
        auto part = [&](size_t i) { return float(n < 6 ? d[i] * 17 : d[2 * i] * 16 + d[2 * i + 1]) / 255; };
        return Colour(part(0), part(1), part(2), n == 4 || n == 8 ? part(3) : 1);
    }

    if (text.size() < 4 || lower(text[0]) != 'r' || lower(text[1]) != 'g' || lower(text[2]) != 'b') return {};
    const size_t open = text.find('(');
    if (open == text.npos) return {};
    text.remove_prefix(open + 1);
    double v[4] = {0, 0, 0, 1};
    int count = 0;
    while (count < 4 && !text.empty() && text[0] != ')') {
        if (blank(text[0]) || text[0] == ',' || text[0] == '/') {
            text.remove_prefix(1);
            continue;
        }
        const auto value = take_number(text);
        if (!value) return {};
        const bool percent = text.starts_with('%');
        if (percent) text.remove_prefix(1);
        const double most = count < 3 ? 255 : 1;
        v[count++] = std::min(percent ? *value * most / 100 : *value, most);
    }
    if (count < 3) return {};
    return Colour(float(v[0] / 255), float(v[1] / 255), float(v[2] / 255), float(v[3]));
}

}  // namespace tuft
