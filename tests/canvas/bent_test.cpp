// Tests of draw_bent and fill_strip.
#include <cmath>

#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

class BentTest : public RenderedTest {
protected:
    Image rendered_frame() {
        c.end();
        return render(c.commands());
    }
    Ctx c;
};

TEST_F(BentTest, DrawBentMovesEachPointOfAPicture) {
    c.begin(2);
    c.translate(7, 7);
    const Picture bar = c.record([](Ctx& r) {
        r.setTransform();
        r.fillStyle = "#ff0000";
        for (int x = 0; x < 60; x += 10) r.fillRect(x, 0, 10, 10);
    });
    // Bends the part to the right of x = 30 down by 90°.
    const auto bend_down = [](std::span<Vec2> points) {
        for (Vec2& p : points)
            if (p.x > 30) p = {30 - p.y, p.x - 30};
    };
    c.begin(1);  // not the scale of the recording
    c.scale(2);
    c.draw_bent(bar, bend_down);
    Image image = rendered_frame();
    EXPECT_TRUE(near(image, 20, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 50, 50, "#ff0000"));
    EXPECT_TRUE(near(image, 80, 10, "#ffffff"));

    c.begin(1);
    c.scissor({0, 0, 30, 100});
    c.globalAlpha = 0.5;
    c.draw_bent(bar, [](std::span<Vec2>) {});
    image = rendered_frame();
    EXPECT_TRUE(near(image, 20, 5, "#ff8080"));
    EXPECT_TRUE(near(image, 40, 5, "#ffffff"));

    c.begin(1);
    c.draw_bent(bar, [](std::span<Vec2> points) { points[3].x = NAN; });
    c.draw_bent({}, bend_down);
    EXPECT_TRUE(c.commands().vertices.empty());
}

TEST_F(BentTest, AStripFillsTheAreaBetweenItsTwoLines) {
    const std::vector<Vec2> top = {{10, 10}, {50, 10}, {90, 30}}, bottom = {{10, 30}, {50, 40}, {90, 60}};
    c.begin(1);
    c.fill_strip(top, bottom, "#ff0000");
    EXPECT_NEAR(painted_area(c.commands()), 25 * 40 + 30 * 40, 12);
    const Image image = rendered_frame();
    EXPECT_TRUE(near(image, 48, 37, "#ff0000"));
    EXPECT_TRUE(near(image, 48, 43, "#ffffff"));

    // A strip that is a quarter of a pixel wide is drawn fainter, not wider.
    const std::vector<Vec2> just_below_top = {{10, 10.25}, {50, 10.25}, {90, 30.25}};
    c.begin(1);
    c.fill_strip(top, just_below_top, "#ff0000");
    EXPECT_LT(painted_area(c.commands()), 25);

    // Lines of different or too small sizes draw nothing.
    c.begin(1);
    c.fill_strip(top, std::span(bottom).first(2), "#ff0000");
    c.fill_strip(std::span(top).first(1), std::span(bottom).first(1), "#ff0000");
    EXPECT_TRUE(c.commands().vertices.empty());
}

}  // namespace
}  // namespace tuft
