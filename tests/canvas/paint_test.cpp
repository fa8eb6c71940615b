// Fills, strokes and clips by how much paint they hold, and by their pixels.
#include <cmath>
#include <ctime>
#include <functional>

#include "base/random.h"
#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

class InkTest : public testing::Test {
protected:
    // The paint of one drawing at one pixel a unit.
    template <class F>
    double of(F&& paint) {
        c.begin(1);
        paint();
        c.end();
        return ink(c.commands());
    }
    void two_circles(bool turned = false) {
        c.beginPath();
        c.arc(50, 50, 30, 0, TAU);
        c.moveTo(100, 50);
        c.arc(70, 50, 30, 0, TAU, turned);
    }
    Ctx c;
};

TEST_F(InkTest, AShapeKeepsItsSizeWhateverItsKind) {
    const struct {
        const char* name;
        Polygon points;
    } cases[] = {
        {"box", {{10, 10}, {60, 10}, {60, 40}, {10, 40}}},
        {"box between pixels", {{10.3, 10.6}, {60.3, 10.6}, {60.3, 40.6}, {10.3, 40.6}}},
        {"backwards", {{10, 40}, {60, 40}, {60, 10}, {10, 10}}},
        {"star", {{50, 0}, {61, 35}, {98, 35}, {68, 57}, {79, 91}, {50, 70}, {21, 91}, {32, 57}, {2, 35}, {39, 35}}},
        {"horseshoe", {{0, 0}, {90, 0}, {90, 90}, {60, 90}, {60, 30}, {30, 30}, {30, 90}, {0, 90}}},
        {"bow tie", {{0, 0}, {60, 60}, {60, 0}, {0, 60}}},
        {"sliver", {{0, 0}, {100, 0}, {100, 0.5}, {0, 0.5}}},
        {"needle", {{0, 0}, {100, 1}, {0, 2}}},
        {"speck", {{0, 0}, {1, 0}, {1, 1}, {0, 1}}},
    };
    for (const auto& shape : cases) {
        const double found = of([&] {
            for (Vec2 p : shape.points) c.lineTo(p.x, p.y);
            c.fill();
        });
        double area = 0;
        for (const Polygon& part : polygon_union({&shape.points, 1})) area += signed_area(part);
        EXPECT_NEAR(found, area, 0.03 * area + 0.2) << shape.name;
    }
}

TEST_F(InkTest, CurvesAreRoundAndSidesStraight) {
    for (double r : {1.0, 3.0, 20.0, 150.0}) {
        const double disc = of([&] { c.arc(500, 500, r, 0, TAU); c.fill(); });
        EXPECT_NEAR(disc, PI * r * r, 0.01 * r * r + 0.2) << r;
        const double k = 0.5523 * r * 3;  // the same, three times as wide, from four curves
        const double oval = of([&] {
            c.moveTo(500 + 3 * r, 500);
            c.bezierCurveTo(500 + 3 * r, 500 + k / 3, 500 + k, 500 + r, 500, 500 + r);
            c.bezierCurveTo(500 - k, 500 + r, 500 - 3 * r, 500 + k / 3, 500 - 3 * r, 500);
            c.bezierCurveTo(500 - 3 * r, 500 - k / 3, 500 - k, 500 - r, 500, 500 - r);
            c.bezierCurveTo(500 + k, 500 - r, 500 + 3 * r, 500 - k / 3, 500 + 3 * r, 500);
            c.fill();
        });
        EXPECT_NEAR(oval, 3 * PI * r * r, 3 * r + 0.5) << r;
    }
    // Whatever the length of the sides between the round corners, they don't bulge: no vertex lies beyond the rim.
    for (double side = 1; side < 200; side *= 1.1)
        for (double r : {3.0, 10.0, 40.0}) {
            of([&] { c.roundRect(100, 100, side + 2 * r, side + 2 * r, r); c.fill(); });
            for (const Vertex& v : c.commands().vertices) ASSERT_GE(std::min(v.x, v.y), 100 - 0.51) << "side " << side << ", radius " << r;
        }
    // A roof, a sign and a gem are no curves.
    for (const Polygon& points : {Polygon{{0, 20}, {40, 0}, {80, 20}, {80, 60}, {0, 60}}, Polygon{{20, 0}, {40, 0}, {54, 14}, {54, 34}, {40, 48}, {20, 48}, {6, 34}, {6, 14}}})
        EXPECT_NEAR(of([&] {
            for (Vec2 p : points) c.lineTo(p.x, p.y);
            c.fill();
        }), signed_area(points), 1);
}

