#include "base/polygons.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "base/random.h"

namespace tuft {
namespace {

Polygon box(double x, double y, double w, double h, bool counterclockwise = false) {
    if (counterclockwise) return {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}};
    return {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
}

// Returns the size of an area, without its holes.
double size_of(const std::vector<Polygon>& area) {
    double sum = 0;
    for (const Polygon& polygon : area) sum += signed_area(polygon);
    return sum;
}

TEST(Polygons, CombineInBothDirections) {
    const Polygon a = box(0, 0, 10, 10), inner = box(2, 2, 4, 4);
    const Polygon bow_tie{{0, 0}, {10, 10}, {10, 0}, {0, 10}};
    for (bool counterclockwise : {false, true}) {
        const Polygon b = box(5, 5, 10, 10, counterclockwise);
        EXPECT_NEAR(size_of(polygon_union(std::vector{a, b})), 175, 1e-2);
        EXPECT_NEAR(size_of(polygon_difference({&a, 1}, {&b, 1})), 75, 1e-2);
        EXPECT_NEAR(size_of(polygon_difference({&b, 1}, {&a, 1})), 75, 1e-2);
        EXPECT_NEAR(size_of(polygon_intersection({&a, 1}, {&b, 1})), 25, 1e-2);
        EXPECT_NEAR(size_of(polygon_xor({&a, 1}, {&b, 1})), 150, 1e-2);
        const Polygon inside = box(2, 2, 4, 4, counterclockwise);
        EXPECT_NEAR(size_of(polygon_union(std::vector{a, inside})), 100, 1e-2) << "a union has no holes";
    }
    EXPECT_NEAR(size_of(polygon_union({&bow_tie, 1})), 50, 1e-2);
    const std::vector<Polygon> frame = polygon_difference({&a, 1}, {&inner, 1});
    EXPECT_NEAR(size_of(frame), 84, 1e-2);
    const Polygon left_part = box(0, 0, 4, 10);
    EXPECT_NEAR(size_of(polygon_intersection(frame, {&left_part, 1})), 40 - 8, 1e-2) << "an area keeps its hole";
}

TEST(Polygons, OffsetAndOutline) {
    const Polygon a = box(0, 0, 10, 10);
    EXPECT_NEAR(size_of(polygon_offset({&a, 1}, 1)), 144, 0.1);
    EXPECT_NEAR(size_of(polygon_offset({&a, 1}, -1)), 64, 0.1);
    EXPECT_NEAR(size_of(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::butt)), 20, 0.1);
    EXPECT_NEAR(size_of(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::square)), 24, 0.1);
    EXPECT_NEAR(size_of(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::round)), 20 + PI, 0.3);
}

// Triangulates random stars with up to three holes. The triangles must have the right total size, and lie in the star but not
// in its holes.
TEST(Polygons, TrianglesCoverExactlyTheArea) {
    Mulberry32 random{7};
    for (int round = 0; round < 300; round++) {
        Polygon star;
        const int corners = 12 + int(random() * 40);
        for (int k = 0; k < corners; k++) {
            const double radius = 60 + 40 * random(), angle = TAU * k / corners;
            star.push_back({radius * std::cos(angle), radius * std::sin(angle)});
        }
        std::vector<Polygon> area{star};
        const int holes = int(random() * 4);  // each in its own third of the star
        for (int h = 0; h < holes; h++) {
            const Vec2 middle{30 * std::cos(h * 2.1), 30 * std::sin(h * 2.1)};
            Polygon hole;
            for (int k = 0; k < 7; k++) {
                const double angle = -TAU * k / 7;
                hole.push_back(middle + Vec2{(5 + 12 * random()) * std::cos(angle), (5 + 12 * random()) * std::sin(angle)});
            }
            area.push_back(polygon_union({&hole, 1})[0]);
            std::reverse(area.back().begin(), area.back().end());
        }
        const bool is_reversed = round % 2;
        if (is_reversed)
            for (Polygon& polygon : area) std::reverse(polygon.begin(), polygon.end());

        Polygon points;
        for (const Polygon& polygon : area) points.insert(points.end(), polygon.begin(), polygon.end());
        const double expected = size_of(area);
        const std::vector<uint32_t> triangles = triangulate(area);
        ASSERT_FALSE(triangles.empty()) << "round " << round;
        double sum = 0;
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const Vec2 t[] = {points[triangles[i]], points[triangles[i + 1]], points[triangles[i + 2]]};
            const double size = std::abs(signed_area(t));
            sum += size;
            if (size < 1e-3) continue;
            const Vec2 middle = (t[0] + t[1] + t[2]) * (1.0 / 3);
            ASSERT_TRUE(polygon_contains(area[0], middle)) << "round " << round;
            for (size_t h = 1; h < area.size(); h++)
                ASSERT_FALSE(polygon_contains(area[h], middle)) << "round " << round;
        }
        ASSERT_NEAR(sum, std::abs(expected), 1e-6 * sum) << "round " << round;
    }
    const Polygon bow_tie{{0, 0}, {10, 10}, {10, 0}, {0, 10}};
    EXPECT_TRUE(triangulate({&bow_tie, 1}).empty()) << "its outline crosses itself";
}

TEST(Polygons, AcceptInvalidNumbersAndEmptyLists) {
    const double nan = std::nan(""), inf = std::numeric_limits<double>::infinity();
    const Polygon invalid{{0, 0}, {nan, 5}, {10, 0}, {10, inf}, {10, 10}, {0, 10}};
    const Polygon huge{{-1e300, -1e300}, {1e300, -1e300}, {0, 1e300}};
    const Polygon a = box(0, 0, 10, 10);
    EXPECT_NEAR(size_of(polygon_union({&invalid, 1})), 100, 1e-2);
    EXPECT_NEAR(size_of(polygon_intersection({&a, 1}, {&huge, 1})), 100, 1e-2);
    EXPECT_TRUE(polygon_intersection({&a, 1}, {}).empty());
    EXPECT_TRUE(polygon_union({}).empty());
    EXPECT_TRUE(triangulate({}).empty());
    EXPECT_EQ(bounds_of({}), Rect{});
    EXPECT_FALSE(polygon_contains({}, {0, 0}));
}

}  // namespace
}  // namespace tuft
