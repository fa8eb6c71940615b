// Tests of fills, strokes, clips and gradients. Some measure the painted area, and others look at rendered pixels.
#include <cmath>
#include <ctime>
#include <functional>

#include "base/random.h"
#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

// Drives a Ctx through fills, strokes, clips and gradients and checks the recorded result in two
// ways. The area fixtures record a drawing between begin and end, then add up what its commands
// paint and compare the sum with geometry worked out by hand or by the polygon functions. The
// pixel fixture renders the commands to an image and compares colours at chosen points. Tests
// share one Ctx across many recordings and rarely reset path, clip or styles themselves, so they
// depend on begin to give a fresh state.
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
    // The disc is measured, not calculated, so comparisons with it cancel the small error of the
    // painted outline. It makes a recording of its own, so it must not be called inside a function
    // passed to `area_of`.
    double disc_area(double radius) {
        return area_of([&] {
            c.arc(500, 500, radius, 0, TAU);
            c.fill();
        });
    }
    void trace_polygon(const Polygon& points) {
        // There is no moveTo: on an empty path the first lineTo only sets the starting point. If
        // the path already had points, a line would join them to the polygon. The outline stays
        // open, and fill closes it.
        for (const Vec2 p : points) c.lineTo(p.x, p.y);
    }
    Ctx c;
};

constexpr double HALF_OPACITY = 128 / 255.0;  // the alpha of colours that end in "80"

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
        {"single pixel", {{0, 0}, {1, 0}, {1, 1}, {0, 1}}},
    };
    for (const auto& shape : cases) {
        const double painted = area_of([&] {
            trace_polygon(shape.points);
            c.fill();
        });
        double expected = 0;
        // The union resolves self-crossings and direction before the area is taken. For the bow
        // tie, the raw signed area would cancel to 0, while the union gives two triangles of 900
        // each, so 1800.
        for (const Polygon& part : polygon_union({&shape.points, 1})) expected += signed_area(part);
        // The fixed 0.2 keeps the limit usable for tiny shapes: the single pixel may be off by
        // 0.23, and the sliver, with an area of 50, by 1.7.
        EXPECT_NEAR(painted, expected, 0.03 * expected + 0.2) << shape.name;
    }
}

TEST_F(AreaTest, DiscsAndOvalsCoverTheirArea) {
    for (const double r : {1.0, 3.0, 20.0, 150.0}) {
        EXPECT_NEAR(disc_area(r), PI * r * r, 0.01 * r * r + 0.2) << r;

        // An oval with its centre at (500, 500), made of four Bézier curves. Each curve looks like a quarter of an
        // ellipse, because its control points are 0.5523 of the radius away from its ends.
        constexpr double CENTRE = 500, ROUNDNESS = 0.5523;
        // The oval is three times as wide as high, so its curvature varies strongly. With r = 150
        // it spans 50 to 950 horizontally.
        const double half_width = 3 * r, half_height = r;
        const double control_x = ROUNDNESS * half_width, control_y = ROUNDNESS * half_height;
        const double left = CENTRE - half_width, right = CENTRE + half_width;
        const double top = CENTRE - half_height, bottom = CENTRE + half_height;
        const double oval = area_of([&] {
            c.moveTo(right, CENTRE);
            c.bezierCurveTo(right, CENTRE + control_y, CENTRE + control_x, bottom, CENTRE, bottom);
            c.bezierCurveTo(CENTRE - control_x, bottom, left, CENTRE + control_y, left, CENTRE);
            c.bezierCurveTo(left, CENTRE - control_y, CENTRE - control_x, top, CENTRE, top);
            c.bezierCurveTo(CENTRE + control_x, top, right, CENTRE - control_y, right, CENTRE);
            c.fill();
        });
        // The tolerance grows with the length of the outline, not with the area: 3.5 of about 9.4
        // for r = 1, but 450.5 of about 212,000 for r = 150.
        EXPECT_NEAR(oval, PI * half_width * half_height, 3 * r + 0.5) << r;
    }
}