TEST_F(InkTest, OverlapsAreCoveredOnceAndOnlyEvenoddCutsHoles) {
    const double disc = of([&] { c.arc(50, 50, 30, 0, TAU); c.fill(); });
    auto half = [&](FillRule rule, bool turned) {
        return of([&] {
            c.fillStyle = "#00000080";
            two_circles(turned);
            c.fill(rule);
        }) * 255 / 128;
    };
    const double together = half(FillRule::nonzero, false);
    EXPECT_LT(together, 1.7 * disc);
    EXPECT_NEAR(half(FillRule::nonzero, true), together, 1) << "a circle drawn the other way cuts no hole";
    for (const Composite blend : {Composite::lighter, Composite::multiply})
        EXPECT_NEAR(of([&] { c.globalCompositeOperation = blend; two_circles(false); c.fill(); }), together, 1) << "light and shade add up where they overlap";
    // With holes, the shared part is missing: |a| + |b| − 2·shared, where together = |a| + |b| − shared.
    EXPECT_NEAR(half(FillRule::evenodd, false), 2 * together - 2 * disc, 0.02 * disc);
    const double ring = of([&] {
        c.arc(50, 50, 30, 0, TAU);
        c.closePath();
        c.moveTo(60, 50);
        c.arc(50, 50, 10, 0, TAU);
        c.fill(FillRule::evenodd);
    });
    EXPECT_NEAR(ring, disc * 8 / 9, 0.01 * disc);
}

TEST_F(InkTest, AClipCutsExactlyWhatThePolygonsShare) {
    Mulberry32 random{3};
    for (int round = 0; round < 400; round++) {
        Polygon shape, frame;
        const int n = 5 + int(random() * 20);
        const Vec2 middle{100 * random(), 100 * random()};
        for (int k = 0; k < n; k++) {
            const double far = 15 + 60 * random();
            shape.push_back(middle + Vec2{far * std::cos(TAU * k / n), far * std::sin(TAU * k / n)});
        }
        const bool turned = round % 2, dented = round % 5 == 0;
        c.begin(1);
        if (dented) {
            for (int k = 0; k < 10; k++) c.lineTo(50 + (k % 2 ? 20 : 45) * std::cos(TAU * k / 10), 50 + (k % 2 ? 20 : 45) * std::sin(TAU * k / 10));
        } else if (round % 3) {
            c.arc(50, 50, 5 + 40 * random(), 0, TAU);
        } else {
            c.rotate(random());
            c.rect(20, 0, 10 + 40 * random(), 50);
            c.setTransform();
        }
        frame = c.path_polygons()[0];
        c.clip();
        c.beginPath();
        for (size_t k = 0; k < shape.size(); k++) {
            const Vec2 p = turned ? shape[shape.size() - 1 - k] : shape[k];
            c.lineTo(p.x, p.y);
        }
        c.fill();
        double expected = 0;
        for (const Polygon& part : polygon_intersection({&shape, 1}, {&frame, 1})) expected += signed_area(part);
        ASSERT_NEAR(ink(c.commands()), expected, 0.1 * expected + 20) << "round " << round;
    }
}

