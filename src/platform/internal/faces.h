// Font files, opened once for each weight, and their glyphs as pictures. For text.cpp.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/text.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace tuft {

// One file at one weight.
struct Cut {
    FT_FaceRec_* glyphs = nullptr;
    hb_font_t* shapes = nullptr;  // scaled to 64ths of a pixel by the caller
    double ascent = 0, descent = 0;  // for one pixel of size
    uint16_t id = 0;
};

// The cuts that a text in this face may use: the first one that has a letter draws it. Empty when the machine has no font at all.
std::span<Cut* const> cuts_of(Typeface face, int weight);

// Coverage of one glyph, 0..255, its upper left corner at (left, top) from the pen, top counted upwards.
struct GlyphPicture {
    int left = 0, top = 0, w = 0, h = 0;
    std::vector<uint8_t> coverage;
};
// `shift`: 64ths of a pixel to the right. `outline` above 0: a line of that width along its edge.
GlyphPicture draw_glyph(const Cut& cut, uint32_t glyph, int px, int shift, int outline);

}  // namespace tuft