TEST_F(AreaTest, TheSidesBetweenRoundCornersNeverBulge) {
    constexpr double TOP_LEFT = 100;
    constexpr double SMOOTH_EDGE = 0.51;  // pixels by which antialiasing may extend the shape
    // Growing by a tenth each time gives 56 lengths from 1 to about 189, close together where the
    // straight side is short compared with the corners.
    for (double side = 1; side < 200; side *= 1.1)
        for (const double radius : {3.0, 10.0, 40.0}) {
            // `side` is the straight part between two corners, so a side of 1 with a radius of 3
            // makes a box 7 units wide.
            const double size = side + 2 * radius;
            // The returned area is ignored. The call is made for the vertices, which stay readable
            // in the commands afterwards.
            area_of([&] {
                c.roundRect(TOP_LEFT, TOP_LEFT, size, size, radius);
                c.fill();
            });
            // Taking the smaller coordinate checks the left and top sides at once: no vertex may
            // lie below 99.49 on either axis. The assertion ends the test at the first bad vertex,
            // so one bulge doesn't flood the log.
            for (const Vertex& v : c.commands().vertices)
                ASSERT_GE(std::min(v.x, v.y), TOP_LEFT - SMOOTH_EDGE) << "side " << side << ", radius " << radius;
        }
}

TEST_F(AreaTest, PolygonsWithWideAnglesAreNotMistakenForCurves) {
    const Polygon house = {{0, 20}, {40, 0}, {80, 20}, {80, 60}, {0, 60}};
    const Polygon octagon = {{20, 0}, {40, 0}, {54, 14}, {54, 34}, {40, 48}, {20, 48}, {6, 34}, {6, 14}};
    for (const Polygon& points : {house, octagon}) {
        const double painted = area_of([&] {
            trace_polygon(points);
            c.fill();
        });
        // Both outlines are clockwise on screen and don't cross themselves, so their signed area
        // is the true one: 4000 for the house and 1912 for the octagon. A limit of 1 is tight
        // enough to notice corners that were rounded off as if they lay on a curve.
        EXPECT_NEAR(painted, signed_area(points), 1);
    }
}

class OverlapTest : public AreaTest {
protected:
    static constexpr double RADIUS = 30;
    enum class Direction { same, opposite };

    void trace_two_overlapping_circles(Direction direction) {
        const bool is_anticlockwise = direction == Direction::opposite;
        c.beginPath();
        c.arc(50, 50, RADIUS, 0, TAU);
        // This is the point where the second circle starts, 70 + 30. Without the move, arc would
        // add a line from the end of the first circle at (80, 50).
        c.moveTo(100, 50);
        c.arc(70, 50, RADIUS, 0, TAU, is_anticlockwise);
    }
    // Fills two overlapping circles at half opacity, and returns the painted area. An area that is painted twice counts
    // twice.
    double area_of_both(FillRule rule, Direction direction = Direction::same) {
        const double painted = area_of([&] {
            c.fillStyle = "#00000080";
            trace_two_overlapping_circles(direction);
            c.fill(rule);
        });
        // The painted area is weighted by opacity, so a region painted once at half opacity counts
        // about half. The division turns that back into plain area, and a region painted twice
        // then counts about double.
        return painted / HALF_OPACITY;
    }
};

TEST_F(OverlapTest, NonzeroPaintsOverlapsOnceAndCutsNoHoles) {
    const double united = area_of_both(FillRule::nonzero);
    // The centres are 20 apart, so the discs share about 1650 of their 2827 each. The union is
    // about 4005, or 1.42 discs, while painting the common part twice would give 2 discs.
    EXPECT_LT(united, 1.7 * disc_area(RADIUS)) << "much less than two discs, as their common part counts once";
    EXPECT_NEAR(area_of_both(FillRule::nonzero, Direction::opposite), united, 1)
        << "a circle in the other direction must not cut a hole";
    for (const Composite blend : {Composite::lighter, Composite::multiply}) {
        // The fill style is left at its opaque default here, so the result is compared with
        // `united` without dividing by the opacity.
        const double blended = area_of([&] {
            c.globalCompositeOperation = blend;
            trace_two_overlapping_circles(Direction::same);
            c.fill();
        });
        EXPECT_NEAR(blended, united, 1) << "light and shade must not add up where the circles overlap";
    }
}

