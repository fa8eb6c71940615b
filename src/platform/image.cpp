#include "platform/image.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "platform/atlas_store.h"
#include "platform/files.h"

namespace tuft {
namespace {

constexpr int MOST = 16384;  // pixels a side

struct FreeSurface {
    void operator()(SDL_Surface* s) const { SDL_FreeSurface(s); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

struct CloseStream {
    void operator()(SDL_RWops* rw) const { SDL_RWclose(rw); }
};
using Stream = std::unique_ptr<SDL_RWops, CloseStream>;
Stream read_from(std::string_view bytes) { return Stream(SDL_RWFromConstMem(bytes.data(), int(bytes.size()))); }

Image image_of(Surface surface) {
    if (!surface || surface->w > MOST || surface->h > MOST) return {};
    const Surface plain(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!plain) return {};
    Image image(plain->w, plain->h);
    for (int y = 0; y < image.h; y++) std::memcpy(image.at(0, y), static_cast<const uint8_t*>(plain->pixels) + size_t(y) * plain->pitch, size_t(image.w) * 4);
    return image;
}

// Where the encoder's bytes go.
SDL_RWops* writer_to(std::string& text) {
    SDL_RWops* out = SDL_AllocRW();
    if (!out) return nullptr;
    out->type = SDL_RWOPS_UNKNOWN;
    out->hidden.unknown.data1 = &text;
    out->size = [](SDL_RWops* rw) { return Sint64(static_cast<std::string*>(rw->hidden.unknown.data1)->size()); };
    out->seek = [](SDL_RWops* rw, Sint64 by, int) { return by ? Sint64(-1) : Sint64(static_cast<std::string*>(rw->hidden.unknown.data1)->size()); };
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

}  // namespace

std::vector<uint32_t> premultiplied(const Image& image) {
    std::vector<uint32_t> pixels(image.rgba.size() / 4);
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint8_t* p = &image.rgba[4 * i];
        const uint32_t a = p[3];
        const auto part = [a](uint32_t colour) { return (colour * a + 127) / 255; };
        pixels[i] = part(p[0]) | part(p[1]) << 8 | part(p[2]) << 16 | a << 24;
    }
    return pixels;
}

Image load_png(const std::string& path) {
    const auto bytes = read_file(path);
    if (!bytes) {
        log_line("No picture at " + path);
        return {};
    }
    const Stream in = read_from(*bytes);
    Image image = image_of(Surface(IMG_LoadPNG_RW(in.get())));
    if (image.empty()) log_line("Not a readable PNG: " + path);
    return image;
}

bool save_png(const Image& image, const std::string& path) {
    if (image.empty()) {
        log_line("An empty picture can't be saved: " + path);
        return false;
    }
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(image.rgba.data()), image.w, image.h, 32, image.w * 4, SDL_PIXELFORMAT_RGBA32));
    std::string bytes;
    const Stream out(writer_to(bytes));
    if (!surface || !out || IMG_SavePNG_RW(surface.get(), out.get(), 0) != 0) {
        log_line("The picture can't be written as PNG: " + path);
        return false;
    }
    return write_file(path, bytes);
}

Image render_svg(std::string_view svg, int w, int h) {
    if (w <= 0 || h <= 0 || w > MOST || h > MOST) return {};
    const Stream in = read_from(svg.find("<svg") == svg.npos ? "" : svg);
    const Image drawn = in ? image_of(Surface(IMG_LoadSizedSVG_RW(in.get(), w, h))) : Image();
    if (drawn.empty()) {
        log_line("Not a readable SVG");
        return {};
    }
    if (drawn.w == w && drawn.h == h) return drawn;
    // It keeps its proportions, so one side may fall short.
    Image image(w, h);
    const int x = std::max(0, (w - drawn.w) / 2), y = std::max(0, (h - drawn.h) / 2);
    for (int row = 0; row < std::min(h, drawn.h); row++) std::memcpy(image.at(x, y + row), drawn.at(0, row), size_t(std::min(w, drawn.w)) * 4);
    return image;
}

}  // namespace tuft
