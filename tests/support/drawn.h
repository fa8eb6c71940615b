// Draws figures into pictures and compares them by what an eye would see.
#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "canvas/ctx.h"
#include "platform/image.h"
#include "platform/window.h"

namespace tuft {

// A window without a display, and pictures of 160 × 160 units with the ground point in the middle, two pixels a unit.
class FigureTest : public testing::Test {
protected:
    static constexpr int SIZE = 320;

    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    Image picture(const std::function<void(Ctx&)>& paint) { return picture(c, paint); }
    static Image picture(Ctx& on, const std::function<void(Ctx&)>& paint) {
        on.begin(2);
        on.translate(80, 110);
        paint(on);
        on.end();
        return read_back(*render_texture(on.commands(), SIZE, SIZE));
    }

    // The share of the pixels that clearly differ, on a white ground.
    static double difference(const Image& a, const Image& b) {
        const auto on_white = [](const Image& image, size_t i, size_t k) { return 255 + (image.rgba[i + k] - 255) * image.rgba[i + 3] / 255; };
        int differ = 0;
        for (size_t i = 0; i < a.rgba.size(); i += 4) {
            int most = 0;
            for (size_t k = 0; k < 3; k++) most = std::max(most, std::abs(on_white(a, i, k) - on_white(b, i, k)));
            differ += most > 24;
        }
        return double(differ) / (SIZE * SIZE);
    }

    // The middle of all pixels near a colour, in units from the ground point; nothing where there are none.
    static std::optional<Vec2> middle_of(const Image& image, Colour colour, int tolerance = 12) {
        Vec2 sum;
        int count = 0;
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++) {
                const uint8_t* p = image.at(x, y);
                if (p[3] < 250 || std::abs(p[0] - channel_byte(colour.r)) > tolerance || std::abs(p[1] - channel_byte(colour.g)) > tolerance ||
                    std::abs(p[2] - channel_byte(colour.b)) > tolerance)
                    continue;
                sum += Vec2{double(x), double(y)};
                count++;
            }
        if (!count) return {};
        return Vec2{sum.x / count / 2 - 80, sum.y / count / 2 - 110};
    }

    // What is painted at all, in units from the ground point.
    static Rect painted(const Image& image) {
        int left = SIZE, right = -1, top = SIZE, bottom = -1;
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++)
                if (image.at(x, y)[3] > 128) left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), bottom = std::max(bottom, y);
        return {left / 2.0 - 80, top / 2.0 - 110, (right - left + 1) / 2.0, (bottom - top + 1) / 2.0};
    }

    Ctx c;
};

}  // namespace tuft
