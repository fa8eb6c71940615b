// Tests of fills, strokes, clips and gradients. Some measure the painted area, others look at rendered pixels.
#include <cmath>
#include <ctime>
#include <functional>

#include "base/random.h"
#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

class AreaTest : public testing::Test {
protected:
    // Returns the area that `paint` covers, at one pixel per unit.
    template <class F>
    double area_of(F&& paint) {
        c.begin(1);
        paint();
        c.end();
        return painted_area(c.commands());
    }
    void trace_two_overlapping_circles(bool second_is_anticlockwise = false) {
        c.beginPath();
        c.arc(50, 50, 30, 0, TAU);
        c.moveTo(100, 50);
        c.arc(70, 50, 30, 0, TAU, second_is_anticlockwise);
    }
    Ctx c;
};

TEST_F(AreaTest, AFilledPolygonCoversItsArea) {
    const struct {
        const char* name;
        Polygon points;
    } cases[] = {
        {"box", {{10, 10}, {60, 10}, {60, 40}, {10, 40}}},
        {"box between pixels", {{10.3, 10.6}, {60.3, 10.6}, {60.3, 40.6}, {10.3, 40.6}}},
        {"anticlockwise", {{10, 40}, {60, 40}, {60, 10}, {10, 10}}},
        {"star", {{50, 0}, {61, 35}, {98, 35}, {68, 57}, {79, 91}, {50, 70}, {21, 91}, {32, 57}, {2, 35}, {39, 35}}},
        {"horseshoe", {{0, 0}, {90, 0}, {90, 90}, {60, 90}, {60, 30}, {30, 30}, {30, 90}, {0, 90}}},
        {"bow tie", {{0, 0}, {60, 60}, {60, 0}, {0, 60}}},
        {"sliver", {{0, 0}, {100, 0}, {100, 0.5}, {0, 0.5}}},
        {"needle", {{0, 0}, {100, 1}, {0, 2}}},
        {"speck", {{0, 0}, {1, 0}, {1, 1}, {0, 1}}},
    };
    for (const auto& shape : cases) {
        const double painted = area_of([&] {
            for (Vec2 p : shape.points) c.lineTo(p.x, p.y);
            c.fill();
        });
        double area = 0;
        for (const Polygon& part : polygon_union({&shape.points, 1})) area += signed_area(part);
        EXPECT_NEAR(painted, area, 0.03 * area + 0.2) << shape.name;
    }
}

TEST_F(AreaTest, CurvesAreSmoothAndStraightSidesStayStraight) {
    for (double r : {1.0, 3.0, 20.0, 150.0}) {
        const double disc = area_of([&] { c.arc(500, 500, r, 0, TAU); c.fill(); });
        EXPECT_NEAR(disc, PI * r * r, 0.01 * r * r + 0.2) << r;
        const double k = 0.5523 * r * 3;  // for an ellipse of the same height, three times as wide, made of four curves
        const double oval = area_of([&] {
            c.moveTo(500 + 3 * r, 500);
            c.bezierCurveTo(500 + 3 * r, 500 + k / 3, 500 + k, 500 + r, 500, 500 + r);
            c.bezierCurveTo(500 - k, 500 + r, 500 - 3 * r, 500 + k / 3, 500 - 3 * r, 500);
            c.bezierCurveTo(500 - 3 * r, 500 - k / 3, 500 - k, 500 - r, 500, 500 - r);
            c.bezierCurveTo(500 + k, 500 - r, 500 + 3 * r, 500 - k / 3, 500 + 3 * r, 500);
            c.fill();
        });
        EXPECT_NEAR(oval, 3 * PI * r * r, 3 * r + 0.5) << r;
    }
    // The straight sides between round corners never bulge, whatever their length.
    for (double side = 1; side < 200; side *= 1.1)
        for (double r : {3.0, 10.0, 40.0}) {
            area_of([&] { c.roundRect(100, 100, side + 2 * r, side + 2 * r, r); c.fill(); });
            for (const Vertex& v : c.commands().vertices)
                ASSERT_GE(std::min(v.x, v.y), 100 - 0.51) << "side " << side << ", radius " << r;
        }
    // Polygons with wide angles aren't mistaken for curves.
    const Polygon house = {{0, 20}, {40, 0}, {80, 20}, {80, 60}, {0, 60}};
    const Polygon octagon = {{20, 0}, {40, 0}, {54, 14}, {54, 34}, {40, 48}, {20, 48}, {6, 34}, {6, 14}};
    for (const Polygon& points : {house, octagon})
        EXPECT_NEAR(area_of([&] {
            for (Vec2 p : points) c.lineTo(p.x, p.y);
            c.fill();
        }), signed_area(points), 1);
}

