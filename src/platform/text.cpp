#include "platform/text.h"

#include <hb.h>

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "base/hash.h"
#include "platform/atlas_store.h"
#include "platform/draw_list.h"
#include "platform/internal/faces.h"

namespace tuft {
namespace {

constexpr size_t MAX_CACHED_LINES = 4000;

// A glyph in the atlas. Its piece has a transparent margin of one texel, and the inner half of the margin is drawn,
// too. So smooth sampling never reads a neighbouring piece, even if the text is rotated or scaled.
struct Glyph {
    std::shared_ptr<AtlasPiece> piece;  // null for a glyph without pixels, such as a space
    float x = 0, y = 0;                 // upper left corner of the part that is drawn, from the pen
    AtlasRegion region;                 // the part of the atlas that is drawn
};

// A line of text at one size. The line is shaped when it is first measured or drawn, which places its glyphs. When the
// line is first drawn, the glyphs are rasterised.
struct TextLine {
    int px = 0, outline = 0;  // font size and outline width, as in GlyphStyle

    // Set by shaping. Distances are in pixels from the start of the baseline.
    struct PlacedGlyph {
        const FontFace* face;
        uint32_t glyph;
        float x, y;  // position of the pen
    };
    float width = 0;
    std::vector<PlacedGlyph> placed;

    // Set by rasterising.
    struct Quad {
        float x0, y0, x1, y1;
        AtlasRegion region;
    };
    bool is_rasterised = false;
    std::vector<Quad> quads;
    std::vector<std::shared_ptr<const Glyph>> glyphs;  // keep the quads' parts of the atlas reserved

