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

// Widths and heights of a radial gradient's picture, in texels.
constexpr int COARSE_SIZE = 64, MEDIUM_SIZE = 128, FINE_SIZE = 256;
// Steepest gradient that MEDIUM_SIZE is enough for: a channel changes from 0 to 1 within a third of the radius.
constexpr float MEDIUM_STEEPNESS = 3;

// Glyphs may use all rows of the atlas. Gradients and icons may only use this many rows from the top. Icons get fewer,
// because they usually stay in the atlas until the game is closed.
constexpr int GRADIENT_ROWS = ATLAS_HEIGHT / 4 * 3;
constexpr int ICON_ROWS = ATLAS_HEIGHT / 2;
constexpr int MAX_ICON_SIZE = 256;            // largest width and height of an icon in the atlas, in texels
constexpr size_t MAX_CACHED_GRADIENTS = 600;  // if there are more, unused ones are freed

using GradientCache = std::unordered_map<uint64_t, std::shared_ptr<const AtlasRegion>>;
GradientCache& gradient_cache();

void free_unused_gradients() {
    std::erase_if(gradient_cache(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

GradientCache& gradient_cache() {
    static GradientCache& cache = *[] {
        on_atlas_full(free_unused_gradients);
        return new GradientCache;
    }();
    return cache;
}

// Returns a key that is the same for gradients that look the same.
uint64_t gradient_key(std::span<const ColourStop> stops, std::initializer_list<float> shape) {
    Hash key;
    for (const float v : shape) key.add(std::llround(v * 1000));
    for (const ColourStop& stop : stops) {
        const uint32_t opaque = pack_premultiplied(stop.colour.with_alpha(1));
        key.add(std::llround(stop.at * 10000)).add(opaque).add(channel_byte(stop.colour.a));
    }
    return key.value;
}

// Returns the cached gradient with this key. If there is none, calls `paint` and caches the result, unless it is null.
template <class Paint>
std::shared_ptr<const AtlasRegion> cached_gradient(uint64_t key, Paint&& paint) {
    GradientCache& cache = gradient_cache();
    if (const auto found = cache.find(key); found != cache.end()) return found->second;
    if (cache.size() >= MAX_CACHED_GRADIENTS) free_unused_gradients();
    std::shared_ptr<const AtlasRegion> region = paint();
    if (region) cache[key] = region;
    return region;
}

// Returns a pointer to the region that also keeps the piece reserved.
std::shared_ptr<const AtlasRegion> region_with_piece(std::shared_ptr<AtlasPiece> piece, AtlasRegion region) {
    struct RegionWithPiece {
        std::shared_ptr<AtlasPiece> piece;
        AtlasRegion region;
    };
    auto both = std::make_shared<RegionWithPiece>(RegionWithPiece{std::move(piece), region});
    return {both, &both->region};
}

// Returns `count` evenly spaced colours of a gradient, as the atlas holds them.
std::vector<uint32_t> sample_colours(std::span<const ColourStop> stops, int count) {
    std::vector<uint32_t> colours(size_t(count), 0);
    for (int i = 0; i < count; i++) {
        const Colour colour = colour_at(stops, float(i) / float(count - 1));
        colours[size_t(i)] = pack_premultiplied(colour);
    }
    return colours;
}

// Returns the largest difference between two colours in any channel, as they appear with their alpha.
float largest_difference(Colour a, Colour b) {
    const float red = std::abs(a.r * a.a - b.r * b.a), green = std::abs(a.g * a.a - b.g * b.a);
    const float blue = std::abs(a.b * a.a - b.b * b.a), alpha = std::abs(a.a - b.a);
    return std::max({red, green, blue, alpha});
}

// Returns how fast a channel changes where it changes fastest: 1 if it takes the gradient's whole length from 0 to 1.
float steepness(std::span<const ColourStop> stops) {
    float steepest = 0;
    for (size_t i = 1; i < stops.size(); i++) {
        const float difference = largest_difference(stops[i - 1].colour, stops[i].colour);
        const float length = std::max(stops[i].at - stops[i - 1].at, 1e-4f);
        if (difference > 0) steepest = std::max(steepest, difference / length);
    }
    return steepest;
}

// Returns the position in a radial gradient at which a point has its colour, or nullopt where the gradient draws
// nothing.
//
// At position t, the gradient's circle has the centre start·(1 − t) and the radius r0 + t·(r1 − r0). The point lies on
// it if t solves the quadratic equation a·t² − 2·b·t + c = 0. If there are two solutions, the canvas shows the larger
// one whose radius isn't negative.
std::optional<double> radial_position(Vec2 point, Vec2 start, double r0, double r1) {
    const Vec2 to_end = Vec2{} - start, to_point = point - start;
    const double dr = r1 - r0;
    const double a = dot(to_end, to_end) - dr * dr;
    const double b = dot(to_point, to_end) + r0 * dr;
    const double c = dot(to_point, to_point) - r0 * r0;
    if (std::abs(a) < 1e-9) return std::abs(b) < 1e-12 ? 0 : c / (2 * b);
    const double discriminant = b * b - a * c;
    if (discriminant < 0) return {};
    const double t1 = (b + std::sqrt(discriminant)) / a, t2 = (b - std::sqrt(discriminant)) / a;
    for (const double t : {std::max(t1, t2), std::min(t1, t2)})
        if (r0 + t * dr >= 0) return t;
    return {};
}

// Returns the picture of a radial gradient, `size` texels wide, with a margin of one more texel on each side for smooth
// sampling.
std::vector<uint32_t> radial_gradient_pixels(const RadialGradient& gradient, int size) {
    const std::vector<uint32_t> colours = sample_colours(gradient.stops, 4 * size);
    const double last = double(colours.size() - 1);
    std::vector<uint32_t> pixels;
    pixels.reserve(size_t(size + 2) * size_t(size + 2));
    for (int y = -1; y <= size; y++)
        for (int x = -1; x <= size; x++) {
            const Vec2 point{(x + 0.5) / size * 2 - 1, (y + 0.5) / size * 2 - 1};
            const auto t = radial_position(point, gradient.start_centre, gradient.start_radius, gradient.end_radius);
            if (!t) pixels.push_back(0);
            else if (*t > 0) pixels.push_back(colours[size_t(std::min(*t, 1.0) * last + 0.5)]);
            else pixels.push_back(colours.front());
        }
    return pixels;
}

std::shared_ptr<const AtlasRegion> radial_gradient_of_size(const RadialGradient& gradient, int size) {
    const Vec2 start = gradient.start_centre;
    const uint64_t key = gradient_key(
        gradient.stops, {float(start.x), float(start.y), gradient.start_radius, gradient.end_radius, float(size)});
    return cached_gradient(key, [&]() -> std::shared_ptr<const AtlasRegion> {
        auto piece = reserve_atlas_piece(size + 2, size + 2, GRADIENT_ROWS);
        if (!piece) return nullptr;
        write_atlas_piece(*piece, radial_gradient_pixels(gradient, size));
        const AtlasRegion region = piece->region(1, 1);
        return region_with_piece(std::move(piece), region);
    });
}

}  // namespace

AtlasRegion white_region() {
    static const auto piece = [] {
        auto white = reserve_atlas_piece(4, 4);
        write_atlas_piece(*white, std::vector<uint32_t>(16, 0xFFFFFFFFu));
        return white;
    }();
    return piece->region(2, 2);
}

Colour colour_at(std::span<const ColourStop> stops, float t) {
    if (stops.empty()) return {0, 0, 0, 0};
    if (t <= stops.front().at) return stops.front().colour;
    for (size_t i = 1; i < stops.size(); i++) {
        if (t > stops[i].at) continue;
        const ColourStop &before = stops[i - 1], &after = stops[i];
        const float k = after.at > before.at ? (t - before.at) / (after.at - before.at) : 0;
        const Colour a = before.colour, b = after.colour;
        return {a.r + (b.r - a.r) * k, a.g + (b.g - a.g) * k, a.b + (b.b - a.b) * k, a.a + (b.a - a.a) * k};
    }
    return stops.back().colour;
}

std::shared_ptr<const AtlasRegion> atlas_linear_gradient(std::span<const ColourStop> stops) {
    return cached_gradient(gradient_key(stops, {}), [&]() -> std::shared_ptr<const AtlasRegion> {
        // The row is as wide as the atlas, because the GPU repeats the outermost colours beyond the texture's edges.
        auto piece = reserve_atlas_piece(ATLAS_WIDTH, 1, GRADIENT_ROWS);
        if (!piece) return nullptr;
        write_atlas_piece(*piece, sample_colours(stops, ATLAS_WIDTH));
        const AtlasRegion region = piece->region(0.5f, 0.5f);
        return region_with_piece(std::move(piece), region);
    });
}

std::shared_ptr<const AtlasRegion> atlas_radial_gradient(const RadialGradient& gradient) {
    if (gradient.is_shown_large) {
        // The colours change fastest where the two circles are closest to each other.
        const float min_distance = gradient.end_radius - gradient.start_radius - float(gradient.start_centre.length());
        const bool is_soft = steepness(gradient.stops) <= MEDIUM_STEEPNESS * min_distance;
        if (auto region = radial_gradient_of_size(gradient, is_soft ? MEDIUM_SIZE : FINE_SIZE)) return region;
    }
    return radial_gradient_of_size(gradient, COARSE_SIZE);
}

// ---- Textures in the atlas ----

namespace {

class AtlasTexture final : public Texture {
public:
    // The piece has a margin of one texel on each side.
    explicit AtlasTexture(std::shared_ptr<AtlasPiece> piece)
        : piece_(std::move(piece)), region_(piece_->region(1, 1)) {}
    int width() const override { return piece_->w - 2; }
    int height() const override { return piece_->h - 2; }
    const AtlasRegion* region() const { return &region_; }

    void update(const Image& image) override {
        const int w = width(), h = height();
        if (image.w != w || image.h != h) return;
        // The margin repeats the outermost pixels, so that smooth sampling never reads a neighbouring piece.
        const std::vector<uint32_t> pixels = premultiplied_pixels(image);
        std::vector<uint32_t> with_margin;
        with_margin.reserve(size_t(piece_->w) * size_t(piece_->h));
        for (int y = -1; y <= h; y++)
            for (int x = -1; x <= w; x++) {
                const size_t row = size_t(std::clamp(y, 0, h - 1)), column = size_t(std::clamp(x, 0, w - 1));
                with_margin.push_back(pixels[row * size_t(w) + column]);
            }
        write_atlas_piece(*piece_, with_margin);
    }

private:
    std::shared_ptr<AtlasPiece> piece_;
    AtlasRegion region_;
};

}  // namespace

TexturePtr make_atlas_texture(const Image& image) {
    const bool is_small = !image.empty() && image.w <= MAX_ICON_SIZE && image.h <= MAX_ICON_SIZE;
    auto piece = is_small ? reserve_atlas_piece(image.w + 2, image.h + 2, ICON_ROWS) : nullptr;
    if (!piece) return make_texture(image);
    auto texture = std::make_shared<AtlasTexture>(std::move(piece));
    texture->update(image);
    return texture;
}

const AtlasRegion* atlas_region_of(const Texture* texture) {
    const auto* const in_atlas = dynamic_cast<const AtlasTexture*>(texture);
    return in_atlas ? in_atlas->region() : nullptr;
}

}  // namespace tuft
