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

constexpr size_t MOST_LINES = 4000;  // shaped texts that are kept

// One glyph in the atlas, with a clear texel around it. It is shown to the middle of that one: turned or scaled, it reads no neighbour.
// Its corner lies at (x, y) from the pen.
struct Glyph {
    std::shared_ptr<AtlasPiece> piece;  // none: nothing to see
    float x = 0, y = 0;
    AtlasRegion region;
};

// A text at one size, shaped; drawn glyphs join it when it is first drawn.
struct Line {
    struct Placed {
        const Cut* cut;
        uint32_t glyph;
        float x, y;  // the pen, in pixels from the start of the baseline
    };
    struct Quad {
        float x0, y0, x1, y1;
        AtlasRegion region;
    };
    int px = 0, outline = 0;
    float width = 0;
    std::vector<Placed> placed;
    bool drawn = false;
    std::vector<Quad> quads;
    std::vector<std::shared_ptr<const Glyph>> glyphs;  // what the quads show
    uint64_t used = 0;
};

struct Caches {
    std::unordered_map<uint64_t, std::shared_ptr<Line>> lines;
    std::unordered_map<uint64_t, std::shared_ptr<const Glyph>> glyphs;
    uint64_t uses = 0;
};

void let_go();

Caches& caches() {
    static Caches& the = *[] {
        on_atlas_full(let_go);
        return new Caches;
    }();
    return the;
}

// Half of the lines that nobody holds, those first that were not used for longest.
void drop_old_lines() {
    Caches& all = caches();
    std::vector<uint64_t> ages;
    ages.reserve(all.lines.size());
    for (const auto& [key, line] : all.lines) ages.push_back(line->used);
    const auto middle = ages.begin() + long(ages.size() / 2);
    if (ages.empty()) return;
    std::nth_element(ages.begin(), middle, ages.end());
    std::erase_if(all.lines, [limit = *middle](const auto& entry) { return entry.second->used < limit && entry.second.use_count() == 1; });
}

// For the atlas: all that no picture shows.
void let_go() {
    std::erase_if(caches().lines, [](const auto& entry) { return entry.second.use_count() == 1; });
    std::erase_if(caches().glyphs, [](const auto& entry) { return entry.second.use_count() == 1; });
}

// UTF-8 as code points; what isn't UTF-8 is left out.
std::u32string code_points(std::string_view text) {
    std::u32string out;
    out.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        const auto byte = uint8_t(text[i]);
        const int more = byte < 0x80 ? 0 : byte >= 0xC2 && byte < 0xE0 ? 1 : byte >= 0xE0 && byte < 0xF0 ? 2 : byte >= 0xF0 && byte < 0xF5 ? 3 : -1;
        char32_t c = more <= 0 ? byte : byte & (0x3F >> more);
        size_t k = i + 1;
        for (int left = more; left > 0 && k < text.size() && (uint8_t(text[k]) & 0xC0) == 0x80; left--, k++) c = c << 6 | (uint8_t(text[k]) & 0x3F);
        if (more >= 0 && k == i + 1 + size_t(more)) out.push_back(c);
        i = k;
    }
    return out;
}

bool invisible(char32_t c) { return c < 32 || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF; }

// The first cut that has the letter; none shows nothing rather than a box.
Cut* cut_with(std::span<Cut* const> cuts, char32_t c) {
    for (Cut* cut : cuts) {
        hb_codepoint_t glyph = 0;
        if (hb_font_get_nominal_glyph(cut->shapes, c, &glyph) && glyph) return cut;
    }
    return nullptr;
}

// Shapes a run of letters that one cut draws.
void shape(Line& line, Cut& cut, std::u32string_view letters) {
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), int(letters.size()), 0, int(letters.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_font_set_scale(cut.shapes, line.px * 64, line.px * 64);
    hb_shape(cut.shapes, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* at = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; i++) {
        line.placed.push_back({&cut, info[i].codepoint, line.width + float(at[i].x_offset) / 64, float(-at[i].y_offset) / 64});
        // Fonts draw a V so near to a gap that two words read as one.
        const bool gap = letters[info[i].cluster] == U' ';
        line.width += float(gap ? hb_font_get_glyph_h_advance(cut.shapes, info[i].codepoint) : at[i].x_advance) / 64;
    }
}

std::shared_ptr<Line> line_of(Typeface face, int weight, int px, int outline, std::string_view text) {
    Caches& all = caches();
    const uint64_t key = hash_of(face, weight, px, outline, text);
    if (const auto found = all.lines.find(key); found != all.lines.end()) {
        found->second->used = ++all.uses;
        return found->second;
    }
    if (all.lines.size() >= MOST_LINES) drop_old_lines();
    auto line = std::make_shared<Line>();
    line->px = px;
    line->outline = outline;
    line->used = ++all.uses;
    const auto cuts = cuts_of(face, weight);
    std::u32string run;
    Cut* cut = nullptr;
    for (char32_t c : code_points(text)) {
        if (c == '\n' || c == '\t') c = ' ';
        if (invisible(c)) continue;
        Cut* has = cut_with(cuts, c);
        if (!has) continue;
        if (has != cut && !run.empty()) {
            shape(*line, *cut, run);
            run.clear();
        }
        cut = has;
        run.push_back(c);
    }
    if (!run.empty()) shape(*line, *cut, run);
    all.lines[key] = line;
    return line;
}

