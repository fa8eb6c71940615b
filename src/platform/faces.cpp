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

// The game's own files have a weight axis, the machine's a bold one beside the regular.
constexpr std::array<const char*, 2> OWN[] = {{"fonts/fredoka.woff2", "fonts/fredoka-ext.woff2"}, {"fonts/nunito.woff2", "fonts/nunito-ext.woff2"}};
constexpr const char* FALLBACK[] = {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf"};
constexpr const char* MONO[] = {"DejaVuSansMono.ttf", "DejaVuSansMono-Bold.ttf"};
constexpr const char* SYSTEM_FOLDERS[] = {"/usr/share/fonts/truetype/dejavu/", "/usr/share/fonts/dejavu/", "/usr/share/fonts/TTF/", "/system/fonts/"};
constexpr int BOLD_FROM = 600;

// Everything here stays for the whole run, its end included.
FT_Library library() {
    static FT_Library the = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return the;
}

// The plain font inside a file; a packed one is unpacked once, so that opening it for another weight costs next to nothing.
hb_blob_t* font_data(const std::string& path) {
    static auto& all = *new std::map<std::string, hb_blob_t*>;
    const auto [entry, is_new] = all.try_emplace(path, nullptr);
    if (!is_new) return entry->second;
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(file, &size);
    FT_Face face = nullptr;
    FT_ULong length = 0;
    if (!path.ends_with(".woff2")) {
        entry->second = file;
    } else if (size && !FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes), FT_Long(size), 0, &face)) {
        FT_Load_Sfnt_Table(face, 0, 0, nullptr, &length);
        auto* plain = static_cast<FT_Byte*>(std::malloc(length));
        if (plain && !FT_Load_Sfnt_Table(face, 0, 0, plain, &length))
            entry->second = hb_blob_create(reinterpret_cast<const char*>(plain), unsigned(length), HB_MEMORY_MODE_READONLY, plain, std::free);
        else std::free(plain);
        FT_Done_Face(face);
    }
    if (entry->second != file) hb_blob_destroy(file);
    return entry->second;
}

std::string system_font(const char* name) {
    if (std::string packed = asset_path(std::string("fonts/") + name); file_exists(packed)) return packed;
    for (const char* folder : SYSTEM_FOLDERS)
        if (std::string path = std::string(folder) + name; file_exists(path)) return path;
    return {};
}

Cut* open_cut(const std::string& path, int weight) {
    static auto& all = *new std::map<std::pair<std::string, int>, std::unique_ptr<Cut>>;
    const auto [entry, is_new] = all.try_emplace({path, weight});
    if (!is_new) return entry->second.get();
    hb_blob_t* data = font_data(path);
    unsigned size = 0;
    const char* bytes = data ? hb_blob_get_data(data, &size) : nullptr;
    FT_Face face = nullptr;
    if (!size || FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes), FT_Long(size), 0, &face)) return nullptr;

    hb_face_t* shape_face = hb_face_create(data, 0);
    hb_font_t* shapes = hb_font_create(shape_face);
    hb_ot_font_set_funcs(shapes);
    if (FT_HAS_MULTIPLE_MASTERS(face)) {
        FT_Fixed axes[] = {FT_Fixed(weight) << 16};
        FT_Set_Var_Design_Coordinates(face, 1, axes);
        const hb_variation_t weight_axis{HB_TAG('w', 'g', 'h', 't'), float(weight)};
        hb_font_set_variations(shapes, &weight_axis, 1);
    }
    hb_face_destroy(shape_face);

    entry->second = std::make_unique<Cut>(Cut{face, shapes, double(face->ascender) / face->units_per_EM, -double(face->descender) / face->units_per_EM, uint16_t(all.size())});
    return entry->second.get();
}

std::vector<Cut*> find_cuts(Typeface face, int weight) {
    std::vector<Cut*> cuts;
    auto add = [&cuts](Cut* cut) {
        if (cut) cuts.push_back(cut);
    };
    const bool bold = weight >= BOLD_FROM;
    if (face == Typeface::mono) {
        add(open_cut(system_font(MONO[bold]), 0));
    } else {
        for (const char* file : OWN[face == Typeface::nunito]) add(open_cut(asset_path(file), weight));
        static bool told = false;
        if (cuts.empty() && !std::exchange(told, true)) log_line("The game's own fonts are missing: it shows its texts in another one.");
    }
    add(open_cut(system_font(FALLBACK[bold]), 0));
    static bool told = false;
    if (cuts.empty() && !std::exchange(told, true)) log_line("There is no font at all: texts can't be shown.");
    return cuts;
}

GlyphPicture filled(FT_Glyph shape, int shift) {
    FT_Vector pen{shift, 0};
    GlyphPicture picture;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &pen, 0)) return picture;  // a new glyph; the shape stays
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    const FT_Bitmap& bitmap = drawn->bitmap;
    picture = {drawn->left, drawn->top, int(bitmap.width), int(bitmap.rows), {}};
    picture.coverage.resize(size_t(picture.w) * size_t(picture.h));
    for (int y = 0; y < picture.h; y++) std::copy_n(bitmap.buffer + long(y) * bitmap.pitch, picture.w, picture.coverage.data() + size_t(y) * size_t(picture.w));
    FT_Done_Glyph(shape);
    return picture;
}

// The line along the letter's edge. The stroker leaves holes where the eye of a letter is narrower than the line: discs along the edge,
// a pixel smaller than the line, close them and leave its rims alone.
GlyphPicture outlined(FT_Glyph shape, int shift, int width, const GlyphPicture& letter) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library(), &stroker)) return {};
    FT_Stroker_Set(stroker, FT_Fixed(width) * 32, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph line = shape;
    GlyphPicture picture;
    if (!FT_Glyph_Stroke(&line, stroker, 0)) {
        picture = filled(line, shift);
        FT_Done_Glyph(line);
    }
    FT_Stroker_Done(stroker);

    const double radius = width / 2.0 - 1;
    const int reach = int(std::ceil(radius));
    for (int y = 0; radius > 0 && y < letter.h; y++)
        for (int x = 0; x < letter.w; x++) {
            const int covered = letter.coverage[size_t(y) * size_t(letter.w) + size_t(x)];
            if (covered == 0 || covered == 255) continue;
            const int column = letter.left + x - picture.left, row = picture.top - letter.top + y;
            for (int v = std::max(0, row - reach); v <= std::min(picture.h - 1, row + reach); v++) {
                const int half = int(std::sqrt(std::max(0.0, radius * radius - (v - row) * (v - row))));
                const int from = std::max(0, column - half), to = std::min(picture.w, column + half + 1);
                if (from < to) std::fill_n(picture.coverage.begin() + long(v) * picture.w + from, to - from, uint8_t(255));
            }
        }
    return picture;
}

}  // namespace

std::span<Cut* const> cuts_of(Typeface face, int weight) {
    static auto& all = *new std::map<std::pair<Typeface, int>, std::vector<Cut*>>;
    const auto [entry, is_new] = all.try_emplace({face, weight});
    if (is_new) entry->second = find_cuts(face, weight);
    return entry->second;
}

GlyphPicture draw_glyph(const Cut& cut, uint32_t glyph, int px, int shift, int outline) {
    FT_Face face = cut.glyphs;
    FT_Glyph shape = nullptr;
    if (FT_Set_Pixel_Sizes(face, 0, FT_UInt(px)) || FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &shape)) return {};
    GlyphPicture picture = filled(shape, shift);
    if (outline > 0) picture = outlined(shape, shift, outline, picture);
    FT_Done_Glyph(shape);
    return picture;
}

}  // namespace tuft
