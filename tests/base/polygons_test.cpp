/*
 * Checks operations on polygons by comparing the sizes of the resulting areas with sizes that are
 * worked out by hand. An area is a list of outlines and holes whose signed areas have opposite
 * signs, so that a plain sum gives the net size, and the result of one operation can be the input
 * of the next. Triangles are checked with random stars instead. Their generators keep the holes
 * inside the star and apart from each other, which the comparison of sizes relies on.
 */
#include "base/polygons.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "base/random.h"

namespace tuft {
namespace {

Polygon box(double x, double y, double w, double h) { return {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}; }
Polygon reversed(Polygon polygon) {
    std::reverse(polygon.begin(), polygon.end());
    return polygon;
}
const Polygon BOW_TIE{{0, 0}, {10, 10}, {10, 0}, {0, 10}};  // its outline crosses itself

// Returns the size of an area, without its holes.
double size_of(const std::vector<Polygon>& area) {
    double sum = 0;
    // A hole runs in the opposite direction to its outline, so its signed area is negative and is
    // subtracted here.
    for (const Polygon& polygon : area) sum += signed_area(polygon);
    return sum;
}

TEST(Polygons, CombineWhetherTheyRunClockwiseOrNot) {
    const Polygon a = box(0, 0, 10, 10), overlapping = box(5, 5, 10, 10), inside = box(2, 2, 4, 4);
    constexpr double SIZE = 10 * 10, OVERLAP = 5 * 5, TOLERANCE = 1e-2;
    for (const Polygon& b : {overlapping, reversed(overlapping)}) {
        EXPECT_NEAR(size_of(polygon_union(std::vector{a, b})), 2 * SIZE - OVERLAP, TOLERANCE);
        // {&a, 1} passes a single polygon as a list of one, without copying it into a vector.
        EXPECT_NEAR(size_of(polygon_difference({&a, 1}, {&b, 1})), SIZE - OVERLAP, TOLERANCE);
        EXPECT_NEAR(size_of(polygon_difference({&b, 1}, {&a, 1})), SIZE - OVERLAP, TOLERANCE);
        EXPECT_NEAR(size_of(polygon_intersection({&a, 1}, {&b, 1})), OVERLAP, TOLERANCE);
        EXPECT_NEAR(size_of(polygon_xor({&a, 1}, {&b, 1})), 2 * (SIZE - OVERLAP), TOLERANCE);
    }
    // If the windings of both outlines were just added up, the reversed inner box would cancel the
    // outer one and leave a hole, with a size of 100 - 16 = 84.
    for (const Polygon& b : {inside, reversed(inside)})
        EXPECT_NEAR(size_of(polygon_union(std::vector{a, b})), SIZE, TOLERANCE) << "a union has no holes";
    // The outline crosses itself at (5, 5). Its two triangles run in opposite directions, so the
    // signed area of BOW_TIE itself is 0. The union has to make both count as positive.
    constexpr double TWO_TRIANGLES = 2 * (10 * 5 / 2.0);
    EXPECT_NEAR(size_of(polygon_union({&BOW_TIE, 1})), TWO_TRIANGLES, TOLERANCE);
}

TEST(Polygons, AnAreaKeepsItsHole) {
    const Polygon square = box(0, 0, 10, 10), hole = box(2, 2, 4, 4), left_part = box(0, 0, 4, 10);
    constexpr double SQUARE_SIZE = 10 * 10, HOLE_SIZE = 4 * 4, LEFT_PART_SIZE = 4 * 10;
    const std::vector<Polygon> frame = polygon_difference({&square, 1}, {&hole, 1});
    EXPECT_NEAR(size_of(frame), SQUARE_SIZE - HOLE_SIZE, 1e-2);
    // The hole reaches from x = 2 to 6 and the left part ends at 4, so half of the hole is in it:
    // 40 - 8 = 32.
    const double half_of_hole = HOLE_SIZE / 2;
    EXPECT_NEAR(size_of(polygon_intersection(frame, {&left_part, 1})), LEFT_PART_SIZE - half_of_hole, 1e-2);
}

TEST(Polygons, GrowAndShrink) {
    const Polygon a = box(0, 0, 10, 10);
    // The corners have to stay sharp. Round ones would lose 4 - π, about 0.86, which is more than
    // the tolerance.
    EXPECT_NEAR(size_of(polygon_offset({&a, 1}, 1)), 12 * 12, 0.1);
    EXPECT_NEAR(size_of(polygon_offset({&a, 1}, -1)), 8 * 8, 0.1);
}

TEST(Polygons, ALineHasAnOutlineWithEndsOfThreeKinds) {
    const Polygon line{{0, 0}, {10, 0}};
    constexpr double HALF_WIDTH = 1;
    const auto size_with_ends = [&](OffsetEnd ends) {
        return size_of(line_outline(line, HALF_WIDTH, OffsetJoin::round, ends));
    };
    // Each square end adds a piece of 1 × 2. The two round ends together make a disc with a radius
    // of 1.
    constexpr double WITHOUT_ENDS = 10 * 2, TWO_HALF_SQUARES = 2 * 2, TWO_HALF_CIRCLES = PI;
    EXPECT_NEAR(size_with_ends(OffsetEnd::butt), WITHOUT_ENDS, 0.1);
    EXPECT_NEAR(size_with_ends(OffsetEnd::square), WITHOUT_ENDS + TWO_HALF_SQUARES, 0.1);
    EXPECT_NEAR(size_with_ends(OffsetEnd::round), WITHOUT_ENDS + TWO_HALF_CIRCLES, 0.3);
}

// ---- triangles ----

// Returns a star around (0, 0) with 12 to 51 corners, which are 60 to 100 units from the middle.
Polygon random_star(Mulberry32& random) {
    Polygon star;
    const int corners = 12 + int(random() * 40);
    for (int k = 0; k < corners; k++) {
        // The angle grows with each corner, so the outline can't cross itself, whatever the radii
        // are.
        const double radius = 60 + 40 * random(), angle = TAU * k / corners;
        star.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return star;
}

// Returns a hole for the star that random_star() returns. A star can have up to three holes, each in its own third of
// the star. `index` is 0, 1 or 2.
Polygon random_hole(Mulberry32& random, int index) {
    constexpr double THIRD_OF_A_CIRCLE = 2.1;  // radians
    // A hole reaches at most 30 + 17 = 47 units from the middle, while the star's sides stay at
    // least 60 · cos(15°), about 58, away from it. The middles of two holes are about 52 units
    // apart, more than twice the largest radius of 17, so holes can't touch.
    constexpr double DISTANCE = 30;            // from the middle of the star
    constexpr int CORNERS = 7;
    const double direction = index * THIRD_OF_A_CIRCLE;
    const Vec2 middle{DISTANCE * std::cos(direction), DISTANCE * std::sin(direction)};
    const auto random_radius = [&random] { return 5 + 12 * random(); };
    Polygon hole;
    for (int k = 0; k < CORNERS; k++) {
        const double angle = -TAU * k / CORNERS;
        const double x = random_radius() * std::cos(angle), y = random_radius() * std::sin(angle);
        hole.push_back(middle + Vec2{x, y});
    }
    // x and y have separate random radii, so the corners can get out of order and the outline can
    // cross itself. triangulate() returns nothing for such an outline, so the union resolves the
    // crossings first.
    return reversed(polygon_union({&hole, 1})[0]);
}

// Cuts random stars with holes into triangles. All triangles must be in the star but not in its holes. Together they
// must be as large as the star without its holes.
TEST(Polygons, TrianglesCoverExactlyTheArea) {
    // The fixed seed gives the same shapes on each run, so the round in a failure message is
    // enough to find the shape again.
    Mulberry32 random{7};
    for (int round = 0; round < 300; round++) {
        SCOPED_TRACE(testing::Message() << "round " << round);
        std::vector<Polygon> area{random_star(random)};
        const int hole_count = int(random() * 4);
        for (int i = 0; i < hole_count; i++) area.push_back(random_hole(random, i));
        // Odd rounds turn the star and its holes around together, so that they still run in
        // opposite directions to each other.
        const bool is_reversed = round % 2 == 1;
        if (is_reversed)
            for (Polygon& polygon : area) polygon = reversed(polygon);

        const std::vector<uint32_t> corners = triangulate(area);  // three indices into `points` for each triangle
        ASSERT_FALSE(corners.empty());
        Polygon points;
        // The indices count through the corners of all polygons in the order of the list, so the
        // points have to be joined in the same order.
        for (const Polygon& polygon : area) points.insert(points.end(), polygon.begin(), polygon.end());
        double total_size = 0;
        for (size_t i = 0; i < corners.size(); i += 3) {
            const Vec2 triangle[] = {points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]};
            const double size = std::abs(signed_area(triangle));
            total_size += size;
            const bool is_almost_a_line = size < 1e-3;
            // The middle of such a sliver can land on the wrong side of an edge by rounding. Its
            // size has been added already, so the total stays complete.
            if (is_almost_a_line) continue;
            const Vec2 middle = (triangle[0] + triangle[1] + triangle[2]) * (1.0 / 3);
            ASSERT_TRUE(polygon_contains(area[0], middle)) << "a triangle is outside of the star";
            for (size_t hole = 1; hole < area.size(); hole++)
                ASSERT_FALSE(polygon_contains(area[hole], middle)) << "a triangle is in a hole";
        }
        // The triangles are known to lie in the area by now, so a gap would make the total too
        // small, and an overlap too large.
        ASSERT_NEAR(total_size, std::abs(size_of(area)), 1e-6 * total_size);
    }
    EXPECT_TRUE(triangulate({&BOW_TIE, 1}).empty()) << "an outline that crosses itself has no triangles";
}

TEST(Polygons, AcceptInvalidNumbersAndEmptyLists) {
    const double nan = std::nan(""), inf = std::numeric_limits<double>::infinity();
    // Without the points that have NaN or infinity, this is the outline of a box of 10 × 10.
    const Polygon invalid{{0, 0}, {nan, 5}, {10, 0}, {10, inf}, {10, 10}, {0, 10}};
    const Polygon huge{{-1e300, -1e300}, {1e300, -1e300}, {0, 1e300}};
    const Polygon a = box(0, 0, 10, 10);
    EXPECT_NEAR(size_of(polygon_union({&invalid, 1})), 100, 1e-2) << "the invalid points must be left out";
    EXPECT_NEAR(size_of(polygon_intersection({&a, 1}, {&huge, 1})), 100, 1e-2);
    EXPECT_TRUE(polygon_intersection({&a, 1}, {}).empty());
    EXPECT_TRUE(polygon_union({}).empty());
    EXPECT_TRUE(triangulate({}).empty());
    EXPECT_EQ(bounds_of({}), Rect{});
    EXPECT_FALSE(polygon_contains({}, {0, 0}));
}

}  // namespace
}  // namespace tuft