TEST_F(AreaTest, OverlapsArePaintedOnceAndOnlyEvenoddCutsHoles) {
    const double disc = area_of([&] { c.arc(50, 50, 30, 0, TAU); c.fill(); });
    // Both circles at half opacity, as the area that opaque paint would cover.
    auto area_of_both = [&](FillRule rule, bool second_is_anticlockwise) {
        return area_of([&] {
            c.fillStyle = "#00000080";
            trace_two_overlapping_circles(second_is_anticlockwise);
            c.fill(rule);
        }) * 255 / 128;
    };
    const double united = area_of_both(FillRule::nonzero, false);
    EXPECT_LT(united, 1.7 * disc);
    EXPECT_NEAR(area_of_both(FillRule::nonzero, true), united, 1)
        << "a circle in the other direction doesn't cut a hole";
    for (const Composite blend : {Composite::lighter, Composite::multiply})
        EXPECT_NEAR(area_of([&] {
            c.globalCompositeOperation = blend;
            trace_two_overlapping_circles(false);
            c.fill();
        }), united, 1) << "light and shade must not add up where the circles overlap";
    // Without the common part, the area is a + b − 2·common. The united area is a + b − common.
    EXPECT_NEAR(area_of_both(FillRule::evenodd, false), 2 * united - 2 * disc, 0.02 * disc);
    const double ring = area_of([&] {
        c.arc(50, 50, 30, 0, TAU);
        c.closePath();
        c.moveTo(60, 50);
        c.arc(50, 50, 10, 0, TAU);
        c.fill(FillRule::evenodd);
    });
    EXPECT_NEAR(ring, disc * 8 / 9, 0.01 * disc);
}

TEST_F(AreaTest, FillsUnderAClipMatchThePolygonLibrary) {
    Mulberry32 random{3};
    for (int round = 0; round < 400; round++) {
        Polygon shape, clip;
        const int n = 5 + int(random() * 20);
        const Vec2 centre{100 * random(), 100 * random()};
        for (int k = 0; k < n; k++) {
            const double radius = 15 + 60 * random();
            shape.push_back(centre + Vec2{radius * std::cos(TAU * k / n), radius * std::sin(TAU * k / n)});
        }
        const bool is_reversed = round % 2, clip_is_star = round % 5 == 0;
        c.begin(1);
        if (clip_is_star) {
            for (int k = 0; k < 10; k++) {
                const double radius = k % 2 ? 20 : 45;
                c.lineTo(50 + radius * std::cos(TAU * k / 10), 50 + radius * std::sin(TAU * k / 10));
            }
        } else if (round % 3) {
            c.arc(50, 50, 5 + 40 * random(), 0, TAU);
        } else {
            c.rotate(random());
            c.rect(20, 0, 10 + 40 * random(), 50);
            c.setTransform();
        }
        clip = c.path_polygons()[0];
        c.clip();
        c.beginPath();
        for (size_t k = 0; k < shape.size(); k++) {
            const Vec2 p = is_reversed ? shape[shape.size() - 1 - k] : shape[k];
            c.lineTo(p.x, p.y);
        }
        c.fill();
        double expected = 0;
        for (const Polygon& part : polygon_intersection({&shape, 1}, {&clip, 1})) expected += signed_area(part);
        ASSERT_NEAR(painted_area(c.commands()), expected, 0.1 * expected + 20) << "round " << round;
    }
}

