#include "base/polygons.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "base/random.h"

namespace tuft {
namespace {

Polygon box(double x, double y, double w, double h, bool turned = false) {
    if (turned) return {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}};
    return {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
}

// Of an area with holes: they count against it.
double covered(const std::vector<Polygon>& area) {
    double sum = 0;
    for (const Polygon& polygon : area) sum += signed_area(polygon);
    return sum;
}

TEST(Polygons, CombineWhicheverWayTheyRun) {
    const Polygon a = box(0, 0, 10, 10), inner = box(2, 2, 4, 4);
    const Polygon bow_tie{{0, 0}, {10, 10}, {10, 0}, {0, 10}};
    for (bool turned : {false, true}) {
        const Polygon b = box(5, 5, 10, 10, turned);
        EXPECT_NEAR(covered(polygon_union(std::vector{a, b})), 175, 1e-2);
        EXPECT_NEAR(covered(polygon_difference({&a, 1}, {&b, 1})), 75, 1e-2);
        EXPECT_NEAR(covered(polygon_difference({&b, 1}, {&a, 1})), 75, 1e-2);
        EXPECT_NEAR(covered(polygon_intersection({&a, 1}, {&b, 1})), 25, 1e-2);
        EXPECT_NEAR(covered(polygon_xor({&a, 1}, {&b, 1})), 150, 1e-2);
        EXPECT_NEAR(covered(polygon_union(std::vector{a, box(2, 2, 4, 4, turned)})), 100, 1e-2) << "a union has no hole where a part lies inside";
    }
    EXPECT_NEAR(covered(polygon_union({&bow_tie, 1})), 50, 1e-2);
    const std::vector<Polygon> frame = polygon_difference({&a, 1}, {&inner, 1});
    EXPECT_NEAR(covered(frame), 84, 1e-2);
    EXPECT_NEAR(covered(polygon_intersection(frame, std::vector<Polygon>{box(0, 0, 4, 10)})), 40 - 8, 1e-2) << "an area keeps its hole";
}

TEST(Polygons, OffsetAndOutline) {
    const Polygon a = box(0, 0, 10, 10);
    EXPECT_NEAR(covered(polygon_offset({&a, 1}, 1)), 144, 0.1);
    EXPECT_NEAR(covered(polygon_offset({&a, 1}, -1)), 64, 0.1);
    EXPECT_NEAR(covered(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::butt)), 20, 0.1);
    EXPECT_NEAR(covered(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::square)), 24, 0.1);
    EXPECT_NEAR(covered(line_outline({{0, 0}, {10, 0}}, 1, OffsetJoin::round, OffsetEnd::round)), 20 + PI, 0.3);
}

TEST(Polygons, TrianglesCoverAShapeOnceAndLeaveItsHolesOpen) {
    Mulberry32 random{7};
    for (int round = 0; round < 300; round++) {
        // A star with up to three holes, each in a sector of its own.
        Polygon points;
        const int n = 12 + int(random() * 40);
        for (int k = 0; k < n; k++) {
            const double far = 60 + 40 * random(), angle = TAU * k / n;
            points.push_back({far * std::cos(angle), far * std::sin(angle)});
        }
        std::vector<Polygon> area{points};
        const int holes = int(random() * 4);
        for (int h = 0; h < holes; h++) {
            const Vec2 middle{30 * std::cos(h * 2.1), 30 * std::sin(h * 2.1)};
            Polygon hole;
            for (int k = 0; k < 7; k++) hole.push_back(middle + Vec2{(5 + 12 * random()) * std::cos(-TAU * k / 7), (5 + 12 * random()) * std::sin(-TAU * k / 7)});
            area.push_back(polygon_union({&hole, 1})[0]);
            std::reverse(area.back().begin(), area.back().end());
        }
        if (round % 2)
            for (Polygon& polygon : area) std::reverse(polygon.begin(), polygon.end());
        points.clear();
        double expected = 0;
        for (const Polygon& polygon : area) {
            points.insert(points.end(), polygon.begin(), polygon.end());
            expected += signed_area(polygon);
        }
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
    EXPECT_TRUE(triangulate(std::vector<Polygon>{{{0, 0}, {10, 10}, {10, 0}, {0, 10}}}).empty()) << "a bow tie isn't a simple outline";
}

TEST(Polygons, BrokenNumbersAndEmptyListsAreHarmless) {
    const double nan = std::nan(""), inf = std::numeric_limits<double>::infinity();
    const Polygon broken{{0, 0}, {nan, 5}, {10, 0}, {10, inf}, {10, 10}, {0, 10}}, huge{{-1e300, -1e300}, {1e300, -1e300}, {0, 1e300}};
    const Polygon a = box(0, 0, 10, 10);
    EXPECT_NEAR(covered(polygon_union({&broken, 1})), 100, 1e-2);
    EXPECT_NEAR(covered(polygon_intersection({&a, 1}, {&huge, 1})), 100, 1e-2);
    EXPECT_TRUE(polygon_intersection({&a, 1}, {}).empty());
    EXPECT_TRUE(polygon_union({}).empty());
    EXPECT_TRUE(triangulate({}).empty());
    EXPECT_EQ(bounds_of({}), Rect{});
    EXPECT_FALSE(polygon_contains({}, {0, 0}));
}

}  // namespace
}  // namespace tuft