TEST_F(InkTest, ClipsMeetAndEndWithTheirSave) {
    const double both = of([&] {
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
    EXPECT_NEAR(both, 400, 1);
    const double nothing = of([&] {
        c.save();
        c.clip();
        EXPECT_TRUE(c.is_clipped()) << "an empty path lets nothing through";
        c.fillRect(0, 0, 100, 100);
        c.strokeRect(0, 0, 100, 100);
        c.restore();
        EXPECT_FALSE(c.is_clipped());
    });
    EXPECT_EQ(nothing, 0);
    for (double w : {0.0, 50.0})
        EXPECT_EQ(of([&] {
            c.rect(10, 10, w, 0);
            c.clip();
            c.fillRect(0, 0, 100, 100);
            c.strokeRect(0, 0, 100, 100);
        }), 0) << "neither does one without an area";
    const double ring = of([&] {
        c.arc(50, 50, 40, 0, TAU);
        c.moveTo(70, 50);
        c.arc(50, 50, 20, 0, TAU);
        c.clip(FillRule::evenodd);
        c.fillRect(0, 0, 100, 100);
    });
    EXPECT_NEAR(ring, PI * (1600 - 400), 60);
}

TEST_F(InkTest, AClipWithoutAMovedCopyIsACrescent) {
    auto crescent = [&](std::function<std::vector<Polygon>(std::vector<Polygon>)> change) {
        return of([&] {
            c.rect(10, 10, 80, 60);
            c.clip();
            c.fill_clip_minus(change(c.path_polygons()), Colour("#000000"));
        });
    };
    EXPECT_NEAR(crescent([](auto) { return std::vector<Polygon>{}; }), 4800, 1);
    EXPECT_NEAR(crescent([](auto polygons) { return polygons; }), 0, 1);
    EXPECT_NEAR(crescent([](auto polygons) {
        for (Vec2& p : polygons[0]) p.x += 5;
        std::reverse(polygons[0].begin(), polygons[0].end());
        return polygons;
    }), 300, 2);
    EXPECT_EQ(of([&] { c.fill_clip_minus({}, Colour("#000000")); }), 0) << "there is no clip to fill";
}

TEST_F(InkTest, LinesHoldTheirWidthAndFadeWhenThin) {
    for (double width : {0.25, 0.5, 1.0, 1.5, 3.0, 12.0}) {
        const double found = of([&] {
            c.lineWidth = width;
            c.moveTo(10, 10);
            c.lineTo(90, 40);
            c.stroke();
        });
        EXPECT_NEAR(found, width * std::hypot(80, 30), 0.02 * found + 0.1) << width;
    }
    // Round corners and ends, at half alpha: nothing is covered twice.
    const double bent = of([&] {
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
    EXPECT_NEAR(of([&] {
        c.lineWidth = 4;
        c.lineCap = Cap::round;
        c.moveTo(5, 5);
        c.stroke();
    }), 4 * PI, 1.5) << "a lone point is a dot";
}

TEST_F(InkTest, DashesFollowTheirPattern) {
    auto dashed = [&](std::initializer_list<double> pattern, double offset = 0) {
        return of([&] {
            c.lineWidth = 2;
            c.setLineDash(pattern);
            c.lineDashOffset = offset;
            c.moveTo(0, 10);
            c.lineTo(100, 10);
            c.stroke();
        }) / 2;
    };
    EXPECT_NEAR(dashed({6, 4}), 60, 1);
    EXPECT_NEAR(dashed({5}), 50, 1);
    EXPECT_NEAR(dashed({60, 60}, 60), 40, 1);
    EXPECT_NEAR(dashed({60, 60}, -60), 40, 1);
    EXPECT_NEAR(dashed({0, 0}), 100, 1) << "no dashes";
    EXPECT_NEAR(dashed({-5, 20}), 100, 1) << "a negative length: the list counts for nothing";
    EXPECT_NEAR(dashed({std::nan(""), 5}), 100, 1);
    EXPECT_NEAR(dashed({1e-9, 1e-9}), 100, 1) << "too fine to see: a solid line";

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
    EXPECT_LT(std::clock() - start, 20 * CLOCKS_PER_SEC) << "a line doesn't break into endless dashes";

    c.setLineDash({3});
    EXPECT_EQ(c.getLineDash().size(), 2u);
    c.setLineDash(c.getLineDash());
    EXPECT_EQ(c.getLineDash().size(), 2u);
}

// ---- pixels ----

class PixelTest : public RenderedTest {
protected:
    Image drawn(const std::function<void(Ctx&)>& paint, Colour ground = "#ffffff") {
        c.begin(1);
        paint(c);
        c.end();
        return render(c.commands(), ground);
    }
    Ctx c;
};

TEST_F(PixelTest, GradientsHaveTheirColoursInPlace) {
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

    // Beyond the outer circle the last colour goes on, as far as the shape does.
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
    for (auto [x, y] : {std::pair(1, 1), {98, 1}, {1, 98}, {98, 98}, {50, 2}, {72, 50}, {20, 50}}) EXPECT_TRUE(near(radial, x, y, "#00ff00", 3)) << x << ", " << y;

    const Image point = drawn([](Ctx& c) {
        auto g = c.createLinearGradient(50, 50, 50, 50);
        g.addColorStop(0, "#123456");
        g.addColorStop(1, "#ffffff");
        c.fillStyle = g;
        c.fillRect(0, 0, 100, 100);
        c.fillStyle = c.createLinearGradient(0, 0, 1, 1);
        c.fillRect(0, 0, 50, 50);
    });
    EXPECT_TRUE(near(point, 20, 20, "#123456")) << "both points in one place: the first colour; no stops: nothing";
}

TEST_F(PixelTest, BlendsAndBlurActOnWhatLiesBelow) {
    const struct {
        Composite how;
        Colour drawn, result;
    } cases[] = {
        {Composite::source_over, "#ff000080", "#c06020"}, {Composite::lighter, "#40000080", "#a0c040"},      {Composite::multiply, "#808080", "#406020"},
        {Composite::multiply, "#00000000", "#80c040"},    {Composite::destination_out, "#ffffff", "#80c040"}, {Composite::destination_in, "#ffffff", "#80c040"},
    };
    for (const auto& one : cases) {
        const Image image = drawn([&](Ctx& c) {
            c.globalCompositeOperation = one.how;
            c.fillStyle = one.drawn;
            c.fillRect(0, 0, 100, 100);
        }, "#80c040");
        EXPECT_TRUE(near(image, 50, 50, one.result, 3)) << "composite " << int(one.how);
    }
    const Image soft = drawn([](Ctx& c) {
        c.blur = 4;
        c.fillRect(30, 30, 40, 40);
        c.blur = 0;
        c.fillRect(0, 0, 10, 10);
    });
    EXPECT_TRUE(near(soft, 50, 50, "#000000", 3));
    EXPECT_TRUE(near(soft, 30, 50, "#808080", 20));
    EXPECT_TRUE(near(soft, 10, 50, "#ffffff", 2));
    EXPECT_TRUE(near(soft, 5, 5, "#000000")) << "what follows is sharp again";
}

// The light along the edge of a head, which ends in two thin tips.
TEST_F(PixelTest, ACrescentCoversNoPixelTwice) {
    int spotted = 0;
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
        spotted += darkest < 115;
    }
    EXPECT_LE(spotted, 1);  // of a hundred
}

TEST_F(PixelTest, TexturesAreCutWhereTheCallerAsksForIt) {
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
    EXPECT_TRUE(near(image, 2, 85, "#ff0000")) << "clips don't cut images";
}

}  // namespace
}  // namespace tuft
