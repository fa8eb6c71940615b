#include "platform/internal/faces.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MULTIPLE_MASTERS_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb-ot.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <map>
#include <string>
#include <utility>

#include "platform/files.h"

namespace tuft {
namespace {

// The game's own fonts: one file holds all weights. The second file of each has rarer letters.
constexpr std::array<const char*, 2> FREDOKA_FILES = {"fonts/fredoka.woff2", "fonts/fredoka-ext.woff2"};
constexpr std::array<const char*, 2> NUNITO_FILES = {"fonts/nunito.woff2", "fonts/nunito-ext.woff2"};

// The system's fonts: a regular file, and a bold one for weights from BOLD_WEIGHT on.
constexpr const char* FALLBACK_FILES[] = {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf"};
constexpr const char* MONO_FILES[] = {"DejaVuSansMono.ttf", "DejaVuSansMono-Bold.ttf"};
constexpr const char* SYSTEM_FOLDERS[] = {"/usr/share/fonts/truetype/dejavu/", "/usr/share/fonts/dejavu/",
                                          "/usr/share/fonts/TTF/", "/system/fonts/"};
constexpr int BOLD_WEIGHT = 600;

// Libraries, files and faces in this file are never freed, because static objects may still draw text when the program
// ends.
FT_Library library() {
    static FT_Library instance = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        return created;
    }();
    return instance;
}

// Opens a font file that is in memory. Returns null if it can't be read.
FT_Face open_in_memory(hb_blob_t* file) {
    unsigned size = 0;
    const auto* bytes = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(file, &size));
    FT_Face face = nullptr;
    const bool has_failed = size == 0 || FT_New_Memory_Face(library(), bytes, FT_Long(size), 0, &face) != 0;
    return has_failed ? nullptr : face;
}

// Returns the uncompressed font in a WOFF2 file, or null if it can't be read.
hb_blob_t* decompress_font(hb_blob_t* file) {
    FT_Face face = open_in_memory(file);
    if (!face) return nullptr;
    // Table 0 stands for the whole file. The first call returns its length, the second one its content.
    hb_blob_t* font = nullptr;
    FT_ULong length = 0;
    FT_Load_Sfnt_Table(face, 0, 0, nullptr, &length);
    auto* content = static_cast<FT_Byte*>(std::malloc(length));
    if (content && !FT_Load_Sfnt_Table(face, 0, 0, content, &length)) {
        const char* const bytes = reinterpret_cast<const char*>(content);
        font = hb_blob_create(bytes, unsigned(length), HB_MEMORY_MODE_READONLY, content, std::free);
    } else {
        std::free(content);
    }
    FT_Done_Face(face);
    return font;
}

// Returns the content of a font file, or null if it can't be read. Compressed files are decompressed only once for all
// weights.
hb_blob_t* font_data(const std::string& path) {
    static auto& loaded = *new std::map<std::string, hb_blob_t*>;
    const auto [entry, is_new] = loaded.try_emplace(path, nullptr);
    if (!is_new) return entry->second;
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    if (path.ends_with(".woff2")) {
        entry->second = decompress_font(file);
        hb_blob_destroy(file);
    } else {
        entry->second = file;
    }
    return entry->second;
}

// Returns the path of one of the system's fonts, or an empty one. A copy in the game's assets comes first.
std::string system_font(const char* name) {
    if (std::string asset = asset_path(std::string("fonts/") + name); file_exists(asset)) return asset;
    for (const char* folder : SYSTEM_FOLDERS)
        if (std::string path = std::string(folder) + name; file_exists(path)) return path;
    return {};
}

// Sets the weight of a font that holds all weights in one file.
void set_weight(FT_Face face, hb_font_t* shaper, int weight) {
    FT_Fixed axes[] = {FT_Fixed(weight) << 16};
    FT_Set_Var_Design_Coordinates(face, 1, axes);
    const hb_variation_t weight_axis{HB_TAG('w', 'g', 'h', 't'), float(weight)};
    hb_font_set_variations(shaper, &weight_axis, 1);
}

// Returns null if the file can't be read.
FontFace* open_face(const std::string& path, int weight) {
    static auto& opened = *new std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>>;
    const auto [entry, is_new] = opened.try_emplace({path, weight});
    if (!is_new) return entry->second.get();
    hb_blob_t* data = font_data(path);
    FT_Face face = data ? open_in_memory(data) : nullptr;
    if (!face) return nullptr;

    hb_face_t* shaper_face = hb_face_create(data, 0);
    hb_font_t* shaper = hb_font_create(shaper_face);
    hb_ot_font_set_funcs(shaper);
    if (FT_HAS_MULTIPLE_MASTERS(face)) set_weight(face, shaper, weight);
    hb_face_destroy(shaper_face);

    const double ascent = double(face->ascender) / face->units_per_EM;
    const double descent = -double(face->descender) / face->units_per_EM;
    const auto id = uint16_t(opened.size());
    entry->second = std::make_unique<FontFace>(FontFace{face, shaper, ascent, descent, id});
    return entry->second.get();
}

void log_once(bool& was_logged, const char* text) {
    if (!was_logged) log_line(text);
    was_logged = true;
}

std::vector<FontFace*> open_faces(Typeface typeface, int weight) {
    std::vector<FontFace*> faces;
    const auto add = [&faces](const std::string& path, int file_weight) {
        if (FontFace* face = open_face(path, file_weight)) faces.push_back(face);
    };
    const bool is_bold = weight >= BOLD_WEIGHT;
    if (typeface == Typeface::mono) {
        add(system_font(MONO_FILES[is_bold]), 0);
    } else {
        const auto& files = typeface == Typeface::nunito ? NUNITO_FILES : FREDOKA_FILES;
        for (const char* file : files) add(asset_path(file), weight);
        static bool was_logged = false;
        if (faces.empty())
            log_once(was_logged, "the game's own fonts are missing, so its text is shown in another one");
    }
    add(system_font(FALLBACK_FILES[is_bold]), 0);
    static bool was_logged = false;
    if (faces.empty()) log_once(was_logged, "no font was found, so no text can be shown");
    return faces;
}

GlyphBitmap fill_glyph(FT_Glyph shape, int shift) {
    FT_Vector pen{shift, 0};
    // This makes `shape` point to a new glyph. The caller's glyph stays as it is.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &pen, 0)) return {};
    const auto* filled = reinterpret_cast<FT_BitmapGlyph>(shape);
    const FT_Bitmap& source = filled->bitmap;
    GlyphBitmap bitmap{filled->left, filled->top, int(source.width), int(source.rows), {}};
    bitmap.coverage.resize(size_t(bitmap.w) * size_t(bitmap.h));
    for (int y = 0; y < bitmap.h; y++) {
        uint8_t* const row = bitmap.coverage.data() + size_t(y) * size_t(bitmap.w);
        std::copy_n(source.buffer + long(y) * source.pitch, bitmap.w, row);
    }
    FT_Done_Glyph(shape);
    return bitmap;
}

// Fills a disc around a pixel.
void fill_disc(GlyphBitmap& bitmap, int column, int row, double radius) {
    const int reach = int(std::ceil(radius));
    for (int y = std::max(0, row - reach); y <= std::min(bitmap.h - 1, row + reach); y++) {
        const int half_width = int(std::sqrt(std::max(0.0, radius * radius - (y - row) * (y - row))));
        const int from = std::max(0, column - half_width), to = std::min(bitmap.w, column + half_width + 1);
        if (from < to) std::fill_n(bitmap.coverage.begin() + long(y) * bitmap.w + from, to - from, uint8_t(255));
    }
}

// Draws the outline of a glyph. `filled` is the bitmap of the same glyph without outline.
GlyphBitmap outline_glyph(FT_Glyph shape, int shift, int width, const GlyphBitmap& filled) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library(), &stroker)) return {};
    const FT_Fixed radius_in_64ths = FT_Fixed(width) * 32;  // half the width, in 64ths of a pixel
    FT_Stroker_Set(stroker, radius_in_64ths, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph outline = shape;
    GlyphBitmap bitmap;
    if (!FT_Glyph_Stroke(&outline, stroker, 0)) {
        bitmap = fill_glyph(outline, shift);
        FT_Done_Glyph(outline);
    }
    FT_Stroker_Done(stroker);

    // The stroker leaves holes inside letters such as "e", where the outline is wider than the gap that it surrounds.
    // Discs around all pixels of the letter's edge close them. They are a pixel smaller than the outline, so that its
    // own edge stays smooth.
    const double radius = width / 2.0 - 1;
    if (radius <= 0) return bitmap;
    for (int y = 0; y < filled.h; y++)
        for (int x = 0; x < filled.w; x++) {
            const int coverage = filled.coverage[size_t(y) * size_t(filled.w) + size_t(x)];
            const bool is_edge = coverage > 0 && coverage < 255;
            if (is_edge) fill_disc(bitmap, filled.left + x - bitmap.left, bitmap.top - filled.top + y, radius);
        }
    return bitmap;
}

}  // namespace

std::span<FontFace* const> font_faces(Typeface typeface, int weight) {
    static auto& opened = *new std::map<std::pair<Typeface, int>, std::vector<FontFace*>>;
    const auto [entry, is_new] = opened.try_emplace({typeface, weight});
    if (is_new) entry->second = open_faces(typeface, weight);
    return entry->second;
}

GlyphBitmap rasterise_glyph(const FontFace& face, uint32_t glyph, const GlyphOptions& options) {
    FT_Face rasteriser = face.rasteriser;
    if (FT_Set_Pixel_Sizes(rasteriser, 0, FT_UInt(options.px))) return {};
    if (FT_Load_Glyph(rasteriser, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(rasteriser->glyph, &shape)) return {};
    GlyphBitmap bitmap = fill_glyph(shape, options.shift);
    if (options.outline > 0) bitmap = outline_glyph(shape, options.shift, options.outline, bitmap);
    FT_Done_Glyph(shape);
    return bitmap;
}

}  // namespace tuft
