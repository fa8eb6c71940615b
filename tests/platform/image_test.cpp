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

TEST(ImageTest, SavedPngLoadsUnchanged) {
    Image image(3, 2);
    for (size_t i = 0; i < image.rgba.size(); i++) image.rgba[i] = uint8_t(i * 11);
    const std::string path = temporary_path("_tuftwick_picture.png");
    ASSERT_TRUE(save_png(image, path));
    const Image back = load_png(path);
    EXPECT_EQ(back.w, 3);
    EXPECT_EQ(back.h, 2);
    EXPECT_EQ(back.rgba, image.rgba) << "colours are the same with any alpha";

    ASSERT_TRUE(write_file(path, read_file(path)->substr(0, 40)));
    EXPECT_TRUE(load_png(path).empty());
    std::filesystem::remove(path);
    EXPECT_TRUE(load_png(path).empty());
    EXPECT_FALSE(save_png(Image(), path));
    EXPECT_FALSE(save_png(image, "/proc/no/such/folder/a.png"));
}

TEST(ImageTest, SvgIsFittedAndCentred) {
    // A red rectangle in the left half.
    const char* svg = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24">
        <rect x="0" y="0" width="12" height="24" fill="#ff0000"/></svg>)";
    const Image image = render_svg(svg, 60, 60);
    ASSERT_EQ(image.w, 60);
    ASSERT_EQ(image.h, 60);
    EXPECT_EQ(image.at(10, 30)[0], 255);
    EXPECT_EQ(image.at(10, 30)[3], 255);
    EXPECT_EQ(image.at(10, 58)[3], 255);
    EXPECT_EQ(image.at(45, 30)[3], 0);
    const Image wide = render_svg(svg, 60, 20);
    ASSERT_EQ(wide.w, 60);
    ASSERT_EQ(wide.h, 20);
    EXPECT_EQ(wide.at(25, 10)[3], 255) << "keeps its proportions and is centred";
    EXPECT_EQ(wide.at(15, 10)[3], 0);
    EXPECT_TRUE(render_svg("no svg at all", 10, 10).empty());
    EXPECT_TRUE(render_svg(svg, 0, 10).empty());
}

}  // namespace
}  // namespace tuft
