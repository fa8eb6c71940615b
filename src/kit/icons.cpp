/*
 * Turns SVG documents into textures when they are needed, and caches both the documents and the
 * textures. An Icon made here holds no texture, but a function that finds or renders one for the
 * pixel density it is given. The same Icon therefore keeps working when the density or the GPU
 * context changes.
 */
#include "kit/icons.h"

#include <map>
#include <tuple>

#include "platform/atlas_texture.h"
#include "platform/files.h"
#include "platform/renderer.h"

namespace tuft::kit {

namespace {

// Turns an image grey and pale.
void make_grey(Image& image) {
    for (size_t i = 0; i + 3 < image.rgba.size(); i += 4) {
        uint8_t* pixel = &image.rgba[i];
        // The weights add up to 1, so white stays 255. Adding 0.5 makes the cast round to the
        // nearest value.
        const auto luminance = uint8_t(0.2126 * pixel[0] + 0.7152 * pixel[1] + 0.0722 * pixel[2] + 0.5);
        pixel[0] = pixel[1] = pixel[2] = luminance;
        pixel[3] = uint8_t(0.3 * pixel[3] + 0.5);
    }
}

Image render_or_log(const std::string& svg, int width, int height) {
    Image image = render_svg(svg, width, height);
    if (!image.empty()) return image;
    log_line("UiKit: bad svg");
    // The blank image becomes a texture like any other, so svg_to_texture can cache it instead of
    // rendering and logging the bad document again on each use.
    return Image(width, height);
}

// Returns the texture of an SVG document. Textures are cached until a new GPU context makes them invalid.
TexturePtr svg_to_texture(const std::shared_ptr<const std::string>& svg, double w, double h, double scale, bool grey) {
    static std::map<std::tuple<std::string, double, double, double, bool>, TexturePtr> cache;
    static int cache_generation = 0;
    if (cache_generation != gpu_generation()) cache.clear();
    cache_generation = gpu_generation();

    // The whole document is part of the key, so equal documents share a texture. A new key starts
    // with a null pointer, which the next line tests.
    TexturePtr& texture = cache[{*svg, w, h, scale, grey}];
    if (!texture) {
        // A very small icon still gets one pixel. A size of 20 at scale 1.5 gives 30 pixels.
        Image image = render_or_log(*svg, std::max(1, int(w * scale)), std::max(1, int(h * scale)));
        if (grey) make_grey(image);
        texture = make_atlas_texture(image);
    }
    return texture;
}

// Returns the SVG document of an icon. If there is no such icon, returns the document of the biscuit.
std::shared_ptr<const std::string> load_icon(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const std::string>, std::less<>> cache;
    if (const auto known = cache.find(name); known != cache.end()) return known->second;
    const auto text = read_file(asset_path("icons/" + std::string(name) + ".svg"));
    const bool is_biscuit = name == "bisc";
    // The biscuit must not fall back to itself, or a missing biscuit file would recurse without
    // end.
    auto svg = text || is_biscuit ? std::make_shared<const std::string>(text.value_or("")) : load_icon("bisc");
    // A missing icon is stored under its own name too, so its file is looked for only once.
    return cache.emplace(name, std::move(svg)).first->second;
}

Icon make_icon(std::shared_ptr<const std::string> svg, double w, double h, bool grey) {
    return {w, h, [=](double pixels_per_unit) { return svg_to_texture(svg, w, h, icon_scale(pixels_per_unit), grey); }};
}

}  // namespace

// Rounds up, so that up to the limit of 4 an icon isn't stretched: 1.3 becomes 2.6, then 3, then
// 1.5.
double icon_scale(double pixels_per_unit) { return std::clamp(std::ceil(2 * pixels_per_unit) / 2, 1.0, 4.0); }

Icon icon_texture(std::string_view name, double size, bool grey) {
    return make_icon(load_icon(name), size, size, grey);
}

Icon svg_texture(std::string_view svg, double w, double h, bool grey) {
    return make_icon(std::make_shared<const std::string>(svg), w, h, grey);
}

std::unique_ptr<PictureBox> icon(std::string_view name, double size) {
    auto box = std::make_unique<PictureBox>(icon_texture(name, size));
    box->set_min_size(size, size);
    box->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    box->touch_filter = TouchFilter::ignore;
    return box;
}

}  // namespace tuft::kit
