// Tests of outlines, shading, tubes, shadows and floating words.
#include "art/effects.h"
#include "art/shading.h"

#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

TEST(Art, AnOutlineIsADarkerToneOfTheFill) {
    EXPECT_EQ(to_hex(outline_colour("#9A9CA8")), "#6e636f");
    EXPECT_EQ(to_hex(outline_colour("#FFFFFF", 0)), "#ffffff");
}

class ArtPicture : public FigureTest {
protected:
    // Returns the sum of red, green and blue at a point, in units from the ground point.
    static int brightness(const Image& image, double x, double y) {
        const uint8_t* pixel = image.at(int((x + 80) * 2), int((y + 110) * 2));
        return pixel[0] + pixel[1] + pixel[2];
    }
};

TEST_F(ArtPicture, LightComesFromTheUpperLeftHoweverAPartIsTurned) {
    const std::function<void(Ctx&)> transforms[] = {
        [](Ctx&) {},
        [](Ctx& c) { c.scale(-1, 1); },
        [](Ctx& c) { c.scale(1, -1); },
        [](Ctx& c) { c.rotate(2); },
        [](Ctx& c) {
            c.scale(2);
            c.rotate(-1);
            c.scale(0.5);
        }};
    const auto disc = [](Ctx& c) { c.arc(0, 0, 40, 0, TAU); };
    for (const auto& transform : transforms) {
        const Image image = picture([&](Ctx& c) {
            transform(c);
            shaded_part(c, disc, "#808080", -40, 40, {.outlined = false});
        });
        const double edge = 39 / std::sqrt(2.0), inside = 33 / std::sqrt(2.0);
        EXPECT_GT(brightness(image, -edge, -edge), brightness(image, -inside, -inside) + 40);
        EXPECT_LT(brightness(image, edge, edge), brightness(image, inside, inside) - 25);
    }
}

TEST_F(ArtPicture, APatternIsClippedToItsPartAndDoesntChangeTheState) {
    const auto too_large_pattern = [](Ctx& c) {
        c.lineWidth = 9;
        c.translate(5, 5);
        fill_oval(c, "#ff0000", {0, 0}, 60, 60);
    };
    const Image image = picture([&](Ctx& c) {
        c.lineWidth = 3;
        c.strokeStyle = "#00ff00";
        shaded_part(c, [](Ctx& c) { c.rect(-20, -20, 40, 40); }, "#ffffff", -20, 20, {.pattern = too_large_pattern});
        EXPECT_EQ(c.lineWidth, 3);
        EXPECT_EQ(c.strokeStyle.colour(), Colour("#00ff00"));
        EXPECT_EQ(c.fillStyle.colour(), Colour("#ffffff"));
        // The part is still the current path, so this covers it with blue.
        c.fillStyle = "#0000ff";
        c.fill();
    });
    EXPECT_FALSE(middle_of(image, "#ff0000"));
    const Rect bounds = painted(image);
    EXPECT_NEAR(bounds.w, 43, 1);
    EXPECT_NEAR(bounds.h, 43, 1);
    EXPECT_TRUE(middle_of(image, "#0000ff"));
}

TEST_F(ArtPicture, AWordAtTheEdgeOfTheScreenStaysReadable) {
    for (const double x : {-60.0, 0.0, 60.0}) {
        Effects effects;
        effects.visible_area = {-60, -100, 120, 200};
        effects.add_word({x, 0}, "clatter!", "#7A4A7E");
        for (int i = 0; i < 4; i++, effects.step(0.1)) {
            const Rect word = painted(picture([&](Ctx& c) { draw_effects(c, effects); }));
            EXPECT_GT(word.w, 40);
            EXPECT_GE(word.x, -60);
            EXPECT_LE(word.right(), 60);
            if (x == 0) {
                EXPECT_NEAR(word.centre().x, 0, 1) << "it isn't moved if there is enough space";
            }
        }
    }
}

TEST_F(ArtPicture, ATubeHasARoundEndAndAFlatStartUnlessRoundStartIsSet) {
    const auto bounds = [&](bool round_start) {
        return painted(picture([&](Ctx& c) {
            tube_path(c, {-30, 0, -10, 0, 10, 0, 30, 0}, 20, 10, round_start);
            c.fillStyle = "#000000";
            c.fill();
        }));
    };
    EXPECT_NEAR(bounds(false).x, -30, 0.6);
    EXPECT_NEAR(bounds(false).right(), 35, 0.6);
    EXPECT_NEAR(bounds(true).x, -40, 0.6);
    EXPECT_NEAR(bounds(true).h, 20, 0.6);
}

TEST_F(ArtPicture, AShadowWithoutSizeDrawsNothing) {
    c.begin(1);
    soft_shadow(c, 0, 0, 0, 5);
    soft_shadow(c, 0, 0, 5, -1);
    c.end();
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
