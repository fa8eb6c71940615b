// The light on parts, and stock shapes.
#include "art/effects.h"
#include "art/shading.h"

#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

TEST(Toolkit, OutlinesLeanTowardInk) {
    EXPECT_EQ(to_hex(outline_colour("#9A9CA8")), "#6e636f");
    EXPECT_EQ(to_hex(outline_colour("#FFFFFF", 0)), "#ffffff");
}

class ToolkitPicture : public FigureTest {
protected:
    // How light a pixel is, at a place in units from the ground point.
    static int light(const Image& image, double x, double y) {
        const uint8_t* p = image.at(int((x + 80) * 2), int((y + 110) * 2));
        return p[0] + p[1] + p[2];
    }
};

TEST_F(ToolkitPicture, LightFallsFromTheUpperLeftHoweverAPartIsTurned) {
    const std::function<void(Ctx&)> turns[] = {[](Ctx&) {}, [](Ctx& c) { c.scale(-1, 1); }, [](Ctx& c) { c.scale(1, -1); }, [](Ctx& c) { c.rotate(2); },
                                               [](Ctx& c) { c.scale(2); c.rotate(-1); c.scale(0.5); }};
    for (const auto& turn : turns) {
        const Image image = picture([&](Ctx& c) {
            turn(c);
            shaded_part(c, [](Ctx& c) { c.arc(0, 0, 40, 0, TAU); }, "#808080", -40, 40, {.outlined = false});
        });
        const double edge = 39 / std::sqrt(2.0), inside = 33 / std::sqrt(2.0);
        EXPECT_GT(light(image, -edge, -edge), light(image, -inside, -inside) + 40);
        EXPECT_LT(light(image, edge, edge), light(image, inside, inside) - 25);
    }
}

TEST_F(ToolkitPicture, APatternStaysOnItsPartAndLeavesTheStateAlone) {
    const Image image = picture([](Ctx& c) {
        c.lineWidth = 3;
        c.strokeStyle = "#00ff00";
        shaded_part(c, [](Ctx& c) { c.rect(-20, -20, 40, 40); }, "#ffffff", -20, 20, {.pattern = [](Ctx& c) {
            c.lineWidth = 9;
            c.translate(5, 5);
            fill_oval(c, "#ff0000", {0, 0}, 60, 60);
        }});
        EXPECT_EQ(c.lineWidth, 3);
        EXPECT_EQ(c.strokeStyle.colour(), Colour("#00ff00"));
        EXPECT_EQ(c.fillStyle.colour(), Colour("#ffffff"));
        c.fillStyle = "#0000ff";  // the part is still the path
        c.fill();
    });
    EXPECT_FALSE(middle_of(image, "#ff0000"));
    const Rect all = painted(image);
    EXPECT_NEAR(all.w, 43, 1);
    EXPECT_NEAR(all.h, 43, 1);
    EXPECT_TRUE(middle_of(image, "#0000ff"));
}

TEST_F(ToolkitPicture, AWordThatBeginsAtTheEdgeCanBeReadAllTheWhile) {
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
                EXPECT_NEAR(word.centre().x, 0, 1) << "there is room on both sides";
            }
        }
    }
}

TEST_F(ToolkitPicture, ATubeIsRoundAtItsEndAndFlatAtItsStartUnlessToldOtherwise) {
    const auto length = [&](bool round) {
        return painted(picture([&](Ctx& c) {
            tube_path(c, {-30, 0, -10, 0, 10, 0, 30, 0}, 20, 10, round);
            c.fillStyle = "#000000";
            c.fill();
        }));
    };
    EXPECT_NEAR(length(false).x, -30, 0.6);
    EXPECT_NEAR(length(false).right(), 35, 0.6);
    EXPECT_NEAR(length(true).x, -40, 0.6);
    EXPECT_NEAR(length(true).h, 20, 0.6);
}

TEST_F(ToolkitPicture, AShadowWithoutSizeIsNone) {
    c.begin(1);
    soft_shadow(c, 0, 0, 0, 5);
    soft_shadow(c, 0, 0, 5, -1);
    c.end();
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
