/*
 * Checks that Colour::parse() turns hexadecimal, rgb() and keyword notations into channels from 0
 * to 1, and returns nothing for text that it can't read.
 */
#include "base/colour.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Colour, ParsesAllForms) {
    // Hexadecimal 33 is 51 of 255, which gives 0.2, and 300 is limited to 255, which gives 1.
    const std::pair<const char*, Colour> valid[] = {
        {"#fff", {1, 1, 1}},
        {" #FF000033 ", {1, 0, 0, 0.2f}},
        {"rgba(255,0,51,.4)", {1, 0, 0.2f, 0.4f}},
        {"RGB(100% 0 0 / 50%)", {1, 0, 0, 0.5f}},
        {"rgb(300,0,0,7)", {1, 0, 0}},
        {"transparent", {0, 0, 0, 0}},
    };
    for (const auto& [text, expected] : valid) {
        const auto colour = Colour::parse(text);
        ASSERT_TRUE(colour) << text;
        for (const auto channel : {&Colour::r, &Colour::g, &Colour::b, &Colour::a})
            EXPECT_FLOAT_EQ(*colour.*channel, expected.*channel) << text;
    }
    for (const char* invalid : {"", "#ff", "#ggg", "red", "rgb(1,2)", "rgb(-1,2,3)", "rgb 1 2 3"})
        EXPECT_FALSE(Colour::parse(invalid)) << invalid;
}

}  // namespace
}  // namespace tuft
