// Pictures in memory and on the GPU. An Image is straight RGBA; a Texture is premultiplied.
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

struct Image {
    int w = 0, h = 0;
    std::vector<uint8_t> rgba;  // w × h × 4, rows from the top

    Image() = default;
    Image(int width, int height) : w(width), h(height), rgba(size_t(width) * height * 4) {}
    bool empty() const { return rgba.empty(); }
    uint8_t* at(int x, int y) { return rgba.data() + (size_t(y) * w + x) * 4; }
    const uint8_t* at(int x, int y) const { return rgba.data() + (size_t(y) * w + x) * 4; }
};

// Each answers an empty image, or false, where it can't be done; the reason is logged.
Image load_png(const std::string& path);
bool save_png(const Image& image, const std::string& path);  // safely: the old file stays until the new one is whole
Image render_svg(std::string_view svg, int w, int h);        // fitted into w × h pixels, in the middle

// A picture on the GPU. It lives as long as somebody holds it; its pixels may be replaced.
class Texture {
public:
    virtual ~Texture() = default;
    virtual int width() const = 0;
    virtual int height() const = 0;
    virtual void update(const Image& image) = 0;  // of the same size
};
using TexturePtr = std::shared_ptr<Texture>;

TexturePtr make_texture(const Image& image);

// Draws a list into a new texture of w × h pixels, at once, on a transparent ground. Nothing where no GPU is open.
TexturePtr render_texture(const DrawList& list, int w, int h);
// What a texture shows; waits for the GPU.
Image read_back(const Texture& texture);

}  // namespace tuft
