/*
 * Converts pictures between PNG files, SVG text and plain RGBA pixels in memory. Decoding goes
 * from a byte stream through an SDL surface to to_image, which copies the pixels out, so that
 * SDL's objects can be freed at once. Saving goes the opposite way, and encodes into a string
 * before it touches the file. Failures come back as an empty image or false.
 */
#include "platform/image.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "platform/atlas_store.h"
#include "platform/files.h"

namespace tuft {
namespace {

constexpr int MAX_SIDE = 16384;  // pixels

struct FreeSurface {
    void operator()(SDL_Surface* s) const { SDL_FreeSurface(s); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

struct CloseStream {
    void operator()(SDL_RWops* rw) const { SDL_RWclose(rw); }
};
using Stream = std::unique_ptr<SDL_RWops, CloseStream>;
// The stream doesn't copy the bytes, so they have to outlive it.
Stream read_from(std::string_view bytes) { return Stream(SDL_RWFromConstMem(bytes.data(), int(bytes.size()))); }

// Returns an empty image if there is no surface, or if it is too large.
Image to_image(const Surface& surface) {
    if (!surface || surface->w > MAX_SIDE || surface->h > MAX_SIDE) return {};
    // Decoders may deliver palettes or other layouts. This format has the bytes red, green, blue,
    // alpha in memory on every processor, which is the order that premultiplied_pixels reads.
    const Surface rgba(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rgba) return {};
    Image image(rgba->w, rgba->h);
    for (int y = 0; y < image.h; y++) {
        // SDL may pad its rows, so the pitch can exceed w * 4 and the rows have to be copied one
        // by one.
        const uint8_t* const row = static_cast<const uint8_t*>(rgba->pixels) + size_t(y) * rgba->pitch;
        std::memcpy(image.at(0, y), row, size_t(image.w) * 4);
    }
    return image;
}

// Returns an SDL stream that writes to the end of a string.
SDL_RWops* write_to(std::string& text) {
    SDL_RWops* out = SDL_AllocRW();
    if (!out) return nullptr;
    out->type = SDL_RWOPS_UNKNOWN;
    // The stream only borrows the string, which must stay alive until the stream is closed.
    out->hidden.unknown.data1 = &text;
    out->size = [](SDL_RWops* rw) { return Sint64(static_cast<std::string*>(rw->hidden.unknown.data1)->size()); };
    // The encoder only asks for the current position.
    out->seek = [](SDL_RWops* rw, Sint64 offset, int) { return offset ? Sint64(-1) : SDL_RWsize(rw); };
    out->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t(0); };
    out->write = [](SDL_RWops* rw, const void* from, size_t size, size_t count) {
        static_cast<std::string*>(rw->hidden.unknown.data1)->append(static_cast<const char*>(from), size * count);
        return count;
    };
    out->close = [](SDL_RWops* rw) {
        SDL_FreeRW(rw);
        return 0;
    };
    return out;
}

// Copies an image into the middle of an empty one of w × h pixels.
Image centred(const Image& image, int w, int h) {
    Image result(w, h);
    // A 64 × 32 drawing in a 64 × 64 image starts at y = 16, which leaves 16 transparent rows
    // above and below. A drawing larger than the target starts at 0 and loses its right or lower
    // edge.
    const int x = std::max(0, (w - image.w) / 2), y = std::max(0, (h - image.h) / 2);
    const int rows = std::min(h, image.h), columns = std::min(w, image.w);
    for (int row = 0; row < rows; row++) std::memcpy(result.at(x, y + row), image.at(0, row), size_t(columns) * 4);
    return result;
}

}  // namespace

std::vector<uint32_t> premultiplied_pixels(const Image& image) {
    std::vector<uint32_t> pixels(image.rgba.size() / 4);
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint8_t* p = &image.rgba[4 * i];
        const uint32_t alpha = p[3];
        // Adding 127 rounds to the nearest value: 201 at alpha 128 gives (25728 + 127) / 255 =
        // 101, where plain division would give 100.
        const auto scaled = [alpha](uint32_t channel) { return (channel * alpha + 127) / 255; };
        // Red goes into the lowest byte, so a little-endian processor stores the order that
        // gpu::Surface::update passes as GL_RGBA.
        pixels[i] = scaled(p[0]) | scaled(p[1]) << 8 | scaled(p[2]) << 16 | alpha << 24;
    }
    return pixels;
}

Image load_png(const std::string& path) {
    const auto bytes = read_file(path);
    if (!bytes) {
        log_line("can't read the picture " + path);
        return {};
    }
    const Stream in = read_from(*bytes);
    // The loader leaves the stream open. `in` closes it, before `bytes` is destroyed.
    Image image = to_image(Surface(IMG_LoadPNG_RW(in.get())));
    if (image.empty()) log_line("not a valid PNG file: " + path);
    return image;
}

bool save_png(const Image& image, const std::string& path) {
    if (image.empty()) {
        log_line("can't save an empty picture: " + path);
        return false;
    }
    uint8_t* const pixels = const_cast<uint8_t*>(image.rgba.data());  // SDL only reads the pixels
    const int row_bytes = image.w * 4;
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels, image.w, image.h, 32, row_bytes, SDL_PIXELFORMAT_RGBA32));
    std::string bytes;
    const Stream out(write_to(bytes));
    const bool is_encoded = surface && out && IMG_SavePNG_RW(surface.get(), out.get(), 0) == 0;
    if (!is_encoded) {
        log_line("can't convert the picture to PNG: " + path);
        return false;
    }
    return write_file(path, bytes);
}

Image render_svg(std::string_view svg, int w, int h) {
    if (w <= 0 || h <= 0 || w > MAX_SIDE || h > MAX_SIDE) return {};
    // An XML declaration or a comment may come before the tag, so the whole text is searched.
    const bool is_svg = svg.find("<svg") != svg.npos;
    const Stream in = read_from(is_svg ? svg : "");
    const Image drawn = in ? to_image(Surface(IMG_LoadSizedSVG_RW(in.get(), w, h))) : Image();
    if (drawn.empty()) {
        log_line("not a valid SVG picture");
        return {};
    }
    // One side is shorter than asked for if the proportions differ.
    const bool has_right_size = drawn.w == w && drawn.h == h;
    return has_right_size ? drawn : centred(drawn, w, h);
}

}  // namespace tuft
