// Font files and their glyphs, for text.cpp.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/text.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace tuft {

// A font file at one weight.
struct FontFace {
    FT_FaceRec_* rasteriser = nullptr;  // the font in FreeType, which draws glyphs
    hb_font_t* shaper = nullptr;        // the font in HarfBuzz, which places glyphs; the caller sets its scale
    double ascent = 0, descent = 0;     // above and below the baseline, for a font size of 1
    uint16_t id = 0;  // differs for each face; used in the keys of caches
};

// Returns the font faces for a text, in order of preference: each letter is drawn with the first face that has it.
// Returns an empty list if no font was found.
std::span<FontFace* const> font_faces(Typeface typeface, int weight);

// How much of each pixel a glyph covers.
struct GlyphBitmap {
    int left = 0, top = 0;  // the upper left corner, in pixels to the right of the pen and above the baseline
    int w = 0, h = 0;
    std::vector<uint8_t> coverage;  // 0 to 255, row by row from the top
};
struct GlyphOptions {
    int px = 16;      // font size in pixels
    int shift = 0;    // moves the glyph to the right, in 64ths of a pixel
    int outline = 0;  // width in pixels of the outline that is drawn in place of the filled glyph; 0 fills it
};
// Returns an empty bitmap if the glyph can't be drawn.
GlyphBitmap rasterise_glyph(const FontFace& face, uint32_t glyph, const GlyphOptions& options);

}  // namespace tuft