TEST_F(AreaTest, ClipsIntersectAndEndWithRestore) {
    const double common_part = area_of([&] {
        c.rect(10, 10, 50, 50);
        c.clip();
        {
            const auto kept = c.scoped_save();
            c.beginPath();
            c.rect(40, 40, 50, 50);
            c.clip();
            EXPECT_EQ(c.clip_polygons().size(), 1u);
            c.fillRect(0, 0, 100, 100);
        }
        EXPECT_TRUE(c.is_clipped());
    });
    EXPECT_NEAR(common_part, 400, 1);
    const double nothing = area_of([&] {
        c.save();
        c.clip();
        EXPECT_TRUE(c.is_clipped()) << "an empty path hides everything";
        c.fillRect(0, 0, 100, 100);
        c.strokeRect(0, 0, 100, 100);
        c.restore();
        EXPECT_FALSE(c.is_clipped());
    });
    EXPECT_EQ(nothing, 0);
    for (double w : {0.0, 50.0})
        EXPECT_EQ(area_of([&] {
            c.rect(10, 10, w, 0);
            c.clip();
            c.fillRect(0, 0, 100, 100);
            c.strokeRect(0, 0, 100, 100);
        }), 0) << "so does a path without an area";
    const double ring = area_of([&] {
        c.arc(50, 50, 40, 0, TAU);
        c.moveTo(70, 50);
        c.arc(50, 50, 20, 0, TAU);
        c.clip(FillRule::evenodd);
        c.fillRect(0, 0, 100, 100);
    });
    EXPECT_NEAR(ring, PI * (1600 - 400), 60);
}

TEST_F(AreaTest, FillClipMinusAMovedCopyPaintsACrescent) {
    // Fills a box without the polygons that `change` makes of its outline.
    auto filled_area = [&](std::function<std::vector<Polygon>(std::vector<Polygon>)> change) {
        return area_of([&] {
            c.rect(10, 10, 80, 60);
            c.clip();
            c.fill_clip_minus(change(c.path_polygons()), Colour("#000000"));
        });
    };
    EXPECT_NEAR(filled_area([](auto) { return std::vector<Polygon>{}; }), 4800, 1);
    EXPECT_NEAR(filled_area([](auto polygons) { return polygons; }), 0, 1);
    EXPECT_NEAR(filled_area([](auto polygons) {
        for (Vec2& p : polygons[0]) p.x += 5;
        std::reverse(polygons[0].begin(), polygons[0].end());
        return polygons;
    }), 300, 2);
    EXPECT_EQ(area_of([&] { c.fill_clip_minus({}, Colour("#000000")); }), 0) << "there is no clip";
}

TEST_F(AreaTest, LinesHaveTheRightWidthAndFadeWhenThin) {
    for (double width : {0.25, 0.5, 1.0, 1.5, 3.0, 12.0}) {
        const double painted = area_of([&] {
            c.lineWidth = width;
            c.moveTo(10, 10);
            c.lineTo(90, 40);
            c.stroke();
        });
        EXPECT_NEAR(painted, width * std::hypot(80, 30), 0.02 * painted + 0.1) << width;
    }
    // Round joins and caps at half opacity: no part is painted twice.
    const double bent = area_of([&] {
        c.lineWidth = 10;
        c.lineJoin = Join::round;
        c.lineCap = Cap::round;
        c.strokeStyle = "#00000080";
        c.moveTo(20, 20);
        c.lineTo(80, 20);
        c.lineTo(80, 80);
        c.stroke();
    }) * 255 / 128;
    EXPECT_NEAR(bent, 600 + 600 + 100 * PI / 4 - 25 + 25 * PI / 4, 8);
    EXPECT_NEAR(area_of([&] {
        c.lineWidth = 4;
        c.lineCap = Cap::round;
        c.moveTo(5, 5);
        c.stroke();
    }), 4 * PI, 1.5) << "a single point is a dot";
}

