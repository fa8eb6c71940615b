// Tests of paths and transforms.
#include <cmath>
#include <limits>

#include "support.h"

namespace tuft {
namespace {

class PathTest : public testing::Test {
protected:
    void SetUp() override { c.begin(1); }
    Ctx c;
};

TEST_F(PathTest, LargerCurvesAreCutIntoMorePieces) {
    for (auto [radius, points] : {std::pair(10.0, 13), {100.0, 41}, {960.0, 126}, {5000.0, 126}}) {
        c.beginPath();
        c.arc(0, 0, radius, 0, 7);
        const std::vector<Polygon> polygons = c.path_polygons();
        ASSERT_FALSE(polygons.empty());
        EXPECT_EQ(polygons[0].size(), size_t(points)) << "radius " << radius;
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

TEST_F(PathTest, ArcsCoverTheSameAngleAsOnTheHtmlCanvas) {
    const struct {
        double from, to;
        bool anticlockwise;
        double angle;  // that the arc covers
    } cases[] = {
        {0, PI, false, PI},     {0, PI, true, PI},
        {0, 7, false, TAU},     {0, 7, true, TAU - (7 - TAU)},
        {0, TAU, true, TAU},    {1, 0, false, TAU - 1},
        {1, 0, true, 1},        {0, -1, false, TAU - 1},
        {0, -8, true, TAU},
    };
    for (const auto& arc : cases) {
        c.beginPath();
        c.arc(0, 0, 1000, arc.from, arc.to, arc.anticlockwise);
        const PathSnapshot path = c.copy_path();
        const bool is_whole_circle = path.open.convex;
        double length = is_whole_circle ? distance(path.points.back(), path.points.front()) : 0;
        for (size_t i = 1; i < path.points.size(); i++) length += distance(path.points[i - 1], path.points[i]);
        EXPECT_NEAR(length / 1000, arc.angle, 0.01)
            << arc.from << " to " << arc.to << (arc.anticlockwise ? ", anticlockwise" : "");
    }
}

TEST_F(PathTest, ACircleWithinASubpathIsFilledSeparately) {
    c.moveTo(0, 0);
    c.lineTo(10, 0);
    c.arc(20, 0, 5, 0, 7);
    const std::vector<Polygon> polygons = c.path_polygons();
    ASSERT_EQ(polygons.size(), 1u) << "the line has no area";
    EXPECT_EQ(polygons[0].size(), 10u);

    // Two circles without a moveTo between them: the line from one to the other adds no area.
    c.beginPath();
    c.arc(20, 20, 5, 0, TAU);
    c.arc(60, 20, 5, 0, TAU);
    c.fill();
    EXPECT_NEAR(painted_area(c.commands()), 2 * 25 * PI, 1);
}

TEST_F(PathTest, RoundRectLimitsAndAssignsItsRadii) {
    c.roundRect(0, 0, 10, 10, 20);
    EXPECT_EQ(c.copy_path().finished[0].end, 16u) << "four quarters of a circle with radius 5";

    // With a negative size, the rectangle is mirrored: the round corner is at the top left.
    const double bottom_right_only[] = {0, 0, 5, 0};
    c.beginPath();
    c.roundRect(10, 10, -10, -10, bottom_right_only);
    const std::vector<Polygon> mirrored = c.path_polygons();
    EXPECT_EQ(std::ranges::count(mirrored[0], Vec2{0, 0}), 0);
    EXPECT_EQ(std::ranges::count(mirrored[0], Vec2{10, 10}), 1);

    const double five_radii[] = {1, 2, 3, 4, 5};
    c.beginPath();
    c.roundRect(0, 0, 10, 10, five_radii);
    EXPECT_EQ(c.path_polygons()[0].size(), 4u) << "an invalid list means no radii";
}

TEST_F(PathTest, ACopiedPathCanBeRestored) {
    c.moveTo(0, 0);
    c.lineTo(30, 0);
    c.arc(20, 20, 8, 0, TAU);
    c.lineTo(0, 30);
    c.closePath();
    const PathSnapshot copy = c.copy_path();
    const std::vector<Polygon> before = c.path_polygons();
    c.beginPath();
    c.rect(0, 0, 5, 5);
    c.set_path(copy);
    EXPECT_EQ(c.path_polygons(), before);
    EXPECT_EQ(before.size(), 2u);
}

TEST_F(PathTest, TransformsAndSavedStateWorkAsOnTheHtmlCanvas) {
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
    EXPECT_EQ(c.getTransform(), t) << "restore without save does nothing";
}

TEST_F(PathTest, InvalidNumbersNeverReachTheVertices) {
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
}

TEST_F(PathTest, FlatTransformsAndEmptyPathsDrawNothing) {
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
