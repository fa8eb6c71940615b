// A test fixture that draws figures, and measures the pictures: their bounds, their colours and their differences.
#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "canvas/ctx.h"
#include "platform/image.h"
#include "platform/window.h"

namespace tuft {

// Pictures are 160 × 160 units large. Figures stand on the point (0, 0), which is a little below the middle of the
// picture. Positions in pictures are returned in units from that point.
class FigureTest : public testing::Test {
protected:
    static constexpr int PIXELS_PER_UNIT = 2;
    static constexpr int SIZE = 160 * PIXELS_PER_UNIT;  // width and height of a picture, in pixels
    static constexpr Vec2 GROUND = {80, 110};           // the point (0, 0), in units from the upper left corner

    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    // Returns a picture of what `paint` draws.
    Image picture(const std::function<void(Ctx&)>& paint) { return picture(c, paint); }
    static Image picture(Ctx& ctx, const std::function<void(Ctx&)>& paint) {
        ctx.begin(PIXELS_PER_UNIT);
        ctx.translate(GROUND.x, GROUND.y);
        paint(ctx);
        ctx.end();
        return read_back(*render_texture(ctx.commands(), SIZE, SIZE));
    }

    // Returns the share of pixels that clearly differ, 0 to 1. Both pictures are compared on a white background.
    static double difference(const Image& a, const Image& b) {
        constexpr int VISIBLE_DIFFERENCE = 24;  // in one colour channel, of 255
        const auto on_white = [](const Image& image, size_t pixel, size_t channel) {
            const int alpha = image.rgba[pixel + 3];
            return 255 + (image.rgba[pixel + channel] - 255) * alpha / 255;
        };
        int differing_pixels = 0;
        for (size_t pixel = 0; pixel < a.rgba.size(); pixel += 4) {
            int max_difference = 0;
            for (size_t channel = 0; channel < 3; channel++) {
                const int change = on_white(a, pixel, channel) - on_white(b, pixel, channel);
                max_difference = std::max(max_difference, std::abs(change));
            }
            if (max_difference > VISIBLE_DIFFERENCE) differing_pixels++;
        }
        return double(differing_pixels) / (SIZE * SIZE);
    }

    // Returns the average position of all opaque pixels with about this colour, or nullopt if there are none.
    static std::optional<Vec2> middle_of(const Image& image, Colour colour, int tolerance = 12) {
        const auto is_near = [tolerance](uint8_t value, float channel) {
            return std::abs(value - channel_byte(channel)) <= tolerance;
        };
        Vec2 sum;
        int count = 0;
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++) {
                const uint8_t* pixel = image.at(x, y);
                const bool is_opaque = pixel[3] >= 250;
                const bool has_colour =
                    is_near(pixel[0], colour.r) && is_near(pixel[1], colour.g) && is_near(pixel[2], colour.b);
                if (!is_opaque || !has_colour) continue;
                sum += Vec2{double(x), double(y)};
                count++;
            }
        if (count == 0) return {};
        return Vec2{sum.x / count / PIXELS_PER_UNIT - GROUND.x, sum.y / count / PIXELS_PER_UNIT - GROUND.y};
    }

    // Returns whether any opaque pixel has about this colour.
    static bool shows_colour(const Image& image, Colour colour) { return middle_of(image, colour).has_value(); }

    // Returns the bounds of everything that is more than half opaque.
    static Rect painted(const Image& image) {
        int left = SIZE, right = -1, top = SIZE, bottom = -1;
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++) {
                const bool is_painted = image.at(x, y)[3] > 128;
                if (!is_painted) continue;
                left = std::min(left, x);
                right = std::max(right, x);
                top = std::min(top, y);
                bottom = std::max(bottom, y);
            }
        constexpr double UNIT = PIXELS_PER_UNIT;  // in pixels
        return {left / UNIT - GROUND.x, top / UNIT - GROUND.y, (right - left + 1) / UNIT, (bottom - top + 1) / UNIT};
    }

    Ctx c;
};

}  // namespace tuft