TEST_F(AreaTest, DashesFollowTheirPattern) {
    // Returns the total length of all dashes on a line that is 100 units long.
    auto dashed_length = [&](std::initializer_list<double> pattern, double offset = 0) {
        return area_of([&] {
            c.lineWidth = 2;
            c.setLineDash(pattern);
            c.lineDashOffset = offset;
            c.moveTo(0, 10);
            c.lineTo(100, 10);
            c.stroke();
        }) / 2;
    };
    EXPECT_NEAR(dashed_length({6, 4}), 60, 1);
    EXPECT_NEAR(dashed_length({5}), 50, 1);
    EXPECT_NEAR(dashed_length({60, 60}, 60), 40, 1);
    EXPECT_NEAR(dashed_length({60, 60}, -60), 40, 1);
    EXPECT_NEAR(dashed_length({0, 0}), 100, 1) << "no dashes";
    EXPECT_NEAR(dashed_length({-5, 20}), 100, 1) << "a list with a negative length is ignored";
    EXPECT_NEAR(dashed_length({std::nan(""), 5}), 100, 1);
    EXPECT_NEAR(dashed_length({1e-9, 1e-9}), 100, 1) << "a pattern that is too fine to see gives a solid line";

    const std::clock_t start = std::clock();
    c.begin(1);
    c.setLineDash({0.01, 0.01, 1e-30});
    c.lineDashOffset = 1e300;
    c.moveTo(-1e6, 0);
    c.lineTo(1e6, 0);
    c.stroke();
    c.arc(50, 50, 40, 0, TAU);
    c.clip();
    c.setLineDash({1});
    c.lineWidth = 1e6;
    c.lineCap = Cap::round;
    c.stroke();
    EXPECT_LT(std::clock() - start, 20 * CLOCKS_PER_SEC) << "the number of dashes is limited";

    c.setLineDash({3});
    EXPECT_EQ(c.getLineDash().size(), 2u);
    c.setLineDash(c.getLineDash());
    EXPECT_EQ(c.getLineDash().size(), 2u);
}

// ---- pixels ----

class PixelTest : public RenderedTest {
protected:
    Image drawn(const std::function<void(Ctx&)>& paint, Colour background = "#ffffff") {
        c.begin(1);
        paint(c);
        c.end();
        return render(c.commands(), background);
    }
    Ctx c;
};

TEST_F(PixelTest, GradientsShowTheirColoursInTheRightPlaces) {
    const Image linear = drawn([](Ctx& c) {
        auto g = c.createLinearGradient(20, 0, 80, 0);
        g.addColorStop(1, "#0000ff");
        g.addColorStop(0, "#ff0000");
        c.fillStyle = g;
        c.fillRect(0, 0, 100, 100);
    });
    EXPECT_TRUE(near(linear, 5, 50, "#ff0000"));
    EXPECT_TRUE(near(linear, 50, 50, "#7e0081", 4));
    EXPECT_TRUE(near(linear, 95, 50, "#0000ff"));

    // Outside the outer circle, the rest of the shape has the last colour.
    const Image radial = drawn([](Ctx& c) {
        auto g = c.createRadialGradient(50, 50, 0, 50, 50, 20);
        g.addColorStop(0, "#ffffff");
        g.addColorStop(0.5, "#ff0000");
        g.addColorStop(1, "#00ff00");
        c.fillStyle = g;
        c.fillRect(0, 0, 100, 100);
    });
    EXPECT_TRUE(near(radial, 50, 50, "#ffffff", 20));
    EXPECT_TRUE(near(radial, 60, 50, "#ff0000", 20));
    for (auto [x, y] : {std::pair(1, 1), {98, 1}, {1, 98}, {98, 98}, {50, 2}, {72, 50}, {20, 50}})
        EXPECT_TRUE(near(radial, x, y, "#00ff00", 3)) << x << ", " << y;

    const Image without_length = drawn([](Ctx& c) {
        auto g = c.createLinearGradient(50, 50, 50, 50);
        g.addColorStop(0, "#123456");
        g.addColorStop(1, "#ffffff");
        c.fillStyle = g;
        c.fillRect(0, 0, 100, 100);
        c.fillStyle = c.createLinearGradient(0, 0, 1, 1);
        c.fillRect(0, 0, 50, 50);
    });
    EXPECT_TRUE(near(without_length, 20, 20, "#123456"))
        << "a gradient without a length shows its first colour, one without stops shows nothing";
}