TEST_F(OverlapTest, EvenoddCutsOutTheCommonPart) {
    const double disc = disc_area(RADIUS), united = area_of_both(FillRule::nonzero);
    // Two discs count the common part twice and the union counts it once, so the difference is the
    // common part itself, about 1650. Even-odd drops it from the union, which leaves about 2355.
    const double common_part = 2 * disc - united;
    EXPECT_NEAR(area_of_both(FillRule::evenodd), united - common_part, 0.02 * disc);

    constexpr double HOLE_RADIUS = 10;
    const double ring = area_of([&] {
        c.arc(50, 50, RADIUS, 0, TAU);
        c.closePath();
        c.moveTo(50 + HOLE_RADIUS, 50);
        // Both circles run in the same direction, so the hole comes from the even-odd rule alone:
        // points inside the small circle are enclosed twice. The ring should cover about 2827 -
        // 314 = 2513.
        c.arc(50, 50, HOLE_RADIUS, 0, TAU);
        c.fill(FillRule::evenodd);
    });
    EXPECT_NEAR(ring, disc - PI * HOLE_RADIUS * HOLE_RADIUS, 0.01 * disc);
}

// Fills random shapes under random clips.
class RandomClipTest : public AreaTest {
protected:
    // Returns a polygon with 5 to 24 corners at random distances from its centre.
    Polygon random_shape() {
        const int corner_count = 5 + int(random() * 20);
        const double x = 100 * random(), y = 100 * random();
        Polygon shape;
        for (int i = 0; i < corner_count; i++) {
            // The angles rise evenly and only the distance varies, from 15 to 75, so the outline
            // never crosses itself and runs in the same direction in each shape.
            const double radius = 15 + 60 * random(), angle = TAU * i / corner_count;
            shape.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
        return shape;
    }
    void trace_star() {
        for (int i = 0; i < 10; i++) {
            // Even corners lie at 45 and odd ones at 20, which makes a star with five points and
            // deep notches, so the clip isn't convex.
            const double radius = i % 2 ? 20 : 45, angle = TAU * i / 10;
            c.lineTo(50 + radius * std::cos(angle), 50 + radius * std::sin(angle));
        }
    }
    void trace_circle_of_random_size() { c.arc(50, 50, 5 + 40 * random(), 0, TAU); }
    void trace_random_rotated_box() {
        c.rotate(random());
        c.rect(20, 0, 10 + 40 * random(), 50);
        // The path keeps the points as they were transformed when rect was called. Resetting the
        // transform therefore leaves the box rotated, but stops the rotation from affecting the
        // shape that is traced next.
        c.setTransform();
    }
    // The fixed seed makes each run draw the same shapes, so a failing round can be repeated.
    // Adding, removing or reordering calls of `random` changes all shapes that follow.
    Mulberry32 random{3};
};

TEST_F(RandomClipTest, AFillUnderAClipCoversTheirCommonArea) {
    for (int round = 0; round < 400; round++) {
        Polygon shape = random_shape();
        c.begin(1);
        // The star wins when both conditions hold, as in round 15. Of the 400 rounds, 80 clip to
        // the star, 107 to a box and 213 to a circle.
        const bool clips_to_star = round % 5 == 0, clips_to_box = round % 3 == 0;
        if (clips_to_star) trace_star();
        else if (clips_to_box) trace_random_rotated_box();
        else trace_circle_of_random_size();
        // The polygon must be taken before beginPath empties the path. It is the outline as the
        // context flattened it, so a circle is compared with its own corners and not with an ideal
        // circle.
        const Polygon clip = c.path_polygons()[0];
        c.clip();

        const bool is_anticlockwise = round % 2 == 1;
        // Odd rounds trace the shape backwards, as neither the painted area nor the expected one
        // may depend on its direction.
        if (is_anticlockwise) std::ranges::reverse(shape);
        c.beginPath();
        trace_polygon(shape);
        c.fill();
        double common_area = 0;
        for (const Polygon& part : polygon_intersection({&shape, 1}, {&clip, 1})) common_area += signed_area(part);
        // The limit is loose because the random outlines have many long edges for their area: a
        // common area of 1000 may be off by 120. The fixed 20 covers rounds where the shapes
        // hardly touch.
        ASSERT_NEAR(painted_area(c.commands()), common_area, 0.1 * common_area + 20) << "round " << round;
    }
}

TEST_F(AreaTest, AClipAppliesWithinTheEarlierOne) {
    // Both clips are squares. They have the area from (40, 40) to (60, 60) in common.
    constexpr double COMMON_AREA = 20 * 20;
    const double painted = area_of([&] {
        c.rect(10, 10, 50, 50);
        c.clip();
        {
            // The second clip ends with this block, when `kept` is destroyed. The check after the
            // block then sees the first clip alone.
            const auto kept = c.scoped_save();
            // Without this, the path would still hold the first square, and the second clip would
            // cover both squares. Within the first clip that hides nothing, so 2500 would be
            // painted instead of 400.
            c.beginPath();
            c.rect(40, 40, 50, 50);
            c.clip();
            EXPECT_EQ(c.clip_polygons().size(), 1u);
            c.fillRect(0, 0, 100, 100);
        }
        EXPECT_TRUE(c.is_clipped()) << "the first clip still holds";
    });
    EXPECT_NEAR(painted, COMMON_AREA, 1);
}

TEST_F(AreaTest, AClipWithoutAnAreaHidesEverything) {
    const auto paint_everything = [&] {
        c.fillRect(0, 0, 100, 100);
        c.strokeRect(0, 0, 100, 100);
    };
    const double under_empty_path = area_of([&] {
        c.save();
        // The path is empty here. Such a clip must count as a clip that lets nothing through, not
        // as no clip at all, and restore must lift it again.
        c.clip();
        EXPECT_TRUE(c.is_clipped());
        paint_everything();
        c.restore();
        EXPECT_FALSE(c.is_clipped());
    });
    EXPECT_EQ(under_empty_path, 0);
    // A width of 0 shrinks the box to a point, and 50 flattens it to a line. The result must be
    // exactly 0, so not even a faint antialiased edge may appear.
    for (const double width : {0.0, 50.0}) {
        const double under_flat_box = area_of([&] {
            c.rect(10, 10, width, 0);
            c.clip();
            paint_everything();
        });
        EXPECT_EQ(under_flat_box, 0) << "width " << width;
    }
}

TEST_F(AreaTest, AClipCanHaveAHole) {
    constexpr double RADIUS = 40, HOLE_RADIUS = 20;
    const double ring = area_of([&] {
        c.arc(50, 50, RADIUS, 0, TAU);
        c.moveTo(50 + HOLE_RADIUS, 50);
        c.arc(50, 50, HOLE_RADIUS, 0, TAU);
        c.clip(FillRule::evenodd);
        c.fillRect(0, 0, 100, 100);
    });
    // The expected ring is PI * (1600 - 400), about 3770. Ignoring the hole would give about 5027,
    // far beyond the tolerance.
    EXPECT_NEAR(ring, PI * (RADIUS * RADIUS - HOLE_RADIUS * HOLE_RADIUS), 60);
}

TEST_F(AreaTest, FillClipMinusLeavesOutTheGivenPolygons) {
    constexpr double WIDTH = 80, HEIGHT = 60;
    // Fills a box, but leaves out one polygon: a copy of the box's outline that `change` has changed. Returns the
    // painted area.
    const auto area_without = [&](std::function<void(Polygon&)> change) {
        return area_of([&] {
            c.rect(10, 10, WIDTH, HEIGHT);
            c.clip();
            // Clipping leaves the path in place, so its polygons can still be read here. They
            // match the clip's outline point for point, which makes the unchanged copy a test of
            // edges that coincide.
            std::vector<Polygon> left_out = c.path_polygons();
            change(left_out[0]);
            c.fill_clip_minus(left_out, Colour("#000000"));
        });
    };
    const auto keep = [](Polygon&) {};
    // The list still holds one polygon, but one without points. This differs from the empty list
    // passed further down, and both must leave the whole box painted.
    const auto make_empty = [](Polygon& outline) { outline.clear(); };
    // Moving the copy by 5 uncovers a strip of 5 by 60, so 300. Reversing it checks that the
    // direction of a left-out polygon doesn't matter.
    const auto move_right_and_reverse = [](Polygon& outline) {
        for (Vec2& p : outline) p.x += 5;
        std::ranges::reverse(outline);
    };
    EXPECT_NEAR(area_without(keep), 0, 1);
    EXPECT_NEAR(area_without(make_empty), WIDTH * HEIGHT, 1);
    EXPECT_NEAR(area_without(move_right_and_reverse), 5 * HEIGHT, 2) << "a strip along the left side remains";

    const double without_polygons = area_of([&] {
        c.rect(10, 10, WIDTH, HEIGHT);
        c.clip();
        c.fill_clip_minus({}, Colour("#000000"));
    });
    EXPECT_NEAR(without_polygons, WIDTH * HEIGHT, 1);
    // Here no clip is set, so there is no region to fill and nothing may be painted.
    const double without_clip = area_of([&] { c.fill_clip_minus({}, Colour("#000000")); });
    EXPECT_EQ(without_clip, 0);
}

TEST_F(AreaTest, LinesHaveTheRightWidthAndFadeWhenThin) {
    const Vec2 start{10, 10}, end{90, 40};
    for (const double width : {0.25, 0.5, 1.0, 1.5, 3.0, 12.0}) {
        const double painted = area_of([&] {
            c.lineWidth = width;
            c.moveTo(start.x, start.y);
            c.lineTo(end.x, end.y);
            c.stroke();
        });
        // The line is about 85.4 long, so a width of 0.25 should give about 21.4. Lines thinner
        // than a pixel can reach this by being fainter, since opacity counts in the area.
        EXPECT_NEAR(painted, width * distance(start, end), 0.02 * painted + 0.1) << width;
    }
}

TEST_F(AreaTest, ABentLineIsPaintedOnceEverywhere) {
    constexpr double HALF_WIDTH = 5, WIDTH = 2 * HALF_WIDTH, SIDE = 60;
    const double painted = area_of([&] {
        c.lineWidth = WIDTH;
        c.lineJoin = Join::round;
        c.lineCap = Cap::round;
        // Half opacity reveals overlaps: where two pieces of the stroke covered each other, the
        // area would count twice.
        c.strokeStyle = "#00000080";
        c.moveTo(20, 20);
        c.lineTo(20 + SIDE, 20);
        c.lineTo(20 + SIDE, 20 + SIDE);
        c.stroke();
    });
    const double both_sides = 2 * SIDE * WIDTH;
    const double disc = PI * HALF_WIDTH * HALF_WIDTH;
    // The two caps are half discs and make one disc together. The outer corner of the right angle
    // is filled by a quarter of a disc.
    const double both_caps = disc, round_join = disc / 4;
    // Each side ends at the bend's centre, so the two boxes share a square of 5 by 5 on the inner
    // side. The sum is 1200 + 78.5 - 25 + 19.6, about 1273.
    const double overlap_at_bend = HALF_WIDTH * HALF_WIDTH;
    EXPECT_NEAR(painted / HALF_OPACITY, both_sides + both_caps - overlap_at_bend + round_join, 8);
}

TEST_F(AreaTest, ASinglePointWithRoundCapsIsADot) {
    constexpr double RADIUS = 2;
    const double dot = area_of([&] {
        c.lineWidth = 2 * RADIUS;
        c.lineCap = Cap::round;
        // No line follows, so the path has a position but no segment. The two round caps alone
        // should make the dot, about 12.6 in area.
        c.moveTo(5, 5);
        c.stroke();
    });
    EXPECT_NEAR(dot, PI * RADIUS * RADIUS, 1.5);
}

TEST_F(AreaTest, DashesFollowTheirPattern) {
    // Returns the total length of all dashes on a line that is 100 units long.
    const auto dashed_length = [&](std::initializer_list<double> pattern, double offset = 0) {
        constexpr double WIDTH = 2;
        const double painted = area_of([&] {
            c.lineWidth = WIDTH;
            c.setLineDash(pattern);
            c.lineDashOffset = offset;
            c.moveTo(0, 10);
            c.lineTo(100, 10);
            c.stroke();
        });
        // Dividing by the width turns area into length. This works because the default caps end
        // flush with the dashes, while round or square ones would add to each dash.
        return painted / WIDTH;
    };
    EXPECT_NEAR(dashed_length({6, 4}), 60, 1);
    EXPECT_NEAR(dashed_length({5}), 50, 1) << "dashes and gaps have the same length";
    // The offset skips the first dash, so the gap covers 0 to 60 and the next dash is cut off at
    // 100, which leaves 40. The pattern repeats after 120, so -60 starts at the same place as 60.
    EXPECT_NEAR(dashed_length({60, 60}, 60), 40, 1) << "the offset makes the line begin with the gap";
    EXPECT_NEAR(dashed_length({60, 60}, -60), 40, 1) << "a negative offset also makes it begin with the gap";
    EXPECT_NEAR(dashed_length({0, 0}), 100, 1) << "no dashes";
    EXPECT_NEAR(dashed_length({-5, 20}), 100, 1) << "a list with a negative length is ignored";
    EXPECT_NEAR(dashed_length({std::nan(""), 5}), 100, 1) << "a list with an invalid length is ignored";
    EXPECT_NEAR(dashed_length({1e-9, 1e-9}), 100, 1) << "a pattern that is too fine to see gives a solid line";
}

TEST_F(AreaTest, TheNumberOfDashesIsLimited) {
    // clock measures the processor time of this program, so waiting for other programs hardly
    // affects the limit.
    const std::clock_t start = std::clock();
    constexpr double HUGE_LENGTH = 1e6, TINY_DASH = 0.01;
    c.begin(1);
    // Three lengths are repeated to make six, with a sum of about 0.04. On a line of 2,000,000
    // units that would be about 50 million repeats.
    c.setLineDash({TINY_DASH, TINY_DASH, 1e-30});
    // Stepping through the pattern to use up this offset would never end, as subtracting 0.04 from
    // 1e300 leaves a double unchanged.
    c.lineDashOffset = 1e300;
    c.moveTo(-HUGE_LENGTH, 0);
    c.lineTo(HUGE_LENGTH, 0);
    c.stroke();

    // Strokes the same line again, with very wide dashes under a clip.
    c.arc(50, 50, 40, 0, TAU);
    // No beginPath came before the arc, so the path still holds the long line. That is why the
    // next stroke draws it again.
    c.clip();
    // One unit of dash and one of gap make about a million dashes on the line, each as wide as
    // half its length, so a bounding box test against the clip can rule out few of them.
    c.setLineDash({1});
    c.lineWidth = HUGE_LENGTH;
    c.lineCap = Cap::round;
    c.stroke();
    EXPECT_LT(std::clock() - start, 20 * CLOCKS_PER_SEC) << "drawing millions of dashes takes far too long";
}

TEST_F(AreaTest, AnOddNumberOfDashLengthsIsRepeatedOnce) {
    c.setLineDash({3});
    EXPECT_EQ(c.getLineDash().size(), 2u) << "the gaps are as long as the dashes";
    // A list that was read back can be set again without growing, so code may store a pattern and
    // put it back later.
    c.setLineDash(c.getLineDash());
    EXPECT_EQ(c.getLineDash().size(), 2u) << "two lengths aren't repeated";
}

// ---- pixels ----

class PixelTest : public RenderedTest {
protected:
    // The background shows wherever `paint` leaves pixels untouched or transparent, so tests can
    // tell "nothing painted" from a painted colour by looking for it.
    Image drawn(const std::function<void(Ctx&)>& paint, Colour background = "#ffffff") {
        c.begin(1);
        paint(c);
        c.end();
        return render(c.commands(), background);
    }
    // Returns an image that is filled with a gradient.
    Image filled_with(const CanvasGradient& gradient) {
        return drawn([&](Ctx& c) {
            c.fillStyle = gradient;
            c.fillRect(0, 0, 100, 100);
        });
    }
    Ctx c;
};

TEST_F(PixelTest, ALinearGradientContinuesBeyondItsEnds) {
    CanvasGradient gradient = c.createLinearGradient(20, 0, 80, 0);
    // The stops are added in reverse on purpose of the check: the colours must follow the
    // positions of the stops, not the order of the calls.
    gradient.addColorStop(1, "#0000ff");
    gradient.addColorStop(0, "#ff0000");
    const Image image = filled_with(gradient);
    const Vec2 left_of_gradient{5, 50}, middle{50, 50}, right_of_gradient{95, 50};
    EXPECT_TRUE(near(image, left_of_gradient, "#ff0000"));
    // The centre of pixel 50 lies at 50.5, slightly past the middle of the gradient. That gives a
    // little more blue than red, about 125 to 130.
    EXPECT_TRUE(near(image, middle, "#7e0081", 4));
    EXPECT_TRUE(near(image, right_of_gradient, "#0000ff"));
}

TEST_F(PixelTest, ARadialGradientContinuesOutsideItsOuterCircle) {
    constexpr double RADIUS = 20;
    CanvasGradient gradient = c.createRadialGradient(50, 50, 0, 50, 50, RADIUS);
    gradient.addColorStop(0, "#ffffff");
    gradient.addColorStop(0.5, "#ff0000");
    gradient.addColorStop(1, "#00ff00");
    const Image image = filled_with(gradient);
    const Vec2 centre{50, 50}, half_way_out{50 + RADIUS / 2, 50};
    EXPECT_TRUE(near(image, centre, "#ffffff", 20));
    // The colour runs from red to green within 10 pixels, about 25 levels per pixel, so half a
    // pixel already shifts it by about 13. Hence the wide tolerance.
    EXPECT_TRUE(near(image, half_way_out, "#ff0000", 20));
    // The point (72, 50) is only 2 pixels outside the circle, and the corners are far away, so
    // both the edge and the distant area are checked.
    const Vec2 points_outside[] = {{1, 1}, {98, 1}, {1, 98}, {98, 98}, {50, 2}, {72, 50}, {20, 50}};
    for (const Vec2 outside : points_outside) EXPECT_TRUE(near(image, outside, "#00ff00", 3));
}

TEST_F(PixelTest, AGradientWithoutALengthShowsItsFirstColour) {
    CanvasGradient gradient = c.createLinearGradient(50, 50, 50, 50);
    gradient.addColorStop(0, "#123456");
    gradient.addColorStop(1, "#ffffff");
    // Start and end are the same point, so a position along the gradient can't be calculated by
    // dividing by its length. The first stop's colour must fill the whole area instead.
    EXPECT_TRUE(near(filled_with(gradient), 20, 20, "#123456"));
}

TEST_F(PixelTest, AGradientWithoutColoursShowsNothing) {
    const CanvasGradient gradient = c.createLinearGradient(0, 0, 1, 1);
    EXPECT_TRUE(near(filled_with(gradient), 20, 20, "#ffffff"));
}

TEST_F(PixelTest, BlendModesMixWithTheBackground) {
    const Colour background = "#80c040";
    const struct {
        const char* name;
        Composite composite;
        Colour drawn, result;
    } cases[] = {
        {"red at half opacity", Composite::source_over, "#ff000080", "#c06020"},
        {"adds half of its red", Composite::lighter, "#40000080", "#a0c040"},
        {"halves all channels", Composite::multiply, "#808080", "#406020"},
        {"multiplies, but is transparent", Composite::multiply, "#00000000", background},
    };
    for (const auto& test_case : cases) {
        const auto paint = [&](Ctx& c) {
            c.globalCompositeOperation = test_case.composite;
            c.fillStyle = test_case.drawn;
            c.fillRect(0, 0, 100, 100);
        };
        EXPECT_TRUE(near(drawn(paint, background), 50, 50, test_case.result, 3)) << test_case.name;
    }
}

TEST_F(PixelTest, MasksHaveNoEffectOutsideRecordings) {
    const Colour background = "#80c040";
    for (const Composite mask : {Composite::destination_out, Composite::destination_in}) {
        // Opaque white would show clearly if a mask were drawn as a normal fill, and an erased
        // background would differ as well.
        const auto paint = [&](Ctx& c) {
            c.globalCompositeOperation = mask;
            c.fillStyle = "#ffffff";
            c.fillRect(0, 0, 100, 100);
        };
        EXPECT_TRUE(near(drawn(paint, background), 50, 50, background, 3)) << "composite " << int(mask);
    }
}

TEST_F(PixelTest, ABlurSoftensEdgesUntilItIsSetToZero) {
    const Image image = drawn([](Ctx& c) {
        c.blur = 4;
        c.fillRect(30, 30, 40, 40);
        // Blur is state that lasts until it is changed. The small square is painted after the
        // reset and must be fully black near its corner.
        c.blur = 0;
        c.fillRect(0, 0, 10, 10);
    });
    const Vec2 centre{50, 50}, on_edge{30, 50}, far_outside{10, 50}, in_sharp_square{5, 5};
    EXPECT_TRUE(near(image, centre, "#000000", 3));
    // A blurred straight edge is half covered at its original position, so black on white gives a
    // middle grey there.
    EXPECT_TRUE(near(image, on_edge, "#808080", 20));
    EXPECT_TRUE(near(image, far_outside, "#ffffff", 2));
    EXPECT_TRUE(near(image, in_sharp_square, "#000000"));
}

// Traces the outline of a head, which is 29 units wide and 25 high.
void trace_head(Ctx& c) {
    // The last curve ends at this same point, so the outline is closed without a closePath.
    c.moveTo(0.5, -13);
    c.bezierCurveTo(9.5, -13, 15, -7.5, 15, 1);
    c.bezierCurveTo(15, 8, 9, 12, 1.5, 12);
    c.bezierCurveTo(-7, 12, -14, 8, -14, 1);
    c.bezierCurveTo(-14, -7, -8.5, -13, 0.5, -13);
}

// Paints a crescent along the edge of a head: the part of the head that is left when a copy of the head, moved by
// `offset` pixels, is cut out of it.
void paint_crescent_of_head(Ctx& c, Vec2 offset, Colour colour) {
    trace_head(c);
    c.clip();
    // The copy is taken after translate and scale have been applied, so the offset is added in
    // pixels and isn't scaled or mirrored with the head.
    std::vector<Polygon> moved_head = c.path_polygons();
    for (Vec2& p : moved_head[0]) p += offset;
    c.fill_clip_minus(moved_head, colour);
}

// Paints crescents of many sizes. They are half opaque, so a pixel that is painted twice is too dark.
TEST_F(PixelTest, ACrescentPaintsNoPixelTwice) {
    const Colour half_opaque_black("#00000080");
    // One layer leaves 255 * (1 - 128 / 255) = 127, and a second one would leave about 63. The
    // threshold of 115 lies well between them.
    constexpr int PAINTED_ONCE = 127, TOLERANCE = 12;  // brightness of half opaque black on white
    int images_with_pixels_painted_twice = 0;
    for (int i = 0; i < 100; i++) {
        const double size = 2 + 0.02 * i;
        const bool is_mirrored = i % 2 == 0;
        const Image image = drawn([&](Ctx& c) {
            // The shifts by fractions of a pixel, together with sizes from 2 to 3.98, place the
            // edges differently on the pixel grid in each image. Seams between neighbouring
            // triangles show up only at some of these positions.
            c.translate(50 + 0.14 * i, 45 + 0.07 * i);
            // A negative horizontal scale also reverses the direction of the outline, so both
            // directions are covered.
            c.scale(is_mirrored ? -size : size, size);
            paint_crescent_of_head(c, {size, size}, half_opaque_black);
        });
        int darkest = 255;
        // Only the first of each pixel's four bytes is read. Black on white gives greys, so red
        // stands for all three colours.
        for (size_t k = 0; k < image.rgba.size(); k += 4) darkest = std::min<int>(darkest, image.rgba[k]);
        const bool is_a_pixel_painted_twice = darkest < PAINTED_ONCE - TOLERANCE;
        if (is_a_pixel_painted_twice) images_with_pixels_painted_twice++;
    }
    EXPECT_LE(images_with_pixels_painted_twice, 1) << "one image may differ, as each GPU rounds in its own way";
}

TEST_F(PixelTest, AClipAppliesToTexturedPolygonsButNotToImages) {
    Image red_and_blue_pixel(2, 1);
    const uint8_t rgba[] = {255, 0, 0, 255, 0, 0, 255, 255};
    std::ranges::copy(rgba, red_and_blue_pixel.rgba.begin());
    const TexturePtr texture = make_texture(red_and_blue_pixel);
    const Image image = drawn([&](Ctx& c) {
        const Rect blue_pixel{1, 0, 1, 1};
        c.drawImage(texture, blue_pixel, Rect{0, 0, 20, 20});
        c.beginPath();
        c.rect(60, 60, 10, 10);
        c.clip();
        const Vec2 corners[] = {{50, 50}, {90, 50}, {90, 90}, {50, 90}};
        // The red pixel covers u from 0 to 0.5 and has its centre at 0.25. Staying at or below 0.2
        // keeps smooth filtering from mixing in the blue neighbour.
        const Vec2 uvs_in_red_pixel[] = {{0, 0}, {0.2, 0}, {0.2, 1}, {0, 1}};
        c.fill_textured(texture, corners, uvs_in_red_pixel);
        // The whole texture is stretched over 10 units, so its red half covers x from 0 to 5,
        // where the check at (2, 85) looks. The clip from (60, 60) to (70, 70) is still set and
        // must not hide it.
        c.drawImage(texture, 0, 80, 10, 10);
    });
    const Vec2 on_blue_image{10, 10}, in_clip{65, 65}, on_polygon_outside_clip{55, 55}, on_image_outside_clip{2, 85};
    EXPECT_TRUE(near(image, on_blue_image, "#0000ff"));
    EXPECT_TRUE(near(image, in_clip, "#ff0000"));
    EXPECT_TRUE(near(image, on_polygon_outside_clip, "#ffffff"));
    EXPECT_TRUE(near(image, on_image_outside_clip, "#ff0000"));
}

}  // namespace
}  // namespace tuft
