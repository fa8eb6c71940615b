// Tests of paths and transforms.
#include <cmath>
#include <limits>

#include "support.h"

namespace tuft {
namespace {

// Checks how Ctx turns path calls into points and polygons, and how transforms and saved state
// behave. The tests draw into a context whose frame SetUp has begun at one pixel per unit. They
// read the result as a copied path, as polygons or as the frame's draw commands, with no image
// rendered. Expected point counts depend on the size in pixels, so a test that calls begin or
// scale changes what its numbers mean.
constexpr double MORE_THAN_A_FULL_TURN = 7;  // radians; an arc of this length is a whole circle

class PathTest : public testing::Test {
protected:
    void SetUp() override { c.begin(1); }
    Ctx c;
};

// The expected counts grow roughly with the square root of the radius: ten times the radius (10 to
// 100) gives about three times the points (13 to 41). From 960 to 5000 the count stays at 126,
// which is the limit.
TEST_F(PathTest, LargerCirclesHaveMorePointsUpToALimit) {
    struct Case {
        double radius;
        size_t point_count;
    };
    for (const Case& circle : {Case{10, 13}, {100, 41}, {960, 126}, {5000, 126}}) {
        c.beginPath();
        c.arc(0, 0, circle.radius, 0, MORE_THAN_A_FULL_TURN);
        const std::vector<Polygon> polygons = c.path_polygons();
        // Stops the test here if there is no polygon, as the next line reads the first one.
        ASSERT_FALSE(polygons.empty());
        EXPECT_EQ(polygons[0].size(), circle.point_count) << "radius " << circle.radius;
    }
}

TEST_F(PathTest, ACircleThatIsSmallerThanAPixelHasOnlyTwoPoints) {
    constexpr double RADIUS = 0.3;
    c.arc(0, 0, RADIUS, 0, TAU);
    EXPECT_EQ(c.copy_path().points.size(), 2u);
}

TEST_F(PathTest, CurvesAreCutIntoStraightPieces) {
    // Both numbers were measured. Other numbers would change how smooth curves look, and how long they take to draw.
    constexpr size_t QUADRATIC_PIECES = 7, CUBIC_PIECES = 8;
    // The curves are 50 units wide, so they cover 100 pixels at this scale.
    c.scale(2);
    // moveTo adds one point and each straight piece adds its end, so there is one piece fewer than
    // points. The path must not be empty, or the unsigned subtraction would wrap around.
    const auto pieces_of_path = [&] { return c.copy_path().points.size() - 1; };
    c.beginPath();
    c.moveTo(0, 0);
    c.quadraticCurveTo(25, 0, 50, 0);
    EXPECT_EQ(pieces_of_path(), QUADRATIC_PIECES);
    c.beginPath();
    c.moveTo(0, 0);
    c.bezierCurveTo(10, 0, 20, 0, 50, 0);
    EXPECT_EQ(pieces_of_path(), CUBIC_PIECES);
    EXPECT_EQ(c.flatten_quad(0, 0, 25, 0, 50, 0).size(), 1 + QUADRATIC_PIECES)
        << "the first point, and the end of each piece";
}

// An arc that reaches a full turn in its own direction is a whole circle; otherwise the angle
// wraps. From 0 to TAU + 1, the clockwise arc covers TAU. The anticlockwise one ends at the same
// place as angle 1 and goes the other way round, so it covers TAU - 1.
TEST_F(PathTest, ArcsCoverTheSameAngleAsOnTheHtmlCanvas) {
    const struct {
        double from, to;
        bool anticlockwise;
        double covered_angle;
    } cases[] = {
        {0, PI, false, PI},       {0, PI, true, PI},
        {0, TAU + 1, false, TAU}, {0, TAU + 1, true, TAU - 1},
        {0, TAU, true, TAU},      {1, 0, false, TAU - 1},
        {1, 0, true, 1},          {0, -1, false, TAU - 1},
        {0, -8, true, TAU},
    };
    // The length of the pieces divided by the radius gives the angle. At this size a circle has
    // 126 points, so the straight pieces are less than 0.001 radians too short in total, well
    // within the tolerance of 0.01.
    constexpr double RADIUS = 1000;
    for (const auto& arc : cases) {
        c.beginPath();
        c.arc(0, 0, RADIUS, arc.from, arc.to, arc.anticlockwise);
        const PathSnapshot path = c.copy_path();
        double length = 0;
        for (size_t i = 1; i < path.points.size(); i++) length += distance(path.points[i - 1], path.points[i]);
        const bool is_full_circle = path.open_is_lone_ellipse();  // without the line from the last to the first point
        // Without this last piece, a circle of 126 points would come out about TAU / 126 = 0.05
        // radians short, and the check would fail.
        if (is_full_circle) length += distance(path.points.back(), path.points.front());
        EXPECT_NEAR(length / RADIUS, arc.covered_angle, 0.01)
            << arc.from << " to " << arc.to << (arc.anticlockwise ? ", anticlockwise" : "");
    }
}

TEST_F(PathTest, ACircleWithinASubpathIsFilledSeparately) {
    c.moveTo(0, 0);
    c.lineTo(10, 0);
    c.arc(20, 0, 5, 0, MORE_THAN_A_FULL_TURN);
    const std::vector<Polygon> polygons = c.path_polygons();
    ASSERT_EQ(polygons.size(), 1u) << "the line has no area";
    const Polygon& circle = polygons[0];
    EXPECT_EQ(circle.size(), 10u) << "the polygon has the points of the circle, without those of the line";
}

TEST_F(PathTest, TheLineBetweenTwoCirclesAddsNoArea) {
    constexpr double RADIUS = 5;
    c.arc(20, 20, RADIUS, 0, TAU);
    c.arc(60, 20, RADIUS, 0, TAU);  // also adds a line from the first circle, as there is no moveTo
    c.fill();
    // Two circles of radius 5 have an area of about 157. The connecting line runs from (25, 20) to
    // (65, 20) and must not add to it.
    const double both_circles = 2 * PI * RADIUS * RADIUS;
    EXPECT_NEAR(painted_area(c.commands()), both_circles, 1);
}

TEST_F(PathTest, RoundRectLimitsItsRadiusToHalfItsSize) {
    constexpr double SIZE = 10;
    const auto point_count_with_radius = [&](double radius) {
        c.beginPath();
        c.roundRect(0, 0, SIZE, SIZE, radius);
        // The end of the first finished subpath equals its number of points, because beginPath has
        // emptied the path before.
        return c.copy_path().finished[0].end;
    };
    constexpr uint32_t POINTS_OF_FOUR_CORNERS = 16;
    EXPECT_EQ(point_count_with_radius(SIZE / 2), POINTS_OF_FOUR_CORNERS);
    EXPECT_EQ(point_count_with_radius(2 * SIZE), POINTS_OF_FOUR_CORNERS) << "the radius is limited to 5";
}

TEST_F(PathTest, ANegativeSizeMirrorsARoundRect) {
    // Radii are listed clockwise from the top left, as on the HTML canvas. The rectangle runs from
    // (10, 10) back to (0, 0), so its bottom right corner lands at (0, 0). A rounded corner has no
    // point exactly at the corner itself.
    const double bottom_right_only[] = {0, 0, 5, 0};
    c.roundRect(10, 10, -10, -10, bottom_right_only);
    const Polygon mirrored = c.path_polygons()[0];
    const Vec2 top_left{0, 0}, bottom_right{10, 10};
    EXPECT_EQ(std::ranges::count(mirrored, top_left), 0) << "the round corner is at the top left now";
    EXPECT_EQ(std::ranges::count(mirrored, bottom_right), 1);
}

TEST_F(PathTest, RoundRectIgnoresAnInvalidListOfRadii) {
    const double five_radii[] = {1, 2, 3, 4, 5};
    c.roundRect(0, 0, 10, 10, five_radii);
    EXPECT_EQ(c.path_polygons()[0].size(), 4u) << "no corner is round";
}

TEST_F(PathTest, ACopiedPathCanBeRestored) {
    c.moveTo(0, 0);
    c.lineTo(30, 0);
    c.arc(20, 20, 8, 0, TAU);
    c.lineTo(0, 30);
    c.closePath();
    const PathSnapshot copy = c.copy_path();
    const std::vector<Polygon> triangle_and_circle = c.path_polygons();
    EXPECT_EQ(triangle_and_circle.size(), 2u);

    // Puts another path in place first, so that set_path must replace it and can't pass by leaving
    // the old path untouched.
    c.beginPath();
    c.rect(0, 0, 5, 5);
    c.set_path(copy);
    EXPECT_EQ(c.path_polygons(), triangle_and_circle);
}

TEST_F(PathTest, TransformsAreCombinedInTheOrderOfTheirCalls) {
    constexpr double PIXELS_PER_UNIT = 2;
    c.begin(PIXELS_PER_UNIT);
    c.translate(10, 0);
    c.scale(3, 3);
    // The last call applies to a point first: 1 is scaled to 3 and then moved to 13, which is
    // pixel 26. In the other order it would be (1 + 10) * 3 = 33, or pixel 66.
    const Vec2 one_unit_right{1, 0}, scaled_then_moved{10 + 3, 0};
    EXPECT_EQ(c.device_transform() * one_unit_right, scaled_then_moved * PIXELS_PER_UNIT);
}

TEST_F(PathTest, RestoreBringsBackTheSavedState) {
    // With two pixels per unit, getTransform would differ from what was set if it included the
    // pixel scale, as device_transform does.
    c.begin(2);
    const Transform saved_transform{2, 0, 0, 2, 10, 20};
    c.setTransform(saved_transform);
    EXPECT_EQ(c.getTransform(), saved_transform);
    c.save();
    c.lineWidth = 5;
    c.fillStyle = "#ff0000";
    c.setLineDash({4});
    c.rotate(1);
    c.restore();
    const Colour default_colour;
    EXPECT_EQ(c.getTransform(), saved_transform);
    EXPECT_EQ(c.lineWidth, 1);
    EXPECT_EQ(c.fillStyle.colour(), default_colour);
    EXPECT_TRUE(c.getLineDash().empty());
}

TEST_F(PathTest, RestoreWithoutSaveDoesNothing) {
    c.begin(2);
    const Transform transform{2, 0, 0, 2, 10, 20};
    c.setTransform(transform);
    c.restore();
    c.restore();
    EXPECT_EQ(c.getTransform(), transform);
}

TEST_F(PathTest, InvalidNumbersNeverReachTheVertices) {
    const double nan = std::nan(""), infinity = std::numeric_limits<double>::infinity();
    // 1e300 is a valid double, but it is beyond the range of float and would become infinite in a
    // vertex.
    for (const double invalid : {nan, infinity, -infinity, 1e300}) {
        c.begin(1);
        c.beginPath();
        c.moveTo(invalid, 0);
        c.lineTo(0, invalid);
        c.quadraticCurveTo(invalid, 0, 5, 5);
        c.bezierCurveTo(0, invalid, 5, 5, invalid, 1);
        c.arc(invalid, 0, 5, 0, TAU);
        c.arc(0, 0, invalid, 0, TAU);
        c.arc(0, 0, 5, invalid, TAU);
        c.ellipse(0, 0, 5, 5, invalid, 0, TAU);
        c.rect(0, invalid, 5, 5);
        c.roundRect(0, 0, invalid, 5, 2);
        c.roundRect(0, 0, 5, 5, invalid);
        c.fill();
        c.fill(FillRule::evenodd);
        // A valid width, so that this stroke meets the invalid points of the path. The invalid
        // width is tried separately afterwards.
        c.lineWidth = 3;
        c.stroke();
        c.lineWidth = invalid;
        c.stroke();
        c.strokeRect(0, 0, invalid, 5);
        c.fillRect(invalid, 0, 5, 5);
        c.blur = invalid;
        c.fillRect(0, 0, 5, 5);
        c.blur = 0;
        c.clip();
        c.fillRect(0, 0, 5, 5);
        auto gradient = c.createRadialGradient(invalid, 0, 0, 0, 0, 10);
        gradient.addColorStop(invalid, "#ffffff");
        gradient.addColorStop(0, "#ffffff");
        gradient.addColorStop(1, "#000000");
        c.fillStyle = gradient;
        c.fillRect(0, 0, 5, 5);
        // The invalid transforms come last, so that the calls above are tested under a valid one.
        c.translate(invalid, 0);
        c.fillRect(0, 0, 5, 5);
        c.scale(invalid, 1);
        c.strokeRect(0, 0, 5, 5);
        c.fillText("Fip", 0, 0);
        EXPECT_TRUE(all_finite(c.commands())) << invalid;
    }
}

TEST_F(PathTest, NothingIsDrawnUnderATransformWithoutWidth) {
    // This transform squeezes everything into a line and can't be inverted. Strokes must vanish
    // too, although they have a width of their own.
    c.scale(0, 1);
    c.fillRect(0, 0, 10, 10);
    c.strokeRect(0, 0, 10, 10);
    c.beginPath();
    c.arc(5, 5, 5, 0, TAU);
    c.fill();
    c.stroke();
    EXPECT_TRUE(c.commands().empty());
}

TEST_F(PathTest, AnEmptyPathDrawsNothing) {
    c.beginPath();
    c.fill();
    c.stroke();
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