    uint64_t last_use = 0;  // value of Caches::uses when this line was last used
};

struct Caches {
    std::unordered_map<uint64_t, std::shared_ptr<TextLine>> lines;
    std::unordered_map<uint64_t, std::shared_ptr<const Glyph>> glyphs;
    uint64_t uses = 0;  // how often any line was used
};

void free_unused();

Caches& caches() {
    static Caches& instance = *[] {
        on_atlas_full(free_unused);
        return new Caches;
    }();
    return instance;
}

// Frees the lines and glyphs that no stored drawing shows. Lines go first, because they hold glyphs.
void free_unused() {
    std::erase_if(caches().lines, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::erase_if(caches().glyphs, [](const auto& entry) { return entry.second.use_count() == 1; });
}

// Frees the half of the lines whose last use was longest ago, except those that a stored drawing shows.
void free_old_lines() {
    Caches& cached = caches();
    std::vector<uint64_t> last_uses;
    last_uses.reserve(cached.lines.size());
    for (const auto& [key, line] : cached.lines) last_uses.push_back(line->last_use);
    if (last_uses.empty()) return;
    const auto median = last_uses.begin() + long(last_uses.size() / 2);
    std::nth_element(last_uses.begin(), median, last_uses.end());
    std::erase_if(cached.lines, [limit = *median](const auto& entry) {
        const std::shared_ptr<TextLine>& line = entry.second;
        return line->last_use < limit && line.use_count() == 1;
    });
}

// Returns how many bytes follow the first byte of a UTF-8 character, or -1 if no character begins with this byte.
int utf8_following_bytes(uint8_t first) {
    if (first < 0x80) return 0;
    if (first < 0xC2) return -1;
    if (first < 0xE0) return 1;
    if (first < 0xF0) return 2;
    return first < 0xF5 ? 3 : -1;
}

// Decodes UTF-8, and leaves out bytes that aren't valid.
std::u32string decode_utf8(std::string_view text) {
    std::u32string decoded;
    decoded.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        const auto first = uint8_t(text[i]);
        const int following = utf8_following_bytes(first);
        char32_t character = following <= 0 ? first : first & (0x3F >> following);
        size_t next = i + 1;
        const auto is_following_byte = [&] { return next < text.size() && (uint8_t(text[next]) & 0xC0) == 0x80; };
        for (int left = following; left > 0 && is_following_byte(); left--, next++)
            character = character << 6 | (uint8_t(text[next]) & 0x3F);
        const bool is_complete = following >= 0 && next == i + 1 + size_t(following);
        if (is_complete) decoded.push_back(character);
        i = next;
    }
    return decoded;
}

// Returns true for control characters, marks for the writing direction, joiners and variation selectors.
bool is_invisible(char32_t c) {
    return c < 32 || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

// Returns the first face that has the letter, or null.
FontFace* face_with_letter(std::span<FontFace* const> faces, char32_t letter) {
    for (FontFace* face : faces) {
        hb_codepoint_t glyph = 0;
        if (hb_font_get_nominal_glyph(face->shaper, letter, &glyph) && glyph) return face;
    }
    return nullptr;
}

// Appends letters that all come from one face, and places their glyphs.
void shape_letters(TextLine& line, FontFace& face, std::u32string_view letters) {
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    const int length = int(letters.size());
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), length, 0, length);
    hb_buffer_guess_segment_properties(buffer);
    hb_font_set_scale(face.shaper, line.px * 64, line.px * 64);  // positions come in 64ths of a pixel
    hb_shape(face.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; i++) {
        const hb_codepoint_t glyph = glyphs[i].codepoint;
        const float x = line.width + float(positions[i].x_offset) / 64, y = float(-positions[i].y_offset) / 64;
        line.placed.push_back({&face, glyph, x, y});
        // Spaces keep their full width: kerning moves a "V" so close to the space before it that two words read as one.
        const bool is_space = letters[glyphs[i].cluster] == U' ';
        const hb_position_t advance =
            is_space ? hb_font_get_glyph_h_advance(face.shaper, glyph) : positions[i].x_advance;
        line.width += float(advance) / 64;
    }
}

// Shapes a text piece by piece: each piece consists of neighbouring letters that come from the same face. Letters that
// no face has are left out.
void shape_text(TextLine& line, std::span<FontFace* const> faces, std::string_view text) {
    std::u32string letters;
    FontFace* current = nullptr;
    for (char32_t c : decode_utf8(text)) {
        if (c == '\n' || c == '\t') c = ' ';
        if (is_invisible(c)) continue;
        FontFace* const face = face_with_letter(faces, c);
        if (!face) continue;
        if (face != current && !letters.empty()) {
            shape_letters(line, *current, letters);
            letters.clear();
        }
        current = face;
        letters.push_back(c);
    }
    if (!letters.empty()) shape_letters(line, *current, letters);
}

// Returns the shaped line, from the cache if possible.
std::shared_ptr<TextLine> shaped_line(Typeface typeface, int weight, int px, int outline, std::string_view text) {
    Caches& cached = caches();
    const uint64_t key = hash_of(typeface, weight, px, outline, text);
    if (const auto found = cached.lines.find(key); found != cached.lines.end()) {
        found->second->last_use = ++cached.uses;
        return found->second;
    }
    if (cached.lines.size() >= MAX_CACHED_LINES) free_old_lines();
    auto line = std::make_shared<TextLine>();
    line->px = px;
    line->outline = outline;
    line->last_use = ++cached.uses;
    shape_text(*line, font_faces(typeface, weight), text);
    cached.lines[key] = line;
    return line;
}

// Copies a bitmap into the atlas. Returns false if there is no room.
bool add_to_atlas(Glyph& glyph, const GlyphBitmap& bitmap) {
    const int w = bitmap.w + 2, h = bitmap.h + 2;
    glyph.piece = reserve_atlas_piece(w, h);
    if (!glyph.piece) return false;
    std::vector<uint32_t> pixels(size_t(w) * size_t(h));
    for (int y = 0; y < bitmap.h; y++) {
        const uint8_t* const from = bitmap.coverage.data() + size_t(y) * size_t(bitmap.w);
        uint32_t* const to = pixels.data() + size_t(y + 1) * size_t(w) + 1;
        for (int x = 0; x < bitmap.w; x++) to[x] = from[x] * 0x01010101u;  // white with this alpha, premultiplied
    }
    write_atlas_piece(*glyph.piece, pixels);
    glyph.x = float(bitmap.left) - 0.5f;
    glyph.y = float(-bitmap.top) - 0.5f;
    glyph.region = glyph.piece->region(0.5f, 0.5f);
    return true;
}

// Returns a rasterised glyph, from the cache if possible, or null if the atlas has no room for it.
std::shared_ptr<const Glyph> rasterised_glyph(const FontFace& face, uint32_t index, const GlyphOptions& options) {
    Caches& cached = caches();
    const uint64_t key = hash_of(face.id, index, options.px, options.shift, options.outline);
    if (const auto found = cached.glyphs.find(key); found != cached.glyphs.end()) return found->second;
    const GlyphBitmap bitmap = rasterise_glyph(face, index, options);
    auto glyph = std::make_shared<Glyph>();
    if (bitmap.w && bitmap.h && !add_to_atlas(*glyph, bitmap)) return nullptr;
    cached.glyphs[key] = glyph;
    return glyph;
}

// Returns how many positions within a pixel a glyph can have. Small letters need several, to be evenly spaced. Large
// ones get by with whole pixels, which takes less room in the atlas.
int positions_per_pixel(int px) {
    if (px <= 24) return 4;
    return px <= 48 ? 2 : 1;
}

// Returns a / b, rounded down also if `a` is negative.
int divide_rounding_down(int a, int b) { return a >= 0 ? a / b : -((b - 1 - a) / b); }

// Rasterises all glyphs of a line. If the atlas has no room for one, the line stays empty, and is tried again when it
// is next drawn.
void rasterise(TextLine& line) {
    const int steps_per_pixel = positions_per_pixel(line.px);
    for (const TextLine::PlacedGlyph& placed : line.placed) {
        const int step = int(std::floor(placed.x * float(steps_per_pixel) + 0.5f));
        const int pixel = divide_rounding_down(step, steps_per_pixel);
        const int shift = (step - pixel * steps_per_pixel) * 64 / steps_per_pixel;
        const GlyphOptions options{.px = line.px, .shift = shift, .outline = line.outline};
        const auto glyph = rasterised_glyph(*placed.face, placed.glyph, options);
        if (!glyph) {
            line.quads.clear();
            line.glyphs.clear();
            return;
        }
        if (!glyph->piece) continue;
        const float x = float(pixel) + glyph->x, y = std::round(placed.y) + glyph->y;
        line.quads.push_back({x, y, x + float(glyph->piece->w - 1), y + float(glyph->piece->h - 1), glyph->region});
        line.glyphs.push_back(glyph);
    }
    line.is_rasterised = true;
}

// Moves text that is neither rotated nor scaled to whole pixels, where its letters look sharp.
Transform snapped_to_pixels(const Transform& t) {
    const bool is_scaled = !(std::abs(t.a - 1) < 1e-3 && std::abs(t.d - 1) < 1e-3);
    const bool is_turned = !(std::abs(t.b) < 1e-4 && std::abs(t.c) < 1e-4);
    return is_scaled || is_turned ? t : Transform::translation(std::round(t.e), std::round(t.f));
}

}  // namespace

