// Images in memory and textures on the GPU.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"

namespace tuft {

struct DrawList;

// An image in memory. Its colours aren't premultiplied by alpha.
struct Image {
    int w = 0, h = 0;           // pixels
    std::vector<uint8_t> rgba;  // four bytes a pixel, row by row from the top

    Image() = default;
    Image(int width, int height) : w(width), h(height), rgba(size_t(width) * height * 4) {}
    bool empty() const { return rgba.empty(); }
    // Returns the four bytes of a pixel.
    uint8_t* at(int x, int y) { return rgba.data() + (size_t(y) * w + x) * 4; }
    const uint8_t* at(int x, int y) const { return rgba.data() + (size_t(y) * w + x) * 4; }
};

// Reads a PNG file. Returns an empty image and logs the reason if the file can't be read.
Image load_png(const std::string& path);
// Writes a PNG file. Returns false and logs the reason if the file can't be written. An existing file is then
// unchanged.
bool save_png(const Image& image, const std::string& path);
// Draws an SVG in its own proportions, as large as fits into w × h pixels, and centres it. Returns an empty image if it
// can't be read.
Image render_svg(std::string_view svg, int w, int h);

// An image on the GPU, with colours premultiplied by alpha. Unless it is in the atlas, its pixels are lost when the
// window closes or the phone resets the GPU. To notice this, compare gpu_generation() in platform/renderer.h.
class Texture {
public:
    virtual ~Texture() = default;
    virtual int width() const = 0;
    virtual int height() const = 0;
    // Replaces all pixels. An image of another size is ignored.
    virtual void update(const Image& image) = 0;
};
using TexturePtr = std::shared_ptr<Texture>;

// Copies an image to the GPU. A texture that is made while no window is open stays invisible.
TexturePtr make_texture(const Image& image);
// Draws a list into a new, transparent texture of w × h pixels. Returns null while no window is open.
TexturePtr render_texture(const DrawList& list, int w, int h);
// Copies a texture back into memory. This is slow, as it waits for the GPU. Returns an empty image while no window is
// open, and for textures in the atlas.
Image read_back(const Texture& texture);

}  // namespace tuft
