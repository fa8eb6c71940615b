// Helpers for tests that look at rendered pixels: an offscreen window, functions that draw rectangles, and checks for
// the colour of a pixel.
#pragma once
#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/atlas.h"
#include "platform/renderer.h"
#include "platform/window.h"

namespace tuft {

inline constexpr uint32_t UNTINTED = 0xffffffff;  // a tint that changes nothing: opaque white
inline constexpr AtlasRegion WHOLE_TEXTURE{0, 0, 1, 1};

// Draws a rectangle that shows a region of a texture, or of the atlas if `texture` is null. `tint` is a premultiplied
// colour.
inline void add_rect(DrawList& list, const Rect& r, uint32_t tint, Blend blend = Blend::normal,
                     const AtlasRegion& region = white_region(),
                     const std::shared_ptr<const Texture>& texture = nullptr) {
    const auto first = uint32_t(list.vertices.size());
    const float x = float(r.x), y = float(r.y), right = float(r.right()), bottom = float(r.bottom());
    list.vertices.push_back({x, y, region.u0, region.v0, tint});
    list.vertices.push_back({right, y, region.u1, region.v0, tint});
    list.vertices.push_back({right, bottom, region.u1, region.v1, tint});
    list.vertices.push_back({x, bottom, region.u0, region.v1, tint});
    list.draw_next_indices(6, blend, texture);
    const uint32_t two_triangles[] = {0, 1, 2, 0, 2, 3};
    for (const uint32_t corner : two_triangles) list.indices.push_back(first + corner);
}

// Draws a rectangle of a single colour.
inline void add_rect(DrawList& list, const Rect& r, Colour colour, Blend blend = Blend::normal) {
    add_rect(list, r, pack_premultiplied(colour), blend);
}

// Returns a list that can be drawn by DrawList::Stored. `bounds` is the area that the list covers.
inline std::shared_ptr<StoredList> stored(DrawList list, const Rect& bounds) {
    auto stored = std::make_shared<StoredList>();
    stored->list = std::move(list);
    stored->bounds = bounds;
    return stored;
}

// Returns the colour of a pixel, such as "ff8000". If it isn't opaque, its alpha follows: "ff800080".
inline std::string pixel(const Image& image, int x, int y) {
    if (x < 0 || y < 0 || x >= image.w || y >= image.h) return "outside";
    const uint8_t* rgba = image.at(x, y);
    char text[9];
    std::snprintf(text, sizeof text, "%02x%02x%02x%02x", rgba[0], rgba[1], rgba[2], rgba[3]);
    const bool is_opaque = rgba[3] == 255;
    return is_opaque ? std::string(text, 6) : text;
}

// Checks that a pixel has this colour. Each of its four channels may differ by the tolerance.
inline testing::AssertionResult near(const Image& image, int x, int y, Colour colour, int tolerance = 2) {
    if (x < 0 || y < 0 || x >= image.w || y >= image.h) return testing::AssertionFailure() << "outside the picture";
    const int expected[] = {channel_byte(colour.r), channel_byte(colour.g), channel_byte(colour.b),
                            channel_byte(colour.a)};
    for (int channel = 0; channel < 4; channel++) {
        if (std::abs(expected[channel] - image.at(x, y)[channel]) <= tolerance) continue;
        return testing::AssertionFailure() << "pixel " << x << ", " << y << " is " << pixel(image, x, y) << ", not "
                                           << to_hex(colour) << " with alpha " << expected[3];
    }
    return testing::AssertionSuccess();
}

inline testing::AssertionResult near(const Image& image, Vec2 at, Colour colour, int tolerance = 2) {
    return near(image, int(at.x), int(at.y), colour, tolerance);
}

// A test with an offscreen window of 100 × 100 pixels.
class RenderedTest : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 100, .h = 100, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    // Renders a frame on a background of this colour, and returns it as an image.
    Image render(const DrawList& list, Colour background = "#ffffff") {
        const DrawList* const lists[] = {&list};
        render_frame(lists, background);
        return screenshot();
    }
    DrawList list;
};

}  // namespace tuft