TextSize measure_text_px(Typeface face, int weight, int px, std::string_view text) {
    px = std::max(1, px);
    TextSize size;
    const auto faces = font_faces(face, weight);
    if (faces.empty()) return size;
    size.ascent = faces.front()->ascent * px;
    size.descent = faces.front()->descent * px;
    if (!text.empty()) size.width = double(shaped_line(face, weight, px, 0, text)->width);
    return size;
}

TextSize measure_text(const Font& font, std::string_view text) {
    const int px = std::max(1, int(std::lround(font.size)));
    TextSize size = measure_text_px(font.face, font.weight, px, text);
    size.width *= font.size / px;
    return size;
}

void draw_glyphs(DrawList& list, std::string_view text, const GlyphStyle& style, const Transform& to_pixels,
                 std::vector<std::shared_ptr<const void>>* resources) {
    if (text.empty()) return;
    const int px = std::clamp(style.px, 4, 512), outline = std::max(0, style.outline);
    const auto line = shaped_line(style.face, style.weight, px, outline, text);
    if (!line->is_rasterised) rasterise(*line);
    if (line->quads.empty()) return;

    const Transform t = snapped_to_pixels(to_pixels);
    const float a = float(t.a), b = float(t.b), c = float(t.c), d = float(t.d), e = float(t.e), f = float(t.f);
    const uint32_t colour = pack_premultiplied(style.colour);
    const size_t first_vertex = list.vertices.size(), first_index = list.indices.size(), count = line->quads.size();
    list.draw_next_indices(uint32_t(count * 6), style.blend);
    list.vertices.resize(first_vertex + count * 4);
    list.indices.resize(first_index + count * 6);
    Vertex* vertex = list.vertices.data() + first_vertex;
    uint32_t* index = list.indices.data() + first_index;
    auto corner = uint32_t(first_vertex);
    for (const TextLine::Quad& q : line->quads) {
        *vertex++ = {a * q.x0 + c * q.y0 + e, b * q.x0 + d * q.y0 + f, q.region.u0, q.region.v0, colour};
        *vertex++ = {a * q.x1 + c * q.y0 + e, b * q.x1 + d * q.y0 + f, q.region.u1, q.region.v0, colour};
        *vertex++ = {a * q.x1 + c * q.y1 + e, b * q.x1 + d * q.y1 + f, q.region.u1, q.region.v1, colour};
        *vertex++ = {a * q.x0 + c * q.y1 + e, b * q.x0 + d * q.y1 + f, q.region.u0, q.region.v1, colour};
        for (const uint32_t k : {0u, 1u, 2u, 0u, 2u, 3u}) *index++ = corner + k;
        corner += 4;
    }
    if (resources) resources->push_back(line);
}

}  // namespace tuft
