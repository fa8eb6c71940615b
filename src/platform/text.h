// Text: two round faces with a weight axis, a monospace one, and a fallback for the signs they lack (★ ♪ ♫ → ✓ ⇄).
#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {

struct DrawList;
enum class Blend : uint8_t;

enum class Typeface : uint8_t { fredoka, nunito, mono };

// A typeface at a weight and a size. Reads the canvas's font texts while compiling: "700 26px Fredoka, sans-serif".
struct Font {
    double size = 10;
    int weight = 400;
    Typeface face = Typeface::fredoka;

    constexpr Font() = default;
    constexpr Font(double px, int wght = 400, Typeface f = Typeface::fredoka)
        : size(px), weight(held(wght, f)), face(f) {}
    template <size_t N>
    consteval Font(const char (&text)[N]) : Font(parse({text, N - 1})) {}
    constexpr bool operator==(const Font&) const = default;

    // The same at run time. "Nunito" anywhere picks Nunito; weights are held to what the face has.
    static constexpr Font parse(std::string_view text) {
        double px = 10;
        int wght = 400;
        const Typeface f = text.find("Nunito") != text.npos ? Typeface::nunito : Typeface::fredoka;
        while (!text.empty()) {
            std::string_view word = text.substr(0, text.find(' '));
            text.remove_prefix(std::min(text.size(), word.size() + 1));
            if (word == "bold") wght = 700;
            else if (const auto value = take_number(word)) {
                if (word == "px") px = *value;
                else if (word.empty() && *value < 10000) wght = int(*value);
            }
        }
        return Font(px, wght, f);
    }

private:
    static constexpr int held(int wght, Typeface f) {
        const int most = f == Typeface::nunito ? 900 : 700;
        return wght < 300 ? 300 : wght > most ? most : wght;
    }
};

struct TextSize {
    double width = 0, ascent = 0, descent = 0;  // of the whole font, not of these glyphs
};

// The size of one line in the font's own units, whatever the scale it is drawn at: measured at the nearest whole pixel size.
TextSize measure_text(const Font& font, std::string_view text);
// The same at a whole pixel size, without scaling back.
TextSize measure_text_px(Typeface face, int weight, int px, std::string_view text);

// One line of glyphs as triangles of the atlas, appended to `list`: rasterised at px (4..512). Its baseline starts where
// `to_pixels` brings (0, 0).
// `outline` above 0 draws the outline of that many pixels instead. What must stay while the list lives is added to `keeps`, where given.
void draw_glyphs(DrawList& list, Typeface face, int weight, int px, std::string_view text, const Transform& to_pixels, Colour colour, Blend blend = {},
                 int outline = 0, std::vector<std::shared_ptr<const void>>* keeps = nullptr);

}  // namespace tuft
