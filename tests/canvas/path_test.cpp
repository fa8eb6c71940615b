#include <cmath>
#include <limits>

#include "support.h"

namespace tuft {
namespace {

class PathTest : public testing::Test {
protected:
    void SetUp() override { c.begin(1); }
    size_t points() { return c.path_polygons().empty() ? 0 : c.path_polygons()[0].size(); }
    Ctx c;
};

TEST_F(PathTest, CurvesAreAsFineAsTheirSizeOnTheScreenAsksFor) {
    for (auto [radius, count] : {std::pair(10.0, 13), {100.0, 41}, {960.0, 126}, {5000.0, 126}}) {
        c.beginPath();
        c.arc(0, 0, radius, 0, 7);
        EXPECT_EQ(points(), size_t(count)) << "radius " << radius;
    }
    c.beginPath();
    c.arc(0, 0, 0.3, 0, TAU);
    EXPECT_EQ(c.copy_path().points.size(), 2u);

    c.scale(2);
    c.beginPath();
    c.moveTo(0, 0);
    c.quadraticCurveTo(25, 0, 50, 0);
    EXPECT_EQ(c.copy_path().points.size(), 1u + 7);
    c.beginPath();
    c.moveTo(0, 0);
    c.bezierCurveTo(10, 0, 20, 0, 50, 0);
    EXPECT_EQ(c.copy_path().points.size(), 1u + 8);
    EXPECT_EQ(c.flatten_quad(0, 0, 25, 0, 50, 0).size(), 8u);
}

TEST_F(PathTest, ArcsGoRoundAsInACanvas) {
    const struct {
        double from, to;
        bool anticlockwise;
        double turn;  // how far it goes
    } cases[] = {{0, PI, false, PI},   {0, PI, true, PI},    {0, 7, false, TAU}, {0, 7, true, TAU - (7 - TAU)}, {0, TAU, true, TAU},
                 {1, 0, false, TAU - 1}, {1, 0, true, 1}, {0, -1, false, TAU - 1}, {0, -8, true, TAU}};
    for (const auto& a : cases) {
        c.beginPath();
        c.arc(0, 0, 1000, a.from, a.to, a.anticlockwise);
        const PathSnapshot path = c.copy_path();
        double length = path.open.convex ? distance(path.points.back(), path.points.front()) : 0;
        for (size_t i = 1; i < path.points.size(); i++) length += distance(path.points[i - 1], path.points[i]);
        EXPECT_NEAR(length / 1000, a.turn, 0.01) << a.from << " to " << a.to << (a.anticlockwise ? ", anticlockwise" : "");
    }
}

TEST_F(PathTest, ACircleInTheMidstOfALineIsFilledByItself) {
    c.moveTo(0, 0);
    c.lineTo(10, 0);
    c.arc(20, 0, 5, 0, 7);
    std::vector<Polygon> polygons = c.path_polygons();
    ASSERT_EQ(polygons.size(), 1u);
    EXPECT_EQ(polygons[0].size(), 10u);

    // Two circles in a row, without moveTo: both, and nothing between them.
    c.beginPath();
    c.arc(20, 20, 5, 0, TAU);
    c.arc(60, 20, 5, 0, TAU);
    c.fill();
    EXPECT_NEAR(ink(c.commands()), 2 * 25 * PI, 1);
}

TEST_F(PathTest, BoxesHoldTheirRadii) {
    c.roundRect(0, 0, 10, 10, 20);
    EXPECT_EQ(c.copy_path().finished[0].end, 16u) << "four quarters of a circle of radius 5";
    const double one_round[] = {0, 0, 5, 0};
    c.beginPath();
    c.roundRect(10, 10, -10, -10, one_round);  // drawn backwards: the round corner is the top left one now
    const std::vector<Polygon> backwards = c.path_polygons();
    EXPECT_EQ(std::ranges::count(backwards[0], Vec2{0, 0}), 0);
    EXPECT_EQ(std::ranges::count(backwards[0], Vec2{10, 10}), 1);
    const double five[] = {1, 2, 3, 4, 5};
    c.beginPath();
    c.roundRect(0, 0, 10, 10, five);
    EXPECT_EQ(c.path_polygons()[0].size(), 4u) << "a list that makes no sense has no radii";
}

TEST_F(PathTest, APathPutAsideComesBackWhole) {
    c.moveTo(0, 0);
    c.lineTo(30, 0);
    c.arc(20, 20, 8, 0, TAU);
    c.lineTo(0, 30);
    c.closePath();
    const PathSnapshot kept = c.copy_path();
    const std::vector<Polygon> before = c.path_polygons();
    c.beginPath();
    c.rect(0, 0, 5, 5);
    c.set_path(kept);
    EXPECT_EQ(c.path_polygons(), before);
    EXPECT_EQ(before.size(), 2u);
}

TEST_F(PathTest, TransformsStackAsInACanvas) {
    c.begin(2);
    c.translate(10, 0);
    c.scale(2, 2);
    EXPECT_EQ(c.device_transform() * Vec2({1, 0}), Vec2({24, 0}));
    const Transform t{2, 0, 0, 2, 10, 20};
    c.setTransform(t);
    EXPECT_EQ(c.getTransform(), t);
    c.save();
    c.lineWidth = 5;
    c.fillStyle = "#ff0000";
    c.setLineDash({4});
    c.rotate(1);
    c.restore();
    EXPECT_EQ(c.getTransform(), t);
    EXPECT_EQ(c.lineWidth, 1);
    EXPECT_EQ(c.fillStyle.colour(), Colour());
    EXPECT_TRUE(c.getLineDash().empty());
    c.restore();
    c.restore();
    EXPECT_EQ(c.getTransform(), t) << "a restore too many does nothing";
}

TEST_F(PathTest, BrokenNumbersDrawNothingAndHarmNothing) {
    const double nan = std::nan(""), inf = std::numeric_limits<double>::infinity();
    for (double bad : {nan, inf, -inf, 1e300}) {
        c.begin(1);
        c.beginPath();
        c.moveTo(bad, 0);
        c.lineTo(0, bad);
        c.quadraticCurveTo(bad, 0, 5, 5);
        c.bezierCurveTo(0, bad, 5, 5, bad, 1);
        c.arc(bad, 0, 5, 0, TAU);
        c.arc(0, 0, bad, 0, TAU);
        c.arc(0, 0, 5, bad, TAU);
        c.ellipse(0, 0, 5, 5, bad, 0, TAU);
        c.rect(0, bad, 5, 5);
        c.roundRect(0, 0, bad, 5, 2);
        c.roundRect(0, 0, 5, 5, bad);
        c.fill();
        c.fill(FillRule::evenodd);
        c.lineWidth = 3;
        c.stroke();
        c.lineWidth = bad;
        c.stroke();
        c.strokeRect(0, 0, bad, 5);
        c.fillRect(bad, 0, 5, 5);
        c.blur = bad;
        c.fillRect(0, 0, 5, 5);
        c.blur = 0;
        c.clip();
        c.fillRect(0, 0, 5, 5);
        auto g = c.createRadialGradient(bad, 0, 0, 0, 0, 10);
        g.addColorStop(bad, "#ffffff");
        g.addColorStop(0, "#ffffff");
        g.addColorStop(1, "#000000");
        c.fillStyle = g;
        c.fillRect(0, 0, 5, 5);
        c.translate(bad, 0);
        c.fillRect(0, 0, 5, 5);
        c.scale(bad, 1);
        c.strokeRect(0, 0, 5, 5);
        c.fillText("Fip", 0, 0);
        EXPECT_TRUE(all_finite(c.commands())) << bad;
    }
    c.begin(1);
    c.scale(0, 1);
    c.fillRect(0, 0, 10, 10);
    c.strokeRect(0, 0, 10, 10);
    c.beginPath();
    c.fill();
    c.stroke();
    c.begin(1);
    c.beginPath();
    c.fill();
    c.stroke();
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
