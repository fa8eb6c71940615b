#include "base/colour.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Colours, AreReadAsTheyAreWritten) {
    const std::pair<const char*, Colour> read[] = {
        {"#fff", {1, 1, 1}},
        {" #FF000033 ", {1, 0, 0, 0.2f}},
        {"rgba(255,0,51,.4)", {1, 0, 0.2f, 0.4f}},
        {"RGB(100% 0 0 / 50%)", {1, 0, 0, 0.5f}},
        {"rgb(300,0,0,7)", {1, 0, 0}},
        {"transparent", {0, 0, 0, 0}},
    };
    for (const auto& [text, colour] : read) {
        const auto found = Colour::parse(text);
        ASSERT_TRUE(found) << text;
        for (const auto part : {&Colour::r, &Colour::g, &Colour::b, &Colour::a}) EXPECT_FLOAT_EQ(*found.*part, colour.*part) << text;
    }
    for (const char* text : {"", "#ff", "#ggg", "red", "rgb(1,2)", "rgb(-1,2,3)", "rgb 1 2 3"}) EXPECT_FALSE(Colour::parse(text)) << text;
}

}  // namespace
}  // namespace tuft