// Small letters are drawn at quarters of a pixel, so that they stand evenly and sharp; large ones at whole pixels.
int steps_a_pixel(int px) { return px <= 24 ? 4 : px <= 48 ? 2 : 1; }

// Nothing where the atlas has no room for it just now.
std::shared_ptr<const Glyph> glyph_of(const Cut& cut, uint32_t index, int px, int shift, int outline) {
    Caches& all = caches();
    const uint64_t key = hash_of(cut.id, index, px, shift, outline);
    if (const auto found = all.glyphs.find(key); found != all.glyphs.end()) return found->second;
    const GlyphPicture picture = draw_glyph(cut, index, px, shift, outline);
    auto glyph = std::make_shared<Glyph>();
    if (picture.w && picture.h) {
        const int w = picture.w + 2, h = picture.h + 2;
        glyph->piece = atlas_take(w, h);
        if (!glyph->piece) return nullptr;
        std::vector<uint32_t> pixels(size_t(w) * size_t(h));
        for (int y = 0; y < picture.h; y++)
            for (int x = 0; x < picture.w; x++) pixels[size_t(y + 1) * size_t(w) + size_t(x) + 1] = picture.coverage[size_t(y) * size_t(picture.w) + size_t(x)] * 0x01010101u;
        atlas_write(*glyph->piece, pixels);
        glyph->x = float(picture.left) - 0.5f;
        glyph->y = float(-picture.top) - 0.5f;
        glyph->region = glyph->piece->region(0.5f, 0.5f);
    }
    all.glyphs[key] = glyph;
    return glyph;
}

// A line that lacks a glyph stays undrawn, and is tried again when it is next shown.
void draw(Line& line) {
    const int steps = steps_a_pixel(line.px);
    for (const Line::Placed& placed : line.placed) {
        const int at = int(std::floor(placed.x * float(steps) + 0.5f));
        const int whole = at >= 0 ? at / steps : -((steps - 1 - at) / steps);
        const auto glyph = glyph_of(*placed.cut, placed.glyph, line.px, (at - whole * steps) * 64 / steps, line.outline);
        if (!glyph) {
            line.quads.clear();
            line.glyphs.clear();
            return;
        }
        if (!glyph->piece) continue;
        const float x = float(whole) + glyph->x, y = std::round(placed.y) + glyph->y;
        line.quads.push_back({x, y, x + float(glyph->piece->w - 1), y + float(glyph->piece->h - 1), glyph->region});
        line.glyphs.push_back(glyph);
    }
    line.drawn = true;
}

}  // namespace

TextSize measure_text_px(Typeface face, int weight, int px, std::string_view text) {
    px = std::max(1, px);
    TextSize size;
    const auto cuts = cuts_of(face, weight);
    if (cuts.empty()) return size;
    size.ascent = cuts.front()->ascent * px;
    size.descent = cuts.front()->descent * px;
    if (!text.empty()) size.width = double(line_of(face, weight, px, 0, text)->width);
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
    const auto line = line_of(style.face, style.weight, std::clamp(style.px, 4, 512), std::max(0, style.outline), text);
    if (!line->drawn) draw(*line);
    if (line->quads.empty()) return;

    Transform t = to_pixels;
    // Upright at its own size: on whole pixels, where its letters are sharp.
    const bool has_own_size = std::abs(t.a - 1) < 1e-3 && std::abs(t.d - 1) < 1e-3;
    const bool is_upright = std::abs(t.b) < 1e-4 && std::abs(t.c) < 1e-4;
    if (has_own_size && is_upright) t = Transform::translation(std::round(t.e), std::round(t.f));
    const float a = float(t.a), b = float(t.b), c = float(t.c), d = float(t.d), e = float(t.e), f = float(t.f);
    const uint32_t packed = pack_premultiplied(style.colour);
    const size_t first_vertex = list.vertices.size(), first_index = list.indices.size(), count = line->quads.size();
    list.draw_next_indices(uint32_t(count * 6), style.blend);
    list.vertices.resize(first_vertex + count * 4);
    list.indices.resize(first_index + count * 6);
    Vertex* v = list.vertices.data() + first_vertex;
    uint32_t* i = list.indices.data() + first_index;
    auto corner = uint32_t(first_vertex);
    for (const Line::Quad& q : line->quads) {
        *v++ = {a * q.x0 + c * q.y0 + e, b * q.x0 + d * q.y0 + f, q.region.u0, q.region.v0, packed};
        *v++ = {a * q.x1 + c * q.y0 + e, b * q.x1 + d * q.y0 + f, q.region.u1, q.region.v0, packed};
        *v++ = {a * q.x1 + c * q.y1 + e, b * q.x1 + d * q.y1 + f, q.region.u1, q.region.v1, packed};
        *v++ = {a * q.x0 + c * q.y1 + e, b * q.x0 + d * q.y1 + f, q.region.u0, q.region.v1, packed};
        for (const uint32_t k : {0u, 1u, 2u, 0u, 2u, 3u}) *i++ = corner + k;
        corner += 4;
    }
    if (resources) resources->push_back(line);
}

}  // namespace tuft
