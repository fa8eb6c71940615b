// Measures text, and draws it as triangles that show glyphs from the atlas (platform/atlas.h).
//
// The game has two round typefaces, Fredoka and Nunito, and a monospace one. Symbols that they lack (★ ♪ ♫ → ✓ ⇄) come
// from a fallback font.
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

// A typeface with a size and a weight. The constructor with a string literal is evaluated by the compiler:
//
//     Font title = "700 26px Fredoka, sans-serif";
struct Font {
    double size = 10;  // pixels
    int weight = 400;  // 400 is regular, 700 is bold
    Typeface face = Typeface::fredoka;

    constexpr Font() = default;
    // Clamps the weight to what the typeface offers.
    constexpr Font(double px, int font_weight = 400, Typeface typeface = Typeface::fredoka)
        : size(px), weight(clamped_weight(font_weight, typeface)), face(typeface) {}
    template <size_t N>
    consteval Font(const char (&text)[N]) : Font(parse({text, N - 1})) {}
    constexpr bool operator==(const Font&) const = default;

    // Parses a font in the form of the HTML canvas, as in the example above. The typeface is Nunito if the text
    // contains that name, otherwise Fredoka.
    static constexpr Font parse(std::string_view text) {
        double px = 10;
        int font_weight = 400;
        const Typeface typeface = text.find("Nunito") != text.npos ? Typeface::nunito : Typeface::fredoka;
        while (!text.empty()) {
            std::string_view word = text.substr(0, text.find(' '));
            text.remove_prefix(std::min(text.size(), word.size() + 1));
            if (word == "bold") {
                font_weight = 700;
            } else if (const auto value = take_number(word)) {  // leaves the unit in `word`
                if (word == "px") px = *value;
                else if (word.empty() && *value < 10000) font_weight = int(*value);
            }
        }
        return Font(px, font_weight, typeface);
    }

private:
    static constexpr int clamped_weight(int font_weight, Typeface typeface) {
        const int heaviest = typeface == Typeface::nunito ? 900 : 700;
        return std::clamp(font_weight, 300, heaviest);
    }
};

struct TextSize {
    double width = 0;
    double ascent = 0, descent = 0;  // above and below the baseline; the same for every text in this font
};

// Returns the size of one line of text, in the unit of `font.size`.
TextSize measure_text(const Font& font, std::string_view text);
// Returns the size of one line of text in pixels, for a font size of `px` pixels.
TextSize measure_text_px(Typeface face, int weight, int px, std::string_view text);

// How draw_glyphs draws a line of text.
struct GlyphStyle {
    Typeface face = Typeface::fredoka;
    int weight = 400;
    int px = 16;      // size at which the glyphs are rasterised, 4 to 512 pixels
    int outline = 0;  // width in pixels of the outline that is drawn in place of the filled letters; 0 fills them
    Colour colour{};
    Blend blend{};  // Blend::normal by default
};

// Appends one line of text to `list`. `to_pixels` maps the text's own pixels, with (0, 0) at the start of the baseline,
// to device pixels. `resources` receives the glyphs. Keep them as long as the list: otherwise the atlas may use their
// place for other glyphs.
void draw_glyphs(DrawList& list, std::string_view text, const GlyphStyle& style, const Transform& to_pixels,
                 std::vector<std::shared_ptr<const void>>* resources = nullptr);

}  // namespace tuft