TEST_F(PixelTest, BlendModesAndBlurMixWithTheBackground) {
    const struct {
        Composite composite;
        Colour drawn, result;
    } cases[] = {
        {Composite::source_over, "#ff000080", "#c06020"},
        {Composite::lighter, "#40000080", "#a0c040"},
        {Composite::multiply, "#808080", "#406020"},
        {Composite::multiply, "#00000000", "#80c040"},
        {Composite::destination_out, "#ffffff", "#80c040"},  // has no effect outside recordings
        {Composite::destination_in, "#ffffff", "#80c040"},   // has no effect outside recordings
    };
    for (const auto& test_case : cases) {
        const Image image = drawn([&](Ctx& c) {
            c.globalCompositeOperation = test_case.composite;
            c.fillStyle = test_case.drawn;
            c.fillRect(0, 0, 100, 100);
        }, "#80c040");
        EXPECT_TRUE(near(image, 50, 50, test_case.result, 3)) << "composite " << int(test_case.composite);
    }
    const Image blurred = drawn([](Ctx& c) {
        c.blur = 4;
        c.fillRect(30, 30, 40, 40);
        c.blur = 0;
        c.fillRect(0, 0, 10, 10);
    });
    EXPECT_TRUE(near(blurred, 50, 50, "#000000", 3));
    EXPECT_TRUE(near(blurred, 30, 50, "#808080", 20));
    EXPECT_TRUE(near(blurred, 10, 50, "#ffffff", 2));
    EXPECT_TRUE(near(blurred, 5, 5, "#000000")) << "not blurred";
}

// Paints the light along the edge of a head at many sizes. It is a crescent with two thin tips.
TEST_F(PixelTest, ACrescentCoversNoPixelTwice) {
    int images_with_dark_spots = 0;
    for (int i = 0; i < 100; i++) {
        const double size = 2 + 0.02 * i;
        const Image image = drawn([&](Ctx& c) {
            c.translate(50 + 0.14 * i, 45 + 0.07 * i);
            c.scale(i % 2 ? size : -size, size);
            c.moveTo(0.5, -13);
            c.bezierCurveTo(9.5, -13, 15, -7.5, 15, 1);
            c.bezierCurveTo(15, 8, 9, 12, 1.5, 12);
            c.bezierCurveTo(-7, 12, -14, 8, -14, 1);
            c.bezierCurveTo(-14, -7, -8.5, -13, 0.5, -13);
            c.clip();
            std::vector<Polygon> moved = c.path_polygons();
            for (Vec2& p : moved[0]) p += Vec2{size, size};
            c.fill_clip_minus(moved, Colour("#00000080"));
        });
        int darkest = 255;
        for (size_t k = 0; k < image.rgba.size(); k += 4) darkest = std::min<int>(darkest, image.rgba[k]);
        images_with_dark_spots += darkest < 115;  // paint at half opacity on white gives 127
    }
    EXPECT_LE(images_with_dark_spots, 1);
}

TEST_F(PixelTest, ClipsApplyToTexturedPolygonsButNotToImages) {
    Image checks(2, 1);
    const uint8_t pixels[] = {255, 0, 0, 255, 0, 0, 255, 255};
    std::copy(std::begin(pixels), std::end(pixels), checks.rgba.begin());
    const TexturePtr texture = make_texture(checks);
    const Image image = drawn([&](Ctx& c) {
        c.drawImage(texture, Rect{1, 0, 1, 1}, Rect{0, 0, 20, 20});
        c.beginPath();
        c.rect(60, 60, 10, 10);
        c.clip();
        const Vec2 corners[] = {{50, 50}, {90, 50}, {90, 90}, {50, 90}}, uvs[] = {{0, 0}, {0.2, 0}, {0.2, 1}, {0, 1}};
        c.fill_textured(texture, corners, uvs);
        c.drawImage(texture, 0, 80, 10, 10);
    });
    EXPECT_TRUE(near(image, 10, 10, "#0000ff", 70));
    EXPECT_TRUE(near(image, 65, 65, "#ff0000"));
    EXPECT_TRUE(near(image, 55, 55, "#ffffff"));
    EXPECT_TRUE(near(image, 2, 85, "#ff0000")) << "not clipped";
}

}  // namespace
}  // namespace tuft
