/*
 * Checks that images survive being saved as PNG and loaded again, and that SVGs are drawn at the
 * right place and size. Loading and drawing report a failure by an empty image, saving by false.
 * The pictures are tiny or simple, so that a few pixels or bytes tell whether the result is right.
 */
#include "platform/image.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>

#include "platform/files.h"

namespace tuft {
namespace {

std::string temporary_path(const char* name) {
    return (std::filesystem::temp_directory_path() / (std::to_string(getpid()) + name)).string();
}

TEST(ImageTest, ASavedPngLoadsUnchanged) {
    Image image(3, 2);
    // The image has 3 × 2 × 4 = 24 bytes, so the largest value is 23 * 11 = 253, which still fits
    // into a byte.
    for (size_t i = 0; i < image.rgba.size(); i++) image.rgba[i] = uint8_t(i * 11);  // all bytes are different
    const std::string path = temporary_path("_tuftwick_picture.png");
    ASSERT_TRUE(save_png(image, path));
    const Image loaded = load_png(path);
    EXPECT_EQ(loaded.w, 3);
    EXPECT_EQ(loaded.h, 2);
    EXPECT_EQ(loaded.rgba, image.rgba) << "transparent pixels must keep their colours, too";
    std::filesystem::remove(path);
}

TEST(ImageTest, ADamagedOrMissingPngGivesAnEmptyImage) {
    const std::string path = temporary_path("_tuftwick_damaged.png");
    ASSERT_TRUE(save_png(Image(3, 2), path));
    // A PNG starts with 8 bytes of signature and 25 of header. Cutting it at 40 bytes keeps the
    // size readable, but loses the pixels.
    const std::string first_bytes = read_file(path)->substr(0, 40);
    ASSERT_TRUE(write_file(path, first_bytes));
    EXPECT_TRUE(load_png(path).empty());
    std::filesystem::remove(path);
    EXPECT_TRUE(load_png(path).empty()) << "the file doesn't exist";
}

TEST(ImageTest, SavePngReportsFailures) {
    const Image empty_image;
    EXPECT_FALSE(save_png(empty_image, temporary_path("_tuftwick_empty.png")));
    // No folders can be created in /proc, so this path fails for every user.
    EXPECT_FALSE(save_png(Image(3, 2), "/proc/no/such/folder/a.png"));
}

// A red rectangle in the left half of a square.
const char* const LEFT_HALF_SVG = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24">
    <rect x="0" y="0" width="12" height="24" fill="#ff0000"/></svg>)";

uint8_t alpha_at(const Image& image, int x, int y) { return image.at(x, y)[3]; }

TEST(ImageTest, AnSvgFillsASquareImage) {
    // The drawing is enlarged from 24 to 60 units, so its red half covers x = 0 to 30.
    const Image image = render_svg(LEFT_HALF_SVG, 60, 60);
    ASSERT_EQ(image.w, 60);
    ASSERT_EQ(image.h, 60);
    const uint8_t red = image.at(10, 30)[0];
    EXPECT_EQ(red, 255);
    EXPECT_EQ(alpha_at(image, 10, 30), 255) << "in the left half";
    EXPECT_EQ(alpha_at(image, 10, 58), 255) << "near the bottom left corner";
    EXPECT_EQ(alpha_at(image, 45, 30), 0) << "in the right half";
}

TEST(ImageTest, AnSvgKeepsItsProportionsAndIsCentred) {
    const Image image = render_svg(LEFT_HALF_SVG, 60, 20);
    ASSERT_EQ(image.w, 60);
    ASSERT_EQ(image.h, 20);
    // The SVG is drawn as a square of 20 × 20 pixels in the middle of the image. Its red half covers x = 20 to 30.
    EXPECT_EQ(alpha_at(image, 25, 10), 255) << "in the red half";
    // If the drawing were stretched to the whole width, this point would be red.
    EXPECT_EQ(alpha_at(image, 15, 10), 0) << "left of the square";
}

TEST(ImageTest, AnInvalidSvgOrSizeGivesAnEmptyImage) {
    EXPECT_TRUE(render_svg("no svg at all", 10, 10).empty());
    EXPECT_TRUE(render_svg(LEFT_HALF_SVG, 0, 10).empty());
}

}  // namespace
}  // namespace tuft
