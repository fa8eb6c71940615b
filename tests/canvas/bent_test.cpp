// Tests of Ctx::draw_bent, which bends a picture, and of Ctx::fill_strip, which fills the area between two lines.
#include <cmath>

#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

// The tests use the same context twice: red_bar() records the picture with it, then the test calls
// begin() again to start an empty frame for the drawing that it checks.
class BentTest : public RenderedTest {
protected:
    // Returns a picture of a red bar, which is 60 units long and 10 units high. It is recorded at 2 pixels per unit.
    Picture red_bar() {
        c.begin(2);
        c.translate(7, 7);
        return c.record([](Ctx& r) {
            r.setTransform();  // undoes the translation, so that the bar begins at (0, 0)
            r.fillStyle = "#ff0000";
            // A single rectangle would have corners only at the ends of the bar. Six of them give
            // draw_bent() points in between, which a bend in the middle needs.
            for (int x = 0; x < 60; x += 10) r.fillRect(x, 0, 10, 10);
        });
    }
    Image rendered_frame() {
        // The frame has to be ended before its commands are rendered.
        c.end();
        return render(c.commands());
    }
    Ctx c;
};

TEST_F(BentTest, DrawBentMovesThePointsOfAPicture) {
    const Picture bar = red_bar();
    // Turns the part right of x = 30 by a quarter around (30, 0): the bar's end at (60, 0) moves
    // to (30, 30), and (60, 10) to (20, 30). So the right half now hangs down between x = 20 and
    // 30.
    const auto bend_right_half_down = [](std::span<Vec2> points) {
        constexpr double MIDDLE = 30;
        for (Vec2& p : points)
            if (p.x > MIDDLE) p = {MIDDLE - p.y, p.x - MIDDLE};
    };
    constexpr double PIXELS_PER_UNIT = 2;
    c.begin(1);
    c.scale(PIXELS_PER_UNIT);
    c.draw_bent(bar, bend_right_half_down);
    const Image image = rendered_frame();
    // The image is in pixels and the bar in units, so each point to check is scaled like the
    // drawing.
    const Vec2 in_left_half = Vec2{10, 5} * PIXELS_PER_UNIT;
    const Vec2 in_bent_half = Vec2{25, 25} * PIXELS_PER_UNIT;
    const Vec2 where_right_half_was = Vec2{40, 5} * PIXELS_PER_UNIT;
    EXPECT_TRUE(near(image, in_left_half, "#ff0000"));
    EXPECT_TRUE(near(image, in_bent_half, "#ff0000"));
    EXPECT_TRUE(near(image, where_right_half_was, "#ffffff"));
}

TEST_F(BentTest, ABentPictureIsFadedAndClipped) {
    const Picture bar = red_bar();
    const auto keep_straight = [](std::span<Vec2>) {};
    c.begin(1);
    c.scissor({0, 0, 30, 100});
    // Half of red over white leaves red at 255 and raises green and blue to about 128, which is
    // #ff8080.
    c.globalAlpha = 0.5;
    c.draw_bent(bar, keep_straight);
    const Image image = rendered_frame();
    const Vec2 in_scissor{20, 5}, right_of_scissor{40, 5};
    EXPECT_TRUE(near(image, in_scissor, "#ff8080"));
    EXPECT_TRUE(near(image, right_of_scissor, "#ffffff"));
}

TEST_F(BentTest, DrawBentDrawsNothingForAnInvalidPointOrAnEmptyPicture) {
    const Picture bar = red_bar(), empty_picture;
    c.begin(1);
    // A single invalid point is enough to leave out the whole picture, not just the shape that the
    // point belongs to.
    c.draw_bent(bar, [](std::span<Vec2> points) { points[3].x = NAN; });
    c.draw_bent(empty_picture, [](std::span<Vec2>) {});
    EXPECT_TRUE(c.commands().vertices.empty());
}

TEST_F(BentTest, AStripFillsTheAreaBetweenItsTwoLines) {
    const std::vector<Vec2> top = {{10, 10}, {50, 10}, {90, 30}}, bottom = {{10, 30}, {50, 40}, {90, 60}};
    c.begin(1);
    c.fill_strip(top, bottom, "#ff0000");
    // The heights at the three pairs of points are 20, 30 and 30, so the halves have average
    // heights of 25 and 30. The area is 1000 + 1200 = 2200.
    constexpr double HALF_WIDTH = 40, AVERAGE_HEIGHT_ON_LEFT = 25, AVERAGE_HEIGHT_ON_RIGHT = 30;
    const double area = HALF_WIDTH * AVERAGE_HEIGHT_ON_LEFT + HALF_WIDTH * AVERAGE_HEIGHT_ON_RIGHT;
    EXPECT_NEAR(painted_area(c.commands()), area, 12);
    const Image image = rendered_frame();
    // At x = 48 the bottom line is at y = 30 + 10 · 38 / 40 = 39.5, so both points are a few
    // pixels away from the soft edge.
    const Vec2 just_above_bottom{48, 37}, just_below_bottom{48, 43};
    EXPECT_TRUE(near(image, just_above_bottom, "#ff0000"));
    EXPECT_TRUE(near(image, just_below_bottom, "#ffffff"));
}

TEST_F(BentTest, AStripThatIsThinnerThanAPixelIsDrawnFainterNotWider) {
    const std::vector<Vec2> top = {{10, 10}, {50, 10}, {90, 30}};
    const std::vector<Vec2> quarter_of_a_pixel_below = {{10, 10.25}, {50, 10.25}, {90, 30.25}};
    c.begin(1);
    c.fill_strip(top, quarter_of_a_pixel_below, "#ff0000");
    // The strip is 80 units long, so its area is 20 and the limit is 25. If it were widened to a
    // whole pixel at full strength, the area would be about 80.
    constexpr double STRIP_AREA = 80 * 0.25;
    EXPECT_LT(painted_area(c.commands()), 1.25 * STRIP_AREA);
}

TEST_F(BentTest, NoStripIsDrawnBetweenLinesWithDifferentNumbersOfPoints) {
    const std::vector<Vec2> three_points = {{10, 10}, {50, 10}, {90, 30}}, two_points = {{10, 30}, {50, 40}};
    c.begin(1);
    // The points of both lines belong together in pairs, so a point without a partner makes the
    // strip invalid.
    c.fill_strip(three_points, two_points, "#ff0000");
    EXPECT_TRUE(c.commands().vertices.empty());
}

TEST_F(BentTest, NoStripIsDrawnBetweenTwoSinglePoints) {
    const std::vector<Vec2> single_point = {{10, 10}}, point_below = {{10, 30}};
    c.begin(1);
    // One pair of points is only a line across the strip. It takes two pairs to enclose an area.
    c.fill_strip(single_point, point_below, "#ff0000");
    EXPECT_TRUE(c.commands().vertices.empty());
}

}  // namespace
}  // namespace tuft
