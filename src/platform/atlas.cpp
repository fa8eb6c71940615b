// What the atlas holds besides glyphs: white, the colours of gradients, and small pictures.
#include "platform/atlas.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <unordered_map>

#include "base/hash.h"
#include "platform/atlas_store.h"
#include "platform/atlas_texture.h"
#include "platform/draw_list.h"

namespace tuft {
namespace {

constexpr int COARSE_SIZE = 64, SOFT_SIZE = 128, FINE_SIZE = 256;  // texels across a radial gradient
constexpr float SOFT = 3;                    // from black to white over a third of the radius
constexpr int ROWS = ATLAS_HEIGHT / 4 * 3;   // the rest is kept for glyphs
constexpr int ICON_ROWS = ATLAS_HEIGHT / 2;  // whoever draws icons holds them for good: the rest is for what comes and goes
constexpr int LARGEST_ICON = 256;            // texels a side
constexpr size_t MOST_KEPT = 600;            // gradients that are kept though nobody holds them

using Kept = std::unordered_map<uint64_t, std::shared_ptr<const AtlasRegion>>;
Kept& all_kept();

void drop_unheld() {
    std::erase_if(all_kept(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

Kept& all_kept() {
    static Kept& all = *[] {
        on_atlas_full(drop_unheld);
        return new Kept;
    }();
    return all;
}

uint64_t key_of(std::span<const ColourStop> stops, std::initializer_list<float> shape) {
    Hash key;
    for (const float v : shape) key.add(std::llround(v * 1000));
    for (const ColourStop& stop : stops) {
        const uint32_t opaque = pack_premultiplied(stop.colour.with_alpha(1));
        key.add(std::llround(stop.at * 10000)).add(opaque).add(channel_byte(stop.colour.a));
    }
    return key.value;
}

// The region kept under the key; `paint` makes it the first time.
template <class Paint>
std::shared_ptr<const AtlasRegion> kept(uint64_t key, Paint&& paint) {
    Kept& all = all_kept();
    if (const auto found = all.find(key); found != all.end()) return found->second;
    if (all.size() >= MOST_KEPT) drop_unheld();
    auto region = paint();
    if (region) all[key] = region;
    return region;
}

// Whoever holds the region holds its piece.
std::shared_ptr<const AtlasRegion> held_by(std::shared_ptr<AtlasPiece> piece, AtlasRegion region) {
    struct Held {
        std::shared_ptr<AtlasPiece> piece;
        AtlasRegion region;
    };
    auto held = std::make_shared<Held>(Held{std::move(piece), region});
    return {held, &held->region};
}

// So many colours along the stops, from the way's start to its end.
std::vector<uint32_t> colours_along(std::span<const ColourStop> stops, int count) {
    std::vector<uint32_t> colours(size_t(count), 0);
    for (int i = 0; i < count; i++) {
        const Colour colour = colour_at(stops, float(i) / float(count - 1));
        colours[size_t(i)] = pack_premultiplied(colour);
    }
    return colours;
}

// How much a channel changes at most on the way from the first stop to the last.
float steepness(std::span<const ColourStop> stops) {
    float most = 0;
    for (size_t i = 1; i < stops.size(); i++) {
        const Colour a = stops[i - 1].colour, b = stops[i].colour;
        const float change = std::max({std::abs(a.r * a.a - b.r * b.a), std::abs(a.g * a.a - b.g * b.a), std::abs(a.b * a.a - b.b * b.a), std::abs(a.a - b.a)});
        if (change > 0) most = std::max(most, change / std::max(stops[i].at - stops[i - 1].at, 1e-4f));
    }
    return most;
}

// Where on the way between two circles, the second around (0, 0), a point lies; nothing where neither passes over it.
std::optional<double> between_circles(Vec2 p, Vec2 from, double r0, double r1) {
    const Vec2 way = Vec2{} - from, off = p - from;
    const double dr = r1 - r0, a = dot(way, way) - dr * dr, b = dot(off, way) + r0 * dr, c = dot(off, off) - r0 * r0;
    if (std::abs(a) < 1e-9) return std::abs(b) < 1e-12 ? 0 : c / (2 * b);
    const double disc = b * b - a * c;
    if (disc < 0) return {};
    const double t1 = (b + std::sqrt(disc)) / a, t2 = (b - std::sqrt(disc)) / a;
    for (const double t : {std::max(t1, t2), std::min(t1, t2)})
        if (r0 + t * dr >= 0) return t;
    return {};
}

}  // namespace

AtlasRegion white_region() {
    static const auto piece = [] {
        auto made = atlas_take(4, 4);
        atlas_write(*made, std::vector<uint32_t>(16, 0xFFFFFFFFu));
        return made;
    }();
    return piece->region(2, 2);
}

Colour colour_at(std::span<const ColourStop> stops, float t) {
    if (stops.empty()) return {0, 0, 0, 0};
    if (t <= stops.front().at) return stops.front().colour;
    for (size_t i = 1; i < stops.size(); i++) {
        if (t > stops[i].at) continue;
        const ColourStop &a = stops[i - 1], &b = stops[i];
        const float k = b.at > a.at ? (t - a.at) / (b.at - a.at) : 0;
        return {a.colour.r + (b.colour.r - a.colour.r) * k, a.colour.g + (b.colour.g - a.colour.g) * k, a.colour.b + (b.colour.b - a.colour.b) * k,
                a.colour.a + (b.colour.a - a.colour.a) * k};
    }
    return stops.back().colour;
}

std::shared_ptr<const AtlasRegion> atlas_linear_gradient(std::span<const ColourStop> stops) {
    // It is a row from edge to edge: beyond its ends the texture's own edge goes on.
    return kept(key_of(stops, {}), [&]() -> std::shared_ptr<const AtlasRegion> {
        auto piece = atlas_take(ATLAS_WIDTH, 1, ROWS);
        if (!piece) return nullptr;
        atlas_write(*piece, colours_along(stops, ATLAS_WIDTH));
        const AtlasRegion region = piece->region(0.5f, 0.5f);
        return held_by(std::move(piece), region);
    });
}

static std::shared_ptr<const AtlasRegion> radial_gradient_of(int across, std::span<const ColourStop> stops, Vec2 from,
                                                             float r0, float r1) {
    return kept(key_of(stops, {float(from.x), float(from.y), r0, r1, float(across)}), [&]() -> std::shared_ptr<const AtlasRegion> {
        auto piece = atlas_take(across + 2, across + 2, ROWS);  // one texel more on each side, for smooth edges
        if (!piece) return nullptr;
        const std::vector<uint32_t> colours = colours_along(stops, 4 * across);
        const double last = double(colours.size() - 1);
        std::vector<uint32_t> square;
        square.reserve(size_t(across + 2) * size_t(across + 2));
        for (int j = -1; j <= across; j++)
            for (int i = -1; i <= across; i++) {
                const auto t = between_circles({(i + 0.5) / across * 2 - 1, (j + 0.5) / across * 2 - 1}, from, r0, r1);
                square.push_back(t ? colours[*t > 0 ? size_t(std::min(*t, 1.0) * last + 0.5) : 0] : 0);
            }
        atlas_write(*piece, square);
        const AtlasRegion region = piece->region(1, 1);
        return held_by(std::move(piece), region);
    });
}

std::shared_ptr<const AtlasRegion> atlas_radial_gradient(const RadialGradient& gradient) {
    const auto& [stops, from, r0, r1, fine] = gradient;
    if (fine) {
        const float way = r1 - r0 - float(from.length());
        const int size = steepness(stops) <= SOFT * way ? SOFT_SIZE : FINE_SIZE;
        if (auto region = radial_gradient_of(size, stops, from, r0, r1)) return region;
    }
    return radial_gradient_of(COARSE_SIZE, stops, from, r0, r1);
}

// ---- small pictures ----

namespace {

class AtlasPicture final : public Texture {
public:
    explicit AtlasPicture(std::shared_ptr<AtlasPiece> piece)
        : piece_(std::move(piece)), region_(piece_->region(1, 1)) {}
    int width() const override { return piece_->w - 2; }
    int height() const override { return piece_->h - 2; }
    const AtlasRegion* region() const { return &region_; }

    // Its edge is there twice: so smooth drawing never reads a neighbour.
    void update(const Image& image) override {
        const int w = width(), h = height();
        if (image.w != w || image.h != h) return;
        const std::vector<uint32_t> pixels = premultiplied(image);
        std::vector<uint32_t> framed;
        framed.reserve(size_t(piece_->w) * size_t(piece_->h));
        for (int y = -1; y <= h; y++)
            for (int x = -1; x <= w; x++) framed.push_back(pixels[size_t(std::clamp(y, 0, h - 1)) * size_t(w) + size_t(std::clamp(x, 0, w - 1))]);
        atlas_write(*piece_, framed);
    }

private:
    std::shared_ptr<AtlasPiece> piece_;
    AtlasRegion region_;
};

}  // namespace

TexturePtr make_atlas_texture(const Image& image) {
    const bool small = !image.empty() && image.w <= LARGEST_ICON && image.h <= LARGEST_ICON;
    auto piece = small ? atlas_take(image.w + 2, image.h + 2, ICON_ROWS) : nullptr;
    if (!piece) return make_texture(image);
    auto picture = std::make_shared<AtlasPicture>(std::move(piece));
    picture->update(image);
    return picture;
}

const AtlasRegion* atlas_region_of(const Texture* texture) {
    const auto* const picture = dynamic_cast<const AtlasPicture*>(texture);
    return picture ? picture->region() : nullptr;
}

}  // namespace tuft
