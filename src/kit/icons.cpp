#include "kit/icons.h"

#include <map>
#include <tuple>

#include "platform/atlas_texture.h"
#include "platform/files.h"
#include "platform/renderer.h"

namespace tuft::kit {

namespace {

// A pale shadow of the picture, for what the player hasn't got yet.
void make_grey(Image& image) {
    for (size_t i = 0; i + 3 < image.rgba.size(); i += 4) {
        uint8_t* p = &image.rgba[i];
        p[0] = p[1] = p[2] = uint8_t(0.2126 * p[0] + 0.7152 * p[1] + 0.0722 * p[2] + 0.5);
        p[3] = uint8_t(0.3 * p[3] + 0.5);
    }
}

// One picture for each document, size, density and greyness, for as long as its GPU is open.
TexturePtr rasterised(const std::shared_ptr<const std::string>& svg, double w, double h, double scale, bool grey) {
    static std::map<std::tuple<std::string, double, double, double, bool>, TexturePtr> kept;
    static int made_for = 0;
    if (made_for != gpu_generation()) kept.clear();
    made_for = gpu_generation();
    auto& texture = kept[{*svg, w, h, scale, grey}];
    if (!texture) {
        const int px_w = std::max(1, int(w * scale)), px_h = std::max(1, int(h * scale));
        Image image = render_svg(*svg, px_w, px_h);
        if (image.empty()) {
            log_line("UiKit: bad svg");
            image = Image(px_w, px_h);
        }
        if (grey) make_grey(image);
        texture = make_atlas_texture(image);
    }
    return texture;
}

std::shared_ptr<const std::string> document(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const std::string>, std::less<>> kept;
    if (const auto known = kept.find(name); known != kept.end()) return known->second;
    const auto text = read_file(asset_path("icons/" + std::string(name) + ".svg"));
    auto svg = text || name == "bisc" ? std::make_shared<const std::string>(text.value_or("")) : document("bisc");
    return kept.emplace(name, std::move(svg)).first->second;
}

Icon picture_of(std::shared_ptr<const std::string> svg, double w, double h, bool grey) {
    return {w, h, [=](double px) { return rasterised(svg, w, h, icon_scale(px), grey); }};
}

}  // namespace

double icon_scale(double pixels_per_unit) { return std::clamp(std::ceil(2 * pixels_per_unit) / 2, 1.0, 4.0); }

Icon icon_texture(std::string_view name, double px, bool grey) { return picture_of(document(name), px, px, grey); }
Icon svg_texture(std::string_view svg, double w, double h, bool grey) { return picture_of(std::make_shared<const std::string>(svg), w, h, grey); }

std::unique_ptr<PictureBox> icon(std::string_view name, double px) {
    auto box = std::make_unique<PictureBox>(icon_texture(name, px));
    box->set_min_size(px, px);
    box->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    box->touch_filter = TouchFilter::ignore;
    return box;
}

}  // namespace tuft::kit
